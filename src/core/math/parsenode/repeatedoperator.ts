/** What sums and products share: a loop over the integers between two bounds. */
import { type EvalStrings, variableName } from '../functions';
import { loops } from '../loops';
import { type Expression, ScalarExpression } from './expression';
import { DummyIndex, type FreeVariable } from './freevariable';
import type { Identifier } from './identifier';
import { codeOfLoopBody } from './invariants';

export abstract class RepeatedOperator extends ScalarExpression {
  readonly _index: Identifier | FreeVariable;

  /** The arguments are the index, the lower and the upper bound, and the body. */
  constructor(args: readonly Expression[]) {
    super(args);
    this._index = args[0] as Identifier | FreeVariable;
    this.addDummyDependency(this._index._symbol);
    if (this._index instanceof DummyIndex) this.removeDependency(this._index._symbol);
  }

  /** The result without any terms. */
  abstract get starting_value(): number;
  /** How generated code takes the next term in. */
  abstract get in_place_operator(): string;
  abstract update(accumulator: number, value: number): number;
  /** The result for a body that is constant, from the values of the bounds and the body. */
  abstract evaluateConstant(values: [number, number, number]): number;

  override get isLoop(): boolean {
    return true;
  }

  override getEvalStrings(): EvalStrings {
    const [lower, upper] = this.args.slice(1, 3).map((bound) => bound.getEvalStrings());
    const body = codeOfLoopBody(this.args[3], [this._index._symbol], true);
    const index = variableName(this._index._symbol);
    const first = variableName(this.tmpVar());
    const last = variableName(this.tmpVar());
    const pause = variableName(this.tmpVar());
    const result = variableName(this.tmpVar());
    return {
      statements: [
        ...lower.statements,
        `const ${first} = Math.round(${lower.expression});`,
        ...upper.statements,
        `const ${last} = loops.last(${first}, Math.round(${upper.expression}));`,
        `let ${pause} = loops.pause(${first}, ${last});`,
        `let ${result} = ${pause} !== ${pause} ? NaN : ${this.starting_value};`,
        ...body.before,
        `if (${first} <= ${pause}) for (let ${index} = ${first}; ; ${index}++) {`,
        ...body.statements,
        `${result} ${this.in_place_operator} ${body.expression};`,
        `if (${index} === ${pause}) {`,
        `if (${index} === ${last}) break;`,
        `${pause} = loops.pause(${index} + 1, ${last});`,
        `if (${pause} !== ${pause}) { ${result} = NaN; break; }`,
        '}}',
      ],
      expression: result,
    };
  }

  /** The result for a body that depends on nothing but the index. */
  evaluate(lower: number, upper: number, body: Expression): number {
    const term = body.getCompiledFunction([this._index._symbol]).fn;
    const first = Math.round(lower);
    const last = loops.last(first, Math.round(upper));
    let pause = loops.pause(first, last);
    let result = this.starting_value;
    for (let index = first; index <= pause; index++) {
      result = this.update(result, term(index));
      if (index === last) return result;
      if (index === pause) pause = loops.pause(index + 1, last);
    }
    return Number.isNaN(pause) ? pause : result;
  }
}

/** How many integers lie between the rounded bounds. */
export function countTerms(lower: number, upper: number): number {
  return 1 + Math.round(upper) - Math.round(lower);
}
