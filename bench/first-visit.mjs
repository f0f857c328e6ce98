/** What a browser with an empty cache is sent until the page stands, and how much of it is read twice. */
import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const LIMIT = 500;

/** Builds the site into `folder` and serves it from there. */
export async function measureFirstVisit(browser, folder) {
  const data = mkdtempSync(join(tmpdir(), 'site-'));
  const env = { ...process.env, BUILD: folder, PORT: '0', DATA: data };
  execFileSync(process.execPath, ['tools/build.mjs'], { env, stdio: 'inherit' });
  const server = spawn(process.execPath, [join(folder, 'server/main.mjs')], { env });
  try {
    const [address] = await once(server.stdout, 'data');
    const page = await browser.newPage();
    await browser.startTracing(page, { categories: ['v8', 'disabled-by-default-v8.compile'] });
    await page.goto(`${String(address).trim()}/calculator`, { waitUntil: 'networkidle' });
    await page.waitForFunction(() => globalThis.Calc);
    const { traceEvents } = JSON.parse(await browser.stopTracing());
    // Without a start value it throws where the browser has no work of that name.
    const timeOf = (work) =>
      traceEvents
        .filter(({ name }) => name === work)
        .map(({ dur }) => dur / 1000)
        .reduce((sum, time) => sum + time);
    const bytes = await page.evaluate(() =>
      ['navigation', 'resource']
        .flatMap((type) => performance.getEntriesByType(type))
        .reduce((sum, { transferSize }) => sum + transferSize, 0),
    );
    return [
      {
        name: `a first visit, against ${LIMIT} KB`,
        limit: 1,
        ours: bytes / 1000,
        peer: LIMIT,
        unit: 'KB',
      },
      {
        name: 'reading functions again at the start, against reading the script',
        limit: 0.4,
        ours: timeOf('V8.ParseFunction'),
        peer: timeOf('v8.parseOnBackground'),
      },
    ];
  } finally {
    server.kill();
  }
}
