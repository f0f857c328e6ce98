/** Names of keys, the characters that keys type, and the shortcuts known everywhere on the page. */
import { IS_APPLE } from '#browser';

export const BACKSPACE = 'Backspace';
export const TAB = 'Tab';
export const ENTER = 'Enter';
export const SHIFT = 'Shift';
export const CONTROL = 'Control';
export const ALT = 'Alt';
export const CAPSLOCK = 'CapsLock';
export const ESCAPE = 'Esc';
export const SPACEBAR = 'Space';
export const PAGEUP = 'PageUp';
export const PAGEDOWN = 'PageDown';
export const END = 'End';
export const HOME = 'Home';
export const LEFT = 'Left';
export const UP = 'Up';
export const RIGHT = 'Right';
export const DOWN = 'Down';
export const DELETE = 'Del';

/** What is read of a keyboard event, native or wrapped. Old browsers give no `key`. */
export interface KeyInput {
  key?: string;
  keyCode?: number;
  altKey?: boolean;
  ctrlKey?: boolean;
  metaKey?: boolean;
  shiftKey?: boolean;
}

const codes = [
  [8, BACKSPACE],
  [9, TAB],
  [13, ENTER],
  [16, SHIFT],
  [17, CONTROL],
  [18, ALT],
  [20, CAPSLOCK],
  [27, ESCAPE],
  [32, SPACEBAR],
  [33, PAGEUP],
  [34, PAGEDOWN],
  [35, END],
  [36, HOME],
  [37, LEFT],
  [38, UP],
  [39, RIGHT],
  [40, DOWN],
  [46, DELETE],
] as const;
export type KeyName = (typeof codes)[number][1];

const byCode = new Map<number | undefined, KeyName>(codes);
const byValue = new Map<string | undefined, KeyName>([
  ...codes.map(([, name]) => [name, name] as [string, KeyName]),
  ['Escape', ESCAPE],
  [' ', SPACEBAR],
  ['ArrowLeft', LEFT],
  ['ArrowUp', UP],
  ['ArrowRight', RIGHT],
  ['ArrowDown', DOWN],
  ['Delete', DELETE],
  // Hardware keyboards on iOS have values of their own.
  ['UIKeyInputUpArrow', UP],
  ['UIKeyInputDownArrow', DOWN],
  ['UIKeyInputLeftArrow', LEFT],
  ['UIKeyInputRightArrow', RIGHT],
  ['UIKeyInputEscape', ESCAPE],
  ['UIKeyInputPageUp', PAGEUP],
  ['UIKeyInputPageDown', PAGEDOWN],
]);

/** What the same key types on Apple keyboards with Option held; a blank stands for a dead key. */
const plain /*            */ = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const withOption /*       */ = 'º¡™£¢∞§¶•ªå∫ç∂ ƒ©˙ ∆˚¬µ øπœ®ß† √∑≈¥Ω';
const withShiftAndOption /**/ = '‚⁄€‹›ﬁﬂ‡°·ÅıÇÎ´Ï˝ÓˆÔ\uf8ffÒÂ˜Ø∏Œ‰Íˇ¨◊„˛Á¸';

/** The code of keys that go to the input of Japanese, Chinese and the like, whatever their value. */
const COMPOSING = 229;

export function lookup({ key, keyCode }: KeyInput): KeyName | undefined {
  if (keyCode === COMPOSING) return undefined;
  return byValue.get(key) ?? byCode.get(keyCode);
}

/** The character typed, in upper case; where the keyboard has no Latin letters, the one that others have there. */
export function lookupChar(event: KeyInput): string | undefined {
  const { key, keyCode = 0 } = event;
  if (key === undefined || (isForeignLetter(key) && keyCode >= 65 && keyCode <= 90)) {
    return String.fromCharCode(keyCode);
  }
  if (key.length === 1) {
    const typed = event.shiftKey ? withShiftAndOption : withOption;
    const at = IS_APPLE && event.altKey && key !== ' ' ? typed.indexOf(key) : -1;
    return at >= 0 ? plain[at] : key.toUpperCase();
  }
  if (key === 'Enter') return '\r';
  return key === 'Tab' ? '\t' : undefined;
}

/** Some keys have two letters, or only the mark of one. */
function isForeignLetter(key: string): boolean {
  return /^(?!\p{Script=Latin})[\p{L}\p{M}]/u.test(key);
}

export function isUndo(event: KeyInput): boolean {
  return hasCommand(event) && !event.shiftKey && isLetter(event, 'z');
}

export function isRedo(event: KeyInput): boolean {
  return (
    hasCommand(event) && (isLetter(event, 'y') || (event.shiftKey === true && isLetter(event, 'z')))
  );
}

export function isSelectAll(event: KeyInput): boolean {
  return hasCommand(event) && isLetter(event, 'a');
}

export function isBacktick(event: KeyInput): boolean {
  const modified = event.altKey || event.ctrlKey || event.metaKey || event.shiftKey;
  return !modified && (event.key === '`' || event.keyCode === 192);
}

export function isHelp(event: KeyInput): boolean {
  return hasCommand(event) && (event.key === '/' || event.keyCode === 191);
}

/** Asks for the value or the error of the math that is being typed. */
export function isSpeakAnswer(event: KeyInput): boolean {
  if (!event.ctrlKey || !event.altKey || event.metaKey) return false;
  return event.key === '=' || (IS_APPLE && event.shiftKey === true && lookup(event) === RIGHT);
}

function hasCommand({ altKey, ctrlKey, metaKey }: KeyInput): boolean {
  return !altKey && (ctrlKey === true || metaKey === true);
}

/** Caps Lock changes the case of a key's value: only Shift counts, not the case. */
function isLetter({ key, keyCode }: KeyInput, letter: string): boolean {
  return key?.toLowerCase() === letter || keyCode === letter.toUpperCase().charCodeAt(0);
}
