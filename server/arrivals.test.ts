/*
 * Sends three bodies at once to an `Arrivals` with a limit of 100,000 bytes and expects the oldest
 * to be refused and the other two to be read to their end.
 */
import { Hono } from 'hono';
import { expect, test } from 'vitest';
import { Arrivals } from './arrivals';
import type { Refusal } from './refusal';
import type { Env } from './requests';

test('where too much has come, what began first makes room', async () => {
  const arrivals = new Arrivals(100_000);
  const app = new Hono<Env>();
  app.post('/', async (context) => context.text((await arrivals.read(context))('name')));
  app.onError((error, context) => context.body(null, (error as Refusal).status));
  const send = () => {
    const { readable, writable } = new TransformStream();
    const init = { method: 'POST', body: readable, duplex: 'half' } as RequestInit;
    return { answer: app.request('/', init), writer: writable.getWriter() };
  };
  const [first, second, third] = [send(), send(), send()];
  for (const { writer } of [third, second, first]) {
    // Each piece counts as 40,014 bytes plus 400: two fit with 80,828, three do not with 121,242.
    // Written last to first, so that age decides.
    writer.write(Buffer.from(`name=ada&rest=${'x'.repeat(40_000)}`)).catch(() => {});
  }
  expect((await first.answer).status).toBe(429);
  for (const { answer, writer } of [second, third]) {
    await writer.close();
    expect(await (await answer).text()).toBe('ada');
  }
});
