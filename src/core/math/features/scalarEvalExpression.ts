/** Feature: what the operators compute, as generated code and as a function of argument values. */
import {
  Add,
  And,
  Divide,
  Exponent,
  type Expression,
  Multiply,
  Negative,
  Piecewise,
  RawExponent,
  type ScalarExpression,
  Subtract,
} from '#parsenodes';
import { createEvaluateFunction, type EvalStrings, type Value } from '../functions';
import { evalStringsOf } from '../parsenode/expression';

/** Nodes whose class computes their value from the values of the arguments. */
export interface Evaluable {
  evaluate(values: readonly Value[]): Value;
}

declare module '#core/math/parsenode/expressionTypes' {
  interface Add extends Evaluable {}
  interface Subtract extends Evaluable {}
  interface Multiply extends Evaluable {}
  interface Divide extends Evaluable {}
  interface Exponent extends Evaluable {}
  interface Negative extends Evaluable {}
  interface And extends Evaluable {}
}
declare module '#core/math/parsenode/piecewise' {
  interface Piecewise extends Evaluable {}
}

export function install(): void {
  installCode(Add, 2, ([a, b]) => `(${a} + ${b})`);
  installCode(Subtract, 2, ([a, b]) => `(${a} - ${b})`);
  Add.prototype.getEvalStrings = codeOfSum;
  Subtract.prototype.getEvalStrings = codeOfSum;
  installCode(Multiply, 2, ([a, b]) => `(${a} * ${b})`);
  installCode(Divide, 2, ([a, b]) => `(${a} / ${b})`);
  installCode(Exponent, 2, ([base, power]) => `BuiltIn.pow(${base}, ${power})`);
  installCode(RawExponent, 2, plainPower);
  installCode(Negative, 1, ([a]) => `(-${a})`);
  installCode(And, 2, ([a, b]) => `(${a} && ${b})`);
  installCode(Piecewise, 3, ([condition, a, b]) => `(${condition} ? ${a} : ${b})`);
}

function installCode(
  { prototype }: { prototype: ScalarExpression & Evaluable },
  arity: number,
  code: (operands: string[]) => string,
): void {
  prototype.scalarEvalExpression = code;
  prototype.evaluate = createEvaluateFunction(code, arity);
}

/** Without parentheses between the terms: those of a long sum are nested too deep for compilers. */
function codeOfSum(this: Expression): EvalStrings {
  const sums: Expression[] = [];
  let first: Expression = this;
  while (first instanceof Add || first instanceof Subtract) {
    sums.push(first);
    [first] = first.args;
  }
  sums.reverse();
  const { statements, expressions } = evalStringsOf([first, ...sums.map(({ args }) => args[1])]);
  const terms = sums.map(
    (sum, index) => `${sum instanceof Add ? '+' : '-'} ${expressions[index + 1]}`,
  );
  return { statements, expression: `(${[expressions[0], ...terms].join(' ')})` };
}

/** Engines make a product of a square but call a slow routine for a cube. */
function plainPower([base, power]: string[]): string {
  const isVariable = /^\$\w+$/.test(base);
  return power === '3' && isVariable ? `(${base} * ${base} * ${base})` : `(${base} ** ${power})`;
}
