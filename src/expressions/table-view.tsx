/**
 * The row of a table. The grid lies in a box that clips it and slides sideways, so that the focused
 * cell stays in view.
 */
import './table-view.css';
import { translateRule } from '#browser';
import type { TableCell } from '#graphing-calc/models/focus';
import {
  getCollapsedRange,
  getSelectedCell,
  type TableCellModel,
  type TableColumnModel,
  type TableModel,
  type TableRowModel,
} from '#graphing-calc/models/table';
import { lookup, lookupChar } from '#keys';
import { alert } from '#lib/aria';
import { MathFieldInterface } from '#lib/math-field';
import { For } from '#lmrview';
import { manageFocusHelper } from '#main/manage-focus-helper';
import { AbstractItemView } from './abstract-item-view';
import { getExppanelRect } from './measure-expressions';
import { SuggestedZoomView } from './suggested-zoom-view';
import {
  type BlankEntry,
  chooseRows,
  type Measures,
  type RowEntry,
} from './table-view/visible-rows';
import TableCellView from './tables/cell-view';
import TableHeaderView from './tables/header-view';

/** In pixels. */
const ROW_HEIGHT = 33;
/**
 * Either height stands in for rows that are not built. If it differed from that of a real row, the
 * list would change its height while it is scrolled.
 */
const PROJECTOR_ROW_HEIGHT = 38;
/** The room that the slide keeps at the right of the focused cell. */
const ROOM_BESIDE_CELL = 80;
/** How far the end of the table may slide into the box. */
const ROOM_BESIDE_TABLE = 30;

/**
 * Rendering starts at getVisibleRowModels, which lets chooseRows pick the entries, and each kind
 * of entry has its own renderer. Once the grid is in the page, _slide measures the selected cell
 * and moves the grid. The slide is computed anew from the model and the page each time, and no
 * field keeps it.
 */
export default class TableView extends AbstractItemView<TableModel> {
  /**
   * Undefined until the box is mounted. Until then _measure gives 0 for the top and the height of
   * the heading, and the slide is 0.
   */
  private _container: HTMLElement | undefined;

  template() {
    const { controller, id } = this;
    return (
      <div
        class={() => ({
          ...this.getRowClasses(),
          'lmr-expressiontable': true,
          'lmr-no-faded-h': this.isRightFocused(),
          'lmr-no-faded-v': this.isBottomFocused(),
        })}
        expr-id={id}
        onKeydown={(event) => this.onKeydown(event)}
        onScroll={undoHorizontalScroll}
      >
        <div class="lmr-fade-container lmr-disable-horizontal-scroll-to-cursor">
          <div class="lmr-main">
            <div
              class="lmr-table-container"
              role="group"
              tabindex={() => (controller.isInEditListMode() ? 0 : -1)}
              aria-label={() => this._getAriaLabel()}
              onMount={(element) => {
                this._container = element;
              }}
              onScroll={undoHorizontalScroll}
              manageFocus={this.const(
                manageFocusHelper({ controller, location: { type: 'table-container', id } }),
              )}
            >
              <div
                class="lmr-table-sliding-container"
                didMount={(element) => this._slide(element)}
                didUpdate={(element) => this._slide(element)}
              >
                {this._renderGrid()}
              </div>
            </div>
          </div>
          {this.renderDeleteButton()}
        </div>
        {this.renderTab([
          <div class="lmr-tab-interior" />,
          <SuggestedZoomView controller={this.props.controller} model={this.props.model} />,
        ])}
        {this.renderEditActions()}
      </div>
    );
  }

  private _renderGrid() {
    return (
      <For each={() => this.getVisibleRowModels()} key={(entry) => this._getKey(entry)}>
        <table
          role="grid"
          class={() => ({
            'lmr-tabledata': true,
            'lmr-focus-in-bottom-row': this.isBottomFocused(),
            'lmr-focus-in-right-column': this.isRightFocused(),
          })}
        >
          {(entry: RowEntry) => {
            if (entry.type === 'row') return this._renderRow(entry);
            return entry.type === 'show-more' ? this._renderShowMore() : this._renderBlank(entry);
          }}
        </table>
      </For>
    );
  }

  /** A box is made anew when it stands for more or fewer rows. */
  private _getKey(entry: RowEntry): string {
    if (entry.type !== 'blank-row') return entry.guid;
    // A blank row takes its number of rows and its colspan once, when it is built, so both belong
    // to the key: 40 rows across 3 columns end in "-40-3".
    return `blank-row-${entry.guid}-${entry.rows}-${this.getCols()}`;
  }

  /**
   * The cells and the index are read through functions, so a row that stays follows changes of its
   * model. Cells are told apart by their guid, which lets one keep its element when others come or
   * go beside it.
   */
  private _renderRow(row: TableRowModel) {
    const { controller } = this.props;
    return (
      <For each={() => row.cells} key={({ guid }) => guid}>
        <tr
          aria-rowindex={() => row.index + 1}
          class={() => ({
            'lmr-row': true,
            'lmr-braille-row': this.controller.getBrailleMode() !== 'none',
          })}
        >
          {(cell: TableColumnModel | TableCellModel) =>
            cell.type === 'header' ? (
              <TableHeaderView controller={controller} model={() => cell} />
            ) : (
              <TableCellView controller={controller} model={() => cell} />
            )
          }
        </tr>
      </For>
    );
  }

  private _renderShowMore() {
    const { controller, id } = this;
    return (
      <tr class="lmr-show-more-row">
        <td role="gridcell" colspan={() => this.getCols()}>
          {() => this.missingRowMessage()}
          <span
            role="button"
            tabindex="0"
            class="lmr-show-more"
            onTap={() => controller.dispatch({ type: 'table-show-more-rows', id })}
          >
            {() => controller.s('graphing-calculator-button-show-all-table-rows')}
          </span>
        </td>
      </tr>
    );
  }

  /**
   * A single row as high as all those it replaces: 100 rows take 3300 pixels, or 3800 in projector
   * mode. The height is a function and follows a change of the mode, while the number of rows is
   * fixed.
   */
  private _renderBlank({ rows }: BlankEntry) {
    return (
      <tr class="lmr-blank-row">
        <td
          role="gridcell"
          colspan={this.getCols()}
          style={() => ({ height: `${rows * this.getRowHeight()}px` })}
        />
      </tr>
    );
  }

  private _getAriaLabel(): string {
    const { controller, model } = this;
    const index = model.displayIndex;
    return controller.s('graphing-calculator-narration-expression-index-table', { index });
  }

  /** The blank column does not count. */
  getCols(): number {
    // Read from the heading row, which has to exist: the cells x, y and the blank one give 2.
    return this.model.rowModels[0].cells.length - 1;
  }

  getRowHeight(): number {
    const { config } = this.controller.getGraphSettings();
    return config.getProperty('projectorMode') ? PROJECTOR_ROW_HEIGHT : ROW_HEIGHT;
  }

  getVisibleRowModels(): readonly RowEntry[] {
    const { model } = this;
    // Paper cannot be scrolled or unfolded, so a print gets all rows.
    if (this.controller.inPrintMode) return model.rowModels;
    const focusedRow = this.getSelectedCell()?.row;
    // Measuring is passed on as a function, so the browser has to work out the layout only if
    // chooseRows asks for it.
    return chooseRows(model.rowModels, getCollapsedRange(model), focusedRow, () => this._measure());
  }

  /**
   * All in pixels. The top is counted from the upper edge of the panel and turns negative as the
   * table scrolls past it: a box at 100 in a panel at 150 gives -50. The first row in the box
   * counts as the heading.
   */
  private _measure(): Measures {
    const panel = getExppanelRect(this.controller);
    const container = this._container;
    const header = container?.querySelector('.lmr-row');
    return {
      panelHeight: panel?.height ?? 0,
      top: container && panel ? container.getBoundingClientRect().top - panel.top : 0,
      headerHeight: header?.getBoundingClientRect().height ?? 0,
      rowHeight: this.getRowHeight(),
    };
  }

  missingRowMessage(): string {
    const folded = getCollapsedRange(this.model);
    if (!folded) return '';
    // The row at max is not counted: a range from 8 to 997 stands for 989 rows.
    const rowCount = folded.max - folded.min;
    return this.controller.s('graphing-calculator-text-table-more-rows', { rowCount });
  }

  /** Only rows in view and the one with the focus are built. */
  findRow(index: number): HTMLElement | undefined {
    // Each entry makes exactly one table row, so its position in the list is also its position in
    // the table, which differs from the row's index once rows are left out. For a row that is not
    // built the position is -1, and the result is undefined.
    const entries = this.getVisibleRowModels();
    const position = entries.findIndex((entry) => entry.type === 'row' && entry.index === index);
    return this._container?.querySelector('table')?.rows[position];
  }

  // The focused cell

  getSelectedCell(): TableCell | undefined {
    return getSelectedCell(this.model);
  }

  isBottomFocused(): boolean {
    // Without a focused cell the left side is undefined, which equals no index, so the answer is
    // false.
    return this.getSelectedCell()?.row === this._getLastCell().row;
  }

  isRightFocused(): boolean {
    return this.getSelectedCell()?.column === this._getLastCell().column;
  }

  isFocused(): boolean {
    return this.getSelectedCell() !== undefined;
  }

  /** The last row and the last column are the blank ones. */
  private _getLastCell(): TableCell {
    const { columnModels, rowModels } = this.model;
    return { row: rowModels.length - 1, column: columnModels.length - 1 };
  }

  /** The cells are up to date by now: the slide follows where the focused one stands. */
  private _slide(element: HTMLElement) {
    const transform = translateRule(this.computeScrolledX(), 0);
    // Written only when it differs, so an update that moves nothing leaves the style alone.
    if (element.style.transform !== transform) element.style.transform = transform;
  }

  /** In pixels, 0 or negative. */
  computeScrolledX(): number {
    const container = this._container;
    const sliding = container?.firstElementChild;
    const cell = this.isFocused() && container?.querySelector('.lmr-selected');
    // With no cell focused, or none marked as selected in the page, the grid goes back to its
    // start.
    if (!sliding || !cell) return 0;
    const cellRect = cell.getBoundingClientRect();
    // Both edges move with the grid, so their difference does not depend on the present slide,
    // even in the middle of a transition.
    const left = cellRect.left - sliding.getBoundingClientRect().left;
    const { width } = container.getBoundingClientRect();
    const wanted = width - left - cellRect.width - ROOM_BESIDE_CELL;
    const furthest = Math.min(0, width - sliding.scrollWidth - ROOM_BESIDE_TABLE);
    // In a box of 300 with a grid of 600, a cell of 100 at 400 wants -280 and gets it, as the
    // furthest slide is -330. At 500 it wants -380 and gets -330. A cell that fits with its room,
    // or a table that does, gives 0.
    return Math.min(0, Math.max(wanted, furthest));
  }

  // Keys

  onKeydown(event: KeyboardEvent) {
    const { altKey, ctrlKey, metaKey, shiftKey } = event;
    // Control has to be held alone. With another modifier, or while the list is edited, the event
    // passes on untouched.
    if (this.controller.isInEditListMode() || !ctrlKey || altKey || metaKey || shiftKey) return;
    const run = this._findShortcut(event);
    // Only a key with a shortcut is stopped; the others keep their usual effect.
    if (!run) return;
    event.preventDefault();
    event.stopPropagation();
    run();
  }

  private _findShortcut(event: KeyboardEvent): (() => void) | undefined {
    if (lookupChar(event) === 'H') return () => this.speakColumnHeader();
    // The ends include the blank row and the blank column. Each one sets a single coordinate, and
    // the other stays as it is.
    const { row, column } = this._getLastCell();
    const ends = new Map([
      ['Up', { row: 0 }],
      ['Down', { row }],
      ['Left', { column: 0 }],
      ['Right', { column }],
    ]);
    // A key without a name is looked up as an empty string, which the map does not hold.
    const end = ends.get(lookup(event) ?? '');
    return end && (() => this._moveTo(end));
  }

  private _moveTo(change: Partial<TableCell>) {
    const cell = this.getSelectedCell();
    if (!cell) return;
    // The change overrides one part of the present place: from row 3, column 1, the end "Up" leads
    // to row 0, column 1.
    this.controller.dispatch({
      type: 'set-focus-location',
      location: { type: 'table', id: this.id, location: { ...cell, ...change } },
    });
  }

  speakColumnHeader() {
    const cell = this.getSelectedCell();
    // A missing column and an empty heading both lead to the message that there is no heading.
    const latex = cell && this.model.columnModels[cell.column]?.latex;
    alert(
      latex
        ? describeMath(latex)
        : this.controller.s('graphing-calculator-narration-table-no-column-header'),
    );
  }
}

/** Browsers scroll the clipped box to a cell that gets the focus: only the slide may move it. */
function undoHorizontalScroll({ currentTarget }: Event) {
  // Setting this causes at most one more scroll event, which finds 0 and changes nothing, so there
  // is no loop.
  (currentTarget as HTMLElement).scrollLeft = 0;
}

function describeMath(latex: string): string {
  // The element never enters the page; it only carries the formula while it is turned into words.
  const host = document.createElement('span');
  host.textContent = latex;
  return MathFieldInterface.makeStatic(host).mathspeak();
}
