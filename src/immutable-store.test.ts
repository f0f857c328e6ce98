/*
 * Runs writes against a small tree and compares the root from before with the one after. The old
 * root must keep its content, and branches off the written path must be the same objects in both.
 * A separate test covers keys that plain objects would treat specially.
 */
import { expect, test } from 'vitest';
import { ImmutableStore } from './immutable-store';

const makeRoot = () => ({
  lines: Object.assign(Object.create(null), { 1: { text: 'a' }, 2: { text: 'b', marks: [1] } }),
  order: ['1', '2'],
});
type Store = ImmutableStore<ReturnType<typeof makeRoot>>;

test.for<[string, (store: Store) => void, changed: object, shared: string[]]>([
  [
    'a write at a path',
    (store) => store.set(['lines', '2', 'text'], 'new'),
    { lines: { 1: { text: 'a' }, 2: { text: 'new', marks: [1] } } },
    ['order', 'lines.1', 'lines.2.marks'],
  ],
  [
    'a list changed by a callback',
    (store) => store.shallowMutate('order', (order: string[]) => order.splice(1, 0, '3')),
    { order: ['1', '3', '2'] },
    ['lines'],
  ],
  [
    'changes at any depth of a deep copy',
    (store) => store.deepMutate(['lines', '2'], (line: { marks: number[] }) => line.marks.push(2)),
    { lines: { 1: { text: 'a' }, 2: { text: 'b', marks: [1, 2] } } },
    ['order', 'lines.1'],
  ],
  [
    'changes of the whole root',
    (store) => store.shallowMutate((root) => Object.assign(root, { order: [] })),
    { order: [] },
    ['lines'],
  ],
])('%s leaves earlier roots alone and shares the rest', ([, write, changed, shared]) => {
  const root = makeRoot();
  const store = new ImmutableStore(root);
  write(store);
  const next = store.getState();
  // The spread replaces whole top-level fields, so a case that changes one line must list all
  // lines.
  expect(next).toEqual({ ...makeRoot(), ...changed });
  expect(root).toEqual(makeRoot());
  const at = (from: object, path: string) =>
    path.split('.').reduce((value, key) => (value as Record<string, object>)[key], from);
  // Identity is the point here: an equal copy would fail. The path 'lines.2.marks' walks
  // root.lines['2'].marks.
  for (const path of shared) expect(at(next, path), path).toBe(at(root, path));
});

test('texts such as __proto__ are keys like any other', () => {
  const store = new ImmutableStore(makeRoot());
  store.set(['lines', '__proto__'], { text: 'c' });
  // This second write copies the record that already holds '__proto__'; on a copy with the usual
  // prototype, assigning that key would set the prototype and lose the entry.
  store.set(['lines', '1', 'text'], 'd');
  expect(Object.keys(store.getState().lines)).toEqual(['1', '2', '__proto__']);
  expect(store.getState().lines.constructor).toBeUndefined();
});
