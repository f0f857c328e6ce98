/** Passwords: their hashes take turns, and anybody may try only so many. */
import { type Accounts, readPassword, type User } from './accounts';
import { countHashThreads } from './hash-threads';
import { Limit } from './limits';
import { Refusal } from './refusal';
import { type Context, getClientAddress } from './requests';
import { hashPassword, isPassword } from './secrets';
import type { Sessions } from './sessions';
import { Turns } from './turns';

/**
 * A whole school may share one network address. So many wrong passwords for each account that is used there
 * count for it alone: nobody uses up the tries of all.
 */
const OWN_TRIES = 3;

/** In place of the id of an account that is being made. */
const NEW = 'new';

export class Logins {
  private _hashing = new Turns(countHashThreads());
  /** The accounts that have just had a turn. */
  private _served = new Limit(1, 5);
  private _atAccount = new Limit(10, 15);
  /** All other wrong passwords from a network address. */
  private _ofClient = new Limit(200, 15);

  constructor(
    private _accounts: Accounts,
    private _sessions: Sessions,
    private _passwordCost: number,
  ) {}

  /** The user with this address, whose password it must be. */
  async check(context: Context, email: string, password: string): Promise<User> {
    const user = this._accounts.findByEmail(email);
    const client = getClientAddress(context);
    // The wrong passwords of others keep nobody out of a browser that they have used before.
    const browser = user && this._sessions.findBrowser(context, user.id);
    const isKnown = browser || (user && this._sessions.isAtKnownNetwork(context, user.id));
    const target = `${browser ?? client} ${email.trim().toLowerCase()}`;
    let isOwnTry = false;
    const compare = () => {
      // Of a thousand wrong ones at once, only the first are compared.
      this._atAccount.check(target);
      isOwnTry = Boolean(browser || (isKnown && this._atAccount.getAmount(target) < OWN_TRIES));
      if (!isOwnTry) this._ofClient.check(client);
      return isPassword(password, user?.password, this._passwordCost);
    };
    // Strangers wait in one line: how long it takes must not tell them who has an account.
    const line = isKnown ? user!.id : undefined;
    const isRight =
      (await this._takeTurn(context, compare, line)) &&
      // Another may have been set meanwhile.
      this._accounts.findByEmail(email)?.password === user!.password;
    // Counted only now: a class may log in to one account at once.
    this._atAccount.take(target);
    if (!isRight) {
      if (user && !isOwnTry) this._ofClient.take(client);
      throw new Refusal(403, 'login-wrong');
    }
    this._atAccount.forget(target);
    return user!;
  }

  /** The hash of a new password, for an account that exists or a new one. */
  async hash(context: Context, text: string, userId = NEW): Promise<string> {
    const password = readPassword(text);
    return this._takeTurn(context, () => hashPassword(password, this._passwordCost), userId);
  }

  /**
   * Accounts take turns. Anybody can make many, so those with a confirmed address wait for no others, neither do
   * sign-ups, and who comes again and again holds up no first turn. Nobody waits for those who have gone meanwhile.
   */
  private _takeTurn<T>(context: Context, work: () => Promise<T>, userId?: string): Promise<T> {
    const start = () => {
      if (context.req.raw.signal.aborted) throw new Refusal(400, 'request-incomplete');
      return work();
    };
    const account = userId && userId !== NEW ? this._accounts.get(userId) : undefined;
    const isServed = account && this._served.isReached(account.id);
    if (account && !isServed) this._served.take(account.id);
    const line = [getClientAddress(context), userId === NEW, account?.isVerified, isServed];
    return this._hashing.take(line.join(' '), start, userId);
  }
}
