/** A point of interest on a branch of a sketch. */
import { POIType } from '#core/math/poi-type';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { PointOpacity } from '#core/types/styles';
import type { GraphSketch, MovablePointInfo } from './graphsketch';
import { getSizeFactor } from './graphslayer/points';

let lastId = 0;

export class POI {
  /** Unique on the page. A point that takes the place of another takes over its id. */
  id = ++lastId;
  /** Of an intersection: the id of the other statement. */
  intersects?: string;

  constructor(
    readonly x: number,
    readonly y: number,
    readonly type: POIType,
    readonly sketch: GraphSketch | undefined,
    /** The index of the branch in the sketch. */
    readonly branch: number,
    /** The index in the list of points that the branch holds of this type. */
    readonly pointIdxOnBranch: number,
    /** The label stands without a point. */
    readonly bareLabel = false,
  ) {}

  /** The text that the statement gives the point, empty when none. */
  getLabel(): string {
    return (this.isPersistent() && this._getBranch()?.labels?.[this.pointIdxOnBranch]) || '';
  }

  getGraphMode(): GraphMode | undefined {
    return this._getBranch()?.graphMode;
  }

  getCompiledFunction() {
    return this._getBranch()?.compiled?.fn;
  }

  isAttachedToPlottedPoint(): boolean {
    return this.type === POIType.DEFINITION || this.type === POIType.LABEL;
  }

  isMovable(): boolean {
    return this.getGraphMode() === GraphMode.XYPOINT_MOVABLE;
  }

  /** Whether its label shows without being asked for. */
  isPersistent(): boolean {
    return this.type === POIType.LABEL;
  }

  getLabelSize(): number | number[] {
    return (this.isPersistent() ? this._getBranch()?.labelSize : undefined) ?? 1;
  }

  /** In radians. */
  getLabelRotation(): number | number[] {
    return (this.isPersistent() ? this._getBranch()?.labelAngle : undefined) ?? 0;
  }

  getPointOpacity(): number | number[] {
    return this._getBranch()?.pointOpacity ?? (this.isMovable() ? 1 : PointOpacity.DEFAULT);
  }

  getTextOutline(): boolean {
    if (this.hasEditableLabel()) return false;
    return !(this.isPersistent() && this._getBranch()?.suppressTextOutline);
  }

  hasInteractiveLabel(): boolean {
    return this._getBranch()?.interactiveLabel === true;
  }

  hasEditableLabel(): boolean {
    return this._getBranch()?.editableLabel === true;
  }

  /** How large the plotted point is beside one of the default size. */
  getSizeFactor(): number {
    return getSizeFactor(this._getBranch()?.pointSize, this.pointIdxOnBranch);
  }

  getMovablePoint(): MovablePointInfo | undefined {
    return this.sketch?.getMovablePoints()[this.pointIdxOnBranch];
  }

  private _getBranch(): SketchBranch | undefined {
    return this.sketch?.branches[this.branch];
  }
}
