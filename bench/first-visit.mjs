/** Adds up what a browser with an empty cache is sent until the page stands. */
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
    await page.goto(`${String(address).trim()}/calculator`, { waitUntil: 'networkidle' });
    await page.waitForFunction(() => globalThis.Calc);
    const bytes = await page.evaluate(() =>
      ['navigation', 'resource']
        .flatMap((type) => performance.getEntriesByType(type))
        .reduce((sum, { transferSize }) => sum + transferSize, 0),
    );
    const ours = bytes / 1000;
    const name = `a first visit, against ${LIMIT} KB`;
    return { name, ratio: ours / LIMIT, limit: 1, ours, peer: LIMIT, unit: 'KB' };
  } finally {
    server.kill();
  }
}
