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
import { createEvaluateFunction, type EvalStrings, type Value, variableName } from '../functions';
import { evalStringsOf } from '../parsenode/expression';

/** Nodes whose class computes their value from the values of the arguments. */
export interface Evaluable {
  /**
   * The values must be in the order of the node's arguments.
   */
  evaluate(values: readonly Value[]): Value;
}

/**
 * These declarations only inform the type checker. The method itself is put on the prototypes by
 * `installCode`.
 */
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
  Multiply.prototype.getEvalStrings = codeOfProduct;
  installCode(Divide, 2, ([a, b]) => `(${a} / ${b})`);
  installCode(Exponent, 2, ([base, power]) => `BuiltIn.pow(${base}, ${power})`);
  installCode(RawExponent, 2, plainPower);
  installCode(Negative, 1, ([a]) => `(-${a})`);
  installCode(And, 2, ([a, b]) => `(${a} && ${b})`);
  installCode(Piecewise, 3, ([condition, a, b]) => `(${condition} ? ${a} : ${b})`);
  Piecewise.prototype.getEvalStrings = codeOfPiecewise;
}

/**
 * One template serves both for the code of a node and for its `evaluate`, so the two can't
 * disagree. The arity must match the number of operands that the template reads.
 */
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
  // Only the left side is unrolled. A sum on the right stays one operand with its own parentheses,
  // so a-(b+c) keeps its meaning.
  while (first instanceof Add || first instanceof Subtract) {
    sums.push(first);
    [first] = first.args;
  }
  // The walk goes from the last operator to the first. For a-b+c it collects the addition, then
  // the subtraction; reversed, they give `(a - b + c)`, which is evaluated in the same order as
  // the nested form.
  sums.reverse();
  const { statements, expressions } = evalStringsOf([first, ...sums.map(({ args }) => args[1])]);
  // The operand at index 0 is the innermost left one and has no sign, hence the shift by one.
  const terms = sums.map(
    (sum, index) => `${sum instanceof Add ? '+' : '-'} ${expressions[index + 1]}`,
  );
  return { statements, expression: `(${[expressions[0], ...terms].join(' ')})` };
}

function codeOfProduct(this: Expression): EvalStrings {
  const factors: Expression[] = [];
  let first: Expression = this;
  // As with sums, only the left side is unrolled, and the factors keep their order so that
  // rounding is the same as in the nested product.
  while (first instanceof Multiply) {
    factors.push(first.args[1]);
    [first] = first.args;
  }
  const { statements, expressions } = evalStringsOf([first, ...factors.reverse()]);
  return { statements, expression: `(${expressions.join(' * ')})` };
}

/** A piecewise formula with more parts is no longer nested, or it would be too deep for compilers. */
const MOST_NESTED_PARTS = 50;

function codeOfPiecewise(this: Piecewise): EvalStrings {
  const parts: Piecewise[] = [];
  let rest: Expression = this;
  while (rest instanceof Piecewise) {
    parts.push(rest);
    rest = rest.args[2];
  }
  // With 50 parts or fewer this becomes nested conditional operators; from 51 on it becomes a
  // block of statements.
  if (parts.length <= MOST_NESTED_PARTS) {
    const { statements, expressions } = evalStringsOf(this.args);
    return { statements, expression: this.scalarEvalExpression(expressions) };
  }
  // One name serves as variable and as label, which JavaScript keeps apart.
  const result = variableName(this.tmpVar());
  // The first condition that holds assigns its value and leaves the block, so later parts are not
  // computed. The statements of a part stand before its test, as the condition may need them.
  const lines = parts.flatMap(({ args: [condition, whereTrue] }) => {
    const { statements, expressions } = evalStringsOf([condition, whereTrue]);
    const [test, value] = expressions;
    return [...statements, `if (${test}) { ${result} = ${value}; break ${result}; }`];
  });
  // What remains is no piecewise node but the value for when no condition held. It is assigned
  // last, so every way through the block sets the result.
  const { statements, expression } = rest.getEvalStrings();
  const otherwise = [...statements, `${result} = ${expression};`];
  // The variable is declared outside the labelled block because the expression reads it
  // afterwards.
  return {
    statements: [`let ${result};`, `${result}: {`, ...lines, ...otherwise, '}'],
    expression: result,
  };
}

/** Engines make a product of a square but call a slow routine for a cube. */
function plainPower([base, power]: string[]): string {
  // The base is written three times, so it must be a plain variable: `$x` becomes `($x * $x *
  // $x)`, but a longer expression would be computed three times and keeps `**`.
  const isVariable = /^\$\w+$/.test(base);
  return power === '3' && isVariable ? `(${base} * ${base} * ${base})` : `(${base} ** ${power})`;
}
