/**
 * Where a row defines what heads the column of a table, the row wins. But a definition that is an error, such as
 * the y_1=ax_1+b of someone who wants a fit, must not cost the data: only the row has an error then.
 */
import { Regression, Slider, Table, type TableColumn } from '#parsenodes';
import type { Context } from '../context';
import { cycle, multiplyDefined } from '../errormsg';
import { messageOf } from '../evaluationstate';
import { conflictingDefinition } from '../features/analyze/definitions';
import { type Base, ErrorNode } from '../parsenode/base';
import { attempt } from './attempt';
import { judge } from './modes';
import { resolveDefinitions } from './resolve-definitions';

const cycleKey = messageOf(cycle(['', ''])).key;

/** Judges the rows among these. What regressions find makes no definition right, since they use it themselves. */
export function judgeHeadings(context: Context, ids: ReadonlySet<string>): void {
  const { statements, overruled, policy } = context;
  for (const id of ids) overruled.delete(id);
  const rivals = [...ids].filter((id) => definesHeading(context, id));
  for (const id of rivals) {
    const statement = statements.get(id)!;
    const own = statement.getLegalExports(policy);
    const isOther = (row: Base) =>
      row !== statement &&
      !(row instanceof Table) &&
      own.some((symbol) => row.exportsSymbol(symbol));
    // Several rows that define it are another matter, as long as each of them could.
    const rest = new Map([...statements].filter(([, row]) => !isOther(row)));
    const { frame } = resolveDefinitions(context, rest, [id]);
    if (own.some((symbol) => conflictingDefinition(frame, symbol))) continue;
    for (const symbol of own) {
      if (frame.getOwn(symbol) === statement) frame.delete(symbol);
    }
    const tree = attempt(
      id,
      () => judge(context, statement, frame).concreteTree,
      () => statement,
    );
    if (!(tree instanceof ErrorNode)) continue;
    // With sliders for what it lacks, it would take the data. And y_1=2x_1 is in a cycle only because one table
    // has both. What is wrong is that y_1 has its data.
    const hasData = findColumns(context, own[0]).some(({ values }) => values.length > 0);
    const isMended = hasData && tree.getDependencies().length > 0;
    const isConflict = isMended || messageOf(tree).key === cycleKey;
    overruled.set(id, isConflict ? multiplyDefined(own[0]) : tree);
  }
}

function definesHeading(context: Context, id: string): boolean {
  const statement = context.statements.get(id);
  // A slider has a number, whatever is wrong with its limits.
  if (!statement || [Table, Regression, Slider].some((kind) => statement instanceof kind)) {
    return false;
  }
  const symbols = statement.getLegalExports(context.policy);
  return symbols.some((symbol) => findColumns(context, symbol).length > 0);
}

function findColumns({ statements, symbolMap }: Context, symbol: string): TableColumn[] {
  const users = [...symbolMap.idsOf(symbol)].map((id) => statements.get(id));
  const columns = users.flatMap((it) => (it instanceof Table ? it.columns : []));
  return columns.filter((column) => column.exportsSymbol(symbol));
}
