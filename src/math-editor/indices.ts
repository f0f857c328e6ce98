/**
 * Where the index of a variable ends although no key has left it. A letter that gets an index, an exponent or
 * a bracket of its own begins the next factor, and so does a function: "x_1y_1" and "N_0e^-t" are typed as
 * they stand in books. So does any letter behind a name that the list defines, as in "m_1g", and behind a number
 * the variable of the formula: "y=m_1x".
 *
 * An index may be a word as well, such as that of "x_max^2": it loses only a function that goes on and, behind
 * its first letter, one with an index. A name in use stays whole, such as "v_0y" in "v_0y^2" and "v_0yt_1".
 */
import { BARE_FUNCTIONS, type Rules, WORD_IN_INDEX } from './names';
import { lettersOf, runAround, symbolNode, symbolNodes } from './rows';
import { besides, insert, isNameSubscript, nodeAround, replace, rowOf, type State } from './state';
import { type MathNode, type Row, replaceNode, replaceRow, rowAt } from './tree';
import { writeLatex } from './write';

const NUMBER = `\\d+(?=[a-zA-Z]+[_^'([]|[a-zA-Z]*(${BARE_FUNCTIONS}|sqrt)$)`;
const INDEX = new RegExp(`^(${NUMBER}|${WORD_IN_INDEX})`);
const FUNCTION_AT_END = new RegExp(`(${BARE_FUNCTIONS})[a-zA-Z]?$`);

/** Where the next factor begins if a key tells that, and the keys that make it there. */
export function findNextFactor(state: State, key: string, rules: Rules) {
  const { root, head } = state;
  const { path } = head;
  const row = rowOf(state);
  if (!isNameSubscript(root, path) || head.at < row.length) return undefined;
  const index = nodeAround(root, path);
  if (index?.k !== 'scripts' || index.ended) return undefined;
  const text = lettersOf(row, 0, row.length) + key;
  const shortest = INDEX.exec(text)?.[0].length ?? row.length;
  let end = row.length;
  const upTo = (at: number) => ({ root: replaceRow(root, path, row.slice(0, at)), head });
  while (end > shortest && !isInUse(upTo(end), rules)) end--;
  if (end === row.length && !(index.typing && isFactor(key, state, rules))) return undefined;
  const [at] = path[path.length - 1];
  const ended: MathNode = { ...index, sub: row.slice(0, end), ended: true };
  const outside = { root: replaceNode(root, path.slice(0, -1), at, ended), head: besides(path, 1) };
  return { outside, keys: text.slice(end) };
}

/** Whether a letter behind an index is a factor by itself. */
function isFactor(letter: string, state: State, rules: Rules): boolean {
  if (!/[a-zA-Z]/.test(letter)) return false;
  if (isInUse(insert(state, [symbolNode(letter)], rules), rules)) return false;
  const index = rowOf(state);
  // A number, or that and an axis, as in "v_0yt".
  const isNumber = /^\d+[xyz]?$/.test(lettersOf(index, 0, index.length));
  return (
    (isNumber && isVariableOf(state, letter)) || !!rules.isDefined?.(writeLatex(nameAround(state)))
  );
}

/** Whether a letter is the variable of a formula: the time, x behind "y=" or u behind "f(u)=". */
function isVariableOf({ root, head: { path } }: State, letter: string): boolean {
  // What begins with "T_1t" may yet be named "T_1total".
  if (letter === 't') return path.length > 1 || path[0][0] > 1;
  const [left, right] = writeLatex(root).replaceAll('\\space', '').split('=');
  if (right === undefined) return false;
  return letter + left === 'xy' || new RegExp(`[(,]${letter}\\W`).test(left);
}

/** The name whose index the cursor is in. */
function nameAround({ root, head: { path } }: State): Row {
  const [at] = path[path.length - 1];
  return rowAt(root, path.slice(0, -1)).slice(at - 1, at + 1);
}

/** Whether the name with all of its index is defined, or stands elsewhere in the formula. */
function isInUse(state: State, rules: Rules): boolean {
  const latex = writeLatex(nameAround(state));
  const [before, behind, ...more] = writeLatex(state.root).split(latex);
  const isDefinedHere = before === '' && /^(\\space)*=/.test(behind);
  return isDefinedHere || more.length > 0 || !!rules.isDefined?.(latex);
}

/** A name keeps all of its index where an equals sign defines it: "v_0x=" is no product beside "v_0". */
export function defineName(state: State, rules: Rules): State | undefined {
  const { root, head } = state;
  const [, to] = runAround(root, 2);
  const name = longerName(root, 2, to);
  const behind = writeLatex(root.slice(to, head.at));
  const call = /^(\\left\([a-zA-Z,]+\\right\))?(\\space)*$/.exec(behind);
  if (!name || !call || head.path.length > 0 || head.at < to) return undefined;
  const letters = lettersOf(root, 2, to);
  // "n_1sin(a)=n_2sin(b)" and "n_1sina=n_2sinb" are equations.
  if (FUNCTION_AT_END.test(letters)) return undefined;
  // "m1g=" asks for a value, and "a_1f(x)=2" is an equation. But "y=2x" gives y no value.
  const mayBeProduct = (call[1] || !('typing' in root[1])) && !'xy'.includes(letters);
  if (mayBeProduct && rules.isDefined?.(letters)) return undefined;
  const { root: defined } = replace(state, { path: [], from: 0, to }, name, rules);
  const longer = { root: defined, head: { path: [], at: head.at - letters.length } };
  return { ...insert(longer, [symbolNode('=')], rules), before: state };
}

/** The formula with the letters before the cursor in the index before them where the list defines that name. */
export function joinIndex(state: State, rules: Rules): State | undefined {
  const { path, at } = state.head;
  const row = rowOf(state);
  const [from] = runAround(row, at);
  const name = longerName(row, from, at);
  const isName = name && rules.isDefined?.(writeLatex(name));
  return isName ? replace(state, { path, from: from - 2, to: at }, name, rules) : undefined;
}

/** The name that letters would make with the one before them, whose index has ended by itself. */
function longerName(row: Row, from: number, to: number): Row | undefined {
  const [variable, index] = row.slice(Math.max(0, from - 2), from);
  if (index?.k !== 'scripts' || !index.ended || index.sup || from === to) return undefined;
  return [variable, { ...index, sub: [...index.sub!, ...symbolNodes(lettersOf(row, from, to))] }];
}
