/**
 * Conditions on parameters alone, as in `a sin(b x) {b > 0}`. A search for such a model can only start and
 * go on where they hold. The best fit of all mostly fulfils them, and is easier to find without them.
 */
import {
  BaseComparator,
  Broadcast,
  Constant,
  type Expression,
  Multiply,
  Piecewise,
} from '#parsenodes';
import type { Symbols } from '../../parsenode/base';
import { coefficientValues } from '../polynomialcoefficients';

/** The residuals where all such conditions hold. */
export function withoutConditions(residuals: Expression): Expression {
  if (!(residuals instanceof Broadcast)) return residuals;
  const free = withoutConditionsIn(residuals._expression, residuals._replacedSymbols);
  if (free === residuals._expression) return residuals;
  return residuals.copyWithArgs([free, ...residuals._lists]);
}

function withoutConditionsIn(node: Expression, elements: Symbols): Expression {
  if (isConditionOnParameters(node, elements)) return withoutConditionsIn(node.args[1], elements);
  const args = node.args.map((arg) => withoutConditionsIn(arg, elements));
  if (args.every((arg, index) => arg === node.args[index])) return node;
  // What is multiplied by a condition is otherwise left as it was written.
  if (node instanceof Multiply && isOne(args[1])) return args[0];
  return node.copyWithArgs(args);
}

/** The parameters that can have one value only, as in `a x + b {b = 2}`: no search finds it. */
export function findFixed(residuals: Expression): Map<string, Constant> {
  const fixed = new Map<string, Constant>();
  const visit = (node: Expression, elements: Symbols) => {
    if (!(node instanceof Piecewise)) {
      for (const arg of node.args) visit(arg, elements);
      return;
    }
    const [condition, value, otherwise] = node.args;
    if (!(otherwise instanceof Constant && otherwise.isNaN())) return;
    const [symbol, ...others] = condition.getDependencies();
    if (!elements.includes(symbol) && !others.length && isLinearEquation(condition, symbol)) {
      const [constant, slope] = coefficientValues(condition._difference, symbol);
      fixed.set(symbol, new Constant(0 - constant / slope));
    }
    visit(value, elements);
  };
  if (residuals instanceof Broadcast) visit(residuals._expression, residuals._replacedSymbols);
  return fixed;
}

function isLinearEquation(node: Expression, symbol: string): node is BaseComparator {
  return (
    node instanceof BaseComparator &&
    node.operator === '=' &&
    node._difference.polynomialOrder(symbol) === 1
  );
}

/**
 * Whether the node is a value that is undefined unless some parameters are as they should be. `elements`
 * are the symbols of the data.
 */
export function isConditionOnParameters(node: Expression, elements: Symbols): boolean {
  if (!(node instanceof Piecewise)) return false;
  const [condition, value, otherwise] = node.args;
  if (elements.some((symbol) => condition.dependsOn(symbol))) return false;
  if (otherwise instanceof Constant) return otherwise.isNaN();
  // One of several conditions has to hold, as in `{a > 0, b > 0}`.
  return isOne(value) && isConditionOnParameters(otherwise, elements) && isOne(otherwise.args[1]);
}

function isOne(node: Expression): boolean {
  return node.asValue() === 1;
}
