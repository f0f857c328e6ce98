/** Which part of the plane a picture shows when its shape is not that of the graph paper. */
import type { Rect } from '#core/math/recttransformation';
import { warn } from '#lib/console';

export type MathBounds = Rect;

export type ScreenshotMode = 'contain' | 'stretch' | 'preserveX' | 'preserveY';

interface BoundsRequest {
  mode: ScreenshotMode;
  /** Of the picture, in pixels. */
  width: number;
  height: number;
  /** What the calculator shows. */
  currentBounds: MathBounds;
  /** Its width by its height, in pixels. */
  graphpaperAspectRatio: number;
  /** How many times as many units a pixel covers across as upwards. The picture keeps that. */
  mathAspectRatio: number;
  /** What the host wants to see, or one axis of it. */
  mathBounds: Partial<MathBounds>;
}

export function computeBoundsFromScreenshotOpts({
  mode,
  width,
  height,
  currentBounds,
  graphpaperAspectRatio,
  mathAspectRatio,
  mathBounds,
}: BoundsRequest): MathBounds {
  const { left, right, bottom, top } = mathBounds;
  const hasX = left !== undefined && right !== undefined;
  const hasY = bottom !== undefined && top !== undefined;
  const isHalfGiven = (left ?? right) !== undefined && !hasX;
  if (isHalfGiven || ((bottom ?? top) !== undefined && !hasY)) {
    warn(
      'asyncScreenshot: cannot specify "left" bound without "right" or "bottom" bound without "top". Got: ' +
        JSON.stringify(mathBounds),
    );
    return currentBounds;
  }
  const wanted: MathBounds = {
    left: hasX ? left : currentBounds.left,
    right: hasX ? right : currentBounds.right,
    bottom: hasY ? bottom : currentBounds.bottom,
    top: hasY ? top : currentBounds.top,
  };
  const wantedWidth = wanted.right - wanted.left;
  const wantedHeight = wanted.top - wanted.bottom;

  const fitHeight = () => {
    const center = (wanted.left + wanted.right) / 2;
    const half = ((wantedHeight / height) * mathAspectRatio * width) / 2;
    return { ...wanted, left: center - half, right: center + half };
  };
  const fitWidth = () => {
    const center = (wanted.bottom + wanted.top) / 2;
    const half = ((wantedWidth / width / mathAspectRatio) * height) / 2;
    return { ...wanted, bottom: center - half, top: center + half };
  };

  switch (mode) {
    case 'stretch':
      return wanted;
    case 'preserveX':
      return fitWidth();
    case 'preserveY':
      return fitHeight();
    case 'contain': {
      const shape = hasX || hasY ? wantedWidth / wantedHeight : graphpaperAspectRatio;
      return shape < width / height ? fitHeight() : fitWidth();
    }
    default:
      return currentBounds;
  }
}
