/** What the server writes into the page: the signed-in user and what to open. */
import type { UserInfo } from '#main/account_backend';
import type { SavedGraphJSON } from '#main/graph';

/** A site whose accounts can be used here, too. */
export type SignInSite = 'google' | 'apple';

export interface LoadData {
  /** At least 32 random characters, fresh with every load. */
  seed: string;
  user?: UserInfo;
  graph?: SavedGraphJSON;
  /** An expression to start with when no graph is given. */
  latex?: string;
  /** The address that a mailed link, which has opened the page, is for changing. */
  emailToChange?: string;
  signInSites?: SignInSite[];
}

const text = globalThis.document?.body?.getAttribute('data-load-data');

const loadData: LoadData | undefined = text ? JSON.parse(text) : undefined;
export default loadData;
