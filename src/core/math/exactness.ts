/**
 * How exact the values of a compiled function are, such as those of a curve. Where terms cancel out, nothing but
 * rounding may be left of one: then its sign says nothing, and it may as well be 0. Numbers that are computed once, as
 * the result of a row is, know this themselves: `features/constantcollapsedcopy/rounding.ts`.
 *
 * The code of each compiled function is made once more when that is first asked for, so that each step tells, beside
 * its value, how far rounding can have moved it: by what the step rounds off itself, and by what that of its operands
 * changes in it.
 */
import { closureFunctionWithBuiltIn } from './functions';
import { builtInType } from './parsenode/classdata';
import type { Expression, ScalarExpression } from './parsenode/expression';
import { ValueType } from './types';

export type Computation = (...places: number[]) => number;

const sources = new WeakMap<object, { tree: Expression; symbols: readonly string[] }>();
const errors = new WeakMap<object, Computation>();

/** Notes what a function was compiled from. */
export function noteSource(fn: object, tree: Expression, symbols: readonly string[]): void {
  sources.set(fn, { tree, symbols });
}

/** Tells how exact a function is that calls others. */
export function setError(fn: Computation, error: Computation): void {
  errors.set(fn, error);
}

/** How far rounding can have moved the values of a function, as a function of the same places. */
export function errorOf(fn: Computation): Computation {
  let error = errors.get(fn);
  if (!error) {
    const source = sources.get(fn);
    // Where nothing is known, a value counts as it is.
    error = source ? compileError(source.tree, source.symbols) : () => 0;
    errors.set(fn, error);
  }
  return error;
}

/** Code for what a step may have rounded off its value. The smallest numbers have fewer digits. */
const roundingOf = (value: string) => `2 ** -51 * Math.abs(${value}) + 2 ** -1072`;

/** Code for a value, and for how far it can be off; without the latter it is exact. */
interface Operand {
  value: string;
  error?: string;
}

/** The steps stand in a row, as long sums are nested too deep for compilers. */
function compileError(tree: Expression, symbols: readonly string[]): Computation {
  const steps: string[] = [];
  const nodes = [tree];
  const operands: Operand[] = [nameOf(tree, 0)];
  for (let at = 0; at < nodes.length; at++) {
    const node = nodes[at];
    const { value, error } = operands[at];
    if (!error) continue;
    if (isOperation(node)) {
      const own = node.args.map((arg, index) => nameOf(arg, nodes.length + index));
      nodes.push(...node.args);
      operands.push(...own);
      steps.push(codeOfOperation(node, { value, error }, own));
    } else {
      const { statements, expression } = node.getEvalStrings();
      steps.push(
        `${statements.join('\n')}\nconst ${value} = ${expression}, ${error} = ${roundingOf(value)};`,
      );
    }
  }
  const result = operands[0].error ?? 0;
  return closureFunctionWithBuiltIn(symbols, [...steps.reverse(), `return ${result};`].join('\n'));
}

/** Variables and short numbers are exact. They stand in the code as they do in that of the function. */
function nameOf(node: Expression, at: number): Operand {
  const isExact =
    node.isFreeVariable || (node.isConstant && Number.isSafeInteger(1024 * Number(node.asValue())));
  if (isExact) return { value: node.getEvalStrings().expression };
  return { value: `v${at}`, error: `e${at}` };
}

/** Whether a single value is computed from single values. */
function isOperation(node: Expression): node is ScalarExpression {
  const { isLoop } = node as ScalarExpression;
  return 'evaluate' in node && !isLoop && [node, ...node.args].every(isSingle);
}

function isSingle({ valueType }: Expression): boolean {
  return valueType === ValueType.Number || valueType === ValueType.Bool;
}

/** Rounding can move the places where it jumps, not how high. So it is with all that is exact. */
const round = builtInType('round');

/** They change by as much as their operands. */
const sums = new Set(['Add', 'Subtract', 'Negative', builtInType('mod')]);

function codeOfOperation(
  node: ScalarExpression,
  { value, error }: Operand,
  operands: readonly Operand[],
): string {
  const codeWith = (moved: string, place: number) =>
    node.scalarEvalExpression(operands.map((it, index) => (index === place ? moved : it.value)));
  const own = node.isExact ? '0' : roundingOf(value);
  const changes = operands.map((it, index) => {
    if (!it.error || node.isExact || node.type === round) return '';
    if (sums.has(node.type)) return ` + ${it.error}`;
    // Beyond the domain there is no change.
    const [above, below] = ['+', '-'].map((sign) => {
      const moved = codeWith(`(${it.value} ${sign} ${it.error})`, index);
      return `Math.abs(${moved} - ${value}) || 0`;
    });
    // What is undefined, as the other piece of a function can be, has no error that is a number.
    return ` + (${it.error} ? Math.max(${above}, ${below}) : 0)`;
  });
  return `const ${value} = ${codeWith('', -1)},
    ${error} = ${own}${changes.join('')};`;
}
