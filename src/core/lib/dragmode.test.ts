/*
 * Checks which drag mode results from a requested mode and the strategies of the coordinates.
 */
import { expect, test } from 'vitest';
import { reconcileDragMode } from './dragmode';

const free = { type: 'updateConstant' };
const fixed = { type: 'none' };

// Strategies list x first; a missing strategy or an unknown mode gives NONE.
test.for([
  ['AUTO', [free, fixed], 'X'],
  ['Y', [free, fixed], 'NONE'],
  ['Y', [free, free], 'Y'],
  ['XY', [fixed, free], 'Y'],
  ['X', [fixed, fixed], 'NONE'],
  ['AUTO', undefined, 'NONE'],
  ['constructor', [free, free], 'NONE'],
] as const)(
  'a point that asks for %s gets what its definition allows',
  ([mode, strategy, allowed]) => {
    expect(reconcileDragMode(mode, strategy)).toBe(allowed);
  },
);
