/** Definitions of a variable, and those that have a slider. */
import type { Policy } from '../policy';
import { Base, type Symbols } from './base';
import { Constant } from './constant';
import { Equation } from './equation';
import type { Expression } from './expression';
import { Identifier } from './identifier';

export class Assignment extends Base {
  readonly _symbol: string;

  constructor(
    identifier: Identifier,
    readonly _expression: Expression,
  ) {
    super();
    this._symbol = identifier._symbol;
    this.mergeDependencies(_expression);
    this._exports = this.computeExports();
  }

  /** An expression in terms of its own symbol defines nothing. */
  computeExports(): Symbols {
    return this._expression.dependsOn(this._symbol) ? [] : [this._symbol];
  }

  override shouldExportAns(): boolean {
    return true;
  }

  /** Whether the resolved right side still depends on the symbol, so that nothing is assigned. */
  isEquation(concreteTree: Base): boolean {
    return concreteTree.dependsOn(this._symbol);
  }

  asEquation(): Equation {
    const equation = new Equation(new Identifier(this._symbol), this._expression);
    equation.userData = this.userData;
    equation.metaData = this.metaData;
    return equation;
  }

  override shouldPromoteToSlider(policy: Policy): boolean {
    const { _expression } = this;
    return (
      _expression instanceof Constant &&
      !_expression.is_mixed_number &&
      Number.isFinite(_expression.asValue()) &&
      policy.isValidSlider(this._symbol)
    );
  }
}

/** The settings of a slider; those left empty are absent. */
export interface SliderLimits {
  sliderMin?: Expression;
  sliderMax?: Expression;
  sliderSoftMin?: Expression;
  sliderSoftMax?: Expression;
  sliderStep?: Expression;
  /** The slider runs once from its minimum to its maximum. */
  sliderIsPlayingOnce?: boolean;
}

export class Slider extends Assignment {
  constructor(
    readonly sliderAssignment: Assignment,
    readonly limits: SliderLimits,
  ) {
    super(new Identifier(sliderAssignment._symbol), sliderAssignment._expression);
    this._inputSpan = sliderAssignment.getInputSpan();
    for (const limit of [limits.sliderMin, limits.sliderMax, limits.sliderStep]) {
      if (limit) this.mergeDependencies(limit);
    }
    if (limits.sliderIsPlayingOnce) this.addDependency('initialEvaluation');
  }

  override get isSlider(): boolean {
    return true;
  }

  override shouldPromoteToSlider(): boolean {
    return false;
  }
}
