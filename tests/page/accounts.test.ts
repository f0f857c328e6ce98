/** The page around the calculator, with the real server: accounts, saving, keys and languages. */
import type { Locator, Page } from 'playwright';
import { expect, inject, test } from 'vitest';
import { openPage, post } from './browser';

/**
 * Options of a test are spread last, so its own viewport replaces the 1200 × 700 one whole, while
 * `expected` goes on to the filter for logged errors in openPage.
 */
const open = (path: string, options: Parameters<typeof openPage>[1] = {}) =>
  openPage(path, { viewport: { width: 1200, height: 700 }, ...options });

/** A test that is tried again needs another one. */
const createEmail = () => `${Date.now()}@example.org`;

/**
 * Gives one entry per item, `false` for an item without a `latex` key, so that comparing with an
 * array also checks the number and the order of the items.
 */
const readGraph = (page: Page) =>
  page.evaluate(() =>
    globalThis.Calc!.getState().expressions!.list!.map((item) => 'latex' in item && item.latex),
  );

test('a visitor signs up to save, and finds the graph again after logging out and in', async () => {
  const page = await open('/calculator');
  const email = createEmail();
  // The first expression has the focus.
  await page.keyboard.type('y=4x');
  // Without an account, saving leads to the sign-up form, whose fields are filled next.
  await page.keyboard.press('Control+s');
  await page.getByLabel('Email', { exact: true }).fill(email);
  await page.getByLabel('Name or Nickname').fill('Mira Stone');
  await page.getByLabel('Password').fill('a long password');
  // Pressed once more, it takes nothing away.
  await page.keyboard.press('Control+s');
  // `all()` does not wait: it takes the boxes that exist at this moment. The fields filled before
  // prove that the form is there. Each box gets one click, since a second would clear it again.
  for (const box of await page.getByRole('checkbox').all()) await box.click();
  await page.getByRole('button', { name: 'Create Account' }).click();
  const account = page.getByRole('button', { name: 'Account Information' });
  await expect.poll(() => account.textContent()).toContain('Mira');
  // Signing up must keep the graph that was typed before there was an account.
  expect(await readGraph(page)).toEqual(['y=4x']);

  const save = page.getByRole('button', { name: 'Save', exact: true });
  // Without `exact`, the name would match any button whose name contains "save", in either case.
  await save.click();
  await page.getByText('Saved!').waitFor();
  const hasChanges = () => page.evaluate(() => globalThis.Calc!.controller.hasUnsavedChanges());
  expect(await hasChanges()).toBe(false);
  const address = page.url();
  // Saving gives the graph an address of its own, ten lower-case letters or digits long. It is
  // kept to be compared after the new log-in and the reload.
  expect(new URL(address).pathname).toMatch(/^\/calculator\/[a-z0-9]{10}$/);

  await account.click();
  await page.getByRole('link', { name: 'Sign Out' }).click();
  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByLabel('Email', { exact: true }).fill(email);
  await page.getByLabel('Password').fill('a long password');
  await page.keyboard.press('Enter');
  await account.waitFor();
  expect(await hasChanges()).toBe(false);
  // The reload starts the page anew from its address, so the graph read below cannot be what was
  // still in memory from before the log-out.
  await page.reload();
  await account.waitFor();
  expect(page.url()).toBe(address);
  expect(await readGraph(page)).toEqual(['y=4x']);
});

test('by keys alone, the focus and a word tell what has become of the account', async () => {
  // The password "short" is refused, and the browser logs the failed request as an error. Without
  // this pattern, the check after each test would fail on it.
  const page = await open('/calculator', { expected: /status of 400/ });
  // `press` of a locator focuses the element before it sends the key, so the mouse is never needed
  // here.
  const press = (locator: Locator) => locator.press('Enter');
  const account = page.getByRole('button', { name: 'Account Information' });
  // Polls, because the focus moves only after the server has answered or a dialog has gone. With a
  // word, the text of the alert region must also become exactly that word.
  const expectFocus = async (locator: Locator, word?: string) => {
    await expect
      .poll(() => locator.evaluate((it) => it === document.activeElement), {
        message: `${locator}`,
      })
      .toBe(true);
    const spoken = page.locator('.lmr-aria-alert');
    if (word) await expect.poll(() => spoken.textContent()).toBe(word);
  };
  await press(page.getByRole('link', { name: 'Sign Up' }));
  const email = page.getByLabel('Email', { exact: true });
  await expectFocus(email);
  await email.fill(createEmail());
  await page.getByLabel('Name or Nickname').fill('Mira Stone');
  await page.getByLabel('Password').fill('short');
  for (const box of await page.getByRole('checkbox').all()) await box.press('Space');
  const create = page.getByRole('button', { name: 'Create Account' });
  await press(create);
  await page.getByRole('alert').waitFor();
  // After the refusal the form stays with its contents and the focus is on the button, so only the
  // password is filled again before the second attempt.
  await expectFocus(create);
  await page.getByLabel('Password').fill('a long password');
  await press(create);
  await expectFocus(account, 'Logged in successfully!');

  // A locator is looked up anew at each use, so this one works each time the menu is opened again.
  const settings = page.getByRole('link', { name: 'Account Settings' });
  await press(account);
  await press(settings);
  await press(page.getByLabel('Close Dialog'));
  await expectFocus(account);
  await press(account);
  await press(settings);
  // Escape acts on whatever is open at that moment, so the dialog must be there before the key is
  // pressed.
  await page.getByRole('dialog').waitFor();
  await page.keyboard.press('Escape');
  await expectFocus(account);
  const row = page.getByLabel('Expression 1').first();
  await row.focus();
  // Here the menu is opened by shortcut from a row of the list, so closing the dialog must lead
  // back to that row and not to the account button.
  await page.keyboard.press('Control+Alt+a');
  await press(settings);
  await press(page.getByLabel('Close Dialog'));
  await expectFocus(row);

  await press(page.locator('.lmr-action-savedialog'));
  // The line break in the typed text is sent as the Enter key, which confirms the title.
  await page.keyboard.type('First\n');
  await page.getByText('Saved!').waitFor();
  await page.keyboard.press('Control+Shift+s');
  await page.keyboard.type('Second\n');
  await page.keyboard.press('Control+o');
  // This waits for the button of the second graph to appear, so the saving before it needs no wait
  // of its own.
  await press(page.getByRole('button', { name: 'Delete Second' }));
  // No key is pressed between these two checks: the focus first lands on Cancel, then the deletion
  // goes through by itself and the focus moves to the graph that is left.
  await expectFocus(page.getByRole('button', { name: 'Cancel' }));
  await expectFocus(page.locator('.graph-link', { hasText: 'First' }), 'Deleted.');
  for (let i = 0; i < 2; i++) await page.keyboard.press('Escape');

  await press(account);
  await press(page.getByRole('link', { name: 'Sign Out' }));
  await expectFocus(
    page.locator('.lmr-accounts').getByRole('link', { name: 'Log In' }),
    'Logged out.',
  );
});

test('keys reach the calculator from anywhere, and Escape closes one layer at a time', async () => {
  const page = await open('/calculator');
  await page.keyboard.type('y=4');
  // With nothing focused, keys go to the body of the page. Undo must still reach the calculator
  // and take back the last character, from "y=4" to "y=".
  await page.evaluate(() => (document.activeElement as HTMLElement).blur());
  await page.keyboard.press('Control+z');
  await expect.poll(() => readGraph(page)).toEqual(['y=']);
  await page.keyboard.press('Control+Shift+z');
  await expect.poll(() => readGraph(page)).toEqual(['y=4']);

  // In a text field around the calculator, undoing belongs to the field.
  await page.keyboard.press('Control+o');
  await page.keyboard.press('Control+Alt+a');
  await page.keyboard.type('mira');
  await page.keyboard.press('Control+z');
  expect(await readGraph(page)).toEqual(['y=4']);
  const dialog = page.getByRole('dialog');
  const drawer = page.locator('body.resources-open');
  await page.keyboard.press('Escape');
  // Read once, without polling: the first Escape has to close the dialog at once and leave the
  // drawer open.
  expect([await dialog.count(), await drawer.count()]).toEqual([0, 1]);
  await page.keyboard.press('Escape');
  expect(await drawer.count()).toBe(0);
  // Typing without a click shows that the focus came back to the end of the expression: "y=4"
  // becomes "y=4x".
  await page.keyboard.type('x');
  expect(await readGraph(page)).toEqual(['y=4x']);

  // Leaving would lose the graph.
  const questions: string[] = [];
  // Once a listener is there, Playwright leaves the answer to it, and the reload would hang if the
  // question were not accepted. It must therefore be set before the reload.
  page.on('dialog', (question) => {
    questions.push(question.type());
    question.accept();
  });
  await page.reload();
  expect(questions).toEqual(['beforeunload']);

  // Nothing is left of what was typed here.
  await page.waitForFunction(() => globalThis.Calc);
  await page.keyboard.type('x');
  await page.keyboard.press('Backspace');
  await page.reload();
  // A character typed and erased again leaves nothing to save, so this reload adds no second entry
  // to the one from before.
  expect(questions).toEqual(['beforeunload']);
});

test('the page changes its language, and speaks English without a catalogue', async () => {
  const page = await open('/calculator?lang=de', { expected: /Failed to load|language/ });
  const getTitle = () => page.locator('.lmr-variable-title').textContent();
  // The title is only compared with the English one, so the test does not depend on the wording of
  // the translation.
  const german = await getTitle();
  expect(german).not.toBe('Untitled Graph');
  await page.locator('.lmr-action-language').click();
  await page.getByText('English (US)').click();
  await expect.poll(getTitle).toBe('Untitled Graph');
  expect(new URL(page.url()).search).toBe('?lang=en');

  // The route has to stand before the page is opened, as the catalogue is requested while it
  // starts. The aborted request logs an error, which `expected` covers.
  await page.route('**/language/de.ftl', (route) => route.abort());
  await page.goto(new URL('/calculator?lang=de', page.url()).href);
  await page.getByRole('link', { name: 'Log In' }).waitFor();
  expect(await getTitle()).toBe('Untitled Graph');
});

test.for([
  ['click', {}],
  // The button of the dialog comes to lie under the finger.
  ['tap', { viewport: { width: 320, height: 568 }, hasTouch: true }],
] as const)(
  'a graph saved in the drawer by a %s and then named is one graph',
  async (input, { skip }) => {
    const [press, options] = input;
    skip(press === 'tap' && inject('engine') === 'firefox', 'Its driver does not really tap.');
    const page = await open('/calculator', options);
    // This registers behind the back of the page, with the cookies of its browser. The page learns
    // of the account only through the reload.
    await post(page, '/account/register_xhr', {
      email: createEmail(),
      name: 'Ada',
      password: 'a long password',
    });
    await page.reload();
    await page.waitForFunction(() => globalThis.Calc);
    await page.keyboard.type('y=x');
    await page.keyboard.press('Control+o');
    // `press` is the name of the locator's method, `click` or `tap`. A tap needs a context with
    // `hasTouch`, which the second case sets.
    await page.locator('.graph-in-progress').getByRole('button', { name: 'Save' })[press]();
    // The graph is saved before it has a name. Waiting for this makes the title a second save,
    // which has to go to the same graph.
    await page.locator('.graph-in-progress').getByText('saved', { exact: true }).waitFor();
    await page.getByRole('dialog').getByLabel('Title').fill('First');
    await page.keyboard.press('Enter');
    const titles = page.locator('.saved-graph:not(:has(.example-graph)) .lmr-graph-title');
    // Examples are left out by the selector. Had naming made a second graph, there would be two
    // titles and the comparison would fail.
    await expect.poll(() => titles.allTextContents()).toEqual(['First']);
  },
);

test('a saved graph that cannot be read opens a blank one and says so', async () => {
  const page = await open('/calculator', { expected: /no list of items/ });
  // The last ten digits of the time fit the form of a graph's address: 1700000000123 gives
  // 0000000123.
  const graph_hash = `${Date.now()}`.slice(-10);
  // The server accepts a state without a list of expressions, so the fault shows only when the
  // page opens the graph.
  expect(
    await post(page, '/api/v1/calculator/save', { graph_hash, calc_state: '{"version":9}' }),
  ).toBe(200);
  await page.goto(new URL(`/calculator/${graph_hash}`, page.url()).href);
  await page.getByText('Error loading graph').waitFor();
  await page.getByRole('link', { name: 'Log In' }).waitFor();
  expect(new URL(page.url()).pathname).toBe('/calculator');
});

// There is no assertion here because a browser logs a breach of a content policy as an error, and
// any logged error fails the test in the check after it.
test('the policies of the pages allow what they need', async () => {
  const page = await open('/calculator');
  await page.goto(new URL('/terms', page.url()).href);
});

test('the next visit asks for neither scripts nor styles, and none for hidden pictures', async () => {
  const page = await open('/calculator');
  // Entries such as `data:` addresses are left out. Each pair is sorted by its text, so the path
  // decides the order, and that order matches `names`.
  const readSizes = () =>
    page.evaluate(() =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name }) => name.startsWith('http'))
        .map(({ name, transferSize }) => [new URL(name).pathname, transferSize] as const)
        .sort(),
    );
  const names = ['/assets/calculator_desktop.css', '/assets/calculator_desktop.js'];
  expect((await readSizes()).map(([name]) => name)).toEqual(names);
  // This is not a reload, because a reload may ask the server whether its files are still valid.
  // Even a short answer to that has a transfer size above 0.
  await page.goto(page.url());
  await page.waitForFunction(() => globalThis.Calc);
  // A transfer size of 0 means that the file came from the browser's cache. The same two paths
  // again show that nothing else was loaded.
  expect(await readSizes()).toEqual(names.map((name) => [name, 0]));
});
