/** Graphs on their way to the server. They fill the memory while they arrive, and some never do. */
import { Refusal } from './refusal';
import { type Context, type Fields, getClientAddress, parseFields } from './requests';
import { Turns } from './turns';

/** What a piece takes beside its bytes. Some are sent byte by byte. */
const PIECE = 400;

/** Everybody waits while a graph of ten megabytes is read, so those above this size come one by one. */
const LARGE = 64 * 1024;

interface Arrival {
  client: string;
  /** What has come of it. */
  pieces: Uint8Array[];
  size: number;
  stop(): void;
}

export class Arrivals {
  /** In the order in which they began. */
  private _all = new Set<Arrival>();
  private _parsing = new Turns(1);

  /** `_most` bytes may be there from one network address. */
  constructor(private _most: number) {}

  /** Where too many have come, those that began first make room: nobody keeps others out by never ending. */
  async read(context: Context): Promise<Fields> {
    const client = getClientAddress(context);
    const reader = context.req.raw.body?.getReader();
    // Who has just gone needs no stopping.
    const stop = () => void reader?.cancel().catch(() => {});
    const arrival: Arrival = { client, pieces: [], size: 0, stop };
    const parse = () => {
      if (!this._all.has(arrival)) throw new Refusal(429, 'too-many-attempts', { minutes: 1 });
      return parseFields(context, Buffer.concat(arrival.pieces));
    };
    const readPiece = async () => (await reader?.read())?.value;
    this._all.add(arrival);
    try {
      for (let piece = await readPiece(); piece; piece = await readPiece()) {
        arrival.pieces.push(piece);
        arrival.size += piece.length + PIECE;
        this._makeRoom(client);
      }
      return await (arrival.size > LARGE ? this._parsing.take(client, parse) : parse());
    } finally {
      this._all.delete(arrival);
    }
  }

  private _makeRoom(client: string) {
    let size = 0;
    for (const arrival of this._all) if (arrival.client === client) size += arrival.size;
    for (const arrival of this._all) {
      if (size <= this._most) return;
      if (arrival.client !== client) continue;
      size -= arrival.size;
      this._all.delete(arrival);
      arrival.pieces = [];
      arrival.stop();
    }
  }
}
