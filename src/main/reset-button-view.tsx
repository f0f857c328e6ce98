/** Brings back the graph that the host set as the default. */
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';
import { renderPillboxButton } from '#main/zoom-buttons-view';

/**
 * Hands the controller getter on without calling it, and describes the button as plain data: the
 * shared pillbox helper receives the action object `reset-graph`, not a tap handler of this view.
 */
export class ResetButtonView extends Class<{ controller: () => GraphingController }> {
  template() {
    return (
      <div class="lmr-reset-button">
        {renderPillboxButton(this.props.controller, {
          class: 'lmr-action-reset',
          icon: 'lmr-icon-reset',
          tooltip: 'graphing-calculator-label-tooltip-reset',
          action: { type: 'reset-graph' },
        })}
      </div>
    );
  }
}
