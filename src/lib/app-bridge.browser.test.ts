/*
 * Plays the part of the native app around the page. For iOS the tests read the address of a hidden
 * frame, where the bridge puts each call, and answer through global functions; for Android they
 * supply a global object with methods. The bridge works through globals, so each test has to leave
 * the page as it found it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import defaultBridge, { NativeBridge } from './app-bridge';

const usualRequest = window.XMLHttpRequest;
afterEach(() => {
  document.getElementById('objc-bridge')?.remove();
  window.XMLHttpRequest = usualRequest;
  for (const name of ['AppBridge', 'Android', 'ObjC_callback', 'Calc'] as const) {
    globalThis[name] = undefined;
  }
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * The last call sent to the app, as scheme, method, number and argument. The number is -1 where no
 * callback waits.
 */
const address = () =>
  decodeURIComponent(document.querySelector<HTMLIFrameElement>('#objc-bridge')!.src);
const answer = globalThis as unknown as {
  ObjC_callback(id: number | string, result?: unknown): void;
};

test('an iOS app gets one call at a time, in order, and answers by number', () => {
  const bridge = new NativeBridge('ios');
  expect(address()).toBe('lumaro:loaded');
  const results: unknown[] = [];
  const note = (result: unknown) => results.push(result);
  bridge.gaEvent('a b');
  bridge.openGoogleLogin('first', note);
  bridge.openAppleLogin('second', () => {
    throw new Error('the callback fails');
  });
  expect(address()).toBe('lumaro:loaded');

  // The app names the methods that it offers, and only then does the first waiting call go out.
  answer.ObjC_callback('gaEvent openGoogleLogin openAppleLogin');
  expect(address()).toBe('lumaro:gaEvent/-1/a b');
  answer.ObjC_callback(-1);
  expect(address()).toBe('lumaro:openGoogleLogin/0/first');
  bridge.openGoogleLogin('third', note);
  answer.ObjC_callback(0, 'done');
  expect(address()).toBe('lumaro:openAppleLogin/1/second');
  bridge.openGoogleLogin('fourth', note);
  // The failing callback must not hold up the queue: the next call is sent all the same.
  expect(() => answer.ObjC_callback(1)).toThrow('the callback fails');
  expect(address()).toBe('lumaro:openGoogleLogin/2/third');
  answer.ObjC_callback(2, 'done again');
  // The number that became free last is taken first: 0 was free when this call was made.
  expect(address()).toBe('lumaro:openGoogleLogin/0/fourth');
  expect(results).toEqual(['done', 'done again']);
});

test('an iOS app that offers it sends the requests of the page', async () => {
  const bridge = new NativeBridge('ios');
  answer.ObjC_callback('proxyXHR');
  const { getJSON, post } = await import('#main/backend');
  const first = getJSON('/a', { q: 'x' });
  const failing = post('/b', { title: 'y' });
  // The second request still waits, since the app has not yet answered the call numbered -1. The
  // requests have ids of their own inside the JSON.
  const sent = JSON.parse(address().replace('lumaro:proxyXHR/-1/', ''));
  expect(sent).toMatchObject({ id: '0', method: 'GET', url: expect.stringContaining('/a?q=x') });
  const headers = { 'Content-Type': 'application/json' };
  // The answers come in reverse order, so they can be matched only by id.
  bridge.onObjCXHRProxyResult({ id: '1', status: 403, headers, body: '{"errors":[]}' });
  bridge.onObjCXHRProxyResult({ id: '0', status: 200, headers, body: '{"ok":true}' });
  expect(await first).toEqual({ ok: true });
  await expect(failing).rejects.toMatchObject({ status: 403, responseJSON: { errors: [] } });
});

test('an Android app hears of every ten minutes of use', () => {
  vi.useFakeTimers();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const events: unknown[] = [];
  const bridge = new NativeBridge('android');
  bridge.gaEvent('nobody listens');
  globalThis.Android = { gaEvent: (event) => events.push(event) };
  bridge._started('app', '1.2');
  // This is 20 minutes and 50 seconds, enough for two heartbeats. Resuming starts the count
  // afresh: the next one comes a full ten minutes later and is called 10 again, not 30.
  vi.advanceTimersByTime(1_250_000);
  bridge._resumed();
  vi.advanceTimersByTime(600_000);
  expect(events).toEqual([
    'started:1.2',
    'heartbeat-10',
    'heartbeat-20',
    'resumed:1.2',
    'heartbeat-10',
  ]);
  bridge.logout();
  expect(warn.mock.calls[0][0]).toContain('missing Android method');
  // Each heartbeat sets the timer for the next, so one is still waiting here.
  clearTimeout(bridge.heartbeatTimeout);
});

test('the back key closes an open keypad first', () => {
  const bridge = new NativeBridge('android');
  const press = () => bridge.handleAndroidBackButtonAndReturnIfShouldMoveToBackground();
  const input = document.body.appendChild(document.createElement('input'));
  input.focus();
  globalThis.Calc = {
    controller: { isKeypadOpen: () => document.activeElement === input },
  } as never;
  // The entries are evaluated from left to right, so the focus is read between the two presses:
  // the first takes it from the input, and the second finds no keypad open. The answers are
  // strings, not booleans.
  expect([press(), document.activeElement, press()]).toEqual(['false', document.body, 'true']);
  input.remove();
});

test('in a browser on a desk the bridge does nothing', () => {
  defaultBridge.gaEvent('x');
  expect([globalThis.AppBridge, document.getElementById('objc-bridge')]).toEqual([undefined, null]);
});
