/** The lines, which grow upwards from the keypad. */
import './basic-list-view.css';
import conditionalBlur from '#lib/conditional_blur';
import { getClipboardData } from '#lib/get-clipboard-data';
import { holdsLatex, MathFieldInterface } from '#lib/math-field';
import { getNumberSigns } from '#lib/number-signs';
import { For, If } from '#lmrview';
import MathFieldView from '#lmrview-helpers/math-field-view';
import { getNumber } from '#main/data_helpers';
import { scrollVisible } from '#scroll_helpers';
import { BasicExpressionView } from './expression-view';
import { LMRViewBasic } from './lmrview-basic';

/** The room left above and below the focused line, in pixels. */
const SCROLL_MARGIN = 50;

export class BasicListView extends LMRViewBasic {
  /**
   * Set when the container is mounted; `didUpdate` relies on it.
   */
  private _container!: HTMLElement;
  /**
   * This flag and the next one only ever turn from false to true after `init`, so a hint that has
   * gone does not return when the lines change back.
   */
  private _didShowAnswerHint!: boolean;
  private _didHideAnswerHint!: boolean;

  override init() {
    super.init();
    this._didShowAnswerHint = false;
    this._didHideAnswerHint = false;
  }

  template() {
    const { controller, model, s } = this;
    return (
      <div
        class="lmr-basic-list-container"
        role="complementary"
        aria-label={() => s('basic-calculator-narration-expression-list')}
        onPaste={(event) => this._paste(event)}
        didMount={(element) => {
          this._container = element;
        }}
      >
        <div class="lmr-basic-list-placeholder" onTap={() => conditionalBlur()}>
          <If predicate={() => this._shouldShowAnswerHint()}>
            {() => (
              <div class="lmr-answer-hint">{() => s('basic-calculator-label-answer-hint')}</div>
            )}
          </If>
        </div>
        <For each={() => model.getExpressionOrder()}>
          <div
            class={() => ({
              'lmr-basic-list': true,
              'lmr-projector-mode': controller.isProjectorMode(),
            })}
          >
            {(id: string) => <BasicExpressionView controller={this.props.controller} id={id} />}
          </div>
        </For>
      </div>
    );
  }

  override didUpdate() {
    // Without a focused line the scroll position is left as it is.
    const focused = this._container.querySelector('.lmr-focused');
    if (focused) scrollVisible(focused, this._container, SCROLL_MARGIN);
  }

  /** The field in which the user pastes takes a single line, unless a number or a sign is written otherwise. */
  private _paste(event: ClipboardEvent) {
    const { controller, model, dispatch } = this;
    // Returning without `preventDefault` leaves the event to its usual handling.
    if (controller.getRestrictedEditing() || controller.renderAsBraille()) return;
    const pasted = getClipboardData(event) ?? '';
    const text = this.readTimes(pasted);
    // Without signs `readNumber` gives undefined for any text, so clipboard content that is LaTeX
    // already is not read as a number in the notation of the user's language.
    const signs = holdsLatex(event) ? undefined : getNumberSigns(controller.getLanguage());
    const readNumber = (line: string) => signs && getNumber(line, { signs });
    // Word processors have line ends of their own.
    const latexes = MathFieldInterface.formulaLines(text)
      .split(/[\n\r\v\f\u2028\u2029]/)
      .map((line) => readNumber(line) ?? MathFieldInterface.readPasted(line))
      .filter((latex) => latex !== '');
    // A number pasted into an empty line goes through `insert-lines` even when it stands alone, so
    // that its converted form is used.
    const isNumber = model.getFocusedExpression()?.latex === '' && readNumber(text) !== undefined;
    const field = controller.getFocusedMathField();
    // Blank lines were filtered out before this count: "1", a blank line and "2" make two lines,
    // but "5" with a trailing line end makes one.
    if (!model.isSingleExpression() && (latexes.length > 1 || isNumber)) {
      dispatch({ type: 'insert-lines', latexes });
    } else if (field && text !== pasted) {
      // `readTimes` has altered the text, so the field must get that version instead of the
      // clipboard's. Writing by code is not typing, hence the simulated change after it.
      field.write(MathFieldInterface.readPasted(text));
      MathFieldView.simulateUserChangedLatex(field);
    } else {
      return;
    }
    // Reached only when the paste was handled above; otherwise the same content could be inserted
    // a second time.
    event.preventDefault();
  }

  /** It explains the first result, once, until the user goes on. */
  private _shouldShowAnswerHint(): boolean {
    const { model } = this;
    const [first] = model.getExpressionOrder();
    // This predicate keeps state: once the first line has shown a result, the flag stays set, even
    // if that line is edited later.
    this._didShowAnswerHint ||= model.shouldShowEvaluationForExpression(first);
    if (!this._didShowAnswerHint || this._didHideAnswerHint) return false;
    // With "2+3=" alone the hint is shown; a second line, or emptying the first, hides it for
    // good.
    this._didHideAnswerHint =
      model.getNumberOfExpressions() > 1 || model.getExpressionLatex(first) === '';
    return !this._didHideAnswerHint;
  }
}
