/** Resolution of the statements that hold an expression or two. */
import {
  Assignment,
  Constant,
  DoubleInequality,
  Equation,
  Identifier,
  Piecewise,
  Regression,
  Simulation,
  SolvedEquation,
} from '#parsenodes';

export function install(): void {
  // The assigned symbol is not part of the result, which is just the tree of the right-hand
  // expression.
  Assignment.prototype._getConcreteTree = function (policy, frame) {
    return this._expression.getConcreteTree(policy, frame);
  };
  Equation.prototype._getConcreteTree = function (policy, frame) {
    return this.asComparator().getConcreteTree(policy, frame);
  };
  // Only the solution is resolved; the symbol and the branch multiplier are carried over
  // unchanged.
  SolvedEquation.prototype._getConcreteTree = function (policy, frame) {
    const solution = this._expression.getConcreteTree(policy, frame);
    return new SolvedEquation(this._symbol, solution, this.branchMultiplier);
  };
  // The fit resolves the sides.
  Regression.prototype._getConcreteTree = function () {
    return new Regression(this._lhs, this._rhs);
  };
  Simulation.prototype._getConcreteTree = function (policy, frame) {
    // A failing rate stays inside the simulation as its argument instead of failing the whole
    // statement.
    return new Simulation(this.fps.tryGetConcreteTree(policy, frame));
  };

  // A bound is undefined wherever the two stand in the wrong order.
  DoubleInequality.prototype._getConcreteTree = function (policy, frame) {
    // Both bounds get the same condition, so they become undefined together: with 5 < x < 2 each
    // one turns into NaN, while with 2 < x < 5 they stay 2 and 5.
    const [lower, upper] = this._expressions.map((bound) =>
      new Piecewise([this._indicator, bound, new Constant(Number.NaN)]).getConcreteTree(
        policy,
        frame,
      ),
    );
    const [first, second] = this._operators;
    return new DoubleInequality([lower, first, new Identifier(this._symbol), second, upper]);
  };
}
