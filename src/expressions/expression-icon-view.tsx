/**
 * What an expression shows in its tab: an error, the play button of a slider, or the colour and
 * style of its graph. A tap hides the graph or, for a number, changes how the number is written.
 */
import './expression-icon-view.css';
import { getMaybeGradientDisplayColor } from '#graphing-calc/models/abstract-item';
import * as Expression from '#graphing-calc/models/expression';
import { SwitchUnion } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import { isOnSelectionColor } from './abstract-item-view';
import { CircularIconView } from './circular-icon-view';
import { getIconType } from './expression-icon-view/icon-type';
import { MenuIconView } from './menu-icon-view';
import { PlayPauseIconView } from './play-pause-icon-view';

/**
 * `getIconMode` decides what the tab shows. Within the icon, `_isFractionToggle` is asked by the
 * type, the colours, the label, the tap and the menu alike. They must agree, or a tap would do
 * something other than what the icon promises.
 */
export class ExpressionIconView extends MenuIconView<Expression.ExpressionModel> {
  template() {
    return (
      <div class="lmr-expression-icon-container">
        {SwitchUnion(() => this.getIconMode(), {
          error: () => (
            <TooltippedError
              error={() => this._getError()}
              gravity="se"
              isWhite={() => this._isOnSelectionColor()}
            />
          ),
          slider: () => <PlayPauseIconView {...this.props} />,
          icon: () => this._renderStyleIcon(),
          none: () => <span />,
        })}
      </div>
    );
  }

  /**
   * Type, colours and modifier are passed as functions, so they are worked out when the icon asks
   * for them and not fixed while the template is built.
   */
  private _renderStyleIcon() {
    const { id, model } = this;
    return this.renderButton(
      { type: 'expression-icon', id },
      <CircularIconView
        iconType={() => this._getIconType()}
        backgroundColor={() => this._getFill()}
        foregroundColor={() => this._getGlyphColor()}
        whiteIcon={() => this._isOnSelectionColor()}
        iconModifier={() =>
          Expression.isBoxPlot(model) && model.vizProps.alignedAxis === 'y' ? 'rotated' : 'none'
        }
      />,
    );
  }

  /**
   * The order of the checks decides. Errors come before the test for the grapher, so they show
   * even where nothing is drawn, and a graphable item gets its style icon even if it also has a
   * slider.
   */
  getIconMode(): 'error' | 'none' | 'icon' | 'slider' {
    const { controller, model } = this;
    // Blind users find other errors in a line of their own.
    const isErrorShown = controller.getBrailleMode() === 'none' && !Expression.isEmpty(model);
    // An unassigned colour counts as an error in each case, whereas `model.error` is held back in
    // braille mode and while the expression is empty.
    if (this._isUnassignedColor() || (model.error && isErrorShown)) return 'error';
    if (!controller.isGrapherEnabled()) return 'none';
    if (Expression.isGraphable(model)) return 'icon';
    if (model.sliderExists) return 'slider';
    // A number that is neither drawn nor a slider gets an icon just for switching between fraction
    // and decimal.
    return this._isFractionToggle() ? 'icon' : 'none';
  }

  /**
   * True when the evaluation gave a colour but the formula assigns it to no variable, as when a
   * colour function stands alone in the line.
   */
  private _isUnassignedColor(): boolean {
    const { rgb_value, assignment } = this.model.formula;
    return rgb_value !== undefined && assignment === undefined;
  }

  /**
   * Asks about the unassigned colour first, so that its message wins if `model.error` is set as
   * well. With neither the text is empty.
   */
  private _getError(): string {
    const { controller, model } = this;
    if (this._isUnassignedColor()) {
      return controller.s('shared-calculator-error-color-not-assigned');
    }
    return model.error ? controller.unpack(model.error) : '';
  }

  private _isFractionToggle(): boolean {
    return this.controller.canDisplayEvaluationForItemAsFraction(this.id);
  }

  private _isShownAsFraction(): boolean {
    return this.controller.shouldEvaluationForItemDisplayAsFraction(this.id);
  }

  private _isOnSelectionColor(): boolean {
    return isOnSelectionColor(this.controller, this.model);
  }

  /**
   * The fraction icon comes first, so `shouldGraph` is not looked at for such a number. A hidden
   * graph keeps its 'hidden' icon while the list is edited; the others lose their glyph there.
   */
  private _getIconType(): string {
    if (this._isFractionToggle()) return 'fraction';
    if (!this.model.shouldGraph) return 'hidden';
    return this.controller.isInEditListMode() ? 'none' : getIconType(this.model);
  }

  /**
   * A fraction toggle is filled only while the fraction is shown: white on the selection colour,
   * black elsewhere. Undefined leaves the circle without a fill of its own.
   */
  private _getFill(): string | readonly string[] | undefined {
    if (!this._isFractionToggle()) return getMaybeGradientDisplayColor(this.model);
    if (!this._isShownAsFraction()) return undefined;
    return this._isOnSelectionColor() ? '#fff' : '#000';
  }

  private _getGlyphColor(): string | undefined {
    if (!this._isFractionToggle()) return undefined;
    const isFilled = this._isShownAsFraction();
    // The glyph is white either on the black fill of an unselected item or, without fill, directly
    // on the selection colour. When both hold, the fill is white and the glyph needs the blue;
    // when neither holds, no colour is given.
    if (this._isOnSelectionColor() !== isFilled) return '#fff';
    return isFilled ? '#6399cb' : undefined;
  }

  override getIconAriaLabel(): string {
    if (!this._isFractionToggle()) return super.getIconAriaLabel();
    // Names the form that a tap leads to, not the present one: while the fraction is shown the
    // label offers the decimal.
    const form = this._isShownAsFraction() ? 'decimal' : 'fraction';
    return this.controller.s(`shared-calculator-narration-display-as-${form}`);
  }

  /**
   * Like the label for fractions, it tells what the tap will do, so a hidden expression gets the
   * 'show' message.
   */
  protected getTapMessage(): string {
    return `graphing-calculator-narration-${this.model.hidden ? 'show' : 'hide'}-expression`;
  }

  protected onPlainTap() {
    const type = this._isFractionToggle() ? 'toggle-fraction-evaluation' : 'toggle-item-hidden';
    this.controller.dispatch({ type, id: this.id });
  }

  /**
   * Rests on the same test as `onPlainTap`: where a tap switches the fraction there is no style
   * menu.
   */
  protected override hasMenu(): boolean {
    return !this._isFractionToggle();
  }

  protected getMenu(focusFirstOption: boolean) {
    return { type: 'expression', model: this.model, focusFirstOption } as const;
  }
}
