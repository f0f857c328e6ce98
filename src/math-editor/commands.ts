/** What typing the words of formulas does: "sqrt" as it stands, or "\sqrt". */
import { cut } from './brackets';
import { ordinaryForm, RAISED } from './characters';
import { selectionToEnclose } from './enclosing';
import { besideIndex, outsideClosed, outsideFinished, outsideIndex } from './leaving';
import type { Rules } from './names';
import { beforeBlanks, endsValue, pushLetters, symbolNode, symbolNodes } from './rows';
import {
  atEnd,
  insert,
  isNameSubscript,
  placeIn,
  removeSelection,
  replace,
  rowOf,
  type State,
  selectionOf,
} from './state';
import { symbolOfWord } from './symbols';
import { type BlockName, blockOf, blocksOf, type MathNode, type Row, rowAt } from './tree';
import { findWord } from './words';

export function insertSymbol(state: State, latex: string, rules: Rules): State {
  return insert(state, [symbolNode(latex)], rules);
}

/** Inserts a structure and goes on typing in one of its blocks. */
export function insertAndEnter(
  state: State,
  node: MathNode,
  block: BlockName,
  rules: Rules,
): State {
  const inserted = insert(state, [node], rules);
  if (inserted === state) return state;
  const { path, at } = inserted.head;
  return { root: inserted.root, head: placeIn(inserted.root, path, at - 1, block, 'end') };
}

/**
 * Does what typing an auto word does. A selection becomes the content of the new structure, or is
 * replaced by the new symbol.
 */
export function runCommand(state: State, word: string, rules: Rules): State {
  const meaning = findWord(word);
  if (!meaning) return state;
  const selection = selectionToEnclose(state);
  if (selection && isNameSubscript(state.root, selection.path)) {
    return runCommand(besideIndex(state, selection.path), word, rules);
  }
  const content = selection
    ? cut(rowAt(state.root, selection.path), selection.from, selection.to, rules)
    : [];
  let now = outsideClosed(outsideIndex(removeSelection(state, rules)), rules);
  let node = meaning.make(content);
  const small = word === 'sqrt' && smallNumberBefore(rowOf(now), now.head.at);
  if (small) {
    now = replace(now, { path: now.head.path, from: small.from, to: now.head.at }, [], rules);
    node = { ...node, index: small.index } as MathNode;
  }
  const block = blockToFill(node);
  const made = block ? insertAndEnter(now, node, block, rules) : insert(now, [node], rules);
  return made === now ? state : made;
}

/** The raised number that a row holds before a place without a base, as in "³√8": an index. */
export function smallNumberBefore(row: Row, at: number) {
  let from = at;
  let text = '';
  for (let node = row[at - 1]; node?.k === 'sym' && RAISED.test(node.c); node = row[from - 1]) {
    text = node.c + text;
    from--;
  }
  return text === '' ? undefined : { from, index: symbolNodes(ordinaryForm(text)) };
}

/** Where typing goes on in a new structure: in its first empty block; in a sum at its lower limit. */
function blockToFill(node: MathNode): BlockName | undefined {
  if (node.k === 'big') return 'lower';
  const blocks = blocksOf(node);
  return blocks.find((name) => blockOf(node, name)!.length === 0) ?? blocks[blocks.length - 1];
}

/** The word after a backslash that the cursor stands behind. */
export function commandBefore(state: State): (MathNode & { k: 'command' }) | undefined {
  const node = rowOf(state)[state.head.at - 1];
  return node?.k === 'command' && !selectionOf(state) ? node : undefined;
}

/** Begins a word with a backslash, or puts another in the place of the one before the cursor. */
export function typeCommand(state: State, word: string, rules: Rules): State {
  const { path, at } = state.head;
  const from = commandBefore(state) ? at - 1 : at;
  const means = meaningOf(word, rules);
  return replace(state, { path, from, to: at }, [{ k: 'command', s: word, means }], rules);
}

/** Ends the word after a backslash, at the key that follows: it becomes what it means. */
export function endCommand(state: State, rules: Rules, next = ''): State {
  const command = commandBefore(state);
  if (!command) return state;
  const { path, at } = state.head;
  const cleared = replace(state, { path, from: at - 1, to: at }, [], rules);
  const symbol = symbolOfWord(command.s)?.latex;
  if (symbol) return insertSymbol(outsideFinished(cleared, symbol, rules), symbol, rules);
  if (isCommand(command.s, rules)) return runCommand(cleared, command.s, rules);
  // Typed brackets find their partners without "\left" and "\right".
  const saysNothing = command.s === '' ? !isSlash(cleared, next) : /^(left|right)$/.test(command.s);
  return saysNothing ? cleared : insert(cleared, command.means, rules);
}

/** Who types "6\2" or "6 \ 2" means a fraction. The sign stays, and with it the error. */
function isSlash(state: State, next: string): boolean {
  const row = rowOf(state);
  const end = beforeBlanks(row, state.head.at);
  return endsValue(row, end) && (/[-.\d(]/.test(next) || (next === ' ' && end < state.head.at));
}

function isCommand(word: string, rules: Rules): boolean {
  return rules.autoWords.includes(word) || symbolOfWord(word) !== undefined;
}

/** A word that nobody knows stays letters, and the names among them count. A single letter is none: "1\x". */
function meaningOf(word: string, rules: Rules): Row {
  if (isCommand(word, rules)) return runCommand(atEnd([]), word, rules).root;
  const letters: MathNode[] = word.length > 1 ? [] : [symbolNode('\\backslash')];
  pushLetters(letters, word, rules);
  return letters;
}
