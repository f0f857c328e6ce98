/**
 * A trace along a curve: while the pointer is down, a point of the curve follows it and shows its
 * coordinates. The labels layer holds that point and draws it.
 */
import type { SketchBranch } from '#core/math/sketch-branch';
import type { TapEvent } from '#touchtracking';
import type { Grapher } from '../grapher';
import { getCoordsString } from '../movablepointslayer';
import type { POIController } from '../poicontroller';
import type { Point } from '../projection';
import type { BranchInfo } from '../trace-info';
import { findClosestBranch } from './branch-distance';
import { speakPoint } from './speak-point';
import { getBranchesTracePoint } from './trace-point';

export class CurveTrace {
  /** Where the pointer was last, in pixels. Absent while the audio trace moves the point. */
  private _pointer?: Point;
  private _isFinger = false;
  private _spokenPlace?: string;
  private readonly _grapher: Grapher;

  constructor(private readonly _controller: POIController) {
    this._grapher = _controller.manager;
  }

  startTracingBranch(branchInfo: BranchInfo, screenPt: Point, device: TapEvent['device']) {
    this._pointer = screenPt;
    this._isFinger = device === 'touch';
    this._grapher.markLabelsDirty();
    this._show(branchInfo, screenPt);
    this._controller.followTap(
      (pointer) => {
        this._pointer = pointer;
        this._grapher.markLabelsDirty();
        this.update();
      },
      (event) => this._stopTracingBranch(event !== undefined),
    );
  }

  /** Finds the point anew: the pointer has moved, or the graph has changed under it. */
  update() {
    const info = this._grapher.traceLayer.traceInfo;
    const sketch = info && this._grapher.getGraphSketch(info.sketch.id);
    if (!this._pointer || !sketch?.visible) return;
    const projection = this._grapher.getProjection();
    const mathPt = projection.reverse_map_pt(this._pointer);
    // However far the pointer is from the curve, its nearest branch has the point.
    const { branch } = findClosestBranch(sketch, mathPt, projection, false);
    this._show({ sketch, branch }, this._pointer);
  }

  private _show({ sketch, branch }: BranchInfo, screenPt: Point) {
    const projection = this._grapher.getProjection();
    const mathPt = projection.reverse_map_pt(screenPt);
    const found: SketchBranch | undefined = sketch.branches[branch];
    const pt = found && getBranchesTracePoint(found, mathPt, projection);
    this._speak(pt);
    this._grapher.traceLayer.traceInfo = { sketch, branch, pt, isUnderFinger: this._isFinger };
    this._grapher.redrawAllLayers();
  }

  /** The pointer and the graph may move while the point seems to stay where it is. */
  private _speak(pt: Point | undefined) {
    if (!pt) return;
    const place = getCoordsString(pt.x, pt.y, this._grapher.getProjection().viewport);
    if (place !== this._spokenPlace) speakPoint(this._grapher, pt);
    this._spokenPlace = place;
  }

  /** A point of interest that the trace ends on stays open, unless a pinch has ended it. */
  private _stopTracingBranch(opensPOI: boolean) {
    const { traceLayer } = this._grapher;
    this._grapher.markLabelsDirty();
    const hovered = opensPOI && traceLayer.hoveredPOI;
    if (hovered && !traceLayer.isOpenPOI(hovered)) {
      traceLayer.openPOI(hovered);
      speakPoint(this._grapher, hovered);
    }
    this._pointer = undefined;
    this._spokenPlace = undefined;
    traceLayer.traceInfo = undefined;
    this._grapher.redrawAllLayers();
  }
}
