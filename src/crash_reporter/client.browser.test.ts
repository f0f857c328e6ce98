/*
 * Posts a small and an oversized report through a stubbed `fetch` and compares the bodies, to show
 * what is left out above the size limit.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { createClient } from './client';

afterEach(() => vi.restoreAllMocks());

test('a report about a large graph goes out without the graph', () => {
  const send = vi.spyOn(window, 'fetch').mockResolvedValue(new Response());
  const client = createClient({
    apiKey: '',
    appVersion: '1',
    releaseStage: 'production',
    maxBreadcrumbs: 5,
    beforeSend: () => {},
  } as never);
  const sent = (length: number) => {
    client.notify(new Error('lost'), { metaData: { errorNumber: 7, states: 'x'.repeat(length) } });
    return JSON.parse(String(send.mock.lastCall![1]!.body));
  };
  expect(sent(1000).metaData.states).toHaveLength(1000);
  client.leaveBreadcrumb('dispatch', { type: 'set-state', state: 'x'.repeat(100_000) });
  expect(sent(100_000)).toMatchObject({
    ...{ errorMessage: 'lost', metaData: { errorNumber: 7 } },
    breadcrumbs: [{ name: 'dispatch', metaData: { type: 'set-state' } }],
  });
  // The 100,000 characters of `states` are gone and the breadcrumb's `state` is cut to 500, so
  // mainly the stack and short fields remain.
  expect(String(send.mock.lastCall![1]!.body).length).toBeLessThan(5000);
});
