/*
 * Sums longer than one stretch between looks at the clock must come out whole, and two sums and an
 * integral of a sum too long to finish must end as NaN under a 50 ms deadline.
 */
import { expect, test } from 'vitest';
import { evaluate } from './context/test-calculator';
import { Deadline } from './deadline';
import { withDeadline } from './loops';

function calculate(latex: string): unknown {
  return evaluate([latex])[0].zero_values?.[0].val;
}

// 262144 is 2^18, the most that `pause` adds to an index at once; 600001 is more than twice that.
test('a sum of many terms has them all, by itself and in a list', () => {
  expect(calculate('\\sum_{n=1}^{600001}n')).toBe(180000900001);
  const sums = calculate('\\sum_{n=1}^{[3,262144,600001]}n');
  expect(sums).toEqual([6, 34359869440, 180000900001]);
});

test.for([
  '\\sum_{n=1}^{10^{13}}n',
  '\\sum_{n=1}^{10^7}\\sum_{m=1}^{1000}nm',
  '\\int_0^1\\sum_{n=1}^{10^{13}}\\sin(nx)dx',
])('%s is given up when its time is over', { timeout: 10_000 }, (latex) => {
  expect(withDeadline(new Deadline(50), () => calculate(latex))).toBeNaN();
});
