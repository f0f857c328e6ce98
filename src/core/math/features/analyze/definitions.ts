/** Analysis of the statements that define a function, a variable or a slider. */
import { Assignment, FunctionDefinition, Slider } from '#parsenodes';
import builtinframe from '../../builtinframe';
import * as errors from '../../errormsg';
import { builtinfunctions } from '../../frame-builder';
import { type Base, ErrorNode } from '../../parsenode/base';
import type { GraphingPolicy } from '../../policy';
import { StatementAnalysis } from '../../statementanalysis';
import type { SymbolFrame } from '../../symbolframe';
import { workerconfig } from '../../workerconfig';
import { densityOf, movablePoint } from './expressions';

export function install(): void {
  FunctionDefinition.prototype.analyze = function (policy, frame, analyses) {
    // Nothing redefines what the language brings: e(x) = 3 is an equation.
    if (builtinframe.has(this._symbol)) return this.asEquation().analyze(policy, frame, analyses);
    return new StatementAnalysis(policy, this, judgeFunction(this, policy, frame));
  };

  Assignment.prototype.analyze = function (policy, frame, analyses) {
    const { _symbol } = this;
    const settle = (tree: Base) => new StatementAnalysis(policy, this, tree);
    if (!policy.validLHS(_symbol)) return settle(errors.invalidLHS(_symbol));
    if (builtinframe.has(_symbol)) return this.asEquation().analyze(policy, frame, analyses);
    const conflict = conflictingDefinition(frame, _symbol);
    if (conflict) return settle(conflict);

    const resolved = this.tryGetConcreteTree(policy, frame);
    const tree = densityOf(this._expression, policy, frame, resolved);
    if (tree instanceof ErrorNode) return settle(tree);
    if (this.isEquation(tree)) return this.asEquation().analyze(policy, frame, analyses);
    const symbols = tree.getDependencies();
    if (symbols.length > 1) {
      const missing = this.getSliderVariables(policy, tree);
      if (missing.length === 0) return settle(tree);
      return settle(errors.tooManyVariables(missing).setDependencies(symbols).allowExport());
    }
    return settle(movablePoint(this, policy, frame, tree, analyses) ?? tree);
  };

  Slider.prototype.analyze = function (policy, frame) {
    const tree = this.tryGetConcreteTree(policy, frame);
    const info = tree.sliderInfo;
    const missing = [...new Set(info?.missingVars)];
    const conflict = conflictingDefinition(frame, this._symbol);
    const missingLimits =
      missing.length > 0 &&
      errors
        .tooManyVariables(policy.sliderVariables(missing))
        .setDependencies(missing)
        .allowExport();
    const analysis = new StatementAnalysis(policy, this, conflict ?? (missingLimits || tree));
    const state = analysis.evaluationState;
    if (workerconfig.sliders && info) {
      const { values, valids } = info;
      const isSlidable = Boolean(valids.min && valids.max && valids.step);
      Object.assign(state, {
        assignment: info.exportedSymbol,
        ...(values.min !== undefined && { slider_min_number: values.min }),
        ...(values.max !== undefined && { slider_max_number: values.max }),
        ...(values.step !== undefined && { slider_step_number: values.step }),
        slider_min_valid: valids.min,
        slider_max_valid: valids.max,
        slider_step_valid: valids.step,
        is_slider: true,
        raw_slider_latex: this.getInputString(),
        is_slidable: isSlidable,
        is_animatable: isSlidable && !state.is_graphable,
      });
      if (info.errMsg && !conflict) state.error = info.errMsg.getError();
    }
    // The slider itself shows the value.
    delete state.is_evaluable;
    delete state.zero_values;
    return analysis;
  };
}

const conflictMessage = errors.multiplyDefined('').getError();

/** The error that stands for the symbol where several statements define it. */
export function conflictingDefinition(frame: SymbolFrame, symbol: string): ErrorNode | undefined {
  const definition = frame.get(symbol);
  if (!(definition instanceof ErrorNode)) return undefined;
  const message = definition.getError();
  const isConflict =
    typeof message === 'object' &&
    typeof conflictMessage === 'object' &&
    message.key === conflictMessage.key;
  return isConflict ? definition : undefined;
}

function judgeFunction(node: FunctionDefinition, policy: GraphingPolicy, frame: SymbolFrame): Base {
  const { _symbol, _argSymbols } = node;
  const [root] = _symbol.split('_');
  if (builtinfunctions.has(root)) return errors.cannotRedefine(_symbol, root);
  const conflict = conflictingDefinition(frame, _symbol);
  if (conflict) return conflict;

  const tree = node.tryGetConcreteTree(policy, frame);
  if (tree instanceof ErrorNode) return tree;
  const symbols = tree.getDependencies();
  if (symbols.includes(_symbol)) return errors.selfReferentialFunction(_symbol);
  const missing = symbols.filter((symbol) => !_argSymbols.includes(symbol));
  if (policy.unplottablePolarFunction(_symbol, symbols)) return errors.unplottablePolarFunction();
  if (missing.some((symbol) => policy.assignmentForbidden(symbol))) {
    return errors.addArgumentsToDefinition(missing, _symbol, _argSymbols).setDependencies(symbols);
  }
  if (missing.length === 0) return tree;
  return errors.tooManyVariables(node.getSliderVariables(policy, tree)).setDependencies(symbols);
}
