/** The server's calls for accounts. */
import $ from 'jquery';
import { getJSON, post, type Reply, waitForAnswers } from '#main/backend';

/** The user who is signed in, as the server describes them. */
export interface UserInfo {
  userId: string;
  name: string;
  email: string;
  subscriptions?: string[];
  verificationStatus?: string;
  /** Anything but an empty value means that the user agrees to the storing of their data. */
  privacyConsent?: unknown;
  isTeacher?: boolean;
}

export interface Credentials {
  email: string;
  password: string;
}

interface Language {
  /** The code of the interface language, in which the server answers. */
  lang: string;
}

export interface Registration extends Credentials, Language {
  name: string;
  teacher?: boolean;
}

export interface EmailChange extends Language {
  changeToken: string;
  password: string;
  newEmail: string;
}

export interface ContestEntry extends Language {
  name: string;
  email: string;
  url: string;
  ageGroup: string;
  country: string;
  overwrite: boolean;
}

/** What the user has just saved must reach the server before it forgets who they are. */
export function logout(): Reply<unknown> {
  return waitForAnswers().then(() => post('/account/logout_xhr')) as Reply<unknown>;
}

/** Logs in anew, whoever was logged in before. */
export function fetchUser({ email, password, lang }: Credentials & Language): Reply<UserInfo> {
  const login = () => post('/account/login_xhr', { email, password, lang });
  return logout()
    .then(login, login)
    .then(() => getUserInfo({ lang })) as Reply<UserInfo>;
}

export function getUserInfo({ lang }: Language): Reply<UserInfo> {
  return getJSON('/account/user_info', { lang });
}

/** Fails for a visitor, and spares them the log-out that a 401 brings. */
export function askServerIfLoggedIn(): Reply<UserInfo> {
  return getJSON<UserInfo | { loggedIn: false }>('/account/user_info?no401').then((reply) =>
    'loggedIn' in reply && reply.loggedIn === false ? $.Deferred().reject(reply) : reply,
  ) as Reply<UserInfo>;
}

export function checkPendingDeletion({
  email,
  lang,
}: { email: string } & Language): Reply<{ pendingDeletion: boolean }> {
  return post('/account/check_account_status', { email, lang });
}

export function registerUser(registration: Registration): Reply<UserInfo> {
  const { teacher, ...fields } = registration;
  const role = teacher ? { teacher } : {};
  return thenUserInfo(post('/account/register_xhr', { ...fields, ...role }), fields.lang);
}

export function setName({ name, lang }: { name: string } & Language): Reply<UserInfo> {
  return thenUserInfo(post('/account/change_name', { name, lang }), lang);
}

/** The server sends a link for choosing a new password. */
export function recoverPassword({ email, lang }: { email: string } & Language): Reply<unknown> {
  return post('/account/recover_xhr', { email, lang });
}

/** The server sends a link for deleting the account. */
export function initiateAccountDeletion({ lang }: Language): Reply<unknown> {
  return getJSON('/account/initiate_delete_account', { lang });
}

/** The server sends a link back to the page, with the token for `setEmail`. */
export function initiateEmailChange({ lang }: Language): Reply<unknown> {
  return getJSON('/account/initiate_email_change', { lang });
}

/** Fails with status 409 when the address belongs to another account. */
export function setEmail(change: EmailChange): Reply<UserInfo> {
  return thenUserInfo(post('/account/set_email', { ...change }), change.lang);
}

export function setPrivacyConsent({ lang }: Language): Reply<UserInfo> {
  return thenUserInfo(post('/account/set_privacy_consent', { lang }), lang);
}

export function submitArtContestEntry(
  entry: ContestEntry,
): Reply<{ success?: boolean; previousSubmissionURL?: string }> {
  return post('/account/submit_art_contest_entry', { ...entry });
}

function thenUserInfo(reply: Reply<unknown>, lang: string): Reply<UserInfo> {
  return reply.then(() => getUserInfo({ lang })) as Reply<UserInfo>;
}
