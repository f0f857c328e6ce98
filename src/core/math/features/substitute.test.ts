/*
 * Checks that nested loops over the same list keep their elements apart when the outer loop is
 * expanded.
 */
import { expect, test } from 'vitest';
import type { Broadcast } from '#parsenodes';
import { parse } from '#parser';
import { getFrame } from '../frameGraphing';
import { PolicyGraphing } from '../policyGraphing';

test('an element goes into its own loop and not into one inside of it', () => {
  const frame = getFrame({});
  frame.set('g', parse('\\left[1,2,3\\right]x'));
  const statement = parse('g\\cdot\\operatorname{total}\\left(g\\right)');
  const broadcast = statement.getConcreteTree(PolicyGraphing, frame) as Broadcast;
  const elements = broadcast.mapElements(PolicyGraphing, (element) =>
    element.getCompiledFunction(['x']).fn(10),
  );
  // At x = 10 the list is 10, 20, 30 and its total 60, hence 10·60, 20·60 and 30·60. An outer
  // element inside the total would change that factor.
  expect(elements).toEqual([600, 1200, 1800]);
});
