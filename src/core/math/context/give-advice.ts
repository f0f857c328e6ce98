/** Asks for advice on what a statement shows. */
import { type Expression, Table } from '#parsenodes';
import { advise, type Place } from '../advice';
import { FIT_LETTERS } from '../advice/answers';
import type { Context } from '../context';
import { messageOf } from '../evaluationstate';
import type { Policy } from '../policy';
import { StatementAnalysis } from '../statementanalysis';
import type { SymbolFrame } from '../symbolframe';
import { ValueType } from '../types';

/** The analysis, with advice in the place of a failure, or of nothing, where there is any. */
export function withAdvice(
  { statements, parent_frame }: Context,
  analysis: StatementAnalysis,
  frame: SymbolFrame,
): StatementAnalysis {
  const { policy, rawTree, concreteTree, evaluationState: state } = analysis;
  const latex = rawTree.userData?.latex;
  const { error, is_graphable } = state;
  // A function can fail in silence: other rows may call it with what suits it. And some points are not drawn.
  const isPoint = (concreteTree as Partial<Expression>).valueType === ValueType.Point;
  const isSilent = !error && (concreteTree.isError || (isPoint && !is_graphable));
  // The reader refuses malformed LaTeX in plain words.
  if (!latex || !(error || isSilent) || typeof error === 'string') return analysis;
  const advice = advise({
    place: placeOf(policy),
    latex,
    failure: error?.key ?? '',
    // What can't be read is not looked at again when a definition changes.
    frame: rawTree.isError ? parent_frame : frame,
    tables: () =>
      [...statements.values()]
        .filter((it) => it instanceof Table)
        .map(({ columns }) => columns.flatMap((column) => column.getExports())),
  });
  if (!advice) return analysis;
  if (`${messageOf(advice).vars?.recommendation}`.includes('~')) {
    rawTree.metaData = { ...rawTree.metaData, lettersOfAdvice: FIT_LETTERS };
  }
  // Rows that use a name learn that it is defined twice, not what to type in this one.
  const isConflict = error?.key.endsWith('multiply-defined');
  if (error && !isConflict) return new StatementAnalysis(policy, rawTree, advice);
  // A function may still serve other rows.
  state.error = advice.getError();
  return analysis;
}

function placeOf(policy: Policy): Place {
  if (policy.graphingEnabled()) return 'graph';
  return policy.assignmentForbidden('a') ? 'numbers' : 'definitions';
}
