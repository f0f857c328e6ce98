/** Tables that the calculator makes itself, and rows that it continues. */
import {
  COLUMN_DEFAULTS,
  type FullTableState,
  type TableState,
} from '#core/graphing-calc/json/table';
import { identifierToLatex } from '#core/lib/label';
import { cellToMath, numberToDecimalString } from '#core/lib/number-to-latex';
import { approx } from '#core/math/distance';
import evaluateSingleExpression from '#core/math/evaluate-single-expression';
import { rationalArithmeticSequence } from '#core/math/rational-arithmetic-sequence';
import type { ModelController } from '../model-controller';
import type { TableModel } from './record';

export const COLUMN_LETTERS = ['x', 'y', 'z', 'u', 'v', 'w'];

/** Such as y_{1} for the second column. */
export function makeHeading(column: number, subscript: number): string {
  return identifierToLatex(`${COLUMN_LETTERS[column] ?? COLUMN_LETTERS.at(-1)}_${subscript}`);
}

/** A table with columns such as x_{1} and y_{1}, one for each list of cells; six at most. */
export function makeTableState(
  subscript: number,
  columnValues: readonly string[][],
  controller: ModelController,
): FullTableState {
  const columns = columnValues.slice(0, COLUMN_LETTERS.length).map((values, index) => ({
    ...COLUMN_DEFAULTS,
    id: controller.generateId(),
    latex: makeHeading(index, subscript),
    values: [...values],
    color: controller.getNextColor(),
  }));
  return { id: controller.generateId(), type: 'table', folderId: '', secret: false, columns };
}

/**
 * The new columns keep what they do not set from those with their ids, else from those that they replace at
 * their places.
 */
export function cloneTableAndExtendWithProperties<T extends Partial<TableState>>(
  table: TableModel,
  state: T,
): T {
  const current = table.cachedUndoRedoFullState?.columns;
  if (!current || !state.columns) return state;
  const ids = state.columns.map(({ id }) => id);
  const replaced = current.map((column) => (ids.includes(column.id) ? undefined : column));
  state.columns = state.columns.map((column, index) => {
    const former = current.find(({ id }) => id === column.id) ?? replaced[index];
    // Only its place hides the first column.
    return { ...former, ...(former === current[0] && { hidden: false }), ...column };
  });
  return state;
}

export function isColumnEmpty(column: { values?: string[]; computedValues?: string[] }): boolean {
  const isBlank = (text: string) => text === '';
  return (column.values ?? []).every(isBlank) && (column.computedValues ?? []).every(isBlank);
}

/**
 * The cells of a new row after row `rowIndex`: the next term in the first column when it counts on
 * in equal steps. The steps are exact fractions, so that 0.1, 0.2, 0.3 is followed by 0.4.
 */
export function getRowAutoFillValues(table: TableModel, rowIndex: number): string[] {
  const proposal = table.columnModels.map(() => '');
  if (rowIndex < 2) return proposal;
  const isDegreeMode = table.controller.isDegreeMode();
  const terms = table.columns[0].values
    .slice(0, rowIndex)
    .map((latex) => evaluateSingleExpression(cellToMath(latex), isDegreeMode));
  if (!terms.every(Number.isFinite)) return proposal;
  const sequence = rationalArithmeticSequence(terms[0], terms[1]);
  if (!sequence) return proposal;
  const { nstart, nstep, lcm } = sequence;
  // As fractions, tiny terms all are 0.
  if (nstep === 0 && terms[0] !== terms[1]) return proposal;
  if (!terms.every((term, k) => approx(term, (nstart + k * nstep) / lcm))) return proposal;
  const next = nstart + rowIndex * nstep;
  const isShort = terms.slice(0, 2).every((term) => String(term).length < 8);
  proposal[0] = isShort ? numberToDecimalString(next / lcm) : `\\frac{${next}}{${lcm}}`;
  return proposal;
}
