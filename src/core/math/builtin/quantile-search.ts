/**
 * The smallest count whose cumulative probability reaches p, by bisection. Summing from 0 would
 * not do where the first terms are too small for a double.
 */
export function findCount(p: number, start: number, cumulative: (count: number) => number): number {
  let low = -1;
  let high = Math.max(1, Math.ceil(start));
  while (cumulative(high) < p) {
    low = high;
    high *= 2;
  }
  for (;;) {
    const middle = Math.floor((low + high) / 2);
    if (middle <= low || middle >= high) return high;
    if (cumulative(middle) < p) low = middle;
    else high = middle;
  }
}
