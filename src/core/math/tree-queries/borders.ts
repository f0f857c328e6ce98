import {
  Add,
  BaseComparator,
  BuiltInFunction,
  Constant,
  Divide,
  Exponent,
  type Expression,
  List,
  Multiply,
  Negative,
  Subtract,
} from '#parsenodes';
import { table } from '../comparators';
import { isOddRoot, withSimpleZeros } from './simple-zeros';

const { ln, log, logbase, sin, cos, tan, sec, cot, csc } = BuiltInFunction;
const { floor, ceil, mod, round, sign } = BuiltInFunction;

/**
 * Expressions that stop being positive where a resolved tree, as a function of its only symbol, may have a gap,
 * jump or end: the divisors, the arguments of logarithms, and what conditions compare. A place where one of them
 * is 0 belongs to the side on which it is negative. Undefined if there are none.
 */
export function findBorders(tree: Expression): List | undefined {
  const [symbol] = tree.getDependencies();
  const borders: Expression[] = [];
  visit(tree);
  return borders.length > 0 ? new List(borders) : undefined;

  function visit(node: Expression): void {
    if (!node.dependsOn(symbol)) return;
    // Some change with the index of a sum.
    const own = bordersOf(node).filter((border) => border.getDependencies().join() === symbol);
    borders.push(...own);
    // The sign in an odd root makes no jump.
    const { args } = isOddRoot(node) ? node.args[0] : node;
    args.forEach(visit);
  }
}

function bordersOf(node: Expression): readonly Expression[] {
  const [first, second] = node.args;
  if (node instanceof Divide) return [withSimpleZeros(second)];
  if (node instanceof Exponent) {
    return second instanceof Constant && Number(second.asValue()) > 0 ? [] : [first];
  }
  if (node instanceof BaseComparator) {
    const { _difference, operator } = node;
    return [operator && table[operator].inclusive ? new Negative([_difference]) : _difference];
  }
  if ([ln, log, logbase].some((type) => node instanceof type))
    return node.args.map(withSimpleZeros);
  if (node instanceof tan || node instanceof sec) return [new cos([first])];
  if (node instanceof cot || node instanceof csc) return [new sin([first])];
  if (node instanceof sign) return [first, new Negative([first])];
  if (node instanceof floor) return [belowWhole(first)];
  if (node instanceof ceil) return [new Negative([belowWhole(first)])];
  if (node instanceof round) {
    const scaled = new Multiply([first, new Exponent([new Constant(10), second])]);
    return [belowWhole(new Add([scaled, new Constant(0.5)]))];
  }
  if (node instanceof mod) return [belowWhole(new Divide([first, second]))];
  return [];
}

/** Positive below a whole number, and 0 there. */
function belowWhole(tree: Expression): Expression {
  return new Subtract([new round([tree]), tree]);
}
