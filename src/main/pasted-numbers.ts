/**
 * Numbers as other programs and countries write them: 1,234.50 or 1.234,50, 1,00,000 or 1 234, $5, 5 kr,
 * ($5.00), 12%, 1.5E+03, and NA for a missing one.
 *
 * A text has one decimal sign. It is the comma where a number needs it to be, or where the user's language has
 * it and no number needs the point.
 */
import { writeOutExponents } from '#core/lib/number-to-latex';
import { isNumber } from '#geometry/math/isNumber';
import { ENGLISH_SIGNS, type NumberSigns } from '#lib/number-signs';

/** What is known about a paste. */
export interface Origin {
  /** Tells that commas belong to the numbers. */
  isSpreadsheet?: boolean;
  /** Those of the user's language, which decide where a number can be read two ways. */
  signs?: NumberSigns;
}

/** With the errors of spreadsheets in any language, such as #N/A, #NV or #DIV/0!. */
const missingValue = /^(#\D.*|n[./]?a\.?|nan|null|none|[-–—?:….]{1,3})?$/i;
const date =
  /^(\d{1,4}([-/.\u2011\u2215])\d{1,2}\2\d{1,4}([T ].*)?|\d{4}[-\u2011][01]\d|0\d[/\u2215]\d{4})$/;

/** As constants have them: 10^8, 10⁻¹⁹, and 10-19, which lost its shape. Exercises have 1,250 × 10². */
const largePower = /[x×·⋅*]\s*10\b(?!(?:\^\(?[23]\)?|[²³])?$)/.source;

/** A number at the start of a cell. Groups of three digits may also be parted by blanks. */
const startingNumber = (groups: string, decimals: string) => {
  const blanks = "[1-9]\\d{0,2}(?:[\\s'’]\\d{3})+";
  // Constants have no groups: 1.602e-19 and 6.674 30 × 10^-11.
  const integer = `(?:${groups}|${blanks})(?!e[-+]?\\d|[\\s\\d]*${largePower})|\\d*`;
  // Before more digits, it is written another way.
  const more = "[.,'’]?\\d|\\s\\d{3}";
  return new RegExp(`^[-+]?\\s*(?=[.,]?\\d)(?:${integer})(?:${decimals})?(?!${more})`, 'i');
};
const withPoint = startingNumber(
  '[1-9]\\d{0,2}(?:,\\d{3})+|[1-9]\\d?(?:,\\d\\d)+,\\d{3}',
  '\\.\\d*',
);
const withComma = startingNumber('[1-9]\\d{0,2}(?:\\.\\d{3})+', ',\\d+');

const currencySign = /^([-+(\s]*)\p{L}{0,3}\p{Sc}|\p{L}{0,3}\p{Sc}(?=[\s)]*$)/gu;
/** Such as zł, Kč, руб. and 元: with a letter that neither formulas nor units have. */
const foreign = '[a-zA-Z]*[^\\P{L}\\p{Script=Greek}a-zA-Zµ]\\p{L}*';
/**
 * What makes a number larger is no currency: 1.2万, 3 млн, 5 tỷ, 6 MIO. Russian letters that look like Latin ones have
 * become these.
 */
const larger = [
  '[千万萬亿億兆천만억조]',
  't[iy]s|[bmt]r?il|þ|MIO|MRD|MLN',
  'т[ыи]c|мл[нp]|м[иi]л|тp',
  'nghìn|triệu|tỷ',
  'ათ|მი?ლ|ტრ',
  'แสน',
  '[آأ]ل|مل|تر',
].join('|');
const letters = `(?!${larger})(?:kr|Rs|Rp|RM|Fr|Ft|TL|lei|[A-Z]{3}|${foreign})\\.?`;
const currencyLetters = new RegExp(
  `^([-+]?)\\s*(${letters})\\s*(?=[-+]?[\\d.,])|(?<=\\d)\\s*(${letters})$`,
  'u',
);

/** The cells of a column without currencies: signs, and letters where all its numbers have the same. */
export function withoutCurrency(column: string[]): string[] {
  const isMoney = column.some((cell) => /\p{Sc}/u.test(cell));
  const cells = column.map((cell) => {
    const number = cell.replace(currencySign, '$1');
    // Accountants write -$5 as ($5). Elsewhere (5) is a label, or a deviation.
    return (isMoney ? number.replace(/^\s*\(([^()]*)\)\s*$/, '-$1') : number).trim();
  });
  const found = cells.flatMap((cell) => currencyLetters.exec(cell)?.slice(2).join('') ?? []);
  return !isMoney && new Set(found).size === 1
    ? cells.map((cell) => cell.replace(currencyLetters, '$1'))
    : cells;
}

/** Units and notes may follow it. "(5)" is shown as it stands, and "<0.1", "~3" and "<LOD" are errors. */
export const beginsWithNumber = (cell: string) =>
  /^(?:[<>≤≥~∼≈±]|[-+]?\s*[.,]?[\d¼-¾⅐-⅞]|\([\d.]+\)$|-?\\frac\{-?[\d.]+\}\{[\d.]+\}$)/.test(cell);

/** Such as the name of a column. */
export const isWord = (cell: string) =>
  !missingValue.test(cell) && !beginsWithNumber(cell) && !/[=<>≤≥]/.test(cell);

/** Whether a column holds equations such as "2x=6", or goes on from the one before it, as in "2x ≤ 6". */
export const holdsFormulas = (column: string[]) => column.every((cell) => /^[<>≤≥]|=/.test(cell));

/** Whether a cell holds no more than a number, or a date in the place of one. */
export const isValue = (cell: string) =>
  isNumber(cell.replace(/^[+(]|\)$/g, '')) || date.test(cell);

/** The two ways to write numbers, the one of these cells first. The comma means the same in all of them. */
export function orderWays(cells: string[], { decimal }: NumberSigns = ENGLISH_SIGNS): RegExp[] {
  const numbers = cells.filter(beginsWithNumber);
  const needs = (way: RegExp, other: RegExp) =>
    numbers.some((it) => way.test(it) && !other.test(it));
  const hasComma = needs(withComma, withPoint) || (decimal === ',' && !needs(withPoint, withComma));
  return hasComma ? [withComma, withPoint] : [withPoint, withComma];
}

/** Whether a text is one number or date, however it is written. */
export const isWrittenNumber = (text: string) =>
  beginsWithNumber(text) && isValue(readCell(text, [withPoint, withComma]) ?? text);

/** "x,y", "; 7; 8", "(1, 2)" and "max(a, b)" are no name of one column, but "Height, cm" is. */
const noColumnName = /[;|]|,\S|[([{][^([{}\])]*,/;
/** What may stand behind a number: a unit with digits, such as " m/s2", or anything without them. */
const endOfAmount = /^(\s*[\p{L}°×·][^,;|]*|[^\d,;|]*)$/u;
/** "1,5 kg" and "1,50 €", but not "1,5e3" or "$5,2019". */
const withUnit = /[^\P{L}e]|[°×·]|^(?!.*,\d{4}).*\p{Sc}/iu;
/** No cell begins like the end of 12,050 or is 602e-19, and 1.234,5 is a number of other countries. */
const oneNumber = /[,\s]0\d|,\d\d+e|\.\d{3},\d/i;

/**
 * Whether lines hold one number each, though commas or blanks in them could part cells. "10,20" are two
 * numbers, unless the language, a unit or other lines say otherwise.
 */
export function isColumn(
  lines: string[],
  { isSpreadsheet, signs = ENGLISH_SIGNS }: Origin,
): boolean {
  const cells = withoutCurrency(lines);
  const filled = cells.filter((cell) => !missingValue.test(cell));
  const [name, ...others] = filled;
  // "x, y" are two names where the values may be pairs.
  const mayBePairs = !isSpreadsheet && others.join('').includes(',');
  const isOneName = !(mayBePairs ? /[,;|]/ : noColumnName).test(name);
  const numbers = isWord(name) && isOneName ? others : filled;
  const [way] = orderWays(numbers, signs);
  if (!numbers.every((cell) => endOfAmount.test(cell.replace(way, '')))) return false;

  const parted = lines.filter((line) => /\d[,\s]\d/.test(line));
  const some = (pattern: RegExp) => parted.some((line) => pattern.test(line));
  const every = (pattern: RegExp) => parted.every((line) => pattern.test(line));
  if (every(withUnit) || some(oneNumber)) return true;
  const isAlone = numbers.length === 1;
  // "25,50,100" looks like Indian groups, "150,162,171,180" like hundreds of billions.
  const mayBeList =
    (some(/,\d\d,/) && (isAlone || !isSpreadsheet)) || (isAlone && some(/^\d{3}(?:,\d{3}){3}/));
  // "1 100" are two numbers unless the language parts thousands with blanks.
  const mayBeReport = signs.group.trim() !== '' && numbers.every((cell) => /\d\s\d/.test(cell));
  if (mayBeList || (mayBeReport && !isSpreadsheet)) return false;
  // One name stands above one column.
  const isRagged = new Set(filled.map((cell) => cell.split(',').length)).size > 1;
  // "1,234", and "1,250.50" in each line.
  const isWritten = (isAlone && way === withPoint) || every(/,\d{3}\.\d/);
  const isOfLanguage = signs.decimal === ',' && way === withComma;
  return Boolean(isSpreadsheet) || isOfLanguage || isRagged || isWritten;
}

/** The cell as math, unless it is a word. */
export function readCell(cell: string, ways: RegExp[]): string | undefined {
  if (missingValue.test(cell)) return '';
  // 2024-01-05 would be 2018. With signs that only look the same, the date shows as an error.
  if (date.test(cell)) return cell.replaceAll('-', '\u2011').replaceAll('/', '\u2215');
  if (!beginsWithNumber(cell)) return undefined;
  const way = ways.find((it) => it.test(cell)) ?? withPoint;
  const groups = way === withPoint ? /[,\s'’]/g : /[.\s'’]/g;
  const number = cell.replace(way, (it) => it.replace(groups, '').replace(',', '.'));
  // In math, 1e5 is a product, and a percentage is taken of what follows it, even of a note. "1)" counts rows.
  return writeOutExponents(
    number.replace(/^([-+]?[\d.]+)\s*%(?=$|\s*[([±*^¹²³⁴-⁹])/, '$1e-2').replace(/^(\d+)\)$/, '$1'),
  );
}

/** What a cell may tell beside its number, but not the rest of 2(-3) and 2(3)+1. */
const notes = [
  /\s*±\s*[\d.,%]+|\s*\*/, // 5.2 ± 0.1, 0.45**
  /(?!\([-+])\s*[([][-+±]?\d[-\d.,%\s]*[)\]]/, // 1.234(5), 45 (2019), 45 (12%), 5.2 [4.8–5.6]
  /\s+e/, // 5.2 e, an estimate
].map((it) => it.source);
const notedNumber = new RegExp(
  String.raw`^([-/\d.\s]*\d)(?:${notes.join('|')})+(?=$|[eE][-+\d]|\s*[x×·⋅]\s*10)`,
);
/** An exponent that has lost its shape: 5×10-3, and 3.0×108, but not 3×105 or 2.5×100. */
const flatExponent = /^(-?[\d.]+\s*[x×·⋅]\s*10)(-\d+|(?<=^-?[1-9]\.\d.*)[1-9]\d?)$/;
/** A class 10–20 is no difference. */
const numbersWithDash = /^-?[\d.,\s]+-[-\d.,\s]*\d$/;
/** 9/2020 or 2020/09, but 1/2048 is a quotient. */
const month = /^(\d|1[0-2])\/(19\d|20[0-3])\d$|^(19|20)\d\d\/(0\d|1[0-2])$/;
/** Also a season, whose years follow each other: 2019/20 or 1999/2000. */
const isDate = (cell: string) =>
  month.test(cell) ||
  (/^(?:1[89]|20)\d\d\/\d\d/.test(cell) && `${parseInt(cell, 10) + 1}`.endsWith(cell.slice(5)));
/** 45.2² or, as web pages have it, 45.2^(2): a footnote or a power. 5² and 10³ always are powers. */
const raisedNumber = /^(?!10\D)(-?[\d.]{2,})\s*(?:\^\(\d\d?\)|[¹²³⁴-⁹]+)$/;

/** The amounts of a column, without notes. Classes and dates show as errors. */
export function readAmounts(column: string[]): string[] {
  const cells = column.map((it) => it.replace(notedNumber, '$1').replace(flatExponent, '$1^($2)'));
  // 1/2000 and 2000/10 are quotients, unless other cells are dates.
  const areDates = cells.some((it) => isDate(it) && !/^\d\d?\/\d\d00$|00\/1\d$/.test(it));
  // Footnotes mark few numbers. Powers share their base with other cells: 1, 1.05, 1.05².
  const numbers = cells.map((it) => it.replace(raisedNumber, '$1'));
  const bases = new Set(numbers.filter((it, index) => it !== cells[index]));
  const marked = numbers.filter((it) => bases.has(it));
  const others = numbers.filter((it) => it !== '' && isNumber(it) && !bases.has(it));
  // Nobody squares 45.2, but 12² may be a power beside 6 and 7.
  const isClear = others.length > 2 || [...bases].some((it) => it.length > 2);
  const areFootnotes = isClear && others.length >= marked.length;
  return cells.map((it, index) => {
    if (numbersWithDash.test(it)) return it.replace(/(\d\s*)-/g, '$1\u02d7');
    if (areDates && isDate(it)) return it.replace('/', '\u2215');
    return areFootnotes ? numbers[index] : it;
  });
}
