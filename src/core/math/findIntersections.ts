/**
 * Finds where the curves of one statement meet those of the others.
 *
 * Of two curves one is walked along, and an indicator function tells how far it is from the other:
 * where that vanishes or touches zero, they meet.
 */
import { GraphMode } from '#core/types/graphmode';
import {
  Constant,
  DoubleInequality,
  type Expression,
  List,
  OptimizedRegression,
  SolvedEquation,
} from '#parsenodes';
import type { SamplingView } from './change-set';
import { compileBorders, compileElement, elementsOf } from './compiled-elements';
import { errorOf, setError } from './exactness';
import type { GraphInfo } from './features/getgraphinfo';
import { findCrossLines } from './features/graph/cross-lines';
import { computeDomain, type SamplingDomain, sampleXY } from './plotter';
import { type Borders, leaveOutGaps } from './plotter/gaps';
import type { Callable, Sample } from './poi';
import type { GraphingPolicy } from './policy';
import { findMiddle, isNoise } from './rounding-noise';
import type { BranchIntersections, PointList } from './sketch-branch';
import type { StatementAnalysis } from './statementanalysis';

/** More points than this, on all branches together, would hide the curve. */
const mostPoints = 100;

/** Of x or y, as its graph mode says. */
interface Curve {
  fn: Callable;
  borders?: Borders;
  info: GraphInfo;
}

/** By the other statement, where each curve of the selected one meets it. */
export type KnownCrossings = WeakMap<StatementAnalysis, readonly PointList[]>;

/**
 * One entry for each curve of the statement, in the order of its branches. What is known of others is taken from there;
 * that holds as long as neither the selected statement nor the view changes.
 */
export function findIntersections(
  analyses: ReadonlyMap<string, StatementAnalysis>,
  view: SamplingView,
  id: string,
  known: KnownCrossings = new WeakMap(),
): BranchIntersections {
  const selected = analyses.get(id)!;
  const curves = listCurves(selected, view);
  const found: BranchIntersections = curves.map(() => ({ x: [], y: [], intersects: [] }));
  let count = 0;
  for (const [otherId, other] of analyses) {
    if (otherId === id || !other.shouldIntersect()) continue;
    const crossings = known.get(other) ?? findCrossings(curves, other, view);
    // Without time some may be missing.
    if (view.deadline.hasTime()) known.set(other, crossings);
    for (const [index, { x, y }] of crossings.entries()) {
      count += x.length;
      found[index].x.push(...x);
      found[index].y.push(...y);
      found[index].intersects.push(...x.map(() => otherId));
    }
    if (count > mostPoints) return curves.map(() => ({ x: [], y: [], intersects: [] }));
  }
  return found;
}

/** For each of the curves. Once there are too many points, the rest is left out. */
function findCrossings(
  curves: readonly (Curve | undefined)[],
  other: StatementAnalysis,
  view: SamplingView,
): PointList[] {
  const others = listCurves(other, view);
  let count = 0;
  return curves.map((curve) => {
    const crossings: PointList = { x: [], y: [] };
    const domain = curve && computeDomain(view, curve.info, curve.fn);
    if (!domain) return crossings;
    for (const crossed of others) {
      if (!crossed || count > mostPoints) continue;
      const indicator = compare(curve, crossed);
      const { x, y } = findIndicatorZeros(indicator.fn, domain, curve.fn, indicator.borders);
      const isX = curve.info.graphMode === GraphMode.X;
      crossings.x.push(...(isX ? y : x));
      crossings.y.push(...(isX ? x : y));
      count += x.length;
    }
    return crossings;
  });
}

/** The functions that are drawn; undefined stands for a branch without values. */
function listCurves(analysis: StatementAnalysis, view: SamplingView): (Curve | undefined)[] {
  const { policy, concreteTree } = analysis;
  const info = analysis.getGraphInfo();
  const toCurve = (element: Expression, own = info): Curve => {
    return { fn: compileElement(element).fn, borders: compileBorders(element), info: own };
  };
  let elements: Expression[] = [];
  if (concreteTree instanceof DoubleInequality) {
    List.eachArgs(policy, concreteTree._expressions, (bounds) => elements.push(...bounds));
  } else {
    let tree = concreteTree;
    if (tree instanceof SolvedEquation) tree = tree._expression;
    if (tree instanceof OptimizedRegression) tree = tree.model;
    elements = [...elementsOf(policy as GraphingPolicy, tree as Expression)];
  }
  const curves = elements.map((element) => (isMissing(element) ? undefined : toCurve(element)));
  if (!(concreteTree instanceof SolvedEquation)) return curves;
  const lines = findCrossLines(view, info, concreteTree).map(({ line, graphMode }) =>
    toCurve(line, { ...info, graphMode, domainBound: undefined }),
  );
  return [...curves, ...lines];
}

function isMissing(element: Expression): boolean {
  return element instanceof Constant && element.isNaN();
}

/** How far one curve is from the points of the other, and where either may have gaps. */
function compare(curve: Curve, other: Curve): Pick<Curve, 'fn' | 'borders'> {
  const haveSameMode = curve.info.graphMode === other.info.graphMode;
  const fn = (t: number) => {
    const value = curve.fn(t);
    // A constant is what it is, even at NaN.
    return haveSameMode ? other.fn(t) - value : t - other.fn(value) + 0 * value;
  };
  setError(fn, (t) => {
    const error = errorOf(curve.fn)(t);
    if (haveSameMode) return errorOf(other.fn)(t) + error;
    const value = curve.fn(t);
    const change = Math.abs(other.fn(value + error) - other.fn(value)) || 0;
    return errorOf(other.fn)(value) + change;
  });
  if (!curve.borders && !other.borders) return { fn };
  const borders = (t: number) => [
    ...(curve.borders?.(t) ?? []),
    ...(other.borders?.(haveSameMode ? t : curve.fn(t)) ?? []),
  ];
  return { fn, borders };
}

/** The points (x, f(x)) at which the indicator is zero, whether it changes its sign or not. */
export function findIndicatorZeros(
  indicator: Callable,
  domain: SamplingDomain,
  f: Callable,
  borders?: Borders,
): PointList {
  const { zeros, extrema } = sampleXY(indicator, domain).poi;
  // Where the curves only touch, no more than rounding keeps them apart.
  const contacts = extrema.x.flatMap((t) => {
    if (!isNoise(indicator, indicator(t), t)) return [];
    const [before, after] = [t - domain.step, t + domain.step].map(
      (at): Sample => [at, indicator(at)],
    );
    return findMiddle(before, [t, 0], after, indicator)?.[0] ?? t;
  });
  const places = [...new Set([...zeros.x, ...contacts])].sort((a, b) => a - b);
  const met = { x: places, y: places.map(() => 0) };
  const { x } = borders ? leaveOutGaps(met, indicator, borders, domain) : met;
  return { x, y: x.map(f) };
}
