/** Graphs, against plain loops that call the same compiled functions at the same places. */
import { compile } from 'mathjs';
import { BuiltIn } from '#core/math/builtin';
import { compileDerivative, compileElement, compileSurface } from '#core/math/compiled-elements';
import { Context } from '#core/math/context';
import { statementsOf } from '#core/math/context/test-calculator';
import { sampleImplicit } from '#core/math/implicit-plotter';
import { sampleXY } from '#core/math/plotter';
import { PanelQueries } from '#main/controller/panel-queries';
import type { Expression } from '#parsenodes';
import type { BenchLine } from './bench';

const screen = { width: 1000, height: 1000 };
const region = { xmin: -10, xmax: 10, ymin: -10, ymax: 10 };
const tolerances = { xtolerance: 0.005, ytolerance: 0.005 };
let moves = 0;
let loops = 0;

/** A calculator with these statements, and the tree from which the function of the first is compiled. */
function makeCalculator(...rows: string[]) {
  const context = new Context();
  context.processChangeSet({ statements: statementsOf(rows) });
  return { context, tree: context.analysis.get('1')!.concreteTree as Expression };
}

/** The answer to a small move of the view, in which the whole graph is computed anew. */
function moveView(context: Context): unknown {
  const offset = (++moves % 100) / 100;
  const viewport = { ...region, xmin: region.xmin + offset, xmax: region.xmax + offset };
  return context.processChangeSet({ viewState: { viewport, screen } });
}

/**
 * A plain loop that calls a function where the work calls it. The loop serves this function alone, so that
 * V8 can make the function part of it, as no plotter for all functions lets it.
 */
function repeatCalls(
  fn: (x: number, y: number) => number,
  work: (fn: (x: number, y: number) => number) => unknown,
): { count: number; run: () => number } {
  const places: [x: number, y: number][] = [];
  work((x, y) => {
    places.push([x, y]);
    return fn(x, y);
  });
  const make = new Function(
    ...['fn', 'xs', 'ys'],
    `return () => { let total = 0; for (let i = 0; i < xs.length; i++) total += fn(xs[i], ys[i]);
       return total; } // ${++loops}`,
  );
  const [xs, ys] = [0, 1].map((axis) => Float64Array.from(places, (place) => place[axis]));
  return { count: places.length, run: make(fn, xs, ys) };
}

const curve = makeCalculator('y=x\\sin x');
const derivative = compileDerivative(curve.tree)?.fn;
const curveCalls = repeatCalls(compileElement(curve.tree).fn, (fn) =>
  sampleXY((x) => fn(x, 0), { min: -10, max: 10, step: 0.005, ...tolerances }, derivative),
);

const implicit = makeCalculator('\\sin(xy)=0.5');
const implicitCalls = repeatCalls(compileSurface(implicit.tree).fn, (fn) =>
  sampleImplicit(fn, { ...region, ...tolerances }),
);

const sum = makeCalculator('y=\\sin(x)+\\frac{x^2}{3}');
const sumFunction = compileElement(sum.tree).fn;
const theirs = compile('sin(x) + x^2/3');
const points = Array.from({ length: 4000 }, (_, index) => -10 + index / 200);

/** It has a peak every 12 samples. */
const peaks = makeCalculator('y=\\sum_{n=1}^{50}\\sin(nx)');
const shifted = ['y=\\sum_{n=1}^{50}\\sin(nx+a)', 'a=0'];
const slider = makeCalculator(...shifted);
slider.context.processChangeSet({ viewState: { viewport: region, screen } });
const { sin } = BuiltIn;

function sumOfSines(x: number): number {
  let total = 0;
  for (let n = 1; n <= 50; n++) total += sin(n * x);
  return total;
}

/** The answer to a step of the slider below the curve. */
function moveSlider(): unknown {
  const { 2: statement } = statementsOf([shifted[0], `a=${(++moves % 100) / 100}`]);
  return slider.context.processChangeSet({ statements: { 2: statement } });
}

/** How often a view that is zoomed on such a screen asks for a sine. */
function countSines({ context }: typeof curve, dotsPerPixel: number): number {
  const viewport = { toObject: () => ({ ...region, xmax: region.xmax + (++moves % 100) / 100 }) };
  const grapher = { dotsPerPixel, getProjection: () => ({ viewport, screen }) };
  const viewState = PanelQueries.prototype.getViewState.call({ grapher } as never);
  let count = 0;
  BuiltIn.sin = (x) => {
    count++;
    return sin(x);
  };
  context.processChangeSet({ viewState });
  BuiltIn.sin = sin;
  return count;
}

export const lines: BenchLine[] = [
  {
    name: `y = x sin(x) in a moved view, to ${curveCalls.count} bare calls`,
    ours: () => moveView(curve.context),
    peer: curveCalls.run,
    limit: 3,
    rounds: 2000,
  },
  {
    name: `sin(xy) = 0.5 in a moved view, to ${implicitCalls.count} bare calls`,
    ours: () => moveView(implicit.context),
    peer: implicitCalls.run,
    limit: 4,
    rounds: 30,
  },
  {
    name: `a sum of 50 sines in a moved view, to 50 bare calls at each sample and between them`,
    ours: () => moveView(peaks.context),
    peer: () => [...points, ...points].map(sumOfSines),
    limit: 4.5,
    rounds: 50,
  },
  {
    name: 'a slider below a sum of 50 sines, to 50 bare calls at each sample and between them',
    ours: moveSlider,
    peer: () => [...points, ...points].map(sumOfSines),
    limit: 4.5,
    rounds: 50,
  },
  {
    name: 'y = x sin(x) zoomed on a screen with 3 dots a pixel, to 8 calls a pixel',
    ours: () => countSines(curve, 3),
    peer: () => 8 * screen.width,
    limit: 1.2,
    unit: 'calls',
  },
  {
    name: `sin(x) + x²/3 at ${points.length} points, to mathjs`,
    ours: () => points.map((x) => sumFunction(x)),
    peer: () => points.map((x) => theirs.evaluate({ x })),
    limit: 0.25,
    rounds: 100,
  },
];
