/** Arithmetic sequences without rounding errors: 0.1, 0.2, … as tenths. */

import { lcm } from './builtin/elementary';
import { approx } from './distance';
import { toFraction } from './tofraction';

/** The k-th term, counted from 0, is (nstart + k · nstep) / lcm. */
export interface RationalSequence {
  nstart: number;
  nstep: number;
  lcm: number;
}

/** The sequence with the given first two terms, if both are fractions with small denominators. */
export function rationalArithmeticSequence(
  first: number,
  second: number,
): RationalSequence | undefined {
  const a = toFraction(first);
  const b = toFraction(second);
  if (!approx(a.n / a.d, first) || !approx(b.n / b.d, second)) return undefined;
  const denominator = lcm(a.d, b.d);
  const nstart = a.n * (denominator / a.d);
  return { nstart, nstep: b.n * (denominator / b.d) - nstart, lcm: denominator };
}
