/*
 * Registers a helper statement with an observed proxy and feeds it answers, to check that the host
 * is told of a property only when its value differs from before.
 */
import { expect, test } from 'vitest';
import { ObservableModel } from '#observable_model';
import type { HelperProxy } from './helper-expression';
import * as List from './list';
import { TestController } from './test-controller';

test('the host hears of each new value once', () => {
  const controller = new TestController();
  const proxy = new ObservableModel() as HelperProxy;
  const heard: unknown[] = [];
  proxy.observe('numericValue listValue', (name) => {
    heard.push([name, proxy[name as 'numericValue' | 'listValue']]);
  });
  List.addHelperExpression(controller.list, { id: '7', latex: 'a+1', proxy });
  const answer = (val: unknown) =>
    controller.answer('7', { zero_values: [{ val: val as number }] });
  answer(3);
  answer(3);
  answer([1, 2]);
  // Each answer is copied into a new array and NaN is not `===` to itself, so only a comparison by
  // content keeps this repeat silent.
  answer([1, 2]);
  controller.answer('7', { error: { key: 'wrong' } });
  expect(heard).toEqual([
    ['numericValue', 3],
    ['numericValue', Number.NaN],
    ['listValue', [1, 2]],
    ['listValue', undefined],
  ]);
  expect(controller.list.expressionAnalysis['7'].isError).toBe(true);
});
