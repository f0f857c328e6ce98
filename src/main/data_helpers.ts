/** Finds numbers, tables and lines of math in pasted text. */
import {
  beginsWithNumber,
  isValue,
  isWord,
  orderWays,
  readCell,
  tidyCells,
} from './pasted-numbers';
import { isBlank, minus, type Origin, readRows } from './pasted-rows';

/** One new expression, or numbers for the focused one. */
export interface ExpressionLine {
  /** The line as it stands; for numbers, LaTeX. */
  content: string;
  numberList?: true;
}

const isHeader = (row: string[]) => !beginsWithNumber(row[0]) && row.some(isWord);

/** Whether a column holds equations such as "2x=6", or goes on from the one before it, as in "2x ≤ 6". */
const holdsFormulas = (column: string[]) => column.every((cell) => /^[<>≤≥]|=/.test(cell));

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
  const texts = first.map((_, index) => tidyCells(rows.map((row) => row[index] ?? '')));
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
  // In math, too, commas part the numbers of a list.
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
