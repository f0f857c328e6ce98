/*
 * Checks the arithmetic of a viewport: which ranges are valid, how squaring crops them and how far
 * the origin lies.
 */
import { expect, test } from 'vitest';
import { Viewport } from './viewport';

// Each range is tried on both axes. A hundred-millionth of the span must survive rounding beside
// the lower bound: at 1e15 it is lost, at 1e8 it counts.
test.for([
  [-10, 10, true],
  [1, 1, false],
  [2, 1, false],
  [Number.NaN, 1, false],
  [0, Number.POSITIVE_INFINITY, false],
  [-6e299, 6e299, false],
  [-1e299, 1e299, true],
  [1e15, 1e15 + 1, false],
  [1e8, 1e8 + 1, true],
] as const)('the range %d to %d can be shown: %s', ([min, max, valid]) => {
  expect(new Viewport(min, max, -1, 1).isValid()).toBe(valid);
  expect(new Viewport(-1, 1, min, max).isValid()).toBe(valid);
});

test('squaring the axes keeps one range and stays inside the rectangle', () => {
  const screen = { width: 400, height: 300 };
  const viewport = new Viewport();
  expect(viewport.isSquare(screen)).toBe(false);
  expect(viewport.squareCrop(screen).toObject()).toEqual({
    xmin: -10,
    ymin: -7.5,
    xmax: 10,
    ymax: 7.5,
  });
  // On the taller screen x is cropped: 400 pixels for 20 units leave 15 units for 300.
  expect(viewport.squareCrop({ width: 300, height: 400 }).toObject()).toEqual({
    xmin: -7.5,
    ymin: -10,
    xmax: 7.5,
    ymax: 10,
  });
});

test('the nearest and the farthest distance from the origin bound the polar grid', () => {
  expect(new Viewport(2, 5, 3, 7).smallestR()).toBeCloseTo(Math.sqrt(13), 12);
  // Zero lies within the x range, so y alone counts.
  expect(new Viewport(-1, 1, -7, -3).smallestR()).toBe(3);
  expect(new Viewport().smallestR()).toBe(0);
  expect(new Viewport().largestR()).toBeCloseTo(Math.sqrt(200), 12);
});
