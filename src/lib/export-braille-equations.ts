/** Writes the list of a calculator as Braille ASCII, for an embosser or a file. */
import { numberToStatsConfidenceLatex } from '#core/lib/number-to-latex';
import {
  getRoundedParam,
  getRoundedStat,
  statisticNames,
  statisticPrefixes,
} from '#core/math/regression-labels';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import * as Expression from '#graphing-calc/models/expression';
import * as List from '#graphing-calc/models/list';
import type { TableModel } from '#graphing-calc/models/table';
import type { BrailleMode } from '#lib/vesko-helpers';
import type GraphingController from '#main/controller';
import { UnicodeBraille } from '#vesko';
import { latexToBraille, textToBraille } from './vesko-helpers';

/** What a calculator with plain lines tells of them. */
interface BasicModel {
  getExpressionOrder(): readonly string[];
  getExpressionIndex(id: string): number;
  getExpressionLatex(id: string): string;
  getExpressionValue(id: string): unknown;
}

export function getBrailleEquationsGraphing(
  controller: Pick<
    GraphingController,
    'getItemCount' | 'getItemModelByIndex' | 'shouldShowEvaluationForItem'
  >,
  mode: BrailleMode,
): string {
  if (mode === 'none') return '';
  const writer = new LineWriter(mode);
  let openFolder: string | undefined;
  const closeFolder = () => {
    if (openFolder !== undefined) writer.addFrame('End Folder');
    openFolder = undefined;
  };
  for (let index = 0; index < controller.getItemCount(); index++) {
    const item = controller.getItemModelByIndex(index);
    if (!item || item.secret) continue;
    if (item.type === 'folder' || item.folderId !== openFolder) closeFolder();
    switch (item.type) {
      case 'expression':
        if (item.hidden) break;
        writer.addExpression(
          item.displayIndex,
          describeExpression(item, controller.shouldShowEvaluationForItem(item.id)),
        );
        break;
      case 'folder':
        writer.addFrame(`${item.collapsed ? 'Collapsed' : 'Start'} Folder ${item.title}`);
        if (!item.collapsed) openFolder = item.id;
        break;
      case 'table':
        writer.addTable(item);
        break;
      default:
        writer.addText(List.getWords(item) ?? item.type[0].toUpperCase() + item.type.slice(1));
    }
  }
  closeFolder();
  return writer.lines.join('\n');
}

export function getBrailleEquationsBasic(model: BasicModel, mode: BrailleMode): string {
  if (mode === 'none') return '';
  const writer = new LineWriter(mode);
  for (const id of model.getExpressionOrder()) {
    const value = model.getExpressionValue(id);
    const result = value === undefined ? '' : `=${value}`;
    writer.addExpression(model.getExpressionIndex(id) + 1, [model.getExpressionLatex(id) + result]);
  }
  return writer.lines.join('\n');
}

class LineWriter {
  readonly lines: string[] = [];

  constructor(private readonly _mode: BrailleMode) {
    this.addText('Expression List');
    this.lines.push('', '');
  }

  addText(text: string) {
    this.lines.push(UnicodeBraille.toBrailleAscii(textToBraille(text, this._mode)));
  }

  addFrame(text: string) {
    this.lines.push('-'.repeat(20));
    this.addText(text);
    this.lines.push('-'.repeat(20));
  }

  /** The first line of math gets the number. */
  addExpression(number: number, [latex, ...more]: string[]) {
    const label =
      this._mode === 'nemeth' ? `${this._translate(`${number}`)}_4` : this._translate(`${number}.`);
    this.lines.push(`${label}  ${this._translate(latex)}`);
    for (const line of more) this.lines.push(this._translate(line));
  }

  addTable(table: TableModel) {
    this.addFrame('Start Table');
    for (const { cells, index } of table.rowModels) {
      const line = cells
        .map((cell) => {
          if (cell.type === 'header') return cell.latex ?? '';
          const { column } = cell;
          const values = column.disabled
            ? column.computedValues
            : table.columns[column.index]?.values;
          return values?.[index - 1] ?? '';
        })
        .map((latex) => this._translate(latex))
        .join('\t');
      if (!line.startsWith('\t')) this.lines.push(line);
    }
    this.addFrame('End Table');
  }

  /** What cannot be translated leaves an empty place. */
  private _translate(latex: string): string {
    const result = latexToBraille(latex, this._mode);
    return result.isError ? '' : UnicodeBraille.toBrailleAscii(result.value);
  }
}

/** The math with its value, and a line for each result below it. */
function describeExpression(item: ExpressionModel, showsEvaluation: boolean): string[] {
  const { formula, latex } = item;
  if (!formula || Expression.isEmpty(item)) return [latex];
  if (showsEvaluation) return [latex + describeValue(Expression.getEvaluationValue(item))];
  if (Expression.shouldShowCDFFooter(item)) {
    const lines = [latex, `Min=${Expression.getCDFMin(item)}`, `Max=${Expression.getCDFMax(item)}`];
    const isValid = Expression.isCDFMinValid(item) && Expression.isCDFMaxValid(item);
    return isValid ? [...lines, `CDF=${Expression.getCDFEvaluation(item)}`] : lines;
  }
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

function describeValue(value: unknown): string {
  return Array.isArray(value) ? `\\ ${value.length}\\ element\\ list` : `=${value}`;
}
