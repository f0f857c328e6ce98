/** For tests: the program of the evaluation threads as it is built, where modules load in an order of its own. */
import type { ChangeSet, ChangeSetResult } from '#core/math/change-set';
import program from '#worker_src';
import type { Diagnostic, WorkerReply, WorkerRequest } from './messages';

interface Thread {
  onmessage?: (event: { data: WorkerRequest }) => void;
  postMessage(message: WorkerReply | Diagnostic): void;
}

let reply: WorkerReply | undefined;
const thread: Thread = {
  postMessage(message) {
    if (!('log' in message)) reply = structuredClone(message);
  },
};
new Function('globalThis', program)(thread);
let connections = 0;

/** A new calculator in the thread: a function from its change sets to the answers. */
export function connectToProgram(): (changeSet: ChangeSet) => ChangeSetResult {
  const connectionId = String(++connections);
  return (originalMessage) => {
    thread.onmessage!({ data: structuredClone({ connectionId, originalMessage }) });
    return reply!.originalMessage.payload;
  };
}
