import { BuiltIn } from '../builtin';
import { type EvalStrings, variableName } from '../functions';
import { loops } from '../loops';
import { type Expression, ScalarExpression } from './expression';
import { DummyIndex, type FreeVariable } from './freevariable';
import type { Identifier } from './identifier';
import { codeOfLoopBody } from './invariants';

export class Integral extends ScalarExpression {
  readonly _differential: Identifier | FreeVariable;

  /** The arguments are the variable, the lower and the upper bound, and the integrand. */
  constructor(args: readonly Expression[]) {
    super(args);
    this._differential = args[0] as Identifier | FreeVariable;
    this.addDummyDependency(this._differential._symbol);
    if (this._differential instanceof DummyIndex) this.removeDependency(this._differential._symbol);
  }

  override get type(): string {
    return 'Integral';
  }

  override getEvalStrings(): EvalStrings {
    const [lower, upper] = this.args.slice(1, 3).map((bound) => bound.getEvalStrings());
    const body = codeOfLoopBody(this.args[3], [this._differential._symbol]);
    const integrand = [...body.statements, `return ${body.expression};`].join('\n');
    const variable = variableName(this._differential._symbol);
    return {
      statements: [...lower.statements, ...upper.statements, ...body.before],
      expression: `BuiltIn.quad(loops.counted((${variable}) => { ${integrand} }), ${lower.expression}, ${upper.expression})`,
    };
  }

  /** The integral of a body that depends on nothing but the variable. */
  evaluate(lower: number, upper: number, body: Expression): number {
    const integrand = body.getCompiledFunction([this._differential._symbol]).fn;
    return BuiltIn.quad(loops.counted(integrand), lower, upper);
  }
}
