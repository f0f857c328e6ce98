/**
 * Feature: keeps the search of a regression where its result makes sense. Between the data points a
 * wave may not swing more than once, and a power of the data has no negative base.
 */
import {
  And,
  Base,
  Broadcast,
  BuiltInFunction,
  Comparator,
  Constant,
  Exponent,
  Expression,
  FreeVariable,
  Multiply,
  Piecewise,
} from '#parsenodes';
import { type Domain, intersectDomains, unknownDomain } from '../domaintypes';
import { type DataLists, dependsOnLists, describeLists, linearSymbol } from '../list-statistics';
import type { Symbols } from '../parsenode/base';
import { isConditionOnParameters } from './optimize/conditions';
import { asWave } from './optimize/waves';

/** What each parameter is restricted to. */
type Restrictions = Map<string, Domain>;

interface Context {
  listStatistics: DataLists;
  /** The symbols of all lists, of numbers or not. */
  elements: Symbols;
  mostIntervals: number;
}

declare module '#core/math/parsenode/base' {
  interface Base {
    /**
     * The residuals, NaN where a parameter breaks a restriction that they ask for. Waves may swing as
     * often as the data can show, or no more than the given number of times.
     */
    deriveRegressionRestrictions(mostIntervals?: number): this;
    _deriveRegressionRestrictions(context: Context): Restrictions;
  }
}

export function install(): void {
  Base.prototype.deriveRegressionRestrictions = function () {
    return this;
  };
  Broadcast.prototype.deriveRegressionRestrictions = function (
    mostIntervals = Number.POSITIVE_INFINITY,
  ) {
    const listStatistics = describeLists(this);
    const context = { listStatistics, elements: this._replacedSymbols, mostIntervals };
    const restrictions = this._expression._deriveRegressionRestrictions(context);
    let residual = this._expression;
    for (const [symbol, domain] of restrictions) {
      if (domain.type !== 'known') return this;
      const bounds = mirrorForConditions(domain.bounds, this._expression.boundDomain(symbol));
      const [min, max] = bounds.map((bound) => new Constant(bound));
      const parameter = new FreeVariable(symbol);
      const isWithin = new And([
        new Comparator['<=']([min, parameter]),
        new Comparator['<=']([parameter, max]),
      ]);
      residual = new Multiply([residual, onlyWhere(isWithin)]);
    }
    return this.copyWithArgs([residual, ...this._lists]) as typeof this;
  };

  Base.prototype._deriveRegressionRestrictions = () => new Map();
  Expression.prototype._deriveRegressionRestrictions = restrictArguments;
  for (const { prototype } of [BuiltInFunction.sin, BuiltInFunction.cos]) {
    prototype._deriveRegressionRestrictions = restrictWave;
  }
  Exponent.prototype._deriveRegressionRestrictions = function (context) {
    const [base, power] = this.args;
    const { listStatistics: lists } = context;
    if (!dependsOnLists(power, lists)) return restrictWave.call(this, context);
    const parameter = linearSymbol(base);
    if (parameter === undefined || lists.has(parameter)) return new Map();
    return whereHolds(new Comparator['>=']([base, zero]), parameter);
  };
  // A condition on the data can cut them, and then nothing is known of their spacing.
  Piecewise.prototype._deriveRegressionRestrictions = function (context) {
    return isConditionOnParameters(this, context.elements)
      ? restrictArguments.call(this, context)
      : new Map(this.getDependencies().map((symbol) => [symbol, unknownDomain()]));
  };
}

const zero = new Constant(0);

function restrictArguments(this: Expression, context: Context): Restrictions {
  const restrictions: Restrictions = new Map();
  for (const arg of this.args) {
    for (const [symbol, domain] of arg._deriveRegressionRestrictions(context)) {
      const known = restrictions.get(symbol);
      restrictions.set(symbol, known ? intersectDomains(known, domain) : domain);
    }
  }
  return restrictions;
}

function restrictWave(this: Expression, context: Context): Restrictions {
  const { listStatistics: lists, mostIntervals } = context;
  const wave = asWave(this, lists);
  if (!wave) return this instanceof Exponent ? restrictArguments.call(this, context) : new Map();
  const { list, frequency } = wave;
  const parameter = linearSymbol(frequency);
  if (parameter === undefined) return new Map();

  const { min, max, intervals } = lists.get(list)!;
  const limit = Math.PI / ((max - min) / Math.min(intervals, mostIntervals));
  if (!Number.isFinite(limit) || limit <= 0) return new Map();
  const isSlow = new And([
    new Comparator['<=']([zero, frequency]),
    new Comparator['<']([frequency, new Constant(limit)]),
  ]);
  return whereHolds(isSlow, parameter);
}

function whereHolds(condition: Expression, parameter: string): Restrictions {
  return new Map([[parameter, onlyWhere(condition).boundDomain(parameter)]]);
}

/** Waves also turn the other way round, where the model asks for that. */
function mirrorForConditions([min, max]: [number, number], conditions: Domain): [number, number] {
  const isLeftOut = conditions.type === 'known' && conditions.bounds[1] <= min;
  return isLeftOut ? [-max, -min] : [min, max];
}

function onlyWhere(condition: Expression): Piecewise {
  return new Piecewise([condition, new Constant(1), new Constant(Number.NaN)]);
}
