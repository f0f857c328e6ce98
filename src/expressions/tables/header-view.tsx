/** The cell at the head of a column: what the column holds, how it is drawn and can be dragged. */
import { IS_APPLE } from '#browser';
import { DragMode } from '#core/lib/dragmode';
import { isColumnEmpty, type TableColumnModel } from '#graphing-calc/models/table';
import { If, IfElse } from '#lmrview';
import MathFieldBrailleWrapper from '#lmrview-helpers/math-field-braille-wrapper';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { AbstractCellView } from './abstract-cell-view';
import TableIconView from './table_icon_view';

/**
 * Adds the attribute to the types of elements, so that the header's th below may carry it.
 */
declare module '#submodules/lmrview/src/element-attributes' {
  interface ElementAttributes {
    /** The position of a column, on its header. */
    index?: Attribute<number>;
  }
}

/**
 * DragMode.NONE has no icon; the template leaves out the whole span in that mode.
 */
const dragIcons = new Map<DragMode, string>([
  [DragMode.XY, 'lmr-icon-move'],
  [DragMode.X, 'lmr-icon-move-horizontal'],
  [DragMode.Y, 'lmr-icon-move-vertical'],
]);

/**
 * Adds one special path to the shared cell behaviour: a number typed as the last heading of an
 * empty table is moved into the first cell of values when the user goes on. handlePressedKey()
 * catches Tab for this, the other keys arrive through the base class, and _navigate() makes the
 * move.
 */
export default class TableHeaderView extends AbstractCellView<TableColumnModel> {
  template() {
    const { controller, model } = this;
    return (
      <th
        class={() => ({
          'lmr-cell': true,
          'lmr-table-header': true,
          'lmr-do-not-blur': true,
          'lmr-left': model.index === 0,
          'lmr-right': this.isRightSide(),
          'lmr-selected': this.shouldFocus(),
          'lmr-error': this.hasError(),
        })}
        role="columnheader"
        index={() => model.index}
        onTapStart={(event) => this.focusThisCell(event)}
        onTap={(event) => this.focusThisCell(event)}
      >
        <div class="lmr-inner-border" />
        <div class="lmr-column-heading">
          <If predicate={() => !this.isRightSide()}>
            {() => <TableIconView controller={this.props.controller} model={this.props.model} />}
          </If>
          {IfElse(() => controller.isInEditListMode(), {
            true: () => this._renderReadOnlyMath(),
            false: () => this._renderMathField(() => this.shouldFocus()),
          })}
        </div>
        <If predicate={() => model.dragMode !== DragMode.NONE && !model.error}>
          {() => (
            <span
              class="lmr-drag-icon"
              lmr-drag-mode={() => model.dragMode}
              style={() => ({ color: model.color })}
            >
              <i class={() => dragIcons.get(model.dragMode) ?? null} aria-hidden="true" />
            </span>
          )}
        </If>
        <div class="lmr-empty-line" />
        <If predicate={() => this.isRightSide()}>{() => <span class="lmr-fade-right" />}</If>
      </th>
    );
  }

  /**
   * Shown only while the list is being edited. shouldFocus() is false then, so the braille field
   * asks _isFocusedCell() instead. Neither part is reached with Tab.
   */
  private _renderReadOnlyMath() {
    return (
      <MathFieldBrailleWrapper
        {...this._getBrailleProps()}
        isStatic={true}
        tabindex={-1}
        brailleShouldFocus={() => this._isFocusedCell()}
      >
        <StaticMathView
          latex={() => this.getLatex()}
          config={() => this.getMathFieldConfig()}
          getAriaLabel={() => this.getAriaLabel('speech')}
        >
          <div
            class="lmr-math-field lmr-cell-math-content"
            role="textbox"
            tabindex="-1"
            aria-roledescription="cell"
            aria-readonly="true"
          />
        </StaticMathView>
      </MathFieldBrailleWrapper>
    );
  }

  /** "y_1fit" is a new name beside "y_1", but "v_0y^2" stays the square of a name that is there. */
  override getMathFieldConfig() {
    const config = super.getMathFieldConfig();
    return {
      ...config,
      // A name without a letter right after a digit, such as "y_1", counts as not defined here.
      // For one like "v_0y" the shared config decides.
      isDefined: (name: string) => /\d[a-z]/i.test(name) && config.isDefined(name),
    };
  }

  override handlePressedKey(key: string, event?: KeyboardEvent) {
    // The base class leaves Tab to the browser once the math is complete, which would skip the
    // move of the value. Other keys need no such detour, as the base class passes them to
    // _navigate() itself.
    if (key !== 'Tab' || !this._holdsFirstValue()) return super.handlePressedKey(key, event);
    event?.preventDefault();
    this._navigate(key);
  }

  /** Who types the names of an empty table one after the other goes on with its first value. */
  protected override _navigate(key: string) {
    if (!/^(Tab|Right|Enter|Down)$/.test(key) || !this._holdsFirstValue()) {
      return super._navigate(key);
    }
    // Both are read before the first dispatch, since the steps below change the table that they
    // come from.
    const { id } = this.getTable();
    const latex = this.getLatex();
    super._navigate('Backspace');
    const first = { row: 1, column: 0 };
    this.controller.dispatch({ type: 'set-tablecell-latex', tableId: id, cell: first, latex });
    // Row 1, column 0 has just been filled, so Tab and Right go on beside it, Enter and Down below
    // it.
    const location = /^(Tab|Right)$/.test(key) ? { row: 1, column: 1 } : { row: 2, column: 0 };
    this.controller.dispatch({
      type: 'set-focus-location',
      location: { type: 'table', id, location },
    });
  }

  /** Whether the last heading is a number, although no column has any. */
  private _holdsFirstValue(): boolean {
    const { columns, columnModels } = this.getTable();
    const { index } = this.model;
    // The final model is the blank column, so the last real heading is the one before it: of four
    // models, that with index 2. Index 0 or 1 never qualifies, so a number there stays a heading.
    const isLast = index > 1 && index === columnModels.length - 2;
    // The lookahead asks for at least one digit; the rest admits only number signs, fractions,
    // products and powers. "-3" and "3\cdot10^{-3}" pass, while "x_1" and a lone "-" do not.
    const isNumber = /^(?=.*\d)(\\(frac|cdot|times)|[-\d.,{}^])+$/.test(this.getLatex());
    // A single value in one of the columns is enough to keep the number as a heading.
    return isLast && isNumber && columns.every(isColumnEmpty);
  }

  getTable() {
    return this.model.table;
  }

  getPosition() {
    // Row 0 stands for the header wherever a cell position is used, which is why the first value
    // is at row 1.
    return { row: 0, column: this.model.index };
  }

  getLatex(): string {
    return this.model.latex ?? '';
  }

  /** The blank column, whose header the user types to add a column. */
  isRightSide(): boolean {
    // Of four models, the one with index 3.
    return this.model.index >= this.getTable().columnModels.length - 1;
  }

  shouldFocus(): boolean {
    // In the mode for editing the list the header is neither focused nor marked as selected.
    return !this.controller.isInEditListMode() && this._isFocusedCell();
  }

  getAriaLabel(form: 'speech' | 'braille'): string {
    const { controller } = this;
    // Columns are announced from 1, though their indexes start at 0.
    const column = this.model.index + 1;
    return form === 'speech'
      ? controller.s('graphing-calculator-narration-table-column-header', { column })
      : controller.raw('h__column__', { column });
  }

  hasError(): boolean {
    return this.model.error !== undefined;
  }

  getAriaPostLabel(): string {
    const { controller, model } = this;
    const { error, shouldGraph, points, lines } = model;
    // An error takes the place of the hint about the graph.
    if (error) return controller.unpack(error);
    const values = this.getTable().columns[model.index]?.values;
    const isDrawn = shouldGraph && (points || lines);
    // The hint needs a column that is shown, has points or lines, and holds typed or computed
    // values; otherwise nothing is read after the heading.
    if (!isDrawn || isColumnEmpty({ values, computedValues: model.computedValues })) return '';
    const platform = IS_APPLE ? 'mac' : 'windows';
    const hasGraph = controller.s('graphing-calculator-narration-expression-evaluation-has-graph');
    const trace = controller.s(`graphing-calculator-narration-expression-audio-trace-${platform}`);
    return `${hasGraph} ${trace}`;
  }
}
