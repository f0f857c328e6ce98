/*
 * Fixes the exact texts that numbers and identifiers turn into, shown and spoken, mostly as tables
 * of input and expected output. The cases run from value, which rounds by magnitude, through the
 * result labels with their options, to axisValue and coordinate, which build on value and add
 * digits where its rounding is too coarse. The identifier and LaTeX helpers are tested on their
 * own in between.
 */
import { expect, test } from 'vitest';
import {
  axisValue,
  coordinate,
  formatSymbol,
  identifierToHTML,
  identifierToLatex,
  latexToIdentifier,
  numericLabel,
  point,
  trimLatex,
  truncatedAriaLabel,
  truncatedHTMLLabel,
  truncatedLatexLabel,
  truncatedPlainmathLabel,
  value,
} from './label';

const pi = Math.PI;

// The larger of number and reference sets the precision, so 1/3 has four decimals beside 1 and
// beside 0.01 alike. A reference of 2e7 puts even 1.23456 in exponent form, as 1.235e0.
test.for([
  [Number.NaN, undefined, 'undefined', 'undefined'],
  [0, undefined, '0', '0'],
  [pi / 2, 10, 'π/2', 'pi over 2'],
  [-pi, undefined, '-π', 'minus pi'],
  [(-7 * pi) / 24, undefined, '-7π/24', 'minus 7 pi over 24'],
  [2, 1000, '2', '2'],
  [-3.25, undefined, '-3.25', 'minus 3.2 5'],
  [1 / 3, 1, '0.3333', '0.3 3 3 3'],
  [1 / 3, 0.01, '0.3333', '0.3 3 3 3'],
  [0.0123456789, undefined, '0.012346', '0.0 1 2 3 4 6'],
  [-1e-9, 1, '0', '0'],
  [5e-5, undefined, '5e-5', '5 times 10 to the minus 5'],
  [2.5e7, undefined, '2.5e7', '2.5 times 10 to the 7'],
  [1.23456e-7, undefined, '1.2346e-7', '1.2 3 4 6 times 10 to the minus 7'],
  [1.23456, 2e7, '1.235e0', '1.2 3 5 times 10 to the 0'],
] as const)('the coordinate %d beside %s is %s', ([x, reference, string, ariaString]) => {
  expect(value(x, reference)).toMatchObject({ string, ariaString });
});

test('a label tells the number that it shows, and its parts in exponent form', () => {
  expect(value(1 / 3).value).toBe(0.3333);
  expect(value(2.5e7)).toMatchObject({ value: 2.5e7, mantissa: '2.5×10', superscript: '7' });
});

test('a traced point has the y of the x that is shown', () => {
  // The function receives the rounded 0.3333, so y is 0.9999 and not 1.
  const [x, y] = point(1 / 3, 1, 1, (t) => 3 * t);
  expect([x.string, y.string]).toEqual(['0.3333', '0.9999']);
});

// The cutoffs themselves still count as decimal, as 1e6 and 0.001 show. 9999.96 with 4 digits
// rounds to a mantissa of 1 and exponent 4, which no longer fits 4 digits and so turns scientific
// below its bigCutoff.
test.for([
  [1e6, {}, '1000000'],
  [2.5e6, {}, '2.5 * 10^6'],
  [0.001, {}, '0.001'],
  [9.5e-4, {}, '9.5 * 10^-4'],
  [1 / 3, {}, '0.3333333333'],
  [1 / 3, { addEllipses: true }, '0.3333333333...'],
  [0.25, { addEllipses: true }, '0.25'],
  [9999.96, { digits: 4, bigCutoff: 1e9 }, '1 * 10^4'],
  [1.25, { digits: 2 }, '1.3'],
  [0.004, { zeroCutoff: 0.005 }, '0'],
  [0.5, { displayAsFraction: true }, '1/2'],
  [1 / 1024, { displayAsFraction: true }, '1/1024'],
  [2, { displayAsFraction: true }, '2'],
  [pi, { displayAsFraction: true, digits: 4 }, '3.142'],
  [0.01, { smallCutoff: 0, digits: 0 }, '0.01'],
  [Number.NEGATIVE_INFINITY, {}, 'undefined'],
] as const)('%d with %o is written %s', ([x, options, text]) => {
  expect(truncatedPlainmathLabel(x, options)).toBe(text);
});

test('each kind of text has its own way with powers and fractions', () => {
  const options = { displayAsFraction: true };
  // The sign has to stand before the \frac, although the numerator carries it in the label.
  expect(truncatedLatexLabel(-0.75, options)).toBe('-\\frac{3}{4}');
  expect(truncatedAriaLabel(-0.75, options)).toBe('minus 3 over 4');
  expect(truncatedHTMLLabel(-0.75, options)).toBe('-3/4');
  expect(truncatedLatexLabel(2.5e7)).toBe('2.5\\times10^{7}');
  expect(truncatedAriaLabel(2.5e-7)).toBe('2.5 times 10 to the minus 7');
  expect(truncatedHTMLLabel(2.5e7)).toBe("2.5<span class='lmr-cross'>×</span>10<sup>7</sup>");
  expect(numericLabel(-0.75, options)).toEqual({
    type: 'fraction',
    numerator: '-3',
    denominator: '4',
  });
});

test('identifiers change between their forms', () => {
  expect(formatSymbol('\\theta')).toBe('θ');
  expect(formatSymbol('constructor')).toBe('constructor');
  expect(identifierToLatex('theta_1')).toBe('\\theta_{1}');
  expect(identifierToLatex('x')).toBe('x');
  // A sign already uses the command \in, so the name is wrapped as an operator.
  expect(identifierToLatex('in_1')).toBe('\\operatorname{in}_{1}');
  expect(identifierToHTML('phi_<b>')).toBe('ϕ<sub>&lt;b&gt;</sub>');
  expect(latexToIdentifier('a_{1}')).toBe('a_1');
  expect(latexToIdentifier('\\operatorname{mean}')).toBe('mean');
});

test('blanks at the ends of LaTeX go, those inside stay', () => {
  expect(trimLatex('\\space \\ x\\ y\\space\\ ')).toBe('x\\ y');
  // Here both scans cross the whole text and pass each other, and slicing then gives an empty
  // text.
  expect(trimLatex(' \\space')).toBe('');
});

// A label may be off by less than a hundredth of a step. For 1.41425 in steps of 0.00005 that is
// 5e-7, so four decimals are too few and digits are added until the number fits.
test.for([
  [10, 20, 5, '10'],
  [1.41425, 0.0001, 0.00005, '1.41425'],
  [0.123456, 5e-6, 1e-6, '0.123456'],
  [0.25, 1e-4, 0.25e-4, '0.25'],
  [20_000_020, 100, 20, '20000020'],
  [3e12, 1e12, 1e11, '3×10^12'],
  [1.2345678e-9, 1e-15, 1e-16, '1.2345678×10^-9'],
] as const)('an axis shows %f, over %f in steps of %f, as %s', ([x, range, step, text]) => {
  const { string, mantissa, superscript } = axisValue(x, range, step);
  // Labels in exponent form are compared by their parts, because their string has the form "3e12".
  expect(superscript === undefined ? string : `${mantissa}^${superscript}`).toBe(text);
});

// The window counts as at most 30 times the number. For 1.234e-4 in a window of 20 that is about
// 0.0037, which gives six decimals and the text 0.000123.
test.for([
  [Math.SQRT2, 20, '1.414'],
  [Math.SQRT2, 1e-4, '1.4142136'],
  [1234.5678, 20, '1234.568'],
  [1_000_000.002, 0.04, '1000000.002'],
  [Number.NaN, 20, 'undefined'],
  // However small beside the window, a number is not 0, and large windows don't change how it looks.
  [1.234e-4, 20, '0.000123'],
  [-1 / 2800, 3000, '-0.000357'],
  [2.5e-7, 2e7, '2.5e-7'],
  [7, 2e7, '7'],
  [-5, 2e7, '-5'],
  [50, 2e15, '50'],
  [pi / 2, 2e15, 'π/2'],
  [5e6, 2e7, '5e6'],
  [2e-7, 1e-6, '2e-7'],
  [3e-13, 1e-12, '3e-13'],
  // Crumbs of rounding.
  [1.2e-16, 20, '0'],
  [-4.5e-9, 24, '0'],
  [1.9e-9, 2e7, '0'],
  [-0.00195, 3e13, '0'],
  [-4.441e-16, 1e-5, '0'],
] as const)('the coordinate %f in a window of %f reads %s', ([x, range, text]) => {
  expect(coordinate(x, range).string).toBe(text);
});
