/**
 * The path that a drawing context builds up, as path data. Each step keeps the transform that it was
 * made under: the path may be painted under another one.
 */
import { type Matrix, mapEllipse, multiply } from './matrix';
import { formatNumber } from './xml';

type Step =
  | { type: 'M' | 'L'; x: number; y: number; matrix: Matrix }
  | { type: 'A'; x: number; y: number; arc: Arc; matrix: Matrix }
  | { type: 'Z' };

interface Arc {
  radiusX: number;
  radiusY: number;
  angle: number;
  clockwise: boolean;
}

/** An arc of half a turn would leave open where its centre is. */
const LONGEST_ARC = (2 * Math.PI) / 3;

export class PathRecorder {
  private _steps: Step[] = [];

  clear() {
    this._steps = [];
  }

  move(matrix: Matrix, x: number, y: number) {
    if (Number.isFinite(x + y)) this._steps.push({ type: 'M', x, y, matrix });
  }

  /** The first line of a path only says where it begins. */
  line(matrix: Matrix, x: number, y: number) {
    if (this._steps.length === 0) this.move(matrix, x, y);
    else if (Number.isFinite(x + y)) this._steps.push({ type: 'L', x, y, matrix });
  }

  close() {
    if (this._steps.length > 0) this._steps.push({ type: 'Z' });
  }

  /** Goes on in a straight line to where the arc starts. Angles are in radians. */
  ellipse(
    matrix: Matrix,
    [x, y, radiusX, radiusY, rotation, start, end]: readonly number[],
    isCounterclockwise: boolean,
  ) {
    if (!Number.isFinite(x + y + radiusX + radiusY + rotation + start + end)) return;
    const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)];
    const getPoint = (angle: number): [x: number, y: number] => {
      const along = radiusX * Math.cos(angle);
      const across = radiusY * Math.sin(angle);
      return [x + along * cos - across * sin, y + along * sin + across * cos];
    };
    this.line(matrix, ...getPoint(start));
    const sweep = getSweep(start, end, isCounterclockwise);
    const count = Math.ceil(Math.abs(sweep) / LONGEST_ARC);
    const arc = { radiusX, radiusY, angle: rotation, clockwise: sweep > 0 };
    for (let i = 1; i <= count; i++) {
      const [endX, endY] = getPoint(start + (sweep * i) / count);
      this._steps.push({ type: 'A', x: endX, y: endY, arc, matrix });
    }
  }

  /** Path data for an element that stands under the given transform. */
  getData(matrix: Matrix, inverse: Matrix): string {
    let data = '';
    for (const step of this._steps) {
      if (step.type === 'Z') {
        data += 'Z';
        continue;
      }
      const map = step.matrix === matrix ? undefined : multiply(inverse, step.matrix);
      if (step.type === 'A') data += `A${getArcData(step.arc, map)} `;
      else data += step.type;
      const { x, y } = map ? mapPoint(map, step.x, step.y) : step;
      data += `${formatNumber(x)} ${formatNumber(y)}`;
    }
    return data;
  }
}

function mapPoint([a, b, c, d, e, f]: Matrix, x: number, y: number): { x: number; y: number } {
  return { x: a * x + c * y + e, y: b * x + d * y + f };
}

function getArcData({ radiusX, radiusY, angle, clockwise }: Arc, map: Matrix | undefined): string {
  const isMirrored = map !== undefined && map[0] * map[3] < map[1] * map[2];
  const ellipse = map ? mapEllipse(map, radiusX, radiusY, angle) : { radiusX, radiusY, angle };
  const radii = `${formatNumber(ellipse.radiusX)} ${formatNumber(ellipse.radiusY)}`;
  const degrees = formatNumber((ellipse.angle * 180) / Math.PI);
  return `${radii} ${degrees} 0 ${clockwise === isMirrored ? 0 : 1}`;
}

/** How far an arc turns: the whole way round at most, and clockwise when positive. */
function getSweep(start: number, end: number, isCounterclockwise: boolean): number {
  const turn = 2 * Math.PI;
  const sweep = isCounterclockwise ? start - end : end - start;
  const length = sweep >= turn ? turn : ((sweep % turn) + turn) % turn;
  return isCounterclockwise ? -length : length;
}
