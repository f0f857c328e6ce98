/**
 * Where the index of a variable ends although no key has left it. A letter that gets an index, an exponent or
 * a bracket of its own begins the next factor, and so does a function: "x_1y_1" and "N_0e^-t" are typed as
 * they stand in books.
 *
 * An index may be a word as well, such as that of "x_max^2": it loses only a function that goes on and, behind
 * its first letter, one with an index. A name in use stays whole, such as "v_0y" in "v_0y^2" and "v_0yt_1".
 */
import { outsideIndex } from './leaving';
import { BARE_FUNCTIONS, type Rules, WORD_IN_INDEX } from './names';
import { readLatex } from './read';
import { lettersOf } from './rows';
import { atEnd, isNameSubscript, rowOf, type State } from './state';
import { type Row, replaceRow, rowAt } from './tree';
import { writeLatex } from './write';

const NUMBER = `\\d+(?=[a-zA-Z]+[_^'([]|[a-zA-Z]*(${BARE_FUNCTIONS}|sqrt)$)`;
const INDEX = new RegExp(`^(${NUMBER}|${WORD_IN_INDEX})`);

/** Where the next factor begins if a key tells that, and the keys that make it there. */
export function findNextFactor(state: State, key: string, rules: Rules) {
  const { root, head } = state;
  const { path } = head;
  const row = rowOf(state);
  if (!isNameSubscript(root, path) || head.at < row.length) return undefined;
  const text = lettersOf(row, 0, row.length) + key;
  const shortest = INDEX.exec(text)?.[0].length;
  if (shortest === undefined || hasBraces(state)) return undefined;
  let end = row.length;
  const upTo = (at: number) => ({ root: replaceRow(root, path, row.slice(0, at)), head });
  while (end > shortest && !isInUse(upTo(end), rules)) end--;
  return end < row.length ? { outside: outsideIndex(upTo(end)), keys: text.slice(end) } : undefined;
}

/** The name whose index the cursor is in. */
function nameAround({ root, head: { path } }: State): Row {
  const [at] = path[path.length - 1];
  return rowAt(root, path.slice(0, -1)).slice(at - 1, at + 1);
}

/** Whether braces hold the index together. */
function hasBraces(state: State): boolean {
  const [, index] = nameAround(state);
  return index.k === 'scripts' && !!index.typing;
}

/** Whether the name with all of its index is defined, or stands elsewhere in the formula. */
function isInUse(state: State, rules: Rules): boolean {
  const latex = writeLatex(nameAround(state));
  const [before, behind, ...more] = writeLatex(state.root).split(latex);
  const isDefinedHere = before === '' && /^(\\space)*=/.test(behind);
  return isDefinedHere || more.length > 0 || !!rules.isDefined?.(latex);
}

const CALL = /^((?:[a-zA-Z]|\\[a-z]+)_\{\w+)\}([a-zA-Z]+)(\\left\([a-zA-Z,]+\\right\)(\\space)*)$/;

/** A function keeps all of its index where an equals sign defines it: "v_1x(t)=" is no product, unless x is defined. */
export function defineFunction(state: State, rules: Rules): State | undefined {
  const { root, head } = state;
  if (head.path.length > 0 || head.at < root.length) return undefined;
  const [, name, letters, call] = CALL.exec(writeLatex(root)) ?? [];
  if (!letters || rules.isDefined?.(letters)) return undefined;
  return { ...atEnd(readLatex(`${name}${letters}}${call}=`, rules)), before: state };
}
