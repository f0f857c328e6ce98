/** Comparing passwords, and how many wrong ones anybody may try. */
import type { Accounts, User } from './accounts';
import { Limit } from './limits';
import { Refusal } from './refusal';
import { type Context, getClientAddress } from './requests';
import { isPassword } from './secrets';
import type { Sessions } from './sessions';

export class Logins {
  /** A whole school may share one network address, so only what fails counts as a try in the end. */
  private _ofClient = new Limit(200, 15);
  private _atAccount = new Limit(10, 15);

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
    const target = `${browser ?? client} ${email.trim().toLowerCase()}`;
    if (!browser) this._ofClient.take(client);
    this._atAccount.check(target);
    const isRight =
      (await isPassword(client, password, user?.password, this._passwordCost)) &&
      // Another may have been set meanwhile.
      this._accounts.findByEmail(email)?.password === user!.password;
    // Counted only now: a class may log in to one account at once.
    this._atAccount.take(target);
    if (!isRight) throw new Refusal(403, 'login-wrong');
    if (!browser) this._ofClient.giveBack(client);
    this._atAccount.forget(target);
    return user!;
  }
}
