/** The button that plays a slider, with the small one under it that opens its animation menu. */
import './play-pause-icon-view.css';
import { getSliderIcon } from '#core/types/slider-loop-modes';
import * as Expression from '#graphing-calc/models/expression';
import { alert } from '#lib/aria';
import { Tooltip } from '#lib/tooltip';
import { manageFocusHelper } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { isOnSelectionColor } from './abstract-item-view';
import { CircularIconView } from './circular-icon-view';
import { ItemPartView } from './item-part-view';

/**
 * The two buttons work apart from each other: one dispatches play actions, the other toggles the
 * menu. Each has its own focus location, so that the focus can be put on either of them for the
 * same item.
 */
export class PlayPauseIconView extends ItemPartView<Expression.ExpressionModel> {
  template() {
    const { controller, id } = this;
    const location = { type: 'slider-icon', id } as const;
    return (
      <div class="lmr-play-pause-icon-view">
        <div
          class="lmr-circular-icon-container"
          role="button"
          tabindex="0"
          aria-label={() => this._getAriaLabel()}
          onTap={() => this._togglePlaying()}
          manageFocus={this.const(manageFocusHelper({ controller, location }))}
        >
          <CircularIconView
            iconType={() => (this._isPlaying() ? 'pause' : 'play')}
            whiteIcon={() => isOnSelectionColor(this.controller, this.model)}
          />
        </div>
        {this._renderMenuOpener()}
      </div>
    );
  }

  private _renderMenuOpener() {
    const { controller, id } = this;
    const location = { type: 'slider-animation-properties-icon', id } as const;
    return (
      <div class="lmr-slider-menu-container">
        <Tooltip
          tooltip={() => controller.s('graphing-calculator-label-animation-properties-tooltip')}
          gravity="e"
          offset={{ left: 5 }}
        >
          <div
            class={() => ({ 'lmr-slider-menu-opener': true, 'lmr-menu-open': this._isMenuOpen() })}
            role="button"
            tabindex="0"
            model-id={id}
            aria-label={() => {
              // The label names what a tap will do, not the present state: an open menu is read as
              // "hide".
              const verb = this._isMenuOpen() ? 'hide' : 'show';
              return controller.s(`graphing-calculator-narration-${verb}-animation-properties`);
            }}
            onTap={(event) => this._toggleMenu(event)}
            manageFocus={this.const(manageFocusHelper({ controller, location }))}
          >
            <i class={() => getSliderIcon(this.model.slider.loopMode) ?? null} aria-hidden="true" />
          </div>
        </Tooltip>
      </div>
    );
  }

  /**
   * The flag alone is not enough, as it can still be set when a slider that plays once has reached
   * its end. Such a slider counts as stopped and shows the play icon.
   */
  private _isPlaying(): boolean {
    const { model } = this;
    return model.slider.isPlaying && !Expression.isSliderAtEndOfPlayOnce(model);
  }

  /**
   * Compares the model by identity, so a menu that is open for another item does not mark this
   * button.
   */
  private _isMenuOpen(): boolean {
    return this.controller.getOpenItemMenu()?.model === this.model;
  }

  private _getAriaLabel(): string {
    const { controller, model } = this;
    const variable = Expression.getAssignment(model);
    // The message needs the name of the variable, so without a slider or an assignment the label
    // stays empty.
    if (!model.sliderExists || !variable) return '';
    const verb = this._isPlaying() ? 'pause' : 'play';
    return controller.s(`graphing-calculator-narration-${verb}-variable-animation`, { variable });
  }

  private _togglePlaying() {
    const { controller, model, id } = this;
    if (!model.sliderExists) return;
    // Has to come before the toggle. At the end of a single run the flag may still be true while
    // the icon says play; toggling it would pause the slider instead of starting it again.
    if (Expression.isSliderAtEndOfPlayOnce(model)) {
      controller.dispatch({ type: 'play-slider-from-min', id });
      this._announce('restarted');
      return;
    }
    // Worked out once before the dispatch, since the model may have changed after it. The action
    // and the announcement then agree.
    const isPlaying = !model.slider.isPlaying;
    controller.dispatch({ type: 'set-slider-isplaying', id, isPlaying });
    this._announce(isPlaying ? 'playing' : 'paused');
  }

  /**
   * Says nothing when the model has no assignment, though the action has been dispatched by then.
   */
  private _announce(state: 'restarted' | 'paused' | 'playing') {
    const variable = Expression.getAssignment(this.model);
    if (!variable) return;
    alert(
      this.controller.s(`graphing-calculator-narration-slider-variable-${state}`, { variable }),
    );
  }

  /**
   * The tap that ends a long hold is ignored. A menu opened by key asks for the focus on its first
   * option, so that the user can go on by key.
   */
  private _toggleMenu(event: TapEvent) {
    if (event.wasLongheld()) return;
    const focusFirstOption = event.device === 'keyboard';
    this.controller.dispatch({
      type: 'toggle-item-settings-menu',
      menu: { type: 'slider', model: this.model, focusFirstOption },
    });
  }
}
