/*
 * Checks which seeds the shared factory accepts and that its keystream matches known bytes. In the
 * first test the order of the calls matters, since each hash continues the same stream.
 */
import { expect, test } from 'vitest';
import { init, next, nextSeed, RandomHashFactory } from '#lib/random_hash';

const seed = '0123456789abcdef0123456789abcdef';

// Needs a module that no other test has initialised.
test('there are no hashes without a good seed, and a bad one changes nothing', () => {
  expect(next).toThrow('Random Hash Factory not initialized');
  expect(nextSeed).toThrow('Random Hash Factory not initialized');
  expect(() => init(undefined)).toThrow(/128 bits/);
  init(seed);
  expect(next()).toBe('2xobxtksh0');
  // With 31 characters the constructor throws before the factory is replaced, so the old stream
  // goes on below.
  expect(() => init(seed.slice(1))).toThrow(/128 bits/);
  expect([next(), next()]).toEqual(['dkv1acupwy', 'gmqlvh8ibc']);
});

// The bytes are those of OpenSSL's cipher.
test('the keystream is that of the cipher, also for seeds that are longer than its key', () => {
  expect(new RandomHashFactory(seed).nextSeed()).toBe('dbfe5f38055fb629491fd10c93bcd601');
  // The last 44 of the 300 characters fold over the start of the 256-byte key.
  const long = Array.from({ length: 300 }, (_, i) => String.fromCharCode(97 + (i % 26))).join('');
  expect(new RandomHashFactory(long).nextSeed()).toBe('839227c68c5d15c48674af296d4abe24');
});
