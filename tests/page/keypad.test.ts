/** The keypad on the screen of the built site, under a mouse and under a finger. */
import { devices, type Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, setItems } from './browser';

/** Keys by their commands, and what the keyboard types for the same; → is the arrow key. */
const formulas = [
  ['boldY = 2 boldX a^2 - |a| boldX right', 'y=2x^2→-|x→'],
  ['functions sin sqrt pi right / 4 right ) <= . 5', 'sin(sqrtpi→/4→)<=.5'],
  ['ABC a a_b n 123 right * ABC [ b shift ]', 'a_n→*[b]'],
  ['functions miscTab loga 2 right 8 right + 1', 'log_2(8)+1'],
];

/**
 * Gives the formula of the first row, or an empty string if that row has no formula or is of
 * another type. The list must have at least one row, else reading the type throws.
 */
async function read(page: Page): Promise<string> {
  return page.evaluate(() => {
    const [item] = globalThis.Calc!.getState().expressions.list;
    return item.type === 'expression' ? (item.latex ?? '') : '';
  });
}

// The descriptor of the phone carries defaultBrowserType, which is a setting of the test runner
// and not of a page, so it is blanked.
test.for([
  ['a mouse', {}],
  ['a finger', { ...devices['Pixel 7'], defaultBrowserType: undefined }],
] as const)('%s on the keypad writes what the keyboard writes', async ([, options]) => {
  const page = await openPage('/calculator', options);
  page.setDefaultTimeout(5000);
  // Several elements can carry the same command, so the first one is taken. tap() needs a context
  // with touch, hence the choice by options.
  const press = (selector: string) => {
    const target = page.locator(selector).first();
    return 'hasTouch' in options ? target.tap() : target.click();
  };
  await press('.lmr-expressionitem');
  // With the mouse the keypad is opened by its button. Under a finger the tap on the row has to
  // bring it up.
  if (!('hasTouch' in options)) await press('.lmr-show-keypad');
  for (const [keys, text] of formulas) {
    // Each formula starts with an empty row and the page of digits, since the one before may have
    // left the keypad on letters or functions.
    await page.evaluate(() => {
      globalThis.Calc!.setBlank();
      globalThis.Calc!.focusFirstExpression();
      globalThis.Calc!.controller.dispatch({ type: 'keypad/123' });
    });
    for (const key of keys.split(' ')) await press(`[lmr-command="${key}"]`);
    const pressed = await read(page);
    // Emptied again, so that the second reading holds nothing but what the keyboard types.
    await page.evaluate(() => {
      globalThis.Calc!.setBlank();
      globalThis.Calc!.focusFirstExpression();
    });
    // The group in the pattern keeps the arrows in the result: "a_n→*[b]" becomes "a_n", "→" and
    // "*[b]". An arrow at the end leaves an empty last part, which types nothing.
    for (const part of text.split(/(→)/)) {
      if (part === '→') await page.keyboard.press('ArrowRight');
      else await page.keyboard.type(part);
    }
    expect(pressed, keys).toBe(await read(page));
    // Two empty rows would also be equal, so this makes sure that the keys have written something.
    expect(pressed).not.toBe('');
  }
});

test.for([
  [320, 256],
  [341, 165],
  [568, 320],
])('in a window of %i × %i one sees what one types, with and without the keypad', async (size) => {
  const [width, height] = size;
  const page = await openPage('/calculator', { viewport: { width, height } });
  const field = page.locator('.lmr-expression-math-field');
  // Looks at three points near the left edge and asks whether the field is what lies on top there.
  // A field from 100 to 140 is probed at 108, 120 and 132. Outside the window elementFromPoint
  // gives null, which no element contains, so a field scrolled out of sight counts as not free.
  const isFree = () =>
    field.evaluate((element) => {
      const { left, top, bottom } = element.getBoundingClientRect();
      const points = [top + 8, (top + bottom) / 2, bottom - 8];
      return points.every((y) => element.contains(document.elementFromPoint(left + 5, y)));
    });
  await field.click();
  const keypad = () => page.evaluate(() => globalThis.Calc!.controller.isKeypadOpen());
  expect([await keypad(), await isFree()]).toEqual([false, true]);
  await page.locator('.lmr-show-keypad').click();
  // Polled, because the keypad and the list may still be moving.
  await expect.poll(isFree).toBe(true);
  await page.locator('[lmr-command="7"]').click();
  // Not polled: the field must still be in view right after the key has written.
  expect([await read(page), await isFree()]).toEqual(['7', true]);
  await page.locator('.lmr-minimize-keypad').click();
  await expect.poll(keypad).toBe(false);
});

test('a thumb writes the capital letter while the other one still holds Shift', async () => {
  const phone = { viewport: { width: 400, height: 800 }, hasTouch: true, isMobile: true };
  const page = await openPage('/calculator', phone);
  await page.locator('.lmr-expression-math-field').tap();
  await page.locator('[lmr-command="ABC"]').tap();
  // A tap of Playwright is one finger going down and up. Two fingers that overlap need raw touch
  // events over the protocol of the browser.
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchEnd', ...touchPoints: object[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  // Both places are measured before the first touch. The index serves as the id that tells the
  // fingers apart.
  const [shift, letter] = await Promise.all(
    ['shift', 't'].map(async (command, id) => {
      const key = (await page.locator(`[lmr-command="${command}"]`).boundingBox())!;
      return { x: key.x + key.width / 2, y: key.y + key.height / 2, id };
    }),
  );
  // Each event lists the fingers that are down after it: Shift, Shift and the letter, Shift, none.
  // The letter is thus released while Shift is still held.
  await touch('touchStart', shift);
  await touch('touchStart', shift, letter);
  await touch('touchEnd', shift);
  await touch('touchEnd');
  await expect.poll(() => read(page)).toBe('T');
});

test.for([
  [360, 540],
  [667, 320],
])('on a phone of %i × %i the answer of a formula shows above the keypad', async (size) => {
  const [width, height] = size;
  const phone = { viewport: { width, height }, hasTouch: true, isMobile: true };
  const page = await openPage('/calculator', phone);
  const field = page.locator('.lmr-expression-math-field');
  await field.tap();
  const keypad = page.locator('.lmr-show-keypad');
  // isVisible() answers at once without waiting. The button is tapped if it shows, that is, if the
  // tap on the field has not already replaced it with the keypad.
  if (await keypad.isVisible()) await keypad.tap();
  for (const key of ['7', '/', '4']) await page.locator(`[lmr-command="${key}"]`).tap();
  // Probes one point, 5px from the left at half height. It is null when the point lies outside the
  // window, which counts as not seen.
  const isSeen = (selector: string) =>
    page.locator(selector).evaluate((element) => {
      const { left, top, bottom } = element.getBoundingClientRect();
      const seen = document.elementFromPoint(left + 5, (top + bottom) / 2);
      return seen !== null && element.contains(seen);
    });
  await expect.poll(() => isSeen('.lmr-evaluation')).toBe(true);
  // The formula has to stay in view together with its answer, not give way to it.
  expect(await isSeen('.lmr-expression-math-field')).toBe(true);
});

test('the first keys count while the keypad still comes up', async () => {
  const page = await openPage();
  await page.locator('.lmr-expression-math-field').click();
  await page.locator('.lmr-show-keypad').click();
  // The place of the key is taken while the keypad is up, for use when it is on its way up again.
  const { x, y } = (await page.locator('[lmr-command="7"]').boundingBox())!;
  await page.locator('.lmr-minimize-keypad').click();
  // It slides away.
  await page.waitForTimeout(400);
  await page.locator('.lmr-show-keypad').click();
  // A click on the locator would wait until the key stands still. The bare mouse does not, so it
  // hits the keypad during its movement.
  await page.mouse.click(x + 10, y + 10);
  expect(await read(page)).toBe('7');
});

test('rows show behind the keypad while it comes up, and the one in work above it', async () => {
  const page = await openPage('/calculator', { viewport: { width: 1000, height: 600 } });
  await setItems(
    page,
    Array.from({ length: 12 }, (_, index) => ({ latex: `y=${index}` })),
  );
  await page.locator('[expr-id="9"]').click();
  // All in one call, so the layout is read right after the command, before the keypad has had time
  // to come up.
  const [hasRowBehind, room] = await page.evaluate(() => {
    const { controller } = globalThis.Calc!;
    controller.dispatch({ type: 'keypad/set-minimized', minimized: false });
    const area = document.querySelector('.lmr-container')!.getBoundingClientRect();
    // The top of the keypad in the layout counts from the container, so the offset of the
    // container is added to get a place in the window.
    const keypadTop = area.top + controller.computeMajorLayout().keypad.top;
    // elementsFromPoint lists all layers at a point, so a row is found there even with the keypad
    // over it.
    const behind = document.elementsFromPoint(100, keypadTop + 20);
    const row = document.querySelector('[expr-id="9"]')!.getBoundingClientRect();
    // Room between the row and the keypad: with the keypad at 300 and the row ending at 290 it is
    // 10, and a negative number means that the row is covered.
    return [behind.some((it) => it.matches('[expr-id]')), keypadTop - row.bottom];
  });
  expect(hasRowBehind).toBe(true);
  expect(room).toBeGreaterThanOrEqual(0);
});

test('the held delete key goes on deleting', async () => {
  const page = await openPage();
  await page.evaluate(() => globalThis.Calc!.focusFirstExpression());
  // Nine digits, so a single deletion would leave eight and the poll below would fail.
  await page.keyboard.type('123456789');
  await page.locator('.lmr-show-keypad').click();
  await page.locator('[lmr-command="backspace"]').hover();
  await page.mouse.down();
  await expect.poll(() => read(page)).toBe('');
  // Released after the field is empty, so the deletions all come from one press.
  await page.mouse.up();
});

test('quick taps on the delete key empty a cell and leave its neighbour', async () => {
  const page = await openPage();
  const columns = [
    { id: 'a', latex: 'x_1', values: ['4'] },
    { id: 'b', latex: 'y_1', values: ['8.2'] },
  ];
  await setItems(page, [{ type: 'table', id: 't', columns }]);
  const cell = page.getByRole('gridcell').filter({ hasText: '8.2' });
  await cell.click();
  await page.locator('.lmr-show-keypad').click();
  const key = page.locator('[lmr-command="backspace"]');
  // Three clicks in quick succession, one for each character of "8.2". The 7 that follows shows
  // that the focus is still in the same cell.
  await key.click({ clickCount: 3 });
  await page.locator('[lmr-command="7"]').click();
  const values = () =>
    page.evaluate(() => {
      const [table] = globalThis.Calc!.getState().expressions.list;
      return table?.type === 'table' && table.columns?.map((column) => column.values?.[0]);
    });
  await expect.poll(values).toEqual(['4', '7']);
});

test('limits typed on a phone leave the next fields where they are', async () => {
  const phone = { viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true };
  const page = await openPage('/calculator', phone);
  await page.getByRole('button', { name: 'Graph Settings' }).tap();
  const fields = page.locator('.lmr-popover .lmr-math-field');
  await fields.first().tap();
  // Measured with the first field in use and before the key, so the comparison shows what typing
  // alone has moved.
  const { y } = (await fields.nth(1).boundingBox())!;
  await page.locator('[lmr-command="3"]').tap();
  await page.getByText('Zoom Square').waitFor();
  // Typing a limit brings up "Zoom Square". With a precision of 0, the next field may have moved
  // by less than half a pixel.
  await expect.poll(async () => (await fields.nth(1).boundingBox())!.y).toBeCloseTo(y, 0);
});
