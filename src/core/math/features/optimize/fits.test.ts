/*
 * Runs regressions through the calculator as a user's rows would, and compares the outcome with
 * curves or bounds known beforehand. The helpers write data as list rows, add the regression row,
 * and read its parameters and statistics from the evaluated states. Where a curve is known and one
 * set of parameters describes it, the tests check parameters. Where many sets do equally well, or
 * numbers limit the fit, they check the share of the variation that the curve explains. Data come
 * from fixed formulas or literals, so a failure repeats on the next run.
 */
import { expect, test } from 'vitest';
import { numberToDecimalString } from '#core/lib/number-to-latex';
import references from '../../../../../tests/reference/fits.json';
import { evaluate, type Row } from '../../context/test-calculator';
import type { RegressionEvaluation } from '../../evaluation-state-record';

function list(name: string, values: readonly number[]): string {
  return `${name}=[${values.map(numberToDecimalString).join(',')}]`;
}

/**
 * Weighs both ends, so whole ends come out exactly: `spread([0, 5], 6)` has `last` 5, and at `i` 2
 * gives (0 * 3 + 5 * 2) / 5 = 2. The count has to be at least 2, as one point would be 0 / 0.
 */
function spread([from, to]: readonly number[], count: number): number[] {
  const last = count - 1;
  return Array.from({ length: count }, (_, i) => (from * (last - i) + to * i) / last);
}

/** The regression, and the sum of its squared residuals. */
function regress(row: Row, xs: readonly number[], ys: readonly number[]) {
  const data = [list('x_1', xs), list('y_1', ys)];
  // States come back in the order of the rows, so the two lists are skipped. The last row sums the
  // squares of `e_1`, the residuals of the regression above it.
  const [, , { regression }, sum] = evaluate([...data, row, '\\operatorname{total}(e_1^2)']);
  return { ...(regression as RegressionEvaluation), squares: sum.zero_values?.[0].val as number };
}

// One test runs through all references, hence the limit of a minute.
test('each reference fit finds its best curve, whatever the units of the data', () => {
  // Negated rather than written with `>`, so that a sum that is NaN or undefined counts as missed.
  // One percent of room lets a reference error of 200 be met by 202.
  const missed = references.filter(
    ({ fit, x, y, sse }) => !(regress(fit, spread(x, y.length), y).squares <= 1.01 * sse),
  );
  // Comparing names with an empty list makes a failure show all missed fits at once.
  expect(missed.map(({ fit, x }) => `${fit} over ${x}`)).toEqual([]);
}, 60_000);

const months = spread([1, 12], 12);
/**
 * These lie 60 / 39 apart, so most are no whole numbers, and the first is 0, where powers and
 * their slopes are delicate.
 */
const minutes = spread([0, 60], 40);
const days = spread([1, 250], 250);
const years = spread([2010, 2020], 11);

/** Data of a curve, with some disturbance. */
function disturb(xs: readonly number[], curve: (x: number) => number): number[] {
  // The factor stays within 0.999 and 1.001 and depends on the row alone. It is relative, so a
  // value of 0 remains 0.
  return xs.map((x, row) => curve(x) * (1 + Math.sin(row ** 2) / 1000));
}

/**
 * One turn takes 12. As `sin(π/6 (x - c))` its shift is 2 / (π/6) = 12/π, and as a cosine its
 * phase is -2 - π/2, or about 2.71 with a whole turn added.
 */
const yearly = (x: number) => 9 + 5 * Math.sin((Math.PI / 6) * x - 2);

// Expected values are those of the curve unless a condition rules it out; then they are the best
// that is allowed. With `m ≤ 2` on 3x - 2, m stops at 2 and b is the mean of x - 2 over 1 to 12,
// which is 4.5. With `m + b ≤ 3` on 2x + 3, the border b = 3 - m leaves 2x = m(x - 1), so m is the
// sum of 2x(x - 1) over that of (x - 1)², 1144 / 506.
test.for<
  [model: string, xs: number[], curve: (x: number) => number, expected: Record<string, number>]
>([
  ['a\\sin(bx_1+c)+d\\{b>0\\}', months, (x) => 9 + 5 * Math.sin(x / 2 - 2), { b: 1 / 2 }],
  ['a\\sin(bx_1+c)+d\\{a>0,b>0\\}', months, (x) => 9 + 5 * Math.sin(x / 2 - 2), { a: 5, b: 1 / 2 }],
  ['a\\sin(bx_1+c)+d\\{b<0\\}', months, (x) => 9 + 5 * Math.sin(x / 2 - 2), { a: 5, b: -1 / 2 }],
  ['a\\sin(\\frac{\\pi}{6}(x_1-c))+d\\{a>0\\}\\{c>0\\}', months, yearly, { a: 5, c: 12 / Math.PI }],
  ['a\\cos(\\frac{\\pi}{6}x_1+c)+d', months, yearly, { a: 5, c: -2 - Math.PI / 2 + 2 * Math.PI }],
  // Only the square of the width counts.
  [
    'ae^{-\\frac{(x_1-m)^2}{2s^2}}',
    years,
    (x) => Math.exp(-(((x - 2014) / 3) ** 2) / 2),
    { m: 2014, s: 3 },
  ],
  // One condition holds the slope, and the other must not hold the intercept.
  ['mx_1+b\\{m\\le2\\}\\{b\\ge1\\}', months, (x) => 3 * x - 2, { m: 2, b: 4.5 }],
  [
    'a\\cos(\\frac{2\\pi}{p}(x_1-c))+d\\{a>0\\}\\{10<p<14\\}\\{0<c<p\\}',
    months,
    (x) => 9 + 5 * Math.cos((Math.PI / 6) * (x - 7)),
    { a: 5, p: 12, c: 7 },
  ],
  [
    'ae^{-(\\frac{x_1-b}{c})^2}\\{c<0\\}',
    years,
    (x) => Math.exp(-(((x - 2014) / 3) ** 2)),
    { c: -3 },
  ],
  ['a\\sin(bx_1+c)+d\\{b<0\\}\\{0<a<4\\}', months, (x) => 9 + 5 * Math.sin(x / 2 - 2), { a: 4 }],
  [
    'a\\sin(bx_1+c)+d\\{a<0\\}\\{0\\le c\\le2\\pi\\}',
    years,
    (x) => 9 + 5 * Math.sin(x - 2011),
    { a: -5, b: 1 },
  ],
  [
    'a\\cos(\\frac{2\\pi}{p}(x_1-c))+d\\{a>0\\}\\{0<c<p\\}',
    years,
    (x) => 9 + 5 * Math.cos(x - 2011),
    { a: 5, p: 2 * Math.PI },
  ],
  [
    // Steeper growth comes closest, and its factor is no number.
    '\\frac{c}{1+ab^{x_1}}',
    [1, 2, 3, 4],
    (x) => [0, 260, 490, 460][x - 1],
    { c: 475 },
  ],
  ['a\\sin(b(x_1-c))^2\\{0<c<5\\}', months, (x) => Math.sin((x - 3) / 2) ** 2, { b: 1 / 2, c: 3 }],
  [
    // Its slope by c is no number at 0.
    'a(1-e^{-(\\frac{x_1}{b})^c})',
    minutes,
    (x) => 146 * (1 - Math.exp(-((x / 20) ** 0.7))),
    { a: 146, b: 20, c: 0.7 },
  ],
  ['ae^{bx_1}+c\\{c=2\\}', months, (x) => 3 * Math.exp(x / 4) + 2, { a: 3, b: 1 / 4, c: 2 }],
  ['ab^{x_1}+c\\{a+c=5\\}', months, (x) => 3 * 1.3 ** x + 2, { a: 3, b: 1.3 }],
  ['ab^{x_1}\\{ab^6=2ab^0\\}', months, (x) => 3 * 2 ** (x / 6), { a: 3, b: 2 ** (1 / 6) }],
  [
    'ae^{bx_1}+c\\{(ae^{6b}+c)-c=2((a+c)-c)\\}',
    months,
    (x) => 3 * 2 ** (x / 6) + 2,
    { a: 3, b: Math.LN2 / 6, c: 2 },
  ],
  ['a2^{bx_1}+2\\{a=3\\}\\{a2^{6b}+2=8\\}', months, (x) => 3 * 2 ** (x / 6) + 2, { b: 1 / 6 }],
  // This holds for any parameters.
  ['\\frac{ax_1}{b+x_1}\\{\\frac{0a}{b+0}=0\\}', months, (x) => (9 * x) / (4 + x), { a: 9, b: 4 }],
  ['mx_1+b\\{m+b\\le3\\}', months, (x) => 2 * x + 3, { m: 1144 / 506 }],
  ['mx_1+b\\{m^2+b^2=13\\}', months, (x) => 2 * x - 3, { m: 2, b: -3 }],
  ['a\\sin(bx_1+c)+d\\{\\frac{2\\pi}{b}=12\\}', months, yearly, { b: Math.PI / 6, d: 9 }],
  [
    '\\{x_1<6:ax_1+b,cx_1+d\\}\\{6a+b=6c+d\\}',
    months,
    (x) => (x < 6 ? 2 * x + 5 : 23 - x),
    { a: 2, b: 5, c: -1, d: 23 },
  ],
  ['mx_1+b\\{b=-2\\}\\{x_1>3\\}', months, (x) => (x > 3 ? 3 * x - 2 : 50), { m: 3, b: -2 }],
  // A power that falls has no value at 0.
  ['ax_1^{-b}', spread([0, 5], 6), (x) => (x === 0 ? 9 : 8 / x), { a: 8, b: 1 }],
  ['ax_1^b', spread([0, 5], 6), (x) => (x === 0 ? 1 : 8 * x ** 2), { a: 8, b: 2 }],
  [
    'n\\pdf(\\normaldist(m,s),x_1)',
    spread([49990, 50010], 21),
    (x) => (70 / Math.sqrt(18 * Math.PI)) * Math.exp(-((x - 50002) ** 2) / 18),
    { n: 70, m: 50002, s: 3 },
  ],
  [
    '100\\cdf(\\uniformdist(a,b),-\\infty,x_1)',
    years,
    (x) => 100 * Math.min(Math.max((x - 2012.3) / 5, 0), 1),
    { a: 2012.3, b: 2017.3 },
  ],
  ['\\{x_1<c:a,mx_1\\}', days, (x) => (x < 77.2 ? 70 : x), { c: 77.5, a: 70, m: 1 }],
  [
    '\\{x_1<p:a,x_1<q:b,c\\}',
    spread([1, 20], 20),
    (x) => (x < 4 ? 10 : x < 15 ? 14 : 7),
    { p: 3.5, q: 14.5, a: 10, b: 14, c: 7 },
  ],
  // Upside down, the same curves have other parameters.
  [
    '\\frac{L}{1+e^{-k(x_1-h)}}+d',
    minutes,
    (x) => 40 / (1 + Math.exp((28 - x) / 5)) + 12,
    { L: 40, k: 1 / 5, h: 28, d: 12 },
  ],
  [
    'ae^{-kx_1}\\sin(bx_1+c)+d',
    minutes,
    (x) => 5 * Math.exp(-x / 30) * Math.sin(x - 2) + 3,
    { a: 5, b: 1, c: -2 },
  ],
])('%s finds the curve in its data', ([model, xs, curve, expected]) => {
  const { parameters } = regress(`y_1\\sim ${model}`, xs, disturb(xs, curve));
  for (const [name, value] of Object.entries(expected)) {
    // A ratio makes the tolerance relative: within 0.005 of 1, so an expected 5 may be off by
    // 0.025. A wrong sign gives about -1 and fails. An expected value must not be 0.
    expect(parameters[name] / value, name).toBeCloseTo(1, 2);
  }
});

test.for([
  'ax+b\\{b>2\\}',
  'ax+b\\{a>1.8,b>5\\}',
  'ax+b\\{a<b\\}',
  'ax+b\\{b\\ge2\\}\\{a+b>4\\}',
  'ax+b\\{b>a\\}\\{b<1.5\\}',
  'ax^2+bx+c\\{a>b>c\\}',
])('%s keeps its curve when the best fit lies on a border', (model) => {
  // The points lie exactly on 1.7x + 1.3, which breaks a condition in each of these models: b is
  // neither above 2 nor above a, for instance.
  const data = ['x_1=[1,2,3,4]', 'y_1=[3,4.7,6.4,8.1]'];
  const rows = evaluate([...data, `f(x)=${model}`, 'y_1\\sim f(x_1)', 'f(2)']);
  // The fifth row is `f(2)`, which has a value only if the fitted parameters fulfil the conditions
  // in a row other than the regression. The data have 4.7 there, and the bound leaves room for the
  // curve to move.
  expect(rows[4].zero_values?.[0].val).toBeGreaterThan(3);
});

test('a power that is about constant keeps the row where x is 0', () => {
  // From x = 1 on, the points fall slightly and would by themselves ask for a b just below 0,
  // where `0^b` has no finite value. A tiny positive b gives 0 in the first row and about 10 in
  // the others.
  const ys = [0, 10, 10.1, 10.05, 10.02, 9.9];
  const { statistics } = regress('y_1\\sim ax_1^b', spread([0, 5], 6), ys);
  expect(statistics.Rsquared).toBeGreaterThan(0.99);
});

test('the best fit can lie where a logarithm begins', () => {
  // Less 2x, these leave 1.145, 0.868, 1.06, 0.87 and 1.121. The logarithm has a value in all rows
  // only while h is below 1, the first x.
  const ys = [3.145, 4.868, 7.06, 8.87, 11.121];
  const { statistics } = regress('y_1\\sim 2x_1+a\\ln(x_1-h)+b', spread([1, 5], 5), ys);
  expect(statistics.Rsquared).toBeGreaterThan(0.99);
});

// Points half a turn apart see only two heights, so a huge wave that is met near its zeros fits as
// well as a small one. In the first case the heights are the means of 10, 11, 10 and of 20, 19.
// They leave 1.167 of a total of 102, which gives 0.9886.
test.for<[model: string, xs: number[], ys: number[], Rsquared: number]>([
  ['a\\cos(\\frac{\\pi}{12}(x_1-c))+d', [0, 12, 24, 36, 48], [10, 20, 11, 19, 10], 0.9886],
  ['a\\sin(\\frac{\\pi}{6}x_1+c)+d', [2000, 2006, 2012, 2018], [14.7, 15.3, 10.4, 7.6], 0.0302],
])('with two points a turn, %s rises no higher than they do', ([model, xs, ys, share]) => {
  const { parameters, statistics } = regress(`y_1\\sim ${model}`, xs, ys);
  expect(statistics.Rsquared).toBeCloseTo(share, 4);
  expect(Math.max(...Object.values(parameters))).toBeLessThan(20);
});

test.for<[model: string, xs: number[], ys: number[]]>([
  ['ab^{x_1}+c', spread([1990, 2020], 4), [347, -106, -397, 1664]],
  // Its factor is nearly too large for a number, and that of its mirror image would be too small.
  ['ab^{x_1}', spread([2000, 2007], 8), [15.13, 10.04, 7.33, 5.19, 3.87, 2.63, 2.09, 1.08]],
])('a steep curve %s over calendar years is not given up for a flat one', ([model, xs, ys]) => {
  // A constant would explain nothing, so this bound tells a steep curve from a flat one.
  expect(regress(`y_1\\sim ${model}`, xs, ys).statistics.Rsquared).toBeGreaterThan(0.85);
});

test('a polynomial of degree 5 follows its data over calendar years', () => {
  // The fifth power of 2010 is about 3.3e16, beyond the whole numbers that a double holds exactly,
  // while the terms have to cancel down to values as small as 5.
  const ys = [51965, 6197, 141, 5, -355, -10155, -72403];
  const model = 'ax_1^5+bx_1^4+cx_1^3+dx_1^2+fx_1+g';
  const { statistics } = regress(`y_1\\sim ${model}`, spread([2010, 2022], 7), ys);
  expect(statistics.Rsquared).toBeGreaterThan(0.999);
});

test.for<[degree: number, xs: number[], share: number]>([
  [4, spread([44000, 44030], 100), 0.7],
  [5, spread([45292, 45657], 366), 0.94],
  [6, spread([1990, 2020], 31), 0.97],
])('a polynomial of degree %i follows a wave as far as numbers allow', ([degree, xs, share]) => {
  // The letter e is left out, as it is the base of the exponentials. Degree 4 takes a, b, c, d and
  // f, with f before `x_1^0`.
  const powers = [...'abcdfgh'].slice(0, degree + 1).map((name, k) => `${name}x_1^${degree - k}`);
  const [first, last] = [xs[0], xs[xs.length - 1]];
  // The wave runs through 10 radians, about 1.6 turns, wherever the data begin.
  const ys = xs.map((x) => 9 + 5 * Math.sin((10 * (x - first)) / (last - first) - 4));
  expect(regress(`y_1\\sim ${powers.join('+')}`, xs, ys).statistics.Rsquared).toBeGreaterThan(
    share,
  );
});

// Without lists, a regression is an equation for p. The last one is 20 / (p - 4000) = 0.2, so p =
// 4100. In the binomial one p is a number of trials, and 1 - 0.99^458 comes closest to 0.99.
test.for<[equation: string, solution: number]>([
  ['0.05\\sim\\cdf(\\normaldist(p,1),130)', 131.644854],
  ['0.95\\sim\\cdf(\\poissondist(p),3,\\infty)', 6.295794],
  ['0.99\\sim\\cdf(\\binomialdist(p,0.01),1,p)', 458],
  ['0.2\\sim\\cdf(\\uniformdist(4000,p),4020)', 4100],
])('%s is solved by %d', ([latex, expected]) => {
  expect(evaluate([latex])[0].regression?.parameters.p).toBeCloseTo(expected, 5);
});

// Waves that share a shift repeat together only after a common multiple of their periods: 12 and 8
// give 24.
test.for<[model: string, turn: number, c: number, curve: (x: number) => number]>([
  ['ae^{-kx_1}\\sin(\\frac{\\pi}{6}(x_1-c))+d\\{c>-100\\}', 12, 12 / Math.PI, yearly],
  [
    'a\\sin(\\frac{\\pi}{6}(x_1-c))+b\\sin(\\frac{\\pi}{4}(x_1-c))+d',
    24,
    -10,
    (x) => 5 * Math.sin((Math.PI / 6) * (x + 10)) + 2 * Math.sin((Math.PI / 4) * (x + 10)),
  ],
])('the phase of %s loses its whole turns of %d', ([latex, turn, c, curve]) => {
  // The saved shift lies 40 turns away, as 950 for an expected -10, and fits just as well, so the
  // error alone cannot bring it back.
  const row = { latex: `y_1\\sim ${latex}`, regressionParameters: { c: c + 40 * turn } };
  expect(regress(row, months, disturb(months, curve)).parameters.c).toBeCloseTo(c, 2);
});

// The saved values describe the same curve in another way: a width of -3 counts only squared, -5
// goes with a phase moved by π, and 12/π - 12 is one turn earlier. Without saved values, the table
// above expects the shift 12/π for the last.
test.for<
  [model: string, xs: number[], curve: (x: number) => number, saved: Record<string, number>]
>([
  [
    'ae^{-(\\frac{x_1-b}{c})^2}',
    years,
    (x) => Math.exp(-(((x - 2014) / 3) ** 2)),
    { a: 1, b: 2014, c: -3 },
  ],
  ['a\\sin(\\frac{\\pi}{6}x_1+c)+d', months, yearly, { a: -5, c: Math.PI - 2, d: 9 }],
  ['a\\sin(\\frac{\\pi}{6}(x_1-c))+d', months, yearly, { a: 5, c: 12 / Math.PI - 12, d: 9 }],
])('%s keeps the signs and the turn that it was saved with', ([model, xs, curve, saved]) => {
  const row = { latex: `y_1\\sim ${model}`, regressionParameters: saved };
  const { parameters } = regress(row, xs, disturb(xs, curve));
  for (const [name, value] of Object.entries(saved)) {
    expect(parameters[name] / value, name).toBeCloseTo(1, 2);
  }
});

test.for([0.2, 0.5, -0.5])(
  'growth by e^%d a year meets calendar years, and can be fitted in log mode',
  (rate) => {
    // Written without the shift by 2015, the factor is 1000 e^(-2015 rate). At 0.2 that is a tiny
    // but ordinary number; at 0.5 it is too small for a double, and at -0.5 too large.
    const ys = disturb(years, (x) => 1000 * Math.exp(rate * (x - 2015)));
    const { parameters, statistics, shouldSuggestLogMode, parameterWarning } = regress(
      'y_1\\sim ae^{bx_1}',
      years,
      ys,
    );
    expect(statistics.Rsquared).toBeGreaterThan(0.9);
    expect(shouldSuggestLogMode).toBe(true);
    // The best factor of fast growth is no number, and the curve has to go on behind the data.
    expect(parameterWarning).toBe(Math.abs(rate) > 0.4);
    // One year beyond either end of the data, the curve must neither overflow nor vanish to 0.
    expect(parameters.a * Math.exp(parameters.b * 2021)).toBeLessThan(Number.POSITIVE_INFINITY);
    expect(parameters.a * Math.exp(parameters.b * 2009)).toBeGreaterThan(0);
    const row = { latex: 'y_1\\sim ae^{bx_1}', isLogModeRegression: true };
    const { rsquared, Rsquared } = regress(row, years, ys).statistics;
    // Takes `rsquared` where the statistics have it, and `Rsquared` otherwise.
    expect(rsquared ?? Rsquared).toBeGreaterThan(0.9);
  },
);
