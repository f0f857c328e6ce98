/**
 * The page's own input elements, controlled: they tell what the user did and then show what their
 * owner made of it.
 */
import { type Attributes, createElement, type LMRElement } from '../element';
import type { ElementAttributes } from '../element-attributes';
import { constant, type Getter } from '../getters';
import { Class } from '../view';

/**
 * Null and undefined are shown as an empty text, see `asText`.
 */
type Text = string | number | null | undefined;

interface TextProps extends Omit<ElementAttributes, 'value' | 'onInput' | 'disabled' | 'children'> {
  value: Getter<Text>;
  onInput: (text: string) => void;
  disabled?: Getter<boolean>;
}

export class Input extends Class<TextProps & { onEnterPressed?: () => void }> {
  template(): LMRElement {
    // `onEnterPressed` is taken out so that it does not end up among the attributes of the
    // element.
    const { onEnterPressed, ...attrs } = textAttributes(this, 'Input');
    // Read once, for the first display. Later texts are written by `didUpdate`.
    attrs.value = constant(asText(this.props.value()));
    if (onEnterPressed) {
      attrs.onKeypress = (event: KeyboardEvent) => {
        if (event.keyCode === 13) onEnterPressed();
      };
    }
    // An owner's own `tabindex` wins. Otherwise a disabled input also leaves the tab order.
    if (!Object.hasOwn(this.props, 'tabindex')) {
      attrs.tabindex = () => (this.props.disabled?.() ? '-1' : '0');
    }
    return createElement('input', attrs);
  }

  override didUpdate(): void {
    followText(this);
  }
}

export class Textarea extends Class<TextProps> {
  template(): LMRElement {
    const { value, ...attrs } = textAttributes(this, 'Textarea');
    // A textarea takes its first text as content, not as an attribute.
    return createElement('textarea', attrs, constant(asText(value())));
  }

  override didUpdate(): void {
    followText(this);
  }
}

interface CheckboxProps extends Omit<ElementAttributes, 'checked' | 'onChange' | 'children'> {
  checked: Getter<boolean>;
  onChange: (checked: boolean) => void;
}

export class Checkbox extends Class<CheckboxProps> {
  template(): LMRElement {
    const { checked, onChange } = this.props;
    if (!checked) throw new Error('<Checkbox> expects a "checked={}" prop');
    if (!onChange) throw new Error('<Checkbox> expects an "onChange={}" prop');
    // The props come first so that the entries below replace the owner's `checked` and `onChange`.
    return createElement('input', {
      ...(this.props as unknown as Attributes),
      type: constant('checkbox'),
      checked: constant(checked() ? 'checked' : undefined),
      onChange: () => {
        onChange((this.findRootNode() as HTMLInputElement).checked);
        // The owner may have removed the view in its handler. If not, the update puts the box back
        // to the owner's state, even when that has not changed.
        if (this._isMounted) this.update();
      },
    });
  }

  override didUpdate(): void {
    const box = this.findRootNode() as HTMLInputElement;
    const checked = Boolean(this.props.checked());
    if (box.checked !== checked) box.checked = checked;
  }
}

/** The attributes that both text inputs make of their props. */
function textAttributes(view: Class<TextProps>, component: string): Attributes {
  const { value, onInput, disabled } = view.props;
  if (!value) throw new Error(`<${component}> expects a "value={}" prop`);
  if (!onInput) throw new Error(`<${component}> expects an "onInput={}" prop`);
  const attrs: Attributes = { ...(view.props as unknown as Attributes) };
  // Replaces the owner's handler, which takes the text and not the event. The update afterwards
  // shows the owner's text, also when the owner refused the typing.
  attrs.onInput = () => {
    onInput((view.findRootNode() as HTMLInputElement).value);
    if (view._isMounted) view.update();
  };
  // `undefined` drops the attribute. Its mere presence would disable the input.
  if (disabled) attrs.disabled = () => (disabled() ? true : undefined);
  return attrs;
}

function followText(view: Class<TextProps>): void {
  const input = view.findRootNode() as HTMLInputElement;
  const text = asText(view.props.value());
  const earlier = input.value;
  // Equal texts are left alone, and with them the cursor and the selection.
  if (earlier === text) return;
  input.value = text;
  // Some types of inputs have no cursor to ask for.
  if (input !== document.activeElement || input.selectionStart === null) return;
  // Writing a new value moves the cursor to the end. If 'hexllo' becomes 'heXllo', it belongs at
  // 3, behind the 'X'.
  const cursor = findEndOfChange(earlier, text);
  input.setSelectionRange(cursor, cursor);
}

/** Where the user would stand after typing the change, as when undo brings back a text. */
function findEndOfChange(earlier: string, text: string): number {
  const shorter = Math.min(earlier.length, text.length);
  let start = 0;
  while (start < shorter && earlier[start] === text[start]) start++;
  let end = 0;
  // The common end may not overlap the common start: from 'aa' to 'aaa' the start takes both
  // letters, so the cursor lands at 3 and not at 1.
  while (end < shorter - start && earlier.at(-1 - end) === text.at(-1 - end)) end++;
  return text.length - end;
}

function asText(value: Text): string {
  return String(value ?? '');
}
