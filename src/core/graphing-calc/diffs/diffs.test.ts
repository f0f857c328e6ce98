/*
 * Checks diffs between graph states both ways: each row of the table gives the exact diff that
 * calculateDiff must find, and applyDiff must lead from the old state to the new one with it. In a
 * diff, s sets a value, e edits the fields of a record, and l edits a list by positions in the old
 * list. Two further tests cover a long list and keys that name prototypes.
 */
import { expect, test } from 'vitest';
import type { GraphState } from '../json/state';
import { applyDiff } from './apply-diff';
import { calculateDiff, type GraphStateDiff } from './calculate-diff';

const [A, B, C, D] = ['a', 'b', 'c', 'd'].map((id) => ({ id, type: 'expression', latex: id }));
const table = (...columns: object[]) => ({ id: 't', type: 'table', columns });
const state = (list: object[], more: object = {}) =>
  ({ version: 9, randomSeed: 's', graph: {}, expressions: { list }, ...more }) as GraphState;
const listDiff = (diff: object) => ({ expressions: { e: { list: { l: diff } } } });

// Under l, d drops items from that old position on, a puts items in before it, and m fetches one
// from old position f, with edits in e. In the swap A and C stay, while B goes in before 0 and is
// dropped at 1. Position 3 of three items is the end. Differing lists with a doubled id are
// replaced whole.
test.for<[string, GraphState, GraphState, object]>([
  ['nothing', state([A, A]), state([A, A]), {}],
  ['another seed', state([]), state([], { randomSeed: 'x' }), { randomSeed: { s: 'x' } }],
  [
    'a bound of the viewport',
    state([], { graph: { viewport: { xmin: 0, xmax: 1 } } }),
    state([], { graph: { viewport: { xmin: -1, xmax: 1 } } }),
    { graph: { e: { viewport: { e: { xmin: { s: -1 } } } } } },
  ],
  [
    'a swap',
    state([A, B, C]),
    state([B, A, C]),
    listDiff({ 0: { a: [{ m: { f: 1 } }] }, 1: { d: 1 } }),
  ],
  [
    'the first item behind the last',
    state([A, B, C]),
    state([B, C, A]),
    listDiff({ 0: { d: 1 }, 3: { a: [{ m: { f: 0 } }] } }),
  ],
  [
    'an item gone, one new and one moved and changed',
    state([A, B, C]),
    state([{ ...C, latex: 'x' }, D, B]),
    listDiff({
      0: { d: 1 },
      1: { a: [{ m: { f: 2, e: { latex: { s: 'x' } } } }, { s: D }] },
      2: { d: 1 },
    }),
  ],
  [
    'a colour of a table column',
    state([table({ id: '1' }, { id: '2', color: 'r' })]),
    state([table({ id: '1' }, { id: '2', color: 'b' })]),
    listDiff({ 0: { e: { columns: { l: { 1: { e: { color: { s: 'b' } } } } } } } }),
  ],
  [
    'an id that stands twice',
    state([A, B]),
    state([A, A]),
    { expressions: { e: { list: { s: [A, A] } } } },
  ],
])('the diff tells %s, and applying it gives the new state', ([, from, to, diff]) => {
  const before = structuredClone(from);
  expect(calculateDiff(from, to)).toEqual(diff);
  // The trip through JSON shows that a diff still works after being stored as text.
  expect(applyDiff(from, JSON.parse(JSON.stringify(diff)))).toEqual(to);
  expect(from).toEqual(before);
});

test('any order of a long list comes back, and moving one item takes little', () => {
  const items = Array.from({ length: 60 }, (_, id) => ({ id: String(id), type: 'text' }));
  const from = state(items);
  // 7 and 60 share no factor, so each item turns up exactly once: 0, 7, 14 and so on.
  const shuffled = state(items.map((_, index) => items[(index * 7) % 60]));
  expect(applyDiff(from, calculateDiff(from, shuffled))).toEqual(shuffled);
  const moved = calculateDiff(from, state([...items.slice(1), items[0]]));
  expect(JSON.stringify(moved).length).toBeLessThan(100);
});

test('a diff from outside writes nothing but data', () => {
  const change = '{ "e": { "polluted": { "s": 1 } } }';
  // JSON.parse makes `__proto__` an own key; in an object literal it would set the prototype
  // instead.
  const diff = JSON.parse(
    `{ "__proto__": ${change}, "constructor": { "e": { "prototype": ${change} } } }`,
  ) as GraphStateDiff;
  const edited = applyDiff(state([]), diff);
  expect(edited).toEqual(state([]));
  expect('polluted' in edited || 'polluted' in {}).toBe(false);
});
