/*
 * Posts reports to a test site, then checks the answers and the log files in its data folder:
 * first the form of the lines, then how much one client may send.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { startTestSite } from './test-site';

test('reports become one line each, without keys and tokens', async () => {
  const { site, openBrowser } = startTestSite();
  const send = (kind: string, report: unknown) =>
    openBrowser().request(`/api/v1/reports/${kind}`, {
      method: 'POST',
      body: JSON.stringify(report),
    });
  const read = (kind: string) => readFileSync(join(site.data, 'log', `${kind}.log`), 'utf8');

  const url = 'https://calculator.example/calculator?changeToken=SECRET-1&lang=de';
  await send('usage', { events: [{ eventType: 'page-load', url }, { eventType: 'share' }] });
  await send('crashes', { apiKey: 'SECRET-2', errorMessage: 'first\nsecond' });
  // The token's value is cut out, which leaves `changeToken=&lang=de` in the address.
  expect(read('usage')).toMatch(/^\S+ \{.*page-load.*lang=de"\}\n\S+ \{.*share"\}\n$/);
  expect(read('crashes')).toMatch(/^\S+ \{.*first\\nsecond"\}\n$/);
  expect(read('usage') + read('crashes')).not.toContain('SECRET');
  // Spread into an object, `[1]` becomes `{ 0: 1 }`, which has no `events`.
  expect((await send('usage', [1])).status).toBe(400);
});

test('nobody pushes the reports of others out of the files', async () => {
  const browser = startTestSite().openBrowser();
  const send = async (kind: string, report: object) => {
    const body = JSON.stringify(report);
    // The limit counts what this header says; without it a body counts as 0 bytes.
    const headers = { 'content-length': String(body.length) };
    const path = `/api/v1/reports/${kind}`;
    return (await browser.request(path, { method: 'POST', headers, body })).status;
  };
  expect(await send('usage', { events: Array(51).fill(1) })).toBe(400);
  const event = 'x'.repeat(60_000);
  const answers: number[] = [];
  // Each body has 60,015 bytes, so 40 make 2,400,600, more than the 2,097,152 allowed. Crashes are
  // counted apart, because the path is part of the key.
  for (let i = 0; i < 40; i++) answers.push(await send('usage', { events: [event] }));
  expect([answers[0], answers.at(-1)]).toEqual([200, 429]);
  expect(await send('crashes', { errorMessage: event })).toBe(200);
});
