/*
 * Builds function classes whose calls take the angle unit of the frame into account. The unit is
 * looked up when a call is made concrete, and the conversion then becomes part of the expression
 * tree, so evaluation needs no knowledge of it.
 */
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Base } from './base';
import type { Expression } from './expression';
import { Multiply } from './expressionTypes';
import { NativeFunction } from './nativefunction';

/** Functions of an angle. */
export const TrigFunction = {
  create(symbol: string, head: string): typeof NativeFunction {
    return withAngles(symbol, head, [], (call, args, unit) => {
      const [angle, ...others] = args;
      // Only the first argument is scaled: with a unit of 0.5, an angle of 4 is passed as 2. An
      // empty call goes through unscaled, so that no product is made of a missing angle.
      return call(angle ? [new Multiply([angle, unit]), ...others] : []);
    });
  },
};

/**
 * A function of one argument and perhaps others. `convert` makes its calls where the frame has a
 * `trigAngleMultiplier`, the unit of angles in radians.
 */
export function withAngles(
  symbol: string,
  head: string,
  optionalArguments: readonly Expression[],
  convert: (
    call: (args: readonly Expression[]) => Expression,
    args: readonly Expression[],
    unit: Expression,
  ) => Expression,
): typeof NativeFunction {
  return class extends NativeFunction.create(symbol, head, 1, optionalArguments) {
    static override getConcreteInvocationTree(
      policy: Policy,
      frame: SymbolFrame,
      args: readonly Expression[],
      name: string,
    ): Base {
      const unit = frame.get('trigAngleMultiplier') as Expression | undefined;
      const call = (given: readonly Expression[]) => new this(given, name);
      const node = unit ? convert(call, args, unit) : call(args);
      // The conversion may wrap the call in other nodes, so the whole result is made concrete, not
      // just the call.
      return node.getConcreteTree(policy, frame);
    }

    static override getCacheKeys(): readonly string[] {
      // The tree differs with this frame entry, so the entry has to be named here.
      return ['trigAngleMultiplier'];
    }
  };
}
