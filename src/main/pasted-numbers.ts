/**
 * Numbers as other programs and countries write them: 1,234.50 or 1.234,50, 1,00,000 or 1 234, $5, 5 kr,
 * 12%, 1.5E+03, and NA for a missing one.
 */
import { writeOutExponents } from '#core/lib/number-to-latex';
import { isNumber } from '#geometry/math/isNumber';
import { ENGLISH_SIGNS, type NumberSigns } from '#lib/number-signs';

/** What is known about a paste. It decides where a number can be read two ways. */
export interface Origin {
  /** Tells that commas belong to the numbers. */
  isSpreadsheet?: boolean;
  /** Those of the user's language. */
  signs?: NumberSigns;
}

/** With the errors of spreadsheets in any language, such as #N/A, #NV or #DIV/0!. */
const missingValue = /^(#(?!\d).*|n[./]?a\.?|nan|null|none|[-–—?:…]|--|\.{1,3})?$/i;
const date =
  /^(\d{1,4}([-/.\u2011\u2215])\d{1,2}\2\d{1,4}([T ][\w:. ]*)?|\d{4}[-\u2011](0\d|1[012])|0\d[/\u2215]\d{4})$/;
const groupSeparator = /(\d)[\s'’](?=\d{3}(?!\d))/g;

/** One number and its unit: 1,5 V or 1,234.5 km/h. */
const quantity =
  /^[-+]?(\d{1,3}(,\d{3})+(\.\d+)?|[\d.]+(\s\d{3})*(,\d+)?)(e[-+]?\d+)?\s*(?!e[-+]?\d)[\p{L}°·×][^,;|\t]*$/iu;

/** Also with blanks between groups. Indian groups have two digits. */
const pointNumber = "(?:\\d{1,3}(?:,\\d{2,3})*,\\d{3}|\\d+(?:[\\s'’]\\d{3})*)?(?:\\.\\d*)?";
const commaNumber = "(?:\\d{1,3}(?:\\.\\d{3})+|\\d+(?:[\\s'’]\\d{3})*)(?:,\\d+)?";
const wholeNumber = (pattern: string) =>
  new RegExp(`^[-+]?(?:${pattern})(?:e[-+]?\\d+)?\\s?%?$`, 'i');
const [withPoint, withComma] = [pointNumber, commaNumber].map(wholeNumber);
/** Its comma can only be a decimal sign: 1.234,5. */
const groupsAndDecimals = /^[-+]?[1-9]\d{0,2}(\.\d{3})+,\d+$/;
const price = /,(\d\d?|\d{3}(\.\d\d)?)$/;

/** Words with a letter that neither formulas nor units have, such as zł, Kč, руб. and 元. */
const foreign = '[a-zA-Z]*(?=\\p{L})(?!\\p{Script=Greek})[^\\0-~µ]\\p{L}*\\.?';
const sign = '(?<![\\p{L}\\d])\\p{L}{0,3}\\p{Sc}|\\p{Sc}';
const currencySign = new RegExp(sign, 'gu');
const currency = `${sign}|(?:kr|Rs|Rp|RM|Fr|Ft|TL|lei|\\b[A-Z]{3})\\.?|${foreign}`;
/** Its sign or letters in the place of it: $5, CHF 5, Rs.5 or 5 kr. */
const currencyAround = new RegExp(
  `^([-+]?)\\s*(${currency})\\s*(?=[-+]?[\\d.,])|(?<=\\d)\\s*(${currency})$`,
  'u',
);

/** Whether the number is only one with a decimal comma: 0,125, 2,1 or 1.234.567, but not 1,234. */
export function hasDecimalComma(text: string): boolean {
  const number = trimCell(text);
  if (/^[-+]?\d{1,3}(\.\d{3}){2}/.test(number)) return true;
  return (
    /^[-+]?[\d.\s]*,\d+(?![\d,])/.test(number) && !/^[-+]?[1-9]\d{0,2},\d{3}(?!\d)/.test(number)
  );
}

/** Whether the number is only one with a decimal point: 0.125, 2.1, 1,234.5 or 1,00,000, but not 1.234. */
function hasDecimalPoint(text: string): boolean {
  const number = trimCell(text);
  if (/^[-+]?\d{1,3}(,\d{2,3})*,(\d{3}\.\d|\d\d,\d{3}|\d{3},\d{3})/.test(number)) return true;
  return /^[-+]?\d*\.\d/.test(number) && !/^[-+]?[1-9]\d{0,2}\.\d{3}(?!\d|e[-+]?\d)/i.test(number);
}

/** Makes one way of writing numbers of the two. The comma means the same in all cells of a paste. */
export function chooseNumberReader(
  cells: string[],
  { decimal }: NumberSigns = ENGLISH_SIGNS,
): (text: string) => string {
  const isComma = cells.some(hasDecimalComma) || (decimal === ',' && !cells.some(hasDecimalPoint));
  return isComma
    ? (text) => text.replace(/(\d)\.(?=\d{3}(?!\d))/g, '$1').replace(',', '.')
    : (text) => text.replace(/,(?=(\d\d,)*\d{3})/g, '');
}

const hasDigit = (text: string) => /\d/.test(text);

/** Money is a number, too: $5 or R$ 5. */
export const trimCell = (text: string) => text.replace(currencySign, '').trim();

/** The cells of a column without the currency, which must be the same around each number. */
export function withoutCurrency(cells: string[]): string[] {
  const last = cells.filter(hasDigit).at(-1);
  const shared = last && findCurrency(last);
  if (!shared) return cells;
  const isSame = (cell: string) => {
    const found = findCurrency(cell);
    return found ? found === shared : !beginsWithNumber(cell);
  };
  return cells.every(isSame)
    ? cells.map((cell) => cell.trim().replace(currencyAround, '$1'))
    : cells;
}

function findCurrency(cell: string): string | undefined {
  const [, , before, after] = currencyAround.exec(cell.trim()) ?? [];
  return before ?? after;
}

/** Units and notes may follow the number. */
export const beginsWithNumber = (text: string) => !Number.isNaN(Number.parseFloat(text));

/** Such as the name of a column. */
export function isWord(text: string): boolean {
  const cell = trimCell(text);
  return !missingValue.test(cell) && !beginsWithNumber(cell) && !/[=<>≤≥]/.test(cell);
}

/** Whether a cell holds no more than a number, or a date in the place of one. */
export const isValue = (cell: string) => isNumber(cell) || date.test(cell);

/** Whether a text is one number or date, however it is written. */
export function isWrittenNumber(text: string): boolean {
  return hasDigit(text) && (withPoint.test(text) || withComma.test(text) || date.test(text));
}

/**
 * Whether lines hold one number each, whose commas and blanks part no cells. "10,20" are two numbers, unless
 * the language or the other lines say otherwise.
 */
export function isColumn(lines: string[], { isSpreadsheet, signs }: Origin): boolean {
  const withoutSigns = withoutCurrency(lines);
  const isMoney = withoutSigns !== lines;
  const cells = isMoney ? withoutSigns.map((cell) => cell.trim()) : lines.map(trimCell);
  const isNamed = isWord(cells[0]) && !/[,;|]/.test(cells[0]);
  const numbers = cells.slice(isNamed ? 1 : 0).filter((cell) => !missingValue.test(cell));
  const isAmount = (cell: string) => isWrittenNumber(cell) || quantity.test(cell);
  if (numbers.length === 0 || !numbers.every(isAmount)) return false;
  if (isSpreadsheet) return true;
  const { decimal, group } = signs ?? ENGLISH_SIGNS;
  const isAlone = numbers.length === 1;
  const isParted = (by: RegExp) => numbers.every((cell) => by.test(cell));
  const isGrouped = isAlone || hasThousands(numbers);
  if (isParted(/\d \d/) && !isGrouped && group.trim() !== '') return false;
  if (!isParted(/,/)) return true;
  const patterns = [quantity];
  const isComma = decimal === ',' && !numbers.some(hasDecimalPoint);
  if (isComma || numbers.some((cell) => groupsAndDecimals.test(cell))) patterns.push(withComma);
  else if (isGrouped) patterns.push(withPoint);
  if (isMoney) patterns.push(price);
  return numbers.every((cell) => patterns.some((pattern) => pattern.test(cell)));
}

/** Rows of a table have as many cells each, and none begins with a zero too many: 12,050. */
function hasThousands(numbers: string[]): boolean {
  const countGroups = (number: string) => number.split(/[, ]/).length;
  const count = countGroups(numbers[0]);
  return numbers.some((number) => /[, ]0\d/.test(number) || countGroups(number) !== count);
}

/** The cell as math, unless it is a word. */
export function readCell(text: string, readNumber: (text: string) => string): string | undefined {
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
