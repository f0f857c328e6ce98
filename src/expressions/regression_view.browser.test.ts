/*
 * Checks in a real browser how numbers are rounded and how a regression is drawn and used. Most
 * tests open a list, hand an item a made-up evaluation through answer, and then read the page or
 * the model. The evaluations are variations of one shared fit, and the list is closed after each
 * test.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { RegressionEvaluation } from '#core/math/evaluation-state-record';
import { getRoundedParam, getRoundedStat } from './regression_view';
import { closeList, openList } from './test-list';

afterEach(closeList);

const fit: RegressionEvaluation = {
  parameters: { m: 2, 'b_{1}': 0.5 },
  residualVariable: 'e_{1}',
  shouldSuggestLogMode: false,
  isLinear: true,
  statistics: { r: 0.98, rsquared: 0.9604 },
  parameterWarning: false,
};

// The same value is expected with fewer digits as a statistic: 0.99904 keeps its five digits as a
// parameter and becomes 0.999 as a statistic. A tiny 1e-16 stays visible as a parameter but is
// shown as 0 in a statistic.
test.for([
  [0.123456789, '0.123457', '0.1235'],
  [0.99904, '0.99904', '0.999'],
  [12345.678, '12345.7', '1.23\\times10^{4}'],
  [1234567, '1.2346\\times10^{6}', '1.23\\times10^{6}'],
  [-2.5e-7, '-2.5\\times10^{-7}', '-2.5\\times10^{-7}'],
  [1e-16, '1\\times10^{-16}', '0'],
  [Number.NaN, 'undefined', 'undefined'],
] as const)('%s is shown as the parameter %s and the statistic %s', ([value, param, stat]) => {
  const regression = { ...fit, parameters: { a: value }, statistics: { RMSE: value } };
  expect([getRoundedParam(regression, 'a'), getRoundedStat(regression, 'RMSE')]).toEqual([
    param,
    stat,
  ]);
});

test('a regression shows what applies to its fit, with help for what may surprise', () => {
  const { answer, find, findAll } = openList(['y_1\\sim mx_1+b_1']);
  const show = (regression: Partial<RegressionEvaluation>) => {
    answer('1', { is_regression: true, regression: { ...fit, ...regression } });
    // Turns each kind of white space into a plain space, so the expected texts can be typed
    // normally.
    const read = (selector: string) =>
      findAll(selector).map((element) => element.textContent?.replace(/\s/g, ' '));
    return {
      rows: [...read('.lmr-statistics-values > div'), ...read('.lmr-parameter')],
      help: findAll('.lmr-regression-container a').map((link) => link.ariaLabel),
    };
  };
  expect(show({})).toEqual({ rows: ['r2 = 0.9604', 'r = 0.98', 'm = 2', 'b1 = 0.5'], help: [] });
  // The fit is not linear, yet the help about inexact parameters is missing, because without
  // parameters their whole section is left out.
  expect(show({ statistics: { Rsquared: -0.1 }, parameters: {}, isLinear: false })).toEqual({
    rows: ['R2 = −0.1'],
    help: ['Why is this negative? Click to learn more.'],
  });
  expect(find('.lmr-parameters-container')).toBeNull();
  expect(show({ statistics: { RMSE: 3 }, isLinear: false }).help).toEqual([
    'What is RMSE? Click to learn more.',
    'Parameters might not be exact. Click to learn more.',
  ]);
});

test('all parameters stand on one line, with and without an index', async () => {
  const { answer, findAll } = openList(['y_1\\sim mx_1+b_1']);
  answer('1', { is_regression: true, regression: fit });
  // Positions measured before the fonts have loaded could shift afterwards.
  await document.fonts.ready;
  const letters = findAll('.lmr-parameter .lmr-mf-i');
  const [first, second] = letters.map((letter) => letter.getBoundingClientRect().top);
  // With 0 digits the two tops may differ by less than half a pixel.
  expect(second).toBeCloseTo(first, 0);
});

test('residuals are plotted into their table, and the log mode is switched by keys', async () => {
  const column = { id: 'x', latex: 'x_1', values: ['1', '2'] };
  const table = { type: 'table', id: 't', columns: [column, { ...column, id: 'y', latex: 'y_1' }] };
  const { answer, find, get } = openList([
    table as object,
    { type: 'expression', id: 'r', latex: 'y_1\\sim a' },
  ]);
  // There is no residualSuggestionId yet, so the button must be out of reach for both keyboard and
  // pointer.
  const regression = { ...fit, shouldSuggestLogMode: true };
  answer('r', { is_regression: true, regression });
  const button = () => find('.lmr-action-plot-residual');
  expect([button().tabIndex, getComputedStyle(button()).pointerEvents]).toEqual([-1, 'none']);
  // Naming the table makes the button usable; the click must then add a column headed by the fit's
  // residual variable.
  answer('r', { is_regression: true, regression: { ...regression, residualSuggestionId: 't' } });
  await userEvent.click(button());
  expect(get('table', 't').columnModels.map(({ latex }) => latex)).toContain('e_{1}');
  find('.lmr-log-mode-checkbox').focus();
  await userEvent.keyboard('{Enter}');
  expect(get('expression', 'r').isLogModeRegression).toBe(true);
});
