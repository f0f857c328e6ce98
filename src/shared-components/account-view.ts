import type { Controller } from '#calculator-shell/controller';
import { Class } from '#lmrview';

export interface AccountViewProps {
  controller: () => Controller;
}

/** What the account dialogs and their sections have in common. They keep what the user types. */
export abstract class AccountView<
  Props extends AccountViewProps = AccountViewProps,
> extends Class<Props> {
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

  /** Answers may come after the dialog has gone. */
  protected _redraw(): void {
    if (this._isMounted) this.update();
  }

  protected _close(): void {
    this._controller.dispatch({ type: 'close-modal' });
  }
}
