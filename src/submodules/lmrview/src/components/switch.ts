/** The components that show one content at a time. */
import { createElement, type LMRElement } from '../element';
import type { Getter } from '../getters';
import { Class, type LMRView } from '../view';
import { BranchView, type Built, readBuilder } from './branch';

/** `<Switch key={() => mode}>{(mode) => …}</Switch>` builds its content anew for every new key. */
export class Switch<Key> extends BranchView<{ key: Getter<Key> }, Key, (key: Key) => Built> {
  private _build!: (key: Key) => Built;

  override init(): void {
    if (typeof this.props.key !== 'function') throw new Error('<Switch key={}> must be a function');
    this._build = readBuilder('Switch', this.children);
  }

  protected _readCase(): Key {
    return this.props.key();
  }

  protected _buildCase(key: Key): Built {
    const build = this._build;
    return build(key);
  }
}

/** `<If predicate={() => …}>{() => …}</If>` shows its content while the predicate holds. */
export class If extends Class<{ predicate: Getter<unknown> }, () => Built> {
  template(): LMRElement | LMRView {
    const { predicate } = this.props;
    if (typeof predicate !== 'function') throw new Error('<If predicate={}> must be a function');
    const build = readBuilder('If', this.children);
    return createElement(Switch<boolean>, { key: () => Boolean(predicate()) }, (holds: boolean) =>
      holds ? build.call(this) : undefined,
    );
  }
}

interface IfDefinedProps<Value> {
  value: Getter<Value | null | undefined>;
  build: (value: Getter<Value>) => Built;
}

class IfDefinedView<Value> extends BranchView<IfDefinedProps<Value>, boolean> {
  protected _readCase(): boolean {
    return this.props.value() != null;
  }

  protected _buildCase(isDefined: boolean): Built {
    return isDefined ? this.props.build(this.props.value as Getter<Value>) : undefined;
  }
}

/** Shows what `build` makes while the getter yields a value; the value may change meanwhile. */
export function IfDefined<Value>(
  value: Getter<Value | null | undefined>,
  build: (value: Getter<Value>) => Built,
): LMRView {
  return createElement(IfDefinedView<Value>, { value, build });
}

interface SwitchUnionProps {
  value: Getter<unknown>;
  readCase: (value: unknown) => unknown;
  build: (current: unknown) => Built;
}

class SwitchUnionView extends BranchView<SwitchUnionProps, unknown> {
  protected _readCase(): unknown {
    return this.props.readCase(this.props.value());
  }

  protected _buildCase(current: unknown): Built {
    return this.props.build(current);
  }
}

type Case = string | number | boolean | null | undefined;
/** Builders by case; a case without one shows nothing. */
type Cases<Value extends Case> = {
  [Name in Value as `${Name}`]?: (value: Getter<Name>) => Built;
};
type Discriminated<Name extends string> = { [name in Name]: string } | null | undefined;
type UnionCases<Name extends string, Value extends Discriminated<Name>> = {
  [Kind in NonNullable<Value>[Name]]?: (
    value: Getter<Extract<Value, { [name in Name]: Kind }>>,
  ) => Built;
};

/**
 * Shows the content that belongs to the getter's value:
 *
 *     SwitchUnion(() => mode, { main: () => <MainView />, abc: () => <LettersView /> })
 *
 * or to one field of it; the builders then receive the getter with its type narrowed:
 *
 *     SwitchUnion('type', () => item)({ text: (note) => <NoteView note={note} /> })
 */
export function SwitchUnion<Value extends Case>(value: Getter<Value>, cases: Cases<Value>): LMRView;
export function SwitchUnion<Name extends string, Value extends Discriminated<Name>>(
  discriminant: Name,
  value: Getter<Value>,
): (cases: UnionCases<Name, Value>) => LMRView;
export function SwitchUnion(
  first: string | Getter<unknown>,
  second: unknown,
): LMRView | ((cases: object) => LMRView) {
  if (typeof first === 'function') return unionView(first, (value) => value, second as object);
  const readCase = (value: unknown) => (value ? (value as Record<string, unknown>)[first] : value);
  return (cases) => unionView(second as Getter<unknown>, readCase, cases);
}

function unionView(
  value: Getter<unknown>,
  readCase: SwitchUnionProps['readCase'],
  cases: object,
): LMRView {
  const builders = new Map<string, (value: Getter<unknown>) => Built>(Object.entries(cases));
  const build = (current: unknown) => builders.get(String(current))?.(value);
  return createElement(SwitchUnionView, { value, readCase, build });
}

/** Shows one content while the predicate holds and another while it does not. */
export function IfElse(
  predicate: Getter<unknown>,
  cases: { true?: (value: Getter<'true'>) => Built; false?: (value: Getter<'false'>) => Built },
): LMRView {
  return SwitchUnion(() => (predicate() ? 'true' : 'false'), cases);
}
