/** Moves an image by its centre, or changes its size by the handles on its sides and corners. */
import type { MoveStrategyEntry } from '#core/math/evaluation-state-record';
import type { Point, Projection } from '#graphing/projection';
import * as Image from '#graphing-calc/models/image';
import type GraphingController from '#main/controller';
import { getPixelWindow, type Range, writeNumberBetween } from './pixel-window';
import { moveSliderLinearly } from './sliders';

/** Which side or corner: -1, 0 or 1 on either axis of the image. At the centre both are 0. */
type Handle = readonly [sx: number, sy: number];

interface Placement {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Corners keep the proportions, which takes more exact numbers. */
const CORNER_RADIUS = 0.05;

export function moveImage(
  controller: GraphingController,
  image: Image.ImageModel,
  handle: Handle,
  screenPt: Point,
  projection: Projection,
): boolean {
  const { move_strategy: strategy, dimensions = {} } = image.formula ?? {};
  if (!strategy) return false;
  const [x, y, width, height, angle] = (['x', 'y', 'width', 'height', 'radianAngle'] as const).map(
    (field) => dimensions[field]?.[0] ?? Number.NaN,
  );
  const current = { x, y, width, height };

  const isCorner = handle[0] !== 0 && handle[1] !== 0;
  const window = getPixelWindow(screenPt, projection, isCorner ? CORNER_RADIUS : undefined);
  const candidates = window.x.flatMap((left) =>
    window.y.map((top) => moveHandle({ x: left, y: top }, handle, current, angle)),
  );
  const getRange = (field: keyof Placement): Range => {
    const values = candidates.map((candidate) => candidate[field]);
    return [Math.min(...values), Math.max(...values)];
  };

  const [widthEntry, heightEntry, ...center] = strategy;
  if (handle[0] === 0 && handle[1] === 0) {
    const ranges = [getRange('x'), getRange('y')] as const;
    return moveCenter(controller, image, center, ranges);
  }
  const { sx, sy } = projection.mathToPixels;
  const isTiny =
    isTooSmall(getRange('width'), width, sx) || isTooSmall(getRange('height'), height, sy);
  if (isTiny) return false;
  const sizes = [
    handle[0] !== 0 && changeSize(controller, image, 'width', widthEntry, getRange('width')),
    handle[1] !== 0 && changeSize(controller, image, 'height', heightEntry, getRange('height')),
  ];
  return sizes.includes(true);
}

/** The placement with the handle at a point of the graph. */
function moveHandle(point: Point, [sx, sy]: Handle, current: Placement, angle: number): Placement {
  if (sx === 0 && sy === 0) return { ...current, ...point };
  const { x, y, width, height } = current;
  const dx = point.x - x;
  const dy = point.y - y;
  // The distances from the centre along the sides of the turned image.
  const along = sx * (Math.cos(angle) * dx - Math.sin(angle) * dy);
  const up = sy * (Math.sin(angle) * dx + Math.cos(angle) * dy);
  if (sx === 0) return { ...current, height: 2 * up };
  if (sy === 0) return { ...current, width: 2 * along };
  const scale = (2 * (width * along + height * up)) / (width ** 2 + height ** 2);
  return { ...current, width: width * scale, height: height * scale };
}

/** An image may grow from any size, but not shrink below a pixel nor turn over. */
function isTooSmall([from, to]: Range, current: number, scale: number): boolean {
  // Mirrored images have negative sizes.
  const pixelsPerUnit = Math.abs(scale) * (current < 0 ? -1 : 1);
  const size = Math.min(from * pixelsPerUnit, to * pixelsPerUnit);
  return size < current * pixelsPerUnit && size < 1;
}

function changeSize(
  controller: GraphingController,
  image: Image.ImageModel,
  name: 'width' | 'height',
  entry: MoveStrategyEntry,
  range: Range,
): boolean {
  if (entry.type === 'updateSlider') return moveSliderLinearly(controller, entry, range);
  if (entry.type !== 'updateCoordinate') return false;
  Image.setMathAttribute(image, name, writeNumberBetween(range));
  return true;
}

function moveCenter(
  controller: GraphingController,
  image: Image.ImageModel,
  entries: readonly MoveStrategyEntry[],
  ranges: readonly Range[],
): boolean {
  const isTyped = entries.some(({ type }) => type === 'updateCoordinate');
  if (isTyped) {
    const [x, y] = entries.map(({ type, inputString }, index) =>
      type === 'updateCoordinate' ? writeNumberBetween(ranges[index]) : inputString,
    );
    Image.setMathAttribute(image, 'center', `\\left(${x},${y}\\right)`);
  }
  const haveSlidersMoved = entries.map(
    (entry, index) =>
      entry.type === 'updateSlider' && moveSliderLinearly(controller, entry, ranges[index]),
  );
  return isTyped || haveSlidersMoved.includes(true);
}
