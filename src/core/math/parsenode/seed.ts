/**
 * The texts that random numbers are drawn from. Each random call extends the seed of the calculator
 * by a tag and further values, so that it has a stream of its own.
 */
import { type EvalStrings, literal } from '../functions';
import { Expression, evalStringsOf } from './expression';

export class Seed extends Expression {
  readonly _stringValue: string;

  constructor(text: unknown) {
    super([]);
    this._stringValue = String(text);
  }

  override get isString(): boolean {
    return true;
  }

  override copyWithArgs(): Seed {
    return this;
  }

  override asValue(): string {
    return this._stringValue;
  }

  override getEvalStrings(): EvalStrings {
    return { statements: [], expression: literal(this._stringValue) };
  }
}

export class ExtendSeed extends Expression {
  readonly seed: Expression;
  readonly userSeed: Expression;

  /** The arguments are the seed and the value that extends it. */
  constructor(
    readonly tag: string,
    args: readonly Expression[],
  ) {
    super(args);
    [this.seed, this.userSeed] = args;
  }

  override copyWithArgs(args: readonly Expression[]): ExtendSeed {
    return new ExtendSeed(this.tag, args);
  }

  override asValue(): string {
    return `${this.seed.asValue()}::${this.tag}${this.userSeed.asValue()}`;
  }

  override getEvalStrings(): EvalStrings {
    const { statements, expressions } = evalStringsOf(this.args);
    const [seed, userSeed] = expressions;
    return { statements, expression: `(${seed} + ${literal(`::${this.tag}`)} + ${userSeed})` };
  }
}
