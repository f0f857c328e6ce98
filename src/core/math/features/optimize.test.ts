/*
 * Fits regressions written as LaTeX and checks parameters, statistics, residuals and the names
 * under which these are stored. The last statement of a list is the regression, and those before
 * it are resolved to the frame of definitions that it sees. Most tests need only the fitted
 * result, while those about failures and exports also use the regression and its frame. Expected
 * values come from reference data, from a second fit of equivalent data, or from numbers that can
 * be worked out by hand.
 */
import { expect, test } from 'vitest';
import { numberToDecimalString } from '#core/lib/number-to-latex';
import {
  Constant,
  type Expression,
  OptimizedRegression,
  type Regression,
  Table,
  TableColumn,
} from '#parsenodes';
import { parse } from '#parser';
import references from '../../../../tests/reference/regressions.json';
import { type Base, ErrorNode } from '../parsenode/base';
import { PolicyGraphing } from '../policyGraphing';
import { SymbolFrame } from '../symbolframe';
import { resolveStatements } from '../test-statements';
import type { ResolvedStatements } from './optimize';

/**
 * What a fit may know besides the definitions: the frame of the last pass with its parameters, the
 * tables resolved so far, and the saved settings of the regression.
 */
interface Situation {
  lastFrame?: SymbolFrame;
  resolved?: ResolvedStatements;
  userData?: Regression['userData'];
}

/** Fits the last statement to the definitions before it. */
function tryFit(statements: string[], situation: Situation = {}) {
  const { frame } = resolveStatements(statements.slice(0, -1));
  const regression = parse(statements[statements.length - 1]) as Regression;
  regression.userData = { id: '9', ...situation.userData };
  const { lastFrame = new SymbolFrame(), resolved = new Map() } = situation;
  // The same frame serves twice: for the definitions that the model sees, and for the names that
  // the residuals may not take.
  const result = regression.tryOptimize(PolicyGraphing, frame, frame, lastFrame, resolved);
  return { regression, frame, result };
}

/**
 * Throws the message of a failed fit, so that a test does not stumble later over a missing
 * property.
 */
function regress(statements: string[], situation?: Situation): OptimizedRegression {
  const { result } = tryFit(statements, situation);
  if (result instanceof ErrorNode) throw new Error(JSON.stringify(result.getError()));
  return result;
}

function list(name: string, values: readonly number[]): string {
  return `${name}=[${values.map(numberToDecimalString).join(',')}]`;
}

function parametersOf({ parameters }: OptimizedRegression): Record<string, number> {
  return Object.fromEntries(
    [...parameters].map(([name, value]) => [name, Number(value.asValue())]),
  );
}

/**
 * The line of least squares through these rows has m=1.1 and b=0.
 */
const data = ['x_1=[1,2,3,4]', 'y_1=[1,3,2,5]'];

test.for(references)('the reference data "$name" are fitted', (reference) => {
  const lists = Object.entries(reference.lists).map(([name, values]) => list(name, values));
  const { frame, regression, result } = tryFit([...lists, reference.fit]);
  expect(result).toBeInstanceOf(OptimizedRegression);
  const found = result as OptimizedRegression;
  const parameters = parametersOf(found);
  for (const [name, value] of Object.entries(reference.solutions[0])) {
    // The solutions are named in LaTeX, the parameters without braces: a_{1} is looked up as a_1.
    // The error is relative, so no solution may be 0.
    const ratio = parameters[name.replace(/[{}]/g, '')] / value;
    expect(Math.abs(ratio - 1), name).toBeLessThan(reference.tolerance);
  }
  for (const [name, value] of Object.entries(reference.statistics ?? {})) {
    expect(found.statistics).toHaveProperty(name);
    expect(found.statistics[name as keyof typeof found.statistics]).toBeCloseTo(value, 9);
  }
  // The formulas below use the parameters by name, which are in the frame only after the export.
  regression.exportTo(PolicyGraphing, found, frame);
  for (const [latex, value] of reference.after ?? []) {
    const later = parse(String(latex)).getConcreteTree(PolicyGraphing, frame) as Base;
    expect(later.asValue()).toBeCloseTo(Number(value), 9);
  }
});

/** Rows of a wave with some disturbance. */
function waveData(xs: readonly number[], period: number, trend = 0): string[] {
  // The disturbance depends on the row number alone and is at most 0.5 against an amplitude of 8,
  // so each run fits the same data.
  const ys = xs.map(
    (x, row) =>
      10 + trend * x + 8 * Math.cos((2 * Math.PI * (x - 7)) / period) + Math.sin(row ** 2) / 2,
  );
  return [list('x_1', xs), list('y_1', ys)];
}

const count = (length: number) => Array.from({ length }, (_, index) => index);

// In the uneven case, 9 of every 50 rows are missing and the others lie 1.2, 1.2 and 0.6 apart.
// The tight groups are 10 apart and at most 0.03 wide.
test.for([
  ['20 years of months', count(240), 12],
  ['two weeks of hours', count(336), 12.42],
  ['little more than three rows a cycle', count(60), 3.7],
  [
    'uneven distances and a gap',
    count(300).flatMap((x) => (x % 50 < 9 ? [] : x + (x % 3) / 5)),
    7.3,
  ],
  ['ten rows at each of 12 places', count(120).map((x) => (x % 12) * 30), 270],
  ['rows in 30 tight groups', count(120).map((x) => (x % 30) * 10 + (x % 7) / 200), 70],
] as const)('a wave is fitted to %s', ([, xs, period]) => {
  const data = waveData(xs, period);
  const written = parametersOf(regress([...data, 'y_1\\sim a\\sin(bx_1+c)+d']));
  // The period may be off by half a percent. As the ratio and the amplitude have to be positive,
  // the mirrored solutions with a negative a or b do not pass.
  expect((2 * Math.PI) / written.b / period).toBeCloseTo(1, 2);
  expect(written.a).toBeCloseTo(8, 0);
  const byPeriod = 'y_1\\sim a\\cos(\\frac{2\\pi}{p}(x_1-c))+d';
  expect(parametersOf(regress([...data, byPeriod])).p / period).toBeCloseTo(1, 2);
});

test.for(['a\\sin(bx_1+c)+mx_1+d', 'a\\sin(bx_1)+k\\cos(bx_1)+mx_1+d', '8\\sin(bx_1+c)+mx_1+d'])(
  'many cycles over a trend are fitted by %s',
  (model) => {
    // Over 240 rows the trend climbs by about 72, far more than the 16 between trough and crest of
    // the wave.
    const { b, m } = parametersOf(regress([...waveData(count(240), 12, 0.3), `y_1\\sim ${model}`]));
    expect((2 * Math.PI) / b).toBeCloseTo(12, 1);
    expect(m).toBeCloseTo(0.3, 2);
  },
);

test('in log mode an exponential is a straight line through the logarithms', () => {
  const statements = ['x_1=[0,1,2]', 'y_1=[1,10,10]', 'y_1\\sim ab^{x_1}'];
  const plain = regress(statements);
  expect(plain.info).toMatchObject({ shouldSuggestLogMode: true, isLinear: false });
  const logarithmic = regress(statements, { userData: { id: '9', isLogModeRegression: true } });
  // The decimal logarithms of y are 0, 1 and 1. Their line has the slope 1/2 and starts at 2/3 -
  // 1/2 = 1/6, and it explains 1/2 of the 2/3 of variation, hence 3/4.
  const { a, b } = parametersOf(logarithmic);
  expect(a).toBeCloseTo(10 ** (1 / 6), 9);
  expect(b).toBeCloseTo(10 ** (1 / 2), 9);
  expect(logarithmic.statistics.rsquared).toBeCloseTo(3 / 4, 9);
  expect(logarithmic.info.shouldSuggestLogMode).toBe(true);
  // Residuals stay in the units of the data even in log mode: 1 minus the fitted 10^(1/6), not a
  // difference of logarithms.
  const [first] = logarithmic.residuals.asValue() as number[];
  expect(first).toBeCloseTo(1 - 10 ** (1 / 6), 9);
});

test.for([
  ['y_1\\sim mx_1+b', false, ['r', 'rsquared']],
  ['y_1\\sim ax_1^2+bx_1+c', false, ['Rsquared']],
  ['y_1\\sim ax_1^b', true, ['Rsquared']],
  ['y_1\\sim a+b\\ln(x_1+1)', false, ['Rsquared']],
  ['y_1+1\\sim mx_1+b', false, ['RMSE']],
  ['5\\sim m', false, ['RMSE']],
] as const)(
  '%s has its own statistics and offers log mode where it helps',
  ([statement, offersLogMode, names]) => {
    const { statistics, info } = regress([...data, statement]);
    // Compares the order of the names, too.
    expect(Object.keys(statistics)).toEqual(names);
    expect(info.shouldSuggestLogMode).toBe(offersLogMode);
  },
);

test.for([
  ['y_1\\sim mx_1+b', 'y_2\\sim mx_2+b'],
  ['y_1\\sim ax_1^b', 'y_2\\sim ax_2^b'],
  ['y_1\\sim a\\sin(bx_1+c)', 'y_2\\sim a\\sin(bx_2+c)'],
  ['[9,7,5,2,1]\\sim mx_1+b', '[9,7,2,1]\\sim m\\cdot[1,2,4,5]+b'],
] as const)('%s leaves out rows with an undefined value', ([withGaps, withoutGaps]) => {
  // Rows two and three each miss a value, which leaves the x values 1, 4 and 5. The list written
  // out in the last case has no gap of its own, so only row three goes there.
  const gaps = ['x_1=[1,2,0/0,4,5]', 'y_1=[1,0/0,3,2,6]'];
  const found = regress([...gaps, withGaps]);
  const expected = regress(['x_2=[1,4,5]', 'y_2=[1,2,6]', withoutGaps]);
  expect(parametersOf(found)).toEqual(parametersOf(expected));
  expect(found.statistics).toEqual(expected.statistics);
  const residuals = found.residuals.asValue() as number[];
  expect(residuals.filter(Number.isFinite)).toEqual(expected.residuals.asValue());
  // Residuals keep the places of the rows: one that is left out holds NaN instead of closing the
  // gap. Row three lacks its x value in all four cases.
  expect(residuals[2]).toBeNaN();
});

test.for([
  'y_1\\sim (mx_1+b)\\{x_1>0\\}',
  'y_1\\{x_1>0\\}\\sim mx_1+b',
  'y_1\\sim\\{x_1>0:mx_1+b\\}',
  'y_1+0\\ln(x_1)\\sim mx_1+b',
  'y_1\\sim\\frac{mx_1^2}{x_1}+b',
])('%s leaves out the row that is undefined for all parameters', (statement) => {
  // The row with x=0 is undefined in each statement, by a condition, by ln 0 or by 0/0. Its y of 9
  // lies far off the others and would visibly bend the line if it counted.
  const found = regress(['x_1=[0,1,2,4]', 'y_1=[9,1,2,6]', statement]);
  const expected = regress(['x_1=[1,2,4]', 'y_1=[1,2,6]', 'y_1\\sim mx_1+b']);
  expect(parametersOf(found)).toEqual(parametersOf(expected));
});

test('a line through a given point meets it, and is drawn', () => {
  const found = regress([...data, 'f(x)=mx+b', 'y_1\\sim f(x_1)\\{f(7)=0.1\\}']);
  const curve = found.model as Expression;
  expect(curve.getCompiledFunction(curve.getDependencies()).fn(7)).toBeCloseTo(0.1, 12);
});

test('the units of the data do not change which statistics they have', () => {
  // The squares of these y values around their mean add up to only about 1.5 * 10^-16, which a
  // fixed threshold could take for no variation at all.
  const tiny = ['x_1=[1,2,3,4]', 'y_1=[1,4,9,17]\\cdot10^{-9}', 'y_1\\sim ax_1^2+bx_1+c'];
  expect(regress(tiny).statistics.Rsquared).toBeGreaterThan(0.999);
});

test('a fit goes on from the last one, or from the one that was saved', () => {
  const statements = ['y_1=[4,4]', 'y_1\\sim a_1^2'];
  const saved = { id: '9', regressionParameters: { 'a_{1}': -3, b: null } };
  // Both 2 and -2 solve a_1^2=4, so the sign shows where the search began: at the saved -3 here,
  // and below at the 3 of the last pass, which goes before the saved value. The null for b is
  // skipped.
  expect(parametersOf(regress(statements, { userData: saved })).a_1).toBeCloseTo(-2, 9);
  const lastFrame = new SymbolFrame().set('a_1', new Constant(3));
  expect(parametersOf(regress(statements, { userData: saved, lastFrame })).a_1).toBeCloseTo(2, 9);
});

// A name from before wins while it is free. Next comes the subscript of the data, and then the
// first free number. The empty string counts as no name.
test.for([
  [data, '', 'e_1'],
  [['x_2=[0,1]', 'y_2=[0,1]'], '', 'e_2'],
  [[...data, 'e_1=3'], '', 'e_2'],
  [data, 'r_{es}', 'r_es'],
  [[...data, 'r_{es}=3'], 'r_{es}', 'e_1'],
] as const)(
  'the residuals after %j get a name that is free',
  ([lists, residualVariable, expected]) => {
    const number = lists[0].startsWith('x_2') ? 2 : 1;
    const statement = `y_${number}\\sim mx_${number}+b`;
    const userData = { id: '9', residualVariable };
    const { regression, result } = tryFit([...lists, statement], { userData });
    expect((result as OptimizedRegression).info.residualVariable).toBe(expected);
    // The choice is also written back to the settings, in LaTeX with braces, so that the next pass
    // finds it as the name from before.
    expect(regression.userData!.residualVariable).toBe(expected.replace(/_(.*)/, '_{$1}'));
  },
);

function table(
  id: string,
  ...headers: string[]
): [string, { rawTree: Table; concreteTree: Table }] {
  const columns = headers.map((name) => new TableColumn(parse(name) as Expression, 0, []));
  return [id, { rawTree: new Table(columns), concreteTree: new Table(columns) }];
}

// Table 12 is put in first, yet 3 is suggested, because ids are compared as numbers. Only the
// first column decides whether a table belongs to the data. A table that already shows e_1 ends
// the search, even though table 3 would fit.
test.for([
  [['x_1', 'y_1'], ['x_1', 'z'], '3'],
  [['x_2', 'y_1'], ['x_1', 'z'], '12'],
  [['x_1', 'y_1'], ['x_1', 'e_1'], undefined],
  [['y_1', 'x_1'], ['2x_1', 'z'], undefined],
] as const)(
  'tables of %j and %j: the residuals are suggested to %s',
  ([third, twelfth, expected]) => {
    const resolved = new Map([table('12', ...twelfth), table('3', ...third)]);
    const { info } = regress([...data, 'y_1\\sim mx_1+b'], { resolved });
    expect(info.residualSuggestionId).toBe(expected);
  },
);

// All four points lie at the distance √5 from (2,3). In the second case, a=2b and a+b=12 leave
// only 8 and 4.
test.for([
  ['R^2\\sim(x_1-a)^2+(y_1-b)^2', { R: Math.sqrt(5), a: 2, b: 3 }],
  ['a\\sim2b\\{a+b=12\\}', { a: 8, b: 4 }],
])('%s finds a left side without data', ([regression, expected]) => {
  const found = parametersOf(regress(['x_1=[0,4,1,3]', 'y_1=[2,4,5,1]', regression as string]));
  for (const [name, value] of Object.entries(expected)) expect(found[name]).toBeCloseTo(value);
});

// With s undefined, a model can be met by zeros alone, which is refused rather than shown as a
// fit. Tenv starts with the name of the data and would otherwise be read as a product. The
// conditions m=b, m=1 and b=2 contradict each other.
test.for([
  [[...data, 'y_1\\sim mx+b'], 'invalid-regression-parameter'],
  [[...data, 's\\sim mt+b'], 'invalid-regression-parameter'],
  [[...data, 's\\sim ax_1+by_1+c'], 'invalid-regression-parameter'],
  [[...data, '\\ln s\\sim mx_1+b'], 'invalid-regression-parameter'],
  [['t=[0,5,9]', 'T=[80,61,48]', 'T\\sim Tenv+(T_0-Tenv)e^{-kt}'], 'name-is-word'],
  [[...data, 'y_1\\sim a\\ln(-1-x_1)'], 'optimization-error'],
  [[...data, 'y_1\\sim mx_1+b\\{m=b\\}\\{m=1\\}\\{b=2\\}'], 'optimization-error'],
  [[...data, 'y_1\\sim mx_1+b\\{\\sin(m)=\\cos(b)\\}'], 'optimization-error'],
  [[...data, 'y_1\\sim(a,b)'], 'regression-type-error'],
  [[...data, 'y_1\\sim f(x_1,2)'], 'function-not-defined'],
] as const)('%j fails and says why', ([statements, message]) => {
  const { frame, regression, result } = tryFit([...statements]);
  expect((result as ErrorNode).getError()).toMatchObject({
    key: `shared-calculator-error-${message}`,
  });
  // Exporting a failure must leave the frame as it was, without residuals.
  regression.exportTo(PolicyGraphing, result, frame);
  expect(frame.has('e_1')).toBe(false);
});

test('the data of the left side may be on the right one, too', () => {
  // V=6 and K=2 fit exactly: for S=2 and v=3, 6 - 3*2/2 = 3.
  const rates = ['S=[1,2,4]', 'v=[2,3,4]', 'v\\sim V-\\frac{vK}{S}'];
  const { V, K } = parametersOf(regress(rates));
  expect([V, K]).toEqual([expect.closeTo(6), expect.closeTo(2)]);
});

test.for<[definition: string, model: string, parameters: number[]]>([
  ['u=x_1-h', 'au^2', [2, 3]],
  ['k=[p,q]', 'k[[1,1,2,2]]', [5, 4]],
])('the definition %s may hold parameters of the model %s', ([definition, model, expected]) => {
  // The first case is 2(x-3)^2, which gives 8, 2, 0 and 8. In the second, p and q become the means
  // of two rows each: (8+2)/2=5 and (0+8)/2=4.
  const statements = ['x_1=[1,2,3,5]', 'y_1=[8,2,0,8]', definition, `y_1\\sim ${model}`];
  const found = Object.values(parametersOf(regress(statements)));
  expect(found).toEqual(expected.map((value) => expect.closeTo(value)));
});

test('a parameter that something else defines is told to be defined twice', () => {
  const { frame, regression, result } = tryFit([...data, 'y_1\\sim mx_1+b']);
  // Has to follow the fit: defined earlier, m would be a constant of the model and not a
  // parameter. Only the name in conflict turns into an error, and b is still exported.
  frame.set('m', new Constant(1));
  regression.exportTo(PolicyGraphing, result, frame);
  expect(frame.get('m')).toBeInstanceOf(ErrorNode);
  expect(frame.get('b')).toBeInstanceOf(Constant);
});
