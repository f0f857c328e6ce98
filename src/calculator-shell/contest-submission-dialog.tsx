/** The dialog with which students enter the open graph in the art contest. */
import '#styles/spinner.css';
import '#styles/toggle-option.css';
import './contest-submission-dialog.css';
import countries from '#data/list-of-countries.json';
import { alert } from '#lib/aria';
import { SelectableInput } from '#lib/selectable-input';
import { Class, For, If, IfElse, Input, SwitchUnion } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import { SearchableDropdown } from '#lmrview-helpers/searchable-dropdown';
import { submitArtContestEntry } from '#main/account_backend';
import { baseURL } from '#main/backend';
import {
  getArticleURL,
  getFormURL,
  getPopulatedFormURL,
} from './contest-submission-dialog/addresses';
import type { HeaderController } from './controller';
import { Modal } from './modal';

/**
 * The name is id and label alike, so the chosen value can be looked up in regulatedCountries and
 * sent as it is.
 */
const countryOptions = countries.map((name) => ({ id: name, label: name }));

/** Their students must enter through a teacher or guardian. */
const regulatedCountries = new Set([
  ...['Austria', 'Bulgaria', 'Cyprus', 'Czech Republic', 'France', 'Greece', 'Italy', 'Lithuania'],
  ...['Spain', 'Croatia', 'Germany', 'Hungary', 'Ireland', 'Luxembourg', 'Netherlands', 'Poland'],
  ...['Romania', 'Slovakia', 'Slovenia'],
]);

/**
 * Everything is optional because the answers come in step by step. An entry is sent only when all
 * five are there, see isSubmitButtonDisabled().
 */
interface Answers {
  country?: string;
  ageGroup?: string;
  name?: string;
  email?: string;
  consent?: boolean;
}

/**
 * The screen is not stored: getScreen() works it out from the flags of the dialog each time.
 */
type Screen =
  | 'saving'
  | 'save-failed'
  | 'submit-failed'
  | 'submitting'
  | 'submitted'
  | 'form'
  | 'ask-intention';

/**
 * Leads from the opening question to a sent entry. chooseSubmitThisGraph() settles which graph is
 * entered and saves a copy where needed, the form gathers selectedData, and submitEntry() sends
 * both. The handlers change plain fields and then call _refresh(), upon which the functions in the
 * templates read them again. A field changed without that call would leave the old screen
 * standing.
 */
export class ContestSubmissionDialog extends Class<{ controller: () => HeaderController }> {
  /**
   * The fields marked with ! get their values in init(), not in a constructor.
   */
  controller!: HeaderController;
  selectedData!: Answers;
  /** The user chose to enter the open graph. */
  userOwnsGraph!: boolean;
  /**
   * True from the sending until the answer is dealt with. It also blocks a second entry in the
   * meantime, through isSubmitButtonDisabled().
   */
  isSubmittingEntry!: boolean;
  /** The graph to enter, once its address is known. */
  overwriteGraphURL: string | undefined;
  saveInProgress!: boolean;
  didSaveFail!: boolean;
  didSubmissionFail!: boolean;
  didSubmissionSucceed!: boolean;

  override init() {
    this.controller = this.props.controller();
    this.selectedData = {};
    this.userOwnsGraph = false;
    this.isSubmittingEntry = false;
    this.saveInProgress = false;
    this.didSaveFail = false;
    this.didSubmissionFail = false;
    this.didSubmissionSucceed = false;
    const { state } = this.controller;
    this.overwriteGraphURL = state.artContestURLFromShareMenu;
    // The address is meant for this opening alone. Left in the shared state, it would be entered
    // again when the dialog is next opened from the top bar.
    state.artContestURLFromShareMenu = undefined;
    this._log('open-modal', { from: this.overwriteGraphURL ? 'share' : 'top-bar' });
  }

  template() {
    return (
      <Modal controller={this.props.controller}>
        <div class="lmr-contest-submission-dialog">
          {SwitchUnion(() => this.getScreen(), {
            saving: () => this._renderNotice('label-saving-graph', 'lmr-spinner'),
            'save-failed': () => this._renderNotice('error-save-art-contest'),
            submitting: () => this._renderNotice('label-submitting', 'lmr-spinner'),
            'submit-failed': () => this._renderNotice('error-submitting'),
            submitted: () => this._renderSuccess(),
            form: () => this._renderForm(),
            'ask-intention': () => this._renderQuestion(),
          })}
        </div>
      </Modal>
    );
  }

  /**
   * The first flag that holds wins, so the order matters: work in progress and failures cover the
   * form, although userOwnsGraph is still true beneath them. The form needs the login as well as
   * the choice, so after a logout the next refresh leads back to the question.
   */
  getScreen(): Screen {
    if (this.saveInProgress) return 'saving';
    if (this.didSaveFail) return 'save-failed';
    if (this.didSubmissionFail) return 'submit-failed';
    if (this.isSubmittingEntry) return 'submitting';
    if (this.didSubmissionSucceed) return 'submitted';
    return this.userOwnsGraph && this.controller.isLoggedIn() ? 'form' : 'ask-intention';
  }

  // The graph

  getCannotSubmitReason(): string | undefined {
    const { controller } = this;
    // The login is asked for first: a visitor who is not logged in gets this notice even if the
    // graph is too simple as well. The result undefined means that the graph can be entered.
    if (!controller.isLoggedIn()) return this._text('text-art-contest-notice-login');
    if (controller.isGraphComplexEnoughForContest()) return undefined;
    return this._text('text-art-contest-notice-default');
  }

  /** An entry is a saved graph: one with unsaved changes is saved first, as a copy. */
  chooseSubmitThisGraph() {
    const { graphsController } = this.controller;
    // In both cases the graph already has an address. The address of a saved copy also stays in
    // overwriteGraphURL when the user goes back to the opening screen, so choosing again does not
    // save a second copy.
    if (this.overwriteGraphURL || !graphsController.hasUnsavedChanges()) {
      this.userOwnsGraph = true;
      this._refresh();
      this._log('choose-form');
      return;
    }
    // Set before the request starts, so that the refresh below shows the spinner in place of the
    // button and the graph is not saved twice.
    this.saveInProgress = true;
    this._log('save-sending');
    this._refresh();
    // jQuery runs these callbacks in the order in which they were added. The result is therefore
    // stored before always() ends the saving and draws, and the user goes from the spinner
    // straight to the form or to the error.
    graphsController
      .shareGraph()
      .done((graph) => {
        this.didSaveFail = false;
        this.userOwnsGraph = true;
        this.overwriteGraphURL = makeGraphURL(graph.hash);
        this._log('save-success', { url: this.overwriteGraphURL });
      })
      .fail(() => {
        this.didSaveFail = true;
        this._log('save-failed');
      })
      .always(() => {
        this.saveInProgress = false;
        this._refresh();
      });
  }

  /**
   * A shared address or a saved copy goes before the current graph: after a copy with the hash
   * 'copy' was saved, the entry is /calculator/copy even if currentGraph still has another hash.
   */
  getGraphURL(): string {
    return (
      this.overwriteGraphURL ?? makeGraphURL(this.controller.graphsController.currentGraph?.hash)
    );
  }

  /**
   * Name and email are kept, while country, age group and consent are dropped. The address of the
   * graph stays too.
   */
  returnToOpeningScreen() {
    const { name, email } = this.selectedData;
    this.userOwnsGraph = false;
    this.selectedData = { name, email };
    this._refresh();
  }

  // The answers

  getAgeGroupKeys(): string[] {
    // The keys are sent as the age group and also complete the text ids, as in label-age-15-16, so
    // a new key needs a text of its own.
    return ['13-14', '15-16', '17-18'];
  }

  /** Without a name the choice is cleared. The other answers start anew. */
  setSelectedCountry(country?: string) {
    const { name, email } = this.controller.userController;
    // Name and email come from the account each time, so what the user typed over them for an
    // earlier country is lost. Leaving out age group and consent clears both.
    this.selectedData = { country, name, email };
    this._refresh();
    this._log('select-country', { country });
  }

  selectAgeGroup(ageGroup: string) {
    // A second tap on the chosen group is neither logged nor drawn.
    if (ageGroup === this.selectedData.ageGroup) return;
    this._answer({ ageGroup });
    this._log('select-age', { ageGroup });
  }

  toggleConsent() {
    // Consent starts as undefined, so the first toggle gives true.
    const consent = !this.selectedData.consent;
    this._answer({ consent });
    this._log('toggle-consent', { consent });
  }

  /**
   * Each step opens the next: Canada brings up the age groups, and an age group the consent part.
   * France shows the link for a teacher instead. As the consent part holds the submit button and
   * depends on this method, such an entry cannot be sent from here.
   */
  shouldShowAgeOptions(): boolean {
    return Boolean(this.selectedData.country) && !this.shouldShowManualFormLink();
  }

  shouldShowConsentOptions(): boolean {
    return this.shouldShowAgeOptions() && Boolean(this.selectedData.ageGroup);
  }

  shouldShowManualFormLink(): boolean {
    // Without a country the empty string is looked up, which is not in the set, so the link stays
    // hidden.
    return regulatedCountries.has(this.selectedData.country ?? '');
  }

  isSubmitButtonDisabled(): boolean {
    const { country, ageGroup, email, name, consent } = this.selectedData;
    // An empty string counts as missing, so clearing the name or the email disables the button
    // again.
    return this.isSubmittingEntry || !(country && ageGroup && email && name && consent);
  }

  submitEntry() {
    // The button is a div that is only marked as disabled. Taps on it still arrive here and have
    // to be turned away.
    if (this.isSubmitButtonDisabled()) return;
    this.didSubmissionFail = false;
    this.isSubmittingEntry = true;
    // The defaults are for the types: the check above has already refused missing or empty
    // answers.
    const { country = '', ageGroup = '', email = '', name = '' } = this.selectedData;
    const url = this.getGraphURL();
    const lang = this.controller.getLanguage();
    // Name and email are left out so that this object can be logged as it stands. They are added
    // only in the call to the server.
    const entry = { url, ageGroup, country, overwrite: true, lang };
    this._refresh();
    // Who the visitor is stays out of the usage events.
    this._log('submit-sending', entry);
    submitArtContestEntry({ ...entry, name, email })
      .done(({ success, previousSubmissionURL }) => {
        if (previousSubmissionURL) return;
        if (success) this._takeSuccess();
        else this._takeFailure();
      })
      .fail(() => this._takeFailure())
      .always(() => {
        // Runs after the handlers above, so a single refresh shows the outcome together with the
        // end of the sending.
        this.isSubmittingEntry = false;
        this._refresh();
      });
  }

  private _takeSuccess() {
    this.didSubmissionSucceed = true;
    // This alert is the one imported from #lib/aria, not the browser's own, which would halt the
    // page.
    alert(this._text('text-art-contest-success'));
    this._log('submit-success');
  }

  private _takeFailure() {
    this.didSubmissionFail = true;
    alert(this._text('error-submitting'));
    this._log('submit-failed');
  }

  /**
   * Adds to the answers given so far, whereas setSelectedCountry() replaces them.
   */
  private _answer(answers: Answers) {
    this.selectedData = { ...this.selectedData, ...answers };
    this._refresh();
  }

  private _refresh() {
    // The dialog may be closed while a graph is being saved or an entry sent. The late callbacks
    // then still set their fields, but there is nothing left to draw.
    if (this._isMounted) this.update();
  }

  /**
   * The payload is passed on as it is, so callers must keep name and email out of it. The event
   * 'select-age' is logged as 'art-contest::select-age'.
   */
  private _log(event: string, payload: object = {}) {
    this.controller.logJSON(`art-contest::${event}`, payload);
  }

  /**
   * Adds the common prefix: 'label-success' stands for 'account-shell-label-success'. A search for
   * the full id therefore finds no use in this class.
   */
  private _text(id: string): string {
    return this.controller.s(`account-shell-${id}`);
  }

  // The screens

  private _renderNotice(text: string, mark = '') {
    // The live region lets screen readers announce the notice without moving the focus. Without a
    // mark there is only the text, as in the two error notices.
    return (
      <div class="lmr-contest-notice" aria-live="polite" aria-atomic="true">
        {mark ? <div class={mark} /> : null}
        {() => this._text(text)}
      </div>
    );
  }

  private _renderSuccess() {
    return (
      <div class="lmr-contest-notice" aria-live="polite" aria-atomic="true">
        <i class="lmr-icon-check" aria-hidden="true" />
        <b>{() => this._text('label-success')}</b>
        <div>{() => this._text('text-art-contest-success')}</div>
      </div>
    );
  }

  private _renderQuestion() {
    // Asked anew on each call, so the links can follow a change of language. Without a
    // languageController the address functions are given an empty string.
    const getLanguage = () => this.controller.languageController?.getLanguage() ?? '';
    return (
      <div>
        <h1 id="lmr-dialog-title">{() => this._text('heading-math-art-contest')}</h1>
        <p>
          {() => this._text('text-art-contest-about')}{' '}
          <a
            href={() => getArticleURL(getLanguage())}
            target="_blank"
            didMount={(node) => node.focus()}
            rel="noopener"
          >
            {() => this._text('link-learn-more-art-contest')}
          </a>
        </p>
        {IfElse(() => this.getCannotSubmitReason() === undefined, {
          true: () => (
            <div
              class="lmr-btn-blue lmr-contest-main-button"
              role="button"
              tabindex="0"
              onTap={() => this.chooseSubmitThisGraph()}
            >
              {() => this._text('button-submit-graph')}
            </div>
          ),
          false: () => (
            <p class="lmr-cannot-submit-reason">{() => this.getCannotSubmitReason() ?? ''}</p>
          ),
        })}
        <p class="lmr-submit-for-others">
          {() => this._text('text-contest-submit-for-others')}{' '}
          <a href={() => getFormURL(getLanguage())} target="_blank" rel="noopener">
            {() => this._text('button-submit-for-others')}
          </a>
        </p>
      </div>
    );
  }

  /**
   * The parts appear one below the other as the answers come in. The focus is put on the back
   * button because the button that led here is gone with the opening screen.
   */
  private _renderForm() {
    return (
      <div>
        <h1 id="lmr-dialog-title">
          <span
            class="lmr-icon-btn lmr-contest-back"
            role="button"
            tabindex="0"
            aria-label={() => this._text('narration-back')}
            didMount={(node) => node.focus()}
            onTap={() => this.returnToOpeningScreen()}
          >
            <i class="lmr-icon-arrow-left" aria-hidden="true" />
          </span>
          {() => this._text('heading-submit-graph')}
        </h1>
        <h2>{() => this._text('heading-country')}</h2>
        {IfElse(() => this.selectedData.country, {
          true: () => this._renderCountry(),
          // Choosing and cancelling both end in setSelectedCountry(), so a cancelled search also
          // resets name and email to those of the account.
          false: () => (
            <SearchableDropdown
              options={() => countryOptions}
              onChange={({ value }) => this.setSelectedCountry(value)}
              onCancel={() => this.setSelectedCountry()}
              renderWithInput={true}
              placeholder={() => this._text('label-country-placeholder')}
            />
          ),
        })}
        <If predicate={() => this.shouldShowAgeOptions()}>{() => this._renderAgeGroups()}</If>
        <If predicate={() => this.shouldShowConsentOptions()}>{() => this._renderConsent()}</If>
        <If predicate={() => this.shouldShowManualFormLink()}>
          {() => (
            <div>
              <p>{() => this._text('text-local-regulations-notice')}</p>
              <SelectableInput
                controller={this.props.controller}
                link={() =>
                  getPopulatedFormURL(this.selectedData.country ?? '', this.getGraphURL())
                }
              />
            </div>
          )}
        </If>
      </div>
    );
  }

  /**
   * Takes the place of the dropdown once a country is chosen. Clearing it brings the dropdown back
   * and removes the parts below, which all depend on the country.
   */
  private _renderCountry() {
    return (
      <div class="lmr-chosen-country">
        {() => this.selectedData.country ?? ''}
        <div
          class="lmr-btn"
          role="button"
          tabindex="0"
          aria-label={() => this._text('narration-clear-selected-country')}
          onTap={() => this.setSelectedCountry()}
        >
          {() => this._text('button-clear')}
        </div>
      </div>
    );
  }

  private _renderAgeGroups() {
    // Class and aria-checked both ask this function, so what is seen and what is read out agree.
    const isSelected = (key: string) => this.selectedData.ageGroup === key;
    return (
      <div>
        <h2>{() => this._text('heading-age-bracket')}</h2>
        <For each={() => this.getAgeGroupKeys()}>
          <div class="lmr-age-groups" role="radiogroup" aria-label="Age Group">
            {(key: string) => (
              <div
                class={() => ({
                  'lmr-toggle-option lmr-age-group': true,
                  'lmr-is-selected': isSelected(key),
                })}
                role="radio"
                tabindex="0"
                aria-checked={() => (isSelected(key) ? 'true' : 'false')}
                onTap={() => this.selectAgeGroup(key)}
              >
                {() => this._text(`label-age-${key}`)}
              </div>
            )}
          </div>
        </For>
      </div>
    );
  }

  /**
   * The two fields start with the name and email of the account. Edits go into selectedData and so
   * into this entry, not back to the userController.
   */
  private _renderConsent() {
    return (
      <div>
        <h2>{() => this._text('heading-name-email')}</h2>
        <Input
          class="lmr-text-field lmr-contact"
          type="text"
          placeholder={() => this._text('label-full-name')}
          aria-label={() => this._text('label-full-name')}
          value={() => this.selectedData.name}
          onInput={(name) => this._answer({ name })}
        />
        <Input
          class="lmr-text-field lmr-contact"
          type="text"
          placeholder={() => this._text('label-email-address')}
          aria-label={() => this._text('label-email-address')}
          value={() => this.selectedData.email}
          onInput={(email) => this._answer({ email })}
        />
        <Checkbox
          checked={() => Boolean(this.selectedData.consent)}
          onChange={() => this.toggleConsent()}
          ariaLabel={() => this._text('text-art-contest-copyright-agreement')}
        >
          {() => this._text('text-art-contest-copyright-agreement')}
        </Checkbox>
        <div
          class={() => ({
            'lmr-btn-blue': true,
            'lmr-contest-main-button': true,
            'lmr-disabled': this.isSubmitButtonDisabled(),
          })}
          role="button"
          tabindex="0"
          aria-disabled={() => (this.isSubmitButtonDisabled() ? 'true' : 'false')}
          onTap={() => this.submitEntry()}
        >
          {() => this._text('button-submit-graph')}
        </div>
      </div>
    );
  }
}

/**
 * An empty baseURL also falls back to the origin of the page, which ?? would not do. The hash
 * 'copy' gives the origin followed by /calculator/copy, and a missing hash leaves the address
 * ending in /calculator/.
 */
function makeGraphURL(hash = ''): string {
  return `${baseURL || window.location.origin}/calculator/${hash}`;
}
