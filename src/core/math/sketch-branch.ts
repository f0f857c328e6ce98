/** One drawable branch of a statement's graph, as the engine sends it to the graph paper. */
import type { GraphMode } from '#core/types/graphmode';
import type { CompiledFunction } from './functions';

/** A list of points, coordinate by coordinate. */
export interface PointList {
  x: number[];
  y: number[];
}

/** The points of interest of a branch. Curves have the first three lists, point branches `defined`. */
export interface BranchPOI {
  zeros?: PointList;
  extrema?: PointList;
  intercept?: PointList;
  defined?: PointList;
  /** Added by the graph paper. */
  intersections?: IntersectionList;
}

/** Points where a branch meets others; `intersects` holds the id of the other statement a point. */
export interface IntersectionList extends PointList {
  intersects: string[];
}

/** One entry for each branch of the statement that is no fill. */
export type BranchIntersections = IntersectionList[];

/** The region that zooming to fit must show. */
export interface BranchBoundingBox {
  type:
    | 'histogram'
    | 'dotplot'
    | 'boxplot'
    | 'table'
    | 'discreteDistribution'
    | 'continuousDistribution';
  xmin: number;
  ymin: number;
  xmax: number;
  ymax: number;
  binWidth?: number;
}

export interface MovablePointInfo {
  /** The row of the table. */
  index: number;
  dragX: boolean;
  dragY: boolean;
}

export interface MeshData {
  cacheKey: string;
  positions: Float32Array;
  normals: Float32Array;
  faces: Int16Array;
}

/** Curves and fills: flat lists x0, y0, x1, y1 … Point branches: one list of [x, y] pairs. */
export type Polyline = number[];
export type PointPairs = [number, number][];

/** What the user chose for the lines of a graph. Every kind of branch with lines takes it over whole. */
export type LineLook = Pick<SketchBranch, 'color' | 'style' | 'lineWidth' | 'lineOpacity'>;

export interface SketchBranch {
  graphMode: GraphMode;
  segments?: Polyline[] | PointPairs[] | number[][][];
  /** False when the sampler left parts of the curve unresolved. */
  resolved?: boolean;
  /** A list has one colour a point. */
  color?: string | string[];
  style?: string;
  lineWidth?: number;
  lineOpacity?: number;
  fillOpacity?: number;
  /** "<" and "<=" shade the side of smaller y (for x = f(y) of smaller x, for polar curves inward). */
  operator?: string;
  poi?: BranchPOI;
  compiled?: CompiledFunction;
  sampledDomain?: { min: number; max: number; step: number };
  boundingBox?: BranchBoundingBox;
  showPoint?: boolean;
  pointSize?: number | number[] | 'medium' | 'large';
  pointOpacity?: number | number[];
  showLabel?: boolean;
  /** The labels stand alone, without points. */
  nakedLabel?: boolean;
  labels?: string[];
  labelSize?: number | number[];
  /** In radians. */
  labelAngle?: number | number[];
  labelOrientation?: string;
  suppressTextOutline?: boolean;
  editableLabel?: boolean;
  interactiveLabel?: boolean;
  movablePointInfo?: MovablePointInfo[];
  /** The values of a dot plot do not all sit on the centres of their bins. */
  needsDotplotXMode?: boolean;
  tableId?: string;
  /** For each handle of an image, which edge or corner it is: -1, 0 or 1 on either axis. */
  scaleFactors?: [number, number][][];
  objectName?: string;
  cacheKey?: string;
  meshData?: MeshData;
}
