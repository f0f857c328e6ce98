/** The dialog in which a visitor makes an account, here or with the account of another site. */
import { SwitchUnion } from '#lmrview';
import { Localize } from '#shared/lmrviews/localize';
import { AccountView, type AccountViewProps } from './account-view';
import { ExternalLoginButtons } from './external-login-buttons';
import { ActionLink, TabList } from './form-pieces';
import { SharedCheckbox } from './shared-checkbox';
import { SharedCookieNotice } from './shared-cookie-notice';

/**
 * A getter, read when the account is created, so the value at that moment counts and not the one
 * at opening.
 */
interface SignupProps extends AccountViewProps {
  teacher: () => boolean;
}

type Tab = 'external-account' | 'email-address';

/**
 * These strings serve both as the names by which FormData finds the fields and as the keys of the
 * registration, so they have to match the names given to _field in _emailTab. A new field has to
 * be added here, to the starting texts in init and to the form.
 */
const fieldNames = ['email', 'name', 'password'] as const;
type FieldName = (typeof fieldNames)[number];

export class SharedSignupModal extends AccountView<SignupProps> {
  private _tabs!: Tab[];
  private _tab!: Tab;
  /**
   * Held here and not in the boxes, so that both ticks survive a change of tab, which builds the
   * boxes again.
   */
  private _hasConsented!: boolean;
  private _hasAcceptedTerms!: boolean;
  /** There while the tab of the form is shown. */
  private _form: HTMLFormElement | undefined;

  override init() {
    super.init();
    const hasOtherSites = this._controller.getSignInSites().length > 0;
    // Without other sites the list has one entry and the form is shown straight away; with them
    // their tab comes first and is the one opened.
    this._tabs = hasOtherSites ? ['external-account', 'email-address'] : ['email-address'];
    this._tab = this._tabs[0];
    // All three keys have to be there: _readForm hands out this object before the form is mounted,
    // and submitEnabled tests its values with `every`, which is true for an empty object.
    this._texts = { email: '', name: '', password: '' };
    this._hasConsented = false;
    this._hasAcceptedTerms = false;
  }

  template() {
    const controller = this._controller;
    // The tab's name is part of the message key: 'email-address' asks for
    // 'shared-button-email-address-wide' and its narrow twin. Renaming a tab therefore needs new
    // messages.
    const title = (tab: Tab) => ({
      wide: controller.s(`shared-button-${tab}-wide`),
      narrow: controller.s(`shared-button-${tab}-narrow`),
    });
    return this._dialog(
      'shared-title-signup',
      'lmr-shared-signup-dialog',
      <p class="lmr-shared-account-prompt">
        {this._text('shared-prompt-already-have-account')}{' '}
        <ActionLink text={this._text('shared-button-login')} onTap={this._leadTo('login')} />.
      </p>,
      <TabList
        titles={() => this._tabs.map(title)}
        selected={() => this._tabs.indexOf(this._tab)}
        onSelect={(index) => {
          // The index counts in _tabs, from which the titles were made in the same order.
          this._tab = this._tabs[index];
          this._redraw();
        }}
      />,
      SwitchUnion(() => this._tab, {
        'external-account': () => this._externalTab(),
        'email-address': () => this._emailTab(),
      }),
      <SharedCookieNotice i18n={controller} />,
    );
  }

  /**
   * Signing up through another site needs the same two ticks as the form. There are no text fields
   * here, and the buttons stay unavailable until _hasAgreed is true.
   */
  private _externalTab() {
    const { controller, teacher } = this.props;
    return (
      <div class="lmr-shared-tab-content">
        {this._checkboxes()}
        <ExternalLoginButtons
          controller={controller}
          fromUI="create"
          teacher={teacher}
          isAvailable={() => this._hasAgreed()}
          getText={(site) => {
            // Tells on the button itself why it is off: until both boxes are ticked its text asks
            // for consent, and then it offers the sign-up.
            const prompt = this._hasAgreed() ? 'sign-up' : 'please-consent-to-sign-up';
            return controller().s(`shared-prompt-${prompt}-with-${site}`);
          }}
        />
      </div>
    );
  }

  private _emailTab() {
    return (
      <div class="lmr-shared-tab-content">
        {this._errorList()}
        <form
          class="lmr-shared-action-submit"
          onMount={(node) => {
            // Gives _readForm the real element, since it reads the fields and not the state of the
            // view.
            this._form = node as HTMLFormElement;
          }}
          willUnmount={() => {
            // Cleared on leaving the tab, so that _readForm falls back to _texts and does not read
            // a form that is no longer on the page.
            this._form = undefined;
          }}
          onSubmit={(event) => this._onSubmit(event)}
        >
          {this._field(
            'email',
            'shared-label-email',
            'email',
            () => this._controller.getModalDevice() !== 'touch',
          )}
          {this._field('name', 'shared-label-name-or-nickname', 'name')}
          {this._field('password', 'shared-label-password', 'new-password')}
          {this._checkboxes()}
          {this._submitButton('shared-button-create-account', () => this.submitEnabled())}
        </form>
      </div>
    );
  }

  /**
   * Used by both tabs. The boxes keep no state of their own: each change goes to this view, and
   * the redraw lets the buttons that depend on _hasAgreed follow.
   */
  private _checkboxes() {
    const consentText = this._text('shared-message-consent-text');
    return (
      <div class="lmr-shared-consent-boxes">
        <SharedCheckbox
          checked={() => this._hasConsented}
          ariaLabel={consentText}
          onChange={(checked) => {
            this._hasConsented = checked;
            this._redraw();
          }}
        >
          {consentText}
        </SharedCheckbox>
        <SharedCheckbox
          checked={() => this._hasAcceptedTerms}
          ariaLabel={this._text('shared-narration-privacy-policy-agreement')}
          onChange={(checked) => {
            this._hasAcceptedTerms = checked;
            this._redraw();
          }}
        >
          <div class="lmr-shared-terms-notice">
            <Localize i18n={this._controller} key="shared-message-privacy-notice">
              I have read, understand, and accept the{' '}
              <a class="lmr-shared-blue-link" href="/terms" target="_blank" rel="noopener">
                Terms of Service
              </a>{' '}
              and{' '}
              <a class="lmr-shared-blue-link" href="/privacy" target="_blank" rel="noopener">
                Privacy Policy
              </a>
              .
            </Localize>
          </div>
        </SharedCheckbox>
      </div>
    );
  }

  private _hasAgreed(): boolean {
    return this._hasConsented && this._hasAcceptedTerms;
  }

  /** What stands in the fields: the browser may have filled them in without a word. */
  private _readForm(): Record<FieldName, string> {
    // While the tab is being built, they are about to show these.
    if (!this._form) return this._texts;
    // Made anew at each call, so it holds the values of this moment.
    const data = new FormData(this._form);
    // A field that is not found gives null and becomes '', which submitEnabled treats as not
    // filled in. String() also narrows the type, since FormData may hold files.
    const entries = fieldNames.map((name) => [name, String(data.get(name) ?? '')]);
    return Object.fromEntries(entries);
  }

  submitEnabled(): boolean {
    if (!this._hasAgreed()) return false;
    return Object.values(this._readForm()).every((text) => text !== '');
  }

  private _onSubmit(event: Event): void {
    event.preventDefault();
    // Judged at the moment of submitting, because the fields may have changed since the button was
    // last drawn.
    if (this.submitEnabled() && !this._isSubmitting) this.submitForm();
  }

  submitForm(): void {
    const teacher = this.props.teacher();
    // Spreading makes a copy, so edits during the request do not change what is sent. The texts
    // come from the form and not from _texts, which may lack what the browser filled in.
    const registration = { ...this._readForm(), teacher, lang: this._lang };
    this._follow(this._controller.userController.createAccount(registration), () => {
      // The question for consent may have taken the place of this dialog.
      if (this._isMounted) this._close();
    });
  }
}
