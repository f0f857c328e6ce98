/** The call of a function by its name. */
import { Expression } from './expression';
import { Identifier } from './identifier';

export class FunctionCall extends Expression {
  readonly _identifier: Identifier;
  readonly _symbol: string;

  constructor(name: Identifier | string, args: readonly Expression[]) {
    super(args);
    this._identifier = typeof name === 'string' ? new Identifier(name) : name;
    this._symbol = this._identifier._symbol;
    // The function's own name counts as a dependency, besides whatever the arguments bring.
    this.addDependency(this._symbol);
  }

  override copyWithArgs(args: readonly Expression[]): FunctionCall {
    // Building through `this.constructor` keeps a subclass's type; the identifier is made anew
    // from the symbol.
    return new (this.constructor as typeof FunctionCall)(this._symbol, args);
  }
}
