/** Answers that go out piece by piece: who takes one slowly, or never, must not keep it in memory. */
import { createReadStream } from 'node:fs';
import { ReadableStream } from 'node:stream/web';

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

/** A file, opened when its turn comes. With `change` it is read as text. */
export async function* readFile(path: string, change?: (text: string) => string) {
  if (!change) yield* createReadStream(path);
  else for await (const text of createReadStream(path, 'utf8')) yield change(text);
}
