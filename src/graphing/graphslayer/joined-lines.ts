/**
 * A circle is two branches, an upper and a lower half. Stroked one by one, translucent halves show a spot where their
 * round ends lie above each other.
 */
import type { Polyline, SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import type { Viewport } from '../viewport';

/** More lines than these are steps or waves, no halves. */
const MOST_LINES = 8;

/** The branches to stroke: halves that meet are one line. */
export function joinHalves(branches: readonly SketchBranch[], viewport: Viewport): SketchBranch[] {
  const joined: SketchBranch[] = [];
  for (const branch of branches) {
    const last = joined.at(-1);
    if (last && areHalves(last, branch)) {
      const lines = [...(last.segments as Polyline[])];
      for (const line of branch.segments as Polyline[]) addLine(lines, line, viewport);
      joined[joined.length - 1] = { ...last, segments: lines };
    } else {
      joined.push(branch);
    }
  }
  return joined;
}

const look = ['graphMode', 'operator', 'color', 'style', 'lineWidth', 'lineOpacity'] as const;

function areHalves(a: SketchBranch, b: SketchBranch): boolean {
  return (
    (a.graphMode === GraphMode.Y || a.graphMode === GraphMode.X) &&
    [a, b].every(({ segments = [] }) => segments.length > 0 && segments.length <= MOST_LINES) &&
    look.every((key) => Object.is(a[key], b[key]))
  );
}

/** Both halves run the same way, so the second is turned round. */
function addLine(lines: Polyline[], line: Polyline, { width, height }: Viewport) {
  const tolerance = Math.min(width, height) / 1e5;
  const meets = (other: Polyline, end: 0 | -2) =>
    [end, end + 1].every((at) => Math.abs(other.at(at)! - line.at(at)!) < tolerance);
  for (const [index, other] of lines.entries()) {
    const isEnd = meets(other, -2);
    if (!isEnd && !meets(other, 0)) continue;
    lines[index] = isEnd ? [...other, ...turn(line)] : [...turn(line), ...other];
    return;
  }
  lines.push(line);
}

function turn(line: Polyline): Polyline {
  const turned: Polyline = [];
  for (let i = line.length - 2; i >= 0; i -= 2) turned.push(line[i], line[i + 1]);
  return turned;
}
