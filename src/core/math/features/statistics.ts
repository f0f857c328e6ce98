/**
 * Feature: what can be asked of a distribution. Each operation gives an expression in the
 * distribution's parameters, which the caller resolves. A list can be asked for a random element.
 */
import {
  Add,
  BuiltInFunction,
  Comparator,
  Constant,
  type Distribution,
  Divide,
  Exponent,
  type Expression,
  List,
  ListAccess,
  Multiply,
  Piecewise,
  Subtract,
} from '#parsenodes';
import { maybeRational } from '../maybe-rational';

/** The operations that every distribution has. */
export interface DistributionOperations {
  /** The density, or the probability of the value. */
  pdf(args: [x: Expression]): Expression;
  /** The probability of a range; it begins at minus infinity when only its end is given. */
  cdf(args: [high: Expression] | [low: Expression, high: Expression]): Expression;
  mean(): Expression;
  median(): Expression;
  stdev(): Expression;
  var(): Expression;
  quantile(args: [q: Expression]): Expression;
  /** One random draw. */
  sample(args: [seed: Expression]): Expression;
}

declare module '#core/math/parsenode/distribution' {
  interface Distribution extends DistributionOperations {}
}
declare module '#core/math/parsenode/list' {
  interface List {
    sample(args: [seed: Expression]): Expression;
  }
}

type Call = new (args: Expression[]) => Expression;

export function install(): void {
  const f = BuiltInFunction;

  installCalls(f.normaldist, f.normalpdf, f.normalcdf, f.normalSample);
  installStatistics(f.normaldist, {
    mean: (mean) => mean,
    median: (mean) => mean,
    stdev: (_mean, deviation) => new f.abs([deviation]),
    var: (_mean, deviation) => new Exponent([deviation, exact(2)]),
    quantile: (q, mean, deviation) =>
      new Add([new Multiply([new f.invNorm([q]), new f.abs([deviation])]), mean]),
  });

  installCalls(f.tdist, f.tpdf, f.tcdf, f.tSample);
  installStatistics(f.tdist, {
    mean: () => exact(0),
    median: () => exact(0),
    var: (freedom) =>
      new Piecewise([
        new Comparator['>=']([freedom, exact(2)]),
        new Divide([freedom, new Subtract([freedom, exact(2)])]),
        new Constant(Number.NaN),
      ]),
    quantile: (q, freedom) => new f.invT([q, freedom]),
  });

  installCalls(f.poissondist, f.poissonpdf, f.poissoncdf, f.poissonSample);
  installStatistics(f.poissondist, {
    mean: (rate) => rate,
    median: (rate) => new f.invPoisson([exact(1, 2), rate]),
    var: (rate) => rate,
    quantile: (q, rate) => new f.invPoisson([q, rate]),
  });

  installCalls(f.binomialdist, f.binompdf, f.binomcdf, f.binomSample);
  installStatistics(f.binomialdist, {
    mean: (n, p) => new Multiply([n, p]),
    median: (n, p) => new f.invBinom([exact(1, 2), n, p]),
    var: (n, p) => new Multiply([n, new Multiply([p, new Subtract([exact(1), p])])]),
    quantile: (q, n, p) => new f.invBinom([q, n, p]),
  });

  installCalls(f.uniformdist, f.uniformpdf, f.uniformcdf, f.uniformSample);
  const middle = (low: Expression, high: Expression) =>
    new Divide([new Add([low, high]), exact(2)]);
  installStatistics(f.uniformdist, {
    mean: middle,
    median: middle,
    var: (low, high) =>
      new Divide([new Exponent([new Subtract([high, low]), exact(2)]), exact(12)]),
    quantile: (q, low, high) => new f.invUniform([q, low, high]),
  });

  List.prototype.sample = function ([seed]) {
    const position = new Multiply([
      new f.uniformSample([seed, exact(0), exact(1)]),
      exact(this.length),
    ]);
    return new ListAccess([this, new Add([new f.floor([position]), exact(1)])]);
  };
}

/** The functions that take the parameters of the distribution after their own arguments. */
function installCalls(
  { prototype }: typeof Distribution,
  pdf: Call,
  cdf: Call,
  sample: Call,
): void {
  prototype.pdf = function ([x]) {
    return new pdf([x, ...this.args]);
  };
  prototype.cdf = function (range) {
    const [low, high] = range.length === 2 ? range : [new Constant(-Infinity), range[0]];
    return new cdf([low, high, ...this.args]);
  };
  prototype.sample = function ([seed]) {
    return new sample([seed, ...this.args]);
  };
}

/** The statistics as expressions in the parameters. */
interface Statistics {
  mean(...parameters: Expression[]): Expression;
  median(...parameters: Expression[]): Expression;
  /** The root of the variance where it is left out. */
  stdev?(...parameters: Expression[]): Expression;
  var(...parameters: Expression[]): Expression;
  quantile(q: Expression, ...parameters: Expression[]): Expression;
}

function installStatistics({ prototype }: typeof Distribution, statistics: Statistics): void {
  for (const name of ['mean', 'median', 'var'] as const) {
    prototype[name] = function () {
      return statistics[name](...this.args);
    };
  }
  prototype.stdev = function () {
    return statistics.stdev?.(...this.args) ?? new BuiltInFunction.sqrt([this.var()]);
  };
  prototype.quantile = function ([q]) {
    return statistics.quantile(q, ...this.args);
  };
}

function exact(numerator: number, denominator = 1): Constant {
  return new Constant(maybeRational(numerator, denominator));
}
