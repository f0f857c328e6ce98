/*
 * Checks that a drag listens only to the touch that made the press, here the one with identifier
 * 2. The other finger's move of 20 pixels must not begin it.
 */
import $ from 'jquery';
import { expect, test } from 'vitest';
import type { TapEvent } from '#touchtracking';
import { watchForDrag } from './pending-drag';

test('a drag begins with the finger that pressed the row, whatever others do', () => {
  const starts: number[][] = [];
  const [resting, finger] = [
    { identifier: 1, clientY: 500 },
    { identifier: 2, clientY: 100 },
  ];
  const press = { touches: [resting, finger], changedTouches: [finger] };
  watchForDrag(press as unknown as TapEvent, (...place) => starts.push(place));
  const send = (type: string, identifier: number, clientY: number) =>
    $(document).trigger($.Event(type, { changedTouches: [{ identifier, clientY }] }));
  send('lmr-tapmove', 1, 520);
  send('lmr-tapend', 1, 520);
  expect(starts).toEqual([]);
  // Ten pixels exceed the tolerance of 3, so this begins at once, provided the other finger's
  // lifting has not ended the watch.
  send('lmr-tapmove', 2, 110);
  expect(starts).toEqual([[100, 110]]);
});
