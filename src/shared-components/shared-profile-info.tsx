/** The user's name and address, and the way to delete the account. */
import { If, Input, SwitchUnion } from '#lmrview';
import { AccountView } from './account-view';
import { ActionButton, ActionLink, DoneNotice } from './form-pieces';
import { SharedDeleteAccount } from './shared-delete-account';
import { SharedEmailSettings } from './shared-email-settings';

/** In milliseconds. */
const savedNoticeTime = 3000;
/**
 * In milliseconds: the time the user has to read that the mail was sent before the logout begins.
 */
const logoutDelay = 5000;

export class SharedProfileInfo extends AccountView {
  /**
   * 'profile' leads to 'confirm-delete', which goes back on a cancel or on to 'delete-email-sent'
   * once the mail is out. The last state has no way back; it ends with the logout.
   */
  private _state!: 'profile' | 'confirm-delete' | 'delete-email-sent';
  /**
   * What the field holds right now, saved or not.
   */
  private _name!: string;
  /**
   * The name as last accepted by the server, or as the user controller gave it at the start.
   * _isNameNew compares the field with it.
   */
  private _savedName!: string;
  private _showsSaved!: boolean;

  override init() {
    super.init();
    this._state = 'profile';
    // Read once, here. A later change of the name elsewhere does not reach the field while this
    // view lives, so it cannot overwrite what is being typed.
    this._name = this._controller.userController.getFullName();
    this._savedName = this._name;
    this._showsSaved = false;
  }

  template() {
    return (
      <div class="lmr-shared-profile-info lmr-shared-account-settings-section">
        {SwitchUnion(() => this._state, {
          profile: () => this._profile(),
          'confirm-delete': () => (
            <SharedDeleteAccount
              controller={this.props.controller}
              hideForm={() => this._show('profile')}
              submitForm={() => this._logoutSoon()}
            />
          ),
          'delete-email-sent': () => (
            <DoneNotice
              text={this._text('shared-message-email-sent')}
              details={this._textWithAddress('shared-message-check-email-for-delete-link')}
            />
          ),
        })}
      </div>
    );
  }

  private _profile() {
    const { controller } = this.props;
    return (
      <div>
        <div class="lmr-shared-setting">
          <div class="lmr-shared-setting-title" role="heading" aria-level="1">
            {this._text('shared-label-name')}
          </div>
          <form onSubmit={(event) => this._saveName(event)}>
            <div class="lmr-shared-name-line">
              <Input
                class="lmr-text-field"
                type="text"
                name="name"
                autocomplete="off"
                aria-label={this._text('shared-label-name')}
                value={() => this._name}
                onInput={(text) => {
                  this._name = text;
                  // Besides the field, this refreshes the save button, whose availability depends
                  // on _name.
                  this._redraw();
                }}
              />
              <ActionButton
                text={this._text('shared-button-save')}
                color="blue"
                isAvailable={() => this._isNameNew()}
              />
            </div>
            {this._errorList()}
          </form>
          <If predicate={() => this._showsSaved}>
            {() => <DoneNotice text={this._text('shared-message-information-saved')} />}
          </If>
        </div>
        <SharedEmailSettings controller={controller} />
        <ActionLink
          class="lmr-shared-dark-gray-link lmr-shared-delete-link"
          text={this._text('shared-button-delete-account-question')}
          onTap={() => {
            this._controller.logJSON('shared-profile-info', { action: 'delete-account' });
            this._show('confirm-delete');
          }}
        />
      </div>
    );
  }

  private _show(state: typeof this._state): void {
    this._state = state;
    this._redraw();
  }

  /**
   * With 'Ann' saved, '' and 'Ann' give false and 'Anna' gives true. The comparison is exact: a
   * change of case or an added space counts as new.
   */
  private _isNameNew(): boolean {
    return this._name !== '' && this._name !== this._savedName;
  }

  private _saveName(event: Event): void {
    event.preventDefault();
    // The submit event is not tied to the button's state here, so an empty or unchanged name is
    // turned away once more before a request is made.
    if (!this._isNameNew()) return;
    // Kept apart from _name, which may change while the request runs. If 'Anna' is sent and the
    // field reads 'Annabel' when the answer comes, 'Anna' becomes the saved name and 'Annabel' can
    // still be saved.
    const name = this._name;
    this._follow(this._controller.userController.setName({ name, lang: this._lang }), () => {
      this._showsSaved = true;
      // Makes _isNameNew false for the name just sent, so the save button turns off together with
      // the notice coming up.
      this._savedName = name;
      this._redraw();
      setTimeout(() => {
        this._showsSaved = false;
        this._redraw();
      }, savedNoticeTime);
    });
  }

  /** The account goes when the user follows the mailed link, also if the dialog is closed by then. */
  private _logoutSoon(): void {
    // Taken now, so that the timer below works without this view, which may be gone when it fires.
    const { userController, dispatch } = this._controller;
    // Shown before the timer starts, so that the user learns of the mail before being logged out.
    this._show('delete-email-sent');
    setTimeout(() => {
      // The dialog closes only after the logout has succeeded; if that fails, this code leaves it
      // open.
      userController.logout().done(() => dispatch({ type: 'close-modal' }));
    }, logoutDelay);
  }
}
