import type { Expression } from './expression';
import { FunctionCall } from './functioncall';
import type { Identifier } from './identifier';

/** A call that draws random numbers. Its first argument is the seed, which nobody typed. */
export class SeededFunctionCall extends FunctionCall {
  readonly seed: Expression;

  constructor(name: Identifier | string, args: readonly Expression[]) {
    super(name, args);
    this.seed = args[0];
  }
}
