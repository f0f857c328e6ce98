/*
 * Each test hands rows to a new calculator through evaluate and compares the states that come
 * back. The row with the side formula comes first, because its state is the one looked at; the
 * rows after it only define the names that it uses. Style, colour, domain and cdf formulas share
 * one table of cases, while the rules for clicks have tests of their own, built with a helper that
 * numbers the rules.
 */
import { expect, test } from 'vitest';
import type { ClickableRule } from '#core/graphing-calc/json/expression';
import type { EvaluationState } from '../evaluation-state-record';
import { evaluate, type Row } from './test-calculator';

/**
 * Where a case gives an error by this alone, only the key of the message is compared, not the
 * names in it.
 */
const key = (name: string) => ({ key: `shared-calculator-error-${name}` });
const { NaN: none, POSITIVE_INFINITY: infinite } = Number;

// Numbers worth knowing: 300 is capped at 255, so rgb(1,2,300) ends in ff, and a label angle of 3
// is reported as -3. A polar curve without a domain runs to 12π, six turns. An empty list of
// variables is matched exactly, so a name that another row defines must not be offered there.
test.for<[row: Row, state: EvaluationState, ...others: string[]]>([
  [
    { latex: 'y=x', lineWidth: 'a' },
    { line_width_valid: false, variables: ['a'] },
  ],
  [{ latex: 'y=x', lineWidth: 'a' }, { line_width_valid: true, variables: [] }, 'a=[1,2]'],
  [{ latex: 'y=x', lineOpacity: '[1,1/0]' }, { line_opacity_valid: false }],
  [{ latex: 'y=x', pointSize: '(1,2)' }, { point_size_valid: false }],
  [{ latex: 'y>x', fillOpacity: '0/0' }, { fill_opacity_valid: false }],
  [{ latex: '(1,2)', labelAngle: 'b' }, { label_angle_value: -3 }, 'b=3'],

  [
    { latex: 'y=x', colorLatex: 'c' },
    { color_latex_value: '#0102ff' },
    'c=\\operatorname{rgb}(1,2,300)',
  ],
  [
    { latex: 'y=x', colorLatex: '[c,c]' },
    { color_latex_value: ['#000000', '#000000'] },
    'c=\\operatorname{rgb}(0,0,0)',
  ],
  [{ latex: 'y=x', colorLatex: '3' }, { color_latex_valid: false }],

  ['(t,t)', { domain_min_number: 0, domain_max_number: 1, domain_max_valid: true }],
  [
    { latex: '(t,t)', parametricDomain: { min: 'a', max: 't' } },
    { domain_min_number: none, error: key('domain-min-invalid'), variables: ['a'] },
  ],
  [
    { latex: '(t,t)', parametricDomain: { min: '5', max: '2' } },
    {
      ...{ domain_min_number: 5, domain_max_number: 2, domain_min_valid: false },
      error: key('domain-max-less-than-min'),
    },
  ],
  ['r=\\theta', { domain_max_number: 12 * Math.PI }],
  [
    { latex: 'r=\\theta', polarDomain: { min: '', max: 'b' } },
    { domain_max_valid: false, error: key('domain-max-invalid'), variables: [] },
  ],

  [
    { latex: '\\operatorname{boxplot}([1,2])', vizProps: { axisOffset: '2', breadth: '1/0' } },
    {
      viz_values: { axisOffset: 2, breadth: none },
      viz_valids: { axisOffset: true, breadth: false },
      error: key('boxplot-breadth-invalid'),
    },
  ],

  [
    { latex: 'D=\\operatorname{binomialdist}(10,0.5)', cdf: { show: true, min: '', max: '4' } },
    // (1 + 10 + 45 + 120 + 210) / 1024
    { cdf_evaluation: expect.closeTo(0.376953125, 12), cdf_min_default: 0, cdf_max_default: 10 },
  ],
  [
    { latex: '\\operatorname{normaldist}()', cdf: { show: true } },
    { cdf_evaluation: 1, cdf_min_default: -infinite, cdf_max_default: infinite },
  ],
  [
    { latex: '\\operatorname{normaldist}()', cdf: { show: true, min: '1', max: '0' } },
    { cdf_min_valid: false, error: key('cdf-max-less-than-min') },
  ],
])('%j gets %j', ([row, state, ...others]) => {
  // Fields that a case leaves out may have any value.
  expect(evaluate([row, ...others])[0]).toMatchObject(state);
});

// The two angles are reported differently: the label angle of 90 degrees comes back in radians
// with its sign turned, but the end of the polar domain stays in degrees, 6 · 360 = 2160.
test('an angle option is in the unit of the calculator', () => {
  const [{ label_angle_value }] = evaluate([{ latex: '(1,2)', labelAngle: '90' }], {
    degreeMode: true,
  });
  expect(label_angle_value).toBeCloseTo(-Math.PI / 2, 12);
  expect(evaluate(['r=\\theta'], { degreeMode: true })[0].domain_max_number).toBe(2160);
});

/**
 * The ids r0, r1 … follow the order of the rules, and the results are looked up by them.
 */
function clickable(...rules: [assignment: string, expression: string][]): Row {
  const records = rules.map(
    ([assignment, expression], index): ClickableRule => ({
      id: `r${index}`,
      assignment,
      expression,
    }),
  );
  return { latex: 'y=x', clickableInfo: { enabled: true, rules: records } };
}

// The result is the definition that the click would write, with the expression already evaluated:
// a+1 becomes 4 while a is 3, and p_1 is spelt p_{1}.
test.for([
  ['a', 'a+1', { identifier: 'a', latex: 'a=4' }],
  ['p_1', '(1,a)', { identifier: 'p_1', latex: 'p_{1}=\\left(1,3\\right)' }],
  ['a', '[1,2]', { identifier: 'a', latex: 'a=\\left[1,2\\right]' }],
  ['a', '[]', { identifier: 'a', latex: 'a=\\left[\\right]' }],
  ['a', '', {}],
  ['a', 'x', { error: key('clickable-object-invalid-expression') }],
  ['a', '1/0', { error: key('clickable-object-invalid-expression') }],
  ['c', '1', { error: key('clickable-object-assignment-not-defined') }],
  ['2', '1', { error: key('clickable-object-assignment-not-identifier') }],
] as const)(
  'a click that gives %s the value of %s means %j',
  ([assignment, expression, result]) => {
    // These rows define a and p_1 but not c, which is why a rule for c fails.
    const [state] = evaluate([clickable([assignment, expression]), 'a=3', 'p_1=(0,0)']);
    expect(state.clickableinfo_data).toMatchObject({ r0: result });
  },
);

test('two rules cannot assign one variable', () => {
  const [state] = evaluate([clickable(['a', '1'], ['b', '1'], ['a', '2']), 'a=3', 'b=3']);
  // Both rules for a get this error, not just the later one, and the rule for b between them keeps
  // its result.
  const conflict = { error: { ...key('multiply-defined'), vars: { dependency: 'a' } } };
  expect(state.clickableinfo_data).toEqual({
    r0: conflict,
    r1: { identifier: 'b', latex: 'b=1' },
    r2: conflict,
  });
});

test('points that can be dragged take no clicks', () => {
  const rule = clickable(['a', '1']) as object;
  // The latex has to follow the spread, since it replaces the y=x of the helper. The first point
  // can move because its coordinate a is defined by a plain number; the second has only constants.
  const [moving, fixed] = evaluate([
    { ...rule, latex: '(a,2)' },
    { ...rule, latex: '(1,2)' },
    'a=3',
  ]);
  expect(moving).not.toHaveProperty('clickableinfo_data');
  expect(fixed).toHaveProperty('clickableinfo_data');
});
