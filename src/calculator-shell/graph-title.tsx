/** The title of the open graph, and the button that saves it. */
import '#lib/hover-tips';
import $ from 'jquery';
import { IS_APPLE } from '#browser';
import { Class, If } from '#lmrview';
import type { Controller } from './controller';
import { SaveButton } from './save-button';

export class GraphTitle extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    const tooltip = `account-shell-button-duplicate-${IS_APPLE ? 'mac' : 'pc'}`;
    const canSave = () =>
      controller().isLoggedIn() &&
      controller().getPreviewParams() === null &&
      !controller().isInMaintenanceMode();
    return (
      <div class="title-div">
        <span
          class="lmr-variable-title lmr-tooltip lmr-action-savedialog"
          role="button"
          tabindex="0"
          tooltip={() => controller().s(tooltip)}
          onTap={({ device, target }) => {
            // A press has taken the focus away, and the dialog gives it back to what has it now.
            $(target).trigger('focus');
            controller().dispatch({ type: 'edit-title', device });
          }}
          didMount={(node) => void $(node).hoverTips()}
        >
          {() => {
            const { graphsController } = controller();
            return graphsController.getCurrentGraphTitle() || graphsController.getUntitledString();
          }}
        </span>
        <If predicate={canSave}>{() => <SaveButton controller={controller} />}</If>
      </div>
    );
  }
}
