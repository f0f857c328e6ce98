/**
 * Joins the samples of a function into polylines, and finds its zeros, extrema and intercept on the
 * way: zeros and extrema between samples that are joined, and zeros at the ends of each polyline.
 */
import { Accumulator, type AccumulatorOptions } from './curve-accumulator';
import { mean } from './distance';
import { errorOf } from './exactness';
import {
  bisectExtremum,
  bisectZero,
  type Callable,
  flatCenter,
  followPole,
  type Sample,
} from './poi';
import { cancelsOut, findMiddle, isNoise, leaveNoise } from './rounding-noise';
import { leaveSinglePoint, tinyShare } from './single-values';
import type { BranchPOI, PointList } from './sketch-branch';

/** What is found on a curve; of the intercept there is one point at most. */
export type CurvePOI = Required<Pick<BranchPOI, 'zeros' | 'extrema' | 'intercept'>>;

export function emptyPOI(): CurvePOI {
  return { zeros: emptyList(), extrema: emptyList(), intercept: emptyList() };
}

function emptyList(): PointList {
  return { x: [], y: [] };
}

interface Options extends AccumulatorOptions {
  /** Between these the zero and the intercept of a straight line count. */
  min?: number;
  max?: number;
  /** With more points of interest than these none is wanted: then only what the line needs is looked for. */
  mostPOI?: number;
}

export default class POIFindingAccumulator extends Accumulator {
  readonly poiData = emptyPOI();
  private readonly _details: Sample[] = [];

  /** Without the function only what is added by name is found; the derivative makes extrema exact. */
  constructor(
    private readonly _options: Options,
    private readonly _fn?: Callable,
    private readonly _derivative?: Callable,
  ) {
    super(_options);
  }

  /** Adds a sample that only the line needs. Among those of fine waves no points of interest are looked for. */
  addDetail(sample: Sample): void {
    this._details.push(sample);
  }

  override breakSegment(): void {
    const { count, _fn: fn } = this;
    if (count > 1 && fn) {
      const startsOnZero = this._isZeroAt(0, 1, fn);
      const endsOnZero = this._isZeroAt(count - 1, -1, fn);
      const turns = this._findExtrema(fn);
      // What passes the axis between two samples has two zeros there. Rounding may seem to do so by a little.
      this._takeTurns(turns.filter(([, [, y]]) => Math.abs(y) >= this.ytolerance));
      if (startsOnZero) this._addZero(this._sampleAt(0));
      this._findZeros(fn, startsOnZero ? 1 : 0, endsOnZero ? count - 1 : count);
      if (endsOnZero) this._addZero(this._sampleAt(count - 1));
      this._takeTurns(turns);
    }
    if (count === 1 && fn) {
      const [t, value] = this._sampleAt(0);
      const reach = this._findReach(t);
      // Where a curve comes to 0 endlessly steeply, as 1 / ln(x) does, it only seems to have a value: 1 / ∞.
      const isSteep = (way: number) => Math.abs(fn(t + 2 * way) / fn(t + way) - 1) > 1e-4;
      if (!isSteep(-reach) && !isSteep(reach)) this.addSingle([t, value]);
    }
    this._mergeDetails();
    super.breakSegment();
  }

  override finish(): { segments: number[][]; resolved: boolean; poi: CurvePOI } {
    return { ...super.finish(), poi: this._getPOI() };
  }

  /** The zero of constant + slope · t, in place of any that were found. */
  addLinearZero([constant, slope]: readonly [constant: number, slope: number]): void {
    const { min = Number.NaN, max = Number.NaN } = this._options;
    const place = -constant / slope;
    // Rounding may move it off the end of the curve.
    const t = Math.min(Math.max(place, min), max);
    if (Math.abs(t - place) <= nearby * Math.abs(t)) this.poiData.zeros = { x: [t], y: [0] };
  }

  addLinearIntercept([constant]: readonly [constant: number, slope: number]): void {
    if (this._isInside(0)) this.poiData.intercept = { x: [0], y: [constant] };
  }

  /** What lies alone is no line, but it can be a zero, as sign(x) has one at 0. */
  addSingle(sample: Sample): void {
    if (this._fn && this._isZero(sample, this._fn)) this._addZero(sample);
  }

  private _isZero([t, value]: Sample, fn: Callable): boolean {
    return Math.abs(value) <= this.ytolerance && isNoise(fn, value, t);
  }

  /** Zeros come from left to right. Where a root passes 0 it seems to jump, and the line before has ended there. */
  private _addZero(zero: Sample): void {
    const { zeros } = this.poiData;
    const distance = zero[0] - (zeros.x.at(-1) ?? Number.NaN);
    if (!(distance <= this._findReach(zero[0]))) addTo(zeros, zero);
  }

  /** So far around a place rounding may have moved a zero. */
  private _findReach(t: number): number {
    const { min = t, max = t } = this._options;
    return nearby * (Math.abs(t) + max - min);
  }

  /**
   * Whether a polyline ends on a zero, exactly or but for the rounding of its place: then the values beside it are
   * much larger.
   */
  private _isZeroAt(end: number, direction: 1 | -1, fn: Callable): boolean {
    const [t, value] = this._sampleAt(end);
    if (!this.deadline.hasTime()) return false;
    const beside = t + direction * this._findReach(t);
    const next = fn(beside);
    if (isNoise(fn, next, beside)) {
      // Where terms cancel out, a contact rises so slowly that only samples tell. The next one can be at the end, too.
      const [s, farther] = this._sampleAt(end + direction * Math.min(2, this.count - 1));
      const isContact = cancelsOut(fn, next, beside) && !isNoise(fn, farther, s);
      return isContact && this._isZero([t, value], fn);
    }
    const rises = Math.abs(next) > 2 * Math.abs(value);
    return rises && this._isNearZero([t, value], direction, fn);
  }

  /**
   * Beside the zero of a steep curve or a root the next number can have a value that is seen. From there the curve
   * grows on and on, unlike at a pole or in endless waves.
   */
  private _isNearZero([t, value]: Sample, direction: 1 | -1, fn: Callable): boolean {
    if (Math.abs(value) <= this.ytolerance) return true;
    const reach = direction * this._findReach(t);
    let height = Math.abs(value);
    // With a whole factor waves of 1 / x could be in step.
    for (let share = 1 / 256; share <= 1; share *= 2.2) {
      const farther = Math.abs(fn(t + share * reach));
      if (!(farther > leastGrowth * height)) return false;
      height = farther;
    }
    return true;
  }

  /** The polyline goes through the extrema themselves, not past them. */
  private _takeTurns(turns: readonly [turn: number, farthest: Sample][]): void {
    for (const [turn, [x, y]] of turns) {
      this.xs[turn] = x;
      this.ys[turn] = y;
    }
  }

  /** Puts the details where they belong, from the last to the first: so the samples make room for them. */
  private _mergeDetails(): void {
    const details = this._details.sort(([a], [b]) => a - b);
    let from = this.count - 1;
    this.count += details.length;
    if (this.count > this.xs.length) this.makeRoom(this.count);
    const { xs, ys } = this;
    for (let to = this.count - 1; details.length > 0; to--) {
      const [x, y] = details[details.length - 1];
      const isNext = from < 0 || x > xs[from];
      xs[to] = isNext ? x : xs[from];
      ys[to] = isNext ? y : ys[from];
      if (isNext) details.pop();
      else from--;
    }
  }

  private _isInside(t: number): boolean {
    const { min = Number.NaN, max = Number.NaN } = this._options;
    return min <= t && t <= max;
  }

  private _getPOI(): CurvePOI {
    const intercept = this.deadline.hasTime() ? this._fn?.(0) : undefined;
    if (intercept !== undefined && Number.isFinite(intercept)) {
      this.poiData.intercept = { x: [0], y: [intercept] };
    }
    return this.poiData;
  }

  private _hasTooMany(): boolean {
    const { zeros, extrema } = this.poiData;
    const { mostPOI = Number.POSITIVE_INFINITY } = this._options;
    return zeros.x.length + extrema.x.length > mostPOI;
  }

  private _findZeros(fn: Callable, start: number, end: number): void {
    const { ys } = this;
    let index = start;
    while (index < end && ys[index] === 0) index++;
    let isPositive = ys[index] > 0;
    for (index++; index < end; index++) {
      const before = index - 1;
      while (index < end && ys[index] === 0) index++;
      if (index === end || ys[index] > 0 === isPositive) continue;
      if (this._hasTooMany() || !this.deadline.hasTime()) return;
      isPositive = !isPositive;
      const [b, onZero, a] = [before, before + 1, index].map((at) => this._sampleAt(at));
      const samplesOnZero = index - before - 1;
      const zero =
        samplesOnZero === 0
          ? bisectZero(...b, ...a, fn)
          : samplesOnZero === 1
            ? flatCenter(...b, ...onZero, ...a, fn)
            : findMiddle(b, onZero, a, fn);
      if (!zero || !this._isNearZero(zero, 1, fn)) continue;
      this._addZero(zero);
      // However fast the radius changes, a polar curve passes the origin there.
      if (this.map) this.addDetail(zero);
    }
  }

  /** Answers with how far the curve goes at each turn of the samples. */
  private _findExtrema(fn: Callable): [turn: number, farthest: Sample][] {
    const { xs, ys, count, ytolerance } = this;
    const farthestOfTurns: [turn: number, farthest: Sample][] = [];
    /** 1 where the curve rises and -1 where it falls. A level start has no direction yet. */
    let direction = 0;
    for (let index = 1; index < count; index++) {
      while (index < count && direction * (ys[index] - ys[index - 1]) > 0) index++;
      if (index === count) break;
      const turn = index - 1;
      const height = this._sampleAt(turn);
      let before = turn - 1;
      if (turn > 0 && !this._isOrderly(turn)) {
        while (before >= 0 && this._isLevel(this._sampleAt(before), height, fn)) before--;
        while (index < count && this._isLevel(this._sampleAt(index), height, fn)) index++;
      }
      if (index === count) break;
      direction = Math.sign(ys[index] - ys[turn]);
      if (before < 0 || ys[before] < ys[turn] === direction > 0) continue;
      // Right at an end only rounding turns.
      const way = Math.min(xs[turn] - xs[0], xs[count - 1] - xs[turn]);
      if (way <= this._findReach(xs[turn])) continue;
      if (!this.deadline.hasTime()) break;
      const hasPlateau = before + 2 < index;
      const [b, t, p, a] = [before, before + 1, index - 1, index].map((at) => this._sampleAt(at));
      const extremum = hasPlateau
        ? this._findOnPlateau(b, t, p, a, fn)
        : this._findExtremum(b, t, a, fn);
      if (extremum) addTo(this.poiData.extrema, extremum);
      const rise = Math.max(Math.abs(t[1] - b[1]), Math.abs(t[1] - a[1]));
      if (rise < ytolerance || hasPlateau) continue;
      if (extremum) {
        // The search can end on a single point that lies beyond a corner.
        const beside = tinyShare * (a[0] - b[0]);
        farthestOfTurns.push([turn, leaveSinglePoint(extremum, beside, fn, ytolerance)]);
      } else if (!this._hasTooMany()) {
        const farthest = followPole(b, t, a, fn);
        farthestOfTurns.push([turn, leaveNoise(farthest, t, fn, ytolerance)]);
      }
    }
    return farthestOfTurns;
  }

  /** Whether the samples rise, or fall, on and on to both sides of a turn: those of noise do not. */
  private _isOrderly(turn: number): boolean {
    const { ys, count } = this;
    if (turn < leastOrder || turn + leastOrder >= count) return false;
    const direction = Math.sign(ys[turn + 1] - ys[turn]);
    for (let distance = 0; distance < leastOrder; distance++) {
      const [before, after] = [turn - distance, turn + distance];
      const isRising = direction * (ys[before - 1] - ys[before]) > 0;
      if (!isRising || !(direction * (ys[after + 1] - ys[after]) > 0)) return false;
    }
    return true;
  }

  /** Whether nothing but rounding keeps two samples from the same height. */
  private _isLevel([s, height]: Sample, [t, other]: Sample, fn: Callable): boolean {
    // Errors take longer to compute than values: among too many turns nobody asks for them.
    if (height === other || this._hasTooMany()) return height === other;
    return Math.abs(height - other) <= errorOf(fn)(s) + errorOf(fn)(t);
  }

  private _sampleAt(index: number): Sample {
    return [this.xs[index], this.ys[index]];
  }

  /** Two samples of the same height are a level stretch, or stand on either side of a peak. */
  private _findOnPlateau(
    before: Sample,
    start: Sample,
    end: Sample,
    after: Sample,
    fn: Callable,
  ): Sample | undefined {
    const place = mean(start[0], end[0]);
    const middle: Sample = [place, fn(place)];
    return this._isLevel(middle, start, fn)
      ? (this._findLevelPlace(before, after, fn) ?? findMiddle(before, start, after, fn))
      : this._findExtremum(start, middle, end, fn);
  }

  private _findExtremum(
    before: Sample,
    turn: Sample,
    after: Sample,
    fn: Callable,
  ): Sample | undefined {
    const direction = Math.sign(turn[1] - before[1]);
    // At a pole the derivative changes its sign, too.
    const isPole = ([t, height]: Sample) =>
      Math.abs(height) > Math.abs(before[1]) + this.ytolerance && isNoise(fn, height, t);
    const isReached = (place: Sample) =>
      direction * (turn[1] - place[1]) <= this.ytolerance && !isPole(place);
    const level = this._findLevelPlace(before, after, fn);
    if (level && isReached(level)) return level;
    if (this._hasTooMany()) return undefined;
    const farthest = bisectExtremum(...before, ...turn, ...after, fn);
    return farthest && isReached(farthest) && !this._isStep(farthest, fn) ? farthest : undefined;
  }

  /** Whether the function jumps there. Steps that are finer than samples only seem to turn. */
  private _isStep([t, value]: Sample, fn: Callable): boolean {
    const reach = this._findReach(t);
    const rise = (way: number) =>
      Math.max(Math.abs(fn(t + way) - value), Math.abs(fn(t - way) - value));
    const height = rise(reach / 256);
    return height > leastStep * this.ytolerance && rise(reach) < leastGrowth * height;
  }

  /** Where the derivative changes its sign. */
  private _findLevelPlace(before: Sample, after: Sample, fn: Callable): Sample | undefined {
    const derivative = this._derivative;
    if (!derivative) return undefined;
    const [start, end] = [before[0], after[0]];
    const level = bisectZero(start, derivative(start), end, derivative(end), derivative);
    const height = level ? fn(level[0]) : Number.NaN;
    return level && Number.isFinite(height) ? [level[0], height] : undefined;
  }
}

/** So many samples on either side of a turn are in order by chance in one of 100,000 cases. */
const leastOrder = 5;

/** Even high roots grow by more with each step away from their zero or tip, unlike what jumps there. */
const leastGrowth = 1.02;

/** Of the tolerance: what rises by less may do so by rounding. */
const leastStep = 1e-3;

/** So far from a place, as a share of the numbers around, rounding has little influence. */
const nearby = 2 ** 16 * Number.EPSILON;

function addTo(list: PointList, [x, y]: Sample): void {
  list.x.push(x);
  list.y.push(y);
}
