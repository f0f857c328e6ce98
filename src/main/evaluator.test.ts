/*
 * Drives evaluators against a fake thread and a fake clock, so that each message and each
 * millisecond is under the control of the test. Changes gather in the evaluator until a tick sends
 * them as one change set; while that is unanswered, further changes wait, and the answer itself
 * releases them. Tests therefore alternate between changing, ticking, taking what was sent and
 * answering with the syncId of the set. Results and callbacks are noted in one log, which shows
 * their order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ParsableState } from '#core/graphing-calc/json/state';
import type { ChangeSetResult } from '#core/math/change-set';
import { FakeThread } from '#worker/test-threads';
import { WorkerPool } from '#worker/workerpool';
import { Evaluator, type EvaluatorConfig, type EvaluatorResults } from './evaluator';

let pool: WorkerPool;
// The fake Worker has to be in place before the pool is made, and threads left in the static list
// by an earlier test are taken out so that startedThread finds those of this test. With a pool of
// one, all evaluators of a test share a thread.
beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('Worker', FakeThread);
  FakeThread.takeStarted();
  pool = new WorkerPool(1);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const statement = (id: string, latex: string) =>
  ({ type: 'statement', id, latex }) as ParsableState;

function makeEvaluator(config: EvaluatorConfig = {}) {
  const evaluator = new Evaluator(pool);
  const results: EvaluatorResults[] = [];
  const log: string[] = [];
  // The same object is handed out at each reading, so a test changes a setting by assigning to
  // config.
  evaluator.readEvaluatorConfig = () => config;
  evaluator.onEvaluatorResults = (result) => {
    results.push(result);
    log.push('results');
  };
  // Answers are addressed by guid, because one thread can serve several evaluators. The 5 is the
  // time spent in the worker, which comes back as timeInWorker.
  const answer = (thread: FakeThread, result?: Partial<ChangeSetResult>) =>
    thread.answer(evaluator.workerPoolConnection.guid, result, 5);
  return { evaluator, config, results, log, answer };
}
const startedThread = () => FakeThread.takeStarted()[0];

test('the changes of a frame go out together, and the next ones when the answer is there', () => {
  const { evaluator, config, results, answer } = makeEvaluator({ degreeMode: false });
  const thread = startedThread();
  evaluator.addStatement(statement('1', 'a'));
  evaluator.addStatement(statement('1', 'b'));
  evaluator.removeStatement('__proto__');
  expect(thread.takeChangeSets()).toEqual([]);
  evaluator.tick();
  const [changeSet] = thread.takeChangeSets();
  expect(changeSet).toMatchObject({ syncId: 2, degreeMode: false });
  // The later text of statement 1 replaces the earlier one, and null stands for a removal.
  // Object.entries lists own keys, so this fails if '__proto__' is set as the prototype of a plain
  // object instead of being kept as an id.
  expect(Object.entries(changeSet.statements!)).toEqual([
    ['1', statement('1', 'b')],
    ['__proto__', null],
  ]);

  // The setting changes while set 2 is under way, so two ticks send nothing. The answer then sends
  // set 3 without another tick, holding the changed setting alone. The last tick finds nothing new
  // and sends nothing.
  config.degreeMode = true;
  evaluator.tick();
  evaluator.tick();
  expect(thread.takeChangeSets()).toEqual([]);
  vi.advanceTimersByTime(20);
  answer(thread, { syncId: 2 });
  expect(results[0].timing).toEqual({ timeInWorker: 5, roundTripTime: 20 });
  expect(thread.takeChangeSets()).toEqual([{ syncId: 3, degreeMode: true }]);
  answer(thread, { syncId: 3 });
  evaluator.tick();
  expect(thread.takeChangeSets()).toEqual([]);
});

test('graphs come with their functions, and what is gone has no intersections', () => {
  const { evaluator, results, answer } = makeEvaluator();
  evaluator.addStatement(statement('1', 'x'));
  evaluator.tick();
  const compiled = { args: ['x'], source: 'return 2*$x' };
  // The function arrives as source text, and the evaluator adds a callable fn to it: 2 * 4 gives
  // 8. Graph 2 is undefined, which reports it as removed, and its entry in the intersections is
  // left out while the empty one of graph 1 stays.
  answer(startedThread(), {
    isCompleteState: true,
    graphChanges: { 1: [{ graphMode: 2, compiled }], 2: undefined },
    intersectionChanges: { 1: [], 2: [] },
  });
  const [{ graphData, renderSlowly }] = results;
  expect(renderSlowly).toBe(true);
  expect(graphData.addedGraphs[1][0].compiled?.fn?.(4)).toBe(8);
  expect(graphData.removedGraphs).toEqual({ 2: true });
  expect(graphData.intersections).toEqual({ 1: [] });
});

test('callbacks run once the engine has answered all that was asked before', () => {
  const { evaluator, log, answer } = makeEvaluator();
  const thread = startedThread();
  evaluator.notifyWhenSynced(() => log.push('idle'));
  expect(log).toEqual([]);
  vi.advanceTimersByTime(60_000);
  evaluator.tick();
  // Nothing was asked, so the callback needs no message to the thread, though it did not run
  // within notifyWhenSynced itself. Here and below, splice(0) also empties the log for the next
  // check.
  expect([log.splice(0), thread.takeChangeSets()]).toEqual([['idle'], []]);

  evaluator.addStatement(statement('1', 'a'));
  evaluator.tick();
  evaluator.notifyWhenSynced(() => log.push('first'));
  evaluator.notifyWhenSynced(() => log.push('second'));
  answer(thread, { syncId: 2 });
  expect(log.splice(0)).toEqual(['results']);
  // The callbacks came after set 2 was sent, so its answer does not release them. One empty set
  // serves both, and they run in the order in which they were added. The slice skips set 2, which
  // is still in the list.
  expect(thread.takeChangeSets().slice(1)).toEqual([{ syncId: 4 }]);
  answer(thread, { syncId: 4 });
  expect(log).toEqual(['results', 'first', 'second']);
});

test('each statement tells whether its last change was answered', () => {
  const { evaluator, log, answer } = makeEvaluator();
  const thread = startedThread();
  // The states of both statements are joined to one entry. At first, 1 is sent but unanswered and
  // 2 is still waiting. The last entry comes from the callback, after the results of set 3, so a
  // callback already sees the new state.
  const note = () => log.push(['1', '2'].map((id) => evaluator.hasAnswered(id)).join());
  evaluator.addStatement(statement('1', 'a'));
  evaluator.tick();
  evaluator.addStatement(statement('2', 'b'));
  note();
  evaluator.notifyWhenSynced(note);
  answer(thread, { syncId: 2 });
  note();
  answer(thread, { syncId: 3 });
  expect(log).toEqual(['false,false', 'results', 'true,false', 'results', 'true,true']);
  // Another calculator has ended the thread: nothing is asked anew.
  pool.killWorker(pool.workers[0]);
  // Losing the thread does not undo an answer, and an id that was never added counts as answered.
  expect([evaluator.hasAnswered('1'), evaluator.hasAnswered('3')]).toEqual([true, true]);
});

test('a new graph does not wait for the answer about the old one, which is dropped', () => {
  const { evaluator, log, answer } = makeEvaluator();
  const thread = startedThread();
  evaluator.addStatement(statement('1', 'a'));
  evaluator.tick();
  evaluator.notifyWhenSynced(() => log.push('synced'));
  evaluator.clearStatementsAndStartCompleteState();
  evaluator.addStatement(statement('2', 'b'));
  // Takes out the set of the old graph, so that the next one taken is that of the new graph. The
  // late answer to set 2 brings neither results nor the callback, but it lets set 3 go out.
  thread.takeChangeSets();
  answer(thread, { syncId: 2 });
  expect(log).toEqual([]);
  const [changeSet] = thread.takeChangeSets();
  expect(changeSet).toEqual({
    isCompleteState: true,
    statements: { 2: statement('2', 'b') },
    syncId: 3,
  });
  answer(thread, { syncId: 3 });
  expect(log).toEqual(['results', 'synced']);
});

// The flag tells whether the waiting change makes the running job pointless. Edits of statements
// do, and so does a new graph; a setting or a callback waits for the job however long it takes.
// The limit is checked from both sides: at 3999 ms the thread lives, at 4000 ms it may be ended.
test.for<[string, boolean, (made: ReturnType<typeof makeEvaluator>) => void]>([
  ['a new graph', true, ({ evaluator }) => evaluator.clearStatementsAndStartCompleteState()],
  ['a changed statement', true, ({ evaluator }) => evaluator.addStatement(statement('1', '1'))],
  ['a removed statement', true, ({ evaluator }) => evaluator.removeStatement('1')],
  ['a new setting', false, ({ config }) => Object.assign(config, { degreeMode: true })],
  ['a callback', false, ({ evaluator }) => evaluator.notifyWhenSynced(() => {})],
])('when %s waits for a job of 4 seconds, the job is ended: %s', ([, isEnded, change]) => {
  const made = makeEvaluator();
  const thread = startedThread();
  made.evaluator.addStatement(statement('1', '\\sum'));
  made.evaluator.tick();
  change(made);
  vi.advanceTimersByTime(3999);
  made.evaluator.tick();
  expect(thread.isTerminated).toBe(false);
  vi.advanceTimersByTime(1);
  made.evaluator.tick();
  expect(thread.isTerminated).toBe(isEnded);
});

test('a new thread is told everything, and gets twice the time after each failure', () => {
  const { evaluator, config, answer } = makeEvaluator({ degreeMode: true });
  // Takes the newest thread and checks that it is ended at exactly the given time. The last tick
  // lets the evaluator send its statements to the next thread, which the following call takes.
  const isSlowFor = (milliseconds: number) => {
    const thread = startedThread();
    vi.advanceTimersByTime(milliseconds - 1);
    evaluator.tick();
    expect(thread.isTerminated).toBe(false);
    vi.advanceTimersByTime(1);
    evaluator.tick();
    expect(thread.isTerminated).toBe(true);
    evaluator.tick();
  };
  evaluator.clearStatementsAndStartCompleteState();
  evaluator.addStatement(statement('1', '\\sum'));
  evaluator.addStatement(statement('2', 'a'));
  evaluator.tick();
  evaluator.addStatement(statement('2', 'b'));
  isSlowFor(4000);
  // Looks at the new thread without taking it, as isSlowFor needs it next. It knows nothing yet,
  // so it gets the settings and both statements, with the edit to 'b' that was still waiting.
  expect(FakeThread.started[0].takeChangeSets()).toMatchObject([
    {
      ...{ isCompleteState: true, degreeMode: true },
      statements: { 1: statement('1', '\\sum'), 2: statement('2', 'b') },
    },
  ]);

  // The first job was ended for an edit and does not lengthen the limit: its successor has 4000 ms
  // again. From then on each job repeats one that failed, and the limit doubles to 8000 and 16000.
  // The answer below sets it back to 4000.
  for (const limit of [4000, 8000, 16000]) {
    // A new view is no reason to end an ordinary job, but it is for one that repeats another.
    config.intersectId = String(limit);
    evaluator.tick();
    isSlowFor(limit);
  }
  answer(FakeThread.started[0]);
  evaluator.addStatement(statement('2', 'c'));
  evaluator.tick();
  evaluator.addStatement(statement('2', 'd'));
  isSlowFor(4000);
});

test('edits of a calculator whose thread was ended by another still go out', () => {
  const busy = makeEvaluator().evaluator;
  const idle = makeEvaluator();
  const thread = startedThread();
  idle.evaluator.addStatement(statement('1', 'a'));
  idle.evaluator.tick();
  idle.answer(thread, { syncId: 2 });
  busy.addStatement(statement('1', '\\sum'));
  busy.tick();
  // Without a waiting edit of its own, the busy evaluator would have no reason to end its job.
  busy.removeStatement('1');
  vi.advanceTimersByTime(4000);
  idle.evaluator.addStatement(statement('2', 'b'));
  busy.tick();
  idle.evaluator.tick();
  const { guid } = idle.evaluator.workerPoolConnection;
  // The new thread may also hold requests of the busy evaluator, so they are sorted by connection.
  // Statement 1 had been answered before, yet it is sent again along with 2, because the new
  // thread has never seen it.
  const sent = startedThread().requests.filter(({ connectionId }) => connectionId === guid);
  expect(sent).toMatchObject([
    { originalMessage: { statements: { 1: statement('1', 'a'), 2: statement('2', 'b') } } },
  ]);
});

test('an owner that fails to take results does not stop the engine', () => {
  const { evaluator, answer } = makeEvaluator();
  const thread = startedThread();
  evaluator.onEvaluatorResults = () => {
    throw new Error('broken view');
  };
  evaluator.addStatement(statement('1', 'a'));
  evaluator.tick();
  evaluator.addStatement(statement('1', 'b'));
  thread.takeChangeSets();
  // The error reaches the caller of the answer, but the waiting edit must go out all the same;
  // otherwise one failing view would leave the engine without further work.
  expect(() => answer(thread, { syncId: 2 })).toThrow('broken view');
  expect(thread.takeChangeSets()).toMatchObject([{ statements: { 1: { latex: 'b' } } }]);
});

test('a destroyed evaluator leaves its thread, hears nothing and sends nothing', () => {
  const { evaluator, log, answer } = makeEvaluator();
  const thread = startedThread();
  evaluator.addStatement(statement('1', 'a'));
  evaluator.tick();
  evaluator.addStatement(statement('1', 'b'));
  // Clears the set already sent, so that the final check sees what follows destroy: one message to
  // end the connection, and not the waiting edit to 'b'.
  thread.takeChangeSets();
  evaluator.destroy();
  answer(thread, { syncId: 2 });
  evaluator.tick();
  expect(log).toEqual([]);
  expect(thread.takeChangeSets()).toEqual([{ type: 'destroy' }]);
  expect(pool.workers[0].__connections.size).toBe(0);
});
