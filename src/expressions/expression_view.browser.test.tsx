/*
 * Checks the rows of the expression list in a real browser, from the evaluation state they are
 * given to what is displayed, spoken or stored. Each test opens a list from strings of math, feeds
 * a state to a row by its id through answer, and then reads the page or the recorded actions and
 * math. Ids count from "1" in the order of the strings. The list is closed after each test, so
 * none of them sees the rows of another.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { closeList, openList, sliderState } from './test-list';

afterEach(closeList);

// The expected strings are plain text content, in which raised and lowered characters lose their
// position: 10 to the power of 12 reads "1012", and b with the index 1 reads "b1".
test.for<[value: unknown, shown: string, more?: EvaluationState]>([
  [0.5, '= 0.5'],
  [1 / 3, '= 0.333333333333'],
  [2 ** 40, '= 1.0995116278 × 1012'],
  [1e-7, '= 1 × 10−7'],
  [Number.NaN, '= undefined'],
  [[1, 2, 3], '= 3 element list'],
  [[], '= 0 element list'],
  [2, 'b1= 2', { assignment: 'b_1' }],
])('the value %s stands below the math as %s', ([val, shown, more]) => {
  const { answer, find } = openList(['x']);
  answer('1', { is_evaluable: true, zero_values: [{ val: val as number }], ...more });
  // Every whitespace character becomes an ordinary space, one for one, so special spaces in the
  // markup do not make the comparison fail.
  expect(find('.lmr-evaluation').textContent?.replace(/\s/g, ' ')).toBe(shown);
});

test('a number becomes a fraction by a tap on its icon', async () => {
  const { answer, find } = openList(['0.75']);
  answer('1', { is_evaluable: true, zero_values: [{ val: 0.75 }], constant_value: 0.75 });
  await userEvent.click(find('.lmr-circular-icon-container'));
  // Numerator and denominator run together in the text content: 3 over 4 reads "34".
  expect(find('.lmr-evaluation .lmr-mf-frac').textContent).toBe('34');
  await userEvent.click(find('.lmr-circular-icon-container'));
  expect(find('.lmr-evaluation').textContent).toContain('0.75');
});

test('the icon tells of errors, hides the graph and shows its colours', async () => {
  const { answer, controller, find } = openList(['x']);
  const error = { key: 'shared-calculator-error-parse-error' };
  answer('1', { error });
  expect(find('.lmr-tooltipped-error')).not.toBeNull();
  answer('1', { rgb_value: '#ff0000' });
  expect(find('.lmr-tooltipped-error')).not.toBeNull();

  answer('1', { is_graphable: true, expression_type: 'X_OR_Y', operator: '=' });
  // Looked up afresh at each call, so that an icon rendered anew is not missed.
  const icon = () => find('.lmr-circular-icon');
  expect(icon().style.backgroundColor).toBe('rgb(199, 68, 64)');
  await userEvent.click(icon());
  expect(icon().className).toContain('lmr-hidden');
  // A hidden graph leaves no inline colour on the icon, so the style reads as an empty string.
  expect(icon().style.backgroundColor).toBe('');
  await userEvent.click(icon());

  // A long list of colours is shown by ten of them.
  const color_latex_value = Array.from({ length: 15 }, (_, index) => `rgb(${index}, 0, 0)`);
  controller.dispatch({ type: 'set-item-colorlatex', id: '1', colorLatex: 'C' });
  answer('1', { is_graphable: true, expression_type: 'X_OR_Y', color_latex_value });
  const stripes = [...icon().querySelectorAll<HTMLElement>('.lmr-color-array-item')];
  // The red channel carries the index of each colour, so the first number in the style tells which
  // of the fifteen was picked: "rgb(3, 0, 0)" gives 3.
  const reds = stripes.map(({ style }) => Number(/\d+/.exec(style.backgroundColor)));
  // First and last are both kept. Ten even steps from 0 to 14 are 14/9 apart, and rounding gives
  // this list: 1.56 becomes 2, 3.11 becomes 3, 4.67 becomes 5.
  expect(reds).toEqual([0, 2, 3, 5, 6, 8, 9, 11, 12, 14]);
});

test('keys that change nothing leave the stored math as it was written', async () => {
  const { find, takeActions, latexes } = openList(['x^2']);
  await userEvent.click(find('.lmr-expression-math-field'));
  await userEvent.keyboard('{ArrowLeft}{Shift>}{ArrowLeft}{/Shift}{ArrowRight}');
  // The field writes this math as x^{2}, so a mere comparison with the stored x^2 would report a
  // change here. Only the real edit below brings the field's own spelling into the store.
  expect(takeActions()).toEqual([]);
  await userEvent.keyboard('{End}+1');
  expect(latexes()).toEqual(['x^{2}+1']);
});

test('of all that could stand below the math, only what matters most does', () => {
  const { answer, findAll } = openList(['\\operatorname{tdist}\\left(2\\right)'], {
    distributions: true,
  });
  // Gives the first class of each footer that takes up height, joined by commas, so a second
  // visible footer would show up in the string and fail the test. The passed state comes last and
  // can override the default value.
  const show = (state: EvaluationState) => {
    answer('1', { is_evaluable: true, zero_values: [{ val: 1 }], ...state });
    const shown = findAll('.lmr-expression-bottom > *').filter((footer) => footer.offsetHeight > 0);
    return shown.map((footer) => footer.classList[0]).join();
  };
  const regression = {
    ...{ parameters: {}, statistics: {}, residualVariable: 'e_{1}' },
    ...{ isLinear: true, shouldSuggestLogMode: false, parameterWarning: false },
  };
  // The conditions overlap on purpose: "a=1" as a single point has both a label and a slider, and
  // the label wins; as a polar expression it has a slider and a domain, and the slider wins. The
  // last case switches the value off, which lets the distribution through.
  expect([
    show({ is_regression: true, regression, expression_type: 'SINGLE_POINT' }),
    show({ ...sliderState('a=1'), expression_type: 'SINGLE_POINT' }),
    show({ ...sliderState('a=1'), expression_type: 'POLAR' }),
    show({ expression_type: 'POLAR' }),
    show({ expression_type: 'TTEST' }),
    show({ expression_type: 'STATS' }),
    show({ expression_type: 'X_OR_Y' }),
    show({ expression_type: 'X_OR_Y', is_evaluable: false }),
  ]).toEqual([
    'lmr-regression-container',
    'lmr-label-container',
    'lmr-slider-container',
    'lmr-domain',
    'lmr-ttest-footer-container',
    'lmr-stats-footer-container',
    'lmr-evaluation-container',
    'lmr-distribution-parameters-container',
  ]);
});

test('a footer fades in only when it comes after the row', () => {
  // Thirty more rows make the list long enough for the first one to be scrolled out and removed.
  const { answer, controller, find, runFrame } = openList(['a=1', ...Array(30).fill('x')]);
  const footer = () => find('[expr-id="1"] .lmr-expression-bottom');
  answer('1', sliderState('a=1'));
  expect(footer().className).toContain('lmr-fadein-bottom');
  find('.lmr-exppanel').scrollTop = 1000;
  for (let frame = 0; frame < 3; frame++) runFrame();
  expect(footer()).toBeNull();
  // Selecting the item brings its row back with the footer already due, so this time nothing fades
  // in.
  controller.dispatch({ type: 'set-selected-id', id: '1' });
  expect(footer().className).not.toContain('lmr-fadein-bottom');
});

test('a screen reader hears what the math means', () => {
  const { answer, find } = openList(['y=x']);
  const spoken = () => find('.lmr-expression-math-field [aria-label]').getAttribute('aria-label');
  const graph = { is_graphable: true, expression_type: 'X_OR_Y' } as const;
  answer('1', graph);
  expect(spoken()).toMatch(/^Expression 1.*Has graph\.$/);
  answer('1', { is_evaluable: true, zero_values: [{ val: [4, 5, 6] }] });
  expect(spoken()).toMatch(/equals 3 element list\.$/);
  answer('1', { rgb_value: '#ff0000', assignment: 'C' });
  expect(spoken()).toMatch(/equals #ff0000$/);
  // Missing variables are announced by the buttons for them.
  const error = { key: 'shared-calculator-error-parse-error' };
  // With a variable to offer a slider for, the error text is left out; the same error without
  // variables is spoken.
  answer('1', { error, variables: ['a'] });
  expect(spoken()).not.toContain('understand');
  answer('1', { error });
  expect(spoken()).toContain('understand');
});

test('in a braille mode, math and results are lines of braille', async () => {
  const { answer, findAll, latexes } = openList(['', 'a=1'], { brailleMode: 'nemeth' });
  // A function, because rows and inputs come and go during the test.
  const inputs = () => findAll('.lmr-mathitem .lmr-braille-input') as HTMLInputElement[];
  expect(inputs().map((input) => [input.getAttribute('aria-label'), input.value])).toEqual([
    ['eq"1', ''],
    ['eq"2', 'a .k #1'],
  ]);
  await userEvent.click(inputs()[0]);
  await userEvent.keyboard('x');
  expect(latexes()).toEqual(['x', 'a=1']);
  await userEvent.keyboard('{Backspace}');
  expect(latexes()).toEqual(['', 'a=1']);
  // The first Backspace emptied the row; this one, pressed in an empty row, removes it.
  await userEvent.keyboard('{Backspace}');
  expect(latexes()).toEqual(['a=1']);

  // The remaining row keeps its id "2" although it is now the first. Its result is the last
  // braille input, after the one for the math.
  const readResult = (val: number | number[]) => {
    answer('2', { assignment: 'a', is_evaluable: true, zero_values: [{ val }] });
    return inputs().at(-1)?.value;
  };
  expect([readResult(1e12), readResult(Number.NaN), readResult([1, 2])]).toEqual([
    'a .k #1`*10~12',
    'undefined',
    'a .k #2 element list',
  ]);
});
