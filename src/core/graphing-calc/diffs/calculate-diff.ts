/**
 * Describes how one graph state became another.
 *
 * The items of the list and the columns of tables are matched by their ids, so that a new order
 * shows as a few moves. Every other list counts as one value.
 */
import { deepEqual } from '#core/lib/deep-equal';
import { isRecord } from '#core/lib/is-record';
import type { GraphState } from '../json/state';
import { findLongestSubsequence } from './longest-subsequence';

/** What happened to each key of a record. */
export type GraphStateDiff = Record<string, Change>;

export type Change =
  /** The key has this value now. */
  | { s: unknown }
  /** The key is gone. */
  | { d: 1 }
  /** The record under the key changed. */
  | { e: GraphStateDiff }
  /** The list under the key changed. */
  | { l: ListDiff };

/**
 * What happened at each position of the old list. Items without an entry stay as they are; the key
 * behind the last position holds what was added at the end.
 */
export type ListDiff = Record<number, ListChange>;

export interface ListChange {
  /** The old item leaves its place. */
  d?: 1;
  /** What stands before the old item now. */
  a?: Insertion[];
  /** How the old item changed. */
  e?: GraphStateDiff;
}

/** An item of its own, or the one that stood at position `f` of the old list. */
export type Insertion = { s: unknown } | { m: { f: number; e?: GraphStateDiff } };

type Fields = Record<string, unknown>;
interface Item extends Fields {
  id: string;
}

/** Where a record stands: only there a list is compared by ids. */
type Place = 'state' | 'list' | 'table' | 'elsewhere';

/** An empty record when the states are equal. */
export function calculateDiff(oldState: GraphState, newState: GraphState): GraphStateDiff {
  return diffRecords({ ...oldState }, { ...newState }, 'state');
}

function diffRecords(before: Fields, after: Fields, place: Place): GraphStateDiff {
  const changes: [string, Change][] = [];
  for (const [key, value] of Object.entries(before)) {
    const change = Object.hasOwn(after, key)
      ? diffValues(value, after[key], place, key)
      : { d: 1 as const };
    if (change) changes.push([key, change]);
  }
  for (const [key, value] of Object.entries(after)) {
    if (!Object.hasOwn(before, key)) changes.push([key, { s: value }]);
  }
  return Object.fromEntries(changes);
}

function diffValues(
  before: unknown,
  after: unknown,
  place: Place,
  key: string,
): Change | undefined {
  if (isRecord(before) && isRecord(after)) {
    const inner = place === 'state' && key === 'expressions' ? 'list' : 'elsewhere';
    const diff = diffRecords(before, after, inner);
    return isEmpty(diff) ? undefined : { e: diff };
  }
  const hasIds = (place === 'list' && key === 'list') || (place === 'table' && key === 'columns');
  if (hasIds && haveUniqueIds(before) && haveUniqueIds(after)) {
    const diff = diffLists(before, after);
    return isEmpty(diff) ? undefined : { l: diff };
  }
  return deepEqual(before, after) ? undefined : { s: after };
}

function diffLists(before: Item[], after: Item[]): ListDiff {
  const positions = new Map(before.map((item, position) => [item.id, position]));
  const common = after.flatMap((item) => positions.get(item.id) ?? []);
  const staying = new Set(findLongestSubsequence(common));
  const diff: ListDiff = {};
  let next = 0;
  for (const [position, item] of before.entries()) {
    if (!staying.has(position)) {
      diff[position] = { d: 1 };
      continue;
    }
    const added: Insertion[] = [];
    while (after[next].id !== item.id) added.push(insert(after[next++]));
    const now = after[next++];
    const isTable = item.type === 'table' && now.type === 'table';
    const edit = diffRecords(item, now, isTable ? 'table' : 'elsewhere');
    const change = { ...(added.length > 0 && { a: added }), ...(!isEmpty(edit) && { e: edit }) };
    if (!isEmpty(change)) diff[position] = change;
  }
  if (next < after.length) diff[before.length] = { a: after.slice(next).map(insert) };
  return diff;

  function insert(item: Item): Insertion {
    const from = positions.get(item.id);
    if (from === undefined) return { s: item };
    const edit = diffRecords(before[from], item, 'elsewhere');
    return { m: { f: from, ...(!isEmpty(edit) && { e: edit }) } };
  }
}

function haveUniqueIds(list: unknown): list is Item[] {
  if (!Array.isArray(list) || !list.every(isRecord)) return false;
  return new Set(list.map(({ id }) => id)).size === list.length;
}

function isEmpty(record: object): boolean {
  return Object.keys(record).length === 0;
}
