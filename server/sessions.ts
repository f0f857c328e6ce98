/** Who is signed in: a random token in a cookie, and its hash in the database. */
import { deleteCookie, getCookie, setCookie } from 'hono/cookie';
import type { Database } from './database';
import { Refusal } from './refusal';
import type { Context } from './requests';
import { createToken, hashToken } from './secrets';

const COOKIE = 'session';
const DAYS = 90;

export class Sessions {
  constructor(
    private _database: Database,
    private _getAddress: () => string,
  ) {}

  start(context: Context, userId: string): void {
    this._drop(context);
    const token = createToken();
    const seconds = DAYS * 24 * 60 * 60;
    this._database
      .prepare('INSERT INTO sessions (tokenHash, userId, endTime) VALUES (?, ?, ?)')
      .run(hashToken(token), userId, Date.now() + seconds * 1000);
    setCookie(context, COOKIE, token, {
      httpOnly: true,
      sameSite: 'Lax',
      secure: this._getAddress().startsWith('https:'),
      path: '/',
      maxAge: seconds,
    });
  }

  findUserId(context: Context): string | undefined {
    const token = getCookie(context, COOKIE);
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

  end(context: Context): void {
    // The browser forgets it even where a full disk keeps the session.
    deleteCookie(context, COOKIE, { path: '/' });
    this._drop(context);
  }

  /** On every device. */
  endAll(userId: string): void {
    this._database.prepare('DELETE FROM sessions WHERE userId = ?').run(userId);
  }

  dropEnded(): void {
    this._database.prepare('DELETE FROM sessions WHERE endTime <= ?').run(Date.now());
  }

  private _drop(context: Context) {
    const token = getCookie(context, COOKIE);
    if (!token) return;
    this._database.prepare('DELETE FROM sessions WHERE tokenHash = ?').run(hashToken(token));
  }
}
