/*
 * Feeds one toast from two sources, the saving of graphs and the end of the session. The view
 * keeps no state: message, style and close button are getters that ask the two controllers at each
 * update. Closing dismisses a failed save first and an expired session otherwise, in the same
 * order in which _getMessage ranks them.
 */
import type { Controller } from '#calculator-shell/controller';
import { Class } from '#lmrview';
import { ToastView } from '#main/toast-view';

/** Tells how saving goes, and that it has ended for who was logged out. */
export class HeaderToast extends Class<{ controller: () => Controller }> {
  template() {
    const { s } = this.props.controller();
    const graphs = () => this.props.controller().graphsController;
    const user = () => this.props.controller().userController;
    return (
      <ToastView
        message={() => this._getMessage()}
        toastStyle={() => (graphs().didSaveFail() ? 'error' : undefined)}
        showClose={() => graphs().didSaveFail() || user().didSessionExpire()}
        showUndo={false}
        showLearnMore={false}
        noAria={false}
        s={s}
        onClose={() =>
          graphs().didSaveFail() ? graphs().dismissSaveError() : user().dismissExpiry()
        }
      />
    );
  }

  /**
   * The first match wins, so news about saving hides the expired session until it is over. With
   * nothing to tell the result is ''.
   */
  private _getMessage(): string {
    const { graphsController, userController, s, raw } = this.props.controller();
    if (graphsController.isSaving()) return s('shared-calculator-label-saving');
    if (graphsController.didSaveSucceed()) return s('shared-calculator-label-saved');
    // The reason comes from the graphs controller as a message of its own, so it passes through
    // `raw` and not through `s` with a key.
    if (graphsController.didSaveFail()) return raw(graphsController.getSaveFailureMessage());
    return userController.didSessionExpire() ? s('account-shell-text-logged-out') : '';
  }
}
