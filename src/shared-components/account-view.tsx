import type { Controller, ModalName } from '#calculator-shell/controller';
import { type Child, Class, IfElse, Input } from '#lmrview';
import type { FailedRequest, Reply } from '#main/backend';
import type { TapEvent } from '#touchtracking';
import { ActionButton, progressIndicator } from './form-pieces';
import { Modal } from './modal';
import { SharedAccountModalErrors } from './shared-account-modal-errors';

export interface AccountViewProps {
  controller: () => Controller;
}

/** The types of the fields by what browsers fill them in with. */
const fieldTypes = {
  email: 'email',
  name: 'text',
  'current-password': 'password',
  'new-password': 'password',
};

/**
 * What the account dialogs and their sections have in common: the frame, the fields with what the user
 * types, and a request that is under way or was refused.
 */
export abstract class AccountView<
  Props extends AccountViewProps = AccountViewProps,
> extends Class<Props> {
  /** By the names of the fields. */
  protected _texts!: Record<string, string>;
  protected _isSubmitting!: boolean;
  protected _errors!: string[];

  override init() {
    this._texts = {};
    this._isSubmitting = false;
    this._errors = [this._controller.getModalStartingError()].filter(Boolean);
  }

  protected get _controller(): Controller {
    return this.props.controller();
  }

  /** Every request names the language for the server's texts and mails. */
  protected get _lang(): string {
    return this._controller.getLanguage();
  }

  /** A getter of a message, for use in templates. */
  protected _text(key: string, getVars?: () => Record<string, string>): () => string {
    return () => this._controller.s(key, getVars?.());
  }

  /** A message that names the user's address. */
  protected _textWithAddress(key: string, variable = 'emailAddress'): () => string {
    return this._text(key, () => ({ [variable]: this._controller.userController.getEmail() }));
  }

  protected _dialog(title: string, className: string, ...content: Child[]) {
    return (
      <Modal
        i18n={this._controller}
        title={this._text(title)}
        size="narrow"
        showX={true}
        onClose={() => this._close()}
      >
        <div class={`${className} lmr-shared-account-dialog`}>{content}</div>
      </Modal>
    );
  }

  /** A field that the browser wants filled in before it submits the form. */
  protected _field(
    name: string,
    label: string,
    autocomplete: keyof typeof fieldTypes,
    takesFocus = () => false,
  ) {
    return (
      <label class="lmr-shared-field">
        <span>{this._text(label)}</span>
        <Input
          class="lmr-text-field"
          type={fieldTypes[autocomplete]}
          name={name}
          aria-label={this._text(label)}
          aria-required="true"
          required={true}
          autocomplete={autocomplete}
          value={() => this._texts[name]}
          onInput={(text) => {
            this._texts[name] = text;
            this._redraw();
          }}
          didMount={(node) => {
            if (takesFocus()) node.focus();
          }}
        />
      </label>
    );
  }

  /** What went wrong with the last request. */
  protected _errorList() {
    return (
      <SharedAccountModalErrors controller={this.props.controller} errors={() => this._errors} />
    );
  }

  /** Gives way to a spinner while the request runs. */
  protected _submitButton(text: string, isAvailable?: () => boolean) {
    return IfElse(() => this._isSubmitting, {
      true: progressIndicator,
      false: () => <ActionButton text={this._text(text)} color="blue" isAvailable={isAvailable} />,
    });
  }

  protected _startSubmitting(): void {
    this._errors = [];
    this._isSubmitting = true;
    this._redraw();
  }

  /** Errors are told in the words of the server, unless they are described here. */
  protected _follow<T>(
    request: Reply<T>,
    onDone: () => void,
    describe = (failed: FailedRequest) => this._controller.parseJSONErrors(failed),
  ): void {
    this._startSubmitting();
    request
      .done(onDone)
      .fail((failed) => {
        this._errors = describe(failed);
      })
      .always(() => {
        this._isSubmitting = false;
        this._redraw();
      });
  }

  protected _describeUnknown(): string[] {
    return [this._controller.getSomethingWentWrongText()];
  }

  /** Answers may come after the dialog has gone. */
  protected _redraw(): void {
    if (this._isMounted) this.update();
  }

  /** Opens another dialog in place of this one. */
  protected _leadTo(modal: ModalName) {
    return ({ device }: TapEvent) =>
      this._controller.dispatch({ type: 'show-modal', modal, device });
  }

  protected _close(): void {
    this._controller.dispatch({ type: 'close-modal' });
  }
}
