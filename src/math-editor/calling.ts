/** Functions that are known by their names only when they are called: "sen(x)" and "tg²(x)". */
import type { Rules } from './names';
import {
  beforeBlanks,
  isFunctionWord,
  isLetter,
  isMoreOfName,
  isSymbol,
  lettersOf,
  pushName,
  runAround,
} from './rows';
import { besides, replace, rowOf, type State } from './state';
import { type MathNode, type Row, rowAt } from './tree';

/** Makes a name of the letters that a bracket is typed behind, also of those with a power. */
export function nameFunction(state: State, rules: Rules): State {
  const { root, head } = state;
  const [, block] = head.path[head.path.length - 1] ?? [];
  const power = rowOf(state);
  const isInPower =
    block === 'sup' &&
    head.at === power.length &&
    isPower(power.slice(0, beforeBlanks(power, head.at)));
  const { path, at } = isInPower ? besides(head.path, 0) : head;
  const row = rowAt(root, path);
  const last = beforeBlanks(row, at);
  const before = row[last - 1];
  const end = before?.k === 'scripts' && before.sup && !before.sub ? last - 1 : last;
  const name = rules.findFunction?.(lettersOf(row, runAround(row, end)[0], end));
  if (!name || isMoreOfName(row[end - name.length])) return state;
  const nodes = functionNodes(name, rules);
  const named = replace(state, { path, from: end - name.length, to: end }, nodes, rules);
  const moved = at - name.length + nodes.length;
  return {
    root: named.root,
    head: isInPower ? { path: [...path, [moved, 'sup']], at: head.at } : { path, at: moved },
  };
}

/** Blanks between a function and its bracket say nothing: "sin (x) / 2" is half the sine. */
export function withoutBlanks(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const from = beforeBlanks(row, at);
  let last = from - 1;
  while (row[last]?.k === 'scripts' || isSymbol(row[last], "'")) last--;
  const isName = isLetter(row[last]) || isFunctionWord(row[last]);
  return from < at && isName ? replace(state, { path, from, to: at }, [], rules) : state;
}

export function functionNodes(name: string, rules: Rules): MathNode[] {
  if (!rules.names.has(name)) return [{ k: 'word', s: name, cmd: 'operatorname' }];
  const nodes: MathNode[] = [];
  pushName(nodes, name);
  return nodes;
}

/** No function has another power than the second and the inverse. */
export function isPower(row: Row): boolean {
  return /^(2|-1)$/.test(row.map((it) => (it.k === 'sym' ? it.c : ' ')).join(''));
}
