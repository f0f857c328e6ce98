/** Graphs on their way to the server. They fill the memory while they arrive, and some never do. */
import { Refusal } from './refusal';

interface Arrival {
  client: string;
  size: number;
  giveUp(): void;
}

export class Arrivals {
  /** In the order in which they began. */
  private _all = new Set<Arrival>();

  /** `_most` bytes may be on their way from one network address. */
  constructor(private _most: number) {}

  /** Where there are too many, those that began first make room: nobody keeps others out by sending slowly. */
  wait<T>(client: string, size: number, read: () => Promise<T>): Promise<T> {
    return new Promise((resolve, reject) => {
      const giveUp = () => reject(new Refusal(429, 'too-many-attempts', { minutes: 1 }));
      const arrival = { client, size, giveUp };
      this._all.add(arrival);
      this._makeRoom(client);
      read()
        .then(resolve, reject)
        .finally(() => this._all.delete(arrival));
    });
  }

  private _makeRoom(client: string) {
    const own = [...this._all].filter((it) => it.client === client);
    let size = own.reduce((sum, it) => sum + it.size, 0);
    for (const arrival of own) {
      if (size <= this._most) return;
      size -= arrival.size;
      this._all.delete(arrival);
      arrival.giveUp();
    }
  }
}
