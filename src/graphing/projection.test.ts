/*
 * Checks how graph units and pixels are mapped onto each other, on one projection that both tests
 * share. Its 400 by 300 pixels show 20 by 15 units, so a unit is 20 pixels both ways.
 */
import { expect, test } from 'vitest';
import { GraphSettings } from './graph-settings';
import { Projection } from './projection';
import { Screen } from './screen';
import { Viewport } from './viewport';

const projection = new Projection(
  new Screen(400, 300),
  new Viewport(-10, 10, -5, 10),
  new GraphSettings(),
);

test('graph points and pixels are mapped onto each other', () => {
  expect(projection.map_pt({ x: 10, y: 10 })).toEqual({ x: 400, y: 0 });
  expect(projection.map_pt({ x: -10, y: -5 })).toEqual({ x: 0, y: 300 });
  expect(projection.reverse_map_pt({ x: 200, y: 150 })).toEqual({ x: 0, y: 2.5 });
});

test('a place beside the screen counts within the margin, and has a nearest place on it', () => {
  // 310 passes both times; -15 is within 20 pixels but not within 12.
  expect(projection.coordsAreOnscreen(-15, 310, 20)).toBe(true);
  expect(projection.coordsAreOnscreen(-15, 310, 12)).toBe(false);
  expect(projection.closestPointOnScreen({ x: -15, y: 120 })).toEqual({ x: 0, y: 120 });
});
