/** Reads the path data of brackets and root signs as drawing instructions. */

interface Ellipse {
  type: 'ellipse';
  centerX: number;
  centerY: number;
  radiusX: number;
  radiusY: number;
  /** In radians, as all angles here. */
  rotation: number;
  startAngle: number;
  endAngle: number;
  anticlockwise: boolean;
}

export type PathInstruction = { type: 'moveTo' | 'lineTo'; x: number; y: number } | Ellipse;

type Point = readonly [x: number, y: number];

/** The same few shapes come again in every formula. They fill the unit square. */
const outlines = new Map<string, PathInstruction[]>();

/**
 * Understands absolute M, L and A, and leaves out everything else. Without a view box of four numbers
 * there is nothing to be seen.
 */
export function readPath(data: string, viewBox: string): PathInstruction[] {
  const key = `${data}-${viewBox}`;
  let outline = outlines.get(key);
  if (!outline) {
    outline = parsePath(data, viewBox);
    // Only made-up formulas have so many.
    if (outlines.size > 2000) outlines.clear();
    outlines.set(key, outline);
  }
  return outline;
}

export function scalePath(
  outline: readonly PathInstruction[],
  width: number,
  height: number,
): PathInstruction[] {
  return outline.map((it) =>
    it.type === 'ellipse'
      ? {
          ...it,
          centerX: it.centerX * width,
          centerY: it.centerY * height,
          radiusX: it.radiusX * width,
          radiusY: it.radiusY * height,
        }
      : { ...it, x: it.x * width, y: it.y * height },
  );
}

const NUMBER = '[^\\d.MLA-]*([\\d.-]+)';
const commandPattern = new RegExp(`[ML]${NUMBER.repeat(2)}|A${NUMBER.repeat(7)}`, 'g');

function parsePath(data: string, viewBox: string): PathInstruction[] {
  const box = viewBox.split(' ').map(Number);
  if (box.length !== 4 || !box.every(Number.isFinite)) return [];
  const [left, top, width, height] = box;
  const toUnit = (x: number, y: number): Point => [(x - left) / width, (y - top) / height];
  const instructions: PathInstruction[] = [];
  let last: Point = [0, 0];
  for (const [command, ...groups] of data.matchAll(commandPattern)) {
    const numbers = groups.filter((it) => it !== undefined).map(Number);
    if (command[0] === 'A') {
      const [radiusX, radiusY, degrees, isLarge, isClockwise, x, y] = numbers;
      const end = toUnit(x, y);
      const radii = [radiusX / width, radiusY / height] as const;
      const rotation = (degrees * Math.PI) / 180;
      instructions.push(getEllipse(last, end, radii, rotation, isLarge === 1, isClockwise === 1));
      last = end;
    } else {
      last = toUnit(numbers[0], numbers[1]);
      instructions.push({ type: command[0] === 'M' ? 'moveTo' : 'lineTo', x: last[0], y: last[1] });
    }
  }
  return instructions;
}

/** Finds the centre of an arc that is given by its ends. */
function getEllipse(
  [startX, startY]: Point,
  [endX, endY]: Point,
  [radiusX, radiusY]: Point,
  rotation: number,
  isLarge: boolean,
  isClockwise: boolean,
): Ellipse {
  const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)];
  // From the middle between the ends to the start, where the ellipse is a unit circle.
  const halfX = (startX - endX) / 2;
  const halfY = (startY - endY) / 2;
  const x = (cos * halfX + sin * halfY) / radiusX;
  const y = (cos * halfY - sin * halfX) / radiusY;
  const square = x * x + y * y;
  const factor = (isLarge === isClockwise ? -1 : 1) * Math.sqrt(Math.max(0, 1 / square - 1));
  const circleX = factor * y;
  const circleY = -factor * x;
  return {
    type: 'ellipse',
    centerX: cos * circleX * radiusX - sin * circleY * radiusY + (startX + endX) / 2,
    centerY: sin * circleX * radiusX + cos * circleY * radiusY + (startY + endY) / 2,
    radiusX,
    radiusY,
    rotation,
    startAngle: Math.atan2(y - circleY, x - circleX),
    endAngle: Math.atan2(-y - circleY, -x - circleX),
    anticlockwise: !isClockwise,
  };
}
