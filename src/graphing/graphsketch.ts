/**
 * The graph of one statement as the graph paper keeps it: the branches that the engine sent, how
 * they are shown at present, and the points on them that can be hovered, labelled or dragged.
 */
import { POIType } from '#core/math/poi-type';
import type {
  BranchIntersections,
  IntersectionList,
  PointList,
  PointPairs,
  SketchBranch,
} from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { getMathspeakFromText } from '#lib/mathspeak';
import { POI } from './poi';

/** A point that the keyboard and screen readers can reach. */
interface ReachablePoint {
  id: string;
  sketch: GraphSketch;
  x: number;
  y: number;
  label?: string;
  /** The label as it is spoken. */
  ariaLabel?: string;
}

/** A point that can be dragged. */
export interface MovablePointInfo extends ReachablePoint {
  type: 'movable-point';
  color: string | string[];
  pointOpacity: number | number[];
  /** Of a point that comes from a table. */
  tableInfo?: {
    tableId: string;
    columnId: string;
    rowIndex: number;
    dragX: boolean;
    dragY: boolean;
  };
  /** Of a handle of an image: which edge or corner it is. */
  scaleFactor?: [number, number];
}

/** What a drag needs to know of its point. Of images and labels only their statement is known. */
export type DraggedPoint = Pick<MovablePointInfo, 'tableInfo' | 'scaleFactor'> & {
  sketch: { id: string };
};

/** A fixed point that screen readers can reach because it has a label. */
export interface StaticLabeledPoint extends ReachablePoint {
  type: 'static-labeled-point';
}

export class GraphSketch {
  /** A list has one colour a point. */
  color: string | string[] = '#000000';
  style = 'normal';
  visible = true;
  /** Its points of interest are shown. */
  showPOI = false;
  selected = false;
  /** The points whose labels always show. */
  readonly labels: POI[];
  private __cachedPOI?: POI[];
  private __cachedPOIIds = new Map<number, POI>();
  private __cachedMovablePoints?: MovablePointInfo[];
  private __cachedStaticLabeledPoints?: StaticLabeledPoint[];

  constructor(
    /** The id of the statement or of the table column. */
    readonly id: string,
    readonly branches: SketchBranch[] = [],
  ) {
    this.labels = this.getPOI().filter((poi) => poi.type === POIType.LABEL);
  }

  getPOI(): POI[] {
    this.__cachedPOI ??= this._indexPOI(
      this.branches.flatMap((branch, index) => this._makePOI(branch, index)),
    );
    return this.__cachedPOI;
  }

  getBranchPOI(branch: number): POI[] {
    return this.getPOI().filter((poi) => poi.branch === branch);
  }

  getPOIById(id: number): POI | undefined {
    return this.__cachedPOIIds.get(id);
  }

  getMovablePoints(): MovablePointInfo[] {
    this.__cachedMovablePoints ??= this._makeMovablePoints();
    return this.__cachedMovablePoints;
  }

  getStaticLabeledPoints(): StaticLabeledPoint[] {
    this.__cachedStaticLabeledPoints ??= this._makeStaticLabeledPoints();
    return this.__cachedStaticLabeledPoints;
  }

  updateIntersections(intersections: BranchIntersections) {
    // The engine intersects curves only and leaves fills out of its list.
    const curves = this.branches.filter(({ graphMode }) => graphMode !== GraphMode.POLYGONFILL);
    for (const branch of this.branches) {
      branch.poi = { ...branch.poi, intersections: intersections[curves.indexOf(branch)] };
    }
    const staying = this.getPOI().filter((poi) => poi.type !== POIType.INTERSECTION);
    const added = this.branches.flatMap((branch, index) =>
      isFunctionGraph(branch)
        ? this._listPOI(branch.poi?.intersections, POIType.INTERSECTION, index)
        : [],
    );
    this.__cachedPOI = this._indexPOI([...staying, ...added]);
  }

  /** Takes the place of another sketch: the points that the user opened or focused stay so. */
  updateFrom(old: GraphSketch | undefined) {
    if (!old) return;
    const points = this.getPOI();
    const oldPoints = old.getPOI();
    const isSame = points.every((poi, index) => poi.type === oldPoints[index]?.type);
    if (!isPointGraph(this.branches[0]) || !isSame) return;
    for (const [index, poi] of points.entries()) poi.id = oldPoints[index].id;
    this._indexPOI(points);
  }

  private _indexPOI(points: POI[]): POI[] {
    this.__cachedPOIIds = new Map(points.map((poi) => [poi.id, poi]));
    return points;
  }

  private _makePOI(branch: SketchBranch, index: number): POI[] {
    const { poi = {}, graphMode, showLabel, interactiveLabel, nakedLabel } = branch;
    if (isFunctionGraph(branch)) {
      const zeros = toAxis(poi.zeros, graphMode);
      // Where x = f(y) is 0, the curve meets the y-axis. Many a line is such a graph: y - 2 = 3(x - 1).
      const [onXAxis, onYAxis] =
        graphMode === GraphMode.X ? [poi.intercept, zeros] : [zeros, poi.intercept];
      return [
        ...this._listPOI(onXAxis, POIType.ZERO, index),
        ...this._listPOI(onYAxis, POIType.INTERCEPT, index),
        ...this._listPOI(poi.extrema, POIType.EXTREMUM, index),
        ...this._listPOI(poi.intersections, POIType.INTERSECTION, index),
      ];
    }
    if (!isPointGraph(branch)) return [];
    const isLabelled = showLabel || (graphMode === GraphMode.XYPOINT && interactiveLabel);
    return isLabelled
      ? this._listPOI(poi.defined, POIType.LABEL, index, nakedLabel)
      : this._listPOI(poi.defined, POIType.DEFINITION, index);
  }

  private _listPOI(
    list: PointList | IntersectionList | undefined,
    type: POIType,
    branch: number,
    isBareLabel?: boolean,
  ): POI[] {
    if (!list) return [];
    return list.x.map((x, index) => {
      const poi = new POI(x, list.y[index], type, this, branch, index, isBareLabel);
      if ('intersects' in list) poi.intersects = list.intersects[index];
      return poi;
    });
  }

  private _makeMovablePoints(): MovablePointInfo[] {
    const [branch] = this.branches;
    if (branch?.graphMode !== GraphMode.XYPOINT_MOVABLE) return [];
    const { segments = [], tableId, movablePointInfo, scaleFactors, labels, pointOpacity } = branch;
    if (segments.length !== 1) return [];
    return (segments[0] as PointPairs).map(([x, y], position) => {
      const point: MovablePointInfo = {
        type: 'movable-point',
        id: `movable:[${this.id},${movablePointInfo?.[position]?.index ?? position}]`,
        sketch: this,
        color: this.color,
        pointOpacity: pointOpacity ?? 1,
        x,
        y,
        ...describeLabel(labels?.[position]),
      };
      const row = movablePointInfo?.[position];
      if (tableId !== undefined && row) {
        const { index: rowIndex, dragX, dragY } = row;
        point.tableInfo = { tableId, columnId: this.id, rowIndex, dragX, dragY };
      }
      if (scaleFactors) point.scaleFactor = scaleFactors[0]?.[position];
      return point;
    });
  }

  private _makeStaticLabeledPoints(): StaticLabeledPoint[] {
    const [branch] = this.branches;
    if (branch?.graphMode !== GraphMode.XYPOINT) return [];
    const { showLabel, labels = [] } = branch;
    if (!showLabel && !labels[0]) return [];
    return this.getPOI()
      .filter((poi) => poi.isAttachedToPlottedPoint())
      .map((poi) => ({
        type: 'static-labeled-point',
        id: `static[${this.id},${poi.id}]`,
        x: poi.x,
        y: poi.y,
        sketch: this,
        ...describeLabel(labels[poi.pointIdxOnBranch] ?? labels[0]),
      }));
  }
}

/** There a zero lies. What the function gives at its place is 0 but for its rounding. */
function toAxis(zeros: PointList | undefined, mode: GraphMode): PointList | undefined {
  if (!zeros) return undefined;
  const { x, y } = zeros;
  return mode === GraphMode.X ? { x: x.map(() => 0), y } : { x, y: y.map(() => 0) };
}

function describeLabel(label: string | undefined): { label?: string; ariaLabel?: string } {
  return label ? { label, ariaLabel: getMathspeakFromText(label) } : {};
}

function isFunctionGraph({ graphMode }: SketchBranch): boolean {
  return graphMode === GraphMode.X || graphMode === GraphMode.Y;
}

export function isPointGraph(branch: SketchBranch | undefined): boolean {
  const mode = branch?.graphMode;
  return mode === GraphMode.XYPOINT || mode === GraphMode.XYPOINT_MOVABLE;
}
