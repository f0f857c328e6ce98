/** What a box for a label costs, whatever the other labels do. All lengths are pixels. */
import type { Rect } from '#core/math/recttransformation';
import { IntegralImage } from '../integral-image';
import { getOverlap } from '../rects';
import type { Screen } from '../screen';

export interface LabelCandidate extends Rect {
  /** Where the label belongs to. */
  pt_x: number;
  pt_y: number;
  width: number;
  height: number;
  /** Moves the element of a point's label from its point into the box. */
  transform?: string;
  /** What the box costs, whatever the other labels do. */
  staticScore: number;
  orientation: string;
  /** The orientations that a user may ask for and that this candidate satisfies. */
  matches: readonly string[];
}

/** What labels keep clear of. */
export interface StaticEnv {
  domObstructions: readonly Rect[];
  viewport: Rect;
  /** The opacity of the canvas, at a fraction of its size. */
  integralImage: IntegralImage;
}

/** Reading the canvas back takes time: it is done when the first label has a choice. */
export type StaticEnvGetter = () => StaticEnv;

/** What another place must be better by before a label leaves its own. */
export const LOYALTY = 20;

const INK_SCALE = 0.5;
/** An opaque pixel costs 255 by this much, a little more than one under an obstruction. */
const INK_PER_POINT = 200;
const COST_OFF_SCREEN = 10;

let scratch: CanvasRenderingContext2D | undefined;

/** The size is that of the canvas on the page, whatever its pixels. */
export function getIntegralImage(ctx: CanvasRenderingContext2D, size: Screen): IntegralImage {
  const width = Math.round(size.width * INK_SCALE);
  const height = Math.round(size.height * INK_SCALE);
  if (!(width > 0 && height > 0)) return new IntegralImage({ width: 0, height: 0, data: [] });
  scratch ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
  // A new size clears the canvas, even when it is the old one.
  Object.assign(scratch.canvas, { width, height });
  scratch.drawImage(ctx.canvas, 0, 0, width, height);
  const pixels = scratch.getImageData(0, 0, width, height).data;
  const data = new Float64Array(width * height);
  for (let i = 0; i < data.length; i++) data[i] = pixels[4 * i + 3];
  return new IntegralImage({ width, height, data });
}

export function buildStaticEnvGetter(
  ctx: CanvasRenderingContext2D,
  size: Screen,
  domObstructions: readonly Rect[],
): StaticEnvGetter {
  let env: StaticEnv | undefined;
  return () => {
    env ??= {
      domObstructions,
      viewport: { left: 0, right: size.width, top: 0, bottom: size.height },
      integralImage: getIntegralImage(ctx, size),
    };
    return env;
  };
}

/** Adds to each candidate what it covers. Nothing is measured for a label without a choice. */
export function scoreCandidates(
  getEnv: StaticEnvGetter,
  candidates: LabelCandidate[],
): LabelCandidate[] {
  if (candidates.length < 2) return candidates;
  const { domObstructions, viewport, integralImage } = getEnv();
  for (const box of candidates) {
    const offScreen = box.width * box.height - getOverlap(box, viewport);
    box.staticScore += COST_OFF_SCREEN * offScreen;
    for (const obstruction of domObstructions) box.staticScore += getOverlap(box, obstruction);
    const ink = integralImage.getSum({
      left: box.left * INK_SCALE,
      right: box.right * INK_SCALE,
      top: box.top * INK_SCALE,
      bottom: box.bottom * INK_SCALE,
    });
    box.staticScore += ink / INK_PER_POINT / INK_SCALE ** 2;
  }
  return candidates;
}
