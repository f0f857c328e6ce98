/*
 * Checks the printed LaTeX in two ways. A few trees are compared with the exact text, brackets and
 * spaces included. Others are printed and parsed again, and only the `repr` of both trees has to
 * agree, so their text may change as long as it means the same. Chains of comparisons are put
 * together by hand from separately parsed parts.
 */
import { expect, test } from 'vitest';
import { And, type Expression } from '#parsenodes';
import { parse } from '#parser';

test.for([
  ['\\theta_1', '\\theta_{1} '],
  ['1+2x', '\\left(1\\right)+\\left(\\left(2\\right)*\\left(x \\right)\\right)'],
  ['\\log_2x', '\\log_{2}\\left(x \\right)'],
  ['\\sqrt[3]{x}', '\\sqrt[3]{x }'],
  [
    '\\{x>0:1,x<-1:2,3\\}',
    '\\left\\{\\left(x \\right)\\gt \\left(0\\right): 1, \\left(x \\right)\\lt \\left(-1\\right): 2, 3\\right\\}',
  ],
  ['\\{x>0:1\\}', '\\left\\{\\left(x \\right)\\gt \\left(0\\right): 1\\right\\}'],
])('%s prints as %s', ([latex, printed]) => {
  expect(parse(latex).printLatex()).toBe(printed);
});

test.for([
  'f(x,y)=\\frac{x^2-y}{2}',
  'y=25\\%\\operatorname{of}x!',
  '1\\le x<2',
  '[1,2...9][L>2]',
  '\\{0<x+1<1:2\\}',
  '\\sum_{n=1}^3\\prod_{m=1}^n\\int_0^1xdx',
  '\\frac{d}{d\\theta}f(\\theta)^2',
  "f''(2)+\\log_2'(3)",
  'L.\\operatorname{total}+\\operatorname{random}(3)',
  'y_1~mx_1+b',
  '\\operatorname{IndependentTTest}(L,[1,2])',
])('the LaTeX of %s reads back as the same tree', (latex) => {
  const tree = parse(latex);
  expect(parse(tree.printLatex()).repr()).toBe(tree.repr());
});

// The two copies of `2x` come from separate parses, so they are equal in form without being the
// same object. With `2y` in the second comparison there is no common middle, and printing has to
// throw.
test('two comparisons print as a chain only when they share their middle', () => {
  const [first, second, other] = ['0<2x', '2x<1', '2y<1'].map(
    (latex) => parse(latex) as Expression,
  );
  expect(new And([first, second]).printLatex()).toBe(
    '\\left(0\\right)\\lt \\left(\\left(2\\right)*\\left(x \\right)\\right)\\lt \\left(1\\right)',
  );
  expect(() => new And([first, other]).printLatex()).toThrow('Not implemented');
});
