/**
 * Lets clients take turns at work that keeps the server busy. Whoever asks for a lot of it waits for
 * it; the others wait for one piece at most.
 */
export class Turns {
  private _waiting = new Map<string, (() => void)[]>();
  private _running = 0;

  /** `_most` pieces of work run at a time. */
  constructor(private _most: number) {}

  async take<T>(client: string, work: () => T | Promise<T>): Promise<T> {
    await new Promise<void>((resolve) => {
      const own = this._waiting.get(client);
      if (own) own.push(resolve);
      else this._waiting.set(client, [resolve]);
      this._startNext();
    });
    try {
      return await work();
    } finally {
      this._running -= 1;
      // Other requests come first.
      setImmediate(() => this._startNext());
    }
  }

  private _startNext() {
    const [next] = this._waiting;
    if (!next || this._running >= this._most) return;
    const [client, [start, ...others]] = next;
    this._waiting.delete(client);
    if (others.length > 0) this._waiting.set(client, others);
    this._running += 1;
    start();
  }
}
