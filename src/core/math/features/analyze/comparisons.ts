/** Analysis of equations, inequalities and their conjunctions. */
import { GraphMode } from '#core/types/graphmode';
import { And, BaseComparator, DoubleInequality, Equation, SolvedEquation } from '#parsenodes';
import { table } from '../../comparators';
import * as errors from '../../errormsg';
import { type Base, ErrorNode } from '../../parsenode/base';
import type { GraphingPolicy } from '../../policy';
import { StatementAnalysis } from '../../statementanalysis';
import type { SymbolFrame } from '../../symbolframe';
import { workerconfig } from '../../workerconfig';

/**
 * Judges statements built on comparison signs and wraps the outcome, a tree that can be shown or
 * an error in its place, in a StatementAnalysis. The judges resolve the node, hand on an error
 * that this gives, and then ask the policy whether the variables still open can be plotted. Errors
 * about variables carry the open symbols as dependencies. Single and double inequalities are
 * refused before any resolving where the worker configuration turns inequality plots off.
 */
export function install(): void {
  for (const { prototype } of [Equation, BaseComparator]) {
    prototype.analyze = function (this: Base, policy, frame) {
      return new StatementAnalysis(policy, this, judgeComparison(this, policy, frame));
    };
  }
  DoubleInequality.prototype.analyze = function (policy, frame) {
    return new StatementAnalysis(policy, this, judgeDoubleInequality(this, policy, frame));
  };
  And.prototype.analyze = function (policy, frame) {
    return new StatementAnalysis(policy, this, judgeConjunction(this, policy, frame));
  };
}

function judgeComparison(node: Base, policy: GraphingPolicy, frame: SymbolFrame): Base {
  if (node.getOperator() !== '=' && !workerconfig.plotInequalities) {
    return errors.inequalitiesDisabled();
  }
  const tree = node.trySolve(policy, frame);
  if (tree instanceof ErrorNode) return tree;
  const symbols = tree.getDependencies();
  // A solved equation keeps the variable it was solved for in _symbol, apart from its
  // dependencies, so both are judged together: y = x + 1 is judged by x and y. Without
  // dependencies, as in x = 3, this check is skipped.
  if (tree instanceof SolvedEquation && symbols.length > 0) {
    const all = [...symbols, tree._symbol];
    if (!policy.validImplicitVariables(all)) {
      return errors.invalidImplicitVariables().setDependencies(all);
    }
  }
  const isImplicit = node.getGraphMode(policy, tree) === GraphMode.IMPLICIT;
  return isImplicit && !policy.validImplicitVariables(symbols)
    ? errors.invalidImplicitVariables().setDependencies(symbols)
    : tree;
}

function judgeDoubleInequality(
  node: DoubleInequality,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): Base {
  if (!workerconfig.plotInequalities) return errors.inequalitiesDisabled();
  const tree = node.tryGetConcreteTree(policy, frame);
  if (!(tree instanceof DoubleInequality)) return tree;
  const { _symbol, _operators, _expressions } = tree;
  const [first, second] = _operators.map((operator) => table[operator].direction);
  // 1 < x < 5 points the same way twice and passes; 1 < x > 5 does not.
  if (first !== second) return errors.mismatchedDoubleInequality();
  const symbols = tree.getDependencies();
  const areVariablesValid =
    policy.validDoubleInequalitySymbol(_symbol) && policy.validDoubleInequalityVariables(symbols);
  if (!areVariablesValid) return errors.invalidDoubleInequalityVariables().setDependencies(symbols);
  // A bound may not use the variable in the middle: 1 < y < x gets through here, 1 < y < y + x
  // does not.
  return _expressions.some((bound) => bound.dependsOn(_symbol))
    ? errors.complicatedDoubleInequality().setDependencies(symbols)
    : tree;
}

function judgeConjunction(node: And, policy: GraphingPolicy, frame: SymbolFrame): Base {
  const tree = node.tryGetConcreteTree(policy, frame);
  const symbols = tree.getDependencies();
  if (tree instanceof ErrorNode || symbols.length === 0) return tree;
  // A conjunction with open variables fails either way; the policy only decides whether the
  // message calls it too complicated or names the variables that sliders could define.
  const failure = policy.validDoubleInequalityVariables(symbols)
    ? errors.complicatedDoubleInequality()
    : errors.tooManyVariables(node.getSliderVariables(policy, tree));
  return failure.setDependencies(symbols);
}
