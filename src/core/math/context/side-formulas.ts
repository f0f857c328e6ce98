/**
 * Evaluates the side formulas of an analysed statement. The graph reads the values from the metadata;
 * the page is told of them, and of what is wrong with them, in the state of the statement.
 */
import { Assignment, BuiltInFunction, Constant, type Expression, Table } from '#parsenodes';
import * as errors from '../errormsg';
import type { ColumnData, EvaluationState } from '../evaluation-state-record';
import { addSliderPrompts, colorText } from '../evaluationstate';
import type { Base, ErrorNode, MetaData } from '../parsenode/base';
import type { Policy } from '../policy';
import type { StatementAnalysis } from '../statementanalysis';
import type { SymbolFrame } from '../symbolframe';
import { isList, ValueType } from '../types';
import { evaluateClickableRules } from './clickable-rules';
import { type StyleValue, styleFormulas } from './meta-data';

/** Where the formulas of one statement are evaluated, and the symbols that they miss. */
export class FormulaScope {
  readonly missing = new Set<string>();

  constructor(
    readonly policy: Policy,
    readonly frame: SymbolFrame,
  ) {}

  resolve(formula: Base): Base {
    const tree = formula.tryGetConcreteTree(this.policy, this.frame);
    for (const symbol of tree.getDependencies()) this.missing.add(symbol);
    return tree;
  }

  /** The number of the formula, NaN when it has none, or else the default. */
  number(formula: Base | undefined, byDefault: number): number {
    if (!formula) return byDefault;
    const tree = this.resolve(formula);
    return tree instanceof Constant ? Number(tree.asValue()) : Number.NaN;
  }
}

export function evaluateSideFormulas(analysis: StatementAnalysis, frame: SymbolFrame): void {
  const { policy, rawTree, evaluationState: state } = analysis;
  const { metaData } = rawTree;
  if (!metaData) return;
  const scope = new FormulaScope(policy, frame);
  if (rawTree instanceof Table) {
    // Nobody is offered sliders for a table.
    for (const [index, data] of state.column_data?.entries() ?? []) {
      evaluateStyles(scope, rawTree.columns[index].header.metaData ?? {}, data);
    }
    return;
  }
  evaluateStyles(scope, metaData, state);
  if (metaData.clickableRules && isClickable(analysis)) {
    state.clickableinfo_data = evaluateClickableRules(scope, metaData.clickableRules);
  }
  const failure = evaluateRange(scope, analysis, metaData, state);
  if (failure) state.error = failure.getError();
  addSliderPrompts(state, policy, scope.missing);
}
