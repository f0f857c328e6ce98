/** The symbols that remain in a resolved tree. Their values come in when the tree is evaluated. */
import { variableName } from '../functions';
import { ScalarExpression } from './expression';

export class FreeVariable extends ScalarExpression {
  readonly _symbol: string;

  constructor(symbol: string) {
    super([]);
    this._symbol = symbol;
    this.addDependency(symbol);
  }

  override get isFreeVariable(): boolean {
    return true;
  }

  override copyWithArgs(): FreeVariable {
    return this;
  }

  override scalarEvalExpression(): string {
    return variableName(this._symbol);
  }
}

/** The index of a sum or product, the variable of an integral, or the element of a list. */
export class DummyIndex extends FreeVariable {}
