/** Draws an integrand onto another stretch, where it is finite and even. */

import type { Callable } from '../poi';
import type { Stretch } from './estimate';

/** The integrand from a point to infinity, drawn onto 0 to 1: infinity lies at 0. */
export function toInfinity(f: Callable, start: number, direction: 1 | -1): Callable {
  // At the other end, 1, stands the start.
  return (d) => f(start + (direction * (1 - d)) / d) / d ** 2;
}

/**
 * The stretch between an end and another point. Where f grows toward the end like a power p of the
 * distance d, above -1, another variable takes the place of d, whose power 1 / (1 + p) it is: in it
 * the integrand is finite. Next to the end, where distances cannot be told apart, the power law with
 * its first correction, C dᵖ (1 + c d), stands in for f.
 */
export function straightened(f: Callable, end: number, other: number): Stretch {
  const plain = { f, from: Math.min(end, other), to: Math.max(end, other) };
  const length = Math.abs(other - end);
  const law = findPowerLaw(f, end, other);
  if (!law) return plain;
  const { nearest, power, correction, factor } = law;
  const exponent = 1 / (1 + power);
  const direction = Math.sign(other - end);
  return {
    f: (w) => {
      const distance = w ** exponent;
      if (distance < nearest) return exponent * factor * (1 + correction * distance);
      const x = end + direction * distance;
      const rounded = Math.abs(x - end);
      return f(x) * (distance / rounded) ** power * exponent * w ** (exponent - 1);
    },
    from: 0,
    to: length ** (1 + power),
  };
}

interface PowerLaw {
  /** From where on f itself is used. */
  nearest: number;
  power: number;
  correction: number;
  factor: number;
}

/** How f grows toward the end; undefined if it does not, or if its integral is infinite. */
function findPowerLaw(f: Callable, end: number, other: number): PowerLaw | undefined {
  const length = Math.abs(other - end);
  const nearest = 2 ** Math.ceil(Math.log2(Math.max(length * 2 ** -60, Math.abs(end) * 2 ** -26)));
  if (!(nearest < length / 16)) return undefined;
  const [d1, d2, d4] = [1, 2, 4].map((factor) => distanceOf(factor * nearest));
  function distanceOf(distance: number): number {
    return Math.abs(end + Math.sign(other - end) * distance - end);
  }
  const [f1, f2, f4] = [d1, d2, d4].map((d) => f(end + Math.sign(other - end) * d));
  const near = Math.log(f1 / f2) / Math.log(d1 / d2);
  const far = Math.log(f2 / f4) / Math.log(d2 / d4);
  const power = 2 * near - far;
  if (!(power < -0.1 && power > -0.995 && Math.abs(far - near) < 1e-4)) return undefined;
  const correction = ((far - near) * Math.LN2) / d1;
  return { nearest, power, correction, factor: f1 / (d1 ** power * (1 + correction * d1)) };
}
