/*
 * Checks the arguments of a list function while its node is built, so a bad call throws at
 * construction.
 */
import { zeroArgReducer } from '../errormsg';
import { refuseDistribution } from './distribution';
import type { Expression } from './expression';
import { NativeFunction } from './nativefunction';

/** A built-in function that makes one number of a list. */
export class ReducerFunction extends NativeFunction {
  constructor(args: readonly Expression[], name?: string) {
    super(args, name);
    if (args.length === 0) throw zeroArgReducer(this._errorSymbol);
    // Needs the check above, as it reads the first argument; 'length' accepts a distribution even
    // without such a member.
    if (this._symbol !== 'length') refuseDistribution(args[0], this._symbol, this._symbol);
  }
}
