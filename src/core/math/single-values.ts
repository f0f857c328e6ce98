/** Keeps single values that lie beside a curve, as {x = 1: 5, x} has one, out of its line. */
import type { Callable, Sample } from './poi';

/** Of a step between samples: so near to a place lies what is right beside it. */
export const tinyShare = 1e-10;

/**
 * Right at a jump a function can have a value of its own, as sign(x) has at 0, and at the ends of the range, as
 * floor(cos(x)) has. It belongs to neither side: the answer is the sample itself, or one beside it, from where the
 * function goes on. A negative step leads to the left.
 */
export function leaveSingleValue(
  sample: Sample,
  step: number,
  fn: Callable,
  tolerance: number,
): Sample {
  const [t, value] = sample;
  // Not so near that rounding has an influence.
  const distance = Math.sign(step) * Math.max(Math.abs(step), Math.abs(t) * 1e-14);
  const beside = fn(t + distance);
  const leap = Math.abs(beside - value);
  if (!(leap > tolerance)) return sample;
  // Beside a pole all values differ.
  const goesOn = Math.abs(fn(t + 2 * distance) - beside) <= Math.min(leap * 1e-4, tolerance);
  return goesOn ? [t + distance, beside] : sample;
}

/** The sample, or one beside it where its value lies alone on both sides. */
export function leaveSinglePoint(
  sample: Sample,
  distance: number,
  fn: Callable,
  tolerance: number,
): Sample {
  if (leaveSingleValue(sample, -distance, fn, tolerance) === sample) return sample;
  return leaveSingleValue(sample, distance, fn, tolerance);
}
