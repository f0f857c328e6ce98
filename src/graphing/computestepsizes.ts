/**
 * How far apart the lines and the numbers of the graph paper stand, in graph units. Numbers go with
 * major lines; minor lines divide the space between them.
 */
import { axisValue, value as numberLabel } from '#core/lib/label';
import type { Projection } from './projection';
import { StepNumber } from './stepnumber';

/** The steps are the major mantissas times whole powers of the base. */
export interface StepTable {
  base: number;
  major: readonly number[];
  /** For each mantissa, the number of minor steps in a major one. */
  minor: readonly number[];
}

export interface Step {
  major: number;
  minor: number;
}

export interface CartesianSteps {
  majorStepX: number;
  minorStepX: number;
  majorStepY: number;
  minorStepY: number;
}

export interface PolarSteps {
  majorStepR: number;
  minorStepR: number;
}

const { PI } = Math;
export const RATIONAL_STEPS: StepTable = { base: 10, major: [1, 2, 5], minor: [5, 4, 5] };
export const PI_STEPS: StepTable = { base: 10, major: [PI, 2 * PI, 5 * PI], minor: [4, 4, 5] };
export const PI_FRAC_STEPS: StepTable = { base: 2, major: [PI / 3], minor: [3] };

/** More steps than this in view are none at all. */
const MAX_STEPS = 10_000;

/** The smallest step of the table that is not below the target. */
export function bestStep(target: number, { base, major, minor }: StepTable): Step {
  const candidates = major.map((mantissa, index) => {
    const exponent = Math.ceil(Math.log(target / mantissa) / Math.log(base));
    // A target may be just past a step by rounding: the grid must not change while it is panned.
    const smaller = mantissa * base ** (exponent - 1);
    const step = smaller >= target * (1 - 1e-9) ? smaller : mantissa * base ** exponent;
    return { major: step, minor: step / minor[index] };
  });
  return candidates.reduce((best, step) => (step.major < best.major ? step : best));
}

export function countStepsInRange(min: number, max: number, step: number): number {
  return 1 + (max - min) / step;
}

/** The whole numbers k for which k steps lie in the range, but for rounding; none where they would be too many. */
function getStepCounts(min: number, max: number, step: number): number[] {
  const first = Math.ceil(min / step - 1e-9);
  const last = Math.floor(max / step + 1e-9);
  if (!(last >= first && last - first <= MAX_STEPS)) return [];
  return Array.from({ length: last - first + 1 }, (_, index) => first + index);
}

/** The multiples of the step in the range. */
export function getStepValues(min: number, max: number, step: number): number[] {
  return getStepCounts(min, max, step).map((count) => count * step);
}

/** What the aimed distance between numbers comes to on each axis. */
export function estimateMajors({ settings, screen, viewport }: Projection) {
  const { pixelsPerLabel } = settings;
  return {
    majorStepX: (pixelsPerLabel / screen.width) * viewport.width,
    majorStepY: (pixelsPerLabel / screen.height) * viewport.height,
  };
}

/** What the steps of one axis depend on. */
interface Axis {
  min: number;
  max: number;
  /** In pixels. */
  length: number;
  target: number;
  /** Of the user; 0 leaves the choice to the paper. */
  step: number;
  subdivisions: number;
  hasNumbers: boolean;
  /** What a number takes up of the axis, in pixels. */
  getExtent: (number: StepNumber) => number;
}

export function cartesian(projection: Projection): CartesianSteps {
  const x = describeAxis(projection, 'x');
  const y = describeAxis(projection, 'y');
  const { labelSize } = projection.settings;
  let stepX = chooseStep(x, labelSize);
  let stepY = chooseStep(y, labelSize);
  if (x.step === y.step) {
    // Axes of nearly the same scale share the coarser steps, so that the grid has squares.
    const stretch = x.length / (x.max - x.min) / (y.length / (y.max - y.min));
    if (stretch >= 1 && stretch <= 2) stepX = stepY;
    else if (stretch >= 0.5 && stretch < 1) stepY = stepX;
  }
  return {
    majorStepX: stepX.major,
    minorStepX: x.subdivisions > 0 ? stepX.major / x.subdivisions : stepX.minor,
    majorStepY: stepY.major,
    minorStepY: y.subdivisions > 0 ? stepY.major / y.subdivisions : stepY.minor,
  };
}

function describeAxis(projection: Projection, name: 'x' | 'y'): Axis {
  const { settings, screen, viewport } = projection;
  const { majorStepX, majorStepY } = estimateMajors(projection);
  const isX = name === 'x';
  return {
    min: viewport[`${name}min`],
    max: viewport[`${name}max`],
    length: isX ? screen.width : screen.height,
    target: isX ? majorStepX : majorStepY,
    step: Math.abs(settings[`${name}AxisStep`]),
    subdivisions: settings[`${name}AxisMinorSubdivisions`],
    hasNumbers: settings[`${name}AxisNumbers`],
    getExtent: (number) => (isX ? number.getWidth() : number.getHeight()),
  };
}

export function polar(projection: Projection): PolarSteps {
  const { majorStepX, majorStepY } = estimateMajors(projection);
  const { major, minor } = bestStep(Math.max(majorStepX, majorStepY), RATIONAL_STEPS);
  return { majorStepR: major, minorStepR: minor };
}

function chooseStep(axis: Axis, labelSize: number): Step {
  const { step, target } = axis;
  if (step !== 0 && step !== PI && fits(axis, labelSize)) {
    return { major: step, minor: step === 3 || step === 5 ? 1 : step / 4 };
  }
  if (numberLabel(step, axis.max - axis.min).string.includes('π')) {
    return bestStep(target, target >= 1 ? PI_STEPS : PI_FRAC_STEPS);
  }
  if (step === 0) return bestStep(target, RATIONAL_STEPS);
  return bestStep(target, { base: 10, major: [step, 2 * step, 5 * step], minor: [4, 4, 5] });
}

/** Whether the user's own step is neither too coarse for the axis nor crowds it. */
function fits(axis: Axis, labelSize: number): boolean {
  const { min, max, length, step, subdivisions, hasNumbers, getExtent } = axis;
  const count = countStepsInRange(min, max, step);
  if (!(count >= 3 && count < 100)) return false;
  if (!hasNumbers) return count * (subdivisions === 1 ? 8 : 20) <= length;
  const extents = getStepCounts(min, max, step).map((k) =>
    getExtent(new StepNumber(axisValue(k / (1 / step), max - min, step), labelSize)),
  );
  return count * (Math.max(0, ...extents) + 10) <= length;
}
