/**
 * The editable math field. Its owner keeps the math and the focus: the view reports what the user
 * does, and shows what the owner made of it at the next update.
 */
import './math-field-view.css';
import $ from 'jquery';
import { IS_ANDROID, IS_IOS } from '#browser';
import {
  type FieldOptions,
  type MathField,
  MathFieldInterface,
  type StaticMath,
} from '#lib/math-field';
import { getMathspeakFromText } from '#lib/mathspeak';
import { Class, If, type LMRElement, type LMRView } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import { mayBeGhost } from '#touchtracking/gesture';
import StaticMathView from './static-math-view';

/** The longest LaTeX that a capped field takes. */
export const EXPRESSION_SIZE_LIMIT = 100;

interface MathFieldProps {
  /** Read once, when the field is made. */
  config: () => FieldOptions;
  latex: () => string;
  isFocused: () => boolean;
  /** The focus entered or left the field against `isFocused`. */
  onFocusedChanged: (focused: boolean, event: JQuery.TriggeredEvent) => void;
  onUserChangedLatex: (latex: string) => void;
  /** Whether the LaTeX may have at most `EXPRESSION_SIZE_LIMIT` characters. */
  capExpressionSize: () => boolean;
  getAriaLabel: () => string;
  /** Spoken after the content, such as an error. */
  getAriaPostLabel: () => string;
  hasError: () => boolean;
  /** Shown while the field is empty and unfocused. */
  placeholder?: () => string;
  /** What is spoken of the placeholder, given the words for its math. */
  describePlaceholder?: (value: string) => string;
  /** Long formulas end sharply at the right edge. */
  noFadeout?: () => boolean;
  dataLabelAttributeValue?: () => string | undefined;
  dataLimitAttributeValue?: () => string | undefined;
  onReflow?: (event: { field: StaticMath }) => void;
  /** Takes over typed text. */
  onUserTypedText?: (text: string) => void;
  /** Takes over the keys that type no text. The keypad's keys come without an event. */
  onUserPressedKey?: (key: string, event?: KeyboardEvent) => void;
  disableSpace?: () => boolean;
  /** The field gets an input that brings up the system's keyboard. */
  needsSystemKeypad?: () => boolean;
  onExpressionSizeExceeded?: () => void;
  /** Selects the whole content when the field gets the focus. */
  selectOnFocus?: () => boolean;
}

/** The views of the fields in the page, by the element of the field. */
const viewsByRoot = new WeakMap<Element, MathFieldView>();

const namespace = '.view';
/** How long after the last change the text behind the content is spoken. */
const postLabelDelay = 1000;
const errorPostLabelDelay = 5000;

/** With exactly one child, the child holds the field, without placeholder or classes. */
export default class MathFieldView extends Class<MathFieldProps> {
  private _field: MathField | undefined;
  private _root!: HTMLElement;
  /** The last LaTeX taken over from the owner. */
  private _lastLatex!: string;
  private _shouldHaveBeenFocused!: boolean;
  private _hadFocusWhenPressed!: boolean;

  /** The field that holds the focus, when a view made it. Without a page there is none. */
  static getFocusedMathField(): MathField | undefined {
    for (let node = globalThis.document?.activeElement; node; node = node.parentElement) {
      const view = viewsByRoot.get(node);
      if (view) return view._field;
    }
    return undefined;
  }

  static getMathFieldView(field: Pick<MathField, 'el'>): MathFieldView | undefined {
    return viewsByRoot.get(field.el());
  }

  /** The text takes the place of a selection. */
  static canAcceptText(field: MathField | undefined, isCapped: boolean, text: string): boolean {
    if (!field) return false;
    if (!isCapped) return true;
    const kept = field.latex().length - field.selectedLatex().length;
    return kept + text.length <= EXPRESSION_SIZE_LIMIT;
  }

  /** Does what the key would do in the field, through the owner of the field. */
  static simulateKeypress(field: MathField, key: string): void {
    MathFieldView.getMathFieldView(field)?._pressKey(key);
  }

  static simulateUserChangedLatex(field: Pick<MathField, 'el'>): void {
    MathFieldView.getMathFieldView(field)?._reportLatex();
  }

  /** Also true for up and down with everything selected. */
  static applyArrowKeyAndReturnIfWasAtBounds(
    field: MathField,
    key: string,
    event?: KeyboardEvent,
  ): boolean {
    const isVertical = key === 'Up' || key === 'Down';
    if (isVertical && isAllSelected(field.el())) {
      event?.preventDefault();
      field.clearSelection();
      return true;
    }
    const before = findCursorPlace(field.el());
    field.keystroke(key, event);
    return before !== undefined && before === findCursorPlace(field.el());
  }

  /** Whether the key means something to the owner of the field, such as going to the next row. */
  static handleKeystrokeAndDecideIfSpecialEvent(
    field: MathField,
    key: string,
    event?: KeyboardEvent,
  ): boolean {
    if (key === 'Enter') return true;
    if ((key === 'Backspace' || key === 'Del') && field.latex() === '') return true;
    if (['Up', 'Down', 'Left', 'Right'].includes(key)) {
      return MathFieldView.applyArrowKeyAndReturnIfWasAtBounds(field, key, event);
    }
    field.keystroke(key, event);
    return false;
  }

  override init() {
    this._lastLatex = '';
    this._shouldHaveBeenFocused = false;
    this._hadFocusWhenPressed = false;
  }

  template() {
    if (this.children?.length === 1) return this.children[0] as LMRElement | LMRView;
    const { config, noFadeout, hasError, isFocused, dataLabelAttributeValue } = this.props;
    return (
      <div class="lmr-math-field-container">
        <If predicate={() => this._placeholder().trim() !== ''}>
          {() => (
            <span class="lmr-math-field-placeholder">
              <StaticMathView config={config} latex={() => this._placeholder()} />
            </span>
          )}
        </If>
        <div
          class={() => ({
            'lmr-math-field': true,
            'lmr-no-fadeout': noFadeout?.(),
            'lmr-invalid': hasError(),
            'lmr-focus': isFocused(),
          })}
          data-lmr-label={dataLabelAttributeValue}
          data-lmr-limit={this.props.dataLimitAttributeValue}
          didMount={(node) => this._makeField(node)}
        />
      </div>
    );
  }

  override didMount() {
    if (this.children?.length === 1) this._makeField(this.findRootNode());
  }

  override didUpdate() {
    this._refresh();
  }

  override willUnmount() {
    $(this._root).off(namespace);
    // Not every browser tells an element that goes with the focus that it has lost it: the text that
    // waits to be spoken would still come.
    this._field?.setAriaPostLabel('');
    this._field = undefined;
  }

  private _placeholder(): string {
    const { placeholder, isFocused, latex } = this.props;
    return placeholder && !isFocused() && latex() === '' ? placeholder() : '';
  }

  private _makeField(root: HTMLElement): void {
    const options: FieldOptions = {
      ...this.props.config(),
      handlers: {
        reflow: (event) => {
          if (this._field) this.props.onReflow?.(event);
        },
      },
      onCut: () => this._reportLatex(),
      onPaste: () => this._reportLatex(),
      takeTypedText: (text) => this._typeText(text),
      takeKeystroke: (key, event) => this._takeKeystroke(key, event),
    };
    if (this.props.needsSystemKeypad?.()) {
      options.makeInput = () => document.createElement('textarea');
    }
    this._root = root;
    this._field = MathFieldInterface.makeField(root, options);
    // After a touch, the browser sends mouse events to whatever is under the finger by then.
    this._field.ignoreNextMousedown(mayBeGhost);
    viewsByRoot.set(root, this);
    $(root)
      .on(`focusin${namespace} focusout${namespace}`, (event) => this._checkFocus(event))
      .on(`paste${namespace}`, (event) => this._checkPaste(event))
      .on(`lmr-tapstart${namespace}`, () => {
        this._hadFocusWhenPressed = this._hasFocus();
      })
      .on(`lmr-tap${namespace}`, (event) => this._placeCursor(event as unknown as TapEvent));
    if (IS_IOS || IS_ANDROID) {
      $(root).on(`keypress${namespace}`, (event) => this._typeOnPhone(event));
    }
    this._followLatex(this._field);
    this._refresh();
  }

  /** Brings the field in line with its owner. */
  private _refresh(): void {
    const field = this._field;
    if (!field) return;
    const { getAriaLabel, hasError, isFocused, selectOnFocus } = this.props;
    const label = getAriaLabel();
    if (label !== field.getAriaLabel()) field.setAriaLabel(label);
    const hasChanged = this._followLatex(field);
    field.setAriaPostLabel(this._getPostLabel(), hasError() ? errorPostLabelDelay : postLabelDelay);
    const shouldBeFocused = isFocused();
    const isEntered = shouldBeFocused && !this._shouldHaveBeenFocused;
    // An undo that leads back here goes on at the change.
    if (isEntered && !hasChanged && selectOnFocus?.()) field.select();
    this._shouldHaveBeenFocused = shouldBeFocused;
    if (shouldBeFocused !== this._hasFocus()) {
      if (shouldBeFocused) field.focus();
      else field.blur();
    }
  }

  /** An empty field also tells what holds without an entry. */
  private _getPostLabel(): string {
    const { describePlaceholder, getAriaPostLabel, latex, placeholder } = this.props;
    const unseen = latex() === '' && placeholder?.();
    const value = unseen && describePlaceholder?.(getMathspeakFromText(`\`${unseen}\``));
    return [value, getAriaPostLabel()].filter(Boolean).join(', ');
  }

  /** Answers whether the math was changed from outside. */
  private _followLatex(field: MathField): boolean {
    const latex = this.props.latex();
    if (latex === this._lastLatex) return false;
    this._lastLatex = latex;
    if (field.latex() === latex) return false;
    // While the user types here, only undo and the like change the math from outside.
    if (this.props.isFocused()) field.changeTo(latex);
    else field.latex(latex);
    return true;
  }

  private _hasFocus(): boolean {
    return this._root.contains(document.activeElement);
  }

  private _canAccept(text: string): boolean {
    return MathFieldView.canAcceptText(this._field, this.props.capExpressionSize(), text);
  }

  private _reportLatex(): void {
    if (this._field) this.props.onUserChangedLatex(this._field.latex());
  }

  private _typeText(text: string): void {
    if (!this._canAccept(text)) return;
    if (this.props.onUserTypedText) {
      this.props.onUserTypedText(text);
    } else {
      this._field?.typedText(text);
      this._reportLatex();
    }
  }

  private _takeKeystroke(key: string, event: KeyboardEvent): void {
    if (key === 'Backspace') event.preventDefault();
    if (!this._field) return;
    if (key === 'Spacebar' && this.props.disableSpace?.()) {
      event.preventDefault();
      return;
    }
    this._pressKey(key, event);
  }

  private _pressKey(key: string, event?: KeyboardEvent): void {
    if (!this._field) return;
    if (this.props.onUserPressedKey) {
      this.props.onUserPressedKey(key, event);
    } else {
      this._field.keystroke(key, event);
      this._reportLatex();
    }
  }

  private _checkFocus(event: JQuery.TriggeredEvent): void {
    const hasFocus = this._hasFocus();
    if (hasFocus !== this.props.isFocused()) this.props.onFocusedChanged(hasFocus, event);
  }

  private _checkPaste(event: JQuery.TriggeredEvent): void {
    const { clipboardData } = event.originalEvent as ClipboardEvent;
    if (this._canAccept(clipboardData?.getData('text/plain') ?? '')) return;
    this.props.onExpressionSizeExceeded?.();
    event.preventDefault();
    event.stopPropagation();
  }

  /** Phones give the focus to an element that takes no text: characters come as key presses. */
  private _typeOnPhone(event: JQuery.KeyPressEvent): void {
    event.preventDefault();
    event.stopPropagation();
    if (event.key.length === 1) this._typeText(event.key);
  }

  private _placeCursor(event: TapEvent): void {
    const field = this._field;
    if (event.device !== 'touch' || !field) return;
    const { clientX, clientY } = event.changedTouches[0];
    // A finger that brings the focus selects the math, as the mouse does.
    if (!this._hadFocusWhenPressed && this.props.selectOnFocus?.()) field.select();
    else field.clickAt(clientX, clientY, event.target);
    if (!this._hasFocus()) field.focus();
  }
}

function isAllSelected(root: Element): boolean {
  const selections = root.querySelectorAll('.lmr-mf-selection');
  const block = selections[0]?.parentElement;
  return selections.length === 1 && block?.parentElement === root && block.children.length === 1;
}

/** What the cursor stands behind or, at the start of a block, the block. */
function findCursorPlace(root: Element): Node | undefined {
  const cursor = root.querySelector('.lmr-mf-cursor');
  return cursor?.previousSibling ?? cursor?.parentElement ?? undefined;
}
