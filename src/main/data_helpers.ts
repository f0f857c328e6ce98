/** Finds tables, lists of numbers and lines of math in pasted text. */
import Papa from 'papaparse';
import { numberToDecimalString } from '#core/lib/number-to-latex';
import { notify } from '#crash_reporter';
import { isNumber } from '#geometry/math/isNumber';

/** One new expression, or numbers for the selected one. */
export interface ExpressionLine {
  /** The line as it stands; for numbers, LaTeX. */
  content: string;
  numberList?: true;
}

const MAX_ROWS = 1000;
const thousandsSeparator = /,(\d{3})/g;

function removeThousandsSeparators(text: string): string {
  return text.replace(thousandsSeparator, '$1');
}

/** Whether the comma of a number can only be its decimal sign: 0,125 or 2,1, but not 1,234. */
function hasDecimalComma(text: string): boolean {
  const [number] = /^\s*[-+]?[\d.\s]*,\d+(?![\d,])/.exec(text) ?? [];
  return number !== undefined && !/^\s*[-+]?[1-9]\d{0,2},\d{3}$/.test(number);
}

/** 1.234,5 as many languages write it. */
function replaceDecimalComma(text: string): string {
  return text.replace(/(\d)[.\s](?=\d{3}(?!\d))/g, '$1').replace(',', '.');
}

/** Makes one way of writing numbers of the two. The comma means the same in all cells of a paste. */
function chooseNumberReader(cells: string[]): (text: string) => string {
  return cells.some(hasDecimalComma) ? replaceDecimalComma : removeThousandsSeparators;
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
  const delimiter = findDelimiter(text);
  const rows = isBlank(text) ? [] : readRows(text, delimiter);
  if (rows.length < 2) return undefined;
  const columns: string[][] = rows[0].map(() => []);
  const data = beginsWithNumber(rows[0][0]) ? rows : rows.slice(1);
  const readNumber = delimiter ? chooseNumberReader(data.flat()) : removeThousandsSeparators;
  for (const row of data) {
    if (row.length < 2) return undefined;
    if (row[0] === '' && row[1] === '') continue;
    for (const [index, column] of columns.entries()) {
      const cell = readNumber(row[index] ?? '');
      if (cell !== '' && !beginsWithNumber(cell)) return undefined;
      column.push(writeOutExponent(cell));
    }
  }
  return columns[0].length < 2 ? undefined : columns;
}

function readRows(text: string, delimiter: string): string[][] {
  const { data, errors } = Papa.parse<string[]>(text, {
    preview: MAX_ROWS,
    delimiter,
  });
  if (errors.length > 0 && data.length === 0) {
    notify(new Error('The parser of delimited text returned errors'), {
      metaData: { text: text.slice(0, 100), errors },
    });
  }
  return data.filter((row) => row.length > 1 || !isBlank(row[0]));
}

/**
 * Spreadsheets part their cells by tabs or semicolons and may write 1,234 or 1,5 into them. The parser
 * would take those commas for the delimiter. In other texts it finds the delimiter itself.
 */
function findDelimiter(text: string): string {
  const lines = text.split(/[\r\n]+/).filter((line) => !isBlank(line));
  if (lines.every((line) => line.includes('\t'))) return '\t';
  const hasCells = lines.every((line) => line.includes(';'));
  return hasCells && lines.some((line) => line.split(';').some(hasDecimalComma)) ? ';' : '';
}

/** In math, 1e5 is a product. */
function writeOutExponent(text: string): string {
  const isScientific = /^[-+]?(\d+\.?\d*|\.\d+)e[-+]?\d+$/i.test(text.trim());
  return isScientific && Number.isFinite(Number(text)) ? numberToDecimalString(Number(text)) : text;
}

/** The numbers of one column, without a name above them. Blank cells between them stay. */
export function getColumn(text: string): string[] | undefined {
  if (!text.includes('\n')) return undefined;
  const cells = text.trimEnd().split(/\r?\n/).slice(0, MAX_ROWS);
  const numbers = cells.map(chooseNumberReader(cells)).map((cell) => writeOutExponent(cell.trim()));
  if (!isNumber(numbers[0])) numbers.shift();
  return numbers.length > 0 && numbers.every(isNumber) ? numbers : undefined;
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
