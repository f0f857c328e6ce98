/** Finds numbers, tables and lines of math in pasted text. */
import Papa from 'papaparse';
import { notify } from '#crash_reporter';
import {
  beginsWithNumber,
  chooseNumberReader,
  hasDecimalComma,
  isColumn,
  isValue,
  isWord,
  isWrittenNumber,
  type Origin,
  readCell,
  trimCell,
  withoutCurrency,
} from './pasted-numbers';

/** One new expression, or numbers for the focused one. */
export interface ExpressionLine {
  /** The line as it stands; for numbers, LaTeX. */
  content: string;
  numberList?: true;
}

const isBlank = (text: string) => text.trim() === '';

const isHeader = (row: string[]) => !beginsWithNumber(trimCell(row[0])) && row.some(isWord);

/** The columns of a table of numbers; a first row of names is left out. */
export function parse(text: string, origin: Origin = {}): string[][] | undefined {
  const columns = getCells(text, origin);
  return columns && columns.length > 1 && columns[0].length > 1 ? columns : undefined;
}

/** Also a single row, column or number. */
export function getCells(text: string, origin: Origin = {}): string[][] | undefined {
  const all = isBlank(text) ? [] : readRows(text, origin);
  const rows = all[0]?.length > 1 ? all.filter((row) => !row.every(isBlank)) : all;
  if (rows.length === 0) return undefined;
  const [first] = rows;
  const texts = first.map((_, index) => withoutCurrency(rows.map((row) => row[index] ?? '')));
  // A spreadsheet may have a title and merged cells above its names.
  const mostNames = text.includes('\t') && first.length > 1 ? rows.length : 1;
  let names = 0;
  while (names < mostNames && isHeader(texts.map((column) => column[names]))) names++;
  if (rows.slice(names).some((row) => row.length < Math.min(2, first.length))) return undefined;
  const data = texts.map((column) => column.slice(names));
  const readNumber = chooseNumberReader(data.flat(), origin.signs);
  const columns = data.map((column) => column.map((cell) => readCell(cell, readNumber)));
  const isTable = columns[0].length > 0 && !columns.some((column) => column.includes(undefined));
  return isTable ? (columns as string[][]) : undefined;
}

function readRows(given: string, origin: Origin): string[][] {
  const text = given.replace(/[\r\n]+$/, '');
  if (text.includes('\t')) return splitRows(text, '\t');
  const lines = text.split(/\r?\n/);
  const filled = lines.filter((line) => !isBlank(line));
  // Programs copy a single cell with a line break.
  const isSpreadsheet = origin.isSpreadsheet || (filled.length === 1 && given !== text);
  if (isColumn(filled, { ...origin, isSpreadsheet })) return lines.map((line) => [line]);
  const table = withoutFrame(lines);
  return splitAtBlanks(table) ?? splitRows(table.join('\n'), findDelimiter(table, origin));
}

/** The rows of a report, with blanks between their numbers. */
function splitAtBlanks(lines: string[]): string[][] | undefined {
  const filled = lines.map((line) => line.trim()).filter((line) => line !== '');
  const rows = filled.slice(filled[0] && isWord(filled[0]) ? 1 : 0).map((line) => line.split(/ +/));
  const isTable =
    rows.length > 1 &&
    rows[0].length > 1 &&
    rows.every((row) => row.length === rows[0].length && row.every(isWrittenNumber)) &&
    !rows.flat().some((cell) => /^0\d/.test(cell));
  return isTable ? rows : undefined;
}

/** The rows of a table without the bars and dashes that Markdown and programs draw around them. */
function withoutFrame(lines: string[]): string[] {
  const rows = lines.filter((line) => !/^[\s|+:=-]{3,}$/.test(line));
  const isFramed = rows.every((row) => isBlank(row) || /^\s*\|.*\|.*\|\s*$/.test(row));
  return isFramed ? rows.map((row) => row.trim().slice(1, -1)) : rows;
}

function splitRows(text: string, delimiter: string): string[][] {
  const { data, errors } = Papa.parse<string[]>(text, { delimiter });
  if (errors.length > 0 && data.length === 0) {
    notify(new Error('The parser of delimited text returned errors'), {
      metaData: { text: text.slice(0, 100), errors },
    });
  }
  return data;
}

/** Where the comma is the decimal sign, semicolons part the cells. Else the parser finds the delimiter, if any. */
function findDelimiter(lines: string[], { signs }: Origin): string {
  const hasComma = (line: string) => line.split(';').some(hasDecimalComma);
  if (
    lines.every((line) => isBlank(line) || line.includes(';')) &&
    (signs?.decimal === ',' || lines.some(hasComma))
  ) {
    return ';';
  }
  const { errors, meta } = Papa.parse(lines.join('\n'), { preview: 10, skipEmptyLines: true });
  return errors.some(({ type }) => type === 'Delimiter') ? '\t' : meta.delimiter;
}

/** The only value of a text, such as that of one copied cell. */
export function getValue(text: string, origin: Origin = {}): string | undefined {
  const [column, ...others] = getCells(text, origin) ?? [];
  const isSingle = column?.length === 1 && others.length === 0 && !text.trim().includes('\n');
  return isSingle && isValue(column[0]) ? column[0] : undefined;
}

/** The number that a text is, and not a formula such as 2000-10. */
export function getNumber(text: string, origin: Origin): string | undefined {
  return /^-?[\d.,'’\s]+$/.test(trimCell(text)) ? getValue(text, origin) : undefined;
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
