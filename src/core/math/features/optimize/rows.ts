/** Which rows of its data a regression can use. */
import { Broadcast, Exponent, Expression, type Regression } from '#parsenodes';
import { Base } from '../../parsenode/base';
import type { ListNode } from '../../parsenode/list';
import type { GraphingPolicy } from '../../policy';
import type { ConstantValues } from '../../reparameterization';
import type { SymbolFrame } from '../../symbolframe';
import { ValueType } from '../../types';
import { compileRows } from './row-functions';
import { spreadEvenly } from './starts';

/** Takes the values of all rows and gives those of the rows that can be used. */
export type KeepRows = <Value>(values: readonly Value[]) => readonly Value[];

/** Leaves out each row in which one of the lists has an undefined value, such as an empty cell. */
export function findRows(
  regression: Regression,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): KeepRows {
  const gaps = new Set<number>();
  for (const symbol of regression.getDependencies()) {
    const list = findList(symbol, policy, frame);
    if (!list) continue;
    let row = 0;
    list.eachElement(policy, (element) => {
      const value = element.asValue();
      // What a parameter is part of, as in u = x_1 - h, gets its value from the fit.
      if (value !== undefined && !Number.isFinite(value)) gaps.add(row);
      row++;
    });
  }
  return (values) => (gaps.size === 0 ? values : values.filter((_, row) => !gaps.has(row)));
}

/**
 * Leaves out the rows, too, for which the model has no value whatever its parameters are, such as that of
 * x = 0 where it divides by x. Parameters of all sizes tell which these are: only a fit that has failed
 * should ask.
 */
export function findDefinedRows(residuals: Expression, keepRows: KeepRows): KeepRows {
  const symbols = residuals.getDependencies();
  const residualsAt = compileRows(residuals, symbols, keepRows);
  const isDefined: boolean[] = [];
  for (const shares of spreadEvenly(1000, symbols.length)) {
    const parameters = shares.map(
      (share) => Math.sign(share - 0.5) * 10 ** (((36 * share) % 18) - 9),
    );
    for (const [row, residual] of residualsAt(...parameters).entries()) {
      isDefined[row] ||= Number.isFinite(residual);
    }
  }
  if (isDefined.every(Boolean)) return keepRows;
  return (values) => keepRows(values).filter((_, row) => isDefined[row]);
}

/**
 * Leaves out the rows, too, in which a power of 0 keeps its exponent from being negative: no curve that falls
 * like `a x^b` has a value at x = 0, and one that meets a row there is flat. `parameters` are those of such a fit.
 */
export function findRowsBesidePoles(
  residuals: Expression,
  parameters: ConstantValues,
  keepRows: KeepRows,
): KeepRows {
  if (!(residuals instanceof Broadcast)) return keepRows;
  const { _expression, _replacedSymbols, _lists } = residuals;
  const held = findPowers(_expression).filter(({ args: [base, power] }) => {
    const exponent = power.substitute(parameters).getConcreteTree().asValue();
    const isData = base.getDependencies().every((symbol) => _replacedSymbols.includes(symbol));
    return power.getDependencies().length > 0 && Math.abs(Number(exponent)) < 0.01 && isData;
  });
  const columns = held.map(({ args: [base] }) =>
    compileRows(new Broadcast(_replacedSymbols, [base, ..._lists]), [], keepRows)(),
  );
  if (!columns.some((column) => column.includes(0))) return keepRows;
  return (values) =>
    keepRows(values).filter((_, row) => columns.every((column) => column[row] !== 0));
}

function findPowers(node: Expression): Exponent[] {
  const powers = node.args.flatMap(findPowers);
  return node instanceof Exponent ? [node, ...powers] : powers;
}

/** The list of numbers that the symbol stands for, if it does. */
export function findList(
  symbol: string,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): ListNode | undefined {
  const definition = frame.get(symbol);
  const tree = definition instanceof Base && definition.tryGetConcreteTree(policy, frame);
  const isList = tree instanceof Expression && tree.valueType === ValueType.ListOfNumber;
  return isList ? (tree as ListNode) : undefined;
}

export function meanSquareOfList(
  policy: GraphingPolicy,
  list: ListNode,
  keepRows: KeepRows,
): number {
  const values = keepRows(elementValues(policy, list));
  return values.reduce((sum, value) => sum + value ** 2, 0) / values.length;
}

export function elementValues(policy: GraphingPolicy, list: ListNode): number[] {
  return list.mapElements(policy, (element) => Number(element.asValue() ?? Number.NaN));
}
