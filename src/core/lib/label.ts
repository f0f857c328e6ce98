/**
 * Writes numbers and identifiers as the short texts that the calculator shows and speaks.
 *
 * All rounding is that of the exact binary value, with ties away from zero, as the language's own
 * formatting does it; nothing is rounded by multiplying first.
 */

import { escapeHtml } from '#core/lib/escape-html';
import { approx } from '#core/math/distance';
import { signs } from '#core/math/parser/signs';
import { toFraction } from '#core/math/tofraction';

export interface ValueLabel {
  /** The shown text. */
  string: string;
  ariaString: string;
  /** The number that the text stands for. */
  value: number;
  /** In exponent form the mantissa, followed by "×10", and the exponent. */
  mantissa?: string;
  superscript?: string;
}

export type NumericLabel =
  | { type: 'undefined' }
  | { type: 'decimal'; value: string }
  | { type: 'scientific'; mantissa: string; exponent: string }
  | { type: 'fraction'; numerator: string; denominator: string };

/** An option of 0 counts as absent. */
export interface LabelOptions {
  /** Significant digits of decimals, 10 by default; mantissas get one less. */
  digits?: number;
  /** Magnitudes above it are scientific; 1e6 by default. */
  bigCutoff?: number;
  /** Magnitudes below it are scientific; 0.001 by default. */
  smallCutoff?: number;
  /** Magnitudes below it show as 0. */
  zeroCutoff?: number;
  displayAsFraction?: boolean;
  /** Marks decimals that are not exact. */
  addEllipses?: boolean;
}

/** The label of a coordinate. Its precision follows the reference magnitude, such as a range's. */
export function value(x: number, reference = x): ValueLabel {
  if (!Number.isFinite(x)) return { string: 'undefined', ariaString: 'undefined', value: x };
  if (x === 0) return { string: '0', ariaString: '0', value: x };
  const magnitude = Math.max(Math.abs(x), Math.abs(reference));
  if (!(magnitude > 1e-4 && magnitude < 1e7)) return exponentLabel(x, magnitude);
  const { n, d } = toFraction(x / Math.PI, 24);
  const multiple = (n / d) * Math.PI;
  if (approx(multiple, x, 3)) return labelOf(multipleOfPi(n, d), multiple);
  const text = trimZeros(x.toFixed(fractionDigits(magnitude)));
  return text === '-0' ? labelOf('0', 0) : labelOf(text, Number(text));
}

/** The label of a number on an axis: with as many digits as tell it from its neighbours, a step away. */
export function axisValue(x: number, range: number, step: number): ValueLabel {
  const isExact = (shown: number) => Math.abs(shown - x) < step / 100;
  const label = value(x, range);
  if (!Number.isFinite(x) || isExact(label.value)) return label;
  const scientific = findShortest((digits) => x.toExponential(digits), isExact);
  const decimal = findShortest((digits) => x.toFixed(digits), isExact);
  const [mantissa, exponent] = scientific.split('e');
  const superscript = exponent.replace('+', '');
  if (decimal.length <= `${mantissa}×10${superscript}`.length) {
    return labelOf(decimal, Number(decimal));
  }
  return { ...labelOf(scientific, Number(scientific)), mantissa: `${mantissa}×10`, superscript };
}

/**
 * The label of a point's coordinate in a window of that width or height: with the digits that tell it from
 * the next pixel, and at least three behind leading zeros. Only the crumbs that rounding leaves are 0.
 */
export function coordinate(x: number, range: number): ValueLabel {
  const magnitude = Math.abs(x);
  const crumb = 1e-8 + Number.EPSILON * range;
  if (magnitude <= Math.min(crumb, range * 1e-6)) return value(0);
  const size = Math.min(range, 30 * magnitude);
  return axisValue(x, size, size / 20);
}

/** The number with the fewest digits after the point that is still exact. */
function findShortest(
  write: (digits: number) => string,
  isExact: (shown: number) => boolean,
): string {
  let digits = 0;
  while (digits < 20 && !isExact(Number(write(digits)))) digits++;
  return write(digits);
}

function labelOf(string: string, value: number): ValueLabel {
  return { string, ariaString: spell(string), value };
}

function exponentLabel(x: number, magnitude: number): ValueLabel {
  const [mantissa, superscript] = exponentForm(x, fractionDigits(magnitude / x));
  const string = `${mantissa}e${superscript}`;
  return { ...labelOf(string, Number(string)), mantissa: `${mantissa}×10`, superscript };
}

/** How many digits after the point tell numbers of this magnitude apart. */
function fractionDigits(magnitude: number): number {
  return Math.max(3, Math.floor(4.5 - Math.log10(Math.max(Math.abs(magnitude), 1e-16))));
}

function multipleOfPi(n: number, d: number): string {
  if (n === 0) return '0';
  const factor = n === 1 ? '' : n === -1 ? '-' : String(n);
  return d === 1 ? `${factor}π` : `${factor}π/${d}`;
}

/** The mantissa without needless zeros, and the exponent without "+". */
function exponentForm(x: number, digits: number): [mantissa: string, exponent: string] {
  const [mantissa, exponent] = x.toExponential(digits).split('e');
  return [trimZeros(mantissa), exponent.replace('+', '')];
}

function trimZeros(text: string): string {
  return text.includes('.') ? text.replace(/\.?0+$/, '') : text;
}

const spokenSigns = new Map([
  ['e', ' times 10 to the '],
  ['+', ' plus '],
  ['-', ' minus '],
  ['*', ' times '],
  ['/', ' over '],
  ['π', ' pi '],
  ['τ', ' tau '],
  ['θ', ' theta '],
  ['ϕ', ' phi '],
]);

/** The spoken form of a label's text. Digits after the point are read one by one. */
function spell(text: string): string {
  return text
    .replace(/\.\d+/g, ([point, ...digits]) => point + digits.join(' '))
    .replace(/[e+\-*/πτθϕ]/g, (sign) => spokenSigns.get(sign) ?? sign)
    .replace(/ +/g, ' ')
    .trim();
}

/** The labels of a traced point: y belongs to the x that is shown, not to the exact one. */
export function point(
  x: number,
  xReference: number,
  yReference: number,
  f: (x: number) => number,
): [x: ValueLabel, y: ValueLabel] {
  const label = coordinate(x, xReference);
  return [label, coordinate(f(label.value), yReference)];
}

/** How a result is written: as a decimal, in scientific form or as a fraction. */
export function numericLabel(x: number, options: LabelOptions = {}): NumericLabel {
  if (!Number.isFinite(x)) return { type: 'undefined' };
  const magnitude = Math.abs(x);
  if (x === 0 || magnitude < (options.zeroCutoff || 0)) return { type: 'decimal', value: '0' };
  const digits = options.digits || 10;
  const [mantissa, exponent] = exponentForm(x, digits - 2);
  const isBig = magnitude > (options.bigCutoff || 1e6) || Number(exponent) >= digits;
  const isSmall = magnitude < (options.smallCutoff || 0.001);
  const isFraction = options.displayAsFraction && canDisplayAsFraction(x);
  // A small fraction, such as a probability of 1/1024, is one to whoever asks for it.
  if (isBig || (isSmall && !isFraction)) return { type: 'scientific', mantissa, exponent };
  if (isFraction) {
    const { n, d } = toFraction(x, largestDenominator(x));
    return { type: 'fraction', numerator: String(n), denominator: String(d) };
  }
  const text = trimZeros(x.toPrecision(digits));
  const isCut = options.addEllipses && Number(text) !== x;
  return { type: 'decimal', value: isCut ? `${text}...` : text };
}

/** Whether a fraction with a denominator of reasonable size stands for the number exactly. */
export function canDisplayAsFraction(x: number): boolean {
  const limit = largestDenominator(x);
  if (limit < 1 || limit > 1e12) return false;
  const { n, d } = toFraction(x, limit);
  return d !== 1 && x + 2 ** -3 * Math.abs(n / d - x) === x;
}

function largestDenominator(x: number): number {
  return 1e6 / Math.sqrt(Math.abs(x));
}

export function truncatedHTMLLabel(x: number, options?: LabelOptions): string {
  const label = numericLabel(x, options);
  if (label.type !== 'scientific') return plainText(label);
  return `${label.mantissa}<span class='lmr-cross'>×</span>10<sup>${label.exponent}</sup>`;
}

export function truncatedPlainmathLabel(x: number, options?: LabelOptions): string {
  const label = numericLabel(x, options);
  if (label.type !== 'scientific') return plainText(label);
  return `${label.mantissa} * 10^${label.exponent}`;
}

export function truncatedLatexLabel(x: number, options?: LabelOptions): string {
  const label = numericLabel(x, options);
  if (label.type === 'scientific') return `${label.mantissa}\\times10^{${label.exponent}}`;
  if (label.type !== 'fraction') return plainText(label);
  const sign = label.numerator.startsWith('-') ? '-' : '';
  return `${sign}\\frac{${label.numerator.slice(sign.length)}}{${label.denominator}}`;
}

export function truncatedAriaLabel(x: number, options?: LabelOptions): string {
  const label = numericLabel(x, options);
  if (label.type === 'undefined') return label.type;
  return spell(
    label.type === 'scientific' ? `${label.mantissa}e${label.exponent}` : plainText(label),
  );
}

/** The text of all labels but the scientific ones, which each kind of text writes its own way. */
function plainText(label: Exclude<NumericLabel, { type: 'scientific' }>): string {
  if (label.type === 'undefined') return 'undefined';
  return label.type === 'decimal' ? label.value : `${label.numerator}/${label.denominator}`;
}

const shownSymbols = new Map([
  ['pi', 'π'],
  ['tau', 'τ'],
  ['theta', 'θ'],
  ['phi', 'ϕ'],
  ['infty', '∞'],
  ['div', '÷'],
  ['cdot', '⋅'],
  ['times', '×'],
  ['lt', '<'],
  ['gt', '>'],
  ['le', '≤'],
  ['ge', '≥'],
  ['sim', '∼'],
  ['ldots', '…'],
  ['prime', '′'],
  ['approx', '≈'],
  // The bars of an absolute value, as the parser tells them apart.
  ['(|', '|'],
  ['|)', '|'],
]);

/** The symbol as messages show it: "\theta" as "θ". */
export function formatSymbol(symbol: string): string {
  const name = symbol.replace('\\', '');
  return shownSymbols.get(name) ?? name;
}

/** The LaTeX of an identifier: "theta_1" is "\theta_{1}". */
export function identifierToLatex(identifier: string): string {
  const [base, subscript] = identifier.split('_');
  const command = base.length > 1 ? commandOf(base) : base;
  return subscript ? `${command}_{${subscript}}` : command;
}

/** Some names, such as "in", are spelled like the command of a sign. */
function commandOf(name: string): string {
  return signs.has(`\\${name}`) ? `\\operatorname{${name}}` : `\\${name}`;
}

export function identifierToHTML(identifier: string | undefined): string {
  if (!identifier) return '';
  const [base, subscript] = identifier.split('_').map((part) => escapeHtml(formatSymbol(part)));
  return subscript ? `${base}<sub>${subscript}</sub>` : base;
}

/** The identifier that a piece of LaTeX names: "a_{1}" is "a_1". */
export function latexToIdentifier(latex: string): string {
  // Most names are plain.
  if (!/[{}\\]/.test(latex)) return latex;
  return latex.replace(/\\operatorname\{(.*)\}/, '$1').replace(/[{}\\]/g, '');
}

const blanks = ['\\space', '\\ ', ' '];

/** The LaTeX without the blanks at its ends. */
export function trimLatex(latex: string): string {
  let start = 0;
  let end = latex.length;
  const leading = () => blanks.find((blank) => latex.startsWith(blank, start));
  const trailing = () => blanks.find((blank) => latex.endsWith(blank, end));
  for (let blank = leading(); blank; blank = leading()) start += blank.length;
  for (let blank = trailing(); blank; blank = trailing()) end -= blank.length;
  return latex.slice(start, end);
}
