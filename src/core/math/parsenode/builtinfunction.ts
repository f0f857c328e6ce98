/** The built-in functions by name. `asinh` and the like are names of the library, not of the table. */
import { maybeRational } from '../maybe-rational';
import { ValueType } from '../types';
import { Constant } from './constant';
import { Distribution } from './distribution';
import { DoubleReducerFunction } from './doublereducerfunction';
import { InverseTrigFunction } from './inversetrigfunction';
import { NativeFunction, withCallRules } from './nativefunction';
import { ParametrizedReducerFunction } from './parametrizedreducerfunction';
import { ReducerFunction } from './reducerfunction';
import { TopLevelFunction } from './toplevelfunction';
import { TrigFunction } from './trigfunction';
import { TypedFunction } from './typedfunction';

const one = new Constant(maybeRational(1, 1));
const zero = new Constant(maybeRational(0, 1));
const half = new Constant(maybeRational(1, 2));

/** Makes a table of functions whose routine in the library has their own name. */
function named<Name extends string, Entry>(
  names: readonly Name[],
  create: (name: Name) => Entry,
): Record<Name, Entry> {
  return Object.fromEntries(names.map((name) => [name, create(name)])) as Record<Name, Entry>;
}

function native(name: string, arity: number, ...defaults: Constant[]): typeof NativeFunction {
  return NativeFunction.create(name, `BuiltIn.${name}`, arity, defaults);
}

const { Number: number, Point: point, SeedType: seed, RGBColor: color } = ValueType;
const numbers = [ValueType.Number, ValueType.ListOfNumber, ValueType.EmptyList];

const table = {
  ...named(['sin', 'cos', 'tan', 'cot', 'sec', 'csc'], (name) =>
    TrigFunction.create(name, `BuiltIn.${name}`),
  ),

  arcsin: InverseTrigFunction.create('arcsin', 'Math.asin'),
  arccos: InverseTrigFunction.create('arccos', 'Math.acos'),
  arctan: InverseTrigFunction.create('arctan', 'Math.atan2', [one]),
  arccot: InverseTrigFunction.create('arccot', 'BuiltIn.acot'),
  arcsec: InverseTrigFunction.create('arcsec', 'BuiltIn.asec'),
  arccsc: InverseTrigFunction.create('arccsc', 'BuiltIn.acsc'),

  ...named(['sinh', 'cosh', 'tanh', 'coth', 'sech', 'csch'], (name) => native(name, 1)),
  arcsinh: NativeFunction.create('arcsinh', 'BuiltIn.asinh', 1),
  arccosh: NativeFunction.create('arccosh', 'BuiltIn.acosh', 1),
  arctanh: NativeFunction.create('arctanh', 'BuiltIn.atanh', 1),
  arccoth: NativeFunction.create('arccoth', 'BuiltIn.acoth', 1),
  arcsech: NativeFunction.create('arcsech', 'BuiltIn.asech', 1),
  arccsch: NativeFunction.create('arccsch', 'BuiltIn.acsch', 1),
  sqrt: NativeFunction.create('sqrt', 'Math.sqrt', 1),
  rtxsqpone: NativeFunction.create('rtxsqpone', 'BuiltIn.sqrtxsqp1', 1),
  rtxsqmone: NativeFunction.create('rtxsqmone', 'BuiltIn.sqrtxsqm1', 1),
  nthroot: native('nthroot', 2),
  log: NativeFunction.create('log', 'BuiltIn.common_log', 1),
  logbase: NativeFunction.create('logbase', 'BuiltIn.log_base', 2),
  ln: NativeFunction.create('ln', 'BuiltIn.log', 1),
  exp: NativeFunction.create('exp', 'Math.exp', 1),
  floor: NativeFunction.create('floor', 'Math.floor', 1),
  ceil: NativeFunction.create('ceil', 'Math.ceil', 1),
  abs: NativeFunction.create('abs', 'Math.abs', 1),
  round: native('round', 1, zero),
  sign: native('sign', 1),
  ...named(['mod', 'nCr', 'nPr'], (name) => native(name, 2)),
  factorial: native('factorial', 1),
  polyGamma: native('polyGamma', 2),
  normalcdf: native('normalcdf', 2, zero, one),
  normalpdf: native('normalpdf', 1, zero, one),
  binomcdf: native('binomcdf', 3, half),
  binompdf: native('binompdf', 2, half),
  poissoncdf: native('poissoncdf', 3),
  poissonpdf: native('poissonpdf', 2),
  uniformcdf: native('uniformcdf', 2, zero, one),
  uniformpdf: native('uniformpdf', 1, zero, one),
  invNorm: native('invNorm', 1),
  ...named(['invT', 'invPoisson'], (name) => native(name, 2)),
  ...named(['invBinom', 'invUniform'], (name) => native(name, 3)),
  erf: native('erf', 1),
  tpdf: native('tpdf', 2),
  tcdf: native('tcdf', 3),

  // Resolution replaces these: they have no routine.
  random: withCallRules(NativeFunction.create('random', '', 2), { dotMinArity: 1, dotMaxArity: 3 }),
  shuffle: withCallRules(NativeFunction.create('shuffle', '', 2), {
    dotMinArity: 1,
    dotMaxArity: 2,
    minArityUsageExample: 'shuffle([1,2,3])',
    maxArityUsageExample: 'shuffle([1,2,3],2)',
    dotMaxArityUsageExample: '.shuffle(2)',
  }),
  sort: withCallRules(NativeFunction.create('sort', '', 1), {
    dotMinArity: 0,
    dotMaxArity: 1,
    minArityUsageExample: 'sort([3,2,1])',
    maxArityUsageExample: 'sort([1,2,3],[3,2,1])',
    dotMaxArityUsageExample: '.sort([3,4])',
  }),
  join: withCallRules(NativeFunction.create('join', '', 2), {
    dotMinArity: 1,
    dotMaxArity: Number.POSITIVE_INFINITY,
    minArityUsageExample: 'join([1,2],[3,4])',
    dotMinArityUsageExample: '.join([3,4])',
  }),

  normalSample: typed('normalSample', [seed, number, number], number),
  uniformSample: typed('uniformSample', [seed, number, number], number),
  tSample: typed('tSample', [seed, number], number),
  poissonSample: typed('poissonSample', [seed, number], number),
  binomSample: typed('binomSample', [seed, number, number], number),
  distance: typed('distance', [point, point], number),
  midpoint: typed('midpoint', [point, point], point),
  addPoints: typed('addPoints', [point, point], point),
  subtractPoints: typed('subtractPoints', [point, point], point),
  negatePoint: typed('negatePoint', [point], point),
  multiplyPoint: typed('multiplyPoint', [point, number], point),
  dividePoint: typed('dividePoint', [point, number], point),
  // Resolution replaces these two by the operation of the distribution.
  pdf: withCallRules(typed('pdf', [ValueType.Distribution, numbers], number, ''), {
    dotMinArity: 1,
    dotMaxArity: 1,
  }),
  cdf: withCallRules(typed('cdf', [ValueType.Distribution, numbers, numbers], number, ''), {
    dotMinArity: 1,
    dotMaxArity: 2,
  }),
  rgb: typed('rgb', [number, number, number], color),
  hsv: typed('hsv', [number, number, number], color),

  lcm: ReducerFunction.create('lcm', 'BuiltIn.listLCM'),
  gcd: ReducerFunction.create('gcd', 'BuiltIn.listGCD'),
  ...named(['mean', 'total', 'stdev', 'stdevp', 'mad', 'length', 'median', 'varp'], (name) =>
    ReducerFunction.create(name, `BuiltIn.${name}`),
  ),
  min: ReducerFunction.create('min', 'BuiltIn.listMin'),
  max: ReducerFunction.create('max', 'BuiltIn.listMax'),
  argmin: ReducerFunction.create('argmin', 'BuiltIn.argMin'),
  argmax: ReducerFunction.create('argmax', 'BuiltIn.argMax'),
  var: ReducerFunction.create('var', 'BuiltIn.variance'),

  ...named(['cov', 'covp', 'corr', 'spearman'], (name) =>
    DoubleReducerFunction.create(name, `BuiltIn.${name}`),
  ),

  ...named(
    [
      'quantile',
      'quartile',
      'upperQuantileIndex',
      'lowerQuantileIndex',
      'quartileIndex',
      'upperQuartileIndex',
      'lowerQuartileIndex',
    ],
    (name) => ParametrizedReducerFunction.create(name, `BuiltIn.${name}`),
  ),
  tscore: ParametrizedReducerFunction.create('tscore', 'BuiltIn.tscore', zero),

  normaldist: Distribution.create('normaldist', 0, [zero, one]),
  tdist: Distribution.create('tdist', 1),
  binomialdist: Distribution.create('binomialdist', 1, [half]),
  poissondist: Distribution.create('poissondist', 1),
  uniformdist: Distribution.create('uniformdist', 0, [zero, one]),

  ...named(['polygon', 'histogram', 'dotplot', 'boxplot', 'ttest', 'ittest', 'stats'], (name) =>
    TopLevelFunction.create(name),
  ),
  // Nothing computes with matrices; their names are only kept from being defined.
  ...named(['det', 'inv', 'transpose', 'rref', 'trace'], (name) => TopLevelFunction.create(name)),
};

export type BuiltInFunctionName = keyof typeof table;

/** Without a prototype, so that no name is found that is not in the table. */
export const BuiltInFunction: Readonly<typeof table> = Object.assign(Object.create(null), table);

export function isBuiltInFunction(symbol: string): symbol is BuiltInFunctionName {
  return symbol in BuiltInFunction;
}

function typed(
  name: string,
  inputTypes: readonly (ValueType | readonly ValueType[])[],
  outputType: ValueType,
  head = `BuiltIn.${name}`,
): typeof TypedFunction {
  return TypedFunction.createTyped(name, head, inputTypes, outputType);
}
