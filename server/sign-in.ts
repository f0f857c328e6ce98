/**
 * Signing in through an account with Google or Apple. It runs in a popup window that closes itself;
 * the page then asks the server whether the user is signed in.
 */
import { createPrivateKey, sign } from 'node:crypto';
import { Hono } from 'hono';
import { createRemoteJWKSet, type JWTVerifyGetKey, jwtVerify } from 'jose';
import * as openid from 'openid-client';
import type { SignInSite } from '#main/load_data';
import { server as settings } from '#settings';
import { Cookie } from './cookie';
import { speak } from './messages';
import { Refusal } from './refusal';
import { type Context, type Env, refuseAllButPages } from './requests';
import type { Site } from './site';
import { closingPage } from './small-page';

interface Provider {
  id: SignInSite;
  name: string;
  issuer: string;
  clientId: string;
  getSecret(): string;
  parameters: Record<string, string>;
}

/** What the browser keeps between the start of a sign-in and its end. */
interface Attempt {
  state: string;
  nonce: string;
  /** Only for providers that know the extension. */
  codeVerifier?: string;
  /** Who starts from the sign-up dialog has agreed to the terms there. */
  hasConsented: boolean;
  isTeacher: boolean;
}

/** What a provider vouches for. */
interface Claims {
  sub: string;
  email?: unknown;
  email_verified?: unknown;
  name?: unknown;
}

const ATTEMPT_SECONDS = 15 * 60;
const DESCRIPTION_TIME = 60 * 60 * 1000;

/** Long enough to read a sentence. */
const NOTICE_TIME = 5000;

const getGoogle = (): Provider => ({
  id: 'google',
  name: 'Google',
  issuer: settings.googleIssuer,
  clientId: settings.googleClientId,
  getSecret: () => settings.googleClientSecret,
  parameters: { scope: 'openid email profile' },
});

const getApple = (): Provider => ({
  id: 'apple',
  name: 'Apple',
  issuer: settings.appleIssuer,
  clientId: settings.appleClientId,
  getSecret: createAppleSecret,
  // Name and address are only handed over by a post.
  parameters: { scope: 'openid email name', response_mode: 'form_post' },
});

/** Those whose credentials the site has. */
export const getSignInSites = () =>
  [getGoogle(), getApple()].filter(({ clientId }) => clientId).map(({ id }) => id);

/** The popup's pages of one provider. */
export function signInPages(site: Site, providerId: Provider['id']): Hono<Env> {
  const getProvider = providerId === 'google' ? getGoogle : getApple;
  const callback = `/${providerId === 'google' ? 'drive' : 'apple'}_api/calculator/callback`;
  // The provider may post its answer, from its own site.
  const cookie = new Cookie('sign_in', ATTEMPT_SECONDS, site.getAddress, true);
  const app = new Hono<Env>();

  // A picture in a graph must not sign its reader in.
  app.use(async ({ req }, next) => {
    const target = req.header('sec-fetch-dest') ?? 'document';
    if (target !== 'document') throw new Refusal(403, 'foreign-origin');
    await next();
  });

  app.get('/login', async (context) => {
    const provider = getProvider();
    if (!provider.clientId) return sayAndClose(context, 'sign-in-missing', provider);
    try {
      const config = await discover(provider);
      const attempt: Attempt = {
        state: openid.randomState(),
        nonce: openid.randomNonce(),
        codeVerifier: config.serverMetadata().supportsPKCE()
          ? openid.randomPKCECodeVerifier()
          : undefined,
        hasConsented: context.req.query('source') === 'create',
        isTeacher: context.req.query('teacher') === 'true',
      };
      cookie.write(context, JSON.stringify(attempt));
      const url = openid.buildAuthorizationUrl(config, {
        ...provider.parameters,
        redirect_uri: site.getAddress() + callback,
        state: attempt.state,
        nonce: attempt.nonce,
        ...(await getChallenge(attempt)),
      });
      return context.redirect(url.href);
    } catch (error) {
      return reportFailure(context, provider, error);
    }
  });

  app.on(['GET', 'POST'], '/callback', async (context) => {
    const provider = getProvider();
    const isPost = context.req.method === 'POST';
    const answer = isPost
      ? new URLSearchParams(await context.req.text())
      : new URL(context.req.url).searchParams;
    try {
      const attempt: Attempt = JSON.parse(cookie.read(context) ?? '{}');
      cookie.drop(context);
      if (!attempt.state) throw new Error('The sign-in was not started in this browser.');
      const tokens = await openid.authorizationCodeGrant(
        await discover(provider),
        new URL(`${site.getAddress()}${callback}?${answer}`),
        {
          expectedState: attempt.state,
          expectedNonce: attempt.nonce,
          pkceCodeVerifier: attempt.codeVerifier,
        },
      );
      const claims = { name: readAppleName(answer.get('user')), ...tokens.claims()! };
      const userId = signInAs(site, context, provider, claims, attempt);
      if (site.graphs.list(userId, 'aside').length > 0) {
        return context.redirect('/account/earlier-graphs?popup', 303);
      }
    } catch (error) {
      return reportFailure(context, provider, error);
    }
    const speaker = speak(context.get('lang'));
    return closingPage(context, speaker, speaker.say('sign-in-done'));
  });

  return app;
}

/** For pages that run the provider's sign-in themselves and hand over its outcome. */
export function signInExchanges(site: Site): Hono<Env> {
  const app = new Hono<Env>();

  function exchange(
    path: string,
    getProvider: () => Provider,
    getClaims: (provider: Provider, context: Context) => Promise<Claims>,
  ) {
    app.get(path, refuseAllButPages, async (context) => {
      const provider = getProvider();
      const { say } = speak(context.get('lang'));
      const answer = (messageId: string) =>
        context.json({
          success: false,
          errors: [{ message: say(messageId, { provider: provider.name }) }],
        });
      if (!provider.clientId) return answer('sign-in-missing');
      try {
        const claims = await getClaims(provider, context);
        signInAs(site, context, provider, claims, { hasConsented: false, isTeacher: false });
        return context.json({ success: true, errors: [] });
      } catch (error) {
        logFailure(provider, error);
        return answer(error instanceof Refusal ? error.messageId : 'sign-in-failed');
      }
    });
  }

  exchange('/google_auth', getGoogle, async (provider, context) => {
    const tokens = await openid.genericGrantRequest(
      await discover(provider),
      'authorization_code',
      { code: context.req.query('code') ?? '', redirect_uri: 'postmessage' },
    );
    return tokens.claims()!;
  });

  exchange('/apple_auth', getApple, async (provider, context) => {
    const { metadata, keys } = await getDescription(provider.issuer);
    const { payload } = await jwtVerify(context.req.query('jwt') ?? '', keys, {
      issuer: metadata.issuer,
      audience: provider.clientId,
      requiredClaims: ['sub', 'exp'],
    });
    return { name: context.req.query('name'), ...payload } as Claims;
  });

  return app;
}

async function discover({ issuer, clientId, getSecret }: Provider): Promise<openid.Configuration> {
  const { metadata } = await getDescription(issuer);
  const secret = openid.ClientSecretPost(getSecret());
  const config = new openid.Configuration(metadata, clientId, undefined, secret);
  if (isLocal(issuer)) openid.allowInsecureRequests(config);
  return config;
}

interface Description {
  metadata: openid.ServerMetadata;
  keys: JWTVerifyGetKey;
}

/** What providers say of themselves hardly ever changes: one question an hour is enough. */
const descriptions = new Map<string, Promise<Description>>();

function getDescription(issuer: string): Promise<Description> {
  const known = descriptions.get(issuer);
  if (known) return known;
  const description = fetchDescription(issuer);
  descriptions.set(issuer, description);
  const forget = () => void descriptions.delete(issuer);
  description.then(() => setTimeout(forget, DESCRIPTION_TIME).unref(), forget);
  return description;
}

async function fetchDescription(issuer: string): Promise<Description> {
  const execute = isLocal(issuer) ? [openid.allowInsecureRequests] : [];
  const config = await openid.discovery(new URL(issuer), 'any', undefined, undefined, { execute });
  const metadata = config.serverMetadata();
  return { metadata, keys: createRemoteJWKSet(new URL(metadata.jwks_uri!)) };
}

/** Only a provider on the developer's own machine is asked without encryption. */
const isLocal = (issuer: string) => new URL(issuer).hostname === 'localhost';

async function getChallenge({ codeVerifier }: Attempt): Promise<Record<string, string>> {
  if (!codeVerifier) return {};
  const code_challenge = await openid.calculatePKCECodeChallenge(codeVerifier);
  return { code_challenge, code_challenge_method: 'S256' };
}

/** Finds the user by the provider's name for them, else by their address, else makes an account. */
function signInAs(
  site: Site,
  context: Context,
  { id: provider }: Provider,
  claims: Claims,
  { hasConsented, isTeacher }: Pick<Attempt, 'hasConsented' | 'isTeacher'>,
): string {
  const { accounts } = site;
  const account = { provider, subject: claims.sub };
  const userId = site.database.transaction(() => {
    const known = accounts.findByOutsideAccount(account);
    if (known) return known;
    // Apple writes the flag as text.
    const isVerified = String(claims.email_verified) === 'true';
    if (!isVerified || typeof claims.email !== 'string') throw new Refusal(400, 'sign-in-no-email');
    const { email } = claims;
    const name = typeof claims.name === 'string' ? claims.name.trim().slice(0, 100) : '';
    const person = { name: name || email.split('@')[0], isTeacher, hasConsented };
    const id =
      accounts.findByEmail(email)?.id ?? accounts.create({ ...person, email, isVerified: true });
    site.welcomeOwner(context, id, person);
    accounts.linkOutsideAccount(id, account);
    return id;
  })();
  site.signIn(context, userId);
  return userId;
}

/** Apple names the user only at their first sign-in, beside the signed part. */
function readAppleName(user: string | null): string | undefined {
  if (!user) return undefined;
  const { name } = JSON.parse(user) as { name?: { firstName?: string; lastName?: string } };
  return [name?.firstName, name?.lastName].filter(Boolean).join(' ');
}

/** Apple takes a short-lived statement, signed with the site's key, in place of a secret. */
function createAppleSecret(): string {
  const now = Math.floor(Date.now() / 1000);
  const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url');
  const statement = [
    encode({ alg: 'ES256', kid: settings.appleKeyId }),
    encode({
      iss: settings.appleTeamId,
      iat: now,
      exp: now + ATTEMPT_SECONDS,
      aud: settings.appleIssuer,
      sub: settings.appleClientId,
    }),
  ].join('.');
  const key = createPrivateKey(settings.appleKey);
  const signature = sign('sha256', Buffer.from(statement), { key, dsaEncoding: 'ieee-p1363' });
  return `${statement}.${signature.toString('base64url')}`;
}

function reportFailure(context: Context, provider: Provider, error: unknown) {
  logFailure(provider, error);
  const messageId = error instanceof Refusal ? error.messageId : 'sign-in-failed';
  return sayAndClose(context, messageId, provider);
}

/** The rest of the error may hold codes and tokens. */
function logFailure({ name }: Provider, error: unknown) {
  const { message, error: reason = '' } = error as { message: string; error?: string };
  console.error(`Sign-in with ${name} failed: ${message} ${reason}`);
}

function sayAndClose(context: Context, messageId: string, provider: Provider) {
  const speaker = speak(context.get('lang'));
  const text = speaker.say(messageId, { provider: provider.name });
  return closingPage(context, speaker, text, NOTICE_TIME);
}
