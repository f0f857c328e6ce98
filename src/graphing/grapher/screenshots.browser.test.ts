/*
 * Draws small graphs on a test paper, takes pictures of them and compares the pixels, or the
 * elements of a vector picture, with what is expected. A test plots branches, gets a PNG address
 * or SVG text, and has an image element decode it into RGBA bytes that can be counted or looked
 * up. Pictures are checked against each other, against the paper's own canvas and against known
 * colours and sizes. Each test has a new paper and the shared style element in the page, and both
 * are removed after it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import '#styles/main.css';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import type { ImageModel } from '#graphing-calc/models/image';
import { line, polygon, TestPaper } from '../test-paper';
import { makeScreenshotProjection, type ScreenshotOptions } from './screenshots';

let paper: TestPaper;
const style = document.createElement('style');
beforeEach(() => {
  paper = new TestPaper();
  // A vector picture that stands alone has only the fonts of the system.
  style.textContent = '.lmr-mf { font-family: "Times New Roman" !important }';
  document.head.append(style);
});
afterEach(() => {
  paper.remove();
  style.remove();
});

/**
 * Makes the branches of a sketch with a single labelled point. Whatever is in `more` is spread
 * last and so wins over the defaults, as with `showPoint: false` for a label without its point.
 */
function labelled(x: number, y: number, label: string, more: Partial<SketchBranch> = {}) {
  const branch: SketchBranch = {
    ...{ graphMode: GraphMode.XYPOINT, segments: [[[x, y]]], color: '#2d70b3', showPoint: true },
    ...{ showLabel: true, labels: [label], poi: { defined: { x: [x], y: [y] } }, ...more },
  };
  return [branch];
}

function takePicture(options: ScreenshotOptions = {}): string {
  let picture = '';
  // The helper relies on the callback running before `asyncScreenshot` returns. A later call would
  // set `picture` when the caller already has its string.
  paper.grapher.asyncScreenshot(options, (result) => {
    picture = result;
  });
  return picture;
}

async function readPixels(address: string): Promise<ImageData> {
  const image = new Image();
  image.src = address;
  // Without waiting for the decoding, the image would have neither its size nor pixels to draw.
  await image.decode();
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: image.width, height: image.height });
  const ctx = canvas.getContext('2d')!;
  ctx.drawImage(image, 0, 0);
  return ctx.getImageData(0, 0, canvas.width, canvas.height);
}

const fromSvg = (text: string) => `data:image/svg+xml,${encodeURIComponent(text)}`;

/** How many pixels differ by more than the smoothing of edges. */
function countDifferences(a: ImageData, b: ImageData): number {
  // The loop compares bytes at equal offsets, which are the same pixel only if the pictures are
  // equally wide.
  expect([a.width, a.height]).toEqual([b.width, b.height]);
  let count = 0;
  for (let i = 0; i < a.data.length; i += 4) {
    // All four channels must be close, opacity included: 255 against 176 differs by 79 and passes,
    // 255 against 175 counts as a difference.
    const isSame = [0, 1, 2, 3].every((k) => Math.abs(a.data[i + k] - b.data[i + k]) < 80);
    if (!isSame) count += 1;
  }
  return count;
}

/**
 * Only one quarter of the bitmap is filled, 20 by 10 of 40 by 20 pixels, so that a picture drawn
 * the wrong way round would look different. The model has just the fields given here, hence the
 * cast.
 */
async function makeImage(): Promise<ImageModel> {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: 40, height: 20 });
  const ctx = canvas.getContext('2d')!;
  ctx.fillRect(0, 0, 20, 10);
  const imageObj = new Image();
  imageObj.src = URL.createObjectURL(
    await new Promise<Blob>((done) => canvas.toBlob((it) => done(it!))),
  );
  // An image that is still loading would be missing in the pictures.
  await imageObj.decode();
  const dimensions = {
    ...{ x: [-6], y: [-4], width: [-4], height: [3], radianAngle: [0.5], opacity: [0.6] },
  };
  const controller = { getGrapher: () => undefined, getItemModel: () => undefined };
  return { id: '9', imageObj, shouldGraph: true, formula: { dimensions }, controller } as never;
}

test.for([{ polarMode: true, squareAxes: false }, { polarMode: false }])(
  'a vector picture looks like the PNG of the same graph (%o)',
  async (settings) => {
    paper.settings.setProperties({ ...settings, xAxisLabel: 'time', yAxisLabel: 'f(x)' });
    paper.plot(
      [line(2, { operator: '<', color: '#388c46' })],
      [polygon([-8, 1, -3, 1, -3, 6], { fillOpacity: 0.3 })],
      [line(-3, { style: 'DOTTED', lineWidth: 4 })],
      labelled(3, 4, '`\\left(\\frac{1}{2}\\right)` and  <more>', { labelAngle: -0.5 }),
      labelled(-4, -2, '`\\sqrt{\\frac{x}{2}}`', { style: 'OPEN', labelSize: 1.5 }),
      [{ ...labelled(6, -5, '')[0], graphMode: GraphMode.XYPOINT_MOVABLE, showLabel: false }],
    );
    const image = await makeImage();
    // Pictures take their images from this map, so the image needs no item in a calculator.
    paper.grapher.graphImages.set(image.id, image);
    const options = {
      showLabels: true,
      showMovablePoints: true,
      targetPixelRatio: 2,
      height: 350,
      width: 400,
    };
    const png = await readPixels(takePicture(options));
    const svg = await readPixels(fromSvg(takePicture({ ...options, format: 'svg' })));
    // Both pictures have 800 by 700 pixels, 400 by 350 at a ratio of 2; up to 19 of them may
    // differ.
    expect(countDifferences(png, svg)).toBeLessThan(20);
    // Without labels there is less to see.
    const bare = await readPixels(takePicture({ ...options, showLabels: false }));
    // Shows that the comparison notices labels. Otherwise it would also pass if both formats had
    // left them out.
    expect(countDifferences(png, bare)).toBeGreaterThan(500);
  },
);

const movable = {
  graphMode: GraphMode.XYPOINT_MOVABLE,
  segments: [[[2, 4]]],
  poi: { defined: { x: [2], y: [4] } },
  color: '#000',
  pointOpacity: 1,
} satisfies SketchBranch;

test.for([false, true])(
  'a picture of the size of the paper is the paper (projector mode: %s)',
  async (projectorMode) => {
    const { grapher, settings } = paper;
    settings.config.setProperty('projectorMode', projectorMode);
    paper.plot(
      [line(2, { style: 'DOTTED', lineWidth: 4 })],
      [line(-3, { operator: '<=' })],
      [movable],
    );
    grapher.tick(0);
    const onPage = await readPixels(grapher.canvasLayer.canvas_node.toDataURL());
    // Opacity is compared too, so the picture must not get a white ground that the paper's canvas
    // lacks.
    const options = { showMovablePoints: true, transparentBackground: true };
    expect(countDifferences(onPage, await readPixels(takePicture(options)))).toBe(0);
  },
);

test('pictures show movable points, but not the handles of a selected image', async () => {
  const countWith = async (branch: SketchBranch) => {
    // Taken before the branch is plotted, as the ground that both counts are measured from. The
    // paper is cleared at the end so that the next call starts empty too.
    const empty = await readPixels(paper.grapher.screenshot());
    paper.plot([branch]);
    const picture = await readPixels(paper.grapher.screenshot({ showMovablePoints: true }));
    const full = await readPixels(takePicture({ showMovablePoints: true }));
    paper.grapher.clear();
    return [countDifferences(empty, picture), countDifferences(empty, full)];
  };
  // `screenshot` turns `showMovablePoints` off whatever it is given, so its point looks like any
  // other. The other way of taking a picture draws the movable look, which covers more pixels.
  const [plain, withHalo] = await countWith(movable);
  expect(plain).toBeGreaterThan(50);
  expect(withHalo).toBeGreaterThan(200);
  // With `scaleFactors` the same point is a handle, which must leave no trace in either picture.
  const handle = { ...movable, scaleFactors: [[[1, 1]]] };
  expect(await countWith(handle as SketchBranch)).toEqual([0, 0]);
});

test('a picture has the movable points of a table in the colours of their rows', async () => {
  const movablePointInfo = [{ index: 1, dragX: true, dragY: true }];
  // The only point belongs to row 1, so it must take the second colour, blue, and not the first.
  paper.plot([{ ...movable, color: ['#ff0000', '#0000ff'], movablePointInfo }]);
  const { data, width } = await readPixels(paper.grapher.screenshot());
  // A unit has 20 pixels.
  const pixel = 4 * ((150 - 4 * 20) * width + 200 + 2 * 20);
  // The point (2, 4) is in column 240 and row 70 of a picture 400 pixels wide, so its bytes start
  // at 4 * (70 * 400 + 240) = 112960. The gap in the pattern skips green.
  const [red, , blue] = data.slice(pixel);
  expect(blue - red).toBeGreaterThan(200);
});

test('a picture has the labels where the page has them', async () => {
  const { grapher, root } = paper;
  // Grid, axes and the point itself are hidden, so that the label is the only ink to measure.
  paper.settings.setProperties({ showGrid: false, showXAxis: false, showYAxis: false });
  paper.plot(labelled(2, 1, 'turned', { labelAngle: 1, showPoint: false, pointOpacity: 1 }));
  grapher.tick(0);
  const label = root.querySelector('.lmr-label')!.getBoundingClientRect();
  const paperBox = grapher.$[0].getBoundingClientRect();
  const { data, width } = await readPixels(takePicture({ showLabels: true }));
  // Tells ink from paper by the green channel: white has 255 there, the colour of the branch 112.
  const inked = Array.from({ length: data.length / 4 }, (_, i) => i).filter(
    (i) => data[4 * i + 1] < 200,
  );
  const columns = inked.map((i) => i % width);
  const rows = inked.map((i) => Math.floor(i / width));
  const [left, right] = [Math.min(...columns), Math.max(...columns)];
  const [top, bottom] = [Math.min(...rows), Math.max(...rows)];
  // Compares the centres of the ink and of the label's box, since the box may be larger than the
  // letters. The box is measured from the window, hence the corner of the paper is taken off.
  expect(
    Math.abs((left + right) / 2 - (label.left + label.right) / 2 + paperBox.left),
  ).toBeLessThan(3);
  expect(Math.abs((top + bottom) / 2 - (label.top + label.bottom) / 2 + paperBox.top)).toBeLessThan(
    3,
  );
});

test.for(['zoom: 2', 'transform: scale(0.6)'])(
  'a picture is the same on a page with "%s"',
  async (style) => {
    paper.plot(labelled(2, 1, '`\\frac{1}{2}` and more'));
    const usual = await readPixels(takePicture({ showLabels: true }));
    document.body.style.cssText = style;
    // Labels are laid out in an element in the body, which must undo the body's enlargement. At a
    // scale of 0.6, its 400 pixels measure 240, so it is scaled by 400 / 240.
    const picture = takePicture({ showLabels: true });
    // The picture is already a finished string, so the style can go before a failing expectation
    // could leave it to later tests.
    document.body.style.cssText = '';
    expect(countDifferences(usual, await readPixels(picture))).toBeLessThan(20);
  },
);

test('whatever texts a graph has, its vector picture holds them as texts', () => {
  // XML knows neither the one character nor half of the other.
  const makeText = (impossible: string) => `</text><script>" onload="${impossible}&amp;`;
  // `&amp;` is meant literally here: it must come back as these five characters, not as a single
  // ampersand.
  const hostile = makeText('\u0000\ud800');
  paper.settings.setProperties({ xAxisLabel: hostile });
  paper.plot(labelled(1, 1, hostile));
  const text = takePicture({ showLabels: true, format: 'svg' });
  const picture = new DOMParser().parseFromString(text, 'image/svg+xml');
  const names = new Set([...picture.querySelectorAll('*')].map((element) => element.localName));
  // The full list of element names shows that the script tag has stayed text. Text that is not
  // well-formed XML would fail here too, by the parser's error element.
  expect([...names].sort()).toEqual(['g', 'path', 'rect', 'svg', 'text', 'title']);
  const texts = [...picture.querySelectorAll('text')].map((element) => element.textContent);
  expect(texts).toContain(makeText('\ufffd\ufffd'));
  expect(picture.querySelector('[id^=xaxis] > title')!.textContent).toContain('<script>');
});

test('the parts of a vector picture can be found and restyled', () => {
  paper.plot([line(2)], labelled(1, 1, 'a'));
  const options = { showLabels: true, transparentBackground: true, format: 'svg' };
  const picture = new DOMParser().parseFromString(takePicture(options), 'image/svg+xml');
  const groups = [...picture.querySelectorAll('[id]')].map(({ id }) => id.split('-'));
  // The last part of an id is the same throughout a picture. The names before it are compared
  // without it.
  expect(new Set(groups.map((parts) => parts.at(-1))).size).toBe(1);
  expect(groups.map((parts) => parts.slice(0, -1).join('-'))).toEqual([
    ...['background', 'background-images', 'graphpaper', 'grid', 'axis', 'yaxis', 'xaxis'],
    ...['expressions', 'sketch', 'sketch', 'labels'],
  ]);
  // The ground is white although the options ask for a transparent one: vector pictures are drawn
  // with `transparentBackground: false`.
  const background = picture.querySelector('.lmr-svg-background')!;
  expect(['width', 'height', 'fill'].map((name) => background.getAttribute(name))).toEqual([
    ...['400', '300', '#ffffff'],
  ]);
  expect(picture.querySelectorAll('[id^=labels] .lmr-svg-label text')).toHaveLength(2);
  // Every number stands there twice: as an outline and filled.
  const [outline, filled] = picture.querySelectorAll('.lmr-svg-axis-value text');
  expect([outline.getAttribute('stroke'), filled.getAttribute('stroke')]).toEqual([
    '#ffffff',
    'none',
  ]);
});

// One side alone makes a square. Numbers go when the shorter side is under 256 CSS pixels, so 255
// loses them; 200 at a ratio of 1.5 gives 300 pixels but keeps them only because of
// `preserveAxisNumbers`.
test.for<[options: ScreenshotOptions, size: [number, number], hasNumbers: boolean]>([
  [{}, [400, 300], true],
  [{ width: 300 }, [300, 300], true],
  [{ width: 255, height: 400 }, [255, 400], false],
  [{ width: 200, preserveAxisNumbers: true, targetPixelRatio: 1.5 }, [300, 300], true],
])('a picture with the options %o', async ([options, size, hasNumbers]) => {
  const { width, height } = await readPixels(paper.grapher.screenshot(options));
  expect([width, height]).toEqual(size);
  // The SVG is searched because its text has class names, which a PNG cannot show.
  expect(takePicture({ ...options, format: 'svg' }).includes('lmr-svg-axis-value')).toBe(
    hasNumbers,
  );
});

test.for([
  [{}, 255],
  [{ showLabels: true }, 255],
  [{ transparentBackground: true }, 0],
  [{ showLabels: true, transparentBackground: true }, 0],
] as const)('the paper of a PNG with %o has the opacity %d', async ([options, alpha]) => {
  paper.settings.setProperties({ showGrid: false });
  const { data } = await readPixels(takePicture(options));
  // This is the opacity of the top left pixel, where nothing is drawn without the grid. With
  // labels, the white is laid under the finished drawing; without them, it is painted first.
  expect(data[3]).toBe(alpha);
});

test('square axes stay square in a picture of another shape', () => {
  paper.settings.setProperty('squareAxes', true);
  const { viewport } = makeScreenshotProjection(paper.grapher, { width: 400, height: 100 });
  // 20 units across 400 pixels make 20 pixels a unit, so a height of 100 holds 5 units, from -2.5
  // to 2.5.
  expect(viewport.toObject()).toEqual({ xmin: -10, xmax: 10, ymin: -2.5, ymax: 2.5 });
});
