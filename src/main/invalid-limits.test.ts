/*
 * Checks which axis fields findInvalidLimits marks as wrong, by changing a few valid texts at a
 * time and comparing the names of the marked fields.
 */
import { expect, test } from 'vitest';
import { findInvalidLimits } from './invalid-limits';

/**
 * Valid as it stands: an empty step and a step of 0 are both accepted.
 */
const shown = { xmin: '-10', xmax: '10', xstep: '', ymin: '-10', ymax: '10', ystep: '0' };

test.for<[typed: Partial<typeof shown>, invalid: string]>([
  [{}, ''],
  [{ xmin: '-\\pi', xmax: '\\frac{3}{2}\\cdot10^{6}', xstep: '\\sqrt{2}' }, ''],
  [{ xmin: '50' }, 'xmin,xmax'],
  [{ ymin: '1', ymax: '1' }, 'ymin,ymax'],
  [{ ymin: '0', ymax: '10^{301}' }, 'ymin,ymax'],
  [{ xmin: '' }, 'xmin'],
  [{ xmax: 'a' }, 'xmax'],
  [{ ymax: '1+' }, 'ymax'],
  [{ xmin: '\\frac{1}{0}', xmax: '' }, 'xmin,xmax'],
  [{ xstep: '-1', ystep: 'b' }, 'xstep,ystep'],
])('of the limits %o, wrong are: %s', ([typed, invalid]) => {
  const found = Object.entries(findInvalidLimits({ ...shown, ...typed }, false));
  expect(found.flatMap(([name, isInvalid]) => (isInvalid ? [name] : [])).join()).toBe(invalid);
});

// In radians sin(90) is about 0.894, below 0.95. In degrees it is 1, so the range is reversed.
test('angles are read in the unit of the calculator', () => {
  const limits = { ...shown, xmin: '\\sin\\left(90\\right)', xmax: '0.95' };
  expect(findInvalidLimits(limits, false).xmin).toBe(false);
  expect(findInvalidLimits(limits, true).xmin).toBe(true);
});
