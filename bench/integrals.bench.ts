/** Curves that are integrals up to x, against plain loops that call the integrand 67 times a sample. */
import { compileDerivative, compileElement } from '#core/math/compiled-elements';
import { Context } from '#core/math/context';
import { statementsOf } from '#core/math/context/test-calculator';
import { sampleXY } from '#core/math/plotter';
import type { Expression } from '#parsenodes';
import type { BenchLine } from './bench';

/**
 * Times a slider step that changes an integral curve, against a loop over the bare integrand. For
 * each line a context first takes in slider and curve; then the plotter is run once over the
 * compiled curve to count its samples, and that count sets the length of the peer's loop.
 */
const CALLS = 67;
const viewState = {
  viewport: { xmin: -10, xmax: 10, ymin: -10, ymax: 10 },
  screen: { width: 1000, height: 1000 },
};

/** The step of a slider `a` that the curve depends on. */
function makeSlider(latex: string): { context: Context; step: () => unknown } {
  const context = new Context();
  const [slider, curve] = ['a=1', latex];
  context.processChangeSet({ viewState, statements: statementsOf([slider, curve]) });
  let steps = 0;
  const step = () =>
    context.processChangeSet({ statements: one(`a=${1 + (++steps % 100) / 100}`) });
  return { context, step };
}

function one(latex: string) {
  return statementsOf([latex]);
}

function countSamples(context: Context): number {
  const tree = context.analysis.get('2')!.concreteTree as Expression;
  const { fn } = compileElement(tree);
  let count = 0;
  // The plotter chooses where it calls the function, so the calls are counted instead of being
  // derived from the grid's 20 / 0.005 = 4000 steps. Calls of the derivative are not counted.
  const counting = (x: number) => {
    count++;
    return fn(x);
  };
  const grid = { min: -10, max: 10, step: 0.005, xtolerance: 0.005, ytolerance: 0.005 };
  sampleXY(counting, grid, compileDerivative(tree)?.fn);
  return count;
}

function callsOf(integrand: (t: number) => number, samples: number): () => number {
  return () => {
    let total = 0;
    for (let sample = 0; sample < samples; sample++) {
      // Halfway through the samples the step is 0.5 / 67, so the calls run from 0 to about 0.49.
      const step = sample / samples / CALLS;
      for (let call = 0; call < CALLS; call++) total += integrand(call * step);
    }
    return total;
  };
}

function line(latex: string, integrand: (t: number) => number): BenchLine {
  const { context, step } = makeSlider(latex);
  const samples = countSamples(context);
  return {
    name: `${latex} while a moves, to ${samples} samples of ${CALLS} bare calls`,
    ours: step,
    peer: callsOf(integrand, samples),
    limit: 6,
  };
}

export const lines: BenchLine[] = [
  line('y=a\\int_{0}^{x}e^{-t^{2}}dt', (t) => Math.exp(-t * t)),
  line('y=a\\int_{0}^{x}\\int_{0}^{t}\\sin(s^{2})dsdt', (s) => Math.sin(s * s)),
];
