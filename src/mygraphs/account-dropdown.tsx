/** The panel under the user bar that leads to the account. It lies over the list while it is open. */
import './user-bar.css';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class } from '#lmrview';
import { legalLinks } from './legal-links';

interface AccountDropdownProps {
  isOpen: () => boolean;
  onEditAccount: () => void;
  onLogout: () => void;
  s: MessageLookup;
}

export class AccountDropdown extends Class<AccountDropdownProps> {
  template() {
    const { isOpen, onEditAccount, onLogout, s } = this.props;
    return (
      <div class={() => ({ 'lmr-dropdown': true, 'lmr-is-open': isOpen() })}>
        <div class="lmr-dropdown-link" role="link" tabindex="0" onTap={onEditAccount}>
          {() => s('account-shell-heading-title-mygraphs-account-settings')}
        </div>
        <div class="lmr-dropdown-link" role="link" tabindex="0" onTap={onLogout}>
          {() => s('account-shell-button-mygraphs-sign-out')}
        </div>
        {legalLinks(s)}
      </div>
    );
  }
}
