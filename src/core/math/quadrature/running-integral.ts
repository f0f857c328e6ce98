/**
 * The integral of one function from one point to many others, as a curve of it needs.
 *
 * The distances from the point are divided into octaves, 1 to 2, 2 to 4 and so on, and these into
 * cells small enough that one polynomial fits the function there. Its integral then tells the rest of
 * the way without another call of the function. Cells lie at fixed places and are made when they are
 * first needed, so that no result depends on those asked for before.
 */

import { isOverLimit } from '../loops';
import type { Callable } from '../poi';
import { quad } from '../quadrature';
import { isNoise } from './noise';
import { Polynomial, placesBetween } from './polynomial';
import { toInfinity } from './stretches';

/** All octaves up to this power of two are one integral: the function may have a pole at the point. */
const FIRST_OCTAVE = -10;
/** When an octave needs more cells, there are no polynomials that fit. */
const MOST_CELLS = 20_000;
/** A cell that was halved so often has a jump or a pole: it is left to the quadrature. */
const DEEPEST = 14;
/** That takes as long as this many cells. */
const CELLS_OF_QUADRATURE = 50;
/** How much a polynomial may be wrong, compared with the function in the cell. */
const VALUE_TOLERANCE = 1e-13;
/** How much the integral over a cell may be wrong, compared with the integral up to there. */
const SUM_TOLERANCE = 1e-15;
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
    marks: readonly number[],
  ) {
    this._distantMarks = marks.map((mark) => _direction * (mark - _start));
  }

  integrate(distance: number): number {
    if (!(distance > 0)) return distance;
    let power = Math.floor(Math.log2(distance));
    if (2 ** power > distance) power--;
    const value = this._octave(power).upTo(distance);
    // It is not kept that time ran out.
    if (Number.isNaN(value) && isOverLimit()) this._octaves.clear();
    return value;
  }

  private _octave(power: number): Octave {
    let octave = this._octaves.get(power);
    if (!octave) {
      const { _f, _start, _direction, _distantMarks } = this;
      const f = (distance: number) => _f(_start + _direction * distance);
      const rounding = Number.EPSILON * (Math.abs(_start) + 2 ** power);
      // In distances it could not be seen that places are rounded.
      const between = (from: number, to: number) =>
        _direction * quad(_f, _start + _direction * from, _start + _direction * to);
      octave = new Octave(f, between, _distantMarks, 2 ** power, this._before(power), rounding);
      this._octaves.set(power, octave);
    }
    return octave;
  }

  /** The integral up to the octave. */
  private _before(power: number): number {
    if (power > FIRST_OCTAVE) return this._octave(power - 1).upTo(2 ** power);
    const end = this._start + this._direction * 2 ** power;
    return this._direction * quad(this._f, this._start, end);
  }
}

class Octave {
  cellsLeft = MOST_CELLS;
  private _cell?: Cell;

  constructor(
    readonly f: Callable,
    /** The quadrature of the same function. */
    readonly between: (from: number, to: number) => number,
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
    const values = placesBetween(_from, _to).map(f);
    let largest = 0;
    let gaps = 0;
    for (const value of values) {
      if (!Number.isFinite(value)) gaps++;
      else if (Math.abs(value) > largest) largest = Math.abs(value);
    }
    const marksInside = marks.filter((mark) => mark > _from && mark < _to);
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
    if (_depth === DEEPEST) _octave.cellsLeft -= CELLS_OF_QUADRATURE;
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
    if (_depth === DEEPEST) return _before + _octave.between(_from, x);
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
    const { remainder } = polynomial;
    const width = this._to - this._from;
    let tolerance = Math.max(
      // Where the function is steep, the rounding of places blurs its values.
      largest * Math.max(VALUE_TOLERANCE, (8 * rounding) / width),
      (SUM_TOLERANCE * Math.abs(this._before)) / width,
      SMALLEST,
    );
    if (!(remainder <= tolerance)) {
      if (!isNoise(remainder, largest, f, this._from, this._to)) return false;
      tolerance = remainder;
    }
    const isClose = (x: number) => Math.abs(polynomial.at(x) - f(x)) <= 100 * tolerance;
    return isClose(this._from + 0.382 * width) && marks.every(isClose);
  }
}
