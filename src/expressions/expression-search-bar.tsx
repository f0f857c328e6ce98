/** The field that searches the list. The rows that do not match disappear while the user types. */
import './expression-search-bar.css';
import { lookup } from '#keys';
import { alert } from '#lib/aria';
import { Class, If } from '#lmrview';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';

interface SearchProps {
  controller: () => GraphingController;
  expsScrolled: () => boolean;
}

export class ExpressionSearchBar extends Class<SearchProps> {
  /**
   * Set by init, so it must not be read before that.
   */
  controller!: GraphingController;

  override init() {
    this.controller = this.props.controller();
  }

  template() {
    const { controller } = this;
    return (
      <div
        class={() => ({
          'lmr-expression-search-bar': true,
          'lmr-expressions-scrolled': this.props.expsScrolled(),
        })}
        onKeydown={(event) => {
          // Other keys pass through untouched. The search is closed before the focus moves to the
          // selected item; when nothing is selected, closing is all that happens.
          if (lookup(event) !== 'Esc') return;
          event.preventDefault();
          this.closeSearch();
          const selected = controller.getSelectedItem();
          if (selected) controller.dispatch({ type: 'move-focus-to-item', id: selected.id });
        }}
      >
        <div class="lmr-search-math-field-container">
          <MathFieldView
            latex={() => controller.getExpressionSearchStr()}
            hasError={false}
            getAriaPostLabel={() => this._describeResult()}
            capExpressionSize={false}
            getAriaLabel="search through expressions"
            isFocused={() => this.isFocused()}
            config={() => this.getMathFieldConfig()}
            selectOnFocus={true}
            noFadeout={true}
            onUserChangedLatex={(latex) => this.onChange(latex)}
            onUserPressedKey={(key, event) => this._onPressedKey(key, event)}
            onFocusedChanged={(focused) => this.onFocusChanged(focused)}
          />
        </div>
        <i class="lmr-icon-search" aria-hidden="true" />
        <i class="lmr-icon-remove lmr-do-not-blur" onTap={() => this.closeSearch()} />
        <div class="lmr-search-clear" role="button" tabindex="0" onTap={() => this._clear()}>
          {() => controller.s('graphing-calculator-button-expression-search-clear')}
        </div>
        <If
          predicate={() => controller.getExpressionSearchStr() !== '' && this._countFound() === 0}
        >
          {() => <div class="lmr-nothing-found">{() => this._describeResult()}</div>}
        </If>
      </div>
    );
  }

  isFocused(): boolean {
    // The focus is kept by the controller, not here: the field reports its changes through
    // onFocusChanged and reads the outcome back from this method.
    return this.controller.getFocusLocation()?.type === 'search-expressions';
  }

  /** Structures that begin with these would cut up words such as "point" and "transform". */
  getMathFieldConfig() {
    // Each name is removed together with the space after it, so the list stays separated by single
    // spaces: "alpha sum pi" becomes "alpha pi". The word boundary in front spares longer names
    // that merely end in one of these.
    const autoCommands = getAutoCommands().replace(/\b(?:sum|prod|int|ans) /g, '');
    return { autoOperatorNames: getAutoOperators(), autoCommands };
  }

  closeSearch() {
    this.controller.dispatch({ type: 'close-expression-search' });
    alert(this.controller.s('graphing-calculator-narration-search-closed'));
  }

  /** The user goes on with another search. */
  private _clear() {
    // Emptying the text leaves the search open, unlike closeSearch, and the focus is then set
    // explicitly because the tap was on the button, not in the field.
    this.onChange('');
    this.onFocusChanged(true);
  }

  onChange(latex: string) {
    this.controller.dispatch({ type: 'update-expression-search-str', str: latex });
  }

  /**
   * Both actions carry the same location, the one isFocused looks for.
   */
  onFocusChanged(focused: boolean) {
    this.controller.dispatch({
      type: focused ? 'set-focus-location' : 'blur-focus-location',
      location: { type: 'search-expressions' },
    });
  }

  /**
   * Serves both the text read after the field and the visible notice. An empty search gives an
   * empty string, so no count is announced before something is typed.
   */
  private _describeResult(): string {
    const { controller } = this;
    if (controller.getExpressionSearchStr() === '') return '';
    const count = this._countFound();
    return controller.s('graphing-calculator-narration-search-found', { count });
  }

  /**
   * Counts the visible matches without counting a folder on top of its contents. For a folder "f"
   * followed by its matching item "a", the set goes from {f} to {f, a} to {a}, which makes 1. A
   * folder with no visible item inside stays in the set and counts itself. This relies on a folder
   * coming before its items in the list, since an id can only be deleted once it has been added.
   */
  private _countFound(): number {
    const { controller } = this;
    const found = new Set<string>();
    for (let index = 0; index < controller.getItemCount(); index++) {
      const item = controller.getItemModelByIndex(index);
      if (!item || item.filteredBySearch || item.isHiddenFromUI) continue;
      found.add(item.id);
      // The folder shows for what was found in it.
      if ('folderId' in item && item.folderId) found.delete(item.folderId);
    }
    return found.size;
  }

  /**
   * Enter sends the current search string again and types nothing. Any other key is first applied
   * to the focused field, and only then is the field's math read, so the dispatched string
   * includes that key. Without a focused field the key is dropped.
   */
  private _onPressedKey(key: string, event?: KeyboardEvent) {
    if (key === 'Enter') {
      this.onChange(this.controller.getExpressionSearchStr());
    } else {
      const field = MathFieldView.getFocusedMathField();
      if (!field) return;
      field.keystroke(key, event);
      this.onChange(field.latex());
    }
  }
}
