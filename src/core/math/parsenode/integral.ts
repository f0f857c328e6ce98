/*
 * Turns an integral into generated code, or computes it directly through `evaluate`. Generated
 * code wraps the integrand in a counted function and takes one of two paths. When at most one
 * bound can change, an integral function is built once, kept, and called with the other bound;
 * otherwise the quadrature runs anew, with break places computed from the current values.
 */
import { type EvalStrings, literal, variableName } from '../functions';
import { loops } from '../loops';
import { quadOnce } from '../quadrature';
import { findJumps, findMarks } from '../tree-queries/marks';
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
    // A `DummyIndex` brings its own symbol in as a dependency; it is bound here, so the integral
    // must not depend on it. A plain identifier keeps its dependency.
    if (this._differential instanceof DummyIndex) this.removeDependency(this._differential._symbol);
  }

  override get isLoop(): boolean {
    return true;
  }

  override getEvalStrings(): EvalStrings {
    const [from, to, integrand] = this.args.slice(1);
    const symbol = this._differential._symbol;
    const [lower, upper] = [from, to].map((bound) => bound.getEvalStrings());
    const body = codeOfLoopBody(integrand, [symbol]);
    const code = [...body.statements, `return ${body.expression};`].join('\n');
    const fn = `loops.counted((${variableName(symbol)}) => { ${code} })`;
    const statements = [...lower.statements, ...upper.statements, ...body.before];
    if (this._isRunning()) {
      return {
        statements,
        expression: this._codeOfRunning(fn, lower.expression, upper.expression),
      };
    }
    const places: string[] = [];
    for (const line of findJumps(integrand, symbol)) {
      const [constant, slope] = line.map((coefficient) => coefficient.getEvalStrings());
      statements.push(...constant.statements, ...slope.statements);
      // The zero of constant + slope · variable: 6 and -2 give 6 / 2 = 3.
      places.push(`(${constant.expression}) / -(${slope.expression})`);
    }
    return {
      statements,
      expression: `BuiltIn.quad(${fn}, ${lower.expression}, ${upper.expression}, [${places}])`,
    };
  }

  /** Whether nothing but one of the bounds changes from call to call. */
  private _isRunning(): boolean {
    const [, from, to, integrand] = this.args;
    // The kept function captures what it saw on the first call, so an integrand with any other
    // dependency would go on using old values.
    const isFixed = integrand
      .getDependencies()
      .every((dependency) => dependency === this._differential._symbol);
    return isFixed && (from.isConstant || to.isConstant);
  }

  /** What the calls have in common is kept between them. */
  private _codeOfRunning(fn: string, lower: string, upper: string): string {
    const [, from, , integrand] = this.args;
    const marks = findMarks(integrand, this._differential._symbol).map(literal);
    // The kept integral starts at a constant bound. From x to 5 it starts at 5 and runs to x, so
    // the result is negated below.
    const [start, end] = from.isConstant ? [lower, upper] : [upper, lower];
    const integral = `kept.${variableName(this.tmpVar())}`;
    const call = `(${integral} ??= BuiltIn.integralFrom(${fn}, ${start}, [${marks}]))(${end})`;
    return from.isConstant ? call : `(0 - ${call})`;
  }

  /** The integral of a body that depends on nothing but the variable. */
  evaluate(lower: number, upper: number, body: Expression): number {
    const symbol = this._differential._symbol;
    const integrand = body.getCompiledFunction([symbol]).fn;
    return quadOnce(loops.counted(integrand), lower, upper, findMarks(body, symbol));
  }
}
