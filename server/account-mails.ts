/** Mails with links for the owners of accounts, and how many of them anybody may cause. */
import type { Accounts } from './accounts';
import { Limit } from './limits';
import type { MailLinks, Purpose } from './mail-links';
import { speak } from './messages';
import { type Context, getClientAddress } from './requests';
import type { Site } from './site';

/** The page to which the link of each mail leads, and the name under which it gets the token. */
const linkTargets: Record<Purpose, [path: string, name: string]> = {
  'new-password': ['/account/new-password', 'token'],
  'delete-account': ['/account/delete', 'token'],
  'change-email': ['/calculator', 'changeToken'],
  'confirm-email': ['/account/confirm-email', 'token'],
};

export class AccountMails {
  /** Those that were sent. A whole school may sign up from one network address on its first day. */
  private _ofClient = new Limit(2000, 60);
  /** For each purpose apart, so that nobody uses up the mails that somebody else waits for. */
  private _toAddress = new Limit(5, 60);
  private _accounts: Accounts;
  private _links: MailLinks;

  constructor(private _site: Pick<Site, 'accounts' | 'links' | 'getAddress' | 'send'>) {
    this._accounts = _site.accounts;
    this._links = _site.links;
  }

  /** Counts that somebody asks for a mail, or refuses it. There may be nobody to whom it could be sent. */
  count(context: Context, purpose: Purpose, email: string): void {
    this._ofClient.check(this._nameSender(context, email));
    this._toAddress.take(nameMails(purpose, email));
  }

  /** For an address that was just given. Where there were too many mails, this one is missing. */
  askToConfirm(context: Context, userId: string): void {
    const { email } = this._accounts.get(userId);
    const name = nameMails('confirm-email', email);
    const sender = this._nameSender(context, email);
    if (this._ofClient.isReached(sender) || this._toAddress.isReached(name)) return;
    this._toAddress.take(name);
    this.sendLinkLater(context, 'confirm-email', userId);
  }

  async sendLink(context: Context, purpose: Purpose, userId: string): Promise<void> {
    const { lang, say } = speak(context.get('lang'));
    const { email } = this._accounts.get(userId);
    const sender = this._nameSender(context, email);
    this._ofClient.take(sender);
    const [path, name] = linkTargets[purpose];
    const query = new URLSearchParams({ lang, [name]: this._links.create(purpose, userId) });
    const link = `${this._site.getAddress()}${path}?${query}`;
    try {
      await this._site.send({
        to: email,
        subject: say(`mail-${purpose}-subject`),
        text: say(`mail-${purpose}`, { link }),
      });
    } catch (error) {
      this._toAddress.giveBack(nameMails(purpose, email));
      this._ofClient.giveBack(sender);
      throw error;
    }
  }

  /** For answers that do not depend on the mail. */
  sendLinkLater(context: Context, purpose: Purpose, userId: string): void {
    this.sendLink(context, purpose, userId).catch((error) =>
      console.error('Mail not sent:', error),
    );
  }

  /**
   * Anybody can make accounts and cause mails to them. Those to confirmed addresses count apart, so that
   * their owners always get a new password.
   */
  private _nameSender(context: Context, email: string) {
    const isConfirmed = Boolean(this._accounts.findByEmail(email)?.isVerified);
    return `${getClientAddress(context)} ${isConfirmed}`;
  }
}

/**
 * Whatever stands behind a plus sign, the mail comes to the same box. All these names count as one, but apart
 * from the plain one, whose mails nobody can use up by others.
 */
const nameMails = (purpose: Purpose, email: string) =>
  `${purpose} ${email
    .trim()
    .toLowerCase()
    .replace(/\+.*(?=@)/, '+')}`;
