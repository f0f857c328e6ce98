/** What a screen reader says while the user types, moves and deletes in a field, and on its speech keys. */
import type { Rules } from './names';
import { isLetter } from './rows';
import { speak, speakBlock } from './speech';
import { nodeAround, rowOf, type State, selectionOf } from './state';
import { symbolOf } from './symbols';
import { type BlockName, type MathNode, type Path, rowAt } from './tree';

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

/** The text for a speech key, or `undefined` for any other key. */
export function answerSpeechKey(key: string, state: State, rules: Rules): string | undefined {
  const { root, head } = state;
  const row = rowOf(state);
  const one = (at: number) => (row[at] ? speak(row, rules, at, at + 1) : 'blank');
  switch (key) {
    case 'Ctrl-Alt-Up':
      return speakBlock(rowAt(root, head.path.slice(0, -1)), rules);
    case 'Ctrl-Alt-Down':
      return speakBlock(row, rules);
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
  const removed = isEdit && speakSelection(before, rules);
  if (removed) return removed;
  const way = describeWay(before, after);
  if (way) return way;
  const [old, now] = [rowOf(before), rowOf(after)];
  const { at } = after.head;
  if (old.length > now.length) return speak(old, rules, at, at + old.length - now.length);
  const changed = isEdit ? old.findIndex((node, index) => node !== now[index]) : -1;
  if (changed >= 0) return speakLoss(old[changed], now[changed], rules);
  return speak(old, rules, Math.min(before.head.at, at), Math.max(before.head.at, at));
}

/**
 * Where typing has led the cursor, and what it has turned the characters into. These themselves are
 * read by the screen reader, brackets among them.
 */
export function describeTyping(before: State, after: State, text: string, rules: Rules): string {
  const way = describeWay(before, after, 'body');
  const node = nodeAround(after.root, after.head.path);
  const isInside = after.head.path.length > before.head.path.length;
  if (isInside && text !== '/' && node) {
    if (node.k === 'root' && !node.index) return 'square root';
    if (node.k === 'root' || node.k === 'frac') return `${nameOf(node)}, ${way}`;
    if (node.k === 'big') return `${speak([{ ...node, lower: [], upper: [] }], rules)}, ${way}`;
  }
  return way || (text.length === 1 ? describeConversion(before, after, text, rules) : '');
}
