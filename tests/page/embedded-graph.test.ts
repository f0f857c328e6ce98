/** A saved graph in the frame of another site. */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { openPage } from './browser';

const site = inject('site');
const address = new URL('/calculator/embedded00', site).href;

// A real one, because browsers keep made-up sites away from local servers.
const elsewhere = createServer((_request, response) => {
  response.setHeader('content-type', 'text/html');
  response.end(`<iframe src="${address}?embed" width="500" height="500"></iframe>`);
});
beforeAll(() => new Promise<void>((resolve) => elsewhere.listen(0, '127.0.0.1', resolve)));
afterAll(() => void elsewhere.close());

test('another site shows a graph whose logo leads to its page here', async () => {
  const list = [{ type: 'expression', id: '1', latex: 'y=2x+1' }];
  const state = JSON.stringify({ version: 8, graph: {}, expressions: { list } });
  const body = new URLSearchParams({ graph_hash: 'embedded00', calc_state: state });
  await fetch(new URL('/api/v1/calculator/save', site), { method: 'POST', body });

  const { port } = elsewhere.address() as AddressInfo;
  const page = await openPage(`http://127.0.0.1:${port}`);
  const link = page.frameLocator('iframe').getByRole('link', { name: 'Edit graph on Lumaro' });
  expect(await link.getAttribute('href')).toBe(address);
  const expressions = await page.frames()[1].evaluate(() => globalThis.Calc!.getExpressions());
  expect(expressions).toMatchObject([{ latex: 'y=2x+1' }]);
});
