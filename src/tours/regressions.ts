/*
 * Chains three parts: filling a table, providing an expression, and finding a model. The first two
 * return undefined once their condition holds, which passes control on, while the last one always
 * gives a step. All of them look at the calculator anew on each call, so clearing a cell can lead
 * back to the data. One flag is kept, which records that a regression with a correlation has been
 * seen.
 */
import './regressions.css';
import { IS_IPAD, IS_MOBILE } from '#browser';
import type { RegressionEvaluation } from '#core/math/evaluation-state-record';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as Table from '#graphing-calc/models/table';
import { EXP, FOCUSED_EXP, HAS_DATA_COLUMN, REGRESSION, TABLE } from '#predicates/common';
import { site } from '#settings';
import { BaseTour } from './base_tour';
import { hint, icon, link, math, title } from './markup';
import { select } from './selection';
import { asTable, findCell, findNewItemEntry } from './table-parts';
import type { TourStep } from './tour_manager';

/** A parabola fits them better than a line. */
const sampleData = [
  [1, 0.8],
  [2, 2.7],
  [3, 3.9],
  [4, 4.6],
  [5, 5],
];
/**
 * For the sample data a least-squares line has R² of about 0.92 and r of about 0.96, so it falls
 * short on both counts. A parabola reaches R² of about 0.999.
 */
const goodFit = 0.99;
const listPanel = '.lmr-exppanel';

/** Enter data, fit a line, look at the residuals and find a better model. */
export class RegressionsTour extends BaseTour {
  /** Stays set for the rest of the tour. */
  hasCreatedLinearRegression = false;

  protected override readonly subject = TABLE;

  protected findStep(): TourStep {
    // The order matters: the model is only discussed once there are data to fit and an expression
    // to type in.
    return this._enterData() ?? this._addExpression() ?? this._findModel();
  }

  /** The row of the regression, or that of an expression which may become one. */
  private _findExpression(): JQuery | string {
    // The panel is the last resort, so that there is a target even with no expression at all.
    return this.getMatchingExpSelector(REGRESSION) ?? this.getMatchingExpSelector(EXP) ?? listPanel;
  }

  private _enterData(): TourStep | undefined {
    const table = asTable(this.getMatchingExpModel(HAS_DATA_COLUMN));
    const row = table && this.getSelectorById(table.id);
    // Only the number of values counts, not what they are: five values of the user's own serve as
    // well as the sample. Undefined ends this part.
    if (row) return countValues(table) < sampleData.length ? this._fillTable(row) : undefined;
    // Looked up before the platform is considered, so a visible entry for a table is the target on
    // any device.
    const entry = findNewItemEntry('table');
    if (entry) {
      return {
        content: this.label('regressions-new-table'),
        sel: entry,
        delayBeforeExit: 250,
      };
    }
    // Data are offered for copying only where the device is neither an iPad nor a mobile; there
    // the step leads to the button for adding items.
    if (!IS_IPAD && !IS_MOBILE) return this._copyData();
    return {
      content: title(this.label('regressions-data-2')) + this.label('new-item'),
      sel: '.lmr-add-expression-btn',
      delayBeforeExit: 150,
    };
  }

  private _copyData(): TourStep {
    const sheet = link(site.sampleData, this.label('regressions-sample-data'));
    const plus = icon('plus', this.s('graphing-calculator-label-add-item-tooltip'));
    const ownData = this.label('regressions-own-data', { plus_icon: plus });
    return {
      content: `${title(this.label('regressions-data'))}${this.label('regressions-docs', {
        sample_data_link: sheet,
      })} ${hint(`<br>${ownData}`)}`,
      sel: this._findExpression(),
    };
  }

  private _fillTable(row: JQuery): TourStep {
    // The table in the bubble is built from the same array whose length decides when enough is
    // entered, so the two can't drift apart.
    const rows = sampleData.map(([x, y]) => `<tr><td>${x}</td><td>${y}</td></tr>`);
    const heads = ['x_1', 'y_1'].map((name) => `<th>${math(name)}</th>`);
    return {
      content: `${title(this.label('regressions-fill-sample-data'))}<table class="lmr-regression-tour-table"><tr>${heads.join('')}</tr>${rows.join('')}</table>`,
      sel: findCell(row, 1, 1),
    };
  }

  /** The regression needs an expression to stand in. */
  private _addExpression(): TourStep | undefined {
    // Tries the regression, then the focused expression, then the first item of the list. With a
    // table in first place and no expression focused, the user is asked to add one.
    const item =
      this.getMatchingExpModel(REGRESSION) ??
      this.getMatchingExpModel(FOCUSED_EXP) ??
      this.controller.getItemModelByIndex(0);
    if (item?.type === 'expression') return undefined;
    const entry = findNewItemEntry('expression');
    return {
      content: entry
        ? this.label('regressions-expression-option')
        : title(this.label('awesome')) + this.label('new-item'),
      sel: entry ?? '.lmr-add-expression-btn',
      delayBeforeExit: 150,
    };
  }

  private _findModel(): TourStep {
    const regression = getRegression(this.getMatchingExpModel(REGRESSION));
    // A missing r or an r of 0 leaves the flag as it was. Once set, it keeps the tour from
    // returning to the linear task when the user changes the model to one without r.
    if (regression?.statistics.r) this.hasCreatedLinearRegression = true;
    if (!this.hasCreatedLinearRegression) {
      const y_1 = math('y_1');
      return {
        content:
          this.label('regressions-equation', { equation: math('y_1\\sim mx_1+b') }) +
          hint(this.label('regressions-hint-1', { y_1, y1: math('y1') })) +
          hint(this.label('regressions-hint-2', { twiddle: math('~') })),
        sel: this._findExpression(),
        delayBeforeExit: 150,
      };
    }
    const offer = select('.lmr-residual-suggestion.lmr-visible');
    // The result of select is tested by its length, as an empty jQuery object is truthy. While the
    // offer is visible it also holds back the final step, however good the fit.
    if (offer.length > 0) {
      return {
        content: title(this.label('regressions-check-model')) + this.label('regressions-residuals'),
        sel: offer,
        delayBeforeExit: 250,
      };
    }
    if (regression && isGoodModel(regression)) {
      return {
        final: true,
        endingMsg: title(this.label('regressions-keep-exploring')),
        sel: listPanel,
      };
    }
    // Also reached when the regression has been deleted after the flag was set.
    return {
      content:
        title(this.label('regressions-new-model')) +
        this.label('regressions-better-fit', { equation: math('y_1~a(x_1-h)^2+b') }),
      sel: this._findExpression(),
      delayBeforeExit: 300,
    };
  }
}

/** The filled cells of the second column. */
function countValues(table: Table.TableModel): number {
  const { cells } = table.columnModels[1];
  // Blank cells are skipped, and the first column is not looked at, so a row counts as soon as its
  // second cell is filled.
  return cells.filter(({ row }) => Table.getCellLatex(table, { row: row.index, column: 1 }) !== '')
    .length;
}

function getRegression(item: ItemModel | null): RegressionEvaluation | undefined {
  // Gives undefined for null and for items of other types, so callers need a single test.
  return item?.type === 'expression' ? item.formula.regression : undefined;
}

/** Close to the data, or of the form a(x - h)² + k. */
function isGoodModel({ statistics, parameters }: RegressionEvaluation): boolean {
  const { r = 0, Rsquared = 0 } = statistics;
  return Rsquared >= goodFit || r >= goodFit || ['a', 'h', 'k'].every((name) => parameters[name]);
}
