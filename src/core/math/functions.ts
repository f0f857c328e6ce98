/**
 * Turns generated code into callables.
 *
 * An expression is compiled once and then called many thousands of times. Its code is text, so that
 * it can be sent to another thread and compiled again there. Whoever generates code writes symbols
 * with `variableName` and values with `literal`: no text of a user ever becomes code.
 */
import { BuiltIn } from './builtin';
import { loops } from './loops';
import type { SketchBranch } from './sketch-branch';

/** What an expression can have for a value while it is evaluated. Points and colours are lists. */
export type Value = number | boolean | string | readonly Value[];

export interface CompiledFunction<Result = number> {
  /** The parameters, as the user wrote them. */
  args: string[];
  /** The body. It needs nothing but its parameters and the library. */
  source: string;
  /** The compilation of `args` and `source`; it cannot travel between threads. */
  fn?: (...values: number[]) => Result;
}

/** Generated code that is not yet a function: run the statements, then the expression is the value. */
export interface EvalStrings {
  statements: string[];
  expression: string;
}

/** The name of a symbol in generated code, kept apart from reserved words and from the library. */
export function variableName(symbol: string): string {
  return `$${symbol.replace(/\W/g, (character) => `$${character.charCodeAt(0)}$`)}`;
}

/** Code that gives exactly this value. */
export function literal(value: number | boolean | string): string {
  if (typeof value === 'string') {
    return JSON.stringify(value).replace(/[\u2028\u2029]/g, (character) =>
      character === '\u2028' ? '\\u2028' : '\\u2029',
    );
  }
  return Object.is(value, -0) ? '(-0)' : (value as number) < 0 ? `(${value})` : String(value);
}

/** Compiles the body of a function of these symbols. */
export function closureFunctionWithBuiltIn<Result = number>(
  args: readonly string[],
  source: string,
): (...values: number[]) => Result {
  return compile(args.map(variableName), source);
}

/**
 * The function of a list of values that a class of nodes computes. `template` writes the expression
 * from the code of its operands. It is compiled at the first call.
 */
export function createEvaluateFunction<Result = Value>(
  template: (operands: string[]) => string,
  arity: number,
): (values: readonly Value[]) => Result {
  let compiled: ((values: readonly Value[]) => Result) | undefined;
  return (values) => {
    compiled ??= compile<readonly Value[], Result>(
      ['values'],
      `return ${template(Array.from({ length: arity }, (_, index) => `values[${index}]`))}`,
    );
    return compiled(values);
  };
}

function compile<Argument, Result>(parameters: string[], source: string) {
  const make = new Function(
    'BuiltIn',
    'loops',
    `"use strict"; return (function (${parameters.join(', ')}) { ${source} })`,
  );
  return make(BuiltIn, loops) as (...values: Argument[]) => Result;
}

/** Takes the callable away, so that the record can be posted to another thread. */
export function dehydrateCompiledFunction(compiled: CompiledFunction<unknown>): void {
  delete compiled.fn;
}

export function rehydrateCompiledFunction<Result>(
  compiled: CompiledFunction<Result>,
): asserts compiled is Required<CompiledFunction<Result>> {
  compiled.fn = closureFunctionWithBuiltIn<Result>(compiled.args, compiled.source);
}

export function dehydrateGraphData(branches: readonly SketchBranch[]): void {
  for (const { compiled } of branches) if (compiled) dehydrateCompiledFunction(compiled);
}

export function rehydrateGraphData(branches: readonly SketchBranch[]): void {
  for (const { compiled } of branches) if (compiled) rehydrateCompiledFunction(compiled);
}
