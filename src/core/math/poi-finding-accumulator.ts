/**
 * Joins the samples of a function into polylines, and finds its zeros, extrema and intercept on the
 * way: zeros and extrema between samples that are joined, and zeros at the ends of each polyline.
 */
import { Accumulator, type AccumulatorOptions } from './curve-accumulator';
import {
  bisectExtremum,
  bisectJump,
  bisectZero,
  type Callable,
  flatCenter,
  type Sample,
} from './poi';
import type { BranchPOI, PointList } from './sketch-branch';
import { workerconfig } from './workerconfig';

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
}

export default class POIFindingAccumulator extends Accumulator {
  readonly poiData = emptyPOI();
  /** The last sample beside zero, and the first on zero after it. */
  private _beforeZero?: Sample;
  private _onZero?: Sample;
  /** Two samples of different height, and one as high as the second after them. */
  private _beforeTurn?: Sample;
  private _atTurn?: Sample;
  private _afterPlateau?: Sample;

  /** Without the function only what is added by name is found; the derivative makes extrema exact. */
  constructor(
    private readonly _options: Options,
    private readonly _fn?: Callable,
    private readonly _derivative?: Callable,
  ) {
    super(_options);
  }

  override addPoint(sample: Sample): void {
    if (this.segment.length === 0 && this._endsOnZero(sample)) this._addZero(sample);
    if (this._fn) {
      this._lookForZero(sample, this._fn);
      this._lookForExtremum(sample, this._fn);
    }
    super.addPoint(sample);
  }

  override breakSegment(): void {
    this._beforeZero = this._onZero = undefined;
    this._beforeTurn = this._atTurn = this._afterPlateau = undefined;
    this.flushPending();
    if (this.segment.length > 2) {
      const [t, value] = this.segment.slice(-2);
      if (this._endsOnZero([t, value])) this._addZero([t, value]);
    }
    super.breakSegment();
  }

  override finish(): { segments: number[][]; resolved: boolean; poi: CurvePOI } {
    return { ...super.finish(), poi: this._getPOI() };
  }

  /** The zero of constant + slope · t, in place of any that were found. */
  addLinearZero([constant, slope]: readonly [constant: number, slope: number]): void {
    const t = -constant / slope;
    if (this._isInside(t)) this.poiData.zeros = { x: [t], y: [0] };
  }

  addLinearIntercept([constant]: readonly [constant: number, slope: number]): void {
    if (this._isInside(0)) this.poiData.intercept = { x: [0], y: [constant] };
  }

  /** Where the view cuts off a curve that only comes near zero, it does not end. */
  private _endsOnZero([t, value]: Sample): boolean {
    const { min, max } = this._options;
    return value === 0 || (isNearZero(value) && t !== min && t !== max);
  }

  private _isInside(t: number): boolean {
    const { min = Number.NaN, max = Number.NaN } = this._options;
    return min <= t && t <= max;
  }

  private _getPOI(): CurvePOI {
    if (!workerconfig.pointsOfInterest) return emptyPOI();
    const intercept = this._fn?.(0);
    if (intercept !== undefined && Number.isFinite(intercept)) {
      this.poiData.intercept = { x: [0], y: [intercept] };
    }
    return this.poiData;
  }

  private _addZero(point: Sample | undefined): void {
    if (point) addTo(this.poiData.zeros, point);
  }

  private _lookForZero(sample: Sample, fn: Callable): void {
    const { _beforeZero: before, _onZero: onZero } = this;
    const value = sample[1];
    if (!before) {
      // The start of the polyline is a zero of its own.
      if (!isNearZero(value)) this._beforeZero = sample;
      return;
    }
    if (value === 0) {
      this._onZero ??= sample;
      return;
    }
    if (before[1] > 0 !== value > 0) {
      this._addZero(
        onZero
          ? flatCenter(...before, ...onZero, ...sample, fn)
          : bisectZero(...before, ...sample, fn),
      );
    }
    this._beforeZero = sample;
    this._onZero = undefined;
  }

  private _lookForExtremum(sample: Sample, fn: Callable): void {
    const { _beforeTurn: before, _atTurn: turn, _afterPlateau: plateau } = this;
    const value = sample[1];
    if (!before || !turn) {
      // A level start has no direction yet.
      if (!before || value === before[1]) this._beforeTurn = sample;
      else this._atTurn = sample;
      return;
    }
    if (value === turn[1]) {
      this._afterPlateau ??= sample;
      return;
    }
    if (value > turn[1] !== turn[1] > before[1]) {
      if (plateau) this._addPlateau(before, turn, plateau, sample, fn);
      else this._addTurn(before, turn, sample, fn);
    }
    this._beforeTurn = plateau ?? turn;
    this._atTurn = sample;
    this._afterPlateau = undefined;
  }

  private _addTurn(before: Sample, turn: Sample, after: Sample, fn: Callable): void {
    const extremum = this._findExtremum(before, turn, after, fn);
    if (!extremum) return;
    addTo(this.poiData.extrema, extremum);
    const [t, value] = extremum;
    const isLater = t > this.segment[this.segment.length - 2];
    const jump = bisectJump(...before, t, value, ...after, fn, this.ytolerance);
    // The polyline goes through the extremum itself, not past it.
    if (isLater && !jump) this._replacePending(extremum);
  }

  /** Two samples of the same height are a level stretch, or stand on either side of a peak. */
  private _addPlateau(
    before: Sample,
    start: Sample,
    end: Sample,
    after: Sample,
    fn: Callable,
  ): void {
    const middle = (start[0] + end[0]) / 2;
    const value = fn(middle);
    const extremum =
      value === start[1]
        ? flatCenter(...before, ...start, ...after, fn)
        : this._findExtremum(start, [middle, value], end, fn);
    if (extremum) addTo(this.poiData.extrema, extremum);
  }

  private _findExtremum(
    before: Sample,
    turn: Sample,
    after: Sample,
    fn: Callable,
  ): Sample | undefined {
    const derivative = this._derivative;
    if (derivative) {
      const [start, end] = [before[0], after[0]];
      const level = bisectZero(start, derivative(start), end, derivative(end), derivative);
      if (level) return [level[0], fn(level[0])];
    }
    return bisectExtremum(...before, ...turn, ...after, fn);
  }
}

/** Close enough to zero to count where a polyline ends. */
function isNearZero(value: number): boolean {
  return Math.abs(value) < 5e-8;
}

function addTo(list: PointList, [x, y]: Sample): void {
  list.x.push(x);
  list.y.push(y);
}
