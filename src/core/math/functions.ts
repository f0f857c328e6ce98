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
  /** The body. It needs nothing but its parameters, the library and `kept`, what it keeps itself. */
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
  const { fn, evaluateAll } = compile<number, Result>(args.map(variableName), source);
  loopsOf.set(fn, evaluateAll);
  return fn;
}

/** Calls a function for places that are given by a list for each of its parameters. */
type Loop = (values: Float64Array, start: number, end: number, ...places: Float64Array[]) => void;

const loopsOf = new WeakMap<object, Loop>();

/**
 * Writes the values of a function at the places from `start` to `end` into a list. Compiled functions come
 * with a loop of their own, of which the platform makes them part: that is much faster than calls from
 * outside.
 */
export function evaluateAll(
  fn: (x: number, y: number) => number,
  values: Float64Array,
  start: number,
  end: number,
  xs: Float64Array,
  ys = xs,
): void {
  const loop = loopsOf.get(fn);
  if (loop) loop(values, start, end, xs, ys);
  else for (let index = start; index < end; index++) values[index] = fn(xs[index], ys[index]);
}

/**
 * The function of a list of values that a class of nodes computes. `template` writes the expression
 * from the code of its operands. It is compiled at the first call.
 */
export function createEvaluateFunction<Result = Value>(
  template: (operands: string[]) => string,
  arity: number,
): (values: readonly Value[]) => Result {
  let compiled: ((operands: readonly Value[]) => Result) | undefined;
  return (values) => {
    compiled ??= compile<readonly Value[], Result>(
      ['operands'],
      `return ${template(Array.from({ length: arity }, (_, index) => `operands[${index}]`))}`,
    ).fn;
    return compiled(values);
  };
}

interface Compilation<Argument, Result> {
  fn: (...values: Argument[]) => Result;
  evaluateAll: Loop;
}

type Make = (
  library: typeof BuiltIn,
  loopLibrary: typeof loops,
  fractions: readonly number[],
) => unknown;

/** By code. The platform optimizes what it has made from one of them only once. */
const compilations = new Map<string, Make>();
const mostCompilations = 2000;

/** Texts, which stay as they are, fractions, and the names of helper variables. */
const variableParts = /"(?:[^"\\]|\\.)*"|(?<![\w$.])\d+(?:\.\d+(?:e[+-]\d+)?|e-\d+)|\$tmp\d+/g;

/**
 * While a slider moves, the code of what uses it differs only in fractions, and in the names of helper
 * variables, which are always new. Both are kept out of the code, so that it is compiled only once.
 */
function compile<Argument, Result>(
  parameters: readonly string[],
  source: string,
): Compilation<Argument, Result> {
  const names = new Map<string, string>();
  const fractions: number[] = [];
  const generalize = (code: string) =>
    code.replace(variableParts, (part) => {
      if (part.startsWith('"')) return part;
      if (!part.startsWith('$')) return `fractions[${fractions.push(Number(part)) - 1}]`;
      if (!names.has(part)) names.set(part, `$tmp${names.size}`);
      return names.get(part)!;
    });
  const list = parameters.map(generalize);
  const code = `"use strict";
    const kept = {};
    const fn = (function (${list.join(', ')}) { ${generalize(source)} });
    const evaluateAll = function (${['values', 'start', 'end', ...list].join(', ')}) {
      for (let i = start; i < end; i++) values[i] = fn(${list.map((name) => `${name}[i]`).join(', ')});
    };
    return { fn, evaluateAll };`;
  // In parentheses, the function is compiled now and not at its first call: here, code that is too deep
  // fails where the failure can be told.
  let make = compilations.get(code);
  if (!make) {
    if (compilations.size >= mostCompilations) compilations.clear();
    make = new Function('BuiltIn', 'loops', 'fractions', code) as Make;
    compilations.set(code, make);
  }
  return make(BuiltIn, loops, fractions) as Compilation<Argument, Result>;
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
