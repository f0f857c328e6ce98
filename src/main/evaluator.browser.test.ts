/** The engine in real threads. */
import { afterEach, expect, test, vi } from 'vitest';
import { computeParsableState, inflateDefaults } from '#core/graphing-calc/json/expression';
import { WorkerPool } from '#worker/workerpool';
import { Evaluator } from './evaluator';

let evaluator: Evaluator;
afterEach(() => {
  // The real clock comes back first, as the last test replaces Date. Destroying an evaluator does
  // not end the threads of its pool, so they are ended one by one.
  vi.useRealTimers();
  evaluator.destroy();
  for (const worker of evaluator.workerPool.workers) worker.terminate();
});

/** The value of expression 1 as the calculator would show it. */
function start(pool: WorkerPool) {
  // Each answer overwrites these fields, and the tests poll them. The graph is kept as its height
  // at x = 3, which is 9 for y=x^{2}.
  const shown: { value?: unknown; graph?: unknown } = {};
  evaluator = new Evaluator(pool);
  evaluator.readEvaluatorConfig = () => ({
    viewState: {
      viewport: { xmin: -10, xmax: 10, ymin: -10, ymax: 10 },
      screen: { width: 100, height: 100 },
    },
  });
  evaluator.onEvaluatorResults = ({ evaluationStates, graphData }) => {
    shown.value = evaluationStates[1]?.zero_values?.[0]?.val;
    shown.graph = graphData.addedGraphs[1]?.[0]?.compiled?.fn?.(3);
  };
  // The id stays the same, so each formula replaces the one before.
  const type = (latex: string) => {
    const state = inflateDefaults({ type: 'expression', id: '1', latex });
    evaluator.addStatement(computeParsableState(state));
    evaluator.tick();
  };
  return { shown, type };
}

test.for([
  ['a thread', () => new WorkerPool(1)],
  ['the page, where there is no thread', () => new WorkerPool(0)],
  ['the page, where the host forbids the program of the threads', forbidden],
] as const)('%s evaluates and samples', async ([, makePool]) => {
  const { shown, type } = start(makePool());
  type('1+1');
  await expect.poll(() => shown.value).toBe(2);
  type('y=x^{2}');
  await expect.poll(() => shown.graph).toBe(9);
});

function forbidden(): WorkerPool {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const pool = new WorkerPool(2);
  pool.workerURL = 'blob:null/nothing';
  // Typing ticks once for each formula; these further ticks go on while the thread fails to load.
  setInterval(() => evaluator.tick(), 16);
  return pool;
}

test('a sum without end that the user corrects leaves a working calculator', async () => {
  const { shown, type } = start(new WorkerPool(1));
  type('2-1');
  await expect.poll(() => shown.value).toBe(1);
  type('\\sum_{n=1}^{10^{13}}n');
  type('1+1');
  // Just Date is faked, so polling and messages still run in real time while the job seems 4
  // seconds old. The correction typed before is what allows the job to be ended.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 4000 });
  evaluator.tick();
  evaluator.tick();
  await expect.poll(() => shown.value).toBe(2);
});
