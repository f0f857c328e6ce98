/** What all routes need to know about a request. */
import { isIPv6 } from 'node:net';
import { parse } from 'node:querystring';
import { getConnInfo } from '@hono/node-server/conninfo';
import type { Context as HonoContext, MiddlewareHandler } from 'hono';
import { server as settings } from '#settings';
import { Refusal } from './refusal';

export type Env = { Variables: { lang?: string }; Bindings: object };
export type Context = HonoContext<Env>;

/** Gives a posted field, trimmed of nothing; an absent one is empty. */
export type Fields = (name: string) => string;

const MAX_GRAPH_BODY = 10 * 1024 * 1024;
const MAX_REPORT_BODY = 64 * 1024;
const MAX_BODY = 16 * 1024;

/** These bring a graph along. */
const graphPaths = ['save', 'cross_origin_save', 'email_feedback'].map(
  (name) => `/api/v1/calculator/${name}`,
);

/** These take posts from other sites, and see to it themselves that no harm comes of it. */
const openToOtherSites = ['/api/v1/calculator/cross_origin_save', '/apple_api/calculator/callback'];

/** More than any call has. */
const MAX_FIELDS = 30;
const [PLUS, BLANK] = Buffer.from('+ ');

export async function readFields(context: Context): Promise<Fields> {
  return parseFields(context, Buffer.from(await context.req.arrayBuffer()));
}

/** Ten megabytes of nothing but signs must not take long either. */
export function parseFields(context: Context, body: Buffer): Fields {
  for (let i = 0; i < body.length; i++) if (body[i] === PLUS) body[i] = BLANK;
  const fields = parse(body.toString(), '&', '=', { maxKeys: MAX_FIELDS });
  const read: Fields = (name) => [fields[name]].flat()[0] ?? '';
  if (read('lang')) context.set('lang', read('lang'));
  return read;
}

/** Where the request comes from, for counting tries. */
export function getClientAddress(context: Context): string {
  const { clientAddressHeader } = settings;
  const named = clientAddressHeader ? context.req.header(clientAddressHeader) : undefined;
  // A proxy adds what it sees at the end. What stands before came with the request.
  if (named) return nameNetwork(named.split(',').at(-1)!.trim());
  // Tests call the app without a socket.
  const isFromSocket = typeof context.env === 'object' && 'incoming' in context.env;
  return nameNetwork((isFromSocket && getConnInfo(context).remote.address) || 'unknown');
}

/** Who has one IPv6 address can use all that begin with the same four groups. */
function nameNetwork(text: string): string {
  // Some proxies name the port as well.
  const address = text.replace(/^\[(.*)\](:\d+)?$/, '$1').replace(/^([^:]+):\d+$/, '$1');
  // Those with a point stand for an address of the older kind.
  if (!isIPv6(address) || address.includes('.')) return address;
  const [start, end = []] = address.split('::').map((part) => part.split(':').filter(Boolean));
  const zeros = Array(8 - start.length - end.length).fill('0');
  return [...start, ...zeros, ...end].slice(0, 4).join(':');
}

/** For scripts of other sites. Browsers then keep the cookies of the signed-in user out of it. */
export function openToAnySite(context: HonoContext): void {
  context.header('access-control-allow-origin', '*');
  // Some sites load nothing that does not say so.
  context.header('cross-origin-resource-policy', 'cross-origin');
}

/** For answers that depend on who asks. */
export const keepOutOfCaches: MiddlewareHandler = async (context, next) => {
  context.header('cache-control', 'no-store');
  await next();
};

/** A page of ours in the language that the visitor came with. */
export function getPath({ req }: Context, path = '/calculator'): string {
  const lang = req.query('lang');
  return lang ? `${path}?${new URLSearchParams({ lang })}` : path;
}

export function wantsPage(context: Context): boolean {
  return context.req.header('accept')?.includes('text/html') ?? false;
}

/** How many bytes the request brings along. The connection takes no more than it has said. */
export function getBodySize({ req }: Context): number {
  return Number(req.header('content-length') ?? 0);
}

export const limitBody: MiddlewareHandler = (context, next) => {
  // A body that does not say its length would have to be read before it can be refused. Browsers say it.
  if (context.req.header('transfer-encoding')) throw new Refusal(411, 'request-incomplete');
  const most = getMaxBody(context.req.path);
  if (getBodySize(context) <= most) return next();
  throw new Refusal(413, most === MAX_GRAPH_BODY ? 'request-too-big' : 'request-incomplete');
};

function getMaxBody(path: string): number {
  if (graphPaths.includes(path)) return MAX_GRAPH_BODY;
  return path.startsWith('/api/v1/reports/') ? MAX_REPORT_BODY : MAX_BODY;
}

/** Some browsers send cookies along with posts of other sites, so the sender must be this one. */
export function refuseOtherSites(getAddress: () => string): MiddlewareHandler {
  let hasTold = false;
  return async ({ req }, next) => {
    const isChange = req.method !== 'GET' && req.method !== 'HEAD';
    if (isChange && !openToOtherSites.includes(req.path)) {
      const origin = req.header('origin');
      const fetchSite = req.header('sec-fetch-site');
      // In a browser only our own pages can bring this header along.
      if (!hasTold && origin && req.header('x-requested-with')) {
        hasTold = tellOfOtherAddress(origin, getAddress());
      }
      // Behind a proxy the browser may know better than we do which site is ours.
      const isForeign =
        origin === undefined
          ? isFromOtherSite(fetchSite)
          : fetchSite !== 'same-origin' && !isOwnOrigin(origin, getAddress(), req.header('host'));
      if (isForeign) throw new Refusal(403, 'foreign-origin');
    }
    await next();
  };
}

/** Visitors cannot know why they do not get in: only the administrator can help. */
function tellOfOtherAddress(origin: string, address: string): boolean {
  const isVisited = /^https?:\/\/(?!(localhost|127\.0\.0\.1|\[::1\])(:|$))/.test(origin);
  if (!isVisited || origin === new URL(address).origin) return false;
  console.error(
    `A visitor came by ${origin}, but links in mails lead to ${address}. If both are this server, set BASE_ADDRESS to the one that visitors use: otherwise logging in may fail.`,
  );
  return true;
}

/**
 * For what the page asks by script: links and pictures in graphs cannot bring this header along, and
 * other sites must not.
 */
export const refuseAllButPages: MiddlewareHandler = async ({ req }, next) => {
  if (!req.header('x-requested-with')) throw new Refusal(403, 'foreign-origin');
  await next();
};

function isFromOtherSite(fetchSite: string | undefined): boolean {
  return fetchSite === 'cross-site' || fetchSite === 'same-site';
}

/** The origin may also be the word "null". A local server has several names. */
function isOwnOrigin(origin: string, address: string, host: string | undefined): boolean {
  if (!URL.canParse(origin)) return false;
  const url = new URL(origin);
  return url.origin === new URL(address).origin || url.host === host;
}
