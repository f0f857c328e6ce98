/** Slow hashes, on threads of their own: through those that Node has for it, files are read meanwhile. */
import type { ScryptOptions } from 'node:crypto';
import { once } from 'node:events';
import { availableParallelism, totalmem } from 'node:os';
import { Worker } from 'node:worker_threads';

/** What the hash of a password takes, in bytes. */
const HASH_MEMORY = 128 * 2 ** 20;
/** A thread that has had no work for that long ends, in milliseconds. */
const LONGEST_REST = 60_000;

/**
 * A text, since the server is one file. Pages go before hashes where a thread has a priority of its own;
 * elsewhere it would be that of the whole server.
 */
const program = `
  const { scryptSync } = require('node:crypto');
  const { parentPort } = require('node:worker_threads');
  if (process.platform === 'linux') require('node:os').setPriority(10);
  parentPort.on('message', (input) => parentPort.postMessage(scryptSync(...input)));
`;

/** The last one to rest is the first to work again, so that those of a rush end after it. */
const resting: { worker: Worker; end: NodeJS.Timeout }[] = [];

/** As many as there are processors, where a quarter of the memory is enough for them. */
export function countHashThreads(): number {
  const memory = Math.min(totalmem(), process.constrainedMemory() || Number.POSITIVE_INFINITY);
  return Math.max(2, Math.min(availableParallelism(), Math.floor(memory / 4 / HASH_MEMORY)));
}

export async function scrypt(
  ...input: [text: string, salt: Uint8Array, length: number, options: ScryptOptions]
): Promise<Uint8Array> {
  const worker = wakeThread();
  worker.postMessage(input);
  // Also throws what ends the thread.
  const [key] = await once(worker, 'message');
  rest(worker);
  return key;
}

function wakeThread(): Worker {
  const thread = resting.pop();
  if (!thread) return new Worker(program, { eval: true });
  clearTimeout(thread.end);
  thread.worker.ref();
  return thread.worker;
}

/** Neither the thread nor its timer keeps the server from ending. */
function rest(worker: Worker) {
  worker.unref();
  const end = setTimeout(() => {
    resting.shift();
    worker.terminate();
  }, LONGEST_REST).unref();
  resting.push({ worker, end });
}
