/** Analysis of the statements that define a function, a variable or a slider. */
import { Assignment, FunctionDefinition, Slider } from '#parsenodes';
import builtinframe from '../../builtinframe';
import * as errors from '../../errormsg';
import type { EvaluationState } from '../../evaluation-state-record';
import { messageOf } from '../../evaluationstate';
import { builtinfunctions } from '../../frame-builder';
import { type Base, ErrorNode } from '../../parsenode/base';
import type { GraphingPolicy } from '../../policy';
import { StatementAnalysis } from '../../statementanalysis';
import type { SymbolFrame } from '../../symbolframe';
import { workerconfig } from '../../workerconfig';
import type { SliderInfo } from '../getConcreteTree/sliders';
import { densityOf, movablePoint } from './expressions';

/**
 * Judges function definitions, assignments and sliders. A definition under a built-in name, or an
 * assignment that turns out to be an equation, is passed on to analyze of its asEquation form. The
 * others must get past conflicts with other definitions and then past the variables they leave
 * open, which the errors offer as sliders or as arguments. An assignment can also end as a movable
 * point or as the density of a distribution. A slider has its state filled in after its analysis
 * is built.
 */
export function install(): void {
  FunctionDefinition.prototype.analyze = function (policy, frame, analyses) {
    // Nothing redefines what the language brings: e(x) = 3 is an equation.
    if (!builtinframe.has(this._symbol)) {
      return new StatementAnalysis(policy, this, judgeFunction(this, policy, frame));
    }
    return this.asEquation().analyze(policy, frame, analyses);
  };

  Assignment.prototype.analyze = function (policy, frame, analyses) {
    const { _symbol } = this;
    const settle = (tree: Base) => new StatementAnalysis(policy, this, tree);
    if (!policy.validLHS(_symbol)) return settle(errors.invalidLHS(_symbol));
    if (builtinframe.has(_symbol)) {
      // e = x is a line. Nobody asks whether e is 1.6: who writes that wants to define it.
      const value = this.tryGetConcreteTree(policy, frame);
      const isDefinition = !(value instanceof ErrorNode) && value.getDependencies().length === 0;
      if (isDefinition) return settle(errors.cannotRedefine(_symbol));
      return this.asEquation().analyze(policy, frame, analyses);
    }
    const conflict = conflictingDefinition(frame, _symbol);
    if (conflict) return settle(conflict);

    const resolved = this.tryGetConcreteTree(policy, frame);
    // The written right side tells whether a distribution is called, the resolved statement
    // supplies its parameters. The check for errors comes after this step because densityOf can
    // give an error of its own.
    const tree = densityOf(this._expression, policy, frame, resolved);
    if (tree instanceof ErrorNode) return settle(tree);
    if (this.isEquation(tree)) return this.asEquation().analyze(policy, frame, analyses);
    const symbols = tree.getDependencies();
    // c=3e8 and y=x2 arrive as 3e_8 and x_2, and are no curves over variables of that name.
    if (symbols.length > 1 || /^(\w+ e_\d|y x_[23]$)/i.test(`${_symbol} ${symbols[0]}`)) {
      const missing = this.getSliderVariables(policy, tree);
      // Nothing is left for a slider to define, as with x and y alone, so the tree stands although
      // it has several variables.
      if (missing.length === 0) return settle(tree);
      return settle(errors.tooManyVariables(missing).setDependencies(symbols).allowExport());
    }
    return settle(movablePoint(this, policy, frame, tree, analyses) ?? tree);
  };

  Slider.prototype.analyze = function (policy, frame) {
    const tree = this.tryGetConcreteTree(policy, frame);
    const info = tree.sliderInfo;
    const conflict = conflictingDefinition(frame, this._symbol);
    const judged = conflict ?? checkLimits(policy, tree);
    const analysis = new StatementAnalysis(policy, this, judged);
    const state = analysis.evaluationState;
    if (workerconfig.sliders && info) {
      describeSlider(state, info, this.getInputString());
      // A conflict outranks a fault in the limits, so its error is not overwritten.
      if (info.errMsg && !conflict) state.error = info.errMsg.getError();
    }
    // The slider itself shows the value.
    delete state.is_evaluable;
    delete state.zero_values;
    return analysis;
  };
}

/** The symbols that the limits lack are offered as sliders. */
function checkLimits(policy: GraphingPolicy, tree: Base): Base {
  // A tree without slider info gives an empty set and passes. A symbol used in both limits is
  // named once.
  const missing = [...new Set(tree.sliderInfo?.missingVars)];
  if (missing.length === 0) return tree;
  const failure = errors.tooManyVariables(policy.sliderVariables(missing));
  return failure.setDependencies(missing).allowExport();
}

function describeSlider(state: EvaluationState, info: SliderInfo, latex: string): void {
  const { exportedSymbol, values, valids } = info;
  state.assignment = exportedSymbol;
  // Comparing with undefined keeps a limit of 0, which a plain truth test would drop.
  if (values.min !== undefined) state.slider_min_number = values.min;
  if (values.max !== undefined) state.slider_max_number = values.max;
  if (values.step !== undefined) state.slider_step_number = values.step;
  state.slider_min_valid = valids.min;
  state.slider_max_valid = valids.max;
  state.slider_step_valid = valids.step;
  state.is_slider = true;
  state.raw_slider_latex = latex;
  // All three parts must be valid to slide. The next line builds on this one, so the order
  // matters.
  state.is_slidable = Boolean(valids.min && valids.max && valids.step);
  state.is_animatable = state.is_slidable && !state.is_graphable;
}

/**
 * Taken once from a sample error. Only keys are compared, so the symbol in the message plays no
 * part.
 */
const conflictKey = messageOf(errors.multiplyDefined('')).key;

/** The error that stands for the symbol where several statements define it. */
export function conflictingDefinition(frame: SymbolFrame, symbol: string): ErrorNode | undefined {
  const definition = frame.get(symbol);
  // A symbol without a definition, or one whose definition failed for another reason, is no
  // conflict.
  const isConflict = definition instanceof ErrorNode && messageOf(definition).key === conflictKey;
  return isConflict ? definition : undefined;
}

function judgeFunction(node: FunctionDefinition, policy: GraphingPolicy, frame: SymbolFrame): Base {
  const { _symbol, _argSymbols } = node;
  // A subscript does not free a built-in function name: sin_2 has the root sin and is refused,
  // while f_1 has the root f.
  const [root] = _symbol.split('_');
  if (builtinfunctions.has(root)) return errors.cannotRedefine(_symbol, root);
  const tree = conflictingDefinition(frame, _symbol) ?? node.tryGetConcreteTree(policy, frame);
  if (tree instanceof ErrorNode) return tree;
  const symbols = tree.getDependencies();
  const missing = symbols.filter((symbol) => !_argSymbols.includes(symbol));
  if (policy.unplottablePolarFunction(_symbol, symbols)) return errors.unplottablePolarFunction();
  // For f(x) = a x + b the missing symbols are a and b. If the policy forbids assigning even one
  // of them, sliders cannot mend the definition, and the message proposes all of them as
  // arguments. Otherwise they are offered as sliders further down.
  if (missing.some((symbol) => policy.assignmentForbidden(symbol))) {
    return errors.addArgumentsToDefinition(missing, _symbol, _argSymbols).setDependencies(symbols);
  }
  if (missing.length === 0) return tree;
  return errors.tooManyVariables(node.getSliderVariables(policy, tree)).setDependencies(symbols);
}
