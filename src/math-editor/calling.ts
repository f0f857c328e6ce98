/** Functions that are known by their names only when they are called: "sen(x)" and "tg²(x)". */
import type { Rules } from './names';
import { isMoreOfName, lettersOf, pushName, runAround } from './rows';
import { besides, replace, rowOf, type State } from './state';
import { type MathNode, type Row, rowAt } from './tree';

/** Makes a name of the letters that a bracket is typed behind, also of those with a power. */
export function nameFunction(state: State, rules: Rules): State {
  const { root, head } = state;
  const [, block] = head.path[head.path.length - 1] ?? [];
  const isInPower = block === 'sup' && head.at === rowOf(state).length && isPower(rowOf(state));
  const { path, at } = isInPower ? besides(head.path, 0) : head;
  const row = rowAt(root, path);
  const before = row[at - 1];
  const end = before?.k === 'scripts' && before.sup && !before.sub ? at - 1 : at;
  const name = rules.findFunction?.(lettersOf(row, runAround(row, end)[0], end));
  if (!name || isMoreOfName(row[end - name.length])) return state;
  const nodes: MathNode[] = [];
  if (rules.names.has(name)) pushName(nodes, name);
  else nodes.push({ k: 'word', s: name, cmd: 'operatorname' });
  const named = replace(state, { path, from: end - name.length, to: end }, nodes, rules);
  const moved = at - name.length + nodes.length;
  return {
    root: named.root,
    head: isInPower ? { path: [...path, [moved, 'sup']], at: head.at } : { path, at: moved },
  };
}

/** No function has another power than the second and the inverse. */
export function isPower(row: Row): boolean {
  return /^(2|-1)$/.test(row.map((it) => (it.k === 'sym' ? it.c : ' ')).join(''));
}
