/** Analysis of the statements that consist of a bare expression. */
import {
  BoxPlot,
  BuiltInFunction,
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
import { equationRequired, parseError, tooManyVariables } from '../../errormsg';
import type { EvaluationState } from '../../evaluation-state-record';
import type { Value } from '../../functions';
import { type Base, ErrorNode } from '../../parsenode/base';
import type { GraphingPolicy } from '../../policy';
import { StatementAnalysis } from '../../statementanalysis';
import type { SymbolFrame } from '../../symbolframe';
import { ValueType } from '../../types';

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
  for (const [kind, test] of [
    [TTest, BuiltIn.ttest],
    [IndependentTTest, BuiltIn.ittest],
  ] as const) {
    installResults(kind, (data) => ({
      expression_type: 'TTEST',
      ttest_results: (test as (...args: readonly Value[]) => TestResults)(...data),
    }));
  }
  installResults(Stats, ([list]) => ({
    expression_type: 'STATS',
    stats_results: BuiltIn.stats(list as number[]),
  }));
}

type TestResults = EvaluationState['ttest_results'];

/** The variables of a bare expression must be those of a curve. */
function checkVariables(node: Expression, policy: GraphingPolicy, tree: Base): Base {
  if (!(tree instanceof Expression)) return tree;
  const symbols = tree.getDependencies();
  const tooMany = () =>
    tooManyVariables(node.getSliderVariables(policy, tree)).setDependencies(symbols);
  switch (tree.valueType) {
    case ValueType.Distribution:
    case ValueType.ListOfDistribution:
    case ValueType.RGBColor:
    case ValueType.ListOfColor:
    case ValueType.EmptyList:
      return tree;
    case ValueType.Point:
    case ValueType.ListOfPoint:
      return symbols.length === 0 || policy.validParametricVariables(symbols) ? tree : tooMany();
    case ValueType.Number:
    case ValueType.ListOfNumber:
      if (symbols.length === 0) return tree;
      if (symbols.length < policy.dimensions()) {
        if (policy.validExpressionVariables(symbols)) return tree;
        return equationRequired(policy.implicitDependency(symbols)).setDependencies(symbols);
      }
      return policy.validImplicitVariables(symbols)
        ? equationRequired().setDependencies(symbols)
        : tooMany();
    default:
      return parseError();
  }
}

/** A distribution is shown as its density in x; any other tree is given back. */
export function densityOf(
  node: Base,
  policy: GraphingPolicy,
  frame: SymbolFrame,
  tree: Base,
): Base {
  const isDistribution =
    node instanceof FunctionCall &&
    DistributionParameterDefaultsMap.has(node._symbol) &&
    tree instanceof Expression &&
    tree.getDependencies().length === 0;
  if (!isDistribution) return tree;
  return new BuiltInFunction.pdf([tree, new FreeVariable('x')]).tryGetConcreteTree(policy, frame);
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
  const strategy = node.getMoveStrategy(policy, frame, tree, analyses);
  return (
    strategy &&
    new MovablePoint((tree as OrderedPair).args, strategy, node.getDefaultDragMode(strategy))
  );
}

/** Of commands, which take no variables at all. */
function analyzeClosed(
  node: Expression,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): StatementAnalysis {
  const tree = node.tryGetConcreteTree(policy, frame);
  const symbols = tree.getDependencies();
  const failure =
    symbols.length > 0 &&
    tooManyVariables(node.getSliderVariables(policy, tree)).setDependencies(symbols);
  return new StatementAnalysis(policy, node, failure || tree);
}

/** Commands whose results are shown in a table of their own. */
function installResults(
  { prototype }: { prototype: Expression },
  compute: (args: readonly Value[]) => EvaluationState,
): void {
  prototype.analyze = function (policy, frame) {
    const analysis = analyzeClosed(this, policy, frame);
    const { concreteTree, evaluationState } = analysis;
    if (concreteTree instanceof Expression) {
      const values = concreteTree.args.map((arg) => arg.asValue() as Value);
      Object.assign(evaluationState, compute(values));
    }
    return analysis;
  };
}
