/**
 * The evaluation threads of the page, lent to its calculators. Where no thread can be had, a
 * stand-by worker does the same work on the page.
 */
import { error as logError } from '#console';
import { ObservableModel } from '#observable_model';
import { createWorkerURL } from './create_worker_url';
import { createFakeWorker, type FakeWorker } from './fakeworker';
import type { Diagnostic, WorkerReply } from './messages';
import { throttleReply } from './reply-throttle';
import type { WorkerPoolConnection } from './workerpoolconnection';

interface Serving {
  /** The connections served, by their ids. */
  __connections: Map<string, WorkerPoolConnection>;
}
export type Thread = Worker & Serving & { __isFake: false };
export type StandByWorker = FakeWorker & Serving & { __isFake: true };
export type PoolWorker = Thread | StandByWorker;

export class WorkerPool extends ObservableModel {
  /** The live threads, the oldest first. */
  workers: Thread[] = [];
  /** The address of their program. */
  workerURL = createWorkerURL();

  /** Without a maximum the pool starts no thread. */
  constructor(public maxWorkers = 0) {
    super();
  }

  get allowedToSpawnWorker(): boolean {
    return this.workerURL !== undefined && this.workers.length < this.maxWorkers;
  }

  allocateWorker(): PoolWorker {
    const thread = this.allowedToSpawnWorker ? this.spawnWorker() : undefined;
    return thread ?? this.findLeastUsedWorker() ?? this.spawnFakeWorker();
  }

  spawnWorker(): Thread | undefined {
    let worker: Worker;
    try {
      worker = new Worker(this.workerURL!);
    } catch (failure) {
      logError(failure);
      return undefined;
    }
    const serving = { __connections: new Map(), __isFake: false } as const;
    const thread: Thread = Object.assign(worker, serving);
    let hasStarted = false;
    thread.onmessage = ({ data }: MessageEvent<WorkerReply | Diagnostic | undefined>) => {
      hasStarted = true;
      if (data && !('log' in data)) throttleReply(() => routeReply(thread, data));
    };
    thread.onerror = (failure) => {
      logError('An evaluation thread has failed.', failure.message);
      // The host page's policy may forbid the program; then no other thread will start either.
      if (hasStarted) return;
      this.workerURL = undefined;
      this.killWorker(thread);
    };
    this.workers.push(thread);
    return thread;
  }

  /** Serves one connection only. */
  spawnFakeWorker(): StandByWorker {
    const connections: Serving['__connections'] = new Map();
    const worker = createFakeWorker((answer) =>
      throttleReply(() => {
        for (const connection of connections.values()) connection.onResponse(answer);
      }),
    );
    return Object.assign(worker, { __connections: connections, __isFake: true } as const);
  }

  findLeastUsedWorker(): Thread | undefined {
    let least = this.workers.at(0);
    for (const worker of this.workers) {
      if (worker.__connections.size < least!.__connections.size) least = worker;
    }
    return least;
  }

  /** Its connections have to be made anew. The first to do so gets a new thread: it is drawn by lot. */
  killWorker(thread: Thread) {
    const index = this.workers.indexOf(thread);
    if (index < 0) return;
    thread.terminate();
    this.workers.splice(index, 1);
    const connections = [...thread.__connections.values()].map((it) => ({
      it,
      lot: Math.random(),
    }));
    connections.sort((a, b) => a.lot - b.lot);
    for (const { it } of connections) it.onWorkerKilled();
  }
}

function routeReply(thread: Thread, reply: WorkerReply) {
  const { connectionId, originalMessage, startTime, endTime } = reply;
  thread.__connections.get(connectionId)?.onResponse(originalMessage, endTime - startTime);
}
