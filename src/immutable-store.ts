/**
 * Holds a tree of plain records and lists that is never changed once it was handed out.
 *
 * A write copies the records on the way from the root to the changed field and shares all others, so
 * that earlier roots can be kept cheaply, as an undo history does.
 */
import deepCopy from '#core/lib/deepCopy';

/** A key of the root, or all keys from the root to a value. */
type Path = string | readonly (string | number)[];
type Branch = Record<string | number, unknown>;

export class ImmutableStore<Root extends object> {
  private _root: Root;

  constructor(root: Root) {
    this._root = root;
  }

  getState(): Root {
    return this._root;
  }

  setState(root: Root): void {
    this._root = root;
  }

  set(root: Root): void;
  set(path: Path, value: unknown): void;
  set(...args: [Root] | [Path, unknown]): void {
    if (args.length === 1) this.setState(args[0]);
    else this._replace(args[0], () => args[1]);
  }

  /** The callback may change all of what it gets: a deep copy of the value, or of the root. */
  deepMutate(change: (root: Root) => void): void;
  deepMutate<Value>(path: Path, change: (value: Value) => void): void;
  deepMutate(...args: [Change] | [Path, Change]): void {
    this._mutate(deepCopy, args);
  }

  /** The callback may change the fields of what it gets, but nothing below them. */
  shallowMutate(change: (root: Root) => void): void;
  shallowMutate<Value>(path: Path, change: (value: Value) => void): void;
  shallowMutate(...args: [Change] | [Path, Change]): void {
    this._mutate(shallowCopy, args);
  }

  private _mutate(copy: <T>(value: T) => T, args: [Change] | [Path, Change]): void {
    if (args.length === 1) {
      this._root = copy(this._root);
      args[0](this._root);
      return;
    }
    const [path, change] = args;
    const value = this._replace(path, copy);
    change(value);
  }

  /** Copies the way to a value and puts another in its place, which it returns. */
  private _replace(path: Path, replace: (value: unknown) => unknown): unknown {
    const keys = typeof path === 'string' ? [path] : path;
    this._root = shallowCopy(this._root);
    let parent = this._root as Branch;
    for (const key of keys.slice(0, -1)) {
      const copy = shallowCopy(parent[key]) as Branch;
      parent[key] = copy;
      parent = copy;
    }
    const last = keys[keys.length - 1];
    parent[last] = replace(parent[last]);
    return parent[last];
  }
}

// biome-ignore lint/suspicious/noExplicitAny: the caller of a write knows what stands at the path.
type Change = (value: any) => void;

/** Records without prototype, which hold ids of any text as their keys, stay without one. */
function shallowCopy<T>(value: T): T {
  if (Array.isArray(value)) return value.slice() as T;
  if (typeof value !== 'object' || value === null) return value;
  return Object.assign(Object.create(Object.getPrototypeOf(value)), value);
}
