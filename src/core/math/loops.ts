/**
 * The ends of sums and products, and how much work a computation may do.
 *
 * In an evaluation thread a long sum is ended with its thread. On the page's thread nothing could
 * end it, so computations there run within a budget: each pass of a sum or product and each sample
 * of an integrand is a term.
 */

let termsLeft = Number.POSITIVE_INFINITY;

/** Runs the work, which fails when it needs more terms. */
export function withTermBudget<Result>(terms: number, work: () => Result): Result {
  const outer = termsLeft;
  termsLeft = terms;
  try {
    return work();
  } finally {
    termsLeft = outer;
  }
}

function spend(terms: number): void {
  termsLeft -= terms;
  if (termsLeft < 0) throw new Error('Too many terms');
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
    const last = lower + 1 === lower ? lower : Math.min(upper, 2 ** 53);
    spend(last - lower + 1);
    return last;
  },

  /** The integrand, counting its samples while there is a budget. */
  counted(integrand: (x: number) => number): (x: number) => number {
    if (termsLeft === Number.POSITIVE_INFINITY) return integrand;
    return (x) => {
      spend(1);
      return integrand(x);
    };
  },
};
