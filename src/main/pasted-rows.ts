/** Finds the cells of a pasted text: what parts them may also be part of a number. */
import Papa from 'papaparse';
import { notify } from '#crash_reporter';
import { ENGLISH_SIGNS, type NumberSigns } from '#lib/number-signs';
import { isWord, isWrittenNumber, orderWays, tidyCells, withComma } from './pasted-numbers';

/** What is known about a paste. */
export interface Origin {
  /** Tells that commas belong to the numbers. */
  isSpreadsheet?: boolean;
  /** Those of the user's language, which decide where a number can be read two ways. */
  signs?: NumberSigns;
}

export const isBlank = (text: string) => text.trim() === '';

/** Web pages have a sign of their own for it, and typesetters write dashes and hyphens. */
export const minus = /[−\u2010-\u2014]/g;

/** The number of a cell and its footnotes, as web pages have them: 37,413,000[1], 12.5[a][note 2]. */
const withFootnotes = /((?:^|\t)[^\p{L}\t\n[]*\d)(?:\[[\w ]+\])+/gmu;

/** What measuring devices write above their data: "# Run 3", but not "#N/A". */
const remarks = /^(?:#\w?[ a-z].*\n)+/;

/** What Markdown and programs draw below names and around a table. */
const rule = /^[\s|+:=-]{3,}$/;

export function readRows(given: string, origin: Origin): string[][] {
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

/** Programs may end each line with the sign that parts cells, but for the last one. */
function withoutEnds(lines: string[]): string[] {
  const [last, ...others] = lines.filter((line) => !isBlank(line)).reverse();
  const isEnded = (line: string) => /[,;]\s*$/.test(line);
  const areEnded = others.length > 0 && others.every(isEnded);
  return areEnded && (isEnded(last) || !/[,;]/.test(last))
    ? lines.map((line) => line.replace(/[,;]\s*$/, ''))
    : lines;
}

/**
 * Whether lines hold one number each, though commas or blanks in them could part cells. "10,20" are two
 * numbers, unless the language, a unit or other lines say otherwise.
 */
function isColumn(lines: string[], { isSpreadsheet, signs = ENGLISH_SIGNS }: Origin): boolean {
  const filled = tidyCells(lines).filter((cell) => cell !== '');
  const [name, ...others] = filled;
  // "Height, cm" is one name, unlike "x,y", "; 7; 8" and "max(a, b)". So is "x, y" where no value can be a pair.
  const mayBePairs = !isSpreadsheet && others.join('').includes(',');
  const severalNames = mayBePairs ? /[,;|]/ : /[;|]|,\S|[([{][^([{}\])]*,/;
  const numbers = isWord(name) && !severalNames.test(name) ? others : filled;
  const [way] = orderWays(numbers, signs);
  // Behind a number there may be a unit with digits, such as " m/s2", or anything without them.
  const rest = /^(\s*[\p{L}°×·][^,;|]*|[^\d,;|]*)$/u;
  if (!numbers.every((cell) => rest.test(cell.replace(way, '')))) return false;

  const parted = lines.filter((line) => /\d[,\s]\d/.test(line));
  const some = (pattern: RegExp) => parted.some((line) => pattern.test(line));
  const every = (pattern: RegExp) => parted.every((line) => pattern.test(line));
  const isAlone = numbers.length === 1;
  if (parted.length === 0) return true;
  // "1,5 kg" and "1,50 €", unlike "1,5e3" and "$5,2019"
  if (every(/(?!e)[\p{L}\p{Sc}°×·]/iu) && !some(/\p{Sc}.*,\d{4}/u)) return true;
  // "12,050" and "1,602e-19": no cell begins like their ends.
  if (some(/[,\s]0\d|,\d\d+e/i)) return true;
  // "1.234,5"
  if (some(/\.\d{3},\d/)) return true;
  // "25,50,100" looks like Indian groups,
  if (some(/,\d\d,/) && (isAlone || !isSpreadsheet)) return false;
  // and "150,162,171,180" like hundreds of billions.
  if (some(/^\d{3}(?:,\d{3}){3}/) && isAlone) return false;
  if (isSpreadsheet) return true;
  // "1 100" are two numbers unless the language parts thousands with blanks.
  if (signs.group.trim() !== '' && numbers.every((cell) => /\d\s\d/.test(cell))) return false;
  // "1,234" by itself
  if (isAlone && way !== withComma) return true;
  // "1,250.50" in each line
  if (every(/,\d{3}\.\d/)) return true;
  // "7" above "8,5", and one name above one column
  if (new Set(filled.map((cell) => cell.split(',').length)).size > 1) return true;
  return signs.decimal === ',' && way === withComma;
}

/** The rows of a report, with blanks between their numbers. */
function splitAtBlanks(lines: string[]): string[][] | undefined {
  // "1 050 2 300" is no row of four.
  if (lines.some((line) => /(?<![\d.,])[1-9]\d{0,2} 0\d\d(?!\d)/.test(line))) return undefined;
  // "(2) (3)" is a product, unless other lines are rows.
  if (lines.every(isWord)) return undefined;
  const rows = lines.map((line) => line.trim().split(/ +/));
  const isCell = (cell: string) => isWrittenNumber(cell) || /^n(\/?a|an)$/i.test(cell);
  const isRow = (row: string[]) => row.length > 1 && row.every(isCell);
  // A line of names may come first, but "NA 5" is none.
  const start = lines.findIndex((line, index) => !isWord(line) || isRow(rows[index]));
  const data = rows.slice(start);
  const isTable = data.every((row) => isRow(row) && row.length === data[0].length);
  return data.length > 1 && isTable ? data : undefined;
}

/** Semicolons and bars leave the comma to the numbers. */
function splitAtSigns(lines: string[]): string[][] | undefined {
  if (lines.every((line) => line.includes(';'))) return splitRows(lines, ';');
  // |-7| is a value.
  if (!lines.every((line) => line.trim().slice(1, -1).includes('|'))) return undefined;
  const rows = lines.map((line) => line.replace(/^\s*\|(.*)\|\s*$/, '$1'));
  return splitRows(rows, '|');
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
