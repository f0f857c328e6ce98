/*
 * Damages the files of a test site in several ways and checks what the next start or the next copy
 * makes of them. Most tests register one user before a copy and another after it: who is still
 * there afterwards tells whether the database or its copy was used. The order of copying, closing
 * and damaging matters, since `openWhole` looks at the change time of the file and the copier at
 * the count of changes.
 */
import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { Damage } from './database';
import { startTestSite } from './test-site';

/**
 * The page size that SQLite uses by default.
 */
const PAGE = 4096;

/** Puts one page of the copy into the file: both are whole, but do not fit each other. */
function mix(file: string) {
  const [before, after] = [file.replace('.sqlite', '-copy.sqlite'), file].map((it) =>
    readFileSync(it),
  );
  const isSame = (start: number) =>
    before.subarray(start, start + PAGE).equals(after.subarray(start, start + PAGE));
  // The first page is left alone: its head counts the changes, so it differs after any write.
  let start = PAGE;
  // Needs a change made after the copy. Two equal files would keep it running, as the empty ranges
  // behind their ends are equal, too.
  while (isSame(start)) start += PAGE;
  before.copy(after, start, start, start + PAGE);
  writeFileSync(file, after);
}

test.for([
  ['copied in the middle of a change', mix],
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
  site.close();
  // Harm done after the end changes the time that `closeDatabase` noted, so the start makes the
  // thorough check, which finds pages that do not fit.
  damage(file);
  const restored = startTestSite({ data: site.data }).site;
  expect(restored.accounts.findByEmail('ada@example.org')).toBeDefined();
  expect(restored.accounts.findByEmail('late@example.org')).toBeUndefined();
  restored.database.close();

  // Until there is a new copy, nobody starts anew on the remains.
  writeFileSync(file, 'x'.repeat(5000));
  // The start before has renamed the copy to replace the database, so none is left to go back to.
  expect(() => startTestSite({ data: site.data })).toThrow(/damaged/);
  errors.mockRestore();
});

test.for([
  ['damaged', true, (content: Buffer) => content.fill(1, 5000, 20_000)],
  ['overwritten', false, (content: Buffer) => content.fill(1)],
  ['emptied', false, () => ''],
] as const)(
  'a database that is %s under a running server does not reach the copy',
  async ([, isInUse, harm]) => {
    const errors = vi.spyOn(console, 'error').mockReturnValue();
    const { site, openBrowser } = startTestSite();
    await openBrowser().register('ada@example.org');
    await site.copyDatabase();
    // Without this the count of changes is that of the last copy, and only `isNew` still looks
    // into the file.
    if (isInUse) await openBrowser().register('late@example.org');
    const file = join(site.data, 'site.sqlite');
    const content = readFileSync(file);
    // Counts the changes: the server reads again what it has in memory.
    content[27] += 1;
    writeFileSync(file, harm(content));
    await expect(site.copyDatabase()).rejects.toBeInstanceOf(Damage);
    site.close();
    const restored = startTestSite({ data: site.data }).site;
    expect(restored.accounts.findByEmail('ada@example.org')).toBeDefined();
    restored.database.close();
    errors.mockRestore();
  },
);

test('a copy that stays empty neither ends the server nor replaces the last one', async () => {
  const { site, openBrowser } = startTestSite();
  await site.copyDatabase();
  const file = join(site.data, 'site-copy.sqlite');
  const last = readFileSync(file);
  // With nothing changed, the copier would return before it came to the backup.
  await openBrowser().register('ada@example.org');
  // As while another program locks the database.
  site.database.backup = async () => ({ totalPages: 0, remainingPages: 0 });
  // The empty file fails the check as if it were damaged, but the database itself proves whole, so
  // the error must not be a `Damage`.
  await expect(site.copyDatabase()).rejects.not.toBeInstanceOf(Damage);
  expect(readFileSync(file).equals(last)).toBe(true);
});

test('what a damaged database still holds outlasts a damaged copy and later losses', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { site } = startTestSite();
  await site.copyDatabase();
  site.close();
  const [file, copy] = ['site.sqlite', 'site-copy.sqlite'].map((name) => join(site.data, name));
  const whole = readFileSync(copy);
  const start = () => startTestSite({ data: site.data }).site.database.close();
  writeFileSync(file, 'remains'.repeat(1000));
  writeFileSync(copy, 'damaged'.repeat(1000));
  expect(start).toThrow(/no whole copy/);
  // The first round sets the remains aside under a name with the time. The second loses the
  // database again, and what it sets aside must not replace them.
  for (let loss = 0; loss < 2; loss++) {
    writeFileSync(copy, whole);
    start();
    rmSync(file);
  }
  const kept = readdirSync(site.data).filter((name) => name.startsWith('site-damaged'));
  const texts = kept.map((name) => readFileSync(join(site.data, name), 'utf8'));
  expect(texts).toContain('remains'.repeat(1000));
  errors.mockRestore();
});
