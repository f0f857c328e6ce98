/*
 * Works in two halves: until a table with a function column exists, _makeTable leads from an
 * expression to its conversion; from then on _editTable leads through the column options to a new
 * column. Both read the present state of the calculator and store nothing, so the order of their
 * tests decides which step wins. The most advanced state is tested first in each half.
 */
import * as Table from '#graphing-calc/models/table';
import {
  COMPLEX_EXP,
  FOCUSED_OR_EMPTY_EXP,
  HAS_FUNCTION_COLUMN,
  TABLE,
  TABLEABLE_EXP,
} from '#predicates/common';
import { BaseTour } from './base_tour';
import { headed, math } from './markup';
import {
  asTable,
  findCell,
  findColumnIcon,
  findLinesSwitch,
  isColumnMenuOpen,
} from './table-parts';
import type { TourStep } from './tour_manager';

/** Graph a function, turn it into a table and add a column. */
export class AdvancedTablesTour extends BaseTour {
  protected override readonly usesEditListMode = true;
  protected override readonly subject = TABLE;

  protected findStep(): TourStep {
    const table = asTable(this.getMatchingExpModel(HAS_FUNCTION_COLUMN));
    const row = table && this.getSelectorById(table.id);
    return row ? this._editTable(table, row) : this._makeTable();
  }

  private _editTable(table: Table.TableModel, row: JQuery): TourStep {
    const { columnModels } = table;
    // Tested before the focus, so the tour can end while the user is still in a cell. The third
    // column must be explicitly non-discrete; an undefined value does not count.
    if (columnModels.length > 3 && columnModels[2].discrete === false) {
      return {
        final: true,
        endingMsg: this.label('advanced-tables-wizard'),
        sel: row,
      };
    }
    const focused = Table.getSelectedCell(table);
    // Rows and columns count from 0, so this is the top cell of the third column.
    if (focused?.row === 0 && focused.column === 2) {
      const content = this.label('advanced-tables-type-function', {
        sample_expression: math('cos\\left(x\\right)'),
      });
      return { content, sel: findCell(row, 0, 2) };
    }
    // Focus in another cell leads to that same top cell; only the text differs until the user gets
    // there.
    if (focused) {
      const content = this.label('advanced-tables-new-column');
      return { content, sel: findCell(row, 0, 2) };
    }
    // Points without lines mean that the options of the second column are done. This has to
    // precede the test of the menu, or an open menu would keep asking for the switch.
    if (columnModels[1].points && !columnModels[1].lines) {
      const content = this.label('advanced-tables-continue');
      return { content, sel: findCell(row, 0, 1) };
    }
    if (isColumnMenuOpen()) {
      return { content: this.label('advanced-tables-dots'), sel: findLinesSwitch() };
    }
    const content = this.label('advanced-tables-options');
    return { content, sel: findColumnIcon(row, 1) };
  }

  private _makeTable(): TourStep {
    if (this.getMatchingExpId([COMPLEX_EXP, TABLEABLE_EXP]) !== null) {
      // The button that creates a table is the target only in edit-list mode; otherwise the step
      // points at the button that toggles this mode.
      if (this.editListMode()) {
        return {
          content: this.label('advanced-tables-create'),
          sel: '.lmr-action-createtable',
          delayBeforeExit: 400,
        };
      }
      return {
        position: 's',
        content: headed(
          this.label('advanced-tables-convert'),
          this.label('advanced-tables-edit-list'),
        ),
        sel: '.lmr-action-toggle-edit',
      };
    }
    // With no focused or empty expression to type in, the step below points at the place for a new
    // one.
    const free = this.getMatchingExpSelector(FOCUSED_OR_EMPTY_EXP);
    if (free) {
      return {
        content: headed(
          this.label('advanced-tables-graph'),
          this.label('advanced-tables-type-function', {
            sample_expression: math('y=sin\\left(x\\right)'),
          }),
        ),
        sel: free,
      };
    }
    return {
      content: this.label('advanced-tables-start'),
      sel: '.lmr-new-math-div',
    };
  }
}
