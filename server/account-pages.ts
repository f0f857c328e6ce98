/**
 * Where mailed links lead. Opening one changes nothing yet: mail programs open links on their own,
 * so each page asks for one more press of a button.
 */
import { Hono } from 'hono';
import { html } from 'hono/html';
import type { AccountMails } from './account-mails';
import { MIN_PASSWORD_LENGTH, readEmail } from './accounts';
import type { Purpose } from './mail-links';
import { type Speaker, speak } from './messages';
import { Refusal } from './refusal';
import { type Context, type Env, getCalculatorPath, readFields, wantsPage } from './requests';
import type { Site } from './site';
import { linkToCalculator, smallPage } from './small-page';

/** What an ended link was for, where anybody may ask for a new one: the mail goes to the owner. */
const renewable = ['new-password', 'confirm-email'] as const;

export function accountPages(site: Site, mails: AccountMails): Hono<Env> {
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
    const password = await site.hashPassword(context, field('password'));
    const userId = site.database.transaction(() => {
      const id = links.use('new-password', token);
      accounts.claim(id);
      accounts.setPassword(id, password);
      sessions.endAll(id);
      return id;
    })();
    site.signIn(context, userId);
    return context.redirect(getCalculatorPath(context), 303);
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
    const back = linkToCalculator(context, speaker);
    return smallPage(context, speaker, speaker.say('confirm-email-done'), back);
  });

  app.post('/new-link', async (context) => {
    const field = await readFields(context);
    const purpose = renewable.find((it) => it === field('purpose'));
    if (!purpose) throw new Refusal(400, 'request-incomplete');
    const email = readEmail(field('email'));
    mails.count(context, purpose, email);
    const user = accounts.findByEmail(email);
    if (user) mails.sendLinkLater(context, purpose, user.id);
    const speaker = speak(context.get('lang'));
    const content = html`<p>${speaker.say('new-link-done')}</p>${linkToCalculator(context, speaker)}`;
    return smallPage(context, speaker, speaker.say('new-link-title'), content);
  });

  app.onError((error, context) => {
    const purpose = renewable.find((it) => context.req.path.endsWith(`/${it}`));
    const isEnded = error instanceof Refusal && error.messageId === 'link-ended';
    if (!isEnded || !purpose || !wantsPage(context)) throw error;
    const speaker = speak(context.get('lang'));
    const { say } = speaker;
    const action = `/account/new-link?${new URLSearchParams({ lang: speaker.lang })}`;
    const form = html`<form method="post" action="${action}">
<input type="hidden" name="purpose" value="${purpose}">
<p><label>${say('new-link-label')}<br>
<input type="email" name="email" autocomplete="email" required autofocus></label></p>
<button>${say('new-link-title')}</button></form>`;
    return smallPage(context, speaker, say('link-ended'), form, { status: 400 });
  });

  return app;
}

const readToken = (context: Context) => context.req.query('token') ?? '';
