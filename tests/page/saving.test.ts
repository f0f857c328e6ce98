/** Saving on the built page with the real server, while answers are late or lost and users change. */
import type { Page, Route } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, post, readItems } from './browser';

const password = 'a long password';

let userCount = 0;
/**
 * The count keeps two addresses apart that are made within the same millisecond. The request goes
 * through the page, whose browser is logged in as the new user from then on.
 */
async function register(page: Page, name: string): Promise<string> {
  userCount += 1;
  const email = `${name}.${Date.now()}.${userCount}@example.org`;
  expect(await post(page, '/account/register_xhr', { email, name, password })).toBe(200);
  return email;
}

async function openAs(name: string, expected?: RegExp) {
  const permissions = ['clipboard-read', 'clipboard-write'];
  const page = await openPage('/calculator', { expected, permissions });
  const email = await register(page, name);
  // The page was first loaded before the user existed, so it is loaded again to start out as
  // logged in.
  await page.reload();
  await page.waitForFunction(() => globalThis.Calc);
  return { page, email };
}

/** The titles in the user's list with the formulas behind them. */
const readList = (page: Page) =>
  page.evaluate(async () => {
    // The requests are made inside the page and carry its cookies. The list is therefore that of
    // whoever is logged in at the moment, who may have changed since the page was loaded.
    const { myGraphs } = await (await fetch('/api/v1/calculator/my_graphs')).json();
    const read = async ({ title, stateUrl }: { title: string; stateUrl: string }) => {
      const { expressions } = await (await fetch(stateUrl)).json();
      // A result looks like Old: y=12. Several formulas would be joined by commas, and a graph
      // without a title gives : y=12.
      return `${title}: ${expressions.list.map((item: { latex?: string }) => item.latex)}`;
    };
    return Promise.all(myGraphs.map(read)) as Promise<string[]>;
  });

/** Keeps saves from the server until they are let through. */
async function holdSaves(page: Page): Promise<Route[]> {
  const held: Route[] = [];
  // A route that is neither continued nor aborted leaves its request waiting. The array fills up
  // after it has been returned, so a caller can watch its length.
  await page.route('**/api/v1/calculator/save', (route) => void held.push(route));
  return held;
}

const save = (page: Page) => page.keyboard.press('Control+s');

async function saveAs(page: Page, title: string, key = 'Enter') {
  await page.keyboard.press('Control+Shift+s');
  await page.getByLabel('Title').fill(title);
  await page.keyboard.press(key);
}

test('each save holds the graph of its moment, and a copy stays a copy', async () => {
  const { page } = await openAs('Mira');
  await page.keyboard.type('y=1');
  await saveAs(page, 'Old');
  await page.getByText('Saved!').waitFor();
  const held = await holdSaves(page);
  await page.keyboard.type('2');
  await save(page);
  await saveAs(page, 'Copy');
  await page.keyboard.type('3');
  await save(page);
  await page.keyboard.press('Control+o');
  await page.getByText('New Blank Graph').click();
  // Waiting are Old with y=12, Copy with y=12 and Copy with y=123, in this order, while the page
  // has moved on to a blank graph. Let through backwards, the older state of Copy arrives after
  // the newer one and must not replace it.
  await expect.poll(() => held.length).toBe(3);
  // The first arrives last.
  for (const route of held.reverse()) {
    await route.continue();
    await page.waitForTimeout(100);
  }
  await page.getByText('Saved!').waitFor();
  expect((await readList(page)).sort()).toEqual(['Copy: y=123', 'Old: y=12']);
});

test('in the dialog that names a copy, the key for saving saves that copy', async () => {
  const { page } = await openAs('Mira');
  await page.keyboard.type('y=1');
  await saveAs(page, 'Lesson 1');
  await page.getByText('Saved!').waitFor();
  await page.keyboard.type('2');
  // If the key saved the open graph instead of the copy, Lesson 1 would end up with y=12.
  await saveAs(page, 'Lesson 2', 'Control+s');
  await expect.poll(() => readList(page)).toEqual(['Lesson 2: y=12', 'Lesson 1: y=1']);
});

test('a save whose answer was lost leaves one graph, also when it is changed and saved again', async () => {
  const { page } = await openAs('Mira', /Failed to load/);
  await page.keyboard.type('y=1');
  await page.route('**/api/v1/calculator/save', async (route) => {
    // The server gets the request and answers it, and then the answer is dropped. To the page this
    // looks the same as a save that never arrived.
    await route.fetch();
    await route.abort();
  });
  // The first round types nothing and sends y=1, the second sends y=12. The server has then seen
  // two saves that failed for the page, and after a third one a single graph may be in the list.
  for (const key of ['', '2']) {
    await page.keyboard.type(key);
    await save(page);
    await page.getByText('Connection failed.').waitFor();
  }
  await page.unroute('**/api/v1/calculator/save');
  await save(page);
  await page.getByText('Saved!').waitFor();
  expect(await readList(page)).toEqual([': y=12']);
});

test('whoever presses the title to change it comes back to it', async () => {
  const { page } = await openAs('Mira');
  const title = page.locator('.lmr-action-savedialog');
  await title.click();
  await page.getByLabel('Title').fill('Parabolas');
  await page.keyboard.press('Enter');
  await page.getByText('Saved!').waitFor();
  expect(await page.locator(':focus').textContent()).toBe('Parabolas');
});

test('work goes to its own user, and the page shows who has logged in since', async () => {
  const { page, email } = await openAs('Mira', /Failed to load/);
  await page.keyboard.type('y=1');
  // The user changes by plain requests, without the page's own menus, much as it would happen in
  // another tab.
  await post(page, '/account/logout_xhr');
  await register(page, 'Ben');
  await save(page);
  await page.getByText('Somebody else is logged in').first().waitFor();
  const account = page.getByRole('button', { name: 'Account Information' });
  await expect.poll(() => account.textContent()).toContain('Ben');
  // Only who is asked takes over what somebody else has left.
  await save(page);
  await page.getByRole('dialog').getByText('This browser is now logged in as Ben.').waitFor();
  await page.keyboard.press('Escape');
  expect(await readList(page)).toEqual([]);

  await account.click();
  await page.getByRole('link', { name: 'Sign Out' }).click();
  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByLabel('Email', { exact: true }).fill(email);
  await page.getByLabel('Password').fill(password);
  await page.keyboard.press('Enter');
  await expect.poll(() => account.textContent()).toContain('Mira');
  // Nobody presses the key for saving after this login: the work that Mira left unsaved has to
  // reach her list by itself.
  await page.getByText('Saved!').waitFor();
  expect(await readList(page)).toEqual([': y=1']);
});

test('a pasted graph is a new one, and leaves the one before it in the list', async () => {
  const { page } = await openAs('Mira');
  await page.keyboard.type('y=1');
  await saveAs(page, 'Mine');
  await page.getByText('Saved!').waitFor();
  const link = page.url();
  // The 2 is not saved when the link is pasted. The import must neither write y=12 into Mine nor
  // lose it: undo brings it back, and the next save goes to Mine again.
  await page.keyboard.type('2');
  await page.evaluate((text) => navigator.clipboard.writeText(text), link);
  await page.keyboard.press('Control+v');
  await page.getByText('Graph imported!').waitFor();
  await saveAs(page, 'Theirs');
  await expect.poll(() => readList(page)).toEqual(['Theirs: y=1', 'Mine: y=1']);
  await page.keyboard.press('Control+z');
  await save(page);
  await expect.poll(() => readList(page)).toEqual(['Mine: y=12', 'Theirs: y=1']);
});

test('a graph that is deleted is gone, also for who leaves the page at once', async () => {
  const { page } = await openAs('Mira');
  for (const title of ['First', 'Second']) {
    await page.keyboard.type('y=1');
    await saveAs(page, title);
    await page.getByText('Saved!').waitFor();
    await page.keyboard.press('Control+o');
    await page.getByText('New Blank Graph').click();
  }
  await page.keyboard.press('Control+o');
  await page.getByRole('button', { name: 'Delete First' }).click();
  // The reload follows at once, without waiting for an answer to the deletion. The list is then
  // fetched from the server, where First must be gone.
  await page.reload();
  await expect.poll(() => readList(page)).toEqual(['Second: y=1']);
});

test('whoever comes after a log-out finds nothing of the graphs before', async () => {
  const { page } = await openAs('Mira');
  await page.keyboard.type('y=1');
  await saveAs(page, 'Diary');
  await page.getByText('Saved!').waitFor();
  await page.keyboard.press('Control+o');
  await page.getByText('New Blank Graph').click();
  await page.getByText('New graph created.').waitFor();
  await page.getByRole('button', { name: 'Account Information' }).click();
  await page.getByRole('link', { name: 'Sign Out' }).click();
  // The drawer, which is closing, has one, too.
  await page.getByRole('link', { name: 'Log In' }).first().waitFor();
  expect(await page.getByText('New graph created.').count()).toBe(0);
  // In the test of the pasted link, undo brings back the graph that was open before. After a
  // log-out it must not lead to the diary.
  await page.keyboard.press('Control+z');
  expect(await readItems(page)).toMatchObject([{ type: 'expression' }]);
  expect(new URL(page.url()).pathname).toBe('/calculator');
});

test('neither a slider that plays nor a zoom just before makes a saved graph unsaved', async () => {
  const { page } = await openAs('Mira');
  await page.keyboard.type('a=1');
  await page.getByRole('button', { name: /^Play/ }).click();
  const readValue = async () => (await readItems(page))[0];
  const start = await readValue();
  await page.mouse.move(700, 300);
  await page.mouse.wheel(0, -200);
  await save(page);
  await page.getByText('Saved!').waitFor();
  // A zoom settles after a second.
  await page.waitForTimeout(1200);
  // The slider has to be moving still, so that the graph differs from its state at the start.
  // Otherwise a slider that had stopped would pass as well.
  await expect.poll(readValue).not.toEqual(start);
  expect(await page.evaluate(() => globalThis.Calc!.controller.hasUnsavedChanges())).toBe(false);
});

test('who was logged out elsewhere is told so, and the work goes on after the next login', async () => {
  const { page, email } = await openAs('Mira', /Failed to load/);
  await page.goto(`${page.url()}?fastAutoSave`);
  await page.waitForFunction(() => globalThis.Calc);
  await post(page, '/account/logout_xhr');
  await page.keyboard.type('y=1');
  await page.getByText('Logged out.').first().waitFor();
  // The wait starts before the login, as the answer could come before the last key press returns.
  // No key for saving is pressed here, and the answer must call the graph a draft.
  const draft = page.waitForResponse(
    (response) => response.url().endsWith('/save') && response.status() === 200,
  );
  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByLabel('Email', { exact: true }).fill(email);
  await page.getByLabel('Password').fill(password);
  await page.keyboard.press('Enter');
  expect(await (await draft).json()).toMatchObject({ draft: true });
});
