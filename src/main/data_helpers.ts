/** Finds numbers, tables and lines of math in pasted text. */
import Papa from 'papaparse';
import { notify } from '#crash_reporter';
import {
  beginsWithNumber,
  holdsFormulas,
  isColumn,
  isValue,
  isWord,
  isWrittenNumber,
  type Origin,
  orderWays,
  readCell,
  withoutCurrency,
} from './pasted-numbers';

/** One new expression, or numbers for the focused one. */
export interface ExpressionLine {
  /** The line as it stands; for numbers, LaTeX. */
  content: string;
  numberList?: true;
}

const isBlank = (text: string) => text.trim() === '';

const isHeader = (row: string[]) => !beginsWithNumber(row[0]) && row.some(isWord);

/** The columns of a table of numbers; a first row of names is left out. */
export function parse(text: string, origin: Origin = {}): string[][] | undefined {
  const columns = getCells(text, origin);
  return columns && columns.length > 1 && columns[0].length > 1 ? columns : undefined;
}

/** Whether tabs part cells of numbers. Word processors set one behind each mark of a list, too. */
export function holdsTable(text: string, isSpreadsheet: boolean): boolean {
  const cells = text.includes('\t') ? getCells(text)?.flat() : undefined;
  return cells !== undefined && (isSpreadsheet || /\t.*\t/.test(text) || cells.every(isValue));
}

/** Also a single row, column or number. */
export function getCells(text: string, origin: Origin = {}): string[][] | undefined {
  const all = readRows(text, origin);
  const isFilled = (row: string[]) => !row.every(isBlank);
  // The blank cells of a lone column count.
  const rows = all.some((row) => row.length > 1 && isFilled(row)) ? all.filter(isFilled) : all;
  if (rows.length === 0) return undefined;
  const [first] = rows;
  const texts = first.map((_, index) => withoutCurrency(rows.map((row) => row[index] ?? '')));
  // A table may have a title and merged cells above its names, and units below them.
  const mostNames = first.length > 1 ? rows.length : 1;
  let names = 0;
  while (names < mostNames && isHeader(texts.map((column) => column[names]))) names++;
  if (rows.slice(names).some((row) => row.length > 1 !== first.length > 1)) return undefined;
  const data = texts.map((column) => column.slice(names));
  // Where commas part the cells, the numbers have a decimal point.
  const isParted = text.includes(',') && !/[\t;]/.test(text) && !data.flat().join('').includes(',');
  const ways = orderWays(data.flat(), isParted ? undefined : origin.signs);
  const columns = data.map((column) => column.map((cell) => readCell(cell, ways)));
  const isTable =
    columns[0].length > 0 &&
    !columns.some((column) => column.includes(undefined)) &&
    !data.some(holdsFormulas);
  return isTable ? (columns as string[][]) : undefined;
}

/** Web pages have a sign of their own for it, and typesetters write dashes and hyphens. */
const minus = /[−\u2010-\u2014]/g;

/** The number of a cell and its footnotes, as web pages have them: 37,413,000[1], 12.5[a][note 2]. */
const withFootnotes = /((?:^|\t)[^\p{L}\t\n[]*\d)(?:\[[\w ]+\])+/gmu;

/** What measuring devices write above their data: "# Run 3", but not "#N/A". */
const remarks = /^(?:#\w?[ a-z].*\n)+/;

/** Programs may end each line with the sign that parts cells, but for the last one. */
function withoutEnds(lines: string[]): string[] {
  const [last, ...others] = lines.filter((line) => !isBlank(line)).reverse();
  const isEnded = (line: string) => /[,;]\s*$/.test(line);
  const areEnded = others.length > 0 && others.every(isEnded);
  return areEnded && (isEnded(last) || !/[,;]/.test(last))
    ? lines.map((line) => line.replace(/[,;]\s*$/, ''))
    : lines;
}

function readRows(given: string, origin: Origin): string[][] {
  const plain = given
    .replace(/[\r\n]+$/, '')
    .replace(remarks, '')
    .replace(minus, '-');
  const text = origin.isSpreadsheet ? plain.replace(withFootnotes, '$1') : plain;
  // A lone column has no tabs, but its name may have a line break.
  if (text.includes('\t') || /^"\D[^"\n]*\n[^"]*"\r?\n/.test(text)) return splitRows([text], '\t');
  const lines = withoutEnds(text.split(/\r?\n/));
  const filled = lines.filter((line) => !isBlank(line));
  if (isColumn(filled, origin)) return lines.map((line) => [line]);
  const rows = filled.filter((line) => !rule.test(line));
  return splitAtBlanks(rows) ?? splitAtSigns(rows) ?? splitRows(filled, ',');
}

/** What Markdown and programs draw below names and around a table. */
const rule = /^[\s|+:=-]{3,}$/;

/** Semicolons and bars leave the comma to the numbers. */
function splitAtSigns(lines: string[]): string[][] | undefined {
  if (lines.every((line) => line.includes(';'))) return splitRows(lines, ';');
  // |-7| is a value.
  if (!lines.every((line) => line.trim().slice(1, -1).includes('|'))) return undefined;
  const rows = lines.map((line) => line.replace(/^\s*\|(.*)\|\s*$/, '$1'));
  return splitRows(rows, '|');
}

/** The rows of a report, with blanks between their numbers. */
function splitAtBlanks(lines: string[]): string[][] | undefined {
  // "1 050 2 300" is no row of four.
  if (lines.some((line) => /(?<![\d.,])[1-9]\d{0,2} 0\d\d(?!\d)/.test(line))) return undefined;
  const start = lines.findIndex((line) => !isWord(line));
  const rows = lines.slice(start).map((line) => line.trim().split(/ +/));
  const isCell = (cell: string) => isWrittenNumber(cell) || /^n(\/?a|an)$/i.test(cell);
  const isTable = rows.every(
    (row) => row.length > 1 && row.length === rows[0].length && row.every(isCell),
  );
  return rows.length > 1 && isTable ? rows : undefined;
}

function splitRows(lines: string[], delimiter: string): string[][] {
  const text = lines.join('\n');
  const { data, errors } = Papa.parse<string[]>(text, { delimiter });
  if (errors.length > 0 && data.length === 0) {
    notify(new Error('The parser of delimited text returned errors'), {
      metaData: { text: text.slice(0, 100), errors },
    });
  }
  return data;
}

/** The only value of a text, such as that of one copied cell. */
export function getValue(text: string, origin: Origin = {}): string | undefined {
  const cells = text.trim().includes('\n') ? [] : (getCells(text, origin)?.flat() ?? []);
  return cells.length === 1 && isValue(cells[0]) ? cells[0] : undefined;
}

/** An amount, or a number that its decimal comma keeps from being math: 1,6e-19. */
const loneNumber = /^-?\s*(?:\p{L}{0,3}\p{Sc})?-?[\d.,'’\s]+(?:\p{Sc}|e(?<=,\d+e)[-+]?\d+)?$/iu;

/** The number that a text is, and not a formula such as 2000-10. */
export function getNumber(text: string, origin: Origin): string | undefined {
  return loneNumber.test(text.replace(minus, '-').trim()) ? getValue(text, origin) : undefined;
}

/** A line an expression; the numbers of a single row, or of a column under a name or not, are one list. */
export function getExpressions(text: string, origin: Origin = {}): ExpressionLine[] | undefined {
  const lines = text.split(/\r?\n/).filter((line) => !isBlank(line));
  const columns = getCells(lines.join('\n'), origin) ?? [];
  const isRow = lines.length === 1 && /[\t;]/.test(text);
  const numbers = columns.length === 1 || isRow ? columns.flat().filter((cell) => cell !== '') : [];
  if (numbers.length > 1 && numbers.every(isValue)) {
    return [{ content: `\\left[${numbers.join(',')}\\right]`, numberList: true }];
  }
  if (lines.length < 2) return undefined;
  // Numbers with units, which may stand under a name, are read like those of a table.
  const cells = columns.length === 1 ? columns[0] : [];
  return lines.map((line, index) => ({ content: cells.at(index - lines.length) || line }));
}
