/**
 * Structures typed the way that texts write them: "sum_n=1^10", "int_0^x", "x^{2}" and "x_{max}"; and what begins
 * behind a limit that no key has left, as f does in "int_0^1f(x)dx".
 */
import { placeAfterBlock } from './moving';
import { autoWordBefore, type Rules } from './names';
import {
  beforeBlanks,
  endsValue,
  isComparison,
  isFunctionWord,
  isSymbol,
  isVariable,
  lettersOf,
  runAround,
  wordStart,
} from './rows';
import { besides, moveTo, nodeAround, rowOf, type State } from './state';
import { type BlockName, type MathNode, type Row, replaceNode, replaceRow } from './tree';
import { findWord } from './words';

/** Marks the structure around the cursor, by default as one that is typed the way that texts write it. */
export function markAround({ root, head }: State, mark: object = { typing: true }): State {
  const [at] = head.path[head.path.length - 1];
  const node = { ...nodeAround(root, head.path), ...mark } as MathNode;
  return { root: replaceNode(root, head.path.slice(0, -1), at, node), head };
}

/**
 * Who types "_" for the lower limit of a sum, product or integral gets to the upper one with "^". Who
 * came there by other keys types indices and powers.
 */
export function goOnInLimits(state: State, sign: '_' | '^'): State | undefined {
  const { root, head } = state;
  const { path } = head;
  const row = rowOf(state);
  const around = nodeAround(root, path);
  if (around?.k !== 'big' || path[path.length - 1][1] !== 'lower' || head.at < row.length) {
    return undefined;
  }
  if (sign === '_' && (row.length === 0 || isTemplate(row))) return markAround(state);
  const leads = sign === '^' && around.typing && endsValue(row, beforeBlanks(row, row.length));
  return leads ? { root, head: placeAfterBlock(root, path)!, before: state } : undefined;
}

/** The "n=" that a new sum begins with. */
export function isTemplate(lower: Row): boolean {
  return lower.length === 2 && isSymbol(lower[0], 'n') && isSymbol(lower[1], '=');
}

/** Who names the variable of a sum, by "sum_k" or by "k=", puts it in the place of the "n=" there. */
export function withoutTemplate(state: State, key: string): State {
  const { root, head } = state;
  const { path } = head;
  const around = nodeAround(root, path);
  const row = rowOf(state);
  if (around?.k !== 'big' || head.at < row.length || !isTemplate(row.slice(0, 2))) return state;
  const name = row.slice(2).filter((node) => !isSymbol(node, '\\space'));
  const isNamed =
    key === '='
      ? name.length === 1 && isVariable(name[0])
      : row.length === 2 && around.typing && /[a-zA-Z({]/.test(key);
  if (!isNamed) return state;
  const lower = { root: replaceRow(root, path, name), head: { path, at: name.length } };
  return { ...markAround(lower), before: state };
}

/**
 * A pair of braces that only held a block together goes when it is closed, and typing goes on behind
 * the block. Braces with a condition in them are a case distinction. In limits, round brackets hold
 * together as well.
 */
export function withoutGrouping(state: State): State {
  const { root, head } = state;
  const { path, at } = head;
  const [fence, more] = rowOf(state);
  const around = nodeAround(root, path);
  if (around === undefined || at !== 1 || more) return state;
  if (fence.k !== 'fence' || fence.pale) return state;
  const isBrace = fence.open === '\\{' && fence.close === '\\}';
  const groups =
    around.k === 'big' && around.typing
      ? isBrace || fence.open === '('
      : isBrace && around.k !== 'fence' && !fence.body.some(isComparison);
  if (!groups || fence.body.length === 0) return state;
  const body = replaceRow(root, path, fence.body);
  // "^" still has to lead from the lower limit to the upper one.
  const isLower = path[path.length - 1][1] === 'lower';
  const place = isLower ? { path, at: fence.body.length } : placeAfterBlock(body, path)!;
  return { root: body, head: place };
}

/** Braces around the index of a variable only tell where it begins and ends. */
export function openIndexBrace(state: State, key: string): State | undefined {
  const scripts = nodeAround(state.root, state.head.path);
  if (scripts?.k !== 'scripts') return undefined;
  if (key === '{' && scripts.sub?.length === 0) return markAround(state, { ended: true });
  return key === '}' && scripts.ended ? moveTo(state, besides(state.head.path, 1)) : undefined;
}

/** What is typed in these blocks may belong to a structure further out: "x^2dx" and "1/xdx". */
export const INNER: readonly BlockName[] = ['sup', 'den', 'arg'];

/** The limit that the cursor is in, also in a fraction there, if "_" or "^" led to it. */
export function typedLimitAround({ root, head: { path } }: State) {
  let depth = path.length;
  while (depth > 0 && INNER.includes(path[depth - 1][1])) depth--;
  const around = nodeAround(root, path.slice(0, depth));
  return around?.k === 'big' && around.typing
    ? (path[depth - 1][1] as 'lower' | 'upper')
    : undefined;
}

/** Whether a letter in the upper limit of a sum is its variable, and no part of a name: "sum_n=1^infty". */
export function isVariableOfSum(state: State, key: string, rules: Rules): boolean {
  const around = nodeAround(state.root, state.head.path);
  const row = rowOf(state);
  if (around?.k !== 'big' || around.op === '\\int' || !isSymbol(around.lower[0], key)) return false;
  const [from, to] = runAround(row, row.length);
  const letters = lettersOf(row, from, to) + key;
  const isName =
    rules.beginnings.has(letters) || rules.autoWords.some((it) => it.startsWith(letters));
  return endsValue(row, to) && (from === to || (from === to - 1 && !isName));
}

/** Where a function begins behind a limit, or a letter that a key gives something of its own; or `false`. */
export function findFactor(state: State, key: string, rules: Rules): number | false {
  const row = rowOf(state);
  const [from] = runAround(row, row.length);
  const letters = lettersOf(row, from, row.length) + key;
  const word = autoWordBefore(letters, letters.length, rules) ?? '';
  const isStructure = findWord(word)?.sign !== undefined;
  const at = isStructure ? row.length + 1 - word.length : wordStart(row, row.length);
  const node = row[at];
  const isFunction = isFunctionWord(node) || (node?.k === 'sym' && node.name === 'first');
  const begins = isStructure || isFunction || (isVariable(node) && /[_^'([]/.test(key));
  // "L.length" is one value.
  return begins && endsValue(row, at) && !isSymbol(row[at - 1], '.') && at;
}
