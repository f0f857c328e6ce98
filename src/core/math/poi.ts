/**
 * Finds zeros, extrema, jumps and closest points of sampled functions by bisection.
 *
 * Every search goes on until the midpoint can move no further, so a result is as exact as doubles
 * allow. A search without a result gives `undefined`: there is no such point in the bracket.
 */

import { clamp } from '#core/lib/clamp';
import { mean } from './distance';

export type Callable = (x: number) => number;
/** A point of the graph of a function. */
export type Sample = [x: number, y: number];
/** A curve by its parameter. */
export type Curve = (t: number) => readonly number[];
type Point = readonly number[];

/**
 * Where to cut the bracket from a to b. Near zero the cut halves the exponent instead of the value,
 * so that a search toward 0 takes some fifteen steps and not a thousand.
 */
export function floatMiddle(a: number, b: number): number {
  if (a > b) return floatMiddle(b, a);
  if (Math.abs(a) > 0.01 || Math.abs(b) > 0.01) return mean(a, b);
  if (a === 0) return b * Math.abs(b);
  if (b === 0) return a * Math.abs(a);
  if (a < 0 !== b < 0) return 0;
  // The product of very small numbers would be 0.
  const middle = Math.sign(a) * Math.sqrt(Math.abs(a)) * Math.sqrt(Math.abs(b));
  return a <= middle && middle <= b ? middle : mean(a, b);
}

/** The last finite sample before the edge beyond which f has no finite values. */
export function bisectFinite(
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  f: Callable,
): Sample | undefined {
  return bisectChange(x0, y0, x1, y1, f, Number.isFinite);
}

/**
 * Bisects between a sample that passes the test and one that does not. The result is the last one
 * that passes.
 */
export function bisectChange<Value>(
  x0: number,
  y0: Value,
  x1: number,
  y1: Value,
  f: (x: number) => Value,
  test: (y: Value) => boolean,
): [x: number, y: Value] | undefined {
  const startPasses = test(y0);
  if (startPasses === test(y1)) return undefined;
  for (;;) {
    const x = floatMiddle(x0, x1);
    const y = f(x);
    if (x === x0 || x === x1) return startPasses ? [x0, y0] : [x1, y1];
    if (test(y) === startPasses) {
      x0 = x;
      y0 = y;
    } else {
      x1 = x;
      y1 = y;
    }
  }
}

/** No smooth function needs more. */
const mostSecants = 10;
/** Of the place and the bracket: closer than this secants need not come. */
const secantPrecision = 2 ** -50;

/**
 * The zero between two samples of which exactly one is negative. Secants lead to that of a smooth function
 * within a few calls; halving does the rest, and the whole work where a function jumps.
 */
export function bisectZero(
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  f: Callable,
): Sample | undefined {
  const startsNegative = y0 < 0;
  if (Number.isNaN(y0) || Number.isNaN(y1) || startsNegative === y1 < 0) return undefined;
  const precision = secantPrecision * Math.max(Math.abs(x0), Math.abs(x1), Math.abs(x1 - x0));
  /** The end that stays is taken for nearer to zero than it is, so that the next secant passes the zero. */
  let weight0 = y0;
  let weight1 = y1;
  let latest = Number.NaN;
  let step = precision;
  for (let secants = 0; ; secants++) {
    let x = floatMiddle(x0, x1);
    if (secants < mostSecants && Math.abs(x1 - x0) > 8 * precision) {
      let secant = x1 - (weight1 * (x1 - x0)) / (weight1 - weight0);
      if (Math.abs(secant - latest) < step) {
        // The zero lies close beyond the latest place: a step across it brings the other end near.
        secant = latest + (latest === x0 ? step : -step) * Math.sign(x1 - x0);
        step *= 16;
      }
      if ((secant - x0) * (secant - x1) < 0) x = secant;
    }
    const y = f(x);
    if (!Number.isFinite(y)) return undefined;
    if (x === x0 || x === x1) return Math.abs(y1) < Math.abs(y0) ? [x1, y1] : [x0, y0];
    if (y === 0) {
      const before = leaveLevel(x, y, x0, y0, precision, f);
      const after = leaveLevel(x, y, x1, y1, precision, f);
      return flatCenter(...before, x, y, ...after, f);
    }
    if (y < 0 === startsNegative) {
      if (latest === x0) weight1 *= shrink(y, y0);
      else weight1 = y1;
      x0 = x;
      y0 = weight0 = y;
    } else {
      if (latest === x1) weight0 *= shrink(y, y1);
      else weight0 = y0;
      x1 = x;
      y1 = weight1 = y;
    }
    latest = x;
  }
}

/** The factor for the weight of the other end, when the same end has moved twice in a row. */
function shrink(value: number, valueBefore: number): number {
  const factor = 1 - value / valueBefore;
  return factor > 0 ? factor : 0.5;
}

/** The first sample with another value on the way to the end, in growing steps; at last the end itself. */
function leaveLevel(
  x: number,
  y: number,
  end: number,
  endValue: number,
  precision: number,
  f: Callable,
): Sample {
  const direction = Math.sign(end - x);
  for (let step = precision; step < Math.abs(end - x); step *= 16) {
    const value = f(x + direction * step);
    if (value !== y) return [x + direction * step, value];
  }
  return [end, endValue];
}

/** The middle of the stretch around the second sample on which f keeps exactly that value. */
export function flatCenter(
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  f: Callable,
): Sample | undefined {
  const stretch = findLevel([x0, y0], [x1, y1], [x2, y2], f);
  if (!stretch) return undefined;
  const center = floatMiddle(...stretch);
  const value = f(center);
  return Number.isFinite(value) ? [center, value] : undefined;
}

/** The ends of that stretch. */
export function findLevel(
  before: Sample,
  inside: Sample,
  after: Sample,
  f: Callable,
): [start: number, end: number] | undefined {
  if (!Number.isFinite(inside[1])) return undefined;
  const isLevel = (y: number) => y === inside[1];
  const findEnd = (outside: Sample) => {
    const last = bisectFinite(...inside, ...outside, f) ?? outside;
    return isLevel(last[1]) ? last : bisectChange(...inside, ...last, f, isLevel);
  };
  const start = findEnd(before);
  const end = findEnd(after);
  return start && end && [start[0], end[0]];
}

/**
 * Three places in a row and the values there; what is sought lies around the middle one. Halving adds the
 * places a and b between them, and the search goes on around one of the inner three.
 */
class Bracket<Value> {
  a = Number.NaN;
  ya!: Value;
  b = Number.NaN;
  yb!: Value;

  constructor(
    private readonly _f: (x: number) => Value,
    public x0: number,
    public y0: Value,
    public x1: number,
    public y1: Value,
    public x2: number,
    public y2: Value,
  ) {}

  halve(): this {
    this.a = floatMiddle(this.x0, this.x1);
    this.ya = this._f(this.a);
    this.b = floatMiddle(this.x1, this.x2);
    this.yb = this._f(this.b);
    return this;
  }

  /** Whether there is no number between the first two any more. */
  get isLeftDone(): boolean {
    return this.a === this.x0 || this.a === this.x1;
  }

  get isRightDone(): boolean {
    return this.b === this.x1 || this.b === this.x2;
  }

  goOnAroundA(): void {
    this.x2 = this.x1;
    this.y2 = this.y1;
    this.x1 = this.a;
    this.y1 = this.ya;
  }

  goOnAroundB(): void {
    this.x0 = this.x1;
    this.y0 = this.y1;
    this.x1 = this.b;
    this.y1 = this.yb;
  }

  /** Keeps the middle. */
  closeIn(): void {
    this.x0 = this.a;
    this.y0 = this.ya;
    this.x2 = this.b;
    this.y2 = this.yb;
  }
}

/** As a share of values: by so little those of a level stretch can differ. */
const rounding = 2 ** -48;

/** The extremum around the second of three samples, which lies above or below both others. */
export function bisectExtremum(
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  f: Callable,
): Sample | undefined {
  if (!(x0 < x1 && x1 < x2)) return undefined;
  if (!Number.isFinite(y0) || !Number.isFinite(y1) || !Number.isFinite(y2)) return undefined;
  if (y0 === y1 || y1 === y2 || y1 > y0 !== y1 > y2) return undefined;
  const isMaximum = y1 > y0;
  const isBeyond = (y: number, other: number) => (isMaximum ? y > other : y <= other);
  let bracket = new Bracket(f, x0, y0, x1, y1, x2, y2);
  for (;;) {
    const { x0, y0, a, ya, x1, y1, b, yb, x2, y2 } = bracket.halve();
    if (!Number.isFinite(ya) || !Number.isFinite(yb)) return undefined;
    if (bracket.isLeftDone || bracket.isRightDone) {
      if (isBeyond(ya, y1)) return [a, ya];
      return isBeyond(yb, y1) ? [b, yb] : [x1, y1];
    }
    if (ya === y1 || yb === y1) {
      const [from, to] = ya === y1 ? [a, x1] : [x1, b];
      const middle = floatMiddle(from, to);
      const height = f(middle);
      const isTop = isBeyond(height, y1) && Math.abs(height - y1) > rounding * Math.abs(y1);
      if (!isTop) return flatCenter(x0, y0, x1, y1, x2, y2, f);
      // They stand on either side of the extremum.
      bracket = new Bracket(f, from, y1, middle, height, to, y1);
      continue;
    }
    if (isBeyond(ya, y0) && isBeyond(ya, y1)) bracket.goOnAroundA();
    else if (isBeyond(yb, y2) && isBeyond(yb, y1)) bracket.goOnAroundB();
    else bracket.closeIn();
  }
}

/** How far f goes between two samples towards the pole that a third one is near to; that one itself if there is none. */
export function followPole(before: Sample, near: Sample, after: Sample, f: Callable): Sample {
  const direction = Math.sign(near[1] - before[1]);
  let farthest = near;
  const look = (x: number) => {
    const y = f(x);
    const reached: Sample | undefined = Number.isFinite(y)
      ? [x, y]
      : bisectFinite(...farthest, x, y, f);
    if (reached && direction * (reached[1] - farthest[1]) > 0) farthest = reached;
    return y;
  };
  bisectExtremum(...before, ...near, ...after, look);
  return farthest;
}

/**
 * The samples on either side of a jump. Of the two halves the search follows the one that strays
 * further from a straight line; with no stray above the tolerance, the function is continuous, unless
 * rounding has made the values there: right beside a pole it can make a level of them.
 */
export function bisectJump(
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  f: Callable,
  tolerance = 0,
  isLost = (_sample: Sample) => false,
): [left: Sample, right: Sample] | undefined {
  const isBetween = (x0 < x1 && x1 < x2) || (x0 > x1 && x1 > x2);
  if (!isBetween || !Number.isFinite(x0) || !Number.isFinite(x2)) return undefined;
  if (!Number.isFinite(y0) || !Number.isFinite(y2)) return undefined;
  if (!Number.isFinite(y1)) return findGap([x0, y0], [x1, y1], [x2, y2], f);
  const chord = ((x2 - x1) * y0 + (x1 - x0) * y2) / (x2 - x0);
  if (Math.abs(y1 - chord) < tolerance) return undefined;
  const [start, end] = [y0, y2];
  const bracket = new Bracket(f, x0, y0, x1, y1, x2, y2);
  for (;;) {
    const { x0, y0, a, ya, x1, y1, b, yb, x2, y2 } = bracket.halve();
    const strayA = Math.abs(ya - mean(y0, y1));
    const strayMiddle = Math.abs(y1 - mean(ya, yb));
    const strayB = Math.abs(yb - mean(y1, y2));
    if (strayA <= tolerance && strayMiddle <= tolerance && strayB <= tolerance) {
      const isOnTheWay = (y1 - start) * (y1 - end) <= 0;
      if (isOnTheWay || !isLost([x1, y1])) return undefined;
      return widestStep([
        [x0, y0],
        [x1, y1],
        [x2, y2],
      ]);
    }
    if (!Number.isFinite(ya)) return findGap([x0, y0], [a, ya], [x2, y2], f);
    if (!Number.isFinite(yb)) return findGap([x0, y0], [b, yb], [x2, y2], f);
    const { isLeftDone, isRightDone } = bracket;
    if (isLeftDone || isRightDone) {
      const left: Sample[] = isLeftDone ? [] : [[a, ya]];
      const right: Sample[] = isRightDone ? [] : [[b, yb]];
      return widestStep([[x0, y0], ...left, [x1, y1], ...right, [x2, y2]]);
    }
    if (strayB < strayA && strayMiddle <= strayA) bracket.goOnAroundA();
    else if (strayA < strayB && strayMiddle <= strayB) bracket.goOnAroundB();
    else bracket.closeIn();
  }
}

/** The finite samples on either side of the non-finite one in the middle. */
function findGap(
  before: Sample,
  inside: Sample,
  after: Sample,
  f: Callable,
): [Sample, Sample] | undefined {
  const left = bisectFinite(...before, ...inside, f);
  const right = bisectFinite(...inside, ...after, f);
  return left && right && [left, right];
}

/** Of three or four samples the neighbours whose values differ most; the second pair unless another clearly does. */
function widestStep(samples: readonly Sample[]): [Sample, Sample] {
  const steps = samples.slice(1).map(([, y], index) => Math.abs(y - samples[index][1]));
  const widest = steps.findIndex((step, at) => steps.every((it, i) => i === at || step > it));
  const first = widest < 0 ? 1 : widest;
  return [samples[first], samples[first + 1]];
}

/** Two parameters around the curve's point nearest to the target, which t1 is nearer to than t0 and t2. */
export function bisectClosestPointOnParametric(
  t0: number,
  t1: number,
  t2: number,
  target: Point,
  tolerance: number,
  f: Curve,
): [number, number] | undefined {
  const lookAt = (t: number) => {
    const point = f(t);
    return { point, distance: squaredDistance(point, target) };
  };
  const bracket = new Bracket(lookAt, t0, lookAt(t0), t1, lookAt(t1), t2, lookAt(t2));
  const { y0: start, y1: middle, y2: end } = bracket;
  if (!(t0 < t1 && t1 < t2)) return undefined;
  if (!(middle.distance < start.distance && middle.distance < end.distance)) return undefined;
  if (!Number.isFinite(start.distance) || !Number.isFinite(end.distance)) return undefined;
  const isNearer = ({ distance }: typeof middle, ...others: (typeof middle)[]) =>
    others.every((other) => distance < other.distance);
  for (;;) {
    const { x0, y0, x2, y2 } = bracket;
    const isNarrow = [0, 1].every((axis) => Math.abs(y2.point[axis] - y0.point[axis]) < tolerance);
    if (isNarrow) return [x0, x2];
    const { a, ya, x1, y1, b, yb } = bracket.halve();
    if (!Number.isFinite(ya.distance) || !Number.isFinite(yb.distance)) return undefined;
    if (bracket.isLeftDone || bracket.isRightDone) {
      if (isNearer(ya, y1, yb)) return [a, a];
      return isNearer(yb, ya, y1) ? [b, b] : [x1, x1];
    }
    const isLevel = () => [ya, yb].some(({ distance }) => distance === bracket.y1.distance);
    if (isLevel()) {
      bracket.x1 = (a + x1) / 2;
      bracket.y1 = lookAt(bracket.x1);
      if (isLevel()) return [x0, x2];
    }
    if (isNearer(ya, bracket.y1, yb)) bracket.goOnAroundA();
    else if (isNearer(yb, ya, bracket.y1)) bracket.goOnAroundB();
    else bracket.closeIn();
  }
}

/**
 * Two parameters around the curve's point nearest to the target, searched downhill from t and from
 * the bounds, where there are any.
 */
export function findLocalClosestPointOnParametric(
  f: Curve,
  target: Point,
  t: number,
  tmin: number | undefined,
  tmax: number | undefined,
  tolerance: number,
): [number, number] | undefined {
  let best: [number, number] | undefined;
  let bestDistance = Number.POSITIVE_INFINITY;
  for (const start of [t, tmin, tmax]) {
    const found =
      start === undefined ? undefined : descend(f, target, start, tmin, tmax, tolerance);
    if (!found) continue;
    const distance = Math.min(
      squaredDistance(f(found[0]), target),
      squaredDistance(f(found[1]), target),
    );
    if (!best || distance < bestDistance) {
      best = found;
      bestDistance = distance;
    }
  }
  return best;
}

/** Walks along the curve with growing steps while it comes nearer, then closes in by bisection. */
function descend(
  f: Curve,
  target: Point,
  start: number,
  tmin: number | undefined,
  tmax: number | undefined,
  tolerance: number,
): [number, number] | undefined {
  let behind = start;
  let near = probeBeside(start, tmin, tmax);
  const startDistance = squaredDistance(f(behind), target);
  let nearDistance = squaredDistance(f(near), target);
  if (!Number.isFinite(startDistance) || !Number.isFinite(nearDistance)) return undefined;
  if (startDistance === nearDistance) return [behind, near];
  if (startDistance < nearDistance) {
    [behind, near] = [near, behind];
    nearDistance = startDistance;
  }
  while (Number.isFinite(behind) && Number.isFinite(near) && behind !== near) {
    if (tmax !== undefined && near > tmax) return [tmax, tmax];
    if (tmin !== undefined && near < tmin) return [tmin, tmin];
    const ahead = behind + 3 * (near - behind);
    const aheadDistance = squaredDistance(f(ahead), target);
    if (!Number.isFinite(aheadDistance) || aheadDistance === nearDistance) return [behind, near];
    if (aheadDistance > nearDistance) {
      const found = bisectClosestPointOnParametric(
        Math.min(behind, ahead),
        near,
        Math.max(behind, ahead),
        target,
        tolerance,
        f,
      );
      const [min, max] = [tmin ?? Number.NEGATIVE_INFINITY, tmax ?? Number.POSITIVE_INFINITY];
      return found && [clamp(found[0], min, max), clamp(found[1], min, max)];
    }
    behind = near;
    near = ahead;
    nearDistance = aheadDistance;
  }
  return [behind, near];
}

/** A parameter a small step away from t, toward the middle of the bounds if there are two. */
function probeBeside(t: number, tmin: number | undefined, tmax: number | undefined): number {
  if (tmin !== undefined && tmax !== undefined) {
    const step = 0.01 * (tmax - tmin);
    return t < mean(tmin, tmax) ? t + step : t - step;
  }
  return Math.abs(t) > 1 ? 1.00001 * t : t + 1e-5;
}

function squaredDistance(p: Point, q: Point): number {
  return (q[0] - p[0]) ** 2 + (q[1] - p[1]) ** 2;
}
