import { expect, test } from 'vitest';
import { Projection } from '#graphing/projection';
import { Screen } from '#graphing/screen';
import { Viewport } from '#graphing/viewport';
import {
  getRecommendedViewportForExpression,
  shouldExpressionZoomFit,
} from './expression-zoom-helpers';
import { GraphSettings } from './graph_settings';

/** A paper of 800 by 400 pixels. */
const show = (viewport = new Viewport()) =>
  new Projection(new Screen(800, 400), viewport, new GraphSettings());

const box = (xmin: number, xmax: number, ymin: number, ymax: number, more = {}) => ({
  ...{ xmin, xmax, ymin, ymax },
  ...more,
});

test.for([
  ['a single point has a unit around it', [box(3, 3, 4, 4)], [2, 4, 3, 5]],
  ['an axis nearby is shown', [box(1, 5, -9, -4)], [-2.5, 7.5, -13.5, 4.5]],
  ['an axis far away is not', [box(6, 10, -25, -15)], [4, 12, -30, -10]],
  ['all branches are shown', [box(1, 5, -1, 1), box(-8, -6, -1, 1)], [-9, 7.5, -2, 2]],
  // Two bins of 80 pixels take a fifth of the paper; the scale of x would squash the bars.
  [
    'bins are wide enough to see',
    [box(0, 2, 0, 100, { type: 'histogram', binWidth: 1 })],
    [-4, 6, -50, 150],
  ],
  // The axes get one scale: 10 units of x need 5 of y, around the middle of the box.
  ['a box plot looks as it is', [box(0, 5, 1, 2, { type: 'boxplot' })], [-2.5, 7.5, -1.5, 3.5]],
  ['what has no end is left out', [box(0, Infinity, 0, 1), box(3, 3, 4, 4)], [2, 4, 3, 5]],
] as const)('%s', ([, boxes, [xmin, xmax, ymin, ymax]]) => {
  expect(getRecommendedViewportForExpression(boxes, show())).toEqual({ xmin, xmax, ymin, ymax });
});

test('a graph that fills the paper but for a few pixels needs no zoom', () => {
  const point = [box(3, 3, 4, 4)];
  expect(shouldExpressionZoomFit(point, show())).toBe(true);
  // The paper shows 2 units on 800 pixels.
  expect(shouldExpressionZoomFit(point, show(new Viewport(2.02, 4, 3, 5)))).toBe(false);
  expect(shouldExpressionZoomFit(point, show(new Viewport(2.03, 4, 3, 5)))).toBe(true);
  expect(shouldExpressionZoomFit([], show())).toBe(false);
});
