/** The routes of the server. Tests call it without a socket. */
import { readFileSync } from 'node:fs';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { languages } from './languages';
import { calculatorPage } from './page';

const SITE_FOLDER = 'build/site';

export function createApp(): Hono {
  const app = new Hono();
  const commit = readFileSync('build/commit', 'utf8');

  app.use(async ({ res }, next) => {
    await next();
    res.headers.set('x-content-type-options', 'nosniff');
    res.headers.set('referrer-policy', 'strict-origin-when-cross-origin');
  });
  app.get('/', (context) => {
    const { html, policy } = calculatorPage({ commit, loadData: {} });
    context.header('content-security-policy', policy);
    context.header('cache-control', 'no-store');
    return context.html(html);
  });
  app.get('/calculator', (context) => context.redirect('/'));
  app.route('/api/v1/calculator/language', languages());
  app.use('/assets/*', serveStatic({ root: SITE_FOLDER }));
  app.use('/api/*', serveStatic({ root: SITE_FOLDER }));
  app.notFound((context) => context.text('There is nothing at this address.', 404));
  return app;
}
