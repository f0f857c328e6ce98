/**
 * The best parameters often lie on the border of a condition. A strict one, as `{b > 2}`, does not hold there: the
 * curve would be gone from every other row that has the condition, too.
 */
import { BaseComparator, Constant, type Expression } from '#parsenodes';
import type { ConstantValues } from '../../reparameterization';

/** More than rounding errors, and less than anyone sees. */
const step = 1e-13;

/** The parameters, moved off the borders of conditions that do not hold on them. */
export function leaveBorders(residuals: Expression, found: ConstantValues): ConstantValues {
  const conditions = findConditions(residuals, found);
  // Where conditions meet, one on a single parameter leaves no choice.
  conditions.sort((a, b) => a.getDependencies().length - b.getDependencies().length);
  let best = found;
  for (const [index, condition] of conditions.entries()) {
    const countMet = (parameters: ConstantValues) =>
      conditions.slice(0, index + 1).filter((met) => holds(met, parameters)).length;
    for (const symbol of condition.getDependencies()) {
      const value = Number(best.get(symbol)?.asValue());
      // Longer than the steps before, which it may have to make up for.
      const distance = step * 10 ** index * Math.abs(value);
      for (const place of [value + distance, value - distance]) {
        const moved = new Map(best).set(symbol, new Constant(place));
        if (countMet(moved) > countMet(best)) best = moved;
      }
    }
  }
  return best;
}

function findConditions(node: Expression, parameters: ConstantValues): Expression[] {
  const symbols = node.getDependencies();
  if (symbols.length === 0) return [];
  const isOnParameters = symbols.every((symbol) => parameters.has(symbol));
  if (node instanceof BaseComparator && isOnParameters) return [node];
  return node.args.flatMap((arg) => findConditions(arg, parameters));
}

function holds(condition: Expression, parameters: ConstantValues): boolean {
  return condition.substitute(parameters).getConcreteTree().asValue() === true;
}
