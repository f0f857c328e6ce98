/*
 * Runs the calls for sign-in, accounts and saving against a fake server, and checks both what was
 * sent and what the caller gets back. A test first names its answers by path through `serve`, then
 * makes its calls and reads `server.requests`, which keeps them in order. Expected failures go
 * through `getFailure`, which itself fails when the call succeeds.
 */
import { afterEach, expect, test } from 'vitest';
import { parseJSONErrors } from '#lib/parse-json-errors';
import * as Accounts from '#main/account_backend';
import {
  exchangeAppleAuth,
  exchangeGoogleAuthCode,
  getAppleLoginURL,
  getGoogleLoginURL,
  getJSON,
  post,
  type Reply,
} from '#main/backend';
import { saveGraph } from '#main/calculator_backend';
import { type FakeAnswer, startFakeServer } from '#main/fake-server';
import { Graph } from '#main/graph';

let server: ReturnType<typeof startFakeServer>;
// Relies on every test having called `serve`, so even the test of the sign-in addresses, which
// sends nothing, starts a server.
afterEach(() => server.stop());

/** Answers by path; the others get an empty record. */
function serve(answers: Record<string, FakeAnswer> = {}) {
  server = startFakeServer(({ path }) => answers[path]);
}

/** In a list, because a promise would wait for a failed request as for another promise. */
const getFailure = <Reason>(reply: Reply<unknown, Reason>) =>
  new Promise<[Reason]>((resolve, reject) =>
    reply.done(reject).fail((reason) => resolve([reason])),
  );
const paths = () => server.requests.map(({ path }) => path);

test('fields travel in their order, with cookies, and absent ones are empty', async () => {
  serve();
  await getJSON('/list', { lang: 'en', title: 'a&b' });
  // An undefined field is sent as an empty text rather than dropped, and false as the word. The
  // plus sign and the umlaut must arrive unchanged, as must the ampersand above.
  await post('/save', { title: undefined, is_update: false, calc_state: '{"a":"+ü"}' });
  expect(server.requests).toEqual([
    {
      method: 'GET',
      path: '/list',
      fields: [
        ['lang', 'en'],
        ['title', 'a&b'],
      ],
      hasCookies: true,
    },
    {
      method: 'POST',
      path: '/save',
      fields: [
        ['title', ''],
        ['is_update', 'false'],
        ['calc_state', '{"a":"+ü"}'],
      ],
      hasCookies: true,
    },
  ]);
});

// Each row holds a name for the title, the answer and the start or a part of the message. The last
// row gives no error status: the mark `routeDeprecated` in the body is enough to make the call
// fail.
test.for<[string, FakeAnswer, RegExp]>([
  [
    'the words of the server',
    { status: 400, body: { errors: [{ message: 'Too long.' }] } },
    /^Too/,
  ],
  ['a lost connection', { status: 0 }, /^Connection failed/],
  ['the page of a proxy', { status: 502, body: '<html>' }, /^Unexpected server error.*@/],
  ['the limit of a proxy', { status: 413, body: '<html>' }, /too big/],
  ['JSON of another kind', { status: 500, body: { error: 1 } }, /^Unexpected server error/],
  ['a retired route', { body: { routeDeprecated: true, js: 'x' } }, /^Unexpected server error/],
])('the user reads one message for %s', async ([, answer, message]) => {
  serve({ '/save': answer });
  const [failed] = await getFailure(post('/save'));
  expect(parseJSONErrors(failed)).toEqual([expect.stringMatching(message)]);
});

test('the addresses of the sign-in pages tell who opens them', () => {
  serve();
  expect(getGoogleLoginURL()).toBe('/drive_api/calculator/login?source=');
  expect(getAppleLoginURL({ fromUI: 'create', teacher: true })).toBe(
    '/apple_api/calculator/login?source=create&teacher=true',
  );
});

test('an exchanged sign-in fails with one text, and without a code only after the call', async () => {
  serve({
    '/account/google_auth': { status: 400, body: { errors: [{ message: 'Expired.' }] } },
    '/account/apple_auth': { body: { success: false } },
  });
  let hasFailed = false;
  const result = exchangeGoogleAuthCode('').fail(() => {
    hasFailed = true;
  });
  // The handler is attached after the call has returned, and a failure within the call would
  // already have run it here. The failure must come later, so that callers can attach their
  // handlers first.
  expect(hasFailed).toBe(false);
  expect(await getFailure(result)).toEqual(['no auth code']);
  expect(await getFailure(exchangeGoogleAuthCode('a/b'))).toEqual(['Expired.']);
  // The answer arrives without an error status, but `success: false` counts as a failure. As it
  // brings no message, a general text stands in.
  expect(await getFailure(exchangeAppleAuth({ jwt: 'a+b' }))).toEqual(['Internal Server Error']);
  // Two requests for three calls: the empty code never reached the server. Apple's missing name is
  // sent as an empty text.
  expect(server.requests.map(({ fields }) => fields)).toEqual([
    [['code', 'a/b']],
    [
      ['name', ''],
      ['jwt', 'a+b'],
    ],
  ]);
});

test('a saved graph becomes the version that the server has stored', async () => {
  const created = 'Tue, 22 Dec 2026 12:00:00 GMT';
  const stored = { title: 'A', hash: 'new', parent_hash: 'old', stateUrl: '/state', created };
  serve({ '/api/v1/calculator/save': { body: stored } });
  const graph = new Graph({ title: '', hash: 'new', parentHash: 'old', graphData: '{}' });
  const options = { myGraphs: true, isUpdate: false, lang: 'en' };
  // The promise yields the very graph that was passed in, updated in place: the title goes out
  // empty and comes back as 'A', while the graph data stays.
  expect(await saveGraph(graph, options)).toBe(graph);
  expect(graph).toMatchObject({ title: 'A', stateURL: '/state', graphData: '{}' });
  expect(graph.created?.getTime()).toBe(Date.parse(created));
  expect(Object.fromEntries(server.requests[0].fields)).toMatchObject({
    title: '',
    recovery_parent_hash: '',
    calc_state: '{}',
  });
  const incomplete = { isUpdate: false } as typeof options;
  // A missing option throws at once instead of failing the reply, hence the function around the
  // call. The cast above only gets the incomplete options past the type check.
  expect(() => saveGraph(graph, incomplete)).toThrow('must specify myGraphs');
});

// `fetchUser` passes the log-in as both the success and the failure handler of the log-out, so the
// 500 does not stop it. The log-in itself has no answer here and gets the empty record.
test('logging in follows a log-out, even a failed one, and ends with the user', async () => {
  serve({
    '/account/logout_xhr': { status: 500 },
    '/account/user_info': { body: { name: 'Ada' } },
  });
  const credentials = { email: 'ada@example.org', password: 'secret', lang: 'en' };
  expect(await Accounts.fetchUser(credentials)).toEqual({ name: 'Ada' });
  expect(paths()).toEqual(['/account/logout_xhr', '/account/login_xhr', '/account/user_info']);
});

test('a refused log-in is the failure, and nobody asks for the user', async () => {
  serve({ '/account/login_xhr': { status: 403, body: { errors: [{ message: 'Wrong.' }] } } });
  const credentials = { email: 'ada@example.org', password: 'secret', lang: 'en' };
  const [failed] = await getFailure(Accounts.fetchUser(credentials));
  expect(failed.status).toBe(403);
  // The rejected log-in skips the last step of the chain, so its own failure, with status 403,
  // reaches the caller.
  expect(paths()).not.toContain('/account/user_info');
});

test('a visitor is a failure of the question who is logged in', async () => {
  // The server answers this without an error status; it is `askServerIfLoggedIn` that turns the
  // reply into a failure and passes it on as the reason.
  serve({ '/account/user_info': { body: { loggedIn: false } } });
  expect(await getFailure(Accounts.askServerIfLoggedIn())).toEqual([{ loggedIn: false }]);
});

test('only a teacher registers with the word', async () => {
  serve();
  const user = { name: 'Ada', email: 'ada@example.org', password: 'secret', lang: 'en' };
  await Accounts.registerUser({ ...user, teacher: false });
  await Accounts.registerUser({ ...user, teacher: true });
  // Registering also fetches the user afterwards with a GET, which must not count here. A false
  // `teacher` is left out altogether, not sent as 'false'.
  const sent = server.requests.filter(({ method }) => method === 'POST');
  expect(sent.map(({ fields }) => Object.fromEntries(fields).teacher)).toEqual([undefined, 'true']);
});
