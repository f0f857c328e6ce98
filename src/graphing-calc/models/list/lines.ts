/** What the list says, line by line, for those who read it as text. */
import { truncatedLatexLabel } from '#core/lib/label';
import { numberToStatsConfidenceLatex } from '#core/lib/number-to-latex';
import {
  getRoundedParam,
  getRoundedStat,
  statisticNames,
  statisticPrefixes,
} from '#core/math/regression-labels';
import type { Line } from '#lib/export-braille-equations';
import * as Expression from '../expression';
import * as Table from '../table';
import { getWords } from './kinds';
import type { ListModel } from './record';
import { isItemSecret } from './visibility';

/**
 * Nothing in the list marks where a folder ends, so the walk remembers the open folder and writes
 * its end before the first item that is not a member. This relies on members standing directly
 * behind their folder.
 */
export function* getLines(list: ListModel): Generator<Line> {
  let openFolder: string | undefined;
  for (const item of list.__itemModelArray) {
    // Skipped ahead of the folder check, so a secret item neither opens nor closes a folder.
    if (isItemSecret(item)) continue;
    // A folder is never inside another, so a second folder first closes the one still open.
    const isInside = item.type !== 'folder' && item.folderId === openFolder;
    if (openFolder !== undefined && !isInside) {
      yield { text: 'End Folder', isFramed: true };
      openFolder = undefined;
    }
    if (item.type === 'expression') {
      // Sliders made at a prompt are hidden, too, but have no graph to hide.
      const isLeftOut = item.hidden && Expression.isGraphable(item);
      // An empty array leaves `latex` undefined and the item gets no line, while a blank
      // expression gives an empty string and keeps its numbered line.
      const [latex, ...results] = isLeftOut ? [] : describeExpression(item);
      if (latex !== undefined) yield { latex: [latex], number: item.displayIndex };
      // Results carry no number, since they belong to the numbered row above them.
      for (const result of results) yield { latex: [result] };
    } else if (item.type === 'folder') {
      yield {
        text: `${item.collapsed ? 'Collapsed' : 'Start'} Folder ${item.title}`,
        isFramed: true,
      };
      if (!item.collapsed) openFolder = item.id;
    } else if (item.type === 'table') {
      yield { text: 'Start Table', isFramed: true };
      yield { latex: item.columnModels.map((column) => column.latex) };
      // The first row is left out because the column headings were just written in its place. The
      // row number comes from the row itself, as positions in the slice are one lower.
      for (const { index: row, cells } of item.rowModels.slice(1)) {
        yield { latex: cells.map((_, column) => Table.getCellLatex(item, { row, column })) };
      }
      yield { text: 'End Table', isFramed: true };
    } else {
      yield { text: getWords(item) ?? item.type[0].toUpperCase() + item.type.slice(1) };
    }
  }
  // A folder that runs to the end of the list has no later item to close it.
  if (openFolder !== undefined) yield { text: 'End Folder', isFramed: true };
}

/** The math with its value, and a line for each result below it. */
function describeExpression(item: Expression.ExpressionModel): string[] {
  // The first case that applies decides, and the math is the first entry in each, because
  // `getLines` gives the number to that one.
  const { formula, latex } = item;
  if (Expression.isEmpty(item)) return [latex];
  if (Expression.shouldShowEvaluation(item)) {
    return [latex + describeValue(item, Expression.getEvaluationValue(item))];
  }
  if (Expression.shouldShowCDFFooter(item)) {
    const lines = [latex, `Min=${Expression.getCDFMin(item)}`, `Max=${Expression.getCDFMax(item)}`];
    const isValid = Expression.isCDFMinValid(item) && Expression.isCDFMaxValid(item);
    // With an invalid bound, both bounds are still listed and only the probability is dropped.
    return isValid
      ? [...lines, `CDF${describeValue(item, Expression.getCDFEvaluation(item))}`]
      : lines;
  }
  // False for other expressions; a test that has no results yet falls through to the cases below.
  const test = Expression.isTTest(item) && Expression.getTTestResults(item);
  if (test) {
    const write = (value: number) => numberToStatsConfidenceLatex(value, 5);
    const { lessThan, greaterThan, notEqual } = test;
    return [latex, `<${write(lessThan)}`, `>${write(greaterThan)}`, `\\ne${write(notEqual)}`];
  }
  const { is_regression, regression } = formula;
  if (!is_regression || !regression) return [latex];
  return [
    latex,
    ...statisticNames
      .filter((name) => regression.statistics[name] !== undefined)
      .map((name) => statisticPrefixes[name] + getRoundedStat(regression, name)),
    ...Object.keys(regression.parameters).map(
      (name) => `${name}=${getRoundedParam(regression, name)}`,
    ),
  ];
}

/** With the digits that the row shows. */
function describeValue(item: Expression.ExpressionModel, value: unknown): string {
  // A list is told by its length alone: three values after `L` read `L\ 3\ element\ list`, without
  // an equals sign.
  if (Array.isArray(value)) return `\\ ${value.length}\\ element\\ list`;
  if (typeof value !== 'number') return `=${value}`;
  return `=${truncatedLatexLabel(value, Expression.getEvaluationLabelOptions(item))}`;
}
