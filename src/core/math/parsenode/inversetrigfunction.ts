/*
 * Makes built-in functions whose result is an angle: the arguments go into the call unchanged, and
 * its result is divided by the unit that `withAngles` supplies.
 */
import type { Expression } from './expression';
import { Divide } from './expressionTypes';
import type { NativeFunction } from './nativefunction';
import { withAngles } from './trigfunction';

/** Functions that give an angle. */
export const InverseTrigFunction = {
  create(
    symbol: string,
    head: string,
    optionalArguments: readonly Expression[] = [],
  ): typeof NativeFunction {
    return withAngles(
      symbol,
      head,
      optionalArguments,
      (call, args, unit) => new Divide([call(args), unit]),
    );
  },
};
