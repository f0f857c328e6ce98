/**
 * Opens pages of the built site in Chromium, or in Firefox for the tests that run there too.
 * Every error that a page throws or logs fails the test that runs at that moment. Pages close once no
 * test runs any more.
 */
import { type Browser, type BrowserContextOptions, chromium, firefox, type Page } from 'playwright';
import { afterAll, afterEach, beforeAll, beforeEach, expect, inject } from 'vitest';
import { chromiumFlags, findChromium, findOnPath } from '../../tools/chromium.mjs';

declare module 'vitest' {
  interface ProvidedContext {
    engine: 'chromium' | 'firefox';
  }
}

interface PageOptions extends BrowserContextOptions {
  /** The body of a page of someone else, which then stands at the address. */
  host?: string;
  /** Logged errors that belong to what the test does, such as a refused log-in. */
  expected?: RegExp;
}

let browser: Browser;
const pages: Page[] = [];
/** More than one where a file runs its tests side by side. */
let running = 0;
const faults: string[] = [];

beforeAll(async () => {
  browser = await (inject('engine') === 'firefox'
    ? firefox.launch({ channel: 'moz-firefox', executablePath: findOnPath('firefox-esr') })
    : chromium.launch({ executablePath: findChromium(), args: chromiumFlags }));
});
beforeEach(() => {
  running += 1;
});
afterEach(async () => {
  running -= 1;
  if (running === 0) for (const page of pages.splice(0)) await page.close();
  expect(faults.splice(0), 'errors of the page').toEqual([]);
});
afterAll(() => browser.close());

/** Opens an address of the site; `Calc` is there once the page has a calculator. */
export async function openPage(
  address = '/calculator',
  { host, expected, ...options }: PageOptions = {},
): Promise<Page> {
  const page = await browser.newPage({
    viewport: { width: 1000, height: 600 },
    locale: 'en-US',
    ...options,
  });
  pages.push(page);
  const note = (fault: string) => {
    if (!expected?.test(fault)) faults.push(fault);
  };
  page.on('pageerror', (error) => note(String(error)));
  page.on('console', (message) => message.type() === 'error' && note(message.text()));
  const site = inject('site');
  const url = new URL(address, site).href;
  if (host !== undefined) {
    const body = `<!doctype html><link rel="icon" href="data:,">${host}`;
    await page.route(url, (route) => route.fulfill({ contentType: 'text/html', body }));
  }
  await page.goto(url);
  if (host === undefined && url.startsWith(site)) {
    await page.waitForFunction(() => globalThis.Calc);
  }
  return page;
}

/** Puts items into the list of the page's calculator, with the ids 1, 2, 3 … where they have none. */
export async function setItems(page: Page, items: object[]): Promise<void> {
  await page.evaluate((given) => {
    const list = given.map((item, index) => ({
      type: 'expression',
      id: String(index + 1),
      ...item,
    }));
    globalThis.Calc!.setState({ version: 9, graph: {}, expressions: { list } } as never);
  }, items);
}

/** The items of the page's calculator as a saved graph has them. */
export const readItems = (page: Page) =>
  page.evaluate(() => globalThis.Calc!.getState().expressions.list);

/** Posts to the server as the page does, or another window of the same browser. Gives the status. */
export const post = (page: Page, path: string, fields: Record<string, string> = {}) =>
  page.evaluate(
    async ([to, content]) => {
      const body = new URLSearchParams(content);
      const headers = { 'x-requested-with': 'XMLHttpRequest' };
      return (await fetch(to, { method: 'POST', headers, body })).status;
    },
    [path, fields] as const,
  );

type Point = readonly [x: number, y: number];

/** A finger as the browser gets it from the screen; without a point it leaves. */
export async function getFinger(page: Page) {
  const session = await page.context().newCDPSession(page);
  return async (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: Point[]) => {
    const touchPoints = points.map(([x, y]) => ({ x, y }));
    await session.send('Input.dispatchTouchEvent', { type, touchPoints });
  };
}

export async function swipe(page: Page, [x, y]: Point, [toX, toY]: Point): Promise<void> {
  const touch = await getFinger(page);
  await touch('touchStart', [x, y]);
  for (let part = 0.1; part <= 1; part += 0.1) {
    await touch('touchMove', [x + (toX - x) * part, y + (toY - y) * part]);
  }
  await touch('touchEnd');
}
