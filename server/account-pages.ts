/**
 * Where mailed links lead. Opening one changes nothing yet: mail programs open links on their own,
 * so each page asks for one more press of a button.
 */
import { Hono } from 'hono';
import { html } from 'hono/html';
import { MIN_PASSWORD_LENGTH, readPassword } from './accounts';
import { type Speaker, speak } from './messages';
import { type Env, getClientAddress, readFields } from './requests';
import { hashPassword } from './secrets';
import type { Site } from './site';
import { smallPage } from './small-page';

export function accountPages(site: Site): Hono<Env> {
  const { accounts, sessions, links } = site;
  const app = new Hono<Env>();

  app.get('/new-password', (context) => {
    links.check('new-password', context.req.query('token') ?? '');
    const speaker = speak(context.get('lang'));
    const field = html`<p><label>${speaker.say('new-password-label')}<br>
<input type="password" name="password" autocomplete="new-password" minlength="${MIN_PASSWORD_LENGTH}" required autofocus></label></p>`;
    return smallPage(
      context,
      speaker,
      speaker.say('new-password-title'),
      form(speaker, field, 'new-password-button'),
    );
  });

  app.post('/new-password', async (context) => {
    const token = context.req.query('token') ?? '';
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

  app.get('/delete', (context) => {
    links.check('delete-account', context.req.query('token') ?? '');
    const speaker = speak(context.get('lang'));
    const text = html`<p>${speaker.say('delete-text')}</p>`;
    return smallPage(
      context,
      speaker,
      speaker.say('delete-title'),
      form(speaker, text, 'delete-button'),
    );
  });

  app.post('/delete', (context) => {
    const userId = links.use('delete-account', context.req.query('token') ?? '');
    accounts.planErasure(userId);
    sessions.endAll(userId);
    const speaker = speak(context.get('lang'));
    return smallPage(context, speaker, speaker.say('delete-done'), speaker.say('delete-text'));
  });

  app.get('/confirm-email', (context) => {
    const userId = links.check('confirm-email', context.req.query('token') ?? '');
    const speaker = speak(context.get('lang'));
    const text = html`<p>${accounts.get(userId).email}</p>`;
    return smallPage(
      context,
      speaker,
      speaker.say('confirm-email-title'),
      form(speaker, text, 'confirm-email-button'),
    );
  });

  app.post('/confirm-email', (context) => {
    accounts.confirmEmail(links.use('confirm-email', context.req.query('token') ?? ''));
    const speaker = speak(context.get('lang'));
    const back = html`<a href="/calculator">${speaker.say('open-calculator')}</a>`;
    return smallPage(context, speaker, speaker.say('confirm-email-done'), back);
  });

  return app;
}

/** Goes to the address of its page, which holds the link's token. */
function form({ say }: Speaker, content: ReturnType<typeof html>, button: string) {
  return html`<form method="post">${content}<button>${say(button)}</button></form>`;
}
