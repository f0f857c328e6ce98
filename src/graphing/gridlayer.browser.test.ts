/*
 * Checks what `GridLayer` puts on a canvas, in two ways. For texts, `write` replaces `fillText` of
 * a test paper by a recorder and returns each string with its colour and place. For lines and
 * gaps, the layer draws on a real canvas whose pixels are then read back. Most expected places
 * follow from the default bounds, where a unit is 20 pixels both ways and the origin lies at 200,
 * 150. The paper and the obstacles are shared by the tests and reset after each one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Rect } from '#core/math/recttransformation';
import type { GraphSettings } from './graph-settings';
import { GridLayer } from './gridlayer';
import { Projection } from './projection';
import { Screen } from './screen';
import { TestPaper } from './test-paper';
import { Viewport } from './viewport';

let paper: TestPaper | undefined;
/**
 * Read by `write` at the moment it draws, so a test has to set it before the call.
 */
let obstacles: Rect[] = [];
afterEach(() => {
  obstacles = [];
  paper?.remove();
  paper = undefined;
});

interface Text {
  text: string;
  color: string;
  /** The centre of a number, the start of a label. */
  x: number;
  y: number;
}

/** The texts that the layer writes on 400 by 300 pixels. */
function write(settings: Partial<GraphSettings>, ...bounds: number[]): Text[] {
  paper = new TestPaper();
  Object.assign(paper.settings, settings);
  // Both directions give 20 pixels a unit: 400 / 20 and 300 / 15. So the number 5 on the x axis
  // belongs at 200 + 5 × 20 = 300.
  const [xmin, xmax, ymin, ymax] = bounds.length > 0 ? bounds : [-10, 10, -7.5, 7.5];
  const viewport = new Viewport(xmin, xmax, ymin, ymax);
  const projection = new Projection(new Screen(400, 300), viewport, paper.settings);
  const { ctx } = paper.grapher.canvasLayer;
  const texts: Text[] = [];
  // Has to be in place before the layer draws. The colour is taken during the call, since
  // `fillStyle` may be another one by the end; a canvas gives opaque colours back as `#rrggbb`,
  // the form of `black` and `gray`.
  vi.spyOn(ctx, 'fillText').mockImplementation((text, x, y) => {
    texts.push({ text, color: ctx.fillStyle as string, x, y });
  });
  new GridLayer().redrawToCtx({ ctx, projection, obstacles });
  return texts;
}
const list = (texts: Text[]) => texts.map(({ text }) => text).join(' ');
const black = '#000000';
const gray = '#6e6e6e';

test('numbers stand below and left of the axes, with one zero for both', () => {
  const texts = write({});
  expect(list(texts)).toBe('0 -10 -5 5 10 -5 5');
  expect(texts.every(({ color }) => color === black)).toBe(true);
  // The shared zero is written first, then the x numbers from left to right, then the y numbers;
  // the gap skips -10.
  const [zero, , minusFive, five] = texts;
  expect(five.x).toBe(300);
  // The tick of -5 is at 100, but with its minus sign the middle of the text lies farther left.
  expect(minusFive.x).toBeLessThan(100);
  expect(zero.x).toBeLessThan(200);
  // Arial digits of 14 pixels, five pixels below the axis.
  expect(five.y).toBeCloseTo(150 + 5 + 7 + 0.272 * 14);
});

test('where an axis is off the paper its numbers hang at the border in grey', () => {
  const above = write({}, -12, 8, 15, 30);
  // The y numbers are all above 15 here, so the value alone tells the two axes apart.
  const xNumbers = above.filter(({ text }) => Number(text) < 10);
  expect(xNumbers.map(({ text }) => text)).toEqual(['0', '-10', '-5', '5']);
  for (const { color, y } of xNumbers.slice(1)) {
    expect(color).toBe(gray);
    // The digits are 14 pixels high and end 3 above the lower edge, so their middle is 3 + 7
    // pixels up.
    expect(y).toBeCloseTo(300 - 3 - 7 + 0.272 * 14);
  }
  expect(above.filter(({ text }) => Number(text) > 10).map(({ color }) => color)).toContain(black);
});

test.for([
  // The first and the last one would stand half off the paper.
  ['moved onto the paper', 10.00002, 10.00012, '10.00004 10.00006 10.00008 10.0001'],
  ['as long as their distance', -2024.1000487, -2024.0999987, '-2024.10004 -2024.10002 -2024.1'],
] as const)('no number that is %s touches its neighbour', ([, xmin, xmax, numbers]) => {
  // Without the y axis only x numbers are listed. Steps of 0.00002 are 80 pixels apart in the
  // first case and 160 in the second.
  expect(list(write({ showYAxis: false }, xmin, xmax, -1, 1))).toBe(numbers);
});

/**
 * Red, green, blue and alpha as `getImageData` gives them; a line or a white patch over it changes
 * the values.
 */
const picture = [0, 200, 100, 255];

/** Draws the layer over a picture of one colour, and gives what is then to be seen there. */
function drawOverPicture(settings: Partial<GraphSettings>, ...bounds: number[]) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 300 });
  const ctx = canvas.getContext('2d')!;
  ctx.fillStyle = `rgb(${picture.slice(0, 3)})`;
  ctx.fillRect(0, 0, 400, 300);
  paper = new TestPaper();
  Object.assign(paper.settings, settings);
  const [xmin, xmax, ymin, ymax] = bounds.length > 0 ? bounds : [-10, 10, -7.5, 7.5];
  const viewport = new Viewport(xmin, xmax, ymin, ymax);
  const projection = new Projection(new Screen(400, 300), viewport, paper.settings);
  new GridLayer().redrawToCtx({ ctx, projection });
  return (x: number, y: number) => [...ctx.getImageData(x, y, 1, 1).data];
}

test.for<[where: string, settings: Partial<GraphSettings>, bounds: number[], places: number[][]]>([
  ['of the y axis', {}, [], [[183], [198]]],
  ['of the y axis on polar paper', { polarMode: true, polarNumbers: false }, [], [[183], [198]]],
  ['at the left border', {}, [12, 32, 2.5, 17.5], [[1], [22]]],
  ['at the right border', {}, [-32, -12, 2.5, 17.5], [[378], [398]]],
])('beside a number %s nothing looks like a minus sign', ([, settings, bounds, places]) => {
  const look = drawOverPicture(settings, ...bounds);
  for (const [x] of places) {
    // In each case a number of the y axis has its middle at row 50, such as 5 at 150 - 5 × 20 or
    // 15 at (17.5 - 15) × 20. A line left on either side of it would read as a minus.
    for (let y = 47; y <= 53; y++) expect(look(x, y), `at ${x}, ${y}`).toEqual(picture);
  }
  // Farther on, the line is there.
  const line = Array.from({ length: 20 }, (_, row) => look(150, 45 + row));
  // Rows 45 to 64 also take in the polar circle of radius 5: at column 150 it passes 150 - √(100²
  // - 50²), about row 63.
  expect(line).not.toEqual(line.map(() => picture));
});

test('an axis at the border goes on beside its numbers', () => {
  const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 300 });
  const ctx = canvas.getContext('2d')!;
  paper = new TestPaper();
  // With the origin in the lower left corner, the y axis runs down the first column of pixels.
  const projection = new Projection(
    new Screen(400, 300),
    new Viewport(0, 20, 0, 15),
    paper.settings,
  );
  new GridLayer().redrawToCtx({ ctx, projection });
  const column = ctx.getImageData(0, 0, 1, 290).data;
  // Blank and white pixels are no ink, so a white patch behind a number would show as a gap.
  const isInk = (_: number, row: number) => column[4 * row] < 250 && column[4 * row + 3] > 0;
  expect(Array.from({ length: 290 }, isInk)).not.toContain(false);
});

test('no number stands under what covers the paper', () => {
  // The x axis is at the lower edge, with 5 at 300 and 10 at 400 pixels: both fall under this,
  // while 0 at 200 does not.
  const logo = { left: 280, right: 400, top: 270, bottom: 300 };
  const numbers = () => list(write({ showYAxis: false }, -10, 10, 0, 15));
  expect(numbers()).toBe('-10 -5 0 5 10');
  obstacles = [logo];
  expect(numbers()).toBe('-10 -5 0');
});

test('the step that the user chose is taken where its numbers fit, else a multiple of it', () => {
  const settings = { xAxisStep: 1, yAxisNumbers: false };
  // Ten units leave 40 pixels for each step of 1. In the next case there are only 20, and steps of
  // 5 take 100.
  expect(list(write(settings, -5, 5, -4, 4))).toBe('0 -5 -4 -3 -2 -1 1 2 3 4 5');
  expect(list(write(settings, -10, 10, -8, 8))).toBe('0 -10 -5 5 10');
});

// Each row has a name, settings, bounds and the pattern for the joined texts. On the default
// bounds radius 5 is met four times but 10 only twice, as the y axis ends at 7.5. Without a grid,
// polar mode gets the numbers of Cartesian paper.
test.for([
  [
    'in degrees',
    { polarMode: true, degreeMode: true, showXAxis: false, showYAxis: false },
    [],
    /^0° 30° 60° .*330°$/,
  ],
  [
    'in radians',
    { polarMode: true, showXAxis: false, showYAxis: false },
    [],
    /^0 π\/6 π\/3 π\/2 .*11π\/6$/,
  ],
  ['with radii on both axes', { polarMode: true, polarNumbers: false }, [], /^5 5 5 5 10 10$/],
  [
    'with radii along the nearest border',
    { polarMode: true, polarNumbers: false },
    [10, 30, 15, 30],
    /^20 25 30$/,
  ],
  ['with the x axis at the top', { polarMode: true }, [-4, 4, -5.9, 0.1], /^2 2 2 4 4 4 7π/],
  ['too small for a radius', { polarMode: true, pixelsPerLabel: 400 }, [], /^0 π\/6 .*11π\/6$/],
  ['without a grid', { polarMode: true, showGrid: false }, [], /^0 -10 /],
  ['in the first quadrant', { restrictGridToFirstQuadrant: true }, [], /^0 5 10 5$/],
  [
    'right of the origin in the first quadrant',
    { restrictGridToFirstQuadrant: true, showYAxis: false },
    [101, 121, -5, 10],
    /^105 110 115 120$/,
  ],
  [
    'far out in the first quadrant',
    { restrictGridToFirstQuadrant: true, showYAxis: false },
    [1e6, 1e6 + 10, -5, 5],
    /^$/,
  ],
] as const)('polar and other papers: %s', ([, settings, bounds, expected]) => {
  expect(list(write(settings, ...bounds))).toMatch(expected);
});

test('a label keeps clear of the numbers: below them, or above when they hang at the bottom', () => {
  const findLabel = (...bounds: number[]) =>
    write({ xAxisLabel: 'time' }, ...bounds).find(({ text }) => text === 'time')!;
  const label = findLabel();
  // Past the gap of 5 and the 14 pixels of the numbers come 14 more for the label.
  expect(label.y).toBeCloseTo(150 + 5 + 14 + 14);
  // Here the numbers hang at the lower edge and reach 3 + 14 pixels up; the label is 7 above them.
  expect(findLabel(-10, 10, 5, 20).y).toBeCloseTo(300 - 3 - 14 - 7);
});

test('a label is written in the direction of its language', () => {
  const texts = write({ xAxisLabel: 'זמן t', yAxisLabel: 'time t' }).map(({ text }) => text);
  // The Hebrew label is wrapped in a first strong isolate and its end mark, so its own first
  // letter sets the direction; the Latin one stays bare.
  expect(texts).toEqual(expect.arrayContaining(['\u2068זמן t\u2069', 'time t']));
});

test.for([1, 1.25, 1.5, 2])('lines are whole dots wide where a pixel has %f of them', (ratio) => {
  const canvas = document.createElement('canvas');
  canvas.width = 100 * ratio;
  canvas.height = 100 * ratio;
  const ctx = canvas.getContext('2d')!;
  ctx.scale(ratio, ratio);
  paper = new TestPaper();
  const settings = Object.assign(paper.settings, { xAxisNumbers: false, yAxisNumbers: false });
  // The column read has no vertical line.
  const viewport = new Viewport(0.1, 0.2, 0.3, 10.3);
  const projection = new Projection(new Screen(100, 100), viewport, settings);
  new GridLayer().redrawToCtx({ ctx, projection });
  // `getImageData` ignores the scale of the context, so rows are counted in dots: 125 of them at a
  // ratio of 1.25.
  const { data } = ctx.getImageData(3, 0, 1, canvas.height);
  const column = Array.from({ length: canvas.height }, (_, row) => (data[4 * row + 3] > 0 ? 1 : 0));
  const thicknesses = column
    .join('')
    .split(/0+/)
    .filter((run) => run !== '')
    .map((run) => run.length);
  // Five lines, each 1, 1, 2 and 2 dots thick for the four ratios.
  expect(thicknesses).toEqual(Array(5).fill(Math.round(ratio)));
});

test('arrowheads are as long on every screen', () => {
  paper = new TestPaper();
  const settings = { showGrid: false, xAxisNumbers: false, yAxisNumbers: false };
  Object.assign(paper.settings, settings, { xAxisArrowMode: 'POSITIVE' });
  const viewport = new Viewport(-3, 1, -2, 2);
  const projection = new Projection(new Screen(120, 120), viewport, paper.settings);
  /** Where the thick end is, in pixels. */
  const findStart = (ratio: number) => {
    // Large enough for the 120 pixels of the paper at the highest ratio, 2.
    const canvas = Object.assign(document.createElement('canvas'), { width: 240, height: 240 });
    const ctx = canvas.getContext('2d')!;
    ctx.scale(ratio, ratio);
    new GridLayer().redrawToCtx({ ctx, projection });
    // Beside the line of the axis, which is 60 pixels down.
    const { data } = ctx.getImageData(100 * ratio, 57.5 * ratio, 20 * ratio, 1);
    // Every fourth byte is an alpha. Dividing by 4 gives dots, and by the ratio pixels of the
    // paper, so the results can be compared.
    return data.findIndex((value, index) => index % 4 === 3 && value > 0) / 4 / ratio;
  };
  const start = findStart(1);
  for (const ratio of [1.5, 2]) expect(Math.abs(findStart(ratio) - start)).toBeLessThan(1.5);
});
