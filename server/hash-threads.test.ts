import { scryptSync } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { expect, test, vi } from 'vitest';
import { countHashThreads, scrypt } from './hash-threads';

const salt = new Uint8Array(16);

test('files are read while many hashes are made', async () => {
  const options = { N: 2 ** 12, r: 8, p: 10 };
  let done = 0;
  const hashes = Array.from({ length: 8 }, async () => {
    const key = await scrypt('password', salt, 32, options);
    done += 1;
    return key;
  });
  await readFile('package.json');
  expect(done).toBe(0);
  const expected = new Uint8Array(scryptSync('password', salt, 32, options));
  for (const key of await Promise.all(hashes)) expect(key).toEqual(expected);
});

test('what ends a thread is told, and the next hash has another one', async () => {
  await expect(scrypt('password', salt, 32, { N: 3 })).rejects.toThrow(/scrypt/i);
  expect(await scrypt('password', salt, 32, { N: 2 })).toHaveLength(32);
});

test('a machine with little memory makes two hashes at a time', () => {
  const memory = vi.spyOn(process, 'constrainedMemory').mockReturnValue(2 ** 30);
  expect(countHashThreads()).toBe(2);
  memory.mockRestore();
});
