import { BaseComparator } from '../parsenode/comparator';
import { type Expression, ScalarExpression } from '../parsenode/expression';

/** More of them would cost more than they tell. */
const MOST_MARKS = 12;

/**
 * Where a resolved tree may have peaks, jumps or poles as a function of its only symbol: where a line
 * or parabola in it is 0, has its vertex, or meets a number that stands beside it in a comparison or
 * call. e^(-(x-3)²) has such a place at 3, and so has the normal distribution around 3.
 */
export function findMarks(tree: Expression, symbol: string): number[] {
  const marks = new Set<number>();
  visit(tree);
  return [...marks].filter(Number.isFinite).slice(0, MOST_MARKS);

  function visit(node: Expression): void {
    if (!node.dependsOn(symbol)) return;
    const levels = new Set([0]);
    for (const arg of node.args) if (arg.isConstant) levels.add(Number(arg.asValue()));
    for (const arg of node.args) {
      const order = arg.polynomialOrder(symbol);
      if (order !== 1 && order !== 2) visit(arg);
      else for (const level of levels) for (const mark of solve(arg, level)) marks.add(mark);
    }
  }

  function solve(polynomial: Expression, level: number): number[] {
    const [c = 0, b = 0, a = 0] = polynomial
      .getPolynomialCoefficients(symbol)
      .map((coefficient) => Number(coefficient?.getConcreteTree().asValue() ?? 0));
    if (a === 0) return [(level - c) / b];
    const vertex = -b / (2 * a);
    const square = vertex ** 2 - (c - level) / a;
    return square > 0 ? [vertex, vertex - Math.sqrt(square), vertex + Math.sqrt(square)] : [vertex];
  }
}

/**
 * Where a resolved tree may jump as a function of one of its symbols: where both sides of a condition meet. The result
 * are the differences that are lines, as their coefficients, which may depend on the other symbols.
 */
export function findJumps(tree: Expression, symbol: string): Expression[][] {
  // What stands in an inner loop may depend on its own symbol.
  if (!tree.dependsOn(symbol) || (tree instanceof ScalarExpression && tree.isLoop)) return [];
  if (!(tree instanceof BaseComparator)) return tree.args.flatMap((arg) => findJumps(arg, symbol));
  const difference = tree._difference;
  if (difference.polynomialOrder(symbol) !== 1) return [];
  return [difference.getPolynomialCoefficients(symbol).map((node) => node.getConcreteTree())];
}
