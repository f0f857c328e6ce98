/** What keys that type nothing do to a formula. */
import { endCommand } from './commands';
import { deleteFar, deleteOne } from './deleting';
import { enterArgument } from './leaving';
import { type Nearest, placeByKey, selectingPlace } from './moving';
import type { Rules } from './names';
import { wordEnd, wordStart } from './rows';
import { besides, moveTo, rowOf, type State, selectionOf } from './state';
import { isSamePlace } from './tree';

/** Acts on a key such as "Left" or "Ctrl-Shift-Right". The same state back means that it did nothing. */
export function pressKey(state: State, key: string, rules: Rules, nearest?: Nearest): State {
  if (state.last === 'entered an argument' && (key === 'Left' || key === 'Backspace')) {
    const before = moveTo(state, besides(state.head.path, 0));
    return move(before, 'Left');
  }
  switch (key) {
    case 'Backspace':
    case 'Shift-Backspace':
      return changed(state, deleteOne(state, 'back', rules));
    case 'Del':
    case 'Shift-Del':
      return changed(state, deleteOne(state, 'forward', rules));
    case 'Ctrl-Backspace':
      return changed(state, deleteFar(state, 'back', wordStart, rules));
    case 'Ctrl-Del':
      return changed(state, deleteFar(state, 'forward', wordEnd, rules));
    case 'Meta-Backspace':
      return changed(
        state,
        deleteFar(state, 'back', () => 0, rules),
      );
    case 'Ctrl-A':
    case 'Meta-A':
      return selectAll(endCommand(state, rules));
  }
  if (!MOVES.test(key)) return state;
  const ended = endCommand(state, rules);
  // The key that ends a word such as "\\frac" has done its work when the cursor went into it.
  if (ended.head.path.length > state.head.path.length) return ended;
  return move(ended, key, nearest);
}

const MOVES = /^(Ctrl-)?(Shift-)?(Left|Right|Up|Down|Home|End|Tab)$/;

function move(state: State, key: string, nearest?: Nearest): State {
  const selection = selectionOf(state);
  if (selection && (key === 'Left' || key === 'Right')) {
    const { path, from, to } = selection;
    return moveTo(state, { path, at: key === 'Left' ? from : to });
  }
  if (key.includes('Shift-') && key !== 'Shift-Tab') {
    const head = selectingPlace(state, key.replace('Shift-', ''));
    if (!head || isSamePlace(head, state.head)) return state;
    return { root: state.root, head, anchor: state.anchor ?? state.head };
  }
  // Who counts the step to the bracket may press the key once more.
  if (key === 'Right' && state.last === 'entered an argument') {
    return { root: state.root, head: state.head };
  }
  const isLeaving = key === 'Right' && state.head.at === rowOf(state).length;
  const argument = isLeaving || key === 'Tab' ? enterArgument(state) : undefined;
  if (argument) return argument;
  const head = placeByKey(state, key, nearest);
  if (!head || (isSamePlace(head, state.head) && !selection)) return state;
  return moveTo(state, head);
}

export function selectAll({ root }: State): State {
  return { root, anchor: { path: [], at: 0 }, head: { path: [], at: root.length } };
}

function changed(before: State, after: State): State {
  const same = after.root === before.root && !after.anchor && !before.anchor;
  return same && isSamePlace(after.head, before.head) ? before : after;
}
