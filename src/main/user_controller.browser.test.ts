/*
 * Runs the user controller against a fake server that answers by path, and checks what its
 * page-wide ajax handlers and its account actions do to the session. A test of the session starts
 * the server, makes a controller and then sends requests; the server's record shows which ones
 * went out. Cleaning up after each test matters, because the handlers of an earlier controller
 * would otherwise react to the requests of the next.
 */
import $ from 'jquery';
import { afterEach, expect, test, vi } from 'vitest';
import { type FakeAnswer, startFakeServer } from '#main/fake-server';
import { computeFirstName, UserController } from './user_controller';

const user = { userId: '7', name: 'Mira Stone', email: 'old@example.org', privacyConsent: 'yes' };

let server: ReturnType<typeof startFakeServer>;
function start(answers: Record<string, FakeAnswer>) {
  server = startFakeServer(({ path }) => answers[path]);
}
afterEach(() => {
  server?.stop();
  // Every controller listens on the page for good.
  $(document).off('ajaxSend ajaxError');
});
const getPaths = () => server.requests.map(({ path }) => path);

test.for([
  ['Mira Stone', 'Mira'],
  ['Al Stone', 'Al Stone'],
  ['Dr. Stone', 'Dr. Stone'],
  ["Sinead O'Hara", "Sinead O'Hara"],
  ['mira7 stone', 'mira7 stone'],
  ['', ''],
])('%s is addressed as "%s"', ([name, expected]) => {
  expect(computeFirstName(name)).toBe(expected);
});

test('a log-out that fails leaves the user signed in, and is not tried for ever', async () => {
  start({ '/list': { status: 401 }, '/account/logout_xhr': { status: 401 } });
  const controller = new UserController();
  controller.completeLogin(user);
  $.ajax('/list');
  // The flag falls back after 2000 ms, so the poll has to catch it while it is up.
  await expect.poll(() => controller.didLogoutFail()).toBe(true);
  // jQuery runs the callbacks of a request before its ajaxError event, so loggingOut may be false
  // again by then; the check on the address is what prevents another round.
  expect(getPaths().filter((path) => path.endsWith('logout_xhr'))).toHaveLength(1);
  expect(controller.isLoggedIn()).toBe(true);
});

test('only the own server can end the session', async () => {
  const elsewhere = 'https://elsewhere.example/list';
  // The path of the log-out is not listed, and the test relies on that request succeeding all the
  // same.
  start({ [elsewhere]: { status: 401 }, '/list': { status: 401 } });
  const controller = new UserController();
  controller.completeLogin(user);
  // Handing the failed request on would make the promise fail as well.
  await new Promise<void>((resolve) => void $.ajax(elsewhere).always(() => resolve()));
  expect(getPaths()).toEqual([elsewhere]);
  $.ajax('/list');
  await expect.poll(() => controller.isLoggedIn()).toBe(false);
  expect(controller.getFullName()).toBe('');
});

test('a visitor who confirms a new address is signed in with it', async () => {
  start({ '/account/user_info': { body: user } });
  const controller = new UserController();
  const onLogin = vi.fn();
  controller.observeEvent('loginChanged', onLogin);
  // Nobody is signed in, so setEmail first completes a login with the old address of the answer
  // and then puts the new one over it.
  controller.setEmail({ changeToken: 't', password: 'p', newEmail: 'new@example.org', lang: 'en' });
  await expect.poll(() => controller.getEmail()).toBe('new@example.org');
  expect(controller.getVerificationStatus()).toBe('VERIFYING');
  expect(controller.getFullName()).toBe('Mira Stone');
  expect(onLogin).toHaveBeenCalledOnce();
});
