/**
 * Where a row defines what heads the column of a table, the row wins. But a definition that is an error, such as
 * the y_1=ax_1+b of someone who wants a fit, must not empty the table: only the row has the error then.
 */
import { Regression, Slider, Table } from '#parsenodes';
import type { Context } from '../context';
import { cycle, multiplyDefined } from '../errormsg';
import { messageOf } from '../evaluationstate';
import { conflictingDefinition } from '../features/analyze/definitions';
import { ErrorNode } from '../parsenode/base';
import { attempt } from './attempt';
import { judge } from './modes';
import { resolveDefinitions } from './resolve-definitions';

const cycleKey = messageOf(cycle(['', ''])).key;

/** Judges the rows among these. What regressions find makes no definition right, since they use it themselves. */
export function judgeHeadings(context: Context, ids: ReadonlySet<string>): void {
  const { statements, overruled, policy } = context;
  for (const id of ids) overruled.delete(id);
  const rivals = [...ids].filter((id) => definesHeading(context, id));
  if (rivals.length === 0) return;
  const { frame } = resolveDefinitions(context, statements, rivals);
  for (const id of rivals) {
    const statement = statements.get(id)!;
    const own = statement.getLegalExports(policy);
    // Several rows that define it are another matter.
    if (own.some((symbol) => conflictingDefinition(frame, symbol))) continue;
    const isBound = own.filter((symbol) => frame.getOwn(symbol) === statement);
    for (const symbol of isBound) frame.delete(symbol);
    const tree = attempt(
      id,
      () => judge(context, statement, frame).concreteTree,
      () => statement,
    );
    if (tree instanceof ErrorNode) {
      // y_1=2x_1 is in a cycle only because one table has both. What is wrong is that y_1 has its data.
      const isCycle = messageOf(tree).key === cycleKey;
      overruled.set(id, isCycle ? multiplyDefined(own[0]) : tree);
    }
    for (const symbol of isBound) frame.set(symbol, statement);
  }
}

function definesHeading({ statements, symbolMap, policy }: Context, id: string): boolean {
  const statement = statements.get(id);
  // A slider has a number, whatever is wrong with its limits.
  if (!statement || [Table, Regression, Slider].some((kind) => statement instanceof kind)) {
    return false;
  }
  return statement.getLegalExports(policy).some((symbol) =>
    [...symbolMap.idsOf(symbol)].some((other) => {
      const table = statements.get(other);
      return table instanceof Table && table.exportsSymbol(symbol);
    }),
  );
}
