/*
 * Opens a list with an image in a real browser and checks its row through clicks, keys and
 * computed styles. Most tests start from `openImage`, which returns once the picture has loaded,
 * because the number fields do not exist before that. They then act on the page and compare the
 * model, the focus location or the elements. The last test opens an address that cannot load, to
 * reach the retry button.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

/** Its quotes, brackets and semicolons would end a style, or an address in it. */
const picture = `data:image/svg+xml;utf8,<svg xmlns="http://www.w3.org/2000/svg" width="6" height="4"><rect width="6" height="4" style="fill:red;stroke:url('\\a')"/></svg>`;

/**
 * The second item, `x`, gives the Enter key a row to go to when it leaves the image.
 */
async function openImage() {
  const image = { type: 'image', id: 'i', image_url: picture, name: 'Red' } as const;
  const list = openList([image, 'x']);
  const model = list.get('image', 'i');
  await vi.waitFor(() => expect(model.loadStatus).toBe('loaded'));
  // Inside the image this gives the name of the field, elsewhere the type of the focused place, so
  // 'expression' means that the focus has left the image.
  const focus = () => {
    const location = list.controller.getFocusLocation();
    return location?.type === 'image' ? location.location : location?.type;
  };
  // The index follows the order of the grid: 0 center, 1 width, 2 angle, 3 height, 4 opacity.
  const field = (index: number) => list.findAll('.lmr-image-input-grid .lmr-math-field')[index];
  return { ...list, model, focus, field };
}

test('the icon shows the picture, whatever its address is made of', async () => {
  const { find } = await openImage();
  const { style } = find('.lmr-background-image');
  // An address that broke out of its declaration would leave other properties in the style, such
  // as the `fill` inside the picture.
  expect([...style].filter((name) => !name.startsWith('background'))).toEqual(['opacity']);
  // Takes the address out of the quotes and drops the backslashes that escape characters in a CSS
  // string, which leaves the address the browser really uses.
  const address = /^url\("(.*)"\)$/s.exec(style.backgroundImage)![1].replace(/\\(.)/g, '$1');
  const shown = new Image();
  shown.src = address;
  // Rejects when the address was damaged on the way; the width of 6 then shows that it is the same
  // picture.
  await shown.decode();
  expect(shown.naturalWidth).toBe(6);

  await userEvent.click(find('.lmr-circular-icon'));
  expect(find('.lmr-background-image')).toBeNull();
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Show Image');
});

test('arrows lead through the fields, and a changed number moves the image', async () => {
  const { field, focus, model, takeActions } = await openImage();
  await userEvent.click(field(0));
  const places: unknown[] = [];
  for (const key of ['Up', 'Right', 'Right', 'Down', 'Left', 'Down', 'Down', 'Up', 'Right']) {
    await userEvent.keyboard(`{Arrow${key}}`);
    places.push(focus());
  }
  // Everything is selected in a field that was just entered: the arrow first ends the selection.
  expect(places).toEqual([
    ...['center', 'center', 'width', 'height', 'height', 'height', 'height', 'width', 'width'],
  ]);
  takeActions();
  // The last arrow ended the selection in the width with the cursor behind the number, so the 7 is
  // appended and 10 becomes 107.
  await userEvent.keyboard('7');
  expect(model.width).toBe('107');
  // The click enters the opacity anew, which selects its content, so 0.5 replaces the old number
  // instead of extending it.
  await userEvent.click(field(4));
  await userEvent.keyboard('0.5{Enter}');
  expect([model.opacity, focus()]).toEqual(['0.5', 'expression']);
});

test('a field that is no number is marked, and the icon tells why', async () => {
  const { answer, field, find, findAll } = await openImage();
  // One answer feeds two places: the angle in `errorMap` marks the field at index 2, and the
  // variable `k` brings up the slider prompt.
  answer('i', { errorMap: { angle: true }, variables: ['k'] });
  const marked = findAll('.lmr-image-input-grid .lmr-math-field').map((it) =>
    it.classList.contains('lmr-invalid'),
  );
  expect(marked).toEqual([false, false, true, false, false]);
  expect(find('[expr-id="i"] .lmr-tab .lmr-tooltipped-error')).not.toBeNull();
  expect(find('[expr-id="i"] .lmr-btn-slider').textContent).toBe('k');
  await userEvent.click(field(0));
  // The focus is in another field here, so the width of the border comes from the error mark
  // alone.
  expect(getComputedStyle(field(2)).borderBottomWidth).toBe('2px');
});

test('a picture that does not load can be tried again', async () => {
  // `data:,` is a valid address of an empty text, so loading fails without any network.
  const { controller, find, get } = openList([{ type: 'image', id: 'i', image_url: 'data:,' }]);
  const model = get('image', 'i');
  await vi.waitFor(() => expect(model.loadStatus).toBe('failed'));
  expect(find('.lmr-image-failed').textContent).toBe('Failed to load image. Retry.');
  expect(find('.lmr-image-input-grid')).toBeNull();
  const { failures } = model;
  await userEvent.click(find('.lmr-retry-loading-image'));
  // The second attempt fails as well, so the status would look the same as before; only the
  // growing count proves that the tap started one.
  await vi.waitFor(() => expect(model.failures).toBeGreaterThan(failures));
  // The tap on the button must not select the row as well.
  expect(controller.getSelectedItem()).toBeUndefined();
});
