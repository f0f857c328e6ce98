/** The program of an evaluation thread. */
import type { ChangeSetResult } from '#core/math/change-set';
import { type Diagnostic, isDestroy, type WorkerReply, type WorkerRequest } from './messages';
import { createWorkerCore, emptyResult, type WorkerCore } from './workercore';

const cores = new Map<string, WorkerCore>();
/**
 * One variable serves all connections because the core calls back before processChangeSet returns,
 * so no other message can change it in between. If the engine answered later, replies could carry
 * the start time of another change set.
 */
let startTime = 0;

globalThis.onmessage = ({ data }: MessageEvent<WorkerRequest>) => {
  const { connectionId, originalMessage } = data;
  if (isDestroy(originalMessage)) {
    cores.delete(connectionId);
    return;
  }
  let core = cores.get(connectionId);
  if (!core) {
    core = createWorkerCore((type, payload) => answer(connectionId, { type, payload }));
    cores.set(connectionId, core);
  }
  startTime = Date.now();
  core.processChangeSet(originalMessage);
};

// This comes after the handler is set. The pool takes any message as proof that the program runs,
// and from then on an error no longer makes it give up the thread.
post({ log: 'The evaluation thread has started.' });

function answer(connectionId: string, originalMessage: WorkerReply['originalMessage']) {
  const reply = { connectionId, startTime, endTime: Date.now() };
  try {
    post({ ...reply, originalMessage });
  } catch (failure) {
    // A result that cannot be copied must not leave the calculator waiting.
    console.error('The result of a change set cannot be sent.', failure);
    // The sync id and completeness flag are kept, so the page can still match the reply to its
    // request.
    const payload: ChangeSetResult = emptyResult(originalMessage.payload);
    post({ ...reply, originalMessage: { ...originalMessage, payload } });
  }
}

function post(message: WorkerReply | Diagnostic) {
  (globalThis as unknown as { postMessage(message: unknown): void }).postMessage(message);
}
