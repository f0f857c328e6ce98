/** Brings back the graph that the host set as the default. */
import { Tooltip } from '#lib/tooltip';
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';

export class ResetButtonView extends Class<{ controller: () => GraphingController }> {
  template() {
    const { controller } = this.props;
    const label = () => controller().s('graphing-calculator-label-tooltip-reset');
    return (
      <div class="lmr-reset-button">
        <Tooltip tooltip={label} gravity="w">
          <div
            class="lmr-action-reset lmr-pillbox-btn"
            role="button"
            tabindex="0"
            aria-label={label}
            style={() => ({ background: controller().getPillboxBackgroundColor() })}
            onTap={() => controller().dispatch({ type: 'reset-graph' })}
          >
            <i class="lmr-icon-reset" />
          </div>
        </Tooltip>
      </div>
    );
  }
}
