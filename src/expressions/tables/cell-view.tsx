/** One cell below the header: a value that the user types, or one that is computed. */
import type { PackedMessage } from '#core/lib/worker-i18n';
import { getCellLatex, type TableCellModel } from '#graphing-calc/models/table';
import { lookup } from '#keys';
import { If, IfElse } from '#lmrview';
import MathFieldBrailleWrapper from '#lmrview-helpers/math-field-braille-wrapper';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import { followKey } from '#main/follow-key';
import { AbstractCellView } from './abstract-cell-view';

/**
 * Picks between an editable math field and static math, and supplies the base class with position,
 * LaTeX, labels and errors. These are read from the model on each call, so a cell follows its row
 * and column when their indexes change.
 */
export default class TableCellView extends AbstractCellView<TableCellModel> {
  template() {
    return (
      <td
        class={() => ({
          'lmr-cell': true,
          'lmr-do-not-blur': true,
          'lmr-empty': this.isEmpty(),
          'lmr-non-editable': this._isComputed(),
          'lmr-error': this.hasError(),
          'lmr-selected': this.shouldFocus(),
        })}
        role="gridcell"
        onTapStart={(event) => this.focusThisCell(event)}
        onTap={(event) => this.focusThisCell(event)}
      >
        <div class="lmr-inner-border" />
        <If predicate={() => this.hasError()}>
          {() => (
            <span class="lmr-table-icon-error-container">
              <TooltippedError error={() => this.getErrorMessage()} gravity="se" size="small" />
            </span>
          )}
        </If>
        {IfElse(() => this._isComputed() || this.controller.isInEditListMode(), {
          // Two cases share the static math: a computed value, and any cell while the list is
          // being edited. shouldFocusReadonlyCell() tells them apart, as only the first may take
          // the focus.
          true: () => this._renderReadOnlyMath(),
          // A computed cell answers false even when it is selected, so the editable field doesn't
          // claim the focus for it.
          false: () => this._renderMathField(() => !this._isComputed() && this.shouldFocus()),
        })}
        <div class="lmr-empty-line" />
      </td>
    );
  }

  private _renderReadOnlyMath() {
    const isInEditListMode = () => this.controller.isInEditListMode();
    // One handler serves both the braille field and the static math, so keys act the same in
    // either.
    const onKeydown = (event: KeyboardEvent) => this.handleKeydownOnReadonlyCell(event);
    return (
      <MathFieldBrailleWrapper
        {...this._getBrailleProps()}
        isStatic={true}
        tabindex={() => (isInEditListMode() ? -1 : 0)}
        brailleShouldFocus={() => this.shouldFocusReadonlyCell()}
        onBrailleKeydown={onKeydown}
      >
        <StaticMathView
          latex={() => this.getLatex()}
          config={() => this.getMathFieldConfig()}
          getAriaLabel={() => this.getAriaLabel('speech')}
        >
          <div
            class="lmr-math-field lmr-cell-math-content lmr-math-input-span"
            role="textbox"
            tabindex={() => (isInEditListMode() || this.isEmpty() ? -1 : 0)}
            aria-roledescription="computed cell"
            aria-readonly="true"
            onKeydown={onKeydown}
            manageFocus={this.const({
              shouldBeFocused: () => this.shouldFocusReadonlyCell(),
              onFocusedChanged: (focused: boolean, event: FocusEvent) =>
                this.handleFocusedChanged(focused, event),
            })}
          />
        </StaticMathView>
      </MathFieldBrailleWrapper>
    );
  }

  getTable() {
    return this.model.column.table;
  }

  getPosition() {
    // Row 0 is the header, so the rows of values count from 1.
    return { row: this.model.row.index, column: this.model.column.index };
  }

  private _isComputed(): boolean {
    // The flag belongs to the column, so its cells are computed or typed together.
    return Boolean(this.model.column.disabled);
  }

  getLatex(): string {
    return getCellLatex(this.getTable(), this.getPosition());
  }

  getPackedError(): PackedMessage | undefined {
    // The errors are a list from 0 without the header: row 1 finds its error at position 0.
    return this.model.column.packedErrors[this.model.row.index - 1];
  }

  hasError(): boolean {
    return this.getPackedError() !== undefined;
  }

  getErrorMessage(): string {
    // Without an error the text is empty; it also serves as the label read after the value.
    const error = this.getPackedError();
    return error ? this.controller.unpack(error) : '';
  }

  shouldFocus(): boolean {
    // Unlike in the header, the mode for editing the list makes no difference here, so the cell
    // keeps its selected look in that mode.
    return this._isFocusedCell();
  }

  shouldFocusReadonlyCell(): boolean {
    return !this.controller.isInEditListMode() && this._isComputed() && this.shouldFocus();
  }

  getAriaLabel(form: 'speech' | 'braille'): string {
    const { controller } = this;
    const { row, column } = this.getPosition();
    // Only the column is shifted: row 3 in the column with index 1 is announced as row 3, column
    // 2.
    const place = { row: String(row), column: String(column + 1) };
    return form === 'speech'
      ? controller.s('graphing-calculator-narration-table-row-column', place)
      : controller.raw('r__row__c__column__', place);
  }

  getAriaPostLabel(): string {
    return this.getErrorMessage();
  }

  /** Only the Tab key and shortcuts, such as that for pasting a column here, keep their own meaning. */
  handleKeydownOnReadonlyCell(event: KeyboardEvent) {
    const key = lookup(event);
    if (key === 'Tab' || event.ctrlKey || event.metaKey) return;
    // This comes before the key is looked at further, so keys without a name from lookup() lose
    // their default effect as well.
    event.preventDefault();
    // followKey() goes first; the table navigates only with a key that it did not take.
    if (key && !followKey(this.controller, key, event)) this._navigate(key);
  }
}
