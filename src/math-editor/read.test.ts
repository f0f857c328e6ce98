import { expect, test } from 'vitest';
import { getAutoCommands, getAutoOperators } from '#lib/math-field-operators';
import { formulaLines } from './latex-texts';
import { makeRules } from './names';
import { readPasted } from './plain';
import { readLatex } from './read';
import { writeLatex } from './write';

const rules = makeRules(getAutoOperators(), getAutoCommands());

test.for([
  ['a\\leq b\\lt c*d', 'a\\le b<c\\cdot d'],
  ['a<=b~c', 'a\\le b\\sim c'],
  ['\\frac12x^23', '\\frac{1}{2}x^{2}3'],
  ['x^2_1+x_1^2', 'x_{1}^{2}+x_{1}^{2}'],
  ['mean(L)+sin x', '\\operatorname{mean}\\left(L\\right)+\\sin x'],
  ['\\cos h+\\arcsinh x', '\\cos h+\\operatorname{arcsinh}x'],
  ['x_{mean}', 'x_{mean}'],
  ['\\operatorname{ans}+\\foo2', '\\operatorname{ans}+\\operatorname{foo}2'],
  ['\\mathrm{3\\ element\\ list}', '\\mathrm{3\\ element\\ list}'],
  ['25\\% \\operatorname{of}12+\\%', '25\\%\\operatorname{of}12+\\%'],
  ['|x+|y||+\\{x>0:1\\}', '\\left|x+\\left|y\\right|\\right|+\\left\\{x>0:1\\right\\}'],
  ['[0,1)+(2,3]', '[0,1)+(2,3]'],
  ['\\left(1,2\\right]+\\left.x\\right|', '\\left(1,2\\right]+\\left.x\\right|'],
  ["x^2^3+y'^2'", "x^{2}{}^{3}+y'^{2}{}'"],
  ['\\sqrt[{a]b}]{x}', '\\sqrt[{a]b}]{x}'],
  ['1\\ \\,2\\space x', '1\\ \\,2\\space x'],
  // What is missing is filled in, what is too much is passed over.
  ['\\frac{1', '\\frac{1}{}'],
  ['\\left(x', '\\left(x\\right)'],
  ['x}\\right)+\\text{a\\', 'x+\\text{a}'],
])('%s is read as %s', ([text, latex]) => {
  expect(writeLatex(readLatex(text, rules))).toBe(latex);
});

test('what nests too deeply is kept as it is', () => {
  const text = `${'\\frac{1}{'.repeat(70)}x${'}'.repeat(70)}`;
  expect(writeLatex(readLatex(text, rules))).toBe(text);
});

test('a text of hundreds of thousands of letters is one node, and stays what it is', () => {
  const text = 'x '.repeat(200_000);
  const row = readLatex(text, rules);
  expect(row).toHaveLength(1);
  expect(writeLatex(row)).toBe(text);
});

test.for([
  ['1/2+3', '\\frac{1}{2}+3'],
  ['y = (x+1)/(x-1) - 2x', 'y=\\frac{x+1}{x-1}-2x'],
  ['x^(a+b)*e^-x^2+1', 'x^{a+b}\\cdot e^{-x^{2}}+1'],
  ['1/sin(x)^2 + sqrt(x+1)/2', '\\frac{1}{\\sin\\left(x\\right)^{2}}+\\frac{\\sqrt{x+1}}{2}'],
  ['2 1/2\n', '2\\space\\frac{1}{2}'],
  ['x₂ ≤ 3×10⁻³', 'x_{2}\\le3\\times10^{-3}'],
  ['x1 − |y| ≤ 2π²', 'x_{1}-\\left|y\\right|\\le2\\pi^{2}'],
  ['|a|/|b| + 2^|x|', '\\frac{\\left|a\\right|}{\\left|b\\right|}+2^{\\left|x\\right|}'],
  ['log_10(100)/2', '\\frac{\\log_{10}\\left(100\\right)}{2}'],
  ['sqrt(-2)^2 + sqrt|x|', '\\sqrt{-2}^{2}+\\sqrt{\\left|x\\right|}'],
  ['d/dx(x^2)+d/det(A)', '\\frac{d}{dx}\\left(x^{2}\\right)+\\frac{d}{\\det\\left(A\\right)}'],
  ['a_1x+b_1y=x_max', 'a_{1}x+b_{1}y=x_{max}'],
  ['sum_(n=1)^10 1/f(n)', '\\sum_{n=1}^{10}\\space\\frac{1}{f\\left(n\\right)}'],
  ['int_0^2pi sin(x) dx', '\\int_{0}^{2\\pi}\\space\\sin\\left(x\\right)dx'],
  ['A=½bh + 2¾', 'A=\\frac{1}{2}bh+2\\space\\frac{3}{4}'],
  ['a_(n+1) ‐ x^2_1', 'a_{n+1}-x_{1}^{2}'],
  ['(1,2)/3 - [0,1)', '\\frac{\\left(1,2\\right)}{3}-[0,1)'],
  ['y=[0. 1.5\n -2e1 ]', 'y=\\left[0.,1.5,-2\\cdot10^{1}\\right]'],
  ['6.02e23x**2 + x ^ -2 - x ²', '6.02\\cdot10^{23}x^{2}+x^{-2}-x^{2}'],
  ['$\\frac{1}{2}$', '\\frac{1}{2}'],
  ['$$x^2+1$$.', 'x^{2}+1'],
  ['\\(x^2\\)', 'x^{2}'],
  ['\\int\\limits_0^1 \\bigl(x\\bigr)\\pi\\mathrm{d}x', '\\int_{0}^{1}\\left(x\\right)\\pi dx'],
  ['x\\{x>0\\}', 'x\\left\\{x>0\\right\\}'],
  ['\\[x^2\\]', 'x^{2}'],
  ['sum of `points`', 'sum\\space of\\space points'],
  ['9^½ + √¼ - 1/½', '9^{\\frac{1}{2}}+\\sqrt{\\frac{1}{4}}-\\frac{1}{\\frac{1}{2}}'],
  ['³√27 + x³√2 + ∜16', '\\sqrt[3]{27}+x^{3}\\sqrt{2}+\\sqrt[4]{16}'],
  ['log10(100)/log_2(8)', '\\frac{\\log_{10}\\left(100\\right)}{\\log_{2}\\left(8\\right)}'],
  ['ｙ＝２ｘ＋（1，2）', 'y=2x+\\left(1,2\\right)'],
  // Word processors
  ['𝑦 = 2𝑥 + √(3&𝜋)', 'y=2x+\\sqrt[3]{\\pi}'],
  ['∫_0^1▒〖𝑥^2 𝑑𝑥〗', '\\int_{0}^{1}\\space x^{2}\\space dx'],
  // Signs among LaTeX
  ['y = −x^{2} + 10^{−3}', 'y=-x^{2}+10^{-3}'],
  ['$2π ≤ ½x₁²$', '2\\pi\\le\\frac{1}{2}x_{1}^{2}'],
  ['³√(x^{2}+√16)', '\\sqrt[3]{x^{2}+\\sqrt{16}}'],
  ['∑_{n=1}^{9} n \\text{ für n²}', '\\sum_{n=1}^{9}n\\text{ für n²}'],
  // Texts set by LaTeX
  ['v_{\\text{avg}}+k_\\mathrm{max}', 'v_{avg}+k_{max}'],
  ['3\\,x', '3\\,x'],
  ['3{,}14+1{,}000+0{,}125', '3.14+1000+0.125'],
  ['\\boxed{\\mathbf{f}^{\\prime\\prime}(x)}', "f''\\left(x\\right)"],
  [
    'f(x)=\\begin{cases}\nx^2, & \\text{if } x \\ge 0 \\\\[4pt]\n-x & \\text{otherwise.}\n\\end{cases}',
    'f\\left(x\\right)=\\left\\{x\\ge0:x^{2},-x\\right\\}',
  ],
  [
    'f (x) {\\displaystyle f(x)={\\begin{cases}1&{\\text{if }}x>0\\\\0&{\\text{otherwise}}\\end{cases}}} is',
    'f\\left(x\\right)=\\left\\{x>0:1,0\\right\\}',
  ],
  ['y = 2x + a.', 'y=2x+a'],
  ['\\begin{equation*}\ny = x^2 \\label{a}\n\\end{equation*}', 'y=x^{2}'],
])('pasting %s gives %s', ([text, latex]) => {
  expect(writeLatex(readPasted(text, rules))).toBe(latex);
});

test('a long list keeps its values', () => {
  const list = (number: string) => `[${new Array(500).fill(number).join(', ')}]`;
  const latex = writeLatex(readPasted(list('-2.5e-05'), rules));
  expect(latex).toBe(writeLatex(readLatex(list('-0.000025'), rules)));
});

test.for([
  ['The lines $y = 2x$ and $y = x$ meet for \\$5.', ['y = 2x', 'y = x']],
  ['It costs $5 or $6.', ['It costs $5 or $6.']],
  ['y &= 2x \\\\\nz &= 3', ['y = 2x', 'z = 3']],
  ['$$\n\\begin{align}\ny &= 2x \\\\\nz &= 3\n\\end{align}\n$$', ['y = 2x', 'z = 3']],
  ['\\begin{cases} x+y=3 \\\\ x-y=1 \\end{cases}', ['x+y=3', 'x-y=1']],
  ['y=x\n\\[\nz=\n3\n\\]', ['y=x', 'z= 3']],
] as const)('%s holds the formulas %s', ([text, formulas]) => {
  const lines = formulaLines(text).split('\n');
  expect(lines.map((line) => line.trim())).toEqual(formulas);
});
