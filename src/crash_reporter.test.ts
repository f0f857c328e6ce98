/*
 * Runs the reporter against a stub client and checks what becomes of reports and breadcrumbs on
 * their way out. Each test starts with a newly imported module; `init` hands its settings to the
 * stub, which keeps them, and `send` then calls their `beforeSend` as a client would before
 * posting.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ClientSettings, CrashClient, CrashReport } from '#crash_reporter';

let reporter: typeof import('#crash_reporter');
let settings: ClientSettings;
const client = { notify: vi.fn<CrashClient['notify']>(), leaveBreadcrumb: vi.fn() };
const createClient = vi.fn((given: ClientSettings) => {
  settings = given;
  return client;
});

beforeEach(async () => {
  // The reporter keeps its client and its count in module variables, so only a new import gives a
  // test a reporter that has not started.
  vi.resetModules();
  vi.clearAllMocks();
  reporter = await import('#crash_reporter');
});

/** What becomes of a report on its way out: its metadata, or nothing. */
function send(errorMessage: string, errorClass = 'Error'): CrashReport['metaData'] | undefined {
  let ignored = false;
  const report: CrashReport = {
    errorClass,
    errorMessage,
    metaData: {},
    ignore: () => {
      ignored = true;
    },
    isIgnored: () => ignored,
  };
  settings.beforeSend(report);
  return ignored ? undefined : report.metaData;
}

test('reports are numbered, and those that are dropped take no number', () => {
  reporter.init(createClient);
  reporter.init(createClient);
  expect(createClient).toHaveBeenCalledTimes(1);
  reporter.setBeforeSendCB((report) => {
    if (report.errorMessage === 'mine') report.ignore();
    report.metaData.states = '[]';
  });
  const uuid = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;
  const first = send('one');
  expect(first).toEqual({
    errorNumber: 1,
    pageLoadId: expect.stringMatching(uuid),
    states: '[]',
  });
  // The first is dropped for its message, the second for its class, the third by the callback.
  // None reaches the counter, so "two" gets number 2.
  expect(send('ReferenceError: tinyMCE is not defined')).toBeUndefined();
  expect(send('rejected', 'UnhandledRejection')).toBeUndefined();
  expect(send('mine')).toBeUndefined();
  expect(send('two')).toEqual({ ...first, errorNumber: 2 });
});

test('before the start nothing happens, after it steps are kept as JSON texts', () => {
  reporter.notify(new Error('early'));
  reporter.leaveBreadcrumb('early');
  reporter.init(createClient);
  const circle: { self?: object } = {};
  circle.self = circle;
  reporter.leaveBreadcrumb('dispatch', { type: 'tick', circle, point: { x: 1 } });
  expect(client.notify).not.toHaveBeenCalled();
  // The texts are getters, so spreading the object is what makes them; the circular value makes
  // `JSON.stringify` throw and yields the fallback text.
  expect(client.leaveBreadcrumb.mock.calls.map(([name, texts]) => [name, { ...texts }])).toEqual([
    ['dispatch', { type: '"tick"', circle: '[[could not stringify]]', point: '{\n  "x": 1\n}' }],
  ]);
});
