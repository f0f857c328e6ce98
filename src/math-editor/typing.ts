/** What typed characters do to a formula. */
import { closeBracket, cut, openBracket, typeBar, wrap } from './brackets';
import {
  commandBefore,
  endCommand,
  insertAndEnter,
  insertSymbol,
  runCommand,
  typeCommand,
} from './commands';
import { besideIndex, outsideFinished, outsideIndex } from './leaving';
import { goOnInLimits, openIndexBrace, withoutGrouping, withoutTemplate } from './limits';
import { placeAfterBlock } from './moving';
import { autoWordBefore, type Rules } from './names';
import {
  beforeBlanks,
  isDigit,
  isLetter,
  isSymbol,
  lettersOf,
  PARTNERS,
  runAround,
  separates,
  symbolNode,
  symbolNodes,
} from './rows';
import {
  besides,
  changeNode,
  insert,
  isNameSubscript,
  moveTo,
  placeIn,
  removeSelection,
  replace,
  rowOf,
  type State,
  selectionOf,
} from './state';
import { cleanText, meaningOfTyped, PERCENT_OF, RAISED, symbolOf, WORDS_OF_SIGNS } from './symbols';
import { DEEPEST, depthOf, type MathNode, type Row, rowAt, type SymbolNode } from './tree';
import { writeLatex } from './write';

/**
 * Types a text character by character. A script without anything to stand on drops the rest of it, and
 * so does an exponent that is there already: the x² key types "^2".
 */
export function typeText(state: State, text: string, rules: Rules): State {
  let now = state;
  for (const character of cleanText(text)) {
    const next = typeCharacter(now, character, rules);
    if (!next) break;
    now = next;
    if (character === '^' && now.head.at > 0) break;
  }
  return now;
}

function typeCharacter(state: State, character: string, rules: Rules): State | undefined {
  const command = commandBefore(state);
  if (!command) return typeMeaning(state, character, rules);
  if (/[a-zA-Z]/.test(character)) return typeCommand(state, command.s + character, rules);
  if (command.s === 'sqrt' && character === '[') return typeCommand(state, 'nthroot', rules);
  const ended = endCommand(state, rules);
  // A blank has done its work when it ends a word; "\," and the like are blanks as well.
  const isUsedUp = (command.s === '' ? /[,;:!]/ : / /).test(character);
  return isUsedUp ? ended : typeMeaning(ended, character, rules);
}

/** Types the keys, or inserts the symbol or structure, that a character stands for. */
function typeMeaning(state: State, character: string, rules: Rules): State | undefined {
  const word = WORDS_OF_SIGNS.get(character);
  if (word && selectionOf(state)) return runCommand(state, word, rules);
  // "²" is "2" in another form, and "½" is "1⁄2".
  const ordinary = character.normalize('NFKC');
  if (RAISED.test(character)) {
    const script = typeKey(state, '^', rules);
    const typed = script && insertSymbol(script, meaningOfTyped(ordinary), rules);
    return typed && { root: typed.root, head: besides(typed.head.path, 1) };
  }
  const [num, den] = ordinary.split('⁄').map(symbolNodes);
  if (den?.length) return insertRow(state, [{ k: 'frac', num, den }], rules);
  const meaning = meaningOfTyped(character);
  if (word || character === '\\' || (meaning[0] === '\\' && meaning.length > 1)) {
    const now = outsideFinished(outsideIndex(removeSelection(state, rules)), character, rules);
    if (word) return runCommand(now, word, rules);
    return character === '\\' ? typeCommand(now, '', rules) : insertSymbol(now, meaning, rules);
  }
  // Where "^" is a dead key, the letter behind it arrives with the accent.
  const accented = /^([a-zA-Z])\u0302$/.exec(character.normalize('NFD'));
  let now: State | undefined = state;
  for (const key of accented ? `^${accented[1]}` : meaning) now = now && typeKey(now, key, rules);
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
    const braced = openIndexBrace(now, key);
    if (braced) return braced;
    now = outsideIndex(now);
  }
  now = withoutTemplate(outsideFinished(now, key, rules), key);
  if (/[a-zA-Z]/.test(key)) return typeLetter(now, key, rules);
  if (/[0-9]/.test(key)) return typeDigit(now, key, rules);
  switch (key) {
    case '^':
      return goOnInLimits(now, key) ?? openScript(now, 'sup', rules);
    case '_':
      return goOnInLimits(now, key) ?? openScript(now, 'sub', rules);
    case '/':
      return rules.slash === 'fraction' ? divide(now, rules) : insertSymbol(now, '\\div', rules);
    case '(':
    case '[':
    case '{':
      return openBracket(now, bracketOf(key), rules);
    case ')':
    case ']':
    case '}':
      if (key === ']' && now.head.path[now.head.path.length - 1]?.[1] === 'index') {
        return moveTo(now, placeAfterBlock(now.root, now.head.path)!);
      }
      return withoutGrouping(closeBracket(now, bracketOf(key), rules));
    case '|':
      return typeBar(now, rules);
    case ' ':
      return typeBlank(now, rules);
    case '%':
      return insertSymbol(now, PERCENT_OF, rules);
    case '*':
      return insertSymbol(now, rules.asterisk, rules);
    default:
      return insertSymbol(now, key, rules);
  }
}

/** A blank says nothing behind "percent of", nor where a numerator, an exponent or the like begins. */
function typeBlank(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const begins = at === 0 && path.length > 0 && path[path.length - 1][1] !== 'body';
  return begins || isSymbol(rowOf(state)[at - 1], PERCENT_OF)
    ? state
    : insertSymbol(state, '\\space', rules);
}

function bracketOf(key: string): string {
  return key === '{' || key === '}' ? `\\${key}` : key;
}

function typeLetter(state: State, letter: string, rules: Rules): State {
  const { path, at } = state.head;
  const [sign, before] = rowOf(state).slice(Math.max(0, at - 2), at);
  // "25% of 12": the sign has said "of" already.
  if (letter === 'f' && isSymbol(before, 'o') && isSymbol(sign, PERCENT_OF)) {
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

/**
 * Enters the script after the operand before the cursor, over the blanks between. It is made if need be,
 * and refused where there is no operand.
 */
function openScript(state: State, block: 'sup' | 'sub', rules: Rules): State | undefined {
  const { path, at: to } = state.head;
  const at = beforeBlanks(rowOf(state), to);
  if (at === 0 || separates(rowOf(state), at - 1)) return undefined;
  const joined = at < to ? replace(state, { path, from: at, to }, [], rules) : state;
  const row = rowOf(joined);
  for (const index of [at - 1, at]) {
    const node = row[index];
    if (node?.k !== 'scripts') continue;
    const scripts = { ...node, [block]: node[block] ?? [] };
    const { root } = changeNode(joined, path, index, scripts, joined.head);
    return { root, head: placeIn(root, path, index, block, 'end') };
  }
  return insertAndEnter(joined, { k: 'scripts', [block]: [] }, block, rules);
}

/** A slash takes the operand before it as the numerator, over the blanks between. */
function divide(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const end = beforeBlanks(row, at);
  let from = end;
  while (from > 0 && !separates(row, from - 1)) from--;
  if (from === end) from = at;
  const node: MathNode = { k: 'frac', num: cut(row, from, end, rules), den: [] };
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
