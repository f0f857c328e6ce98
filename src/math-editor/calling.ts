/** Functions that are known by their names only when they have an argument: "sen(x)", "tg²(x)" and "lg 5". */
import { BARE_FUNCTIONS, type Rules } from './names';
import {
  beforeBlanks,
  followsLog,
  isDigit,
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
import { writeLatex } from './write';

/** What begins an argument right behind a name. Behind a blank any letter does. */
const ARGUMENT = /^([(\dx√]|\\?(alpha|beta|theta|phi|pi|tau|sqrt))$/;

/** Makes a name of the letters that a key or a word begins the argument of, also of those with a power. */
export function nameFunction(given: State, key: string, rules: Rules): State {
  const isApart = beforeBlanks(rowOf(given), given.head.at) < given.head.at;
  if (!ARGUMENT.test(key) && !(isApart && /^[a-zA-Z]$/.test(key))) return given;
  const state = isApart || key === '(' ? withIndexOfName(given, rules) : given;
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
  const letters = lettersOf(row, runAround(row, end)[0], end);
  const name = letters.length > 1 ? rules.findFunction?.(letters) : undefined;
  if (!name) return state;
  const start = end - name.length;
  if (isMoreOfName(row[start])) return state;
  if (key !== '(' && !(standsBare(name, rules) && canBegin(row, start, name))) return state;
  const nodes = functionNodes(name, rules);
  const named = replace(state, { path, from: start, to: end }, nodes, rules);
  const moved = at - name.length + nodes.length;
  return {
    root: named.root,
    head: isInPower ? { path: [...path, [moved, 'sup']], at: head.at } : { path, at: moved },
  };
}

/** A number right behind a name is apart from the argument: "log2 8" has a base, "sin-1(0.5)" is the inverse. */
function withIndexOfName(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const to = beforeBlanks(row, at);
  let from = to;
  while (isDigit(row[from - 1])) from--;
  if (from === to) return state;
  const isBase = followsLog(row, from);
  const end = isBase ? from : from - 1;
  const index = row.slice(end, to);
  if (!isBase) {
    const letters = lettersOf(row, runAround(row, end)[0], end);
    if (writeLatex(index) !== '-1' || !/(sin|cos|tan)$/.test(letters)) return state;
  }
  const script: MathNode = { k: 'scripts', [isBase ? 'sub' : 'sup']: index };
  return replace(state, { path, from: end, to: at }, [script], rules);
}

const BARE = new RegExp(`^((ar|arc)?(${BARE_FUNCTIONS}|cot|sec|csc)h?)$`);

/** Whether a function needs no bracket, as all those of other countries: "sen x", but not "Max x". */
export function standsBare(name: string, rules: Rules): boolean {
  return !rules.names.has(name) || BARE.test(name);
}

/** "2asen x" has a factor before the name. But "lösen 3" has no sine, nor "mlg sin a" a logarithm. */
function canBegin(row: Row, start: number, name: string): boolean {
  const isPart = (node: MathNode | undefined) => node?.k === 'sym' && /^\p{L}$/u.test(node.c);
  return !isPart(row[start - 1]) || (name.length > 2 && !isPart(row[start - 2]));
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
