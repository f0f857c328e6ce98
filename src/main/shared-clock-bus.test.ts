/*
 * Loads a fresh copy of the clock for a given query string and checks when subscribers are called
 * and with which time. The order in `load` matters: old modules are dropped and time and location
 * replaced before the import, so the module starts with them.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  vi.resetModules();
});

/** The clock of a page with this query string. */
async function load(search: string) {
  vi.resetModules();
  vi.useFakeTimers({ now: 1000 });
  vi.stubGlobal('location', { search });
  return import('#main/shared-clock-bus');
}

// Time starts at 1000, so steps of 50 give 1050 and 1100; without a number the steps are 16
// milliseconds.
test.for([
  ['?timeoutLoop=50', [1050, 1100]],
  ['?timeoutLoop', [1016, 1032, 1048, 1064, 1080, 1096]],
] as const)(
  'with %s the clock runs on timers and gives the time of day',
  async ([search, times]) => {
    const { subscribe } = await load(search);
    const seen: number[] = [];
    subscribe((time) => seen.push(time));
    vi.advanceTimersByTime(100);
    expect(seen).toEqual(times);
  },
);

test('who sets the clock for a while does not end it', async () => {
  const { subscribe } = await import('#main/shared-clock-bus');
  const tick = () => new Promise((resolve) => subscribe(resolve));
  vi.useFakeTimers();
  await tick();
  vi.useRealTimers();
  await tick();
});

test('a failing subscriber is reported once and stops nobody', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { subscribe, unsubscribe } = await load('?timeoutLoop=10');
  const failure = new Error('broken');
  const calls: string[] = [];
  const first = subscribe(() => calls.push('first'));
  const second = subscribe(() => {
    throw failure;
  });
  subscribe(() => calls.push('third'));
  vi.advanceTimersByTime(20);
  unsubscribe(first);
  vi.advanceTimersByTime(10);
  expect(calls).toEqual(['first', 'third', 'first', 'third', 'third']);
  expect(log.mock.calls).toEqual([[failure]]);
  // Ids count up and are not reused: the third subscriber took 3, and the freed 1 stays unused.
  expect([first, second, subscribe(() => {})]).toEqual([1, 2, 4]);
});
