/** Editable fields: a formula on the page with its cursor and selection, keyboard and mouse. */
import { IS_APPLE } from '#browser';
import { clamp } from '#core/lib/clamp';
import { isSpeakAnswer } from '#keys';
import { endCommand, runCommand } from './commands';
import { placeOfChange } from './difference';
import { HiddenInput, type InputTarget } from './input';
import type { Cursor, FieldOptions, MathField } from './interface';
import { pressKey, selectAll } from './keys';
import { isLatex } from './latex-texts';
import { answerSpeechKey, describeEdge, describeKey, describeTyping } from './narration';
import { announce } from './options';
import { elementOf, nearestBorder, placeAtPoint, pointOfFinger } from './places';
import { readPasted } from './plain';
import { readLatex } from './read';
import { symbolNode, wordEnd, wordStart } from './rows';
import { speak, withSpokenSigns } from './speech';
import {
  atEnd,
  finishAll,
  isNameSubscript,
  moveTo,
  removeSelection,
  type State,
  selectionOf,
} from './state';
import { type Place, type Row, replaceRow, rowAt } from './tree';
import { TypesetField } from './typeset';
import { insertRow, typeText, writeRow } from './typing';
import { writeLatex } from './write';

/** People copy the signs that their keyboard lacks: pasted alone, these do what typing them does. */
const LONE_SIGN = /^\s*[^\p{L}\d\s]\s*$/u;
/** A press that moves less than this many pixels selects nothing. */
const DRAG_DISTANCE = 3;
/** How near the cursor comes to the sides of a field that scrolls: its end may fade out. */
const SCROLL_MARGIN = 20;
/** How long after the last change the field with the focus gets its new name, in milliseconds. */
const LABEL_DELAY = 1000;
/** How long the engine has after Enter to answer what was typed, in milliseconds. */
const ANSWER_DELAY = 300;

export class EditableField extends TypesetField implements MathField {
  private _state: State = atEnd([]);
  private _hasFocus = false;
  /** Under the mouse nothing moves: a second press or a drag goes on from there. */
  private _isPressed = false;
  private readonly _input: HiddenInput;
  private readonly _cursor: HTMLElement;
  private readonly _selection: HTMLElement;
  private readonly _listeners = new AbortController();
  /** From before the running edit: a key of a keypad may take several steps. */
  private _beforeEdit: State | undefined;
  /** What came of a state without other LaTeX: "(x+1" got its bracket, or the cursor left a denominator. */
  private readonly _later = new WeakMap<State, State>();
  /** The formula and cursor at the start of a composition. */
  private _beforeComposition: State = this._state;
  private _ignoresPress: (event: MouseEvent) => boolean = () => false;
  private _labelTimer: ReturnType<typeof setTimeout> | undefined;
  private _postLabel = '';
  private _postLabelDelay = 0;
  private _postLabelTimer: ReturnType<typeof setTimeout> | undefined;
  /** The post-label of what was typed last has not been spoken yet. */
  private _isAnswerDue = false;
  /** The last key was Enter. */
  private _isEntered = false;

  constructor(el: HTMLElement, options: FieldOptions = {}) {
    super(el, options, true);
    const page = el.ownerDocument;
    const span = (name: string) =>
      Object.assign(page.createElement('span'), { className: `lmr-mf-${name}` });
    this._cursor = span('cursor');
    this._selection = span('selection');
    const holder = span('input');
    const input = this._options.makeInput?.() ?? page.createElement('textarea');
    holder.append(input);
    el.prepend(holder);
    el.classList.add('lmr-mf-editable');
    // Browsers put what scrolls among the stops of the Tab key.
    this._block.tabIndex = -1;
    const { signal } = this._listeners;
    const refusesClipboard = !!this._options.disableCopyPaste;
    this._input = new HiddenInput(input, this._inputTarget(), refusesClipboard, signal);
    el.addEventListener('mousedown', (event) => this._press(event), { signal });
    if (this._firstText.trim() !== '') this.latex(this._firstText);
    else this._writeLabel();
  }

  typedText(text: string): void {
    const before = this._state;
    this._change(typeText(before, text, this._rules));
    announce(describeTyping(before, this._state, text, this._rules));
  }

  keystroke(key: string, event?: KeyboardEvent): void {
    const name = IS_APPLE ? nameOnApple(key) : key;
    const speech =
      event && isSpeakAnswer(event)
        ? this._takeAnswer()
        : answerSpeechKey(name, this._state, this._rules);
    if (speech !== undefined) {
      event?.preventDefault();
      // It would also zoom the graph.
      event?.stopPropagation();
      announce(speech);
      return;
    }
    const before = this._state;
    const next = pressKey(before, name, this._rules, (path) => {
      const mark = this._cursor.isConnected ? this._cursor : this._selection;
      const { right } = mark.getBoundingClientRect();
      return this._withoutMarks(() =>
        nearestBorder(elementOf(this._block, before.root, path), right),
      );
    });
    if (next === before) {
      // The owner may take the focus elsewhere.
      setTimeout(() => this._hasFocus && announce(describeEdge(name, before, this._label)));
      return;
    }
    event?.preventDefault();
    this._change(next);
    announce(describeKey(before, next, this._rules));
  }

  write(latex: string): void {
    this._change(writeRow(this._ended(), readLatex(latex, this._rules), this._rules));
  }

  cmd(name: string): void {
    const word = name.replace(/^\\(?=[a-zA-Z])/, '');
    if (word.length === 1) this.typedText(word);
    else this._change(runCommand(this._ended(), word, this._rules));
  }

  changeTo(latex: string): void {
    const root = readLatex(latex, this._rules);
    this._change({ root, head: placeOfChange(this._state.root, root) });
  }

  getStates(): readonly State[] {
    return [this._beforeEdit ?? this._state, this._state];
  }

  bringBackCursor(states: readonly State[]): void {
    const latex = this.latex();
    let state = states.find(({ root }) => writeLatex(root) === latex);
    for (let next = state; next; next = this._later.get(next)) state = next;
    if (state) this._change(state);
    else this.clearSelection();
  }

  getCursor(): Cursor | undefined {
    const { root, head } = this._ended();
    if (selectionOf(this._state)) return undefined;
    const row = rowAt(root, head.path);
    return (letter) => {
      const more = [...row.slice(0, head.at), symbolNode(letter), ...row.slice(head.at)];
      return writeLatex(replaceRow(root, head.path, more));
    };
  }

  setCursor(cursor: Cursor): void {
    const longer = readLatex(cursor('z'), this._rules);
    this._change(moveTo(this._state, placeOfChange(longer, this._state.root)));
  }

  selectedLatex(): string {
    const selection = selectionOf(this._state);
    if (!selection) return '';
    const row = rowAt(this._state.root, selection.path);
    return writeLatex(row.slice(selection.from, selection.to));
  }

  select(): void {
    this._change({ ...selectAll(this._ended()), entered: true });
  }

  clearSelection(): void {
    this._change({ root: this._state.root, head: this._state.head });
  }

  moveToRightEnd(): void {
    const state = this._ended();
    this._change(moveTo(state, atEnd(state.root).head));
  }

  focus(): void {
    this._input.element.focus({ preventScroll: true });
  }

  blur(): void {
    this._input.element.blur();
  }

  clickAt(x: number, y: number): void {
    this._change(this._ended());
    const meant = this._withoutMarks(() => pointOfFinger(this._block, x, y));
    this._change(moveTo(this._state, this._placeAt(meant.x, meant.y)));
  }

  ignoreNextMousedown(test: (event: MouseEvent) => boolean): void {
    this._ignoresPress = test;
  }

  getAriaPostLabel(): string {
    return this._postLabel;
  }

  setAriaPostLabel(text: string, delay = 0): void {
    this._postLabelDelay = delay;
    const spoken = withSpokenSigns(text);
    if (spoken === this._postLabel) return;
    this._postLabel = spoken;
    this._scheduleSpeech();
  }

  override revert(): void {
    this._listeners.abort();
    clearTimeout(this._labelTimer);
    clearTimeout(this._postLabelTimer);
    super.revert();
  }

  protected override _load(root: Row): void {
    this._change(atEnd(root));
  }

  protected override _writeLabel(): void {
    this._input.element.setAttribute('aria-label', this._describe(this._postLabel));
  }

  /** The formula with the word after a backslash ended that the cursor stands behind. */
  private _ended(): State {
    return endCommand(this._state, this._rules);
  }

  /** Whether the cursor or the selection is in the index of a variable. */
  private _isInIndex(): boolean {
    const { path } = selectionOf(this._state) ?? this._state.head;
    return isNameSubscript(this._state.root, path);
  }

  /** Everything that changes the formula, the cursor or the selection goes through here. */
  private _change(next: State): void {
    const before = this._state;
    if (next === before) return;
    const latex = this.latex();
    this._state = next;
    const isEdit = next.root !== before.root;
    if (isEdit) {
      this._beforeEdit ??= before;
      queueMicrotask(() => {
        this._beforeEdit = undefined;
      });
      this._render(next.root, !this._hasFocus);
    }
    this._later.delete(next);
    if (this._hasFocus && !next.anchor && this.latex() === latex) this._later.set(before, next);
    this._mark();
    this._scrollToMark();
    this._input.refresh();
    if (!isEdit) return;
    if (this.latex() !== latex) {
      this._isAnswerDue = true;
      this._scheduleSpeech();
    }
    this.reflow();
  }

  /** Shows the selection, or the cursor while the field has the focus. Nothing is rendered anew. */
  private _mark(): void {
    this._unmark();
    const selection = selectionOf(this._state);
    const { root, head } = this._state;
    if (selection || this._hasFocus) this._split();
    if (selection) {
      const row = elementOf(this._block, root, selection.path);
      const range = new Range();
      range.setStartBefore(row.children[selection.from]);
      range.setEndAfter(row.children[selection.to - 1]);
      range.surroundContents(this._selection);
    } else if (this._hasFocus) {
      const row = elementOf(this._block, root, head.path);
      const first = head.at === 0 ? row.firstChild : null;
      row.insertBefore(this._cursor, row.children[head.at] ?? first);
    }
  }

  private _unmark(): void {
    this._cursor.remove();
    if (this._selection.isConnected) this._selection.replaceWith(...this._selection.childNodes);
    // After an edit it still holds elements of the formula before.
    else this._selection.replaceChildren();
  }

  /** Runs something that counts on one element for each node. */
  private _withoutMarks<T>(run: () => T): T {
    this._unmark();
    this._split();
    const result = run();
    this._mark();
    return result;
  }

  /** Scrolls the formula within the field, and nothing around it. */
  private _scrollToMark(): void {
    const block = this._block;
    if (!this._hasFocus || this._isPressed || block.scrollWidth <= block.clientWidth) return;
    const box = block.getBoundingClientRect();
    const mark = this._cursor.isConnected ? this._cursor : this._selection;
    const { left, right } = mark.getBoundingClientRect();
    const { head, anchor } = this._state;
    const x = anchor && anchor.at > head.at ? left : right;
    const beyond = Math.max(0, x - (box.right - SCROLL_MARGIN));
    const before = Math.min(0, x - (box.left + SCROLL_MARGIN));
    if (beyond + before !== 0) block.scrollLeft += beyond + before;
  }

  private _placeAt(x: number, y: number, signShare?: number): Place {
    // What has been scrolled away is not meant.
    const { left, right } = this._block.getBoundingClientRect();
    const visible = clamp(x, left, right);
    return this._withoutMarks(() =>
      placeAtPoint(this._block, this._state.root, visible, y, signShare),
    );
  }

  private _press(event: MouseEvent): void {
    // The focus stays in the hidden input, wherever in the field the press lands.
    event.preventDefault();
    if (event.button !== 0 || this._ignoresPress(event)) return;
    this._isPressed = true;
    this._change(this._ended());
    // A double press on a bracket takes all of it.
    const signShare = event.detail === 2 ? 0 : undefined;
    const place = this._placeAt(event.clientX, event.clientY, signShare);
    const { root, head, anchor } = this._state;
    if (event.detail >= 3) this._change(selectAll(this._state));
    else if (event.detail === 2) this._selectWord(place, event.clientX);
    else if (event.shiftKey) this._change({ root, head: place, anchor: anchor ?? head });
    else this._change(moveTo(this._state, place));
    // The owner may select the whole content when the focus arrives; only a real drag undoes that.
    this.focus();
    this._isPressed = false;
    if (event.detail === 1) this._followDrag(event, event.shiftKey ? (anchor ?? head) : place);
  }

  private _selectWord({ path, at }: Place, x: number): void {
    const { root } = this._state;
    const row = rowAt(root, path);
    const isPast = this._withoutMarks(() => {
      const next = elementOf(this._block, root, path).children[at];
      return !next || next.getBoundingClientRect().left > x;
    });
    const node = isPast ? at - 1 : at;
    if (!row[node]) return;
    const from = { path, at: wordStart(row, node + 1) };
    this._change({ root, anchor: from, head: { path, at: wordEnd(row, node) } });
  }

  private _followDrag(press: MouseEvent, anchor: Place): void {
    const page = this._el.ownerDocument;
    const { root } = this._state;
    const drag = new AbortController();
    let dragging = false;
    const stop = () => drag.abort();
    const move = (event: MouseEvent) => {
      if (event.buttons === 0 || this._state.root !== root) {
        stop();
        return;
      }
      const distance = Math.hypot(event.clientX - press.clientX, event.clientY - press.clientY);
      dragging ||= distance >= DRAG_DISTANCE;
      if (dragging) {
        this._change({ root, anchor, head: this._placeAt(event.clientX, event.clientY) });
      }
    };
    page.addEventListener('mousemove', move, { signal: drag.signal });
    page.addEventListener('mouseup', stop, { signal: drag.signal });
    this._listeners.signal.addEventListener('abort', stop, { signal: drag.signal });
  }

  private _inputTarget(): InputTarget {
    const { takeKeystroke, takeTypedText, onCut, onPaste } = this._options;
    return {
      key: (name, event) => {
        this._isEntered = name === 'Enter';
        if (takeKeystroke) takeKeystroke(name, event);
        else this.keystroke(name, event);
      },
      text: (text) => (takeTypedText ? takeTypedText(text) : this.typedText(text)),
      beginComposition: () => {
        this._beforeComposition = this._state;
      },
      restartComposition: () => this._change(this._beforeComposition),
      selectedLatex: () => this.selectedLatex(),
      copiedLatex: () => {
        const latex = this.selectedLatex();
        const isSame =
          this._isInIndex() ||
          isLatex(latex) ||
          writeLatex(readPasted(latex, this._rules)) === latex;
        // A product may look like one name: "a7", or "pi" where a plus between the letters has gone.
        return isSame ? latex : latex.replace(/(?<=[a-zA-Z])(?=\w)/g, '\\cdot ');
      },
      cut: () => {
        const before = this._state;
        this._change(removeSelection(before, this._rules));
        announce(describeKey(before, this._state, this._rules));
        onCut?.();
      },
      paste: (text) => {
        const row = readPasted(text, this._rules);
        const now = this._ended();
        const isTyped = LONE_SIGN.test(text) || (this._isInIndex() && /^[a-z\d]+$/i.test(text));
        const next = isTyped
          ? typeText(now, text.trim(), this._rules)
          : insertRow(now, row, this._rules);
        this._change(next);
        announce(speak(row, this._rules));
        onPaste?.();
      },
      focused: () => {
        this._hasFocus = true;
        this._mark();
        this._scrollToMark();
        this._input.refresh();
      },
      blurred: () => {
        this._hasFocus = false;
        this._change(atEnd(finishAll(this._state.root)));
        this._unmark();
        this._block.scrollLeft = 0;
        this._scheduleSpeech();
      },
    };
  }

  /**
   * Some screen readers read each new name of what has the focus, so it waits until the user rests. The
   * post-label is then also spoken by itself. Enter asks for it at once, and takes the focus away.
   */
  private _scheduleSpeech(): void {
    clearTimeout(this._labelTimer);
    clearTimeout(this._postLabelTimer);
    const speak = () => announce(this._takeAnswer());
    if (this._hasFocus) {
      this._labelTimer = setTimeout(() => this._writeLabel(), LABEL_DELAY);
      this._postLabelTimer = setTimeout(speak, this._postLabelDelay);
      return;
    }
    this._writeLabel();
    if (this._isEntered && this._isAnswerDue)
      this._postLabelTimer = setTimeout(speak, ANSWER_DELAY);
  }

  /** Gives the post-label to be spoken now, and not once more later. */
  private _takeAnswer(): string {
    clearTimeout(this._postLabelTimer);
    this._isAnswerDue = false;
    return this._postLabel;
  }
}

/** Option moves by words there, and Command to the ends: of the block as Home does, or of the formula. */
function nameOnApple(key: string): string {
  return key
    .replace(/^Alt-/, 'Ctrl-')
    .replace(
      /^Meta-(Shift-)?(Left|Right|Up|Down)$/,
      (_, shift = '', arrow) =>
        `${/Up|Down/.test(arrow) ? 'Ctrl-' : ''}${shift}${/Left|Up/.test(arrow) ? 'Home' : 'End'}`,
    );
}
