/**
 * What JSX turns into: plain values become constants, functions stay getters, handlers or builders.
 * An attribute or prop that is `undefined` counts as not given.
 */
import {
  type Attributes,
  const as constant,
  createElement,
  type ElementAttributes,
  type LMRElement,
  type LMRView,
  type ViewClass,
} from '../lmrview';

type Given = Record<string, unknown> & { children?: unknown };

export function jsx(type: string | ViewClass, given: Given, key?: unknown): LMRElement | LMRView {
  const getters: Attributes = {};
  for (const name of Object.keys(given)) {
    if (name !== 'children') addGetter(getters, name, given[name]);
  }
  addGetter(getters, 'key', key);
  const { children } = given;
  return createElement(type as string, getters, asChild(children));
}
export { jsx as jsxDEV, jsx as jsxs };

function addGetter(getters: Attributes, name: string, value: unknown): void {
  if (value === undefined) return;
  getters[name] = typeof value === 'function' ? (value as () => unknown) : constant(value);
}

function asChild(child: unknown): unknown {
  if (Array.isArray(child)) return child.map(asChild);
  return typeof child === 'string' || typeof child === 'number' ? constant(child) : child;
}

export declare namespace JSX {
  type Element = LMRElement | LMRView;
  type ElementClass = LMRView;
  /** The field of a view class whose type says what the view takes. */
  interface ElementAttributesProperty {
    _accepted: object;
  }
  interface ElementChildrenAttribute {
    children: unknown;
  }
  type IntrinsicElements = Record<keyof HTMLElementTagNameMap, ElementAttributes> &
    Record<keyof SVGElementTagNameMap, ElementAttributes>;
}
