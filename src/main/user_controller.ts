/**
 * Who is signed in, and the way of every account action to the server. Views read the getters;
 * "triggerRender" tells them to look again.
 */
import $ from 'jquery';
import { ObservableModelShim } from '#lib/observable-model-shim';
import { getParameter } from '#lib/urlparser';
import type { Credentials, EmailChange, Registration, UserInfo } from '#main/account_backend';
import * as Backend from '#main/account_backend';
import { baseURL, type LoginPageOptions, type Reply } from '#main/backend';

interface Language {
  lang: string;
}

/** How long a failure shows, in milliseconds. */
const failureTime = 2000;

export class UserController extends ObservableModelShim {
  loggedIn = false;
  loggingOut = false;
  logoutFailed = false;
  /** The server has ended the session on its own. */
  sessionExpired = false;
  consentingToPrivacy = false;
  privacyConsentFailed = false;
  userId = '';
  name = '';
  email = '';
  teacher = false;
  verificationStatus = '';
  subscriptions: string[] = [];
  /** Anything but an empty value is a consent. */
  privacyConsent: unknown = null;

  constructor() {
    super();
    // Another window of the browser may have changed the user: the server then refuses to act.
    $(document).on('ajaxSend', (_event, request, { url }) => {
      if (this.userId && isOwnServer(url)) request.setRequestHeader('x-user-id', this.userId);
    });
    $(document).on('ajaxError', (_event, reply, { url }) => {
      if (this.loggingOut || !isOwnServer(url)) return;
      // Logging out must not lead to logging out.
      if (reply.status === 401 && !url.endsWith('/account/logout_xhr')) {
        this.sessionExpired ||= this.loggedIn;
        this.logout();
      }
      if (reply.status === 412) this.askServerIfLoggedIn();
    });
  }

  // Signing in and out

  lumaroLogin(credentials: Credentials & Language): Reply<UserInfo> {
    return Backend.fetchUser(credentials).done((user) => this.completeLogin(user));
  }

  /** A popup asks for the password; `listenForLoginRequests` opens it. */
  googleLogin(options: LoginPageOptions): void {
    this.triggerEvent('googleLogin', options);
  }

  appleLogin(options: LoginPageOptions): void {
    this.triggerEvent('appleLogin', options);
  }

  askServerIfLoggedIn(): Reply<unknown> {
    return Backend.askServerIfLoggedIn().then(
      (user) => this.completeLogin(user),
      () => this.logout(),
    ) as Reply<unknown>;
  }

  driveCallback(): Reply<unknown> {
    return this.askServerIfLoggedIn();
  }

  createAccount(registration: Registration): Reply<UserInfo> {
    return Backend.registerUser(registration).done((user) => this.completeLogin(user));
  }

  completeLogin(user: UserInfo): void {
    this.loggedIn = true;
    this.sessionExpired = false;
    this._takeUser(user);
    this._announce('loginChanged', 'userUpdated');
  }

  logout(): Reply<unknown> {
    this.loggingOut = true;
    this._announce('logout');
    return Backend.logout()
      .done(() => this.completeLogout())
      .fail(() => this._showFailure('logoutFailed'))
      .always(() => {
        this.loggingOut = false;
        this._announce();
      });
  }

  completeLogout(): void {
    this.loggedIn = false;
    this.logoutFailed = false;
    this._takeUser({ privacyConsent: null });
    this._announce('loginChanged', 'userUpdated');
  }

  // Changes of the account

  setName(change: { name: string } & Language): Reply<UserInfo> {
    return Backend.setName(change).done(({ name }) => {
      this.name = name ?? '';
      this._announce('userUpdated');
    });
  }

  checkPendingDeletion(account: { email: string } & Language): Reply<{ pendingDeletion: boolean }> {
    return Backend.checkPendingDeletion(account);
  }

  recoverPassword(account: { email: string } & Language): Reply<unknown> {
    return Backend.recoverPassword(account);
  }

  initiateAccountDeletion(language: Language): Reply<unknown> {
    return Backend.initiateAccountDeletion(language);
  }

  initiateEmailChange(language: Language): Reply<unknown> {
    return Backend.initiateEmailChange(language);
  }

  /** The token of the mailed link that opened this page. */
  getEmailChangeToken(): string | undefined {
    return getParameter(window.location.search, 'changeToken');
  }

  /** The server signs its owner in with it, whoever was signed in before. */
  setEmail(change: EmailChange): Reply<UserInfo> {
    return Backend.setEmail(change).done((user) => {
      if (!this.loggedIn || user.userId !== this.userId) this.completeLogin(user);
      this.email = change.newEmail ?? '';
      this.verificationStatus = 'VERIFYING';
      this._announce('userUpdated');
    });
  }

  setPrivacyConsent(language: Language): Reply<UserInfo> {
    this.consentingToPrivacy = true;
    this._announce();
    return Backend.setPrivacyConsent(language)
      .done((user) => this.completePrivacyConsent(user))
      .fail(() => this._showFailure('privacyConsentFailed'))
      .always(() => {
        this.consentingToPrivacy = false;
        this._announce();
      });
  }

  completePrivacyConsent({ privacyConsent }: UserInfo): void {
    this.privacyConsent = privacyConsent;
    this._announce('userUpdated');
  }

  // What views read

  isLoggedIn(): boolean {
    return this.loggedIn;
  }

  isLoggingOut(): boolean {
    return this.loggingOut;
  }

  /** Tells whether the user has been logged out without having asked for it. */
  didSessionExpire(): boolean {
    return this.sessionExpired && !this.loggedIn;
  }

  dismissExpiry(): void {
    this.sessionExpired = false;
    this._announce();
  }

  didLogoutFail(): boolean {
    return this.logoutFailed;
  }

  isConsentingToPrivacy(): boolean {
    return this.consentingToPrivacy;
  }

  didPrivacyConsentFail(): boolean {
    return this.privacyConsentFailed;
  }

  hasConsentedToCollection(): boolean {
    return Boolean(this.privacyConsent);
  }

  isTeacher(): boolean {
    return this.teacher;
  }

  getUserId(): string {
    return this.userId;
  }

  getEmail(): string {
    return this.email;
  }

  getFullName(): string {
    return this.name;
  }

  getFirstName(): string {
    return computeFirstName(this.name);
  }

  getSubscriptions(): string[] {
    return this.subscriptions;
  }

  getVerificationStatus(): string {
    return this.verificationStatus;
  }

  getUserAsJSON(): Partial<UserInfo> | undefined {
    if (!this.loggedIn) return undefined;
    const { email, name, verificationStatus, subscriptions, privacyConsent } = this;
    return { email, name, verificationStatus, subscriptions, privacyConsent };
  }

  private _takeUser(user: Partial<UserInfo>): void {
    this.userId = user.userId ?? '';
    this.name = user.name ?? '';
    this.email = user.email ?? '';
    this.verificationStatus = user.verificationStatus ?? '';
    this.subscriptions = user.subscriptions ?? [];
    this.privacyConsent = user.privacyConsent;
    this.teacher = Boolean(user.isTeacher);
  }

  private _showFailure(flag: 'logoutFailed' | 'privacyConsentFailed'): void {
    this[flag] = true;
    this._announce();
    setTimeout(() => {
      this[flag] = false;
      this._announce();
    }, failureTime);
  }

  private _announce(...events: string[]): void {
    for (const event of [...events, 'triggerRender']) this.triggerEvent(event);
  }
}

/** The first word, if it can stand for a first name; else all of it. */
export function computeFirstName(name: string | undefined): string {
  if (!name) return '';
  const [first] = name.split(' ');
  return /[\d@_&.']/.test(name) || first.length < 3 ? name : first;
}

/** Other servers know nothing of the session. */
function isOwnServer(url: string): boolean {
  const { href } = window.location;
  return new URL(url, href).origin === new URL(baseURL || '/', href).origin;
}
