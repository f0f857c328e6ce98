/** Evaluates the rules of a clickable object: what a click assigns to which variable. */
import { identifierToLatex } from '#core/lib/label';
import numberToLatex from '#core/lib/number-to-latex';
import { GraphMode } from '#core/types/graphmode';
import { Assignment, type Expression, Identifier, Image, Simulation } from '#parsenodes';
import * as errors from '../errormsg';
import type { ClickableRuleEvaluation } from '../evaluation-state-record';
import { messageOf } from '../evaluationstate';
import { isClickableExpressionType } from '../expression-types';
import type { Value } from '../functions';
import { type Base, ErrorNode } from '../parsenode/base';
import type { StatementAnalysis } from '../statementanalysis';
import { ValueType } from '../types';
import type { FormulaScope } from './formula-scope';
import type { ParsedClickableRule } from './meta-data';

/** Points that can be dragged take no clicks. */
export function isClickable(analysis: StatementAnalysis): boolean {
  const { rawTree, evaluationState } = analysis;
  // Decided by the kind of statement alone, before the evaluation state is asked.
  if (rawTree instanceof Image || rawTree instanceof Simulation) return true;
  return (
    isClickableExpressionType(evaluationState.expression_type) &&
    analysis.getGraphMode() !== GraphMode.XYPOINT_MOVABLE
  );
}

/**
 * Gives one entry per rule id: an error, a finished assignment, or an empty object for an
 * incomplete rule. Resolving the formulas also adds to the open symbols of the scope.
 */
export function evaluateClickableRules(
  scope: FormulaScope,
  rules: readonly ParsedClickableRule[],
): Record<string, ClickableRuleEvaluation> {
  const results = new Map<string, ClickableRuleEvaluation>();
  const assignedBy = new Map<string, string>();
  for (const { ruleId, assignment, expression } of rules) {
    const target = assignment && findTarget(scope, assignment);
    const value = expression && writeValue(scope.resolve(expression));
    results.set(ruleId, describeRule(target, value));
    // A rule without a valid target claims no variable. One with a valid target but a bad value
    // does, so a conflict can replace its own error.
    if (typeof target !== 'string') continue;
    const other = assignedBy.get(target);
    if (other === undefined) assignedBy.set(target, ruleId);
    else {
      const error = messageOf(errors.clickableObjectAlreadyAssigned(target));
      // Both rules fail, not just the later one. If r1, r2 and r3 all assign a, r2 marks r1 and
      // itself, then r3 marks r1 again and itself.
      results.set(other, { error }).set(ruleId, { error });
    }
  }
  return Object.fromEntries(results);
}

function describeRule(
  target: string | ErrorNode | undefined,
  value: string | ErrorNode | undefined,
): ClickableRuleEvaluation {
  // Errors come before the test for missing parts, so a half-filled rule still reports what is
  // wrong with the half it has.
  if (target instanceof ErrorNode) return { error: messageOf(target) };
  if (value instanceof ErrorNode) return { error: messageOf(value) };
  if (target === undefined || value === undefined) return {};
  return { identifier: target, latex: `${identifierToLatex(target)}=${value}` };
}

/** The variable that a rule assigns, or why it cannot. */
function findTarget(scope: FormulaScope, assignment: Base): string | ErrorNode {
  // Resolved only to gather its open symbols; the result is dropped, and the checks below look at
  // the formula as written.
  scope.resolve(assignment);
  if (!(assignment instanceof Identifier)) return errors.clickableObjectAssignmentNotIdentifier();
  const { _symbol } = assignment;
  return scope.frame.get(_symbol) instanceof Assignment
    ? _symbol
    : errors.clickableObjectAssignmentNotDefined(_symbol);
}

/** The value as LaTeX that the variable can take. */
function writeValue(tree: Base): string | ErrorNode {
  const { valueType } = tree as Partial<Expression>;
  const write = valueType === undefined ? undefined : writers.get(valueType);
  // The value is asked for only if its type has a writer. A type without one and a writer that
  // gives undefined end in the same error.
  return write?.(tree.asValue() as Value) ?? errors.clickableObjectInvalidExpression();
}

type Write = (value: Value | undefined) => string | undefined;

/**
 * Number.isFinite is false for NaN, infinities and whatever is not a number, so the cast is sound.
 */
const writeNumber: Write = (value) =>
  Number.isFinite(value) ? numberToLatex(value as number) : undefined;
const writePoint = writeAll('(', writeNumber, ')');

/**
 * Writers nest: a list of points runs writePoint on each item, which runs writeNumber on each
 * coordinate. Types that are not listed here are refused.
 */
const writers = new Map<ValueType, Write>([
  [ValueType.Number, writeNumber],
  [ValueType.Point, writePoint],
  [ValueType.ListOfNumber, writeAll('[', writeNumber, ']')],
  [ValueType.ListOfPoint, writeAll('[', writePoint, ']')],
  [ValueType.EmptyList, () => '\\left[\\right]'],
]);

/** Writes several values between brackets, if each of them can be written. */
function writeAll(open: string, write: Write, close: string): Write {
  return (values) => {
    if (!Array.isArray(values)) return undefined;
    const texts = values.map(write);
    // One item that cannot be written refuses the whole: a point with a NaN coordinate fails, and
    // so does a list that holds it.
    if (texts.includes(undefined)) return undefined;
    return `\\left${open}${texts.join(',')}\\right${close}`;
  };
}
