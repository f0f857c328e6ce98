/** What a screen reader says while the user moves and deletes in a field, and on its speech keys. */
import type { Rules } from './names';
import { isLetter } from './rows';
import { speak, speakBlock } from './speech';
import { nodeAround, rowOf, type State, selectionOf } from './state';
import { type BlockName, type Path, type Row, rowAt } from './tree';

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
  const one = (at: number) => (row[at] ? speak(row.slice(at, at + 1), rules) : 'blank');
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
  const [old, now] = [before.head.path, after.head.path];
  let shared = 0;
  while (old[shared] && now[shared] && isSame(old[shared], now[shared])) shared++;
  if (shared === old.length && shared === now.length) {
    const [from, to] = [before.head.at, after.head.at].sort((a, b) => a - b);
    const row = rowOf(before);
    // After a deletion the row is shorter by what went, behind the new place of the cursor.
    const gone = row.length - rowOf(after).length;
    return speak(
      gone > 0 ? row.slice(after.head.at, after.head.at + gone) : row.slice(from, to),
      rules,
    );
  }
  const left = old.slice(shared).map(([, block]) => `out of ${BLOCK_WORDS[block]}`);
  const entered = now.slice(shared).map(([, block]) => BLOCK_WORDS[block]);
  return [...left.reverse(), ...entered].join(', ');
}

/** What typing a word has turned it into; typed characters themselves are read by the screen reader. */
export function describeConversion(
  before: State,
  after: State,
  text: string,
  rules: Rules,
): string {
  if (!/^[a-zA-Z]$/.test(text) || after.root === before.root) return '';
  const { path, at } = after.head;
  if (path.length > before.head.path.length) {
    const node = nodeAround(after.root, path)!;
    if (node.k === 'root') return node.index ? 'root' : 'square root';
    return node.k === 'frac' ? 'fraction' : speak([node], rules);
  }
  const made = rowOf(after)[at - 1];
  const shown = made?.k === 'command' ? made.means : rowOf(after).slice(at - 1, at);
  return shown.every(isLetter) ? '' : speak(shown, rules);
}

function speakSelection(state: State, rules: Rules): string {
  const selection = selectionOf(state);
  if (!selection) return '';
  const row: Row = rowAt(state.root, selection.path);
  return speak(row.slice(selection.from, selection.to), rules);
}

function isSame(a: Path[number], b: Path[number]): boolean {
  return a[0] === b[0] && a[1] === b[1];
}
