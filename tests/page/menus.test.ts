/** Menus, popovers and the graph settings of the built site, with real pointer, fingers and keys. */
import type { BrowserContextOptions, Page } from 'playwright';
import { expect, test } from 'vitest';
import { getFinger, openPage, readItems, setItems } from './browser';

/**
 * Raw pointer positions further down, such as (800, 500) and (600, 600), have to lie inside this
 * window and beside the menus that are open.
 */
const size = { width: 1000, height: 700 };
/**
 * Without `hasTouch`, Playwright refuses to tap.
 */
const onPhone = (width: number, height: number): BrowserContextOptions => ({
  viewport: { width, height },
  hasTouch: true,
  isMobile: true,
});

/**
 * Given options replace the default as a whole, so a caller with its own options brings its own
 * viewport. The wait for a `model-id` makes sure that the rows are drawn before a test aims at one
 * of them.
 */
async function open(list: object[], options: BrowserContextOptions = { viewport: size }) {
  const page = await openPage('/calculator', options);
  await setItems(page, list);
  await page.locator('[model-id]').first().waitFor();
  return page;
}

/**
 * Hovering puts the pointer on the middle of the icon. The button stays down until the menu is
 * there, so the hold needs no fixed time; letting go sooner would be a plain click.
 */
async function holdIcon(page: Page, id: string) {
  await page.locator(`[model-id="${id}"]`).hover();
  await page.mouse.down();
  await page.locator('.lmr-options-menu').waitFor();
  await page.mouse.up();
}

// What is typed goes to the line width, as the click on its label comes first. `2*` lacks its
// second factor and is marked invalid; with the `4` it is a product, and the mark goes.
test('a long hold on the icon opens the menu, and a curve follows what is typed there', async () => {
  const page = await open([{ latex: 'y=x', color: '#c74440' }]);
  await holdIcon(page, '1');
  await page.click('[data-lmr-label="line-width"]');
  await page.keyboard.type('2*');
  await expect.poll(() => page.locator('.lmr-options-menu .lmr-invalid').count()).toBe(1);
  await page.keyboard.type('4');
  await expect.poll(() => page.locator('.lmr-options-menu .lmr-invalid').count()).toBe(0);
  await page.click('[aria-label="blue"]');
  // The width is kept as the formula that was typed, not as its value 8, and the star is stored as
  // `\cdot`.
  expect((await readItems(page))[0]).toMatchObject({ lineWidth: '2\\cdot4', color: '#2d70b3' });
  await page.mouse.click(800, 500);
  await expect.poll(() => page.locator('.lmr-options-menu').count()).toBe(0);
});

test('the menu of a row stays when the keypad goes and the list moves down', async () => {
  const rows = ['y=x', 'y=2x', 'y=3x', 'y=4x'].map((latex) => ({ latex }));
  const page = await open(rows, onPhone(390, 780));
  await page.locator('.lmr-expression-math-field').last().tap();
  const keypad = () => page.evaluate(() => globalThis.Calc!.controller.isKeypadOpen());
  await expect.poll(keypad).toBe(true);
  // The finger below goes to bare coordinates, so the row is measured after the keypad has opened,
  // not before. The touch lands 10 pixels right of and 20 below the corner of the icon.
  const { x, y } = (await page.locator('[model-id="3"]').boundingBox())!;
  const touch = await getFinger(page);
  await touch('touchStart', [x + 10, y + 20]);
  const menu = page.locator('.lmr-options-menu');
  await menu.waitFor();
  await touch('touchEnd');
  await expect.poll(keypad).toBe(false);
  // The check after this does not poll: it would pass at once even if the menu closed a moment
  // later. The pause gives such a late closing time to show.
  await page.waitForTimeout(200);
  expect(await menu.count()).toBe(1);
});

const point = { latex: '(1,2)', showLabel: true, label: 'P' };

test.for([
  [375, 667],
  [667, 375],
])(
  'on a phone of %i × %i, a tapped field is seen and has the focus although the keypad takes room',
  async ([width, height]) => {
    const page = await open([point, { type: 'text', text: 'a\nb\nc\nd' }], onPhone(width, height));
    // In the window that is wider than high, 667 × 375, the keypad is brought up by its button
    // before the menu opens; the upright one goes straight on.
    if (width > height) {
      await page.tap('.lmr-expressionitem');
      await page.tap('.lmr-show-keypad');
    }
    await page.tap('.lmr-action-toggle-edit');
    await page.tap('[model-id="1"]');
    for (const label of ['point-opacity', 'label-size', 'label-angle']) {
      await page.tap(`[data-lmr-label="${label}"]`);
      // The menu moves the next field under the finger: sooner, this would be a double tap.
      await page.waitForTimeout(400);
      // `:focus-within` finds the labelled element even when the focus is on something inside it.
      const focused = page.locator('[data-lmr-label]:focus-within');
      expect(await focused.getAttribute('data-lmr-label')).toBe(label);
      // Nothing may be scrolled here: the field has to be in view where it stands. Should the
      // focus get lost, the answer is `none at all`, so an empty list cannot come from a missing
      // field.
      expect(await findHidden(page, '.lmr-options-menu', '[data-lmr-label]:focus-within')).toEqual(
        [],
      );
    }
  },
);

/** The controls in a box that nobody can reach, even by scrolling the box if it may move. */
const findHidden = (page: Page, box: string, controls: string, mayScroll = false) =>
  page.evaluate(
    ([boxSelector, controlSelector, isScrolled]) => {
      const element = document.querySelector(boxSelector)!;
      // Controls that are not displayed or have `visibility: hidden` are left out, so they do not
      // count as out of reach.
      const all = [...element.querySelectorAll(controlSelector)].filter((it) =>
        it.checkVisibility({ visibilityProperty: true }),
      );
      // A selector that finds nothing would otherwise give an empty list and look like success.
      if (all.length === 0) return ['none at all'];
      const isHidden = (control: Element) => {
        // Measured anew at each call, because scrolling the box moves the control.
        const getPlace = () => control.getBoundingClientRect();
        // Brings the top of the control to 45 pixels below the top of the box. With the box at
        // 100, the control at 500 and no scrolling yet, 500 − 100 − 45 = 355, and the control ends
        // at 145. Near either end the browser stops sooner, and the control stays further up or
        // down.
        if (isScrolled)
          element.scrollTop += getPlace().top - element.getBoundingClientRect().top - 45;
        const { left, top, width, height } = getPlace();
        // Gives null for a point outside the window, which counts as hidden.
        const hit = document.elementFromPoint(left + width / 2, top + height / 2);
        // The middle of the control may show the control itself, something in it or something
        // around it. What is found must also belong to the box, so a keypad or another layer lying
        // on top makes the control hidden.
        return !hit || !(control.contains(hit) || hit.contains(control)) || !element.contains(hit);
      };
      return all.filter(isHidden).map((it) => it.textContent || it.getAttribute('aria-label'));
    },
    [box, controls, mayScroll] as const,
  );

/**
 * Each entry has the box to examine, then the selectors to tap in this order until it is open. The
 * entry with `[model-id="2"]` relies on the slider `a=2` being the second row of the list in the
 * test below.
 */
const popovers: [box: string, ...taps: string[]][] = [
  ['.lmr-settings-popover .lmr-popover-interior', '.lmr-action-settings'],
  ['.lmr-add-expression-dropdown .lmr-popover-interior', '.lmr-action-add-expression'],
  ['.lmr-share-container .lmr-popover-interior', '.lmr-action-share', '.lmr-embed-link'],
  ['.lmr-help-container .lmr-popover-interior', '.lmr-action-help'],
  ['.lmr-language-container .lmr-popover-interior', '.lmr-action-language'],
  ['.lmr-slider-options-view', '[model-id="2"]'],
  [
    '.lmr-functions-popover .lmr-popover-interior',
    '.lmr-expressionitem',
    '[lmr-command=functions]',
  ],
];

test.for([
  [390, 844],
  [667, 320],
])(
  'in a window of %i × %i every control of every popover can be reached',
  async ([width, height]) => {
    const page = await open([point, { latex: 'a=2' }], onPhone(width, height));
    // All popovers are opened on the same page, one after the other, so each is closed with Escape
    // before the next taps; one left open could cover the next button.
    for (const [box, ...taps] of popovers) {
      for (const selector of taps) {
        // The key for the functions is on the keypad. When the button that shows the keypad is
        // present, the keys are folded away and have to come up first.
        const showKeypad = page.locator('.lmr-show-keypad');
        if (selector.includes('lmr-command') && (await showKeypad.count()) > 0) {
          await showKeypad.tap();
          // The keys slide in.
          await page.waitForTimeout(400);
        }
        await page.tap(selector);
      }
      await page.locator(box).waitFor();
      // Plain inputs and text areas with a tab stop are left out; formula fields are found by
      // `.lmr-mf` instead.
      const controls = 'a, .lmr-mf, .lmr-new-item, [tabindex="0"]:not(input, textarea)';
      expect(await findHidden(page, box, controls, true), box).toEqual([]);
      await page.keyboard.press('Escape');
    }
  },
);

test('for people who want less motion, a change can be measured at once', async () => {
  const page = await openPage('/calculator', { reducedMotion: 'reduce' });
  // Setting and reading happen in one call, with no frame between them. A transition on the margin
  // would still give its starting value here, so 9px shows that none is running.
  const left = await page.locator('.lmr-exppanel').evaluate((list) => {
    list.style.marginLeft = '9px';
    return getComputedStyle(list).marginLeft;
  });
  expect(left).toBe('9px');
});

test('Escape closes a menu of the header and gives the focus back', async () => {
  const page = await open([{ latex: 'y=x' }]);
  for (const name of ['share', 'help', 'language']) {
    const button = page.locator(`.lmr-action-${name}`);
    const menu = page.locator(`.lmr-${name}-container`);
    // The button is focused and pressed by key, so it holds the focus before the menu opens, and
    // the last check can ask for it back.
    await button.focus();
    await page.keyboard.press('Enter');
    await menu.locator('a, input, [tabindex="0"]').first().waitFor();
    await page.keyboard.press('Escape');
    await expect.poll(() => menu.count()).toBe(0);
    expect(await button.evaluate((it) => it === document.activeElement), name).toBe(true);
  }
});

test('a menu of the header stays open while a popover of the calculator is used, no longer', async () => {
  const page = await open([{ latex: 'a=2' }]);
  await page.click('.lmr-slider-menu-opener');
  // Opening the help by its keys means that no press of the pointer falls outside the popover of
  // the slider before the check.
  await page.keyboard.press('Control+Alt+h');
  const menu = page.locator('.lmr-help-container');
  await menu.waitFor();
  await page.locator('.lmr-slider-options-view .lmr-toggle-option').last().click();
  expect(await menu.count()).toBe(1);
  // This point is outside both, and after it neither the popover nor the menu may be left.
  await page.mouse.click(600, 600);
  await expect.poll(() => page.locator('.lmr-popover').count()).toBe(0);
});

test('the help menu has room for long captions of tours, and for the hint in its field', async () => {
  const page = await openPage('/calculator?lang=de');
  await page.click('.lmr-action-help');
  const menu = page.locator('.lmr-help-container .lmr-popover-interior');
  // The difference is 0 when nothing sticks out sideways; a caption that is too long would make it
  // positive. The hint is measured the same way in height.
  expect(await menu.evaluate((it) => it.scrollWidth - it.clientWidth)).toBe(0);
  const field = menu.locator('textarea');
  expect(await field.evaluate((it) => it.scrollHeight - it.clientHeight)).toBe(0);
});

test('the share menu does not grow once its link arrives', async () => {
  const page = await open([{ latex: 'y=x' }]);
  // The promise runs its function at once, so `answer` is already the real resolver when it is
  // called below. The empty function is there for the type.
  let answer = () => {};
  const asked = new Promise<void>((resolve) => {
    answer = resolve;
  });
  // Requests for the link wait here until `answer` is called, which keeps the menu in its loading
  // state long enough to be measured. The route has to stand before the click that sends the
  // request.
  await page.route('**/api/v1/calculator/**', async (route) => {
    await asked;
    await route.continue();
  });
  const readHeight = async () => (await page.locator('.lmr-share-container').boundingBox())!.height;
  await page.click('.lmr-action-share');
  await page.locator('.lmr-share-loading').waitFor();
  const height = await readHeight();
  answer();
  await page.locator('.lmr-share-actions').waitFor();
  // Less than two pixels of difference are allowed, up or down.
  expect(Math.abs((await readHeight()) - height)).toBeLessThan(2);
});

test('the graph paper shows the range that is typed in the settings', async () => {
  const page = await open([{ latex: 'y=x' }]);
  await page.click('.lmr-action-settings');
  // The Tab after `2pi` leads on to the field of the step, which takes `pi/2`.
  await page.click('[data-lmr-limit="xmax"]');
  await page.keyboard.type('2pi');
  await page.keyboard.press('Tab');
  await page.keyboard.type('pi/2');
  const getX = () => page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates.right);
  expect(await getX()).toBeCloseTo(2 * Math.PI, 9);
  await page.keyboard.press('Escape');
  // What was typed comes back as the graph paper has it.
  await page.keyboard.press('Enter');
  const limits = page.locator('[data-lmr-limit^="x"]');
  // The text of a fraction is its two parts without the bar, so π/2 reads as `π2`. The minus is
  // the typographic sign, not a hyphen.
  expect(await limits.allTextContents()).toEqual(['−10', '2π', 'π2']);
});

test('arrows stay in the open menu of a column, and Escape closes it', async () => {
  const columns = ['x', 'y'].map((id) => ({ id, latex: `${id}_1`, values: ['1'] }));
  // The empty second row gives the arrow somewhere to go, should it leave the menu.
  const page = await open([{ type: 'table', columns }, {}]);
  await page.click('.lmr-action-toggle-edit');
  const icon = page.locator('[model-id="y"]');
  await icon.press('Enter');
  await page.locator('.lmr-options-menu').waitFor();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Escape');
  await expect.poll(() => page.locator('.lmr-options-menu').count()).toBe(0);
  expect(await icon.evaluate((it) => it === document.activeElement)).toBe(true);
});

test('the menu of a row stays dark on white where a host has light text on a dark ground', async () => {
  const page = await open([{ latex: '(1,2)' }]);
  const colors = { backgroundColor: '#202030', textColor: '#eeeeee' };
  await page.evaluate((given) => globalThis.Calc!.updateSettings(given), colors);
  await holdIcon(page, '1');
  const title = page.locator('.lmr-options-menu .lmr-title').first();
  // This is the dark grey of the menu; the text colour of the host, `#eeeeee`, would be rgb(238,
  // 238, 238).
  expect(await title.evaluate((it) => getComputedStyle(it).color)).toBe('rgb(28, 33, 39)');
});

test('on a phone, the keypad leaves the limit that is typed in view', async () => {
  const page = await open([{ latex: 'y=x' }], onPhone(360, 740));
  await page.tap('.lmr-action-settings');
  await page.tap('[data-lmr-limit="ymax"]');
  const findEdge = async (selector: string, edge: 'top' | 'bottom') =>
    page.locator(selector).evaluate((it, name) => it.getBoundingClientRect()[name], edge);
  const keypad = () => findEdge('.lmr-keys', 'top');
  // The window is 740 pixels high, so the keys have to cover more than 140 of them before the
  // field is compared. Their edge is then read once, while the lower edge of the field is read
  // again at each try.
  await expect.poll(keypad).toBeLessThan(600);
  await expect
    .poll(() => findEdge('[data-lmr-limit="ymax"]', 'bottom'))
    .toBeLessThan(await keypad());
});
