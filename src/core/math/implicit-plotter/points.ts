/** Samples of a function of x and y, and the places between two of them that matter to its zeros. */
import type { SamplingRegion } from '../plotter/domain';

export type Surface = (x: number, y: number) => number;

/**
 * A place and the value there: NaN where there is none, which counts as not positive. A plain list,
 * because a plot has some hundred thousand of them.
 */
export type ImplicitPoint = readonly [x: number, y: number, z: number];

/** Where the sign changes on an edge. */
export interface EdgeCrossing {
  x: number;
  y: number;
  /** Whether the function vanishes there, and does not jump or end. */
  isZero: boolean;
}

/** No zero has interpolated values like these; poles have. */
const poleBound = 1e250;
const closerLook = 64;

export function sampleAt(fn: Surface, x: number, y: number): ImplicitPoint {
  return [x, y, fn(x, y)];
}

export function sampleMiddle(fn: Surface, a: ImplicitPoint, b: ImplicitPoint): ImplicitPoint {
  return sampleAt(fn, (a[0] + b[0]) / 2, (a[1] + b[1]) / 2);
}

export function isPositive(point: ImplicitPoint): boolean {
  return point[2] > 0;
}

export function isOutside(point: ImplicitPoint, domain: SamplingRegion): boolean {
  return (
    point[0] < domain.xmin ||
    point[0] > domain.xmax ||
    point[1] < domain.ymin ||
    point[1] > domain.ymax
  );
}

/** Whether the point belongs to the positive region, as far as that is followed. */
export function isInRegion(point: ImplicitPoint, domain: SamplingRegion): boolean {
  return isPositive(point) && !isOutside(point, domain);
}

/** The sample where the straight line through two values of opposite sign vanishes. */
function sampleZero(
  fn: Surface,
  ax: number,
  ay: number,
  az: number,
  bx: number,
  by: number,
  bz: number,
): ImplicitPoint {
  // Beside an infinite value the finite one gets all the weight, and beside any other a zero does.
  const isEven = !Number.isFinite(az) && !Number.isFinite(bz);
  const weightOfA = isEven ? 0.5 : 1 / (1 - az / bz);
  const weightOfB = isEven ? 0.5 : 1 / (1 - bz / az);
  return sampleAt(fn, ax * weightOfA + bx * weightOfB, ay * weightOfA + by * weightOfB);
}

/**
 * The point that stands for the middle of an edge: where the function ends, the last point with a
 * value; where it has an extremum, that, because zeros may hide there; else the midpoint.
 */
export function edgePoint(
  a: ImplicitPoint,
  b: ImplicitPoint,
  fn: Surface,
  domain: SamplingRegion,
): ImplicitPoint {
  if (isOutside(a, domain) || isOutside(b, domain)) return sampleMiddle(fn, a, b);
  const [ax, ay, az] = a;
  const [bx, by, bz] = b;
  if (Number.isNaN(az) !== Number.isNaN(bz)) {
    return Number.isNaN(az) ? lastDefined(b, a, fn, domain) : lastDefined(a, b, fn, domain);
  }
  if (az > 0 === bz > 0) {
    const slopeAtA = fn(0.99 * ax + 0.01 * bx, 0.99 * ay + 0.01 * by) - az;
    const slopeAtB = bz - fn(0.01 * ax + 0.99 * bx, 0.01 * ay + 0.99 * by);
    const areSlopes = !Number.isNaN(slopeAtA) && !Number.isNaN(slopeAtB);
    if (areSlopes && slopeAtA > 0 !== slopeAtB > 0) {
      return sampleZero(fn, ax, ay, slopeAtA, bx, by, slopeAtB);
    }
  }
  return sampleMiddle(fn, a, b);
}

function lastDefined(
  inside: ImplicitPoint,
  outside: ImplicitPoint,
  fn: Surface,
  { xtolerance, ytolerance }: SamplingRegion,
): ImplicitPoint {
  let [inner, outer] = [inside, outside];
  while (Math.abs(inner[0] - outer[0]) > xtolerance || Math.abs(inner[1] - outer[1]) > ytolerance) {
    const middle = sampleMiddle(fn, inner, outer);
    if (Number.isNaN(middle[2])) outer = middle;
    else inner = middle;
  }
  return inner;
}

/** The sign change on an edge, to within the tolerances. The ends have to be of different sign. */
export function findCrossing(
  a: ImplicitPoint,
  b: ImplicitPoint,
  fn: Surface,
  domain: SamplingRegion,
): EdgeCrossing {
  let [ax, ay, az] = a;
  let [bx, by, bz] = b;
  if (isOutside(a, domain) || isOutside(b, domain)) {
    return { x: (ax + bx) / 2, y: (ay + by) / 2, isZero: false };
  }
  const startsPositive = az > 0;
  let { xtolerance, ytolerance } = domain;
  for (let isSecondLook = false; ; isSecondLook = true) {
    while (Math.abs(ax - bx) > xtolerance || Math.abs(ay - by) > ytolerance) {
      const x = (ax + bx) / 2;
      const y = (ay + by) / 2;
      const z = fn(x, y);
      if (z > 0 === startsPositive) {
        ax = x;
        ay = y;
        az = z;
      } else {
        bx = x;
        by = y;
        bz = z;
      }
    }
    if (Number.isNaN(az)) return { x: bx, y: by, isZero: false };
    if (Number.isNaN(bz)) return { x: ax, y: ay, isZero: false };
    const [x, y, z] = sampleZero(fn, ax, ay, az, bx, by, bz);
    // Beside a pole the value there is not between the two.
    const isBetween = z >= az === bz >= z && Math.abs(z) < poleBound;
    const isZero = isBetween || az === 0 || bz === 0 || z === 0;
    if (isZero || isSecondLook) return { x, y, isZero };
    // Nor is it where lines cross and the values first turn away from zero: there a closer look helps.
    xtolerance /= closerLook;
    ytolerance /= closerLook;
  }
}
