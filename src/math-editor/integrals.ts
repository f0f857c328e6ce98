/** The "dx" of an integral, which tells where its limit ends and what belongs to it. */

import { INNER } from './limits';
import type { Rules } from './names';
import {
  beforeBlanks,
  endOfDifferential,
  endsValue,
  isD,
  isSymbol,
  isVariable,
  separates,
  symbolNode,
} from './rows';
import { replace, rowOf, type State } from './state';
import { blockOf, blocksOf, type MathNode, type Row, rowAt } from './tree';
import { writeLatex } from './write';

/**
 * Where the "d" at the end of a block begins if it belongs to an integral further out that still lacks it, as
 * in "x^2d", "1/xd" and "sqrt(x)d".
 */
export function findDifferential({ root, head: { path } }: State): number | false {
  const row = rowAt(root, path);
  const start = row.length - 1;
  if (!isD(row[start]) || !endsValue(row, start) || findIntegral(row, start) >= 0) return false;
  for (let depth = path.length; depth > 0 && INNER.includes(path[depth - 1][1]); depth--) {
    const [node] = path[depth - 1];
    const outer = rowAt(root, path.slice(0, depth - 1));
    if (findIntegral(outer, node) >= 0) return start;
    if (node < outer.length - 1) return false;
  }
  return false;
}

/** The integral that a "dx" at a place in a row belongs to, or -1: the last one before it that has none. */
function findIntegral(row: Row, to: number): number {
  let others = 0;
  for (let at = to - 1; at >= 0; at--) {
    const node = row[at];
    if (isD(node) && endOfDifferential(row.slice(at, to)) > 0) others++;
    else if (node.k === 'big' && node.op === '\\int' && others-- === 0) return at;
  }
  return -1;
}

/** Where "xd" begins in a limit such as that of "int_0^1xd", if the key makes it "xdx". */
export function findIntegrand(state: State, key: string): number | false {
  const row = rowOf(state);
  const last = row.length - 1;
  const variable = findVariable(row, symbolNode(key));
  const start = variable < 0 ? last : variable;
  return isD(row[last]) && endsValue(row, start) && start;
}

/** What is a limit up to the blank. In "int_0^5P_0 e^-kt dt" and "int_0^TI^2 R dt" a factor stands before it. */
const WHOLE_LIMIT = /^[2-9](\\sqrt|[xyz]\^)\{.*\}$/;

/**
 * Ends the upper limit of an integral where the "dx" behind it tells: before the variable that it names, as
 * in "int_0^1xdx", or at the blank in "int_0^2sqrt3 x dx" and "int_0^3x^2 y dy". A limit that the user has
 * ended stays, unless there is nothing else to integrate: "int_0^1x dx".
 */
export function endLimitByVariable(state: State, rules: Rules): State | undefined {
  const { path, at } = state.head;
  const row = rowOf(state);
  const variable = row[at - 1];
  if (!isD(row[at - 2]) || !isVariable(variable)) return undefined;
  const index = findIntegral(row, at - 2);
  const integral = row[index];
  if (integral?.k !== 'big') return undefined;
  const { upper, ended } = integral;
  const last = beforeBlanks(row, at - 2);
  const blank = endOfProduct(row, index + 1);
  const typed = [...upper, ...row.slice(index + 1, blank)];
  const isWhole =
    ended &&
    blank < last &&
    isSymbol(row[blank], '\\space') &&
    !separates(row, blank + 1) &&
    WHOLE_LIMIT.test(writeLatex(typed)) &&
    !holds(typed, variable);
  const isOpen = ended || last === index + 1;
  const end = isWhole ? typed.length : isOpen ? findVariable(upper, variable) : 0;
  if (end < 1 || !endsValue(typed, end)) return undefined;
  const nodes = [{ ...integral, upper: typed.slice(0, end) }, ...typed.slice(end)];
  const { root } = replace(state, { path, from: index, to: blank }, nodes, rules);
  return { root, head: { path, at: at + upper.length - end } };
}

/** The end of the product that begins at a place. */
function endOfProduct(row: Row, from: number): number {
  let at = from;
  while (at < row.length && !separates(row, at)) at++;
  return at;
}

/** Whether a row or anything in it holds a letter. */
function holds(row: Row, letter: MathNode): boolean {
  return row.some(
    (node) => node === letter || blocksOf(node).some((name) => holds(blockOf(node, name)!, letter)),
  );
}

/** Where a variable without an index stands in a row, or -1. */
function findVariable(row: Row, variable: MathNode): number {
  return row.findIndex((node, at) => node === variable && row[at + 1]?.k !== 'scripts');
}
