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
 * Solves a square system by elimination with partial pivoting. Where there is no single solution
 * the result holds values that are not finite.
 */
export function solveSquare(matrix: Matrix, vector: Vector): Vector {
  const rows = matrix.map((row, i) => [...row, vector[i]]);
  const n = rows.length;
  for (let j = 0; j < n; j++) {
    let pivot = j;
    for (let i = j + 1; i < n; i++) {
      if (Math.abs(rows[i][j]) > Math.abs(rows[pivot][j])) pivot = i;
    }
    [rows[j], rows[pivot]] = [rows[pivot], rows[j]];
    for (let i = j + 1; i < n; i++) {
      const factor = rows[i][j] / rows[j][j];
      for (let u = j + 1; u <= n; u++) rows[i][u] -= factor * rows[j][u];
    }
  }
  const solution = new Array<number>(n);
  for (let i = n - 1; i >= 0; i--) {
    let rest = rows[i][n];
    for (let u = i + 1; u < n; u++) rest -= rows[i][u] * solution[u];
    solution[i] = rest / rows[i][i];
  }
  return solution;
}
