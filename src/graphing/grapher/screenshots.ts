/**
 * Pictures of the graph paper, of any size: the same layers draw them that draw the paper. A picture
 * shows what the paper shows now and leaves the paper as it is.
 */
import { mountToNode, unmountFromNode } from '#lmrview';
import { brailleSizes } from '../braille-size-options';
import { createBrailleImage } from '../canvas-braille';
import type { DrawingContext } from '../drawing-context';
import type { Frame } from '../frame';
import { GraphSettings } from '../graph-settings';
import type { Grapher } from '../grapher';
import { POILabelsLayer } from '../poilabelslayer';
import { Projection } from '../projection';
import { Screen } from '../screen';
import * as SvgClasses from '../svg-classes';
import { SvgContext } from '../svg-context';
import * as SvgGroups from '../svg-groups';

export interface ScreenshotOptions {
  /** In CSS pixels. One side alone makes a square, none the size of the paper. */
  width?: number;
  height?: number;
  /** Pixels of the picture for one CSS pixel. */
  targetPixelRatio?: number;
  /** Small pictures have no numbers on their axes otherwise. */
  preserveAxisNumbers?: boolean;
  transparentBackground?: boolean;
  showLabels?: boolean;
  showMovablePoints?: boolean;
  /** "svg", or else a PNG. */
  format?: string;
  /** In place of the settings of the calculator. */
  settings?: object;
  /** An image for an embosser, which has a size of its own. */
  braille?: { embosserModel: string; brailleMode: string };
}

/** A canvas, or something else to draw on. */
export interface ScreenshotTarget {
  width: number;
  height: number;
  getContext(type: '2d'): DrawingContext | null;
}

const SMALLEST_WITH_NUMBERS = 256;
const SMALLEST_WITH_FULL_LABELS = 200;

/** A copy of what the paper shows, at the size of the picture. */
export function makeScreenshotProjection(
  grapher: Grapher,
  { settings: own, ...options }: ScreenshotOptions = {},
): Projection {
  const { screen, viewport } = grapher.getProjection();
  const width = options.width ?? options.height ?? screen.width;
  const height = options.height ?? options.width ?? screen.height;
  const projectorMode = grapher.settings.config.getProperty('projectorMode');
  const settings = GraphSettings.fromObject(own ?? grapher.settings, { projectorMode });
  const isSmall = Math.min(width, height) < SMALLEST_WITH_NUMBERS;
  if (isSmall && !options.preserveAxisNumbers) {
    settings.setProperties({ xAxisNumbers: false, yAxisNumbers: false, polarNumbers: false });
  }
  settings.takingScreenshot = true;
  const size = new Screen(width, height);
  return new Projection(size, settings.squareAxes ? viewport.squareCrop(size) : viewport, settings);
}

export function screenshotToCanvas(
  grapher: Grapher,
  target: ScreenshotTarget,
  options: ScreenshotOptions = {},
) {
  const { targetPixelRatio = 1 } = options;
  const ctx = target.getContext('2d')!;
  ctx.scale(targetPixelRatio, targetPixelRatio);
  const frame = makeFrame(grapher, ctx, options);
  const { width, height } = frame.projection.screen;

  SvgGroups.save(ctx, 'background');
  SvgClasses.save(ctx, 'lmr-svg-background');
  if (options.transparentBackground) {
    ctx.clearRect(0, 0, width, height);
  } else {
    ctx.fillStyle = 'white';
    ctx.fillRect(0, 0, width, height);
  }
  SvgClasses.restore(ctx);
  SvgGroups.restore(ctx);

  grapher.imageLayer.redrawToCtx(frame);
  grapher.gridLayer.redrawToCtx(frame);
  grapher.graphsLayer.redrawToCtx(frame);
}

function makeFrame(grapher: Grapher, ctx: DrawingContext, options: ScreenshotOptions): Frame {
  return {
    ctx,
    projection: makeScreenshotProjection(grapher, options),
    obstacles: [],
    sketches: grapher.graphSketches,
    images: grapher.graphImages,
    order: grapher.getSketchOrder(),
    showMovablePoints: Boolean(options.showMovablePoints),
  };
}

/** The data address of a PNG, without labels and with movable points that look like others. */
export function screenshot(grapher: Grapher, options: ScreenshotOptions = {}): string {
  return drawCanvas(grapher, { ...options, showMovablePoints: false }).toDataURL('image/png');
}

function drawCanvas(grapher: Grapher, options: ScreenshotOptions): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  if (options.braille) {
    const { embosserModel, brailleMode } = options.braille;
    const size = brailleSizes[embosserModel];
    canvas.width = size.width;
    canvas.height = size.height;
    createBrailleImage(canvas, grapher, size, embosserModel, brailleMode);
    return canvas;
  }
  const { targetPixelRatio = 1 } = options;
  const { width, height } = makeScreenshotProjection(grapher, options).screen;
  canvas.width = width * targetPixelRatio;
  canvas.height = height * targetPixelRatio;
  screenshotToCanvas(grapher, canvas, options);
  return canvas;
}

/** Gives the data address of a PNG, or the text of an SVG. */
export function asyncScreenshot(
  grapher: Grapher,
  options: ScreenshotOptions,
  callback: (picture: string) => void,
) {
  const picture = takePicture(grapher, options);
  callback(
    picture instanceof SvgContext ? picture.getSerializedSvg() : picture.toDataURL('image/png'),
  );
}

/**
 * Images that are still loading are missing in the picture, and so is what the engine has not answered
 * yet.
 */
export function takePicture(
  grapher: Grapher,
  options: ScreenshotOptions,
): HTMLCanvasElement | SvgContext {
  // Labels are to avoid what is drawn, not the paper under it.
  const { showLabels, transparentBackground } = options;
  const canvas = drawCanvas(
    grapher,
    showLabels ? { ...options, transparentBackground: true } : options,
  );
  const canvasContext = canvas.getContext('2d')!;
  const svg = options.format === 'svg' ? new SvgContext(canvas.width, canvas.height) : undefined;
  if (svg) {
    const { width, height } = canvas;
    const target = { width, height, getContext: () => svg };
    screenshotToCanvas(grapher, target, { ...options, transparentBackground: false });
  }

  const frame = makeFrame(grapher, svg ?? canvasContext, options);
  if (options.showMovablePoints) grapher.movablePointsLayer.drawForScreenshot(frame);
  if (showLabels) drawLabels(grapher, frame, canvasContext);

  if (showLabels && !transparentBackground && !svg) {
    canvasContext.globalCompositeOperation = 'destination-over';
    canvasContext.fillStyle = '#FFF';
    canvasContext.fillRect(0, 0, canvas.width, canvas.height);
  }
  return svg ?? canvas;
}

/** Only elements in the page have the styles and sizes that the labels are drawn with. */
function drawLabels(grapher: Grapher, frame: Frame, ink: CanvasRenderingContext2D) {
  const { screen, settings } = frame.projection;
  const { width, height } = screen;
  const isSmall = Math.min(width, height) < SMALLEST_WITH_FULL_LABELS;
  const page = document.createElement('div');
  page.className = 'lmr-calculator-api-container';
  page.style.cssText = `position:absolute;left:0;top:0;transform-origin:0 0;width:${width}px;height:${height}px`;
  const container = page.appendChild(document.createElement('div'));
  container.className = 'lmr-container';
  const paper = container.appendChild(document.createElement('div'));
  paper.className = 'lmr-grapher';
  paper.style.fontSize = `${(settings.labelSize || 15) * (isSmall ? 0.9 : 1)}px`;
  document.body.append(page);
  // The page may be enlarged as a whole, the picture is not.
  page.style.zoom = String(1 / (page.currentCSSZoom ?? 1));
  page.style.transform = `scale(${width / page.getBoundingClientRect().width})`;
  try {
    const layer = mountToNode(POILabelsLayer, paper, { grapher: () => grapher });
    layer.drawForScreenshot(frame, ink);
    unmountFromNode(paper);
  } finally {
    page.remove();
  }
}
