/*
 * Renders graphs into canvases of page size and compares the pixels with pictures typed out as
 * text. Every test gets a fresh paper, may change its settings, window or curves, and then calls
 * `draw`, which runs the whole image code and returns two readers of the result. Both readers
 * count from the corner of the plot, so the margins of a page never enter the expected numbers.
 * The last test looks at the paper instead, which must come out of a drawing unchanged, even one
 * that fails.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { brailleSizes } from './braille-size-options';
import { createBrailleImage } from './canvas-braille';
import { line, polygon, TestPaper } from './test-paper';
import { Viewport } from './viewport';

let paper: TestPaper;
beforeEach(() => {
  // From -10 to 10 on both axes.
  paper = new TestPaper({ width: 400, height: 400 });
});
afterEach(() => paper.remove());

/** Draws an image and gives the colours of its pixels, counted from the corner of the plot. */
function draw(model: string, mode = 'nemeth') {
  const size = brailleSizes[model];
  const canvas = document.createElement('canvas');
  // The size must be set before drawing: createBrailleImage derives the plot from it, and setting
  // it later would clear the canvas.
  Object.assign(canvas, { width: size.width, height: size.height });
  createBrailleImage(canvas, paper.grapher, size, model, mode);
  const { data } = canvas.getContext('2d')!.getImageData(0, 0, size.width, size.height);
  // Reads the red channel only, which is enough because the page is opaque and the tested colours
  // are greys.
  const getGray = (x: number, y: number) =>
    data[4 * ((y + size.margins.top) * size.width + x + size.margins.left)];
  // The limit of 128 counts the greys 145 and 219 of the vpmax models as blank, so pictures suit
  // the black etc models; greys are tested with `getGray`.
  const getPicture = (left: number, top: number, width: number, height: number) =>
    Array.from({ length: height }, (_, row) =>
      Array.from({ length: width }, (_, column) =>
        getGray(left + column, top + row) < 128 ? '#' : '.',
      ).join(''),
    );
  return { getGray, getPicture };
}

test('axis, marks, numbers and name are single dots at their places', () => {
  // The plot has 117 by 114 pixels and 5.85 to a unit: the axes lie in column 58 and row 56.
  expect(draw('etc11').getPicture(58, 48, 59, 17)).toEqual([
    '#..........................................................',
    '#....................................................##....',
    '#..........................................................',
    '#....................................................##....',
    '#..........................................................',
    '#..........................................................',
    '#..........#...........#...........#..........#............',
    '#..........#...........#...........#..........#............',
    '###########################################################',
    '#..........#...........#...........#..........#............',
    '#..........#...........#...........#..........#............',
    '#..........................................................',
    '#..........................................................',
    '#..........................................................',
    '#..........#...........##..........##.........#............',
    '#..........#............#..........#..........##...........',
    '#..........................................................',
  ]);
});

test.for([
  [0, 10],
  [-10, 0],
])('axes at the edges of a window from %i to %i are drawn', ([min, max]) => {
  paper.grapher.viewportController.setViewport(new Viewport(min, max, min, max), false);
  const { getGray } = draw('etc11');
  // Between the numbers of the 117 by 114 pixels.
  const [x, y] = min === 0 ? [0, 113] : [116, 0];
  // A line fills the pixel before its place. An axis at place 0 would fall outside the image, so
  // it is moved to place 1 and fills pixel 0.
  expect([getGray(x, 17), getGray(17, y)]).toEqual([0, 0]);
});

test('the code of the numbers is the one asked for, and negative ones stand under their sign', () => {
  // The number -8 in dots 3 6, 2 3 6, or in 5, 3 6, 1 2 5; its last cell is under the mark.
  expect(draw('etc11').getPicture(6, 61, 9, 3)).toEqual(['.........', '.....#...', '..##.##..']);
  // Three cells take 8 pixels and one takes 2, so the number starts 6 pixels before its mark, in
  // column 5, and the 8 begins in column 11 under the mark.
  expect(draw('etc11', 'ueb').getPicture(3, 61, 12, 3)).toEqual([
    '........#...',
    '...#....##..',
    '.....##.....',
  ]);
});

test('the name of an axis is a text, whose signs have cells of their own', () => {
  // Two cells are 5 pixels wide and the margin of a name is 2, so the text starts at 115 - 7 =
  // 108, offset 8 in this picture.
  paper.settings.setProperty('xAxisLabel', '°');
  // In dots 4 5, 2 4 5.
  expect(draw('etc11', 'ueb').getPicture(100, 49, 13, 3)).toEqual([
    '.........#..#',
    '.........#.##',
    '.............',
  ]);
});

test('numbers give way to curves, and arrows and the letter at the origin follow the settings', () => {
  paper.settings.setProperties({
    ...{ xAxisNumbers: false, yAxisNumbers: false },
    ...{ xAxisArrowMode: 'POSITIVE', yAxisArrowMode: 'NONE' },
  });
  const { getPicture } = draw('etc11');
  // An "o", in the dots 1 3 5, ends three pixels before the axis.
  expect(getPicture(53, 58, 5, 5)).toEqual(['.....', '.#...', '..#..', '.#...', '.....']);
  // The tip lies in the last column, 116, on the axis row 56; the ends lie two columns back, in
  // rows 54 and 58.
  expect(getPicture(112, 54, 5, 5)).toEqual(['..#..', '...#.', '#####', '...#.', '..#..']);
  paper.settings.setProperties({ xAxisNumbers: true });
  paper.plot([line(-0.5)]);
  const image = draw('etc11');
  // Row 63 holds the lowest dots of the numbers and is clear of the curve, so a dot here could
  // only come from a number.
  expect(image.getPicture(60, 63, 57, 3).join('')).not.toContain('#');
  // The curve is black, whatever its colour on the paper.
  expect(Math.min(...[58, 59, 60].map((row) => image.getGray(100, row)))).toBeLessThan(50);
});

test('one family of embossers gets a pattern for a filled region, the other the fill and a grid', () => {
  paper.plot([polygon([2.5, 2.5, 9.5, 2.5, 9.5, 9.5, 2.5, 9.5])]);
  expect(draw('etc11').getPicture(84, 24, 12, 6)).toEqual([
    '.#.....#....',
    '###...###...',
    '.#.....#....',
    '............',
    '............',
    '............',
  ]);
  // At 210 by 200 pixels every second unit has a line, that of 6 in column 167.
  const { getGray } = draw('vpmax11');
  // Row 150 lies between two horizontal lines, so 219 can only be the vertical line and 255 the
  // bare page.
  expect([167, 160].map((column) => getGray(column, 150))).toEqual([219, 255]);
  expect(getGray(150, 40)).toBeLessThan(255);
});

test('the settings of the paper stay as they are, and nobody hears of a change', () => {
  const { settings, grapher } = paper;
  const before = { ...settings };
  let changes = 0;
  settings.observe('showGrid xAxisNumbers graphLineWidth disableFill', () => changes++);
  draw('vpmax8');
  const { screenshotToCanvas } = grapher;
  grapher.screenshotToCanvas = () => {
    throw new Error('no memory');
  };
  expect(() => draw('etc8')).toThrow('no memory');
  grapher.screenshotToCanvas = screenshotToCanvas;
  // The model is checked only after margins and grapher are found; without either, the call would
  // return silently.
  expect(() =>
    createBrailleImage(document.createElement('canvas'), grapher, brailleSizes.etc8, 'x', ''),
  ).toThrow('Unexpected embosser model x');
  expect({ ...settings }).toEqual(before);
  expect(changes).toBe(0);
});
