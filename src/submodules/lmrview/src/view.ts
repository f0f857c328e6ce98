/** The base of all views. */
import {
  type Attributes,
  type Child,
  type ChildEntry,
  createElement,
  isElementOrView,
  type LMRElement,
} from './element';
import { constant, jsonText, spread } from './getters';
import { type Bindings, emptyBindings, runBindings } from './hooks';
import { warn } from './warnings';

/** Any view, whatever it takes. */
export type LMRView = Class<object, unknown>;

export interface ViewClass<V extends LMRView = LMRView> {
  new (props?: V['props'], children?: Child[]): V;
  readonly _isLMRViewClass: true;
}

/** What JSX takes for a prop: a getter may be given as a plain value, a callback may not. */
type Given<Prop> = Prop extends () => infer Value
  ? (() => void) extends Prop
    ? Prop
    : Prop | Exclude<Value, undefined | ((...args: never) => unknown)>
  : Prop;

/**
 * A part of the page that is built once and lives as long as its nodes.
 *
 *     class RowView extends Class<{ name: () => string; onPick: () => void }> {
 *       template() {
 *         return <div onTap={this.props.onPick}>{this.props.name}</div>;
 *       }
 *     }
 *
 * Life: construction (`init`, `template`), rendering, willMount, the nodes enter the page, onMount,
 * didMount; any number of updates; willUnmount, the nodes leave the page, onUnmount, didUnmount.
 * The template runs before the constructor of the subclass: set the fields that it needs in `init`.
 *
 * `Children` says what may stand inside the view in JSX.
 */
export abstract class Class<Props extends object = object, Children = ChildEntry> {
  static get _isLMRViewClass(): true {
    return true;
  }

  readonly props: Props;
  /** What the creator put inside the view. */
  readonly children: Child[] | undefined;

  /** What `template` returned. */
  _element: LMRElement | LMRView;
  /** The views rendered inside this one, in the order in which they came. */
  _childViews: LMRView[] = [];
  _bindings: Bindings = emptyBindings();
  _isMounted = false;
  _isRendered = false;
  /** How far mounting and unmounting have come, as the place of the step in `hookNames`. */
  _lastStep = -1;
  /** For the type check only: what the view takes in JSX. */
  declare readonly _accepted: { [Name in keyof Props]: Given<Props[Name]> } & {
    children?: Children;
  };

  constructor(props?: Props, children?: Child[]) {
    for (const name in props) {
      const value = props[name];
      if (value === undefined || typeof value === 'function') continue;
      throw new Error(`The "${name}" prop must be a function. It is: ${jsonText(value)}`);
    }
    this.props = props ?? ({} as Props);
    this.children = children;
    this.init?.();
    this._element = this.template();
    if (!isElementOrView(this._element)) throw new Error('template() must return a LMRElement');
  }

  get _isLMRView(): true {
    return true;
  }

  get _isLMRElement(): true {
    return true;
  }

  /** Sets the fields that the template needs. */
  init?(): void;
  /** Builds the view's part of the page, once. */
  abstract template(): LMRElement | LMRView;
  /** When it answers false, an update leaves the view and all inside it alone. */
  shouldUpdate?(): boolean;
  /** Takes the place of updating the views inside. */
  overrideChildUpdates?(): void;
  willMount?(): void;
  onMount?(): void;
  didMount?(): void;
  willUnmount?(): void;
  onUnmount?(): void;
  didUnmount?(): void;
  willUpdate?(): void;
  onUpdate?(): void;
  didUpdate?(): void;

  /** Reads all getters of the tree again and writes what changed. */
  update(): void {
    if (!this._isMounted) {
      warn('Trying to update view that is not mounted. Ignoring update.');
      return;
    }
    if (this.shouldUpdate && !this.shouldUpdate()) return;
    this.willUpdate?.();
    runBindings(this._bindings, 'willUpdate');
    runBindings(this._bindings, 'onUpdate');
    this.onUpdate?.();
    if (this.overrideChildUpdates) {
      this.overrideChildUpdates();
    } else {
      const views = this._childViews;
      for (let i = 0, length = views.length; i < length; i++) views[i].update();
    }
    runBindings(this._bindings, 'didUpdate');
    this.didUpdate?.();
  }

  renderToDocFrag(parent: Node, parentView?: LMRView): void {
    parentView?._childViews.push(this);
    if (this._isRendered) throw new Error('Cannot remount a LMRView');
    this._isRendered = true;
    this._element.renderToDocFrag(parent, this);
  }

  findRootNode(): HTMLElement {
    let element: LMRElement | LMRView = this;
    while (element instanceof Class) element = element._element;
    return element.node as HTMLElement;
  }

  bindFn<Args extends unknown[], Result>(
    run: (this: this, ...args: Args) => Result,
  ): (...args: Args) => Result {
    return run.bind(this);
  }

  const<T>(value: T) {
    return constant(value);
  }

  spread<T extends object, S extends object[]>(target: T, ...sources: S) {
    return spread(target, ...sources);
  }

  createElement(
    type: string | ViewClass,
    attrs?: Attributes | null,
    ...children: unknown[]
  ): LMRElement | LMRView {
    return createElement(type as string, attrs, ...children);
  }
}

/** The members that a view class gives as a plain record. */
export type ViewSpec = ThisType<LMRView> & { template(): LMRElement | LMRView } & Record<
    string,
    unknown
  >;

/** Makes a view class from a record, for code that writes no class. */
export function createClass(spec: ViewSpec): ViewClass {
  if (!spec) throw new Error('must pass a spec to LMRView.createClass');
  if (typeof spec.template !== 'function') {
    throw new Error('must pass a template function to LMRView.createClass');
  }
  for (const name of Object.keys(spec)) {
    if (Object.hasOwn(Class.prototype, name)) {
      throw new Error(`Cannot override the ${name}() method`);
    }
  }
  abstract class SpecifiedView extends Class {}
  Object.assign(SpecifiedView.prototype, spec);
  return SpecifiedView as unknown as ViewClass;
}
