import { setTimeout } from 'node:timers/promises';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { expect, test } from 'vitest';
import { SymbolFrame } from './symbolframe';

test('a frame that never changes does not keep what it looked up for nodes that are gone', async () => {
  setFlagsFromString('--expose-gc');
  const collectGarbage: () => void = runInNewContext('gc');
  const frame = new SymbolFrame();
  const lookUp = () => {
    const symbols = ['x'];
    frame.lookUpAll(symbols);
    return new WeakRef(symbols);
  };
  const symbols = lookUp();
  // Until the end of a task, all that a reference was made to stays.
  await setTimeout(0);
  collectGarbage();
  expect(symbols.deref()).toBeUndefined();
  // The frame itself is still in use.
  expect(frame.has('x')).toBe(false);
});
