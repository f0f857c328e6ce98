/*
 * Checks what kind of curve is told for sampled branches. Each case gives flat lists of
 * coordinates, one for each segment, and the kind wanted. The helpers sample a graph or an arc
 * evenly, and the classifier picks six points from each long enough segment.
 */
import { expect, test } from 'vitest';
import { type ConicKind, classifyBranchConic } from './conics';

/** The points (x(t), y(t)) for 60 even steps of t. */
function sample(from: number, to: number, point: (t: number) => [number, number]): number[] {
  // Both ends count, so 61 points make 122 numbers, of which the classifier tests points 0, 10,
  // 20, 30, 40 and 60.
  return Array.from({ length: 61 }, (_, i) => point(from + ((to - from) * i) / 60)).flat();
}
const graph = (f: (x: number) => number, from = -10, to = 10) => sample(from, to, (x) => [x, f(x)]);
/**
 * Equal radii make a circle. A turn from 0.1 to 4 stays open, so its ends differ.
 */
const arc = (a: number, b: number, to = 4) =>
  sample(0.1, to, (t) => [1 + a * Math.cos(t), 2 + b * Math.sin(t)]);

test.for<[string, number[][], ConicKind | undefined]>([
  ['two points', [[0, 0, 1, 1]], 'line'],
  ['three points', [[0, 0, 1, 1, 2, 2]], 'unknown'],
  ['y = 2x + 1', [graph((x) => 2 * x + 1)], 'line'],
  ['y = x²', [graph((x) => x * x)], 'parabola'],
  ['y = (x - 1)² + 3', [graph((x) => (x - 1) ** 2 + 3)], 'parabola'],
  ['y = x² from six points', [[-3, 9, -2, 4, -1, 1, 0, 0, 1, 1, 2, 4]], 'parabola'],
  ['y = 1/x', [graph((x) => 1 / x, -10, -0.1), graph((x) => 1 / x, 0.1, 10)], 'hyperbola'],
  ['an open arc of a circle', [arc(3, 3)], 'circle'],
  ['an open arc of an ellipse', [arc(3, 5)], 'ellipse'],
  ['a closed circle, whose ends coincide', [arc(3, 3, 0.1 + 2 * Math.PI)], 'line'],
  ['y = x³', [graph((x) => x ** 3)], 'none'],
  ['y = sin x', [graph(Math.sin)], 'none'],
  ['a line and a parabola', [graph((x) => x), graph((x) => x * x)], 'none'],
  ['a short piece after a good one', [graph((x) => x * x), [0, 0, 1, 1]], 'unknown'],
  ['nothing', [], undefined],
])('%s: %s', ([, segments, kind]) => {
  expect(classifyBranchConic(segments)).toBe(kind);
});
