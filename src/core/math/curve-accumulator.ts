/**
 * Joins samples into polylines, and leaves out those that only continue a straight run.
 *
 * A run starts at the last committed point and takes its direction from the pivot, the first sample
 * after that. The samples of the run lie on this line as far as the tolerances tell, so that only the
 * last of them, the pending point, is needed.
 */
import type { Polyline } from './sketch-branch';

/** Two or three coordinates. The first is the independent variable, if there is one. */
export type Point = readonly number[];

export interface AccumulatorOptions {
  /** How far the polyline may stray from the samples in each coordinate, in graph units. */
  xtolerance?: number;
  ytolerance?: number;
  ztolerance?: number;
  /** For the coordinates without a tolerance of their own. */
  tolerance?: number;
  /** Where a sample lies in the plane in which lines have to be straight; absent: where it says. */
  map?: (sample: Point) => Point;
}

export class Accumulator {
  readonly xtolerance: number;
  readonly ytolerance: number;
  readonly ztolerance: number;
  readonly map?: (sample: Point) => Point;
  /** The finished polylines, and the one that is being built. */
  readonly segments: Polyline[] = [];
  segment: Polyline = [];
  pendingPoint: Point | undefined = undefined;
  dimensions = 2;
  // The current run, as mapped: where it starts, the way to the pivot, and how far the pending point
  // is on this way, which ends at 1.
  private _start: Point = [];
  private _way: Point = [];
  private _inverseSquare = 0;
  private _reach = 1;

  constructor(options: AccumulatorOptions = {}) {
    const { xtolerance, ytolerance, ztolerance, tolerance, map } = options;
    this.xtolerance = xtolerance || tolerance || 0;
    this.ytolerance = ytolerance || tolerance || 0;
    this.ztolerance = ztolerance || tolerance || 0;
    this.map = map;
  }

  addPoint(point: Point): void {
    this.dimensions = point.length;
    if (this.segment.length === 0 || this._keepsAll()) {
      this._commit(point);
      return;
    }
    const place = this._place(point);
    if (this.pendingPoint && this._continuesLine(place)) {
      this.pendingPoint = point;
      return;
    }
    if (this._repeatsLast(point)) return;
    this.flushPending();
    this._aimAt(place);
    this.pendingPoint = point;
  }

  flushPending(): void {
    if (this.pendingPoint) this._commit(this.pendingPoint);
    this.pendingPoint = undefined;
  }

  /** The next sample starts a new polyline. A single point makes none. */
  breakSegment(): void {
    this.flushPending();
    if (this.segment.length > this.dimensions) this.segments.push(this.segment);
    if (this.segment.length > 0) this.segment = [];
  }

  finish(): { segments: Polyline[]; resolved: boolean } {
    this.breakSegment();
    return { segments: this.segments, resolved: true };
  }

  /** Puts another sample in the place of the last one. */
  protected _replacePending(point: Point): void {
    this.pendingPoint = point;
    this._reach = 1;
  }

  private _commit(point: Point): void {
    this.segment.push(...point);
    this._start = this._place(point);
  }

  private _place(point: Point): Point {
    return this.map ? this.map(point) : point;
  }

  /** Without tolerances nothing is left out. */
  private _keepsAll(): boolean {
    return (
      this.xtolerance < 0 && this.ytolerance < 0 && (this.dimensions < 3 || this.ztolerance < 0)
    );
  }

  private _repeatsLast(point: Point): boolean {
    const { segment, dimensions } = this;
    const last = segment.length - dimensions;
    for (let index = 0; index < dimensions; index++) {
      if (segment[last + index] !== point[index]) return false;
    }
    return true;
  }

  private _aimAt(pivot: Point): void {
    const start = this._start;
    const x = pivot[0] - start[0];
    const y = pivot[1] - start[1];
    const z = pivot.length > 2 ? pivot[2] - start[2] : 0;
    this._way = [x, y, z];
    this._inverseSquare = 1 / (x * x + y * y + z * z);
    this._reach = 1;
  }

  /** Whether the line from the start through the pivot goes on to this place. */
  private _continuesLine(place: Point): boolean {
    const { _start: start, _way: way } = this;
    const x = place[0] - start[0];
    const y = place[1] - start[1];
    const z = place.length > 2 ? place[2] - start[2] : 0;
    const reach = (x * way[0] + y * way[1] + z * way[2]) * this._inverseSquare;
    const continues =
      reach >= this._reach &&
      Math.abs(reach * way[0] - x) <= this.xtolerance &&
      Math.abs(reach * way[1] - y) <= this.ytolerance &&
      Math.abs(reach * way[2] - z) <= this.ztolerance;
    if (continues) this._reach = reach;
    return continues;
  }
}
