/** Ties one evaluator to the worker that serves it. */
import type { ChangeSet } from '#core/math/change-set';
import { ObservableModel } from '#observable_model';
import type { Destroy, WorkerAnswer } from './messages';
import type { PoolWorker, WorkerPool } from './workerpool';

export class WorkerPoolConnection extends ObservableModel {
  worker: PoolWorker;

  constructor(public workerPool: WorkerPool) {
    super();
    this.worker = workerPool.allocateWorker();
    this.worker.__connections.set(this.guid, this);
  }

  /** Replaced by the owner. The time is unknown where the page itself did the work. */
  onResponse(_answer: WorkerAnswer, _timeInWorker?: number) {}

  /** Replaced by the owner: this connection is of no use any more. */
  onWorkerKilled() {}

  sendMessage(message: ChangeSet | Destroy) {
    const { worker, guid: connectionId } = this;
    if (worker.__isFake) worker.postMessage(message);
    else worker.postMessage({ connectionId, originalMessage: message });
  }

  destroy() {
    this.sendMessage({ type: 'destroy' });
    this.worker.__connections.delete(this.guid);
  }

  killWorker() {
    if (!this.worker.__isFake) this.workerPool.killWorker(this.worker);
  }
}
