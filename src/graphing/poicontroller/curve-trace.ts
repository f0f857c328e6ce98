/**
 * A trace along a curve: while the pointer is down, a point of the curve follows it and shows its
 * coordinates. The labels layer holds that point and draws it.
 */
import { value as numberLabel } from '#core/lib/label';
import type { SketchBranch } from '#core/math/sketch-branch';
import type { Grapher } from '../grapher';
import type { POIController } from '../poicontroller';
import type { Point } from '../projection';
import type { BranchInfo } from '../trace-info';
import { calculateDistanceFromBranch } from './branch-distance';
import { speakPoint } from './speak-point';
import { getBranchesTracePoint } from './trace-point';

export class CurveTrace {
  /** Where the pointer was last, in pixels. Absent while the audio trace moves the point. */
  private _pointer?: Point;
  private _spokenPlace?: string;
  private readonly _grapher: Grapher;

  constructor(private readonly _controller: POIController) {
    this._grapher = _controller.manager;
  }

  start(branchInfo: BranchInfo, screenPt: Point) {
    this._pointer = screenPt;
    this._grapher.markLabelsDirty();
    this._show(branchInfo, screenPt);
    this._controller.followTap(
      (pointer) => {
        this._pointer = pointer;
        this._grapher.markLabelsDirty();
        this.update();
      },
      (event) => this._stop(event !== undefined),
    );
  }

  /** Finds the point anew: the pointer has moved, or the graph has changed under it. */
  update() {
    const info = this._grapher.traceLayer.getTraceInfo();
    const sketch = info && this._grapher.getGraphSketch(info.branchInfo.id);
    if (!this._pointer || !sketch?.visible) return;
    const projection = this._grapher.getProjection();
    const mathPt = projection.reverse_map_pt(this._pointer);
    // However far the pointer is from the curve, its nearest branch has the point.
    let branch = -1;
    let smallest = Number.POSITIVE_INFINITY;
    for (const [index, candidate] of sketch.branches.entries()) {
      const distance = calculateDistanceFromBranch(candidate, mathPt, projection, false);
      if (distance >= smallest) continue;
      smallest = distance;
      branch = index;
    }
    this._show({ id: sketch.id, branch, sketch }, this._pointer);
  }

  private _show(branchInfo: BranchInfo, screenPt: Point) {
    const projection = this._grapher.getProjection();
    const branch: SketchBranch | undefined = branchInfo.sketch.branches[branchInfo.branch];
    const mathPt = projection.reverse_map_pt(screenPt);
    const pt = branch && getBranchesTracePoint(branch, mathPt, projection);
    this._speak(pt);
    this._grapher.traceLayer.setTraceInfo({ pt, branchInfo });
    this._grapher.redrawAllLayers();
  }

  /** The pointer and the graph may move while the point seems to stay where it is. */
  private _speak(pt: Point | undefined) {
    if (!pt) return;
    const { audioGraph } = this._grapher;
    const scale = audioGraph.agNavigator.getXScale();
    const place = [pt.x, pt.y].map((it) => numberLabel(it, scale).ariaString).join();
    if (place !== this._spokenPlace) speakPoint(this._grapher, pt);
    this._spokenPlace = place;
  }

  /** A point of interest that the trace ends on stays open, unless a pinch has ended it. */
  private _stop(opensPOI: boolean) {
    const { traceLayer } = this._grapher;
    this._grapher.markLabelsDirty();
    const hovered = opensPOI && traceLayer.getHoveredPOI();
    if (hovered && !traceLayer.isOpenPOI(hovered)) {
      traceLayer.openPOI(hovered);
      speakPoint(this._grapher, hovered);
    }
    this._pointer = undefined;
    this._spokenPlace = undefined;
    traceLayer.setTraceInfo(undefined);
    this._grapher.redrawAllLayers();
  }
}
