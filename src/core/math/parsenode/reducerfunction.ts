import { zeroArgReducer } from '../errormsg';
import { setClassData } from './classdata';
import type { Expression } from './expression';
import { Reducer, reducerData, refuseDistribution } from './reducer';

/** A built-in function that makes one number of a list. */
export class ReducerFunction extends Reducer {
  static readonly allowDotCalls = true;
  static readonly dotMinArity = 0;
  static readonly dotMaxArity = 0;

  constructor(args: readonly Expression[], name?: string) {
    const { _symbol } = new.target.prototype;
    if (args.length === 0) throw zeroArgReducer(name ?? _symbol);
    if (_symbol !== 'length') refuseDistribution(args[0], _symbol, _symbol);
    super(args);
  }

  static create(symbol: string, head: string): typeof ReducerFunction {
    const created = class extends ReducerFunction {};
    setClassData<ReducerFunction>(created, reducerData(symbol, head, 1));
    return created;
  }
}
