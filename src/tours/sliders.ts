/*
 * Leads the user from an equation to a playing slider. A slider step is looked for only when
 * something in the list can be graphed; if that finds none, the tour falls back to the steps that
 * make a slider. The state is read from the list at every call, so deleting the slider takes the
 * user back to an earlier step.
 */
import {
  ANIMATING_SLIDER,
  FOCUSED_OR_EMPTY_EXP,
  GRAPHABLE_EXP,
  HAS_N_DEPENDENCIES,
  SLID_SLIDER,
  SLIDER,
} from '#predicates/common';
import { BaseTour } from './base_tour';
import { bold, headed, math } from './markup';
import { select } from './selection';
import type { TourStep } from './tour_manager';

/** Type an equation with unknown letters, add the sliders, drag one and let it play. */
export class SlidersTour extends BaseTour {
  protected override readonly subject = SLIDER;

  protected findStep(): TourStep {
    const isGraphed = this.getMatchingExpId(GRAPHABLE_EXP) !== null;
    return (isGraphed ? this._useSlider() : undefined) ?? this._makeSlider();
  }

  private _useSlider(): TourStep | undefined {
    // The stages are tested from the last to the first, since a slider that plays may also match
    // the plainer tests below.
    const playing = this.getMatchingExpSelector(ANIMATING_SLIDER);
    if (playing) {
      return {
        final: true,
        position: 's',
        endingMsg: this.label('sliders-pro'),
        sel: select('.lmr-circular-icon', playing),
      };
    }
    const moved = this.getMatchingExpSelector(SLID_SLIDER);
    if (moved) {
      // The user still holds the handle.
      if (moved.find('.lmr-depressed').length > 0) return { doNotUpdate: true };
      return {
        position: 's',
        content: headed(this.label('sliders-hands-free'), this.label('sliders-press-play')),
        sel: select('.lmr-circular-icon', moved),
      };
    }
    const slider = this.getMatchingExpSelector(SLIDER);
    if (!slider) return undefined;
    const handle = select('.lmr-thumb .lmr-graphic', slider);
    // Without exactly one handle to point at, the step asks for a new value and points at the
    // whole slider.
    if (handle.length === 1) {
      return { position: 's', content: this.label('sliders-drag-handle'), sel: handle };
    }
    return { content: this.label('sliders-change-value'), sel: slider };
  }

  private _makeSlider(): TourStep {
    // In a list of one, a single unknown letter may be the start of something longer.
    const enough = this.expressionCount() > 1 ? 1 : 2;
    // A list of one item asks for 2 here, a list of three for 1.
    const incomplete = this.getMatchingExpSelector(HAS_N_DEPENDENCIES(enough));
    if (incomplete) {
      return {
        position: 's',
        content: `${bold(this.label('awesome'))} ${this.label('sliders-add')}`,
        sel: select('.lmr-btn-blue', select('.lmr-slider-btn-container', incomplete).last()),
      };
    }
    const free = this.getMatchingExpSelector(FOCUSED_OR_EMPTY_EXP);
    if (free) {
      return {
        content: headed(
          this.label('sliders-make-sliders'),
          this.label('sliders-try-typing', { sample_expression: math('y=mx+b') }),
        ),
        sel: free,
        delayBeforeExit: 600,
      };
    }
    return {
      content: this.label('sliders-blank-expression'),
      sel: '.lmr-action-newmath',
    };
  }
}
