/*
 * Checks how Turns shares out work handed to take: how many pieces run at once, who is served
 * first, and how much room is left between pieces. Each test queues a heap of calls before the one
 * it watches, then counts what had finished when that one was done.
 */
import { expect, test } from 'vitest';
import { Turns } from './turns';

test('clients take turns, so many at a time, whoever asks for more', async () => {
  const turns = new Turns(2);
  const order: string[] = [];
  let running = 0;
  const ask = (client: string) =>
    turns.take(client, async () => {
      running += 1;
      expect(running).toBeLessThanOrEqual(2);
      await new Promise((resolve) => setTimeout(resolve, 1));
      running -= 1;
      order.push(client);
    });
  const crowd = Array.from({ length: 20 }, () => ask('crowd'));
  const failure = turns.take('crowd', () => Promise.reject(new Error('refused')));
  // The handler is attached before the first await; otherwise the rejection could go unhandled
  // while 'single' is awaited.
  const failing = expect(failure).rejects.toThrow('refused');
  await ask('single');
  // The count includes 'single' itself, so at most four of the crowd's earlier calls finished
  // before it.
  expect(order.length).toBeLessThan(6);
  await Promise.all([...crowd, failing]);
  // Twenty of the crowd and one 'single'; the refused call adds nothing.
  expect(order).toHaveLength(21);
});

test('a heap of calls keeps back neither other accounts nor later calls', async () => {
  const turns = new Turns(1);
  let done = 0;
  const ask = (account: string) => turns.take('school', () => done++, account);
  const heap = Array.from({ length: 200 }, () => ask('pupil'));
  // Asked after 200 calls of the same account, yet it must finish before half of them.
  const late = ask('pupil').then(() => done);
  await ask('teacher');
  expect(done).toBeLessThan(5);
  expect(await late).toBeLessThan(100);
  await Promise.all(heap);
});

// A busy machine may take the processor away for that long.
test('between two pieces of work everybody else has many turns', { retry: 5 }, async () => {
  const turns = new Turns(1);
  let others = 0;
  const serveOthers = () => {
    others += 1;
    timer = setImmediate(serveOthers);
  };
  let timer = setImmediate(serveOthers);
  const counts = await Promise.all(
    Array.from({ length: 5 }, () =>
      turns.take('client', () => {
        // Holds the thread for 10 ms, so serveOthers can count only between pieces.
        const end = performance.now() + 10;
        while (performance.now() < end);
        return others;
      }),
    ),
  );
  clearImmediate(timer);
  counts.sort((a, b) => a - b);
  // The slice shifts the index by one, so counts[i] is the predecessor: 3, 12, 20 gives gaps of 9
  // and 8.
  counts.slice(1).forEach((count, i) => {
    expect(count - counts[i]).toBeGreaterThan(5);
  });
});
