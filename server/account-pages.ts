/**
 * Where mailed links lead. Opening one changes nothing yet: mail programs open links on their own,
 * so each page asks for one more press of a button. Links are passed on, too, so each page names its
 * account.
 */
import { Hono } from 'hono';
import { html } from 'hono/html';
import type { AccountMails } from './account-mails';
import { MIN_PASSWORD_LENGTH, readEmail } from './accounts';
import { isHash } from './graph-files';
import { type Speaker, speak } from './messages';
import { Refusal } from './refusal';
import { type Context, type Env, getPath, readFields, wantsPage } from './requests';
import type { Site } from './site';
import { closingPage, linkToCalculator, type Markup, smallPage } from './small-page';

/** What an ended link was for, where anybody may ask for a new one: the mail goes to the owner. */
const renewable = ['new-password', 'confirm-email'] as const;

/** How many graphs are enough to tell whose they are. */
const SHOWN_GRAPHS = 12;

/**
 * The GET routes look at a token with links.check, and the POST to the same address spends it with
 * links.use, so a page can be opened several times before its button is pressed. The pages for
 * earlier graphs go by the session instead of a token.
 */
export function accountPages(site: Site, mails: AccountMails): Hono<Env> {
  const { accounts, sessions, links, graphs } = site;
  const app = new Hono<Env>();

  /** The form goes to the address of its page, which holds the link's token. */
  function showForm(
    context: Context,
    name: 'new-password' | 'delete' | 'confirm-email',
    userId: string,
    content: (speaker: Speaker) => Markup | false,
    refusal?: Refusal,
  ) {
    const speaker = speak(context.get('lang'));
    const { say } = speaker;
    const { email } = accounts.get(userId);
    const presentId = sessions.findUserId(context);
    // The address of the account now signed in, if the link belongs to a different one. Somebody
    // signed in as Ann who opens Ben's link must tick a box before the browser sends the form;
    // with nobody signed in, or Ben himself, the box is left out.
    const other = presentId && presentId !== userId && accounts.get(presentId).email;
    // The html helper escapes the values put into it and prints nothing for false or undefined,
    // which is why optional parts can be written with &&.
    const form = html`<form method="post">
<p>${email}</p>
${refusal && html`<p role="alert">${say(refusal.messageId, refusal.variables)}</p>`}
${content(speaker)}
${other && html`<p><label><input type="checkbox" required> ${say('account-shell-text-go-on-as', { name: other, email })}</label></p>`}
<button class="${name}">${say(`${name}-button`)}</button></form>`;
    // On the first showing there is no refusal and the status stays undefined; a form shown again
    // after a refusal carries the status of that refusal.
    return smallPage(context, speaker, say(`${name}-title`), form, { status: refusal?.status });
  }

  app.get('/new-password', (context) => {
    const userId = links.check('new-password', readToken(context));
    return showForm(
      context,
      'new-password',
      userId,
      ({ say }) => html`${
        site.isDoubtful(context, userId) &&
        html`<p><label>${say('shared-label-name-or-nickname')}<br>
<input name="name" autocomplete="name" maxlength="100" required></label></p>`
      }
<p><label>${say('new-password-label')}<br>
<input type="password" name="password" autocomplete="new-password" minlength="${MIN_PASSWORD_LENGTH}" required></label></p>`,
    );
  });

  app.post('/new-password', async (context) => {
    const token = readToken(context);
    const field = await readFields(context);
    // Gives the owner's id for the hash and stops an ended link before that work is done. The
    // token is not spent yet, as hashing may still fail.
    const ownerId = links.check('new-password', token);
    const password = await site.logins.hash(context, field('password'), ownerId);
    const userId = site.database.transaction(() => {
      const id = links.use('new-password', token);
      const person = { name: field('name'), isTeacher: false, hasConsented: false };
      // Stands before setPassword: if the account is renewed here, Accounts.renew deletes the row
      // and writes one with the same id and no password, so a password set earlier would be lost.
      site.welcomeOwner(context, id, person);
      accounts.setPassword(id, password);
      sessions.endAll(id);
      return id;
    })();
    // Only after endAll, which would otherwise end this session too.
    site.signIn(context, userId);
    // With 303 the browser fetches the next page by GET, so reloading it does not send the
    // password again.
    return context.redirect(getPath(context), 303);
  });

  // Who takes over an account that was never confirmed has perhaps made it, perhaps not. The calculator
  // leads here until that is answered, and then to the graph that was asked for.
  app.get('/earlier-graphs/:hash?', (context) => {
    const userId = sessions.requireUserId(context);
    const speaker = speak(context.get('lang'));
    const { say } = speaker;
    const found = graphs.list(userId, 'aside');
    // The browser's way back leads here once more.
    if (found.length === 0) return goOn(context);
    // With 15 graphs found, 12 are shown and the rest is 3. With 12 or fewer it is zero or
    // negative, and the line about more graphs is left out.
    const rest = found.length - SHOWN_GRAPHS;
    // Both buttons bear the name areMine, and the browser sends the value of the one that was
    // pressed.
    const form = html`<form method="post">
<p>${say('earlier-graphs-text', { email: accounts.get(userId).email })}</p>
${found.slice(0, SHOWN_GRAPHS).map(
  ({ title, thumbUrl }) => html`<figure>
<img src="${thumbUrl}" alt="" width="100" height="100">
<figcaption>${title || say('account-shell-text-untitled-graph')}</figcaption></figure>`,
)}
${rest > 0 && html`<p>${say('account-shell-text-mygraphs-count-more', { count: rest })}</p>`}
<p><button name="areMine" value="true">${say('earlier-graphs-keep')}</button>
<button class="other" name="areMine" value="false">${say('earlier-graphs-drop')}</button></p></form>`;
    return smallPage(context, speaker, say('earlier-graphs-title'), form);
  });

  app.post('/earlier-graphs/:hash?', async (context) => {
    const field = await readFields(context);
    // Anything but 'true' counts as a no, a missing answer included.
    graphs.settleAside(sessions.requireUserId(context), field('areMine') === 'true');
    return goOn(context);
  });

  /** To where the question came in between. */
  function goOn(context: Context) {
    // The presence of popup decides, whatever its value: a popup gets a closing page, any other
    // window a redirect.
    if (context.req.query('popup') === undefined) {
      const hash = context.req.param('hash') ?? '';
      // Text that isHash does not accept is dropped, and the redirect leads to the plain
      // calculator.
      const path = isHash(hash) ? `/calculator/${hash}` : '/calculator';
      return context.redirect(getPath(context, path), 303);
    }
    const speaker = speak(context.get('lang'));
    return closingPage(context, speaker, speaker.say('sign-in-done'));
  }

  // The link is checked while the arguments are gathered, so an ended one is refused before the
  // form with the owner's address is made.
  app.get('/delete', (context) =>
    showForm(
      context,
      'delete',
      links.check('delete-account', readToken(context)),
      ({ say }) => html`<p>${say('delete-text')}</p>`,
    ),
  );

  app.post('/delete', (context) => {
    const userId = links.use('delete-account', readToken(context));
    // Deletes nothing yet: it sets erasureTime 30 days ahead, and findDueErasures does not return
    // the account before then.
    accounts.planErasure(userId);
    // Since logging in is what keeps the account, its owner has to do so anew, even in this
    // browser.
    sessions.endAll(userId);
    const speaker = speak(context.get('lang'));
    return smallPage(context, speaker, speaker.say('delete-done'), speaker.say('delete-text'));
  });

  /** An address that its owner confirms for the stranger who gave it would open the account to both. */
  function askForConfirmation(context: Context, userId: string, refusal?: Refusal) {
    // Somebody signed in to this very account sees only the button. The POST route tests the same
    // condition, and the two must stay alike, or a password would be demanded that the form never
    // asked for.
    return showForm(
      context,
      'confirm-email',
      userId,
      ({ say, lang }) =>
        sessions.findUserId(context) !== userId &&
        html`<p><label>${say('shared-label-password')}<br>
<input type="password" name="password" autocomplete="current-password" required></label></p>
<p><a href="/calculator?reset_password&lang=${lang}">${say('shared-prompt-forgot-your-password')}</a></p>`,
      refusal,
    );
  }

  app.get('/confirm-email', (context) =>
    askForConfirmation(context, links.check('confirm-email', readToken(context))),
  );

  app.post('/confirm-email', async (context) => {
    const token = readToken(context);
    const field = await readFields(context);
    // Only looked at here, so that a mistyped password leaves the link good for another try.
    const userId = links.check('confirm-email', token);
    if (sessions.findUserId(context) !== userId) {
      try {
        await site.logins.check(context, accounts.get(userId).email, field('password'));
      } catch (error) {
        // A refusal is shown on the same form, with its own message and status. Other errors are
        // no matter for the user and go on to the error handlers.
        if (error instanceof Refusal) return askForConfirmation(context, userId, error);
        throw error;
      }
    }
    // Spends the token only now that the session or the password has shown whose account it is.
    accounts.confirmEmail(links.use('confirm-email', token));
    const speaker = speak(context.get('lang'));
    const back = linkToCalculator(context, speaker);
    return smallPage(context, speaker, speaker.say('confirm-email-done'), back);
  });

  app.post('/new-link', async (context) => {
    const field = await readFields(context);
    // Other purposes find nothing here and are refused with 400; their mails are asked for by
    // signed-in users through the account calls.
    const purpose = renewable.find((it) => it === field('purpose'));
    if (!purpose) throw new Refusal(400, 'request-incomplete');
    const email = readEmail(field('email'));
    mails.count(context, purpose, email);
    const user = accounts.findByEmail(email);
    // The page that follows is the same with or without an account, and does not wait for the
    // mail.
    if (user) mails.sendLinkLater(context, purpose, user.id);
    const speaker = speak(context.get('lang'));
    const content = html`<p>${speaker.say('new-link-done')}</p>${linkToCalculator(context, speaker)}`;
    return smallPage(context, speaker, speaker.say('new-link-title'), content);
  });

  app.onError((error, context) => {
    // The path tells what the link was for: /account/new-password gives 'new-password', while
    // /account/delete gives nothing.
    const purpose = renewable.find((it) => context.req.path.endsWith(`/${it}`));
    const isEnded = error instanceof Refusal && error.messageId === 'link-ended';
    // Throwing again hands the error to the handler of the app in which this router is mounted.
    if (!isEnded || !purpose || !wantsPage(context)) throw error;
    const speaker = speak(context.get('lang'));
    const { say } = speaker;
    // Carries the language along, since the app reads it from the query of each request.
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

/**
 * A missing token becomes empty text and goes through the same check as one that was sent.
 */
const readToken = (context: Context) => context.req.query('token') ?? '';
