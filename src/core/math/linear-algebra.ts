/** Dense vectors and matrices as plain lists; a matrix is a list of rows. */

export type Vector = number[];
export type Matrix = Vector[];

export function dot(a: Vector, b: Vector): number {
  let sum = 0;
  for (let i = 0; i < a.length; i++) sum += a[i] * b[i];
  return sum;
}

export function subtract(a: Vector, b: Vector): Vector {
  return a.map((x, i) => x - b[i]);
}

export function multiply(matrix: Matrix, vector: Vector): Vector {
  return matrix.map((row) => dot(row, vector));
}

export function transpose(matrix: Matrix): Matrix {
  const result: Matrix = [];
  const width = matrix[0]?.length ?? 0;
  for (let j = 0; j < width; j++) {
    const row: Vector = [];
    for (let i = 0; i < matrix.length; i++) row.push(matrix[i][j]);
    result.push(row);
  }
  return result;
}

/**
 * Leaves the rows only what lies on and above the diagonal, by elimination with the largest entry of each column
 * as its pivot. What stands below has no meaning any more. The answer is -1 for an odd number of swaps, else 1.
 */
function eliminate(rows: Matrix): number {
  let sign = 1;
  for (let j = 0; j < rows.length; j++) {
    let pivot = j;
    for (let i = j + 1; i < rows.length; i++) {
      if (Math.abs(rows[i][j]) > Math.abs(rows[pivot][j])) pivot = i;
    }
    if (pivot !== j) sign = -sign;
    [rows[j], rows[pivot]] = [rows[pivot], rows[j]];
    for (let i = j + 1; i < rows.length && rows[j][j] !== 0; i++) {
      const factor = rows[i][j] / rows[j][j];
      for (let u = j + 1; u < rows[i].length; u++) rows[i][u] -= factor * rows[j][u];
    }
  }
  return sign;
}

/** The matrix is used up. */
export function determinant(matrix: Matrix): number {
  const sign = eliminate(matrix);
  return matrix.reduce((product, row, i) => product * row[i], sign);
}

/** Solves a square system. Where there is no single solution the result holds values that are not finite. */
export function solveSquare(matrix: Matrix, vector: Vector): Vector {
  const rows = matrix.map((row, i) => [...row, vector[i]]);
  const n = rows.length;
  eliminate(rows);
  const solution = new Array<number>(n);
  for (let i = n - 1; i >= 0; i--) {
    let rest = rows[i][n];
    for (let u = i + 1; u < n; u++) rest -= rows[i][u] * solution[u];
    solution[i] = rest / rows[i][i];
  }
  return solution;
}
