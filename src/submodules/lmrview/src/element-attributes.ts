/**
 * The attributes that elements take in JSX, by type. Only what is named here may be written, except
 * that names with a hyphen, such as `aria-label`, are never checked. The page adds its own
 * attributes by declaring them on `ElementAttributes`.
 */
import type { ClassValue, StyleValue } from './custom-attributes';
import type { ChildEntry } from './element';
import type { Getter } from './getters';
import type { HookName } from './hooks';

/** A plain value never changes; a getter is read at every update, `undefined` takes it away. */
export type Attribute<Value> = Value | Getter<Value | undefined>;

/** `onKeydown`, `onScroll`, …: native events, with the event's own type. */
type EventHandlers = {
  [Name in keyof HTMLElementEventMap as `on${Capitalize<Name>}`]?: (
    event: HTMLElementEventMap[Name],
  ) => void;
};
type Hooks = { [Name in HookName]?: (node: HTMLElement) => void };
type Words<Text extends string> = Text extends `${infer Word} ${infer Rest}`
  ? Word | Words<Rest>
  : Text;

/** Written as they are: `false` gives the text "false". */
type PlainNames =
  | Words<'id role tabindex title lang dir draggable contenteditable spellcheck'>
  | Words<'autocapitalize autocomplete autocorrect enterkeyhint inputmode'>
  | Words<'type name value placeholder accept min max step minlength maxlength pattern'>
  | Words<'rows cols for action method target rel download'>
  | Words<'src alt width height loading crossorigin'>
  | Words<'colspan rowspan scope start'>;
/** On by being there, whatever the text: `hidden={() => (isOpen ? undefined : true)}`. */
type FlagNames =
  | Words<'hidden disabled readonly required checked selected multiple'>
  | Words<'autofocus novalidate'>;
type DrawingNames =
  Words<'viewBox d points fill stroke transform'> | Words<'x y cx cy r rx ry x1 y1 x2 y2'>;

export interface ElementAttributes
  extends EventHandlers,
    Hooks,
    Partial<Record<PlainNames | DrawingNames, Attribute<string | number | boolean>>>,
    Partial<Record<FlagNames, Attribute<true>>> {
  class?: ClassValue | Getter<ClassValue>;
  style?: StyleValue | Getter<StyleValue>;
  children?: ChildEntry;
}
