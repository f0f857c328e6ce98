/**
 * The integral of one function from one point to many others, as a curve of it needs.
 *
 * The distances from the point are divided into octaves, 1 to 2, 2 to 4 and so on, and these into
 * cells small enough that one polynomial fits the function there. Its integral then tells the rest of
 * the way without another call of the function. Cells lie at fixed places and are made when they are
 * first needed, so that no result depends on those asked for before.
 */

import type { Callable } from '../poi';
import { quad, quadOnce } from '../quadrature';
import { noiseOf } from './noise';
import { Polynomial, placesBetween } from './polynomial';
import { toInfinity } from './stretches';

/** All octaves up to this power of two are one integral: the function may have a pole at the point. */
const FIRST_OCTAVE = -10;
/** When an octave needs more cells, there are no polynomials that fit. */
const MOST_CELLS = 20_000;
/** How often an octave is halved before cells in which the function still grows count as poles. */
const POLE_DEPTH = 12;
/** Those are left to the quadrature, which takes as long as this many cells. */
const CELLS_OF_POLE = 50;
/** Where cells are hardly wider than the distance of two numbers. */
const DEEPEST = 60;
/** How much a polynomial may be wrong, compared with the function in the cell. */
const VALUE_TOLERANCE = 1e-13;
/** How much the integral over a cell may be wrong, compared with the integral up to there. */
const SUM_TOLERANCE = 1e-15;
/** So much may come from rounding where terms cancel out, compared with the function in the cell. */
const MOST_NOISE = 1e-7;
/** Numbers below have fewer digits. */
const SMALLEST = 1e-290;

/** The integral of f from `start` as a function of its end. The marks are those of `quadOnce`. */
export function integralFrom(
  f: Callable,
  start: number,
  marks: readonly number[] = [],
): (end: number) => number {
  if (Number.isNaN(start)) return () => Number.NaN;
  return Number.isFinite(start) ? fromPoint(f, start, marks) : fromInfinity(f, start, marks);
}

function fromPoint(f: Callable, start: number, marks: readonly number[]): Callable {
  const before = new Distances(f, start, -1, marks);
  const after = new Distances(f, start, 1, marks);
  return (end) => {
    if (!Number.isFinite(end)) return quad(f, start, end);
    return end < start ? -before.integrate(start - end) : after.integrate(end - start);
  };
}

/** The way from infinity to 0 is drawn onto 0 to 1. From there on it goes in plain numbers. */
function fromInfinity(f: Callable, start: number, marks: readonly number[]): Callable {
  const direction = start > 0 ? 1 : -1;
  const draw = (x: number) => 1 / (1 + direction * x);
  const drawnMarks = marks.filter((mark) => direction * mark > 0).map(draw);
  const toZero = new Distances(toInfinity(f, 0, direction), 0, 1, drawnMarks);
  const beyondZero = fromPoint(f, 0, marks);
  return (end) => {
    if (!Number.isFinite(end)) return quad(f, start, end);
    if (direction * end >= 0) return -direction * toZero.integrate(draw(end));
    return -direction * toZero.integrate(1) + beyondZero(end);
  };
}

/** The integrals of f over any distance from a point, in one direction. */
class Distances {
  private readonly _octaves = new Map<number, Octave>();
  private readonly _distantMarks: number[];

  constructor(
    private readonly _f: Callable,
    private readonly _start: number,
    private readonly _direction: 1 | -1,
    private readonly _marks: readonly number[],
  ) {
    this._distantMarks = _marks.map((mark) => _direction * (mark - _start));
  }

  integrate(distance: number): number {
    if (!(distance > 0)) return distance;
    let power = Math.floor(Math.log2(distance));
    if (2 ** power > distance) power--;
    return this._octave(power).upTo(distance);
  }

  private _octave(power: number): Octave {
    let octave = this._octaves.get(power);
    if (!octave) {
      const { _f, _start, _direction, _distantMarks } = this;
      const f = (distance: number) => _f(_start + _direction * distance);
      const rounding = Number.EPSILON * (Math.abs(_start) + 2 ** power);
      octave = new Octave(f, _distantMarks, 2 ** power, this._before(power), rounding);
      this._octaves.set(power, octave);
    }
    return octave;
  }

  /** The integral up to the octave. */
  private _before(power: number): number {
    if (power > FIRST_OCTAVE) return this._octave(power - 1).upTo(2 ** power);
    const end = this._start + this._direction * 2 ** power;
    return this._direction * quadOnce(this._f, this._start, end, this._marks);
  }
}

class Octave {
  cellsLeft = MOST_CELLS;
  /** The largest value that was seen before the octave was divided. */
  largest = 0;
  private _cell?: Cell;

  constructor(
    readonly f: Callable,
    readonly marks: readonly number[],
    readonly start: number,
    /** The integral up to the start. */
    readonly before: number,
    /** How exactly places can be told. */
    readonly rounding: number,
  ) {}

  upTo(distance: number): number {
    if (distance === this.start || Number.isNaN(this.before)) return this.before;
    this._cell ??= new Cell(this, this.start, 2 * this.start, 0, this.before);
    const value = this._cell.upTo(distance);
    return this.cellsLeft < 0 ? Number.NaN : value;
  }
}

class Cell {
  /** Undefined where no polynomial fits. */
  private readonly _integral?: Polynomial;
  private readonly _isEmpty: boolean = false;
  private readonly _hasPole: boolean = false;
  private _left?: Cell;
  private _right?: Cell;
  private _end?: number;

  constructor(
    private readonly _octave: Octave,
    private readonly _from: number,
    private readonly _to: number,
    private readonly _depth: number,
    /** The integral up to the start of the cell. */
    private readonly _before: number,
  ) {
    const { f, marks } = _octave;
    const values = placesBetween(_from, _to);
    let largest = 0;
    let gaps = 0;
    for (let index = 0; index < values.length; index++) {
      const value = f(values[index]);
      values[index] = value;
      if (!Number.isFinite(value)) gaps++;
      else if (Math.abs(value) > largest) largest = Math.abs(value);
    }
    const marksInside = marks.filter((mark) => mark > _from && mark < _to);
    if (_depth === 0) {
      const peaks = marksInside.map((mark) => heightOfPeak(_octave, mark)).filter(Number.isFinite);
      _octave.largest = Math.max(largest, ...peaks);
    }
    _octave.cellsLeft--;
    this._isEmpty = gaps === values.length || _octave.cellsLeft < 0;
    if (this._isEmpty) return;
    if (gaps === 0) {
      const polynomial = Polynomial.through(values, _from, _to);
      if (this._fits(polynomial, largest, marksInside)) {
        this._integral = polynomial.integrate();
        return;
      }
    }
    const isGrowing = gaps > 0 || largest > 16 * _octave.largest;
    this._hasPole = _depth === DEEPEST || (_depth >= POLE_DEPTH && isGrowing);
    if (this._hasPole) _octave.cellsLeft -= CELLS_OF_POLE;
  }

  /** The integral up to a place in the cell. */
  upTo(x: number): number {
    if (x === this._to) {
      this._end ??= this._integrate(x);
      return this._end;
    }
    return this._integrate(x);
  }

  private _integrate(x: number): number {
    if (this._integral) return this._before + this._integral.at(x);
    if (this._isEmpty) return Number.NaN;
    const { _octave, _from, _to, _depth, _before } = this;
    if (this._hasPole) return _before + quad(_octave.f, _from, x);
    const middle = (_from + _to) / 2;
    this._left ??= new Cell(_octave, _from, middle, _depth + 1, _before);
    if (x <= middle) return this._left.upTo(x);
    const value = this._left.upTo(middle);
    if (Number.isNaN(value)) return value;
    this._right ??= new Cell(_octave, middle, _to, _depth + 1, value);
    return this._right.upTo(x);
  }

  /** Also away from the places that it was made from, and where the function may have a peak. */
  private _fits(polynomial: Polynomial, largest: number, marks: readonly number[]): boolean {
    const { f, rounding } = this._octave;
    const width = this._to - this._from;
    let tolerance = Math.max(
      // Where the function is steep, the rounding of places blurs its values.
      largest * Math.max(VALUE_TOLERANCE, (8 * rounding) / width),
      (SUM_TOLERANCE * Math.abs(this._before)) / width,
      SMALLEST,
    );
    if (!(polynomial.remainder <= tolerance)) {
      // So does that of terms that cancel out.
      tolerance = (16 * noiseOf({ f, from: this._from, to: this._to })) / width;
      if (!(tolerance <= MOST_NOISE * largest && polynomial.remainder <= tolerance)) return false;
    }
    const isClose = (x: number) => Math.abs(polynomial.at(x) - f(x)) <= 100 * tolerance;
    return isClose(this._from + 0.382 * width) && marks.every(isClose);
  }
}

/** Infinite at a pole, which may seem to have a height because its place is rounded. */
function heightOfPeak({ f, rounding }: Octave, mark: number): number {
  const [height, beside] = [mark, mark + 64 * rounding].map((place) => Math.abs(f(place)));
  return height <= 2 * beside ? height : Number.POSITIVE_INFINITY;
}
