import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { startTestSite } from './test-site';

test.for([
  ['torn', (file: string) => writeFileSync(file, readFileSync(file).fill(1, 5000, 20_000))],
  ['emptied', (file: string) => writeFileSync(file, '')],
  ['lost', (file: string) => rmSync(file)],
] as const)('a database that was %s gives way to its copy', async ([, damage]) => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { site, openBrowser } = startTestSite();
  const file = join(site.data, 'site.sqlite');
  await openBrowser().register('ada@example.org');
  await site.copyDatabase();
  await openBrowser().register('late@example.org');
  site.database.close();
  damage(file);
  const restored = startTestSite({ data: site.data }).site;
  expect(restored.accounts.findByEmail('ada@example.org')).toBeDefined();
  expect(restored.accounts.findByEmail('late@example.org')).toBeUndefined();
  restored.database.close();

  // Without a copy nobody starts anew on the remains.
  rmSync(join(site.data, 'site-copy.sqlite'));
  writeFileSync(file, 'x'.repeat(5000));
  expect(() => startTestSite({ data: site.data })).toThrow(/damaged/);
  errors.mockRestore();
});
