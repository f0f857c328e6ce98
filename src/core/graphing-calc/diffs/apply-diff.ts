/** Replays on a graph state what happened to an earlier one. */
import deepCopy from '#core/lib/deepCopy';
import type { GraphState } from '../json/state';
import type { GraphStateDiff, Insertion, ListDiff } from './calculate-diff';

type Fields = Record<string, unknown>;

/** A new state that shares nothing with the given one. */
export function applyDiff(state: GraphState, diff: GraphStateDiff): GraphState {
  return deepCopy(edit(state, diff)) as GraphState;
}

function edit(record: object, diff: GraphStateDiff | undefined): object {
  if (!diff) return record;
  const edited: Fields = { ...record };
  for (const [key, change] of Object.entries(diff)) {
    // Diffs come from outside: they may write data only.
    if (key === '__proto__') continue;
    if ('s' in change) edited[key] = change.s;
    else if ('d' in change) delete edited[key];
    else if (!Object.hasOwn(edited, key)) continue;
    else if ('l' in change) edited[key] = rebuild(edited[key] as object[], change.l);
    else edited[key] = edit(edited[key] as object, change.e);
  }
  return edited;
}

function rebuild(list: readonly object[], diff: ListDiff): unknown[] {
  const insert = (insertion: Insertion) =>
    's' in insertion ? insertion.s : edit(list[insertion.m.f], insertion.m.e);
  const addedAt = (position: number) => (diff[position]?.a ?? []).map(insert);
  const rebuilt = list.flatMap((item, position) => {
    const change = diff[position];
    return change?.d ? addedAt(position) : [...addedAt(position), edit(item, change?.e)];
  });
  return [...rebuilt, ...addedAt(list.length)];
}
