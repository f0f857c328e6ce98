/*
 * Feeds plain records in place of keyboard events to the lookups and shortcut tests. The cases
 * cover events without a key, values peculiar to iOS, input that is being composed, and keyboards
 * of other scripts.
 */
import { expect, test } from 'vitest';
import {
  isBacktick,
  isHelp,
  isRedo,
  isSelectAll,
  isUndo,
  type KeyInput,
  lookup,
  lookupChar,
} from '#keys';

// Code 229 marks input that is being composed, so even a key called Enter gives no name there.
test.for<[KeyInput, string | undefined]>([
  [{ key: 'Escape', keyCode: 27 }, 'Esc'],
  [{ key: ' ' }, 'Space'],
  [{ keyCode: 46 }, 'Del'],
  [{ key: 'UIKeyInputUpArrow', keyCode: 0 }, 'Up'],
  [{ key: 'a', keyCode: 65 }, undefined],
  [{ key: 'Enter', keyCode: 229 }, undefined],
])('%o is the key %s', ([event, name]) => {
  expect(lookup(event)).toBe(name);
});

test('on keyboards without Latin letters, shortcuts lie where they are on others', () => {
  // A letter or mark of another script gives way to its key code only from 65 to 90: 72 gives H.
  // The ł is Latin and stays itself, and ю has code 190, outside that range.
  const typed = [
    { key: 'р', keyCode: 72 },
    { key: 'π', keyCode: 80 },
    { key: '\u0e49', keyCode: 72 },
    { key: 'لا', keyCode: 66 },
    { key: 'ł', keyCode: 76 },
    { key: 'ю', keyCode: 190 },
  ];
  expect(typed.map(lookupChar)).toEqual(['H', 'P', 'H', 'B', 'Ł', 'Ю']);
});

test('a typed character comes in upper case, Enter and Tab as their control characters', () => {
  const typed = [{ key: 'ß' }, { key: 'Enter' }, { key: 'Tab' }, { key: 'F1' }, { keyCode: 65 }];
  expect(typed.map(lookupChar)).toEqual(['SS', '\r', '\t', undefined, 'A']);
});

test.for<[string, KeyInput, string[]]>([
  ['Ctrl+Z', { ctrlKey: true, key: 'z', keyCode: 90 }, ['undo']],
  ['Ctrl+Z with Caps Lock', { ctrlKey: true, key: 'Z', keyCode: 90 }, ['undo']],
  ['Cmd+Shift+Z', { metaKey: true, shiftKey: true, key: 'z', keyCode: 90 }, ['redo']],
  ['Ctrl+Y with Caps Lock', { ctrlKey: true, key: 'Y', keyCode: 89 }, ['redo']],
  ['Ctrl+Alt+Z', { ctrlKey: true, altKey: true, key: 'z', keyCode: 90 }, []],
  ['Cmd+A', { metaKey: true, key: 'a' }, ['select all']],
  ['`', { key: '`' }, ['backtick']],
  ['Shift+`', { key: '~', keyCode: 192, shiftKey: true }, []],
  ['Ctrl+/', { ctrlKey: true, key: '/' }, ['help']],
])('%s means %o', ([, event, meanings]) => {
  const tests = {
    undo: isUndo,
    redo: isRedo,
    'select all': isSelectAll,
    backtick: isBacktick,
    help: isHelp,
  };
  // Every test sees every event, so a row also proves that no other of these shortcuts answers to
  // it.
  const found = Object.entries(tests).filter(([, isMeant]) => isMeant(event));
  expect(found.map(([name]) => name)).toEqual(meanings);
});
