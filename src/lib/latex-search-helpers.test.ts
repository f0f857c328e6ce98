/*
 * Checks the search helpers on pairs of typed text and LaTeX or prose, including the time that a
 * hard search takes.
 */
import { expect, test } from 'vitest';
import {
  getFuzzyLatexRegExp,
  makeFunctionMatcher,
  makeFuzzyMatcher,
  toWords,
} from './latex-search-helpers';

// The wildcard goes before the closing brace: x_{1} is looked for as "x_{1" and then "}", which
// x_{12} has, while "x_{2" is not in it.
test.for<[search: string, latex: string, isFound: boolean]>([
  ['x_{1}', 'y=x_{12}', true],
  ['x_{2}', 'y=x_{12}', false],
  ['\\frac{1}{2}', '\\frac{1+x}{2y}', true],
  ['\\frac{1}{2}', '\\frac{2}{1}', false],
  ['\\left(a\\right)', '\\left(a+b\\right)', true],
  ['\\left(a\\right)', '\\left(b+a\\right)', false],
  ['\\left\\{a\\right\\}', '\\left\\{a,b\\right\\}', true],
  ['a+b', 'ab', false],
  ['.*', 'ab', false],
  ['y=x^{2}', 'y=x^{2}', true],
])('a search for %s in %s gives %s', ([search, latex, isFound]) => {
  expect(makeFuzzyMatcher(search)(latex)).toBe(isFound);
  expect(getFuzzyLatexRegExp(search).test(latex)).toBe(isFound);
});

test('a search that nearly matches everywhere soon ends', { timeout: 10_000 }, () => {
  // The final z occurs nowhere in some 960,000 characters, where a backtracking expression could
  // retry its wildcards from very many places.
  const isMatch = makeFuzzyMatcher('\\frac{1}{2}+\\frac{1}{3}+\\frac{1}{4}+\\frac{1}{5}z');
  const latex = '\\frac{1}{2}+\\frac{1}{3}+\\frac{1}{4}+\\frac{1}{5}+'.repeat(20_000);
  expect(isMatch(latex)).toBe(false);
});

test.for<[typed: string, prose: string]>([
  ['\\max imum\\space3', 'Maximum 3'],
  ['\\sum_{n=mer\\space photo}^{}', 'Summer photo'],
  ['\\left(po\\int_{}^{}s\\right)', '(Points)'],
  ['\\frac{x^{2}}{2}', 'x^2/2'],
])('%s is what a math field makes of "%s"', ([typed, prose]) => {
  // Both sides are reduced: the second typed text and its prose each become "summerphoto".
  expect(toWords(typed)).toBe(toWords(prose));
});

// The spoken name counts from its beginning without hyphens, and fewer than three letters find
// nothing, though "average" begins with "a".
test.for<[words: string, latex: string, isFound: boolean]>([
  ['sine', 'y=\\sin\\left(x\\right)', true],
  ['sine', 'y=\\sinh\\left(x\\right)', false],
  ['standarddev', '\\operatorname{stdev}\\left(L\\right)', true],
  ['squareroot', '\\sqrt{2}', true],
  ['a', '\\operatorname{mean}\\left(L\\right)', false],
])('"%s" names a function of %s: %s', ([words, latex, isFound]) => {
  expect(makeFunctionMatcher(words)(latex)).toBe(isFound);
});
