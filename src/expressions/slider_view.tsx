/**
 * The slider of an expression such as a=3. While the row or one of its limits has the focus, fields
 * for the limits stand in its place.
 */
import './slider_view.css';
import * as Expression from '#graphing-calc/models/expression';
import type { FocusLocation } from '#graphing-calc/models/focus';
import { IfElse } from '#lmrview';
import SliderWidget from '#lmrview-helpers/slider';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { manageFocusHelper } from '#main/manage-focus-helper';
import { ItemPartView } from './item-part-view';
import SliderLimitsView from './slider_limits_view';

/**
 * Shows either the bar or the fields for the limits. Which one depends on the model and on the
 * focus held by the controller, not on a flag here, so moving the focus is enough to switch.
 */
export default class SliderView extends ItemPartView<Expression.ExpressionModel> {
  template() {
    return (
      <span class="lmr-slider-container" tapboundary="true">
        {IfElse(() => this.shouldShowLimitInputs(), {
          true: () => <SliderLimitsView {...this.props} />,
          false: () => this._renderBar(),
        })}
      </span>
    );
  }

  /**
   * The widget reads its numbers through functions and reports back through callbacks, which turn
   * into actions. The value therefore moves when the model does, not when the pointer does.
   */
  private _renderBar() {
    const { controller, id, model } = this;
    // Without braille the name is put in quotes, as "a", and in a braille mode it stands bare.
    // With no assignment the name is empty.
    const variable = () => {
      const name = Expression.getAssignment(model) ?? '';
      return controller.getBrailleMode() === 'none' ? `"${name}"` : name;
    };
    // Ties the thumb to the focus of the controller in both directions: the location can call the
    // focus to the thumb, and focusing the thumb reports this location.
    const thumb: FocusLocation = { type: 'slider-thumb', id };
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
          onGrab={() => this.dispatchIsDraggingIfChanged(true)}
          onDrop={() => this.onDrop()}
          onDragUpdate={(target) =>
            controller.dispatch({ type: 'adjust-slider-by-dragging-thumb', id, target })
          }
          onKeyboardUpdate={(adjustment) =>
            controller.dispatch({ type: 'adjust-slider-by-keyboard', id, adjustment })
          }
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

  /**
   * Editing the list and limits that have to stay open, such as an invalid one, come before the
   * focus. Otherwise the focus must be in the math or a limit of this row. The thumb does not
   * count, so going on from the step to the thumb brings back the bar.
   */
  shouldShowLimitInputs(): boolean {
    const { controller, model, id } = this;
    if (controller.isInEditListMode() || Expression.hasOpenLimits(model)) return true;
    const focus = controller.getFocusLocation();
    // The brackets are needed because && binds more tightly than ||. Without them a focused limit
    // in another row would open the fields here as well.
    return (focus?.type === 'slider-limit' || focus?.type === 'expression') && focus.id === id;
  }

  /**
   * Does not open the fields itself. The new focus makes shouldShowLimitInputs true, and the field
   * with this location is the one to take the focus.
   */
  onEditLimit(location: 'min' | 'max') {
    const limit: FocusLocation = { type: 'slider-limit', id: this.id, location };
    this.controller.dispatch({ type: 'set-focus-location', location: limit });
  }

  /**
   * Ends a drag. Play is stopped as well, so the value stays where the thumb was dropped instead
   * of moving on. The end of the drag is dispatched last, when the selection and the play state
   * are already settled.
   */
  onDrop() {
    this.controller.dispatch({ type: 'set-none-selected' });
    if (this.model.slider.isPlaying) {
      this.controller.dispatch({ type: 'set-slider-isplaying', id: this.id, isPlaying: false });
    }
    this.dispatchIsDraggingIfChanged(false);
  }

  /**
   * Leaves out the action when the model already agrees, so a second grab or drop in a row changes
   * nothing.
   */
  dispatchIsDraggingIfChanged(dragging: boolean) {
    if (dragging === this.model.sliderDragging) return;
    this.controller.dispatch({ type: 'set-slider-dragging', id: this.id, dragging });
  }

  /**
   * The action names the key but no row, so what Up, Down or Enter does from the thumb is up to
   * the controller.
   */
  private _pressSpecialKey(key: string) {
    this.controller.dispatch({ type: 'on-special-key-pressed', key });
  }
}
