/**
 * Where typing leaves a block by itself: the block is complete, and the next key means what comes
 * behind the structure. "x^2+1" goes on behind the power, and so does "x^2 dx"; "sin^2(x)" with the
 * argument of the sine and "int_0^xf(t)dt" with what is integrated.
 */

import { cut } from './brackets';
import { isPower } from './calling';
import { findDifferential, findIntegrand } from './integrals';
import { findFactor, isVariableOfSum, typedLimitAround } from './limits';
import type { Rules } from './names';
import {
  beforeBlanks,
  endOfDifferential,
  endsValue,
  isDerivative,
  isFunctionWord,
  isLetter,
  isNumberPart,
  isSymbol,
  lettersOf,
  withoutBrackets,
} from './rows';
import {
  besides,
  insert,
  isNameSubscript,
  moveTo,
  nodeAround,
  placeIn,
  rowOf,
  type State,
} from './state';
import { meaningOfTyped, type SymbolKind, symbolOf, symbolOfWord } from './symbols';
import {
  type BlockName,
  type MathNode,
  type Path,
  type Row,
  replaceNode,
  replaceRow,
  rowAt,
  withBlock,
} from './tree';

/** The end of a block with the cursor at it, and the key that is typed there. */
interface Spot {
  state: State;
  block: BlockName;
  row: Row;
  /** Where the blanks before the cursor begin. */
  end: number;
  /** The limit that the block is or stands in, if "_" or "^" led there. */
  limit: 'lower' | 'upper' | undefined;
  key: string;
  kind: SymbolKind;
  rules: Rules;
}

interface Ending {
  /** Keys that show it, and the LaTeX that they give. */
  example: readonly [typed: string, latex: string];
  blocks: readonly BlockName[];
  /** The place where the block ends, if it does. What stands behind that comes along. */
  find(spot: Spot): number | false;
  /** An exponent around goes on. */
  isAlone?: true;
}

/** Keys that go on with what stands before them; all others begin something new. */
const SIGNS = "-+=<>*/^_',.!)\\]}:;%~";
const GOES_ON = new RegExp(`[${SIGNS}]`);
/** Brackets, blanks and the like. */
const OPENS = new RegExp(`[^${SIGNS}\\w]`);
const BETWEEN: ReadonlySet<SymbolKind> = new Set(['relation', 'comma', 'colon']);

const SCRIPTS: readonly BlockName[] = ['sup', 'sub'];
const STRUCTURES: readonly BlockName[] = [...SCRIPTS, 'den', 'arg'];
const EXPRESSIONS: readonly BlockName[] = [...STRUCTURES, 'upper'];

/** All that ends a block. The first that applies counts, and then the block around is asked. */
export const ENDINGS: Record<string, Ending> = {
  'the variable of a derivative ends it': {
    example: ['d/dxx^2', '\\frac{d}{dx}x^{2}'],
    blocks: ['den'],
    find: endOfDerivative,
  },
  'an upper limit ends before a function, or a letter with an index, an exponent or a bracket': {
    example: ['int_0^pi/2f(x)dx', '\\int_{0}^{\\frac{\\pi}{2}}f\\left(x\\right)dx'],
    blocks: EXPRESSIONS,
    find: ({ state, limit, key, rules }) => limit === 'upper' && findFactor(state, key, rules),
  },
  'an upper limit ends before the variable of its sum': {
    example: ['sum_n=1^10n', '\\sum_{n=1}^{10}n'],
    blocks: ['upper'],
    find: ({ state, end, key, rules }) => isVariableOfSum(state, key, rules) && end,
  },
  'an upper limit ends behind infinity': {
    example: ['sum_n=1^infty1/n^2', '\\sum_{n=1}^{\\infty}\\frac{1}{n^{2}}'],
    blocks: ['upper'],
    find: ({ row, end, key }) => isSymbol(row[end - 1], '\\infty') && /\w/.test(key) && end,
  },
  '"^" leads from a lower limit to the upper one': {
    example: [
      'int_-pi/2^pi/2 x dx',
      '\\int_{-\\frac{\\pi}{2}}^{\\frac{\\pi}{2}}\\space x\\space dx',
    ],
    blocks: ['den', 'arg'],
    find: ({ limit, end, key }) => limit === 'lower' && key === '^' && end,
  },
  'a comma, a colon or a comparison parts expressions': {
    example: ['(1/2,3/4)', '\\left(\\frac{1}{2},\\frac{3}{4}\\right)'],
    blocks: EXPRESSIONS,
    find: ({ kind, end }) => BETWEEN.has(kind) && end,
  },
  'three dots part expressions': {
    example: ['[1/2...5]', '\\left[\\frac{1}{2}...5\\right]'],
    blocks: EXPRESSIONS,
    find: ({ row, end, key }) =>
      key === '.' && isSymbol(row[end - 1], '.') && isSymbol(row[end - 2], '.') && end - 2,
  },
  'a blank ends what the next key does not go on with': {
    example: ['1/x - 2 x', '\\frac{1}{x}\\space-\\space2\\space x'],
    blocks: EXPRESSIONS,
    find: ({ row, end, key, block }) =>
      end < row.length &&
      key !== ' ' &&
      endsValue(row, end) &&
      !goesOnBehindBlank(block, key) &&
      end,
  },
  'a bracket around all of a block ends it': {
    example: ['e^(-x)(x+1)', 'e^{-x}\\left(x+1\\right)'],
    blocks: STRUCTURES,
    find: (spot) => spot.state.last === 'closed a bracket' && isEndedByBracket(spot) && spot.end,
    isAlone: true,
  },
  'an operator ends the innermost exponent': {
    example: ['e^x^2+1', 'e^{x^{2}+1}'],
    blocks: SCRIPTS,
    find: ({ kind, end }) => kind === 'operator' && end,
    isAlone: true,
  },
  'a condition ends an exponent, a denominator and a root': {
    example: ['1/x{x>0}', '\\frac{1}{x}\\left\\{x>0\\right\\}'],
    blocks: ['sup', 'den', 'arg'],
    find: ({ row, end, key }) => key === '{' && endsValue(row, end) && end,
  },
  'an upper limit, the power of a function and the base of a logarithm end before a bracket': {
    example: ['int_0^1(x+1)dx', '\\int_{0}^{1}\\left(x+1\\right)dx'],
    blocks: [...SCRIPTS, 'upper'],
    find: ({ state, block, row, end, key }) =>
      OPENS.test(key) && endsValue(row, end) && (block === 'upper' || isScriptOfName(state)) && end,
  },
  'the usual power of a function and a number as the base of a logarithm end before a letter': {
    example: ['sin^2x+log_2x', '\\sin^{2}x+\\log_{2}x'],
    blocks: SCRIPTS,
    find: ({ state, block, row, end, key }) =>
      /[a-zA-Z]/.test(key) &&
      (block === 'sup' ? isPower(row) : row.every(isNumberPart)) &&
      isScriptOfName(state) &&
      end,
  },
  '"dx" belongs to the integral that still lacks it': {
    example: ['int_0^1 1/x^2dx', '\\int_{0}^{1}\\space\\frac{1}{x^{2}}dx'],
    blocks: EXPRESSIONS,
    find: ({ state, limit, kind, key, rules }) =>
      // "de" may as well begin "det".
      kind === 'variable' &&
      !rules.beginnings.has(`d${key}`) &&
      (limit === 'upper' ? findIntegrand(state, key) : findDifferential(state)),
  },
};
const LIST = Object.values(ENDINGS);

/** Out of the blocks that a key does not belong into any more. */
export function outsideFinished(state: State, key: string, rules: Rules): State {
  const { head } = state;
  const row = rowOf(state);
  const [, block] = head.path[head.path.length - 1] ?? [];
  if (!block || head.at === 0 || head.at < row.length) return state;
  const limit = typedLimitAround(state);
  if (block === 'upper' && !limit) return state;
  const { kind } = symbolOf(meaningOfTyped(key));
  const spot = { state, block, row, end: beforeBlanks(row, row.length), limit, key, kind, rules };
  for (const { blocks, find, isAlone } of LIST) {
    const end = blocks.includes(block) && find(spot);
    if (!end) continue;
    const outside = leaveBlock(state, end, rules);
    const endsOne = isAlone && SCRIPTS.includes(block) && end === row.length;
    return endsOne ? outside : outsideFinished(outside, key, rules);
  }
  return state;
}

/** Where a whole structure goes that one key inserts: behind what a bracket has just ended. */
export function outsideClosed(state: State, rules: Rules): State {
  return state.last === 'closed a bracket' ? outsideFinished(state, 'a', rules) : state;
}

/** Formulas typed with blanks mean what they say: "5/9 * F - 3" and "x^2 / 4". */
function goesOnBehindBlank(block: BlockName, key: string): boolean {
  const isOutside = block === 'den' ? /[-+*/.]/ : block === 'sup' ? /[/.]/ : /\./;
  return GOES_ON.test(key) && !isOutside.test(key);
}

/**
 * Whether the bracket just closed around a whole block ends it. An exponent or a root holds no more, as
 * in text: "e^(a-b)t" and "sqrt(a+5)/3", but "sqrt(x^2)^2". A denominator ends where the bracket would
 * say nothing otherwise: "1/(x-2)+3" and "1/(2n)x", but not "1/(x+1)(x-1)".
 */
function isEndedByBracket({ block, row, end, key }: Spot): boolean {
  const typed = row.slice(0, end);
  const content = withoutBrackets(typed);
  if (content === typed || /[ ^_']/.test(key)) return false;
  if (block === 'arg') return true;
  if (/[!.]/.test(key)) return false;
  const isOneTerm = !content.some((it, at) => at > 0 && it.k === 'sym' && /^[-+]$/.test(it.c));
  return block !== 'den' || isOneTerm || /[-+/)\]}]/.test(key);
}

/**
 * Letters behind "d/dx" could have become a longer name: "d/dt" may go on as "d/dtheta" or as
 * "d/dt h(t)", and "d/de" as "d/det(A)".
 */
function endOfDerivative({ state, row, key, rules }: Spot): number | false {
  const fraction = nodeAround(state.root, state.head.path)!;
  const end = endOfDifferential(row);
  const letters = row.slice(end);
  if (!isDerivative(withBlock(fraction, 'den', row.slice(0, end)))) return false;
  if (!letters.every(isLetter) || (letters.length === 0 && GOES_ON.test(key))) return false;
  if (!row.every(isLetter)) return end;
  const name = lettersOf(row, 0, row.length);
  const isName = rules.names.has(name) || (/[a-zA-Z]/.test(key) && mayGrow(name + key, rules));
  return !isName && end;
}

/** Whether a denominator such as "dth" may still become one name, or "d" and a Greek variable. */
function mayGrow(letters: string, rules: Rules): boolean {
  const variable = letters.slice(1);
  return (
    rules.beginnings.has(letters) ||
    rules.autoWords.some(
      (word) => word.startsWith(variable) && symbolOfWord(word)?.kind === 'variable',
    )
  );
}

/** Out of the index of a variable, which takes nothing but letters and digits. */
export function outsideIndex(state: State): State {
  const { root, head } = state;
  return isNameSubscript(root, head.path) ? moveTo(state, besides(head.path, 1)) : state;
}

/** Behind an index of which part is selected: no structure in it can take that in. */
export function besideIndex(state: State, path: Path): State {
  return { root: state.root, head: besides(path, 1) };
}

/**
 * Out of a block that ends at a place. What was typed behind that comes along, and Backspace takes it back
 * where it is more than blanks.
 */
function leaveBlock(state: State, end: number, rules: Rules): State {
  const { path } = state.head;
  const row = rowOf(state);
  const outside = enterArgument(state) ?? moveTo(state, besides(path, 1));
  const kept = withoutBrackets(cut(row, 0, end, rules));
  const left = { ...outside, root: replaceRow(outside.root, path, kept) };
  if (end === row.length) return left;
  const { root, head } = insert(left, cut(row, end, row.length, rules), rules);
  if (end === beforeBlanks(row, row.length)) return { root, head };
  const outer = path.slice(0, -1);
  const [at, block] = path[outer.length];
  if (block !== 'upper') return { root, head, before: state };
  const limits = { ...rowAt(root, outer)[at], ended: true } as MathNode;
  return { root: replaceNode(root, outer, at, limits), head, before: state };
}

/** Out of the power of a function or the base of a logarithm, into the empty bracket that waits behind it. */
export function enterArgument(state: State): State | undefined {
  const { root, head } = state;
  if (!isScriptOfName(state)) return undefined;
  const { path, at } = besides(head.path, 1);
  const next = rowAt(root, path)[at];
  if (next?.k !== 'fence' || next.body.length > 0) return undefined;
  return {
    ...moveTo(state, placeIn(root, path, at, 'body', 'start')),
    last: 'entered an argument',
  };
}

/** Whether the cursor is in the exponent of a function or the base of a logarithm. */
function isScriptOfName({ root, head: { path } }: State): boolean {
  const [node, block] = path[path.length - 1] ?? [];
  if (block !== 'sup' && block !== 'sub') return false;
  const base = rowAt(root, path.slice(0, -1))[node! - 1];
  return isFunctionWord(base) || (base?.k === 'sym' && !!base.name);
}
