/*
 * Checks that elements are read by index from resolved lists, points and colours, and that an
 * index which names no element gives NaN, or a padded list where a range runs too far.
 */
import { expect, test } from 'vitest';
import type { Broadcast, Expression, List } from '#parsenodes';
import { PolicyGraphing } from '../policyGraphing';
import { resolve } from '../test-statements';

test('the elements of an expression over lists are resolved one by one', () => {
  const broadcast = resolve('[1,2,3]^2+[10,20]x') as Broadcast;
  const values = broadcast.mapElements(PolicyGraphing, (element) =>
    element.getCompiledFunction(['x']).fn(1),
  );
  // The shorter list ends the walk after two elements. At x = 1 they are 1^2 + 10 = 11 and 2^2 +
  // 20 = 24.
  expect(values).toEqual([11, 24]);
  expect(broadcast.asList(PolicyGraphing).length).toBe(2);
});

test.for<[latex: string, index: number, value: number]>([
  ['[5,6,7]', 1.9, 6],
  ['[5,6,7]', -0.5, NaN],
  ['[5,6,7]', 3, NaN],
  ['[5,6,7]x', 3, NaN],
  ['(3,4)', 1, 4],
  ['(3,4)', 0.5, NaN],
  ['\\operatorname{rgb}(1,2,3)', 2, 3],
])('%s at %d is %d', ([latex, index, value]) => {
  const node = resolve(latex) as Expression;
  expect(node.elementAt(PolicyGraphing, index).asValue()).toBe(value);
});

test.for(['(1,2)', '\\operatorname{rgb}(1,2,3)'])(
  'a list of %s can be read beyond its end',
  (element) => {
    expect((resolve(`[${element}][1...3]`) as List).length).toBe(3);
  },
);
