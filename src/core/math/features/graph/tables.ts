/** Tables: each column but the first is drawn over the first, as points, as lines or as a curve. */
import { DragMode } from '#core/lib/dragmode';
import { GraphMode } from '#core/types/graphmode';
import { Constant, Table } from '#parsenodes';
import type { SamplingView } from '../../change-set';
import copyDefinedPOIs from '../../copy-defined-pois';
import type { Base } from '../../parsenode/base';
import type { TableColumn } from '../../parsenode/table';
import type { GraphingPolicy } from '../../policy';
import type { MovablePointInfo, PointPairs, Polyline, SketchBranch } from '../../sketch-branch';
import { boundingBox } from './geometry';
import { colorsOf, countBranches, pickLook } from './options';

/**
 * `this` is the table as entered, with the settings of the user, and `concreteTable` holds its
 * values. Both are read with the same column index. The result is keyed by the id of the column,
 * not of the table.
 */
export function graphTable(
  this: Table,
  policy: GraphingPolicy,
  concreteTable: Base,
  view: SamplingView,
): ReadonlyMap<string, SketchBranch[]> {
  const graphs = new Map<string, SketchBranch[]>();
  // The first column supplies the x of all others, so nothing can be drawn once it has failed.
  if (!(concreteTable instanceof Table) || hasFailed(concreteTable.columns[0])) return graphs;
  for (const [index, { header }] of this.columns.entries()) {
    const column = concreteTable.columns[index];
    // A column that fails is skipped by itself, and the others are still drawn.
    if (index === 0 || hasFailed(column) || !header.userData || header.userData.hidden) continue;
    const branches = graphColumn(this, concreteTable, index);
    const isCurve = !column.isDiscrete(concreteTable.columns[0]);
    // The curve comes after the points of the same column. `graphColumn` joins points only for a
    // discrete column, so a column never gets both kinds of line.
    if (header.userData.lines && isCurve) {
      branches.push(...(header.graph(policy, column.header, view) as SketchBranch[]));
    }
    // A column without branches has no entry, rather than an empty list.
    if (branches.length > 0) graphs.set(header.userData.id, branches);
  }
  return graphs;
}

function hasFailed(column: TableColumn | undefined): boolean {
  return !column || column.isError || column.header.isError;
}

/**
 * Dragging writes a number into the cell, so the cell as entered must be a literal. With `a=3`, a
 * cell `a` evaluates to 3 but cannot be dragged. A missing cell fails the same test.
 */
export function isValueDraggable(
  this: Table,
  concreteTable: Table,
  column: number,
  row: number,
): boolean {
  const cell = this.columns[column].values[row];
  return (
    concreteTable.columns[column].isIndependent &&
    cell instanceof Constant &&
    Number.isFinite(cell.asValue())
  );
}

/** A row with a place in the plane. */
interface Row extends MovablePointInfo {
  point: PointPairs[number];
}

/** The column as data: the points that can be dragged, the others, and the lines that join them. */
function graphColumn(table: Table, concreteTable: Table, index: number): SketchBranch[] {
  const { header } = table.columns[index];
  const { userData, metaData } = header;
  const [first, column] = [concreteTable.columns[0], concreteTable.columns[index]];
  const { rows, runs } = readRows(table, concreteTable, index);
  const { tableId } = userData ?? {};
  // The box covers all the rows that were read, even if their points are hidden, and the same one
  // goes to each branch made here.
  const box = boundingBox(
    'table',
    rows.map(({ point }) => point),
  );
  const colors = colorsOf(header);
  const branches: SketchBranch[] = [];

  // The spread comes first, so that the points, their poi and the box set here win. A group
  // without points makes no branch.
  const addPoints = (drawn: readonly Row[], branch: SketchBranch) => {
    if (drawn.length === 0) return;
    const points = drawn.map(({ point }) => point);
    const poi = copyDefinedPOIs(points);
    branches.push({ ...branch, segments: [points], poi, tableId, boundingBox: box });
  };

  const shown = userData?.points ? rows : [];
  // One free direction is enough to make a point movable.
  const isMovable = ({ dragX, dragY }: Row) => dragX || dragY;
  const movable = shown.filter(isMovable);
  addPoints(movable, {
    graphMode: GraphMode.XYPOINT_MOVABLE,
    // Lists are read by the rows of the points.
    color: colors,
    pointOpacity: metaData?.computedPointOpacity,
    movablePointInfo: movable.map(({ index: row, dragX, dragY }) => ({ index: row, dragX, dragY })),
  });
  const still = shown.filter((row) => !isMovable(row));
  // These points carry no row numbers, so each list is first reduced to the rows that are drawn
  // here.
  addPoints(still, {
    graphMode: GraphMode.XYPOINT,
    showPoint: true,
    color: ofRows(colors, still),
    pointSize: ofRows(metaData?.computedPointSize, still),
    pointOpacity: ofRows(metaData?.computedPointOpacity, still),
    style: userData?.pointStyle,
  });
  if (userData?.lines && column.isDiscrete(first) && runs.length > 0) {
    branches.push({
      graphMode: GraphMode.PARAMETRIC,
      segments: runs,
      ...pickLook(header, 0),
      poi: {},
      tableId,
      boundingBox: box,
    });
  }
  return branches;
}

/** A list is read by the positions of the points, so that the rows without one must not count. */
function ofRows<Value extends string | number>(
  option: Value | Value[] | undefined,
  rows: readonly Row[],
): Value | Value[] | undefined {
  // For points in rows 0, 2 and 3, a list of four colours gives its entries 0, 2 and 3. A single
  // value passes unchanged.
  return Array.isArray(option) ? rows.map(({ index }) => option[index]) : option;
}

/** The rows that can be drawn, and the stretches of them without a gap. */
function readRows(
  table: Table,
  concreteTable: Table,
  index: number,
): { rows: Row[]; runs: Polyline[] } {
  const { header } = table.columns[index];
  const { points, dragMode } = header.userData ?? {};
  // The mode XY allows both directions, but each one still needs a literal in its own cell: x in
  // the first column, y in this one.
  const canDrag = (mode: DragMode, column: number, row: number) =>
    (dragMode === mode || dragMode === DragMode.XY) &&
    table.isValueDraggable(concreteTable, column, row);
  // Lists of options limit the rows only while points are shown. A column with lines alone uses
  // all its rows, however short its list of colours.
  const count = points
    ? countBranches(header, ['colorLatexValue', 'computedPointSize', 'computedPointOpacity'])
    : Number.POSITIVE_INFINITY;

  const rows: Row[] = [];
  const runs: Polyline[] = [];
  let run: Polyline = [];
  // The first column decides how many rows there are; further values in the other column are not
  // read.
  const xs = concreteTable.columns[0].values.slice(0, count);
  for (const [row, cell] of xs.entries()) {
    // If this column is shorter than the first, the missing cell becomes NaN and counts as a gap.
    const [x, y] = [cell, concreteTable.columns[index].values[row]].map(numberIn);
    if (Number.isFinite(x) && Number.isFinite(y)) {
      const [dragX, dragY] = [canDrag(DragMode.X, 0, row), canDrag(DragMode.Y, index, row)];
      rows.push({ index: row, point: [x, y], dragX, dragY });
      run.push(x, y);
    } else {
      // A run holds two numbers for each point, so more than 2 means at least two points. A lone
      // point between gaps has nothing to join and is dropped.
      if (run.length > 2) runs.push(run);
      run = [];
    }
  }
  // A single point at the end draws nothing, but keeps a place for the column.
  if (run.length > 0) runs.push(run);
  return { rows, runs };
}

/**
 * An empty cell, or a value that is not a number, becomes NaN, so that one test for finite numbers
 * finds all rows without a place.
 */
function numberIn(cell: Base | undefined): number {
  const value = cell?.asValue();
  return typeof value === 'number' ? value : Number.NaN;
}
