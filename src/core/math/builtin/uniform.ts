/** The uniform distribution. */

export function uniformpdf(x: number, low: number, high: number): number {
  // The negated comparison also turns away NaN bounds, besides equal or reversed ones.
  if (!(low < high) || Number.isNaN(x)) return Number.NaN;
  return x < low || x > high ? 0 : 1 / (high - low);
}

export function uniformcdf(lower: number, upper: number, low: number, high: number): number {
  // Swapped limits give a negative result; from 2 to 4 on the range 0 to 10 it is 0.4 - 0.2 = 0.2.
  return cumulative(upper, low, high) - cumulative(lower, low, high);
}

function cumulative(x: number, low: number, high: number): number {
  if (!(low < high)) return Number.NaN;
  if (x < low) return 0;
  return x > high ? 1 : (x - low) / (high - low);
}

export function invUniform(q: number, low: number, high: number): number {
  if (!(q >= 0 && q <= 1) || !(low < high)) return Number.NaN;
  if (q === 0) return low;
  // Returns high itself, which low + (high - low) can miss by rounding.
  return q === 1 ? high : low + q * (high - low);
}
