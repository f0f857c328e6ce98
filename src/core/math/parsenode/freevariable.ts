/** The symbols that remain in a resolved tree. Their values come in when the tree is evaluated. */
import { variableName } from '../functions';
import { elementType } from '../types';
import { type Expression, ScalarExpression } from './expression';
import type { List } from './list';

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
export class DummyIndex extends FreeVariable {
  /** What stands for each element of the list in turn. */
  static elementOf(list: Expression, symbol: string): DummyIndex {
    const element = new DummyIndex(symbol);
    element.valueType = elementType(list.valueType);
    return element;
  }
}

/** A column of a table as its headings know it: the number in the row. */
export class ColumnVariable extends FreeVariable {
  constructor(
    symbol: string,
    readonly column: List,
    /** The number, while a single row is computed. */
    readonly element?: Expression,
  ) {
    super(symbol);
  }
}
