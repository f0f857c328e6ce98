import { wrongParametrizedReducerArity } from '../errormsg';
import { setClassData } from './classdata';
import type { Expression } from './expression';
import { Reducer, reducerData, refuseDistribution } from './reducer';

/** A built-in function that makes one number of a list and a number. */
export class ParametrizedReducerFunction extends Reducer {
  static readonly allowDotCalls = true;
  static readonly dotMinArity: number = 1;
  static readonly dotMaxArity = 1;

  /** Stands for the number where only a list is given. */
  declare readonly _optionalArgument?: Expression;

  constructor(args: readonly Expression[], name?: string) {
    const { _symbol, _optionalArgument } = new.target.prototype;
    const all = args.length < 2 && _optionalArgument ? [...args, _optionalArgument] : args;
    if (all.length !== 2) throw wrongParametrizedReducerArity(name ?? _symbol);
    refuseDistribution(all[0], _symbol, name ?? _symbol);
    super(all);
  }

  static create(
    symbol: string,
    head: string,
    optionalArgument?: Expression,
  ): typeof ParametrizedReducerFunction {
    const created = class extends ParametrizedReducerFunction {
      static override readonly dotMinArity = optionalArgument ? 0 : 1;
    };
    setClassData<ParametrizedReducerFunction>(created, {
      ...reducerData(symbol, head, 2),
      _optionalArgument: optionalArgument,
    });
    return created;
  }
}
