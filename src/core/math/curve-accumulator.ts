/**
 * Joins samples into polylines, and leaves out those that only continue a straight run.
 *
 * A polyline is simplified when it ends: loops over a whole list are several times as fast as a state
 * that every sample changes.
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
  /** The finished polylines. */
  readonly segments: Polyline[] = [];
  /** Every sample since the last break. */
  protected samples: Polyline = [];
  private _dimensions = 2;

  constructor(options: AccumulatorOptions = {}) {
    const { xtolerance, ytolerance, ztolerance, tolerance, map } = options;
    this.xtolerance = xtolerance || tolerance || 0;
    this.ytolerance = ytolerance || tolerance || 0;
    this.ztolerance = ztolerance || tolerance || 0;
    this.map = map;
  }

  addPoint(point: Point): void {
    this.samples.push(point[0], point[1]);
    this._dimensions = point.length;
    if (point.length > 2) this.samples.push(point[2]);
  }

  /** The next sample starts a new polyline. A single point makes none. */
  breakSegment(): void {
    if (this.samples.length === 0) return;
    const segment = this._keepsAll() ? this.samples : this._simplify();
    if (segment.length > this._dimensions) this.segments.push(segment);
    this.samples = [];
  }

  finish(): { segments: Polyline[]; resolved: boolean } {
    this.breakSegment();
    return { segments: this.segments, resolved: true };
  }

  /** Without tolerances nothing is left out. */
  private _keepsAll(): boolean {
    return (
      this.xtolerance < 0 && this.ytolerance < 0 && (this._dimensions < 3 || this.ztolerance < 0)
    );
  }

  /**
   * A run starts at the last point that was kept and takes its direction from the first sample after
   * that. Its samples lie on this line as far as the tolerances tell, so that only the last is kept.
   */
  private _simplify(): Polyline {
    const { samples, map, xtolerance, ytolerance, ztolerance, _dimensions: dimensions } = this;
    const places = map ? mapSamples(samples, map) : samples;
    const isSpatial = dimensions > 2;
    const segment: Polyline = [];
    /** The positions of the start and of the last sample of the run. */
    let start = 0;
    let last = 0;
    let [wayX, wayY, wayZ, inverseSquare] = [0, 0, 0, 0];
    /** How far the last sample is on the way to the first, which ends at 1. */
    let reach = 1;
    for (let index = dimensions; index < samples.length; index += dimensions) {
      let x = places[index] - places[start];
      let y = places[index + 1] - places[start + 1];
      let z = isSpatial ? places[index + 2] - places[start + 2] : 0;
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
      const repeatsStart =
        samples[index] === samples[start] &&
        samples[index + 1] === samples[start + 1] &&
        (!isSpatial || samples[index + 2] === samples[start + 2]);
      if (repeatsStart) continue;

      if (last > start) {
        for (let at = start; at < start + dimensions; at++) segment.push(samples[at]);
        start = last;
        x = places[index] - places[start];
        y = places[index + 1] - places[start + 1];
        z = isSpatial ? places[index + 2] - places[start + 2] : 0;
      }
      [wayX, wayY, wayZ] = [x, y, z];
      inverseSquare = 1 / (x * x + y * y + z * z);
      reach = 1;
      last = index;
    }
    for (let at = start; at < start + dimensions; at++) segment.push(samples[at]);
    for (let at = last; last > start && at < last + dimensions; at++) segment.push(samples[at]);
    return segment;
  }
}

function mapSamples(samples: Polyline, map: (sample: Point) => Point): Polyline {
  const places: Polyline = [];
  for (let index = 0; index < samples.length; index += 2) {
    const [x, y] = map([samples[index], samples[index + 1]]);
    places.push(x, y);
  }
  return places;
}
