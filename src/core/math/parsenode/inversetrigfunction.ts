import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Base } from './base';
import type { Expression } from './expression';
import { Divide } from './expressionTypes';
import { NativeFunction } from './nativefunction';

/** Functions that give an angle, in the unit of the frame's `trigAngleMultiplier`. */
export const InverseTrigFunction = {
  create(
    symbol: string,
    head: string,
    optionalArguments?: readonly Expression[],
  ): typeof NativeFunction {
    return class extends NativeFunction.create(symbol, head, 1, optionalArguments) {
      static override getConcreteInvocationTree(
        policy: Policy,
        frame: SymbolFrame,
        args: readonly Expression[],
        name: string,
      ): Base {
        const multiplier = frame.get('trigAngleMultiplier') as Expression | undefined;
        const angle = new this(args, name);
        const converted = multiplier ? new Divide([angle, multiplier]) : angle;
        return converted.getConcreteTree(policy, frame);
      }

      static override getCacheKeys(): readonly string[] {
        return ['trigAngleMultiplier'];
      }
    };
  },
};
