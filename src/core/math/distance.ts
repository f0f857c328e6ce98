/** Lengths, midpoints and approximate equality that hold over the whole range of doubles. */

/** The length of (x, y) or (x, y, z); an infinite component wins over one that is no number. */
export function hypot(x: number, y: number, z = 0): number {
  const squares = x * x + y * y + z * z;
  // The plain root is the fast and the more accurate way wherever the squares keep their digits.
  return squares > 1e-290 && squares < 1e300 ? Math.sqrt(squares) : Math.hypot(x, y, z);
}

/** The midpoint of two numbers, however large they are. */
export function mean(a: number, b: number): number {
  return a > 0 === b > 0 ? a + (b - a) / 2 : (a + b) / 2;
}

/**
 * Whether two numbers are equal but for their lowest bits: by one bit they may differ by about a
 * unit in the last place, and every further bit doubles that. Below 1 the tolerance is absolute.
 */
export function approx(a: number, b: number, bits = 1): boolean {
  if (a === b) return true;
  if (!Number.isFinite(a) || !Number.isFinite(b)) return false;
  if (bits > 50) throw new Error(`Within ${52 - bits} bits isn't really approximate any more`);
  const magnitude = Math.max(Math.abs(a), Math.abs(b), 1);
  return magnitude + 2 ** -bits * Math.abs(b - a) === magnitude;
}

/** Where P falls on the line through A (0) and B (1); callers in the plane pass 0 for z. */
export function pointToSegmentParameter(
  px: number,
  py: number,
  pz: number,
  ax: number,
  ay: number,
  az: number,
  bx: number,
  by: number,
  bz: number,
): number {
  const length = hypot(bx - ax, by - ay, bz - az);
  if (length === 0) return 0;
  return (
    ((px - ax) / length) * ((bx - ax) / length) +
    ((py - ay) / length) * ((by - ay) / length) +
    ((pz - az) / length) * ((bz - az) / length)
  );
}

/** The point of the segment from A to B that is nearest to P. */
export function closestPointOnSegment(
  px: number,
  py: number,
  ax: number,
  ay: number,
  bx: number,
  by: number,
): [x: number, y: number] {
  const t = pointToSegmentParameter(px, py, 0, ax, ay, 0, bx, by, 0);
  if (t <= 0) return [ax, ay];
  if (t >= 1) return [bx, by];
  return [ax + t * (bx - ax), ay + t * (by - ay)];
}

/** The distance from P to the segment from A to B. */
export function pointToSegment(
  px: number,
  py: number,
  ax: number,
  ay: number,
  bx: number,
  by: number,
): number {
  const [x, y] = closestPointOnSegment(px, py, ax, ay, bx, by);
  return hypot(px - x, py - y);
}
