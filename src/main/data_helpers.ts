/** Finds tables, lists of numbers and lines of math in pasted text. */
import Papa from 'papaparse';
import { numberToDecimalString } from '#core/lib/number-to-latex';
import { notify } from '#crash_reporter';
import { isNumber } from '#geometry/math/isNumber';

/** One new expression, or numbers for the selected one. */
export interface ExpressionLine {
  /** LaTeX. */
  content: string;
  numberList?: true;
}

const MAX_ROWS = 1000;
const thousandsSeparator = /,(\d{3})/g;

function removeThousandsSeparators(text: string): string {
  return text.replace(thousandsSeparator, '$1');
}

function isBlank(text: string): boolean {
  return text.trim() === '';
}

/** Units and notes may follow the number. */
function beginsWithNumber(text: string): boolean {
  return !Number.isNaN(Number.parseFloat(text));
}

/** The columns of a table of numbers; a first row of names is left out. */
export function parse(text: string): string[][] | undefined {
  const rows = isBlank(text) ? [] : readRows(text);
  if (rows.length < 2) return undefined;
  const columns: string[][] = rows[0].map(() => []);
  const data = beginsWithNumber(rows[0][0]) ? rows : rows.slice(1);
  for (const row of data) {
    if (row.length < 2) return undefined;
    if (row[0] === '' && row[1] === '') continue;
    for (const [index, column] of columns.entries()) {
      const cell = removeThousandsSeparators(row[index] ?? '');
      if (cell !== '' && !beginsWithNumber(cell)) return undefined;
      column.push(writeOutExponent(cell));
    }
  }
  return columns[0].length < 2 ? undefined : columns;
}

function readRows(text: string): string[][] {
  const { data, errors } = Papa.parse<string[]>(text, {
    preview: MAX_ROWS,
    delimiter: findTabs(text),
  });
  if (errors.length > 0 && data.length === 0) {
    notify(new Error('The parser of delimited text returned errors'), {
      metaData: { text: text.slice(0, 100), errors },
    });
  }
  return data.filter((row) => row.length > 1 || !isBlank(row[0]));
}

/**
 * Spreadsheets part their cells by tabs and may write 1,234 or 1,5 into them. The parser would take
 * those commas for the delimiter. Without tabs in every line it finds the delimiter itself.
 */
function findTabs(text: string): string {
  const lines = text.split(/[\r\n]+/).filter((line) => !isBlank(line));
  return lines.every((line) => line.includes('\t')) ? '\t' : '';
}

/** In math, 1e5 is a product. */
function writeOutExponent(text: string): string {
  const isScientific = /^[-+]?(\d+\.?\d*|\.\d+)e[-+]?\d+$/i.test(text.trim());
  return isScientific && Number.isFinite(Number(text)) ? numberToDecimalString(Number(text)) : text;
}

/** A line an expression; lines of nothing but numbers, under a name or not, are one list. */
export function getExpressions(text: string): ExpressionLine[] | undefined {
  const lines = text.split(/\r?\n/);
  if (lines.length < 2) return undefined;
  const isList = lines
    .slice(1)
    .every((line) => isBlank(line) || isNumber(removeThousandsSeparators(line)));
  const kept = lines.filter((line) => !isBlank(line));
  if (!isList) return kept.map((content) => ({ content }));
  const numbers = kept.map(removeThousandsSeparators);
  if (numbers.length > 0 && !isNumber(numbers[0])) numbers.shift();
  if (numbers.length === 0) return undefined;
  return [{ content: `\\left[${numbers.join(',')}\\right]`, numberList: true }];
}
