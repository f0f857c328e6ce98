/** Lists of views that are matched by key: rows stay, move, come and go with their items. */
import { computeKeyMutations } from '../compute-key-mutations';
import { isElementOrView, isView, type LMRElement } from '../element';
import { type Getter, jsonText } from '../getters';
import { bringIn, createNodeForView, takeOut } from '../mounting';
import { Class, type LMRView } from '../view';
import { checkBuilder, wrap } from './branch';

type Key = string | number;

interface ForProps<Item> {
  each: Getter<readonly Item[]>;
  /** Without it the items themselves are the keys. */
  key?: (item: Item, index: number, items: readonly Item[]) => Key;
}

/**
 * Shows a view for each item of a list, inside the one element that it is given:
 *
 *     <For each={() => items} key={(item) => item.id}>
 *       <ol>{(item: Item) => <ItemView item={item} />}</ol>
 *     </For>
 *
 * The builder runs once for each key. What changes in an item afterwards reaches its view only
 * through getters that look the item up.
 */
export class For<Item> extends Class<ForProps<Item>> {
  private _build!: (item: Item, key: Key) => LMRElement | LMRView;
  private _views!: Map<Key, LMRView>;
  private _keys!: readonly Key[];
  /** Decided by the first key of the list's life. */
  private _keyType: 'string' | 'number' | undefined;

  template(): LMRElement {
    const root = this._readRoot();
    this._build = checkBuilder('For', root.children[0]) as () => LMRElement | LMRView;
    this._views = new Map();
    const items = this._readItems();
    this._keys = this._readKeys(items);
    root.children = this._keys.map((key, index) => this._buildView(items[index], key));
    return root;
  }

  override overrideChildUpdates(): void {
    const items = this._readItems();
    const keys = this._readKeys(items);
    let toUpdate = this._childViews.length;
    if (keys !== this._keys) toUpdate = this._changeViews(items, keys);
    const views = this._childViews;
    for (let i = 0; i < toUpdate; i++) views[i].update();
  }

  private _readRoot(): LMRElement {
    if (typeof this.props.each !== 'function') throw new Error('<For each={}> must be a function');
    const count = this.children?.length ?? 0;
    if (count !== 1) throw new Error(`<For> expects a single child. You passed ${count}`);
    const root = this.children?.[0];
    if (!isElementOrView(root)) {
      throw new Error(
        `<For> expects the root node to be a LMRElement. You passed ${jsonText(root)}`,
      );
    }
    if (isView(root)) {
      throw new Error(
        '<For> expects the root node to not be a LMRView. Pass in something like <div> or <span>',
      );
    }
    const entries = root.children.length;
    if (entries !== 1) {
      throw new Error(`<For> expects a root node with a single child. You passed ${entries}`);
    }
    return root;
  }

  private _readItems(): readonly Item[] {
    const items = this.props.each();
    if (!Array.isArray(items)) throw new Error('<For each={}> must return an array');
    return items;
  }

  /** The very list of before when no key has changed. */
  private _readKeys(items: readonly Item[]): readonly Key[] {
    const keyOf = this.props.key;
    const keys = keyOf
      ? items.map((item, index) => keyOf(item, index, items))
      : (items.slice() as unknown as Key[]);
    if (this._keys && isSameList(this._keys, keys)) return this._keys;
    const seen = new Set<Key>();
    for (const key of keys) {
      this._keyType ??= keyTypeOf(key);
      if (typeof key !== this._keyType) {
        throw new Error(`Keys must be the same type. ${jsonText(key)} is not a ${this._keyType}`);
      }
      if (seen.has(key)) throw new Error(`The key: ${jsonText(key)} is not unique`);
      seen.add(key);
    }
    return keys;
  }

  private _buildView(item: Item, key: Key): LMRView {
    const built = this._build(item, key);
    const view = isView(built) ? built : wrap(built);
    this._views.set(key, view);
    return view;
  }

  /** Gives the number of views that were there before: the new ones follow them. */
  private _changeViews(items: readonly Item[], keys: readonly Key[]): number {
    const { removes, inserts } = computeKeyMutations(this._keys, keys);
    // Hooks may update this list again: it then finds the keys as they are to be.
    this._keys = keys;
    if (removes.length > 0) this._removeViews(removes);
    const kept = this._childViews.length;
    const added: LMRView[] = [];
    if (this._views.size < keys.length) {
      for (const [index, key] of keys.entries()) {
        if (this._views.has(key)) continue;
        const view = this._buildView(items[index], key);
        createNodeForView(view, this);
        added.push(view);
      }
    }
    bringIn(added, () => {
      const root = this.findRootNode();
      for (const { key, beforeKey } of inserts) {
        const next = beforeKey === undefined ? null : this._nodeOf(beforeKey);
        root.insertBefore(this._nodeOf(key), next);
      }
    });
    return kept;
  }

  private _removeViews(removes: readonly Key[]): void {
    const removed = new Set(removes.map((key) => this._views.get(key)!).reverse());
    takeOut([...removed], () => {
      for (const key of removes) {
        this._nodeOf(key).remove();
        this._views.delete(key);
      }
      this._childViews = this._childViews.filter((view) => !removed.has(view));
    });
  }

  private _nodeOf(key: Key): HTMLElement {
    return this._views.get(key)!.findRootNode();
  }
}

function isSameList(a: readonly unknown[], b: readonly unknown[]): boolean {
  if (a.length !== b.length) return false;
  for (let i = 0; i < a.length; i++) if (a[i] !== b[i]) return false;
  return true;
}

function keyTypeOf(key: unknown): 'string' | 'number' {
  if (typeof key === 'string') return 'string';
  if (typeof key === 'number') return 'number';
  throw new Error(`The key: ${jsonText(key)} is not a string or number`);
}
