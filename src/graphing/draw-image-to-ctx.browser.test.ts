/*
 * Draws a picture of three colours onto a real canvas and reads single pixels back, to see where
 * its parts end up and how opaque they are. The canvas and the image are made anew before each
 * test, while the projection and its settings are shared. A test that changes a setting therefore
 * has to put it back before the next one runs.
 */
import { beforeEach, expect, test } from 'vitest';
import type { ImageModel } from '#graphing-calc/models/image';
import { TestController } from '#graphing-calc/models/test-controller';
import type { ClickableObjectsLayer } from './clickableobject-layer';
import { drawImageToCtx } from './draw-image-to-ctx';
import { Projection } from './projection';
import { Screen } from './screen';
import { Viewport } from './viewport';

let ctx: CanvasRenderingContext2D;
let image: ImageModel;
beforeEach(() => {
  ctx = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
  ctx.canvas.width = 400;
  ctx.canvas.height = 400;
  const controller = new TestController([{ type: 'image', id: '1' }]);
  image = controller.get('image', '1');
  // Red on the left, green on the right, blue along the bottom.
  const picture = document.createElement('canvas');
  picture.width = 40;
  picture.height = 40;
  const paint = picture.getContext('2d')!;
  // The squares reach past the canvas and cover one another, so the order counts: green overwrites
  // the right half of red, then blue the lower half of both.
  for (const [color, x, y] of [
    ['#f00', 0, 0],
    ['#0f0', 20, 0],
    ['#00f', 0, 20],
  ] as const) {
    paint.fillStyle = color;
    paint.fillRect(x, y, 40, 40);
  }
  // A canvas can be drawn like an image element but has no `complete`, without which no negative
  // would be made of it.
  image.imageObj = Object.assign(picture, { complete: true }) as unknown as HTMLImageElement;
});

/**
 * A unit is 40 pixels across and 20 upwards, so 4 by 4 units cover 120 to 280 across and 160 to
 * 240 down. The unequal scales show whether a turned picture is stretched rather than sheared.
 */
const projection = new Projection(
  new Screen(400, 400),
  // Twice as many pixels for a unit of x as for one of y.
  new Viewport(-5, 5, -10, 10),
  new TestController().getGraphSettings(),
);

/** Draws an image of 4 by 4 units in the middle and reads the colours around it. */
function draw(
  { width = 4, height = 4, angle = 0, opacity = 1 },
  clickables?: ClickableObjectsLayer,
): string {
  const dimensions = {
    x: [0],
    y: [0],
    width: [width],
    height: [height],
    radianAngle: [angle],
    opacity: [opacity],
  };
  image.formula = { ...image.formula, dimensions } as ImageModel['formula'];
  ctx.clearRect(0, 0, 400, 400);
  drawImageToCtx(image, { ctx, projection, clickables });
  // One place in each quarter of the picture, then one just beyond its right edge and one just
  // above its top, which must stay empty.
  const places = [
    [-1, 1],
    [1, 1],
    [-1, -1],
    [1, -1],
    [2.2, 0],
    [0, 2.4],
  ];
  return places
    .map(([x, y]) => {
      const pixel = projection.map_pt({ x, y });
      const [red, green, blue, alpha] = ctx.getImageData(pixel.x, pixel.y, 1, 1).data;
      if (alpha === 0) return '-';
      return red > 200 ? 'r' : green > 200 ? 'g' : blue > 200 ? 'b' : '?';
    })
    .join('');
}

// The letters read top left, top right, bottom left, bottom right, then the two places outside. A
// quarter turn brings the lower left blue to the top left and the red to the top right: "br", then
// "bg".
test.for([
  ['upright', {}, 'rgbb--'],
  ['mirrored from left to right', { width: -4 }, 'grbb--'],
  ['upside down', { height: -4 }, 'bbrg--'],
  ['turned by a quarter, clockwise', { angle: Math.PI / 2 }, 'brbg--'],
  ['turned by half', { angle: Math.PI }, 'bbgr--'],
  ['nowhere without an opacity', { opacity: Number.NaN }, '------'],
] as const)('an image is drawn %s into its rectangle of the graph', ([, look, colors]) => {
  expect(draw(look)).toBe(colors);
});

test('a clickable image without pictures of its own fades under the pointer and sinks when pressed', () => {
  const look = { shouldDrawHovered: () => true, shouldDrawPressed: () => false };
  const clickables = look as unknown as ClickableObjectsLayer;
  const readAlpha = (y: number) => ctx.getImageData(180, y, 1, 1).data[3];
  draw({}, clickables);
  expect(readAlpha(200)).toBe(Math.round(0.8 * 255));
  // Hovering still holds, but pressing is asked first, so the picture is opaque again and one
  // pixel lower: row 160 is empty and row 240 filled.
  look.shouldDrawPressed = () => true;
  draw({}, clickables);
  // Four units are 80 pixels high.
  expect([readAlpha(160), readAlpha(161), readAlpha(240)]).toEqual([0, 255, 255]);
});

test('the outline of a selected image turns with it but keeps its width and strength', () => {
  image.controller.getListModel().selectedItem = image;
  // With opacity 0 the picture leaves no trace, so the pixels counted belong to the outline, which
  // is stroked after the opacity is restored.
  draw({ angle: Math.PI / 2, opacity: 0 });
  // A square of graph units, so it is 160 pixels wide and 80 high as before.
  const countOutline = (x: number, y: number, width: number, height: number) =>
    ctx.getImageData(x, y, width, height).data.filter((value, i) => i % 4 === 3 && value > 127)
      .length;
  // This strip crosses the top edge at 160, the next one the left edge at 120. Stroked in the
  // squeezed frame of the picture, the two lines would differ in width.
  expect(countOutline(200, 140, 1, 40)).toBe(2);
  expect(countOutline(100, 200, 40, 1)).toBe(2);
  projection.settings.takingScreenshot = true;
  draw({ angle: Math.PI / 2, opacity: 0 });
  projection.settings.takingScreenshot = false;
  expect(countOutline(200, 140, 1, 40)).toBe(0);
});

test('an image is drawn as a negative where the page inverts the paper', () => {
  const { config } = projection.settings;
  config.setProperty('invertedColors', true);
  draw({});
  config.setProperty('invertedColors', false);
  // This pixel lies in the red quarter: its colour bytes are flipped, its opacity is not.
  expect([...ctx.getImageData(180, 180, 1, 1).data]).toEqual([0, 255, 255, 255]);
});
