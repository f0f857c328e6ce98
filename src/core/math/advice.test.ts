/*
 * Runs formulas through the whole evaluation and compares the failure that comes out, message id
 * and arguments joined in one string, with what a user should be told. `ask` puts a text where it
 * would stand, as a row, a heading or a cell, and returns the failure of that spot alone. The
 * examples kept in `ADVICE` are run first, then a longer list of near misses, many of which must
 * keep the ordinary message. The last two tests check that advice leaves the fit and the
 * definitions beside it in working order.
 */
import { expect, test } from 'vitest';
import { COLUMN_DEFAULTS } from '#core/graphing-calc/json/table';
import { ADVICE, type Place } from './advice';
import type { EvaluationMode } from './change-set';
import { evaluate, failureOf, type Row } from './context/test-calculator';
import type { EvaluationState } from './evaluation-state-record';

/**
 * Builds one table row; in a column's tuple the heading comes first and its cell texts follow. The
 * id is fixed at 1, so one evaluation has room for a single table of this kind.
 */
function table(...columns: [heading: string, ...values: string[]][]): Row {
  const records = columns.map(([latex, ...values], index) => ({
    ...COLUMN_DEFAULTS,
    ...{ id: `c${index}`, tableId: '1', latex, values },
  }));
  return { type: 'table', id: '1', columns: records };
}

/**
 * Places that are missing here evaluate as graphing. Headings and cells need no entry, because
 * `ask` returns for them before it looks up a mode.
 */
const modes: Partial<Record<Place, EvaluationMode>> = {
  definitions: 'scientific',
  numbers: 'fourFunction',
};

/** What is told of a text, beside measured values of t and s. */
function ask(place: Place, written: string): string | undefined {
  // The text under test always goes into the second column, beside a sound column t. As a heading
  // it stands above 5 and 7; as a cell it takes the place of the 5 below the heading s.
  if (place === 'heading' || place === 'cell') {
    const [heading, value] = place === 'heading' ? [written, '5'] : ['s', written];
    const [{ column_data }] = evaluate([table(['t', '1', '2'], [heading, value, '7'])]);
    const { error, values } = column_data![1];
    // An error of the column itself goes first. A bad cell leaves the column without one and has
    // its error in place of its value, hence the look at the first value and the cast.
    return failureOf({ error: error ?? (values[0] as EvaluationState['error']) });
  }
  const evaluationMode = modes[place] ?? 'graphing';
  // Only the graph gets data, and it comes first so that the names t and s are taken when the
  // formula is read. Cases such as `s=2t+1` depend on this.
  const data = place === 'graph' ? [table(['t', '1', '2'], ['s', '5', '7'])] : [];
  // A newline in the text starts another row, and only the last row is judged. In
  // `k=2\n\left(3,4-k\right)+1` the first row merely gives k its value.
  return failureOf(evaluate([...data, ...written.split('\n')], { evaluationMode }).at(-1)!);
}

// Since `advise` stops at the first answer, an example also proves that no earlier row of `ADVICE`
// catches it with a different one. Moving or widening a row can therefore break the test of
// another. The same answer is expected in every place the row lists, and the place is passed to
// `expect` so that a mismatch names it.
test.for(Object.entries(ADVICE))(
  '%s',
  ([
    ,
    {
      example: [written, told],
      places,
    },
  ]) => {
    for (const place of places) expect(ask(place, written), place).toBe(told);
  },
);

// The third entry is the whole failure. Some expect advice, others the message that stays when no
// row answers: `a_{n}=3` does not depend on n, so `a_{1}+a_{2}` is still reported as two unknown
// names. The first match decides, so `y=0,125x+1,5` is told 0.125 and nothing of 1.5. The stray
// quotes in texts such as `m', 'x_2 y_2` belong there: with three names, the first two are joined
// into one argument and the last is an argument of its own.
test.for<[place: Place, written: string, told: string]>([
  // Numbers of other countries, also where the editor has put a part of them elsewhere
  ['graph', 'y=0,125x+1,5', 'wrong-arity-supplement 0.125'],
  ['graph', '20-1.234,5', 'wrong-arity-supplement 1234.5'],
  ['graph', '1,\\frac{5}{2}', 'wrong-arity-supplement 1.5'],
  ['graph', '1,500\\cdot2', 'wrong-arity-supplement 1500'],
  ['graph', '1,125x', 'malformed-point'],
  ['graph', '1,5', 'malformed-point'],
  ['graph', '\\sin\\left(0,3\\right)', 'wrong-arity-supplement 0.3'],
  ['graph', 'y=a\\left(x-1,5\\right)^{2}', 'wrong-arity-supplement 1.5'],
  ['graph', 'f(x)=2\\left(x-1,2\\right)\\left(x+3\\right)', 'wrong-arity-supplement 1.2'],
  ['graph', 'f(a)=2\\left(a-1,5\\right)^{2}', 'wrong-arity-supplement 1.5'],
  ['cell', '$1,200.50', 'wrong-arity-supplement 1200.50'],
  ['cell', '0,125', 'wrong-arity-supplement 0.125'],
  ['cell', '2a', 'too-many-variables-one-symbol a'],
  // Points, and what is none
  ['graph', 'k=2\n\\left(3,4-k\\right)+1', 'add-type-error'],
  ['graph', 'seq(x^2,1,5)', 'function-not-defined seq'],
  ['graph', 'A=(1,2)\nB=(4,6)\n\\left|AB\\right|', 'wrong-arity-supplement distance(A,B)'],
  ['graph', 'A\\left(1|2\\right)', 'malformed-point'],
  ['graph', 'punto\\left(1,2\\right)', 'malformed-point'],
  ['graph', 'x=2;\\space y=3', 'wrong-arity-supplement (2,3)'],
  ['graph', 'x=2\\space and\\space y=3', 'wrong-arity-supplement (2,3)'],
  ['graph', 'P\\left(A|B\\right)', 'unrecognized-symbol |'],
  ['graph', 'N\\left(0,1\\right)', 'function-not-defined N'],
  // Signs
  ['graph', 'y=x\\cdot\\cdot2', 'wrong-arity-supplement 2^3'],
  ['graph', 'f(x):=x^{2}', 'wrong-arity-supplement ='],
  ['graph', 'g:2x+3y=6', 'unexpected-symbol :'],
  ['graph', 'f(x):2x+1', 'unexpected-symbol :'],
  // Ends of curves: the formula itself where it can be typed again
  ['graph', 'y=2x\\space from\\space0\\space to\\space5', 'wrong-arity-supplement y=2x{0<=x<=5}'],
  ['graph', 'y=x^{2}\\space for\\space-2<x<2', 'wrong-arity-supplement y=x^2{-2<x<2}'],
  ['graph', 'y=\\cos\\space x\\space for\\space x>0', 'wrong-arity-supplement y=cos x{x>0}'],
  ['graph', 'y=2\\space x\\space\\left[0,5\\right]', 'wrong-arity-supplement y=2 x{0<=x<=5}'],
  [
    'graph',
    'y=x^{2}\\space x\\space from\\space0\\space to\\space5',
    'wrong-arity-supplement y=x^2{0<x<3}',
  ],
  ['graph', 'h(t)=20t-5t^{2},\\space0<t<4', 'wrong-arity-supplement h(t)=20t-5t^2{0<t<4}'],
  [
    'graph',
    'v(t)=5\\space t\\space on\\space\\left[0,4\\right]',
    'wrong-arity-supplement v(t)=5 t{0<=t<=4}',
  ],
  [
    'graph',
    'f(x)=2x+1\\space para\\space x\\space de\\space0\\space a\\space5',
    'wrong-arity-supplement f(x)=2x+1{0<=x<=5}',
  ],
  ['graph', 'y=\\frac{1}{2}x,\\space x>0', 'wrong-arity-supplement y=x^2{0<x<3}'],
  ['graph', 'y=x^{2}\\space\\left[x>0\\right]', 'wrong-arity-supplement y=x^2{x>0}'],
  ['graph', 'f(x)=2x+1,\\space f(3)', 'unexpected-symbol ,'],
  ['graph', 'x=4,\\space b>2', 'unexpected-symbol ,'],
  ['graph', 'f(x)=if(x<0,-x,x)', 'wrong-arity-supplement {x<0:2,x>=0:x}'],
  ['graph', 'y=x(x>0)+2(x<0)', 'wrong-arity-supplement {x<0:2,x>=0:x}'],
  [
    'graph',
    'y=x\\space if\\space x<0\\space else\\space2',
    'wrong-arity-supplement {x<0:2,x>=0:x}',
  ],
  ['graph', 'y=a\\left\\{x>0,y>1\\right\\}', 'too-many-variables-one-symbol a'],
  // Headings
  ['heading', 'price\\left($\\right)', 'name-is-word p_rice'],
  ['heading', 'T\\left(\\degree C\\right)', 'name-is-word T_C'],
  ['heading', 'v\\left(t\\right)', 'name-is-word v_t'],
  // Rows below the data of t and s
  ['graph', 's=10v+b', 'multiply-defined s'],
  ['graph', '\\operatorname{mean}\\left(y\\right)', 'wrong-arity-supplement mean(s)'],
  ['graph', 'y\\sim x', 'wrong-arity-supplement s~mt+b'],
  ['graph', 'std\\left(s\\right)', 'wrong-arity-supplement stdev(s)'],
  ['graph', 's=2t+1', 'wrong-arity-supplement y=2x+1'],
  ['graph', 'a=1\na=2\ns=at', 'multiply-defined a'],
  // Words
  ['graph', 'Lesson\\space1', 'text-is-no-formula'],
  ['graph', 'circle', 'unrecognized-symbol circle'],
  ['graph', 'What\\space\\cos ts\\space the\\space taxi?', 'text-is-no-formula'],
  ['definitions', 'hello', 'name-is-word h_ello'],
  ['graph', 'löse\\space x^{2}=9', 'function-not-defined löse'],
  ['graph', 'höhe=5', 'name-is-word h_ohe'],
  ['graph', '\\tan k=50', 'name-is-word t_ank'],
  ['graph', '2\\space hoch\\space5', 'function-not-defined hoch'],
  ['graph', 'x>2\\space y\\space x<5', 'unrecognized-symbol y'],
  ['graph', 'x=4\\space dashed', 'unrecognized-symbol dashed'],
  ['definitions', 'sq\\left(x\\right)=x^{2}', 'name-is-word s_q'],
  // Functions of other programs
  ['graph', 'normdist(80,70,10,true)', 'function-not-defined normdist'],
  ['graph', '=SQRT\\left(16\\right)', 'wrong-arity-supplement sqrt(16)'],
  [
    'graph',
    'bino\\operatorname{mcd}f(20,0.5,15)',
    'wrong-arity-supplement binomialdist(20,0.5).cdf(0,15)',
  ],
  ['definitions', 'normal\\operatorname{cdf}\\left(-1,1\\right)', 'function-unsupported cdf'],
  // Letters that get their values next
  ['graph', 'ax=5', 'invalid-implicit-variables'],
  ['graph', 'y=x_{2}', 'wrong-arity-supplement y=x^2'],
  ['graph', 'x_{2}+y_{2}=9', 'wrong-arity-supplement x^2+y^2=9'],
  ['graph', '3x_{2}+1', 'wrong-arity-supplement 3x^2+1'],
  ['graph', 'y=x_{1}+x_{2}', 'too-many-variables-many-symbols x_1 x_2'],
  ['graph', 'f(x)=x_{2}+c', 'wrong-arity-supplement f(x)=x^2+c'],
  ['graph', 'y=m(x-x_{2})+y_{2}', "too-many-variables-many-symbols m', 'x_2 y_2"],
  ['graph', '\\left(x_{2},y_{2}\\right)', 'too-many-variables-many-symbols x_2 y_2'],
  ['graph', 'y_{2}=mx+b', 'too-many-variables-many-symbols m b'],
  ['graph', 'b=y_{2}-mx_{2}', "too-many-variables-many-symbols y_2', 'm x_2"],
  ['graph', 'x_{2}\\ge0', 'invalid-inequality-variables'],
  ['graph', 'x_{2}-x_{0}', 'too-many-variables-many-symbols x_2 x_0'],
  // An acceleration, and no sequence
  ['graph', 'a_{n}=3\na_{1}+a_{2}', 'too-many-variables-many-symbols a_1 a_2'],
  ['graph', 'a_{n}=2n\na_{1}=3\ny=a_{1}x+b', 'too-many-variables-one-symbol b'],
  ['graph', '\\left[1,2;3,4\\right]', 'unrecognized-symbol ;'],
  ['graph', 'N=5e_{3}', 'wrong-arity-supplement 5*10^3'],
  ['graph', 'c=3E_{8}', 'wrong-arity-supplement 3*10^8'],
  ['graph', '3e_{1}+4e_{2}+2e_{3}', "too-many-variables-many-symbols e_1', 'e_2 e_3"],
  ['graph', 'y=\\operatorname{sen}\\left(x\\right)+a', 'too-many-variables-one-symbol a'],
  ['graph', 'y=a\\cot x', 'too-many-variables-one-symbol a'],
  ['graph', 'mat=F', "too-many-variables-many-symbols m', 'a F"],
])('in the %s %s is answered: %s', ([place, written, told]) => {
  expect(ask(place, written)).toBe(told);
});

// The name s is a column already, so the last row cannot define it. Its right side has no t and
// uses v and b, which the fit has made known, so the answer is that right side alone, ready to be
// typed as a value.
test('who wants a value of a fit is told the formula, and the fit stays', () => {
  const data = table(['t', '1', '2'], ['s', '5', '7']);
  const [, fit, value] = evaluate([data, 's\\sim vt+b', 's=v\\cdot10+b']);
  expect(failureOf(value)).toBe('wrong-arity-supplement v*10+b');
  // The names v and b belong to the fit, so the failed row must not report them as unknowns.
  expect(value.variables).toEqual([]);
  // The points (1, 5) and (2, 7) lie exactly on s = 2t + 3, which gives v = 2 and b = 3 up to
  // rounding errors of the fit.
  expect(fit.regression!.parameters).toEqual({ v: expect.closeTo(2, 9), b: expect.closeTo(3, 9) });
});

// The curve gets advice because `(x-1,2)` makes a point of it, yet its definition must stay
// usable: f(3) is 2(2,2)·6 = (24,24), a point. The other three contain a comma or square brackets
// that are meant as such, namely two arguments of max, a point added to P and a condition on a, so
// they must come out without an error.
test('what works for others keeps doing so, and what works gets no advice', () => {
  const rows = ['f(x)=2(x-1,2)(x+3)', 'f(3)', 'g(a)=\\max(1,5a)^2', 'h(P)=P+(1,5)', 'p(a)=a[a>3]'];
  // The names follow the order of `rows`, so a new row belongs at the end or needs a name here.
  const [curve, point, power, sum, part] = evaluate(rows);
  expect(failureOf(curve)).toBe('wrong-arity-supplement 1.2');
  expect(point.expression_type).toBe('SINGLE_POINT');
  expect([power.error, sum.error, part.error]).toEqual([undefined, undefined, undefined]);
});
