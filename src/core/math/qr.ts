/**
 * Factorises matrices by Householder reflections with column pivoting, and solves least-squares
 * problems with the factors. A search does so at every step, over all data points: hence the plain loops.
 */

import { dot, type Matrix, transpose, type Vector } from './linear-algebra';

export interface Factorization {
  /** One reflector a step; the j-th works on the rows from j on. */
  reflectors: Vector[];
  /** The reduced matrix, whose upper triangle counts. */
  r: Matrix;
  /** The column that was swapped into place at each step. */
  p: number[];
}

export function qr(matrix: Matrix, options: { mutateInput?: boolean } = {}): Factorization {
  const columns = transpose(matrix);
  const { reflectors, p } = reduceColumns(columns);
  const r = options.mutateInput ? matrix : matrix.map((row) => row.slice());
  for (const [i, row] of r.entries()) for (const j of row.keys()) row[j] = columns[j][i];
  return { reflectors, r, p };
}

/** The factors of a matrix that is given by its columns. Of the reduced matrix, only the rows that count. */
export function qrOfColumns(columns: readonly Vector[]): Factorization {
  const reduced = columns.map((column) => column.slice());
  const { reflectors, p } = reduceColumns(reduced);
  return { reflectors, r: reflectors.map((_, i) => reduced.map((column) => column[i])), p };
}

function reduceColumns(columns: Vector[]): Pick<Factorization, 'reflectors' | 'p'> {
  const reflectors: Vector[] = [];
  const p: number[] = [];
  for (let j = 0; j < Math.min(columns[0]?.length ?? 0, columns.length); j++) {
    const pivot = findPivot(columns, j);
    [columns[j], columns[pivot]] = [columns[pivot], columns[j]];
    const reflector = makeReflector(columns[j], j);
    const squares = dot(reflector, reflector);
    for (let c = j; c < columns.length; c++) reflect(columns[c], reflector, squares);
    reflectors.push(reflector);
    p.push(pivot);
  }
  return { reflectors, p };
}

/** The column from j on that has the largest entries from row j on. */
function findPivot(columns: readonly Vector[], j: number): number {
  let pivot = j;
  let largest = Number.NEGATIVE_INFINITY;
  for (let c = j; c < columns.length; c++) {
    const column = columns[c];
    let squares = 0;
    for (let i = j; i < column.length; i++) squares += column[i] * column[i];
    if (squares > largest) {
      largest = squares;
      pivot = c;
    }
  }
  return pivot;
}

/** The vector whose reflection leaves only entry j of the column, of those from j on. */
function makeReflector(column: Vector, j: number): Vector {
  const reflector = column.slice(j);
  if (reflector.length === 1) return [1];
  const length = Math.sqrt(dot(reflector, reflector));
  if (length === 0) reflector[0] = 1;
  else reflector[0] += reflector[0] < 0 ? -length : length;
  return reflector;
}

/** Reflects the last entries of a vector, as many as the reflector has, in place. */
function reflect(vector: Vector, reflector: Vector, squares: number): void {
  const start = vector.length - reflector.length;
  let product = 0;
  for (let i = 0; i < reflector.length; i++) product += reflector[i] * vector[start + i];
  const factor = (2 * product) / squares;
  for (let i = 0; i < reflector.length; i++) {
    vector[start + i] = factor * reflector[i] - vector[start + i];
  }
}

/**
 * The least-squares solution for one right-hand side, or for each column of a matrix of them. When
 * regularized, it leaves out what the matrix determines only by its rounding errors.
 */
export function qrSolve(
  factorization: Factorization,
  b: Vector,
  options?: { regularize?: boolean },
): Vector;
export function qrSolve(
  factorization: Factorization,
  b: Matrix,
  options?: { regularize?: boolean },
): Matrix;
export function qrSolve(
  factorization: Factorization,
  b: Vector | Matrix,
  options: { regularize?: boolean } = {},
): Vector | Matrix {
  const solve = (vector: Vector) => solveVector(factorization, vector, options.regularize);
  return isMatrix(b) ? transpose(transpose(b).map(solve)) : solve(b);
}

function isMatrix(b: Vector | Matrix): b is Matrix {
  return Array.isArray(b[0]);
}

function solveVector(factorization: Factorization, b: Vector, regularize = false): Vector {
  const { reflectors, r, p } = factorization;
  const steps = reflectors.length;
  const columnCount = r[0]?.length ?? 0;
  const y = [...b];
  for (const reflector of reflectors) reflect(y, reflector, dot(reflector, reflector));
  const smallest = regularize && steps > 0 ? Math.abs(r[0][0]) * roundingError(factorization) : 0;
  const x = new Array<number>(columnCount).fill(0);
  for (let i = steps - 1; i >= 0; i--) {
    if (Math.abs(r[i][i]) <= smallest) continue;
    let rest = y[i];
    for (let u = i + 1; u < steps; u++) rest -= x[u] * r[i][u];
    x[i] = rest / r[i][i];
  }
  for (let i = steps - 1; i >= 0; i--) [x[i], x[p[i]]] = [x[p[i]], x[i]];
  return x;
}

/** How many times its largest entry a matrix may be off by rounding. */
function roundingError({ reflectors, r }: Factorization): number {
  return Number.EPSILON * Math.max(reflectors[0]?.length ?? 0, r[0]?.length ?? 0);
}

/** The ratio of the largest to the least pivot. */
export function conditionNumber({ r, reflectors }: Factorization): number {
  const last = reflectors.length - 1;
  if (last < 0 || r[0][0] === 0) return Number.POSITIVE_INFINITY;
  return Math.abs(r[0][0] / r[last][last]);
}

export function isNumericallyFullRank(factorization: Factorization): boolean {
  return roundingError(factorization) * conditionNumber(factorization) < 1;
}
