/*
 * Runs small samples through the steps from curve to canvas: mapping to pixels, cutting at a
 * rectangle, and closing the outlines of shaded regions. Points are flat lists of x and y, or of
 * angle and radius for polar curves. The viewport of 20 by 20 units on 40 by 40 pixels makes a
 * unit 2 pixels, so the expected places are easy to work out.
 */
import { describe, expect, test } from 'vitest';
import { GraphMode } from '#core/types/graphmode';
import {
  clipAllFillEdges,
  clipStrokeEdges,
  computeCartesianFill,
  computePolarFill,
  getClippingGraphType,
  mapSegmentToCanvas,
  ClippingGraphType as Type,
} from './clipping';

const viewport = { xmin: -10, xmax: 10, ymin: -10, ymax: 10 };
const screen = { width: 40, height: 40 };

test.for([
  ['the middle', Type.Y_EQUALS, [0, 0], [0, 0]],
  ['the top left corner', Type.Y_EQUALS, [-10, 10], [-10, 10]],
  ['a graph x = f(y)', Type.X_EQUALS, [2, 5], [5, 2]],
  ['a polar point behind the origin', Type.POLAR_RADIAN_EQUALITY, [0, -1], [-1, 0]],
  ['the same of an inequality', Type.POLAR_RADIAN_INEQUALITY, [0, -1], [0, 0]],
  ['a polar point in degrees', Type.POLAR_DEGREE_EQUALITY, [90, 2], [0, 2]],
] as const)('%s stands in the middle of its pixel', ([, type, [a, b], [x, y]]) => {
  const [pixelX, pixelY] = mapSegmentToCanvas([a, b], viewport, screen, type);
  // The origin lies at 20 before half a pixel is taken off, so (-10, 10) gives (-0.5, -0.5). The y
  // term is subtracted because pixels count downwards.
  expect(pixelX).toBeCloseTo(20 + 2 * x - 0.5);
  expect(pixelY).toBeCloseTo(20 - 2 * y - 0.5);
});

test('branches that are no curves have no line', () => {
  // A polygon fill has no clipping type, so undefined is passed on and the list stays empty.
  const type = getClippingGraphType(GraphMode.POLYGONFILL, false, { degreeMode: false });
  expect(mapSegmentToCanvas([1, 2, 3, 4], viewport, screen, type)).toEqual([]);
});

describe('cutting', () => {
  const rectangle = { xmin: 0, xmax: 10, ymin: -1, ymax: 1 };

  // The line around the corner meets x = 0 at y = 2, already above the top, so nothing remains.
  // The point at infinity is first moved to 1e100, which makes the line practically vertical at x
  // = 1.
  test.for([
    ['ends that stick out', [-5, 0, 5, 0, 15, 0], [0, 0, 5, 0, 10, 0]],
    ['a way out and back', [5, 0, 15, 0, 5, 0.5], [5, 0, 10, 0, 10, 0.25, 5, 0.5]],
    ['a line around a corner', [-2, 0, 1, 3], []],
    ['a line that misses the corner', [9, 0, 11, 4], [9, 0, 9.5, 1]],
    ['a point without a place', [1, 0, Number.NaN, 0, 3, 0], [1, 0, 3, 0]],
    ['a point at infinity', [1, 0, 3, Infinity], [1, 0, 1, 1]],
  ] as const)('a polyline: %s', ([, points, clipped]) => {
    expect(clipStrokeEdges(points, rectangle)).toEqual(clipped);
  });

  test('a polygon is closed along the border', () => {
    const area = (points: number[]) => {
      let sum = 0;
      for (let i = 0; i < points.length; i += 2) {
        // The remainder joins the last point to the first, as the shoelace formula needs.
        const [x, y, nextX, nextY] = [0, 1, 2, 3].map((k) => points[(i + k) % points.length]);
        sum += (x * nextY - nextX * y) / 2;
      }
      return Math.abs(sum);
    };
    expect(area(clipAllFillEdges([-5, -5, 15, -5, 15, 5, -5, 5], rectangle))).toBe(20);
    // The triangle is 2(x - 5) high at x: area 1 up to x = 6, then 4 times the full height of 2.
    expect(area(clipAllFillEdges([5, 0, 15, -10, 15, 10], rectangle))).toBeCloseTo(9);
    expect(clipAllFillEdges([20, 0, 30, 0, 30, 1], rectangle)).toEqual([]);
    // A strip 2 wide without ends. Infinite values would turn the crossings into NaN, so they are
    // clamped before the cut.
    const endless = [4, -Infinity, 6, -Infinity, 6, Infinity, 4, Infinity];
    expect(area(clipAllFillEdges(endless, rectangle))).toBeCloseTo(4);
  });
});

test('the region of an inequality reaches from the curve to its bound', () => {
  expect(computeCartesianFill([0, 0, 1, 1], 5)).toEqual([[0, 0, 1, 1, 1, 5, 0, 5]]);
});

describe('polar regions', () => {
  // 31 points, a twentieth of a turn apart, make one and a half turns, hence two outlines. The
  // radii run from -1 to 29, and the first counts as 0.
  const turns = Array.from({ length: 31 }, (_, i) => [(i * Math.PI) / 10, i - 1]).flat();

  test('every turn has an outline that begins where the one before ends', () => {
    const [first, second, ...rest] = computePolarFill(turns, 0, 2 * Math.PI);
    expect(rest).toEqual([]);
    expect(first.slice(0, 4)).toEqual([0, 0, Math.PI / 10, 0]);
    // Point 19 ends the first outline and is repeated at the start of the second, so no gap opens
    // between them.
    expect(first.slice(-4)).toEqual([...turns.slice(38, 40), 0, 0]);
    expect(second).toEqual([...turns.slice(38), 0, 0]);
  });

  test('an outline towards the outside comes back on a circle', () => {
    const [outline] = computePolarFill([0, 1, Math.PI / 2, 1], 30, 2 * Math.PI);
    const angles = outline.filter((_, index) => index % 2 === 0).slice(2);
    // The way back goes in steps of a sixteenth of a turn, from π/2 down to the first angle.
    const expected = [4, 3, 2, 1, 0].map((eighth) => expect.closeTo((eighth * Math.PI) / 8));
    expect(angles).toEqual(expected);
    expect(outline.filter((_, index) => index % 2 === 1).slice(2)).toEqual(Array(5).fill(30));
  });

  test('an endless angle still gives an end', () => {
    // Taking a step from Infinity leaves Infinity, so the way back must not be walked from there
    // or it would never end.
    expect(computePolarFill([0, 1, Infinity, 1], 30, 2 * Math.PI).length).toBeLessThan(3);
  });
});
