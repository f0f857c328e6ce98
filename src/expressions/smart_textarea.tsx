/**
 * A field for text of several lines in which web addresses are links.
 *
 * A layer with the text and its links lies under the text area and gives the field its height. The
 * text area shows only while the row is selected or the field is empty.
 */
import './smart_textarea.css';
import { IS_IN_IFRAME, IS_IPAD } from '#browser';
import type { FocusLocation } from '#graphing-calc/models/focus';
import { lookup } from '#keys';
import conditionalBlur from '#lib/conditional_blur';
import { pasteText } from '#lib/paste-text';
import { Class, Textarea } from '#lmrview';
import type GraphingController from '#main/controller';
import { defaultOnFocusChanged } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { splitAtLinks } from './smart_textarea/find-links';

/** What the text area leaves to the list. */
type SpecialKey = 'Enter' | 'Up' | 'Down' | 'Backspace' | 'Delete';

interface SmartTextareaProps {
  controller: () => GraphingController;
  location: () => FocusLocation;
  text: () => string;
  placeholder: () => string;
  onInput: (text: string) => void;
  readonly?: () => boolean;
  /** What Enter and Space do while the text cannot be edited. */
  readonlyAction?: () => void;
  ariaLabel?: () => string;
  /** Sees the keys first. One whose default it prevents does nothing else. */
  onKeydown?: (event: KeyboardEvent) => void;
}

/** Browsers need seconds to lay out a million letters. Of a longer text the beginning is shown. */
const LONGEST = 50_000;

/** There the system's keyboard would cover the page that holds the calculator. */
const leavesFocusToUser = IS_IPAD && IS_IN_IFRAME;

export default class SmartTextarea extends Class<SmartTextareaProps> {
  private _display!: HTMLElement;
  private _textarea!: HTMLTextAreaElement;
  /** What the display layer holds. */
  private _shownText: string | undefined;
  private _hasLinks: boolean | undefined;

  template() {
    const { ariaLabel, onInput, placeholder } = this.props;
    const text = () => this._getShownText();
    return (
      <div class="lmr-smart-textarea-container">
        <div
          class="lmr-displayTextarea lmr-fixed-width-element"
          onMount={(node) => {
            this._display = node;
          }}
          onTapStart={handleTap}
          onTap={handleTap}
        />
        <Textarea
          class={() => ({
            'lmr-do-blur': true,
            'lmr-fixed-width-element': true,
            'lmr-smart-textarea': true,
            'lmr-empty': text() === '',
          })}
          aria-label={ariaLabel}
          placeholder={placeholder}
          readonly={() => (this._isReadOnly() ? true : undefined)}
          rows="1"
          value={text}
          onInput={onInput}
          onMount={(node) => {
            this._textarea = node as HTMLTextAreaElement;
          }}
          onTapStart={(event) => {
            // A text that cannot be edited leaves the tap to the row.
            if (!this._isReadOnly()) handleTap(event);
          }}
          onTap={(event) => this.onTouched(event)}
          onFocusin={() => this.onFocusEvent()}
          onFocusout={() => this.onFocusEvent()}
          onKeydown={(event) => this.onKeydownEvent(event)}
          onPaste={pasteText}
        />
      </div>
    );
  }

  override didMount() {
    this.renderDisplayText();
    this.updateFocused();
  }

  override didUpdate() {
    this.renderDisplayText();
    this.updateFocused();
  }

  renderDisplayText() {
    const text = this._getShownText();
    const hasLinks = this.props.controller().areLinksEnabled();
    if (text === this._shownText && hasLinks === this._hasLinks) return;
    this._shownText = text;
    this._hasLinks = hasLinks;
    const parts = hasLinks ? splitAtLinks(text) : [{ text, isLink: false }];
    this._display.replaceChildren(
      ...parts.map((part) => (part.isLink ? makeLink(part.text) : part.text)),
    );
  }

  updateFocused() {
    const shouldFocus = this._shouldFocus();
    const field = this._textarea;
    if (shouldFocus === this._isFocused()) return;
    if (!shouldFocus) {
      field.blur();
    } else if (!leavesFocusToUser) {
      field.focus();
      field.setSelectionRange(field.value.length, field.value.length);
    }
  }

  /**
   * The browser gives a touched field the focus a little later. By then the row may have moved from
   * under the finger, as a keypad has closed or the list is no longer edited.
   */
  onTouched(event: TapEvent) {
    if (event.device !== 'touch' || event.wasHandled()) return;
    if (this._isReadOnly()) this.props.readonlyAction?.();
    if (this._isReadOnly()) return;
    event.handle();
    this._textarea.focus();
  }

  onFocusEvent() {
    const isFocused = this._isFocused();
    if (isFocused === this._shouldFocus()) return;
    const { controller, location } = this.props;
    defaultOnFocusChanged({ controller: controller(), location: location() }, isFocused);
  }

  private _shouldFocus(): boolean {
    return this.props.controller().isFocusLocationFocused(this.props.location());
  }

  private _getShownText(): string {
    const text = this.props.text() ?? '';
    return text.length > LONGEST ? `${text.slice(0, LONGEST)}…` : text;
  }

  private _isReadOnly(): boolean {
    return this._getShownText().length > LONGEST || (this.props.readonly?.() ?? false);
  }

  private _isFocused(): boolean {
    return document.activeElement === this._textarea;
  }

  onKeydownEvent(event: KeyboardEvent) {
    const { controller, onKeydown, readonlyAction } = this.props;
    const key = lookup(event);
    if (this._isReadOnly() && readonlyAction) {
      if ((key !== 'Enter' && key !== 'Space') || hasModifier(event)) return;
      event.preventDefault();
      readonlyAction();
      return;
    }
    onKeydown?.(event);
    if (event.defaultPrevented) return;
    if (key === 'Esc') {
      // A dialog of the host stays open.
      event.preventDefault();
      conditionalBlur();
    }
    const special = this._findSpecialKey(event);
    if (!special) return;
    event.preventDefault();
    // While the list is edited, it would go on by another row.
    event.stopPropagation();
    controller().dispatch({ type: 'on-special-key-pressed', key: special });
  }

  private _findSpecialKey(event: KeyboardEvent): SpecialKey | undefined {
    const { selectionStart: start, selectionEnd: end, value } = this._textarea;
    const key = lookup(event);
    switch (key) {
      case 'Enter':
        return event.metaKey ? undefined : key;
      case 'Up':
        return start === 0 && end === 0 ? key : undefined;
      case 'Down':
        return start === value.length && end === value.length ? key : undefined;
      case 'Backspace':
        return value === '' ? key : undefined;
      case 'Del':
        return value === '' ? 'Delete' : undefined;
      default:
        return undefined;
    }
  }
}

/** A tap on a link or in the text area is no tap on the row. */
function handleTap(event: TapEvent) {
  event.handle();
}

/** The page that opens learns nothing of this one. */
function makeLink(address: string): HTMLAnchorElement {
  const link = document.createElement('a');
  link.href = address;
  link.target = '_blank';
  link.rel = 'noopener noreferrer';
  link.textContent = address;
  return link;
}

function hasModifier({ altKey, ctrlKey, metaKey, shiftKey }: KeyboardEvent): boolean {
  return altKey || ctrlKey || metaKey || shiftKey;
}
