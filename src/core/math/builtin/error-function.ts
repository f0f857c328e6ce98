/** The error function and the scaled complement that keeps its far tail. */

import { polynomial } from './approximation';

const INVERSE_ROOT_PI = 0.5641895835477563;
/**
 * Constant terms come first, as polynomial expects. The degree is one below the denominator's, so
 * the quotient falls off like 1/x.
 */
const numerator = [
  0.9999999999999999, 2.224574423459406, 2.444115549920689, 1.7057986861852539, 0.8257463703357973,
  0.28647031042892007, 0.07124513844341643, 0.012296749268608364, 0.001347817214557592,
  7.263959403471071e-5,
];
const denominator = [
  1, 3.352953590554884, 5.227518529742423, 5.003720878235473, 3.266590890998987, 1.5255421920765353,
  0.5185887413188858, 0.12747319185915415, 0.02185979575963238, 0.0023889438122503674,
  0.00012875032817508128,
];

/** 2/√π times 1, 1/3, 1/10, 1/42 and 1/216: the series of erf(x)/x in -x². */
const maclaurin = [
  1.1283791670955126, 0.37612638903183754, 0.11283791670955126, 0.026866170645131252,
  0.005223977625442188,
];

/** e^(x²) times the complement of erf x. */
export function erfcx(x: number): number {
  if (x < -6.1) return 2 * Math.exp(x * x);
  // The complement at x is 2 less the one at -x. Below -6.1 the subtracted part is too small to
  // change the double.
  if (x < 0) return 2 * Math.exp(x * x) - erfcx(-x);
  // The next term, 1/(2x²) of the result, is lost in rounding here, and an infinite x gives 0
  // instead of NaN.
  if (x > 5e7) return INVERSE_ROOT_PI / x;
  if (x > 50) {
    const y = x * x;
    return (INVERSE_ROOT_PI * (y * (4.5 + y) + 2)) / (x * (y * (5 + y) + 3.75));
  }
  return polynomial(numerator, x) / polynomial(denominator, x);
}

export function erf(x: number): number {
  const exponent = -x * x;
  if (exponent < -750) return x < 0 ? -1 : 1;
  if (x >= 0.065) return 1 - Math.exp(exponent) * erfcx(x);
  if (x <= -0.065) return Math.exp(exponent) * erfcx(-x) - 1;
  // Near 0 the forms above would subtract nearly equal numbers and lose digits; the series in -x²
  // avoids that.
  return x * polynomial(maclaurin, exponent);
}
