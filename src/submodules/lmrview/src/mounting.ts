/**
 * Puts trees of views into the page and takes them out again. Every step runs through the whole
 * tree before the next one begins: steps before the nodes leave or enter and right after they have
 * entered go from parents to children, steps after they have left go from children to parents.
 */
import { isViewClass } from './element';
import { type HookName, runBindings } from './hooks';
import type { Class, ViewClass } from './view';

/** An element that holds a tree of views remembers its root. */
type Host = Element & { _mountedLMRView?: Class };

export function mountToNode<V extends Class>(
  viewClass: ViewClass<V>,
  host: Host,
  props?: V['props'],
): V {
  if (!isViewClass(viewClass)) throw new Error('Must pass a LMRView class to be mounted');
  if (host?.nodeType !== Node.ELEMENT_NODE) {
    throw new Error('Must pass an HTMLElement for the node');
  }
  if (host._mountedLMRView) throw new Error('This node is already mounted by a view');
  const view = new viewClass(props);
  const fragment = document.createDocumentFragment();
  view.renderToDocFrag(fragment);
  host.replaceChildren();
  willMount(view);
  host._mountedLMRView = view;
  host.appendChild(fragment);
  onMount(view);
  didMount(view);
  return view;
}

export function unmountFromNode(host: Host): void {
  const view = host._mountedLMRView;
  if (!view) throw new Error('This node is not mounted by a LMRView');
  willUnmount(view);
  host.replaceChildren();
  host._mountedLMRView = undefined;
  onUnmount(view);
  didUnmount(view);
}

/** Renders a view as a child of `parentView` and gives its root, which is not in the page yet. */
export function createNodeForView(view: Class, parentView: Class): Element {
  view.renderToDocFrag(document.createDocumentFragment(), parentView);
  return view.findRootNode();
}

export function willMount(view: Class): void {
  parentFirst(view, 'willMount');
}

export function onMount(view: Class): void {
  parentFirst(view, 'onMount');
}

export function didMount(view: Class): void {
  parentFirst(view, 'didMount');
}

export function willUnmount(view: Class): void {
  parentFirst(view, 'willUnmount');
}

export function onUnmount(view: Class): void {
  childrenFirst(view, 'onUnmount');
}

export function didUnmount(view: Class): void {
  childrenFirst(view, 'didUnmount');
}

function parentFirst(view: Class, name: HookName): void {
  if (name === 'onMount') view._isMounted = true;
  view[name]?.();
  runBindings(view._bindings, name);
  const views = view._childViews;
  for (let i = 0, length = views.length; i < length; i++) parentFirst(views[i], name);
}

function childrenFirst(view: Class, name: HookName): void {
  if (name === 'onUnmount') view._isMounted = false;
  const views = view._childViews;
  for (let i = 0, length = views.length; i < length; i++) childrenFirst(views[i], name);
  runBindings(view._bindings, name);
  view[name]?.();
}
