/**
 * The built-in functions, a row each. Everything else that has to know of them, in the language and in
 * the page, is computed from these rows.
 */
import { maybeRational } from '../maybe-rational';
import { ValueType } from '../types';
import { setClassData } from './classdata';
import { Constant } from './constant';
import { Distribution } from './distribution';
import { DoubleReducerFunction } from './doublereducerfunction';
import type { DotCallRules } from './functionentry';
import { InverseTrigFunction } from './inversetrigfunction';
import { NativeFunction, withCallRules } from './nativefunction';
import { ParametrizedReducerFunction } from './parametrizedreducerfunction';
import { ReducerFunction } from './reducerfunction';
import { TopLevelFunction } from './toplevelfunction';
import { TrigFunction } from './trigfunction';
import { TypedFunction } from './typedfunction';

type Kind = (name: string) => object;

/**
 * In the language itself, a term for each argument: x, y, z and u stand for the arguments and x_1, y_1,
 * z_1 and u_1 for their derivatives. The derivative of a call is the sum of the terms of those arguments
 * that vary. 0/0 stands where there is no derivative.
 */
type Derivative = readonly [string, ...string[]];

/** The spoken form has hyphens between its words. */
type NamedRow = readonly [kind: Kind, spoken: string, ...derivative: Derivative];
type Row = readonly [kind: Kind, ...derivative: Derivative];

const one = new Constant(maybeRational(1, 1));
const zero = new Constant(maybeRational(0, 1));
const half = new Constant(maybeRational(1, 2));
const { Number: number, Point: point, SeedType: seed, RGBColor: color } = ValueType;
const numbers = [ValueType.Number, ValueType.ListOfNumber, ValueType.EmptyList];
const tex = String.raw;

/** In place of a derivative: for random values and for what is no number. */
const none = 'none';

// The kinds. A routine of the library has the name of the function unless another one is given.
const codeOf = (routine: string) => (routine.includes('.') ? routine : `BuiltIn.${routine}`);
const trig = (name: string) => TrigFunction.create(name, codeOf(name));
const inverseTrig =
  (routine: string, ...defaults: Constant[]) =>
  (name: string) =>
    InverseTrigFunction.create(name, codeOf(routine), defaults);
const native =
  (arity: number, routine?: string, ...defaults: Constant[]) =>
  (name: string) =>
    NativeFunction.create(name, codeOf(routine ?? name), arity, defaults);
const step = (routine?: string) => (name: string) => {
  const functionClass = native(1, routine)(name);
  setClassData<NativeFunction>(functionClass, { isExact: true });
  return functionClass;
};
const flexible = (arity: number, rules: DotCallRules) => (name: string) =>
  withCallRules(NativeFunction.create(name, '', arity), rules);
const typed = (inputs: readonly ValueType[], output: ValueType) => (name: string) =>
  TypedFunction.createTyped(name, codeOf(name), inputs, output);
const ofTwoPoints = (output: ValueType) => (name: string) => {
  const functionClass = typed([point, point], output)(name);
  const example = `${name}((1,2),(3,4))`;
  setClassData<NativeFunction>(functionClass, {
    minArityUsageExample: example,
    maxArityUsageExample: example,
  });
  return functionClass;
};
const ofDistribution = (inputs: readonly ValueType[][]) => (name: string) =>
  withCallRules(
    TypedFunction.createTyped(name, '', [ValueType.Distribution, ...inputs], ValueType.Number),
    { dotMinArity: 1, dotMaxArity: inputs.length },
  );
const list = (routine?: string) => (name: string) =>
  withCallRules(ReducerFunction.create(name, codeOf(routine ?? name), 1), {
    dotMinArity: 0,
    dotMaxArity: 0,
  });
const twoLists = (name: string) => DoubleReducerFunction.create(name, codeOf(name), 2);
const listAndNumber =
  (...defaults: Constant[]) =>
  (name: string) =>
    withCallRules(
      ParametrizedReducerFunction.create(name, codeOf(name), 2 - defaults.length, defaults),
      { dotMinArity: 1 - defaults.length, dotMaxArity: 1 },
    );
const distribution =
  (arity: number, ...defaults: Constant[]) =>
  (name: string) =>
    Distribution.create(name, '', arity, defaults);
const command = (name: string) => TopLevelFunction.create(name, '', 0);

const trigonometry = {
  sin: [trig, 'sine', tex`\cos(x)*x_1`],
  arcsin: [inverseTrig('asin'), 'arc-sine', tex`x_1/\sqrt{1 - x^2}`],
  sinh: [native(1), 'hyperbolic-sine', tex`\cosh(x)*x_1`],
  cos: [trig, 'cosine', tex`-\sin(x)*x_1`],
  arccos: [inverseTrig('acos'), 'arc-cosine', tex`-x_1/\sqrt{1 - x^2}`],
  cosh: [native(1), 'hyperbolic-cosine', tex`\sinh(x)*x_1`],
  tan: [trig, 'tangent', tex`\sec(x)^2*x_1`],
  arctan: [inverseTrig('Math.atan2', one), 'arc-tangent', 'x_1*y/(y^2+x^2)', '-y_1*x/(y^2+x^2)'],
  tanh: [native(1), 'hyperbolic-tangent', tex`(\sech(x))^2*x_1`],
  csc: [trig, 'co-secant', tex`-\cot(x)*\csc(x)*x_1`],
  arccsc: [inverseTrig('acsc'), 'arc-co-secant', tex`-x_1/(\abs(x)*\rtxsqmone(x))`],
  csch: [native(1), 'hyperbolic-co-secant', tex`-\coth(x)*\csch(x)*x_1`],
  sec: [trig, 'secant', tex`\tan(x)*\sec(x)*x_1`],
  arcsec: [inverseTrig('asec'), 'arc-secant', tex`x_1/(\abs(x)*\rtxsqmone(x))`],
  sech: [native(1), 'hyperbolic-secant', tex`-\tanh(x)*\sech(x)*x_1`],
  cot: [trig, 'co-tangent', tex`-\csc(x)^2*x_1`],
  arccot: [inverseTrig('acot'), 'arc-co-tangent', '-x_1/(1+x^2)'],
  coth: [native(1), 'hyperbolic-co-tangent', tex`-(\csch(x))^2*x_1`],
} satisfies Record<string, NamedRow>;

const statistics = {
  total: [list(), 'total', tex`\total(x_1)`],
  length: [list(), 'length', '0'],
  mean: [list(), 'mean', tex`\mean(x_1)`],
  median: [
    list(),
    'median',
    tex`0.5*(x_1[\lowerQuantileIndex(x, 0.5)] + x_1[\upperQuantileIndex(x, 0.5)])`,
  ],
  min: [list('listMin'), 'min', tex`x_1[\argmin(x)]`],
  max: [list('listMax'), 'max', tex`x_1[\argmax(x)]`],
  quartile: [
    listAndNumber(),
    'quartile',
    tex`0.5*(x_1[\lowerQuartileIndex(x, y)] + x_1[\upperQuartileIndex(x, y)])`,
    '0/0',
  ],
  quantile: [
    listAndNumber(),
    'quantile',
    tex`\{ \floor(y*(\length(x)-1)) = y*(\length(x)-1) : x_1[\upperQuantileIndex(x, y)], (\ceil(y*(\length(x)-1)) - y*(\length(x)-1))*x_1[\lowerQuantileIndex(x, y)] + (y*(\length(x)-1) - \floor(y*(\length(x)-1)))*x_1[\upperQuantileIndex(x, y)]\}`,
    tex`\{ \floor(y*(\length(x)-1)) < y*(\length(x)-1) : (x[\upperQuantileIndex(x, y)] - x[\lowerQuantileIndex(x, y)])*(\length(x)-1)*y_1\}`,
  ],
  stdev: [list(), 'standard-deviation', tex`\cov(x, x_1)/\stdev(x)`],
  stdevp: [list(), 'standard-deviation-population', tex`\covp(x, x_1)/\stdevp(x)`],
  mad: [list(), 'mad', tex`\mean(\sign(x-\mean(x))*(x_1 - \mean(x_1)))`],
  var: [list('variance'), 'variance', tex`2*\cov(x, x_1)`],
  cov: [twoLists, 'co-variance', tex`\cov(x_1, y)`, tex`\cov(x, y_1)`],
  corr: [
    twoLists,
    'correlation',
    // Adding 0 times the other list leaves out what has no partner there.
    tex`(\cov(x_1, y) - (\cov(x, y)*\cov(x+0*y, x_1)/\var(x+0*y)))/(\stdev(x+0*y)\stdev(y+0*x))`,
    tex`(\cov(x, y_1) - (\cov(x, y)*\cov(y+0*x, y_1)/\var(y+0*x)))/(\stdev(x+0*y)\stdev(y+0*x))`,
  ],
  spearman: [twoLists, 'spearman', '0/0', '0/0'],
  nCr: [native(2), 'nCr', '0/0', '0/0'],
  nPr: [native(2), 'nPr', '0/0', '0/0'],
  stats: [command, 'stats', none],
  ttest: [command, 't-test', none],
  tscore: [
    listAndNumber(zero),
    't-score',
    tex`\frac{\sqrt{\length(x)}(\stdev(x)*\mean(x_1)-(\mean(x)-y)*\frac{\cov(x,x_1)}{\stdev(x)})}{\stdev(x)^2}`,
    tex`-y_1*\sqrt{\length(x)}/\stdev(x)`,
  ],
  ittest: [command, 'independent-t-test', none],
} satisfies Record<string, NamedRow>;

const miscellaneous = {
  // Resolution replaces these three: they have no routine.
  join: [
    flexible(2, {
      dotMinArity: 1,
      dotMaxArity: Number.POSITIVE_INFINITY,
      minArityUsageExample: 'join([1,2],[3,4])',
      dotMinArityUsageExample: '.join([3,4])',
    }),
    'join',
    none,
  ],
  sort: [
    flexible(1, {
      dotMinArity: 0,
      dotMaxArity: 1,
      minArityUsageExample: 'sort([3,2,1])',
      maxArityUsageExample: 'sort([1,2,3],[3,2,1])',
      dotMaxArityUsageExample: '.sort([3,4])',
    }),
    'sort',
    none,
  ],
  shuffle: [
    flexible(2, {
      dotMinArity: 1,
      dotMaxArity: 2,
      minArityUsageExample: 'shuffle([1,2,3])',
      maxArityUsageExample: 'shuffle([1,2,3],2)',
      dotMaxArityUsageExample: '.shuffle(2)',
    }),
    'shuffle',
    none,
  ],
  lcm: [list('listLCM'), 'lcm', '0/0'],
  gcd: [list('listGCD'), 'gcd', '0/0'],
  mod: [
    native(2),
    'mod',
    tex`\{ \abs(\mod(x, y)) > 0: x_1 \}`,
    tex`\{ \mod(x/y, 1) > 0: -\floor(x/y)*y_1 \}`,
  ],
  ceil: [step('Math.ceil'), 'ceiling', tex`\{ \mod(x, 1) > 0: 0*x_1 \}`],
  floor: [step('Math.floor'), 'floor', tex`\{ \mod(x, 1) > 0: 0*x_1 \}`],
  round: [native(1, 'round', zero), 'round', tex`\{ \abs(\mod(x, 1) - 0.5) > 0: 0*x_1 \}`, '0/0'],
  sign: [step(), 'signum', tex`\{ \abs(x) > 0: 0*x_1 \}`],
  exp: [native(1, 'Math.exp'), 'exponent', tex`\exp(x)*x_1`],
  ln: [native(1, 'log'), 'natural-log', tex`\{x >= 0: x_1/x \}`],
  polygon: [command, 'polygon', none],
  log: [native(1, 'common_log'), 'log', tex`\{ x >= 0: x_1/(x*\ln(10)) \}`],
  distance: [
    ofTwoPoints(number),
    'distance',
    tex`-((y.x-x.x)*x_1.x+(y.y-x.y)*x_1.y)/\distance(x,y)`,
    tex`((y.x-x.x)*y_1.x+(y.y-x.y)*y_1.y)/\distance(x,y)`,
  ],
  midpoint: [ofTwoPoints(point), 'midpoint', 'x_1/2', 'y_1/2'],
} satisfies Record<string, NamedRow>;

const plots = {
  histogram: [command, 'histogram', none],
  dotplot: [command, 'dotplot', none],
  boxplot: [command, 'boxplot', none],
} satisfies Record<string, NamedRow>;

const distributions = {
  normaldist: [distribution(0, zero, one), 'normal-distribution', none],
  tdist: [distribution(1), 't-distribution', none],
  poissondist: [distribution(1), 'poisson-distribution', none],
  binomialdist: [distribution(1, half), 'binomial-distribution', none],
  uniformdist: [distribution(0, zero, one), 'uniform-distribution', none],
} satisfies Record<string, NamedRow>;

const probabilities = {
  // Resolution replaces these: they have no routine.
  pdf: [ofDistribution([numbers]), 'pdf', none],
  cdf: [ofDistribution([numbers, numbers]), 'cdf', none],
  random: [flexible(2, { dotMinArity: 1, dotMaxArity: 3 }), 'random', none],
} satisfies Record<string, NamedRow>;

/** These are typed, or have their keys elsewhere. */
const unlisted = {
  arcsinh: [native(1, 'asinh'), 'hyperbolic-arc-sine', tex`x_1/\sqrt{x^2 + 1}`],
  arccosh: [native(1, 'acosh'), 'hyperbolic-arc-cosine', tex`\{ x > 0: x_1/\rtxsqmone(x) \}`],
  arctanh: [native(1, 'atanh'), 'hyperbolic-arc-tangent', tex`\{ \abs(x) < 1: x_1/(1 - x^2) \}`],
  arccsch: [native(1, 'acsch'), 'hyperbolic-arc-co-secant', tex`-x_1/(\abs(x)*\rtxsqpone(x))`],
  arcsech: [
    native(1, 'asech'),
    'hyperbolic-arc-secant',
    tex`\{ x >= 0: -x_1/(x*\sqrt{1 - x^2}) \}`,
  ],
  arccoth: [
    native(1, 'acoth'),
    'hyperbolic-arc-co-tangent',
    tex`\{ \abs(x) > 1 : x_1/(1 - x^2) \}`,
  ],
  varp: [list(), 'variance-population', tex`2*\cov(x, x_1)*(\length(x)-1)/\length(x)`],
  abs: [native(1, 'Math.abs'), 'absolute-value', tex`\{ \abs(x) > 0: \sign(x)*x_1 \}`],
  erf: [native(1), 'error-function', tex`\frac{2x_1}{\sqrt{\pi }}e^{-x^2}`],
  rgb: [typed([number, number, number], color), 'rgb', none],
  hsv: [typed([number, number, number], color), 'hsv', none],
  // Nothing computes with matrices; their names are only kept from being defined.
  det: [command, 'determinant', none],
  inv: [command, 'inverse', none],
  transpose: [command, 'transpose', none],
  rref: [command, 'reduced-row-echelon-form', none],
  trace: [command, 'trace', none],
} satisfies Record<string, NamedRow>;

/** Signs and formulas of the program stand for these. */
const unnamed = {
  sqrt: [native(1, 'Math.sqrt'), tex`x_1/(2*\sqrt{x})`],
  nthroot: [native(2), 'x^{1/y - 1}/y*x_1', tex`-\frac{x^{1/y}*\ln(x)*y_1}{y^2}`],
  rtxsqpone: [native(1, 'sqrtxsqp1'), tex`x*x_1/\rtxsqpone(x)`],
  rtxsqmone: [native(1, 'sqrtxsqm1'), tex`x*x_1/\rtxsqmone(x)`],
  logbase: [
    native(2, 'log_base'),
    tex`\{x > 0: \frac{x_1}{x*\ln(y)}\}`,
    tex`\frac{-\log_{y}(x)*y_1}{y*\ln(y)}`,
  ],
  factorial: [native(1), tex`(x)!*\polyGamma(0, x + 1)*x_1`],
  polyGamma: [native(2), '0/0', tex`\polyGamma(1 + x, y)*y_1`],
  argmin: [list('argMin'), '0/0'],
  argmax: [list('argMax'), '0/0'],
  slopeAmid: [native(4), none],
  covp: [twoLists, tex`\covp(x_1, y)`, tex`\covp(x, y_1)`],
  upperQuantileIndex: [listAndNumber(), '0/0', '0/0'],
  lowerQuantileIndex: [listAndNumber(), '0/0', '0/0'],
  quartileIndex: [listAndNumber(), '0/0', '0/0'],
  upperQuartileIndex: [listAndNumber(), '0/0', '0/0'],
  lowerQuartileIndex: [listAndNumber(), '0/0', '0/0'],

  normalcdf: [
    native(2, undefined, zero, one),
    tex`-x_1\pdf(\normaldist(z,u), x)`,
    tex`y_1\pdf(\normaldist(z,u), y)`,
    tex`-z_1*(\pdf(\normaldist(z,u), y) - \pdf(\normaldist(z,u), x))`,
    tex`u_1*( \{\abs(y)=1/0:0,\frac{z-y}{u}\pdf(\normaldist(z,u),y)\} - \{\abs(x)=1/0:0,\frac{z-x}{u}\pdf(\normaldist(z,u),x)\})`,
  ],
  normalpdf: [
    native(1, undefined, zero, one),
    tex`-x_1*\frac{x-y}{z^2} \pdf(\normaldist(y,z),x)`,
    tex`y_1*\frac{x-y}{z^2} \pdf(\normaldist(y,z),x)`,
    tex`z_1*(\frac{(x-y-z)*(x-y+z)}{z^3}) \pdf(\normaldist(y,z),x)`,
  ],
  binomcdf: [
    native(3, undefined, half),
    '0/0',
    '0/0',
    '0/0',
    tex`\{0<=u<=1: u_1*\round(z)*(\pdf(\binomialdist(z-1,u),\ceil(x)-1) - \pdf(\binomialdist(z-1,u),\floor(y))), 0 \}`,
  ],
  binompdf: [
    native(2, undefined, half),
    '0/0',
    '0/0',
    tex`\{0<=z<=1: z_1*\round(y)*(\pdf(\binomialdist(y-1,z),x-1) - \pdf(\binomialdist(y-1,z),x)), 0 \}`,
  ],
  poissoncdf: [
    native(3),
    '0/0',
    '0/0',
    tex`z_1*(\pdf(\poissondist(z),\ceil(x)-1) - \pdf(\poissondist(z),\floor(y)))`,
  ],
  poissonpdf: [native(2), '0/0', tex`y_1*(\pdf(\poissondist(y),x-1) - \pdf(\poissondist(y),x))`],
  uniformcdf: [
    native(2, undefined, zero, one),
    tex`\{z>u: 0/0, -x_1\pdf(\uniformdist(z,u), x)\}`,
    tex`\{z>u: 0/0, y_1\pdf(\uniformdist(z,u), y)\}`,
    tex`\{z>u: 0/0, z_1*(\frac{\{z<x<u:u-x,0\} + \{z<y<u:y-u,0\}}{(u-z)^2})\}`,
    tex`\{z>u: 0/0, u_1*(\frac{\{z<x<u:x-z,0\} + \{z<y<u:z-y,0\}}{(u-z)^2})\}`,
  ],
  uniformpdf: [
    native(1, undefined, zero, one),
    '0',
    tex`\{y<=x<=z: \frac{y_1}{(z-y)^2}, 0\}`,
    tex`\{y<=x<=z: -\frac{z_1}{(z-y)^2}, 0\}`,
  ],
  tcdf: [native(3), tex`-x_1*\pdf(\tdist(z),x)`, tex`y_1*\pdf(\tdist(z),y)`, '0/0'],
  tpdf: [
    native(2),
    tex`x_1*\pdf(\tdist(y),x)*\frac{-(y+1)*x}{y+x^2}`,
    tex`y_1*\frac{1}{2}\pdf(\tdist(y),x)( \frac{x^2-1}{y + x^2} + \ln(\frac{y}{y + x^2}) + \polyGamma(0, \frac{1+y}{2}) - \polyGamma(0, y/2))`,
  ],
  invNorm: [native(1), tex`\frac{x_1}{\pdf(\normaldist(0,1),\invNorm(x))}`],
  invT: [native(2), tex`x_1/\pdf(\tdist(y),\invT(x, y))`, '0/0'],
  invPoisson: [native(2), '0/0', '0/0'],
  invBinom: [native(3), '0/0', '0/0', '0/0'],
  invUniform: [
    native(3),
    tex`\{0<=x<=1: x_1*(z-y), 0\}`,
    tex`\{0<=x<=1: y_1*(1-x), 0\}`,
    tex`\{0<=x<=1: z_1*x, 0\}`,
  ],
  normalSample: [typed([seed, number, number], number), none],
  uniformSample: [typed([seed, number, number], number), none],
  tSample: [typed([seed, number], number), none],
  poissonSample: [typed([seed, number], number), none],
  binomSample: [typed([seed, number, number], number), none],

  addPoints: [typed([point, point], point), 'x_1', 'y_1'],
  subtractPoints: [typed([point, point], point), 'x_1', '-y_1'],
  negatePoint: [typed([point], point), '-x_1'],
  multiplyPoint: [typed([point, number], point), 'x_1*y', 'x*y_1'],
  dividePoint: [typed([point, number], point), 'x_1/y', '-x*(y_1/y^2)'],
} satisfies Record<string, Row>;

/** The functions with a key in the menu, by their part of it and in their order there. */
export const functionMenu = {
  trig: trigonometry,
  stats: statistics,
  misc: miscellaneous,
  plots,
  distributions,
  probabilities,
};

/** The functions that people write by name. */
export const namedFunctions = {
  ...trigonometry,
  ...statistics,
  ...miscellaneous,
  ...plots,
  ...distributions,
  ...probabilities,
  ...unlisted,
};

type Rows = typeof namedFunctions & typeof unnamed;
export type BuiltInFunctionName = keyof Rows;

/** Without a prototype, so that no name is found that is not in the table. */
export const BuiltInFunction: Readonly<{
  [Name in BuiltInFunctionName]: ReturnType<Rows[Name][0]>;
}> = Object.create(null);

/** The terms of the derivatives, for the functions that have one. */
export const derivativeTerms = new Map<BuiltInFunctionName, readonly string[]>();

function define(name: string, kind: Kind, derivative: readonly string[]): void {
  Object.assign(BuiltInFunction, { [name]: kind(name) });
  if (derivative[0] !== none) derivativeTerms.set(name as BuiltInFunctionName, derivative);
}
for (const [name, [kind, , ...derivative]] of Object.entries<NamedRow>(namedFunctions)) {
  define(name, kind, derivative);
}
for (const [name, [kind, ...derivative]] of Object.entries<Row>(unnamed)) {
  define(name, kind, derivative);
}

export function isBuiltInFunction(symbol: string): symbol is BuiltInFunctionName {
  return symbol in BuiltInFunction;
}
