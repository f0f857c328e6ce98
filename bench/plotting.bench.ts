/** Graphs, against plain loops that call the same compiled functions as many times. */
import { compile } from 'mathjs';
import { compileDerivative, compileElement, compileSurface } from '#core/math/compiled-elements';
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

/** How often the work calls a function that it is given. */
function countCalls<Place extends number[]>(
  fn: (...place: Place) => number,
  work: (fn: (...place: Place) => number) => unknown,
): number {
  let calls = 0;
  work((...place) => {
    calls++;
    return fn(...place);
  });
  return calls;
}

/** As many places in the view as calls are wanted. */
function spreadPlaces(count: number): [x: Float64Array, y: Float64Array] {
  const xs = Float64Array.from({ length: count }, (_, index) => (20 * index) / count - 10);
  return [xs, xs.map((x) => ((1000 * (x + 10)) % 20) - 10)];
}

/** The bare loop. Like the plotters it serves all functions, so that V8 can make none part of it. */
function callAt(fn: (x: number, y: number) => number, [xs, ys]: [Float64Array, Float64Array]) {
  let total = 0;
  for (let index = 0; index < xs.length; index++) total += fn(xs[index], ys[index]);
  return total;
}

const curve = makeCalculator('y=x\\sin x');
const curveFunction = compileElement(curve.tree).fn;
const curvePlaces = spreadPlaces(
  countCalls(curveFunction, (fn) =>
    sampleXY(
      fn,
      { min: -10, max: 10, step: 0.005, ...tolerances },
      compileDerivative(curve.tree)?.fn,
    ),
  ),
);

const implicit = makeCalculator('\\sin(xy)=0.5');
const implicitFunction = compileSurface(implicit.tree).fn;
const implicitPlaces = spreadPlaces(
  countCalls(implicitFunction, (fn: (x: number, y: number) => number) =>
    sampleImplicit(fn, { ...region, ...tolerances }),
  ),
);

const sum = makeCalculator('y=\\sin(x)+\\frac{x^2}{3}');
const sumFunction = compileElement(sum.tree).fn;
const theirs = compile('sin(x) + x^2/3');
const points = Array.from({ length: 4000 }, (_, index) => -10 + index / 200);
for (const fn of [curveFunction, implicitFunction, sumFunction]) callAt(fn, curvePlaces);

export const lines: BenchLine[] = [
  {
    name: `y = x sin(x) in a moved view, to ${curvePlaces[0].length} bare calls`,
    ours: () => moveView(curve.context),
    peer: () => callAt(curveFunction, curvePlaces),
    limit: 3,
    rounds: 300,
  },
  {
    name: `sin(xy) = 0.5 in a moved view, to ${implicitPlaces[0].length} bare calls`,
    ours: () => moveView(implicit.context),
    peer: () => callAt(implicitFunction, implicitPlaces),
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
