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
  expect(read('usage')).toMatch(/^\S+ \{.*page-load.*lang=de"\}\n\S+ \{.*share"\}\n$/);
  expect(read('crashes')).toMatch(/^\S+ \{.*first\\nsecond"\}\n$/);
  expect(read('usage') + read('crashes')).not.toContain('SECRET');
  expect((await send('usage', [1])).status).toBe(400);
});
