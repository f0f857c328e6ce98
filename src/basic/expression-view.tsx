/**
 * One line: its math with the result at the other side. In a braille mode it is typed and read as
 * braille, and the typeset math only shows what the braille says.
 */
import './expression-view.css';
import BrailleInput from '#expressions/braille-input';
import { BACKSPACE, DOWN, ENTER, lookup, UP } from '#keys';
import { unpack } from '#lib/i18n';
import type { Cursor } from '#lib/math-field';
import { Tooltip } from '#lib/tooltip';
import type { BrailleMode } from '#lib/vesko-helpers';
import { brailleToLatex, toTypedBraille } from '#lib/vesko-helpers';
import { If, IfElse, Input, Switch, Textarea } from '#lmrview';
import { findCursor, placeCursor } from '#lmrview-helpers/math-field-braille-wrapper/caret';
import MathFieldView from '#lmrview-helpers/math-field-view';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { getAutoCommands } from '#main/math-field-operators';
import type { TapEvent } from '#touchtracking';
import { UnicodeBraille } from '#vesko';
import {
  getAnswerLabel,
  getEvaluationLatex,
  getEvaluationWords,
  isFractionOffered,
  isShownAsFraction,
} from './evaluation-text';
import { LMRViewBasic } from './lmrview-basic';

/**
 * Shows one line of the model in one of two forms: an editable math field, or a braille input and
 * braille result beside read-only math. Both read the same line through functions that are asked
 * again on updates, and user input goes back as dispatched actions, so the view does not write to
 * the model itself. `willUpdate` and `didUpdate` frame each update to carry the cursor from one
 * form to the other. The places of "ans" inside the math are filled by direct changes to the DOM,
 * which is why they need care of their own after updates and reflows.
 */
export class BasicExpressionView extends LMRViewBasic<{ id: () => string }> {
  private _id!: string;
  /**
   * Set only while the braille input is mounted; undefined in the mode "none".
   */
  private _brailleInput: HTMLInputElement | undefined;
  /**
   * The mode of the previous update, kept so that `willUpdate` can notice a change.
   */
  private _brailleMode!: BrailleMode;
  /** Where the cursor stood before the mode changed. */
  private _lastCursor: Cursor | undefined;
  /** What the places of "ans" show; absent when they have to be filled anew. */
  private _renderedAnsData: { value: number | string | undefined; asFraction: boolean } | undefined;

  override init() {
    super.init();
    // Read once, so a view stays with the line it was made for.
    this._id = this.props.id();
    this._brailleMode = this.controller.getBrailleMode();
  }

  template() {
    const { controller } = this;
    return (
      <div
        class={() => ({
          'lmr-basic-expression': true,
          'lmr-focused': this._isFocused(),
          'lmr-braille-io': controller.renderAsBraille(),
        })}
        onTap={(event) => this._tapRoot(event)}
      >
        <If predicate={() => controller.renderAsBraille()}>{() => this._renderBrailleInput()}</If>
        <If predicate={() => controller.renderAsBraille()}>{() => this._renderBrailleResult()}</If>
        {IfElse(() => controller.renderAsBraille(), {
          true: () => this._renderReadOnlyMath(),
          false: () => this._renderMath(),
        })}
        {this._renderOutput()}
      </div>
    );
  }

  /**
   * Runs while the old field is still in place, the last moment to ask where its cursor is.
   * `findCursor` gets the old mode, because the field's text is still in that code. Lines without
   * the focus are skipped, so at most the focused one restores a cursor.
   */
  override willUpdate() {
    const mode = this.controller.getBrailleMode();
    if (mode !== this._brailleMode && this._isFocused()) {
      this._lastCursor = findCursor(this._brailleInput, this._brailleMode);
    }
    // After the comparison, which needs the old value, and before `didUpdate`, which needs the new
    // one.
    this._brailleMode = mode;
  }

  override didUpdate() {
    this._fillAnswers();
    // By now the new field exists and `_brailleMode` is the new mode. The cursor is forgotten
    // right after, or each later update would move the caret back to it.
    if (this._lastCursor) placeCursor(this._lastCursor, this._brailleInput, this._brailleMode);
    this._lastCursor = undefined;
  }

  // Math

  private _renderMath() {
    const { controller, model, dispatch, s, _id: id } = this;
    return (
      <div class="lmr-basic-math">
        {/* A field reads its configuration only when it is made. */}
        <Switch key={() => JSON.stringify(this.getMathFieldConfig())}>
          {() => (
            <MathFieldView
              latex={() => model.getExpressionLatex(id)}
              isFocused={() => this._isFocused()}
              capExpressionSize={() => controller.getCapExpressionSize()}
              config={() => this.getMathFieldConfig()}
              getAriaLabel={() =>
                s('shared-calculator-narration-expression-index', { index: `${this._getNumber()}` })
              }
              getAriaPostLabel={() => this._getPostLabel()}
              hasError={false}
              onUserPressedKey={(key, evt) => {
                // Closed before the key is passed on, since `_isFocused` is false for as long as
                // the menu is open.
                this._closeSettingsMenu();
                dispatch({ type: 'keypad/press-key', key, evt });
              }}
              onUserTypedText={(text) =>
                dispatch({ type: 'keypad/type-text', text: this.readTimes(text) })
              }
              onUserChangedLatex={(latex) => dispatch({ type: 'update-latex', id, latex })}
              onFocusedChanged={(focused) => {
                // The field of braille that takes its place has the focus before this one is gone.
                if (!controller.renderAsBraille()) this._reportFocus(focused);
              }}
              onReflow={() => this._refillAnswers()}
              disableSpace={() => controller.getRestrictedEditing()}
            >
              <div class="lmr-basic-math-field" />
            </MathFieldView>
          )}
        </Switch>
      </div>
    );
  }

  /**
   * The result also serves, as JSON, as the key that decides when the field is made anew.
   * `JSON.stringify` leaves functions out, so `isDefined` has no part in that; it therefore reads
   * the model at each call. A change to one of the other values, such as restricted editing,
   * replaces the field.
   */
  getMathFieldConfig() {
    const { controller } = this;
    // A name is defined if another line starts with it and an equals sign: "a=5" defines "a",
    // while "ab=5" does not. The line itself is left out, or typing "a=5" would make "a" look
    // taken by its own definition.
    const isDefined = (name: string) =>
      this.model
        .getPersistedState()
        .expressions.list.some(({ id, latex }) => id !== this._id && latex.startsWith(`${name}=`));
    // Fractions are withheld only from a four-function calculator whose additional functions do
    // not include them.
    return {
      isDefined,
      typingAsteriskWritesTimesSymbol: controller.getTypingAsteriskWritesTimesSymbol(),
      typingSlashWritesDivisionSymbol: controller.getTypingSlashWritesDivisionSymbol(),
      disableCopyPaste: controller.getRestrictedEditing(),
      autoCommands: getAutoCommands({
        disallowFrac:
          controller.isFourFunctionCalc() &&
          !controller.getAdditionalFunctions().includes('fraction'),
      }),
    };
  }

  /**
   * This math cannot be edited, so a tap reports the line as focused, and the braille input then
   * takes the focus through `shouldFocus`.
   */
  private _renderReadOnlyMath() {
    return (
      <div class="lmr-basic-math" onTap={() => this._makeFocused()}>
        <StaticMathView
          config={{}}
          latex={() => this.model.getExpressionLatex(this._id)}
          onReflow={() => this._refillAnswers()}
        />
      </div>
    );
  }

  // Result

  private _renderOutput() {
    // In a braille mode the error icon is left to the braille result, which draws its own; the
    // typeset result stays in both forms.
    const { controller, _id: id } = this;
    return (
      <div class="lmr-exp-output-container">
        <If predicate={() => !controller.renderAsBraille() && this._getErrorText() !== ''}>
          {() => (
            <Tooltip tooltip={() => this._getErrorText()} gravity="w" targetClickBehavior="stick">
              {renderErrorIcon()}
            </Tooltip>
          )}
        </If>
        <If predicate={() => this._hasResult()}>
          {() => (
            <div
              class={() => ({
                'lmr-basic-expression-value': true,
                'lmr-basic-evaluation-gray': Array.isArray(this.model.getExpressionValue(id)),
              })}
            >
              <StaticMathView config={{}} latex={() => getEvaluationLatex(controller, id)} />
              <If predicate={() => isFractionOffered(controller, id)}>
                {() => this._renderFractionToggle()}
              </If>
            </div>
          )}
        </If>
      </div>
    );
  }

  private _renderFractionToggle() {
    const { controller, model, dispatch, s, _id: id } = this;
    // Names the form a tap leads to, not the one shown: "decimal" while the fraction is visible.
    const other = () => (isShownAsFraction(controller, id) ? 'decimal' : 'fraction');
    return (
      <Tooltip
        tooltip={() => s(`basic-calculator-label-convert-to-${other()}`)}
        gravity="sw"
        offset={{ left: -5 }}
      >
        <div
          role="button"
          tabindex="0"
          class={() => ({
            'lmr-basic-fraction-toggle': true,
            'lmr-do-not-blur': true,
            'lmr-selected': model.getExpressionById(id).displayAsFraction,
          })}
          aria-label={() => s(`basic-calculator-narration-convert-to-${other()}`)}
          onTap={() => dispatch({ type: 'toggle-fraction-evaluation', id })}
        >
          <i class="lmr-icon-fraction" />
        </div>
      </Tooltip>
    );
  }

  private _hasResult(): boolean {
    return this.model.shouldShowEvaluationForExpression(this._id);
  }

  /**
   * Callers take an empty string for "no error". An empty line has none, whatever the model says
   * of it.
   */
  private _getErrorText(): string {
    const { controller, model, _id: id } = this;
    if (model.getExpressionLatex(id) === '') return '';
    return unpack(model.getExpressionError(id), controller.getLanguage());
  }

  /**
   * An error goes before the result. With neither, the empty error text is returned, so nothing is
   * read out.
   */
  private _getPostLabel(): string {
    const error = this._getErrorText();
    if (error !== '' || !this._hasResult()) return error;
    return getEvaluationWords(this.controller, this._id);
  }

  // The answer of the line above, where the math uses it

  private _refillAnswers() {
    // A reflow may have replaced the elements that were filled. Without forgetting the last data,
    // `_fillAnswers` would find the value unchanged and leave the new places empty.
    this._renderedAnsData = undefined;
    this._fillAnswers();
  }

  private _fillAnswers() {
    const { controller, model, _id: id } = this;
    // A line that was removed may still be told of its math.
    if (!model.hasExpression(id)) return;
    const value = model.getExpressionAns(id);
    const source = model.getExpressionAnsId(id);
    // The fraction setting is that of the line the answer comes from, so the answer looks the same
    // in both lines. Without a source, or once it is removed, the decimal form is used.
    const asFraction =
      source !== undefined &&
      model.hasExpression(source) &&
      model.getExpressionById(source).displayAsFraction;
    const last = this._renderedAnsData;
    // `Object.is` treats NaN as equal to itself. With `===`, an answer of NaN would be written
    // into the DOM again on every update.
    if (last && Object.is(last.value, value) && last.asFraction === asFraction) return;
    this._renderedAnsData = { value, asFraction };
    // An undefined answer becomes an error icon and marks its place as invalid. The mark is
    // toggled, so it goes away when a value returns.
    for (const place of this.findRootNode().querySelectorAll('.lmr-math-ans')) {
      place.classList.toggle('lmr-invalid', value === undefined);
      place.innerHTML =
        value === undefined
          ? '<i class="lmr-icon-error"></i>'
          : getAnswerLabel(controller, value, asFraction);
    }
  }

  // Braille

  private _renderBrailleInput() {
    const { controller } = this;
    return (
      <div class="lmr-braille-input">
        <BrailleInput
          value={() => this._getBraille()}
          ariaLabel={() => this._toBraille(`eq_{${this._getNumber()}}`)}
          sixKeyInput={() => controller.getSixKeyInput()}
          shouldFocus={() => this._isFocused()}
          isStatic={false}
          hasError={() => this._getErrorText() !== ''}
          postLabel={() => this._getPostLabel()}
          onFocusedChanged={(focused) => this._reportFocus(focused)}
          onKeydown={(event) => this._pressKeyInBraille(event)}
          onInput={(text) => this._takeBraille(text)}
          didMount={(element) => {
            this._brailleInput = element;
          }}
          didUnmount={() => {
            // A stale element must not stay behind: `_hasBrailleFocus` and the cursor functions
            // rely on this being the current input.
            this._brailleInput = undefined;
          }}
        />
      </div>
    );
  }

  private _renderBrailleResult() {
    const getResult = () => this._toBraille(getEvaluationLatex(this.controller, this._id));
    // Result and error are read-only but can take the focus. Sharing the key handler lets the
    // arrows and Enter work from there as they do in the input.
    const common = {
      readonly: true,
      onFocus: (event: FocusEvent) => moveCaretToStart(event.target as HTMLInputElement),
      onKeydown: (event: KeyboardEvent) => this._pressKeyInBraille(event),
      onInput: () => {},
    } as const;
    return (
      <div class="lmr-braille-evaluation-container">
        <If predicate={() => this._hasResult()}>
          {() => (
            <div class="lmr-braille-evaluation">
              <Input
                class="lmr-braille-evaluation-inner"
                aria-label="result"
                style={() => ({ '--lmr-cells': `${getResult().length}` })}
                value={getResult}
                {...common}
              />
            </div>
          )}
        </If>
        <If predicate={() => this._getErrorText() !== ''}>
          {() => (
            <div class="lmr-braille-error">
              {renderErrorIcon()}
              <Textarea
                class="lmr-braille-error-inner"
                aria-label="error"
                value={() => this._getErrorText()}
                {...common}
              />
            </div>
          )}
        </If>
      </div>
    );
  }

  /** What the user typed, as long as it is known; else made from the math. */
  private _getBraille(): string {
    const { braille, latex } = this.model.getExpressionById(this._id);
    // An empty string also falls through to the math. This is how a line gets its braille in the
    // new code after a change of mode.
    return braille || this._toBraille(latex);
  }

  private _toBraille(latex: string): string {
    return toTypedBraille(latex, this.controller.getBrailleMode());
  }

  /**
   * The text is brought to six-dot cells, then read for times signs, then translated. If the
   * translation fails, say halfway through typing, the line's LaTeX becomes empty, but the raw
   * text is sent along, so the field keeps what the user typed.
   */
  private _takeBraille(text: string) {
    this._closeSettingsMenu();
    const mode = this.controller.getBrailleMode();
    const cells = this.readTimes(UnicodeBraille.coerceToSixDotCells(text), mode);
    const result = brailleToLatex(cells, mode);
    const latex = result.isError ? '' : result.value;
    this.dispatch({ type: 'update-latex-from-braille', id: this._id, latex, braille: text });
  }

  private _pressKeyInBraille(event: KeyboardEvent) {
    // Combinations with a modifier are left to the browser and other listeners, Shift included.
    if (event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;
    const { dispatch } = this;
    switch (lookup(event)) {
      case UP:
        // The key may come from the result or the error, so this line is reported as focused
        // first; the move then starts from here.
        this._makeFocused();
        dispatch({ type: 'focus-prev-expression' });
        break;
      case DOWN:
        this._makeFocused();
        dispatch({ type: 'focus-next-expression' });
        break;
      case ENTER:
        this._makeFocused();
        dispatch({ type: 'insert-blank-expression' });
        break;
      case BACKSPACE:
        // Acts only in an empty braille input that has the focus itself. Otherwise the early
        // return skips `preventDefault`, and the browser deletes a cell as usual.
        if (this._getBraille() !== '' || !this._hasBrailleFocus()) return;
        dispatch({ type: 'backspace-from-braille' });
        break;
      default:
        return;
    }
    // Reached only by keys that were acted on.
    event.preventDefault();
  }

  private _hasBrailleFocus(): boolean {
    return this._brailleInput !== undefined && document.activeElement === this._brailleInput;
  }

  // Focus

  private _isFocused(): boolean {
    // The model may still remember a focused line while the settings menu is open; for the view it
    // does not count until the menu closes.
    return !this.controller.isSettingsMenuOpen() && this.model.isExpressionFocused(this._id);
  }

  /** From 1. */
  private _getNumber(): number {
    return this.model.getExpressionIndex(this._id) + 1;
  }

  private _tapRoot(event: TapEvent) {
    // Taps on the children bubble up to here but are not meant for the bare root. A line with a
    // result or an error ignores taps on its root as well.
    if (event.target !== this.findRootNode()) return;
    if (!this._hasResult() && this._getErrorText() === '') this._makeFocused();
  }

  private _makeFocused() {
    // The input has reported its focus already if it holds it; this avoids a second `focusin`.
    if (!this._hasBrailleFocus()) this._reportFocus(true);
  }

  private _reportFocus(focused: boolean) {
    // A field can still lose the focus while its line is being removed, and the model no longer
    // knows the id then.
    if (!this.model.hasExpression(this._id)) return;
    this.dispatch({ type: focused ? 'focusin' : 'focusout', id: this._id });
  }

  private _closeSettingsMenu() {
    if (this.controller.isSettingsMenuOpen()) this.dispatch({ type: 'close-settings-menu' });
  }
}

function renderErrorIcon() {
  return (
    <div class="lmr-basic-expression-error">
      <i class="lmr-icon-error" />
    </div>
  );
}

/** Browsers place the caret after the focus event. */
function moveCaretToStart(field: HTMLInputElement) {
  setTimeout(() => field.setSelectionRange(0, 0));
}
