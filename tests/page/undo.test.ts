/** Undo and redo on the built site, with the real engine answering in between. */
import { isDeepStrictEqual } from 'node:util';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, readItems, setItems } from './browser';

/**
 * Gives three flags in a fixed order that the tests compare as one array: undo possible, redo
 * possible, changes unsaved. So [false, false, false] is a graph with nothing to take back, bring
 * back or save.
 */
const history = (page: Page) =>
  page.evaluate(() => {
    const { controller } = globalThis.Calc!;
    return [controller.canUndo(), controller.canRedo(), controller.hasUnsavedChanges()];
  });

/** The graph once the engine has answered everything so far. */
async function settledItems(page: Page) {
  // The evaluator calls resolve inside the page, and evaluate waits for that promise. Read any
  // sooner, the items could lack what the engine still changes in answer to the last key.
  await page.evaluate(
    () =>
      new Promise<void>((resolve) => globalThis.Calc!._calc.evaluator.notifyWhenSynced(resolve)),
  );
  return readItems(page);
}

/**
 * The second column is empty and has no name yet. The first case below types into its header.
 */
const table = {
  type: 'table',
  columns: [
    { id: '10', latex: 'x_1', values: ['1', '2'] },
    { id: '11', latex: '', values: [] },
  ],
};

// The keys are single presses, as the graph is compared after each: '[1...6' spreads into [, 1, .,
// ., . and 6. The results are searched in JSON, where a backslash is doubled. In the second case
// the cursor steps back inside the bracket and two Backspaces take away 3 and the multiplication
// sign, which leaves 2 before \right).
test.for<[what: string, item: object, field: string, keys: string[], result: string]>([
  [
    'a column that grows the table',
    table,
    '.lmr-table-header >> nth=1',
    [...'[1...6'],
    '"values":["1","2"]',
  ],
  [
    'a point that can be dragged, whose label then takes no clicks',
    { latex: 'P=(\\sin2,2\\cdot3)', showLabel: true, interactiveLabel: true },
    '.lmr-expression-math-field',
    ['Control+End', 'ArrowLeft', 'Backspace', 'Backspace'],
    '2\\\\right)","showLabel":true',
  ],
])('undo and redo go step by step through %s', async ([, item, field, keys, result]) => {
  const page = await openPage();
  await setItems(page, [item]);
  const steps = [await settledItems(page)];
  // Filling the graph through setItems must not count as a step, or the undos below would have one
  // too many.
  expect(await history(page)).toEqual([false, false, false]);
  await page.locator(field).click();
  for (const key of keys) {
    await page.keyboard.press(key);
    const items = await settledItems(page);
    // A key that changes nothing adds no step, so neighbours in the list differ and one undo has
    // to lead from each to the one before.
    if (!isDeepStrictEqual(items, steps.at(-1))) steps.push(items);
  }
  // Had the keys gone nowhere, steps would hold one state and both loops below would pass without
  // a single round.
  expect(JSON.stringify(steps.at(-1))).toContain(result);
  // The last state is on the screen already, so undo is compared from the one before it. With
  // states s0, s1 and s2, the undos must give s1 and s0, and the redos s1 and s2.
  for (const step of steps.slice(0, -1).reverse()) {
    await page.keyboard.press('Control+z');
    expect(await settledItems(page)).toEqual(step);
  }
  for (const step of steps.slice(1)) {
    await page.keyboard.press('Control+Shift+z');
    expect(await settledItems(page)).toEqual(step);
  }
});

const running = { id: 'a', latex: 'a=1' };
/**
 * Each run of this rule raises a by one, so a playing simulation changes the same row that a
 * playing slider does.
 */
const rules = [{ id: '1', assignment: 'a', expression: 'a+1' }];
/**
 * Takes the id first and gives back the deed, so that the cases below can name the row they
 * delete.
 */
const remove = (id: string) => async (page: Page) => {
  await page.hover(`[expr-id="${id}"]`);
  await page.click(`[expr-id="${id}"] .lmr-top-level-delete`);
};
const removeByHost = (page: Page) =>
  page.evaluate(() => globalThis.Calc!.removeExpression({ id: 'a' }));
const clear = (page: Page) =>
  page.evaluate(() => globalThis.Calc!.controller.dispatch({ type: 'clear-graph' }));

// What is deleted is the slider itself, the folder around it, the simulation that drives it, or
// the whole graph. In each case row a must come back with a value from the play.
test.for<[what: string, items: object[], deed: (page: Page) => Promise<void>]>([
  ['a slider', [running], remove('a')],
  ['a slider by a button of the host', [running], removeByHost],
  [
    'a folder',
    [
      { id: 'f', type: 'folder' },
      { ...running, folderId: 'f' },
    ],
    remove('f'),
  ],
  [
    'a simulation',
    [{ id: 's', type: 'simulation', clickableInfo: { rules } }, running],
    remove('s'),
  ],
  ['the graph', [running], clear],
])('who deletes %s while it plays gets back what was seen last', async ([, items, deed]) => {
  const page = await openPage('/calculator?clickableObjects');
  await setItems(page, items);
  await settledItems(page);
  const readValue = async () => (await readItems(page)).find(({ id }) => id === 'a');
  const readIds = async () => (await readItems(page)).map(({ id }) => id);
  const ids = await readIds();
  await page.evaluate(() => {
    const { controller } = globalThis.Calc!;
    // Both actions go out in every case, though only one case has an item with the id s.
    controller.dispatch({ type: 'set-slider-isplaying', id: 'a', isPlaying: true });
    controller.dispatch({ type: 'set-simulation-isplaying', id: 's', isPlaying: true });
  });
  // Deleting waits until a has left its first value. Otherwise the last check could not tell the
  // value seen last from the one at the start.
  await expect.poll(readValue).not.toMatchObject(running);
  await deed(page);
  // Undo has to come after the deletion has reached the items, or it would take back something
  // else.
  await expect.poll(readIds).not.toEqual(ids);
  await page.evaluate(() => globalThis.Calc!.undo());
  // The same ids in the same order prove that row a is there again, so the check that follows
  // cannot pass just because the row is missing.
  expect(await readIds()).toEqual(ids);
  expect(await readValue()).not.toMatchObject(running);
});

test('another language leaves the history and the saved graph alone', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x' }, table]);
  await settledItems(page);
  // The language goes away from English and back, and neither change may leave a step or an
  // unsaved change.
  for (const language of ['fr', 'en']) {
    // The function runs in the page, where variables of the test do not exist, so the language
    // goes in as an argument.
    await page.evaluate((code) => globalThis.Calc!.updateSettings({ language: code }), language);
    await settledItems(page);
    expect(await history(page)).toEqual([false, false, false]);
  }
});

test('undoing what follows a pasted table keeps the view of its points', async () => {
  const page = await openPage('/calculator', {
    permissions: ['clipboard-read', 'clipboard-write'],
  });
  const readView = () => page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates);
  const before = await readView();
  // Tabs part the columns and line breaks the rows, so this is a table of two points, (1, 100) and
  // (2, 200).
  await page.evaluate(() => navigator.clipboard.writeText('1\t100\n2\t200'));
  await page.locator('.lmr-expression-math-field').click();
  await page.keyboard.press('Control+v');
  // The message tells that the view has been fitted. The view read next is the one that must
  // outlast the first undo.
  await page.getByText('We zoomed to fit your data.').waitFor();
  const view = await readView();
  await page.keyboard.type('7');
  await page.keyboard.press('Control+z');
  // Only the 7 is taken back: the paste can still be undone, the 7 can be redone, and the table is
  // not saved.
  expect([await readView(), await history(page)]).toEqual([view, [true, true, true]]);
  await page.keyboard.press('Control+z');
  // The second undo takes back the paste, and the zoom that came with it.
  expect(await readView()).toEqual(before);
});

test('undo leads back through all graphs that were replaced, each under its own name', async () => {
  const page = await openPage();
  // Tells graphs apart by their number of rows, their title and the depth of their address.
  // '/calculator' splits into 2 parts and an address with one more name into 3.
  const shown = async () => [
    (await readItems(page)).length,
    await page.title(),
    new URL(page.url()).pathname.split('/').length,
  ];
  // Nothing is clicked before, so a fresh page must have its cursor in a row already.
  await page.keyboard.type('y=mine');
  const mine = await shown();
  await page.keyboard.press('Control+o');
  await page.locator('.graph-link').first().press('Enter');
  await expect.poll(shown).not.toEqual(mine);
  const example = await shown();
  await page.getByText('Opened ').waitFor();
  await page.keyboard.press('Control+o');
  await page.getByText('New Blank Graph').click();
  await page.getByText('New graph created.').waitFor();

  const [undo, redo] = [page.locator('.lmr-action-undo'), page.locator('.lmr-action-redo')];
  await undo.click();
  expect(await shown()).toEqual(example);
  await undo.click();
  // Back at the first graph, undo is still possible because its own typing remains as steps, and
  // redo leads to the graphs that took its place.
  expect([await shown(), await history(page)]).toEqual([mine, [true, true, true]]);
  await redo.click();
  expect(await shown()).toEqual(example);
});

test('undo shows and tells what it changes far away, and typing goes on there', async () => {
  const page = await openPage();
  // The index starts at 0 and the ids at 1, so the row with id 2 holds y=1, the text that is
  // spoken below.
  await setItems(
    page,
    Array.from({ length: 100 }, (_, index) => ({ latex: `y=${index}` })),
  );
  await page.locator('[expr-id="2"] .lmr-expression-math-field').click();
  await page.keyboard.press('Home');
  await page.keyboard.type('(');
  await page.evaluate(() =>
    globalThis.Calc!.controller.dispatch({ type: 'move-focus-to-item', id: '90', where: 'end' }),
  );
  const row = page.locator('[expr-id="2"] .lmr-expression-math-field');
  // A row far from the cursor leaves the document. Waiting for this makes sure that undo has to
  // bring the row back into view, not just change it.
  await row.waitFor({ state: 'detached' });
  await page.keyboard.press('Control+z');
  await row.waitFor();
  expect(await page.locator('.lmr-aria-alert').textContent()).toBe(
    'Undo. Expression 2. y equals 1',
  );
  // The 5 is typed without a click. It must land before the y, where the bracket was, and not in
  // row 90.
  await page.keyboard.type('5');
  expect((await readItems(page))[1]).toMatchObject({ latex: '5y=1' });
});

// A 5 typed at the end shows where the cursor is. In the middle case, 2x+1 gets a bracket behind
// the 2, End moves away, undo removes the bracket and returns, and the 5 makes 25x+1. In the case
// of the selection, undo brings back x still selected, so the 5 replaces it: 2+5. After 'table',
// undo takes back the last letter, and a digit behind letters becomes an index.
test.for<[what: string, keys: string[], result: string]>([
  ['a row that became a table', [...'table', 'Control+z', '5'], 'tabl_{5}'],
  ['a row that Backspace removed', ['Backspace', 'Control+z', '5'], '5'],
  ['the row above a new one', ['7', 'Enter', 'Control+z', '5'], '75'],
  ['the middle', [...'2x+1', 'Home', 'ArrowRight', '(', 'End', 'Control+z', '5'], '25x+1'],
  [
    'a bracket that redo brings back',
    [...'2x+1', 'Home', 'ArrowRight', '(', 'Control+z', 'End', 'Control+y', '5'],
    '2\\left(5x+1\\right)',
  ],
  ['a selection', [...'2+x', 'Shift+ArrowLeft', '7', 'End', 'Control+z', '5'], '2+5'],
  ['a new row', ['Enter', '7', 'Control+z', 'Control+z', 'Control+y', 'Control+y', '5'], ',75'],
])('the cursor is back in %s', async ([, keys, result]) => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x' }, { latex: '' }]);
  await page.locator('[expr-id="2"] .lmr-expression-math-field').click();
  for (const key of keys) await page.keyboard.press(key);
  const lines = (await readItems(page)).map((item) => ('latex' in item && item.latex) || '');
  // The lines are joined by commas, so a result that starts with one, such as ',75', means that
  // the second row stayed empty and the third holds 75.
  expect(lines.join()).toBe(`y=x,${result}`);
});

test('a crash report holds the steps without the inside of their formulas', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: '1+2+3+4+5+6+7+8+9' }]);
  const readSize = () =>
    page.evaluate(
      () => globalThis.Calc!.controller.stateStack.serializeForCrashReport().currentState.length,
    );
  const size = await readSize();
  await page.locator('.lmr-expression-math-field').click();
  await page.keyboard.type('0');
  // One typed digit may lengthen the report by less than 500. A step that carried the whole inner
  // tree of the formula would need more room.
  expect(await readSize()).toBeLessThan(size + 500);
});

test('the cursor is back in a cell, behind what it holds again', async () => {
  const page = await openPage();
  await setItems(page, [table]);
  await page.locator('td').first().click();
  const readValues = async () => JSON.stringify((await readItems(page))[0]);
  // The first cell grows from 1 to 17, Enter is a step of its own, and undo takes back just that.
  // The 8 then makes 178.
  for (const key of ['End', '7', 'Enter', 'Control+z', '8']) await page.keyboard.press(key);
  expect(await readValues()).toContain('"values":["178","2"]');
  // Moving down is no step, so this undo takes back the 8 in the cell above. The cursor must
  // follow it there for the 9 to make 179.
  for (const key of ['ArrowDown', 'Control+z', '9']) await page.keyboard.press(key);
  expect(await readValues()).toContain('"values":["179","2"]');
});

test('the cursor is back in a line of the scientific calculator', async () => {
  const page = await openPage('/host', {
    host: `<div id="place" style="height: 400px"></div><script src="/api/calculator.js"></script>
      <script>Lumaro.ScientificCalculator(document.getElementById('place'))</script>`,
  });
  const line = page.locator('.lmr-basic-math-field');
  await line.click();
  // Delete at the start turns 12 into 2. Undo restores 12 with the cursor before the 1, so the 5
  // gives 512; a cursor at the end would give 125.
  for (const key of ['1', '2', 'Home', 'Delete', 'Control+z', '5']) await page.keyboard.press(key);
  expect(await line.locator('.lmr-mf-block').textContent()).toBe('512');
});

test('undo and redo of a drag tell which row has moved, up and down', async () => {
  const page = await openPage();
  await setItems(
    page,
    ['y=1', 'y=2', 'y=3', 'y=4'].map((latex) => ({ latex })),
  );
  const place = async (id: string) => (await page.locator(`[expr-id="${id}"]`).boundingBox())!;
  const { x, y } = await place('1');
  await page.mouse.move(x + 10, y + 10);
  await page.mouse.down();
  // The pointer passes through ten places on its way, as a hand would, and ends below the top of
  // the third row.
  await page.mouse.move(x + 10, (await place('3')).y + 30, { steps: 10 });
  await page.mouse.up();
  const readOrder = async () => (await readItems(page)).map(({ id }) => id).join('');
  await expect.poll(readOrder).toBe('2314');
  const spoken = page.locator('.lmr-aria-alert');
  // The row is named by its place after the step: y=1 is first again after undo and third after
  // redo, as in the order 2314.
  for (const [key, text] of [
    ['z', 'Undo. Expression 1. y equals 1'],
    ['y', 'Redo. Expression 3. y equals 1'],
  ]) {
    await page.keyboard.press(`Control+${key}`);
    await expect.poll(() => spoken.textContent()).toBe(text);
  }
});

test('in a note, the cursor stays with what undo and redo change', async () => {
  const page = await openPage();
  await setItems(page, [{ type: 'text', text: 'a long note' }]);
  const note = page.locator('textarea');
  await note.click();
  // The cursor stands behind the a. Typing bc gives 'abc long note', undo takes back just the c,
  // and the d must follow the b.
  await note.evaluate((it: HTMLTextAreaElement) => it.setSelectionRange(1, 1));
  await page.keyboard.type('bc');
  await page.keyboard.press('Control+z');
  await page.keyboard.type('d');
  expect(await note.inputValue()).toBe('abd long note');
});

const fields = (page: Page, id: string) =>
  page.locator(`[expr-id="${id}"] .lmr-expression-math-field`);

// The k shows which row has the cursor. In the first two cases undo changes row 1, whose changed
// part is out of sight, so the k belongs in row 2, clicked last. In the third, the empty row
// returns in place of the note and takes the k itself.
test.for<[what: string, act: (page: Page) => Promise<void>, result: string]>([
  [
    'a style whose menu is closed',
    async (page) => {
      await page.locator('[model-id="1"]').hover();
      // The button stays down until the menu has appeared, since a short click might do something
      // else.
      await page.mouse.down();
      await page.locator('[data-lmr-label="line-width"]').waitFor();
      await page.mouse.up();
      await page.click('[data-lmr-label="line-width"]');
      await page.keyboard.press('4');
      await page.mouse.click(800, 500);
      await fields(page, '2').click();
    },
    'y=x,y=2k,',
  ],
  [
    'a row that the search hides',
    async (page) => {
      await fields(page, '1').click();
      for (const key of ['End', '+', 'Control+f', '2']) await page.keyboard.press(key);
      await fields(page, '2').click();
    },
    'y=x,y=2k,',
  ],
  [
    'a note that took the place of an empty row',
    async (page) => {
      await fields(page, '3').click();
      await page.click('.lmr-action-add-expression');
      await page.click('.lmr-action-newtext');
    },
    'y=x,y=2,k',
  ],
])('undoing %s, the next key goes where the user looks', async ([, act, result]) => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x' }, { latex: 'y=2' }, { latex: '' }]);
  await act(page);
  await page.keyboard.press('Control+z');
  await page.keyboard.press('k');
  const items = await readItems(page);
  expect(items.map((item) => ('latex' in item && item.latex) || '').join()).toBe(result);
});

test('an edit right after a zoom is undone before it', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x' }]);
  await fields(page, '1').click();
  const read = async () => {
    const { left } = await page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates);
    // The left edge shows a zoom and the items show an edit, so one comparison covers both.
    return [left, JSON.stringify(await readItems(page))];
  };
  const states = [await read()];
  await page.mouse.move(700, 500);
  await page.mouse.wheel(0, -200);
  await expect.poll(read).not.toEqual(states[0]);
  states.push(await read());
  await page.keyboard.press('5');
  states.push(await read());
  // Object.entries gives the places as strings, hence Number. The first two rounds undo, to states
  // 1 and 0, and the last two redo, to states 1 and 2.
  for (const [key, index] of Object.entries([1, 0, 1, 2])) {
    await page.keyboard.press(Number(key) < 2 ? 'Control+z' : 'Control+y');
    expect(await read()).toEqual(states[index]);
  }
});

test('undo leads past no view that a zoom only passed through', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x' }]);
  await fields(page, '1').click();
  // Hundredths as whole numbers keep tiny errors of floating point out of the comparison: -5 reads
  // as -500.
  const readLeft = () =>
    page.evaluate(() => Math.round(100 * globalThis.Calc!.graphpaperBounds.mathCoordinates.left));
  await page.click('.lmr-action-zoomin');
  // Stops waiting as soon as the left edge has moved at all, so that the typing can begin while
  // the zoom is still under way.
  await page.waitForFunction(() => globalThis.Calc!.graphpaperBounds.mathCoordinates.left > -10);
  await page.keyboard.type('57');
  await expect.poll(readLeft).toBe(-500);
  const views: number[] = [];
  while (await page.evaluate(() => globalThis.Calc!.controller.canUndo())) {
    await page.keyboard.press('Control+z');
    views.push(await readLeft());
  }
  // The first two undos take back 7 and 5 and keep the final view, and the third takes back the
  // zoom. A stop at a view in between would show up as another number.
  expect(views).toEqual([-500, -500, -1000]);
});
