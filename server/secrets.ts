/** Random tokens, of which the server keeps only hashes, and the hashes of passwords. */
import { createHash, randomBytes, timingSafeEqual } from 'node:crypto';
import { scrypt } from './hash-threads';

export function createToken(): string {
  return randomBytes(32).toString('base64url');
}

/** Tokens have 256 random bits: a fast hash is enough for them. */
export function hashToken(token: string): string {
  return createHash('sha256').update(token).digest('base64url');
}

/** `cost` is the binary logarithm of the work; at 17 a password takes more than half a second. */
export async function hashPassword(password: string, cost: number): Promise<string> {
  const salt = randomBytes(16);
  const key = await deriveKey(password, salt, cost);
  return [cost, salt.toString('base64url'), Buffer.from(key).toString('base64url')].join('.');
}

/** Takes as long when there is no password to compare with. */
export async function isPassword(
  password: string,
  stored: string | null | undefined,
  cost: number,
): Promise<boolean> {
  const [storedCost, salt, key] = (stored ?? `${cost}..`).split('.');
  const derived = await deriveKey(password, Buffer.from(salt, 'base64url'), Number(storedCost));
  const expected = Buffer.from(key, 'base64url');
  return expected.length === derived.length && timingSafeEqual(expected, derived);
}

function deriveKey(password: string, salt: Buffer, cost: number): Promise<Uint8Array> {
  const N = 2 ** cost;
  const options = { N, r: 8, maxmem: 2 * 128 * N * 8 };
  return scrypt(password.normalize('NFKC'), salt, 32, options);
}
