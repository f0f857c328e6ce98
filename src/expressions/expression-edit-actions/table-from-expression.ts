/** The table that an expression turns into. */
import type { TableState } from '#core/graphing-calc/json/table';
import numberToLatex from '#core/lib/number-to-latex';
import type { TableInfo } from '#core/math/evaluation-state-record';
import { getDisplayColor } from '#graphing-calc/models/abstract-item';
import { type ExpressionModel, isPointOrPointList } from '#graphing-calc/models/expression';
import { findAvailableColumnSubscript } from '#graphing-calc/models/list';
import type GraphingController from '#main/controller';
import { FunctionCall, Identifier } from '#parsenodes';
import { parse } from '#parser';

/** Where the table lists values of a function, it begins with these. */
const firstValues = ['-2', '-1', '0', '1', '2'];

/**
 * Both columns follow the order of `info.values`: the first takes the x of each pair and the
 * second the y, so a row stays one pair. Without values the first column gets the five
 * `firstValues` and the second as many empty cells, so the rows still line up.
 */
export function makeTableFromExpression(
  controller: GraphingController,
  model: ExpressionModel,
  info: TableInfo,
): TableState {
  const id = controller.generateId();
  const [independent, dependent] = nameColumns(controller, info);
  const { values } = info;
  return {
    id,
    type: 'table',
    columns: [
      {
        id: controller.generateId(),
        latex: independent,
        color: controller.getNextColor(),
        values: values?.map(([x]) => writeCell(x)) ?? firstValues,
      },
      {
        id: controller.generateId(),
        latex: dependent,
        color: getDisplayColor(model),
        lines: !isPointOrPointList(model) && !model.hidden,
        values: values?.map(([, y]) => writeCell(y)) ?? firstValues.map(() => ''),
      },
    ],
  };
}

/**
 * NaN and the infinities become an empty cell, because there is no number to write for them.
 */
function writeCell(value: number): string {
  return Number.isFinite(value) ? numberToLatex(value) : '';
}

/** A column may not be named like the parameter of a function: f(t) becomes f(x_{1}) over x_{1}. */
function nameColumns(
  { listModel }: GraphingController,
  { independent_variable, dependent_column, by_reference }: TableInfo,
): [independent: string, dependent: string] {
  const call = parse(dependent_column);
  const parameter = parse(independent_variable);
  const argument =
    call instanceof FunctionCall && call.args.length === 1 ? call.args[0] : undefined;
  const span = argument?.getInputSpan();
  // A new name is needed only when the single argument is the parameter itself. For f(t+1) the
  // argument is no identifier, and without a span there is nothing to cut out, so both names stay
  // as they are.
  if (
    !by_reference ||
    independent_variable === 'x' ||
    !(parameter instanceof Identifier) ||
    !(argument instanceof Identifier) ||
    argument._symbol !== parameter._symbol ||
    !span
  ) {
    return [independent_variable, dependent_column];
  }
  const name = `x_{${findAvailableColumnSubscript(listModel)}}`;
  // In f(t) the argument spans 2 to 3, so 'f(' + 'x_{1}' + ')' gives f(x_{1}). The span's end is
  // exclusive, and its positions count in the same text that was parsed above.
  return [name, dependent_column.slice(0, span.start) + name + dependent_column.slice(span.end)];
}
