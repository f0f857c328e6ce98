/** What all objects that host pages hold have in common. */
import { warn } from '#lib/console';

/** Makes a destroyed object unusable: every call only warns, and it keeps nothing alive. */
export function retire(object: object): void {
  const methods = new Set<string>();
  for (let level = object; level !== Object.prototype; level = Object.getPrototypeOf(level)) {
    for (const [name, { value }] of Object.entries(Object.getOwnPropertyDescriptors(level))) {
      if (typeof value === 'function' && name !== 'constructor') methods.add(name);
    }
  }
  const members = object as Record<string, unknown>;
  for (const name of Object.keys(object)) delete members[name];
  for (const name of methods) {
    members[name] = () =>
      warn(`You've destroyed this API instance. You can no longer call .${name}()`);
  }
  members.destroy = () => {};
}

/** Hosts bring states from anywhere. One that cannot be read leaves everything as it was. */
export function warnIfUnreadable(setState: () => void): void {
  try {
    setState();
  } catch (error) {
    warn('The state cannot be read. Ignoring it.', error);
  }
}

/** These do what they are for also within a label. */
const interactive = 'a, button, iframe, input, label, select, textarea';

/** In a label of the host's page, every click would also press the first control of the calculator. */
export function keepFromLabel(element: HTMLElement, signal?: AbortSignal): void {
  element.addEventListener(
    'click',
    (event) => {
      const isOwn = (event.target as Element).closest(interactive);
      if (element.closest('label') && !(isOwn && element.contains(isOwn))) event.preventDefault();
    },
    { signal },
  );
}

type Constructor = new (...args: never[]) => object;

/** The class, which may then also be called without `new`. */
export function withOptionalNew<Class extends Constructor>(
  publicClass: Class,
): Class & ((...args: ConstructorParameters<Class>) => InstanceType<Class>) {
  return new Proxy(publicClass, {
    apply: (target, _, args) => Reflect.construct(target, args),
  }) as ReturnType<typeof withOptionalNew<Class>>;
}
