/*
 * Checks the usage log by what it hands to XMLHttpRequest and to the console, with fake timers
 * driving the delayed batches. The logger keeps the last address for as long as its module lives,
 * so the first event is a page-load only while no earlier test logs one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { site } from '#settings';
import { logJSON, logPageLoad } from './looker';

interface Batch {
  events: { eventType: string; url: string; payloadJSON: string }[];
}

const { productionHost } = site;
const startAddress = location.href;
afterEach(() => {
  site.productionHost = productionHost;
  history.replaceState(null, '', startAddress);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('on the production host events go out in order, in batches, without secrets', async () => {
  vi.useFakeTimers();
  site.productionHost = location.hostname;
  history.replaceState(null, '', '?a=1&changeToken=secret&b=2');
  const batches: Batch[] = [];
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (
    this: XMLHttpRequest,
    body,
  ) {
    batches.push(JSON.parse(String(body)));
    this.onerror?.(new ProgressEvent('error'));
  });
  logPageLoad({ userId: '7' });
  logPageLoad({ userId: '7' });
  for (let i = 1; i < 120; i++) logJSON('step', { i });
  // One page load, since the repeated one has the same address, and 119 steps make 120 events.
  // With 1000 ms before each flush, batches of 50, 50 and 20 are due at 1000, 2000 and 3000 ms.
  await vi.advanceTimersByTimeAsync(3000);
  expect(batches.map(({ events }) => events.length)).toEqual([50, 50, 20]);
  const [first, ...others] = batches.flatMap(({ events }) => events);
  expect(first.eventType).toBe('page-load');
  expect(new URL(first.url).search).toBe('?a=1&b=2');
  expect(others.map(({ payloadJSON }) => JSON.parse(payloadJSON).i)).toEqual(
    Array.from({ length: 119 }, (_, index) => index + 1),
  );
});

test('elsewhere they only show in the console', () => {
  const write = vi.spyOn(console, 'log').mockImplementation(() => {});
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send');
  logJSON('step', {});
  expect(write).toHaveBeenCalledOnce();
  expect(send).not.toHaveBeenCalled();
});
