import { type EvalStrings, variableName } from '../functions';
import { ValueType } from '../types';
import type { Symbols } from './base';
import { type Expression, ScalarExpression } from './expression';
import { FreeVariable } from './freevariable';

/** A loop that depends on one whole number, and is run once for each. */
class RememberedLoop extends ScalarExpression {
  constructor(private readonly _loop: Expression) {
    super([]);
  }

  override scalarEvalExpression(): string {
    const { statements, expression } = this._loop.getEvalStrings();
    const index = variableName(this._loop.getDependencies()[0]);
    const code = [...statements, `return ${expression};`].join('\n');
    const fn = `kept.${variableName(this.tmpVar())}`;
    return `(${fn} ??= loops.remembered((${index}) => { ${code} }))(${index})`;
  }
}

/**
 * The code of a loop's body, without the numbers that are the same in every pass: `before` computes
 * those once, in front of the loop. The symbols are those that the loop changes. When it counts, inner
 * loops that depend on nothing but its index keep their values from call to call.
 */
export function codeOfLoopBody(
  body: Expression,
  symbols: Symbols,
  isCounting = false,
): EvalStrings & { before: string[] } {
  const before: string[] = [];

  function withoutInvariants(node: Expression): Expression {
    if (!symbols.some((symbol) => node.dependsOn(symbol))) {
      if (node.args.length === 0 || node.valueType !== ValueType.Number) return node;
      const { statements, expression } = node.getEvalStrings();
      const symbol = node.tmpVar();
      before.push(...statements, `const ${variableName(symbol)} = ${expression};`);
      return new FreeVariable(symbol);
    }
    if (!(node instanceof ScalarExpression)) return node;
    // An inner loop looks after its own body, which has further symbols.
    if (node.isLoop) {
      return isCounting && node.getDependencies().length === 1 ? new RememberedLoop(node) : node;
    }
    const args = node.args.map(withoutInvariants);
    return args.every((arg, index) => arg === node.args[index]) ? node : node.copyWithArgs(args);
  }

  return { ...withoutInvariants(body).getEvalStrings(), before };
}
