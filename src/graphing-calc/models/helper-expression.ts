/**
 * A statement that the host page registered to read its value. It is no item of the list and is
 * never drawn or saved; its value goes to the proxy that the host observes.
 */
import { deepEqual } from '#core/lib/deep-equal';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { defaultEvaluationState } from '#core/math/evaluationstate';
import type { ObservableModel } from '#observable_model';
import type { ModelController } from './model-controller';

export interface HelperValues {
  latex: string;
  /** NaN unless the value is a number. */
  numericValue?: number;
  listValue?: number[];
}
export type HelperProxy = ObservableModel<HelperValues> & HelperValues;

export interface HelperExpressionState {
  id: string;
  latex: string;
  proxy: HelperProxy;
}

/** The statement that the evaluation engine gets. */
export interface ParsableHelperExpression {
  type: 'statement';
  id: string;
  latex: string;
  shouldGraph: false;
}

export interface HelperExpressionModel extends HelperExpressionState {
  type: 'helper-expression';
  formula: EvaluationState;
  cachedParsableState: ParsableHelperExpression;
}

export function init(state: HelperExpressionState): HelperExpressionModel {
  const { id, latex, proxy } = state;
  return {
    type: 'helper-expression',
    id,
    latex,
    proxy,
    formula: defaultEvaluationState(),
    cachedParsableState: { type: 'statement', id, latex, shouldGraph: false },
  };
}

/** Tells the host about a value that changed, once the running dispatch is over. */
export function onFormulaUpdate(
  controller: ModelController,
  model: HelperExpressionModel,
  formula: EvaluationState,
) {
  model.formula = formula;
  const { proxy } = model;
  const { numericValue, listValue } = proxy;
  const value: unknown = formula.zero_values?.length === 1 ? formula.zero_values[0].val : undefined;
  proxy.numericValue = typeof value === 'number' ? value : Number.NaN;
  proxy.listValue = Array.isArray(value) ? [...value] : undefined;
  if (!deepEqual(proxy.numericValue, numericValue)) announce('numericValue');
  if (!deepEqual(proxy.listValue, listValue)) announce('listValue');

  function announce(name: 'numericValue' | 'listValue') {
    controller.runAfterDispatch(() => proxy.notifyPropertyChange(name));
  }
}
