/**
 * Numbers that stay exact while they can: a fraction of integers up to 2^53 - 1, else a double.
 *
 * 0.1 + 0.2 is 3/10 here. Fractions are immutable and in lowest terms; a numerator may be -0. As
 * soon as a double takes part or a number grows too large, the result is a double.
 */

import { gcd, mod as realMod, pow as realPow } from './builtin/elementary';

export interface Rational {
  /** Numerator; carries the sign. */
  readonly n: number;
  /** Denominator, at least 1. */
  readonly d: number;
}

export type MaybeRational = Rational | number;

export function isRational(value: unknown): value is Rational {
  if (typeof value !== 'object' || value === null) return false;
  const { n, d } = value as Partial<Rational>;
  return typeof n === 'number' && typeof d === 'number';
}

export function asFloat(value: MaybeRational): number {
  return typeof value === 'number' ? value : value.n / value.d;
}

/** The fraction in lowest terms, or the quotient if the two are not integers within the limit. */
export function maybeRational(n: number, d: number): MaybeRational {
  if (!Number.isSafeInteger(n) || !Number.isSafeInteger(d) || d === 0) return n / d;
  const divisor = d < 0 ? -gcd(n, d) : gcd(n, d);
  return { n: n / divisor, d: d / divisor };
}

/** The exact value of a plain decimal text such as "-0.25"; NaN for any other text. */
export function fromDecimalString(text: string): MaybeRational {
  // Most numbers are whole.
  const integer = Number(text);
  if (Number.isSafeInteger(integer) && String(integer) === text) return { n: integer, d: 1 };
  const [, sign, whole, fraction = ''] = /^(-?)(\d*)(?:\.(\d*))?$/.exec(text) ?? [];
  if (!whole && !fraction) return Number.NaN;
  const digits = fraction.replace(/0+$/, '');
  const d = 10 ** digits.length;
  const n = Number(whole) * d + Number(digits);
  if (!Number.isSafeInteger(n) || !Number.isSafeInteger(d)) return Number(text);
  return maybeRational(sign ? -n : n, d);
}

export function neg(x: MaybeRational): MaybeRational {
  return typeof x === 'number' ? -x : { n: -x.n, d: x.d };
}

export function abs(x: MaybeRational): MaybeRational {
  return typeof x === 'number' ? Math.abs(x) : { n: Math.abs(x.n), d: x.d };
}

export function reciprocal(x: MaybeRational): MaybeRational {
  if (typeof x === 'number') return 1 / x;
  if (x.n === 0) return x.d / x.n;
  return { n: x.n < 0 ? -x.d : x.d, d: Math.abs(x.n) };
}

export function add(a: MaybeRational, b: MaybeRational): MaybeRational {
  if (typeof a === 'number' || typeof b === 'number') return asFloat(a) + asFloat(b);
  const divisor = gcd(a.d, b.d);
  return maybeRational(a.n * (b.d / divisor) + b.n * (a.d / divisor), (a.d / divisor) * b.d);
}

export function sub(a: MaybeRational, b: MaybeRational): MaybeRational {
  return add(a, neg(b));
}

export function mul(a: MaybeRational, b: MaybeRational): MaybeRational {
  if (typeof a === 'number' || typeof b === 'number') return asFloat(a) * asFloat(b);
  // Cancelled first, the products stay within the limit for longer.
  const first = gcd(a.n, b.d);
  const second = gcd(b.n, a.d);
  return maybeRational((a.n / first) * (b.n / second), (a.d / second) * (b.d / first));
}

export function div(a: MaybeRational, b: MaybeRational): MaybeRational {
  if (typeof a === 'number' || typeof b === 'number') return asFloat(a) / asFloat(b);
  return mul(a, reciprocal(b));
}

/** The real power, exact where it is a fraction. */
export function pow(base: MaybeRational, exponent: MaybeRational): MaybeRational {
  const exact = isRational(base) && isRational(exponent) && exactPow(base, exponent);
  return isRational(exact) ? exact : realPow(asFloat(base), asFloat(exponent));
}

function exactPow(base: Rational, exponent: Rational): MaybeRational {
  const b = exponent.n < 0 ? reciprocal(base) : base;
  if (!isRational(b)) return b;
  const power = Math.abs(exponent.n);
  if (exponent.d === 1) return maybeRational(b.n ** power, b.d ** power);
  const n = exactRoot(b.n, exponent.d);
  const d = exactRoot(b.d, exponent.d);
  return maybeRational(n ** power, d ** power);
}

/** The integer whose power is x, or NaN. */
function exactRoot(x: number, degree: number): number {
  if (x < 0 && degree % 2 === 0) return Number.NaN;
  const root = Math.sign(x) * Math.round(Math.abs(x) ** (1 / degree));
  return root ** degree === x ? root : Number.NaN;
}

export function sqrt(x: MaybeRational): MaybeRational {
  if (typeof x === 'number') return Math.sqrt(x);
  const n = Math.round(Math.sqrt(x.n));
  const d = Math.round(Math.sqrt(x.d));
  return n * n === x.n && d * d === x.d ? maybeRational(n, d) : Math.sqrt(asFloat(x));
}

export function nthroot(x: MaybeRational, index: MaybeRational): MaybeRational {
  return pow(x, reciprocal(index));
}

/** The remainder with the sign of the divisor. */
export function mod(a: MaybeRational, b: MaybeRational): MaybeRational {
  if (typeof a === 'number' || typeof b === 'number') return realMod(asFloat(a), asFloat(b));
  return sub(a, mul(b, { n: Math.floor(asFloat(div(a, b))), d: 1 }));
}

export function total(list: readonly MaybeRational[]): MaybeRational {
  return list.reduce(add, { n: 0, d: 1 });
}
