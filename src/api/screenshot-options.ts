/** What a host may ask of a picture, corrected and completed. */
import deepCopy from '#core/lib/deepCopy';
import {
  computeBoundsFromScreenshotOpts,
  type MathBounds,
  type ScreenshotMode,
} from '#graphing/compute-async-screenshot-bounds';
import type { ScreenshotOptions as PictureOptions } from '#graphing/grapher/screenshots';
import type { Projection } from '#graphing/projection';
import { warn } from '#lib/console';
import type { GraphpaperBounds } from '#main/graphpaper-bounds';
import { readNumber } from './util';

export interface ScreenshotOptions extends Omit<PictureOptions, 'braille'> {
  /** How the graph fits into a picture of another shape. */
  mode?: ScreenshotMode;
  mathBounds?: Partial<MathBounds>;
  /** The old name of the format. */
  svg?: boolean;
  /**
   * Either field may be missing here: an absent mode falls back to nemeth, while an absent model
   * gives up braille.
   */
  braille?: Partial<NonNullable<PictureOptions['braille']>>;
}

interface Size {
  width: number;
  height: number;
}

/**
 * The intersection narrows the partial `braille`: after validation it is absent or has both its
 * fields.
 */
type ValidOptions = ScreenshotOptions & Pick<PictureOptions, 'braille'>;

/**
 * The short names select the variants with 11, so "etc" gives "etc11". In a Map, a name such as
 * "constructor" finds nothing, unlike in a plain object.
 */
const embosserModels = new Map([
  ['etc', 'etc11'],
  ['etc8', 'etc8'],
  ['etc11', 'etc11'],
  ['vpmax', 'vpmax11'],
  ['vpmax8', 'vpmax8'],
  ['vpmax11', 'vpmax11'],
]);

/** What every browser can draw, in pixels. */
const MAX_SIDE = 16384;
/**
 * Both limits are needed: 16384 x 16384 passes as to its sides but not its area, whereas 16384 x
 * 4096 just fits.
 */
const MAX_AREA = 2 ** 26;

const ignoredForBraille = ['width', 'height', 'targetPixelRatio', 'preserveAxisNumbers'] as const;

/** A copy of the options, with a size and a request for braille that can be met or none. */
export function validateScreenshot(given: ScreenshotOptions, paper: Size): ValidOptions {
  // Null is dropped like undefined because the destructuring defaults further on replace undefined
  // only. Zero and false stay.
  const isGiven = ([, value]: [string, unknown]) => value !== undefined && value !== null;
  const options: ScreenshotOptions = Object.fromEntries(
    Object.entries(deepCopy(given)).filter(isGiven),
  );
  // The numbers are replaced in place, which the host does not notice since this is a deep copy.
  readNumbers(options, ['width', 'height', 'targetPixelRatio']);
  readNumbers(options.mathBounds ?? {}, ['left', 'right', 'bottom', 'top']);
  // Braille skips the size check, as its width, height and pixel ratio are deleted anyway.
  return validateBraille(options.braille ? options : dropInvalidSize(options, paper));
}

function readNumbers(record: object, names: readonly string[]) {
  const values = record as Record<string, unknown>;
  // Names that are absent stay absent; a blank text becomes NaN, which the size check then
  // refuses.
  for (const name of names) if (name in values) values[name] = readNumber(values[name]);
}

function dropInvalidSize(options: ScreenshotOptions, paper: Size): ScreenshotOptions {
  const { width, height, targetPixelRatio = 1, ...others } = options;
  // A single given side counts for both: a width of 300 with a ratio of 2 means 600 x 600 pixels.
  const across = (width ?? height ?? paper.width) * targetPixelRatio;
  const upwards = (height ?? width ?? paper.height) * targetPixelRatio;
  const isSide = (length: number) => length >= 1 && length <= MAX_SIDE;
  // Comparisons with NaN are false, so a side that is no number ends in the warning too.
  if (isSide(across) && isSide(upwards) && across * upwards <= MAX_AREA) return options;
  warn(
    `A screenshot cannot have ${across} x ${upwards} pixels. Continuing with the size of the graph paper.`,
  );
  // The pixel ratio goes together with the sides, since it may be what made the picture too large.
  return others;
}

function validateBraille({ braille, ...options }: ScreenshotOptions): ValidOptions {
  if (!braille) return options;
  if (!braille.embosserModel) {
    warn('Screenshot braille options requires an embosser model to be specified. ');
    warn('Continuing with non-braille screenshot.');
    return options;
  }
  const embosserModel = embosserModels.get(braille.embosserModel);
  if (!embosserModel) {
    warn('Unknown screenshot braille embosser model. Valid models are "etc" and "vpmax".');
    warn('Continuing with non-braille screenshot.');
    return options;
  }
  let { brailleMode } = braille;
  if (brailleMode !== 'nemeth' && brailleMode !== 'ueb') {
    warn('Screenshot options braille.brailleMode must be nemeth or ueb. Proceeding with nemeth.');
    brailleMode = 'nemeth';
  }
  for (const name of ignoredForBraille) {
    if (options[name] !== undefined)
      warn(`Screenshot ${name} option is ignored when exporting Braille.`);
    // `options` is the new object from the destructuring, so deleting from it leaves the argument
    // alone.
    delete options[name];
  }
  return { ...options, braille: { embosserModel, brailleMode } };
}

/** Completes the options for a picture of this graph paper, and finds the part of the plane that it shows. */
export function completeOptions(
  { mode = 'contain', mathBounds = {}, svg, ...options }: ValidOptions,
  { mathCoordinates, pixelCoordinates }: GraphpaperBounds,
  { screen }: Projection,
): { options: PictureOptions; bounds: MathBounds } {
  // A paper that is not on the page has no size yet, but its projection has.
  const paper = pixelCoordinates.width > 0 ? pixelCoordinates : screen;
  // The sides follow the same rule as in `dropInvalidSize`: one side makes a square, none takes
  // the paper's size.
  const width = options.width ?? options.height ?? paper.width;
  const height = options.height ?? options.width ?? paper.height;
  // Units per pixel, along each axis. 20 units over 400 pixels across and 10 over 400 upwards give
  // 0.05 / 0.025, an aspect ratio of 2; equal scales give 1.
  const unitsAcross = mathCoordinates.width / screen.width;
  const unitsUpwards = mathCoordinates.height / screen.height;
  return {
    options: { format: svg ? 'svg' : 'png', targetPixelRatio: 1, ...options, width, height },
    bounds: computeBoundsFromScreenshotOpts({
      mode,
      width,
      height,
      mathBounds,
      currentBounds: mathCoordinates,
      graphpaperAspectRatio: paper.width / paper.height,
      mathAspectRatio: unitsAcross / unitsUpwards,
    }),
  };
}
