/** Slow hashes, on threads of their own: through those that Node has for it, files are read meanwhile. */
import type { ScryptOptions } from 'node:crypto';
import { once } from 'node:events';
import { availableParallelism, totalmem } from 'node:os';
import { Worker } from 'node:worker_threads';

/** What the hash of a password takes, in bytes. */
const HASH_MEMORY = 128 * 2 ** 20;

/**
 * A text, since the server is one file. Pages go before hashes where a thread has a priority of its own;
 * elsewhere it would be that of the whole server. A priority that is lower already may not be raised.
 */
const program = `
  const { scryptSync } = require('node:crypto');
  const { getPriority, setPriority } = require('node:os');
  const { parentPort } = require('node:worker_threads');
  if (process.platform === 'linux') setPriority(Math.max(10, getPriority()));
  parentPort.on('message', (input) => parentPort.postMessage(scryptSync(...input)));
`;

/** They stay for the next hashes: a thread takes long to start and 7 MB to keep. */
const resting: Worker[] = [];

/**
 * As many as three quarters of the processors and one of the memory are enough for. With all processors, hashes are
 * no faster and pages are slower.
 */
export function countHashThreads(): number {
  const memory = Math.min(totalmem(), process.constrainedMemory() || Number.POSITIVE_INFINITY);
  return Math.max(2, Math.floor(Math.min(0.75 * availableParallelism(), memory / 4 / HASH_MEMORY)));
}

export async function scrypt(
  ...input: [text: string, salt: Uint8Array, length: number, options: ScryptOptions]
): Promise<Uint8Array> {
  const worker = resting.pop() ?? new Worker(program, { eval: true });
  worker.ref();
  worker.postMessage(input);
  // Also throws what ends the thread.
  const [key] = await once(worker, 'message');
  // The server can end while it rests.
  worker.unref();
  resting.push(worker);
  return key;
}
