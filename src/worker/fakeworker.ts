/** Does the work of an evaluation thread on the page, for one connection. */
import type { ChangeSet } from '#core/math/change-set';
import { type Destroy, isDestroy, type WorkerAnswer } from './messages';
import { createWorkerCore, type WorkerCore } from './workercore';

export interface FakeWorker {
  postMessage(message: ChangeSet | Destroy): void;
}

export function createFakeWorker(reply: (answer: WorkerAnswer) => void): FakeWorker {
  let core: WorkerCore | undefined = createWorkerCore((type, payload) => reply({ type, payload }));
  return {
    postMessage(message) {
      if (isDestroy(message)) core = undefined;
      else setTimeout(() => core?.processChangeSet(message));
    },
  };
}
