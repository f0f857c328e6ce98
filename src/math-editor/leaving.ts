/**
 * Where typing leaves a block by itself: the block is complete, and the next key means what comes
 * behind the structure. "x^2+1" goes on behind the power, and so does "x^2 dx"; "sin^2(x)" with the
 * argument of the sine and "d/dx x^2" with what is derived.
 */
import type { Rules } from './names';
import {
  beforeBlanks,
  endOfDifferential,
  endsValue,
  followsLog,
  isLetter,
  lettersOf,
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
import { type Path, type Row, replaceRow, rowAt } from './tree';

/** Keys that go on with what stands before them; all others begin something new. */
const GOES_ON = /[-+=<>*/^_',.!)\]}:;%~]/;

/** "x^2+1", "x^2≤4" and "(t^2,t)". */
const ENDS_SCRIPT: ReadonlySet<SymbolKind> = new Set(['operator', 'relation', 'comma', 'colon']);

/** Out of the index of a variable, which takes nothing but letters and digits. */
export function outsideIndex(state: State): State {
  const { root, head } = state;
  return isNameSubscript(root, head.path) ? { root, head: besides(head.path, 1) } : state;
}

/** Behind an index of which part is selected: no structure in it can take that in. */
export function besideIndex(state: State, path: Path): State {
  return { root: state.root, head: besides(path, 1) };
}

/** Out of the block that a key does not belong into any more. */
export function outsideFinished(state: State, key: string, rules: Rules): State {
  const { root, head } = state;
  const { path } = head;
  const row = rowOf(state);
  if (path.length === 0 || head.at === 0 || head.at < row.length) return state;
  const [, block] = path[path.length - 1];
  if (block === 'den') return outsideDerivative(state, key, rules);
  const end = beforeBlanks(row, row.length);
  if (block === 'sup' && end < row.length && !GOES_ON.test(key) && endsValue(row, end)) {
    return key === ' ' ? state : outsideFinished(outsideWithBlanks(state, rules), key, rules);
  }
  const isScript = block === 'sup' || block === 'sub';
  const leaves =
    (isScript && ENDS_SCRIPT.has(symbolOf(meaningOfTyped(key)).kind)) ||
    (!GOES_ON.test(key) && !/\w/.test(key) && isComplete(root, path, row)) ||
    (/[a-zA-Z]/.test(key) && block === 'sup' && isPowerOfName(root, path, row));
  return leaves ? outsideWithBlanks(state, rules) : state;
}

/** Out of a block from its end; the blanks typed there come along. */
function outsideWithBlanks(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const end = beforeBlanks(row, at);
  const { root, head } = moveTo(state, besides(path, 1));
  if (end === at) return { root, head };
  return insert({ root: replaceRow(root, path, row.slice(0, end)), head }, row.slice(end), rules);
}

/** Whether an argument is due: behind the exponent of a function, the base of a logarithm, a limit. */
function isComplete(root: Row, path: Path, row: Row): boolean {
  if (!endsValue(row, row.length)) return false;
  const [node, block] = path[path.length - 1];
  const outer = rowAt(root, path.slice(0, -1));
  const around = outer[node];
  if (around.k === 'big') return block === 'upper' && around.typing === true;
  return (block === 'sup' && isNamed(outer, node)) || (block === 'sub' && followsLog(outer, node));
}

/** "sin^2x": no function has another power than the second and the inverse. */
function isPowerOfName(root: Row, path: Path, row: Row): boolean {
  const text = row.map((node) => (node.k === 'sym' ? node.c : ' ')).join('');
  const [node] = path[path.length - 1];
  return (text === '2' || text === '-1') && isNamed(rowAt(root, path.slice(0, -1)), node);
}

function isNamed(row: Row, scripts: number): boolean {
  const base = row[scripts - 1];
  return base?.k === 'sym' && base.name !== undefined;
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
  const derivative = { ...fraction, den: den.slice(0, end) };
  return replace(state, { path: outer, from: at, to: at + 1 }, [derivative, ...letters], rules);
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
