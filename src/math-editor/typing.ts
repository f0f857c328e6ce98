/** What typed characters and words do to a formula. */
import { closeBracket, cut, openBracket, typeBar, wrap } from './brackets';
import { autoWordBefore, type Rules } from './names';
import { isDigit, isLetter, lettersOf, PARTNERS, runAround, separates, symbolNode } from './rows';
import {
  besides,
  changeNode,
  insert,
  isNameSubscript,
  placeIn,
  removeSelection,
  replace,
  rowOf,
  type State,
  selectionOf,
} from './state';
import { cleanText, findSymbol, meaningOfTyped, PERCENT_OF, symbolOf } from './symbols';
import {
  type BlockName,
  DEEPEST,
  depthOf,
  type MathNode,
  type Path,
  type Row,
  rowAt,
  type SymbolNode,
} from './tree';
import { writeLatex } from './write';

/** Types a text character by character. A script without anything to stand on drops the rest of it. */
export function typeText(state: State, text: string, rules: Rules): State {
  let now = state;
  for (const character of cleanText(text)) {
    const next = typeCharacter(now, character, rules);
    if (!next) break;
    now = next;
  }
  return now;
}

const SMALL_DIGITS = '⁰¹²³⁴⁵⁶⁷⁸⁹';
const SIGNS_OF_WORDS = new Map([
  ['√', 'sqrt'],
  ['∛', 'cbrt'],
  ['∑', 'sum'],
  ['∏', 'prod'],
  ['∫', 'int'],
]);

function typeCharacter(state: State, character: string, rules: Rules): State | undefined {
  const word = SIGNS_OF_WORDS.get(character);
  if (word) return runCommand(state, word, rules);
  const power = SMALL_DIGITS.indexOf(character);
  if (power >= 0) {
    const script = typeKey(state, '^', rules);
    const typed = script && typeKey(script, String(power), rules);
    return typed && { root: typed.root, head: besides(typed.head.path, 1) };
  }
  const meaning = meaningOfTyped(character);
  if (meaning[0] === '\\' && meaning.length > 1) {
    return insertSymbol(outsideIndex(removeSelection(state, rules)), meaning, rules);
  }
  let now: State | undefined = state;
  for (const key of meaning) now = now && typeKey(now, key, rules);
  return now;
}

function typeKey(state: State, key: string, rules: Rules): State | undefined {
  if (key === '`' || key === '\n' || key === '\r' || key === '\t') return state;
  if (selectionOf(state)) {
    if (key === '/' && rules.slash === 'fraction') return runCommand(state, 'frac', rules);
    if ('([{|'.includes(key)) return encloseSelection(state, key, rules);
  }
  let now = removeSelection(state, rules);
  if (isNameSubscript(now.root, now.head.path)) {
    if (/[a-zA-Z0-9]/.test(key)) return insert(now, [symbolNode(key)], rules);
    now = outsideIndex(now);
  }
  if ('+-=<>*'.includes(key)) now = outsideFinishedScript(now);
  if (/[a-zA-Z]/.test(key)) return typeLetter(now, key, rules);
  if (/[0-9]/.test(key)) return typeDigit(now, key, rules);
  switch (key) {
    case '^':
      return openScript(now, 'sup', rules);
    case '_':
      return openScript(now, 'sub', rules);
    case '/':
      return rules.slash === 'fraction' ? divide(now, rules) : insertSymbol(now, '\\div', rules);
    case '(':
    case '[':
    case '{':
      return openBracket(now, bracketOf(key), rules);
    case ')':
    case ']':
    case '}':
      return closeBracket(now, bracketOf(key), rules);
    case '|':
      return typeBar(now, rules);
    case ' ':
      return isPercentOf(rowOf(now)[now.head.at - 1]) ? now : insertSymbol(now, '\\space', rules);
    case '%':
      return insertSymbol(now, PERCENT_OF, rules);
    case '*':
      return insertSymbol(now, rules.asterisk, rules);
    default:
      return insertSymbol(now, key, rules);
  }
}

function bracketOf(key: string): string {
  return key === '{' || key === '}' ? `\\${key}` : key;
}

function insertSymbol(state: State, latex: string, rules: Rules): State {
  return insert(state, [symbolNode(latex)], rules);
}

function isPercentOf(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && node.c === PERCENT_OF;
}

/** Out of the index of a variable, which takes nothing but letters and digits. */
function outsideIndex(state: State): State {
  const { root, head } = state;
  return isNameSubscript(root, head.path) ? { root, head: besides(head.path, 1) } : state;
}

/** Behind an index of which part is selected: no structure in it can take that in. */
function besideIndex(state: State, path: Path): State {
  return { root: state.root, head: besides(path, 1) };
}

/** Out of one script when the cursor stands behind its content. */
function outsideFinishedScript(state: State): State {
  const { root, head } = state;
  const block = head.path[head.path.length - 1]?.[1];
  const leaves =
    (block === 'sup' || block === 'sub') && head.at > 0 && head.at === rowOf(state).length;
  return leaves ? { root, head: besides(head.path, 1) } : state;
}

function typeLetter(state: State, letter: string, rules: Rules): State {
  const { path, at } = state.head;
  const before = rowOf(state)[at - 1];
  // "25% of 12": the sign has said "of" already.
  if (
    letter === 'f' &&
    before?.k === 'sym' &&
    before.c === 'o' &&
    isPercentOf(rowOf(state)[at - 2])
  ) {
    return replace(state, { path, from: at - 1, to: at }, [], rules);
  }
  const typed = insert(state, [symbolNode(letter)], rules);
  const row = rowOf(typed);
  const [from, to] = runAround(row, typed.head.at);
  const word = autoWordBefore(lettersOf(row, from, to), typed.head.at - from, rules);
  if (word === undefined) return typed;
  const start = typed.head.at - word.length;
  const cleared = replace(typed, { path, from: start, to: typed.head.at }, [], rules);
  const made = runCommand(cleared, word, rules);
  return made === cleared ? typed : made;
}

/** A digit right after a variable, or after its index, belongs to the index. */
function typeDigit(state: State, digit: string, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const node = symbolNode(digit);
  const before = row[at - 1];
  if (isVariable(before)) {
    const next = row[at];
    if (next?.k !== 'scripts') return insert(state, [{ k: 'scripts', sub: [node] }], rules);
    const scripts = { ...next, sub: [...(next.sub ?? []), node] };
    return changeNode(state, path, at, scripts, state.head);
  }
  if (before?.k === 'scripts' && before.sub && !before.sup && isVariable(row[at - 2])) {
    if (before.sub.every((it) => isLetter(it) || isDigit(it))) {
      return changeNode(
        state,
        path,
        at - 1,
        { k: 'scripts', sub: [...before.sub, node] },
        state.head,
      );
    }
  }
  return insert(state, [node], rules);
}

function isVariable(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && !node.name && symbolOf(node.c).kind === 'variable';
}

/** Enters the script after an operand, made if need be; refused where there is no operand. */
function openScript(state: State, block: 'sup' | 'sub', rules: Rules): State | undefined {
  const { path, at } = state.head;
  const row = rowOf(state);
  if (at === 0 || separates(row, at - 1)) return undefined;
  for (const index of [at - 1, at]) {
    const node = row[index];
    if (node?.k !== 'scripts') continue;
    const scripts = { ...node, [block]: node[block] ?? [] };
    const changed = changeNode(state, path, index, scripts, state.head);
    return { root: changed.root, head: placeIn(changed.root, path, index, block, 'end') };
  }
  return insertAndEnter(state, { k: 'scripts', [block]: [] }, block, rules);
}

/** Inserts a structure and goes on typing in one of its blocks. */
function insertAndEnter(state: State, node: MathNode, block: BlockName, rules: Rules): State {
  const inserted = insert(state, [node], rules);
  if (inserted === state) return state;
  const { path, at } = inserted.head;
  return { root: inserted.root, head: placeIn(inserted.root, path, at - 1, block, 'end') };
}

/** A slash takes the operand before it as the numerator. */
function divide(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  let from = at;
  while (from > 0 && !separates(row, from - 1)) from--;
  const node: MathNode = { k: 'frac', num: cut(row, from, at, rules), den: [] };
  const wrapped = wrap(state, { path, from, to: at }, node, rules);
  if (!wrapped) return state;
  const head = placeIn(wrapped.root, path, from, from === at ? 'num' : 'den', 'end');
  return { root: wrapped.root, head };
}

function encloseSelection(state: State, key: string, rules: Rules): State | undefined {
  const selection = selectionOf(state)!;
  const { path, from, to } = selection;
  if (isNameSubscript(state.root, path)) return typeKey(besideIndex(state, path), key, rules);
  const open = bracketOf(key);
  const body = cut(rowAt(state.root, path), from, to, rules);
  const fence: MathNode = { k: 'fence', open, close: PARTNERS.get(open)!, body };
  return wrap(state, selection, fence, rules) ?? state;
}

/**
 * Does what typing an auto word does. A selection becomes the content of the new structure, or is
 * replaced by the new symbol.
 */
export function runCommand(state: State, word: string, rules: Rules): State {
  const selection = selectionOf(state);
  if (selection && isNameSubscript(state.root, selection.path)) {
    return runCommand(besideIndex(state, selection.path), word, rules);
  }
  const content = selection
    ? cut(rowAt(state.root, selection.path), selection.from, selection.to, rules)
    : [];
  const now = outsideIndex(removeSelection(state, rules));
  const blank = content.length === 0;
  const enter = (node: MathNode, block: BlockName) => {
    const entered = insertAndEnter(now, node, block, rules);
    return entered === now ? state : entered;
  };
  switch (word) {
    case 'frac':
      return enter({ k: 'frac', num: content, den: [] }, blank ? 'num' : 'den');
    case 'sqrt':
      return enter({ k: 'root', arg: content }, 'arg');
    case 'cbrt':
      return enter({ k: 'root', index: [symbolNode('3')], arg: content }, 'arg');
    case 'nthroot':
      return enter({ k: 'root', index: [], arg: content }, 'index');
    case 'sum':
    case 'prod': {
      const lower = [symbolNode('n'), symbolNode('=')];
      return enter({ k: 'big', op: `\\${word}`, lower, upper: [] }, 'lower');
    }
    case 'int':
      return enter({ k: 'big', op: '\\int', lower: [], upper: [] }, 'lower');
    case 'ans':
      return insert(now, [{ k: 'word', s: 'ans', cmd: 'operatorname' }], rules);
    case 'percent':
      return insertSymbol(now, PERCENT_OF, rules);
  }
  const symbol = findSymbol(word === 'infinity' ? '\\infty' : `\\${word}`);
  return symbol ? insertSymbol(now, symbol.latex, rules) : state;
}

/** Inserts a formula at the cursor, over a selection. */
export function insertRow(state: State, row: Row, rules: Rules): State {
  let now = removeSelection(state, rules);
  if (isNameSubscript(now.root, now.head.path)) {
    if (row.every((node) => isLetter(node) || isDigit(node))) {
      return insert(
        now,
        row.map((node) => symbolNode((node as SymbolNode).c)),
        rules,
      );
    }
    now = outsideIndex(now);
  }
  const tooDeep = now.head.path.length + depthOf(row) > DEEPEST;
  return insert(now, tooDeep ? [{ k: 'raw', s: `{${writeLatex(row)}}` }] : row, rules);
}
