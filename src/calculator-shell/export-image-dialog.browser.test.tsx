/*
 * Mounts the real export dialog against a real calculator and a controller reduced to the few
 * members the dialog reads. Tests tap options, wait until the dialog's dirty flags fall, and then
 * decode the finished files to compare pixels, sizes and labels. The graph and the dialog are set
 * up anew for each test, and a test that changes the graph beforehand has to mount the dialog
 * again, because it copies the graph when it mounts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '#styles/main.css';
import { Calculator } from '#api/calculator';
import { s } from '#lib/i18n';
import { mountToNode, unmountFromNode } from '#lmrview';
import type { HeaderController } from './controller';
import ExportImageDialog from './export-image-dialog';

let host: HTMLElement;
let place: HTMLElement;
let api: InstanceType<typeof Calculator>;
let controller: HeaderController;
let dialog: ExportImageDialog;

beforeEach(() => {
  host = document.createElement('div');
  host.style.cssText = 'width: 400px; height: 400px';
  place = document.createElement('div');
  document.body.append(host, place);
  api = new Calculator(host, { expressions: false, border: false });
  api.setExpression({ id: '1', latex: 'y=x^2-3' });
  api.setExpression({ id: '2', latex: 'y>x' });
  controller = {
    ...{ api, s, getModalDevice: () => 'mouse', getOpenModal: () => 'export-image' },
  } as unknown as HeaderController;
  dialog = mountToNode(ExportImageDialog, place, { controller: () => controller });
});
afterEach(() => {
  // The last test unmounts the dialog itself, and a second unmount must not follow.
  if (dialog._isMounted) unmountFromNode(place);
  api.destroy();
  host.remove();
  place.remove();
});

const find = (selector: string) => place.querySelector<HTMLElement>(selector);
const tap = (element: Element | null | undefined) =>
  element!.dispatchEvent(new CustomEvent('lmr-tap', { bubbles: true }));
const byText = (selector: string, text: string) =>
  [...place.querySelectorAll(selector)].find((element) => element.textContent === text);
function chooseSize(name: string) {
  tap(find('.lmr-selected-option'));
  tap(byText('.lmr-option', name));
}
/**
 * The PNG and the SVG arrive in separate callbacks, so both flags have to fall. This never happens
 * for embosser sizes, which make no SVG.
 */
const whenReady = () =>
  vi.waitFor(() => expect([dialog.pngDirty, dialog.svgDirty]).toEqual([false, false]), 10_000);

/** What a file or address shows, drawn to a square. */
async function readPicture(source: string | Blob) {
  // Scaling everything to 200 by 200 gives arrays of equal length, 160,000 values, whatever the
  // size of the source.
  const image = new Image();
  image.src = typeof source === 'string' ? source : URL.createObjectURL(source);
  await image.decode();
  const canvas = Object.assign(document.createElement('canvas'), { width: 200, height: 200 });
  const ctx = canvas.getContext('2d')!;
  ctx.drawImage(image, 0, 0, 200, 200);
  return {
    size: [image.naturalWidth, image.naturalHeight],
    data: ctx.getImageData(0, 0, 200, 200).data,
  };
}
/**
 * The average covers all four channels on a scale from 0 to 255. Both arrays must have the same
 * length.
 */
function meanDifference(a: Uint8ClampedArray, b: Uint8ClampedArray): number {
  return a.reduce((sum, value, index) => sum + Math.abs(value - b[index]), 0) / a.length;
}

test('both files open and show the graph that the page shows', async () => {
  await whenReady();
  // 400 pixels at a ratio of 2 give 800, the same as the dialog's default size.
  const page = await readPicture(api.screenshot({ width: 400, height: 400, targetPixelRatio: 2 }));
  const png = await readPicture(dialog.previewBlob!);
  const svg = await readPicture(dialog.svgBlob!);
  expect([png.size, svg.size]).toEqual([
    [800, 800],
    [800, 800],
  ]);
  expect(dialog.previewBlob!.type).toBe('image/png');
  expect(meanDifference(page.data, png.data)).toBeLessThan(3);
  expect(meanDifference(page.data, svg.data)).toBeLessThan(3);
  // The shaded half and the curve are more than that.
  api.setBlank();
  // The limit of 3 above means something only if an empty graph lies clearly beyond it.
  await vi.waitFor(async () => {
    const blank = await readPicture(api.screenshot({ width: 400, height: 400 }));
    expect(meanDifference(blank.data, png.data)).toBeGreaterThan(6);
  });
});

test('the picture shows all of a view that is higher than wide', async () => {
  host.style.height = '800px';
  api.resize();
  api.setBlank();
  api.setExpression({ id: '1', latex: '(0,18)', color: '#ff0000' });
  // The dialog took its copy of the graph before the point was added, so it has to be mounted
  // again.
  unmountFromNode(place);
  dialog = mountToNode(ExportImageDialog, place, { controller: () => controller });
  await whenReady();
  const { data } = await readPicture(dialog.previewBlob!);
  // The view ends at 20.
  const pixel = 4 * (200 * 10 + 100);
  // With the view running from -20 to 20, the height 18 lies 2 of 40 units below the top, which is
  // row 10 of 200; x = 0 is column 100. Red alone must be strong there.
  expect([...data.slice(pixel, pixel + 3)].map((channel) => channel > 150)).toEqual([
    true,
    false,
    false,
  ]);
});

test('after quick choices the files are those of the last one, and the page keeps its lines', async () => {
  await whenReady();
  // No waiting between the choices, so pictures of the earlier ones may still arrive and have to
  // be dropped.
  chooseSize('Large Rectangle');
  tap(byText('.lmr-toggle-option', 'Thick'));
  chooseSize('Small Square');
  expect([dialog.pngDirty, find('.lmr-zoom-percentage')]).toEqual([true, null]);
  await whenReady();
  expect((await readPicture(dialog.previewBlob!)).size).toEqual([320, 320]);
  // A picture 160 pixels wide would give 250%, but the label stops at 100.
  expect(find('.lmr-zoom-percentage')!.textContent).toBe('Zoom: 100%');
  expect(find('.lmr-graph-image')!.getBoundingClientRect().width).toBe(160);
  // The thick line was set on the dialog's hidden calculator, not on this one.
  expect(api._calc.graphSettings.graphLineWidth).toBe(2.5);

  chooseSize('Large Rectangle');
  await whenReady();
  expect(find('.lmr-zoom-percentage')!.textContent).toBe('Zoom: 33%');
});

test('all pictures show the same moment of a slider that plays', async () => {
  api.setExpression({ id: '1', latex: 'y=a' });
  api.setExpression({ id: '2', latex: 'a=1' });
  await vi.waitFor(() => expect(api.controller.getAllModelsWithSliders()).toHaveLength(1));
  api.controller.dispatch({ type: 'set-slider-isplaying', id: '2', isPlaying: true });
  unmountFromNode(place);
  // Only with its styles the dialog's own calculator is out of sight.
  place.className = 'lmr-calculator-api-container';
  dialog = mountToNode(ExportImageDialog, place, { controller: () => controller });
  await whenReady();
  const first = dialog.previewDataURL;
  tap(byText('.lmr-toggle-option', 'Thick'));
  await whenReady();
  tap(byText('.lmr-toggle-option', 'Thin'));
  await whenReady();
  // With the thickness back at thin, only another value of the slider could change the picture, so
  // equal addresses mean that it stood still.
  expect(dialog.previewDataURL === first).toBe(true);
});

test('a page for an embosser gives a braille image and the list as braille', async () => {
  await whenReady();
  chooseSize('ETC Romeo/Juliet (11.5 x 11 in)');
  // Waits for the PNG flag alone, since the SVG flag stays up for embosser sizes.
  await vi.waitFor(() => expect(dialog.pngDirty).toBe(false));
  expect((await readPicture(dialog.previewBlob!)).size).toEqual([132, 134]);
  // The image is 132 dots wide and shows at twice that.
  expect(find('.lmr-graph-image')!.getBoundingClientRect().width).toBe(264);
  expect(find('.braille-instructions')!.textContent).toContain('11.5 x 11.0');
  expect(find('.lmr-feedback-link a')!.getAttribute('href')).toMatch(/^mailto:.+@/);
  const nemeth = await dialog.brailleBlob!.text();
  tap(byText('.lmr-toggle-option', 'UEB'));
  // The braille text is made during the update that follows the tap, so there is no picture to
  // wait for.
  const ueb = await dialog.brailleBlob!.text();
  expect(nemeth.split('\n').length).toBeGreaterThan(3);
  expect(ueb).not.toBe(nemeth);
  expect(byText('.lmr-toggle-option', 'Thick')).toBeUndefined();
});

test('closing the dialog while pictures are made does no harm', async () => {
  unmountFromNode(place);
  // Leaves time for pictures still under way; the missing blob then shows that none was taken over
  // after closing.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect([dialog.previewBlob, dialog.calculator!._destroyed]).toEqual([undefined, true]);
});
