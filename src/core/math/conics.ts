/**
 * Tells what kind of curve a drawn branch is from six of its points, whatever its formula.
 *
 * Points lie on one line, circle or conic exactly when a matrix built from them is singular.
 */
import { approx } from './distance';
import { determinant, type Matrix } from './linear-algebra';
import { conditionNumber, qr } from './qr';

/** "none": on no single conic. "unknown": too few points to tell. */
export type ConicKind =
  'line' | 'circle' | 'parabola' | 'hyperbola' | 'ellipse' | 'none' | 'unknown';
type Point = [x: number, y: number];
/** Coordinates of points, one after the other. */
type Coordinates = number[];

export function isLine(...points: Coordinates): boolean {
  return isDegenerate(toPoints(points).map(([x, y]) => [x, y, 1]));
}

export function isCircle(...points: Coordinates): boolean {
  return isDegenerate(toPoints(points).map(([x, y]) => [x * x + y * y, x, y, 1]));
}

export function isConic(...points: Coordinates): boolean {
  return isDegenerate(toPoints(points).map(([x, y]) => [x * x, y * y, 2 * x * y, x, y, 1]));
}

/** The conic through five points is a·x² + 2b·xy + c·y² + … = 0. */
export function conicQuadraticParameters(...points: Coordinates): {
  a: number;
  b: number;
  c: number;
} {
  const determine = (makeRow: (x: number, y: number) => number[]) =>
    determinant(toPoints(points).map(([x, y]) => makeRow(x, y)));
  return {
    a: determine((x, y) => [y * y, 2 * x * y, x, y, 1]),
    b: determine((x, y) => [x * x, y * y, x, y, 1]),
    c: -determine((x, y) => [x * x, 2 * x * y, x, y, 1]),
  };
}

/** Takes six points. */
export function classifyConic(...points: Coordinates): Exclude<ConicKind, 'unknown'> {
  const pick = (...indices: number[]) => indices.flatMap((i) => points.slice(2 * i, 2 * i + 2));
  if (isLine(...pick(0, 2, 5))) return 'line';
  if (isCircle(...pick(0, 1, 4, 5))) return 'circle';
  if (!isConic(...points)) return 'none';
  const { a, b, c } = conicQuadraticParameters(...pick(0, 1, 2, 3, 4));
  const matrix = [
    [a, b],
    [b, c],
  ];
  if (isDegenerate(matrix, 20)) return 'parabola';
  return b * b > a * c ? 'hyperbola' : 'ellipse';
}

/** The kind that all segments share; nothing for a branch without segments. */
export function classifyBranchConic(segments: readonly Coordinates[]): ConicKind | undefined {
  if (segments.length === 1 && segments[0].length === 4) return 'line';
  let shared: ConicKind | undefined;
  for (const segment of segments) {
    const size = segment.length;
    if (size < 12) return 'unknown';
    const starts = [0, 1, 2, 3, 4].map((sixths) => 2 * Math.floor((sixths * size) / 12));
    const sample = [...starts, size - 2].flatMap((start) => segment.slice(start, start + 2));
    const kind = classifyConic(...sample);
    if (kind === 'none' || (shared !== undefined && kind !== shared)) return 'none';
    shared = kind;
  }
  return shared;
}

function toPoints(coordinates: Coordinates): Point[] {
  const points: Point[] = [];
  for (let i = 0; i < coordinates.length; i += 2) points.push([coordinates[i], coordinates[i + 1]]);
  return points;
}

/** Whether the matrix is singular, but for its last bits. */
function isDegenerate(matrix: Matrix, bits = 1): boolean {
  return approx(1 / conditionNumber(qr(matrix, { mutateInput: true })), 0, bits);
}
