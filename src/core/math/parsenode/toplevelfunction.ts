import { unexpectedSymbol } from '../errormsg';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Expression } from './expression';
import { NativeFunction } from './nativefunction';

/** A name that can only stand at the head of a statement. It has no nodes. */
export class TopLevelFunction extends NativeFunction {
  static override getConcreteInvocationTree(
    _policy: Policy,
    _frame: SymbolFrame,
    _args: readonly Expression[],
    name: string,
  ): never {
    throw unexpectedSymbol(name);
  }
}
