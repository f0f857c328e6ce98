/**
 * The ends of sums and products, and how much work a computation may do.
 *
 * One row that takes minutes must not keep the others waiting. A sum, a product or an integral that is
 * over its limit is undefined: in an evaluation thread the limit is a time, looked at now and then. On the
 * page's thread, where even a second is too long, it is a number of terms: each pass of a sum or product
 * and each sample of an integrand is one.
 */
import { Deadline } from './deadline';
import { withCare } from './quadrature/care';

/** So many terms may pass between two looks at the clock. */
const TERMS_BETWEEN_LOOKS = 2 ** 18;

/** So many values of an inner loop are remembered. */
const MOST_REMEMBERED = 10_000;
/** So often the integrals in one of them may call their integrands. */
const CALLS_OF_REMEMBERED = 100_000;

let deadline = new Deadline();
let termsLeft = Number.POSITIVE_INFINITY;
let termsUntilLook = TERMS_BETWEEN_LOOKS;

/** In the work, what is not done by the deadline is undefined. */
export function withDeadline<Result>(own: Deadline, work: () => Result): Result {
  const outer = deadline;
  if (own.end < outer.end) deadline = own;
  try {
    return work();
  } finally {
    deadline = outer;
  }
}

/** In the work, what needs more terms is undefined. */
export function withTermBudget<Result>(terms: number, work: () => Result): Result {
  const outer = termsLeft;
  termsLeft = terms;
  try {
    return work();
  } finally {
    termsLeft = outer;
  }
}

/** Whether what is undefined may have a value when there is more time. */
export function isOverLimit(): boolean {
  return termsLeft < 0 || !deadline.hasTime();
}

/** Whether there is time and budget for more terms. */
function spend(terms: number): boolean {
  termsLeft -= terms;
  if (termsLeft < 0) return false;
  termsUntilLook -= terms;
  if (termsUntilLook > 0) return true;
  if (isOverLimit()) return false;
  termsUntilLook = TERMS_BETWEEN_LOOKS;
  return true;
}

export const loops = {
  /**
   * The last value of an index that counts up from `lower`: below it when there is none to count,
   * NaN when a bound is infinite or NaN, so that the result is undefined. From 2^53 on adding 1
   * changes nothing: there the index stops, and only `index === last` ends the loop.
   */
  last(lower: number, upper: number): number {
    if (upper < lower) return upper;
    if (!Number.isFinite(upper - lower)) return Number.NaN;
    return lower + 1 === lower ? lower : Math.min(upper, 2 ** 53);
  },

  /** How far the loop may go on from `index` until it asks again: to `last` at most, NaN when it has to end. */
  pause(index: number, last: number): number {
    if (!(index <= last)) return last;
    const next = Math.min(last, index + TERMS_BETWEEN_LOOKS);
    return spend(next - index + 1) ? next : Number.NaN;
  },

  /** The function of a whole number, computed once for each, with care. */
  remembered(fn: (index: number) => number): (index: number) => number {
    const values = new Map<number, number>();
    return (index) => {
      const known = values.get(index);
      if (known !== undefined) return known;
      const value = withCare(() => fn(index), CALLS_OF_REMEMBERED);
      const isKnown = !Number.isNaN(value) || !isOverLimit();
      if (isKnown && values.size < MOST_REMEMBERED) values.set(index, value);
      return value;
    };
  },

  /** The integrand, counting its samples while there is a budget. */
  counted(integrand: (x: number) => number): (x: number) => number {
    if (termsLeft === Number.POSITIVE_INFINITY) return integrand;
    return (x) => (spend(1) ? integrand(x) : Number.NaN);
  },
};
