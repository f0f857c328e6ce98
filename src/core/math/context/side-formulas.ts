/**
 * Evaluates the side formulas of an analysed statement. The graph reads the values from the metadata;
 * the page is told of them, and of what is wrong with them, in the state of the statement.
 */
import { Constant, Expression, Table } from '#parsenodes';
import type { StyleEvaluation } from '../evaluation-state-record';
import { addSliderPrompts, colorText } from '../evaluationstate';
import type { Base, MetaData } from '../parsenode/base';
import type { StatementAnalysis } from '../statementanalysis';
import type { SymbolFrame } from '../symbolframe';
import { isList, ValueType } from '../types';
import { evaluateClickableRules, isClickable } from './clickable-rules';
import { FormulaScope } from './formula-scope';
import { type StyleValue, styleFormulas } from './meta-data';
import { evaluateRange } from './ranges';

/**
 * Leaves its results in two places, the metadata of the raw tree and the evaluation state, and
 * returns nothing. One scope serves the styles, the colour and the click rules.
 */
export function evaluateSideFormulas(analysis: StatementAnalysis, frame: SymbolFrame): void {
  const { policy, rawTree, evaluationState: state } = analysis;
  const scope = new FormulaScope(policy, frame);
  if (rawTree instanceof Table) {
    // Nobody is offered sliders for a table.
    for (const [index, column] of (state.column_data ?? []).entries()) {
      // Column states and table columns are matched by index. A header without metadata gets a
      // throwaway object, so the state still receives the validities.
      evaluateStyles(scope, rawTree.columns[index].header.metaData ?? {}, column, false);
    }
    return;
  }

  const { metaData = {} } = rawTree;
  const { expression_type: type, is_inequality } = state;
  // Without a fill the state gets no validity for the fill opacity at all, not even a false one.
  const hasFill = type === 'POLYGON' || type === 'PARAMETRIC' || is_inequality === true;
  evaluateStyles(scope, metaData, state, hasFill);
  if (metaData.clickableRules && isClickable(analysis)) {
    state.clickableinfo_data = evaluateClickableRules(scope, metaData.clickableRules);
  }
  // This reads the open symbols of the scope, so it has to come after the formulas above are
  // resolved.
  addSliderPrompts(state, policy, scope.openSymbols);
  evaluateRange(analysis, frame);
}

function evaluateStyles(
  scope: FormulaScope,
  metaData: MetaData,
  state: StyleEvaluation,
  hasFill: boolean,
): void {
  for (const { field, computed, validity, default: byDefault } of styleFormulas) {
    if (field === 'fillOpacity' && !hasFill) continue;
    const formula = metaData[field];
    const value = formula ? styleValue(scope.resolve(formula)) : byDefault;
    // A formula that fails leaves NaN and a false validity; a value of 0 is kept.
    metaData[computed] = value ?? Number.NaN;
    state[validity] = value !== undefined;
    if (field === 'labelAngle') state.label_angle_value = metaData[computed];
  }

  const { colorLatex } = metaData;
  const color = colorLatex && colorValue(scope.resolve(colorLatex));
  metaData.colorLatexValue = color;
  // No colour formula is valid, one that gives no colour is not; the computed colour is undefined
  // in both cases.
  state.color_latex_valid = !colorLatex || color !== undefined;
  if (color !== undefined) state.color_latex_value = color;
}

/** A finite number or a list of them. */
function styleValue(tree: Base): StyleValue | undefined {
  const value = tree.asValue();
  if (tree instanceof Constant) return Number.isFinite(Number(value)) ? Number(value) : undefined;
  // The type is checked as well as the value, so that a point such as (1,2) does not pass for two
  // numbers.
  if (!(tree instanceof Expression && isList(tree.valueType) && Array.isArray(value))) {
    return undefined;
  }
  const numbers = value.map(Number);
  // One bad element spoils the list: [1,1/0] gives undefined. An empty list passes.
  return numbers.every(Number.isFinite) ? numbers : undefined;
}

function colorValue(tree: Base): string | string[] | undefined {
  const { valueType } = tree as Partial<Expression>;
  const value = tree.asValue();
  if (!Array.isArray(value)) return undefined;
  // The array is either the components of one colour or a list of colours, and only the type tells
  // which.
  if (valueType === ValueType.RGBColor) return colorText(value);
  return valueType === ValueType.ListOfColor ? value.map(colorText) : undefined;
}
