/**
 * A list of options with a field that narrows it. Arrow keys and Tab walk through the field and the
 * options that pass.
 */
import './searchable-dropdown.css';
import * as Keys from '#keys';
import { alert } from '#lib/aria';
import { Class, type FocusManager, For, If, IfElse, Input } from '#lmrview';

/**
 * The label is shown and searched; the id is what the owner gets back. Ids have to be unique,
 * since the focused option is found by its id alone.
 */
export interface DropdownOption {
  id: string;
  label: string;
}

interface SearchableDropdownProps {
  options: () => readonly DropdownOption[];
  /**
   * `value` is the id of the option, not its label.
   */
  onChange: (choice: { value: string; fromKeyboard: boolean }) => void;
  onCancel: () => void;
  renderWithInput: () => boolean;
  placeholder: () => string;
}

/**
 * Only an option has an `id`. No location at all means that the focus is in neither the field nor
 * an option.
 */
type FocusLocation = { type: 'filter' | 'option'; id?: string };

/**
 * Everything shown follows from `filter` and `focusLocation`. Whatever changes them has to call
 * `update` afterwards, which redraws the list, moves the focus and lets `didUpdate` speak the
 * count.
 */
export class SearchableDropdown extends Class<SearchableDropdownProps> {
  /**
   * Kept exactly as typed, because the field shows it; trimming and lower case apply only to the
   * comparison.
   */
  filter!: string;
  focusLocation: FocusLocation | undefined;
  /** Spoken when it changes while the user types. */
  lastResultCount!: number;

  override init() {
    this.filter = '';
    this.lastResultCount = 0;
  }

  template() {
    const hasOptions = () => this.getFilteredOptions().length > 0;
    return (
      <div class="lmr-search-container" onKeydown={(event) => this._handleKey(event)}>
        <If predicate={this.props.renderWithInput}>{() => this._renderFilter()}</If>
        {IfElse(hasOptions, {
          true: () => this._renderOptions(),
          false: () => (
            <div class="lmr-searchable-dropdown-list lmr-no-search-results">No results.</div>
          ),
        })}
      </div>
    );
  }

  /**
   * Speaks only while the focus is in the field, but remembers the count in any case. So when a
   * choice clears the filter and the list grows from 1 to 246, nothing is spoken, then or later.
   */
  override didUpdate() {
    const count = this.getFilteredOptions().length;
    if (this._isAt({ type: 'filter' }) && count !== this.lastResultCount) {
      if (count === 0) alert('No results');
      else alert(count === 1 ? '1 result' : `${count} results`);
    }
    this.lastResultCount = count;
  }

  /**
   * An empty filter, or one of spaces only, lets every option pass, since each label includes the
   * empty string.
   */
  getFilteredOptions(): readonly DropdownOption[] {
    const text = this.filter.toLowerCase().trim();
    return this.props.options().filter(({ label }) => label.toLowerCase().includes(text));
  }

  private _renderFilter() {
    return (
      <div class="lmr-searchable-dropdown" role="search">
        <Input
          class="lmr-text-field"
          type="text"
          value={() => this.filter}
          placeholder={this.props.placeholder}
          aria-label={this.props.placeholder}
          manageFocus={this._manageFocus({ type: 'filter' })}
          didMount={(node) => node.focus()}
          onInput={(text) => this._setFilter(text)}
        />
        <If predicate={() => this.filter !== ''}>
          {() => (
            <div
              class="lmr-remove-x lmr-do-not-blur"
              onTap={() => {
                // Set without an update of its own, so that the one in `_setFilter` brings the
                // empty text and the focus together.
                this.focusLocation = { type: 'filter' };
                this._setFilter('');
              }}
            >
              <i class="lmr-icon-remove" aria-hidden="true" />
            </div>
          )}
        </If>
      </div>
    );
  }

  private _renderOptions() {
    return (
      <For each={() => this.getFilteredOptions()} key={({ id, label }) => `${id}\n${label}`}>
        <div
          class={() => ({
            'lmr-searchable-dropdown-list': true,
            'lmr-do-not-blur': true,
            'lmr-no-input': !this.props.renderWithInput(),
          })}
          role="listbox"
          aria-label="Results"
        >
          {(option: DropdownOption) => (
            <div
              class="lmr-searchable-dropdown-option"
              role="option"
              tabindex="0"
              manageFocus={this._manageFocus({ type: 'option', id: option.id })}
              onTap={(event) => this._choose(option, event.device === 'keyboard')}
            >
              {option.label}
            </div>
          )}
        </div>
      </For>
    );
  }

  // The focus

  private _isAt(location: FocusLocation): boolean {
    // For the field both ids are `undefined` and so equal; without a location the types already
    // differ.
    const current = this.focusLocation;
    return current?.type === location.type && current.id === location.id;
  }

  /**
   * Connects one element with `focusLocation` in both directions: an update asks whether the
   * element should have the focus, and a change of the real focus is written back.
   */
  private _manageFocus(location: FocusLocation): FocusManager {
    return {
      shouldBeFocused: () => this._isAt(location),
      onFocusedChanged: (isFocused) => {
        // The text goes when the user leaves the field for somewhere else. A step by key to an
        // option keeps it, or the list would grow under the user's hands.
        if (!isFocused && location.type === 'filter') this.filter = '';
        this._moveTo(isFocused ? location : undefined);
      },
    };
  }

  private _moveTo(location: FocusLocation | undefined) {
    this.focusLocation = location;
    this.update();
  }

  private _setFilter(text: string) {
    this.filter = text;
    this.update();
  }

  /** Tells whether there was anywhere to go. */
  private _step(by: 1 | -1): boolean {
    const options = this.getFilteredOptions();
    // `findIndex` gives -1 when no option has the focus. From the field, a step down thus gives 0,
    // the first option, and a step up gives -2, which is nowhere. From the first option, a step up
    // gives -1, which stands for the field.
    const index = options.findIndex(({ id }) => this._isAt({ type: 'option', id })) + by;
    if (index === -1 && this.props.renderWithInput()) {
      this._moveTo({ type: 'filter' });
      return true;
    }
    // Past the last option, or before the first when there is no field, nothing is found: with 3
    // options, a step down from the last gives index 3.
    if (!options[index]) return false;
    this._moveTo({ type: 'option', id: options[index].id });
    return true;
  }

  private _handleKey(event: KeyboardEvent) {
    const options = this.getFilteredOptions();
    // Answers true even for an empty list, so Home and End never move the cursor in the field.
    const goTo = (option: DropdownOption | undefined) => {
      if (option) this._moveTo({ type: 'option', id: option.id });
      return true;
    };
    let isDone = false;
    switch (Keys.lookup(event)) {
      case Keys.ENTER:
        // Enter in the field chooses only when a single option is left. On an option this does
        // nothing; a choice made there comes through its `onTap`.
        if (this._isAt({ type: 'filter' }) && options.length === 1) this._choose(options[0], true);
        break;
      case Keys.UP:
        isDone = this._step(-1);
        break;
      case Keys.DOWN:
        isDone = this._step(1);
        break;
      case Keys.TAB:
        isDone = this._step(event.shiftKey ? -1 : 1);
        break;
      case Keys.HOME:
        isDone = goTo(options[0]);
        break;
      case Keys.END:
        isDone = goTo(options.at(-1));
        break;
      case Keys.ESCAPE:
        this.props.onCancel();
    }
    // At either end `_step` gives false and the browser keeps the key, which is how Tab gets out
    // of the dropdown.
    if (isDone) event.preventDefault();
  }

  /**
   * Clears the filter and the focus before telling the owner, so the dropdown is already back to
   * its full list when `onChange` runs.
   */
  private _choose({ id }: DropdownOption, fromKeyboard: boolean) {
    this.filter = '';
    this._moveTo(undefined);
    this.props.onChange({ value: id, fromKeyboard });
  }
}
