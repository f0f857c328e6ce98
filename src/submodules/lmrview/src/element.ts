/** Element records: one document element each, made once and kept up to date by its getters. */
import { customAttribute } from './custom-attributes';
import { type Getter, isConst, jsonText } from './getters';
import { addBinding, type Bindings, type HookFunctions, registerHooks } from './hooks';
import type { LMRView, ViewClass } from './view';
import { warn } from './warnings';

/** Getters, handlers and hook functions by attribute name. */
// biome-ignore lint/suspicious/noExplicitAny: handlers differ in what they take.
export type Attributes = Record<string, (...args: any[]) => any>;

type Text = string | number | null | undefined;

/** An entry of a tree: an element, a view, or a function, which stands for a text. */
export type Child = LMRElement | LMRView | ((...args: never) => Text | LMRElement | LMRView);

/** What may stand inside an element or a view in JSX. */
export type ChildEntry = Text | Child | readonly ChildEntry[];

export class LMRElement {
  /** The document element, from the rendering on. */
  node: Element | undefined;

  constructor(
    readonly tagName: string,
    readonly attrs: Attributes | null | undefined,
    public children: Child[],
  ) {}

  get _isLMRElement(): true {
    return true;
  }

  /** Makes the element; the updaters of all that it holds go to the view that owns it. */
  renderToDocFrag(parent: Node, owner: LMRView): void {
    if (this.node) throw new Error('Cannot remount a LMRElement');
    const node = createNode(this.tagName);
    this.node = node;
    if (this.attrs) bindAttributes(node, this.attrs, owner._bindings);
    parent.appendChild(node);
    for (const child of this.children) renderChild(child, node, owner);
  }
}

export function isElementOrView(value: unknown): value is LMRElement | LMRView {
  return typeof value === 'object' && value !== null && '_isLMRElement' in value;
}

export function isView(value: unknown): value is LMRView {
  return typeof value === 'object' && value !== null && '_isLMRView' in value;
}

export function createElement<V extends LMRView>(
  type: ViewClass<V>,
  props?: V['props'] | null,
  ...children: unknown[]
): V;
export function createElement(
  type: string,
  attrs?: Attributes | null,
  ...children: unknown[]
): LMRElement;
export function createElement(
  type: unknown,
  attrs?: object | null,
  ...children: unknown[]
): LMRElement | LMRView {
  const entries = children.flat(Infinity).filter((child) => child != null) as Child[];
  if (typeof type === 'string') return new LMRElement(type, attrs as Attributes, entries);
  if (isViewClass(type)) return new type(attrs ?? undefined, entries);
  throw new Error('createElement expects a String or LMRViewClass');
}

export function isViewClass(value: unknown): value is ViewClass {
  return typeof value === 'function' && '_isLMRViewClass' in value;
}

/** Names that only drawings use. The browser draws them only when they are made as such. */
const drawingTags = new Set(
  'svg g path circle ellipse line polygon polyline rect text tspan use defs clipPath mask'.split(
    ' ',
  ),
);

function createNode(tagName: string): Element {
  return drawingTags.has(tagName)
    ? document.createElementNS('http://www.w3.org/2000/svg', tagName)
    : document.createElement(tagName);
}

function renderChild(child: Child, parent: Element, owner: LMRView): void {
  if (isElementOrView(child)) {
    child.renderToDocFrag(parent, owner);
  } else if (isConst(child)) {
    parent.appendChild(document.createTextNode(String(child())));
  } else if (typeof child === 'function') {
    bindText(parent, owner._bindings, child as Getter<Text>);
  } else {
    warn(`Text should be a const or a getter: ${jsonText(child)}`);
    parent.appendChild(document.createTextNode(String(child)));
  }
}

let wrapsTexts = false;

/** From now on every changing text gets a `span` of its own. */
export function enableSpanWrapping(): void {
  wrapsTexts = true;
}

export function bindText(parent: Node, bindings: Bindings, getter: Getter<unknown>): void {
  if (typeof getter !== 'function') throw new Error('bindText expects a function');
  let last = getter() ?? '';
  const node = document.createTextNode(String(last));
  if (wrapsTexts) {
    const span = document.createElement('span');
    span.appendChild(node);
    parent.appendChild(span);
  } else {
    parent.appendChild(node);
  }
  addBinding(bindings, 'onUpdate', () => {
    const value = getter() ?? '';
    if (value === last) return;
    last = value;
    node.data = String(value);
  });
}

function bindAttributes(node: Element, attrs: Attributes, bindings: Bindings): void {
  for (const name of Object.keys(attrs)) {
    const value = attrs[name];
    if (typeof value !== 'function') {
      throw new Error(`The "${name}" attr must be a function. It is: ${jsonText(value)}`);
    }
    const parse = customAttribute(name);
    if (parse) {
      const parsed = parse(value);
      if (parsed?.value !== undefined) node.setAttribute(name, parsed.value);
      if (parsed?.bindings) registerHooks(bindings, node, parsed.bindings);
    } else if (isHandlerName(name)) {
      registerHooks(bindings, node, parseEventHandler(name, value));
    } else {
      bindPlainAttribute(node, name, value, bindings);
    }
  }
}

function bindPlainAttribute(
  node: Element,
  name: string,
  getter: Getter<unknown>,
  bindings: Bindings,
): void {
  let last = getter();
  if (last !== undefined) node.setAttribute(name, String(last));
  if (isConst(getter)) return;
  addBinding(bindings, 'onUpdate', () => {
    const value = getter();
    if (value === last) return;
    last = value;
    if (value === undefined) node.removeAttribute(name);
    else node.setAttribute(name, String(value));
  });
}

/** "onKeydown" is a handler, "one" is an attribute. */
function isHandlerName(name: string): boolean {
  return name.length >= 3 && name.startsWith('on') && name[2] === name[2].toUpperCase();
}

/** The handler is put into the element's own slot; events without a slot are listened to. */
function parseEventHandler(
  name: string,
  handler: (this: Element, ...args: unknown[]) => unknown,
): HookFunctions {
  if (typeof name !== 'string') throw new Error('Must pass a string for an EventHandler name');
  if (typeof handler !== 'function') {
    throw new Error('Must pass a function for an EventHandler callback');
  }
  const slot = name.toLowerCase();
  return {
    onMount(node) {
      const listener = (...args: unknown[]) => {
        if (args[0]) handler.apply(node, args);
      };
      if (slot in node) Object.assign(node, { [slot]: listener });
      else node.addEventListener(slot.slice(2), listener);
    },
  };
}
