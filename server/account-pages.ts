/**
 * Where mailed links lead. Opening one changes nothing yet: mail programs open links on their own,
 * so each page asks for one more press of a button.
 */
import { Hono } from 'hono';
import { html } from 'hono/html';
import { MIN_PASSWORD_LENGTH, readPassword } from './accounts';
import type { Purpose } from './mail-links';
import { type Speaker, speak } from './messages';
import { type Context, type Env, getClientAddress, readFields } from './requests';
import { hashPassword } from './secrets';
import type { Site } from './site';
import { smallPage } from './small-page';

export function accountPages(site: Site): Hono<Env> {
  const { accounts, sessions, links } = site;
  const app = new Hono<Env>();

  /** The form goes to the address of its page, which holds the link's token. */
  function askFirst(
    name: 'new-password' | 'delete' | 'confirm-email',
    purpose: Purpose,
    describe: (speaker: Speaker, userId: string) => ReturnType<typeof html>,
  ) {
    app.get(`/${name}`, (context) => {
      const userId = links.check(purpose, readToken(context));
      const speaker = speak(context.get('lang'));
      const button = html`<button>${speaker.say(`${name}-button`)}</button>`;
      const form = html`<form method="post">${describe(speaker, userId)}${button}</form>`;
      return smallPage(context, speaker, speaker.say(`${name}-title`), form);
    });
  }

  askFirst(
    'new-password',
    'new-password',
    ({ say }) => html`<p><label>${say('new-password-label')}<br>
<input type="password" name="password" autocomplete="new-password" minlength="${MIN_PASSWORD_LENGTH}" required autofocus></label></p>`,
  );

  app.post('/new-password', async (context) => {
    const token = readToken(context);
    const field = await readFields(context);
    links.check('new-password', token);
    const password = await hashPassword(
      getClientAddress(context),
      readPassword(field('password')),
      site.passwordCost,
    );
    const userId = site.database.transaction(() => {
      const id = links.use('new-password', token);
      accounts.claim(id);
      accounts.setPassword(id, password);
      sessions.endAll(id);
      return id;
    })();
    site.signIn(context, userId);
    return context.redirect('/calculator', 303);
  });

  askFirst('delete', 'delete-account', ({ say }) => html`<p>${say('delete-text')}</p>`);

  app.post('/delete', (context) => {
    const userId = links.use('delete-account', readToken(context));
    accounts.planErasure(userId);
    sessions.endAll(userId);
    const speaker = speak(context.get('lang'));
    return smallPage(context, speaker, speaker.say('delete-done'), speaker.say('delete-text'));
  });

  askFirst(
    'confirm-email',
    'confirm-email',
    (_, userId) => html`<p>${accounts.get(userId).email}</p>`,
  );

  app.post('/confirm-email', (context) => {
    accounts.confirmEmail(links.use('confirm-email', readToken(context)));
    const speaker = speak(context.get('lang'));
    const back = html`<a href="/calculator">${speaker.say('open-calculator')}</a>`;
    return smallPage(context, speaker, speaker.say('confirm-email-done'), back);
  });

  return app;
}

const readToken = (context: Context) => context.req.query('token') ?? '';
