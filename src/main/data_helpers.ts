/**
 * Finds numbers, tables and lines of math in pasted text.
 *
 * Numbers come as other programs show them: 1,234.50 or 1.234,50, $5, 12%, 1.5E+03, and NA for a missing one.
 */
import Papa from 'papaparse';
import { writeOutExponents } from '#core/lib/number-to-latex';
import { notify } from '#crash_reporter';
import { isNumber } from '#geometry/math/isNumber';

/** One new expression, or numbers for the focused one. */
export interface ExpressionLine {
  /** The line as it stands; for numbers, LaTeX. */
  content: string;
  numberList?: true;
}

/** With the errors of spreadsheets in any language, such as #N/A, #NV or #DIV/0!. */
const missingValue = /^(#(?!\d).*|n[./]?a\.?|nan|null|none|[-–—?:…]|--|\.{1,3})?$/i;
const date =
  /^(\d{1,4}([-/.\u2011\u2215])\d{1,2}\2\d{1,4}([T ][\w:. ]*)?|\d{4}[-\u2011](0\d|1[012])|0\d[/\u2215]\d{4})$/;
const groupSeparator = /(\d)[\s'’](?=\d{3}(?!\d))/g;

/** Whether the number is only one with a decimal comma: 0,125, 2,1 or 1.234.567, but not 1,234. */
function hasDecimalComma(text: string): boolean {
  const number = trimCell(text);
  if (/^[-+]?\d{1,3}(\.\d{3}){2}/.test(number)) return true;
  return (
    /^[-+]?[\d.\s]*,\d+(?![\d,])/.test(number) && !/^[-+]?[1-9]\d{0,2},\d{3}(?!\d)/.test(number)
  );
}

/** Makes one way of writing numbers of the two. The comma means the same in all cells of a paste. */
function chooseNumberReader(cells: string[]): (text: string) => string {
  return cells.some(hasDecimalComma)
    ? (text) => text.replace(/(\d)\.(?=\d{3}(?!\d))/g, '$1').replace(',', '.')
    : (text) => text.replace(/,(\d{3})/g, '$1');
}

/** One number and its unit: 1,5 V or 1,234.5 km/h. */
const quantity =
  /^[-+]?(\d{1,3}(,\d{3})+(\.\d+)?|[\d.]+(\s\d{3})*(,\d+)?)(e[-+]?\d+)?\s*(?!e[-+]?\d)[\p{L}°·×][^,;|\t]*$/iu;

const isBlank = (text: string) => text.trim() === '';

/** Money is a number, too. */
const trimCell = (text: string) => text.replace(/\p{Sc}/gu, '').trim();

/** Units and notes may follow the number. */
const beginsWithNumber = (text: string) => !Number.isNaN(Number.parseFloat(text));

/** Such as the name of a column. */
function isWord(text: string): boolean {
  const cell = trimCell(text);
  return !missingValue.test(cell) && !beginsWithNumber(cell) && !/[=<>≤≥]/.test(cell);
}

const isHeader = (row: string[]) => !beginsWithNumber(trimCell(row[0])) && row.some(isWord);

/**
 * The columns of a table of numbers; a first row of names is left out. The commas in a single column of
 * a spreadsheet belong to its numbers.
 */
export function parse(text: string, isSpreadsheet = false): string[][] | undefined {
  const columns = isSpreadsheet ? getCells(text) : readColumns(text, findDelimiter(text));
  return columns && columns.length > 1 && columns[0].length > 1 ? columns : undefined;
}

/** Also a single row, column or number. Where each line may be a number, its comma parts no cells. */
export function getCells(text: string): string[][] | undefined {
  const delimiter = findDelimiter(text);
  const column = delimiter === ',' && !isWord(text) ? readColumns(text, '\t') : undefined;
  const isColumn = column?.[0].every((cell) => isValue(cell) || quantity.test(cell));
  return isColumn ? column : readColumns(text, delimiter);
}

function readColumns(text: string, delimiter: string): string[][] | undefined {
  const all = isBlank(text) ? [] : readRows(text.replace(/[\r\n]+$/, ''), delimiter);
  const rows = all[0]?.length > 1 ? all.filter((row) => !row.every(isBlank)) : all;
  if (rows.length === 0) return undefined;
  const [first] = rows;
  // A spreadsheet may have a title and merged cells above its names.
  const mostNames = delimiter === '\t' && first.length > 1 ? rows.length : 1;
  const names = rows.findIndex((row, index) => index === mostNames || !isHeader(row));
  const data = names === -1 ? [] : rows.slice(names);
  const readNumber = chooseNumberReader(data.flat());
  const columns: string[][] = first.map(() => []);
  for (const row of data) {
    if (row.length < Math.min(2, first.length)) return undefined;
    for (const [index, column] of columns.entries()) {
      const cell = readCell(row[index] ?? '', readNumber);
      if (cell === undefined) return undefined;
      column.push(cell);
    }
  }
  return columns[0].length > 0 ? columns : undefined;
}

function readRows(text: string, delimiter: string): string[][] {
  const { data, errors } = Papa.parse<string[]>(text, { delimiter });
  if (errors.length > 0 && data.length === 0) {
    notify(new Error('The parser of delimited text returned errors'), {
      metaData: { text: text.slice(0, 100), errors },
    });
  }
  return data;
}

/**
 * Spreadsheets part their cells by tabs or semicolons and may write 1,234 or 1,5 into them. The parser
 * would take those commas for the delimiter. In other texts it finds the delimiter itself, if any.
 */
function findDelimiter(text: string): string {
  if (text.includes('\t')) return '\t';
  const lines = text.split(/[\r\n]+/).filter((line) => !isBlank(line));
  if (lines.every((line) => quantity.test(trimCell(line)))) return '\t';
  const hasCells = lines.every((line) => line.includes(';'));
  if (hasCells && lines.some((line) => line.split(';').some(hasDecimalComma))) return ';';
  const { errors, meta } = Papa.parse(text, { preview: 10, skipEmptyLines: true });
  return errors.some(({ type }) => type === 'Delimiter') ? '\t' : meta.delimiter;
}

/** The cell as math, unless it is a word. */
function readCell(text: string, readNumber: (text: string) => string): string | undefined {
  const cell = trimCell(text);
  if (missingValue.test(cell)) return '';
  // 2024-01-05 would be 2018. With signs that only look the same, the date shows as an error.
  if (date.test(cell)) return cell.replaceAll('-', '\u2011').replaceAll('/', '\u2215');
  const number = readNumber(cell.replace(groupSeparator, '$1'));
  return beginsWithNumber(number) ? writeOut(number) : undefined;
}

/** In math, 1e5 is a product, and a percentage needs something that it is taken of. */
function writeOut(text: string): string {
  return writeOutExponents(text.replace(/^([-+]?[\d.]+)\s*%$/, '$1e-2'));
}

/** Whether a cell holds no more than a number, or a date in the place of one. */
const isValue = (cell: string) => isNumber(cell) || date.test(cell);

/** The only value of a text, such as that of one copied cell. */
export function getValue(text: string): string | undefined {
  const [column, ...others] = getCells(text) ?? [];
  const isSingle = column?.length === 1 && others.length === 0 && !text.trim().includes('\n');
  return isSingle && isValue(column[0]) ? column[0] : undefined;
}

/** A line an expression; the numbers of a single row, or of a column under a name or not, are one list. */
export function getExpressions(text: string): ExpressionLine[] | undefined {
  const lines = text.split(/\r?\n/).filter((line) => !isBlank(line));
  const columns = getCells(lines.join('\n')) ?? [];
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
