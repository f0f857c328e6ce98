/*
 * Checks the computed steps against a plain array, over 500 pairs of lists from a fixed seed. Each
 * result must rebuild the target list and hold no more inserts than a separate brute-force search
 * allows.
 */
import { expect, test } from 'vitest';
import { computeKeyMutations } from './compute-key-mutations';

/** Applies the steps as a list of nodes would see them. */
function apply(
  keys: number[],
  { removes, inserts }: ReturnType<typeof computeKeyMutations<number>>,
) {
  const list = keys.filter((key) => !removes.includes(key));
  for (const { key, beforeKey } of inserts) {
    // A moved key is not among the removes, so its old place goes first, before the index of
    // `beforeKey` is taken.
    if (list.includes(key)) list.splice(list.indexOf(key), 1);
    list.splice(beforeKey === undefined ? list.length : list.indexOf(beforeKey), 0, key);
  }
  return list;
}

/** The length of the longest increasing subsequence, by trying every end. */
function longestRun(values: number[]): number {
  const lengths: number[] = [];
  for (const [i, value] of values.entries()) {
    lengths.push(1 + Math.max(0, ...lengths.filter((_, j) => j < i && values[j] < value)));
  }
  return Math.max(0, ...lengths);
}

test('any list turns into any other with the fewest moves', () => {
  let seed = 1;
  const random = (limit: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % limit;
  };
  const randomKeys = () => {
    const keys = Array.from({ length: 12 }, (_, i) => i);
    // Drops 0 to 11 of the 12 keys, so no list is empty.
    return keys.sort(() => random(3) - 1).slice(random(12));
  };
  for (let round = 0; round < 500; round++) {
    const [from, to] = [randomKeys(), randomKeys()];
    const mutations = computeKeyMutations(from, to);
    expect(apply(from, mutations), `${from} to ${to}`).toEqual(to);
    // From 0,1,2 to 2,0,1 the positions are 1,2,0: two keys stay, one insert remains.
    const staying = longestRun(from.map((key) => to.indexOf(key)).filter((at) => at >= 0));
    expect(mutations.inserts.length, `${from} to ${to}`).toBe(to.length - staying);
  }
});
