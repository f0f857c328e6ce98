import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { Modals } from '#calculator-shell/modals';
import { createShell, user } from '#calculator-shell/test-shell';
import { mountToNode, unmountFromNode } from '#lmrview';
import { type FakeAnswer, startFakeServer } from '#main/fake-server';
import { monitor } from '#touchtracking';

const consenting = { ...user, privacyConsent: 'yes' };
let host: HTMLElement;
let shell: ReturnType<typeof createShell>;
let server: ReturnType<typeof startFakeServer>;
let answers: Record<string, FakeAnswer | Promise<FakeAnswer>>;
beforeEach(() => {
  monitor(document.body);
  document.documentElement.classList.add('lmr-calculator-api-container');
  host = document.body.appendChild(document.createElement('div'));
  shell = createShell();
  const modals = mountToNode(Modals, host, { controller: () => shell.controller });
  shell.controller.triggerRender = () => modals.update();
  answers = { '/account/user_info': { body: consenting } };
  server = startFakeServer(({ path }) => answers[path]);
});
afterEach(() => {
  server.stop();
  unmountFromNode(host);
  host.remove();
});

const show = (modal: 'login' | 'signup' | 'consent') =>
  shell.controller.dispatch({ type: 'show-modal', modal, device: 'keyboard' });
const find = (selector: string) => host.querySelector<HTMLElement>(selector)!;
const getPaths = () => server.requests.map(({ path }) => path);

async function logIn() {
  show('login');
  await userEvent.fill(find('[name=email]'), user.email);
  await userEvent.fill(find('[name=password]'), 'secret');
  await userEvent.keyboard('{Enter}');
}

test('logging in shows what went wrong, and then that a deletion was called off', async () => {
  const message = 'The password is <b>wrong</b>.';
  answers['/account/login_xhr'] = { status: 403, body: { errors: [{ message }] } };
  answers['/account/check_account_status'] = { body: { pendingDeletion: true } };
  await logIn();
  await expect.poll(() => find('[role=alert]')?.textContent).toBe(message);

  delete answers['/account/login_xhr'];
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => shell.controller.getOpenModal()).toBe('account-reenabled');
  expect(shell.userController.getFullName()).toBe(user.name);
});

test('a dialog that is closed while the account is looked up logs nobody in', async () => {
  let answer: (given: FakeAnswer) => void = () => {};
  answers['/account/check_account_status'] = new Promise((resolve) => {
    answer = resolve;
  });
  await logIn();
  await userEvent.keyboard('{Escape}');
  expect(shell.controller.getOpenModal()).toBe('none');
  answer({ body: { pendingDeletion: false } });
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(getPaths()).toEqual(['/account/check_account_status']);
});

test('signing up needs both consents and all fields', async () => {
  show('signup');
  const press = (element: Element) => userEvent.click(element, { position: { x: 5, y: 5 } });
  await press(host.querySelectorAll('[role=tab]')[1]);
  await userEvent.fill(find('[name=email]'), user.email);
  await userEvent.fill(find('[name=password]'), 'secret');
  const boxes = host.querySelectorAll('.lmr-shared-component-checkbox');
  await press(boxes[0]);
  await press(boxes[1]);
  const isAvailable = () => find('[type=submit]').getAttribute('aria-disabled') !== 'true';
  expect(isAvailable()).toBe(false);
  await userEvent.fill(find('[name=name]'), user.name);
  expect(isAvailable()).toBe(true);
  await press(host.querySelectorAll('[role=tab]')[0]);
  await press(host.querySelectorAll('[role=tab]')[1]);
  expect(isAvailable()).toBe(true);
  const toggleConsent = () => press(find('.lmr-shared-component-checkbox'));
  await toggleConsent();
  expect(isAvailable()).toBe(false);
  await userEvent.click(find('[name=name]'));
  await userEvent.keyboard('{Enter}');
  expect(getPaths()).toEqual([]);

  await toggleConsent();
  await press(find('[type=submit]'));
  await expect.poll(() => shell.userController.isLoggedIn()).toBe(true);
  const { email, name } = user;
  expect(Object.fromEntries(server.requests[0].fields)).toEqual({
    name,
    email,
    password: 'secret',
    lang: 'en',
  });
  expect(shell.controller.getOpenModal()).toBe('none');
});

test.for([
  ['change-email', '/account/set_email', { newEmail: user.email, password: 'short' }],
  ['account-settings', '/account/change_name', { name: ' ' }],
] as const)('the dialog %s says what is wrong with what was entered', async (dialog) => {
  const [modal, path, fields] = dialog;
  shell.controller.dispatch({ type: 'show-modal', modal, device: 'keyboard' });
  answers[path] = { status: 400, body: { errors: [{ message: 'Not like this.' }] } };
  for (const [name, text] of Object.entries(fields)) {
    await userEvent.fill(find(`[name=${name}]`), text);
  }
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => find('[role=alert]')?.textContent).toBe('Not like this.');
});

test('Tab stays in the dialog, and Escape leaves the question for consent open', async () => {
  shell.userController.completeLogin(user);
  shell.controller.dispatch({ type: 'render' });
  const focused = [];
  for (let i = 0; i < 3; i++) {
    await userEvent.tab();
    focused.push(document.activeElement?.textContent);
  }
  expect(focused).toEqual(['Go to Account Settings', 'Accept', 'Go to Account Settings']);
  await userEvent.tab({ shift: true });
  expect(document.activeElement?.textContent).toBe('Accept');
  await userEvent.keyboard('{Escape}');
  expect(shell.controller.getOpenModal()).toBe('consent');
  answers['/account/user_info'] = { body: consenting };
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => shell.controller.getOpenModal()).toBe('none');
});
