/*
 * Runs formulas, tables, images and simulations through the test calculator and checks the states
 * that come back. The rows of one call see each other's definitions, and the result has one state
 * a row in the same order, so the tests pick states by place. Failures are compared as one line of
 * text from failureOf, a short key followed by the symbols or texts that belong to it. The helpers
 * table and image build complete rows, so that a case names just what matters to it.
 */
import { expect, test } from 'vitest';
import { COLUMN_DEFAULTS } from '#core/graphing-calc/json/table';
import type { ChangeSet, EvaluationMode } from '../change-set';
import { evaluate, failureOf, type Row } from '../context/test-calculator';
import type { EvaluationState } from '../evaluation-state-record';

// A type of undefined stands for a valid statement that draws nothing, such as 1<2 or z=x+y.
test.for<[statement: string, type: EvaluationState['expression_type']]>([
  ['x^2', 'X_OR_Y'],
  ['y=x^2', 'X_OR_Y'],
  ['f(x)=x^2', 'X_OR_Y'],
  ['\\operatorname{normaldist}(0,1)', 'X_OR_Y'],
  ['D=\\operatorname{normaldist}(0,1)', 'X_OR_Y'],
  ['\\operatorname{binomialdist}(9.5)', 'X_OR_Y'],
  ['1<y<2', 'X_OR_Y'],
  ['(1,2)', 'SINGLE_POINT'],
  ['[(1,2),(3,4)]', 'POINT_LIST'],
  ['(t,t^2)', 'PARAMETRIC'],
  ['r=\\theta', 'POLAR'],
  ['\\sin(xy)=0.5', 'IMPLICIT'],
  ['\\operatorname{polygon}((0,0),(1,0),(0,1))', 'POLYGON'],
  ['\\operatorname{boxplot}([1,2])', 'BOXPLOT'],
  ['z=x+y', undefined],
  ['1<2', undefined],
  ['3', undefined],
])('%s is drawn as %s', ([statement, type]) => {
  const [state] = evaluate([statement]);
  expect(state).toMatchObject({ variables: [] });
  // Needed for the cases without a type, which a failed statement would satisfy too.
  expect(state.error).toBeUndefined();
  expect(state.expression_type).toBe(type);
});

// The third entry lists the sliders offered beside the failure. Left out, it means that there must
// be none: f(x)=x+y proposes y as an argument instead, while a=b+c asks for sliders for b and c.
test.for<[statement: string, failure: string, sliders?: string[]]>([
  ['y^2', 'equation-required-symbol x='],
  ['x+y', 'equation-required'],
  ['(t,a)', 'too-many-variables-one-symbol a', ['a']],
  ['a=b+c', 'too-many-variables-many-symbols b c', ['b', 'c']],
  ['f(x)=x+y', 'add-arguments-to-definition-one y f(x,y)'],
  ['\\theta=1', 'invalid-lhs θ'],
  ['e=1.602\\cdot10^{-19}', 'cannot-redefine e'],
  ['\\theta(r)=r', 'unplottable-polar-function'],
  ['f(x)=f(x-1)', 'self-referential-function f'],
  ['f(a,b)=f(b,a)', 'self-referential-function f'],
  ['f(x)=[1...f]', 'self-referential-function f'],
  ['1<y>2', 'mismatched-double-inequality 1 < y < 2'],
  ['1<y<x+y', 'complicated-double-inequality'],
  ['0<a<1', 'invalid-double-inequality-variables', ['a']],
  ['\\operatorname{histogram}([1,2],c)', 'too-many-variables-one-symbol c', ['c']],
  ['x\\theta=1', 'invalid-implicit-variables'],
  ['\\sin A=0.5', 'invalid-implicit-variables'],
  ['\\sin\\space A=0.5', 'invalid-implicit-variables'],
  ['\\operatorname{stats}([1,0/0])', 'undefined-data stats'],
  ['\\operatorname{boxplot}([1,0/0])', 'undefined-data boxplot'],
  ['\\operatorname{histogram}([0/0])', 'undefined-data histogram'],
  ['\\operatorname{ttest}([3,3],3)', 'undefined-result ttest'],
  ['\\operatorname{uniformdist}(2,1)', 'undefined-result uniformdist'],
  ['\\operatorname{normaldist}(0,\\infty)', 'undefined-result normaldist'],
  ['\\operatorname{tdist}(x)', 'variable-function-free-variable tdist x'],
])('%s fails: %s', ([statement, failure, sliders = []]) => {
  const [state] = evaluate([statement]);
  expect(failureOf(state)).toBe(failure);
  expect(state.variables).toEqual(sliders);
});

// The text after name-is-word is the word as a single name, its first letter followed by the rest
// as a subscript. So TIME_1 gives T_IME1, which takes in the subscript that was typed. Commands
// inside a word count as letters: ca\pi tal reads as capital. A word in front of brackets can fail
// as an undefined function instead, as root does.
test.for([
  // Where something gets its name
  ['age=12', 'name-is-word a_ge'],
  ['TIME_1=3', 'name-is-word T_IME1'],
  ['ca\\pi tal=100', 'name-is-word c_apital'],
  ['\\min utes=60', 'name-is-word m_inutes'],
  ['\\operatorname{ans}wer=5', 'name-is-word a_nswer'],
  ['\\cos t(x)=5x+3', 'name-is-word c_ost'],
  ['sqr(x)=x^2', 'name-is-word s_qr'],
  ['f(time)=2time', 'name-is-word t_ime'],
  ['time()=5', 'name-is-word t_ime'],
  ['v\\max=5', 'name-is-word v_max'],
  ['\\operatorname{variance}=4', 'name-is-word v_ariance'],
  ['\\operatorname{distance}(t)=60t', 'name-is-word d_istance'],
  ['height\\sim mx_1+b', 'name-is-word h_eight'],
  // In formulas
  ['y=3x+2time^2', 'name-is-word t_ime'],
  ['y=slopex+2', 'name-is-word s_lope'],
  ['y=v\\max\\space x', 'name-is-word v_max'],
  ['price\\cdot quantity', 'name-is-word p_rice'],
  ['y=1+root(x)', 'function-not-defined root'],
  ['2co\\sin e(60)', 'function-not-defined cosine'],
  ['circle(0,0,3)', 'function-not-defined circle'],
  ['sqr(9)', 'function-not-defined sqr'],
])('%s fails of a word: %s', ([statement, failure]) => {
  const [state] = evaluate([statement]);
  expect(failureOf(state)).toBe(failure);
  expect(state.variables).toEqual([]);
});

test.for([
  ['normal\\operatorname{cdf}(1,2,0,1)', 'cdf-too-many-arguments'],
  ['[k^2\\space for\\space k=[1...5]]', 'unexpected-symbol'],
  ['f(x)=\\{x<2\\space and\\space x>0:1,0\\}', 'unrecognized-symbol and'],
  ['x=2\\space or\\space 3', 'unrecognized-symbol or'],
])('what fails in %s is no word', ([statement, failure]) => {
  const [state] = evaluate([statement]);
  expect(failureOf(state)).toContain(failure);
});

// The second string names one slider a letter, in the order in which the letters first occur. So
// mg\sin a=umg\cos a gives m, g, a, u without repeats, and Pert gives P, r, t, because e is a
// constant.
test.for([
  ['mgh=20', 'mgh'],
  ['abxy=1', 'ab'],
  ['y=abxe^{-x}', 'ab'],
  ['y=ae\\cos t', 'at'],
  ['abcd(x+1)', 'abcd'],
  ['y=abc(2)', 'abc'],
  ['y=kaex', 'ka'],
  ['y=2or^2h', 'orh'],
  ['A=Pert', 'Prt'],
  ['mga=F', 'mgaF'],
  ['mg\\sin a=umg\\cos a', 'mgau'],
  ['b(cat)=x', 'bcat'],
])('%s is a product and gets the sliders %s', ([statement, sliders]) => {
  expect(evaluate([statement])[0].variables).toEqual([...sliders]);
});

test.for(['y(abe)=5', 'b(\\cos a)=x'])('%s stays a line once its letters have values', (line) => {
  const states = evaluate([line, 'a=2', 'b=3']);
  expect(states.map(({ error }) => error)).toEqual([undefined, undefined, undefined]);
});

test('a function of a word is none for the other rows, even if its letters have values', () => {
  // The values of a and g do not turn age into a product, and the call reports the failure of the
  // definition as its own.
  const [, call] = evaluate(['f(age)=2age', 'f(3)', 'a=2', 'g=3']);
  expect(failureOf(call)).toBe('name-is-word a_ge');
});

test('letters that other rows define are no word', () => {
  // The row above defines f, so kaif(2) is the product of k, a, i and f(2).
  expect(evaluate(['f(x)=x', 'kaif(2)'])[1].variables).toEqual(['k', 'a', 'i']);
  // With r, a and t defined, 2rate is a number, and the row fails because a number is added to a
  // point, not because of a word.
  const [, , , sum] = evaluate(['r=2', 'a=2', 't=3', '(1,2)+2rate']);
  expect(failureOf(sum)).toMatch(/^add-type-error/);
});

test('below a=2, a=a+1 is 3, but does not say that a is', () => {
  const [, { constant_value, assignment }] = evaluate(['a=2', 'a=a+1']);
  expect([constant_value, assignment]).toEqual([3, undefined]);
});

test('a definition that lacks variables still serves the rows that use it', () => {
  const [, sum] = evaluate(['a=b+c', 'a+1']);
  expect(failureOf(sum)).toBe('too-many-variables-many-symbols b c');
});

// An undefined entry means that the property must be missing. Some values worked out: the channels
// 300, -4 and 127.6 become 255, 0 and 128, or ff0080. The data 1, 2, 3, 4 have halves with the
// medians 1.5 and 3.5. A slider from 0 in steps of 2 moves a=3, halfway between 2 and 4, up to 4.
test.for<[row: Row, state: EvaluationState]>([
  ['3', { constant_value: 3, is_evaluable: undefined }],
  ['2\\frac{1}{2}', { zero_values: [{ val: 2.5 }] }],
  ['-(-3)', { constant_value: 3, zero_values: [{ val: 3 }] }],
  ['1+2', { constant_value: 3, zero_values: [{ val: 3 }] }],
  ['\\operatorname{lg}(10\\operatorname{tg}^2(\\frac{\\pi}{4}))', { constant_value: 1 }],
  ['e=x', { is_graphable: true, assignment: 'x' }],
  ['\\operatorname{rgb}(300,-4,127.6)', { rgb_value: '#ff0080' }],
  ['\\operatorname{binomialdist}(9)', { is_discrete_distribution: true }],
  [
    '\\operatorname{ittest}([5,7,6,9],[4,3,6])',
    {
      expression_type: 'TTEST',
      ttest_results: {
        lessThan: expect.closeTo(0.9443702671433323, 12),
        greaterThan: expect.closeTo(0.05562973285666776, 12),
        notEqual: expect.closeTo(0.11125946571333552, 12),
      },
    },
  ],
  [
    '\\operatorname{stats}([4,1,3,2])',
    { expression_type: 'STATS', stats_results: { min: 1, q1: 1.5, median: 2.5, q3: 3.5, max: 4 } },
  ],
  [
    { latex: 'a=3', slider: { hardMin: true, min: '0', step: '2' } },
    { constant_value: 4, slider_min_number: 0, slider_step_number: 2, is_animatable: true },
  ],
  [
    { latex: 'a=3', slider: { hardMax: true, max: 'b' } },
    { variables: ['b'], is_slidable: false, is_animatable: false, slider_max_valid: false },
  ],
  ['x=3', { is_slider: true, is_graphable: true, is_animatable: false }],
])('%j has the state %j', ([row, state]) => {
  // The undefined entries are taken out here and checked in the loop below.
  expect(evaluate([row])[0]).toMatchObject(
    Object.fromEntries(Object.entries(state).filter(([, value]) => value !== undefined)),
  );
  for (const [name, value] of Object.entries(state)) {
    if (value === undefined) expect(evaluate([row])[0]).not.toHaveProperty(name);
  }
});

/**
 * Switched on in all modes, as one of the fourFunction cases uses a fraction and a power.
 */
const allExtras: ChangeSet = { additionalFunctions: ['exponent', 'fraction'] };
// A result is the failure if there is one, or else the constant value; undefined means neither, as
// for f(x)=ax. In these rows \operatorname{ans} is the result of the row above: 6/2 gives 3, and
// its square is 9. In the last case b+1 needs b, which in turn needs that row, so both report the
// cycle.
test.for<[mode: EvaluationMode, rows: string[], results: unknown[]]>([
  ['fourFunction', ['2x'], ['variables-unsupported x']],
  ['fourFunction', ['\\sinh(1)'], ['function-unsupported sinh']],
  ['fourFunction', ['\\pi'], ['constant-unsupported π']],
  ['fourFunction', ['x=2'], ['assignments-unsupported']],
  ['fourFunction', ['time'], ['variables-unsupported t']],
  ['fourFunction', ['(1,2)'], ['points-unsupported']],
  ['fourFunction', ['1=2', '1<2'], ['equations-unsupported', 'inequalities-unsupported']],
  ['fourFunction', ['\\frac{6}{2}', '\\operatorname{ans}^2'], [3, 9]],
  ['singleExpressionScientific', ['a=3'], ['assignments-unsupported']],
  ['scientific', ['a=3', 'f(x)=ax', 'f(2)', '\\operatorname{ans}+1'], [3, undefined, 6, 7]],
  ['scientific', ['a=a+1', '\\pi=3'], ['equations-unsupported', 'cannot-redefine π']],
  ['scientific', ['f(x)=x+y'], ['add-arguments-to-definition-one y f(x,y)']],
  ['scientific', ['time=3', '2time'], ['name-is-word t_ime', 'name-is-word t_ime']],
  ['scientific', ['x+y'], ['too-many-variables-many-symbols x y']],
  [
    'scientific',
    ['b+1', 'b=\\operatorname{ans}'],
    ['dependency-cycle ans b', 'dependency-cycle ans b'],
  ],
])('the %s calculator: %j gives %j', ([evaluationMode, rows, results]) => {
  const states = evaluate(rows, { ...allExtras, evaluationMode });
  expect(states.map((state) => failureOf(state) ?? state.constant_value)).toEqual(results);
  expect(states.every((state) => !state.is_graphable)).toBe(true);
});

/**
 * Each argument is one column, its header first and then its cells. The columns get the ids c0, c1
 * and so on, and their tableId equals the id of the row.
 */
function table(...columns: [latex: string, ...values: string[]][]): Row {
  const records = columns.map(([latex, ...values], index) => ({
    ...COLUMN_DEFAULTS,
    ...{ id: `c${index}`, latex, values, tableId: '1' },
  }));
  return { type: 'table', id: '1', columns: records };
}

test('each cell and column of a table fails for itself', () => {
  const [{ column_data, is_graphable }] = evaluate([
    table(
      ['x_1', '1', '', '3', '\\space '],
      ['y_1', '2a', '[1]', '5'],
      ['x_1^2'],
      ['x_1+b'],
      ['(1,2)'],
    ),
  ]);
  expect(is_graphable).toBe(true);
  const [x, y, square, sum, point] = column_data!;
  // An empty cell between others counts as NaN, while the blank one at the end adds no row: four
  // cells give three values.
  expect(x).toMatchObject({ discrete: true, dependent: false, values: [1, Number.NaN, 3] });
  const key = (name: string) => ({ key: `shared-calculator-error-${name}` });
  expect(y.values).toMatchObject([
    key('too-many-variables-one-symbol'),
    key('invalid-table-entry'),
    5,
  ]);
  expect(square).toMatchObject({ discrete: false, dependent: true, values: [1, Number.NaN, 9] });
  expect(sum).toMatchObject({ values: [], error: { vars: { variable: 'b' } } });
  expect(point.error).toMatchObject(key('table-header-type-error'));
});

test('numbers of a column may have an exponent, but sums may have an e', () => {
  const cells = ['1.6e-19', '1e_{5}', '-2.5e+3', '2e-3+1', 'e-1', '2e_{6}', '3E-2'];
  const [{ column_data }] = evaluate([table(['x_1', ...cells]), 'e_6=7']);
  // Here 2e-3+1 is no number with an exponent but 2·e - 3 + 1, which is 2·e - 2. As the second row
  // sets e_6 to 7, 2e_{6} is 14, while 1e_{5}, whose e_5 no row defines, is read as 100000.
  const expected = [1.6e-19, 1e5, -2500, 2 * Math.E - 2, Math.E - 1, 14, 0.03];
  expect(column_data![0].values).toEqual(expected);
  // Once E has the value 4, 2E-1 is 2·4 - 1 and no longer 0.2.
  const [withName] = evaluate([table(['x_1', '2E-1']), 'E=4']);
  expect(withName.column_data![0].values).toEqual([7]);
});

test('the mean of a column is constant, which keeps its table from growing with each blank row', () => {
  const [{ column_data }] = evaluate([table(['x_1', '1', '2', ''], ['\\mean(x_1)'], ['x_1^2'])]);
  expect(column_data!.map(({ constant }) => constant)).toEqual([false, true, false]);
});

test('a fit goes on beside what is wrong in its table, and its data are not made of what it finds', () => {
  // Two cells of y_1 are plain numbers, at x = 1 and x = 4. The line through (1,1) and (4,7) has
  // the slope 2 and the intercept -1.
  const data = [
    ['x_1', '1', '2', '3', '4', '5'],
    ['y_1', '1', 'm', 'q', '7', 'p'],
  ] as [string, ...string[]][];
  const [{ column_data }, fit] = evaluate([
    table(...data, ['mx_1+b'], ['x_1+'], ['']),
    'y_1\\sim mx_1+b',
    'p=2m',
  ]);
  expect(fit.regression!.parameters).toMatchObject({ m: expect.closeTo(2, 9) });
  const [, y, line] = column_data!;
  const key = (name: string) => ({ key: `shared-calculator-error-${name}` });
  // The fit finds m, and p is made from it, so neither can be data for that fit; q has no value at
  // all.
  expect(y.values[1]).toMatchObject(key('dependency-cycle'));
  expect(y.values[4]).toMatchObject(key('dependency-cycle'));
  expect(y.values[2]).toMatchObject(key('too-many-variables-one-symbol'));
  expect(line.values).toEqual([1, 3, 5, 7, 9].map((value) => expect.closeTo(value, 9)));
});

test.for([
  ['y', 'invalid-first-table-column'],
  ['x^2', 'invalid-dependent-first-table-column'],
  ['time', 'name-is-word'],
  ['\\operatorname{distance}', 'name-is-word'],
  ['a', 'invalid-dependent-first-table-column'],
] as const)('a table cannot begin with %s', ([latex, failure]) => {
  // The row a=1 serves the last case: since a has a value of its own, it cannot be the independent
  // first column.
  const [{ column_data }] = evaluate([table([latex, '1']), 'a=1']);
  expect(column_data![0].error).toMatchObject({ key: `shared-calculator-error-${failure}` });
});

test.for([
  ['s\\left(m\\right)', 'name-is-word s_m'],
  ['\\frac{m}{kg}', 'name-is-word m_kg'],
  ['pH', 'name-is-word p_H'],
  ['ts', 'too-many-variables-one-symbol s'],
  ['b\\cdot c', 'too-many-variables-many-symbols b c'],
  ['e', 'cannot-redefine e'],
  ['\\tau', 'cannot-redefine τ'],
])('the column %s keeps its data and says: %s', ([latex, failure]) => {
  const [{ column_data }] = evaluate([table(['t', '1'], [latex, '5'])]);
  expect(failureOf({ error: column_data![1].error })).toBe(failure);
});

test('a column without data may be a constant', () => {
  // The cells of the second column are empty, so its header gives π in both rows of t. A constant
  // such as \tau above a cell with data fails instead, as in the cases before.
  const [{ column_data }] = evaluate([table(['t', '1', '2'], ['\\pi', '', ''])]);
  expect(column_data![1].values).toEqual([Math.PI, Math.PI]);
});

function image(fields: Record<string, unknown>): Row {
  const given = { center: '(1,2)', angle: '0', width: '3', height: '4', opacity: '1', ...fields };
  return { type: 'image', id: '1', ...given } as Row;
}

test('an image tells its places, one for each element of its lists', () => {
  const [state] = evaluate([image({ angle: '7', width: '[3,5]', opacity: '1.5' })]);
  // The two widths make two pictures, for which the other fields repeat. The angle 7 comes out as
  // 2π - 7, about -0.717, and the opacity 1.5 is cut to 1.
  expect(state.dimensions).toEqual({
    x: [1, 1],
    y: [2, 2],
    radianAngle: [expect.closeTo(2 * Math.PI - 7, 12), expect.closeTo(2 * Math.PI - 7, 12)],
    width: [3, 5],
    height: [4, 4],
    opacity: [1, 1],
  });
});

test('the fields of an image that lack variables are marked', () => {
  const [state] = evaluate([image({ center: '(a,1)', angle: 'b' })]);
  expect(state).toMatchObject({ errorMap: { center: true, angle: true }, variables: ['a', 'b'] });
});

test('an image follows the point that it stands on', () => {
  const [state] = evaluate([image({ center: 'P', showPoints: true }), 'P=(1,2)']);
  expect(state).toMatchObject({
    is_graphable: true,
    center_reference_id: '2',
    center_reference_symbol: 'P',
  });
  expect(state.move_strategy?.map(({ type }) => type)).toEqual([
    ...['updateCoordinate', 'updateCoordinate', 'none', 'none'],
  ]);
});

// An empty rate counts as 60. The rate 0/0 stays NaN, as it is not below 0, whereas -1 and a rate
// that lacks a variable are both told as 0.
test.for<[fps: string, state: EvaluationState]>([
  ['', { fps: 60, variables: [] }],
  ['0/0', { fps: Number.NaN }],
  ['-1', { fps: 0, fps_error: { key: 'shared-calculator-error-simulation-fps-nonnegative' } }],
  ['a', { fps: 0, variables: ['a'] }],
])('a simulation with the rate "%s" has the state %j', ([fps, state]) => {
  const row = { type: 'simulation', id: '1', fps, guid: '', index: 0 } as Row;
  expect(evaluate([row])[0]).toMatchObject(state);
});
