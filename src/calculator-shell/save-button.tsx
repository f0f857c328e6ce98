/*
 * Shows a spinner while the graphs controller is saving and the button otherwise. Taps are handled
 * by the wrapper around both, so the looks of the button have no say in whether a save is
 * dispatched. Unsaved changes decide its color and its tooltip, and both are functions that follow
 * the controller's state.
 */
import '#lib/hover-tips';
import $ from 'jquery';
import { IS_APPLE } from '#browser';
import { Class, IfElse } from '#lmrview';
import type { Controller } from './controller';

/** Stands out while there is something to save, and saves in any case. */
export class SaveButton extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    return (
      <div class="lmr-if-user save-btn-container">
        <div
          class="lmr-action-save save-button"
          onTap={({ device }) => controller().dispatch({ type: 'save-graph', device })}
        >
          {IfElse(() => controller().graphsController.isSaving(), {
            true: () => (
              <div class="saving-notice">
                <span class="lmr-spinner-dark" />
              </div>
            ),
            false: () => this._button(),
          })}
        </div>
      </div>
    );
  }

  private _button() {
    const { controller } = this.props;
    const hasChanges = () => controller().graphsController.hasUnsavedChanges();
    // With changes on a Mac this gives 'save-changes-mac', which the tooltip completes to
    // 'account-shell-label-save-changes-mac'. Without changes the platform makes no difference.
    const getTooltip = () =>
      hasChanges() ? `save-changes-${IS_APPLE ? 'mac' : 'pc'}` : 'no-unsaved-changes';
    return (
      <span
        class={() => ({
          'lmr-btn': true,
          'styled-save-btn': true,
          'tooltip-offset': true,
          'lmr-btn-green': hasChanges(),
          'disabled-save-btn': !hasChanges(),
        })}
        role="button"
        tabindex="0"
        tooltip={() => controller().s(`account-shell-label-${getTooltip()}`)}
        didMount={(node) => void $(node).hoverTips({ offset: 7 })}
      >
        {() => controller().s('account-shell-button-save')}
      </span>
    );
  }
}
