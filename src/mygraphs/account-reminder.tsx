/** The invitation to sign up that a visitor sees at the top of the drawer. */
import './user-bar.css';
import type { HeaderController } from '#calculator-shell/controller';
import { Class } from '#lmrview';

interface AccountReminderProps {
  onCreateAccount: () => void;
  onSignIn: () => void;
  /**
   * It is a function, so texts and product are read from the controller current at that moment,
   * not from one kept when the panel was built.
   */
  controller: () => HeaderController;
}

export class AccountReminder extends Class<AccountReminderProps> {
  template() {
    const { onCreateAccount, onSignIn, controller } = this.props;
    // Looks the controller up on each call. The template passes its texts as functions around this
    // one, so a later evaluation asks the controller again.
    const s = (key: string) => controller().s(key);
    return (
      <div class="lmr-account-reminder">
        <div>
          <span
            class="lmr-btn-white-outline lmr-action-createaccount"
            role="link"
            tabindex="0"
            onTap={onCreateAccount}
          >
            {() => s('account-shell-link-mygraphs-sign-up')}
          </span>
          <span>{() => s('account-shell-text-mygraphs-or')}</span>
          <span class="lmr-action-login" role="link" tabindex="0" onTap={onSignIn}>
            {() => s('account-shell-link-mygraphs-log-in')}
          </span>
        </div>
        <div>{() => this._getPurpose()}</div>
      </div>
    );
  }

  /**
   * Gives the second line of the panel its reason to sign up, which depends on the product.
   */
  private _getPurpose(): string {
    const { product, s } = this.props.controller();
    if (product === 'graphing') return s('account-shell-text-mygraphs-to-save-graphs');
    // A product other than graphing or geometry gets an empty string, so the line's element stays
    // in place without text.
    return product === 'geometry' ? s('account-shell-text-mygraphs-to-save-constructions') : '';
  }
}
