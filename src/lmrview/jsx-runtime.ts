import { type Class, const as constant, createElement, type LMRElement } from '../lmrview';

const asGetter = (value: unknown) => (typeof value === 'function' ? value : constant(value));
const asChild = (child: unknown) =>
  typeof child === 'string' || typeof child === 'number' ? constant(child) : child;

export function jsx(
  type: Parameters<typeof createElement>[0],
  { children, ...attrs }: { children?: unknown },
  key?: unknown,
) {
  const own = key === undefined ? attrs : { ...attrs, key };
  const getters = Object.fromEntries(
    Object.entries(own).map(([name, value]) => [name, asGetter(value)]),
  );
  return createElement(type, getters as LMRElement['attrs'], ...[children].flat().map(asChild));
}
export { jsx as jsxDEV, jsx as jsxs };

export declare namespace JSX {
  type Element = LMRElement | Class;
  type ElementClass = Class;
  interface ElementAttributesProperty {
    props: object;
  }
  interface ElementChildrenAttribute {
    children: unknown;
  }
  interface IntrinsicElements {
    [tag: string]: { [handler: `on${string}`]: (event: Event) => void; [other: string]: unknown };
  }
}
