/*
 * Signs browsers in to a test site through a small OpenID provider, served on this machine, that
 * plays both Google and Apple while the settings point to it. A test describes the next user in
 * `claims`, sends a browser through the login and back, and then asks the site who is signed in
 * there. The query of the login is kept in `request`, where the token endpoint finds the challenge
 * and the nonce. These variables and the settings are shared by the tests, so sign-ins must run
 * one after another.
 */
import { createHash, generateKeyPairSync } from 'node:crypto';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { exportJWK, generateKeyPair, SignJWT } from 'jose';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { server as settings } from '#settings';
import { ADDRESS, type Browser, startTestSite } from './test-site';

/**
 * Copied before `beforeAll` changes the settings object in place, so that `afterAll` can put the
 * old values back.
 */
const usualSettings = { ...settings };
const { privateKey, publicKey } = await generateKeyPair('RS256');
let provider: Server;
/**
 * Known only once the provider listens, so the routes below read it when they are called, not when
 * they are defined.
 */
let issuer: string;

/** What the next user at the provider is like, and the popup's last request there. */
let claims: Record<string, unknown>;
let request: URLSearchParams;

/**
 * `more` wins over `claims`. The key's name in the header must match the one that `/keys` gives
 * out, or the signature cannot be checked.
 */
const createIdToken = (audience: string, more: object = {}) =>
  new SignJWT({ ...claims, ...more })
    .setProtectedHeader({ alg: 'RS256', kid: 'key' })
    .setIssuer(issuer)
    .setAudience(audience)
    .setIssuedAt()
    .setExpirationTime('5m')
    .sign(privateKey);

beforeAll(async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const app = new Hono();
  app.get('/.well-known/openid-configuration', (context) =>
    context.json({
      issuer,
      authorization_endpoint: `${issuer}/authorize`,
      token_endpoint: `${issuer}/token`,
      jwks_uri: `${issuer}/keys`,
      code_challenge_methods_supported: ['S256'],
    }),
  );
  app.get('/keys', async (context) =>
    context.json({ keys: [{ ...(await exportJWK(publicKey)), kid: 'key', alg: 'RS256' }] }),
  );
  // Plays the provider's side of PKCE: the hash of the verifier sent here must equal the challenge
  // in the login's query. The code `good` alone is not enough, and a wrong pair gets the standard
  // error `invalid_grant`.
  app.post('/token', async (context) => {
    const fields = new URLSearchParams(await context.req.text());
    const verifier = fields.get('code_verifier') ?? '';
    const challenge = createHash('sha256').update(verifier).digest('base64url');
    const isGood = fields.get('code') === 'good' && challenge === request.get('code_challenge');
    if (!isGood) return context.json({ error: 'invalid_grant' }, 400);
    // The nonce goes back inside the signed token, which ties the token to the login that asked
    // for it.
    const id_token = await createIdToken(fields.get('client_id')!, { nonce: request.get('nonce') });
    return context.json({ access_token: 'token', token_type: 'bearer', id_token });
  });
  // Port 0 lets the system choose a free one. The settings below need `issuer`, so they have to
  // wait for this callback.
  await new Promise<void>((resolve) => {
    provider = serve({ fetch: app.fetch, port: 0 }, ({ port }: AddressInfo) => {
      issuer = `http://localhost:${port}`;
      resolve();
    }) as Server;
  });
  // The provider above never looks at the client secret, so a fresh key will do. Apple's way of
  // signing in expects an elliptic one, in PEM form.
  const key = generateKeyPairSync('ec', { namedCurve: 'P-256' }).privateKey;
  Object.assign(settings, {
    googleIssuer: issuer,
    googleClientId: 'google-client',
    googleClientSecret: 'secret',
    appleIssuer: issuer,
    appleClientId: 'apple-client',
    appleKey: key.export({ type: 'pkcs8', format: 'pem' }),
  });
});
afterAll(() => {
  vi.restoreAllMocks();
  Object.assign(settings, usualSettings);
  provider.close();
});

/** Plays the popup: to the provider, which knows the user, and back. */
async function signIn(browser: Browser, source = 'login', code = 'good') {
  const start = await browser.request(`/drive_api/calculator/login?source=${source}`);
  // The redirect is read, not followed, which is why the provider has no `/authorize` route.
  // `/token` needs this query during the callback below, so it must be stored first.
  request = new URL(start.headers.get('location')!).searchParams;
  expect(request.get('redirect_uri')).toBe(`${ADDRESS}/drive_api/calculator/callback`);
  const answer = new URLSearchParams({ code, state: request.get('state')! });
  return browser.request(`/drive_api/calculator/callback?${answer}`);
}

/**
 * For a browser that is not signed in this gives `{ loggedIn: false }`, which the tests below
 * compare with.
 */
const getUser = (browser: Browser) => browser.getJson('/account/user_info?no401');

test('the popup makes an account the first time and finds it again later', async () => {
  const { openBrowser } = startTestSite();
  claims = { sub: '1', email: 'ada@example.org', email_verified: true, name: 'Ada Example' };
  const [first, second] = [openBrowser(), openBrowser()];
  expect(await (await signIn(first, 'create')).text()).toContain('window.close()');
  const user = await getUser(first);
  expect(user).toMatchObject({ name: 'Ada Example', email: 'ada@example.org' });
  expect(user.privacyConsent).toBeTruthy();
  // The address may change at the provider; the user stays the same.
  claims.email = 'new@example.org';
  // `sub` is still 1 and only the address differs, so the account must be found by `sub`.
  await signIn(second);
  expect((await getUser(second)).userId).toBe(user.userId);
});

// Ada's account exists already. An unconfirmed address must neither open it nor make another one.
test('an address that the provider has not confirmed opens no account', async () => {
  const { openBrowser } = startTestSite();
  await openBrowser().register('ada@example.org');
  claims = { sub: '2', email: 'ada@example.org', email_verified: false };
  const browser = openBrowser();
  await signIn(browser);
  expect(await getUser(browser)).toEqual({ loggedIn: false });
});

test('who registered a foreign address loses the account, and its owner is asked about the graphs', async () => {
  const { openBrowser } = startTestSite();
  const [stranger, owner] = [openBrowser(), openBrowser()];
  await stranger.register('ada@example.org');
  const { userId } = await getUser(stranger);
  // The two graphs differ in kind: this one is saved among the user's own, the draft below as a
  // recovery. `countGraphs` gives their numbers in that order.
  const graph = { graph_hash: 'a'.repeat(10), calc_state: '{}', title: 'Found' };
  await stranger.post('/api/v1/calculator/save', { ...graph, my_graphs: 'true' });
  const draft = { ...graph, graph_hash: 'b'.repeat(20), recovery: 'true' };
  await stranger.post('/api/v1/calculator/save', draft);
  const entry = {
    name: 'S',
    email: 's@example.org',
    ageGroup: '1',
    country: 'X',
    url: 'https://s/',
  };
  await stranger.post('/account/submit_art_contest_entry', entry);
  const countGraphs = async () => {
    const { myGraphs } = await owner.getJson('/api/v1/calculator/my_graphs');
    const { recoveryGraphs } = await owner.getJson('/api/v1/calculator/recovery_graphs');
    return [myGraphs.length, recoveryGraphs.length];
  };
  let finish = () => {};
  const late = String(
    new URLSearchParams({ ...graph, graph_hash: 'c'.repeat(10), my_graphs: 'true' }),
  );
  // Begun while the stranger is still signed in, but its body stays open until `finish` is called.
  // Waiting for it here would never end. The 401 further down shows that the user is looked up
  // again after the body has come, not just when the request begins.
  const lateSave = stranger.call('/api/v1/calculator/save', {
    method: 'POST',
    headers: { 'content-length': String(late.length) },
    body: new ReadableStream({
      // Runs as soon as the stream is made, so `finish` is the real one before anybody calls it.
      start(controller) {
        finish = () => {
          controller.enqueue(new TextEncoder().encode(late));
          controller.close();
        };
      },
    }),
    duplex: 'half',
  } as RequestInit);
  // A new `sub` with the confirmed address of the stranger's account: the owner takes over that
  // account, and `userId` stays the same.
  claims = { sub: '3', email: 'ada@example.org', email_verified: true, name: 'Ada Example' };
  const page = (await signIn(owner)).headers.get('location')!;
  expect(await (await owner.request(page)).text()).toContain('Found');
  // They may be one and the same, who has an open page with work for this user.
  expect(await getUser(owner)).toMatchObject({ userId, name: 'Ada Example', privacyConsent: null });
  expect(await getUser(stranger)).toEqual({ loggedIn: false });
  finish();
  expect((await lateSave).status).toBe(401);
  const login = { email: 'ada@example.org', password: 'a long password' };
  expect((await stranger.post('/account/login_xhr', login)).status).toBe(403);
  // The stranger has sent the same entry under this `userId`; the owner's must be accepted all the
  // same.
  const answer = await owner.post('/account/submit_art_contest_entry', entry);
  expect(await answer.json()).toEqual({ success: true });
  // Until the owner answers, the graphs found in the account are not shown as theirs.
  expect(await countGraphs()).toEqual([0, 0]);
  // Who closes the question comes to it again.
  const visit = async (path: string) =>
    (await owner.request(path, { headers: { accept: 'text/html' } })).headers.get('location');
  expect(await visit('/calculator')).toBe('/account/earlier-graphs');
  const link = `/calculator/${graph.graph_hash}`;
  // The link leads to the question first, and the answer leads back to the link.
  const question = (await visit(link))!;
  const answered = await owner.post(question, { areMine: 'true' });
  // Nobody who comes back to it afterwards is asked again.
  expect([answered.headers.get('location'), await visit(question)]).toEqual([link, link]);
  // One graph and one draft are back, so the late save has left nothing. Null means that the link
  // no longer redirects.
  expect([await countGraphs(), await visit(link)]).toEqual([[1, 1], null]);
});

test('a new password ends the ways in through other sites, but for who has the address', async () => {
  const { openBrowser, getMailedPath } = startTestSite();
  const [owner, thief] = [openBrowser(), openBrowser()];
  claims = { sub: '10', email: 'ada@example.org', email_verified: true };
  await signIn(owner);
  const { userId } = await getUser(owner);
  // The mailed link proves that the owner has the address. Setting the password through it cuts
  // the tie to `sub` 10.
  await owner.post('/account/recover_xhr', { email: 'ada@example.org' });
  await owner.post(getMailedPath(), { password: 'a long password' });
  // Still `sub` 10, but with another address, so neither leads to Ada's account now. Below, a new
  // `sub` with her address does.
  claims.email = 'eve@example.org';
  await signIn(thief);
  expect((await getUser(thief)).userId).not.toBe(userId);
  claims = { sub: '11', email: 'ada@example.org', email_verified: true };
  await signIn(owner);
  expect((await getUser(owner)).userId).toBe(userId);
});

test('pictures and links in a graph neither sign its reader in nor cause mails', async () => {
  const { openBrowser, mails } = startTestSite();
  const reader = openBrowser();
  await reader.register('ada@example.org');
  // Emptied in place, because the test site holds the same array. Mails from registering must not
  // count in the last check.
  mails.length = 0;
  claims = { sub: '12', email: 'eve@example.org', email_verified: true };
  // Plain GET requests without `x-requested-with`, as a link or picture would cause. The Apple
  // token is valid, so the 403 cannot be blamed on it.
  for (const path of [
    `/account/apple_auth?jwt=${await createIdToken('apple-client')}`,
    '/account/google_auth?code=good',
    '/account/initiate_delete_account',
    '/account/initiate_email_change',
  ]) {
    expect((await reader.request(path)).status).toBe(403);
  }
  // Starting a login is refused too when the browser says that it is loading a picture.
  const headers = { 'sec-fetch-dest': 'image' };
  expect((await reader.request('/drive_api/calculator/login', { headers })).status).toBe(403);
  expect(await getUser(reader)).toMatchObject({ email: 'ada@example.org' });
  expect(mails).toEqual([]);
});

test('who gave an account the address of somebody else loses it, whichever way they came in', async () => {
  const { openBrowser, getMailedPath } = startTestSite();
  const [stranger, owner] = [openBrowser(), openBrowser()];
  const ownClaims = { sub: '8', email: 'eve@example.org', email_verified: true };
  claims = ownClaims;
  await signIn(stranger);
  await stranger.call('/account/initiate_email_change');
  // The token is taken from the mailed link, as the page behind that link would do.
  const changeToken = new URLSearchParams(getMailedPath().split('?')[1]).get('changeToken')!;
  const change = { changeToken, newEmail: 'ada@example.org', password: 'a long password' };
  expect((await stranger.post('/account/set_email', change)).status).toBe(200);

  claims = { sub: '9', email: 'ada@example.org', email_verified: true };
  await signIn(owner);
  const { userId } = await getUser(owner);
  expect(await getUser(stranger)).toEqual({ loggedIn: false });
  // The stranger's `sub` 8 once led to the account that the owner now has. It must not lead there
  // again.
  claims = ownClaims;
  await signIn(stranger);
  expect((await getUser(stranger)).userId).not.toBe(userId);
});

test('a sign-in that was begun in another browser, or with a false code, signs nobody in', async () => {
  const { openBrowser } = startTestSite();
  claims = { sub: '4', email: 'eve@example.org', email_verified: true };
  const [attacker, victim] = [openBrowser(), openBrowser()];
  const start = await attacker.request('/drive_api/calculator/login');
  // Set by hand, since `signIn` is not used here: the provider would then accept the code for this
  // login. The victim's browser never began it, so the state must not count there.
  request = new URL(start.headers.get('location')!).searchParams;
  await victim.request(`/drive_api/calculator/callback?code=good&state=${request.get('state')}`);
  expect(await getUser(victim)).toEqual({ loggedIn: false });
  // Here the state is right, but `/token` answers 400 to the code.
  await signIn(victim, 'login', 'false');
  expect(await getUser(victim)).toEqual({ loggedIn: false });
});

test('Apple posts its answer from its own site, with the name beside it', async () => {
  const browser = startTestSite().openBrowser();
  // Apple may send this as a word instead of a boolean, and it has to count as confirmed.
  claims = { sub: '5', email: 'ada@example.org', email_verified: 'true' };
  const start = await browser.request('/apple_api/calculator/login?source=create');
  // The answer comes as a post from another site, and browsers send a cookie along with that only
  // if it is marked so.
  expect(start.headers.getSetCookie()[0]).toMatch(/SameSite=None/);
  request = new URL(start.headers.get('location')!).searchParams;
  const user = JSON.stringify({ name: { firstName: 'Ada', lastName: 'Example' } });
  const fields = { code: 'good', state: request.get('state')!, user };
  // The foreign origin passes because this path is among those open to other sites. The name comes
  // from the `user` field, as `claims` has none.
  await browser.post('/apple_api/calculator/callback', fields, { origin: issuer });
  expect(await getUser(browser)).toMatchObject({ name: 'Ada Example' });
});

test('a token of Apple counts only if it was made for this site', async () => {
  const browser = startTestSite().openBrowser();
  claims = { sub: '6', email: 'ada@example.org', email_verified: true };
  const exchange = async (jwt: string) =>
    browser.getJson(`/account/apple_auth?name=Ada&jwt=${encodeURIComponent(jwt)}`);
  // Signed with the same key and for the same user as the token below, so the audience alone makes
  // the difference.
  expect(await exchange(await createIdToken('another-site'))).toMatchObject({ success: false });
  expect(await getUser(browser)).toEqual({ loggedIn: false });
  expect(await exchange(await createIdToken('apple-client'))).toMatchObject({ success: true });
  expect(await getUser(browser)).toMatchObject({ name: 'Ada' });
});

test('without credentials the popup says so and closes', async () => {
  const { googleClientId } = settings;
  settings.googleClientId = '';
  const answer = await startTestSite().openBrowser().request('/drive_api/calculator/login');
  // Put back before the check, so that a failure there does not leave later tests without the
  // setting.
  settings.googleClientId = googleClientId;
  expect(await answer.text()).toMatch(/not available.*window\.close\(\)/s);
});
