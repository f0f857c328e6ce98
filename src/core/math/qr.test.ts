/*
 * Checks the factors by their uses: least-squares solutions, overwriting the input on request, and
 * how dependent columns show in rank and condition.
 */
import { expect, test } from 'vitest';
import { conditionNumber, isNumericallyFullRank, qr, qrSolve } from './qr';

test('least squares are solved for one right side and for several', () => {
  const factors = qr([
    [1, 0],
    [1, 1],
    [1, 2],
  ]);
  // Fits b + m·x to (0, 1), (1, 2), (2, 6). The means are 1 and 3, so m = (6 − 1) / 2 = 2.5 and b
  // = 3 − 2.5 = 0.5.
  const [b, m] = qrSolve(factors, [1, 2, 6]);
  expect([b, m].map((value) => value.toFixed(12))).toEqual(['0.500000000000', '2.500000000000']);
  const both = qrSolve(factors, [
    [1, 2],
    [2, 4],
    [6, 12],
  ]);
  expect(both[0][1]).toBeCloseTo(2 * b, 12);
  expect(both[1][0]).toBeCloseTo(m, 12);
});

test('only the option lets the matrix be overwritten', () => {
  const matrix = [
    [3, 1],
    [4, 2],
  ];
  expect(qr(matrix).r).not.toBe(matrix);
  expect(matrix[0]).toEqual([3, 1]);
  expect(qr(matrix, { mutateInput: true }).r).toBe(matrix);
});

test('a dependent column shows in the condition and is left out when regularized', () => {
  const third = 1 / 3;
  const factors = qr([
    [1, third, 1],
    [2, 2 * third, 0],
    [3, 3 * third, 5],
  ]);
  expect(isNumericallyFullRank(factors)).toBe(false);
  const solution = qrSolve(factors, [2, 2, 8], { regularize: true });
  expect(solution.filter((value) => value === 0)).toHaveLength(1);
  // Either of the two dependent columns may be the one left out, so only their joint share is
  // checked: (1, 2, 3) + (1, 0, 5) = (2, 2, 8).
  expect(solution[0] + third * solution[1]).toBeCloseTo(1, 12);
  expect(solution[2]).toBeCloseTo(1, 12);
  expect(conditionNumber(qr([[0, 0]]))).toBe(Number.POSITIVE_INFINITY);
  expect(
    conditionNumber(
      qr([
        [4, 0],
        [0, 2],
      ]),
    ),
  ).toBe(2);
});
