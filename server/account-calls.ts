/** What the page asks of the server about accounts. */
import { Hono } from 'hono';
import type { AccountMails } from './account-mails';
import { contestFields, describeUser, readEmail, readName } from './accounts';
import { Limit } from './limits';
import { Refusal } from './refusal';
import {
  type Env,
  getClientAddress,
  keepOutOfCaches,
  readFields,
  refuseAllButPages,
} from './requests';
import type { Site } from './site';

/**
 * Refusals are thrown rather than returned; this router has no error handler of its own, so they
 * reach the one in createApp, which turns them into answers.
 */
export function accountCalls(site: Site, mails: AccountMails): Hono<Env> {
  const { accounts, sessions, links } = site;
  // Both limits are made once, with the router, and shared by its requests. Made inside a handler,
  // they would begin anew with each request.
  const questionsOfClient = new Limit(2000, 15);
  // Whoever gives an address learns whether it is taken. A whole school may sign up on its first day.
  const addressesOfClient = new Limit(2000, 60);

  const app = new Hono<Env>();
  app.use(keepOutOfCaches);
  app.post('*', refuseAllButPages);

  app.get('/user_info', (context) => {
    const userId = sessions.findUserId(context);
    if (userId) return context.json(describeUser(accounts.get(userId)));
    // Only the presence of no401 counts, so a bare "?no401" is enough: the caller then gets
    // loggedIn false with status 200 in place of the 401.
    if (context.req.query('no401') === undefined) throw new Refusal(401, 'not-signed-in');
    return context.json({ loggedIn: false });
  });

  app.post('/logout_xhr', (context) => {
    sessions.end(context);
    return context.json({});
  });

  app.post('/login_xhr', async (context) => {
    const field = await readFields(context);
    const user = await site.logins.check(context, field('email'), field('password'));
    site.signIn(context, user.id);
    return context.json({});
  });

  app.post('/check_account_status', async (context) => {
    const field = await readFields(context);
    questionsOfClient.take(getClientAddress(context));
    const user = accounts.findByEmail(field('email'));
    // An unknown address and an account without a planned erasure both give false.
    return context.json({ pendingDeletion: Boolean(user?.erasureTime) });
  });

  app.post('/register_xhr', async (context) => {
    const field = await readFields(context);
    // Read ahead of the hash, so that a malformed address or name costs neither that work nor a
    // count. Accounts.create reads both again, which changes nothing in text already trimmed.
    const email = readEmail(field('email'));
    const name = readName(field('name'));
    const password = await site.logins.hash(context, field('password'));
    // Taken before create, so that an attempt counts even when the address turns out to be taken:
    // that answer is what the limit rations.
    addressesOfClient.take(getClientAddress(context));
    const userId = accounts.create({
      email,
      name,
      password,
      isTeacher: field('teacher') === 'true',
      isVerified: false,
      // The dialog registers nobody who has not agreed.
      hasConsented: true,
    });
    site.signIn(context, userId);
    // Needs the stored account, whose address it looks up by id. It does not wait for the mail, so
    // registering succeeds even if sending fails.
    mails.askToConfirm(context, userId);
    return context.json({});
  });

  app.post('/change_name', async (context) => {
    const field = await readFields(context);
    accounts.setName(sessions.requireUserId(context), field('name'));
    return context.json({});
  });

  app.post('/set_privacy_consent', async (context) => {
    await readFields(context);
    accounts.consent(sessions.requireUserId(context));
    return context.json({});
  });

  // The answer does not tell whether there is such an account.
  app.post('/recover_xhr', async (context) => {
    const field = await readFields(context);
    // Counted before the lookup, so the count for the address rises whether or not an account has
    // it.
    mails.count(context, 'new-password', readEmail(field('email')));
    const user = accounts.findByEmail(field('email'));
    if (user) mails.sendLinkLater(context, 'new-password', user.id);
    return context.json({});
  });

  for (const [path, purpose] of [
    ['/initiate_delete_account', 'delete-account'],
    ['/initiate_email_change', 'change-email'],
  ] as const) {
    // The check on '*' above covers POST only, so these GET routes name it themselves.
    app.get(path, refuseAllButPages, async (context) => {
      const userId = sessions.requireUserId(context);
      mails.count(context, purpose, accounts.get(userId).email);
      // Awaited, unlike the mail for a forgotten password: a failure reaches the caller, and
      // sendLink has by then given back both counts.
      await mails.sendLink(context, purpose, userId);
      return context.json({});
    });
  }

  // The link went to the old address, so it stands for the old password too.
  app.post('/set_email', async (context) => {
    const field = await readFields(context);
    const ownerId = links.check('change-email', field('changeToken'));
    const password = await site.logins.hash(context, field('password'), ownerId);
    addressesOfClient.take(getClientAddress(context));
    // A transaction cannot wait for a promise, so the password is hashed before it and the token
    // asked for again inside. If setEmail throws 409 for a taken address, what the callback wrote
    // to the database is undone.
    const userId = site.database.transaction(() => {
      const id = links.use('change-email', field('changeToken'));
      accounts.setEmail(id, field('newEmail'));
      accounts.setPassword(id, password);
      return id;
    })();
    // Must come before signIn, or the new session would end with the old ones.
    sessions.endAll(userId);
    site.signIn(context, userId);
    mails.askToConfirm(context, userId);
    return context.json({});
  });

  app.post('/submit_art_contest_entry', async (context) => {
    const field = await readFields(context);
    const userId = sessions.requireUserId(context);
    // Keeps the order of contestFields, which setContestEntry relies on to match values to
    // columns.
    const entry = contestFields.map(field);
    if (entry.includes('')) throw new Refusal(400, 'request-incomplete');
    const previousSubmissionURL = accounts.getContestAddress(userId);
    if (previousSubmissionURL && field('overwrite') !== 'true') {
      return context.json({ success: false, previousSubmissionURL });
    }
    accounts.setContestEntry(userId, entry);
    return context.json({ success: true });
  });

  return app;
}
