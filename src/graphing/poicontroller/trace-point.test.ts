/*
 * Checks where the trace point lands for a pointer given in graph units. A helper samples a
 * function into a single branch and asks for its trace point under one fixed projection, so the
 * expected digits depend on that scale: half a pixel is 0.0125 units.
 */
import { expect, test } from 'vitest';
import { GraphMode } from '#core/types/graphmode';
import { GraphSettings } from '../graph-settings';
import { Projection } from '../projection';
import { Screen } from '../screen';
import { Viewport } from '../viewport';
import { fillHole, getBranchesTracePoint } from './trace-point';

/** 40 pixels for a unit. */
const projection = new Projection(
  new Screen(800, 400),
  new Viewport(-10, 10, -5, 5),
  new GraphSettings(),
);

/** Follows a function with the pointer and gives the point of the trace. */
function trace(
  fn: (value: number) => number,
  x: number,
  y: number,
  graphMode: GraphMode = GraphMode.Y,
) {
  const segment: number[] = [];
  // Counting in whole steps makes i / 100 hit 0 and 3 exactly. Samples that are not finite are
  // dropped, so a curve defined from 3 on starts there, while sinc's neighbours at -0.01 and 0.01
  // are joined across the hole.
  for (let i = -1000; i <= 1000; i++)
    if (Number.isFinite(fn(i / 100))) segment.push(i / 100, fn(i / 100));
  const branch = { graphMode, segments: [segment], compiled: { args: ['x'], source: '', fn } };
  return getBranchesTracePoint(branch, { x, y }, projection);
}

const square = (x: number) => x * x;
const sinc = (x: number) => Math.sin(x) / x;

test.for([
  ['keeps up with the pointer along a smooth curve', Math.sin, [1.234, 0.93], 1.23],
  ['has the fewest digits that half a pixel allows', square, [0.031, 0.01], 0.03],
  ['takes more digits where the curve is steep', square, [2.0012, 4], 2],
  ['stays at the end of a curve', (x: number) => (x < 3 ? Number.NaN : x), [1, 0], 3],
] as const)('a trace %s', ([, fn, [x, y], expected]) => {
  expect(trace(fn, x, y)).toEqual({ x: expected, y: fn(expected) });
});

test('in a hole the trace has the value beside it, on the side of the pointer', () => {
  // The pointer's 0.004 rounds to 0, where sinc is 0 / 0, so the value can only be approached.
  expect(trace(sinc, 0.004, 1)).toEqual({ x: 0, y: expect.closeTo(1, 12) });
  const jump = (x: number) => (x === 0 ? Number.NaN : Math.sign(x));
  // Only the height differs between the calls: 0.8 is nearer to 1, and -0.8 to -1.
  expect([0.8, -0.8].map((y) => fillHole(jump, 0, 40, 40, 0, y))).toEqual([1, -1]);
});

test('a curve x = f(y) is followed along y', () => {
  // Here y is the input: 2.01 gives x = 4.0401.
  expect(trace(square, 4.04, 2.01, GraphMode.X)).toEqual({ x: square(2.01), y: 2.01 });
});

test('a curve of another kind, or without a formula, has no trace', () => {
  expect(trace(square, 1, 1, GraphMode.PARAMETRIC)).toBeUndefined();
  const branch = { graphMode: GraphMode.Y, segments: [[0, 0, 1, 1]] };
  expect(getBranchesTracePoint(branch, { x: 0, y: 0 }, projection)).toBeUndefined();
});
