/**
 * Numbers as other programs and countries write them. To have another one read, add it to the examples of the row that
 * it belongs to, or add a row: the examples are tests.
 *
 * Each pasted column goes through ANYWHERE, for what is never math. Then `readCell` works out the values: 1234.5 of
 * 1.234,5 and 0.12 of 12%. In a table, IN_TABLES comes last, for what could be math elsewhere.
 */
import { writeOutExponents } from '#core/lib/number-to-latex';
import { isNumber } from '#geometry/math/isNumber';
import { ENGLISH_SIGNS, type NumberSigns } from '#lib/number-signs';

interface Writing {
  /** Columns, with what becomes of each cell. A column has one decimal sign. */
  examples: Record<string, string>[];
  written: RegExp;
  /** What the match becomes, as `replace` takes it. If not given, it goes. */
  becomes?: string | ((...match: string[]) => string);
  /** Whether it means that in this column. If not given, it always does. */
  where?(column: string[], written: RegExp): boolean;
}

/**
 * What makes a number larger is no currency: 1.2万, 3 млн, 5 tỷ, 6 MIO. Russian letters that look like Latin ones have
 * become these.
 */
const larger = [
  '[千万萬亿億兆천만억조]',
  't[iy]s|[bmt]r?il|þ|MIO|MRD|MLN',
  'т[ыи]c|мл[нp]|м[иi]л|тp',
  'nghìn|triệu|tỷ|ათ|მი?ლ|ტრ|แสน',
  '[آأ]ل|مل|تر',
].join('|');
/** Such as zł, Kč, руб. and 元: with a letter that neither formulas nor units have. */
const foreign = '[a-zA-Z]*(?![a-zA-Zµ]|\\p{Script=Greek})\\p{L}+';
/** In letters. Signs such as € and ₫ are known by themselves. */
const currency = `(?!${larger})(?:kr|Rs|Rp|RM|Fr|Ft|TL|lei|[A-Z]{3}|${foreign})\\.?`;

const holdsMoney = (column: string[]) => column.some((cell) => /\p{Sc}/u.test(cell));

/** Whether "GDP 2020" stands above plain numbers, as their name. But "EUR 500" and "Rs 500" are prices. */
function hasHeading([first, ...others]: string[], money: RegExp): boolean {
  const [, word] = /^(?![a-zA-Z]{2}\P{L})(\p{L}+)[^.,]*$/u.exec(first) ?? [];
  const isAlone = others.length > 0 && !others.some((it) => money.test(it));
  return isAlone && word !== undefined && !Intl.supportedValuesOf('currency').includes(word);
}

/** 2024-01-05 12:30, 1/6/2024, 2024-01 or 03/2024, also with the signs that they get below. */
const date =
  /^(\d{1,4}([-/.\u2011\u2215])\d{1,2}\2\d{1,4}([T ].*)?|\d{4}[-\u2011][01]\d|0\d[/\u2215]\d{4})$/;

/** Each row gets what those above it have left: some look for the sign of a currency before it goes. */
export const ANYWHERE: Record<string, Writing> = {
  'accountants write -$5 as ($5)': {
    examples: [
      { '$ (5.00)': '-5.00', '$ 6': '6' },
      { '(5)': '(5)', '6': '6' },
    ],
    written: /^([\p{L}\p{Sc}\s]*)\(([^()]*)\)([\p{Sc}\s]*)$/u,
    becomes: '-$1$2$3',
    // Elsewhere it is a label, or a deviation.
    where: holdsMoney,
  },
  'a price without cents': {
    examples: [
      { '€ 1.234,–': '1234.00', '2,50 €': '2.50' },
      { '5,- kr': '5.00' },
      { '5.–': '5.00' },
    ],
    written: /(?<=\d[.,])-+(?=$|\s*\p{Sc}|\s\p{L})/u,
    becomes: '00',
  },
  'letters of a currency': {
    examples: [
      { '5 zł': '5', '6,50 zł': '6.50' },
      { 'CHF 5': '5' },
      { 'CHF 5': '5', '6': '6' },
      { 'Rs 5': '5', '6': '6' },
      { '5 kr': '5 kr', '6 zł': '6 zł' },
    ],
    written: new RegExp(
      `^([-+]?)\\s*${currency}\\s*(?=[-+.,]*\\p{N})|(?<=\\d)\\s*${currency}$`,
      'u',
    ),
    becomes: '$1',
    where(column, written) {
      const found = column.flatMap((cell) => written.exec(cell)?.[0].match(/\p{L}+/u) ?? []);
      // Of several currencies, each keeps its name.
      return new Set(found).size === 1 && !hasHeading(column, written) && !holdsMoney(column);
    },
  },
  'the sign of a currency': {
    examples: [
      { '-R$ 1.234,50': '-1234.50', '5 000 ₫': '5000', '- €': '' },
      // Math in LaTeX
      { '$2.5$': '2.5' },
    ],
    written: /^([-+]?)\s*\p{L}{0,3}\p{Sc}|\p{L}{0,3}\p{Sc}(?=\)?$)/gu,
    becomes: '$1',
  },
  'no value, or the error of a spreadsheet in any language': {
    examples: [{ 'N/A': '', '#DIV/0!': '', '–': '', '5': '5' }],
    written: /^(?:#\D.*|n[./]?a\.?|nan|null|none|[-?:….]{1,3})$/i,
  },
  'a date is no difference': {
    examples: [{ '2024-01-05': '2024\u201101\u201105', '03/2024': '03\u22152024' }],
    written: date,
    // With signs that only look the same, it shows as an error.
    becomes: (it) => it.replaceAll('-', '\u2011').replaceAll('/', '\u2215'),
  },
  'rows that are counted': {
    examples: [{ '1)': '1', '2)': '2' }],
    written: /(?<=^\d+)\)$/,
  },
};

/** Any of these behind a number, before the end or a power of ten. */
const withNotes = (...notes: RegExp[]) => {
  const note = notes.map((it) => it.source).join('|');
  return new RegExp(`^([-/\\d.\\s]*\\d)(?:${note})+(?=$|[eE][-+\\d]|\\s*[x×·⋅]\\s*10)`);
};

/** By itself, a text such as 10-5 or 2(3) is math. Notes go first, as the other rows look at whole cells. */
export const IN_TABLES: Record<string, Writing> = {
  'a number with notes': {
    examples: [
      {
        '5.2 ± 0.1': '5.2',
        '0.45** (0.12)': '0.45',
        '5.2 [4.8–5.6]': '5.2',
        '5.2 e': '5.2',
        '2(-3)': '2(-3)',
      },
    ],
    written: withNotes(
      /\s*±\s*[\d.,%]+/,
      /\s*\*/,
      /(?!\([-+])\s*[([][-+±]?\d[-\d.,%\s]*[)\]]/,
      /\s+e/,
    ),
    becomes: '$1',
  },
  'an exponent that has lost its shape': {
    examples: [{ '5×10-3': '5×10^(-3)', '3.0×108': '3.0×10^(8)', '3×105': '3×105' }],
    written: /^(-?[\d.]+\s*[x×·⋅]\s*10)(-\d+|(?<=^-?[1-9]\.\d.*)[1-9]\d?)$/,
    becomes: '$1^($2)',
  },
  'a class is no difference': {
    examples: [{ '10–20': '10\u02d720' }],
    written: /^-?[\d.,\s]+-[-\d.,\s]*\d$/,
    becomes: (it) => it.replace(/(\d\s*)-/g, '$1\u02d7'),
  },
  'a season is no quotient': {
    examples: [{ '2019/20': '2019\u221520', '1999/2000': '1999\u22152000', '1800/60': '1800/60' }],
    written: /^((?:1[89]|20)\d\d)\/(\d\d(?:\d\d)?)$/,
    becomes: (it, year, next) =>
      String(Number(year) + 1).endsWith(next) ? `${year}\u2215${next}` : it,
  },
  'a month is no quotient': {
    examples: [
      { '12/1999': '12\u22151999', '1/2000': '1\u22152000', '9/60': '9/60' },
      { '1/2000': '1/2000', '2000/10': '2000/10' },
    ],
    written: /^(?:(?:\d|1[0-2])\/(?:19\d|20[0-3])\d|(?:19|20)\d\d\/(?:0\d|1[0-2]))$/,
    becomes: (it) => it.replace('/', '\u2215'),
    // 1/2000 and 2000/10 may be quotients.
    where: (column, month) =>
      column.some((it) => month.test(it) && !/^\d\d?\/\d\d00$|00\/1\d$/.test(it)),
  },
  'a footnote is no power': {
    examples: [
      { '45.2²': '45.2', '38.1^(2)': '38.1', '38': '38', '39': '39' },
      { '1': '1', '1.05': '1.05', '1.05²': '1.05²' },
      { '12²': '12²', '6': '6', '7': '7' },
    ],
    // 5² and 10³ always are powers.
    written: /^(?!10\D)(-?[\d.]{2,})\s*(?:\^\(\d\d?\)|[¹²³⁴-⁹]+)$/,
    becomes: '$1',
    // Footnotes mark few numbers. Powers share their base with other cells.
    where(column, written) {
      const bases = new Set(column.flatMap((it) => written.exec(it)?.[1] ?? []));
      const marked = column.filter((it) => bases.has(it.replace(written, '$1')));
      const others = column.filter((it) => it !== '' && isNumber(it) && !bases.has(it));
      // Nobody squares 45.2.
      const isClear = others.length > 2 || [...bases].some((it) => it.length > 2);
      return isClear && others.length >= marked.length;
    },
  },
};

function rewrite(column: string[], writings: Record<string, Writing>): string[] {
  let cells = column.map((it) => it.trim());
  for (const { written, becomes = '', where } of Object.values(writings)) {
    if (where && !where(cells, written)) continue;
    // The type of `replace` knows texts and functions, but not either.
    cells = cells.map((it) => it.replace(written, becomes as string).trim());
  }
  return cells;
}

/** The cells of any column, with nothing around their numbers. */
export const tidyCells = (column: string[]) => rewrite(column, ANYWHERE);

/** The amounts in a column of a table, whose numbers have the signs of math. */
export const readAmounts = (column: string[]) => rewrite(column, IN_TABLES);

/** As constants have them: 10^8, 10⁻¹⁹, and 10-19, which lost its shape. Exercises have 1,250 × 10². */
const largePower = /[x×·⋅*]\s*10\b(?!(?:\^\(?)?[23²³]?\)?$)/.source;

/** A number at the start of a cell. Before more digits, it is written another way. */
function startingNumber(groups: string, decimals: string): RegExp {
  // In any country 1 234 567 or 1'234'567. Constants have no groups: 1.602e-19.
  const grouped = `[1-9]\\d{0,2}(?:${groups}|(?:[\\s'’]\\d{3})+)(?!e[-+]?\\d|[\\s\\d]*${largePower})`;
  const more = "[.,'’]?\\d|\\s\\d{3}";
  return new RegExp(`^[-+]?\\s*(?=[.,]?\\d)(?:${grouped}|\\d*)(?:${decimals})?(?!${more})`, 'i');
}
/** 1,234,567.5 or 12,34,567.5 */
const withPoint = startingNumber('(?:,\\d{3})+|(?<!\\d{3})(?:,\\d\\d)+,\\d{3}', '\\.\\d*');
/** 1.234.567,5 */
export const withComma = startingNumber('(?:\\.\\d{3})+', ',\\d+');

/** The two ways to write numbers, the one of these cells first. The comma means the same in all of them. */
export function orderWays(cells: string[], { decimal }: NumberSigns = ENGLISH_SIGNS): RegExp[] {
  const numbers = cells.filter(beginsWithNumber);
  const needs = (way: RegExp, other: RegExp) =>
    numbers.some((it) => way.test(it) && !other.test(it));
  const hasComma = needs(withComma, withPoint) || (decimal === ',' && !needs(withPoint, withComma));
  return hasComma ? [withComma, withPoint] : [withPoint, withComma];
}

/** The cell as math, unless it is a word. */
export function readCell(cell: string, ways: RegExp[]): string | undefined {
  if (cell !== '' && !beginsWithNumber(cell)) return undefined;
  const way = ways.find((it) => it.test(cell)) ?? withPoint;
  const groups = way === withPoint ? /[,\s'’]/g : /[.\s'’]/g;
  const number = cell.replace(way, (it) => it.replace(groups, '').replace(',', '.'));
  // In math, 1e5 is a product, and a percentage is taken of what follows it.
  return writeOutExponents(number.replace(/^([-+]?[\d.]+)\s*%(?!\s*\w)/, '$1e-2'));
}

/** Units and notes may follow it. "(5)" is shown as it stands, and "<0.1", "~3" and "<LOD" are errors. */
export const beginsWithNumber = (cell: string) =>
  /^(?:[<>≤≥~∼≈±]|[-+]?\s*[.,]?[\d¼-¾⅐-⅞]|\([\d.]+\)$|-?\\frac\{-?[\d.]+\}\{[\d.]+\}$)/.test(cell);

/** Such as the name of a column. */
export const isWord = (cell: string) =>
  cell !== '' && !beginsWithNumber(cell) && !/[=<>≤≥]/.test(cell);

/** Whether a cell holds no more than a number, or a date in the place of one. */
export const isValue = (cell: string) =>
  isNumber(cell.replace(/^[+(]|\)$/g, '')) || date.test(cell);

/** Whether a text is one number or date, however it is written. */
export const isWrittenNumber = (text: string) =>
  beginsWithNumber(text) && isValue(readCell(text, [withPoint, withComma]) ?? text);
