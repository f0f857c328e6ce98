/** The controller of a keypad that stands alone and types into whichever math field its host names. */
import type { KeypadAction } from '#keypad/keys';
import { execute } from '#keypad/math-field-commands';
import { ActionController } from '#lib/action-controller';
import { createDictionaryLookupFunction } from '#lib/i18n';
import type { MathField } from '#lib/math-field';
import type { MathFieldProxy } from '#lmrview-helpers/math-field-proxy';
import MathFieldView from '#lmrview-helpers/math-field-view';

export type KeyboardMode = 'main' | 'qwerty' | 'capitalQwerty' | 'functions';
export type PillowKeypadEvent = 'render' | 'enter' | 'hide-keypad';

/** A field of the host's own, or the one in which the user of a calculator types. */
export type HostMathField = MathField | MathFieldProxy;

type Action =
  | KeypadAction
  | { type: 'set-active-math-field'; mathField: HostMathField | undefined }
  | { type: 'main' }
  | { type: 'ABC' }
  | { type: 'functions' }
  | { type: 'hide-keypad' };

export class PillowKeypadController extends ActionController<Action, PillowKeypadEvent> {
  /** Always English, whatever language the page speaks. */
  s = createDictionaryLookupFunction(() => 'en');

  private _keyboardMode: KeyboardMode = 'main';
  private _mathField: HostMathField | undefined;

  getKeyboardMode(): KeyboardMode {
    return this._keyboardMode;
  }

  updateKeyboardMode(mode: KeyboardMode) {
    this._keyboardMode = mode;
  }

  protected override _handle(action: Action) {
    this.enqueueEvent('render');
    switch (action.type) {
      case 'set-active-math-field':
        this._mathField = action.mathField;
        break;
      case 'main':
      case 'functions':
        this.updateKeyboardMode(action.type);
        break;
      case 'ABC':
        this.updateKeyboardMode('qwerty');
        break;
      case 'keypad/shift':
        this.updateKeyboardMode(
          this._keyboardMode === 'capitalQwerty' ? 'qwerty' : 'capitalQwerty',
        );
        break;
      case 'hide-keypad':
        this.enqueueEvent('hide-keypad');
        break;
      case 'keypad/press-key':
        if (action.key !== 'Enter') this._mathField?.keystroke(action.key);
        else if (this._mathField) this.enqueueEvent('enter');
        break;
      case 'keypad/type-text':
        this._type(action.text.replace(/[\r\n]/g, ''));
        break;
      case 'keypad/custom-command':
        if (this._mathField) execute(this._mathField, action.command);
    }
  }

  private _type(text: string) {
    if (!this._mathField) return;
    this._mathField.typedText(text);
    MathFieldView.simulateUserChangedLatex(this._mathField);
  }
}
