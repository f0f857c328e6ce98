/** The menu for how a slider plays. */
import './toggle-option.css';
import './slider-options-view.css';
import { getSliderIcon, SliderLoopMode } from '#core/types/slider-loop-modes';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { Tooltip } from '#lib/tooltip';
import { For } from '#lmrview';
import { ItemPartView } from './item-part-view';
import { SliderSpeedView } from './slider_speed_view';

interface AnimationOption {
  key: SliderLoopMode;
  aria: string;
}

const modeMessages = [
  [SliderLoopMode.LOOP_FORWARD_REVERSE, 'slider-loop-forwards-and-backwards'],
  [SliderLoopMode.LOOP_FORWARD, 'slider-repeat-one-direction'],
  [SliderLoopMode.PLAY_ONCE, 'slider-play-once'],
  [SliderLoopMode.PLAY_INDEFINITELY, 'slider-play-indefinitely'],
] as const;

export class SliderOptionsView extends ItemPartView<ExpressionModel> {
  template() {
    const { s } = this.controller;
    const mode = () => s('graphing-calculator-heading-slider-animation-mode');
    const speed = () => s('graphing-calculator-heading-slider-speed');
    return (
      <div class="lmr-slider-options-view lmr-options-menu">
        <div class="lmr-triangle" />
        <div class="lmr-slider-menu lmr-menu-section" role="group" aria-label={mode}>
          <div class="lmr-title" role="heading" aria-level="2">
            {mode}
          </div>
          <For each={() => this.getAnimationOptions()} key={({ key }) => key}>
            <div class="lmr-toggle">{(option: AnimationOption) => this._renderOption(option)}</div>
          </For>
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

  private _renderOption(option: AnimationOption) {
    const { controller, id } = this;
    const { key: loopMode, aria } = option;
    return (
      <div
        class={() => ({
          'lmr-toggle-option': true,
          'lmr-selected-toggle': this.isSelected(loopMode),
        })}
        role="button"
        tabindex="0"
        aria-label={aria}
        aria-pressed={() => this.isSelected(loopMode)}
        onTap={() => controller.dispatch({ type: 'set-slider-loopmode', id, loopMode })}
      >
        <Tooltip
          tooltip={aria}
          gravity={this.getAnimationOptionTooltipGravity(option)}
          offset={{ top: 5 }}
        >
          <i class={getSliderIcon(loopMode)} aria-hidden="true" />
        </Tooltip>
      </div>
    );
  }

  getAnimationOptions(): AnimationOption[] {
    return modeMessages.map(([key, message]) => ({
      key,
      aria: this.controller.s(`graphing-calculator-narration-${message}`),
    }));
  }

  isSelected(loopMode: SliderLoopMode): boolean {
    return this.model.slider.loopMode === loopMode;
  }

  /** The first stands at the edge of the window. */
  getAnimationOptionTooltipGravity({ key }: AnimationOption): 'se' | 's' {
    return key === SliderLoopMode.LOOP_FORWARD_REVERSE ? 'se' : 's';
  }
}
