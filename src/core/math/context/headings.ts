/**
 * Where a row defines what heads the column of a table, the row wins. But a definition that is an error, such as
 * the y_1=ax_1+b of someone who wants a fit, must not cost the data: only the row has an error then.
 */
import { Regression, Slider, Table, type TableColumn } from '#parsenodes';
import type { Context } from '../context';
import { cycle, multiplyDefined } from '../errormsg';
import { messageOf } from '../evaluationstate';
import { type Base, ErrorNode } from '../parsenode/base';
import { attempt } from './attempt';
import { judge } from './modes';
import { resolveDefinitions } from './resolve-definitions';

type Statements = ReadonlyMap<string, Base>;

const cycleKey = messageOf(cycle(['', ''])).key;

/** Judges the rows among these. What regressions find makes no definition right, since they use it themselves. */
export function judgeHeadings(context: Context, ids: ReadonlySet<string>): void {
  const { statements, overruled } = context;
  for (const id of ids) overruled.delete(id);
  const rivals = [...ids].filter((id) => definesHeading(context, id));
  if (rivals.length === 0) return;
  const without = (left: ReadonlySet<string>) =>
    new Map([...statements].filter(([id]) => !left.has(id)));
  const single: string[] = [];
  for (const id of rivals) {
    // Several rows that define it are another matter, as long as each of them could.
    const others = findNamesakes(context, id);
    if (others.size > 0) judgeRows(context, [id], without(others));
    else single.push(id);
  }
  // What those lose is free for the rest to use.
  const losers = [...overruled.keys()].filter((id) => findNamesakes(context, id).size > 0);
  judgeRows(context, single, without(new Set(losers)));
}

function judgeRows(context: Context, ids: readonly string[], statements: Statements): void {
  const { overruled, policy } = context;
  const { frame } = resolveDefinitions(context, statements, ids);
  for (const id of ids) {
    const statement = statements.get(id)!;
    const own = statement.getLegalExports(policy);
    const bound = own.filter((symbol) => frame.getOwn(symbol) === statement);
    for (const symbol of bound) frame.delete(symbol);
    const tree = attempt(
      id,
      () => judge(context, statement, frame).concreteTree,
      () => statement,
    );
    for (const symbol of bound) frame.set(symbol, statement);
    if (!(tree instanceof ErrorNode)) continue;
    // With sliders for what it lacks, it would take the data. And y_1=2x_1 is in a cycle only because one table
    // has both. What is wrong is that y_1 has its data.
    const hasData = findColumns(context, own[0]).some(({ values }) => values.length > 0);
    const isMended = hasData && tree.getDependencies().length > 0;
    const isConflict = isMended || messageOf(tree).key === cycleKey;
    overruled.set(id, isConflict ? multiplyDefined(own[0]) : tree);
  }
}

/** The other rows that define the same. */
function findNamesakes({ statements, symbolMap, policy }: Context, id: string): Set<string> {
  const symbols = statements.get(id)!.getLegalExports(policy);
  const others = symbols.flatMap((symbol) =>
    [...symbolMap.idsOf(symbol)].filter((other) => {
      const statement = statements.get(other)!;
      return other !== id && !(statement instanceof Table) && statement.exportsSymbol(symbol);
    }),
  );
  return new Set(others);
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
