/**
 * Searches downhill from one start for the parameters that make residuals least, by damped Gauss-Newton
 * steps. At each step the parameters that are linear are solved exactly, so that it only has to search for
 * the others.
 */
import type { Domain } from '../domaintypes';
import { dot, type Matrix, multiply, solveSquare, type Vector } from '../linear-algebra';
import { type Factorization, qrOfColumns, qrSolve } from '../qr';

/** One number for every data point, from all parameters. */
export type VectorFunction = (...parameters: number[]) => Vector;

/** Residuals with their parameters divided into the linear ones and those to search for. */
export interface Problem {
  residuals: VectorFunction;
  derivatives: readonly VectorFunction[];
  linear: readonly number[];
  searched: readonly number[];
  /** Where each parameter may lie, as far as that is known. */
  domains?: readonly Domain[];
  /**
   * Whether each parameter is measured by its own effect, so that units do not matter. Otherwise all are
   * taken for numbers about 1, as general starts suppose.
   */
  isScaled?: boolean;
}

export class Descent {
  solution: Vector;
  MSE: number;

  private _residuals: Vector;
  private _linearPart: LinearPart | undefined;
  private _damping = 0.001;
  private _steps = 0;
  private _isDone = false;

  constructor(
    private readonly _problem: Problem,
    start: Vector,
  ) {
    const place = solveLinear(_problem, start);
    this.solution = place.solution;
    this.MSE = place.MSE;
    this._residuals = place.residuals;
    this._linearPart = place.linearPart;
  }

  /** Goes on until so many steps have been tried since the start, or none can help any more. */
  advance(maxIterations: number): this {
    const { derivatives, searched } = this._problem;
    while (this._steps < maxIterations && !this._isDone && Number.isFinite(this.MSE)) {
      const slopes = searched.map((k) => derivatives[k](...this.solution).map(finiteOrZero));
      const remainders = slopes.map((slope) => removeLinear(this._linearPart, slope));
      const gradient = multiply(slopes, removeLinear(this._linearPart, this._residuals));
      const curvature = slopes.map((slope) => multiply(remainders, slope));
      this._isDone = !gradient.every(Number.isFinite);
      let hasImproved = false;
      while (this._steps < maxIterations && !this._isDone && !hasImproved) {
        hasImproved = this._tryStep(curvature, gradient);
      }
    }
    return this;
  }

  private _tryStep(curvature: Matrix, gradient: Vector): boolean {
    this._steps++;
    const { searched, isScaled } = this._problem;
    const damped = curvature.map((row, i) =>
      row.map((value, j) => (i === j ? value + this._damping * ((isScaled && value) || 1) : value)),
    );
    const step = this._solveWithinDomains(damped, gradient);
    const trial = solveLinear(this._problem, moveParameters(this.solution, searched, step));
    if (trial.MSE < this.MSE) {
      this.solution = trial.solution;
      this.MSE = trial.MSE;
      this._residuals = trial.residuals;
      this._linearPart = trial.linearPart;
      this._damping *= 0.1;
      return true;
    }
    // What the step promises can be less than the rounding errors of the mean square.
    const promise = dot(step, gradient) / this._residuals.length;
    this._isDone = promise <= Number.EPSILON * this.MSE;
    this._damping = Math.max(this._damping, 1e-64) * 2;
    return false;
  }

  /**
   * The step down. Parameters that would leave their domains are held at the end of it, and the others take
   * the steps that are best with that: were the whole step made shorter instead, all would have to stop there.
   */
  private _solveWithinDomains(matrix: Matrix, gradient: Vector): Vector {
    const { domains, searched } = this._problem;
    const limit = (change: number, i: number) =>
      limitChange(change, this.solution[searched[i]], domains?.[searched[i]]);
    const [rows, target] = [[...matrix], [...gradient]];
    const free = new Set(gradient.keys());
    for (;;) {
      const step = solveSquare(rows, target);
      const leaving = [...free].filter((i) => step[i] !== limit(step[i], i));
      if (leaving.length === 0) return step;
      // Those that only follow others out may turn back once these are held.
      const leading = leaving.filter((i) => step[i] * gradient[i] > 0);
      for (const i of leading.length > 0 ? leading : leaving) {
        free.delete(i);
        rows[i] = gradient.map((_, j) => Number(i === j));
        target[i] = limit(step[i], i);
      }
    }
  }
}

/** What is taken off the value, and brings it no further than almost to the end of its domain, which may be open. */
function limitChange(change: number, value: number, domain: Domain | undefined): number {
  if (domain?.type !== 'known') return change;
  const [min, max] = domain.bounds;
  return Math.min(Math.max(change, 0.999 * (value - max)), 0.999 * (value - min));
}

/** One point without a slope, such as that of a power at 0, must not keep the others from being used. */
function finiteOrZero(slope: number): number {
  return Number.isFinite(slope) ? slope : 0;
}

/** The parameters with a step taken off those at the given indices. */
function moveParameters(parameters: Vector, indices: readonly number[], step: Vector): Vector {
  const moved = [...parameters];
  for (const [i, k] of indices.entries()) moved[k] -= step[i];
  return moved;
}

/** The derivatives by the linear parameters at one point, divided by their sizes if they are scaled. */
interface LinearPart {
  columns: Vector[];
  factors: Factorization;
}

interface Place {
  solution: Vector;
  residuals: Vector;
  MSE: number;
  linearPart: LinearPart | undefined;
}

/** The parameters with the linear ones at their best. */
export function solveLinear(
  { residuals, derivatives, linear, isScaled }: Problem,
  at: Vector,
): Place {
  let solution = at;
  let linearPart: LinearPart | undefined;
  if (linear.length > 0) {
    const slopes = linear.map((k) => derivatives[k](...at));
    const sizes = slopes.map((slope) => (isScaled && largest(slope)) || 1);
    const columns = slopes.map((slope, i) =>
      sizes[i] === 1 ? slope : slope.map((value) => value / sizes[i]),
    );
    linearPart = { columns, factors: qrOfColumns(columns) };
    const step = qrSolve(linearPart.factors, residuals(...at), { regularize: true });
    const change = step.map((value, i) => value / sizes[i]);
    solution = moveParameters(at, linear, change);
  }
  const values = residuals(...solution);
  return { solution, residuals: values, MSE: dot(values, values) / values.length, linearPart };
}

/** The squares of the entries can be too large or too small for numbers. */
function largest(vector: Vector): number {
  return vector.reduce((size, value) => Math.max(size, Math.abs(value)), 0);
}

/** What remains of a vector once the linear parameters have taken up all they can. */
function removeLinear(part: LinearPart | undefined, vector: Vector): Vector {
  if (!part) return vector;
  const { columns, factors } = part;
  const taken = qrSolve(factors, vector, { regularize: true });
  return vector.map((value, i) => {
    let sum = 0;
    for (let k = 0; k < columns.length; k++) sum += columns[k][i] * taken[k];
    return value - sum;
  });
}
