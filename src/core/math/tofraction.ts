/** Fractions for numbers, by continued fractions. */

export interface Fraction {
  /** Numerator; carries the sign. */
  n: number;
  /** Denominator, at least 1. */
  d: number;
}

/** The last convergent of x whose denominator is within the limit; a non-finite x comes back over 1. */
export function toFraction(x: number, maxDenominator = 1e6): Fraction {
  if (!Number.isFinite(x)) return { n: x, d: 1 };
  let n = 1;
  let previousN = 0;
  let d = 0;
  let previousD = 1;
  for (let rest = x; ; ) {
    const whole = Math.floor(rest);
    const nextN = whole * n + previousN;
    const nextD = whole * d + previousD;
    if (nextD > maxDenominator) break;
    previousN = n;
    previousD = d;
    n = nextN;
    d = nextD;
    if (rest === whole) break;
    rest = 1 / (rest - whole);
  }
  return { n, d };
}
