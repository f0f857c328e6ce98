/** The top of the drawer for a signed-in user: the way to the account, and the search for titles. */
import './user-bar.css';
import type { HeaderController } from '#calculator-shell/controller';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class, If, Input } from '#lmrview';
import type { TapEvent } from '#touchtracking';

interface UserBarProps {
  controller: () => HeaderController;
  isDropdownOpen: () => boolean;
  toggleDropdown: () => void;
  isSearching: () => boolean;
  openSearch: () => void;
  closeSearch: () => void;
  updateFilter: (text: string) => void;
  s: MessageLookup;
}

/**
 * The bar keeps the typed text itself, while the owner holds the open or closed state of the
 * search and of the dropdown and gets each new text through updateFilter.
 */
export class UserBar extends Class<UserBarProps> {
  searchValue!: string;

  override init() {
    this.searchValue = '';
  }

  /**
   * However the search was closed, the next update empties the text and with it the filter, so the
   * list can't stay narrowed by a search that is no longer shown. The call is cheap to repeat,
   * since _setSearchValue ignores an unchanged text.
   */
  override willUpdate() {
    if (!this.props.isSearching()) this._setSearchValue('');
  }

  /**
   * With neither open, the toggle and the search button show; with the dropdown open, the toggle
   * alone; while searching with the dropdown closed, the search region alone.
   */
  template() {
    const { isDropdownOpen, isSearching } = this.props;
    return (
      <div class="lmr-user-bar">
        <If predicate={() => !isSearching()}>{() => this._accountToggle()}</If>
        <If predicate={() => !isSearching() && !isDropdownOpen()}>{() => this._searchButton()}</If>
        <If predicate={() => isSearching() && !isDropdownOpen()}>{() => this._searchRegion()}</If>
      </div>
    );
  }

  private _accountToggle() {
    const { controller, isDropdownOpen, toggleDropdown } = this.props;
    return (
      <div
        class="lmr-user-bar-btn lmr-action-toggle-dropdown"
        role="button"
        tabindex="0"
        aria-expanded={isDropdownOpen}
        onTap={toggleDropdown}
        onTouchstart={(event) => event.preventDefault()}
      >
        <span class="lmr-variable-name">{() => controller().userController.getFirstName()}</span>
        <i
          class={() => ({ 'lmr-icon-caret-down': true, 'lmr-turned': isDropdownOpen() })}
          aria-hidden="true"
        />
      </div>
    );
  }

  private _searchButton() {
    const { openSearch, s } = this.props;
    return (
      <div
        class="lmr-user-bar-btn lmr-search-btn"
        role="button"
        tabindex="0"
        onTap={(event) => {
          event.preventDefault();
          openSearch();
          // The input belongs to the search region, which is rendered only while searching, so
          // openSearch has to come first. If no input is found, the focus is skipped.
          this.findRootNode().querySelector('input')?.focus();
        }}
      >
        <i class="lmr-icon-search" aria-hidden="true" />
        <span>{() => s('account-shell-heading-title-mygraphs-search')}</span>
      </div>
    );
  }

  private _searchRegion() {
    const { openSearch, closeSearch, s } = this.props;
    const close = (event: TapEvent) => {
      event.preventDefault();
      closeSearch();
    };
    return (
      <div class="search-container search-open" role="search">
        <i class="lmr-icon-search" aria-hidden="true" />
        <Input
          type="text"
          aria-label={() => s('account-shell-text-mygraphs-search-by-title')}
          placeholder={() => s('account-shell-text-mygraphs-search-by-title')}
          value={() => this.searchValue}
          onInput={(text) => this._setSearchValue(text)}
          onFocus={openSearch}
          onBlur={() => {
            // Leaving an empty field ends the search. With text in it the search stays open, so a
            // user can move on to the filtered list without losing the filter.
            if (this.searchValue === '') closeSearch();
          }}
        />
        <i
          class="lmr-icon-remove lmr-action-close-search"
          role="button"
          tabindex="0"
          aria-label={() => s('account-shell-heading-title-mygraphs-search')}
          onTap={close}
        />
      </div>
    );
  }

  /**
   * The one place that changes searchValue after init, which keeps field and filter in step. The
   * early return also stops willUpdate from calling updateFilter on every update while the search
   * is closed.
   */
  private _setSearchValue(text: string) {
    if (text === this.searchValue) return;
    this.searchValue = text;
    this.props.updateFilter(text);
  }
}
