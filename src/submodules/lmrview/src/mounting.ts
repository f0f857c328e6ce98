/**
 * Puts trees of views into the page and takes them out again. Every step runs through the whole
 * tree before the next one begins: steps before the nodes leave or enter and right after they have
 * entered go from parents to children, steps after they have left go from children to parents.
 */
import { isViewClass } from './element';
import { type HookName, hookNames, runBindings } from './hooks';
import type { LMRView, ViewClass } from './view';
import { warn } from './warnings';

/** An element that holds a tree of views remembers its root. */
type Host = Element & { _mountedLMRView?: LMRView };

export function mountToNode<V extends LMRView>(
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
  bringIn([view], () => {
    host._mountedLMRView = view;
    host.appendChild(fragment);
  });
  return view;
}

export function unmountFromNode(host: Host): void {
  const view = host._mountedLMRView;
  if (!view) throw new Error('This node is not mounted by a LMRView');
  takeOut([view], () => {
    host.replaceChildren();
    host._mountedLMRView = undefined;
  });
}

/** Renders a view as a child of `parentView` and gives its root, which is not in the page yet. */
export function createNodeForView(view: LMRView, parentView: LMRView): Element {
  view.renderToDocFrag(document.createDocumentFragment(), parentView);
  return view.findRootNode();
}

/** Runs the hooks of rendered views around the function that puts their nodes into the page. */
export function bringIn(views: readonly LMRView[], insert: () => void): void {
  for (const view of views) willMount(view);
  insert();
  for (const view of views) onMount(view);
  for (const view of views) didMount(view);
}

/** Runs the hooks of views around the function that takes their nodes from the page. */
export function takeOut(views: readonly LMRView[], remove: () => void): void {
  for (const view of views) willUnmount(view);
  remove();
  for (const view of views) onUnmount(view);
  for (const view of views) didUnmount(view);
}

export function willMount(view: LMRView): void {
  parentFirst(view, 'willMount');
}

export function onMount(view: LMRView): void {
  parentFirst(view, 'onMount');
}

export function didMount(view: LMRView): void {
  parentFirst(view, 'didMount');
}

export function willUnmount(view: LMRView): void {
  parentFirst(view, 'willUnmount');
}

export function onUnmount(view: LMRView): void {
  childrenFirst(view, 'onUnmount');
}

export function didUnmount(view: LMRView): void {
  childrenFirst(view, 'didUnmount');
}

function parentFirst(view: LMRView, name: HookName): void {
  if (!enterStep(view, name)) return;
  view[name]?.();
  runBindings(view._bindings, name);
  const views = view._childViews;
  for (let i = 0, length = views.length; i < length; i++) parentFirst(views[i], name);
}

function childrenFirst(view: LMRView, name: HookName): void {
  if (!enterStep(view, name)) return;
  const views = view._childViews;
  for (let i = 0, length = views.length; i < length; i++) childrenFirst(views[i], name);
  runBindings(view._bindings, name);
  view[name]?.();
}

/**
 * Every view takes each step once. A hook may update the tree while a step runs through it: views
 * that came meanwhile have taken the step already, and views that went must not take it any more.
 */
function enterStep(view: LMRView, name: HookName): boolean {
  const step = hookNames.indexOf(name);
  if (step <= view._lastStep) {
    if (view._bindings[name]) {
      warn(`${name} is a one-time binding but was called multiple times`);
    }
    return false;
  }
  view._lastStep = step;
  if (name === 'onMount') view._isMounted = true;
  if (name === 'onUnmount') view._isMounted = false;
  return true;
}
