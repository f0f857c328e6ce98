/**
 * The nine hooks that order the life of a view, and the functions that the elements of a view
 * register under them.
 */

export const hookNames = [
  'willMount',
  'onMount',
  'didMount',
  'willUnmount',
  'onUnmount',
  'didUnmount',
  'willUpdate',
  'onUpdate',
  'didUpdate',
] as const;
export type HookName = (typeof hookNames)[number];

/** What an attribute wants done at the hooks of the view that owns its element. */
export type HookFunctions = { [name in HookName]?: (node: Element) => void };

/** The functions registered on one view, in registration order. */
export type Bindings = { [name in HookName]: (() => void)[] | undefined };

/** At these hooks the element is in the page, and the function receives it. */
const receivesNode = new Set<HookName>([
  'onMount',
  'didMount',
  'willUnmount',
  'willUpdate',
  'onUpdate',
  'didUpdate',
]);

/** All hooks are named from the start: records of one shape are read faster. */
export function emptyBindings(): Bindings {
  return {
    willMount: undefined,
    onMount: undefined,
    didMount: undefined,
    willUnmount: undefined,
    onUnmount: undefined,
    didUnmount: undefined,
    willUpdate: undefined,
    onUpdate: undefined,
    didUpdate: undefined,
  };
}

export function addBinding(bindings: Bindings, name: HookName, run: () => void): void {
  const list = bindings[name];
  if (list) list.push(run);
  else bindings[name] = [run];
}

export function registerHooks(bindings: Bindings, node: Element, hooks: HookFunctions): void {
  for (const name of Object.keys(hooks) as HookName[]) {
    const given = hooks[name] as (node?: Element) => void;
    addBinding(bindings, name, receivesNode.has(name) ? () => given(node) : () => given());
  }
}

/** Runs what is registered now; functions added meanwhile wait for the next time. */
export function runBindings(bindings: Bindings, name: HookName): void {
  const list = bindings[name];
  if (!list) return;
  for (let i = 0, length = list.length; i < length; i++) list[i]();
}
