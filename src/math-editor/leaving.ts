/**
 * Where typing leaves a block by itself: the block is complete, and the next key means what comes
 * behind the structure. "x^2+1" goes on behind the power, and so does "x^2 dx"; "sin^2(x)" with the
 * argument of the sine and "d/dx x^2" with what is derived.
 */
import { cut } from './brackets';
import type { Rules } from './names';
import {
  beforeBlanks,
  endOfDifferential,
  endsValue,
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
    const isApart = end < row.length && !GOES_ON.test(key) && endsValue(row, end);
    if (isApart && key === ' ') return state;
    if (BETWEEN.has(kind) || isApart || (isDots && end > 2)) {
      return outsideFinished(outsideWithRest(state, isDots ? end - 2 : end, rules), key, rules);
    }
  }
  const leaves =
    (kind === 'operator' && SCRIPTS.includes(block)) ||
    (key === '{' && block === 'sup' && endsValue(row, end)) ||
    (!GOES_ON.test(key) && !/\w/.test(key) && isComplete(root, path, row)) ||
    (/[a-zA-Z]/.test(key) && isNumberOfName(root, path, row)) ||
    isEndedByBracket(root, path, row.slice(0, end), key);
  return leaves ? outsideWithRest(state, end, rules) : state;
}

/** Out of a block from its end. What was typed there behind a place comes along, such as blanks. */
function outsideWithRest(state: State, end: number, rules: Rules): State {
  const { path } = state.head;
  const row = rowOf(state);
  const { root, head } = moveTo(state, besides(path, 1));
  const kept = row.slice(0, end);
  const left = { root: replaceRow(root, path, withoutBrackets(kept)), head };
  return end === row.length ? left : insert(left, row.slice(end), rules);
}

/**
 * Whether the bracket around a whole block ends it. It does where it would say nothing otherwise, as in
 * "sqrt(x)+1", "e^(-x)(x+1)" and "1/(x-2)+3". It does not in "1/(x+1)(x-1)", "e^(a-b)t" or "x^(a+b)^2".
 */
function isEndedByBracket(root: Row, path: Path, row: Row, key: string): boolean {
  const [, block] = path[path.length - 1];
  const content = withoutBrackets(row);
  if (content === row || !EXPRESSIONS.includes(block) || /[ ^_'!.]/.test(key)) return false;
  const isOneTerm = !content.some((it, at) => at > 0 && it.k === 'sym' && /^[-+]$/.test(it.c));
  if (isOneTerm || /[-+)\]}]/.test(key) || isScriptOfName(root, path)) return true;
  // A root is typed like a function, and "dx" belongs to the integral.
  return block === 'arg' ? /\w/.test(key) : key === 'd' && isIntegrated(root, path);
}

function isIntegrated(root: Row, path: Path): boolean {
  return path.some(([node], depth) =>
    rowAt(root, path.slice(0, depth)).some(
      (it, at) => at < node && it.k === 'big' && it.op === '\\int',
    ),
  );
}

/** Whether an argument is due: behind the exponent of a function, the base of a logarithm, a limit. */
function isComplete(root: Row, path: Path, row: Row): boolean {
  return endsValue(row, row.length) && (isTypedLimit(root, path) || isScriptOfName(root, path));
}

/** Whether "_" and "^" led to the upper limit of a sum. */
function isTypedLimit(root: Row, path: Path): boolean {
  const around = nodeAround(root, path);
  return around?.k === 'big' && path[path.length - 1][1] === 'upper' && around.typing === true;
}

/** "sin^2x" and "log_2x": no function has another power than the second and the inverse. */
function isNumberOfName(root: Row, path: Path, row: Row): boolean {
  if (!isScriptOfName(root, path)) return false;
  if (path[path.length - 1][1] === 'sub') return row.every(isNumberPart);
  return /^(2|-1)$/.test(row.map((it) => (it.k === 'sym' ? it.c : ' ')).join(''));
}

/** Whether a block is the exponent of a function or the base of a logarithm. */
function isScriptOfName(root: Row, path: Path): boolean {
  const [node, block] = path[path.length - 1];
  const base = rowAt(root, path.slice(0, -1))[node - 1];
  return SCRIPTS.includes(block) && base?.k === 'sym' && base.name !== undefined;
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
