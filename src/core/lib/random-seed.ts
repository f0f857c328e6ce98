import { md5 } from 'js-md5';

/** A new seed for the random functions of a graph: 32 hexadecimal digits. */
export function generateRandomSeed(): string {
  if (!globalThis.crypto?.getRandomValues) return md5(String(Date.now()));
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
