/** The menu for how a slider plays. */
import './slider-options-view.css';
import { getSliderIcon, SliderLoopMode } from '#core/types/slider-loop-modes';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { Tooltip } from '#lib/tooltip';
import { ItemPartView } from './item-part-view';
import { SliderSpeedView } from './slider_speed_view';
import { renderToggleOption } from './toggle-option';

/** With the ends of the message ids of their names. */
const modes = [
  [SliderLoopMode.LOOP_FORWARD_REVERSE, 'loop-forwards-and-backwards'],
  [SliderLoopMode.LOOP_FORWARD, 'repeat-one-direction'],
  [SliderLoopMode.PLAY_ONCE, 'play-once'],
  [SliderLoopMode.PLAY_INDEFINITELY, 'play-indefinitely'],
] as const;

/**
 * The modes come from the list above, in its order. A choice is not kept here: it goes to the
 * model through an action, and the marked option is read back from there.
 */
export class SliderOptionsView extends ItemPartView<ExpressionModel> {
  template() {
    // This text and the next each serve twice, as the visible heading and as the label of the
    // group, so a screen reader names a group just as it is titled on screen.
    const mode = this.say('graphing-calculator-heading-slider-animation-mode');
    const speed = this.say('graphing-calculator-heading-slider-speed');
    return (
      <div class="lmr-slider-options-view lmr-options-menu">
        <div class="lmr-triangle" />
        <div class="lmr-slider-menu lmr-menu-section" role="group" aria-label={mode}>
          <div class="lmr-title" role="heading" aria-level="2">
            {mode}
          </div>
          <div class="lmr-toggle">{modes.map(([mode, name]) => this._renderMode(mode, name))}</div>
        </div>
        <div
          class="lmr-slider-menu lmr-slider-speed-menu lmr-menu-section"
          role="group"
          aria-label={speed}
        >
          <div class="lmr-title" role="heading" aria-level="2">
            {speed}
          </div>
          <div class="lmr-slider-speed-container">
            <SliderSpeedView {...this.props} />
          </div>
        </div>
      </div>
    );
  }

  /**
   * Builds the option for one mode. The name must be the end of an existing message id, since the
   * label is looked up by it: 'play-once' gives graphing-calculator-narration-slider-play-once.
   */
  private _renderMode(loopMode: SliderLoopMode, name: string) {
    const { controller, id, model } = this;
    const label = this.say(`graphing-calculator-narration-slider-${name}`);
    // The first stands at the edge of the window.
    const gravity = loopMode === SliderLoopMode.LOOP_FORWARD_REVERSE ? 'se' : 's';
    // The label goes to the tooltip and to the option itself, because the icon is hidden from
    // screen readers and says nothing to them.
    return renderToggleOption({
      content: (
        <Tooltip tooltip={label} gravity={gravity} offset={{ top: 5 }}>
          <i class={getSliderIcon(loopMode)} aria-hidden="true" />
        </Tooltip>
      ),
      label,
      // Compared with the model at each call, so choosing another mode also clears the mark on the
      // former one, with no second action.
      isSelected: () => model.slider.loopMode === loopMode,
      onTap: () => controller.dispatch({ type: 'set-slider-loopmode', id, loopMode }),
    });
  }
}
