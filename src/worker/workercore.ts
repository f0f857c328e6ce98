/** The engine of one connection, the same in a thread and on the page. */
import type { ChangeSet, ChangeSetResult } from '#core/math/change-set';
import { Context } from '#core/math/context';

export interface WorkerCore {
  processChangeSet(changeSet: ChangeSet): void;
}

export function createWorkerCore(
  answer: (type: 'processChangeSet', result: ChangeSetResult) => void,
): WorkerCore {
  const context = new Context();
  return {
    processChangeSet(changeSet) {
      answer('processChangeSet', process(context, changeSet));
    },
  };
}

/** Without an answer the calculator would wait for ever. */
function process(context: Context, changeSet: ChangeSet): ChangeSetResult {
  try {
    return context.processChangeSet(changeSet);
  } catch (failure) {
    console.error('Evaluating a change set failed.', failure);
    return emptyResult(changeSet);
  }
}

/** The answer to a set of which nothing came. */
export function emptyResult({
  syncId,
  isCompleteState,
}: Pick<ChangeSet, 'syncId' | 'isCompleteState'>): ChangeSetResult {
  return { syncId, isCompleteState, statusChanges: {}, graphChanges: {}, intersectionChanges: {} };
}
