/**
 * Conditions on parameters alone, as in `a sin(b x) {b > 0}`. A search for such a model can only start and
 * go on where they hold. The best fit of all mostly fulfils them, and is easier to find without them.
 */
import { Broadcast, Constant, type Expression, Multiply, Piecewise } from '#parsenodes';
import { none, type Symbols, union } from '../../parsenode/base';

/** The tree where all such conditions hold. `elements` are the symbols of the data. */
export function withoutConditions(node: Expression, elements: Symbols = none): Expression {
  if (node.getDependencies().length === 0) return node;
  if (isConditionOnParameters(node, elements)) return withoutConditions(node.args[1], elements);
  const inner = node instanceof Broadcast ? union(elements, node._replacedSymbols) : elements;
  const args = node.args.map((arg) => withoutConditions(arg, inner));
  if (args.every((arg, index) => arg === node.args[index])) return node;
  // What is multiplied by a condition is otherwise left as it was written.
  if (node instanceof Multiply && isOne(args[1])) return args[0];
  return node.copyWithArgs(args);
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
