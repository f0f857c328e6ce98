/** The page around the calculator, with the real server: accounts, saving, keys and languages. */
import { type Browser, chromium, type Page } from 'playwright';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { chromiumFlags, findChromium } from '../../tools/chromium.mjs';

const site = inject('site');
let browser: Browser;
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findChromium(), args: chromiumFlags });
});
afterAll(() => browser.close());

async function open(path: string): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 1200, height: 700 } });
  await page.goto(new URL(path, site).href);
  await page.waitForFunction(() => globalThis.Calc);
  return page;
}

const readGraph = (page: Page) =>
  page.evaluate(() =>
    globalThis.Calc!.getState().expressions!.list!.map((item) => 'latex' in item && item.latex),
  );

test('a visitor signs up to save, and finds the graph again after logging out and in', async () => {
  const page = await open('/calculator');
  // The first expression has the focus.
  await page.keyboard.type('y=4x');
  await page.keyboard.press('Control+s');
  await page.getByRole('tab', { name: 'Email Address' }).click();
  await page.getByLabel('Email', { exact: true }).fill('mira@example.org');
  await page.getByLabel('Name or Nickname').fill('Mira Stone');
  await page.getByLabel('Password').fill('a long password');
  for (const box of await page.getByRole('checkbox').all()) await box.click();
  await page.getByRole('button', { name: 'Create Account' }).click();
  const account = page.getByRole('button', { name: 'Account Information' });
  await expect.poll(() => account.textContent()).toContain('Mira');
  expect(await readGraph(page)).toEqual(['y=4x']);

  const save = page.getByRole('button', { name: 'Save', exact: true });
  await save.click();
  await page.getByText('Saved!').waitFor();
  expect(await page.evaluate(() => globalThis.Calc!.controller.hasUnsavedChanges())).toBe(false);
  const address = page.url();
  expect(new URL(address).pathname).toMatch(/^\/calculator\/[a-z0-9]{10}$/);

  await account.click();
  await page.getByRole('link', { name: 'Sign Out' }).click();
  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByLabel('Email', { exact: true }).fill('mira@example.org');
  await page.getByLabel('Password').fill('a long password');
  await page.keyboard.press('Enter');
  await account.waitFor();
  await page.reload();
  await account.waitFor();
  expect(page.url()).toBe(address);
  expect(await readGraph(page)).toEqual(['y=4x']);
  await page.close();
});

test('keys reach the calculator from anywhere, and Escape closes one layer at a time', async () => {
  const page = await open('/calculator');
  await page.keyboard.type('y=4');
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
  expect([await dialog.count(), await drawer.count()]).toEqual([0, 1]);
  await page.keyboard.press('Escape');
  expect(await drawer.count()).toBe(0);
  await page.keyboard.type('x');
  expect(await readGraph(page)).toEqual(['y=4x']);

  // Leaving would lose the graph.
  const questions: string[] = [];
  page.on('dialog', (question) => {
    questions.push(question.type());
    question.accept();
  });
  await page.reload();
  expect(questions).toEqual(['beforeunload']);
  await page.close();
});

test('the page changes its language, and speaks English without a catalogue', async () => {
  const page = await open('/calculator?lang=de');
  const getTitle = () => page.locator('.lmr-variable-title').textContent();
  const german = await getTitle();
  expect(german).not.toBe('Untitled Graph');
  await page.locator('.lmr-action-language').click();
  await page.getByText('English (US)').click();
  await expect.poll(getTitle).toBe('Untitled Graph');
  expect(new URL(page.url()).search).toBe('?lang=en');

  await page.route('**/language/de.ftl', (route) => route.abort());
  await page.goto(new URL('/calculator?lang=de', site).href);
  await page.getByRole('link', { name: 'Log In' }).waitFor();
  expect(await getTitle()).toBe('Untitled Graph');
  await page.close();
});
