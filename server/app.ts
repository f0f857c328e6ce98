/** The routes of the server. Tests call it without a socket. */
import { Hono } from 'hono';
import { accountCalls } from './account-calls';
import { AccountMails } from './account-mails';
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
import { siteFiles } from './site-files';
import { sitePages } from './site-pages';
import { linkToCalculator, smallPage } from './small-page';

/**
 * Hono runs matching handlers in the order in which they were added, so the language and the
 * checks stand before the routes, and narrower routes before wider ones. Both account routers
 * share one AccountMails, because its counts live in the object; with two, each would count only
 * its own share.
 */
export function createApp(site: Site): Hono<Env> {
  const app = new Hono<Env>({ strict: false });
  const mails = new AccountMails(site);

  app.use(async (context, next) => {
    // Takes the first language named: "de-CH,de;q=0.9" gives "de-CH". A lang in the query goes
    // before it, and without either the language is undefined.
    const spoken = context.req.header('accept-language')?.split(/[,;]/)[0];
    context.set('lang', context.req.query('lang') || spoken);
    await next();
    // Set after next, when the answer exists. Hono has turned thrown errors into answers by then,
    // so refusals get these headers too.
    context.header('x-content-type-options', 'nosniff');
    // Addresses may hold the token of a mailed link.
    context.header('referrer-policy', 'same-origin');
  });
  app.use(refuseOtherSites(site.getAddress));
  app.use(limitBody);

  // Keeps the query, so "/?lang=de" leads to "/calculator?lang=de".
  app.get('/', (context) => context.redirect(`/calculator${new URL(context.req.url).search}`));
  // Links are also written by hand.
  for (const path of ['/calculator', '/Calculator', '/CALCULATOR']) {
    app.route(path, calculatorPages(site));
  }
  app.route('/calc-states/production', graphFiles(site, 'states', 'application/json'));
  app.route('/calc_thumbs/production', graphFiles(site, 'thumbnails', 'image/png'));
  app.route('/api/v1/calculator', graphCalls(site));
  app.route('/api/v1/calculator/language', languages());
  app.route('/api/v1/reports', reports(site.data));
  // Their forms come without the header that calls need.
  app.route('/account', accountPages(site, mails));
  // Has to follow accountPages: its check on every POST under /account would otherwise meet the
  // forms as well. The exchanges added next do pass through it.
  app.route('/account', accountCalls(site, mails));
  app.route('/account', signInExchanges(site));
  app.route('/drive_api/calculator', signInPages(site, 'google'));
  app.route('/apple_api/calculator', signInPages(site, 'apple'));
  app.route('/', sitePages());
  // The path /api also covers /api/v1, so the files come after the calls.
  for (const path of ['/assets', '/api']) app.route(path, siteFiles(site.getCommit));
  app.notFound((context) => answerRefusal(context, new Refusal(404, 'nothing-here')));
  app.onError((error, context) => {
    if (error instanceof Refusal) return answerRefusal(context, error);
    // The details go to the log alone; the caller learns only of a general server error.
    console.error(error);
    return answerRefusal(context, new Refusal(500, 'server-error'));
  });
  return app;
}

function answerRefusal(context: Context, { status, messageId, variables }: Refusal) {
  const speaker = speak(context.get('lang'));
  const message = speaker.say(messageId, variables);
  // Scripts get the message as JSON, browsers asking for a page get it as one, with the same
  // status.
  if (!wantsPage(context)) return context.json({ errors: [{ message }] }, status);
  return smallPage(context, speaker, message, linkToCalculator(context, speaker), { status });
}
