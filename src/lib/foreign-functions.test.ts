import { expect, test } from 'vitest';
import { findFunction } from './foreign-functions';

test.for<[letters: string, rows: string[], name: string | undefined]>([
  ['xcosec', [], 'cosec'],
  ['lg', ['n=5'], 'lg'],
  ['Ln', [], 'ln'],
  ['SIN', [], 'sin'],
  ['Arctg', [], 'arctg'],
  ['An', [], undefined],
  // One defined letter makes a product of two, but not of more, unless it is called.
  ['lg', ['l=2'], undefined],
  ['sen', ['s\\left(t\\right)=5\\sin t', 'n=5'], undefined],
  ['sen', ['s\\left(t\\right)=5\\sin t', 'e=1'], 'sen'],
  ['sen', ['n\\left(x\\right)=x^{2}'], undefined],
  ['sen', ['n=5', 'y=x\\left(s\\right)=3'], 'sen'],
])('in front of a bracket, %s beside %j ends in %s', ([letters, rows, name]) => {
  expect(findFunction(letters, rows)).toBe(name);
});
