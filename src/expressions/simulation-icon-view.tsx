/** The button that plays and pauses a simulation. */
import './play-pause-icon-view.css';
import type { SimulationModel } from '#graphing-calc/models/simulation';
import { alert } from '#lib/aria';
import { manageFocusHelper } from '#main/manage-focus-helper';
import { isOnSelectionColor } from './abstract-item-view';
import { CircularIconView } from './circular-icon-view';
import { ItemPartView } from './item-part-view';

/**
 * Keeps no state of its own: the icon and the label are functions of the model's isPlaying, and a
 * tap only dispatches an action.
 */
export class SimulationIconView extends ItemPartView<SimulationModel> {
  template() {
    const { controller, id } = this;
    return (
      <div class="lmr-expression-icon-container">
        <div class="lmr-play-pause-icon-view">
          <div
            class="lmr-circular-icon-container"
            role="button"
            tabindex="0"
            aria-label={() =>
              controller.s(`graphing-calculator-narration-${this.getIconType()}-simulation`)
            }
            onTap={() => this._togglePlaying()}
            manageFocus={this.const(
              manageFocusHelper({ controller, location: { type: 'simulation-icon', id } }),
            )}
          >
            <CircularIconView
              iconType={() => this.getIconType()}
              whiteIcon={() => isOnSelectionColor(this.controller, this.model)}
            />
          </div>
        </div>
      </div>
    );
  }

  /**
   * Names what a tap would do, not what goes on now: a playing simulation gives 'pause'. The
   * result picks the icon and is also the middle of the message id in the label, so another value
   * would need a message of that form as well.
   */
  getIconType(): 'pause' | 'play' {
    return this.model.isPlaying ? 'pause' : 'play';
  }

  private _togglePlaying() {
    const { controller, id } = this;
    // Worked out before the dispatch, which may change the model. Read afterwards, the negation
    // would be that of the new state, and the wrong word would be spoken.
    const isPlaying = !this.model.isPlaying;
    controller.dispatch({ type: 'set-simulation-isplaying', id, isPlaying });
    const state = isPlaying ? 'playing' : 'paused';
    // Speaks the state just reached, 'playing' after a start, while the label of the button now
    // offers the opposite.
    alert(controller.s(`graphing-calculator-narration-simulation-${state}`));
  }
}
