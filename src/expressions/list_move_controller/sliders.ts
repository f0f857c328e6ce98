/** Moves the sliders that a dragged point follows. Each function tells whether the slider changed. */
import type { MoveStrategyEntry } from '#core/math/evaluation-state-record';
import { rehydrateCompiledFunction } from '#core/math/functions';
import { findLocalClosestPointOnParametric } from '#core/math/poi';
import type { Point, Projection } from '#graphing/projection';
import * as Expression from '#graphing-calc/models/expression';
import { shortestDecimalBetween } from '#lib/rounding';
import type GraphingController from '#main/controller';
import type { SliderStep } from '#main/controller/actions';
import type { Range } from './pixel-window';

type EntryOf<Type> = Extract<MoveStrategyEntry, { type: Type }>;
type LinearEntry = EntryOf<'updateSlider'>;
type CurveEntry = EntryOf<'updateSliderNonlinear'>;

export function changeSlider(
  controller: GraphingController,
  id: string,
  change: (slider: Expression.ExpressionModel) => void,
): boolean {
  const slider = controller.getItemModel(id);
  if (slider?.type !== 'expression') return false;
  const { latex } = slider;
  change(slider);
  return slider.latex !== latex;
}

/** Gives the slider the value for which the coordinate lies in the range. */
export function moveSliderLinearly(
  controller: GraphingController,
  { id, coefficients: [offset, scale] }: LinearEntry,
  [from, to]: Range,
): boolean {
  const value = shortestDecimalBetween(scale * from + offset, scale * to + offset);
  return changeSlider(controller, id, (slider) =>
    Expression.adjustSliderByMovablePoint(slider, value),
  );
}

/** Gives the slider the value for which the point is nearest to the pointer. */
export function moveSliderAlongCurve(
  controller: GraphingController,
  { id, compiled, initialValue, min, max }: CurveEntry,
  screenPt: Point,
  projection: Projection,
): boolean {
  // It came from the engine's thread without its callable.
  if (!compiled.fn) rehydrateCompiledFunction(compiled);
  const { fn } = compiled;
  const toPixels = (value: number): [number, number] => {
    const [x, y] = fn!(value);
    return [projection.mapx(x), projection.mapy(y)];
  };
  const { x, y } = projection.closestPointOnScreen(screenPt);
  const found = findLocalClosestPointOnParametric(toPixels, [x, y], initialValue, min, max, 1);
  if (!found) return false;
  const value = Math.min(
    Math.max(shortestDecimalBetween(...found), min ?? -Infinity),
    max ?? Infinity,
  );
  return changeSlider(controller, id, (slider) =>
    Expression.adjustSliderByMovablePoint(slider, value),
  );
}

const opposites = { up: 'down', down: 'up', bigup: 'bigdown', bigdown: 'bigup' } as const;

/**
 * Moves the slider by a step of its own. With one, the point may leave the track, as it may by
 * dragging; else the track gives the step and ends it.
 */
export function stepSlider(
  controller: GraphingController,
  entry: LinearEntry | CurveEntry,
  direction: SliderStep,
): boolean {
  // The coordinate grows while the slider falls.
  const isOpposed = entry.type === 'updateSlider' && entry.coefficients[1] < 0;
  const adjustment = isOpposed ? opposites[direction] : direction;
  return changeSlider(controller, entry.id, (slider) => {
    const { step, hardMin, hardMax } = slider.slider;
    const isLimited = adjustment.endsWith('up') ? hardMax : hardMin;
    const ignoreSoftLimits = step !== '' && !isLimited;
    Expression.adjustSliderByKeyboard(slider, adjustment, { ignoreSoftLimits });
  });
}
