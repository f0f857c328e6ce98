/** Which rows of its data a regression can use. */
import { Add, Divide, Expression, Multiply, type Regression, Subtract } from '#parsenodes';
import { Base } from '../../parsenode/base';
import type { ListNode } from '../../parsenode/list';
import type { GraphingPolicy } from '../../policy';
import type { SymbolFrame } from '../../symbolframe';
import { ValueType } from '../../types';

const arithmetic = [Add, Subtract, Multiply, Divide];

/** Takes the values of all rows and gives those of the rows that can be used. */
export type KeepRows = <Value>(values: readonly Value[]) => readonly Value[];

/**
 * Leaves out each row in which one of the lists has an undefined value, such as an empty cell, and each
 * in which a term without parameters has none, such as the logarithm of 0 or what a condition excludes.
 */
export function findRows(
  regression: Regression,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): KeepRows {
  const gaps = new Set<number>();
  const addGaps = (list: ListNode | undefined) => {
    let row = 0;
    list?.eachElement(policy, (element) => {
      if (!Number.isFinite(element.asValue())) gaps.add(row);
      row++;
    });
  };
  for (const symbol of regression.getDependencies()) addGaps(findList(symbol, policy, frame));

  const visit = (term: Expression) => {
    const tree = term.tryGetConcreteTree(policy, frame);
    if (tree.getDependencies().length === 0) addGaps(asList(tree));
    else if (arithmetic.some((kind) => term instanceof kind)) term.args.forEach(visit);
  };
  visit(regression._lhs);
  visit(regression._rhs);
  return (values) => (gaps.size === 0 ? values : values.filter((_, row) => !gaps.has(row)));
}

/** The list of numbers that the symbol stands for, if it does. */
export function findList(
  symbol: string,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): ListNode | undefined {
  const definition = frame.get(symbol);
  const tree = definition instanceof Base && definition.tryGetConcreteTree(policy, frame);
  return tree ? asList(tree) : undefined;
}

function asList(tree: Base): ListNode | undefined {
  const isList = tree instanceof Expression && tree.valueType === ValueType.ListOfNumber;
  return isList ? (tree as ListNode) : undefined;
}
