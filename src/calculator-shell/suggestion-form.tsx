/** Sends a question or suggestion by mail, with the graph that it is about. */
import { Class, For, If, Input, Textarea } from '#lmrview';
import { emailFeedback } from '#main/calculator_backend';
import type { Controller } from './controller';

/** In milliseconds. */
const thanksTime = 2000;

/**
 * Typing fills plain fields, _submit() sends them, and its callbacks turn the outcome into errors
 * or a thank-you. The form starts as one low box; the buttons, and the email field for users who
 * are not logged in, come with the first focus. A failed sending leaves the text in place, so the
 * user can send it again.
 */
export class SuggestionForm extends Class<{ controller: () => Controller }> {
  private _errors!: string[];
  private _isSending!: boolean;
  private _isExpanded!: boolean;
  private _wasSent!: boolean;
  private _email!: string;
  private _message!: string;

  override init() {
    this._errors = [];
    this._isSending = false;
    this._isExpanded = false;
    this._wasSent = false;
    this._email = '';
    this._message = '';
  }

  template() {
    const { s } = this.props.controller();
    return (
      <div class="lmr-suggestions">
        <For each={() => this._errors}>
          <div class="template-errors" role="alert">
            {(error: string) => <div class="errors">{error}</div>}
          </div>
        </For>
        <If predicate={() => this._wasSent}>
          {() => (
            <div class="lmr-feedback-email-sent" role="status">
              {() => s('account-shell-text-feedback-sent')}
            </div>
          )}
        </If>
        <form
          class="lmr-action-submit"
          onSubmit={(event) => {
            // Keeps the browser from submitting the form itself, which would load a page in place
            // of the calculator.
            event.preventDefault();
            this._submit();
          }}
        >
          <Textarea
            class="lmr-text-field"
            name="message"
            aria-label={() => s('account-shell-label-feedback-placeholder')}
            placeholder={() => s('account-shell-label-feedback-placeholder')}
            style={() => ({ height: this._isExpanded ? '80px' : '33px' })}
            value={() => this._message}
            onInput={(text) => {
              // No redraw here: the box already shows what was typed.
              this._message = text;
            }}
            onFocus={() => {
              this._isExpanded = true;
              this._redraw();
            }}
          />
          <If predicate={() => this._isExpanded}>{() => this._expansion()}</If>
        </form>
      </div>
    );
  }

  private _expansion() {
    // The functions taken out here are called without the controller in front, so they must not
    // depend on it as their receiver.
    const { s, userController, dispatch } = this.props.controller();
    return (
      <div class="lmr-suggestions-expansion">
        <If predicate={() => !userController.isLoggedIn()}>
          {() => (
            <label>
              {() => s('account-shell-label-feedback-email')}{' '}
              <i>({() => s('account-shell-label-optional')})</i>
              <Input
                name="anonymous-email"
                class="lmr-text-field lmr-anonymous-email"
                type="email"
                autocomplete="email"
                placeholder={() => s('account-shell-label-email-address')}
                value={() => this._email}
                onInput={(text) => {
                  this._email = text;
                }}
              />
            </label>
          )}
        </If>
        <div class="lmr-feedback-btns">
          <a
            class="lmr-btn-light-gray lmr-action-closesuggestion"
            role="link"
            tabindex="0"
            onTap={() => dispatch({ type: 'toggle-menu', payload: 'none' })}
          >
            {() => s('account-shell-button-cancel')}
          </a>
          <button class="lmr-btn-green" type="submit" name="submit">
            {() => s('account-shell-button-send-feedback')}
          </button>
        </div>
        <If predicate={() => this._isSending}>
          {() => (
            <div class="template-processing">
              <span class="lmr-spinner-dark" /> {() => s('account-shell-label-feedback-sending')}
            </div>
          )}
        </If>
      </div>
    );
  }

  /**
   * Draws the result of the check before any request. A message of blanks trims to '', which sets
   * one error, leaves _isSending false and ends here; 'Hi ' goes out as 'Hi' while the spinner
   * shows.
   */
  private _submit(): void {
    const { s, raw, api, userController, parseJSONErrors } = this.props.controller();
    const message = this._message.trim();
    // A new attempt removes an earlier thank-you at once.
    this._wasSent = false;
    this._errors = message === '' ? [s('account-shell-error-feedback-empty')] : [];
    this._isSending = message !== '';
    this._redraw();
    if (message === '') return;
    // The graph is taken as it is at this moment. For a logged-in user the address stays empty,
    // even when one was typed before logging in.
    emailFeedback({
      message,
      state: JSON.stringify(api.getState()),
      userAgent: navigator.userAgent,
      'anonymous-email': userController.isLoggedIn() ? '' : this._email,
    })
      .done(() => this._thank())
      .fail((failed) => {
        // Several errors may come out as the same text; the Set shows each text once and keeps
        // their order.
        this._errors = [...new Set(parseJSONErrors(failed).map((text) => raw(text)))];
      })
      .always(() => {
        // Runs after _thank() or the error handler, so this one redraw shows their changes too.
        this._isSending = false;
        this._redraw();
      });
  }

  /**
   * Clears the fields only after success and leaves the redraw to the last callback of _submit().
   * The notice goes after thanksTime, 2000 ms, and needs a redraw of its own by then.
   */
  private _thank(): void {
    this._wasSent = true;
    this._message = '';
    this._email = '';
    this._isExpanded = false;
    setTimeout(() => {
      this._wasSent = false;
      this._redraw();
    }, thanksTime);
  }

  /** The menu may have been closed meanwhile. */
  private _redraw(): void {
    if (this._isMounted) this.update();
  }
}
