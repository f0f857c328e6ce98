/**
 * The element that holds the keyboard focus of a field, and what arrives there: keys, typed text,
 * compositions (dead keys, phone keyboards, other scripts) and the clipboard.
 *
 * A text area holds one blank in front of the caret, so that a deletion by a keyboard without key
 * names shows. With a selection in the formula it holds that LaTeX, selected: every browser then
 * offers to copy it, and typing replaces it.
 */
import * as keys from '#keys';
import { ordinaryForm, RAISED } from './characters';
import { putLatex } from './clipboard';
import { pastedText } from './page-texts';

/** What the field does with what arrives. */
export interface InputTarget {
  key(name: string, event: KeyboardEvent): void;
  text(text: string): void;
  /** Puts the formula back as it was when a composition began, before its text is typed anew. */
  beginComposition(): void;
  restartComposition(): void;
  selectedLatex(): string;
  /** The same as a text that reads as this formula wherever it is pasted. */
  copiedLatex(): string;
  cut(): void;
  paste(text: string): void;
  focused(): void;
  blurred(): void;
}

/** Keys that do nothing by themselves. */
const MODIFIERS: readonly (string | undefined)[] = [
  keys.SHIFT,
  keys.CONTROL,
  keys.ALT,
  keys.CAPSLOCK,
];

/**
 * The name of a key with the modifiers held, such as "Ctrl-Shift-Left"; `undefined` for keys that only
 * type. Characters made with AltGr or Option are text.
 */
function nameOfKey(event: KeyboardEvent): string | undefined {
  const { key, ctrlKey, metaKey, altKey, shiftKey } = event;
  let name: string | undefined = keys.lookup(event);
  if (MODIFIERS.includes(name)) return undefined;
  if (name === undefined) {
    const isShortcut = (ctrlKey || metaKey) && !event.getModifierState('AltGraph');
    if ([...key].length !== 1 || !isShortcut) return undefined;
    name = key.toUpperCase();
  }
  if (name === keys.SPACEBAR) {
    name = 'Spacebar';
    if (!ctrlKey && !metaKey && !altKey) return name;
  }
  const held = [ctrlKey && 'Ctrl', metaKey && 'Meta', altKey && 'Alt', shiftKey && 'Shift'];
  return [...held.filter(Boolean), name].join('-');
}

const BLANK = ' ';

export class HiddenInput {
  private readonly _area: HTMLTextAreaElement | undefined;
  private _lastKey: { event: KeyboardEvent; named: boolean } | undefined;
  /** The text composed so far, while a composition runs. */
  private _composed: string | undefined;
  /** A composition ends at this moment: some browsers enter its text once more behind the end. */
  private _hasJustComposed = false;
  /** A dead "^" waits for the next key. On Linux it raises digits and signs. */
  private _isCaretDue = false;

  constructor(
    readonly element: HTMLElement,
    private readonly _target: InputTarget,
    private readonly _refusesClipboard: boolean,
    signal: AbortSignal,
  ) {
    this._area = element instanceof HTMLTextAreaElement ? element : undefined;
    for (const [name, value] of [
      ['autocapitalize', 'none'],
      ['autocomplete', 'off'],
      ['autocorrect', 'off'],
      ['spellcheck', 'false'],
    ]) {
      if (this._area && !element.hasAttribute(name)) element.setAttribute(name, value);
    }
    const on = <K extends keyof HTMLElementEventMap>(
      type: K,
      handler: (event: HTMLElementEventMap[K]) => void,
    ) => element.addEventListener(type, handler, { signal });
    on('keydown', (event) => this._keydown(event));
    on('focus', () => this._target.focused());
    on('blur', () => this._target.blurred());
    on('copy', (event) => this._copy(event));
    on('cut', (event) => {
      if (this._copy(event)) this._target.cut();
    });
    on('paste', (event) => this._paste(event));
    if (!this._area) return;
    on('input', (event) => this._input(event as InputEvent));
    on('compositionstart', () => {
      this._composed = '';
      this._target.beginComposition();
    });
    on('compositionend', ({ data }) => {
      // Some browsers end a composition twice.
      if (this._composed === undefined) return;
      this._compose(data);
      this._composed = undefined;
      this._hasJustComposed = true;
      setTimeout(() => {
        this._hasJustComposed = false;
      });
      this.refresh();
    });
  }

  /** Makes the text area match the formula's selection. */
  refresh(): void {
    const area = this._area;
    // In some browsers, selecting in a text area gives it the focus.
    if (!area || this._composed !== undefined || area.ownerDocument.activeElement !== area) return;
    const selected = this._target.selectedLatex();
    const content = selected || BLANK;
    if (area.value !== content) area.value = content;
    const start = selected ? 0 : content.length;
    if (area.selectionStart !== start || area.selectionEnd !== content.length) {
      area.setSelectionRange(start, content.length);
    }
  }

  private _keydown(event: KeyboardEvent): void {
    const composing = event.isComposing || event.keyCode === 229;
    const name = composing ? undefined : nameOfKey(event);
    this._lastKey = { event, named: name !== undefined };
    if (event.key === 'Dead') this._isCaretDue = true;
    else if (name !== undefined) this._isCaretDue = false;
    // A busy page may get the next key before any timer has run.
    this._hasJustComposed = false;
    if (composing) return;
    if (event.code === 'NumpadDecimal' && event.key === ',') {
      event.preventDefault();
      this._target.text('.');
    } else if (name !== undefined) this._target.key(name, event);
    this.refresh();
  }

  private _input(event: InputEvent): void {
    if (this._composed !== undefined) {
      this._compose(this._typed());
      return;
    }
    const area = this._area!;
    // A blank in the place of a selection is not the one that is always there.
    const isBlank = area.value === BLANK && event.inputType === 'insertText';
    const typed = isBlank ? BLANK : this._typed();
    const deleted = area.value === '' && event.inputType.startsWith('delete');
    // Pasted text was taken from the event, and the browser's own undo knows nothing of formulas.
    const isOwn = /^(insertFromPaste|insertFromDrop|history)/.test(event.inputType);
    this.refresh();
    if (isOwn) return;
    if (typed !== '') {
      if (this._hasJustComposed) this._target.restartComposition();
      this._type(typed);
      this._isCaretDue = false;
    } else if (deleted && !this._hasJustComposed && this._lastKey && !this._lastKey.named) {
      this._target.key('Backspace', this._lastKey.event);
    }
    this.refresh();
  }

  private _typed(): string {
    const { value } = this._area!;
    return value.startsWith(BLANK) ? value.slice(1) : value;
  }

  private _compose(text: string): void {
    const before = this._composed!;
    if (text === before) return;
    this._composed = text;
    if (text === '^') this._isCaretDue = true;
    if (before !== '' && text.startsWith(before)) {
      this._type(text.slice(before.length));
      return;
    }
    this._target.restartComposition();
    this._type(text);
  }

  /** What a dead "^" has raised only begins the exponent: "x^10" and "2^-x". */
  private _type(text: string): void {
    const isRaised = this._isCaretDue && RAISED.test(text);
    this._target.text(isRaised ? `^${ordinaryForm(text)}` : text);
  }

  /** Answers whether something was copied. */
  private _copy(event: ClipboardEvent): boolean {
    const latex = this._target.copiedLatex();
    if (this._refusesClipboard || latex !== '') event.preventDefault();
    if (this._refusesClipboard || latex === '') return false;
    putLatex(event, latex);
    return true;
  }

  /** Owners may still cancel the event further up, so inserting waits until it has passed them all. */
  private _paste(event: ClipboardEvent): void {
    if (this._refusesClipboard) {
      event.preventDefault();
      return;
    }
    const text = pastedText(event);
    setTimeout(() => {
      if (!event.defaultPrevented && text !== '') this._target.paste(text);
    });
  }
}
