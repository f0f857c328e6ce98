import type { Controller } from '#calculator-shell/controller';
import { Class } from '#lmrview';
import { ToastView } from '#main/toast-view';

/** Tells how saving goes. */
export class HeaderToast extends Class<{ controller: () => Controller }> {
  template() {
    const { s } = this.props.controller();
    const graphs = () => this.props.controller().graphsController;
    return (
      <ToastView
        message={() => this._getMessage()}
        toastStyle={() => (graphs().didSaveFail() ? 'error' : undefined)}
        showClose={() => graphs().didSaveFail()}
        showUndo={false}
        showLearnMore={false}
        noAria={false}
        s={s}
        onClose={() => graphs().dismissSaveError()}
      />
    );
  }

  private _getMessage(): string {
    const { graphsController, s, raw } = this.props.controller();
    if (graphsController.isSaving()) return s('shared-calculator-label-saving');
    if (graphsController.didSaveSucceed()) return s('shared-calculator-label-saved');
    return graphsController.didSaveFail() ? raw(graphsController.getSaveFailureMessage()) : '';
  }
}
