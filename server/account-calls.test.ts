/*
 * Sends requests to the account calls of a test site and checks their statuses, pages and mails,
 * and above all whom their limits stop and whom they spare. Each test starts its own site, whose
 * browsers each keep their own cookies, and registers the accounts that it needs. Links come from
 * the latest mail, so a test reads a path before it causes the next mail. Tests of expiry and
 * waiting move the clocks instead of waiting, and the hook after each test puts clocks and spies
 * back. The tests of crowds leave a heap of requests running while somebody else tries to get
 * through.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { server as settings } from '#settings';
import { type Browser, readError, startTestSite } from './test-site';

const HOUR = 60 * 60 * 1000;
/**
 * Accounts made with `register` have this password, which is why later log-ins with it succeed.
 */
const password = 'a long password';
/**
 * The name under which tests copy a session from one browser's cookies to another's.
 */
const SESSION = '__Host-session';

// Without this, a clock that one test has moved, or a setting that it has replaced, would carry
// over into the next.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Moves both the date and the monotonic clock, since the server may measure by either. Each new
 * time builds on the one now shown, so calls add up: 29 days and then 31 make 60. Afterwards both
 * clocks stand still until they are moved again.
 */
function passTime(milliseconds: number) {
  setClock(Date.now() + milliseconds);
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + milliseconds);
}

/**
 * Fakes `Date` alone. Timers stay real, so requests that wait for one still finish.
 */
function setClock(now: number) {
  vi.useFakeTimers({ toFake: ['Date'], now });
}

test('a wrong password is refused in words, and never with the status of a visitor', async () => {
  const { openBrowser } = startTestSite();
  await openBrowser().register('ada@example.org');
  const browser = openBrowser();
  // The first address has an account and the second has none; the same status and words for both
  // keep that from showing.
  for (const email of ['ada@example.org', 'nobody@example.org']) {
    const answer = await browser.post('/account/login_xhr', {
      email,
      password: 'wrong',
      lang: 'de',
    });
    expect(answer.status).toBe(403);
    expect(await readError(answer)).toBe('Die E-Mail-Adresse oder das Passwort ist falsch.');
  }
  // A visitor gets 401 here, which is why a wrong password needs another status. With `no401` the
  // same question is answered in the body.
  expect((await browser.request('/account/user_info')).status).toBe(401);
  expect(await browser.getJson('/account/user_info?no401')).toEqual({ loggedIn: false });

  await browser.post('/account/login_xhr', { email: 'ADA@example.org ', password });
  expect(await browser.getJson('/account/user_info')).toMatchObject({
    name: 'Ada',
    email: 'ada@example.org',
    isTeacher: false,
  });
});

test('logging out ends the session on the server, not only in the browser', async () => {
  const { openBrowser } = startTestSite();
  const [browser, thief] = [openBrowser(), openBrowser()];
  await browser.register('ada@example.org');
  // Both browsers now hold the same session. Had logging out merely removed the cookie from the
  // first, the copy would still be let in.
  thief.cookies.set(SESSION, browser.cookies.get(SESSION)!);
  expect((await thief.request('/account/user_info')).status).toBe(200);
  expect((await browser.post('/account/logout_xhr')).status).toBe(200);
  expect((await thief.request('/account/user_info')).status).toBe(401);
  // Logging out without a session is no error.
  expect((await browser.post('/account/logout_xhr')).status).toBe(200);
});

test('a computer that others use forgets who logs out, even when the disk is full', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { site, openBrowser } = startTestSite();
  const browser = openBrowser();
  await browser.register('ada@example.org');
  // SQLite now refuses to write, as it would on a full disk, so the session cannot be deleted from
  // the database. The call admits this with a 500, and yet the browser counts as a visitor
  // afterwards.
  site.database.pragma('query_only = ON');
  expect((await browser.post('/account/logout_xhr')).status).toBe(500);
  expect((await browser.request('/account/user_info')).status).toBe(401);
  errors.mockRestore();
});

test('a restart of the server keeps accounts and sessions', async () => {
  const before = startTestSite();
  const browser = before.openBrowser();
  await browser.register('ada@example.org');
  // Closed before the second site opens the same data, as a restart would do.
  before.site.database.close();
  const after = startTestSite({ data: before.site.data }).openBrowser();
  // Browsers of the new site start without cookies, so the session is carried over by hand.
  after.cookies.set(SESSION, browser.cookies.get(SESSION)!);
  expect(await after.getJson('/account/user_info')).toMatchObject({ email: 'ada@example.org' });
});

test('the session cookie is out of reach of scripts, other hosts and open connections', async () => {
  const { openBrowser } = startTestSite();
  const fields = { email: 'ada@example.org', name: 'Ada', password };
  // Posts by hand rather than through `register`, because the headers of the answer are needed.
  const answer = await openBrowser().post('/account/register_xhr', fields);
  const [cookie] = answer.headers.getSetCookie();
  // Browsers take a name like this from the host itself only.
  expect(cookie).toMatch(/^__Host-\w+=.*Path=\/;.*HttpOnly/);
  expect(cookie).toMatch(/Secure/);
  expect(cookie).toMatch(/SameSite=Lax/);
});

test('after ten wrong passwords even the right one has to wait a quarter of an hour', async () => {
  const { openBrowser } = startTestSite();
  const browser = openBrowser();
  await browser.register('ada@example.org');
  await browser.register('bea@example.org');
  const login = async (email: string, guess: string) =>
    (await browser.post('/account/login_xhr', { email, password: guess })).status;
  // Ten guesses are compared and refused with 403. The next attempt gets 429 although its password
  // is right, so the limit comes before the comparison.
  for (let i = 0; i < 10; i++) expect(await login('ada@example.org', `guess ${i}`)).toBe(403);
  expect(await login('ada@example.org', password)).toBe(429);
  // The same browser still gets in to another account, so the count belongs to the account and not
  // to the browser alone.
  expect(await login('bea@example.org', password)).toBe(200);
  // Sets only the date back by a day. After the hour that follows, the date is still 23 hours
  // behind while the monotonic clock is an hour ahead; the log-in works, so a wait must not depend
  // on the date.
  setClock(Date.now() - 24 * HOUR);
  passTime(HOUR);
  expect(await login('ada@example.org', password)).toBe(200);
});

test('the wrong passwords of others keep nobody out of a browser that they have used', async () => {
  const { openBrowser } = startTestSite();
  const [teacher, pupil] = [openBrowser(), openBrowser()];
  const email = 'ada@example.org';
  await teacher.register(email);
  // Logged out, the teacher's browser has no session, but it has been in this account before, and
  // that sets it apart from the pupil's.
  await teacher.post('/account/logout_xhr');
  const login = async (browser: Browser, guess: string) =>
    (await browser.post('/account/login_xhr', { email, password: guess })).status;
  for (let i = 0; i < 10; i++) await login(pupil, `guess ${i}`);
  // The pupil's ten guesses close the account to his own browser, even with the right password,
  // and leave the teacher's open.
  expect([await login(pupil, password), await login(teacher, password)]).toEqual([429, 200]);
  // A known browser has a count of its own, not a free pass: ten wrong guesses close it too.
  for (let i = 0; i < 10; i++) await login(teacher, `guess ${i}`);
  expect(await login(teacher, password)).toBe(429);
});

// Each row spoils one field of a sign-up that is otherwise good, and names the words that the
// refusal must contain. The comma and the line break matter because mail could otherwise go to
// further recipients; the name of one space counts as none.
test.for([
  ['an address that is taken', { email: 'ADA@example.org' }, /already/],
  ['a second address', { email: 'eve@example.org,ada@example.org' }, /valid email/],
  ['a mail header', { email: 'eve@example.org\nBcc: all@example.org' }, /valid email/],
  ['a short password', { password: 'secret' }, /8 characters/],
  ['no name', { name: ' ' }, /name/],
] as const)('nobody registers with %s', async ([, change, message]) => {
  const { openBrowser } = startTestSite();
  await openBrowser().register('ada@example.org');
  // `change` comes last, so that it replaces the good value.
  const fields = { email: 'eve@example.org', name: 'Eve', password, ...change };
  const answer = await openBrowser().post('/account/register_xhr', fields);
  expect(answer.status).toBe(400);
  expect(await readError(answer)).toMatch(message);
});

test('a link for a new password works once, for two hours, and ends all sessions', async () => {
  const { openBrowser, mails, getMailedPath } = startTestSite();
  const [old, browser] = [openBrowser(), openBrowser()];
  await old.register('ada@example.org');
  // Empties the array in place, since the site adds its mails to this same one. The mail of the
  // registration would otherwise break the check for none below.
  mails.length = 0;
  const unknown = await browser.post('/account/recover_xhr', { email: 'nobody@example.org' });
  expect(mails).toEqual([]);
  const known = await browser.post('/account/recover_xhr', { email: 'ada@example.org' });
  // Status and text are the same with and without an account, so that the answer tells nobody who
  // has one.
  expect([known.status, await known.text()]).toEqual([unknown.status, await unknown.text()]);
  expect(mails).toMatchObject([{ to: 'ada@example.org' }]);

  const path = getMailedPath();
  expect(await (await browser.request(path)).text()).toContain('type="password"');
  const choice = { name: 'Ada', password: 'a new password' };
  // Choosing the password logs this browser in, and ends the session of the one that registered.
  expect((await browser.post(path, choice)).status).toBe(303);
  expect((await browser.request('/account/user_info')).status).toBe(200);
  expect((await old.request('/account/user_info')).status).toBe(401);
  const again = await old.post(path, { password: 'one more password' });
  expect([again.status, await readError(again)]).toEqual([400, expect.stringMatching(/expired/)]);

  await browser.post('/account/recover_xhr', { email: 'ada@example.org' });
  // At exactly two hours the link is already too old.
  passTime(2 * HOUR);
  expect((await browser.post(getMailedPath(), { password: 'too late now' })).status).toBe(400);
});

test('the link to change the address stays good until a free address is given', async () => {
  const { openBrowser, getMailedPath } = startTestSite();
  const [owner, visitor] = [openBrowser(), openBrowser()];
  // Makes the address taken, then gives up the session, so that the visitor has nothing but the
  // token to act with.
  await visitor.register('taken@example.org');
  await visitor.post('/account/logout_xhr');
  await owner.register('ada@example.org');
  expect((await owner.call('/account/initiate_email_change')).status).toBe(200);
  const changeToken = new URLSearchParams(getMailedPath().split('?')[1]).get('changeToken')!;
  const change = (newEmail: string, token = changeToken) =>
    visitor.post('/account/set_email', {
      changeToken: token,
      newEmail,
      password: 'a new password',
    });
  // A wrong token gives 400 and a taken address 409. Neither uses the real token up, so the third
  // call succeeds; that one does, and the last call gets 400 even with a free address.
  expect((await change('new@example.org', 'guess')).status).toBe(400);
  expect((await change('taken@example.org')).status).toBe(409);
  expect((await change('new@example.org')).status).toBe(200);
  expect(await visitor.getJson('/account/user_info')).toMatchObject({ email: 'new@example.org' });
  // The new address came with a new password, so the owner's earlier session is over, while the
  // browser that used the link is logged in.
  expect((await owner.request('/account/user_info')).status).toBe(401);
  expect((await change('third@example.org')).status).toBe(400);
});

test('a mailed link ends when the address or the password of its account changes', async () => {
  const { openBrowser, mails, getMailedPath } = startTestSite();
  const [owner, finder] = [openBrowser(), openBrowser()];
  // Opening a link does not use it up, so the same one can be asked about before and after a
  // change.
  const isOpen = async (path: string) => (await finder.request(path)).status === 200;
  const email = 'old@example.org';
  await owner.register(email);
  await owner.post('/account/recover_xhr', { email });
  const newPassword = getMailedPath();
  await owner.call('/account/initiate_delete_account');
  const deletion = getMailedPath();
  expect([await isOpen(newPassword), await isOpen(deletion)]).toEqual([true, true]);
  await owner.call('/account/initiate_email_change');
  const changeToken = new URLSearchParams(getMailedPath().split('?')[1]).get('changeToken')!;
  // The password stays as it was, so the links that end below end because of the address alone.
  const change = { changeToken, newEmail: 'new@example.org', password };
  expect((await owner.post('/account/set_email', change)).status).toBe(200);
  expect([await isOpen(newPassword), await isOpen(deletion)]).toEqual([false, false]);
  expect((await finder.post(newPassword, { password: 'a stolen account' })).status).toBe(400);

  expect(mails.at(-1)).toMatchObject({ to: 'new@example.org' });
  const confirmation = getMailedPath();
  await owner.post('/account/recover_xhr', { email: 'new@example.org' });
  // Sets the very password that the account has already. Even so, the link to confirm the address,
  // mailed before, ends.
  await owner.post(getMailedPath(), { password });
  expect(await isOpen(confirmation)).toBe(false);
});

test('only who knows the password, too, confirms the address of an account', async () => {
  const { openBrowser, getMailedPath } = startTestSite();
  const [maker, owner] = [openBrowser(), openBrowser()];
  const isVerified = async () =>
    (await maker.getJson('/account/user_info')).verificationStatus === 'VERIFIED';
  await maker.register('ada@example.org');
  // The mail goes to whoever owns the address, who need not be the one who made the account. The
  // link alone must therefore not confirm it.
  const path = getMailedPath();
  for (const guess of ['', 'a guess']) {
    const answer = await owner.post(path, { password: guess });
    expect([answer.status, await answer.text()]).toEqual([403, expect.stringMatching(/wrong/)]);
  }
  expect(await isVerified()).toBe(false);
  // This browser has no session; the password takes its place.
  expect((await owner.post(path, { password })).status).toBe(200);
  expect(await isVerified()).toBe(true);

  await maker.register('bea@example.org');
  // The maker is now logged in to the second account, so no password is asked for.
  expect((await maker.post(getMailedPath())).status).toBe(200);
  expect(await isVerified()).toBe(true);
});

test('the pages of mailed links name their account, and ask who is logged in to another', async () => {
  const { openBrowser, getMailedPath } = startTestSite();
  const [owner, victim] = [openBrowser(), openBrowser()];
  await victim.register('vic@example.org');
  await owner.register('eve@example.org');
  const read = async (browser: Browser, path: string) =>
    (await browser.request(path, { headers: { accept: 'text/html' } })).text();
  // Collects the links to confirm an address, to choose a password and to delete an account, each
  // read before the next mail goes out.
  const paths = [getMailedPath()];
  await owner.post('/account/recover_xhr', { email: 'eve@example.org' });
  paths.push(getMailedPath());
  await owner.call('/account/initiate_delete_account');
  paths.push(getMailedPath());
  for (const path of paths) {
    // A browser that is logged in to another account must tick a required box that names that
    // account. The owner sees the address of the link and no box.
    const question = /required> This browser is logged in as vic@example.org/;
    expect(await read(victim, path)).toMatch(question);
    const page = await read(owner, path);
    expect(page).toContain('<p>eve@example.org</p>');
    expect(page).not.toContain('type="checkbox"');
  }
  await owner.call('/account/initiate_email_change');
  // This page carries the address as data for a script, so it is checked by its JSON.
  expect(await read(victim, getMailedPath())).toMatch(/"emailToChange":"eve@example.org"/);
});

test('the page of an ended link sends a new one, and the language stays', async () => {
  const { openBrowser, getMailedPath } = startTestSite();
  const browser = openBrowser();
  const email = 'ada@example.org';
  await browser.register(email);
  await browser.post('/account/recover_xhr', { email, lang: 'de' });
  const ended = getMailedPath();
  // Uses the link up, so that opening it again shows the page of an ended link. The language
  // chosen for the mail is still in the redirect.
  const used = await browser.post(ended, { password });
  expect(used.headers.get('location')).toBe('/calculator?lang=de');
  const page = await (await browser.request(ended, { headers: { accept: 'text/html' } })).text();
  // Takes the address to post to from the form on the page, as a visitor's click would.
  const [, action] = /action="([^"]+)"/.exec(page)!;
  await browser.post(action, { email, purpose: 'new-password' });
  const renewed = getMailedPath();
  expect(renewed).not.toBe(ended);
  expect(renewed).toContain('lang=de');
  expect((await browser.request(renewed)).status).toBe(200);
});

test('only mails that are sent count, each purpose apart, and the wait is named', async () => {
  const { openBrowser, mails } = startTestSite();
  const [owner, other] = [openBrowser(), openBrowser()];
  const email = 'ada@example.org';
  await owner.register(email);
  // Six sign-ups with a taken address send no mail. Had they counted, the requests for a new
  // password below would run into the limit too early.
  for (let i = 0; i < 6; i++) {
    const fields = { email, name: 'Eve', password };
    expect((await other.post('/account/register_xhr', fields)).status).toBe(400);
  }
  const recover = (address: string) =>
    other.post('/account/recover_xhr', { email: address, lang: 'en' });
  // Nobody learns from it who has an account. Other names of a mailbox use up their own mails only.
  for (const address of [email, 'nobody@example.org']) {
    // The names `ada+0` to `ada+4` pass and `ada+5` is refused, so they share one count as names
    // of one mailbox. The plain address comes second and still has its own five. An address
    // without an account gives the same answers.
    for (const getName of [(i: number) => address.replace('@', `+${i}@`), () => address]) {
      for (let i = 0; i < 5; i++) expect((await recover(getName(i))).status).toBe(200);
      const refused = await recover(getName(5));
      expect([refused.status, await readError(refused)]).toEqual([
        429,
        'Too many attempts. Please wait 60 minutes.',
      ]);
    }
  }
  // Five mails for a new password are gone by now, but the deletion has a count of its own.
  expect((await owner.call('/account/initiate_delete_account')).status).toBe(200);
  // One for the registration, five for new passwords and one for the deletion; refused requests
  // and names without an account send nothing.
  expect(mails).toHaveLength(7);
});

test('a class with the addresses of one mailbox signs up, but does not fill it', async () => {
  const { openBrowser, mails } = startTestSite();
  // Ten names of one mailbox all register, but only the first five get a mail.
  for (let i = 0; i < 10; i++) await openBrowser().register(`ada+${i}@example.org`);
  expect(mails).toHaveLength(5);
});

/** A class at one network address, which all browsers of the tests share, and a pupil with a script. */
const at = (name: string, i: number | string = '') => `${name}${i}@example.org`;
/**
 * What the pupil does, how often, by which call and with which fields. Fields built from `i`
 * spread the requests over many addresses; those without it strike the same account again and
 * again.
 */
const attacks: [string, number, path: string, getFields: (i: number) => Record<string, string>][] =
  [
    ['asks for new passwords of strangers', 2001, 'recover_xhr', (i) => ({ email: at('x', i) })],
    [
      'signs up with short passwords',
      201,
      'register_xhr',
      (i) => ({ email: at('x', i), name: 'X' }),
    ],
    ['signs up again', 201, 'register_xhr', () => ({ email: at('pupil'), name: 'X', password })],
    ['logs in without an account', 201, 'login_xhr', (i) => ({ email: at('x', i), password })],
    ['forgets his password', 201, 'login_xhr', () => ({ email: at('pupil'), password: 'a guess' })],
    ['invents links', 201, 'set_email', () => ({ changeToken: 'x', newEmail: at('x'), password })],
  ];

test.for(attacks)('a class goes on while one of it %s', async ([, count, path, getFields]) => {
  const { openBrowser } = startTestSite();
  await openBrowser().register(at('pupil'));
  // Not awaited here, so that these requests are still under way while the class takes part.
  const flood = Array.from({ length: count }, (_, i) =>
    openBrowser().post(`/account/${path}`, getFields(i)),
  );
  // One mate registers and sends feedback on one browser, then logs in and asks for a new password
  // on fresh ones, where no cookie from the sign-up can help. The statuses come back as one
  // string, such as `200,200,200,200`.
  const takePart = async (i: number) => {
    const browser = openBrowser();
    const fields = { email: at('mate', i), name: 'Mate', password, message: 'Hello', state: '{}' };
    const calls = ['/account/register_xhr', '/api/v1/calculator/email_feedback'];
    const statuses = [];
    for (const call of calls) statuses.push((await browser.post(call, fields)).status);
    for (const call of ['login_xhr', 'recover_xhr']) {
      statuses.push((await openBrowser().post(`/account/${call}`, fields)).status);
    }
    return statuses.join();
  };
  const statuses = await Promise.all(Array.from({ length: 35 }, (_, i) => takePart(i)));
  // The set shrinks equal results to one entry, so a single refusal among the 35 mates shows up as
  // a second.
  expect(new Set(statuses)).toEqual(new Set(['200,200,200,200']));
  await Promise.all(flood);
  // Once more after the flood has been counted in full, with a number that no mate has used.
  expect(await takePart(35)).toBe('200,200,200,200');
});

test.for([
  ['on one browser', (browser: Browser) => browser],
  ['on a new browser each time', (_: Browser, open: () => Browser) => open()],
] as const)('a hundred log-ins %s keep nobody else waiting', async ([, choose]) => {
  const { openBrowser } = startTestSite();
  const pupil = openBrowser();
  await pupil.register(at('pupil'));
  await openBrowser().register(at('teacher'));
  let done = 0;
  const login = async (browser: Browser, name: string) => {
    await browser.post('/account/login_xhr', { email: at(name), password });
    done += 1;
  };
  // All hundred are started before the teacher's, and none is awaited. Served in order of arrival,
  // they would bring `done` to about 101 by the time the teacher is in; less than 50 shows that
  // the teacher went ahead of most.
  const heap = Array.from({ length: 100 }, () => login(choose(pupil, openBrowser), 'pupil'));
  await login(openBrowser(), 'teacher');
  expect(done).toBeLessThan(50);
  // Lets the rest finish, so that no request outlives the test.
  await Promise.all(heap);
});

test('a pupil with many accounts holds up neither sign-ups, confirmed accounts nor mates for long', async () => {
  const { openBrowser, getMailedPath } = startTestSite();
  const teacher = openBrowser();
  await teacher.register(at('teacher'));
  // Opening an account to its mailed link confirms the address, which sets the teacher apart from
  // the pupil's 60 accounts.
  await teacher.post(getMailedPath());
  const own = Array.from({ length: 60 }, (_, i) => at('pupil', i));
  for (const email of own) await openBrowser().register(email);
  let done = 0;
  const login = async (email: string) => {
    await openBrowser().post('/account/login_xhr', { email, password });
    done += 1;
  };
  // One log-in for each account, so a fair turn for each account would not be enough to let others
  // through.
  const heap = own.map(login);
  await login(at('teacher'));
  // A sign-up has to get past the same heap, and still fewer than 30 log-ins may be done.
  await openBrowser().register(at('late'));
  expect(done).toBeLessThan(30);
  await Promise.all(heap);
  // Reset only after the first heap is finished, or its stragglers would count in the second
  // round. This time it is an unconfirmed account that has to get through.
  done = 0;
  const again = own.map(login);
  await login(at('late'));
  expect(done).toBeLessThan(30);
  await Promise.all(again);
});

test('whatever mails a pupil causes, who has confirmed an address gets a new password', async () => {
  const { site, openBrowser, mails, getMailedPath } = startTestSite();
  // SQLite no longer waits for the disk at each write, which keeps the many writes below quick.
  site.database.pragma('synchronous = OFF');
  const [teacher, mate] = [openBrowser(), openBrowser()];
  await teacher.register(at('teacher'));
  await teacher.post(getMailedPath());
  await mate.register(at('mate'));
  // Each of 125 accounts asks for one mail by registering and five for each of three purposes: 125
  // × 16 = 2,000.
  for (let i = 0; i < 125; i++) {
    const browser = openBrowser();
    await browser.register(at('x', i));
    for (let k = 0; k < 5; k++) {
      await browser.post('/account/recover_xhr', { email: at('x', i) });
      await browser.call('/account/initiate_delete_account');
      await browser.call('/account/initiate_email_change');
    }
  }
  const recover = async (name: string) =>
    (await openBrowser().post('/account/recover_xhr', { email: at(name) })).status;
  // With those used up, the mate, whose address is not confirmed, is refused, and the teacher
  // still gets a mail.
  expect([await recover('mate'), await recover('teacher')]).toEqual([429, 200]);
  expect(mails.at(-1)!.to).toBe(at('teacher'));
  // Nobody is kept from signing up.
  await openBrowser().register(at('late'));
  // The last mail is still the teacher's: the newcomer has an account, but no mail went out for
  // it.
  expect(mails.at(-1)!.to).toBe(at('teacher'));
});

test('from one network address only so many passwords of accounts elsewhere are tried', async () => {
  // Has the server read the visitor's address from this header, so that one test can play two
  // networks.
  vi.spyOn(settings, 'clientAddressHeader', 'get').mockReturnValue('x-forwarded-for');
  const { openBrowser } = startTestSite();
  const post = async (address: string, path: string, name: string, text = password) => {
    const fields = { email: at(name), name, password: text };
    const headers = { 'x-forwarded-for': address };
    return (await openBrowser().post(`/account/${path}`, fields, headers)).status;
  };
  const [school, elsewhere] = ['192.0.2.1', '192.0.2.2'];
  for (let i = 0; i < 22; i++) await post(school, 'register_xhr', `mate${i}`);
  await post(elsewhere, 'register_xhr', 'eve');
  // 200 guesses over 20 accounts are ten for each, and `mate20` and `mate21` are left alone.
  for (let i = 0; i < 200; i++) await post(elsewhere, 'login_xhr', `mate${i % 20}`, 'a guess');
  // The right password, for an account that nobody has guessed at, is refused: this limit belongs
  // to the network address. A name without an account gets the same answer.
  expect(await post(elsewhere, 'login_xhr', 'mate20')).toBe(429);
  expect(await post(elsewhere, 'login_xhr', 'nobody')).toBe(429);
  // Eve registered from this address, so her own log-in goes through.
  expect(await post(elsewhere, 'login_xhr', 'eve')).toBe(200);
  // Ten wrong guesses from elsewhere do not close `mate0` at the address where it was registered.
  expect(await post(school, 'login_xhr', 'mate0')).toBe(200);
});

test('a pupil with common passwords tries few of them on each mate, and closes no account', async () => {
  const { site, openBrowser: openBefore } = startTestSite();
  const mates = Array.from({ length: 40 }, (_, i) => at('mate', i));
  for (const email of mates) await openBefore().register(email);
  // The second site has the accounts on disk, but nothing that the first held in memory about
  // these sign-ups.
  site.close();
  const { openBrowser } = startTestSite({ data: site.data });
  const login = async (email: string, guess: string) =>
    (await openBrowser().post('/account/login_xhr', { email, password: guess })).status;
  const statuses = [];
  // The first mate is left out, to show at the end what the guessing did to somebody who was not
  // its target.
  for (const email of mates.slice(1)) {
    for (let i = 0; i < 10; i++) statuses.push(await login(email, `common ${i}`));
  }
  // 39 mates × 10 are 390 guesses. Those compared come to 200 in all plus three for each mate, 200
  // + 117 = 317; the other 73 are turned away without an answer to the guess.
  expect(statuses.filter((status) => status === 403)).toHaveLength(200 + 39 * 3);
  // Even now a mate may mistype once and then get in.
  expect([await login(mates[0], 'a slip'), await login(mates[0], password)]).toEqual([403, 200]);
});

test('nobody asks without end who has an account, or makes accounts without end', async () => {
  const { site, openBrowser } = startTestSite();
  await openBrowser().register(at('ada'));
  const browser = openBrowser();
  const signUp = async (email: string) =>
    (await browser.post('/account/register_xhr', { email, name: 'Eve', password })).status;
  // With Ada's own registration these make 2,000 sign-ups, and all of these are told that the
  // address is taken.
  const statuses = await Promise.all(Array.from({ length: 1999 }, () => signUp(at('ada'))));
  expect(new Set(statuses)).toEqual(new Set([400]));
  // From here on a taken and a free address get the same answer, so asking on teaches nothing, and
  // the free one gets no account.
  expect([await signUp(at('ada')), await signUp(at('free'))]).toEqual([429, 429]);
  expect(site.accounts.findByEmail(at('free'))).toBeUndefined();
});

test('who knew the old password has no more tries than a stranger, on however many browsers', async () => {
  const { openBrowser, getMailedPath } = startTestSite();
  const [owner, ...friends] = Array.from({ length: 3 }, openBrowser);
  const email = at('ada');
  await owner.register(email);
  const login = async (browser: Browser, guess: string) =>
    (await browser.post('/account/login_xhr', { email, password: guess })).status;
  // Logging in makes both browsers known to the account, which elsewhere earns a browser its own
  // count of tries.
  for (const friend of friends) expect(await login(friend, password)).toBe(200);
  await owner.post('/account/recover_xhr', { email });
  await owner.post(getMailedPath(), { password: 'a new password' });
  // The guesses take turns, five on each browser. Both are closed after ten together, so with the
  // old password they have lost their separate counts.
  for (let i = 0; i < 10; i++) expect(await login(friends[i % 2], `guess ${i}`)).toBe(403);
  for (const friend of friends) expect(await login(friend, 'a new password')).toBe(429);
  // The owner's browser set the new password and stays known.
  expect(await login(owner, 'a new password')).toBe(200);
});

test('a class logs in to one account at once', async () => {
  const { openBrowser } = startTestSite();
  await openBrowser().register('class@example.org');
  const fields = { email: 'class@example.org', password };
  // Thirty at once are more than the ten wrong guesses allowed, so a log-in that is still being
  // compared must not count as a wrong one.
  const answers = await Promise.all(
    Array.from({ length: 30 }, () => openBrowser().post('/account/login_xhr', fields)),
  );
  // Comparing the failures with an empty list shows the refused statuses when the test fails.
  expect(answers.filter(({ status }) => status !== 200)).toEqual([]);
});

test('a password that is replaced while it is being compared opens nothing', async () => {
  const { site, openBrowser } = startTestSite();
  await openBrowser().register('ada@example.org');
  const user = site.accounts.findByEmail('ada@example.org')!;
  // The first look-up stores another hash and then returns the user as read before. The password
  // therefore matches the old hash, and only a check after the comparison can notice the change.
  vi.spyOn(site.accounts, 'findByEmail').mockImplementationOnce(() => {
    site.accounts.setPassword(user.id, 'the hash of another');
    return user;
  });
  const answer = await openBrowser().post('/account/login_xhr', { email: user.email, password });
  expect(answer.status).toBe(403);
});

test('behind a proxy only the address that the proxy saw counts', async () => {
  vi.spyOn(settings, 'clientAddressHeader', 'get').mockReturnValue('x-forwarded-for');
  const browser = startTestSite().openBrowser();
  const login = async (address: string) =>
    (
      await browser.post(
        '/account/login_xhr',
        { email: 'ada@example.org', password: 'a guess' },
        { 'x-forwarded-for': address },
      )
    ).status;
  // The proxy adds the address it saw at the end, and whatever stands before that comes from the
  // visitor. Ten different first parts thus count as one address, and the eleventh try is refused.
  for (let i = 0; i < 10; i++) expect(await login(`10.0.0.${i}, 192.0.2.1`)).toBe(403);
  expect(await login('10.0.0.10, 192.0.2.1')).toBe(429);
  // The same first part with another last one has a count of its own.
  expect(await login('10.0.0.10, 192.0.2.2')).toBe(403);
  // Some proxies name the port too.
  expect(await login('192.0.2.1:5001')).toBe(429);
  // A visitor has all addresses of an IPv6 network.
  for (let i = 0; i < 10; i++) expect(await login(`2001:db8::${i}:1`)).toBe(403);
  // The first four groups, `2001:db8:0:0`, name the network. Both spellings, the long one and the
  // one with brackets and a port, fall into the network used up above.
  for (const address of ['2001:db8:0:0:9:8:7:6', '[2001:db8::5]:5001']) {
    expect(await login(address)).toBe(429);
  }
  // The fourth group is 1 here, so this is another network.
  expect(await login('2001:db8:0:1::1')).toBe(403);
  // An IPv4 address written as IPv6, from which nobody has tried yet.
  expect(await login('::ffff:192.0.2.3')).toBe(403);
  vi.restoreAllMocks();
});

test.for([
  '/account/register_xhr',
  '/account/set_email',
  '/account/submit_art_contest_entry',
  '/api/v1/reports/usage',
])('%s takes no more than it needs', async (path) => {
  const browser = startTestSite().openBrowser();
  // The other fields are missing, so a 413 and not a complaint about them shows that the size is
  // judged first.
  expect((await browser.post(path, { email: 'x'.repeat(100_000) })).status).toBe(413);
});

test('an account goes thirty days after its end was confirmed, unless its owner logs in', async () => {
  const { site, openBrowser, getMailedPath } = startTestSite();
  const browser = openBrowser();
  const email = 'ada@example.org';
  const isPending = async () =>
    (await (await browser.post('/account/check_account_status', { email })).json()).pendingDeletion;
  // Opening the link must change nothing; only the post that follows sets the end of the account.
  const endAccount = async () => {
    await browser.call('/account/initiate_delete_account');
    const path = getMailedPath();
    // A mail program may open the link on its own.
    await browser.request(path);
    expect(await isPending()).toBe(false);
    await browser.post(path);
  };
  const login = async () => (await browser.post('/account/login_xhr', { email, password })).status;

  await browser.register(email);
  await endAccount();
  expect(await isPending()).toBe(true);
  expect((await browser.request('/account/user_info')).status).toBe(401);
  // One day short of the thirty, the clean-up leaves the account alone, and logging in calls the
  // deletion off.
  passTime(29 * 24 * HOUR);
  await site.cleanUp();
  expect(await login()).toBe(200);
  expect(await isPending()).toBe(false);

  await endAccount();
  // The thirty days count from the second confirmation. The clean-up now removes the account, and
  // a log-in gets the same 403 as for an unknown address.
  passTime(31 * 24 * HOUR);
  await site.cleanUp();
  expect(await login()).toBe(403);
});

// Browsers send the origin `null` for pages such as sandboxed frames, so it must be refused like a
// foreign one.
test.for([
  ['another site', { origin: 'https://elsewhere.example' }],
  ['a page without an origin', { origin: 'null' }],
])('posts from %s change nothing', async ([, headers]) => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { openBrowser } = startTestSite();
  const browser = openBrowser();
  // The session is valid, so the 403 below can only be due to the origin.
  await browser.register('ada@example.org');
  const answer = await browser.post(
    '/account/change_name',
    { name: 'Eve' },
    headers as HeadersInit,
  );
  expect(answer.status).toBe(403);
  expect(await browser.getJson('/account/user_info')).toMatchObject({ name: 'Ada' });
  errors.mockRestore();
});

test('where BASE_ADDRESS is not what visitors use, they get in, and the log tells it once', async () => {
  const getAddress = () => 'http://localhost:8080';
  const { openBrowser } = startTestSite({ getAddress });
  // Set up after the site has started, so that only what the requests log is counted.
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  // The origin does not match the site's own address, but the browser itself states that the
  // request comes from the same origin, and scripts on a page cannot set that header.
  const headers = { origin: 'https://school.example', 'sec-fetch-site': 'same-origin' };
  const fields = { email: 'ada@example.org', name: 'Ada', password: 'a long password' };
  const browser = openBrowser();
  expect((await browser.post('/account/register_xhr', fields, headers)).status).toBe(200);
  expect((await browser.post('/account/change_name', { name: 'Eve' }, headers)).status).toBe(200);
  // Two posts, but a single message, which names the origin that visitors really use.
  expect(errors.mock.calls).toEqual([[expect.stringContaining(headers.origin)]]);
  errors.mockRestore();
});
