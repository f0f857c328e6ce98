/** Points and their coordinates. */
import type { DragMode } from '#core/lib/dragmode';
import type { MoveStrategy } from '../evaluation-state-record';
import type { EvalStrings } from '../functions';
import type { GraphingPolicy } from '../policy';
import type { Base } from './base';
import { type Expression, evalStringsOf, ScalarExpression } from './expression';

/** The arguments are the two coordinates, or three for a point in space. */
export class OrderedPair extends ScalarExpression {
  asArray(): [number, number] {
    return [Number(this.args[0].asValue()), Number(this.args[1].asValue())];
  }

  override asValue(): [number, number] {
    return this.asArray();
  }

  /** Not for the parameter of a parametric curve. */
  override getSliderVariables(policy: GraphingPolicy, concreteTree: Base): string[] {
    return super
      .getSliderVariables(policy, concreteTree)
      .filter((symbol) => !policy.validParametricVariable(symbol));
  }

  override scalarEvalExpression(operands: string[]): string {
    return `[${operands.join(', ')}]`;
  }
}

/** A point that the user can drag. */
export class MovablePoint extends OrderedPair {
  constructor(
    coordinates: readonly Expression[],
    readonly moveStrategy: MoveStrategy,
    readonly defaultDragMode: DragMode,
  ) {
    super(coordinates);
  }

  override get isMovablePoint(): boolean {
    return true;
  }

  override copyWithArgs(args: readonly Expression[]): MovablePoint {
    return new MovablePoint(args, this.moveStrategy, this.defaultDragMode);
  }
}

/** A coordinate of a point: 1 is x, 2 is y. */
export class OrderedPairAccess extends ScalarExpression {
  readonly point: Expression;
  readonly index: Expression;

  constructor(args: readonly Expression[]) {
    super(args);
    [this.point, this.index] = args;
  }

  override getEvalStrings(): EvalStrings {
    const { statements, expressions } = evalStringsOf([this.index, this.point]);
    return { statements, expression: `(${expressions[1]}[${expressions[0]} - 1] ?? NaN)` };
  }
}
