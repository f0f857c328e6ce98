/**
 * The slider of an expression such as a=3. While the row or one of its limits has the focus, fields
 * for the limits stand in its place.
 */
import './slider_view.css';
import * as Expression from '#graphing-calc/models/expression';
import type { FocusLocation } from '#graphing-calc/models/focus';
import { lookup } from '#keys';
import { IfElse } from '#lmrview';
import SliderWidget from '#lmrview-helpers/slider';
import StaticMathView from '#lmrview-helpers/static-math-view';
import type { SliderAdjustment } from '#main/controller/actions';
import { manageFocusHelper } from '#main/manage-focus-helper';
import { ItemPartView } from './item-part-view';
import SliderLimitsView from './slider_limits_view';

export default class SliderView extends ItemPartView<Expression.ExpressionModel> {
  template() {
    return (
      <span
        class="lmr-slider-container"
        tapboundary="true"
        onKeydown={(event) => this._onKeydown(event)}
      >
        {IfElse(() => this.shouldShowSlider(), {
          true: () => this._renderBar(),
          false: () => <SliderLimitsView {...this.props} />,
        })}
      </span>
    );
  }

  private _renderBar() {
    const { controller, model } = this;
    const variable = () => {
      const name = Expression.getAssignment(model) ?? '';
      return controller.getBrailleMode() === 'none' ? `"${name}"` : name;
    };
    const thumb: FocusLocation = { type: 'slider-thumb', id: this.id };
    const focus = manageFocusHelper({ controller, location: thumb });
    return (
      <div class="lmr-do-blur lmr-slider" handleevent="true">
        <div
          class="lmr-minLabel lmr-template-minlabelhtml"
          role="button"
          tabindex="0"
          aria-label={() =>
            controller.s('graphing-calculator-narration-edit-slider-variable-limits', {
              variable: variable(),
            })
          }
          onTap={() => this.onEditLimit('min')}
        >
          <StaticMathView config={{}} latex={() => Expression.getDisplaySliderMin(model)} />
        </div>
        <SliderWidget
          min={() => Expression.getSliderMin(model)}
          max={() => Expression.getSliderMax(model)}
          step={() => Expression.getSliderStep(model)}
          value={() => Expression.getSliderValue(model)}
          ariaLabel={variable}
          onGrab={() => this.onGrab()}
          onDrop={() => this.onDrop()}
          onDragUpdate={(value) => this.onDragUpdate(value)}
          onKeyboardUpdate={(adjustment) => this.onKeyboardUpdate(adjustment)}
          onUpPress={() => this._pressSpecialKey('Up')}
          onDownPress={() => this._pressSpecialKey('Down')}
          onEnterPress={() => this._pressSpecialKey('Enter')}
          isFocused={focus.shouldBeFocused}
          onFocusedChanged={focus.onFocusedChanged}
        />
        <div class="lmr-maxLabel lmr-template-maxlabelhtml" onTap={() => this.onEditLimit('max')}>
          <StaticMathView config={{}} latex={() => Expression.getDisplaySliderMax(model)} />
        </div>
      </div>
    );
  }

  // Which face shows

  shouldShowSlider(): boolean {
    return !this.shouldShowLimitInputs();
  }

  shouldShowLimitInputs(): boolean {
    const { controller, model, id } = this;
    const areLimitsValid =
      Expression.isSliderMinValid(model) &&
      Expression.isSliderMaxValid(model) &&
      Expression.isSliderStepValid(model);
    if (controller.isInEditListMode() || !areLimitsValid) return true;
    if (model.slider.loopMode === 'PLAY_INDEFINITELY') return true;
    const focus = controller.getFocusLocation();
    return (focus?.type === 'slider-limit' || focus?.type === 'expression') && focus.id === id;
  }

  isSliderThumbFocused(): boolean {
    return this._isFocused({ type: 'slider-thumb', id: this.id });
  }

  isSliderMinFocused(): boolean {
    return this._isFocused({ type: 'slider-limit', id: this.id, location: 'min' });
  }

  isSliderStepFocused(): boolean {
    return this._isFocused({ type: 'slider-limit', id: this.id, location: 'step' });
  }

  private _isFocused(location: FocusLocation): boolean {
    return this.controller.isFocusLocationFocused(location);
  }

  // Events

  onEditLimit(which: 'min' | 'max') {
    this._setFocus({ type: 'slider-limit', id: this.id, location: which });
  }

  onGrab() {
    this.dispatchIsDraggingIfChanged(true);
  }

  onDrop() {
    this.controller.dispatch({ type: 'set-none-selected' });
    this.dispatchIsPlayingIfChanged(false);
    this.dispatchIsDraggingIfChanged(false);
  }

  onDragUpdate(target: number) {
    this.controller.dispatch({ type: 'adjust-slider-by-dragging-thumb', id: this.id, target });
  }

  onKeyboardUpdate(adjustment: SliderAdjustment) {
    this.controller.dispatch({ type: 'adjust-slider-by-keyboard', id: this.id, adjustment });
  }

  dispatchIsPlayingIfChanged(isPlaying: boolean) {
    if (isPlaying === this.model.slider.isPlaying) return;
    this.controller.dispatch({ type: 'set-slider-isplaying', id: this.id, isPlaying });
  }

  dispatchIsDraggingIfChanged(dragging: boolean) {
    if (dragging === this.model.sliderDragging) return;
    this.controller.dispatch({ type: 'set-slider-dragging', id: this.id, dragging });
  }

  private _pressSpecialKey(key: string) {
    this.controller.dispatch({ type: 'on-special-key-pressed', key });
  }

  /** The Tab key walks in a ring: the limits stand before the thumb, although only one side shows. */
  private _onKeydown(event: KeyboardEvent) {
    if (lookup(event) !== 'Tab' || event.altKey || event.metaKey || event.ctrlKey) return;
    if (!this._moveByTab(event.shiftKey, event.currentTarget as Element)) return;
    event.preventDefault();
    event.stopPropagation();
  }

  private _moveByTab(isBackwards: boolean, container: Element): boolean {
    const { controller, id } = this;
    const isEditing = controller.isInEditListMode();
    if (isBackwards && isEditing && this.isSliderMinFocused()) {
      const stops = container
        .closest('.lmr-expressionitem')
        ?.querySelectorAll<HTMLElement>('[tabindex="0"]');
      [...(stops ?? [])].find((element) => element.getClientRects().length > 0)?.focus();
    } else if (isBackwards && this.isSliderThumbFocused()) {
      this._setFocus({ type: 'slider-limit', id, location: 'step' });
    } else if (!isBackwards && this.isSliderStepFocused()) {
      this._setFocus({ type: isEditing ? 'slider-icon' : 'slider-thumb', id });
    } else {
      return false;
    }
    return true;
  }

  private _setFocus(location: FocusLocation) {
    this.controller.dispatch({ type: 'set-focus-location', location });
  }
}
