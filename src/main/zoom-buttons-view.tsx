/** The buttons that zoom the graph paper. */
import { Tooltip } from '#lib/tooltip';
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';

interface ZoomButton {
  direction: 'in' | 'out' | 'default';
  class: string;
  icon: string;
  tooltip: string;
  /** Spoken in place of the tooltip. */
  label?: string;
  isDisabled?: () => boolean;
}

/** The height of a graph paper that has room for all buttons, in pixels. */
const HEIGHT_OF_ALL = 180;

export class ZoomButtonsView extends Class<{ controller: () => GraphingController }> {
  template() {
    return (
      <div class="lmr-zoom-buttons">
        <div class="lmr-zoominout-pillbox" style={() => this.getStyle()}>
          {this.renderButton({
            direction: 'in',
            class: 'lmr-action-zoomin',
            icon: 'lmr-icon-plus',
            tooltip: 'graphing-calculator-label-tooltip-zoom-in',
          })}
          {this.renderButton({
            direction: 'out',
            class: 'lmr-action-zoomout',
            icon: 'lmr-icon-minus',
            tooltip: 'graphing-calculator-label-tooltip-zoom-out',
          })}
        </div>
        {this.renderButton({
          direction: 'default',
          class: 'lmr-action-zoomrestore',
          icon: 'lmr-icon-home',
          tooltip: 'graphing-calculator-label-tooltip-zoom-default',
          label: 'graphing-calculator-narration-zoom-default',
          isDisabled: () => Boolean(this.props.controller().getGraphSettings().zoomedDefault),
        })}
      </div>
    );
  }

  /** On a lower paper only the default zoom is left, as on small screens. */
  private getStyle() {
    const { height } = this.props.controller().computeMajorLayout().grapher;
    return { display: height < HEIGHT_OF_ALL ? 'none' : '' };
  }

  private renderButton(button: ZoomButton) {
    const { direction, icon, tooltip, label = tooltip, isDisabled } = button;
    const { controller } = this.props;
    return (
      <Tooltip tooltip={() => controller().s(tooltip)} gravity="w">
        <div
          class={() => ({
            [button.class]: true,
            'lmr-pillbox-btn': true,
            'lmr-disabled': isDisabled?.(),
          })}
          role="button"
          tabindex="0"
          aria-label={() => controller().s(label)}
          aria-disabled={isDisabled}
          style={() => ({ background: controller().getPillboxBackgroundColor() })}
          onTap={() => controller().dispatch({ type: 'zoom', direction })}
        >
          <i class={icon} />
        </div>
      </Tooltip>
    );
  }
}
