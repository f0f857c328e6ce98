/** The view library, without what the page adds to it. */
export type { Built } from './src/components/branch';
export * as Components from './src/components/index';
export * from './src/components/index';
export { addCustomAttribute, followText, type ParsedAttribute } from './src/custom-attributes';
export {
  type Attributes,
  type Child,
  createElement,
  enableSpanWrapping,
  type LMRElement,
} from './src/element';
export type { Attribute, ElementAttributes } from './src/element-attributes';
export { constant as const, type Getter, isConst, spread } from './src/getters';
export { mountToNode, unmountFromNode } from './src/mounting';
export { Class, createClass, type LMRView, type ViewClass } from './src/view';
export { addWarningHandler, removeWarningHandler } from './src/warnings';
