/** Playing sliders: each frame moves the value on. */
import { clamp } from '#core/lib/clamp';
import { SliderLoopMode } from '#core/types/slider-loop-modes';
import { shortestDecimalBetween } from '#lib/rounding';
import type { ExpressionModel } from './record';
import {
  constrainSliderValue,
  getSliderMax,
  getSliderMin,
  getSliderStep,
  getSliderValue,
  setPlayDirection,
  writeSliderValue,
} from './slider';

/** In milliseconds. A computer that slept longer does not make the value leap. */
const LONGEST_PAUSE = 500;

/** Advances a playing slider to the time of the frame, in milliseconds. */
export function tickSliderStep(model: ExpressionModel, now: number) {
  if (!model.sliderExists) return;
  const elapsed = Math.min(now - (model.sliderLastTickTime ?? now), LONGEST_PAUSE);
  model.sliderLastTickTime = now;
  if (!(elapsed > 0)) return;
  if (!Number.isFinite(model.sliderAnimationTargetValue)) {
    model.sliderAnimationTargetValue = getSliderValue(model);
  }
  if (model.slider.loopMode === SliderLoopMode.PLAY_INDEFINITELY) {
    countOn(model, elapsed);
  } else {
    sweep(model, elapsed);
  }
}

/** Grows without end, by four units or steps a period. */
function countOn(model: ExpressionModel, elapsed: number) {
  setPlayDirection(model, 1);
  const step = getSliderStep(model);
  const growth = (elapsed / (model.slider.animationPeriod / 4)) * (step ?? 1);
  const value = model.sliderAnimationTargetValue! + growth;
  model.sliderAnimationTargetValue = value;
  const short = step === undefined ? shorten(value, growth) : value;
  writeSliderValue(model, constrainSliderValue(model, short, { ignoreSoftLimits: true }));
}

/** Runs between the limits, once a period. */
function sweep(model: ExpressionModel, elapsed: number) {
  const [min, max, step] = [getSliderMin(model), getSliderMax(model), getSliderStep(model)];
  // Half a step beyond the ends gives the values there as long a stay as all others.
  const half = (step ?? 0) / 2;
  const period = model.slider.animationPeriod;
  const speed = (max - min) / period;
  let value = model.sliderAnimationTargetValue!;
  switch (model.slider.loopMode) {
    case SliderLoopMode.LOOP_FORWARD:
      setPlayDirection(model, 1);
      if (value >= max + half) value = min - half;
      break;
    case SliderLoopMode.PLAY_ONCE:
      setPlayDirection(model, 1);
      break;
    default:
      if (value >= max) setPlayDirection(model, -1);
      else if (value <= min) setPlayDirection(model, 1);
  }
  // After a pause the value must not leap.
  value += speed * Math.min(elapsed, period / 10) * model.slider.playDirection;
  value = clamp(value, min - half, max + half);
  model.sliderAnimationTargetValue = value;
  // The ends are exact, such as 2π.
  const isExact = step !== undefined || value === min || value === max;
  const next = isExact ? value : shorten(value, (speed * 1000) / 60);
  writeSliderValue(model, constrainSliderValue(model, next));
}

/** The shortest decimal within a tenth of a frame's movement. */
function shorten(value: number, movement: number): number {
  return shortestDecimalBetween(value - movement / 10, value + movement / 10);
}
