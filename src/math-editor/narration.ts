/** What a screen reader says while the user types, moves and deletes in a field, and on its speech keys. */
import type { Rules } from './names';
import { isLetter, isSymbol } from './rows';
import { OPERATOR_WORDS, speak } from './speech';
import { nodeAround, rowOf, type State, selectionOf } from './state';
import { symbolOf } from './symbols';
import {
  type BlockName,
  countSharedSteps,
  type MathNode,
  type Path,
  type Row,
  rowAt,
} from './tree';

const BLOCK_WORDS: Record<BlockName, string> = {
  num: 'numerator',
  den: 'denominator',
  index: 'index',
  arg: 'root',
  sub: 'subscript',
  sup: 'superscript',
  body: 'brackets',
  lower: 'lower limit',
  upper: 'upper limit',
};

const FENCE_WORDS = new Map([
  ['(', 'parentheses'],
  ['{', 'braces'],
  ['\\{', 'braces'],
  ['|', 'absolute value'],
]);

/** The text for a speech key, or `undefined` for any other key. */
export function answerSpeechKey(key: string, state: State, rules: Rules): string | undefined {
  const { root, head } = state;
  const row = rowOf(state);
  const one = (at: number) => (row[at] ? speak(row, rules, at, at + 1) : 'blank');
  switch (key) {
    case 'Ctrl-Alt-Up':
      return speak(rowAt(root, head.path.slice(0, -1)), rules) || 'blank';
    case 'Ctrl-Alt-Down':
      return speak(row, rules) || 'blank';
    case 'Ctrl-Alt-Left':
      return one(head.at - 1);
    case 'Ctrl-Alt-Right':
      return one(head.at);
    case 'Ctrl-Alt-Shift-Down':
      return speakSelection(state, rules) || 'nothing selected';
  }
  return undefined;
}

/** What a key other than a character has done: text passed, blocks entered and left, text deleted. */
export function describeKey(before: State, after: State, rules: Rules): string {
  const selected = speakSelection(after, rules);
  if (selected) return `${selected} selected`;
  const isEdit = after.root !== before.root;
  const removed =
    (isEdit && speakSelection(before, rules)) || describeRemoval(before, after, rules);
  if (removed) return removed;
  const [old, now] = [rowOf(before), rowOf(after)];
  const way = describeWay(before, after);
  const { sub, lower, upper } = BLOCK_WORDS;
  // The last character had moved what stood before it, or left an index or a limit.
  if (after === before.before && ['', sub, lower, upper].includes(way)) {
    return [speakLast(old[before.head.at - 1], rules), way].filter(Boolean).join(', ');
  }
  if (way) return [speakPassedIndex(before, after, rules), way].filter(Boolean).join(', ');
  const { at } = after.head;
  if (old.length > now.length) return speak(old, rules, at, at + old.length - now.length);
  const changed = isEdit ? old.findIndex((node, index) => node !== now[index]) : -1;
  if (changed >= 0) return speakLoss(old[changed], now[changed], rules);
  return speak(old, rules, Math.min(before.head.at, at), Math.max(before.head.at, at));
}

/** For a key that leads no further. */
export function describeEdge(key: string, { root, head }: State, label: string): string {
  const side = { Left: 'start', Home: 'start', Right: 'end', End: 'end' }[key];
  return side ? `${side} of ${nameBlock(root, head.path) || label || 'formula'}` : '';
}

/**
 * Where typing has led the cursor, and what it has turned the characters into. These themselves are
 * read by the screen reader, brackets among them.
 */
export function describeTyping(before: State, after: State, text: string, rules: Rules): string {
  const way = describeWay(before, after, 'body');
  const entered = after.head.path.length > before.head.path.length;
  const node = entered && text !== '/' ? nodeAround(after.root, after.head.path) : undefined;
  const structure = nameStructure(node);
  if (node?.k === 'root' && way === BLOCK_WORDS.arg) {
    return node.index ? `root with index ${speak(node.index, rules)}` : structure;
  }
  // The lower limit of a sum already says "n=".
  const given = speak(rowOf(after), rules, 0, after.head.at);
  if (structure) return [structure, way, given].filter(Boolean).join(', ');
  return way || describeConversion(before, after, text, rules);
}

/** The blocks left and entered between two places, the innermost first; one kind may go without saying. */
function describeWay(before: State, after: State, silent?: BlockName): string {
  const shared = countSharedSteps(before.head.path, after.head.path);
  const words = ({ root, head: { path } }: State) =>
    path.flatMap(([, block], step) =>
      step < shared || block === silent ? [] : nameBlock(root, path.slice(0, step + 1)),
    );
  const left = words(before).map((word) => `out of ${word}`);
  return [...left.reverse(), ...words(after)].join(', ');
}

/** The innermost block of a path; empty for the formula itself. */
function nameBlock(root: Row, path: Path): string {
  const node = nodeAround(root, path);
  const fence = node?.k === 'fence' && FENCE_WORDS.get(node.open);
  return fence || (node ? BLOCK_WORDS[path[path.length - 1][1]] : '');
}

/** The index that the cursor jumps over on its way into an exponent. */
function speakPassedIndex(before: State, { root, head }: State, rules: Rules): string {
  const node = nodeAround(root, head.path);
  const isFromBeside = head.path.length > before.head.path.length;
  if (node?.k !== 'scripts' || !node.sup || !node.sub || !isFromBeside) return '';
  return speak([{ k: 'scripts', sub: node.sub }], rules);
}

/** The structure that a deletion has taken from around its contents, or one of its brackets. */
function describeRemoval(before: State, after: State, rules: Rules): string {
  const { path } = before.head;
  const fence = after.root !== before.root && nodeAround(after.root, after.head.path);
  if (fence && fence.k === 'fence' && fence.pale && after.head.path.length > path.length) {
    return symbolOf(fence[fence.pale]).spoken;
  }
  const isOut = after.head.path.length < path.length;
  // Leaving brackets changes the formula, too, if one of them was not typed yet.
  if (!isOut || speak(before.root, rules) === speak(after.root, rules)) return '';
  return `${nameStructure(nodeAround(before.root, path)) || nameBlock(before.root, path)} removed`;
}

/** What a word such as "sqrt" has made around the cursor. */
function nameStructure(node: MathNode | undefined): string {
  switch (node?.k) {
    case 'frac':
      return 'fraction';
    case 'root':
      return node.index ? 'root' : 'square root';
    case 'big':
      return OPERATOR_WORDS[node.op];
    default:
      return '';
  }
}

/** The sign or the index that one or more typed characters have become, such as π. */
function describeConversion(before: State, after: State, text: string, rules: Rules): string {
  const isInBlock = after.head.path.length === before.head.path.length;
  const row = rowOf(after);
  // The "_" before a limit changes nothing in it.
  if (row === rowOf(before) || !isInBlock || selectionOf(before)) return '';
  const { at } = after.head;
  const made = row[at - 1];
  if (made?.k === 'command') return made.means.every(isLetter) ? '' : speak(made.means, rules);
  const isWord = /^[a-zA-Z]$/.test(text) && !isLetter(made);
  const isJoined = made?.k === 'scripts' || row.length <= rowOf(before).length;
  // An equals sign makes one name of "v_0x".
  if (isJoined && made && isSymbol(made, text)) return speak(row, rules, 0, at - 1);
  return made && (isWord || isJoined) ? speak(row, rules, at - 1, at) : '';
}

/** What was typed last, be it into the index of a name. */
function speakLast(node: MathNode, rules: Rules): string {
  return speak(node.k === 'scripts' && node.sub ? node.sub.slice(-1) : [node], rules);
}

/**
 * What a deletion has taken from a node of which something stays: a digit, a letter, a bracket or half
 * of a sign such as "≤". A word after a backslash that the cursor leaves is read as what it has become.
 */
function speakLoss(old: MathNode, now: MathNode, rules: Rules): string {
  if (old.k === 'scripts' && now.k === 'scripts') {
    const [index, rest] = [old, now].map(({ sub = [] }) => speak(sub, rules));
    return index.startsWith(rest) ? index.slice(rest.length) : index.slice(0, -rest.length);
  }
  if (old.k === 'fence') return symbolOf(old.pale === 'open' ? old.close : old.open).spoken;
  if (old.k === 'word' || (old.k === 'command' && now.k === 'command')) return old.s.slice(-1);
  if (old.k === 'command') return speak([old], rules);
  const half = !isSymbol(now, '=') ? '=' : isSymbol(old, '\\le') ? '<' : '>';
  return symbolOf(half).spoken;
}

function speakSelection(state: State, rules: Rules): string {
  const selection = selectionOf(state);
  if (!selection) return '';
  return speak(rowAt(state.root, selection.path), rules, selection.from, selection.to);
}
