/**
 * The samples of one plot.
 *
 * A sample is known by its position in plain lists of numbers: records would keep the garbage collector
 * busy, because there are some hundred thousand. New samples have their values only after `evaluate`, which
 * computes them together. That is several times as fast as one after the other, so every stage of the plot
 * works on many cells or edges at once: it notes the places, evaluates them, and looks at the values.
 */
import type { ComparatorInfo } from '../comparators';
import type { Deadline } from '../deadline';
import { evaluateAll } from '../functions';
import type { SamplingRegion } from '../plotter/domain';
import { silence } from '../rounding-noise';

export type Surface = (x: number, y: number) => number;

/** The position of a sample in the lists. */
export type Sample = number;

/** Places in the plane, and the values there. */
class Places {
  xs = new Float64Array(4096);
  ys = new Float64Array(4096);
  /** NaN where there is none, which counts as not positive. */
  values = new Float64Array(4096);
  count = 0;
  /** So many have their values. */
  private _evaluated = 0;

  constructor(
    readonly fn: Surface,
    /** What stands for 0, also where only rounding keeps the function from it. */
    private readonly _zero: number,
    /** Of the largest coordinates. */
    private readonly _size: number,
  ) {}

  add(x: number, y: number): Sample {
    if (this.count === this.xs.length) this._grow();
    this.xs[this.count] = x;
    this.ys[this.count] = y;
    return this.count++;
  }

  evaluate(): void {
    const { fn, xs, ys, values, count, _evaluated: start } = this;
    evaluateAll(fn, values, start, count, xs, ys);
    silence(fn, values, [start, count], [xs, ys], this._size, this._zero);
    this._evaluated = count;
  }

  /** The lists stay the same until so many places have been added. */
  makeRoom(count: number): void {
    while (this.xs.length < this.count + count) this._grow();
  }

  /** Makes room for so many new places, instead of all that there were. */
  replace(count: number): void {
    this.keep(0);
    this.makeRoom(count);
    this.count = count;
  }

  /** Forgets all but the first. */
  keep(count: number): void {
    this.count = count;
    this._evaluated = Math.min(this._evaluated, count);
  }

  private _grow(): void {
    for (const name of ['xs', 'ys', 'values'] as const) {
      const longer = new Float64Array(2 * this[name].length);
      longer.set(this[name]);
      this[name] = longer;
    }
  }
}

export class Samples extends Places {
  /** For places whose values are looked at only once. */
  readonly probes: Places;
  /** Whether lines count on which the function comes up to 0 but no further. */
  readonly hasTouchesFromBelow: boolean;
  private _brackets = new Float64Array(6 * 4096);

  constructor(
    fn: Surface,
    /** How far the function is followed, and how exactly. */
    readonly domain: SamplingRegion,
    /** Without one, a slow function that is nothing but noise would take minutes. */
    readonly deadline: Deadline,
    { inclusive, direction }: ComparatorInfo,
  ) {
    const zero = inclusive && direction !== 0 ? Number.MIN_VALUE : 0;
    const { xmin, xmax, ymin, ymax } = domain;
    const size = Math.max(-xmin, xmax, -ymin, ymax);
    super(fn, zero, size);
    this.probes = new Places(fn, zero, size);
    this.hasTouchesFromBelow = inclusive;
  }

  /** Room for the search on so many edges, which is used again for the next search. */
  getBrackets(count: number): Float64Array {
    if (this._brackets.length < 6 * count) this._brackets = new Float64Array(6 * count);
    return this._brackets;
  }

  addMiddle(a: Sample, b: Sample): Sample {
    const { xs, ys } = this;
    return this.add((xs[a] + xs[b]) / 2, (ys[a] + ys[b]) / 2);
  }

  isPositive(sample: Sample): boolean {
    return this.values[sample] > 0;
  }

  isOutside(sample: Sample): boolean {
    const { xmin, xmax, ymin, ymax } = this.domain;
    const x = this.xs[sample];
    const y = this.ys[sample];
    return x < xmin || x > xmax || y < ymin || y > ymax;
  }

  /** How many tolerances long a way is, in the direction in which there are more. */
  countTolerances(x: number, y: number): number {
    const { xtolerance, ytolerance } = this.domain;
    return Math.max(Math.abs(x) / xtolerance, Math.abs(y) / ytolerance);
  }

  /** 1 for each sample of the positive region, as far as that is followed. */
  findRegion(): Uint8Array {
    const region = new Uint8Array(this.count);
    for (let sample = 0; sample < this.count; sample++) {
      region[sample] = Number(this.isPositive(sample) && !this.isOutside(sample));
    }
    return region;
  }
}
