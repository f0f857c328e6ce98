/** What header cells and body cells have in common: the math that is typed, the keys, the focus. */
import type { FocusLocation, TableCell } from '#graphing-calc/models/focus';
import {
  getSelectedCell,
  type TableCellModel,
  type TableColumnModel,
  type TableModel,
} from '#graphing-calc/models/table';
import { lookup } from '#keys';
import { Class } from '#lmrview';
import MathFieldBrailleWrapper, {
  type BrailleWrapperProps,
  brailleInputIsEmpty,
  getFocusedBrailleElement,
} from '#lmrview-helpers/math-field-braille-wrapper';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import { withDecimalPoint } from '#main/decimal-sign';
import { followKey } from '#main/follow-key';
import { getMathFieldConfig } from '#main/math-field-names';
import type { TapEvent } from '#touchtracking';
import { claimSelectingTap } from '../abstract-item-view';

/** From the math field, or from the field of braille in its place. */
export type FocusChange = JQuery.TriggeredEvent | FocusEvent;

/** A fraction, a root or a sum whose next part is yet to be typed. */
const UNFILLED = /\{\}|\\(sum|prod|int)([_^]\{([^{}]|\{[^{}]*\})*\}){2}$/;

export interface CellProps<Model> {
  controller: () => GraphingController;
  model: () => Model;
}

export abstract class AbstractCellView<
  Model extends TableColumnModel | TableCellModel,
> extends Class<CellProps<Model>> {
  controller!: GraphingController;
  model!: Model;
  /** How many presses of Backspace or Delete still belong to a value that went by the first one. */
  private _spareKeys!: number;

  override init() {
    this.controller = this.props.controller();
    this.model = this.props.model();
    this._spareKeys = 0;
  }

  override didUpdate() {
    if (this._spareKeys > 0 && !this._isFocusedCell()) this._spareKeys = 0;
  }

  abstract getTable(): TableModel;
  /** Rows and columns before the cell come and go. */
  abstract getPosition(): TableCell;
  abstract getLatex(): string;
  abstract getAriaLabel(form: 'speech' | 'braille'): string;
  abstract getAriaPostLabel(): string;
  abstract hasError(): boolean;
  abstract shouldFocus(): boolean;

  getMathFieldConfig() {
    return getMathFieldConfig(this.controller, this.model);
  }

  /** What the fields of braille of all cells share. */
  protected _getBrailleProps(): BrailleWrapperProps {
    return {
      controller: this.props.controller,
      latex: () => this.getLatex(),
      ariaLabel: () => this.getAriaLabel('braille'),
      hasError: () => this.hasError(),
      postLabel: () => this.getAriaPostLabel(),
      brailleShouldFocus: () => this.shouldFocus(),
      onBrailleInput: (latex) => this.handleLatexChanged(latex),
      onBrailleFocusedChanged: (focused, event) => this.handleFocusedChanged(focused, event),
    };
  }

  protected _renderMathField(isFocused: () => boolean) {
    const { controller } = this;
    return (
      <MathFieldBrailleWrapper
        {...this._getBrailleProps()}
        brailleShouldFocus={isFocused}
        tooltipOptions={() => ({ gravity: 's' })}
        selectOnFocus={true}
        onBrailleKeydown={(event) => this.handleKeydownOnBrailleInput(event)}
      >
        <MathFieldView
          latex={() => this.getLatex()}
          isFocused={isFocused}
          selectOnFocus={true}
          hasError={false}
          capExpressionSize={() => controller.getCapExpressionSize()}
          config={() => this.getMathFieldConfig()}
          getAriaLabel={() => this.getAriaLabel('speech')}
          getAriaPostLabel={() => this.getAriaPostLabel()}
          needsSystemKeypad={() => !controller.isKeypadEnabled()}
          onUserPressedKey={(key, event) => this.handlePressedKey(key, event)}
          onUserChangedLatex={(latex) => this.handleLatexChanged(latex)}
          onExpressionSizeExceeded={() => controller.dispatch({ type: 'expression-size-exceeded' })}
          onFocusedChanged={(focused, event) => this.handleFocusedChanged(focused, event)}
        >
          <div class="lmr-math-field lmr-cell-math-content lmr-no-fadeout" />
        </MathFieldView>
      </MathFieldBrailleWrapper>
    );
  }

  // Focus

  protected _isFocusedCell(): boolean {
    const focused = getSelectedCell(this.getTable());
    const { row, column } = this.getPosition();
    return focused?.row === row && focused.column === column;
  }

  private _getLocation(): FocusLocation {
    return { type: 'table', id: this.getTable().id, location: this.getPosition() };
  }

  focusThisCell(event: TapEvent) {
    if (!claimSelectingTap(event)) return;
    if (this.shouldFocus()) return;
    this.controller.dispatch({ type: 'set-focus-location', location: this._getLocation() });
  }

  /** On the way to another cell the table keeps the focus. */
  handleFocusedChanged(focused: boolean, event: FocusChange) {
    const { controller } = this;
    const location = this._getLocation();
    if (focused) {
      controller.dispatch({ type: 'set-focus-location', location });
      return;
    }
    const { relatedTarget } = event as FocusEvent;
    const nextCell = relatedTarget instanceof Element && relatedTarget.closest('.lmr-cell');
    if (nextCell && controller.getItemRootNodeById(this.getTable().id)?.contains(nextCell)) return;
    controller.dispatch({ type: 'blur-focus-location', location });
  }

  // Typing

  handleLatexChanged(latex: string) {
    if (latex === this.getLatex()) return;
    this.controller.dispatch({
      type: 'set-tablecell-latex',
      tableId: this.getTable().id,
      cell: this.getPosition(),
      latex: withDecimalPoint(this.controller, latex),
    });
  }

  handlePressedKey(key: string, event?: KeyboardEvent) {
    const field = MathFieldView.getFocusedMathField();
    if (!field || followKey(this.controller, key, event) || this._takeSpareKey(key)) return;
    // Who types 3*10^-3 or 6e3 goes on in the next cell, and not behind the exponent or in the index. For Tab the
    // browser finds it.
    const isDone = !UNFILLED.test(field.latex());
    if (isDone && key.endsWith('Tab')) return;
    const isLeaving =
      isDone && key === 'Down' && /\ue000\}*$/.test(field.getCursor()?.('\ue000') ?? '');
    const before = field.latex();
    const isSelected = key === 'Up' && field.selectedLatex() === before;
    if (isLeaving || MathFieldView.handleKeystrokeAndDecideIfSpecialEvent(field, key, event)) {
      // Otherwise the browser would also press it in the cell or row that has the focus by then.
      event?.preventDefault();
      this._navigate(key === 'Del' ? 'Delete' : key);
      // Nothing is above the first table: who types now still means a new heading.
      if (isSelected && this._isFocusedCell()) field.select();
    } else if (field.latex() !== before) {
      // The field may write the math it was given in another way: that is no change by the user.
      this.handleLatexChanged(field.latex());
    }
  }

  /** Many press a key for each digit, though the value is selected: the others must not delete its neighbours. */
  private _takeSpareKey(key: string): boolean {
    if (key !== 'Backspace' && key !== 'Del') return false;
    const signs = countSigns(this.getLatex());
    if (signs > 0) this._spareKeys = signs - 1;
    if (signs > 0 || this._spareKeys === 0) return false;
    this._spareKeys -= 1;
    return true;
  }

  handleKeydownOnBrailleInput(event: KeyboardEvent) {
    const key = lookup(event);
    if (!key || followKey(this.controller, key, event) || this._takeSpareKey(key)) return;
    if (!this._isLeavingBraille(key)) return;
    this._navigate(key === 'Del' ? 'Delete' : key);
    event.preventDefault();
  }

  private _isLeavingBraille(key: string): boolean {
    const input = getFocusedBrailleElement();
    switch (key) {
      case 'Enter':
      case 'Up':
      case 'Down':
        return true;
      case 'Left':
        return input?.selectionStart === 0;
      case 'Right':
        return input !== undefined && input.selectionStart === input.value.length;
      case 'Del':
      case 'Backspace':
        return this.isEmpty();
      default:
        return false;
    }
  }

  isEmpty(): boolean {
    return this.getLatex() === '' && brailleInputIsEmpty(getFocusedBrailleElement());
  }

  protected _navigate(key: string) {
    this.controller.dispatch({ type: 'navigate-table-by-key', id: this.getTable().id, key });
  }
}

/** The bar of a fraction is one, too: it took a key like each digit. */
function countSigns(latex: string): number {
  return latex.match(/\\[a-z]+|[^{}]/gi)?.length ?? 0;
}
