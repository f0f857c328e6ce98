/** The fewest steps that turn one list of keys into another. */
import { longestIncreasingSubsequence } from './longest-subsequence';

export interface KeyInsert<Key> {
  key: Key;
  /** The key that follows in the new list; absent for the last one. */
  beforeKey: Key | undefined;
}

export interface KeyMutations<Key> {
  removes: Key[];
  /** New and moved keys from the end of the new list to its start: what follows already stands. */
  inserts: KeyInsert<Key>[];
}

export function computeKeyMutations<Key>(
  oldKeys: readonly Key[],
  newKeys: readonly Key[],
): KeyMutations<Key> {
  const positions = new Map<Key, number>();
  for (let i = 0; i < newKeys.length; i++) positions.set(newKeys[i], i);
  const removes: Key[] = [];
  const keptPositions: number[] = [];
  for (const key of oldKeys) {
    const position = positions.get(key);
    if (position === undefined) removes.push(key);
    else keptPositions.push(position);
  }
  const staying = longestIncreasingSubsequence(keptPositions);
  const inserts: KeyInsert<Key>[] = [];
  let nextStaying = staying.length - 1;
  for (let i = newKeys.length - 1; i >= 0; i--) {
    if (staying[nextStaying] === i) nextStaying--;
    else inserts.push({ key: newKeys[i], beforeKey: newKeys[i + 1] });
  }
  return { removes, inserts };
}
