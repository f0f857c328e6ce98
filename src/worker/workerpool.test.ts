/*
 * Runs the pool and its connections with FakeThread in place of the platform's Worker, so each
 * test decides when a thread answers or fails. A connection takes its worker while it is
 * constructed, and its hooks write lines into a log for comparison. Without threads, the stand-by
 * workers run the engine itself, and fake timers release their answers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeThread } from './test-threads';
import { WorkerPool } from './workerpool';
import { WorkerPoolConnection } from './workerpoolconnection';

beforeEach(() => {
  // The list of started threads is static and would otherwise carry over from one test to the
  // next. Worker must be replaced before a pool is made, since the pool looks for it then.
  FakeThread.takeStarted();
  vi.stubGlobal('Worker', FakeThread);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/** Connections whose hooks write into a log. */
function connect(pool: WorkerPool, count: number, log: string[] = []) {
  return Array.from({ length: count }, (_, index) => {
    const connection = new WorkerPoolConnection(pool);
    connection.onResponse = ({ payload }, time) => log.push(`${index} ${payload.syncId} ${time}`);
    connection.onWorkerKilled = () => log.push(`${index} killed`);
    return connection;
  });
}

test('threads are started up to the maximum, and then shared by the fewest connections', () => {
  const connections = connect(new WorkerPool(2), 3);
  const [first, second] = FakeThread.takeStarted();
  // The third connection finds one user on each thread, and a tie goes to the oldest. With two
  // users against one, the fourth then gets the second thread, and the fifth meets a tie again.
  expect(connections.map(({ worker }) => worker)).toEqual([first, second, first]);
  const [fourth, fifth] = connect(connections[0].workerPool, 2);
  expect([fourth.worker, fifth.worker]).toEqual([second, first]);
  expect(FakeThread.takeStarted()).toEqual([]);
});

test('an answer reaches only its own connection, and none that has left', () => {
  const log: string[] = [];
  const [one, other] = connect(new WorkerPool(1), 2, log);
  const [thread] = FakeThread.takeStarted();
  thread.post(undefined);
  thread.post({ log: 'started' });
  thread.answer(other.guid, { syncId: 7 }, 30);
  one.destroy();
  expect(thread.requests.at(-1)).toEqual({
    connectionId: one.guid,
    originalMessage: { type: 'destroy' },
  });
  thread.answer(one.guid, { syncId: 8 });
  expect(log).toEqual(['1 7 30']);
});

test('killing a thread tells all its connections, and makes room for a new one', () => {
  const log: string[] = [];
  const pool = new WorkerPool(1);
  const [one] = connect(pool, 3, log);
  const [thread] = FakeThread.takeStarted();
  one.killWorker();
  // The pool no longer lists the thread, so the second call does nothing and no hook runs twice.
  one.killWorker();
  expect(thread.isTerminated).toBe(true);
  // Sorted because the pool calls the hooks in random order.
  expect(log.sort()).toEqual(['0 killed', '1 killed', '2 killed']);
  const [next] = connect(pool, 1);
  expect(next.worker).toBe(FakeThread.takeStarted()[0]);
});

test('a thread whose program cannot start is given up, and the page does the work', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const log: string[] = [];
  const pool = new WorkerPool(4);
  connect(pool, 1, log);
  FakeThread.takeStarted()[0].onerror?.(new Event('error'));
  expect(log).toEqual(['0 killed']);
  expect(connect(pool, 1)[0].worker.__isFake).toBe(true);
});

test('each connection without a thread has a stand-by worker of its own', async () => {
  vi.useFakeTimers();
  const log: string[] = [];
  const connections = connect(new WorkerPool(), 3, log);
  connections.forEach((connection, index) => {
    connection.sendMessage({ syncId: 10 + index });
  });
  // Its change set is still waiting for a timer. Destroying the connection drops the core, so that
  // timer finds nothing to do and 11 never appears in the log.
  connections[1].destroy();
  expect(log).toEqual([]);
  vi.advanceTimersByTime(60_000);
  expect(log).toEqual(['0 10 undefined', '2 12 undefined']);
});

test('with workerThrottle in the query, answers come that many milliseconds apart', async () => {
  // The interval is read once, when the module loads, so a fresh copy has to be imported after the
  // query is set.
  vi.resetModules();
  vi.useFakeTimers();
  vi.stubGlobal('location', { search: '?workerThrottle=500' });
  const { throttleReply } = await import('./reply-throttle');
  const start = Date.now();
  const times: number[] = [];
  for (let answer = 0; answer < 2; answer++) throttleReply(() => times.push(Date.now() - start));
  vi.advanceTimersByTime(60_000);
  expect(times).toEqual([500, 1000]);
  vi.resetModules();
});
