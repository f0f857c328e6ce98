/*
 * Checks the polygon functions against areas known from geometry, and the two sweeps against the
 * point tests, which reach the same regions by another way. Outlines are written as pairs and
 * turned into points by toPoints; they repeat their first point at the end wherever a closed one
 * is meant.
 */
import { expect, test } from 'vitest';
import {
  calculatePaintedEvenOddArea,
  calculatePaintedNonZeroArea,
  calculatePerimeter,
  calculateSimpleArea,
  pointIsWithinEvenOddFill,
  pointIsWithinNonZeroFill,
} from './polygon';

type Outline = [number, number][];
const toPoints = (outline: Outline) => outline.map(([x, y]) => ({ x, y }));

const square: Outline = [
  [0, 0],
  [1, 0],
  [1, 1],
  [0, 1],
  [0, 0],
];
/**
 * Its two triangles of area 1 run in opposite directions, so the simple area cancels to 0 while
 * both fill rules paint 2.
 */
const bowTie: Outline = [
  [0, 0],
  [2, 2],
  [2, 0],
  [0, 2],
  [0, 0],
];
/** Its five tips lie on the unit circle; the inner pentagon is wound twice. */
const star: Outline = [0, 2, 4, 1, 3, 0].map((tip) => [
  Math.sin((2 * Math.PI * tip) / 5),
  Math.cos((2 * Math.PI * tip) / 5),
]);
/** Three overlapping squares in one stroke, with edges that lie on one another. */
const steps: Outline = [
  ...[0, 1, 2].flatMap(
    (at): Outline => [
      [at, at],
      [at + 2, at],
      [at + 2, at + 2],
      [at, at + 2],
      [at, at],
    ],
  ),
  [0, 0],
];
// A pentagram in the unit circle: five triangles of 36° at the tips around the pentagon.
const pentagon = 2.5 * Math.sin((2 * Math.PI) / 5) * ((3 - Math.sqrt(5)) / 2) ** 2;
/**
 * The whole painted star, pentagon included: about 1.123, of which the pentagon is 0.347. Winding
 * twice, the pentagon counts double in the simple area and not at all by the even-odd rule.
 */
const starArea = 5 * Math.sin(Math.PI / 5) * ((3 - Math.sqrt(5)) / 2);

// The columns are the simple, non-zero and even-odd areas. Three squares of 4 give 12; the two
// unit overlaps count once in 10 and drop out in 8. The open outline is 0 by both sweeps, as its
// ends differ.
test.for([
  ['a square', square, 1, 1, 1],
  ['a square run twice', [...square, ...square.slice(1)], 2, 1, 0],
  ['a bow tie', bowTie, 0, 2, 2],
  ['a star', star, starArea + pentagon, starArea, starArea - pentagon],
  ['an open outline', square.slice(1), 1, 0, 0],
  ['a line', [square[0], square[1], square[1], square[0]] as Outline, 0, 0, 0],
  ['three squares', steps, 12, 10, 8],
] as const)('%s paints its area by either rule', ([, outline, simple, nonZero, evenOdd]) => {
  const points = toPoints([...outline]);
  expect(calculateSimpleArea(points)).toBeCloseTo(simple, 12);
  expect(calculatePaintedNonZeroArea(points)).toBeCloseTo(nonZero, 12);
  expect(calculatePaintedEvenOddArea(points)).toBeCloseTo(evenOdd, 12);
});

test('the painted area is that of the points which the fill tests find inside', () => {
  let seed = 1;
  const random = () => {
    // The product stays below 2 ** 53 and is therefore exact, so every run gets the same outline.
    seed = (seed * 16807) % 2147483647;
    return seed / 2147483647;
  };
  const outline: Outline = Array.from({ length: 12 }, () => [random(), random()]);
  outline.push(outline[0]);
  const flat = outline.flat();
  const size = 400;
  let nonZero = 0;
  let evenOdd = 0;
  for (let i = 0; i < size * size; i++) {
    // The centres of a 400 by 400 grid over the unit square; i = 401 is column 1 of row 1. Each
    // point inside stands for 1/160,000 of the area.
    const point = { x: ((i % size) + 0.5) / size, y: (Math.floor(i / size) + 0.5) / size };
    if (pointIsWithinNonZeroFill(flat, point)) nonZero++;
    if (pointIsWithinEvenOddFill(flat, point)) evenOdd++;
  }
  const points = toPoints(outline);
  expect(calculatePaintedNonZeroArea(points)).toBeCloseTo(nonZero / size ** 2, 3);
  expect(calculatePaintedEvenOddArea(points)).toBeCloseTo(evenOdd / size ** 2, 3);
  // Shows that the outline overlaps itself, without which the two rules would agree.
  expect(evenOdd).toBeLessThan(nonZero);
});

test('lengths far beyond the square root of the largest number do not overflow', () => {
  expect(calculatePerimeter(toPoints(square))).toBe(4);
  const long: Outline = [
    [0, 0],
    [1e200, 1e200],
  ];
  // Squaring 1e200 would give Infinity. The division is needed because toBeCloseTo compares
  // absolute differences.
  expect(calculatePerimeter(toPoints(long)) / 1e200).toBeCloseTo(Math.SQRT2);
});
