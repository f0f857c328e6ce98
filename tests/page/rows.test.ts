/** Rows of the list on the built site, under a mouse and under a finger. */
import type { Locator, Page } from 'playwright';
import { expect, test, vi } from 'vitest';
import { getFinger, openPage, readItems, setItems, swipe } from './browser';

const pointers = [
  ['a mouse', {}],
  ['a finger', { hasTouch: true, isMobile: true }],
] as const;

/**
 * The presence of the key hasTouch, not its value, decides between a tap and a click, so options
 * for a mouse must leave the key out altogether. A selector given as a string means its first
 * match, while a locator is taken as it is.
 */
async function open(options: object, items: object[]) {
  const page = await openPage('/calculator', options);
  await setItems(page, items);
  const press = (target: string | Locator, place: Parameters<Locator['click']>[0] = {}) => {
    const locator = typeof target === 'string' ? page.locator(target).first() : target;
    return 'hasTouch' in options ? locator.tap(place) : locator.click(place);
  };
  return { page, press };
}

/**
 * The middle column is computed from the first and starts without values of its own. Read column
 * by column, the table gives six cells: two of x_1, two of 2x_1, which stay empty, and two of y_1.
 */
const table = {
  type: 'table',
  columns: [
    { id: 'x', latex: 'x_1', values: ['12', '34'] },
    { id: 'double', latex: '2x_1', values: [] },
    { id: 'y', latex: 'y_1', values: ['56', '78'] },
  ],
};

/** What the user typed into the first two rows of the table. */
const readCells = async (page: Page) =>
  (await readItems(page)).flatMap((item) =>
    item.type === 'table' ? item.columns!.flatMap((column) => column.values ?? []) : [],
  );

test.for(pointers)('%s works on items while the list is edited', async ([, options]) => {
  const rules = [{ id: '1', assignment: 'a', expression: 'a+1' }];
  const { page, press } = await open(options, [
    { type: 'text', text: 'gone soon' },
    { type: 'folder' },
    { type: 'simulation', clickableInfo: { rules } },
    { latex: 'a=1' },
    table,
    { latex: '\\operatorname{boxplot}\\left(\\left[1,2\\right]\\right)' },
  ]);
  await press('.lmr-action-toggle-edit');
  const isEditing = () => page.evaluate(() => globalThis.Calc!.controller.isInEditListMode());
  // Ids keep their numbers when the first row is deleted, so the folder is still 2 and the table
  // still 5. The selector goes along as the message, to tell which press ended the editing.
  for (const button of [
    '[expr-id="1"] .lmr-delete-btn',
    '[expr-id="2"] .lmr-caret-container',
    '[expr-id="2"] .lmr-circular-icon-container',
    '[expr-id="3"] .lmr-simulation-action-step',
    '[expr-id="6"] .lmr-boxplot-number:nth-of-type(2) .lmr-math-field',
  ]) {
    await press(button);
    expect(await isEditing(), button).toBe(true);
  }
  await expect
    .poll(() => readItems(page))
    .toMatchObject([{ collapsed: true, hidden: true }, { id: '3' }, { latex: 'a=2' }, {}, {}]);

  // A press on a cell is a wish to type there.
  await press('[expr-id="5"] td');
  // The 12 in the first cell is replaced, not extended, and the list has left its edit mode by
  // then.
  await page.keyboard.type('7');
  expect([await isEditing(), (await readCells(page))[0]]).toEqual([false, '7']);
});

test.for(pointers)('%s on the keypad replaces cells and passes computed ones', async (pointer) => {
  const [, options] = pointer;
  const { page, press } = await open(options, [table]);
  await press('[expr-id="1"] td');
  await press('.lmr-show-keypad');
  // The 7 replaces 12, the 5 falls on the computed cell next to it and is dropped, and the 6
  // replaces 56. The second row keeps its 34 and 78.
  for (const key of '7 right 5 right 6'.split(' ')) await press(`[lmr-command="${key}"]`);
  expect(await readCells(page)).toEqual(['7', '34', '', '', '6', '78']);
});

test('a finger that scrolls a table leaves the focus where it is', async () => {
  const phone = { ...pointers[1][1], viewport: { width: 320, height: 568 } };
  const values = Array.from({ length: 12 }, (_, index) => `${index}`);
  const { page } = await open(phone, [{ type: 'table', columns: [{ latex: 'x_1', values }] }]);
  const isKeypadOpen = () => page.evaluate(() => globalThis.Calc!.controller.isKeypadOpen());
  const cell = page.getByRole('gridcell').nth(3);
  const { x, y } = (await cell.boundingBox())!;
  await swipe(page, [x + 20, y + 20], [x + 20, y - 40]);
  // The list must have moved before the keypad is looked at. Otherwise a swipe that did nothing
  // would pass as one that left the focus alone.
  await expect.poll(async () => (await cell.boundingBox())!.y).toBeLessThan(y);
  expect(await isKeypadOpen()).toBe(false);
  await cell.tap();
  expect(await isKeypadOpen()).toBe(true);
});

test('a touched note gets the focus, although the list moves it from under the finger', async () => {
  const notes = Array.from({ length: 20 }, () => ({ type: 'text', text: '' }));
  const { page, press } = await open(pointers[1][1], notes);
  const note = page.locator('[expr-id="5"]');
  await note.evaluate((row) => row.scrollIntoView());
  await press(note);
  // Only a field with the focus brings up the keyboard of a phone.
  expect(await note.locator('textarea:focus').count()).toBe(1);
});

test('Escape in a table leaves the list where the user has scrolled it', async () => {
  const notes = Array.from({ length: 12 }, () => ({ type: 'text', text: '' }));
  const { page, press } = await open({}, [...notes, table]);
  const list = page.locator('.lmr-exppanel');
  const readScroll = () => list.evaluate((panel) => panel.scrollTop);
  await list.evaluate((panel) => panel.scrollTo(0, panel.scrollHeight));
  await press('[expr-id="13"] td');
  // Read after the press, as that may scroll the list by itself. The wheel then takes 100 pixels
  // off this value, and Escape must not bring the list back to the table.
  const shown = await readScroll();
  await list.hover();
  await page.mouse.wheel(0, -100);
  await expect.poll(readScroll).toBe(shown - 100);
  await page.keyboard.press('Escape');
  expect(await readScroll()).toBe(shown - 100);
});

const formulas = Array.from({ length: 16 }, () => ({ latex: 'y=x' }));
const findChangedRows = async (page: Page) =>
  (await readItems(page)).flatMap((item) =>
    item.type === 'expression' && item.latex !== 'y=x' ? [item.id] : [],
  );

test('both clicks of a double click mean what stood there at the first', async () => {
  const { page } = await open({}, []);
  const sliders = [...'abcdfghk'].map((letter) => ({ latex: `${letter}=1` }));
  const values = Array.from({ length: 60 }, (_, index) => String(index));
  const long = { type: 'table', columns: [{ id: 'x', latex: 'x_1', values }] };
  const list = page.locator('.lmr-exppanel');
  const show = async (items: object[], scrollTop = 0) => {
    await setItems(page, items);
    await list.evaluate((panel, top) => panel.scrollTo(0, top), scrollTop);
  };
  /** Clicks twice in the middle of the element, or as near to it as the list shows. */
  const doubleClick = async (items: object[], scrollTop: number, selector: string) => {
    await show(items, scrollTop);
    const target = page.locator(selector).first();
    // A row that has just come into view is built anew.
    const measure = () => vi.waitUntil(() => target.boundingBox());
    const { x, y, width, height } = await measure();
    const room = (await list.boundingBox())!;
    // The click stays at least four pixels above the lower edge of the list. For a row from 580 to
    // 640 in a list that ends at 600, the middle would be 610, and the click goes to 596.
    const middle = Math.min(y + height / 2, room.y + room.height - 4);
    // Both clicks go to the same point of the window, even if the first one makes rows move
    // beneath it.
    await page.mouse.dblclick(x + width / 2, middle);
    return { y, measure };
  };

  await doubleClick(sliders, 60, '[expr-id="2"] .lmr-maxLabel');
  expect(await readItems(page)).toHaveLength(8);

  for (const [id, scrollTop] of [
    ['5', 200],
    ['12', 200],
    ['9', 0],
  ] as const) {
    const row = await doubleClick(formulas, scrollTop, `[expr-id="${id}"]`);
    // The last one is cut by the lower edge, and must move.
    if (scrollTop > 0) expect((await row.measure()).y).toBe(row.y);
    await page.keyboard.type('b');
    expect(await findChangedRows(page)).toEqual([id]);
  }

  await show([long, ...formulas]);
  await page.locator('td').first().click();
  await page.locator('.lmr-show-more').click();
  // With more of the 60 values shown, row 2 lies far below. The jump down the column has to scroll
  // until that row can be clicked, which the poll for a top above 600 waits for.
  await page.keyboard.press('Control+ArrowDown');
  const below = page.locator('[expr-id="2"]');
  await expect.poll(async () => (await below.boundingBox())!.y).toBeLessThan(600);
  const { y } = (await below.boundingBox())!;
  await below.click();
  // The button is back once the table has shrunk again. Measured earlier, row 2 could stand in its
  // place simply because nothing had happened yet.
  await page.locator('.lmr-show-more').waitFor({ state: 'attached' });
  expect((await below.boundingBox())!.y).toBe(y);

  // The second click lands where the button of the following row may have moved up to. Fifteen
  // rows left of 16 show that it deleted nothing more.
  await doubleClick(formulas, 0, '[expr-id="3"] .lmr-top-level-delete');
  await expect.poll(() => readItems(page)).toHaveLength(15);
  await page.locator('.lmr-action-toggle-edit').click();
  // The first click leaves the edit mode and may change what stands under the pointer. The second
  // must not go on to hide the list.
  await page.locator('.lmr-btn-blue.lmr-action-toggle-edit').dblclick();
  expect(await page.evaluate(() => globalThis.Calc!.controller.isListVisible())).toBe(true);
});

test('a pressed row stays although a long table above it loses the focus', async () => {
  // The window is high enough for row 2 to stay in it below the unfolded table, with its top
  // beyond 1000, so that nothing has to be scrolled before the click.
  const page = await openPage('/calculator', { viewport: { width: 1000, height: 1400 } });
  const values = Array.from({ length: 30 }, (_, index) => String(index));
  await setItems(page, [{ type: 'table', columns: [{ id: 'x', latex: 'x_1', values }] }, {}]);
  await page.locator('td').first().click();
  await page.locator('.lmr-show-more').click();
  const below = page.locator('[expr-id="2"]');
  await expect.poll(async () => (await below.boundingBox())!.y).toBeGreaterThan(1000);
  const { y } = (await below.boundingBox())!;
  await below.click();
  expect((await below.boundingBox())!.y).toBe(y);
});

test('a loaded graph shows from its first row on, whatever the list showed before', async () => {
  const page = await openPage();
  const list = page.locator('.lmr-exppanel');
  await setItems(page, formulas);
  await list.evaluate((panel) => panel.scrollTo(0, 300));
  await page.locator('[expr-id="9"]').click();
  const longNote = { type: 'text', text: 'line\n'.repeat(60) };
  // Higher than their placeholders, they push down the one with the number of the pressed row.
  const sliders = [...'abcdfghkmnpq'].map((letter) => ({ latex: `${letter}=1` }));
  for (const items of [sliders, formulas, [longNote]]) {
    await setItems(page, items);
    // Scrolling that comes late has to show itself here. A poll would be content with the first 0
    // and miss it.
    await page.waitForTimeout(300);
    expect(await list.evaluate((panel) => panel.scrollTop)).toBe(0);
  }
});

test('a row that the keypad would cover moves above it, and takes a double tap', async () => {
  const phone = { ...pointers[1][1], viewport: { width: 390, height: 780 } };
  const { page } = await open(phone, formulas);
  const row = (await page.locator('[expr-id="4"]').boundingBox())!;
  // Both taps use the place measured before the first one, although the keypad comes up in between
  // and the row moves away.
  for (let tap = 0; tap < 2; tap += 1) await page.touchscreen.tap(150, row.y + 25);
  await page.locator('[lmr-command="7"]').tap();
  expect(await findChangedRows(page)).toEqual(['4']);
  const bottom = await page.locator('[expr-id="4"]').evaluate((element) => {
    return element.getBoundingClientRect().bottom;
  });
  expect(bottom).toBeLessThan((await page.locator('.lmr-keys').boundingBox())!.y + 1);
});

test('a finger on the part of a button that looks out below the bar presses that button', async () => {
  const phone = { ...pointers[1][1], viewport: { width: 360, height: 740 } };
  const { page } = await open(phone, formulas);
  await page.locator('[expr-id="3"] .lmr-expression-math-field').tap();
  const button = page.locator('[expr-id="3"] .lmr-top-level-delete');
  const bar = (await page.locator('.lmr-expression-top-bar').boundingBox())!;
  const edge = bar.y + bar.height;
  // Adding to scrollTop moves the rows up by as much. With the button at 300 and the lower edge of
  // the bar at 200, the goal is 186, so the list scrolls 114 further. The button then begins 14
  // pixels above the edge, and the tap 6 below the edge falls on the part that looks out.
  await button.evaluate((element, top) => {
    element.closest('.lmr-exppanel')!.scrollTop += element.getBoundingClientRect().top - top;
  }, edge - 14);
  const { x, width } = (await button.boundingBox())!;
  await page.touchscreen.tap(x + width / 2, edge + 6);
  await expect.poll(() => page.locator('[expr-id="3"]').count()).toBe(0);
});

test('whoever taps undo while typing types on', async () => {
  const phone = { ...pointers[1][1], viewport: { width: 360, height: 740 } };
  const { page } = await open(phone, [{}]);
  await page.locator('.lmr-expression-math-field').first().tap();
  for (const key of ['[lmr-command="1"]', '[lmr-command="2"]', '.lmr-action-undo']) {
    await page.locator(key).tap();
  }
  // Undo turns 12 into 1, and the 3 follows it. If undo had closed the keypad, there would be no
  // key to tap, and the test would fail after three seconds.
  await page.locator('[lmr-command="3"]').tap({ timeout: 3000 });
  expect(await readItems(page)).toMatchObject([{ latex: '13' }]);
});

test('a ticked label takes what is typed next', async () => {
  const { page, press } = await open(pointers[1][1], [{ latex: '\\left(1,2\\right)' }]);
  await press('.lmr-expression-math-field');
  await press('.lmr-label-container .lmr-checkbox');
  // No press on the label's own field comes before the typing. Had the focus stayed in the
  // formula, the letters would end up in its latex, which is compared too.
  await page.keyboard.type('Vertex');
  expect(await readItems(page)).toMatchObject([{ latex: '\\left(1,2\\right)', label: 'Vertex' }]);
});

test('the selected row comes into view, and stays there while rows grow', async () => {
  const sliders = Array.from({ length: 59 }, (_, index) => ({ latex: `a_{${index}}=1` }));
  const columns = [
    { id: 'x', latex: 'x_1', values: ['1', '2', '3'] },
    { id: 'y', latex: 'y_1', values: ['3', '5', '8'] },
  ];
  const { page } = await open({}, [...sliders, { latex: 'y=x' }, { type: 'table', columns }, {}]);
  /** Whether the row lies below the head of the list and above the button of the keypad. */
  const isClear = (id: string) =>
    page.evaluate((rowId) => {
      const measure = (selector: string) =>
        document.querySelector(selector)!.getBoundingClientRect();
      const row = measure(`[expr-id="${rowId}"]`);
      const isBelowHead = row.top >= measure('.lmr-exppanel').top;
      return isBelowHead && row.bottom <= measure('.lmr-show-keypad').top;
    }, id);
  const place = await page.evaluate(async () => {
    // The curve must be there to be clicked.
    await new Promise<void>((resolve) =>
      globalThis.Calc!._calc.evaluator.notifyWhenSynced(resolve),
    );
    const { left, top } = globalThis.Calc!.controller.rootElt!.getBoundingClientRect();
    // The point (5, 5) lies on the line y=x and away from the points of the table, (1, 3), (2, 5)
    // and (3, 8), so the click selects row 60. The pixels count from the corner of the calculator,
    // hence the added left and top.
    const { x, y } = globalThis.Calc!.mathToPixels({ x: 5, y: 5 });
    return { x: left + x!, y: top + y! };
  });
  await page.mouse.click(place.x, place.y);
  await expect.poll(() => isClear('60')).toBe(true);

  await page.evaluate(() =>
    globalThis.Calc!.controller.dispatch({ type: 'move-focus-to-item', id: '62' }),
  );
  await page.keyboard.type('y1~mx1+b');
  // The regression adds its parameters to the row, which grows with them. Checked before that, the
  // row could be clear merely because it was still small.
  await page.locator('.lmr-parameter').first().waitFor();
  await expect.poll(() => isClear('62')).toBe(true);
});

test('a finger reaches a row of which only the top shows above the edge of the window', async () => {
  const size = { viewport: { width: 320, height: 256 }, hasTouch: true };
  const { page } = await open(size, [{ latex: 'x' }, { latex: 'a=1' }]);
  await expect.poll(() => page.locator('.lmr-expression-math-field').count()).toBe(2);
  const row = await page.locator('.lmr-expression-math-field').nth(1).boundingBox();
  // Makes sure that the window is small enough for the case: the middle of the second row lies
  // below the edge, while the tap at 250 has to meet its top.
  expect(row!.y + row!.height / 2).toBeGreaterThan(256);
  await page.touchscreen.tap(100, 250);
  await page.waitForTimeout(300);
  await page.keyboard.type('2');
  expect(await readItems(page)).toMatchObject([{ latex: 'x' }, { latex: 'a=12' }]);
});

test('a tap near the edge of a row means that row', async () => {
  const note = { type: 'text', text: 'x' };
  const { page } = await open(pointers[1][1], [{ latex: 'x' }, { latex: 'x' }, note, note]);
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchEnd', ...touchPoints: object[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  for (const id of ['2', '3']) {
    const { y, height } = (await page.locator(`[expr-id="${id}"]`).boundingBox())!;
    // With a radius of 12, a touch 6 pixels inside the row reaches 6 pixels into the one above,
    // and the other touch 5 pixels into the one below. Rows 2 and 3 are touched twice and gain bb,
    // while rows 1 and 4 stay x.
    for (const place of [y + 6, y + height - 7]) {
      // As wide as a fingertip.
      await touch('touchStart', { x: 200, y: place, radiusX: 12, radiusY: 12 });
      await touch('touchEnd');
      await page.keyboard.type('b');
      await page.keyboard.press('Escape');
    }
  }
  const items = [{ latex: 'x' }, { latex: 'xbb' }, { text: 'xbb' }, { text: 'x' }];
  expect(await readItems(page)).toMatchObject(items);
});

test('a tap at the blank end of a row puts the cursor there', async () => {
  const { page } = await open(pointers[1][1], [{ latex: 'x' }, { latex: 'x' }]);
  const { x, y, width } = (await page.locator('[expr-id="2"]').boundingBox())!;
  await page.touchscreen.tap(x + width - 20, y + 28);
  await page.keyboard.type('b');
  expect(await readItems(page)).toMatchObject([{ latex: 'x' }, { latex: 'xb' }]);
});

test('with the keypad open, the first press on a control counts', async () => {
  const phone = { ...pointers[1][1], viewport: { width: 390, height: 844 } };
  const { page, press } = await open(phone, [{ latex: 'y=x' }, { latex: 'a=1' }, { latex: 'y=2' }]);
  const touch = await getFinger(page);
  // Row 3 gets the focus and the keypad anew in every round, then a finger presses the icon of row
  // 3, 2 or 1. That hides the two curves and starts the slider.
  for (const id of ['3', '2', '1']) {
    await press('[expr-id="3"] .lmr-expression-math-field');
    await page.locator('.lmr-keys').waitFor();
    const icon = page.locator(`[expr-id="${id}"] .lmr-circular-icon-container`).first();
    const { x, y } = (await icon.boundingBox())!;
    await touch('touchStart', [x + 10, y + 10]);
    // A finger rests longer than the list needs to grow.
    await page.waitForTimeout(100);
    await touch('touchEnd');
  }
  expect(await readItems(page)).toMatchObject([
    { hidden: true },
    { slider: { isPlaying: true } },
    { hidden: true },
  ]);
});

test('a dragged row stays under the pointer, and a graph that is loaded ends the drag', async () => {
  const { page, press } = await open({}, formulas);
  await press('[expr-id="1"]');
  await press('.lmr-show-keypad');
  const { x, y } = (await page.locator('[expr-id="4"] .lmr-num').boundingBox())!;
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x, y + 30, { steps: 3 });
  // The pointer is at y + 30 now. Minus the top of the dragged row, that has to lie between 0 and
  // the height of the row, or the row has come away from the pointer.
  const dragged = (await page.locator('.lmr-drag-container').boundingBox())!;
  expect(y + 30 - dragged.y).toBeGreaterThan(0);
  expect(y + 30 - dragged.y).toBeLessThan(dragged.height);
  const numbers = [...'123456'].map((latex) => ({ latex }));
  // The new list arrives while the mouse button is still down. Going on upwards and letting go
  // must not reorder its six rows.
  await setItems(page, numbers);
  await page.mouse.move(x, y - 100, { steps: 3 });
  await page.mouse.up();
  expect(await readItems(page)).toMatchObject(numbers);
});

test('a folder is dragged by its icon, and hidden only by a click there', async () => {
  const { page } = await open({}, [{ latex: 'y=x' }, { latex: 'y=2x' }, { type: 'folder' }]);
  const { x, y } = (await page.locator('[expr-id="3"] .lmr-circular-icon').boundingBox())!;
  await page.mouse.move(x + 10, y + 10);
  await page.mouse.down();
  // From 10 to -47 is 57 pixels up, which takes the folder past y=2x into the middle of the list.
  // Had the release counted as a click on the icon, the folder would be hidden as well.
  await page.mouse.move(x + 10, y - 47);
  await page.mouse.up();
  const items = await readItems(page);
  expect(items).toMatchObject([{ id: '1' }, { id: '3' }, { id: '2' }]);
  expect(items[1]).not.toHaveProperty('hidden');
  // Slow hands click, too.
  await page.mouse.click(x + 10, y - 47, { delay: 700 });
  expect(await readItems(page)).toMatchObject([{ id: '1' }, { id: '3', hidden: true }, {}]);
  // The only row has nowhere to go, but it was dragged.
  await setItems(page, [{ type: 'folder' }]);
  // The icon was measured in row 3, and row 1 is two steps of 57 higher: 10 - 114 = -104. The
  // pointer ends where it began, which without the way down and back would be a click.
  await page.mouse.move(x + 10, y - 104);
  await page.mouse.down();
  await page.mouse.move(x + 10, y, { steps: 3 });
  await page.mouse.move(x + 10, y - 104, { steps: 3 });
  await page.mouse.up();
  expect((await readItems(page))[0]).not.toHaveProperty('hidden');
});

test.for(pointers)('%s on a row that fades out means the next one', async ([, options]) => {
  const { page, press } = await open(
    options,
    [...'abc'].map((latex) => ({ latex })),
  );
  await press('[expr-id="2"] .lmr-expression-math-field');
  // The place is noted before the deletion, as the pointer has to go to where b stood. The d must
  // then join the c that moves up, not the a.
  const { x, y } = (await page.locator('[expr-id="2"] .lmr-mf-block').boundingBox())!;
  await press('[expr-id="2"] .lmr-top-level-delete');
  if ('hasTouch' in options) await page.touchscreen.tap(x + 40, y + 10);
  else await page.mouse.click(x + 40, y + 10);
  await page.keyboard.type('d');
  expect(await readItems(page)).toMatchObject([{ latex: 'a' }, { latex: 'cd' }]);
});

test('a finger moves a long formula sideways, also where the list has nothing to scroll', async () => {
  const { page } = await open(pointers[1][1], [{ latex: 'a+'.repeat(60) }]);
  const formula = page.locator('[expr-id="1"] .lmr-mf-block');
  const { x, y, width } = (await formula.boundingBox())!;
  await swipe(page, [x + width - 20, y + 10], [x + 20, y + 14]);
  await expect.poll(() => formula.evaluate((block) => block.scrollLeft)).toBeGreaterThan(50);
});

test('a tap on the row below an open error message closes it and selects the row', async () => {
  const { page, press } = await open(pointers[1][1], [{ latex: 'x+' }, { latex: 'y=x' }]);
  await press('.lmr-tooltipped-error');
  const message = page.locator('.lmr-tooltip-message');
  const { x, y, height } = (await message.boundingBox())!;
  // The point is inside the message, 10 pixels above its lower end, where it lies over the second
  // row. This one tap has to do both: close the message and select the row under it.
  await page.touchscreen.tap(x + 60, y + height - 10);
  await expect.poll(() => message.count()).toBe(0);
  expect(await page.locator('[expr-id="2"].lmr-selected').count()).toBe(1);
});

test.for(['.lmr-thumb', '.lmr-slider-interior .lmr-track'])(
  'a finger on %s scrolls up and down, and sets the slider sideways',
  async (part) => {
    const phone = { ...pointers[1][1], viewport: { width: 390, height: 844 } };
    const letters = [...'abcdfghk'];
    const { page } = await open(
      phone,
      letters.map((letter) => ({ latex: `${letter}=1` })),
    );
    const grip = page.locator(`[expr-id="2"] ${part}`);
    const start = async () => {
      const { x, y, width, height } = (await grip.boundingBox())!;
      return [x + width / 2, y + height / 2] as const;
    };
    const read = async () => ((await readItems(page))[1] as { latex: string }).latex;
    const [x, y] = await start();
    await swipe(page, [x, y], [x + 5, y - 90]);
    await expect.poll(async () => (await start())[1]).toBeLessThan(y - 50);
    expect(await read()).toBe('b=1');
    const [nextX, nextY] = await start();
    await swipe(page, [nextX, nextY], [nextX + 60, nextY + 5]);
    await expect.poll(read).not.toBe('b=1');
  },
);

test('a number typed over the one that a limit allowed counts, and undo shows that again', async () => {
  // The limit of 5 is hard, so a=7 is taken as 5, and a+100 gives 105.
  const slider = { hardMax: true, max: '5' };
  const { page, press } = await open({}, [{ latex: 'a=7', slider }, { latex: 'a+100' }]);
  const read = async () => {
    const texts = await page.locator('.lmr-expression-math-field, .lmr-evaluation').allInnerTexts();
    return texts.join().replaceAll(/\s/g, '');
  };
  await expect.poll(read).toContain('a=5,a+100,=105');
  await press('.lmr-expression-math-field');
  // Shift+ArrowLeft selects the last digit, the 5 that is shown, and the 7 replaces it. The latex
  // is then the same as at the start, but now the 7 counts and the sum is 107.
  for (const key of ['End', 'Shift+ArrowLeft', '7']) await page.keyboard.press(key);
  await expect.poll(read).toContain('a=7,a+100,=107');
  await page.keyboard.press('Control+z');
  await expect.poll(read).toContain('a=5,a+100,=105');
  // Redo brings the 7 back and the 8 is a further edit, so two undos must lead back to the 5,
  // although the row was loaded with a 7.
  for (const key of ['Control+y', '8', 'Control+z', 'Control+z']) await page.keyboard.press(key);
  await expect.poll(read).toContain('a=5,a+100,=105');
});

test('residuals plotted by mouse leave the user in the formula', async () => {
  const columns = ['x', 'y'].map((id) => ({ id, latex: `${id}_1`, values: ['1', '2', '4'] }));
  const { page, press } = await open({}, [{ latex: 'y_1\\sim ax_1' }, { type: 'table', columns }]);
  await press('.lmr-expression-math-field');
  await press('.lmr-action-plot-residual.lmr-visible');
  await page.keyboard.type('+7');
  expect(await readItems(page)).toMatchObject([{ latex: 'y_{1}\\sim ax_{1}+7' }, {}]);
});

test('a table offers to zoom to its points while it has any, and there is a graph paper', async () => {
  // The single point is (8, 8). Emptying its x takes away the only point, and with it the offer,
  // until undo fills the cell again.
  const columns = ['x', 'y'].map((id) => ({ id, latex: `${id}_1`, values: ['8'] }));
  const { page } = await open({}, [{ type: 'table', columns }]);
  const offer = page.getByRole('button', { name: 'Zoom Fit' });
  await offer.waitFor();
  await page.locator('td').first().click();
  await page.keyboard.press('Delete');
  await expect.poll(() => offer.count()).toBe(0);
  await page.keyboard.press('Control+z');
  await offer.waitFor();
  await page.evaluate(() => globalThis.Calc!.updateSettings({ graphpaper: false }));
  expect(await offer.count()).toBe(0);
});

test('a row stays with the finger that drags it while another one taps elsewhere', async () => {
  const page = await openPage('/calculator', { hasTouch: true });
  await setItems(page, [{ latex: 'y=1' }, { latex: 'y=2' }, { latex: 'y=3' }]);
  const { x, y } = (await page.locator('[expr-id="1"] .lmr-tab').boundingBox())!;
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: object[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  const one = (dy: number) => ({ id: 1, x: x + 10, y: y + 10 + dy });
  const other = { id: 2, x: 700, y: 300 };
  await touch('touchStart', one(0));
  await touch('touchMove', one(20));
  // The ids tell the fingers apart: finger 1 is sent again at the place it already had, while
  // finger 2 touches down far from the list's first row.
  await touch('touchStart', one(20), other);
  await touch('touchEnd', other);
  // Finger 1 goes on to 160 pixels below its start, past the two other rows, so row 1 ends up
  // last: 2, 3, 1.
  for (const dy of [60, 110, 160]) await touch('touchMove', one(dy));
  await touch('touchEnd');
  expect((await readItems(page)).map(({ id }) => id)).toEqual(['2', '3', '1']);
});

test('a label keeps what is typed when the keyboard of a phone comes, far from the selected row', async () => {
  const phone = { ...pointers[1][1], viewport: { width: 360, height: 740 } };
  const lines = Array.from({ length: 8 }, () => ({ latex: 'y=x' }));
  const { page, press } = await open(phone, [{ type: 'text' }, ...lines, { latex: '(3,4)' }]);
  /** Until the list stands still, it scrolls back to the row that it has to show. */
  const settle = (height: number) =>
    page.waitForFunction((most) => {
      const { itemToShow, layoutMeasurements } = globalThis.Calc!.controller;
      return !itemToShow && layoutMeasurements.height < most;
    }, height);
  await press('[expr-id="1"] textarea');
  await settle(740);
  await page.locator('[expr-id="10"]').scrollIntoViewIfNeeded();
  await press('[expr-id="10"] [role="checkbox"]');
  // A shorter window plays the part of the phone's keyboard, which takes up the lower end of the
  // screen.
  await page.setViewportSize({ width: 360, height: 400 });
  await settle(400);
  await page.keyboard.type('P');
  await page.locator('.lmr-exppanel').evaluate((panel) => panel.scrollTo(0, 0));
  // The rows that are in view now are built in the next frames.
  await page.locator('[expr-id="2"] .lmr-expression-math-field').waitFor();
  await page.keyboard.type('Q');
  // The P was typed after the window had shrunk, the Q with the list scrolled to its other end. A
  // focus lost at either step would leave a letter out.
  expect((await readItems(page)).at(-1)).toMatchObject({ label: 'PQ' });
});
