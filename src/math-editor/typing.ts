/** What typed characters do to a formula. */
import { closeBracket, cut, openBracket, typeBar, wrap } from './brackets';
import { functionNodes, nameFunction, withoutBlanks } from './calling';
import { fractionOf, LOWERED, ordinaryForm, RAISED, typedForm } from './characters';
import {
  commandBefore,
  endCommand,
  insertAndEnter,
  insertSymbol,
  runCommand,
  smallNumberBefore,
  typeCommand,
} from './commands';
import { divide, divideFunction } from './dividing';
import { selectionToEnclose } from './enclosing';
import { defineName, findNextFactor, joinIndex } from './indices';
import { endLimitByVariable } from './integrals';
import { besideIndex, outsideClosed, outsideFinished, outsideIndex } from './leaving';
import {
  goOnInLimits,
  markAround,
  openIndexBrace,
  withoutGrouping,
  withoutTemplate,
} from './limits';
import { backToLetters, endsInWord, IN_LONGER_WORDS } from './longer-words';
import { placeAfterBlock } from './moving';
import { autoWordBefore, type Rules } from './names';
import {
  beforeBlanks,
  endsValue,
  followsLog,
  isDigit,
  isLetter,
  isNumberPart,
  isSymbol,
  isVariable,
  lettersOf,
  PARTNERS,
  runAround,
  separates,
  symbolNode,
  symbolNodes,
} from './rows';
import {
  besides,
  insert,
  isNameSubscript,
  moveTo,
  nodeAround,
  placeIn,
  type Range,
  removeSelection,
  replace,
  rowOf,
  type State,
  selectionOf,
} from './state';
import { meaningOfTyped, PERCENT_OF } from './symbols';
import {
  blockOf,
  DEEPEST,
  depthOf,
  type MathNode,
  type Path,
  type Row,
  replaceNode,
  replaceRow,
  rowAt,
  type SymbolNode,
} from './tree';
import { findWord, wordOfSign } from './words';
import { writeLatex } from './write';

/**
 * Types a text character by character. A script without anything to stand on drops the rest of it, and
 * so does an exponent that is there already: the x² key types "^2".
 */
export function typeText(state: State, text: string, rules: Rules): State {
  const typed = typedForm(text);
  const enclosed = encloseInWord(state, typed, rules);
  if (enclosed) return enclosed;
  let now = state;
  for (const character of typed) {
    const next = typeCharacter(now, character, rules);
    if (!next) break;
    now = next;
    if (character === '^' && now.head.at > 0) break;
  }
  return now;
}

/** A key such as "√" or "sin" types a whole word at once: it takes in what is selected. */
function encloseInWord(state: State, text: string, rules: Rules): State | undefined {
  const selection = selectionToEnclose(state);
  if (!selection) return undefined;
  if (text.length > 1 && rules.autoWords.includes(text)) return runCommand(state, text, rules);
  const name = text.slice(0, -1);
  const isFunction = text.endsWith('(') && rules.names.has(name);
  if (!isFunction || isNameSubscript(state.root, selection.path)) return undefined;
  const named = insertBefore(state, selection, functionNodes(name, rules), rules);
  return encloseSelection(named, '(', rules);
}

/** Inserts nodes in front of what is selected, which stays so. */
function insertBefore(state: State, { path, from, to }: Range, nodes: Row, rules: Rules): State {
  const { root, head } = replace(state, { path, from, to: from }, nodes, rules);
  return { root, anchor: head, head: { path, at: head.at + to - from } };
}

function typeCharacter(state: State, character: string, rules: Rules): State | undefined {
  if (state.ifNameGoesOn && /\w/.test(character)) {
    const typed = typeCharacter(state.ifNameGoesOn, character, rules);
    if (typed) return { ...typed, before: state };
  }
  const command = commandBefore(state);
  if (!command) return typeMeaning(state, character, rules);
  if (/[a-zA-Z]/.test(character)) return typeCommand(state, command.s + character, rules);
  const withIndex = character === '[' && findWord(command.s)?.withIndex;
  if (withIndex) return typeCommand(state, withIndex, rules);
  const ended = endCommand(state, rules, character);
  // A blank has done its work when it ends a word; "\," and the like are blanks as well.
  const isUsedUp = (command.s === '' ? /[,;:!]/ : / /).test(character);
  return isUsedUp ? ended : typeMeaning(ended, character, rules);
}

/** Types the keys, or inserts the symbol or structure, that a character stands for. */
function typeMeaning(state: State, character: string, rules: Rules): State | undefined {
  if (character === '/' && rules.slash === 'division') return typeMeaning(state, '÷', rules);
  const word = wordOfSign(character);
  if (word && selectionToEnclose(state)) return runCommand(state, word, rules);
  if (RAISED.test(character)) return typeSmall(state, '^', character, rules);
  if (LOWERED.test(character)) return typeSmall(state, '_', character, rules);
  const fraction = fractionOf(character);
  if (fraction) return insertRow(state, [fraction], rules);
  const meaning = meaningOfTyped(character);
  if (word || character === '\\' || (meaning[0] === '\\' && meaning.length > 1)) {
    const start = nameFunction(outsideIndex(removeSelection(state, rules)), meaning, rules);
    const now = selectionOf(state) ? start : outsideFinished(start, character, rules);
    if (word) return runCommand(now, word, rules);
    return character === '\\' ? typeCommand(now, '', rules) : insertSign(now, meaning, rules);
  }
  const primes = PRIMES.get(character);
  if (primes && isBehindName(state)) return insert(outsideIndex(state), symbolNodes(primes), rules);
  // Where "^" and "~" are dead keys, the letter behind them arrives with the accent.
  const [letter, accent, more] = character.normalize('NFD');
  const sign = !more && /[a-zA-Z]/.test(letter) && ACCENTS.get(accent);
  if (sign) {
    const signed = typeMeaning(state, sign, rules);
    return signed && typeMeaning(signed, letter, rules);
  }
  let now: State | undefined = state;
  for (const key of meaning) now = now && typeKey(now, key, rules);
  return now;
}

const ACCENTS = new Map([
  ['\u0302', '^'],
  ['\u0303', '~'],
]);

/** Other signs for the derivative behind a name: "f´(2)" and "f″(2)". */
const PRIMES = new Map([
  ['´', "'"],
  ['″', "''"],
]);

function isBehindName(state: State): boolean {
  const outside = outsideIndex(state);
  const row = rowOf(outside);
  const at = outside.head.at - 1;
  return !state.anchor && (isVariable(row[at]) || isSymbol(row[at], "'") || hasIndexAt(row, at));
}

/**
 * Types a raised or lowered character into its script, and goes on behind that. Without anything to stand
 * on, a raised one waits for the root or the logarithm that it is the index of.
 */
function typeSmall(state: State, key: '^' | '_', small: string, rules: Rules): State | undefined {
  const plain = ordinaryForm(small);
  const script = smallNumberBefore(rowOf(state), state.head.at)
    ? undefined
    : insertScript(state, key, [symbolNode(meaningOfTyped(plain))], rules);
  if (script) return script;
  const isIndex = key === '^' && /\w/.test(plain);
  return isIndex ? insertSymbol(removeSelection(state, rules), small, rules) : undefined;
}

/** Puts an exponent or index where typing it would, and goes on behind it. */
function insertScript(state: State, key: '^' | '_', content: Row, rules: Rules): State | undefined {
  const script = typeKey(state, key, rules);
  return (
    script && { root: insert(script, content, rules).root, head: besides(script.head.path, 1) }
  );
}

function typeKey(state: State, key: string, rules: Rules): State | undefined {
  if (key === '`' && isBehindName(state)) {
    return { ...outsideIndex(state), backticks: (state.backticks ?? 0) + 1 };
  }
  if (key === '`' || key === '\n' || key === '\r' || key === '\t') return state;
  if ('/^([{|'.includes(key) && selectionToEnclose(state, bracketOf(key))) {
    if (key === '/') return runCommand(state, 'frac', rules);
    if (key === '^') return openScript(behindValue(state, rules), 'sup', rules);
    return encloseSelection(state, key, rules);
  }
  const start = emptySelectedScript(state, key) ?? removeSelection(state, rules);
  const factor = findNextFactor(start, key, rules);
  if (factor) {
    let typed: State | undefined = factor.outside;
    for (const it of factor.keys) typed = typed && typeKey(typed, it, rules);
    return typed && { ...typed, before: start };
  }
  let now = start;
  if (isNameSubscript(now.root, now.head.path)) {
    if (/[a-zA-Z0-9]/.test(key)) return insert(now, [symbolNode(key)], rules);
    const braced = openIndexBrace(now, key);
    if (braced) return braced;
    now = outsideIndex(now);
  }
  now = nameFunction(now, key, rules);
  const word = backToLetters(now, key, rules);
  if (word) return { ...typeKey(word, key, rules)!, before: start };
  // What is typed over a selection takes its place, also at the end of an exponent.
  const outside = selectionOf(state) ? now : withoutTemplate(outsideFinished(now, key, rules), key);
  const typed = typeInBlock(outside, key, rules);
  if (!typed) return undefined;
  // A letter or a closing bracket tells what the slash or the "d" before it belongs to.
  const isComplete = /[a-zA-Z)\]}]/.test(key);
  const moved = isComplete && (divideFunction(typed) ?? endLimitByVariable(typed, rules));
  const isMoved = moved || (outside !== now && outside.before);
  return isMoved ? { ...typed, ...moved, before: start } : typed;
}

/** A letter or a digit that is typed over an exponent or an index is the new one. */
function emptySelectedScript(state: State, key: string): State | undefined {
  const selection = selectionOf(state);
  if (!selection || !/[a-zA-Z0-9]/.test(key)) return undefined;
  const { path, from, to } = selection;
  const node = rowAt(state.root, path)[from];
  if (to > from + 1 || node.k !== 'scripts' || (node.sub && node.sup)) return undefined;
  const inside: Path = [...path, [from, node.sub ? 'sub' : 'sup']];
  return { root: replaceRow(state.root, inside, []), head: { path: inside, at: 0 } };
}

/** What a key does where the cursor is now. */
function typeInBlock(state: State, key: string, rules: Rules): State | undefined {
  if (/[0-9]/.test(key)) return typeDigit(state, key, rules);
  if (/[a-zA-Z]/.test(key)) return typeLetter(state, key, rules);
  switch (key) {
    case '^':
      return goOnInLimits(state, key) ?? raiseTen(state, rules) ?? openScript(state, 'sup', rules);
    case '_':
      return goOnInLimits(state, key) ?? openScript(state, 'sub', rules);
    case '/':
      return divide(state, rules);
    case '(':
      if (state.last === 'entered an argument') return { root: state.root, head: state.head };
      return openBracket(prepareArgument(state, rules), key, rules);
    case '[':
    case '{':
      return openBracket(state, bracketOf(key), rules);
    case ')':
    case ']':
    case '}':
      if (endsBlock(state, key, rules))
        return moveTo(state, placeAfterBlock(state.root, state.head.path)!);
      return {
        ...withoutGrouping(closeBracket(state, bracketOf(key), rules)),
        last: 'closed a bracket',
      };
    case '|':
      return typeBar(state, rules);
    case ' ':
      return typeBlank(state, rules);
    case '=':
      return defineName(state, rules) ?? insertSymbol(state, key, rules);
    case '*':
      return insertSign(state, rules.asterisk, rules);
    default:
      return insertSymbol(state, key, rules);
  }
}

/**
 * "]" ends an index. ")" ends a numerator in calculators whose slash writes a sign: none of their keys would lead
 * to the denominator otherwise.
 */
function endsBlock({ root, head: { path, at } }: State, key: string, rules: Rules): boolean {
  const block = path[path.length - 1]?.[1];
  if (key === ']') return block === 'index';
  if (key !== ')' || block !== 'num' || at === 0 || rules.slash === 'fraction') return false;
  const isInBrackets = path.some(([, outer]) => outer === 'body');
  return !isInBrackets && blockOf(nodeAround(root, path)!, 'den')!.length === 0;
}

/** "25% * 80" is 25% of 80: the percent sign has said "of" already. */
function insertSign(state: State, latex: string, rules: Rules): State {
  const isSaid = /^\\(cdot|times)$/.test(latex) && isBehindPercent(state);
  return isSaid ? state : insertSymbol(state, latex, rules);
}

function isBehindPercent(state: State): boolean {
  return isSymbol(rowOf(state)[state.head.at - 1], PERCENT_OF);
}

/** In front of a bracket, backticks are primes, and blanks nothing. */
function prepareArgument(state: State, rules: Rules): State {
  const primes = symbolNodes("'".repeat(state.backticks ?? 0));
  const named = primes.length > 0 ? insert(state, primes, rules) : state;
  return withoutBlanks(named, rules);
}

/** A blank says nothing behind "percent of", nor where a numerator, an exponent or the like begins. */
function typeBlank(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const begins =
    at === 0 &&
    path.length > 0 &&
    (path[path.length - 1][1] !== 'body' || state.last === 'entered an argument');
  return begins || isBehindPercent(state)
    ? state
    : { ...insertSymbol(state, '\\space', rules), last: state.last };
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
  const typed = withBaseBeforeLog(insert(state, [symbolNode(letter)], rules), rules);
  const joined = joinIndex(typed, rules);
  if (joined) return { ...joined, before: state };
  const row = rowOf(typed);
  const [from, to] = runAround(row, typed.head.at);
  const word = autoWordBefore(lettersOf(row, from, to), typed.head.at - from, rules);
  if (word === undefined || endsInWord(lettersOf(row, from, typed.head.at))) return typed;
  const start = typed.head.at - word.length;
  // Without a value before it, "percent" becomes a name.
  if (word === 'percent' && !endsValue(row, beforeBlanks(row, start))) return typed;
  const range = { path, from: start, to: typed.head.at };
  const cleared = nameFunction(replace(typed, range, [], rules), word, rules);
  const made = runCommand(cleared, word, rules);
  if (made === cleared) return typed;
  return IN_LONGER_WORDS.test(word) ? markAround(made, { letters: word }) : made;
}

/** A digit right after a variable, or after its index, belongs to the index. */
function typeDigit(state: State, digit: string, rules: Rules): State {
  const { root, head } = state;
  const { path, at } = head;
  const row = rowOf(state);
  const node = symbolNode(digit);
  const before = row[at - 1];
  const isBehindIndex = hasIndexAt(row, at - 1);
  if (!isBehindIndex && !isVariable(before)) return insert(state, [node], rules);
  const place = isBehindIndex ? at - 1 : at;
  const scripts = row[place];
  if (scripts?.k !== 'scripts')
    return insert(state, [{ k: 'scripts', sub: [node], ended: true }], rules);
  const { sub = [] } = scripts;
  const inIndex: Path = [...path, [place, 'sub']];
  if (isBehindIndex) return { root: replaceRow(root, inIndex, [...sub, node]), head };
  const longer = replaceRow(root, inIndex, [node, ...sub]);
  return { root: longer, head: { path: inIndex, at: 1 }, before: state };
}

/** "²log" is the logarithm with the base 2. */
function withBaseBeforeLog(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const small = followsLog(row, at) && smallNumberBefore(row, at - 3);
  if (!small) return state;
  const name = [...row.slice(at - 3, at), { k: 'scripts', sub: small.index } as const];
  return replace(state, { path, from: small.from, to: at }, name, rules);
}

/** Whether a place holds the index of a variable, with nothing else. */
function hasIndexAt(row: Row, at: number): boolean {
  const node = row[at];
  if (node?.k !== 'scripts' || node.sup || !isVariable(row[at - 1])) return false;
  return node.sub!.every((it) => isLetter(it) || isDigit(it));
}

/** "3x10^8" and "3 x 10^8" are no functions of x. */
function raiseTen(state: State, rules: Rules): State | undefined {
  const { path, at } = state.head;
  const last = rowOf(state).slice(Math.max(0, at - 6), at);
  const [, ten] = /\d(x_\{10\}|\\space x\\space10)$/.exec(writeLatex(last)) ?? [];
  if (!ten || rules.isDefined?.('x_{10}')) return undefined;
  const from = at - (ten[0] === 'x' ? 2 : 5);
  const factor = [symbolNode('\\times'), ...symbolNodes('10')];
  const raised = openScript(replace(state, { path, from, to: at }, factor, rules), 'sup', rules);
  return raised && { ...raised, before: state };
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
    const root = replaceNode(joined.root, path, index, { ...node, [block]: node[block] ?? [] });
    return { root, head: placeIn(root, path, index, block, 'end') };
  }
  const script: MathNode = { k: 'scripts', [block]: [], ...(block === 'sub' && { typing: true }) };
  return insertAndEnter(joined, script, block, rules);
}

function encloseSelection(state: State, key: string, rules: Rules): State | undefined {
  const selection = selectionOf(state)!;
  const { path, from, to } = selection;
  if (isNameSubscript(state.root, path)) return typeKey(besideIndex(state, path), key, rules);
  const open = bracketOf(key);
  const body = cut(rowAt(state.root, path), from, to, rules);
  const fence: MathNode = { k: 'fence', open, close: PARTNERS.get(open)!, body };
  const wrapped = wrap(state, selection, fence, rules);
  return wrapped ? { ...wrapped, last: 'closed a bracket' } : state;
}

/**
 * The cursor behind what is selected; a power takes one value, and brackets make one of all else. An exponent
 * makes room for the next one.
 */
function behindValue(state: State, rules: Rules): State {
  const selection = selectionOf(state)!;
  const { path, from, to } = selection;
  if (isNameSubscript(state.root, path)) return besideIndex(state, path);
  const row = rowAt(state.root, path).slice(from, to);
  if (row[0].k === 'scripts') {
    const { sub } = row[0];
    return replace(state, selection, sub ? [{ k: 'scripts', sub }] : [], rules);
  }
  const isValue =
    row.every(isNumberPart) ||
    (row.length === 1 && row[0].k === 'fence') ||
    (isVariable(row[0]) && row.slice(1).every((node) => node.k === 'scripts' && !node.sup));
  return isValue
    ? { root: state.root, head: { path, at: to } }
    : encloseSelection(state, '(', rules)!;
}

/**
 * Inserts what a key of the keypad writes. "sin^{-1}" and "log_{}" go before what the user selected, for
 * the bracket that the key types next to take that in.
 */
export function writeRow(state: State, row: Row, rules: Rules): State {
  const selection = selectionToEnclose(state);
  const awaitsArgument =
    row[row.length - 1]?.k === 'scripts' &&
    row.slice(0, -1).every((node) => node.k === 'sym' && node.name);
  return selection && awaitsArgument && !isNameSubscript(state.root, selection.path)
    ? insertBefore(state, selection, row, rules)
    : insertRow(state, row, rules);
}

/** Inserts a formula at the cursor, over a selection. Scripts that it begins with go where typing puts them. */
export function insertRow(state: State, row: Row, rules: Rules): State {
  const [first, ...rest] = row;
  if (first?.k === 'scripts') {
    const { sub, sup } = first;
    const lower = sub ? insertScript(state, '_', sub, rules) : state;
    const both = lower && sup ? insertScript(lower, '^', sup, rules) : lower;
    if (both) return insertRow(both, rest, rules);
  }
  let now = outsideClosed(removeSelection(state, rules), rules);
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
