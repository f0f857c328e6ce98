/** How often integrals may call their integrands before a value that is computed once counts as undefined. */
const MOST_CALLS = 1e7;

export const care = {
  /** The calls of integrands by all integrals so far. */
  calls: 0,
  /** Where that count ends the values that are being computed once. */
  lastCall: Number.POSITIVE_INFINITY,
};

/** Lets the integrals in compiled functions take the time that a value computed once may take. */
export function withCare<Result>(work: () => Result, mostCalls = MOST_CALLS): Result {
  const outer = care.lastCall;
  care.lastCall = Math.min(outer, care.calls + mostCalls);
  try {
    return work();
  } finally {
    care.lastCall = outer;
  }
}
