/** For tests: the rows of a calculator, as its page sends them. */
import {
  computeParsableState,
  type ExpressionState,
  inflateDefaults,
} from '#core/graphing-calc/json/expression';
import type { ParsableState } from '#core/graphing-calc/json/state';
import type { ChangeSet } from '../change-set';
import { Context } from '../context';
import type { EvaluationState } from '../evaluation-state-record';

/** The text of an expression, some fields of its record, or the whole record of another item. */
export type Row = string | Partial<ExpressionState> | Exclude<ParsableState, { type: 'statement' }>;

function parsable(row: Row, index: number): ParsableState {
  const id = String(index + 1);
  if (typeof row !== 'string' && row.type && row.type !== 'expression')
    return { ...row, id } as ParsableState;
  const fields = typeof row === 'string' ? { latex: row } : row;
  const state = inflateDefaults({ id, ...fields, type: 'expression' } as ExpressionState);
  return { ...computeParsableState(state), index };
}

/** The rows have the ids 1, 2, 3 … unless their records say otherwise. */
export function statementsOf(rows: readonly Row[]): Record<string, ParsableState> {
  return Object.fromEntries(rows.map(parsable).map((state) => [state.id, state]));
}

/** What a new calculator tells of its rows, from first to last. */
export function evaluate(rows: readonly Row[], settings: ChangeSet = {}): EvaluationState[] {
  const statements = statementsOf(rows);
  const { statusChanges } = new Context().processChangeSet({ ...settings, statements });
  return Object.keys(statements).map((id) => statusChanges[id]);
}

/** The end of the id of the message that a row shows, and the names and numbers in it. */
export function failureOf({ error }: Pick<EvaluationState, 'error'>): string | undefined {
  if (typeof error !== 'object') return error;
  const values = Object.values(error.vars ?? {}).filter(
    (value) => value !== '' && typeof value !== 'object',
  );
  return [error.key.replace('shared-calculator-error-', ''), ...values].join(' ');
}
