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
  private _beforeZero: Sample | undefined = undefined;
  private _onZero: Sample | undefined = undefined;
  /** Two samples of different height, and one as high as the second after them. */
  private _beforeTurn: Sample | undefined = undefined;
  private _atTurn: Sample | undefined = undefined;
  private _afterPlateau: Sample | undefined = undefined;

  /** Without the function only what is added by name is found; the derivative makes extrema exact. */
  constructor(
    private readonly _options: Options,
    private readonly _fn?: Callable,
    private readonly _derivative?: Callable,
  ) {
    super(_options);
  }

  override addPoint(sample: Sample): void {
    if (this.segment.length === 0) this._addEnd(sample);
    if (this._fn) {
      this._lookForZero(sample);
      this._lookForExtremum(sample);
    }
    super.addPoint(sample);
  }

  override breakSegment(): void {
    this._beforeZero = this._onZero = undefined;
    this._beforeTurn = this._atTurn = this._afterPlateau = undefined;
    this.flushPending();
    if (this.segment.length > 2) {
      const [t, value] = this.segment.slice(-2);
      this._addEnd([t, value]);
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

  /** A polyline may end on a zero. Where the view cuts off a curve, it has to be exact. */
  private _addEnd(end: Sample): void {
    const [t, value] = end;
    const { min, max } = this._options;
    const isCutOff = t === min || t === max;
    if (isCutOff ? value === 0 : isNearZero(value)) addTo(this.poiData.zeros, end);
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

  private _lookForZero(sample: Sample): void {
    const value = sample[1];
    const before = this._beforeZero;
    if (!before) {
      // The start of the polyline is a zero of its own.
      if (!isNearZero(value)) this._beforeZero = sample;
    } else if (value === 0) {
      this._onZero ??= sample;
    } else {
      if (before[1] > 0 !== value > 0) this._addCrossing(before, sample);
      this._beforeZero = sample;
      this._onZero = undefined;
    }
  }

  private _addCrossing(before: Sample, after: Sample): void {
    const { _onZero: onZero, _fn: fn } = this;
    if (!fn) return;
    const zero = onZero
      ? flatCenter(...before, ...onZero, ...after, fn)
      : bisectZero(...before, ...after, fn);
    if (zero) addTo(this.poiData.zeros, zero);
  }

  private _lookForExtremum(sample: Sample): void {
    const value = sample[1];
    const before = this._beforeTurn;
    const turn = this._atTurn;
    if (!before || !turn) {
      // A level start has no direction yet.
      if (!before || value === before[1]) this._beforeTurn = sample;
      else this._atTurn = sample;
    } else if (value === turn[1]) {
      this._afterPlateau ??= sample;
    } else {
      if (value > turn[1] !== turn[1] > before[1]) this._addExtremum(before, turn, sample);
      this._beforeTurn = this._afterPlateau ?? turn;
      this._atTurn = sample;
      this._afterPlateau = undefined;
    }
  }

  private _addExtremum(before: Sample, turn: Sample, after: Sample): void {
    const { _afterPlateau: plateau, _fn: fn } = this;
    if (!fn) return;
    const extremum = plateau
      ? this._findOnPlateau(before, turn, plateau, after, fn)
      : this._findExtremum(before, turn, after, fn);
    if (!extremum) return;
    addTo(this.poiData.extrema, extremum);
    const [t, value] = extremum;
    if (plateau || t <= this.segment[this.segment.length - 2]) return;
    // The polyline goes through the extremum itself, not past it.
    const jump = bisectJump(...before, t, value, ...after, fn, this.ytolerance);
    if (!jump) this._replacePending(extremum);
  }

  /** Two samples of the same height are a level stretch, or stand on either side of a peak. */
  private _findOnPlateau(
    before: Sample,
    start: Sample,
    end: Sample,
    after: Sample,
    fn: Callable,
  ): Sample | undefined {
    const middle = (start[0] + end[0]) / 2;
    const value = fn(middle);
    return value === start[1]
      ? flatCenter(...before, ...start, ...after, fn)
      : this._findExtremum(start, [middle, value], end, fn);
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
