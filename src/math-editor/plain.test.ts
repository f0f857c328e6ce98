/*
 * Checks how pasted plain text becomes a formula, by turning the rows that come out of the reader
 * into LaTeX and comparing strings. A table covers the short texts, which are read sign by sign
 * with ordinary precedence. A separate test covers a text too long for that way of reading, where
 * the expected value comes from the LaTeX reader instead of a literal. Both tests share one set of
 * rules, so a change to the automatic names can move results in either.
 */
import { expect, test } from 'vitest';
import { findFunction } from '#lib/foreign-functions';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { makeRules } from './names';
import { readPasted } from './plain';
import { readLatex } from './read';
import { writeLatex } from './write';

/**
 * With findFunction among the rules, the reader can take "sen(x)" or "tg²(x)" for a function
 * because of how it is called, even if the name is not an automatic operator. Without it that
 * lookup gives nothing, and the rows with "sen" and "tg" would lose their expected form.
 */
const rules = { ...makeRules(getAutoOperators(), getAutoCommands()), findFunction };

// In "1/2+3" the slash takes the 1 out of the row as numerator and reads a single factor, 2, as
// denominator, so "+3" stays outside the fraction. Parts of one row are not independent, since
// some repairs look at the whole text: "2(x−3)2" gets its exponent back only while no other power
// or index is in the row, which is why "(x)2 - x²3" keeps its 2 on the line. "5.6×10−3" likewise
// needs a row to itself, as one decimal is enough only when nothing else is there.
test.for([
  ['1/2+3', '\\frac{1}{2}+3'],
  ['y = (x+1)/(x-1) - 2x', 'y=\\frac{x+1}{x-1}-2x'],
  ['x^(a+b)*e^-x^2+1', 'x^{a+b}\\cdot e^{-x^{2}}+1'],
  ['1/sin(x)^2 + sqrt(x+1)/2', '\\frac{1}{\\sin\\left(x\\right)^{2}}+\\frac{\\sqrt{x+1}}{2}'],
  ['2 1/2\n', '2\\space\\frac{1}{2}'],
  ['x₂ ≤ 3×10⁻³', 'x_{2}\\le3\\times10^{-3}'],
  ['6.02 x 10^23 + 3x10⁻³', '6.02\\times10^{23}+3\\times10^{-3}'],
  ['x1 − |y| ≤ 2π²', 'x_{1}-\\left|y\\right|\\le2\\pi^{2}'],
  ['|a|/|b| + 2^|x|', '\\frac{\\left|a\\right|}{\\left|b\\right|}+2^{\\left|x\\right|}'],
  ['log_10(100)/2', '\\frac{\\log_{10}\\left(100\\right)}{2}'],
  ['sqrt(-2)^2 + sqrt|x|', '\\sqrt{-2}^{2}+\\sqrt{\\left|x\\right|}'],
  ['d/dx(x^2)+d/det(A)', '\\frac{d}{dx}\\left(x^{2}\\right)+\\frac{d}{\\det\\left(A\\right)}'],
  ['a_1x+b_1y=x_max', 'a_{1}x+b_{1}y=x_{max}'],
  ['sum_(n=1)^10 1/f(n)', '\\sum_{n=1}^{10}\\space\\frac{1}{f\\left(n\\right)}'],
  ['int_0^2pi sin(x) dx', '\\int_{0}^{2\\pi}\\space\\sin\\left(x\\right)\\space dx'],
  ['A=½bh + 2¾', 'A=\\frac{1}{2}bh+2\\space\\frac{3}{4}'],
  ['a_(n+1) ‐ x^2_1', 'a_{n+1}-x_{1}^{2}'],
  ['y = ‑2x ‑ 5 + 2000‑1000', 'y=-2x-5+2000-1000'],
  ['25%*80+5% × 8', '25\\%\\operatorname{of}80+5\\%\\operatorname{of}8'],
  ['(1,2)/3 - [0,1)', '\\frac{\\left(1,2\\right)}{3}-[0,1)'],
  ['y=[0. 1.5\n -2e1 ]', 'y=\\left[0.,1.5,-2\\cdot10^{1}\\right]'],
  ['6.02e23x**2 + x ^ -2 - x ²', '6.02\\cdot10^{23}x^{2}+x^{-2}-x^{2}'],
  ['y=1.04e-0.5x + 2e1.5t + 1.60×10−19', 'y=1.04e^{-0.5x}+2e^{1.5t}+1.60\\times10^{-19}'],
  ['1.50×10-5 - 2.5×10-18', '1.50\\times10-5-2.5\\times10-18'],
  ['5.6×10−3', '5.6\\times10^{-3}'],
  // Exponents that lost their place, unless others have kept it
  [
    '2(x−3)2 + (2)3 = sin−1(x)',
    '2\\left(x-3\\right)^{2}+\\left(2\\right)3=\\sin^{-1}\\left(x\\right)',
  ],
  ['(x)2 - x²3 + x2', '\\left(x\\right)2-x^{2}3+x_{2}'],
  ['sum of `points`', 'sum\\space of\\space points'],
  ['9^½ + √¼ - 1/½', '9^{\\frac{1}{2}}+\\sqrt{\\frac{1}{4}}-\\frac{1}{\\frac{1}{2}}'],
  ['³√27 + x³√2 + ∜16', '\\sqrt[3]{27}+x^{3}\\sqrt{2}+\\sqrt[4]{16}'],
  ['log10(100)/log_2(8)', '\\frac{\\log_{10}\\left(100\\right)}{\\log_{2}\\left(8\\right)}'],
  ['ｙ＝２ｘ＋（1，2）', 'y=2x+\\left(1,2\\right)'],
  ['ln 8/ln 2 - sin π/4', '\\frac{\\ln\\space8}{\\ln2}-\\sin\\space\\frac{\\pi}{4}'],
  ['ln x/x - cos πx/L', '\\frac{\\ln\\space x}{x}-\\cos\\space\\frac{\\pi x}{L}'],
  ['sin 3x/(3x) + sin 3x/3x', '\\frac{\\sin\\space3x}{3x}+\\frac{\\sin\\space3x}{3x}'],
  ['2e^-kt + e^2xf(x) - e^xcos(x)', '2e^{-kt}+e^{2x}f\\left(x\\right)-e^{x}\\cos\\left(x\\right)'],
  ["e^xF(x) + e^-2tu'(t)", "e^{x}F\\left(x\\right)+e^{-2t}u'\\left(t\\right)"],
  ['e^-xsen(x) + e^xe^-2x', 'e^{-x}\\operatorname{sen}\\left(x\\right)+e^{x}e^{-2x}'],
  ['sin x/(1+cos x)', '\\frac{\\sin\\space x}{1+\\cos\\space x}'],
  ['int_0^pi/2sin(x)dx', '\\int_{0}^{\\frac{\\pi}{2}}\\sin\\left(x\\right)dx'],
  ['ln N/N_0 - sin θ/θ', '\\ln\\space\\frac{N}{N_{0}}-\\frac{\\sin\\space\\theta}{\\theta}'],
  [
    'a_nb_n + x_maxsin(t) + absin(C)',
    'a_{n}b_{n}+x_{max}\\sin\\left(t\\right)+ab\\sin\\left(C\\right)',
  ],
  ['cos² x/2 + sin⁻¹ 1/2', '\\cos^{2}\\space\\frac{x}{2}+\\sin^{-1}\\space\\frac{1}{2}'],
  // Behind a name without a bracket, what follows without a blank belongs to it.
  ['sin 2x/cos² 2πx + 1', '\\frac{\\sin\\space2x}{\\cos^{2}2\\pi x}+1'],
  [
    '1/ln ω₀t y - 3/ln(x)y',
    '\\frac{1}{\\ln\\omega_{0}t}\\space y-\\frac{3}{\\ln\\left(x\\right)}y',
  ],
  ['e^sin 2√x/3·e^sinx/3', 'e^{\\sin\\frac{2\\sqrt{x}}{3}}\\cdot\\frac{e^{\\sin x}}{3}'],
  ['∫_0^1 1/sin πx/2L dx', '\\int_{0}^{1}\\space\\frac{1}{\\sin\\frac{\\pi x}{2L}}\\space dx'],
  ['int_0^1 2^cos 2xdx', '\\int_{0}^{1}\\space2^{\\cos2x}dx'],
  // Properties and members stay with what they belong to, factors do not.
  ['12/L.total + a/P.x', '\\frac{12}{L.\\operatorname{total}}+\\frac{a}{P.x}'],
  [
    'L/L[1]^2 - 1/L.quantile(0.5)',
    '\\frac{L}{L\\left[1\\right]^{2}}-\\frac{1}{L.\\operatorname{quantile}\\left(0.5\\right)}',
  ],
  ['p^k(1-p)^(n-k) + e^x(2)', 'p^{k}\\left(1-p\\right)^{n-k}+e^{x}\\left(2\\right)'],
  [
    '1/n(1+2) + P(A)/P(B)',
    '\\frac{1}{n}\\left(1+2\\right)+\\frac{P\\left(A\\right)}{P\\left(B\\right)}',
  ],
  ['2/f(x+1) + 1/h(x+h)', '\\frac{2}{f\\left(x+1\\right)}+\\frac{1}{h}\\left(x+h\\right)'],
  [
    'n!/k!(n-k)! - 5!/2!(3+1)',
    '\\frac{n!}{k!\\left(n-k\\right)!}-\\frac{5!}{2!}\\left(3+1\\right)',
  ],
  ['Δs/Δt - dy/dx', '\\frac{\\Delta s}{\\Delta t}-\\frac{dy}{dx}'],
  ['ω₀x + λ_max + π₁', '\\omega_{0}x+\\lambda_{max}+\\pi_{1}'],
  ['2⁵⁄₄ - √{16}∣x∣', '2\\space\\frac{5}{4}-\\sqrt{16}\\left|x\\right|'],
  // As other countries write
  ['f`(2) + f´(2) + f″(2) + x´', "f'\\left(2\\right)+f'\\left(2\\right)+f''\\left(2\\right)+x´"],
  [
    'f(x)=xsen(x)/tg²(x) + 1/Sin (30)',
    'f\\left(x\\right)=\\frac{x\\operatorname{sen}\\left(x\\right)}{\\operatorname{tg}^{2}\\left(x\\right)}+\\frac{1}{\\sin\\left(30\\right)}',
  ],
  ['2sen x - senx - lösen 3', '2\\operatorname{sen}\\space x-\\operatorname{sen}x-lösen\\space3'],
  ['²log(8) + x²log(8)', '\\log_{2}\\left(8\\right)+x^{2}\\log\\left(8\\right)'],
  [
    'π² log(8) + x₁²log(8) + n!¹²√2',
    '\\pi^{2}\\space\\log\\left(8\\right)+x_{1}^{2}\\log\\left(8\\right)+n!^{12}\\sqrt{2}',
  ],
  ['у = 2х + ٣٫٥', 'y=2x+3.5'],
  // Word processors
  ['𝑦 = 2𝑥 + √(3&𝜋)', 'y=2x+\\sqrt[3]{\\pi}'],
  ['∫_0^1▒〖𝑥^2 𝑑𝑥〗', '\\int_{0}^{1}\\space x^{2}\\space dx'],
  ['y = 2x + a.', 'y=2x+a'],
])('pasting %s gives %s', ([text, latex]) => {
  // The strings must match exactly, so a missing or additional \space fails a row just as a wrong
  // fraction does.
  expect(writeLatex(readPasted(text, rules))).toBe(latex);
});

test('a long list keeps its values', () => {
  // With "-2.5e-05" this makes 500 × 8 + 499 × 2 + 2 = 5000 characters, above the 3000 of LONGEST.
  // At 300 entries or fewer the text would be read sign by sign, where an exponent becomes a power
  // of ten, and the comparison would fail.
  const list = (number: string) => `[${new Array(500).fill(number).join(', ')}]`;
  const latex = writeLatex(readPasted(list('-2.5e-05'), rules));
  // The expected list goes through the same writer, so brackets and commas get the same form on
  // both sides and only the values can differ: 2.5e-05 is 0.000025.
  expect(latex).toBe(writeLatex(readLatex(list('-0.000025'), rules)));
});
