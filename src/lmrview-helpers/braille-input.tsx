/**
 * A line of braille that is typed and read as Braille ASCII, and shown as cells.
 *
 * The keys F, D and S stand for the dots 1 to 3, J, K and L for 4 to 6. In six-key entry, the keys that
 * are pressed together enter one cell when the last of them is released.
 */
import './braille-input.css';
import { isSpeakAnswer } from '#keys';
import { alert } from '#lib/aria';
import { Class, Input } from '#lmrview';
import { brailleAscii } from '#vesko/cells';

interface BrailleInputProps {
  value: () => string;
  /** Gets the whole text after each change. */
  onInput: (text: string) => void;
  shouldFocus: () => boolean;
  /** The focus entered or left the input against `shouldFocus`. */
  onFocusedChanged: (focused: boolean, event: FocusEvent) => void;
  didMount: (element: HTMLInputElement) => void;
  didUnmount: () => void;
  /** It is read only. */
  isStatic: () => boolean;
  ariaLabel: () => string | undefined;
  /** Gets the keys that enter no dots. */
  onKeydown?: (event: KeyboardEvent) => void;
  /** Whether six-key entry is on. */
  sixKeyInput?: () => boolean;
  placeholder?: () => string;
  tabindex?: () => number;
  /** Selects the whole text whenever the focus comes. */
  selectOnFocus?: () => boolean;
  /** What follows from the math, such as its value or error; also spoken when the user rests. */
  postLabel?: () => string;
  hasError?: () => boolean;
}

const dotKeys = 'FDSJKL';
/** How long after the last change the post-label is spoken. */
const postLabelDelay = 1000;

export default class BrailleInput extends Class<BrailleInputProps> {
  private _input: HTMLInputElement | undefined;
  /** Sets of dots, dot n being bit n - 1: the keys held now, and all since the first was pressed. */
  private _sixKeyModel!: { keysDown: number; stickyKeysDown: number };
  private _lastPostLabel!: string;
  private _postLabelTimer: ReturnType<typeof setTimeout> | undefined;
  /** The user has typed since the focus came, and hears what follows from the math when resting. */
  private _isEdited = false;

  override init() {
    this._clearKeys();
    this._lastPostLabel = this._getPostLabel();
  }

  template() {
    const { props } = this;
    return (
      <Input
        class="lmr-braille-input lmr-do-blur"
        tabindex={() => props.tabindex?.() ?? 0}
        readonly={() => (props.isStatic() ? true : undefined)}
        autocomplete="off"
        autocorrect="off"
        autocapitalize="off"
        spellcheck="false"
        aria-label={() => props.ariaLabel() ?? ''}
        // Some screen readers read each change of these at once.
        aria-description={() => (!this._isEdited && this._getPostLabel()) || undefined}
        aria-invalid={() => (!this._postLabelTimer && props.hasError?.()) || undefined}
        placeholder={() => props.placeholder?.() ?? ''}
        // A result is as wide as its text. All cells are as wide as a zero.
        style={() => (props.isStatic() ? { width: `${props.value().length}ch` } : {})}
        value={props.value}
        onInput={(text) => this._report(text)}
        onKeydown={(event) => this.handleKeydown(event)}
        onKeyup={(event) => this.handleKeyup(event)}
        onFocusin={(event) => this.handleFocusin(event.target as HTMLInputElement)}
        onFocusout={() => {
          this._clearKeys();
          this._stopTimer();
          this._isEdited = false;
        }}
        manageFocus={this.const({
          shouldBeFocused: props.shouldFocus,
          onFocusedChanged: props.onFocusedChanged,
        })}
        didMount={(element) => {
          this._input = element as HTMLInputElement;
          props.didMount(this._input);
        }}
        didUnmount={() => {
          this._input = undefined;
          this._stopTimer();
          props.didUnmount();
        }}
      />
    );
  }

  override didUpdate() {
    const postLabel = this._getPostLabel();
    if (postLabel === this._lastPostLabel) return;
    this._lastPostLabel = postLabel;
    this._schedulePostLabel();
  }

  private _getPostLabel(): string {
    return this.props.postLabel?.() ?? '';
  }

  private _report(text: string) {
    this._isEdited = true;
    this._schedulePostLabel();
    this.props.onInput(text);
  }

  private _schedulePostLabel() {
    this._stopTimer();
    if (!this._input || this._input !== document.activeElement) return;
    this._postLabelTimer = setTimeout(() => this._speakPostLabel(), postLabelDelay);
  }

  private _speakPostLabel() {
    this._stopTimer();
    alert(this._getPostLabel());
    this.update();
  }

  private _stopTimer() {
    clearTimeout(this._postLabelTimer);
    this._postLabelTimer = undefined;
  }

  handleFocusin(input: HTMLInputElement) {
    const { isStatic, selectOnFocus, shouldFocus } = this.props;
    if (selectOnFocus?.()) input.select();
    // Whoever comes by mouse or with the Tab key has chosen the place.
    else if (shouldFocus() && !isStatic()) {
      input.setSelectionRange(input.value.length, input.value.length);
    }
  }

  handleKeydown(event: KeyboardEvent) {
    if (isSpeakAnswer(event)) {
      this._speakPostLabel();
      event.preventDefault();
      // It would also zoom the graph.
      event.stopPropagation();
      return;
    }
    const dot = this._findDot(event);
    if (!dot) {
      this.props.onKeydown?.(event);
      return;
    }
    this._sixKeyModel.keysDown |= dot;
    this._sixKeyModel.stickyKeysDown |= dot;
    event.preventDefault();
  }

  handleKeyup(event: KeyboardEvent) {
    const dot = this._findDot(event);
    if (!dot) return;
    this._sixKeyModel.keysDown &= ~dot;
    // A key pressed with another one held, as for a shortcut, has entered no dots.
    const { keysDown, stickyKeysDown } = this._sixKeyModel;
    if (keysDown !== 0 || stickyKeysDown === 0) return;
    this._insert(brailleAscii[stickyKeysDown]);
    this._clearKeys();
    event.preventDefault();
  }

  /** The dot that a key enters, as a bit; 0 for none. */
  private _findDot(event: KeyboardEvent): number {
    const { isStatic, sixKeyInput } = this.props;
    const isModified = event.altKey || event.ctrlKey || event.metaKey || event.shiftKey;
    if (isStatic() || !sixKeyInput?.() || isModified) {
      // The release of a key held now may never be seen as one.
      this._clearKeys();
      return 0;
    }
    const key = dotKeys.indexOf(String.fromCharCode(event.keyCode));
    return key < 0 ? 0 : 1 << key;
  }

  private _clearKeys() {
    this._sixKeyModel = { keysDown: 0, stickyKeysDown: 0 };
  }

  private _insert(character: string) {
    const element = this._input;
    if (!element) return;
    element.setRangeText(character, element.selectionStart!, element.selectionEnd!, 'end');
    this._report(element.value);
    if (this._isMounted) this.update();
  }
}
