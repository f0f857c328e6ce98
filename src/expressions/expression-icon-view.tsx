/**
 * What an expression shows in its tab: an error, the play button of a slider, or the colour and
 * style of its graph. A tap hides the graph or, for a number, changes how the number is written.
 */
import './expression-icon-view.css';
import { getMaybeGradientDisplayColor } from '#graphing-calc/models/abstract-item';
import * as Expression from '#graphing-calc/models/expression';
import { Class, SwitchUnion } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { CircularIconView } from './circular-icon-view';
import { getIconType } from './expression-icon-view/icon-type';
import { PlayPauseIconView } from './play-pause-icon-view';

interface ExpressionIconProps {
  controller: () => GraphingController;
  model: () => Expression.ExpressionModel;
}

export class ExpressionIconView extends Class<ExpressionIconProps> {
  controller!: GraphingController;
  model!: Expression.ExpressionModel;
  id!: string;

  override init() {
    this.controller = this.props.controller();
    this.model = this.props.model();
    this.id = this.model.id;
  }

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

  private _renderStyleIcon() {
    const { controller, id, model } = this;
    return (
      <div
        class="lmr-circular-icon-container"
        role="button"
        tabindex="0"
        model-id={id}
        aria-label={() => this._getAriaLabel()}
        onTap={(event) => this._onTap(event)}
        onLongHold={(event) => this._onLongHold(event)}
        manageFocus={this.const(
          manageFocusHelper({ controller, location: { type: 'expression-icon', id } }),
        )}
      >
        <CircularIconView
          iconType={() => this._getIconType()}
          backgroundColor={() => this._getFill()}
          foregroundColor={() => this._getGlyphColor()}
          whiteIcon={() => this._isOnSelectionColor()}
          iconModifier={() =>
            Expression.isBoxPlot(model) && model.vizProps.alignedAxis === 'y' ? 'rotated' : 'none'
          }
        />
      </div>
    );
  }

  getIconMode(): 'error' | 'none' | 'icon' | 'slider' {
    const { controller, model } = this;
    // Blind users find other errors in a line of their own.
    const isErrorShown = controller.getBrailleMode() === 'none' && !Expression.isEmpty(model);
    if (this._isUnassignedColor() || (model.error && isErrorShown)) return 'error';
    if (!controller.isGrapherEnabled()) return 'none';
    if (Expression.isGraphable(model)) return 'icon';
    if (model.sliderExists) return 'slider';
    return this._isFractionToggle() ? 'icon' : 'none';
  }

  private _isUnassignedColor(): boolean {
    const { rgb_value, assignment } = this.model.formula;
    return rgb_value !== undefined && assignment === undefined;
  }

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
    return this.controller.isItemSelected(this.id) || this.controller.isItemBeingDragged(this.id);
  }

  private _getIconType(): string {
    if (this._isFractionToggle()) return 'fraction';
    if (!this.model.shouldGraph) return 'hidden';
    return this.controller.isInEditListMode() ? 'none' : getIconType(this.model);
  }

  private _getFill(): string | readonly string[] | undefined {
    if (!this._isFractionToggle()) return getMaybeGradientDisplayColor(this.model);
    if (!this._isShownAsFraction()) return undefined;
    return this._isOnSelectionColor() ? '#fff' : '#000';
  }

  private _getGlyphColor(): string | undefined {
    if (!this._isFractionToggle()) return undefined;
    const isFilled = this._isShownAsFraction();
    if (this._isOnSelectionColor() !== isFilled) return '#fff';
    return isFilled ? '#6399cb' : undefined;
  }

  private _getAriaLabel(): string {
    const { s } = this.controller;
    if (this._isFractionToggle()) {
      return this._isShownAsFraction()
        ? s('shared-calculator-narration-display-as-decimal')
        : s('shared-calculator-narration-display-as-fraction');
    }
    if (this._isMenuOpen()) return s('graphing-calculator-narration-hide-options');
    if (this.controller.isInEditListMode()) return s('graphing-calculator-narration-show-options');
    return this.model.hidden
      ? s('graphing-calculator-narration-show-expression')
      : s('graphing-calculator-narration-hide-expression');
  }

  private _isMenuOpen(): boolean {
    return this.controller.getOpenItemMenu()?.model === this.model;
  }

  private _onTap(event: TapEvent) {
    const { controller, id } = this;
    if (event.wasHandled('dragdrop') || event.wasLongheld()) return;
    const isToggle = this._isFractionToggle();
    if (this._isMenuOpen() || (controller.isInEditListMode() && !isToggle)) this._toggleMenu(event);
    else if (isToggle) controller.dispatch({ type: 'toggle-fraction-evaluation', id });
    else controller.dispatch({ type: 'toggle-item-hidden', id });
  }

  /** The mark keeps the list from taking the hold for the start of a drag. */
  private _onLongHold(event: TapEvent) {
    event.handle('lmr-longhold');
    if (!this._isFractionToggle()) this._toggleMenu(event);
  }

  private _toggleMenu({ device }: TapEvent) {
    const focusFirstOption = device === 'keyboard';
    this.controller.dispatch({
      type: 'toggle-item-settings-menu',
      menu: { type: 'expression', model: this.model, focusFirstOption },
    });
  }
}
