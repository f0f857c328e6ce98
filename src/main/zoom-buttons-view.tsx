/** The buttons that zoom the graph paper. */
import { Tooltip } from '#lib/tooltip';
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';
import type { Action } from '#main/controller/actions';

/**
 * What renderPillboxButton needs for one button. The tooltip and the label are keys for the
 * controller's s(), not finished texts.
 */
interface PillboxButton {
  class: string;
  icon: string;
  tooltip: string;
  /** Spoken in place of the tooltip. */
  label?: string;
  /**
   * Asked again whenever the view updates; a button without it is never marked as disabled.
   */
  isDisabled?: () => boolean;
  /**
   * The same object is dispatched at each tap, so it has to describe the action without anything
   * known only at that moment.
   */
  action: Action;
}

/** The height of a graph paper that has room for all buttons, in pixels. */
const HEIGHT_OF_ALL = 180;

/**
 * The view keeps no state of its own: taps go to the controller as actions, and sizes, colours and
 * the disabled mark are read back from it.
 */
export class ZoomButtonsView extends Class<{ controller: () => GraphingController }> {
  template() {
    const { controller } = this.props;
    return (
      <div class="lmr-zoom-buttons">
        <div class="lmr-zoominout-pillbox" style={() => this.getStyle()}>
          {renderPillboxButton(controller, {
            action: { type: 'zoom', direction: 'in' },
            class: 'lmr-action-zoomin',
            icon: 'lmr-icon-plus',
            tooltip: 'graphing-calculator-label-tooltip-zoom-in',
          })}
          {renderPillboxButton(controller, {
            action: { type: 'zoom', direction: 'out' },
            class: 'lmr-action-zoomout',
            icon: 'lmr-icon-minus',
            tooltip: 'graphing-calculator-label-tooltip-zoom-out',
          })}
        </div>
        {renderPillboxButton(controller, {
          action: { type: 'zoom', direction: 'default' },
          class: 'lmr-action-zoomrestore',
          icon: 'lmr-icon-home',
          tooltip: 'graphing-calculator-label-tooltip-zoom-default',
          label: 'graphing-calculator-narration-zoom-default',
          // The home button is marked as disabled while the settings say that the default zoom is
          // already in place.
          isDisabled: () => Boolean(controller().getGraphSettings().zoomedDefault),
        })}
      </div>
    );
  }

  /** On a lower paper only the default zoom is left, as on small screens. */
  private getStyle() {
    // Measures the graph paper, not the window. At 179 pixels the box with zoom in and out
    // disappears, at 180 it shows; the home button stands outside that box and stays. The empty
    // string removes the inline value, which leaves the display to the stylesheet.
    const { height } = this.props.controller().computeMajorLayout().grapher;
    return { display: height < HEIGHT_OF_ALL ? 'none' : '' };
  }
}

/** A button over the graph paper. */
export function renderPillboxButton(controller: () => GraphingController, button: PillboxButton) {
  // Without a label the tooltip is spoken too. Only the class, texts, state and colour are read
  // inside closures; the icon and the action are fixed when the button is rendered.
  const { icon, tooltip, label = tooltip, isDisabled, action } = button;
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
        onTap={() => controller().dispatch(action)}
      >
        <i class={icon} />
      </div>
    </Tooltip>
  );
}
