import { wrongParametrizedReducerArity } from '../errormsg';
import { refuseDistribution } from './distribution';
import type { Expression } from './expression';
import { NativeFunction } from './nativefunction';

/** A built-in function that makes one number of a list and a number. */
export class ParametrizedReducerFunction extends NativeFunction {
  constructor(args: readonly Expression[], name?: string) {
    super(args, name);
    if (this.args.length !== 2) throw wrongParametrizedReducerArity(this._errorSymbol);
    refuseDistribution(args[0], this._symbol, this._errorSymbol);
  }
}
