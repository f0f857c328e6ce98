/**
 * Where typing leaves a block by itself: the block is complete, and the next key means what comes
 * behind the structure. "x^2+1" goes on behind the power, and so does "x^2 dx"; "sin^2(x)" with the
 * argument of the sine and "d/dx x^2" with what is derived.
 */
import { cut } from './brackets';
import { isPower } from './calling';
import type { Rules } from './names';
import {
  beforeBlanks,
  endOfDifferential,
  endsValue,
  isD,
  isFunctionWord,
  isLetter,
  isNumberPart,
  isSymbol,
  lettersOf,
  withoutBrackets,
} from './rows';
import {
  besides,
  insert,
  isNameSubscript,
  moveTo,
  nodeAround,
  placeIn,
  replace,
  rowOf,
  type State,
} from './state';
import { meaningOfTyped, type SymbolKind, symbolOf, symbolOfWord } from './symbols';
import { type BlockName, type Path, type Row, replaceRow, rowAt } from './tree';

/** Keys that go on with what stands before them; all others begin something new. */
const GOES_ON = /[-+=<>*/^_',.!)\]}:;%~]/;

/** "x^2+1" and "x^2*3". */
const SCRIPTS: readonly BlockName[] = ['sup', 'sub'];

/** What stands between expressions stands in none of these: "1/2<x" and "(1/2,t^2)". */
const EXPRESSIONS: readonly BlockName[] = ['sup', 'sub', 'den', 'arg'];
const BETWEEN: ReadonlySet<SymbolKind> = new Set(['relation', 'comma', 'colon']);

/** Out of the index of a variable, which takes nothing but letters and digits. */
export function outsideIndex(state: State): State {
  const { root, head } = state;
  return isNameSubscript(root, head.path) ? { root, head: besides(head.path, 1) } : state;
}

/** Behind an index of which part is selected: no structure in it can take that in. */
export function besideIndex(state: State, path: Path): State {
  return { root: state.root, head: besides(path, 1) };
}

/** Out of the blocks that a key does not belong into any more. */
export function outsideFinished(state: State, key: string, rules: Rules): State {
  const { root, head } = state;
  const { path } = head;
  const row = rowOf(state);
  if (path.length === 0 || head.at === 0 || head.at < row.length) return state;
  const [, block] = path[path.length - 1];
  const end = beforeBlanks(row, row.length);
  const { kind } = symbolOf(meaningOfTyped(key));
  if (EXPRESSIONS.includes(block) || isTypedLimit(root, path)) {
    const derivative = block === 'den' ? outsideDerivative(state, key, rules) : state;
    if (derivative !== state) return derivative;
    const isDots = key === '.' && isSymbol(row[end - 1], '.') && isSymbol(row[end - 2], '.');
    const isApart = end < row.length && endsValue(row, end) && !goesOnBehindBlank(block, key);
    if (isApart && key === ' ') return state;
    if (BETWEEN.has(kind) || isApart || (isDots && end > 2)) {
      return outsideFinished(outsideWithRest(state, isDots ? end - 2 : end, rules), key, rules);
    }
  }
  const leaves =
    (state.last === 'closed a bracket' && isEndedByBracket(block, row.slice(0, end), key)) ||
    (kind === 'operator' && SCRIPTS.includes(block)) ||
    (key === '{' && block === 'sup' && endsValue(row, end)) ||
    (!GOES_ON.test(key) && !/\w/.test(key) && isComplete(root, path, row)) ||
    (/[a-zA-Z]/.test(key) && isNumberOfName(root, path, row));
  if (!leaves) return kind === 'variable' ? withDifferential(state, key, rules) : state;
  const outside = outsideWithRest(state, end, rules);
  // "e^x^2+1" only leaves the inner one.
  const leavesOne = SCRIPTS.includes(block) && end === row.length;
  return leavesOne ? outside : outsideFinished(outside, key, rules);
}

/** The same behind a blank. Formulas typed with blanks mean what they say: "5/9 * F - 3" and "x^2 / 4". */
function goesOnBehindBlank(block: BlockName, key: string): boolean {
  const isOutside = block === 'den' ? /[-+*/.]/ : block === 'sup' ? /[/.]/ : /\./;
  return GOES_ON.test(key) && !isOutside.test(key);
}

/** Where a whole structure goes that one key inserts: behind what a bracket has just ended. */
export function outsideClosed(state: State, rules: Rules): State {
  return state.last === 'closed a bracket' ? outsideFinished(state, 'a', rules) : state;
}

/** Out of a block from its end. What was typed there behind a place comes along, such as blanks. */
export function outsideWithRest(state: State, end: number, rules: Rules): State {
  const { path } = state.head;
  const row = rowOf(state);
  const outside = enterArgument(state) ?? moveTo(state, besides(path, 1));
  const kept = withoutBrackets(row.slice(0, end));
  const left = { ...outside, root: replaceRow(outside.root, path, kept) };
  return end === row.length ? left : insert(left, row.slice(end), rules);
}

/** Out of the power of a function or the base of a logarithm, into the empty bracket that waits behind it. */
export function enterArgument(state: State): State | undefined {
  const { root, head } = state;
  if (head.path.length === 0 || !isScriptOfName(root, head.path)) return undefined;
  const { path, at } = besides(head.path, 1);
  const next = rowAt(root, path)[at];
  if (next?.k !== 'fence' || next.body.length > 0) return undefined;
  return {
    ...moveTo(state, placeIn(root, path, at, 'body', 'start')),
    last: 'entered an argument',
  };
}

/**
 * Whether the bracket just closed around a whole block ends it. An exponent or a root holds no more, as
 * in text: "e^(a-b)t" and "sqrt(a+5)/3", but "sqrt(x^2)^2". A denominator ends where the bracket would
 * say nothing otherwise: "1/(x-2)+3" and "1/(2n)x", but not "1/(x+1)(x-1)".
 */
function isEndedByBracket(block: BlockName, row: Row, key: string): boolean {
  const content = withoutBrackets(row);
  if (content === row || !EXPRESSIONS.includes(block) || /[ ^_']/.test(key)) return false;
  if (block === 'arg') return true;
  if (/[!.]/.test(key)) return false;
  const isOneTerm = !content.some((it, at) => at > 0 && it.k === 'sym' && /^[-+]$/.test(it.c));
  return block !== 'den' || isOneTerm || /[-+/)\]}]/.test(key);
}

/**
 * "dx" belongs to the integral that still lacks it: the letter that completes it takes the "d" along out
 * of "x^2d", "1/xd" and "sqrt(x)d".
 */
function withDifferential(state: State, key: string, rules: Rules): State {
  const { root, head } = state;
  const { path } = head;
  const row = rowOf(state);
  const before = row.length - 1;
  // "de" may as well begin "det".
  if (!isD(row[before]) || !endsValue(row, before) || rules.beginnings.has(`d${key}`)) return state;
  for (let depth = path.length; depth > 0 && INTEGRAND.includes(path[depth - 1][1]); depth--) {
    const [node] = path[depth - 1];
    const outer = rowAt(root, path.slice(0, depth - 1));
    if (findIntegral(outer, node) >= 0) {
      let now = state;
      while (now.head.path.length >= depth) {
        now = outsideWithRest(now, rowOf(now).length - 1, rules);
      }
      return now;
    }
    if (node < outer.length - 1) break;
  }
  return state;
}

const INTEGRAND: readonly BlockName[] = ['sup', 'den', 'arg'];

/** The integral that a "dx" at a place in a row belongs to, or -1: the last one before it that has none. */
export function findIntegral(row: Row, to: number): number {
  let others = 0;
  for (let at = to - 1; at >= 0; at--) {
    const node = row[at];
    if (isD(node) && endOfDifferential(row.slice(at, to)) > 0) others++;
    else if (node.k === 'big' && node.op === '\\int' && others-- === 0) return at;
  }
  return -1;
}

/** Whether an argument is due: behind the exponent of a function, the base of a logarithm, a limit. */
function isComplete(root: Row, path: Path, row: Row): boolean {
  return endsValue(row, row.length) && (isTypedLimit(root, path) || isScriptOfName(root, path));
}

/** Whether "_" and "^" led to the upper limit of a sum. */
export function isTypedLimit(root: Row, path: Path): boolean {
  const around = nodeAround(root, path);
  return around?.k === 'big' && path[path.length - 1][1] === 'upper' && around.typing === true;
}

/** "sin^2x" and "log_2x". */
function isNumberOfName(root: Row, path: Path, row: Row): boolean {
  if (!isScriptOfName(root, path)) return false;
  if (path[path.length - 1][1] === 'sub') return row.every(isNumberPart);
  return isPower(row);
}

/** Whether a block is the exponent of a function or the base of a logarithm. */
function isScriptOfName(root: Row, path: Path): boolean {
  const [node, block] = path[path.length - 1];
  const base = rowAt(root, path.slice(0, -1))[node - 1];
  const isName = isFunctionWord(base) || (base?.k === 'sym' && base.name);
  return SCRIPTS.includes(block) && !!isName;
}

/**
 * Behind "d/dx", with the letters that could have become a longer name: "d/dt" may go on as
 * "d/dtheta" or as "d/dt h(t)", and "d/de" as "d/det(A)".
 */
function outsideDerivative(state: State, key: string, rules: Rules): State {
  const { path } = state.head;
  const den = rowOf(state);
  const fraction = nodeAround(state.root, path);
  const end = endOfDifferential(den);
  const letters = den.slice(end);
  if (fraction?.k !== 'frac' || end === 0 || !letters.every(isLetter)) return state;
  if (fraction.num.length !== 1 || endOfDifferential([...fraction.num, den[1]]) === 0) return state;
  if (letters.length === 0 && GOES_ON.test(key)) return state;
  if (den.every(isLetter)) {
    const name = lettersOf(den, 0, den.length);
    if (rules.names.has(name) || (/[a-zA-Z]/.test(key) && mayGrow(name + key, rules))) return state;
  }
  const outer = path.slice(0, -1);
  const [at] = path[path.length - 1];
  const derivative = { ...fraction, den: cut(den, 0, end, rules) };
  const rest = cut(den, end, den.length, rules);
  return replace(state, { path: outer, from: at, to: at + 1 }, [derivative, ...rest], rules);
}

/** Whether a denominator such as "dth" may still become one name, or "d" and a Greek variable. */
function mayGrow(letters: string, rules: Rules): boolean {
  const variable = letters.slice(1);
  return (
    rules.beginnings.has(letters) ||
    rules.autoWords.some(
      (word) => word.startsWith(variable) && symbolOfWord(word)?.kind === 'variable',
    )
  );
}
