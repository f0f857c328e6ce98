/** Feature: what the operators compute, as generated code and as a function of argument values. */
import {
  Add,
  And,
  Divide,
  Exponent,
  Multiply,
  Negative,
  Piecewise,
  RawExponent,
  type ScalarExpression,
  Subtract,
} from '#parsenodes';
import { createEvaluateFunction, type Value } from '../functions';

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

/** Engines make a product of a square but call a slow routine for a cube. */
function plainPower([base, power]: string[]): string {
  const isVariable = /^\$\w+$/.test(base);
  return power === '3' && isVariable ? `(${base} * ${base} * ${base})` : `(${base} ** ${power})`;
}
