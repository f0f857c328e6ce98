/** Samples of a function of x and y, and the places between two of them that matter to its zeros. */
import type { SamplingRegion } from '../plotter/domain';

export type Surface = (x: number, y: number) => number;

export interface ImplicitPoint {
  x: number;
  y: number;
  /** The value there; NaN where there is none, which counts as not positive. */
  z: number;
}

/** Where the sign changes on an edge. */
export interface EdgeCrossing {
  x: number;
  y: number;
  /** Whether the function vanishes there, and does not jump or end. */
  isZero: boolean;
}

/** No zero has interpolated values like these; poles have. */
const poleBound = 1e250;

export function sampleAt(fn: Surface, x: number, y: number): ImplicitPoint {
  return { x, y, z: fn(x, y) };
}

export function sampleMiddle(fn: Surface, a: ImplicitPoint, b: ImplicitPoint): ImplicitPoint {
  return sampleAt(fn, (a.x + b.x) / 2, (a.y + b.y) / 2);
}

export function isOutside({ x, y }: ImplicitPoint, domain: SamplingRegion): boolean {
  return x < domain.xmin || x > domain.xmax || y < domain.ymin || y > domain.ymax;
}

/** Whether the boundary of the positive region leaves it on the way from p to q. */
export function isExitEdge(p: ImplicitPoint, q: ImplicitPoint, domain: SamplingRegion): boolean {
  return isInRegion(p, domain) && !isInRegion(q, domain);
}

/** Whether the point belongs to the positive region, as far as that is followed. */
export function isInRegion(point: ImplicitPoint, domain: SamplingRegion): boolean {
  return point.z > 0 && !isOutside(point, domain);
}

/** The sample where the straight line through two values vanishes; `az` and `bz` are of opposite sign. */
function sampleZero(
  fn: Surface,
  ax: number,
  ay: number,
  az: number,
  bx: number,
  by: number,
  bz: number,
): ImplicitPoint {
  // Besides an infinite value the finite one gets all the weight, and besides any other a zero does.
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
  const endsAtA = Number.isNaN(a.z);
  const endsAtB = Number.isNaN(b.z);
  if (endsAtA !== endsAtB) {
    return endsAtA ? lastDefinedPoint(b, a, fn, domain) : lastDefinedPoint(a, b, fn, domain);
  }
  if (a.z > 0 === b.z > 0) {
    const slopeAtA = fn(0.99 * a.x + 0.01 * b.x, 0.99 * a.y + 0.01 * b.y) - a.z;
    const slopeAtB = b.z - fn(0.01 * a.x + 0.99 * b.x, 0.01 * a.y + 0.99 * b.y);
    const hasSlopes = !Number.isNaN(slopeAtA) && !Number.isNaN(slopeAtB);
    if (hasSlopes && slopeAtA > 0 !== slopeAtB > 0) {
      return sampleZero(fn, a.x, a.y, slopeAtA, b.x, b.y, slopeAtB);
    }
  }
  return sampleMiddle(fn, a, b);
}

function lastDefinedPoint(
  defined: ImplicitPoint,
  undefinedPoint: ImplicitPoint,
  fn: Surface,
  { xtolerance, ytolerance }: SamplingRegion,
): ImplicitPoint {
  let [inner, outer] = [defined, undefinedPoint];
  while (Math.abs(inner.x - outer.x) > xtolerance || Math.abs(inner.y - outer.y) > ytolerance) {
    const middle = sampleMiddle(fn, inner, outer);
    if (Number.isNaN(middle.z)) outer = middle;
    else inner = middle;
  }
  return inner;
}

/** The sign change on an edge, to within the tolerances; the ends have to be of different sign. */
export function findCrossing(
  a: ImplicitPoint,
  b: ImplicitPoint,
  fn: Surface,
  domain: SamplingRegion,
): EdgeCrossing {
  if (isOutside(a, domain) || isOutside(b, domain)) {
    return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, isZero: false };
  }
  let { x: ax, y: ay, z: az } = a;
  let { x: bx, y: by, z: bz } = b;
  const isPositive = az > 0;
  while (Math.abs(ax - bx) > domain.xtolerance || Math.abs(ay - by) > domain.ytolerance) {
    const x = (ax + bx) / 2;
    const y = (ay + by) / 2;
    const z = fn(x, y);
    if (z > 0 === isPositive) {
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
  const { x, y, z } = sampleZero(fn, ax, ay, az, bx, by, bz);
  // Between the two values, as beside a pole it is not.
  const isBetween = z >= az === bz >= z && Math.abs(z) < poleBound;
  return { x, y, isZero: isBetween || az === 0 || bz === 0 || z === 0 };
}
