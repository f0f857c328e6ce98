/** Graphs, against plain loops that call the same compiled functions as many times. */
import { compile } from 'mathjs';
import { compileElement, compileSurface } from '#core/math/compiled-elements';
import { Context } from '#core/math/context';
import { statementsOf } from '#core/math/context/test-calculator';
import { sampleImplicit } from '#core/math/implicit-plotter';
import { sampleXY } from '#core/math/plotter';
import type { Expression } from '#parsenodes';
import type { BenchLine } from './bench';

const screen = { width: 1000, height: 1000 };
const region = { xmin: -10, xmax: 10, ymin: -10, ymax: 10 };
const tolerances = { xtolerance: 0.005, ytolerance: 0.005 };
let moves = 0;

/** A calculator with one statement, and the tree from which its function is compiled. */
function makeCalculator(latex: string) {
  const context = new Context();
  context.processChangeSet({ statements: statementsOf([latex]) });
  return { context, tree: context.analysis.get('1')!.concreteTree as Expression };
}

/** The answer to a small move of the view, in which the whole graph is computed anew. */
function moveView(context: Context): unknown {
  const offset = (++moves % 100) / 100;
  const viewport = { ...region, xmin: region.xmin + offset, xmax: region.xmax + offset };
  return context.processChangeSet({ viewState: { viewport, screen } });
}

function countCalls(run: (count: () => void) => void): number {
  let calls = 0;
  run(() => calls++);
  return calls;
}

const curve = makeCalculator('y=x\\sin x');
const curveFunction = compileElement(curve.tree).fn;
const curveCalls = countCalls((count) => {
  const fn = (x: number) => {
    count();
    return curveFunction(x);
  };
  sampleXY(fn, { min: -10, max: 10, step: 0.005, ...tolerances });
});

const implicit = makeCalculator('\\sin(xy)=0.5');
const implicitFunction = compileSurface(implicit.tree).fn;
const implicitCalls = countCalls((count) => {
  const fn = (x: number, y: number) => {
    count();
    return implicitFunction(x, y);
  };
  sampleImplicit(fn, { ...region, ...tolerances });
});

const sum = makeCalculator('y=\\sin(x)+\\frac{x^2}{3}');
const sumFunction = compileElement(sum.tree).fn;
const theirs = compile('sin(x) + x^2/3');
const points = Array.from({ length: 4000 }, (_, index) => -10 + index / 200);

export const lines: BenchLine[] = [
  {
    name: `y = x sin(x) in a moved view, to ${curveCalls} bare calls`,
    ours: () => moveView(curve.context),
    peer: () => {
      let total = 0;
      for (let index = 0; index < curveCalls; index++) {
        total += curveFunction(-10 + (20 * index) / curveCalls);
      }
      return total;
    },
    limit: 3,
    rounds: 200,
  },
  {
    name: `sin(xy) = 0.5 in a moved view, to ${implicitCalls} bare calls`,
    ours: () => moveView(implicit.context),
    peer: () => {
      let total = 0;
      for (let index = 0; index < implicitCalls; index++) {
        const share = index / implicitCalls;
        total += implicitFunction(20 * share - 10, 20 * ((1000 * share) % 1) - 10);
      }
      return total;
    },
    limit: 3,
    rounds: 30,
  },
  {
    name: `sin(x) + x²/3 at ${points.length} points, to mathjs`,
    ours: () => points.map((x) => sumFunction(x)),
    peer: () => points.map((x) => theirs.evaluate({ x })),
    limit: 0.25,
    rounds: 100,
  },
];
