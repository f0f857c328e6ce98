/*
 * Checks how a `GraphSketch` turns the branches it is given into points of interest: their places,
 * types, ids and labels. Small hand-written branches stand for evaluated curves and points. Some
 * tests then change a sketch, by new intersections or by taking over from an older sketch, and
 * check that lists and lookups by id still agree.
 */
import { expect, test } from 'vitest';
import { POIType } from '#core/math/poi-type';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { GraphSketch } from './graphsketch';

/**
 * Has three points of interest of its own: one zero and two extrema.
 */
const curve: SketchBranch = {
  graphMode: GraphMode.Y,
  poi: { zeros: { x: [1], y: [0] }, extrema: { x: [2, 3], y: [5, 4] } },
};

/**
 * The points serve both as segments and as `defined` points of interest. The sketch id 4 turns up
 * again in the ids of movable points.
 */
function plot(points: [number, number][], more: Partial<SketchBranch> = {}) {
  const defined = { x: points.map(([x]) => x), y: points.map(([, y]) => y) };
  const branch: SketchBranch = {
    graphMode: GraphMode.XYPOINT,
    segments: [points],
    poi: { defined },
    ...more,
  };
  return new GraphSketch('4', [branch]);
}
const ids = (sketch: GraphSketch) => sketch.getPOI().map((poi) => poi.id);

test('a zero is on its axis, whatever rounding has made of the value there', () => {
  const steep = { zeros: { x: [1_137_000, 4.4e-8], y: [4.4e-8, 20] } };
  const place = (graphMode: GraphMode) =>
    new GraphSketch('1', [{ graphMode, poi: steep }]).getPOI().map(({ x, y }) => [x, y]);
  // Only the coordinate across the axis is set to 0. The other stays as it is, even when it is as
  // tiny as 4.4e-8.
  expect(place(GraphMode.Y)).toEqual([
    [1_137_000, 0],
    [4.4e-8, 0],
  ]);
  expect(place(GraphMode.X)).toEqual([
    [0, 4.4e-8],
    [0, 20],
  ]);
});

test('a zero is on the x-axis and an intercept on the y-axis, also of a curve x = f(y)', () => {
  const onX = { x: [1], y: [0] };
  const onY = { x: [0], y: [-3] };
  const list = (graphMode: GraphMode, zeros: typeof onX, intercept: typeof onX) =>
    new GraphSketch('1', [{ graphMode, poi: { zeros, intercept } }])
      .getPOI()
      .map(({ type, x, y }) => [type, x, y]);
  // The two lists change places for x = f(y), yet the result must be the same, order included: the
  // type follows the axis that a point is on, not the field it came in.
  expect(list(GraphMode.X, onY, onX)).toEqual(list(GraphMode.Y, onX, onY));
});

test('intersections belong to the curves in their order; fills have none', () => {
  const fill: SketchBranch = { graphMode: GraphMode.POLYGONFILL };
  const sketch = new GraphSketch('1', [fill, curve, fill, { ...curve }]);
  const meet = (x: number) => ({ x: [x], y: [0], intersects: ['7'] });
  const listCrossings = () =>
    sketch
      .getPOI()
      .filter((poi) => poi.type === POIType.INTERSECTION)
      .map(({ x, branch, intersects }) => ({ x, branch, intersects }));

  // Entries go to the branches that are not fills, in turn: the first to branch 1, the second to
  // branch 3.
  sketch.updateIntersections([meet(10), meet(20)]);
  expect(listCrossings()).toEqual([
    { x: 10, branch: 1, intersects: '7' },
    { x: 20, branch: 3, intersects: '7' },
  ]);
  expect(sketch.getBranchPOI(1)).toHaveLength(4);

  // A new list replaces the old one entirely, so branch 3, which gets no entry now, loses its
  // crossing.
  sketch.updateIntersections([meet(30)]);
  expect(listCrossings()).toEqual([{ x: 30, branch: 1, intersects: '7' }]);
  expect(sketch.getPOI().every((poi) => sketch.getPOIById(poi.id) === poi)).toBe(true);
});

test('points keep their ids when they are evaluated again, unless their kinds change', () => {
  const old = plot([
    [1, 1],
    [2, 2],
  ]);
  const moved = plot([
    [1, 5],
    [2, 6],
  ]);
  // Noted before the update, to show afterwards that the sketch no longer answers to the ids it
  // was made with.
  const replaced = ids(moved);
  moved.updateFrom(old);
  expect(ids(moved)).toEqual(ids(old));
  // The id is the old one, but the value is the new 6, not the old 2.
  expect(moved.getPOIById(ids(old)[1])?.y).toBe(6);
  expect(moved.getPOIById(replaced[1])).toBeUndefined();

  const labelled = plot(
    [
      [1, 5],
      [2, 6],
    ],
    { showLabel: true, labels: ['A', 'B'] },
  );
  // A labelled point is of another kind than a plain one, so it must not inherit the id.
  labelled.updateFrom(old);
  expect(ids(labelled)).not.toContain(ids(old)[0]);
  expect(labelled.labels.map((poi) => poi.getLabel())).toEqual(['A', 'B']);
});

test('a movable point of a table is known by its row', () => {
  const sketch = plot([[1, 2]], {
    graphMode: GraphMode.XYPOINT_MOVABLE,
    tableId: '9',
    movablePointInfo: [{ index: 5, dragX: false, dragY: true }],
  });
  // The id joins the sketch id 4 with row 5 from `movablePointInfo`, not with the point's position
  // 0 in the list.
  expect(sketch.getMovablePoints()).toMatchObject([
    {
      id: 'movable:[4,5]',
      tableInfo: { tableId: '9', columnId: '4', rowIndex: 5, dragX: false, dragY: true },
    },
  ]);
});

test('labelled points are offered to screen readers, each with its own label', () => {
  const points: [number, number][] = [
    [1, 2],
    [3, 4],
  ];
  const describe = (sketch: GraphSketch) =>
    sketch.getStaticLabeledPoints().map(({ x, label }) => ({ x, label }));
  // Without `showLabel`, points are not offered at all.
  expect(describe(plot(points))).toEqual([]);
  expect(describe(plot(points, { showLabel: true, labels: ['A', 'B'] }))).toEqual([
    { x: 1, label: 'A' },
    { x: 3, label: 'B' },
  ]);
});
