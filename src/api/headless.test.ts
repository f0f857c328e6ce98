/** The calculator without a screen, where there is no page at all. */
import { afterEach, expect, test, vi } from 'vitest';
import HeadlessGraphingCalculator from './headless';

afterEach(() => vi.restoreAllMocks());

test('expressions evaluate and tell their observers', async () => {
  const calculator = HeadlessGraphingCalculator();
  const sum = calculator.HelperExpression({ latex: 'a+1' });
  const list = calculator.HelperExpression({ latex: '[a,2a]' });
  const seen: unknown[] = [];
  sum.observe('numericValue', () => seen.push(sum.numericValue));
  calculator.setExpressions([
    { id: 'a', latex: 'a=2' },
    { id: 'picture', type: 'image' },
  ]);
  await vi.waitFor(() => expect(list.listValue).toEqual([2, 4]), 10_000);
  expect([sum.numericValue, seen.at(-1), list.numericValue]).toEqual([3, 3, Number.NaN]);
  calculator.setExpression({ id: 'a', latex: 'a=5' });
  await vi.waitFor(() => expect(seen.at(-1)).toBe(6));
  expect(calculator.getExpressions()).toMatchObject([{ id: 'a', latex: 'a=5' }]);
  expect(calculator.getState().expressions.list).toMatchObject([{ id: 'a', latex: 'a=5' }]);
  calculator.resize();
  calculator.destroy();
});

test('a destroyed calculator only warns', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const calculator = new HeadlessGraphingCalculator();
  calculator.destroy();
  calculator.destroy();
  expect(calculator.getExpressions()).toBeUndefined();
  expect(warn.mock.calls).toEqual([
    ["You've destroyed this API instance. You can no longer call .getExpressions()"],
  ]);
});
