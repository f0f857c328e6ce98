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
  /** A whole school may sign up from one network address on its first day. */
  private _ofClient = new Limit(2000, 60);
  /** For each purpose apart, so that nobody uses up the mails that somebody else waits for. */
  private _toAddress = new Limit(5, 60);
  private _accounts: Accounts;
  private _links: MailLinks;

  constructor(private _site: Pick<Site, 'accounts' | 'links' | 'getAddress' | 'send'>) {
    this._accounts = _site.accounts;
    this._links = _site.links;
  }

  /** Counts a mail before it is sent, or refuses it. */
  count(context: Context, purpose: Purpose, email: string): void {
    const client = getClientAddress(context);
    this._ofClient.check(client);
    this._toAddress.take(nameMails(purpose, email));
    this._ofClient.take(client);
  }

  /** Counts a mail that may be missing. Tells whether it can be sent. */
  countIfPossible(context: Context, purpose: Purpose, email: string): boolean {
    this._ofClient.take(getClientAddress(context));
    const name = nameMails(purpose, email);
    if (this._toAddress.isReached(name)) return false;
    this._toAddress.take(name);
    return true;
  }

  async sendLink(context: Context, purpose: Purpose, userId: string): Promise<void> {
    const { lang, say } = speak(context.get('lang'));
    const { email } = this._accounts.get(userId);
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
      this._ofClient.giveBack(getClientAddress(context));
      throw error;
    }
  }

  /** For answers that do not depend on the mail. */
  sendLinkLater(context: Context, purpose: Purpose, userId: string): void {
    this.sendLink(context, purpose, userId).catch((error) =>
      console.error('Mail not sent:', error),
    );
  }
}

/** Whatever stands behind a plus sign, the mail comes to the same box. */
const nameMails = (purpose: Purpose, email: string) =>
  `${purpose} ${email
    .trim()
    .toLowerCase()
    .replace(/\+.*(?=@)/, '')}`;
