/*
 * Runs two tables of pasted texts against the two ways of reading them. The first goes through
 * readPasted with shared rules and writes the resulting formula out again, so it checks meaning in
 * the editor's own notation. The second goes through formulaLines, which needs no rules and works
 * on strings alone, so its results keep the source's spelling, such as "x^2" without braces. Rows
 * don't depend on each other, and a new case is one more pair.
 */
import { expect, test } from 'vitest';
import { findFunction } from '#lib/foreign-functions';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { formulaLines } from './latex-texts';
import { makeRules } from './names';
import { readPasted } from './plain';
import { writeLatex } from './write';

/**
 * The function finder has to be added by hand: pureLatex calls it only if it is there, and without
 * it the letters of "sen^{2}(x)" would get no \operatorname from that step.
 */
const rules = { ...makeRules(getAutoOperators(), getAutoCommands()), findFunction };

// The rows with "{,}" pin down when it groups digits. "1{,}000" has exactly three digits behind it
// and becomes 1000, while "0{,}125" starts with a zero, "1{,}6180" has four digits behind and
// "1234{,}567" four in front, so these get a decimal point.
test.for([
  ['$\\frac{1}{2}$', '\\frac{1}{2}'],
  ['$$x^2+1$$.', 'x^{2}+1'],
  ['\\[ y = ax. \\]', 'y=ax'],
  ['{\\displaystyle y=2x\\,}', 'y=2x\\,'],
  ['\\(x^2\\)', 'x^{2}'],
  ['\\int\\limits_0^1 \\bigl(x\\bigr)\\pi\\mathrm {d}x', '\\int_{0}^{1}\\left(x\\right)\\pi dx'],
  ['x\\{x>0\\}', 'x\\left\\{x>0\\right\\}'],
  ['\\[x^2\\]', 'x^{2}'],
  // Signs among LaTeX
  ['y = −x^{2} + 10^{−3}', 'y=-x^{2}+10^{-3}'],
  ['$2π ≤ ½x₁²$', '2\\pi\\le\\frac{1}{2}x_{1}^{2}'],
  ['³√(x^{2}+√16)', '\\sqrt[3]{x^{2}+\\sqrt{16}}'],
  ['∑_{n=1}^{9} n \\text{ für n²}', '\\sum_{n=1}^{9}n\\text{ für n²}'],
  // Texts set by LaTeX
  ['v_{\\text{avg}}+k_\\mathrm{max}', 'v_{avg}+k_{max}'],
  ['5\\mathrm{µm}', '5\\mathrm{µm}'],
  ['3\\,x', '3\\,x'],
  [
    '\\frac{sen(x)}{2}\\mathrm{tg}^{2}\\,x',
    '\\frac{\\operatorname{sen}\\left(x\\right)}{2}\\operatorname{tg}^{2}\\,x',
  ],
  ['3{,}14+1{,}000+0{,}125', '3.14+1000+0.125'],
  ['1{,}6180+1234{,}567', '1.6180+1234.567'],
  ['\\boxed{\\mathbf{f}^{\\prime\\prime}(x)}', "f''\\left(x\\right)"],
  [
    'f(x)=\\begin{cases}\nx^2, & \\text{if } x \\ge 0 \\\\[4pt]\n-x & \\text{otherwise.}\n\\end{cases}',
    'f\\left(x\\right)=\\left\\{x\\ge0:x^{2},-x\\right\\}',
  ],
  [
    'f (x) {\\displaystyle f(x)={\\begin{cases}1&{\\text{if }}x>0\\\\0&{\\text{otherwise}}\\end{cases}}} is',
    'f\\left(x\\right)=\\left\\{x>0:1,0\\right\\}',
  ],
  ['\\begin{equation*}\ny = x^2 \\label{a}\n\\end{equation*}', 'y=x^{2}'],
  [
    '\\begin{cases} x & \\left|x\\right|<1 \\\\ 1 & x>1 \\end{cases}',
    '\\left\\{\\left|x\\right|<1:x,x>1:1\\right\\}',
  ],
  ['x^(2)+\\log_(2)8\t\\frac{1}{2}', 'x^{2}+\\log_{2}8,\\frac{1}{2}'],
  ['y\t=\t\\frac{x}{2}\t+ 1', 'y=\\frac{x}{2}+1'],
  ['\\binom{n}{k}p^k\\quad', '\\operatorname{nCr}\\left(n,k\\right)p^{k}'],
  ['{}^{2}\\log(8) + ⁵⁄₄x^{2}', '\\log_{2}\\left(8\\right)+\\frac{5}{4}x^{2}'],
  ['^2\\! \\log(8) + x^2\\log(8)', '\\log_{2}\\left(8\\right)+x^{2}\\log\\left(8\\right)'],
  [
    'sen^{2}(x)+tg\\left(x\\right)+\\tg(x)',
    '\\operatorname{sen}^{2}\\left(x\\right)+\\operatorname{tg}\\left(x\\right)+\\operatorname{tg}\\left(x\\right)',
  ],
  [
    'f(x)=\\left\\lbrace\\begin{matrix} x^2,\\quad & x>0 \\\\ 1 & x<0 \\end{matrix}\\right. + 1',
    'f\\left(x\\right)=\\left\\{x>0:x^{2},x<0:1\\right\\}+1',
  ],
  [
    'f(x) = \\left\\{\\begin{array}{l @{\\quad}l} x^2 & x>0 \\\\ 1 & \\text{for $x \\le 0$} \\end{array}\\right.',
    'f\\left(x\\right)=\\left\\{x>0:x^{2},x\\le0:1\\right\\}',
  ],
])('pasting %s gives %s', ([text, latex]) => {
  // The right-hand sides must be spelled as writeLatex spells them, "x^{2}" and not "x^2", because
  // the strings are compared exactly.
  expect(writeLatex(readPasted(text, rules))).toBe(latex);
});

// A dollar next to a digit on its outer side opens or closes no formula, so both texts about
// prices come back whole. In the last row the dollars around " + " and " = " go first, which
// leaves one formula instead of three.
test.for([
  ['The lines $y = 2x$ and $y = x$ meet for \\$5.', ['y = 2x', 'y = x']],
  ['It costs $5 or $6.', ['It costs $5 or $6.']],
  ['It costs 5$ or 6$.', ['It costs 5$ or 6$.']],
  ['$y=x\\left\\{x>0\\right\\}$', ['y=x\\left\\{x>0\\right\\}']],
  ['\\[\ny=x', ['y=x']],
  ['\\[ so \\(y=x\\) \\]', ['y=x']],
  ['x &\\leqslant 3 \\\\ y &\\approx 2', ['x \\leqslant 3', 'y \\approx 2']],
  ['\\begin{align}& 2x &+ 3y &= 5\\end{align}', ['2x + 3y = 5']],
  ['y &= 2x \\\\\nz &= 3', ['y = 2x', 'z = 3']],
  ['$$\n\\begin{align}\ny &= 2x \\\\\nz &= 3\n\\end{align}\n$$', ['y = 2x', 'z = 3']],
  ['\\begin{cases} x+y=3 \\\\ x-y=1 \\end{cases}', ['x+y=3', 'x-y=1']],
  [
    '\\[\n\\left\\{\\begin{array}{rcl} x+y & = & 3 \\\\ x-y & = & 1 \\end{array}\\right.\n\\]',
    ['x+y = 3', 'x-y = 1'],
  ],
  ['so \\[\n\\begin{aligned}\n& y=2x \\\\ & z=3\n\\end{aligned}\n\\]', ['y=2x', 'z=3']],
  ['$\\begin{alignedat}{2} y&=2x \\\\ z&=3\\end{alignedat}$', ['y=2x', 'z=3']],
  [
    '\\begin{eqnarray} 2x &+& y &=& 3 \\\\ x &-& y &\\le&1\\end{eqnarray}',
    ['2x + y = 3', 'x - y \\le1'],
  ],
  ['\\begin{array}{rcrcl} 2x&+&y&=&3 \\\\ x&-&y&=&1\\end{array}', ['2x+y=3', 'x-y=1']],
  ['\\begin{center}$y=x$\\end{center}', ['y=x']],
  ['\\begin{align}{2}x &= 3\\end{align}', ['{2}x = 3']],
  // Cells of a matrix are no differences.
  ['1 & -2 \\\\ 3 & - & 4', ['1 & -2', '3 & - & 4']],
  ['x & y = 5 \\\\ z', ['x & y = 5', 'z']],
  // One in the other, as encyclopedias have them
  ['{\\displaystyle {\\begin{aligned}x&=3\\\\y&=x\\end{aligned}}}', ['x=3', 'y=x']],
  ['y=x\n\\[\nz=\n3\n\\]', ['y=x', 'z= 3']],
  ['$x^2$ + $y^2$ = $25$', ['x^2 + y^2 = 25']],
] as const)('%s holds the formulas %s', ([text, formulas]) => {
  // Splitting at a double backslash leaves blanks at the ends of the pieces, which don't matter
  // here. Blanks inside a line do count, as in "z= 3", where a line break became one blank, and so
  // do the number and order of lines.
  const lines = formulaLines(text).split('\n');
  expect(lines.map((line) => line.trim())).toEqual(formulas);
});
