import { type EvalStrings, variableName } from '../functions';
import { ValueType } from '../types';
import type { Symbols } from './base';
import { type Expression, ScalarExpression } from './expression';
import { FreeVariable } from './freevariable';

/**
 * The code of a loop's body, without the numbers that are the same in every pass: `before` computes
 * those once, in front of the loop. The symbols are those that the loop changes.
 */
export function codeOfLoopBody(
  body: Expression,
  symbols: Symbols,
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
    // An inner loop looks after its own body, which has further symbols.
    const isPlain = node instanceof ScalarExpression && node.getDummyDependencies().length === 0;
    if (!isPlain) return node;
    const args = node.args.map(withoutInvariants);
    return args.every((arg, index) => arg === node.args[index]) ? node : node.copyWithArgs(args);
  }

  return { ...withoutInvariants(body).getEvalStrings(), before };
}
