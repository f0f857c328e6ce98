/** A cookie that no script can read and, where the site has an https address, no other host can set. */
import { deleteCookie, getCookie, setCookie } from 'hono/cookie';
import type { Context } from './requests';

export class Cookie {
  constructor(
    private _name: string,
    private _seconds: number,
    private _getAddress: () => string,
    /** Whether posts from other sites bring it along. */
    private _followsPosts = false,
  ) {}

  read(context: Context): string | undefined {
    return this._isSecure()
      ? getCookie(context, this._name, 'host')
      : getCookie(context, this._name);
  }

  write(context: Context, value: string): void {
    setCookie(context, this._name, value, {
      httpOnly: true,
      // Without encryption browsers take it only like this.
      sameSite: this._followsPosts && this._isSecure() ? 'None' : 'Lax',
      maxAge: this._seconds,
      ...this._getPlace(),
    });
  }

  drop(context: Context): void {
    deleteCookie(context, this._name, this._getPlace());
  }

  private _isSecure() {
    return this._getAddress().startsWith('https:');
  }

  private _getPlace() {
    return this._isSecure() ? ({ prefix: 'host', secure: true } as const) : { path: '/' };
  }
}
