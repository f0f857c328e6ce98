/*
 * Pins the exact text of `repr`, including that a prefix goes before nodes but not before plain
 * strings such as '<'.
 */
import { expect, test } from 'vitest';
import { parse } from '#parser';

test('trees print as the calls that make them, a level of brackets a level of indentation', () => {
  expect(parse('f(x)=1+[x,-2]').repr()).toBe(`FunctionDefinition(Identifier('f'), [
  Identifier('x')
], Add([
  Constant(1),
  List([
    Identifier('x'),
    Constant(-2)
  ])
]))`);
  expect(parse('0<y<1').repr('p.')).toBe(`p.DoubleInequality([
  p.Constant(0),
  '<',
  p.Identifier('y'),
  '<',
  p.Constant(1)
])`);
});
