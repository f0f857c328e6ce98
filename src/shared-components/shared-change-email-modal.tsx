/** The dialog behind the mailed link: a new address, confirmed with the password. */
import { If } from '#lmrview';
import loadData from '#main/load_data';
import { AccountView } from './account-view';
import { ActionButton } from './form-pieces';
import { SharedCheckbox } from './shared-checkbox';

/**
 * The HTTP status for a new address that already belongs to an account.
 */
const conflict = 409;

export class SharedChangeEmailModal extends AccountView {
  /** Links are passed on: whoever is logged in to another account is asked whether they mean this one. */
  private _isOfOther!: boolean;
  /**
   * Part of _isComplete in every case, even when the question is not shown.
   */
  private _hasAgreed!: boolean;

  override init() {
    super.init();
    const { userController } = this._controller;
    const email = loadData?.emailToChange;
    // Stays false when the page names no address or nobody is logged in, so the question appears
    // just for two differing addresses.
    this._isOfOther =
      email !== undefined && userController.isLoggedIn() && userController.getEmail() !== email;
    // Without a question there is no box to tick, so agreement has to start as true or the form
    // could never be complete.
    this._hasAgreed = !this._isOfOther;
  }

  template() {
    return this._dialog(
      'shared-title-change-email-address',
      'lmr-shared-change-email',
      <p>{() => loadData?.emailToChange ?? ''}</p>,
      <p>{this._text('shared-message-set-new-email-address')}</p>,
      <form
        method="post"
        class="lmr-shared-email-form-container"
        onSubmit={(event) => this._submit(event)}
      >
        {this._field('newEmail', 'shared-label-new-email-address', 'email', () =>
          this._controller.wasModalOpenedWithKeyboard(),
        )}
        {this._field('password', 'shared-label-password', 'current-password')}
        {this._errorList()}
        <If predicate={() => this._isOfOther}>{() => this._question()}</If>
        <ActionButton
          text={this._text('shared-button-change-email-and-password')}
          color="blue"
          isAvailable={() => this._isComplete()}
        />
      </form>,
    );
  }

  private _question() {
    // The assertions on loadData hold because this is drawn only when _isOfOther is true, which
    // requires an emailToChange.
    const text = this._text('account-shell-text-go-on-as', () => ({
      name: this._controller.userController.getEmail(),
      email: loadData!.emailToChange!,
    }));
    return (
      <SharedCheckbox
        checked={() => this._hasAgreed}
        ariaLabel={text}
        onChange={(checked) => {
          this._hasAgreed = checked;
          this._redraw();
        }}
      >
        {text}
      </SharedCheckbox>
    );
  }

  /**
   * A field never typed in is undefined and an emptied one is '', and both count as incomplete.
   */
  private _isComplete(): boolean {
    return Boolean(this._texts.newEmail && this._texts.password && this._hasAgreed);
  }

  private _submit(event: Event): void {
    // Otherwise the browser would post the form itself and leave the page.
    event.preventDefault();
    // The button is dimmed through attributes that do not stop a form from being submitted, for
    // example with Enter in a field, so the check is repeated here.
    if (!this._isComplete()) return;
    const { userController, parseJSONErrors } = this._controller;
    const { newEmail, password } = this._texts;
    const changeToken = userController.getEmailChangeToken() ?? '';
    // A 409 gets the fixed sentence below, while any other failure, such as a 400, is told through
    // parseJSONErrors.
    this._follow(
      userController.setEmail({ changeToken, password, newEmail, lang: this._lang }),
      () => {
        // Reached only on success. A refused change leaves the dialog, the typed texts and the
        // address of the page as they are, so the user can try again.
        this._close();
        // The token has done its work and must not stay in the address.
        window.history.replaceState(window.history.state, '', window.location.pathname);
      },
      (failed) =>
        failed.status === conflict
          ? ['Sorry, someone has already registered with this email address.']
          : parseJSONErrors(failed),
    );
  }
}
