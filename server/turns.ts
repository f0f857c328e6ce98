/**
 * In milliseconds. What else waits is served then. Where pieces of work follow at once, one new connection
 * is taken between two of them, and a crowd of them keeps out everybody else.
 */
const LONGEST_PAUSE = 5;

/**
 * Lets clients take turns at work that keeps the server busy, and the accounts behind one network address
 * take turns at those of the address. Whoever asks for a lot of it waits for it; the others wait for a
 * piece of each.
 */
export class Turns {
  /** By client, then by account. */
  private _waiting = new Map<string, Map<string, (() => void)[]>>();
  private _running = 0;

  /** `_most` pieces of work run at a time. */
  constructor(private _most: number) {}

  async take<T>(client: string, work: () => T | Promise<T>, account = ''): Promise<T> {
    await new Promise<void>((resolve) => {
      const accounts = this._waiting.get(client) ?? new Map<string, (() => void)[]>();
      const calls = accounts.get(account) ?? [];
      calls.push(resolve);
      this._waiting.set(client, accounts.set(account, calls));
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
    const [client, accounts] = next;
    const [[account, calls]] = accounts;
    // By chance the first or the last: a heap of calls holds up neither who came before nor who comes after.
    const start = Math.random() < 0.5 ? calls.shift()! : calls.pop()!;
    accounts.delete(account);
    if (calls.length > 0) accounts.set(account, calls);
    this._waiting.delete(client);
    if (accounts.size > 0) this._waiting.set(client, accounts);
    this._running += 1;
    start();
  }
}
