/** Analysis of the statements that consist of a bare expression. */
import {
  BoxPlot,
  BuiltInFunction,
  Constant,
  DotPlot,
  Expression,
  FreeVariable,
  FunctionCall,
  Histogram,
  IndependentTTest,
  MovablePoint,
  Object3D,
  OrderedPair,
  Polygon,
  Stats,
  TTest,
} from '#parsenodes';
import { BuiltIn } from '../../builtin';
import { DistributionParameterDefaultsMap } from '../../distribution-spec';
import * as errors from '../../errormsg';
import type { EvaluationState } from '../../evaluation-state-record';
import type { ExpressionType } from '../../expression-types';
import type { Value } from '../../functions';
import { type Base, ErrorNode } from '../../parsenode/base';
import type { GraphingPolicy } from '../../policy';
import { StatementAnalysis } from '../../statementanalysis';
import type { SymbolFrame } from '../../symbolframe';
import { ValueType } from '../../types';

/**
 * Judges bare expressions, from plain formulas to plots and statistical tests. Each is resolved
 * first; the type of its value then decides which open variables it may keep, and commands may
 * keep none. Calls of distributions are turned into a density curve before that check, and ordered
 * pairs are tried as draggable points, which skips it. densityOf and movablePoint also serve
 * assignments. Tests and statistics run through the same path as the plots and then add their
 * results to the evaluation state of the finished analysis.
 */
export function install(): void {
  Expression.prototype.analyze = function (policy, frame) {
    const tree = this.tryGetConcreteTree(policy, frame);
    return new StatementAnalysis(policy, this, checkVariables(this, policy, tree));
  };
  FunctionCall.prototype.analyze = function (policy, frame) {
    const tree = densityOf(this, policy, frame, this.tryGetConcreteTree(policy, frame));
    return new StatementAnalysis(policy, this, checkVariables(this, policy, tree));
  };
  OrderedPair.prototype.analyze = function (policy, frame, analyses) {
    const tree = this.tryGetConcreteTree(policy, frame);
    const point = movablePoint(this, policy, frame, tree, analyses);
    return new StatementAnalysis(policy, this, point ?? checkVariables(this, policy, tree));
  };

  for (const { prototype } of [Polygon, Histogram, Object3D, DotPlot, BoxPlot]) {
    prototype.analyze = function (policy, frame) {
      return analyzeClosed(this, policy, frame);
    };
  }
  installResults(TTest, 'TTEST', 'ttest_results', BuiltIn.ttest);
  installResults(IndependentTTest, 'TTEST', 'ttest_results', BuiltIn.ittest);
  installResults(Stats, 'STATS', 'stats_results', BuiltIn.stats);
}

/** The variables of a bare expression must be those of a curve. */
function checkVariables(node: Expression, policy: GraphingPolicy, tree: Base): Base {
  // Trees that are no expression, such as errors, pass through as they are.
  if (!(tree instanceof Expression)) return tree;
  const symbols = tree.getDependencies();
  const tooMany = () =>
    errors.tooManyVariables(node.getSliderVariables(policy, tree)).setDependencies(symbols);
  switch (tree.valueType) {
    case ValueType.Distribution:
    case ValueType.ListOfDistribution:
    case ValueType.RGBColor:
    case ValueType.ListOfColor:
    case ValueType.EmptyList: {
      // A slider can give a value to any variable but x and y.
      const isStuck = symbols.length > 0 && node.getSliderVariables(policy, tree).length === 0;
      // Only a call has a name to put in the message. Other expressions are given back with their
      // open variables, as are calls whose variables a slider can supply.
      return isStuck && node instanceof FunctionCall
        ? errors.functionFreeVariable(node._symbol, symbols[0])
        : tree;
    }
    case ValueType.Point:
    case ValueType.ListOfPoint:
      return symbols.length === 0 || policy.validParametricVariables(symbols) ? tree : tooMany();
    case ValueType.Number:
    case ValueType.ListOfNumber:
      if (symbols.length === 0) return tree;
      // Where dimensions() is 2, one open symbol is judged here: a variable the policy accepts
      // makes a curve, any other needs an equation. Two symbols go on to the implicit check, where
      // x and y ask for an equation, while a and b are reported as too many variables.
      if (symbols.length < policy.dimensions()) {
        if (policy.validExpressionVariables(symbols)) return tree;
        return errors.equationRequired(policy.implicitDependency(symbols)).setDependencies(symbols);
      }
      return policy.validImplicitVariables(symbols)
        ? errors.equationRequired().setDependencies(symbols)
        : tooMany();
    default:
      return errors.parseError();
  }
}

/** A distribution is shown as its density in x; any other tree is given back. */
export function densityOf(
  node: Base,
  policy: GraphingPolicy,
  frame: SymbolFrame,
  tree: Base,
): Base {
  const spec = node instanceof FunctionCall && DistributionParameterDefaultsMap.get(node._symbol);
  // Open parameters leave the distribution as it is, since the probe below needs a number.
  if (!spec || !(tree instanceof Expression) || tree.getDependencies().length > 0) return tree;
  const { mean, pdf, quantile } = BuiltInFunction;
  const densityAt = (place: Expression) => new pdf([tree, place]).tryGetConcreteTree(policy, frame);
  // 7.3 trials are drawn as 7, but have no median.
  const middle = spec.discrete ? new mean([tree]) : new quantile([tree, new Constant(0.5)]);
  // The density is probed at one central place, the mean or the median. NaN there means that the
  // parameters give no distribution, so the user gets an error instead of an empty curve.
  return Number.isNaN(densityAt(middle).asValue())
    ? errors.undefinedResult(node._symbol).allowExport()
    : densityAt(new FreeVariable('x'));
}

/** The point that a statement resolves to, if the user can drag it. */
export function movablePoint(
  node: Base,
  policy: GraphingPolicy,
  frame: SymbolFrame,
  tree: Base,
  analyses: ReadonlyMap<string, StatementAnalysis>,
): MovablePoint | undefined {
  if (tree instanceof ErrorNode) return undefined;
  // Without a strategy the result is undefined, and callers fall back with ?? to the tree they
  // have. With one, the tree is taken to be an ordered pair unchecked, so getMoveStrategy may give
  // a strategy only for trees whose args are coordinates.
  const strategy = node.getMoveStrategy(policy, frame, tree, analyses);
  return (
    strategy &&
    new MovablePoint((tree as OrderedPair).args, strategy, node.getDefaultDragMode(strategy))
  );
}

type Command = Expression & { readonly _symbol: string };

/** Of commands, which take no variables at all. */
function analyzeClosed(
  node: Command,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): StatementAnalysis {
  const tree = node.tryGetConcreteTree(policy, frame);
  const symbols = tree.getDependencies();
  // Variables are checked before data, because lacksData evaluates the lists and that needs them
  // closed.
  const failure =
    symbols.length > 0
      ? errors.tooManyVariables(node.getSliderVariables(policy, tree)).setDependencies(symbols)
      : lacksData(tree) && errors.undefinedData(node._symbol);
  return new StatementAnalysis(policy, node, failure || tree);
}

/** Bars and dots are drawn of what there is; everything else needs all of its data. */
function lacksData(tree: Base): boolean {
  const lists = tree instanceof Expression ? tree.args.filter((arg) => arg.isList) : [];
  const isGap = (value: Value) => Number.isNaN(value);
  const canSkip = tree instanceof Histogram || tree instanceof DotPlot;
  // One bad list is enough to refuse the command. A histogram of 1, NaN, 3 is drawn, and one of
  // NaN alone is not; an empty list is refused too, since every holds for no values. Other
  // commands refuse the list 1, NaN, 3 because of its single gap.
  return lists.some((list) => {
    const values = list.asValue() as Value[];
    return canSkip ? values.every(isGap) : values.length === 0 || values.some(isGap);
  });
}

/** Commands whose results are shown in a table of their own. */
function installResults<Field extends 'ttest_results' | 'stats_results'>(
  { prototype }: { prototype: Command },
  expression_type: ExpressionType,
  field: Field,
  compute: (...args: never[]) => NonNullable<EvaluationState[Field]>,
): void {
  prototype.analyze = function (policy, frame) {
    const analysis = analyzeClosed(this, policy, frame);
    const { concreteTree, evaluationState } = analysis;
    // A failed analysis holds an error here and has no arguments to compute with.
    if (!(concreteTree instanceof Expression)) return analysis;
    // The values are passed by position, so the arguments of the command must stand in the order
    // that compute expects.
    const results = compute(...(concreteTree.args.map((arg) => arg.asValue()) as never[]));
    // The first property of the results stands for all of them: whatever compute returns must put
    // a number there that is finite exactly when the test succeeded. Otherwise a fresh analysis
    // with an error replaces the one built above.
    if (!Number.isFinite(Object.values(results)[0])) {
      return new StatementAnalysis(policy, this, errors.undefinedResult(this._symbol));
    }
    // The type and the results are set together on the state that the analysis already holds, so
    // both must come after the last check.
    Object.assign(evaluationState, { expression_type, [field]: results });
    return analysis;
  };
}
