/** How well a regression fits, and whether logarithms would make a straight line of it. */
import { Expression, List, type Regression } from '#parsenodes';
import { BuiltIn } from '../../builtin';
import { approx } from '../../distance';
import { optimizationError } from '../../errormsg';
import type { RegressionStatistics } from '../../evaluation-state-record';
import { optimizeLinear } from '../../least-squares';
import type { ListNode } from '../../parsenode/list';
import type { GraphingPolicy } from '../../policy';
import { isList, ValueType } from '../../types';
import type { RHSModel } from './model';
import { elementValues, type KeepRows, meanSquareOfList } from './rows';

/** Of which values of the data the model is a straight line. */
export const Transformation = {
  NONE: 0,
  /** The logarithm of the model, over x. */
  LOGLIN: 1,
  /** The logarithm of the model, over that of x. */
  LOGLOG: 2,
  /** The model, over the logarithm of x. */
  LINLOG: 3,
} as const;
export type Transformation = (typeof Transformation)[keyof typeof Transformation];

/** Looks for a straight line at the data points. Polynomials have none to look for. */
export function linearizingTransformation(
  { isLhsSimple }: Regression,
  policy: GraphingPolicy,
  lhsTree: Expression,
  { node, substituted, listNode }: RHSModel,
  keepRows: KeepRows,
): Transformation {
  const { NONE, LOGLIN, LOGLOG, LINLOG } = Transformation;
  if (!isLhsSimple || !listNode) return NONE;
  if (!(node instanceof Expression && substituted instanceof Expression)) return NONE;
  const [symbol, ...others] = substituted.getDependencies();
  if (symbol === undefined || others.length > 0) return NONE;
  if (substituted.valueType !== ValueType.Number) return NONE;
  if (Number.isFinite(node.polynomialOrder(symbol))) return NONE;

  const xs = [...keepRows(elementValues(policy, listNode))].sort((a, b) => a - b);
  if (xs.length < 3) return NONE;
  const { fn } = substituted.getCompiledFunction([symbol]);
  const ys = xs.map((x) => fn(x));
  const logXs = xs.map(Math.log);
  const logYs = ys.map(Math.log);
  const hasLogarithms = keepRows(elementValues(policy, List.wrap(lhsTree))).every((y) =>
    Number.isFinite(Math.log(y)),
  );
  if (hasLogarithms && isCollinear(xs, logYs)) return LOGLIN;
  if (hasLogarithms && isCollinear(logXs, logYs)) return LOGLOG;
  return isCollinear(logXs, ys) ? LINLOG : NONE;
}

function isCollinear(a: readonly number[], b: readonly number[]): boolean {
  const last = a.length - 1;
  const ends = [a[0], a[last], b[0], b[last]];
  if (!ends.every(Number.isFinite) || a[0] === a[last] || b[0] === b[last]) return false;
  return a.every((x, index) => {
    const onLine = (b[last] * (x - a[0]) + b[0] * (a[last] - x)) / (a[last] - a[0]);
    return index === 0 || index === last || approx(b[index], onLine, 12);
  });
}

export interface FittedData {
  /** The left side, or its logarithm where that was fitted. */
  lhsTree: Expression;
  model: RHSModel;
  residuals: ListNode;
  /** Whether the statistics are those over the logarithm of x. */
  isOverLogarithm: boolean;
  keepRows: KeepRows;
}

export function computeStatistics(
  { isLhsSimple }: Regression,
  policy: GraphingPolicy,
  data: FittedData,
): RegressionStatistics {
  const { lhsTree, model, residuals, keepRows } = data;
  if (residuals.getDependencies().length > 0) throw optimizationError();
  const meanSquare = meanSquareOfList(policy, residuals, keepRows);
  if (!Number.isFinite(meanSquare)) throw optimizationError();
  const rootOnly = { RMSE: Math.sqrt(meanSquare) };
  if (!isLhsSimple || lhsTree.getDependencies().length > 0) return rootOnly;
  if (!isList(lhsTree.valueType)) return rootOnly;
  const variance = BuiltIn.varp(keepRows(elementValues(policy, lhsTree as ListNode)));
  if (!Number.isFinite(variance) || variance <= 0) return rootOnly;

  if (model.listNode) {
    const { r, meanSquare: ofLine } = fitLine(policy, model.listNode, data);
    // Measured by the variance, so that the units of the data do not matter.
    if (approx(ofLine / variance, meanSquare / variance, 20)) return { r, rsquared: r * r };
  }
  return { Rsquared: 1 - meanSquare / variance };
}

/** The best straight line through the data, whatever the model is. */
function fitLine(
  policy: GraphingPolicy,
  xList: ListNode,
  { lhsTree, isOverLogarithm, keepRows }: FittedData,
): { r: number; meanSquare: number } {
  const points: [x: number, y: number][] = [];
  List.eachArgs(policy, [xList, lhsTree], ([xNode, yNode]) => {
    const x = Number(xNode.asValue());
    points.push([isOverLogarithm ? Math.log(x) : x, Number(yNode.asValue())]);
  });
  const [xs, ys] = [0, 1].map((axis) => keepRows(points).map((point) => point[axis]));
  const { MSE } = optimizeLinear(
    (slope, constant) => ys.map((y, index) => y - (slope * xs[index] + constant)),
    [() => xs.map((x) => -x), () => xs.map(() => -1)],
  );
  return { r: BuiltIn.corr(xs, ys), meanSquare: MSE };
}
