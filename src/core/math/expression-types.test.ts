/*
 * Checks how the type of a drawing limits the choices of the user: a POINT_LIST takes lines but no
 * fill, a SINGLE_POINT cannot hide its point, and without a type nothing is shown.
 */
import { expect, test } from 'vitest';
import { getReconciledExpressionProps } from './expression-types';

test.for([
  ['POLYGON', { fill: false }, { points: false, lines: true, fill: false }],
  ['SINGLE_POINT', { points: false }, { points: true, lines: false, fill: false }],
  ['POINT_LIST', { lines: true, fill: true }, { points: true, lines: true, fill: false }],
  ['X_OR_Y', { points: true, lines: false }, { points: false, lines: false, fill: false }],
  [undefined, { lines: true }, { points: false, lines: false, fill: false }],
] as const)('%s with the choices %o shows %o', ([type, choices, shown]) => {
  expect(getReconciledExpressionProps(type, choices)).toEqual(shown);
});
