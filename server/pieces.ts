/** Answers that go out piece by piece: who takes one slowly, or never, must not keep it in memory. */
import { Readable } from 'node:stream';

export type Piece = string | AsyncIterable<string | Uint8Array>;

export function inPieces(...pieces: Piece[]): ReadableStream {
  return Readable.toWeb(Readable.from(encode(pieces))) as ReadableStream;
}

async function* encode(pieces: Piece[]) {
  for (const piece of pieces) {
    if (typeof piece === 'string') yield Buffer.from(piece);
    else for await (const part of piece) yield Buffer.from(part);
  }
}

export async function* mapText(
  texts: AsyncIterable<string>,
  change: (text: string) => string,
): AsyncIterable<string> {
  for await (const text of texts) yield change(text);
}
