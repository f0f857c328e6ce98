/** Tells the page about one analysed statement, as plain data. */

import { rgb } from 'd3-color';
import { clamp } from '#core/lib/clamp';
import { identifierToLatex } from '#core/lib/label';
import type { PackedMessage } from '#core/lib/worker-i18n';
import { GraphMode } from '#core/types/graphmode';
import {
  And,
  Assignment,
  Constant,
  Equation,
  type Expression,
  FunctionDefinition,
  Identifier,
  Image,
  List,
  MovablePoint,
  OptimizedRegression,
  OrderedPair,
  RGBColor,
  Simulation,
  SolvedEquation,
  Table,
} from '#parsenodes';
import { getFunctionSpecFromTree } from './distribution-spec';
import { deeplyNested, parseError, simulationFPSNonNegativeNumber } from './errormsg';
import type {
  ColumnData,
  ImageDimensions,
  RegressionEvaluation,
  EvaluationState as State,
} from './evaluation-state-record';
import type { Value } from './functions';
import { type Base, ErrorNode } from './parsenode/base';
import type { TableColumn } from './parsenode/table';
import type { GraphingPolicy, Policy } from './policy';
import { isList, ValueType } from './types';

/** The state of a statement that was not evaluated yet. */
export function defaultEvaluationState(): State & { operator: string; variables: string[] } {
  // Both the object and its array are new at each call, so a caller can fill in its state without
  // changing another one.
  return { operator: '=', variables: [] };
}

/** Offers sliders for these symbols too. */
export function addSliderPrompts(state: State, policy: Policy, symbols: Iterable<string>): void {
  // The set drops symbols that are offered already and keeps the order in which they first came.
  // The policy is asked about the whole list, earlier symbols included, and the given state is
  // changed in place.
  const candidates = new Set([...(state.variables ?? []), ...symbols]);
  state.variables = policy.sliderVariables([...candidates]);
}

/**
 * The class of the raw tree picks the kind of state, because the concrete tree can be an ErrorNode
 * whatever was written. What is no table, image or simulation is treated as a formula.
 */
export function EvaluationState(policy: Policy, rawTree: Base, concreteTree: Base): State {
  if (rawTree instanceof Table) return tableState(rawTree, concreteTree);
  if (rawTree instanceof Image) return imageState(policy, rawTree, concreteTree);
  if (rawTree instanceof Simulation) return simulationState(policy, concreteTree);
  return statementState(policy, rawTree, concreteTree);
}

/**
 * Goes by the columns of the raw table, so that a table that failed as a whole still has one
 * record a column. Each of these then repeats the failure of the table.
 */
function tableState(table: Table, concreteTree: Base): State {
  const column_data = table.columns.map((_, index) =>
    columnData(
      concreteTree instanceof ErrorNode ? concreteTree : (concreteTree as Table).columns[index],
    ),
  );
  return concreteTree instanceof ErrorNode
    ? { column_data, error: concreteTree.getError() }
    : { column_data };
}

function columnData(column: TableColumn | ErrorNode): ColumnData {
  if (column instanceof ErrorNode) {
    return { dependent: true, discrete: false, values: [], error: messageOf(column) };
  }
  return {
    dependent: !column.isIndependent,
    discrete: column.isIndependent,
    constant: column.header instanceof Constant,
    values: column.values.map((cell) => {
      // A cell ends up as one of three: the message of its own failure, the empty text where there
      // is no value, or a number. Truth values become 1 or 0.
      if (cell instanceof ErrorNode) return messageOf(cell);
      const value = cell.asValue();
      return value === undefined ? '' : Number(value);
    }),
  };
}

/** What is told of a failure in a part; the reader's own texts, which are for developers, are not. */
export function messageOf(failure: ErrorNode): PackedMessage {
  const error = failure.getError();
  return typeof error === 'string' ? (parseError().getError() as PackedMessage) : error;
}

/**
 * Ends in one of three ways: the image failed as a whole, some of its fields failed, or all of
 * them have values. The dimensions are filled in just in the last case.
 */
function imageState(policy: Policy, image: Image, concreteTree: Base): State {
  if (concreteTree instanceof ErrorNode) {
    return { ...failedState(policy, image, concreteTree), errorMap: {}, dimensions: {} };
  }
  const { parts, moveStrategy } = concreteTree as Image;
  const { center, radianAngle, width, height, opacity } = parts;
  // The order matters: imageDimensions takes these fields by place, the center first and then
  // angle, width, height and opacity.
  const fields = { center, angle: radianAngle, width, height, opacity };
  const failed = Object.entries(fields).filter(([, field]) => field.isError);
  const state: State = {
    variables: [],
    errorMap: Object.fromEntries(failed.map(([name]) => [name, true])),
    dimensions: {},
  };
  if (failed.length > 0) {
    state.variables = image.getSliderVariables(policy, concreteTree);
    return state;
  }

  state.dimensions = imageDimensions(policy, Object.values(fields) as Expression[]);
  if (graphModeOf(policy, image, concreteTree) !== GraphMode.NONE) state.is_graphable = true;
  if (moveStrategy) state.move_strategy = moveStrategy;
  // Asked of the raw image, since the concrete center is used as a pair of numbers and does not
  // tell the name.
  if (image.parts.center instanceof Identifier) {
    const { _symbol, referencedStatementId } = image.parts.center;
    if (referencedStatementId !== undefined) state.center_reference_id = referencedStatementId;
    state.center_reference_symbol = _symbol;
  }
  // Both must hold: the center was written as a pair, and it comes to a single point. A pair that
  // stands for a list of points does not count.
  if (
    image.parts.center instanceof OrderedPair &&
    (center as Expression).valueType === ValueType.Point
  ) {
    state.center_is_point_literal = true;
  }
  return state;
}

/** Lists make several pictures of one image. */
function imageDimensions(policy: Policy, fields: readonly Expression[]): ImageDimensions {
  const dimensions: ImageDimensions = {
    x: [],
    y: [],
    radianAngle: [],
    width: [],
    height: [],
    opacity: [],
  };
  // The callback adds one number to each of the six arrays, so the same index means the same
  // picture in all of them. With the widths [3,5] and a height of 4, the heights become [4,4].
  List.eachArgs(policy, fields, ([center, ...others]) => {
    const [x, y] = (center as OrderedPair).asArray();
    const [angle, width, height, opacity] = others.map((field) => Number(field.asValue()));
    dimensions.x.push(x);
    dimensions.y.push(y);
    // Brings the angle into the range from -π to π: 7 becomes 7 - 2π, about 0.717.
    dimensions.radianAngle.push(Math.atan2(Math.sin(angle), Math.cos(angle)));
    dimensions.width.push(width);
    dimensions.height.push(height);
    dimensions.opacity.push(clamp(opacity, 0, 1));
  });
  return dimensions;
}

function simulationState(policy: Policy, concreteTree: Base): State {
  // If the simulation failed as a whole, its failure takes the place of the rate and is asked for
  // a value and dependencies in the same way.
  const rate = concreteTree instanceof Simulation ? concreteTree.fps : concreteTree;
  const fps = rate.asValue();
  // Written as "not below 0" so that NaN, the rate of 0/0, passes without an error. A negative
  // rate, or one that is no number, is told as 0.
  const state: State =
    typeof fps === 'number' && !(fps < 0)
      ? { variables: [], fps }
      : { variables: [], fps: 0, fps_error: messageOf(simulationFPSNonNegativeNumber()) };
  addSliderPrompts(state, policy, rate.getDependencies());
  return state;
}

const nestingKey = messageOf(deeplyNested()).key;

/**
 * Other arguments may suit the body of a function: what is wrong with it shows where the function is
 * used. Only a body that is too large to be drawn says so itself.
 */
function isLeftToUsers(rawTree: Base, failure: ErrorNode): boolean {
  const isOfBody = rawTree instanceof FunctionDefinition && !failure.blocksExport;
  return isOfBody && messageOf(failure).key !== nestingKey;
}

function failedState(policy: Policy, rawTree: Base, failure: ErrorNode): State {
  return {
    operator: '=',
    variables: rawTree.getSliderVariables(policy, failure),
    error: failure.getError(),
    is_single_identifier: rawTree instanceof Identifier,
  };
}

/**
 * Past the first check the concrete tree can still be an ErrorNode, that of a function whose
 * failure is left to its users. The steps have an order: addGraph sets is_graphable, which decides
 * on the sliders, and shownValue reads the operator from the state.
 */
function statementState(policy: Policy, rawTree: Base, concreteTree: Base): State {
  if (concreteTree instanceof ErrorNode && !isLeftToUsers(rawTree, concreteTree)) {
    return failedState(policy, rawTree, concreteTree);
  }

  const state: State = { operator: rawTree.getOperator(), variables: [] };
  const { valueType } = concreteTree as Partial<Expression>;
  if (concreteTree instanceof RGBColor) state.rgb_value = colorText(concreteTree.asValue());
  if (concreteTree instanceof MovablePoint) {
    state.move_strategy = concreteTree.moveStrategy;
    state.default_drag_mode = concreteTree.defaultDragMode;
  }
  if (rawTree.isInequality()) state.is_inequality = true;
  const assignment = assignedSymbol(rawTree, concreteTree);
  if (assignment !== undefined) state.assignment = assignment;
  addGraph(state, policy, rawTree, concreteTree);
  if (valueType !== undefined && isList(valueType)) {
    state.is_concrete_list = true;
    const colors = valueType === ValueType.ListOfColor ? concreteTree.asValue() : undefined;
    if (colors) state.rgb_value = (colors as number[][]).map(colorText);
  }

  // For a statement that is drawn, the empty list from the start stays, so it offers no sliders.
  if (!state.is_graphable) state.variables = rawTree.getSliderVariables(policy, concreteTree);
  state.is_single_identifier = rawTree instanceof Identifier;
  // Set even if the value is not shown: the statement 3 has the constant value 3 but is not
  // evaluable.
  if (concreteTree instanceof Constant) state.constant_value = concreteTree.asValue();
  const shown = shownValue(state, rawTree, concreteTree);
  if (shown) {
    state.is_evaluable = true;
    state.zero_values = shown;
  }
  if (concreteTree instanceof OptimizedRegression) {
    state.is_regression = true;
    state.regression = regressionEvaluation(concreteTree);
  }
  if (getFunctionSpecFromTree(rawTree)?.discrete) state.is_discrete_distribution = true;
  return state;
}

function assignedSymbol(rawTree: Base, concreteTree: Base): string | undefined {
  // The solution of a comparison such as y = (1 < 2) is a truth value, and nothing is defined.
  const isDefinition =
    concreteTree instanceof SolvedEquation &&
    typeof concreteTree._expression.asValue() !== 'boolean';
  if (isDefinition) return concreteTree._symbol;
  // Below a=2, a=a+1 defines nothing.
  return rawTree instanceof Assignment ? rawTree._exports[0] : undefined;
}

function graphModeOf(policy: Policy, rawTree: Base, concreteTree: Base): GraphMode {
  return policy.graphingEnabled()
    ? rawTree.getGraphMode(policy as GraphingPolicy, concreteTree)
    : GraphMode.NONE;
}

function addGraph(state: State, policy: Policy, rawTree: Base, concreteTree: Base): void {
  const mode = graphModeOf(policy, rawTree, concreteTree);
  // Either graphing is switched off or there is nothing to draw. Past this line the policy is
  // known to be a GraphingPolicy, which the cast below relies on.
  if (mode === GraphMode.NONE) return;
  const { valueType } = concreteTree as Partial<Expression>;
  state.is_graphable = true;
  state.expression_type = rawTree.getExpressionType(mode, valueType);
  if (concreteTree.isShadeBetween()) state.is_shade_between = true;
  const table = rawTree.tableInfo(policy as GraphingPolicy, concreteTree);
  if (table) {
    state.is_tableable = true;
    state.table_info = table;
  }
}

/** The value to show beside the statement, unless the statement says it itself. */
function shownValue(
  { operator }: State,
  rawTree: Base,
  concreteTree: Base,
): { val: Value }[] | false {
  const { valueType } = concreteTree as Partial<Expression>;
  // The tree of -(-5) is as plain as that of 5.
  const isWorkedOut = rawTree.is_mixed_number || /-.*-/.test(rawTree.getInputString());
  // A plain 3 is hidden, but -(-3) has two minus signs and is shown, as is a mixed number.
  // Comparisons, equations and function definitions show no value here.
  const isHidden =
    operator !== '=' ||
    valueType === ValueType.Bool ||
    valueType === ValueType.ListOfBool ||
    (rawTree.isConstant && !isWorkedOut) ||
    [FunctionDefinition, Equation, And].some((kind) => rawTree instanceof kind);
  return !isHidden && concreteTree.getEvaluationInfo();
}

function regressionEvaluation(fit: OptimizedRegression): RegressionEvaluation {
  const { isModelValid, ...info } = fit.info;
  const parameters = [...fit.parameters].map(([symbol, value]) => [
    identifierToLatex(symbol),
    Number(value.asValue()),
  ]);
  // The spread comes first, so that the residual variable in LaTeX replaces the plain one from the
  // fit.
  return {
    ...info,
    parameters: Object.fromEntries(parameters),
    residualVariable: identifierToLatex(info.residualVariable),
    statistics: fit.statistics,
  };
}

/** The colour of channels that can be any number. */
export function colorText([red, green, blue]: readonly number[]): string {
  // formatHex rounds the channels and limits them to 0 to 255, so 300, -4 and 127.6 give #ff0080.
  return rgb(red, green, blue).formatHex();
}
