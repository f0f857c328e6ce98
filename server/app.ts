/** The routes of the server. Tests call it without a socket. */
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { etag } from 'hono/etag';
import { html } from 'hono/html';
import { accountCalls } from './account-calls';
import { accountPages } from './account-pages';
import { calculatorPages, graphFiles } from './calculator-pages';
import { graphCalls } from './graph-calls';
import { languages } from './languages';
import { speak } from './messages';
import { Refusal } from './refusal';
import { reports } from './reports';
import { type Context, type Env, limitBody, refuseOtherSites, wantsPage } from './requests';
import { signInExchanges, signInPages } from './sign-in';
import type { Site } from './site';
import { sitePages } from './site-pages';
import { smallPage } from './small-page';

const SITE_FOLDER = `${process.env.BUILD || 'build'}/site`;

export function createApp(site: Site): Hono<Env> {
  const app = new Hono<Env>({ strict: false });

  app.use(async (context, next) => {
    const spoken = context.req.header('accept-language')?.split(/[,;]/)[0];
    context.set('lang', context.req.query('lang') || spoken);
    await next();
    context.header('x-content-type-options', 'nosniff');
    // Addresses may hold the token of a mailed link.
    context.header('referrer-policy', 'same-origin');
  });
  app.use(refuseOtherSites(site.getAddress));
  app.use(limitBody);

  app.get('/', (context) => context.redirect(`/calculator${new URL(context.req.url).search}`));
  app.route('/calculator', calculatorPages(site));
  app.route('/calc-states/production', graphFiles(site, 'states', 'application/json'));
  app.route('/calc_thumbs/production', graphFiles(site, 'thumbnails', 'image/png'));
  app.route('/api/v1/calculator', graphCalls(site));
  app.route('/api/v1/calculator/language', languages());
  app.route('/api/v1/reports', reports(site.data));
  app.route('/account', accountCalls(site));
  app.route('/account', accountPages(site));
  app.route('/account', signInExchanges(site));
  app.route('/drive_api/calculator', signInPages(site, 'google'));
  app.route('/apple_api/calculator', signInPages(site, 'apple'));
  app.route('/', sitePages());
  const files = serveStatic<Env>({
    root: SITE_FOLDER,
    onFound: (_path, context) => context.header('cache-control', 'no-cache'),
  });
  for (const path of ['/assets/*', '/api/*']) app.use(path, compress(), etag(), files);
  app.notFound((context) => answerRefusal(context, new Refusal(404, 'nothing-here')));
  app.onError((error, context) => {
    if (error instanceof Refusal) return answerRefusal(context, error);
    console.error(error);
    return answerRefusal(context, new Refusal(500, 'server-error'));
  });
  return app;
}

function answerRefusal(context: Context, { status, messageId }: Refusal) {
  const speaker = speak(context.get('lang'));
  const message = speaker.say(messageId);
  if (!wantsPage(context)) return context.json({ errors: [{ message }] }, status);
  const back = html`<a href="/calculator">${speaker.say('open-calculator')}</a>`;
  return smallPage(context, speaker, message, back, { status });
}
