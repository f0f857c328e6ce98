/** The part of the audio trace that steps the values of sliders, and stops them while it is on. */

import { alert, queue } from '#lib/aria';
import type { SliderAdjustment } from '#main/controller/actions';
import type ToneGenerator from '../tonegenerator';
import { Narration } from './narration';

/**
 * The last two choose another slider; the rest are passed on as changes of the value.
 */
type Adjustment = SliderAdjustment | 'next' | 'prev';

export abstract class SliderTrace extends Narration {
  abstract readonly tonegen: ToneGenerator;
  sliderTraceActive = false;
  /** Among the expressions with sliders, in the order of the list. */
  sliderIndex = 0;

  toggleSliderTrace() {
    if (this.sliderTraceActive) this.exitSliderTrace();
    else this.enterSliderTrace();
  }

  enterSliderTrace() {
    if (this.sliderTraceActive) return;
    // Has to be set before the next line, which uses it to look for a first slider. Without one
    // the mode stays off.
    this.sliderIndex = 0;
    this.sliderTraceActive = this.getSelectedSlider() !== undefined;
    if (this.sliderTraceActive) {
      queue(this.controller.s('graphing-calculator-narration-slider-trace-on'));
      this.queueSliderLatex();
    } else {
      queue(this.controller.s('graphing-calculator-narration-slider-trace-no-sliders'));
    }
    alert();
  }

  exitSliderTrace() {
    if (!this.sliderTraceActive) return;
    this.sliderTraceActive = false;
    this.sliderIndex = 0;
    alert(this.controller.s('graphing-calculator-narration-slider-trace-off'));
  }

  /**
   * The list is fetched anew at each call, so the result is undefined when the index lies beyond
   * its end.
   */
  getSelectedSlider() {
    return this.controller.getAllModelsWithSliders()[this.sliderIndex];
  }

  /**
   * Only queues the text; the callers speak it with alert.
   */
  queueSliderLatex() {
    if (this.controller.getPlayingSliders().length === 0) this.tonegen.stop();
    queue(this.getSelectedSlider()?.latex ?? this.say('slider-value-unknown'));
  }

  adjustSlider(kind: Adjustment) {
    const slider = this.getSelectedSlider();
    if (!slider) {
      queue(this.say('cannot-change-slider-value'));
      return;
    }
    if (kind === 'next') this._selectSlider(1);
    else if (kind === 'prev') this._selectSlider(-1);
    else {
      const { id } = slider;
      this.controller.dispatch({ type: 'adjust-slider-by-keyboard', id, adjustment: kind });
    }
    // Looks the slider up again, so that the text is that of the new choice or value. At either
    // end of the list the same slider is repeated after the message.
    this.queueSliderLatex();
    alert();
  }

  /** The sliders that play now will go on when the mode ends. */
  pauseAnimations() {
    // Has to be stored before the stop, after which these sliders no longer count as playing.
    // Another call replaces the stored list.
    this.sliderArray = this.controller.getPlayingSliders();
    this.stopAnimations();
  }

  resumeAnimations() {
    const paused = this.sliderArray;
    this.sliderArray = [];
    for (const { id } of paused) {
      const item = this.controller.getItemModel(id);
      // Items may have been deleted, changed or started since the pause; those are left alone.
      if (item?.type !== 'expression' || item.slider.isPlaying) continue;
      this.controller.dispatch({ type: 'set-slider-isplaying', id, isPlaying: true });
    }
  }

  /**
   * Remembers nothing, so sliders stopped only here are not resumed later.
   */
  stopAnimations() {
    for (const { id } of this.controller.getPlayingSliders()) {
      this.controller.dispatch({ type: 'set-slider-isplaying', id, isPlaying: false });
    }
  }

  /**
   * Does not wrap around: with three sliders, a step from index 2 gives 3, which is more than 2,
   * so the message is queued and the index stays.
   */
  private _selectSlider(step: 1 | -1) {
    const last = this.controller.getAllModelsWithSliders().length - 1;
    const index = this.sliderIndex + step;
    if (index > last) queue(this.say('last-slider'));
    else if (index < 0) queue(this.say('first-slider'));
    else this.sliderIndex = index;
  }
}
