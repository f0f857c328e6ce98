/** The places on a branch that the audio trace can stop at. */
import { coordinate } from '#core/lib/label';
import { POIType } from '#core/math/poi-type';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import type { TraceInfo } from '../trace-info';
import type { Viewport } from '../viewport';

/** In the width or height of the view. */
const STEPS = 100;

export interface AudioTracePoint {
  x: number;
  y: number;
  /** The index in the sketch's branches. */
  branch: number;
  /** The number by which users know the branch. */
  reportedBranch: number;
  graphMode: GraphMode;
  /** Of a point of interest; steps between them have none. */
  type?: POIType;
  /** All the types, where several points of interest lie at one place. */
  typeChain?: POIType[];
  /** Of an intersection: the id of the other statement. */
  intersects?: string;
}

/** Along which axis the trace of such a branch moves. Other branches can be heard only as a whole. */
export function getTraceAxis(mode: GraphMode): 'x' | 'y' | undefined {
  if (mode === GraphMode.X) return 'y';
  return mode === GraphMode.Y || mode === GraphMode.XYPOINT ? 'x' : undefined;
}

/** Where the trace has come to on its axis. */
export function getPlace(point: AudioTracePoint): number {
  return point[getTraceAxis(point.graphMode) ?? 'x'];
}

/** Whether the trace is at the same place of the same branch. Data may lie above each other. */
export function isSamePlace(a: AudioTracePoint, b: AudioTracePoint): boolean {
  const isSameHeight = a.graphMode !== GraphMode.XYPOINT || Object.is(a.y, b.y);
  return a.branch === b.branch && getPlace(a) === getPlace(b) && isSameHeight;
}

/** Neighbours that have the same label in the view become one point that has all their types; data stay apart. */
export function removeDuplicates(
  points: readonly AudioTracePoint[],
  graphMode: GraphMode,
  view: Viewport,
): AudioTracePoint[] {
  const kept: AudioTracePoint[] = [];
  for (const point of points) {
    const last = kept[kept.length - 1];
    const isSame = graphMode === GraphMode.XYPOINT ? isSamePlace : isSamePoint;
    if (last && isSame(last, point, view)) merge(last, point);
    else kept.push({ ...point, graphMode });
  }
  return kept;
}

function isSamePoint(a: AudioTracePoint, b: AudioTracePoint, { width, height }: Viewport): boolean {
  return (
    a.branch === b.branch &&
    coordinate(a.x, width).value === coordinate(b.x, width).value &&
    coordinate(a.y, height).value === coordinate(b.y, height).value
  );
}

function merge(kept: AudioTracePoint, { type, intersects }: AudioTracePoint) {
  const types = new Set(kept.typeChain ?? (kept.type === undefined ? [] : [kept.type]));
  if (type !== undefined) types.add(type);
  kept.typeChain = [...types];
  if (type === POIType.INTERSECTION) kept.intersects ??= intersects;
}

/** The point of a curve at a place of its axis; none when the curve cannot be computed. */
export function computeCurvePoint(
  { graphMode, compiled }: SketchBranch,
  place: number,
): { x: number; y: number } | undefined {
  if (graphMode === GraphMode.XYPOINT) return { x: place, y: NaN };
  const dependent = compiled?.fn?.(place);
  if (dependent === undefined) return undefined;
  return graphMode === GraphMode.X ? { x: dependent, y: place } : { x: place, y: dependent };
}

/**
 * The places across the view, each with the next one: what lies between them belongs to the first.
 * They are round, as they are spoken.
 */
export function listStops(min: number, max: number): [from: number, to: number][] {
  const step = (max - min) / STEPS;
  if (step === 0) return [];
  const stops = Array.from(
    { length: STEPS + 2 },
    (_, index) => coordinate(min + index * step, max - min).value,
  );
  const pairs = stops.slice(1).map((to, index): [number, number] => [stops[index], to]);
  return pairs.filter(([from]) => from <= max);
}

export function isSameTrace(a: TraceInfo | undefined, b: TraceInfo | undefined): boolean {
  return (
    a?.sketch === b?.sketch &&
    a?.branch === b?.branch &&
    Object.is(a?.pt?.x, b?.pt?.x) &&
    Object.is(a?.pt?.y, b?.pt?.y)
  );
}
