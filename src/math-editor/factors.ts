/**
 * Where an index or a limit ends although no key has left it. A letter that gets an index, an exponent or a
 * bracket of its own begins the next factor, and so does a function: "x_1y_1", "N_0e^-t" and "int_0^xf(t)dt"
 * are typed as they stand in books. The variable of an integral is in none of its limits: "int_0^1xdx".
 *
 * An index may be a word as well, such as that of "x_max^2": it loses only a function that goes on and, behind
 * its first letter, one with an index. A name in use stays whole, such as "v_0y" in "v_0y^2" and "v_0yt_1".
 */
import { nameFunction } from './calling';
import { findIntegral, isTypedLimit, outsideIndex, outsideWithRest } from './leaving';
import { autoWordBefore, BARE_FUNCTIONS, type Rules, WORD_IN_INDEX } from './names';
import { readLatex } from './read';
import {
  beforeBlanks,
  endsValue,
  isD,
  isFunctionWord,
  isSymbol,
  isVariable,
  lettersOf,
  runAround,
  wordStart,
} from './rows';
import { atEnd, isNameSubscript, nodeAround, replace, rowOf, type State } from './state';
import { type MathNode, type Row, replaceNode, replaceRow, rowAt } from './tree';
import { findWord } from './words';
import { writeLatex } from './write';

/** What a letter has for itself. */
const OWN = /[_^'([]/;
const NUMBER = new RegExp(`\\d+(?=[a-zA-Z]+${OWN.source}|[a-zA-Z]*(${BARE_FUNCTIONS}|sqrt)$)`);
const INDEX = new RegExp(`^(${NUMBER.source}|${WORD_IN_INDEX})`);

/** Where the next factor begins if a key tells that, and the keys that make it there. */
export function findNextFactor(state: State, key: string, rules: Rules) {
  const { root, head } = state;
  const { path } = head;
  if (path.length === 0) return undefined;
  const row = rowOf(state);
  if (head.at < row.length) return undefined;
  if (isNameSubscript(root, path)) {
    const text = lettersOf(row, 0, row.length) + key;
    const shortest = INDEX.exec(text)?.[0].length;
    if (shortest === undefined || hasBraces(state)) return undefined;
    let end = row.length;
    const upTo = (at: number) => ({ root: replaceRow(root, path, row.slice(0, at)), head });
    while (end > shortest && !isInUse(upTo(end), rules)) end--;
    return end < row.length
      ? { outside: outsideIndex(upTo(end)), keys: text.slice(end) }
      : undefined;
  }
  const end = isTypedLimit(root, path) ? endOfLimit(state, key, rules) : 0;
  return end > 0 ? { outside: outsideLimit(state, end, rules), keys: key } : undefined;
}

/** The name whose index the cursor is in. */
function nameAround({ root, head: { path } }: State): Row {
  const [at] = path[path.length - 1];
  return rowAt(root, path.slice(0, -1)).slice(at - 1, at + 1);
}

/** Whether braces hold the index together. */
function hasBraces(state: State): boolean {
  const [, index] = nameAround(state);
  return index.k === 'scripts' && !!index.typing;
}

/** Whether the name with all of its index is defined, or stands elsewhere in the formula. */
function isInUse(state: State, rules: Rules): boolean {
  const latex = writeLatex(nameAround(state));
  const [before, behind, ...more] = writeLatex(state.root).split(latex);
  const isDefinedHere = before === '' && /^(\\space)*=/.test(behind);
  return isDefinedHere || more.length > 0 || !!rules.isDefined?.(latex);
}

const CALL = /^((?:[a-zA-Z]|\\[a-z]+)_\{\w+)\}([a-zA-Z]+)(\\left\([a-zA-Z,]+\\right\)(\\space)*)$/;

/** A function keeps all of its index where an equals sign defines it: "v_1x(t)=" is no product, unless x is defined. */
export function defineFunction(state: State, rules: Rules): State | undefined {
  const { root, head } = state;
  if (head.path.length > 0 || head.at < root.length) return undefined;
  const [, name, letters, call] = CALL.exec(writeLatex(root)) ?? [];
  if (!letters || rules.isDefined?.(letters)) return undefined;
  return { ...atEnd(readLatex(`${name}${letters}}${call}=`, rules)), before: state };
}

function endOfLimit(state: State, key: string, rules: Rules): number {
  const row = rowOf(key === '(' ? nameFunction(state, rules) : state);
  const [from] = runAround(row, row.length);
  const letters = lettersOf(row, from, row.length) + key;
  const word = autoWordBefore(letters, letters.length, rules) ?? '';
  const isStructure = findWord(word)?.sign !== undefined;
  const at = isStructure ? row.length + 1 - word.length : wordStart(row, row.length);
  const node = row[at];
  const isFunction = isFunctionWord(node) || (node?.k === 'sym' && node.name === 'first');
  const begins = isStructure || isFunction || (isVariable(node) && OWN.test(key));
  // "L.length" is one value.
  return begins && endsValue(row, at) && !isSymbol(row[at - 1], '.') ? at : 0;
}

/** Behind a limit that ends by itself, and not by a key of the user. */
function outsideLimit(state: State, end: number, rules: Rules): State {
  const { path } = state.head;
  const outside = outsideWithRest(state, end, rules);
  const outer = path.slice(0, -1);
  const [at] = path[outer.length];
  const limits = { ...rowAt(outside.root, outer)[at], ended: true } as MathNode;
  return { ...outside, root: replaceNode(outside.root, outer, at, limits) };
}

/**
 * Ends the upper limit of an integral before the variable that "dx" behind it names, if that stands in it. A
 * limit that the user has ended stays, unless there is nothing else to integrate: "int_0^1x dx".
 */
export function withoutVariableInLimit(state: State, rules: Rules): State | undefined {
  const { root, head } = state;
  const { path, at } = head;
  const row = rowOf(state);
  const variable = row[at - 1];
  if (!isD(row[at - 2]) || !isVariable(variable)) return undefined;
  const around = nodeAround(root, path);
  if (isTypedLimit(root, path) && around?.k === 'big' && around.op === '\\int') {
    const end = Math.min(findVariable(row, variable), at - 2);
    return end > 0 && endsValue(row, end) ? outsideLimit(state, end, rules) : undefined;
  }
  const index = findIntegral(row, at - 2);
  const integral = row[index];
  if (integral?.k !== 'big') return undefined;
  const isEmpty = beforeBlanks(row, at - 2) === index + 1;
  if (!integral.ended && !isEmpty) return undefined;
  const { upper } = integral;
  const end = findVariable(upper, variable);
  if (end < 1 || !endsValue(upper, end)) return undefined;
  const nodes = [{ ...integral, upper: upper.slice(0, end) }, ...upper.slice(end)];
  const moved = replace(state, { path, from: index, to: index + 1 }, nodes, rules);
  return { root: moved.root, head: { path, at: at + nodes.length - 1 } };
}

/** Where a variable without an index stands in a row, or -1. */
function findVariable(row: Row, variable: MathNode): number {
  return row.findIndex((node, at) => node === variable && row[at + 1]?.k !== 'scripts');
}
