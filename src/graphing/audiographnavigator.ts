/**
 * Where the audio trace is: the item, the branch of its graph and the point on it.
 *
 * Users step through a hundred places across the view. Points of interest take the place of the
 * step that they lie next to, so that none is missed.
 */
import { clamp } from '#core/lib/clamp';
import { GraphMode } from '#core/types/graphmode';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { TableCell } from '#graphing-calc/models/focus';
import type { TableModel } from '#graphing-calc/models/table';
import { queue } from '#lib/aria';
import {
  type AudioTracePoint,
  computeCurvePoint,
  getPlace,
  getTraceAxis,
  isSamePlace,
  isSameTrace,
  listStops,
  removeDuplicates,
} from './audiographnavigator/trace-points';
import type { Grapher } from './grapher';
import type { GraphSketch } from './graphsketch';
import type { PaperController } from './paper-controller';
import {
  canPlayBranch,
  canPlaySketch,
  getFirstPlayableBranchIndex,
  getReportedBranch,
} from './tonegenerator';
import { Viewport } from './viewport';

/** -1 goes to the left or up the list, 1 to the right or down. */
type Direction = -1 | 1;

/** The table column that is traced. */
export interface FocusedCell {
  tableId: string;
  location: TableCell;
}

/** The audio trace that the navigator belongs to. */
interface Owner {
  focusedCell?: FocusedCell;
  enterAudioTrace(): void;
}

const emptyView = new Viewport(0, 0, 0, 0);

export default class AudioGraphNavigator {
  currentPoint?: AudioTracePoint;
  /** The index of the traced branch in the sketch. */
  branch = 0;
  /** The place on the axis along which the branch is traced. */
  independent = 0;
  /** The places to stop at, branch after branch. */
  sampledPoints: AudioTracePoint[] = [];
  pois: AudioTracePoint[] = [];
  /** The places across this view can be stopped at: it is that of the last redraw, or empty. */
  viewport = emptyView;

  constructor(
    readonly controller: PaperController,
    readonly audiograph: Owner,
    readonly grapher: Grapher,
  ) {}

  // What is traced

  /** A collapsed folder stands for the member that was selected in it. */
  getSelectedItem(): ItemModel | undefined {
    const item = this.controller.getSelectedItem();
    return item?.type === 'folder' ? item.selectedHiddenChild : item;
  }

  getCurrentSketch(): GraphSketch | undefined {
    const item = this.getSelectedItem();
    if (item?.type !== 'table') return item && this._getSketch(item.id);
    const cell = this._getCellOf(item);
    const focused = cell && this._getColumnSketch(item, cell.column);
    if (focused) return focused;
    const first = item.columnModels.findIndex((_, index) => this._getColumnSketch(item, index));
    return this._getColumnSketch(item, first);
  }

  /** Tables are reached through their columns. */
  canTrace(item: ItemModel): boolean {
    const sketch = item.type === 'expression' ? this._getSketch(item.id) : undefined;
    return sketch !== undefined && canPlaySketch(sketch);
  }

  getTraceableExpressionCount(): number {
    return this._listItems().filter((item) => this.canTrace(item)).length;
  }

  getFirstTraceableSketch(options: {
    selectAssociatedExpression: boolean;
  }): GraphSketch | undefined {
    const items = this._listItems();
    if (this.controller.shouldAudioTraceReverseExpressions()) items.reverse();
    const item = items.find((candidate) => this.canTrace(candidate));
    if (!item) return undefined;
    if (options.selectAssociatedExpression) {
      this.controller.dispatch({ type: 'set-selected-index', index: item.index });
    }
    return this._getSketch(item.id);
  }

  // The places to stop at

  reset() {
    this.currentPoint = undefined;
    this.resetToFirstBranch();
    this.sampledPoints = [];
    this.pois = [];
    this.independent = 0;
    this.viewport = emptyView;
  }

  resetToFirstBranch() {
    const sketch = this.getCurrentSketch();
    this.branch = sketch ? getFirstPlayableBranchIndex(sketch) : 0;
  }

  /** Also keeps the trace of a curve inside the view. */
  computeStepSizes() {
    const { viewport } = this.grapher.getProjection();
    this.viewport = viewport;
    const { axis, isList } = this._getPlayableAxis();
    if (axis && !isList) {
      this.independent = clamp(this.independent, viewport[`${axis}min`], viewport[`${axis}max`]);
    }
  }

  getSortedPOI(): AudioTracePoint[] {
    if (this.pois.length === 0) this.updatePOI();
    return this.pois;
  }

  updatePOI() {
    const sketch = this._getPlayableSketch();
    if (!sketch) return;
    this.pois = sketch.branches.flatMap(({ graphMode }, branch) => {
      const axis = getTraceAxis(graphMode);
      if (!axis) return [];
      const reportedBranch = getReportedBranch(sketch, branch);
      const points = sketch.getBranchPOI(branch).map(({ x, y, type, intersects }) => ({
        x,
        y,
        branch,
        reportedBranch,
        type,
        graphMode,
        intersects,
      }));
      points.sort((a, b) => a[axis] - b[axis]);
      return removeDuplicates(points, graphMode, this.grapher.getProjection().viewport);
    });
  }

  getSampledPoints(): AudioTracePoint[] {
    if (this.sampledPoints.length === 0) this.updateSampledPoints();
    return this.sampledPoints;
  }

  updateSampledPoints() {
    const sketch = this._getPlayableSketch();
    if (!sketch) return;
    this.sampledPoints = sketch.branches.flatMap((branch, index) =>
      canPlayBranch(branch) ? this._sampleBranch(index, branch.graphMode) : [],
    );
  }

  /** The point of interest that lies exactly there, or else the point of the curve. */
  getPoint(branch: number, place: number): AudioTracePoint | undefined {
    const sketch = this._getPlayableSketch();
    const found = sketch?.branches[branch];
    if (!sketch || !found || !getTraceAxis(found.graphMode)) return undefined;
    const pois = this.getSortedPOI().filter((it) => it.branch === branch && getPlace(it) === place);
    // Data may lie above each other.
    const poi = pois.find(({ y }) => y === this.currentPoint?.y) ?? pois[0];
    if (poi) return { ...poi };
    const point = computeCurvePoint(found, place);
    const reportedBranch = getReportedBranch(sketch, branch);
    return point && { ...point, branch, reportedBranch, graphMode: found.graphMode };
  }

  // The current point

  getCurrentPoint(): AudioTracePoint | undefined {
    if (!this.currentPoint) this.updateCurrentPoint();
    return this.currentPoint;
  }

  /** Without a point, the one at the present place is computed anew. */
  updateCurrentPoint(point?: AudioTracePoint) {
    this.currentPoint = point ?? this.getPoint(this.branch, this.independent);
    if (!point) return;
    this.independent = getPlace(point) || 0;
    this.branch = point.branch;
  }

  /** Goes to the middle of the view when no stop has this coordinate. */
  setIndependent(key: 'x' | 'y', value: number) {
    const points = this.getSampledPoints();
    if (points.some((point) => point[key] === value)) {
      this.independent = value;
    } else {
      this.independent = points[Math.floor((points.length - 1) / 2)]?.[key] ?? 0;
      this.resetToFirstBranch();
    }
    this.updateCurrentPoint();
  }

  moveToOrigin() {
    const { axis, isList } = this._getPlayableAxis();
    if (axis) this.setIndependent(axis, isList ? (this.getSortedPOI()[0]?.x ?? 0) : 0);
  }

  // Steps

  firstPoint() {
    this._moveToStop(0);
  }

  lastPoint() {
    this._moveToStop(this.getSampledPoints().length - 1);
  }

  /** Goes on from the end of one branch to the start of the next. */
  moveToPoint(direction: Direction) {
    const point = this.getCurrentPoint();
    if (!point) return;
    if (point.graphMode === GraphMode.XYPOINT) {
      this.moveToPOI(direction);
      return;
    }
    const index = this._getCurrentIndex();
    const last = this.getSampledPoints().length - 1;
    const beside = direction === 1 ? Math.floor(index) + 1 : Math.ceil(index) - 1;
    const next = clamp(beside, 0, last);
    if (next === 0) this._queueMessage('first-point');
    else if (next === last) this._queueMessage('last-point');
    this._moveToStop(next);
  }

  moveToPOI(direction: Direction) {
    if (!this.getCurrentPoint()) return;
    const index = this._findPOI(direction);
    if (index < 0) this._queueMessage('no-more-pois');
    else this._moveToStop(index);
  }

  canMoveToPoint(direction: Direction): boolean {
    const point = this.getCurrentPoint();
    if (point?.graphMode === GraphMode.XYPOINT) return this.canMoveToPOI(direction);
    const index = this._getCurrentIndex();
    return direction === -1 ? index > 0 : index < this.getSampledPoints().length - 1;
  }

  canMoveToPOI(direction: Direction): boolean {
    return this._findPOI(direction) >= 0;
  }

  // Curves

  prevCurve() {
    this._moveToCurve(-1);
  }

  nextCurve() {
    this._moveToCurve(1);
  }

  /** Enters the trace anew, which then tells of the curve. */
  private _moveToCurve(direction: Direction) {
    const item = this.getSelectedItem();
    if (!item) return;
    const way = this._getListDirection(direction);
    const column = item.type === 'table' ? this._findColumn(item, way) : undefined;
    if (column) {
      this.audiograph.focusedCell = column;
    } else {
      const next = this._findTraceable(item.index, way);
      if (!next) return;
      if (next.type === 'table') this.audiograph.focusedCell = this._findColumn(next, way);
      this.controller.dispatch({ type: 'set-selected-id', id: next.id });
      if (this.getSelectedItem() === item) return;
    }
    this.audiograph.enterAudioTrace();
  }

  canMoveToCurve(direction: Direction): boolean {
    const item = this.getSelectedItem();
    const way = this._getListDirection(direction);
    return item !== undefined && this._findTraceable(item.index, way) !== undefined;
  }

  // The point on the graph paper

  /** Lists of points show none. */
  drawTrace(point: AudioTracePoint | undefined) {
    const sketch = this.getCurrentSketch();
    const isOnCurve = point && point.graphMode !== GraphMode.XYPOINT;
    const info =
      sketch && isOnCurve
        ? { sketch, branch: point.branch, pt: { x: point.x, y: point.y }, type: point.type }
        : undefined;
    if (isSameTrace(this.grapher.traceLayer.traceInfo, info)) return;
    this.grapher.traceLayer.traceInfo = info;
    this.grapher.redrawAllLayers();
  }

  resetTracePoint() {
    this.drawTrace(this.getCurrentPoint());
  }

  private _listItems(): ItemModel[] {
    const { controller } = this;
    const indices = Array.from({ length: controller.getItemCount() }, (_, index) => index);
    return indices.flatMap((index) => controller.getItemModelByIndex(index) ?? []);
  }

  /** The graph of a statement that has become wrong stays with the paper, but nobody sees it. */
  private _getSketch(id: string): GraphSketch | undefined {
    const sketch = this.grapher.getGraphSketch(id);
    return sketch?.visible ? sketch : undefined;
  }

  private _getPlayableSketch(): GraphSketch | undefined {
    const sketch = this.getCurrentSketch();
    return sketch && canPlaySketch(sketch) ? sketch : undefined;
  }

  /** Along which the current branch is traced; a list of points is traced from one to the next. */
  private _getPlayableAxis() {
    const branch = this.getCurrentSketch()?.branches[this.branch];
    if (!branch || !canPlayBranch(branch)) return { isList: false };
    const { graphMode } = branch;
    return { axis: getTraceAxis(graphMode), isList: graphMode === GraphMode.XYPOINT };
  }

  private _sampleBranch(branch: number, mode: GraphMode): AudioTracePoint[] {
    const axis = getTraceAxis(mode);
    if (!axis) return [];
    const pois = this.getSortedPOI().filter((poi) => poi.branch === branch);
    // There is nothing between data, and they count outside the view, too.
    if (mode === GraphMode.XYPOINT) return pois;
    const { viewport } = this;
    const stops = listStops(viewport[`${axis}min`], viewport[`${axis}max`]);
    const points = stops.flatMap(([from, to]) => {
      const between = pois.filter((poi) => getPlace(poi) >= from && getPlace(poi) < to);
      return between.length > 0 ? between : (this.getPoint(branch, from) ?? []);
    });
    return removeDuplicates(points, mode, viewport);
  }

  private _moveToStop(index: number) {
    const point = this.getSampledPoints()[index];
    if (point) this.updateCurrentPoint(point);
  }

  /** After a zoom the trace may be between two stops: then it is half a number more than the first. */
  private _getCurrentIndex(): number {
    const current = this.getCurrentPoint();
    if (!current) return NaN;
    const points = this.getSampledPoints();
    const index = points.findIndex((point) => isSamePlace(point, current));
    if (index >= 0) return index;
    const { branch } = current;
    const place = getPlace(current);
    const isBefore = (it: AudioTracePoint) =>
      it.branch < branch || (it.branch === branch && getPlace(it) < place);
    return points.filter(isBefore).length - 0.5;
  }

  private _findPOI(direction: Direction): number {
    const current = this.getCurrentPoint();
    if (!current) return -1;
    const points = this.getSampledPoints();
    const place = getPlace(current);
    const isData = current.graphMode === GraphMode.XYPOINT;
    const start = this._getCurrentIndex();
    let index = direction === 1 ? Math.ceil(start) : Math.floor(start);
    for (; index >= 0 && index < points.length; index += direction) {
      const point = points[index];
      const isElsewhere = isData ? !isSamePlace(point, current) : getPlace(point) !== place;
      if (point.type !== undefined && isElsewhere) return index;
    }
    return -1;
  }

  private _getListDirection(direction: Direction): Direction {
    const isReversed = this.controller.shouldAudioTraceReverseExpressions();
    return isReversed ? (-direction as Direction) : direction;
  }

  private _findTraceable(start: number, direction: Direction): ItemModel | undefined {
    for (let index = start + direction; ; index += direction) {
      const item = this.controller.getItemModelByIndex(index);
      if (!item) return undefined;
      if (item.type === 'table' ? this._findColumn(item, direction) : this.canTrace(item)) {
        return item;
      }
    }
  }

  /** The next column with a graph. Going back, the first column is left out: it is that of x. */
  private _findColumn(table: TableModel, direction: Direction): FocusedCell | undefined {
    const { length } = table.columnModels;
    const focused = this._getCellOf(table)?.column ?? (direction === 1 ? -1 : length);
    const first = direction === 1 ? 0 : 1;
    for (
      let column = focused + direction;
      column >= first && column < length;
      column += direction
    ) {
      if (this._getColumnSketch(table, column)) {
        return { tableId: table.id, location: { column, row: 0 } };
      }
    }
    return undefined;
  }

  private _getCellOf(table: TableModel): TableCell | undefined {
    const cell = this.audiograph.focusedCell;
    return cell?.tableId === table.id ? cell.location : undefined;
  }

  private _getColumnSketch(table: TableModel, column: number): GraphSketch | undefined {
    const model = table.columnModels[column];
    return model && this._getSketch(model.id);
  }

  private _queueMessage(name: string) {
    queue(this.controller.s(`graphing-calculator-narration-audio-trace-${name}`));
  }
}
