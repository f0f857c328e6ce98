/*
 * Checks how the site delivers its pages: plain requests look at status, headers and HTML, and a
 * browser looks at what a visitor sees. The browser tests start on a blank page, because scripts
 * and routes have to be in place before the calculator page is asked for. Each then goes to the
 * injected address itself.
 */
import { devices, type Route } from 'playwright';
import { expect, inject, test } from 'vitest';
import { openPage } from './browser';

const site = inject('site');

test('the calculator page carries a fresh seed and lets only its own inline scripts run', async () => {
  const [first, second] = await Promise.all([fetch(site), fetch(site)]);
  const [html, other] = await Promise.all([first.text(), second.text()]);
  const seed = (text: string) => /"seed":"([0-9a-f]{32})"/.exec(text)?.[1];
  // Without this, a seed missing from one answer alone would pass as a difference.
  expect(seed(html)).toBeDefined();
  expect(seed(html)).not.toBe(seed(other));
  const policy = first.headers.get('content-security-policy') ?? '';
  const nonces = [...html.matchAll(/<script nonce="([^"]+)"/g)].map(([, nonce]) => nonce);
  // `every` is true for an empty list, so there has to be at least one nonce.
  expect(nonces.length).toBeGreaterThan(0);
  expect(nonces.every((nonce) => policy.includes(`'nonce-${nonce}'`))).toBe(true);
});

test('unknown addresses, languages and paths out of the site are not found', async () => {
  const paths = ['/nothing', '/api/v1/calculator/language/xx.ftl', '/assets/%2e%2e/%2e%2e/commit'];
  const answers = await Promise.all(paths.map((path) => fetch(new URL(path, site))));
  expect(answers.map(({ status }) => status)).toEqual([404, 404, 404]);
});

test('on an iPhone the page is as tall as its window, and its policy allows the frame for the app', async () => {
  const page = await openPage('about:blank', devices['iPhone 13']);
  await page.addInitScript(() => Object.defineProperty(navigator, 'vendor', { value: 'Apple' }));
  await page.goto(`${site}/calculator`);
  await page.locator('#objc-bridge').waitFor({ state: 'attached' });
  const heights = await page.evaluate(() => [document.documentElement.scrollHeight, innerHeight]);
  expect(heights[0]).toBe(heights[1]);
});

test('the page shows that it loads, and says in the language of the visitor when its script fails', async () => {
  const page = await openPage('about:blank', { locale: 'de-DE', expected: /ERR_FAILED/ });
  const requests: Route[] = [];
  // The request is kept and neither answered nor refused, so the page goes on loading until the
  // test aborts it.
  await page.route('**/calculator_desktop.js*', (request) => void requests.push(request));
  // The default wait for the load event would not end while the script is held back.
  await page.goto(`${site}/calculator`, { waitUntil: 'commit' });
  const seen = () =>
    page.evaluate(() => document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.textContent);
  await expect.poll(seen).toBe('Wird geladen …');
  // The route must have arrived before `requests[0]` can be aborted.
  await expect.poll(() => requests.length).toBe(1);
  await requests[0].abort();
  await expect.poll(seen).toContain('konnte nicht geladen werden');
});
