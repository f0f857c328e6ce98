/**
 * Writes prose in Braille ASCII. Texts have signs of their own: the period of a sentence is not the
 * point of a number.
 */
import { findGreekCharacter, type GreekLetter } from './greek';
import * as nemeth from './nemeth/symbols';
import * as ueb from './ueb/symbols';

/**
 * From a character or its LaTeX spelling to Braille ASCII.
 */
type Signs = ReadonlyMap<string, string>;

/**
 * What differs between the two codes. `writeText` does the rest and passes the braille written so
 * far as `before`, since a sign may depend on what it follows.
 */
interface TextCode {
  /** The signs of formulas. */
  terminals: Signs;
  /**
   * Asked last, after `signs` and `terminals`.
   */
  commands: Signs;
  /** Those that formulas lack, or write in another way. */
  signs: Signs;
  /** Takes combining characters, and gives what stands before the letter. */
  writeAccents(accents: string): string;
  writeGreek(greek: GreekLetter): string;
  writeNumeral(numeral: string, before: string): string;
  /** Writes what could be taken for a part of the number or the sign of a formula before it. */
  setApart(text: string, before: string, isPunctuation: boolean): string;
}

/** All dots, for what has no cells. */
const UNKNOWN = '=';

/**
 * The keys also decide what `writeText` counts as punctuation, so a new key changes spacing from
 * mathematics as well. The straight quote is missing because its sign depends on what stands
 * before it.
 */
const punctuation = {
  ',': '1',
  ';': '2',
  ':': '3',
  '.': '4',
  '!': '6',
  '?': '8',
  '-': '-',
  "'": "'",
  '’': "'",
  '‘': ',8',
  '“': '8',
  '„': '8',
  '«': '8',
  '”': '0',
  '»': '0',
};
const otherSigns = { $: '@S', '€': '@E', '£': '@L', '¥': '@Y', '¢': '@C', '@': '@A', '\\': '_*' };

const nemethText: TextCode = {
  ...nemeth,
  signs: new Map(
    Object.entries({
      ...punctuation,
      ...otherSigns,
      '–': '--',
      '—': '--',
      '…': "'''",
      '^': '_<',
      '°': '^.*',
      '²': '^2',
      '³': '^3',
      '′': "'",
      '″': "''",
      '§': '@,S',
      '¶': '@,P',
      '−': '-',
    }),
  ),
  writeAccents: (accents) => accents && '@',
  writeGreek: ({ letter, isCapital }) => `.${isCapital ? ',' : ''}${letter}`,
  writeNumeral(numeral, before) {
    if (/(?<!@)[A-Z]$/.test(before)) return nemeth.BASELINE + numeral;
    // The numeric sign is needed at the start and after a blank, a digit, a dash or a minus that
    // follows a blank; elsewhere, as after a bracket, the digits stand alone.
    return /(?:^|[ 0-9]| -|--)$/.test(before) ? `#${numeral}` : numeral;
  },
  setApart(text, before, isPunctuation) {
    // After a degree sign or a raised digit the text is still in the superscript. Anything but a
    // blank must first return to the baseline.
    const baseline = /\^(?:\.\*|\d)$/.test(before) && text !== ' ' ? nemeth.BASELINE : '';
    if (!isPunctuation || text === '-') return baseline + text;
    // A period is `4`, which after a number would read as a digit, so "5." becomes `#5_4`. The
    // comma has a mathematical form instead: `#5,`.
    return baseline + (text === '1' ? ',' : `_${text}`);
  },
};

/**
 * From a combining character to the sign before the letter. The last entry is the stroke into
 * which `spellings` splits letters such as ø.
 */
const uebAccents = new Map(
  Object.entries({
    '\u0300': '^*',
    '\u0301': '^/',
    '\u0302': '^%',
    '\u0303': '^]',
    '\u0304': '@-',
    '\u0306': '^+',
    '\u0308': '^3',
    '\u030a': '^$',
    '\u030c': '^V',
    '\u0327': '^&',
    '\u0338': '@*',
  }),
);

const uebText: TextCode = {
  ...ueb,
  signs: new Map(
    Object.entries({
      ...punctuation,
      ...otherSigns,
      '–': ',-',
      '—': ',-',
      '…': '444',
      '^': '@5',
      _: '.-',
      '°': '^J',
      '²': '9#B',
      '³': '9#C',
      '′': '7',
      '″': '77',
      '§': '^S',
      '¶': '^P',
      '©': '^C',
      '®': '^R',
      '™': '^T',
      '•': '_4',
      '−': '"-',
    }),
  ),
  // An accent without a sign is dropped and its letter kept.
  writeAccents: (accents) => Array.from(accents, (it) => uebAccents.get(it) ?? '').join(''),
  writeGreek: ({ letter, isCapital }) => `${isCapital ? ',' : ''}.${letter}`,
  // Points and commas come from the terminals, digits from their letters: 1.2 becomes `#A4B`.
  writeNumeral: (numeral) =>
    `#${numeral.replace(/./g, (it) => ueb.terminals.get(it) ?? ueb.digitLetters[Number(it)])}`,
  // The letters A to J after a numeral would read as more digits, so 2b becomes `#B;B`. Later
  // letters need no `;`.
  setApart: (text, before) =>
    /#[A-J14]+$/.test(before) && /^[A-J]/.test(text) ? `;${text}` : text,
};

/** What letters are made of, and what signs are called in LaTeX. */
const spellings = new Map(
  Object.entries({
    ß: 'ss',
    æ: 'ae',
    Æ: 'Ae',
    œ: 'oe',
    Œ: 'Oe',
    ı: 'i',
    µ: 'μ',
    ø: 'o\u0338',
    Ø: 'O\u0338',
    ł: 'l\u0338',
    Ł: 'L\u0338',
    đ: 'd\u0338',
    Đ: 'D\u0338',
    '⁄': '/',
    '~': '\\sim',
    '·': '\\cdot',
    '×': '\\times',
    '÷': '\\div',
    '∞': '\\infty',
    '≤': '\\leq',
    '≥': '\\geq',
    '≠': '\\neq',
    '≈': '\\approx',
  }),
);

const fractions = /[¼-¾⅐-⅞]/g;
/** Words, numbers, blanks and single signs. */
const pieces = /[\p{L}\p{M}]+|\d+(?:[.,]\d+)*|(?<!\S)\.\d+|\s+|./gu;

export const textToNemethAscii = (text: string) => writeText(text, nemethText);
export const textToUebAscii = (text: string) => writeText(text, uebText);

function writeText(text: string, code: TextCode): string {
  // Composed letters match the keys of `spellings`, and invisible format characters go. A fraction
  // sign is spelled out after a blank, so that 1½ gives 1 and 1⁄2 rather than 11⁄2.
  const readable = text
    .normalize('NFC')
    .replace(/\p{Cf}/gu, '')
    .replace(fractions, (it) => ` ${it.normalize('NFKC')}`);
  let output = '';
  let isAfterMath = false;
  for (const [piece] of readable.matchAll(pieces)) {
    const isNumber = /\d/.test(piece);
    // `hasOwn` keeps a word such as "constructor" from matching an inherited property.
    const isPunctuation = Object.hasOwn(punctuation, piece) || piece === '"';
    const written = isNumber ? code.writeNumeral(piece, output) : writePiece(piece, output, code);
    output += isAfterMath ? code.setApart(written, output, isPunctuation) : written;
    // True after numbers and signs, but not after words, blanks or punctuation. The next piece is
    // then set apart.
    isAfterMath = !isPunctuation && !/^[\p{L}\s]/u.test(piece);
  }
  return output.replace(/ {2,}/g, ' ').replace(/={2,}/g, UNKNOWN).trim();
}

function writePiece(piece: string, before: string, code: TextCode): string {
  if (/^\s/.test(piece)) return ' ';
  if (/^[\p{L}\p{M}]/u.test(piece)) return writeWord(piece, code);
  // `before` is braille, not print. After a blank, an opening sign or a hyphen the quote opens;
  // otherwise it closes.
  if (piece === '"') return /(?:^|[ (<-])$/.test(before) ? '8' : '0';
  const sign = spellings.get(piece) ?? piece;
  const { commands, signs, terminals } = code;
  // Signs of prose win over those of formulas, so a period is not written as a decimal point. The
  // backslash finds signs that LaTeX escapes, such as the percent sign.
  return (
    signs.get(piece) ??
    terminals.get(sign) ??
    terminals.get(`\\${sign}`) ??
    commands.get(sign) ??
    UNKNOWN
  );
}

function writeWord(word: string, code: TextCode): string {
  // Respelling comes first because letters such as ø do not decompose by themselves. Decomposing
  // then puts accents behind their letters, where the next pattern expects them.
  const letters = word.replace(/./gu, (it) => spellings.get(it) ?? it).normalize('NFD');
  return letters.replace(/(?:[A-Z]\p{M}*){2,}|.\p{M}*/gu, (run, at) => {
    const text = run.replace(/.\p{M}*/gu, (letter) => writeLetter(letter, code));
    if (!/^[A-Z]/.test(run)) return text;
    if (!/[A-Z].*[A-Z]/.test(run)) return `,${text}`;
    // Lowercase letters after a run of capitals need the sign that ends it: ABCd becomes
    // `,,ABC,'D`.
    const isWithinWord = /^[a-z]/.test(letters.slice(at + run.length));
    return `,,${text}${isWithinWord ? ",'" : ''}`;
  });
}

/** Takes a letter with its accents behind it. */
function writeLetter([letter, ...accents]: string, code: TextCode): string {
  if (/^[a-zA-Z]$/.test(letter)) return code.writeAccents(accents.join('')) + letter.toUpperCase();
  // Accents on a Greek letter are left out.
  const greek = findGreekCharacter(letter);
  return greek ? code.writeGreek(greek) : UNKNOWN;
}
