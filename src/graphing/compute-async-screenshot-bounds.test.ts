/*
 * Checks which bounds a screenshot shows for a given picture size, mode, wanted bounds and ratio
 * of the axes. `compute` fills up each request with defaults, a picture of 200 by 100 in mode
 * contain over current bounds from -10 to 10, and returns left, right, bottom and top in that
 * order.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  computeBoundsFromScreenshotOpts,
  type ScreenshotMode,
} from './compute-async-screenshot-bounds';

afterEach(() => vi.restoreAllMocks());

const current = { left: -10, right: 10, bottom: -10, top: 10 };
const square = { graphpaperAspectRatio: 1, mathAspectRatio: 1, currentBounds: current };

const compute = (request: Partial<Parameters<typeof computeBoundsFromScreenshotOpts>[0]>) => {
  const picture = { mode: 'contain', width: 200, height: 100, mathBounds: {} } as const;
  // The request is spread last, so that it wins over the defaults.
  const { left, right, bottom, top } = computeBoundsFromScreenshotOpts({
    ...square,
    ...picture,
    ...request,
  });
  return [left, right, bottom, top];
};

// A picture twice as wide as high
test.for<[mode: string, mathBounds: object, bounds: number[]]>([
  ['contain', {}, [-20, 20, -10, 10]],
  ['preserveX', {}, [-10, 10, -5, 5]],
  ['preserveY', {}, [-20, 20, -10, 10]],
  ['stretch', {}, [-10, 10, -10, 10]],
  ['contain', { left: 0, right: 80 }, [0, 80, -20, 20]],
  ['contain', { left: 0, right: 20 }, [-10, 30, -10, 10]],
  ['contain', { bottom: 0, top: 5 }, [-10, 10, -2.5, 7.5]],
  ['contain', { bottom: 0, top: 20 }, [-20, 20, 0, 20]],
  ['contain', { left: 0, right: 4, bottom: 0, top: 4 }, [-2, 6, 0, 4]],
  ['preserveX', { left: 0, right: 4, bottom: 0, top: 4 }, [0, 4, 1, 3]],
  ['preserveY', { left: 0, right: 4 }, [-18, 22, -10, 10]],
  ['stretch', { left: 0, right: 4 }, [0, 4, -10, 10]],
  ['other', {}, [-10, 10, -10, 10]],
])('in mode %s the wanted %o shows %o', ([mode, mathBounds, bounds]) => {
  // Wanting 0 to 80 across 200 pixels gives 0.4 a pixel, so 100 pixels show 40 upwards, around the
  // current middle. Wanting 0 to 20 would show only 10 upwards, less than the current 20, so the
  // width grows to 40 around 10 instead.
  expect(compute({ mode: mode as ScreenshotMode, mathBounds })).toEqual(bounds);
});

test('the scales of the axes keep their ratio', () => {
  // A pixel covers twice as much across as upwards.
  const stretched = { mathAspectRatio: 2, currentBounds: { ...current, left: -20, right: 20 } };
  // The height of 20 over 100 pixels is 0.2 a pixel, so across it is 0.4, or 80 over 200 pixels.
  expect(compute(stretched)).toEqual([-40, 40, -10, 10]);
  expect(compute({ ...stretched, mode: 'preserveX' })).toEqual([-20, 20, -5, 5]);
});

test.for([{ left: 0 }, { right: 0 }, { bottom: 0, left: 1, right: 2 }])(
  'one end of an axis alone, as in %o, is refused',
  (mathBounds) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    // The current bounds come back unfitted; an accepted empty request would give -20 to 20
    // across. One lone end also discards a complete pair on the other axis.
    expect(compute({ mathBounds })).toEqual([-10, 10, -10, 10]);
    expect(warn).toHaveBeenCalledWith(
      `asyncScreenshot: cannot specify "left" bound without "right" or "bottom" bound without "top". Got: ${JSON.stringify(mathBounds)}`,
    );
  },
);
