import { Expression } from './expression';

/** A call with prime marks: the argument is the call, the order the number of marks. */
export class Prime extends Expression {
  constructor(
    readonly order: number,
    args: readonly Expression[],
  ) {
    super(args);
  }

  override copyWithArgs(args: readonly Expression[]): Prime {
    return new Prime(this.order, args);
  }
}
