/** A calculator keeps the focus and the keys while the user is in it, and only then. */
import { expect, test } from 'vitest';
import type { GraphingCalculator } from '#api/graphing';
import { openPage, readItems, setItems } from './browser';

/**
 * Functions handed to page.evaluate run in the browser, where the script of the host page sets
 * pair. This declaration gives them the type and nothing more: the test process has no such
 * variable, so reading pair outside of such a function would throw.
 */
declare global {
  var pair: GraphingCalculator[];
}

/**
 * The order of the elements is the order of Tab: first calculator, button, link, second
 * calculator. The button takes itself out of the page when pressed. The frame starts at 600px, to
 * the right of the calculators, which are 500px wide, so that neither covers the other under the
 * mouse.
 */
const host = `
<div id="first" style="width: 500px; height: 250px"></div>
<button id="next" onclick="this.remove()">next</button> <a href="#end">end</a>
<div id="second" style="width: 500px; height: 250px"></div>
<iframe style="position: absolute; top: 0; left: 600px" srcdoc="<input>"></iframe>
<script src="/api/calculator.js"></script>
<script>
  var pair = ['first', 'second'].map(function (id) {
    var calculator = Lumaro.GraphingCalculator(document.getElementById(id));
    calculator.setExpressions([{ id: '1', latex: 'y=x' }, { id: '2', latex: 'y=2x' }]);
    return calculator;
  });
</script>`;

test('a field in a frame of the host takes the focus from a calculator', async () => {
  const page = await openPage('/host', { host });
  const field = page.frameLocator('iframe').locator('input');
  // Once from a formula and once from the graph paper. Each round types one "a", so the field ends
  // with "aa" when neither calculator place has kept its key.
  for (const place of ['#first [expr-id="1"] .lmr-mf', '#first .lmr-grapher']) {
    await page.click(place);
    await field.click();
    await page.keyboard.type('a');
    // Seen from the host document, the active element is the frame itself while the focus is on
    // the field inside it.
    expect(await page.evaluate(() => document.activeElement?.localName), place).toBe('iframe');
  }
  expect(await field.inputValue()).toBe('aa');
});

test('where a control of the host goes with the focus, keys leave both calculators alone', async () => {
  const page = await openPage('/host', { host });
  // Both calculators have had the focus before the host takes it, so one that still held on to the
  // keys would show in the counts below.
  for (const id of ['first', 'second']) {
    await page.locator(`#${id} [expr-id="1"] textarea`).focus();
  }
  await page.locator('#next').focus();
  // Enter clicks the button, which removes itself, and no element takes over the focus. Backspace
  // now has no field to go to and must not reach a row of either calculator.
  await page.keyboard.press('Enter');
  await page.keyboard.press('Backspace');
  // The browser goes on from the place where the removed button stood, so the link after it is
  // next.
  await page.keyboard.press('Tab');
  expect(await page.evaluate(() => document.activeElement?.textContent)).toBe('end');
  // This runs in the browser, as pair exists there alone. The host has set two rows in each
  // calculator, hence [2, 2].
  const counts = () => pair.map((calculator) => calculator.getExpressions().length);
  expect(await page.evaluate(counts)).toEqual([2, 2]);
});

test('the audio trace takes the focus to the paper, plays a curve and gives the focus back', async () => {
  const page = await openPage('/host', { host });
  const row = page.locator('#first [expr-id="2"] textarea');
  await row.focus();
  // The key is pressed once and not repeated, so the calculator has to be ready for the trace
  // before that.
  await page.waitForFunction(() => pair[0].controller.canAudioTrace());
  await page.keyboard.press('Alt+t');
  // A locator is looked up anew at each use, so this one follows the focus instead of staying with
  // the element that had it first.
  const focused = page.locator('#first :focus');
  await expect.poll(() => focused.getAttribute('aria-label')).toContain('Graph paper');
  // The label tells the state of the sound: "Stop Graph" while the curve plays, "Hear Graph" again
  // once it has ended by itself.
  await page.keyboard.press('h');
  await page.getByText('Stop Graph').waitFor();
  // Also without a sound device, on which the audio clock may stand still.
  await page.getByText('Hear Graph').waitFor({ timeout: 10_000 });
  await page.keyboard.press('Escape');
  // Compares with the very textarea that had the focus before the trace, not just with some field
  // of the same row.
  await expect.poll(() => row.evaluate((it) => it === document.activeElement)).toBe(true);
});

test('a graph opened by key from the drawer leaves the focus on the button of the drawer', async () => {
  const page = await openPage();
  await page.keyboard.press('Control+o');
  await page.locator('.graph-link').first().press('Enter');
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
  // Polled, since the focus may arrive some time after the key.
  await expect.poll(focused).toMatch(/^Open Graph/);
  expect(await page.evaluate(() => Calc!.getExpressions().length)).toBeGreaterThan(1);
});

test.for([false, true])(
  'Tab leads through all kinds of rows and out (the list is edited: %s)',
  async (isEditListMode) => {
    const page = await openPage('/host', { host });
    await page.evaluate(async (isEdited) => {
      const endless = { loopMode: 'PLAY_INDEFINITELY' };
      // The lower limit 9 lies above the upper limit 1, so this slider has limits that contradict
      // each other.
      const wrong = { hardMin: true, min: '9', hardMax: true, max: '1' };
      const list = [
        { type: 'expression', id: '1', latex: 'a=1', slider: endless },
        { type: 'expression', id: '2', latex: 'b=1', slider: wrong },
        { type: 'expression', id: '3', latex: 'r=\\theta' },
        { type: 'table', id: '4', columns: [{ id: '5', latex: 'x', values: ['1'] }] },
        { type: 'folder', id: '6', title: '' },
        { type: 'text', id: '7', text: '', folderId: '6' },
      ];
      const [{ controller }] = pair;
      // The cast lets a partial state pass the type check.
      pair[0].setState({ version: 9, graph: {}, expressions: { list } } as never);
      // Turns the callback into a promise, so that the mode is set and Tab is pressed after the
      // evaluator has caught up with the new list.
      await new Promise<void>((done) => controller.evaluator!.notifyWhenSynced(done));
      controller.dispatch({ type: 'set-edit-list-mode', isEditListMode: isEdited });
    }, isEditListMode);
    const isOut = () => page.evaluate(() => document.activeElement?.id === 'next');
    let presses = 0;
    // The place is checked before each press, so the loop stops as soon as the button after the
    // first calculator has the focus. If the focus were caught in a row, the loop would give up
    // after 90 presses and the check below would fail.
    while (presses++ < 90 && !(await isOut())) await page.keyboard.press('Tab');
    expect(await isOut()).toBe(true);
  },
);

test('Tab leads on from where the mouse has pressed, also when that row has gone', async () => {
  const page = await openPage();
  const row = page.locator('[expr-id="1"]');
  // The first button leaves its row in place, the second deletes it. The list is therefore set
  // again in each round.
  for (const button of ['.lmr-circular-icon-container', '.lmr-top-level-delete']) {
    await setItems(page, [{ latex: 'y=x' }, { latex: 'y=2x' }]);
    await row.hover();
    await row.locator(button).click();
    // Tab has to come after the row has left the page, else the second round would not cover a row
    // that is gone.
    if (button.includes('delete')) await row.waitFor({ state: 'detached' });
    await page.keyboard.press('Tab');
    // count() does not wait, so the focus must be in the second row as soon as Tab has been
    // handled.
    expect(await page.locator('[expr-id="2"] textarea:focus').count(), button).toBe(1);
  }
});

test('Tab leads on from a control that a key has taken the focus from', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x' }, { latex: 'y=2x' }]);
  await page.locator('[expr-id="1"] textarea').focus();
  for (const key of ['Control+Alt+f', 'Tab', 'Control+z', 'Tab']) await page.keyboard.press(key);
  expect(await page.locator('[expr-id="2"] textarea:focus').count()).toBe(1);
  // The first setting ends the editing of the list.
  for (const key of ['Control+Alt+d', 'Control+Alt+g', 'Enter', 'Tab']) {
    // Tab comes last and must stay within the popover, although Enter has just changed the list
    // behind it.
    await page.keyboard.press(key);
  }
  expect(await page.locator('.lmr-settings-popover :focus').count()).toBe(1);
});

test('Enter on "Undo" in a notice leads back to the list', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x' }]);
  await page.click('.lmr-action-toggle-edit');
  await page.click('.lmr-action-clearall');
  // press() puts the focus on the link before it sends the key, so the focus sits in the notice
  // when Undo is carried out.
  await page.locator('.lmr-toast .lmr-undo').press('Enter');
  await page.locator('[expr-id="1"] textarea:focus').waitFor();
  expect(await readItems(page)).toMatchObject([{ latex: 'y=x' }]);
});

test('Escape closes the popover of the calculator that it is pressed in', async () => {
  const page = await openPage('/host', { host });
  const popover = (id: string) => page.locator(`#${id} .lmr-settings-popover`);
  for (const id of ['first', 'second']) {
    // Opening both popovers through the controllers needs no click, so the mouse plays no part in
    // where the focus is.
    await page.evaluate(
      (index) => pair[index].controller.dispatch({ type: 'toggle-graph-settings' }),
      id === 'first' ? 0 : 1,
    );
    await popover(id).waitFor();
  }
  await page.locator('#first .lmr-action-settings').press('Escape');
  await popover('first').waitFor({ state: 'detached' });
  // Read after the first popover has gone, so a second one that closed along with it would be
  // missed here.
  expect(await popover('second').count()).toBe(1);
  // The mouse leaves the focus beside the button.
  await page.click('#first .lmr-action-settings');
  await popover('first').waitFor();
  await page.keyboard.press('Escape');
  await popover('first').waitFor({ state: 'detached' });
});

// Each row holds a name for the title, the key that opens something, and the selector of what it
// opens. For the note the selector includes :focus, so it counts as detached once the focus has
// left the note, even if the note stays.
test.for([
  ['the settings', 'Control+Alt+g', '.lmr-settings-popover'],
  ['the search', 'Control+f', '.lmr-expression-search-bar'],
  ['a note', '"', '.lmr-smart-textarea:focus'],
])('Escape leads out of %s and leaves the dialog of the host open', async ([, key, box]) => {
  // A browser closes a modal dialog on Escape by itself, so the calculator has to keep the key
  // from it when it uses the key for its own box.
  const dialog = `<dialog><div id="inside" style="width: 500px; height: 400px"></div></dialog>
    <script src="/api/calculator.js"></script>
    <script>
      document.querySelector('dialog').showModal();
      Lumaro.GraphingCalculator(document.getElementById('inside'));
    </script>`;
  const page = await openPage('/host', { host: dialog });
  await page.locator('.lmr-expressionitem textarea').first().focus();
  await page.keyboard.press(key);
  await page.locator(box).waitFor();
  await page.keyboard.press('Escape');
  await page.locator(box).waitFor({ state: 'detached' });
  expect(await page.locator('dialog[open]').count()).toBe(1);
});

test('the key that closes the settings leads back to their button, Escape in a dialog to the settings', async () => {
  const page = await openPage();
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
  await page.click('.lmr-action-settings');
  await page.click('[data-lmr-limit="xmax"]');
  // The label of the limit field, kept to check that closing the dialog returns to this field and
  // not just to the popover.
  const field = await focused();
  await page.keyboard.press('Control+/');
  await page.getByRole('dialog').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(focused).toBe(field);
  // The settings are still open here, so the key closes them.
  await page.keyboard.press('Control+Alt+g');
  await expect.poll(focused).toBe('Graph Settings');
  await page.locator('.lmr-expressionitem textarea').first().focus();
  // The same key twice, starting from a row: the first press opens the settings with the focus on
  // "Projector Mode", the second closes them and goes to the button, not back to the row.
  for (const name of ['Projector Mode', 'Graph Settings']) {
    await page.keyboard.press('Control+Alt+g');
    await expect.poll(focused).toBe(name);
  }
});

test('at a zoom of 400% no field that has the focus lies under the button of the keypad', async () => {
  // A window of 1280 × 1024 at 400% leaves 320 × 256 CSS pixels.
  const page = await openPage('/calculator', { viewport: { width: 320, height: 256 } });
  const columns = [{ id: 'x', latex: 'x_1', values: ['1', '2'] }];
  await setItems(page, [
    { latex: 'a=1' },
    { latex: '(1,2)', showLabel: true },
    { type: 'table', columns },
    { type: 'text', text: 'note' },
  ]);
  await page.locator('[expr-id="1"] textarea').focus();
  const covered: (string | null)[] = [];
  for (let presses = 0; presses < 25; presses++) {
    covered.push(
      await page.evaluate(() => {
        const focused = document.activeElement!;
        // The focus of a formula is on a textarea inside it, so the box of the whole formula is
        // measured. Other controls are measured themselves.
        const field = (focused.closest('.lmr-mf') ?? focused).getBoundingClientRect();
        const button = document.querySelector('.lmr-show-keypad')!.getBoundingClientRect();
        // Two edges are enough if the button is taken to reach the lower right corner. With its
        // left at 270 and top at 200, a field ending at 300 and 210 is under it, one ending at 300
        // and 190 is not.
        const isUnder = field.right > button.left && field.bottom > button.top;
        return isUnder && focused.closest('.lmr-exppanel')
          ? focused.getAttribute('aria-label')
          : null;
      }),
    );
    await page.keyboard.press('Tab');
  }
  expect(covered.filter((name) => name !== null)).toEqual([]);
});

test('after a search, "clear" shows the found row, and Escape there closes the search', async () => {
  const page = await openPage();
  // Forty rows and the sine make 41, so the row sought has the id 41 and stands at the very end of
  // the list.
  const latexes = Array.from({ length: 40 }, (_, index) => `y=${index}`);
  await setItems(
    page,
    [...latexes, 'y=\\sin x'].map((latex) => ({ latex })),
  );
  await page.click('[expr-id="1"] .lmr-main');
  await page.keyboard.press('Control+f');
  await page.keyboard.type('sin');
  const found = page.locator('[expr-id="41"]');
  await found.locator('.lmr-main').click();
  await page.click('.lmr-search-clear');
  // Row 40 does not match "sin", so its return shows that the search no longer filters the list.
  await page.locator('[expr-id="40"]').waitFor();
  // Polled, as the list may still be scrolling to the found row.
  await expect.poll(async () => (await found.boundingBox())!.y).toBeLessThan(600);
  await page.locator('.lmr-search-clear').press('Escape');
  await page.locator('.lmr-expression-search-bar').waitFor({ state: 'detached' });
  expect(await found.getAttribute('class')).toContain('lmr-selected');
});
