/*
 * Sends LaTeX through readLatex and then writeLatex and compares the resulting text, so a failure
 * can come from either side. The cases cover spellings brought to one form, broken input that is
 * repaired, and text too deep or too long to be taken apart.
 */
import { expect, test } from 'vitest';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { makeRules } from './names';
import { readLatex } from './read';
import { writeLatex } from './write';

const rules = makeRules(getAutoOperators(), getAutoCommands());

// Arguments without braces take one item: in `x^23` only the 2 is raised and the 3 stays on the
// line. Names are not sought in a subscript, so `x_{mean}` keeps its letters.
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
  ['||x|-1|', '\\left|\\left|x\\right|-1\\right|'],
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

// The 400,000 characters exceed LONGEST, 20,000, so readLatex returns them before any cleaning,
// and even the last blank survives.
test('a text of hundreds of thousands of letters is one node, and stays what it is', () => {
  const text = 'x '.repeat(200_000);
  const row = readLatex(text, rules);
  expect(row).toHaveLength(1);
  expect(writeLatex(row)).toBe(text);
});
