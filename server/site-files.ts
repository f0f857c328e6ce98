/** The scripts and styles that the build made, in the compressed form that it made too. */
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { type Env, openToAnySite } from './requests';

const FOLDER = `${process.env.BUILD || 'build'}/site`;
const YEAR = 365 * 24 * 60 * 60;

/**
 * What the site's own pages ask for bears the name of the build as its query, and browsers keep it for
 * good. Host pages name no build: their visitors ask each time whether there is a new one.
 */
export function siteFiles(getCommit: () => string): Hono<Env> {
  const files = serveStatic<Env>({
    root: FOLDER,
    precompressed: true,
    onFound(_path, context) {
      const commit = getCommit();
      const isNamed = new URL(context.req.url).search === `?${commit}`;
      context.header('cache-control', isNamed ? `public, max-age=${YEAR}, immutable` : 'no-cache');
      context.header('etag', nameVersion(commit));
      openToAnySite(context);
    },
  });
  const app = new Hono<Env>();
  app.use((context, next) => {
    const isKnown = context.req.header('if-none-match') === nameVersion(getCommit());
    return isKnown ? Promise.resolve(context.body(null, 304)) : files(context, next);
  });
  return app;
}

const nameVersion = (commit: string) => `W/"${commit}"`;
