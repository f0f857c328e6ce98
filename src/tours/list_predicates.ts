/** What the tour of lists looks for. */

import { isListNode } from '#core/math/parsenode/list';
import { defaultPolicy } from '#core/math/policy';
import { SymbolFrame } from '#core/math/symbolframe';
import * as Expression from '#graphing-calc/models/expression';
import { Assignment, FunctionDefinition } from '#parsenodes';
import { parse } from '#parser';
import { DEPENDS_ON, EVALUATION, GRAPHABLE_EXP, type Predicate } from '#predicates/common';

/** A list under a name, written out or as a range. */
function isList(options: { assignment?: string; minLength?: number } = {}): Predicate {
  // The default of 0 still rejects what is no list, because a comparison with NaN is false.
  const { assignment, minLength = 0 } = options;
  return (item) => {
    if (item.type !== 'expression') return false;
    // Compares the name before any parsing is done; without a name in the options, every name will
    // do.
    if (assignment !== undefined && Expression.getAssignment(item) !== assignment) return false;
    return countElements(item.latex) >= minLength;
  };
}

export const ANY_LIST = isList();
export const A_LIST = isList({ assignment: 'a', minLength: 3 });
export const B_LIST = isList({ assignment: 'b', minLength: 5 });
/**
 * The suggested 10, 15, ..., 95 has (95 - 10) / 5 + 1 = 18 elements, well above the minimum.
 */
export const C_LIST = isList({ assignment: 'c', minLength: 10 });

export const A_DEP: Predicate = (item) => GRAPHABLE_EXP(item) && DEPENDS_ON('a')(item);
export const B_DEP: Predicate = (item) => GRAPHABLE_EXP(item) && DEPENDS_ON('b')(item);
/**
 * Asks for an evaluation where the two above ask for something graphable, since the last task is a
 * computation such as a total.
 */
export const C_DEP: Predicate = (item) => DEPENDS_ON('c')(item) && EVALUATION(item);

/** Not a number for anything but a definition of a list that needs no other definitions. */
function countElements(latex: string): number {
  if (latex === '') return Number.NaN;
  const statement = parse(latex);
  const isDefinition = statement instanceof Assignment || statement instanceof FunctionDefinition;
  // Looks at the outermost node only, so a definition such as a=3 drops out before anything is
  // expanded.
  if (!isDefinition || !['List', 'Range'].includes(statement._expression.type)) return Number.NaN;
  // The new frame holds no definitions, so the list has to expand by itself. The result is
  // checked, since expansion need not give a list.
  const list = statement._expression.tryGetConcreteTree(defaultPolicy, new SymbolFrame());
  return isListNode(list) ? list.length : Number.NaN;
}
