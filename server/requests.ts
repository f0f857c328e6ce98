/** What all routes need to know about a request. */
import { getConnInfo } from '@hono/node-server/conninfo';
import type { Context as HonoContext, MiddlewareHandler } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { server as settings } from '#settings';
import { Refusal } from './refusal';

export type Env = { Variables: { lang?: string }; Bindings: object };
export type Context = HonoContext<Env>;

/** Gives a posted field, trimmed of nothing; an absent one is empty. */
export type Fields = (name: string) => string;

const MAX_BODY = 10 * 1024 * 1024;

/** These take posts from other sites, and see to it themselves that no harm comes of it. */
const openToOtherSites = ['/api/v1/calculator/cross_origin_save', '/apple_api/calculator/callback'];

export async function readFields(context: Context): Promise<Fields> {
  const fields = new URLSearchParams(await context.req.text());
  if (fields.has('lang')) context.set('lang', fields.get('lang')!);
  return (name) => fields.get(name) ?? '';
}

/** Where the request comes from, for counting tries. */
export function getClientAddress(context: Context): string {
  const { clientAddressHeader } = settings;
  const named = clientAddressHeader ? context.req.header(clientAddressHeader) : undefined;
  if (named) return named;
  // Tests call the app without a socket.
  const isFromSocket = typeof context.env === 'object' && 'incoming' in context.env;
  return (isFromSocket && getConnInfo(context).remote.address) || 'unknown';
}

export function wantsPage(context: Context): boolean {
  return context.req.header('accept')?.includes('text/html') ?? false;
}

export const limitBody: MiddlewareHandler = bodyLimit({
  maxSize: MAX_BODY,
  onError: () => {
    throw new Refusal(413, 'request-too-big');
  },
});

/** Some browsers send cookies along with posts of other sites, so the sender must be this one. */
export function refuseOtherSites(getAddress: () => string): MiddlewareHandler {
  return async ({ req }, next) => {
    const isChange = req.method !== 'GET' && req.method !== 'HEAD';
    if (isChange && !openToOtherSites.includes(req.path)) {
      const origin = req.header('origin');
      const isForeign =
        origin === undefined
          ? isFromOtherSite(req.header('sec-fetch-site'))
          : !isOwnOrigin(origin, getAddress(), req.header('host'));
      if (isForeign) throw new Refusal(403, 'foreign-origin');
    }
    await next();
  };
}

export function isFromOtherSite(fetchSite: string | undefined): boolean {
  return fetchSite === 'cross-site' || fetchSite === 'same-site';
}

/** The origin may also be the word "null". A local server has several names. */
function isOwnOrigin(origin: string, address: string, host: string | undefined): boolean {
  if (!URL.canParse(origin)) return false;
  const url = new URL(origin);
  return url.origin === new URL(address).origin || url.host === host;
}
