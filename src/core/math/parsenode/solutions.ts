/** What analysis puts in place of an equation that it solved and of a regression that it fitted. */
import type { RegressionStatistics } from '../evaluation-state-record';
import type { CompiledFunction } from '../functions';
import { Base, type Symbols } from './base';
import type { Expression } from './expression';
import type { ListNode } from './list';

/** A node that is evaluated through the expression it wraps. */
abstract class Wrapper extends Base {
  protected abstract get wrapped(): Base;

  override getCompiledFunction<Result = number>(
    parameters?: Symbols,
  ): Required<CompiledFunction<Result>> {
    return this.wrapped.getCompiledFunction<Result>(parameters);
  }

  override getCompiledDerivative(): Required<CompiledFunction> {
    return this.wrapped.getCompiledDerivative();
  }
}

/** One element of an equation, a polynomial in the variable for which it was solved. */
export interface SolvedElement {
  /** The difference of the two sides. */
  difference: Expression;
  /** Those that are not 0. Where all of them vanish, any value of the variable solves the equation. */
  coefficients: readonly Expression[];
}

export class SolvedEquation extends Wrapper {
  constructor(
    readonly _symbol: string,
    /** The solution. */
    readonly _expression: Expression,
    /** How many branches of the equation the solution stands for. */
    readonly branchMultiplier: number,
    readonly elements: readonly SolvedElement[] = [],
  ) {
    super();
    this.mergeDependencies(_expression);
  }

  protected override get wrapped(): Base {
    return this._expression;
  }
}

export interface RegressionInfo {
  isModelValid: boolean;
  residualVariable: string;
  residualSuggestionId?: string;
  shouldSuggestLogMode: boolean;
  isLinear: boolean;
  parameterWarning: boolean;
}

export class OptimizedRegression extends Wrapper {
  constructor(
    /** The fitted values by symbol. */
    readonly parameters: ReadonlyMap<string, Expression>,
    readonly residuals: ListNode,
    readonly statistics: RegressionStatistics,
    readonly model: Base,
    readonly info: RegressionInfo,
  ) {
    super();
    this._exports = [info.residualVariable, ...parameters.keys()];
    this.mergeDependencies(model);
  }

  protected override get wrapped(): Base {
    return this.model;
  }
}
