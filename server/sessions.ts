/** Who is signed in: a random token in a cookie, and its hash in the database. */
import { Cookie } from './cookie';
import type { Database } from './database';
import { Refusal } from './refusal';
import { type Context, getClientAddress } from './requests';
import { createToken, hashToken } from './secrets';

const DAY = 24 * 60 * 60;
const SESSION = 90 * DAY;
const BROWSER = 365 * DAY;

export class Sessions {
  private _cookie: Cookie;
  /** Stays after a log-out. It opens nothing. */
  private _browserCookie: Cookie;

  constructor(
    private _database: Database,
    getAddress: () => string,
  ) {
    this._cookie = new Cookie('session', SESSION, getAddress);
    this._browserCookie = new Cookie('browser', BROWSER, getAddress);
  }

  start(context: Context, userId: string): void {
    this._drop(context);
    const token = createToken();
    this._database
      .prepare('INSERT INTO sessions (tokenHash, userId, endTime) VALUES (?, ?, ?)')
      .run(hashToken(token), userId, Date.now() + SESSION * 1000);
    this._cookie.write(context, token);
    this._rememberPlaces(context, userId);
  }

  findUserId(context: Context): string | undefined {
    const token = this._cookie.read(context);
    if (!token) return undefined;
    return this._database
      .prepare('SELECT userId FROM sessions WHERE tokenHash = ? AND endTime > ?')
      .pluck()
      .get(hashToken(token), Date.now()) as string | undefined;
  }

  /**
   * The user for whom the page acts. Somebody else may have logged in since it was opened, in another
   * window of the same browser: what it asks for is neither theirs nor in their name.
   */
  findPageUserId(context: Context): string | undefined {
    const userId = this.findUserId(context);
    const expected = context.req.header('x-user-id');
    if (userId && expected && expected !== userId) throw new Refusal(412, 'other-user');
    return userId;
  }

  requireUserId(context: Context): string {
    const userId = this.findPageUserId(context);
    if (!userId) throw new Refusal(401, 'not-signed-in');
    return userId;
  }

  /** A name for the browser, if the user has signed in with it before. */
  findBrowser(context: Context, userId: string): string | undefined {
    const token = this._browserCookie.read(context);
    return token ? this._findPlace(hashToken(token), userId) : undefined;
  }

  /** Whether the user has signed in from this network address lately. Some browsers forget all. */
  isAtKnownNetwork(context: Context, userId: string): boolean {
    return Boolean(this._findPlace(nameNetwork(context), userId));
  }

  end(context: Context): void {
    // The browser forgets it even where a full disk keeps the session.
    this._cookie.drop(context);
    this._drop(context);
  }

  /** On every device. Whoever was there before is a stranger from now on. */
  endAll(userId: string): void {
    for (const table of ['sessions', 'browsers']) {
      this._database.prepare(`DELETE FROM ${table} WHERE userId = ?`).run(userId);
    }
  }

  dropEnded(): void {
    for (const table of ['sessions', 'browsers']) {
      this._database.prepare(`DELETE FROM ${table} WHERE endTime <= ?`).run(Date.now());
    }
  }

  private _findPlace(name: string, userId: string): string | undefined {
    return this._database
      .prepare('SELECT tokenHash FROM browsers WHERE tokenHash = ? AND userId = ? AND endTime > ?')
      .pluck()
      .get(name, userId, Date.now()) as string | undefined;
  }

  private _rememberPlaces(context: Context, userId: string) {
    const token = this._browserCookie.read(context) || createToken();
    const [browserEnd, networkEnd] = [BROWSER, SESSION].map((time) => Date.now() + time * 1000);
    this._database
      .prepare(
        'INSERT OR REPLACE INTO browsers (tokenHash, userId, endTime) VALUES (?, ?, ?), (?, ?, ?)',
      )
      .run(hashToken(token), userId, browserEnd, nameNetwork(context), userId, networkEnd);
    this._browserCookie.write(context, token);
  }

  private _drop(context: Context) {
    const token = this._cookie.read(context);
    if (!token) return;
    this._database.prepare('DELETE FROM sessions WHERE tokenHash = ?').run(hashToken(token));
  }
}

/**
 * No cookie of a browser has such a hash. Of a whole one anybody could find the address, by trying all there
 * are: a million of them share these two letters.
 */
const nameNetwork = (context: Context) =>
  `network ${hashToken(getClientAddress(context)).slice(0, 2)}`;
