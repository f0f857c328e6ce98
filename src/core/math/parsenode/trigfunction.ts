import { wrongArity } from '../errormsg';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Base } from './base';
import type { Expression } from './expression';
import { Multiply } from './expressionTypes';
import { NativeFunction } from './nativefunction';

/** Functions of an angle, which the frame's `trigAngleMultiplier` turns into radians. */
export const TrigFunction = {
  create(symbol: string, head: string): typeof NativeFunction {
    return class extends NativeFunction.create(symbol, head, 1) {
      static override getConcreteInvocationTree(
        policy: Policy,
        frame: SymbolFrame,
        args: readonly Expression[],
        name: string,
      ): Base {
        if (args.length < 1) throw wrongArity(name, 1, args.length);
        const multiplier = frame.get('trigAngleMultiplier') as Expression | undefined;
        const [angle, ...others] = args;
        const inRadians = multiplier ? new Multiply([angle, multiplier]) : angle;
        return new this([inRadians, ...others], name).getConcreteTree(policy, frame);
      }

      static override getCacheKeys(): readonly string[] {
        return ['trigAngleMultiplier'];
      }
    };
  },
};
