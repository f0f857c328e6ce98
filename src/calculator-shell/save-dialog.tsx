/** The dialog in which the user names the current graph and saves it, or a copy of it. */
import './save-dialog.css';
import { Checkbox, Class, If, Input } from '#lmrview';
import { MAX_TITLE_LENGTH } from '#main/graph-addresses';
import type { HeaderController } from './controller';
import { Modal } from './modal';

export class SaveDialog extends Class<{ controller: () => HeaderController }> {
  controller!: HeaderController;
  lastSavedTitle: string | undefined;
  /**
   * What the field holds now. It stays undefined for an untitled graph until something is typed,
   * which _submit tells apart from an emptied field.
   */
  newSaveTitle: string | undefined;
  copyOnSave!: boolean;

  override init() {
    this.controller = this.props.controller();
    this.lastSavedTitle = this.controller.graphsController.getCurrentGraphTitle();
    this.newSaveTitle = this.lastSavedTitle;
    // Kept in the controller's state, so the choice is still there when the dialog is opened
    // again. It is set only once and starts as true.
    this.controller.state.saveDialog ??= { copyOnSave: true };
    // The first title belongs to the graph itself, which may have been saved a moment ago.
    this.copyOnSave = Boolean(this.lastSavedTitle) && this.controller.state.saveDialog.copyOnSave;
  }

  template() {
    const { s, graphsController } = this.controller;
    return (
      <Modal controller={this.props.controller}>
        <h1 id="lmr-dialog-title">{() => this._productText('save')}</h1>
        <If predicate={() => graphsController.isOfAnotherUser()}>
          {() => (
            <p>
              {() =>
                s('account-shell-text-other-user', {
                  name: this.controller.userController.getFullName(),
                })
              }
            </p>
          )}
        </If>
        <form class="lmr-save-form" onSubmit={(event) => this._submit(event)}>
          <label>
            {() => `${s('account-shell-label-graph-title')}\u00a0`}
            <Input
              class="lmr-text-field title-input"
              type="text"
              name="title"
              maxlength={MAX_TITLE_LENGTH}
              placeholder={() => graphsController.getUntitledString()}
              value={() => this.newSaveTitle}
              onInput={(text) => {
                this.newSaveTitle = text;
              }}
              didMount={(node) => {
                // With the old title selected, the first key typed replaces it, and Enter alone
                // keeps it.
                node.focus();
                (node as HTMLInputElement).select();
              }}
            />
          </label>
          <If predicate={() => graphsController.wasCurrentGraphEverSaved()}>
            {() => (
              <label class="lmr-save-as-copy">
                <Checkbox
                  checked={() => this.copyOnSave}
                  onChange={(isChecked) => this._setCopyOnSave(isChecked)}
                />
                {() => this._productText('duplicate')}
              </label>
            )}
          </If>
          <button class="lmr-btn lmr-btn-green pull-right lmr-action-save" type="submit">
            {() => s('account-shell-button-save')}
          </button>
        </form>
      </Modal>
    );
  }

  /**
   * For 'save', graphing gives 'account-shell-heading-save-graph' and geometry
   * 'account-shell-heading-save-construction'. Any other product gets an empty text.
   */
  private _productText(verb: 'save' | 'duplicate'): string {
    const { product, s } = this.controller;
    if (product === 'graphing') return s(`account-shell-heading-${verb}-graph`);
    return product === 'geometry' ? s(`account-shell-heading-${verb}-construction`) : '';
  }

  /**
   * Writes the choice twice: for this dialog and for the next one. The state exists by now,
   * because init has filled it. This is the only place that changes the remembered value, so an
   * untitled graph, for which init turns copying off, does not overwrite it.
   */
  private _setCopyOnSave(isChecked: boolean) {
    this.copyOnSave = isChecked;
    this.controller.state.saveDialog!.copyOnSave = isChecked;
    if (this._isMounted) this.update();
  }

  /**
   * Without preventDefault the browser would send the form itself and load a page. Only a title of
   * nothing but blanks is replaced; blanks around other text are sent as typed.
   */
  private _submit(event: Event) {
    event.preventDefault();
    // Nothing typed leaves an untitled graph untitled; a title that was wiped out gets a new one.
    if (this.newSaveTitle?.trim() === '') this.newSaveTitle = 'Untitled Graph';
    // The payload carries saveAs even when the checkbox is not shown, so the value from init
    // counts then.
    this.controller.dispatch({
      type: 'save-graph',
      device: 'mouse',
      payload: { title: this.newSaveTitle, saveAs: this.copyOnSave },
    });
  }
}
