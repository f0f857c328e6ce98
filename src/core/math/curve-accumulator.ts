/**
 * Joins samples into polylines, and leaves out those that only continue a straight run.
 *
 * The samples of a polyline are gathered in plain lists of coordinates and looked at when it ends: loops
 * over such lists are several times as fast as a state that changes with every sample.
 */
import { Deadline } from './deadline';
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
  /** When the samples have to be there. */
  deadline?: Deadline;
  /** Where a sample lies in the plane in which lines have to be straight; absent: where it says. */
  map?: (sample: Point) => Point;
}

/** Lists of finished accumulators, for the next ones to fill: new lists would be cleared, and have to grow. */
const spareLists: [xs: Float64Array, ys: Float64Array][] = [];

export class Accumulator {
  readonly xtolerance: number;
  readonly ytolerance: number;
  readonly ztolerance: number;
  readonly map?: (sample: Point) => Point;
  /** The finished polylines. */
  readonly segments: Polyline[] = [];
  /** The coordinates of the samples since the last break: so many of each list count. */
  protected xs: Float64Array;
  protected ys: Float64Array;
  protected zs = new Float64Array(0);
  protected count = 0;
  /** Without one, a slow function or one that is nothing but noise would keep samplers busy for minutes. */
  deadline: Deadline;

  constructor(options: AccumulatorOptions = {}) {
    const {
      xtolerance,
      ytolerance,
      ztolerance,
      tolerance,
      map,
      deadline = new Deadline(),
    } = options;
    this.xtolerance = xtolerance || tolerance || 0;
    this.ytolerance = ytolerance || tolerance || 0;
    this.ztolerance = ztolerance || tolerance || 0;
    this.map = map;
    this.deadline = deadline;
    [this.xs, this.ys] = spareLists.pop() ?? [new Float64Array(64), new Float64Array(64)];
  }

  addPoint(point: Point): void {
    if (this.count === this.xs.length) this.makeRoom(this.count + 1);
    this.xs[this.count] = point[0];
    this.ys[this.count] = point[1];
    if (point.length > 2) {
      if (this.zs.length === 0) this.zs = new Float64Array(this.xs.length);
      this.zs[this.count] = point[2];
    }
    this.count++;
  }

  /** Adds many points in the plane, given by their coordinates. */
  addPoints(xs: Float64Array, ys: Float64Array): void {
    const count = this.count + xs.length;
    if (count > this.xs.length) this.makeRoom(count);
    this.xs.set(xs, this.count);
    this.ys.set(ys, this.count);
    this.count = count;
  }

  /** The next sample starts a new polyline. A single point makes none. */
  breakSegment(): void {
    if (this.count > 1) {
      const kept = this._simplify();
      if (kept.length > 1) this.segments.push(this._write(kept));
    }
    this.count = 0;
  }

  /** Takes no more samples after that. */
  finish(): { segments: Polyline[]; resolved: boolean } {
    this.breakSegment();
    spareLists.push([this.xs, this.ys]);
    this.xs = this.ys = new Float64Array(0);
    return { segments: this.segments, resolved: true };
  }

  protected makeRoom(count: number): void {
    const grow = (list: Float64Array) => {
      const longer = new Float64Array(Math.max(count, 2 * list.length));
      longer.set(list);
      return longer;
    };
    this.xs = grow(this.xs);
    this.ys = grow(this.ys);
    if (this.zs.length > 0) this.zs = grow(this.zs);
  }

  private _write(positions: readonly number[]): Polyline {
    const { xs, ys, zs } = this;
    const segment: Polyline = [];
    for (const position of positions) {
      segment.push(xs[position], ys[position]);
      if (zs.length > 0) segment.push(zs[position]);
    }
    return segment;
  }

  /**
   * The positions of the samples that the polyline needs.
   *
   * A run starts at the last sample that was kept and takes its direction from the one after that. Its
   * samples lie on this line as far as the tolerances tell, so that only the last of them is kept.
   */
  private _simplify(): number[] {
    const { count, xtolerance, ytolerance, ztolerance } = this;
    const [xs, ys, zs] = this._place();
    const isSpatial = zs.length > 0;
    // Without tolerances nothing is left out.
    if (xtolerance < 0 && ytolerance < 0 && (!isSpatial || ztolerance < 0)) {
      return Array.from({ length: count }, (_, position) => position);
    }
    const kept = [0];
    let start = 0;
    let last = 0;
    let wayX = 0;
    let wayY = 0;
    let wayZ = 0;
    let inverseSquare = 0;
    /** How far the last sample is on the way to the first of the run, which ends at 1. */
    let reach = 1;
    const longX = longWay(xtolerance);
    const longY = longWay(ytolerance);
    const longZ = longWay(ztolerance);
    for (let index = 1; index < count; index++) {
      let x = xs[index] - xs[start];
      let y = ys[index] - ys[start];
      let z = isSpatial ? zs[index] - zs[start] : 0;
      if (last > start) {
        const along = (x * wayX + y * wayY + z * wayZ) * inverseSquare;
        const continues =
          along >= reach &&
          Math.abs(along * wayX - x) <= xtolerance &&
          Math.abs(along * wayY - y) <= ytolerance &&
          Math.abs(along * wayZ - z) <= ztolerance;
        if (continues) {
          reach = along;
          last = index;
          continue;
        }
      }
      if (this._isSame(index, start)) continue;
      if (last > start) {
        kept.push(last);
        start = last;
        x = xs[index] - xs[start];
        y = ys[index] - ys[start];
        z = isSpatial ? zs[index] - zs[start] : 0;
      }
      wayX = x;
      wayY = y;
      wayZ = z;
      inverseSquare = 1 / (x * x + y * y + z * z);
      const isLong =
        Math.abs(x) > longX || Math.abs(y) > longY || (isSpatial && Math.abs(z) > longZ);
      // Nothing but a pole leads that far: a line from there is all but upright, and would pass beside the next samples.
      reach = isLong ? Number.POSITIVE_INFINITY : 1;
      last = index;
    }
    if (last > start) kept.push(last);
    return kept;
  }

  /** The coordinates in which lines have to be straight. */
  private _place(): [xs: Float64Array, ys: Float64Array, zs: Float64Array] {
    const { xs, ys, zs, count, map } = this;
    if (!map) return [xs, ys, zs];
    const mapped = [new Float64Array(count), new Float64Array(count)];
    for (let index = 0; index < count; index++) {
      [mapped[0][index], mapped[1][index]] = map([xs[index], ys[index]]);
    }
    return [mapped[0], mapped[1], zs];
  }

  private _isSame(a: number, b: number): boolean {
    const { xs, ys, zs } = this;
    return xs[a] === xs[b] && ys[a] === ys[b] && zs[a] === zs[b];
  }
}

/** So many tolerances, if there is one, are far more than a view has. */
function longWay(tolerance: number): number {
  return 2 ** 32 * tolerance || Number.POSITIVE_INFINITY;
}
