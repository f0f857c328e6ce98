/*
 * Checks that a selection grown outwards from a numerator with Shift shrinks again through the
 * same stages when the opposite key is pressed.
 */
import { expect, test } from 'vitest';
import { pressKey } from './keys';
import { makeRules } from './names';
import { readLatex } from './read';
import { atEnd, type State, selectionOf } from './state';
import { rowAt } from './tree';
import { writeLatex } from './write';

const rules = makeRules('', '');
/**
 * Drops the index that `reduce` passes as a third argument, which `pressKey` would otherwise take
 * as its rules.
 */
const press = (state: State, key: string) => pressKey(state, key, rules);

function selected(state: State): string {
  const { path, from, to } = selectionOf(state) ?? { path: [], from: 0, to: 0 };
  return writeLatex(rowAt(state.root, path).slice(from, to));
}

test.for([
  ['Left', 'Right'],
  ['Right', 'Left'],
  ['Ctrl-Left', 'Ctrl-Right'],
  ['Up', 'Down'],
  ['Down', 'Up'],
])(
  'Shift-%s selects out of fractions and brackets, and Shift-%s takes each step back',
  ([out, back]) => {
    const bracket = '\\left(\\frac{ab}{c}\\right)';
    const start = atEnd(readLatex(`1+${bracket}+2`, rules));
    // Home and five steps right pass "1" and "+", enter the bracket and the numerator, and stop
    // between a and b.
    const inside = ['Home', 'Right', 'Right', 'Right', 'Right', 'Right'].reduce(press, start);
    const states = [inside];
    // Newest state first; the cap of five ends the loop if the bracket is never reached.
    while (selected(states[0]) !== bracket && states.length < 5) {
      states.unshift(press(states[0], out.replace(/\w+$/, 'Shift-$&')));
    }
    expect(selected(states[0])).toBe(bracket);
    let state = states[0];
    for (const before of states.slice(1)) {
      state = press(state, back.replace(/\w+$/, 'Shift-$&'));
      expect(selected(state)).toBe(selected(before));
    }
  },
);
