/**
 * In milliseconds. What else waits is served then. Where pieces of work follow at once, one new connection
 * is taken between two of them, and a crowd of them keeps out everybody else.
 */
const LONGEST_PAUSE = 5;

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
    const start = performance.now();
    try {
      return await work();
    } finally {
      const pause = Math.min(performance.now() - start, LONGEST_PAUSE);
      const goOn = () => {
        this._running -= 1;
        this._startNext();
      };
      // The clock that timers go by stands still during the work.
      setImmediate(() => setTimeout(goOn, pause));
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
