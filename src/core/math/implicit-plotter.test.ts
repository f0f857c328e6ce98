/*
 * Samples functions whose zeros and positive regions are known from geometry, and measures the
 * polylines that come back. Segments are flat lists of alternating x and y, which the helpers turn
 * into areas or pairs. Besides plain curves, the cases cover poles, undefined regions, zeros
 * without a change of sign, and limits of precision and time.
 */
import { expect, test, vi } from 'vitest';
import { Deadline } from './deadline';
import { sampleImplicit } from './implicit-plotter';
import type { Polyline } from './sketch-branch';

const view = { xmin: -10, xmax: 10, ymin: -10, ymax: 10, xtolerance: 0.01, ytolerance: 0.01 };

/**
 * Adds up signed cross products of neighbouring points. Outlines that run in opposite directions
 * cancel, so a hole is subtracted; the absolute value is taken only at the end.
 */
function areaOf(segments: readonly Polyline[]): number {
  let area = 0;
  for (const segment of segments) {
    for (let index = 0; index < segment.length; index += 2) {
      const [x0, y0] = segment.slice(index, index + 2);
      // The doubled list lets the last point find the first as its neighbour, which closes the
      // outline.
      const [x1, y1] = [...segment, ...segment].slice(index + 2, index + 4);
      area += (x0 * y1 - x1 * y0) / 2;
    }
  }
  return Math.abs(area);
}

function pairsOf(segment: Polyline): [x: number, y: number][] {
  return segment.flatMap((x, index) => (index % 2 === 0 ? [[x, segment[index + 1]]] : []));
}

/**
 * The view is 20 wide and grows by 1/32 of that on both sides, to 21.25, so the area is about
 * 451.6.
 */
const wholeView = (20 * (1 + 2 / 32)) ** 2;

test('a closed curve ends where it begins, and bounds the region', () => {
  const { segments, fillSegments, resolved } = sampleImplicit((x, y) => 4 - x * x - y * y, view);
  expect(segments).toEqual(fillSegments);
  expect(segments).toHaveLength(1);
  expect(segments[0].slice(-2)).toEqual(segments[0].slice(0, 2));
  expect(areaOf(segments)).toBeCloseTo(4 * Math.PI, 1);
  expect(resolved).toBe(true);
});

// The pole is positive right of 0.1, which is a little less than half of the view. The root is
// defined from x = 0 on: a quarter of the view lies below the axis, and the area under the root up
// to 10.625 comes on top.
test.for<[name: string, fn: (x: number, y: number) => number, lines: number, area: number]>([
  ['a positive function', () => 1, 0, wholeView],
  ['a negative function', () => -1, 0, 0],
  ['a pole', (x) => 1 / (x - 0.1), 0, wholeView * (0.5 - 0.1 / 21.25)],
  ['a function that ends', (x, y) => Math.sqrt(x) - y, 1, wholeView / 4 + (2 / 3) * 10.625 ** 1.5],
])('%s has this many lines, and a region up to the edge of the view', ([, fn, lines, area]) => {
  const { segments, fillSegments } = sampleImplicit(fn, view);
  expect(segments).toHaveLength(lines);
  // The edge itself is followed along the middles of the cells.
  expect(Math.abs(areaOf(fillSegments) - area)).toBeLessThan(0.03 * wholeView);
});

test('lines that cross have no gap', () => {
  const { segments } = sampleImplicit((x, y) => Math.sin(x) - Math.cos(y), view);
  // The zeros are straight lines, two of which cross at (π/2, 0); some point must lie close to it.
  const nearest = Math.min(
    ...segments.flatMap(pairsOf).map(([x, y]) => Math.hypot(x - Math.PI / 2, y)),
  );
  expect(nearest).toBeLessThan(0.04);
});

test('a line beside a pole is followed to the edge of the view', () => {
  const { segments } = sampleImplicit((x, y) => Math.tan(x) - y ** 3, view);
  for (const x of [-Math.PI / 2, Math.PI / 2]) {
    const ys = segments.flatMap((segment) =>
      segment.filter((_, index) => index % 2 === 1 && Math.abs(segment[index - 1] - x) < 0.01),
    );
    // The curve climbs beside π/2 and falls beside -π/2. The sign makes both extremes positive,
    // and they must pass the edge of the view at 10.
    expect(
      Math.sign(x) * ys.reduce((a, b) => (x > 0 ? Math.max(a, b) : Math.min(a, b))),
    ).toBeGreaterThan(10);
  }
});

test.for([1, -1])(
  'a line that only touches zero is drawn whole, from a side of sign %i',
  (sign) => {
    // This is (x² + y² - 4)² times the sign: zero on the circle of radius 2, and of one sign
    // everywhere else, so no change of sign gives the line away.
    const fn = (x: number, y: number) =>
      sign * (x ** 4 + 2 * x * x * y * y + y ** 4 - 8 * (x * x + y * y) + 16);
    const { segments } = sampleImplicit(fn, view);
    expect(segments.length).toBeGreaterThan(0);
    for (const segment of segments) expect(areaOf([segment])).toBeCloseTo(4 * Math.PI, 1);
  },
);

test.for<[name: string, fn: (x: number, y: number) => number, octants: number]>([
  ['above zero', (x, y) => Math.sqrt(x * x + y * y - 4), 8],
  ['below zero', (x, y) => -Math.sqrt(x * x + y * y - 4), 8],
  ['along a line of zeros that a condition leaves out', (x, y) => (y > x ? y - x : Number.NaN), 0],
])('where a function ends %s, its border is drawn if it is zero itself', ([, fn, octants]) => {
  const { segments } = sampleImplicit(fn, view);
  const found = new Set<number>();
  for (const [x, y] of segments.flatMap(pairsOf)) {
    expect(Math.hypot(x, y)).toBeCloseTo(2, 2);
    // Numbers the eighths of the circle. The mask joins -4 and 4, which are both the direction of
    // negative x, and turns -1 into 7. Eight different numbers mean that the border was found all
    // around.
    found.add(Math.floor((4 * Math.atan2(y, x)) / Math.PI + 0.5) & 7);
  }
  expect(found.size).toBe(octants);
});

test('a region reaches into the narrow corner between two conditions', () => {
  // The two conditions meet at the origin in an angle of about 27 degrees, which cells can easily
  // step over.
  const fn = (x: number, y: number) => (x > 0 && y > 2 * x ? 5 - y : Number.NaN);
  const { fillSegments } = sampleImplicit(fn, view);
  const nearest = Math.min(...fillSegments.flatMap(pairsOf).map(([x, y]) => Math.hypot(x, y)));
  expect(nearest).toBeLessThan(0.2);
});

test('a view hardly wider than the digits of its numbers comes to an end', () => {
  const width = 1e-12;
  // The tolerance is 2.5e-16, but neighbouring numbers just above 10 are about 1.8e-15 apart, so
  // refinement cannot end by reaching it.
  const tolerances = { xtolerance: width / 4000, ytolerance: width / 4000 };
  const region = { xmin: 10 - width, xmax: 10 + width, ymin: -1, ymax: 1 };
  expect(
    sampleImplicit((x, y) => Math.sqrt(x - 10) - y, { ...region, ...tolerances }),
  ).toBeDefined();
}, 5000);

test('detail finer than the cells is reported', () => {
  // A period is about 0.063, so more than 300 of them fit across the view.
  const fn = (x: number, y: number) => Math.sin(100 * x) * Math.sin(100 * y) - 0.1;
  expect(sampleImplicit(fn, view).resolved).toBe(false);
});

test('where time is short, a pole still is no line', () => {
  let calls = 0;
  // The clock moves by 1 for every 100 calls of the function, so the time runs out at the same
  // point on any machine.
  vi.spyOn(performance, 'now').mockImplementation(() => calls / 100);
  const deadline = new Deadline(2000);
  const fn = (x: number, y: number) => {
    calls++;
    return Math.exp(Math.tan(x)) / (Math.abs(y) + 4) - 0.5;
  };
  const { segments, resolved } = sampleImplicit(fn, { ...view, deadline });
  expect(resolved).toBe(false);
  // At a pole the exponential drops from huge to almost 0, which changes the sign without a zero.
  // On the true curve the tangent stays below 2, where the cosine is above 0.4, so any point found
  // here would belong to a pole.
  const poles = segments.flatMap(pairsOf).filter(([x]) => Math.abs(Math.cos(x)) < 0.1);
  expect(poles).toEqual([]);
});
