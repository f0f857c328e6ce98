/** What the page asks of the server about accounts. */
import { Hono } from 'hono';
import type { AccountMails } from './account-mails';
import { contestFields, describeUser, readEmail } from './accounts';
import { Limit } from './limits';
import { Refusal } from './refusal';
import {
  type Env,
  getClientAddress,
  isFromOtherSite,
  keepOutOfCaches,
  readFields,
} from './requests';
import { isPassword } from './secrets';
import type { Site } from './site';

export function accountCalls(site: Site, mails: AccountMails): Hono<Env> {
  const { accounts, sessions, links } = site;
  // A whole school may share one network address, so only what fails counts as a try in the end.
  const triesOfClient = new Limit(200, 15);
  const questionsOfClient = new Limit(2000, 15);
  const triesAtAccount = new Limit(10, 15);

  const app = new Hono<Env>();
  app.use(keepOutOfCaches);

  app.get('/user_info', (context) => {
    const userId = sessions.findUserId(context);
    if (userId) return context.json(describeUser(accounts.get(userId)));
    if (context.req.query('no401') === undefined) throw new Refusal(401, 'not-signed-in');
    return context.json({ loggedIn: false });
  });

  app.post('/logout_xhr', (context) => {
    sessions.end(context);
    return context.json({});
  });

  app.post('/login_xhr', async (context) => {
    const field = await readFields(context);
    const client = getClientAddress(context);
    const target = `${client} ${field('email').trim().toLowerCase()}`;
    triesOfClient.take(client);
    triesAtAccount.check(target);
    const user = accounts.findByEmail(field('email'));
    const isRight =
      (await isPassword(client, field('password'), user?.password, site.passwordCost)) &&
      // Another may have been set meanwhile.
      accounts.findByEmail(field('email'))?.password === user!.password;
    // Counted only now: a class may log in to one account at once.
    triesAtAccount.take(target);
    if (!isRight) throw new Refusal(403, 'login-wrong');
    triesOfClient.giveBack(client);
    triesAtAccount.forget(target);
    site.signIn(context, user!.id);
    return context.json({});
  });

  app.post('/check_account_status', async (context) => {
    const field = await readFields(context);
    questionsOfClient.take(getClientAddress(context));
    const user = accounts.findByEmail(field('email'));
    return context.json({ pendingDeletion: Boolean(user?.erasureTime) });
  });

  app.post('/register_xhr', async (context) => {
    const field = await readFields(context);
    const client = getClientAddress(context);
    triesOfClient.take(client);
    const password = await site.hashPassword(context, field('password'));
    const userId = site.database.transaction(() => {
      const id = accounts.create({
        email: field('email'),
        name: field('name'),
        password,
        isTeacher: field('teacher') === 'true',
        isVerified: false,
        // The dialog registers nobody who has not agreed.
        hasConsented: true,
      });
      mails.count(context, 'confirm-email', field('email'));
      return id;
    })();
    triesOfClient.giveBack(client);
    site.signIn(context, userId);
    mails.sendLinkLater(context, 'confirm-email', userId);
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
    mails.count(context, 'new-password', readEmail(field('email')));
    const user = accounts.findByEmail(field('email'));
    if (user) mails.sendLinkLater(context, 'new-password', user.id);
    return context.json({});
  });

  for (const [path, purpose] of [
    ['/initiate_delete_account', 'delete-account'],
    ['/initiate_email_change', 'change-email'],
  ] as const) {
    app.get(path, async (context) => {
      if (isFromOtherSite(context.req.header('sec-fetch-site'))) {
        throw new Refusal(403, 'foreign-origin');
      }
      const userId = sessions.requireUserId(context);
      mails.count(context, purpose, accounts.get(userId).email);
      await mails.sendLink(context, purpose, userId);
      return context.json({});
    });
  }

  // The link went to the old address, so it stands for the old password too.
  app.post('/set_email', async (context) => {
    const field = await readFields(context);
    triesOfClient.take(getClientAddress(context));
    links.check('change-email', field('changeToken'));
    const password = await site.hashPassword(context, field('password'));
    const userId = site.database.transaction(() => {
      const id = links.use('change-email', field('changeToken'));
      accounts.setEmail(id, field('newEmail'));
      mails.count(context, 'confirm-email', field('newEmail'));
      accounts.setPassword(id, password);
      return id;
    })();
    sessions.endAll(userId);
    site.signIn(context, userId);
    mails.sendLinkLater(context, 'confirm-email', userId);
    return context.json({});
  });

  app.post('/submit_art_contest_entry', async (context) => {
    const field = await readFields(context);
    const userId = sessions.requireUserId(context);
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
