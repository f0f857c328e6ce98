/** Comparisons: conditions, inequalities, and equations that are drawn or solved. */
import { type ComparatorOperator, get, table } from '../comparators';
import { createEvaluateFunction, type Value } from '../functions';
import { Base } from './base';
import { type Expression, ScalarExpression } from './expression';
import { Subtract } from './expressionTypes';
import type { Identifier } from './identifier';

export type ComparatorNodeOperator = Exclude<ComparatorOperator, '!='>;

export class BaseComparator extends ScalarExpression {
  /** Positive where the comparison holds, and zero on its border. */
  readonly _difference: Subtract;

  constructor(args: readonly Expression[]) {
    super(args);
    const [left, right] = args;
    const isLess = this.operator !== undefined && table[this.operator].direction === -1;
    this._difference = new Subtract(isLess ? [right, left] : [left, right]);
  }

  override get operator(): ComparatorNodeOperator | undefined {
    return undefined;
  }

  /** Makes the class of one operator; `compiledOperator` is how generated code writes it. */
  static create(
    operator: ComparatorNodeOperator,
    compiledOperator: string = operator,
  ): typeof BaseComparator {
    const type = `Comparator['${operator}']`;
    const compare = ([left, right]: string[]) => `(${left} ${compiledOperator} ${right})`;
    const evaluate = createEvaluateFunction<boolean>(compare, 2);
    return class extends BaseComparator {
      override get type(): string {
        return type;
      }
      override get operator(): ComparatorNodeOperator {
        return operator;
      }
      override isInequality(): boolean {
        return table[operator].direction !== 0;
      }
      override scalarEvalExpression(operands: string[]): string {
        return compare(operands);
      }
      override evaluate(values: readonly Value[]): boolean {
        return evaluate(values);
      }
    };
  }

  /** The comparison of two values. */
  evaluate(_values: readonly Value[]): boolean {
    throw new Error('Programming Error: a comparator without operator');
  }
}

export const Comparator: Readonly<Record<ComparatorNodeOperator, typeof BaseComparator>> = {
  '<': BaseComparator.create('<'),
  '>': BaseComparator.create('>'),
  '<=': BaseComparator.create('<='),
  '>=': BaseComparator.create('>='),
  '=': BaseComparator.create('=', '==='),
};

/** The parts as written: lower expression, operator, identifier, operator, upper expression. */
export type DoubleInequalityParts = [
  Expression,
  ComparatorNodeOperator,
  Identifier,
  ComparatorNodeOperator,
  Expression,
];

/** The band between two bounds, such as a < x < b. */
export class DoubleInequality extends Base {
  readonly args: DoubleInequalityParts;
  readonly _symbol: string;
  readonly _operators: [ComparatorNodeOperator, ComparatorNodeOperator];
  readonly _expressions: [Expression, Expression];
  /** Compares the outer expressions: where it fails there is no band. */
  readonly _indicator: BaseComparator;

  constructor(parts: DoubleInequalityParts) {
    super();
    const [lower, first, identifier, second, upper] = parts;
    this.args = parts;
    this._symbol = identifier._symbol;
    this._operators = [first, second];
    this._expressions = [lower, upper];
    const isInclusive = table[first].inclusive && table[second].inclusive;
    const operator = get(isInclusive, table[first].direction) as ComparatorNodeOperator;
    this._indicator = new Comparator[operator]([lower, upper]);
    this.addDependency(this._symbol);
    this.mergeDependencies(lower, upper);
  }

  override isInequality(): boolean {
    return true;
  }

  override isShadeBetween(): boolean {
    return true;
  }
}
