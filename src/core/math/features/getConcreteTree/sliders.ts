/**
 * Resolution of sliders: the value, kept within the limits. The tree carries what became of the
 * limits, since a bad one never fails the slider.
 */
import { type Base, Constant, List, Slider } from '#parsenodes';
import * as errors from '../../errormsg';
import { fromDecimalString } from '../../maybe-rational';
import { ErrorNode } from '../../parsenode/base';
import type { Policy } from '../../policy';
import { computeSoftMax, constrainSliderValueLikeEvaluator } from '../../sliders';
import type { SymbolFrame } from '../../symbolframe';
import { ValueType } from '../../types';

type Limit = 'min' | 'max' | 'step';

export interface SliderInfo {
  exportedSymbol: string;
  /** The limits that failed or depend on something; a cycle is one that depends on the slider. */
  errors: Partial<Record<Limit | 'cycle', boolean>>;
  /** The finite limits. A step of 0 is left out, and one below 0 counts without its sign. */
  values: Partial<Record<Limit, number>>;
  /** An absent limit is valid. */
  valids: Partial<Record<Limit, boolean>>;
  /** The other symbols that the limits depend on, as often as they do. */
  missingVars: string[];
  errMsg?: ErrorNode;
}

declare module '#core/math/parsenode/base' {
  interface Base {
    /** On the concrete trees of sliders. */
    sliderInfo?: SliderInfo;
  }
}

export function install(): void {
  Slider.prototype._getConcreteTree = function (policy, frame) {
    const info: SliderInfo = {
      exportedSymbol: this._symbol,
      errors: {},
      values: {},
      valids: {},
      missingVars: [],
    };
    const value = this._expression.getConcreteTree(policy, frame);
    collectSliderLimit(info, 'min', resolveLimit(this.limits.sliderMin, policy, frame));
    collectSliderLimit(info, 'max', resolveLimit(this.limits.sliderMax, policy, frame));
    collectSliderLimit(info, 'step', resolveLimit(this.limits.sliderStep, policy, frame));
    if (info.values.step) info.values.step = Math.abs(info.values.step);
    else delete info.values.step;
    info.errMsg = judgeLimits(info);

    let tree: Base = value;
    if (info.errors.cycle) tree = errors.sliderLimitReferencesExport(this._symbol);
    else if (value instanceof Constant) tree = constrain(this, value, info, policy, frame);
    tree.sliderInfo = info;
    return tree;
  };
}

function resolveLimit(
  limit: Base | undefined,
  policy: Policy,
  frame: SymbolFrame,
): Base | undefined {
  const tree = limit?.tryGetConcreteTree(policy, frame);
  const isSingle =
    tree instanceof List && tree.valueType === ValueType.ListOfNumber && tree.length === 1;
  return isSingle ? tree.args[0] : tree;
}

function collectSliderLimit(info: SliderInfo, key: Limit, limit: Base | undefined): void {
  if (!limit) {
    info.valids[key] = true;
    return;
  }
  info.valids[key] = false;
  const symbols = limit.getDependencies();
  if (limit instanceof ErrorNode || symbols.length > 0) info.errors[key] = true;
  if (limit instanceof ErrorNode) return;
  for (const symbol of symbols) {
    if (symbol === info.exportedSymbol) info.errors.cycle = true;
    else info.missingVars.push(symbol);
  }
  if (symbols.length > 0) return;
  const value = numberOf(limit);
  if (!Number.isFinite(value)) return;
  info.valids[key] = true;
  info.values[key] = value;
}

/** What to tell the user. A minimum above the maximum makes both invalid, whatever else is wrong. */
function judgeLimits({ errors: { cycle }, valids, values }: SliderInfo): ErrorNode | undefined {
  if (cycle) return undefined;
  let message: ErrorNode | undefined;
  if (!valids.min) message = errors.sliderMinInvalid();
  else if (!valids.max) message = errors.sliderMaxInvalid();
  else if (!valids.step) message = errors.sliderStepInvalid();
  if (values.min !== undefined && values.max !== undefined && values.min > values.max) {
    valids.min = false;
    valids.max = false;
    message ??= errors.sliderMaxLessThanMin();
  }
  return message;
}

function constrain(
  { limits }: Slider,
  value: Constant,
  { values }: SliderInfo,
  policy: Policy,
  frame: SymbolFrame,
): Constant {
  const target = numberOf(value);
  const { min: hardMin, step } = values;
  let hardMax = values.max;
  // A slider that plays once starts at its end, so that a loaded graph shows the finished picture.
  const initialEvaluation = frame.get('initialEvaluation');
  const isFirst = initialEvaluation instanceof Constant && numberOf(initialEvaluation) !== 0;
  const forceSliderToMax = isFirst && limits.sliderIsPlayingOnce === true;
  if (forceSliderToMax && hardMax === undefined && limits.sliderSoftMax) {
    const softMax = resolveLimit(limits.sliderSoftMax, policy, frame);
    const storedMax = softMax ? numberOf(softMax) : Number.NaN;
    hardMax = computeSoftMax({ storedMax, sliderValue: target, step, hardMin });
  }
  const constrained = constrainSliderValueLikeEvaluator({
    target,
    hardMin,
    hardMax,
    step,
    forceSliderToMax,
  });
  // Exact where the number is a plain decimal.
  const exact = fromDecimalString(String(constrained));
  return new Constant(Number.isNaN(exact) ? constrained : exact);
}

/** NaN for anything but a number or a truth value: an empty list must not count as 0. */
function numberOf(node: Base): number {
  const value = node.asValue();
  return typeof value === 'object' ? Number.NaN : Number(value);
}
