/** Answers that go out piece by piece: who takes one slowly, or never, must not keep it in memory. */
import { createReadStream } from 'node:fs';
import { ReadableStream } from 'node:stream/web';
import { Turns } from './turns';

export type Piece = string | AsyncIterable<string | Uint8Array>;

/** Nothing runs before somebody reads: who asks for the head of an answer alone never does. */
export function inPieces(...pieces: Piece[]) {
  return ReadableStream.from(encode(pieces)) as globalThis.ReadableStream;
}

async function* encode(pieces: Piece[]) {
  for (const piece of pieces) {
    if (typeof piece === 'string') yield Buffer.from(piece);
    else for await (const part of piece) yield Buffer.from(part);
  }
}

/** In bytes. */
const PART = 512 * 1024;
const SMALL_PART = 64 * 1024;
/** Everybody waits while a large part is changed. */
const changing = new Turns(1);

/** A file, opened when its turn comes. With `change` it is read as text. */
export async function* readFile(path: string, change?: (text: string) => string) {
  if (!change) {
    yield* createReadStream(path);
    return;
  }
  for await (const text of createReadStream(path, { encoding: 'utf8', highWaterMark: PART })) {
    yield text.length > SMALL_PART ? await changing.take(path, () => change(text)) : change(text);
  }
}
