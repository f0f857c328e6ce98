/** Where between two regular samples another one tells whether the curve runs straight there. */

const golden = (Math.sqrt(5) - 1) / 2;
const shares = Float64Array.from({ length: 256 }, (_, index) => 0.4 + 0.2 * ((golden * index) % 1));

/**
 * How far back from the second of them, as a share of the way: for each pair another one. A wave may fit the regular
 * steps, however fine it is, but never all of these places too.
 */
export function checkShare(index: number): number {
  return shares[index % shares.length];
}
