/*
 * Checks the maps mainly against one another: a map built in one way must agree with the same map
 * reached by composing, dividing or taking powers.
 */
import { expect, test } from 'vitest';
import { RT } from './recttransformation';

const map = new RT(30, -4, 1.5, 0.8);
const point = { x: 7, y: -2 };

function expectSame(a: RT, b: RT) {
  // Division and powers leave rounding errors, so the four numbers are compared to 7 decimal
  // places.
  for (const [name, value] of Object.entries(b.toJSON())) {
    expect(a.toJSON()).toHaveProperty(name, expect.closeTo(value, 7));
  }
}

test('a rectangle is carried onto another side by side, downwards where it must turn', () => {
  const toPixels = RT.fromRects(
    { left: -10, right: 10, bottom: -5, top: 10 },
    { left: 0, right: 400, bottom: 300, top: 0 },
  );
  // The y scale is (0 - 300) / (10 + 5) = -20 and the shift 200, so y = 10 lands on pixel 0.
  expect(toPixels.mapPoint({ x: -10, y: 10 })).toEqual({ x: 0, y: 0 });
  expect(toPixels.inverse().mapPoint({ x: 200, y: 150 })).toEqual({ x: 0, y: 2.5 });
});

test('scaling about a point leaves it where it is', () => {
  expect(RT.scaleAtPoint(point, 2).mapPoint(point)).toEqual(point);
  expect(RT.scaleAtPoint(point, 2, 1).mapPoint({ x: 8, y: 5 })).toEqual({ x: 9, y: 5 });
});

test('maps are composed from right to left, and division and conjugation undo it', () => {
  const other = new RT(1, 2, -3, 5);
  expect(map.compose(other).mapPoint(point)).toEqual(map.mapPoint(other.mapPoint(point)));
  expectSame(map.div(other).compose(other), map);
  expectSame(map.conjugate(other), other.compose(map).div(other));
});

// For the last map, d ** 3 is about 1.18e-16 on x and 1.04e-16 on y. Only the first changes 1 when
// added, so x takes the quotient and y the series.
test.for([
  ['a stretching map', map],
  ['a shift', new RT(30, 5)],
  ['a map that hardly stretches', new RT(30, 5, 1 + 1e-6, 1 - 1e-6)],
  ['a map at the border between the two ways of summing', new RT(30, 5, 1 + 4.9e-6, 1 + 4.7e-6)],
] as const)('two halves of %s make the whole', ([, whole]) => {
  expectSame(whole.pow(0.5).compose(whole.pow(0.5)), whole);
  expectSame(whole.pow(3), whole.compose(whole).compose(whole));
  expectSame(whole.pow(0), new RT());
});
