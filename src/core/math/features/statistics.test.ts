/*
 * Resolves calls on distributions and compares the resulting numbers, including the variances of
 * the t distribution that are infinite or undefined, and then checks random draws from a list.
 */
import { expect, test } from 'vitest';
import { resolve } from '../test-statements';

/** Quantiles and densities are from mpmath. */
test.for<[latex: string, value: number]>([
  ['normaldist(3,-2).stdev', 2],
  ['normaldist(3,-2).var', 4],
  ['normaldist(3,-2).quantile(0.975)', 6.919927969080108],
  ['normaldist(3,2).cdf(1,5)', 0.6826894921370859],
  ['tdist(5).mean', 0],
  ['tdist(5).var', 5 / 3],
  ['tdist(5).stdev', 1.2909944487358056],
  ['tdist(2).var', Infinity],
  ['tdist(1.9).var', NaN],
  ['poissondist(4).median', 4],
  ['poissondist(4).stdev', 2],
  ['poissondist(4).pdf(3)', 0.19536681481316454],
  ['binomialdist(10).mean', 5],
  ['binomialdist(100,0.1).stdev', 3],
  ['binomialdist(400,0.9).median', 360],
  ['uniformdist(2,8).median', 5],
  ['uniformdist(2,8).var', 3],
  ['uniformdist(2,8).cdf(5)', 0.5],
])('%s is %d', ([latex, value]) => {
  // Wraps each run of three or more letters, so that `tdist(5).var` becomes
  // `\operatorname{tdist}(5).\operatorname{var}`.
  const named = latex.replace(/[a-z]{3,}/g, '\\operatorname{$&}');
  const result = resolve(named).asValue();
  if (Number.isFinite(value)) expect(result).toBeCloseTo(value, 12);
  else expect(result).toBe(value);
});

test('a list is sampled at all its positions and at no other', () => {
  const values = resolve('\\operatorname{random}([1,2,3],300)').asValue() as number[];
  const counts = [1, 2, 3].map((wanted) => values.filter((value) => value === wanted).length);
  // A draw outside the list would match none of the wanted values and lower this sum.
  expect(counts[0] + counts[1] + counts[2]).toBe(300);
  // About 100 draws per value are expected with a deviation near 8, so chance hardly ever goes
  // down to 60.
  expect(Math.min(...counts)).toBeGreaterThan(60);
});
