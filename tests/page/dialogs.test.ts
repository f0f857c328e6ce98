/** Every dialog of the page takes the focus, keeps it, has a name and fits the window. */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, readItems } from './browser';

/**
 * Returns a function, so that an entry of the table can be opened later with any page. Focusing
 * first and then pressing Enter gives the dialog an element to return the focus to.
 */
const press =
  (selector: string) =>
  async (page: Page): Promise<void> => {
    await page.locator(selector).first().focus();
    await page.keyboard.press('Enter');
  };
/**
 * The order matters: tests below take the last entry for the export dialog, the second for signing
 * up by way of saving, and all from the third on for long headings. New entries must keep these
 * places.
 */
const dialogs: [name: string, open: (page: Page) => Promise<void>][] = [
  ['Sign-Up', press('.lmr-action-createaccount')],
  ['Sign-Up', press('.lmr-action-savedialog')],
  ['Keyboard Shortcuts', (page) => page.keyboard.press('Control+/')],
  [
    'Export Your Graph',
    async (page) => {
      await press('.lmr-action-share')(page);
      // The link is only there once the menu of the share button is open.
      await page.locator('.lmr-export-image-link').waitFor();
      await press('.lmr-export-image-link')(page);
    },
  ],
];

test('dialogs opened by key take the focus and keep it until Escape', async () => {
  const page = await openPage();
  for (const [name, open] of dialogs) {
    await open(page);
    const dialog = page.getByRole('dialog', { name });
    await dialog.waitFor();
    const hasFocus = () => dialog.evaluate((it) => it.contains(document.activeElement));
    await expect.poll(hasFocus, { message: name }).toBe(true);
    // Counted from the element focused first, these keys lead to -1, 0, 1, 0, -1 and -2, so the
    // focus has to wrap around at the start of the dialog instead of leaving it.
    for (const key of ['Shift+Tab', 'Tab', 'Tab', 'Shift+Tab', 'Shift+Tab', 'Shift+Tab']) {
      await page.keyboard.press(key);
      expect(await hasFocus(), `${name}: ${key}`).toBe(true);
    }
    await page.keyboard.press('Escape');
    // All dialogs use the same page, so each must be gone before the next is opened.
    await expect.poll(() => dialog.count()).toBe(0);
  }
});

test('Escape closes the list that is open in a dialog, and leaves the dialog', async () => {
  const page = await openPage();
  await dialogs.at(-1)![1](page);
  const dialog = page.getByRole('dialog');
  // Each pair is a button and the list it opens. The export dialog has both kinds.
  for (const [button, list] of [
    ['.lmr-selected-option', '.lmr-options-container'],
    ['.lmr-svg-dropdown:not(.lmr-disabled)', '.lmr-svg-popover'],
  ]) {
    await page.click(button);
    await page.locator(list).waitFor();
    await page.keyboard.press('Escape');
    await expect.poll(() => page.locator(list).count(), { message: list }).toBe(0);
    // Once the list is gone, the dialog must still be there: one Escape may not close both.
    expect(await dialog.count()).toBe(1);
  }
  await page.keyboard.press('Escape');
  await expect.poll(() => dialog.count()).toBe(0);
});

const settings = '.lmr-settings-popover';
const drawer = 'body.resources-open';
const reference = '.lmr-modal-container';
const tour = '.trip-is-loaded';
// The layers are named from the lowest to the topmost, which is also the order in which they are
// opened.
test.for<[name: string, layers: string[]]>([
  ['a dialog over the settings', [settings, reference]],
  ['the drawer over the settings', [settings, drawer]],
  ['a dialog over the drawer', [drawer, reference]],
  ['a dialog over the settings and a tour', [tour, settings, reference]],
  ['the drawer over a tour', [tour, drawer]],
])('Escape closes one layer at a time: %s', async ([, layers]) => {
  // The tour starts from the address and so has no entry in the map of keys; the loop only waits
  // for it. `undefined` makes openPage use its default address.
  const page = await openPage(layers.includes(tour) ? '/calculator?tour=sliders' : undefined);
  const keys = new Map([
    [settings, 'Control+Alt+g'],
    [drawer, 'Control+o'],
    [reference, 'Control+/'],
  ]);
  for (const layer of layers) {
    if (keys.has(layer)) await page.keyboard.press(keys.get(layer)!);
    await page.locator(layer).waitFor();
  }
  const findOpen = async () => {
    const counts = await Promise.all(layers.map((layer) => page.locator(layer).count()));
    return layers.filter((_, index) => counts[index] > 0);
  };
  // Goes from the top layer down but keeps the original indices. With three layers, index 2
  // expects all three to be open, index 1 the lower two and index 0 just the first.
  for (const [index, layer] of [...layers.entries()].reverse()) {
    expect(await findOpen()).toEqual(layers.slice(0, index + 1));
    await page.keyboard.press('Escape');
    // Without this wait, the next round could still count the layer that is closing.
    await page.locator(layer).waitFor({ state: 'detached' });
  }
});

test('keys change nothing below an open dialog', async () => {
  const page = await openPage();
  await page.keyboard.type('y=1');
  const items = await readItems(page);
  await page.keyboard.press('Control+/');
  await page.getByRole('dialog').waitFor();
  // Undo alone would turn "y=1" back into "y=" if it reached the calculator.
  for (const key of ['Control+z', 'Control+Alt+x', 'Control+Alt+h']) await page.keyboard.press(key);
  expect(await readItems(page)).toEqual(items);
  // A menu opened in the header would not show in the list of items, so it is asked for
  // separately.
  const menu = await page.evaluate(() => globalThis.headerController!.getOpenMenu());
  expect(menu).toBe('none');
});

test('the audio trace goes on after a look at its keys', async () => {
  const page = await openPage();
  await page.keyboard.type('y=x');
  // Tracing is possible only once the calculator reports it for the curve, so the shortcut has to
  // wait for that.
  await page.waitForFunction(() => globalThis.Calc!.controller.canAudioTrace());
  await page.keyboard.press('Alt+t');
  // The cross has the focus.
  for (const closingKey of ['Escape', 'Enter']) {
    await page.locator('[lmr-command=keyboard-shortcuts]').click();
    await page.getByRole('dialog').waitFor();
    await page.keyboard.press(closingKey);
    await page.locator('.lmr-graph-outer:focus').waitFor();
    const isOn = await page.evaluate(() => globalThis.Calc!.controller.inAudioTraceMode());
    expect(isOn, closingKey).toBe(true);
  }
});

test('the list of shortcuts is scrolled by keys', async () => {
  const page = await openPage();
  await page.keyboard.press('Control+/');
  const last = page.getByRole('dialog').getByRole('row').last();
  await last.waitFor();
  for (const key of ['Tab', 'Tab', 'Tab', 'End']) await page.keyboard.press(key);
  const getTop = async () => (await last.boundingBox())!.y;
  // 600 is the height of the window that openPage sets by default. The box is measured from the
  // top of the window, so the last row gets below that number only by scrolling.
  await expect.poll(getTop).toBeLessThan(600);
});

test('a dialog closed by its cross gives the focus back', async () => {
  const page = await openPage();
  for (const name of ['createaccount', 'savedialog', 'share']) {
    const opener = page.locator(`.lmr-action-${name}`).first();
    await opener.press('Enter');
    // The link goes with its menu, whose button gets the focus.
    if (name === 'share') await page.locator('.lmr-export-image-link').press('Enter');
    const crosses = page.getByRole('dialog').getByLabel('Close Dialog');
    // Only a visible cross counts, as a locator that matches several elements would throw.
    await crosses.filter({ visible: true }).press('Enter');
    await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
    expect(await opener.evaluate((it) => it === document.activeElement), name).toBe(true);
  }
});

test.for([
  [844, 390],
  [768, 1024],
  [390, 844],
])('in a window of %i × %i the export dialog can be used whole', async ([width, height]) => {
  const page = await openPage('/calculator', { viewport: { width, height } });
  await page.click('.lmr-action-share');
  await page.click('.lmr-export-image-link');
  const cross = page.locator('.action-close-modal:visible');
  const heading = page.getByRole('heading', { name: 'Export Your Graph' });
  for (const element of [cross, heading, page.getByText('Download PNG')]) {
    const { x, y, width: w, height: h } = (await element.boundingBox())!;
    // All four edges must lie inside the window, so an element that is only partly cut off fails
    // as well.
    expect(x >= 0 && y >= 0 && x + w <= width && y + h <= height).toBe(true);
  }
  await cross.click();
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
});

test('on a phone, long headings leave the corner to the cross', async () => {
  const page = await openPage('/calculator?lang=el', { viewport: { width: 375, height: 700 } });
  for (const [, open] of dialogs.slice(2)) {
    await open(page);
    const cross = (await page.locator('.action-close-modal:visible').boundingBox())!;
    // A heading's own box can be wider than its words. The range gives rectangles of the text
    // itself, for each line it is broken into, and the one reaching furthest right must end before
    // the cross.
    const ends = await page.locator('#lmr-dialog-title').evaluate((heading) => {
      const range = document.createRange();
      range.selectNodeContents(heading);
      return [...range.getClientRects()].map(({ right }) => right);
    });
    expect(Math.max(...ends)).toBeLessThanOrEqual(cross.x);
    await page.keyboard.press('Escape');
    await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
  }
});

test('a dialog opened from the drawer of a phone is as wide as the screen', async () => {
  const viewport = { width: 360, height: 740 };
  const page = await openPage('/calculator', { viewport, hasTouch: true, isMobile: true });
  await page.locator('.lmr-action-opendrawer').first().tap();
  const interior = page.locator('.lmr-sliding-interior');
  // The drawer slides in, so its final place is awaited before something in it is tapped.
  await expect.poll(async () => (await interior.boundingBox())?.x).toBe(280);
  await page.locator('.lmr-resources-container').getByText('Sign Up').tap();
  const dialog = page.getByRole('dialog', { name: 'Sign-Up' });
  await expect.poll(async () => (await dialog.boundingBox())?.width).toBe(360);
});

test('on a low phone the cross of a long dialog covers no field', async () => {
  const page = await openPage('/calculator', { viewport: { width: 320, height: 568 } });
  await dialogs[1][1](page);
  await page.getByRole('tab', { name: 'Email' }).click();
  // Scrolling moves the fields up towards the cross, which is where they could come to lie under
  // it. The bottom of the cross is then compared with the top of the field.
  await page.getByText('Learn More').scrollIntoViewIfNeeded();
  const cross = (await page.getByRole('link', { name: 'Close Dialog' }).boundingBox())!;
  const field = (await page.getByLabel('Email').last().boundingBox())!;
  expect(cross.y + cross.height).toBeLessThanOrEqual(field.y);
});
