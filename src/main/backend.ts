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

/** In milliseconds. */
const longestWait = 10_000;
const unansweredPosts = new Set<Reply<unknown>>();

/** Says that the page itself asks, and not a link or a picture in a graph, nor another site. */
const headers = { 'X-Requested-With': 'XMLHttpRequest' };

let isPageLeft = false;
for (const type of ['pagehide', 'pageshow']) {
  // Modules that only need an address are also tested without a page.
  globalThis.addEventListener?.(type, () => {
    isPageLeft = type === 'pagehide';
  });
}

/** Stands before every path of the server. */
export const baseURL = site.serverAddress;

/** The answer must be JSON. */
export function getJSON<T>(path: string, fields: Fields = {}): Reply<T> {
  return request(path, fields, { dataType: 'json' });
}

export function post<T = unknown>(path: string, fields: Fields = {}): Reply<T> {
  if (isPageLeft) return postWithoutAnswer(path, fields);
  const reply = request<T>(path, fields, { method: 'POST' });
  unansweredPosts.add(reply);
  return reply.always(() => unansweredPosts.delete(reply));
}

/** Done when the server has answered all that it was told so far, or after some seconds. */
export function waitForAnswers(): JQuery.Promise<unknown> {
  const patience = new Promise((resolve) => setTimeout(resolve, longestWait));
  return $.when(Promise.race([Promise.allSettled(unansweredPosts), patience]));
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

/** Browsers drop the usual requests of a page that is being left. */
function postWithoutAnswer<T>(path: string, fields: Fields): Reply<T> {
  const body = new URLSearchParams(fillIn(fields));
  const result = $.Deferred<T, FailedRequest>();
  fetch(baseURL + path, { method: 'POST', headers, body, credentials: 'include', keepalive: true })
    .then(() => result.resolve(undefined as T))
    .catch(() => result.reject({ status: 0 }));
  return result.promise();
}

/** An absent field travels as an empty one; the library would leave it out. */
function fillIn(fields: Fields): Record<string, string> {
  return Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, String(value ?? '')]),
  );
}

function request<T>(path: string, fields: Fields, settings: JQuery.AjaxSettings): Reply<T> {
  const data = fillIn(fields);
  const xhrFields = { withCredentials: true };
  return $.ajax(baseURL + path, { ...settings, data, headers, xhrFields }).then(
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
