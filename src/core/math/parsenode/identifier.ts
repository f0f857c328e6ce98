/** Names, until the statement is resolved. */
import { latexToIdentifier } from '#core/lib/label';
import { Span } from '../parser/input-span';
import { Expression } from './expression';

export class Identifier extends Expression {
  readonly _symbol: string;

  /** From the LaTeX of the name: `a_{1}` has the symbol `a_1`. */
  constructor(latex: string) {
    const symbol = latexToIdentifier(latex);
    super([], [symbol]);
    this._symbol = symbol;
    this.setInputSpan(Span(latex, 0, latex.length));
  }

  override copyWithArgs(): Identifier {
    return this;
  }

  evaluate(): never {
    throw new Error(`Cannot evaluate undefined variable ${this._symbol}`);
  }
}

/** The answer of the line before. */
export class Ans extends Identifier {}
