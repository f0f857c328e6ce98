/** A whole server for tests: without a socket, with quick passwords, and with its mail at hand. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { createApp } from './app';
import type { Mail } from './mail';
import { createSite, type SiteOptions } from './site';

/**
 * Has no slash at the end, because request appends paths that begin with one and getMailedPath
 * cuts off exactly this many characters.
 */
export const ADDRESS = 'https://calculator.example';

/**
 * Must be called inside a running test, since it registers a clean-up there. The options are
 * spread last and replace the defaults: a test that passes its own send finds mails empty.
 */
export function startTestSite({
  data = mkdtempSync(join(tmpdir(), 'site-')),
  ...options
}: Partial<SiteOptions> = {}) {
  // This also deletes a folder that the test passed in itself.
  onTestFinished(() => rmSync(data, { recursive: true, force: true }));
  const mails: Mail[] = [];
  const site = createSite({
    data,
    getAddress: () => ADDRESS,
    getCommit: () => 'test',
    passwordCost: 4,
    send: async (mail) => void mails.push(mail),
    ...options,
  });
  const app = createApp(site);

  /** A browser with cookies of its own. */
  function openBrowser() {
    const cookies = new Map<string, string>();

    // The caller's headers come last, so they can replace the cookie or the origin. They must be a
    // plain object: spreading a Headers instance yields nothing.
    async function request(path: string, { headers, ...init }: RequestInit = {}) {
      const cookie = [...cookies].map((pair) => pair.join('=')).join('; ');
      const response = await app.request(ADDRESS + path, {
        ...init,
        headers: { cookie, origin: ADDRESS, ...headers },
      });
      // Attributes such as the path or the age are ignored: 'a=1; Path=/' stores a as 1. An empty
      // value counts as deletion.
      for (const line of response.headers.getSetCookie()) {
        const [, name, value] = /^([^=]+)=([^;]*)/.exec(line)!;
        if (value) cookies.set(name, value);
        else cookies.delete(name);
      }
      return response;
    }

    /** Asks as the page's scripts do. */
    const call = (path: string, { headers, ...init }: RequestInit = {}) =>
      request(path, { ...init, headers: { 'x-requested-with': 'XMLHttpRequest', ...headers } });

    function post(path: string, fields: Record<string, string> = {}, headers?: HeadersInit) {
      // The encoded form is pure ASCII, so its length in characters is also its length in bytes:
      // 'é' becomes '%C3%A9', six of each. The content-length below relies on that.
      const body = String(new URLSearchParams(fields));
      const type = 'application/x-www-form-urlencoded';
      return call(path, {
        method: 'POST',
        body,
        headers: { 'content-type': type, 'content-length': String(body.length), ...headers },
      });
    }

    // Throws on failure, so a test stops here and not at some later step. Cookies of the answer
    // stay in this browser.
    async function register(email: string) {
      const fields = { email, name: 'Ada', password: 'a long password', lang: 'en' };
      const { status } = await post('/account/register_xhr', fields);
      if (status !== 200) throw new Error(`Registering ${email} failed with status ${status}.`);
    }

    return {
      cookies,
      request,
      call,
      post,
      register,
      getJson: async (path: string) => (await call(path)).json(),
    };
  }

  /** The path behind the link of the latest mail. */
  const getMailedPath = () =>
    mails
      .at(-1)!
      .text.match(/https:\S+/)![0]
      .slice(ADDRESS.length);

  return { site, mails, openBrowser, getMailedPath };
}

export type Browser = ReturnType<ReturnType<typeof startTestSite>['openBrowser']>;

/**
 * Uses up the body, so the response cannot be read again afterwards.
 */
export async function readError(response: Response): Promise<string> {
  return (await response.json()).errors[0].message;
}
