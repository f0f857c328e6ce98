/**
 * The terms of sums and products in which a trace of rounding can turn a whole term, such as those of
 * {0.1k = 0.3: 1, 0}.
 *
 * Loops are compiled, which is fast but knows nothing of rounding. Here each term is resolved as it would be
 * alone. That takes many times longer, so it is only for short loops, and not where others run inside.
 */
import {
  Add,
  And,
  BaseComparator,
  BuiltInFunction,
  Constant,
  type Expression,
  FreeVariable,
  Multiply,
  Piecewise,
  type RepeatedOperator,
  Subtract,
} from '#parsenodes';
import type { Policy } from '../../policy';
import { areConstant } from './rounding';

const mostNodes = 500;

/** Undefined where the compiled loop does. */
export function termsOf(
  { args: [, , , body], _index: { _symbol: symbol } }: RepeatedOperator,
  policy: Policy,
  first: number,
  last: number,
): readonly Constant[] | undefined {
  const start = Math.round(first);
  const count = Math.max(0, Math.round(last) - start + 1);
  const isShort = count * body.treeSize <= mostNodes;
  const hasLoops = body.getDummyDependencies().some((other) => other !== symbol);
  if (!isShort || hasLoops || isWhole(body) || !canJump(body)) return undefined;
  const terms = Array.from({ length: count }, (_, term) => {
    const place = new Constant(start + term);
    return body.substitute(new Map([[symbol, place]])).getConcreteTree(policy);
  });
  return areConstant(terms) ? terms : undefined;
}

function canJump(node: Expression): boolean {
  const { floor, ceil, round, sign, mod } = BuiltInFunction;
  return isOneOf(node, [floor, ceil, round, sign, mod, BaseComparator]) || node.args.some(canJump);
}

/** Whether only whole numbers take part, which are never rounded. */
function isWhole(node: Expression): boolean {
  if (node instanceof Constant) return Number.isInteger(Number(node.asValue()));
  const { mod } = BuiltInFunction;
  const staysWhole = [FreeVariable, Add, Subtract, Multiply, mod, BaseComparator, And, Piecewise];
  return isOneOf(node, staysWhole) && node.args.every(isWhole);
}

function isOneOf(
  node: Expression,
  types: readonly (abstract new (...args: never) => Expression)[],
) {
  return types.some((type) => node instanceof type);
}
