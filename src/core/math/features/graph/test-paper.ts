/** For tests: what the branches of a graph look like on the paper. */
import { GraphMode } from '#core/types/graphmode';
import type { ViewState } from '../../change-set';
import type { SketchBranch } from '../../sketch-branch';

export type Point = readonly [x: number, y: number];

/** The lines that are drawn, in graph units. */
export function drawnLines(branches: readonly SketchBranch[]): Point[][] {
  return branches.flatMap((branch) =>
    branch.graphMode === GraphMode.POLYGONFILL || branch.lineWidth === 0 ? [] : outlines(branch),
  );
}

/** Each polyline as points of the plane. Angles are in radians. */
function outlines({ graphMode, segments = [] }: SketchBranch): Point[][] {
  return (segments as number[][]).map((segment) =>
    Array.from({ length: segment.length / 2 }, (_, index): Point => {
      const [a, b] = segment.slice(2 * index, 2 * index + 2);
      if (graphMode === GraphMode.POLAR) return [b * Math.cos(a), b * Math.sin(a)];
      return graphMode === GraphMode.X ? [b, a] : [a, b];
    }),
  );
}

/** Tells of any place whether it is inside a fill, or on the side that the operator of a curve shades. */
export function findShades(branches: readonly SketchBranch[]): (place: Point) => boolean {
  const shapes = branches.map((branch) => ({ ...branch, lines: outlines(branch) }));
  return ([x, y]) =>
    shapes.some(({ graphMode, operator = '=', segments, lines }) => {
      if (graphMode === GraphMode.POLYGONFILL) return lines.some((line) => surrounds(line, [x, y]));
      if (graphMode === GraphMode.IMPLICIT || operator === '=' || operator === '!=') return false;
      const isBelow = operator.startsWith('<');
      if (graphMode === GraphMode.POLAR) {
        return lines.some((line) => surrounds(line, [x, y]) === isBelow);
      }
      const isX = graphMode === GraphMode.X;
      const [t, value] = isX ? [y, x] : [x, y];
      return (segments as number[][]).some((segment) => {
        const next = segment.findIndex((at, index) => index % 2 === 0 && at >= t);
        if (next < 2) return false;
        const [t0, value0, t1, value1] = segment.slice(next - 2, next + 2);
        const border = value0 + ((t - t0) / (t1 - t0)) * (value1 - value0);
        return isBelow ? value < border : value > border;
      });
    });
}

/** By the number of turns that the closed line makes around the place. */
function surrounds(line: readonly Point[], [x, y]: Point): boolean {
  let turns = 0;
  for (const [index, [x0, y0]] of line.entries()) {
    const [x1, y1] = line[(index + 1) % line.length];
    if (y0 > y === y1 > y) continue;
    if (x < x0 + ((y - y0) / (y1 - y0)) * (x1 - x0)) turns += y1 > y0 ? 1 : -1;
  }
  return turns !== 0;
}

/** The pixels of a curve that show or nearly show, half a pixel apart at most. A jump leaves a gap. */
export function pixelsOf(
  curve: (t: number) => Point,
  [from, to, steps]: readonly [from: number, to: number, steps: number],
  { viewport, screen }: ViewState,
): Point[] {
  const pixelAt = (t: number): Point => {
    const [x, y] = curve(t);
    return [
      ((x - viewport.xmin) / (viewport.xmax - viewport.xmin)) * screen.width,
      ((y - viewport.ymin) / (viewport.ymax - viewport.ymin)) * screen.height,
    ];
  };
  const isHidden = (a: number, b: number, size: number) =>
    (!(a >= -2) && !(b >= -2)) || (!(a <= size + 2) && !(b <= size + 2));
  const pixels: Point[] = [];
  const trace = (t0: number, [x0, y0]: Point, t1: number, [x1, y1]: Point): void => {
    if (isHidden(x0, x1, screen.width) || isHidden(y0, y1, screen.height)) return;
    if (Math.hypot(x1 - x0, y1 - y0) <= 0.5) {
      pixels.push([x0, y0], [x1, y1]);
    } else if (t1 - t0 > 1e-13 * (to - from)) {
      const middle = (t0 + t1) / 2;
      trace(t0, [x0, y0], middle, pixelAt(middle));
      trace(middle, pixelAt(middle), t1, [x1, y1]);
    }
  };
  for (let step = 0; step < steps; step++) {
    const [t0, t1] = [step, step + 1].map((at) => from + (at * (to - from)) / steps);
    trace(t0, pixelAt(t0), t1, pixelAt(t1));
  }
  return pixels;
}

/** The pixels on the paper that no pixel of the other set is near to. */
export function strayPixels(
  pixels: readonly Point[],
  others: readonly Point[],
  { screen }: ViewState,
): Point[] {
  const cells = new Map<string, Point[]>();
  for (const point of others) {
    const key = `${Math.floor(point[0])},${Math.floor(point[1])}`;
    cells.set(key, [...(cells.get(key) ?? []), point]);
  }
  const nearby = [-1, 0, 1].flatMap((right) => [-1, 0, 1].map((up) => [right, up]));
  // A quarter pixel more, because the points of the other set are half a pixel apart.
  const isNear = ([x, y]: Point) =>
    nearby.some(([right, up]) =>
      cells
        .get(`${Math.floor(x) + right},${Math.floor(y) + up}`)
        ?.some(([otherX, otherY]) => Math.hypot(otherX - x, otherY - y) < 1.25),
    );
  const isOnPaper = ([x, y]: Point) => x >= 0 && x <= screen.width && y >= 0 && y <= screen.height;
  return pixels.filter((point) => isOnPaper(point) && !isNear(point));
}
