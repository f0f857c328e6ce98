/** The door to the site's server: cookies go along, and a retired route counts as a failure. */
import $ from 'jquery';
import { site } from '#settings';

/** What a failed request leaves behind. */
export interface FailedRequest {
  /** 0 when no answer arrived. */
  status: number;
  responseText?: string;
  responseJSON?: unknown;
}

/** A deferred result with `done`, `fail`, `always` and `then`. */
export type Reply<T, Reason = FailedRequest> = JQuery.Promise<T, Reason>;

export type Fields = Record<string, string | boolean | null | undefined>;

export interface LoginPageOptions {
  /** The dialog that opens the page. */
  fromUI?: 'create' | 'login';
  teacher?: boolean;
}

interface ExchangeReply {
  success?: boolean;
  errors?: { message: string }[];
}

/** Stands before every path of the server. */
export const baseURL = site.serverAddress;

/** The answer must be JSON. */
export function getJSON<T>(path: string, fields: Fields = {}): Reply<T> {
  return request(path, fields, { dataType: 'json' });
}

export function post<T = unknown>(path: string, fields: Fields = {}): Reply<T> {
  return request(path, fields, { method: 'POST' });
}

/** Hands the reply on, or a failure if it says that the route is retired. */
export function handleDeprecatedRoute<T>(reply: T): T | Reply<never, T> {
  const isRetired = (reply as { routeDeprecated?: unknown } | undefined)?.routeDeprecated === true;
  return isRetired ? $.Deferred<never, T>().reject(reply).promise() : reply;
}

export function getGoogleLoginURL(options?: LoginPageOptions): string {
  return getLoginURL('/drive_api/calculator/login', options);
}

export function getAppleLoginURL(options?: LoginPageOptions): string {
  return getLoginURL('/apple_api/calculator/login', options);
}

/** For pages that run the sign-in with Google themselves. Fails with a text. */
export function exchangeGoogleAuthCode(code: string | undefined): Reply<void, string> {
  return exchange(code, () => `/account/google_auth?code=${encodeURIComponent(code!)}`);
}

/** For pages that run the sign-in with Apple themselves. Fails with a text. */
export function exchangeAppleAuth(
  auth: { jwt?: string; name?: string } | undefined,
): Reply<void, string> {
  return exchange(auth?.jwt, () => {
    const [name, jwt] = [auth!.name ?? '', auth!.jwt!].map(encodeURIComponent);
    return `/account/apple_auth?name=${name}&jwt=${jwt}`;
  });
}

function request<T>(path: string, fields: Fields, settings: JQuery.AjaxSettings): Reply<T> {
  // An absent field travels as an empty one; the library would leave it out.
  const data = Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, value ?? '']),
  );
  return $.ajax(baseURL + path, { ...settings, data, xhrFields: { withCredentials: true } }).then(
    handleDeprecatedRoute,
  ) as Reply<T>;
}

function getLoginURL(path: string, { fromUI = undefined, teacher = false }: LoginPageOptions = {}) {
  return `${baseURL}${path}?source=${fromUI ?? ''}${teacher ? '&teacher=true' : ''}`;
}

function exchange(token: string | undefined, getPath: () => string): Reply<void, string> {
  const result = $.Deferred<void, string>();
  if (!token) {
    setTimeout(() => result.reject('no auth code'), 1);
    return result.promise();
  }
  const settle = (body: ExchangeReply | undefined) => {
    if (body?.success === true) result.resolve();
    else result.reject(body?.errors?.[0]?.message ?? 'Internal Server Error');
  };
  getJSON<ExchangeReply>(getPath())
    .done(settle)
    .fail((failed) => settle((failed.responseJSON ?? failed) as ExchangeReply));
  return result.promise();
}
