/** A polynomial through the values of a function at 17 places of an interval, as a Chebyshev series. */

const DEGREE = 16;

/** The places on -1 to 1, from right to left. */
const places = Float64Array.from({ length: DEGREE + 1 }, (_, j) =>
  Math.cos((Math.PI * j) / DEGREE),
);

/** Row k turns the values into the k-th coefficient. */
const rows = Array.from({ length: DEGREE + 1 }, (_, k) =>
  Float64Array.from({ length: DEGREE + 1 }, (_, j) => {
    const weight = (j % DEGREE === 0 ? 1 : 2) * (k % DEGREE === 0 ? 1 : 2);
    return (weight * Math.cos((Math.PI * ((j * k) % (2 * DEGREE))) / DEGREE)) / (2 * DEGREE);
  }),
);

export class Polynomial {
  private constructor(
    private readonly _from: number,
    private readonly _to: number,
    private readonly _coefficients: Float64Array,
  ) {}

  /** The values belong to `placesBetween` the same numbers. */
  static through(values: Float64Array, from: number, to: number): Polynomial {
    const coefficients = new Float64Array(DEGREE + 1);
    for (let k = 0; k <= DEGREE; k++) {
      const row = rows[k];
      for (let j = 0; j <= DEGREE; j++) coefficients[k] += row[j] * values[j];
    }
    return new Polynomial(from, to, coefficients);
  }

  /** The size of the last terms: about what further ones would add. */
  get remainder(): number {
    const coefficients = this._coefficients;
    let largest = 0;
    for (let k = coefficients.length - 3; k < coefficients.length; k++) {
      largest = Math.max(largest, Math.abs(coefficients[k]));
    }
    return largest;
  }

  at(x: number): number {
    const t = (x - this._from + (x - this._to)) / (this._to - this._from);
    const coefficients = this._coefficients;
    let next = 0;
    let afterNext = 0;
    for (let k = coefficients.length - 1; k > 0; k--) {
      const sum = coefficients[k] + 2 * t * next - afterNext;
      afterNext = next;
      next = sum;
    }
    return coefficients[0] + t * next - afterNext;
  }

  /** The integral from the start of the interval. */
  integrate(): Polynomial {
    const c = (k: number) => this._coefficients[k] ?? 0;
    const integral = new Float64Array(DEGREE + 2);
    const half = (this._to - this._from) / 2;
    for (let k = 1; k <= DEGREE + 1; k++) {
      integral[k] = (half * ((k === 1 ? 2 : 1) * c(k - 1) - c(k + 1))) / (2 * k);
      // At the start the terms are 1 and -1 in turn.
      integral[0] -= k % 2 === 0 ? integral[k] : -integral[k];
    }
    return new Polynomial(this._from, this._to, integral);
  }
}

export function placesBetween(from: number, to: number): Float64Array {
  return places.map((place) => ((1 - place) * from + (1 + place) * to) / 2);
}
