/*
 * Draws the header button that dispatches 'open-mygraphs', with one text as both its label and its
 * tooltip.
 */
import '#lib/hover-tips';
import $ from 'jquery';
import { IS_APPLE } from '#browser';
import type { Controller } from '#calculator-shell/controller';
import { Class } from '#lmrview';

interface HamburgerProps {
  controller: () => Controller;
  tooltip: () => boolean;
}

/** Opens the drawer of saved graphs. */
export class Hamburger extends Class<HamburgerProps> {
  template() {
    const { controller, tooltip } = this.props;
    // A function, so both attributes follow a change of language. The key depends on the platform:
    // it ends in '-mac' on Apple devices and in '-pc' elsewhere.
    const getLabel = () =>
      controller().s(`account-shell-label-open-graph-${IS_APPLE ? 'mac' : 'pc'}`, {
        open_graph: controller().getOpenText(),
      });
    return (
      <div
        class="lmr-header-btn lmr-action-opendrawer lmr-tooltip"
        role="button"
        tabindex="0"
        aria-label={getLabel}
        tooltip={getLabel}
        onTap={({ device }) => controller().dispatch({ type: 'open-mygraphs', device })}
        didMount={(node) => {
          // Read once, on mounting: a later change of `tooltip` neither adds nor removes the hover
          // tip.
          if (tooltip()) $(node).hoverTips();
        }}
      >
        <i class="lmr-icon-hamburger" aria-hidden="true" />
      </div>
    );
  }
}
