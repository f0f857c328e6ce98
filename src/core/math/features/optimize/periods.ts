/**
 * Waves that are written with their period, as in sin(2πx/p). Far from the right period the errors of a
 * fit hardly change with it, so the search takes the frequency 1/p in its place.
 */
import { Constant, Divide, type Expression, FreeVariable, Multiply, Negative } from '#parsenodes';
import { linearSymbol } from '../../list-statistics';
import type { Symbols } from '../../parsenode/base';
import type { ConstantValues, SymbolValues } from '../../reparameterization';
import { findWaves } from './waves';

/** The parameters that the data of a wave are divided by. */
export function findPeriods(residuals: Expression): string[] {
  const periods = new Set<string>();
  for (const { frequency } of findWaves(residuals)) {
    const [symbol] = frequency.getDependencies();
    const isPeriod =
      linearSymbol(frequency) === undefined && linearSymbol(invert(frequency, [symbol])) === symbol;
    if (isPeriod) periods.add(symbol);
  }
  return [...periods];
}

/** What is known of the symbols: of the periods among them, the frequencies, and the other way round. */
export function invertValues(
  values: SymbolValues,
  symbols: Symbols,
  periods: readonly string[],
): ConstantValues {
  const inverted: ConstantValues = new Map();
  for (const symbol of symbols) {
    const value = values.get(symbol);
    if (!(value instanceof Constant)) continue;
    const inverse = new Constant(1 / Number(value.asValue()));
    inverted.set(symbol, periods.includes(symbol) ? inverse : value);
  }
  return inverted;
}

/** The same tree, written with the inverses of these symbols. */
export function invert(node: Expression, symbols: readonly string[]): Expression {
  if (!symbols.some((symbol) => node.dependsOn(symbol))) return node;
  if (node instanceof FreeVariable) return new Divide([one, node]);
  if (node instanceof Divide) {
    return new Multiply([invert(node.args[0], symbols), reciprocal(node.args[1], symbols)]);
  }
  return node.copyWithArgs(node.args.map((arg) => invert(arg, symbols)));
}

const one = new Constant(1);

/** One by the node, without a fraction around the symbols where that can be. */
function reciprocal(node: Expression, symbols: readonly string[]): Expression {
  const [first, second] = node.args;
  if (node instanceof FreeVariable && symbols.includes(node._symbol)) return node;
  if (node instanceof Negative) return new Negative([reciprocal(first, symbols)]);
  if (node instanceof Multiply) {
    return new Multiply([reciprocal(first, symbols), reciprocal(second, symbols)]);
  }
  if (node instanceof Divide) {
    return new Multiply([reciprocal(first, symbols), invert(second, symbols)]);
  }
  return new Divide([one, invert(node, symbols)]);
}
