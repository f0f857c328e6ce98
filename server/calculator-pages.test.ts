/*
 * Asks a test site for its pages as a browser would, and checks what the answers say and which
 * rules their headers carry. Each test starts a site of its own, mostly saves a graph under
 * `abcdefghij` through the API, and then reads it back through the addresses that visitors use.
 * The first tests look at what protects a page: escaped text and the policy for frames. The later
 * ones follow file handles, damaged links, languages and the plain pages beside the calculator.
 */
import { existsSync, readdirSync, readlinkSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { site } from '#settings';
import { startTestSite } from './test-site';

const headers = { accept: 'text/html,application/xhtml+xml' };
/**
 * Ends a title and a script, holds both kinds of quotation marks, and has an `&amp;` that would
 * come back as `&` if the page did not escape it.
 */
const attack = `</title></script><script>alert(1)</script>'"&amp;`;

/** What a browser finds in the attribute. */
function readAttribute(page: string, name: string) {
  // Relies on single quotes around the value: one that came through unescaped would cut the value
  // short, and `JSON.parse` would throw.
  const value = new RegExp(`${name}='([^']*)'`).exec(page)![1];
  // Nothing here decodes entities as a browser does, so the value can be compared as it stands
  // only while it has no `&` in it.
  expect(value).not.toMatch(/[<>&]/);
  return JSON.parse(value);
}

test('titles, names and states of users stay text in the pages', async () => {
  const { openBrowser } = startTestSite();
  const browser = openBrowser();
  const user = { email: 'eve@example.org', name: attack, password: 'a long password' };
  await browser.post('/account/register_xhr', user);
  const state = { version: 8, note: attack };
  await browser.post('/api/v1/calculator/save', {
    graph_hash: 'abcdefghij',
    title: attack,
    calc_state: JSON.stringify(state),
  });

  const page = await (await browser.request('/calculator/abcdefghij', { headers })).text();
  expect(page).not.toContain('<script>alert');
  expect(readAttribute(page, 'data-load-data')).toMatchObject({
    seed: expect.stringMatching(/^[0-9a-f]{32}$/),
    user: { name: attack },
    graph: { title: attack, state: JSON.stringify(state) },
  });
  const frame = await (await browser.request('/calculator/abcdefghij?embed', { headers })).text();
  expect(frame).not.toContain('<script>alert');
  // The frame holds the state as an object, while the whole page above holds it as a string of
  // JSON inside its data.
  expect(readAttribute(frame, 'data-state')).toEqual(state);
});

test('only the embedded graph may stand in the frame of another site', async () => {
  const browser = startTestSite().openBrowser();
  await browser.post('/api/v1/calculator/save', { graph_hash: 'abcdefghij', calc_state: '{}' });
  const getAncestors = async (path: string, more = {}) => {
    const answer = await browser.request(path, { headers: { ...headers, ...more } });
    // No cache may give it to whom another one is due.
    expect(answer.headers.get('cache-control')).toBe('no-store');
    const policy = answer.headers.get('content-security-policy')!;
    // Undefined means a policy without this rule. An answer with no policy at all throws here, so
    // it cannot pass for one that allows frames.
    return policy.match(/frame-ancestors ([^;]+)/)?.[1];
  };
  // Where nothing is said, files on a disk and pages in a sandbox may show it, too.
  expect(await getAncestors('/calculator/abcdefghij?embed')).toBeUndefined();
  for (const framed of [
    { 'sec-fetch-dest': 'iframe' },
    // Firefox does not say here that it wants a page.
    { 'sec-fetch-dest': 'object', accept: '*/*' },
  ]) {
    expect(await getAncestors('/calculator/abcdefghij', framed)).toBeUndefined();
  }
  // The last path has no graph: the page that says so must keep out of frames, too.
  for (const path of ['/calculator', '/calculator/abcdefghij', '/calculator/missing000']) {
    expect(await getAncestors(path)).toBe(`'none'`);
  }
});

test('who asks for the head of a graph alone leaves no file open', async () => {
  const { site, openBrowser } = startTestSite();
  const browser = openBrowser();
  await browser.post('/api/v1/calculator/save', { graph_hash: 'abcdefghij', calc_state: '{}' });
  // Hono answers HEAD with the handler for GET and drops the body. A file opened too early for
  // that body would have no reader to bring it to its end and close it.
  for (const path of ['/calculator/abcdefghij', '/calc-states/production/abcdefghij']) {
    expect((await browser.request(path, { method: 'HEAD', headers })).status).toBe(200);
  }
  // Handles are closed in the background, so they get a moment before they are counted.
  await wait(50);
  const handles = readdirSync('/dev/fd').map((name) => `/dev/fd/${name}`);
  // The handle that listed the folder is in the list but closed by now, and `readlinkSync` would
  // throw on it.
  const files = handles.filter(existsSync).map((handle) => readlinkSync(handle));
  expect(files.filter((file) => file.startsWith(`${site.data}/states`))).toEqual([]);
});

test('a link leads to its graph, however it was copied', async () => {
  const browser = startTestSite().openBrowser();
  await browser.post('/api/v1/calculator/save', { graph_hash: 'abcdefghij', calc_state: '{}' });
  for (const path of [
    '/calculator/abcdefghij.',
    '/calculator/abcdefghij)%20and%20more',
    '/calculator/abcdefghij%E3%80%82',
    '/CALCULATOR/ABCDEFGHIJ',
  ]) {
    // `tidyHash` lowers the letters and keeps the run of letters and digits at the start, so
    // `abcdefghij) and more` ends at the bracket.
    expect(await browser.getJson(path)).toMatchObject({ hash: 'abcdefghij' });
  }
});

test('an example has a title in the language of the visitor', async () => {
  const browser = startTestSite().openBrowser();
  const { title, state } = await browser.getJson('/calculator/zyaaaazdq5?lang=en');
  expect(title).toBe('Lines: Slope Intercept Form');
  expect(state.expressions.list.length).toBeGreaterThan(0);
  // Chinese of one kind stands in for the others.
  const chinese = await browser.getJson('/calculator/zyaaaazdq5?lang=zh-HK');
  expect(chinese.title).toMatch(/\p{Script=Han}/u);
});

test('the pages that the calculator links to are there', async () => {
  const browser = startTestSite().openBrowser();
  // What follows `#` stays in the browser and is no part of a request.
  const links = ['/terms', '/privacy', site.maintenanceHelp, site.brailleHelp.split('#')[0]];
  for (const path of links) expect((await browser.request(path)).status).toBe(200);
  const terms = await (await browser.request('/terms?lang=de')).text();
  expect(terms).toContain('href="/calculator?lang=de"');
  const examples = (code: string) =>
    browser.request(`${site.brailleExamples}?${code}`).then((answer) => answer.text());
  // Both lists have one address, and the query alone chooses: a text found in one and not in the
  // other shows that it is heeded.
  expect(await examples('ueb')).toContain('#AB');
  expect(await examples('nemeth')).not.toContain('#AB');
});
