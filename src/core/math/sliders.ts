/**
 * The rules that keep the value of a slider within its limits and on the grid of its step. The
 * engine and the page share them, so that the value shown during a drag is the one the engine
 * computes.
 *
 * An absent limit binds nothing, and a step that is absent, 0 or NaN means none.
 */
export interface SliderConstraints {
  target: number;
  hardMin?: number;
  hardMax?: number;
  step?: number;
  /** Takes the maximum, if there is one, in place of the target. */
  forceSliderToMax?: boolean;
}

/** Six decimals, where that changes the number by less than the tolerance. */
export function roundToReasonableDecimal(x: number, tolerance: number): number {
  const rounded = Math.round(x * 1e6) / 1e6;
  return Math.abs(rounded - x) < tolerance ? rounded : x;
}

export function constrainSliderValueLikeEvaluator(constraints: SliderConstraints): number {
  const { hardMin, hardMax, step, forceSliderToMax } = constraints;
  let tolerance = 1e-10;
  if (hardMin !== undefined && hardMax !== undefined) {
    tolerance = Math.min(tolerance, Math.abs(hardMax - hardMin) / 1000);
  }
  if (step) tolerance = Math.min(tolerance, step / 10);

  // No number is beyond a limit that is NaN.
  const min = roundToReasonableDecimal(hardMin ?? Number.NaN, tolerance);
  const max = roundToReasonableDecimal(hardMax ?? Number.NaN, tolerance);
  let target = forceSliderToMax && hardMax !== undefined ? max : constraints.target;
  if (max < min || target <= min) return min;
  if (target >= max) return max;

  if (step) {
    const anchor = hardMin === undefined ? 0 : min;
    const onGrid = step * Math.round((target - anchor) / step) + anchor;
    target = roundToReasonableDecimal(onGrid, tolerance);
  }
  // Rounding must not keep the value away from an end such as √2.
  const isAt = (end: number) => Math.abs(target - end) < tolerance;
  if (target <= min || isAt(min)) return min;
  if (target >= max || isAt(max)) return max;
  return target;
}

/** Which of the limits the value respects. A limit that it breaks does not count for the step. */
export function determineWhichLimitsAreCompatibleWithValue({
  target,
  hardMin,
  hardMax,
  step,
}: SliderConstraints): { min: boolean; max: boolean; step: boolean } {
  const min = !(hardMin !== undefined && target < hardMin);
  const max = !(hardMax !== undefined && target > hardMax);
  const onGrid = constrainSliderValueLikeEvaluator({
    target,
    hardMin: min ? hardMin : undefined,
    hardMax: max ? hardMax : undefined,
    step,
  });
  return { min, max, step: !step || onGrid === target };
}

/** The end of the track when no maximum is typed: 10, or what it takes to hold the value. */
export function computeSoftMax({
  storedMax,
  sliderValue,
  hardMin,
  step,
}: {
  storedMax?: number;
  sliderValue?: number;
  hardMin?: number;
  step?: number;
}): number {
  let max = 10;
  for (const value of [storedMax, sliderValue, hardMin]) {
    if (value !== undefined && value > max) max = value;
  }
  if (!step) return max;
  const onGrid = constrainSliderValueLikeEvaluator({ target: max, hardMin, step });
  return max <= onGrid ? onGrid : onGrid + step;
}
