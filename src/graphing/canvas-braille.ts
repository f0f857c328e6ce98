/**
 * Draws the graph for a braille embosser: curves and axes in dots, numbers and names in braille.
 *
 * The graph paper draws the curves; everything else is drawn here, on layers of its own. A layer also
 * tells where there is room: what is transparent on it is free. One family of embossers cannot print
 * shades and gets a pattern of dots where a region is filled.
 */
import { AxisArrowModes } from '#core/graphing-calc/json/graph-settings';
import type { BrailleSize } from './braille-size-options';
import { type EmbosserProfile, type Layers, Plot } from './canvas-braille/plot';
import { GraphSettings } from './graph-settings';
import type { Grapher } from './grapher';
import { Projection } from './projection';
import { Screen } from './screen';

const etc: EmbosserProfile = {
  dotSpacing: 0,
  cellPadding: 1,
  graphLineWidth: 1.75,
  embossPatternInequalities: true,
  hasGrid: false,
  axisColor: 'rgb(0, 0, 0)',
  gridColor: 'rgb(0, 0, 0)',
};
const vpmax: EmbosserProfile = {
  dotSpacing: 1,
  cellPadding: 2,
  graphLineWidth: 1,
  embossPatternInequalities: false,
  hasGrid: true,
  axisColor: 'rgb(145, 145, 145)',
  gridColor: 'rgb(219, 219, 219)',
};
const profiles = new Map([
  ['etc8', etc],
  ['etc11', etc],
  ['vpmax8', vpmax],
  ['vpmax11', vpmax],
]);

/** The settings with which the graph paper draws nothing but black curves. */
const curvesOnly = {
  showGrid: false,
  showXAxis: false,
  showYAxis: false,
  xAxisNumbers: false,
  yAxisNumbers: false,
  xAxisArrowMode: AxisArrowModes.NONE,
  yAxisArrowMode: AxisArrowModes.NONE,
  pointLineWidth: 2.5,
  curveOpacity: 1,
  globalCurveColor: '#000',
  disableFill: true,
};

/** The canvas has the size of the page already. */
export function createBrailleImage(
  canvas: HTMLCanvasElement,
  grapher: Grapher | undefined,
  size: Partial<BrailleSize>,
  embosserModel: string,
  brailleMode: string,
) {
  const { margins } = size;
  if (!margins || !grapher) return;
  const profile = profiles.get(embosserModel);
  if (!profile) throw new Error(`Unexpected embosser model ${embosserModel}`);
  const width = canvas.width - margins.left - margins.right;
  const height = canvas.height - margins.top - margins.bottom;
  const screen = new Screen(width, height);
  const page = canvas.getContext('2d');
  const layers = makeLayers(screen);
  if (!page || !layers) return;

  const shown = GraphSettings.fromObject(grapher.settings);
  const settings = { ...shown, ...curvesOnly, graphLineWidth: profile.graphLineWidth };
  const options = { width, height, transparentBackground: true };
  grapher.screenshotToCanvas(layers.curves.canvas, { ...options, settings });
  const filled = { ...settings, disableFill: false };
  grapher.screenshotToCanvas(layers.fills.canvas, { ...options, settings: filled });

  page.fillStyle = '#ffffff';
  page.fillRect(0, 0, canvas.width, canvas.height);
  const { viewport } = grapher.getProjection();
  const visible = shown.squareAxes ? viewport.squareCrop(screen) : viewport;
  const projection = new Projection(screen, visible, shown);
  new Plot(projection, profile, brailleMode, layers).draw();
  const { curves, fills, grid, labels, pattern } = layers;
  const shownLayers = profile.embossPatternInequalities
    ? [grid, curves, labels, pattern]
    : [fills, grid, curves, labels];
  for (const layer of shownLayers) page.drawImage(layer.canvas, margins.left, margins.top);
}

function makeLayers({ width, height }: Screen): Layers | undefined {
  const makeLayer = () => {
    const canvas = document.createElement('canvas');
    canvas.width = width;
    canvas.height = height;
    return canvas.getContext('2d', { willReadFrequently: true });
  };
  const layers = {
    fills: makeLayer(),
    pattern: makeLayer(),
    grid: makeLayer(),
    curves: makeLayer(),
    labels: makeLayer(),
  };
  return Object.values(layers).includes(null) ? undefined : (layers as Layers);
}
