/**
 * Formulas in words, for screen readers.
 *
 * Who hears a formula cannot see what holds what. So the words name the end of all that holds more
 * than one number or symbol, and what stands in a fraction or script has ends of its own.
 */
import type { Rules } from './names';
import {
  beforeBlanks,
  endsValue,
  isDigit,
  isLetter,
  isMoreOfName,
  isSymbol,
  lettersOf,
  wordEnd,
} from './rows';
import { plainText, symbolOf } from './symbols';
import type { BigOperator, MathNode, Row } from './tree';

export const OPERATOR_WORDS: Record<BigOperator, string> = {
  '\\sum': 'sum',
  '\\prod': 'product',
  '\\int': 'integral',
};

/** Keys that are no symbols of formulas. */
const KEY_WORDS = new Map([
  ['^', 'caret'],
  ['_', 'underscore'],
  ['{', 'open brace'],
  ['}', 'close brace'],
  [':', 'colon'],
]);

/** A text with the signs of its formulas in words: screen readers pass over most, and "x^2" would sound like "x2". */
export function withSpokenSigns(text: string): string {
  return text.replace(
    /[()[\]{}|~^_]|:(?=[\w(])|(?<![\p{L}\s])-|(?<=\p{L})-(?!\p{L}{2})/gu,
    (sign) => ` ${KEY_WORDS.get(sign) ?? symbolOf(sign).spoken} `,
  );
}

interface Context {
  rules: Rules;
  isInFraction?: true;
  isInScript?: true;
}

/** The words for a row, or for some of its nodes as they read within it. */
export function speak(row: Row, rules: Rules, from = 0, to = row.length): string {
  return speakNodes(row, from, to, { rules });
}

function speakWhole(row: Row, context: Context): string {
  return speakNodes(row, 0, row.length, context) || 'blank';
}

function speakNodes(row: Row, from: number, to: number, context: Context): string {
  const words: string[] = [];
  for (let at = from; at < to; ) {
    // Part of a name is spelt.
    const end = isMoreOfName(row[at]) ? at + 1 : wordEnd(row, at, to);
    words.push(speakWord(row, at, end, context));
    at = end;
  }
  return words.filter(Boolean).join(' ');
}

function speakWord(row: Row, at: number, end: number, context: Context): string {
  const node = row[at];
  if (node.k !== 'sym') {
    // "1 over 2 squared" would be a fraction with a square in it.
    const isBase = node.k === 'frac' && row[end]?.k === 'scripts';
    return speakNode(node, isBase ? { ...context, isInFraction: true } : context);
  }
  if (node.name === 'first') {
    const name = lettersOf(row, at, end);
    return context.rules.names.get(name) ?? name;
  }
  if (end - at > 1) {
    const text = lettersOf(row, at, end);
    return text === '...' ? symbolOf('\\ldots').spoken : text.replace(/\.$/, ' point');
  }
  // What has nothing before it is not subtracted from anything.
  if (node.c === '-' && !endsValue(row, beforeBlanks(row, at))) return 'negative';
  return symbolOf(node.c).spoken;
}

function speakNode(node: Exclude<MathNode, { k: 'sym' }>, context: Context): string {
  const inner = (row: Row) => speakWhole(row, context);
  switch (node.k) {
    case 'word':
      return plainText(node.s, node.cmd === 'text');
    case 'raw':
      return node.s;
    case 'command':
      return speakNodes(node.means, 0, node.means.length, context);
    case 'frac': {
      const isPlain = !context.isInFraction && isShort(node.num) && isShort(node.den);
      if (isPlain) return `${inner(node.num)} over ${inner(node.den)}`;
      const [num, den] = [node.num, node.den].map((row) =>
        speakWhole(row, { ...context, isInFraction: true }),
      );
      return `start fraction, ${num} over ${den}, end fraction`;
    }
    case 'root': {
      const kind = node.index ? `root with index ${inner(node.index)}` : 'square root';
      return `${kind} of ${inner(node.arg)}, end root`;
    }
    case 'scripts': {
      const sub = node.sub && speakSubscript(node.sub, context);
      const sup = node.sup && speakPower(node.sup, context);
      return [sub, sup].filter(Boolean).join(' ');
    }
    case 'fence': {
      if (node.open === '|' && node.close === '|') {
        return `absolute value of ${inner(node.body)} end absolute value`;
      }
      const [open, close] = [node.open, node.close].map((side) =>
        side === '.' ? '' : symbolOf(side).spoken,
      );
      const body = speakNodes(node.body, 0, node.body.length, context);
      return [open, body, close].filter(Boolean).join(' ');
    }
    case 'big': {
      const kind = OPERATOR_WORDS[node.op];
      if (node.lower.length + node.upper.length === 0) return kind;
      return `${kind} from ${inner(node.lower)} to ${inner(node.upper)} of`;
    }
  }
}

/** One number or one symbol. */
function isShort(row: Row): boolean {
  if (row.length === 1) return row[0].k === 'sym';
  return row.length > 0 && row.every((node) => isDigit(node) || isSymbol(node, '.'));
}

function speakSubscript(row: Row, context: Context): string {
  if (isShort(row)) return `sub ${speakWhole(row, context)}`;
  // An index such as "max" is a word.
  const isWord = row.every((node) => isLetter(node) && node.k === 'sym' && node.c > 'Z');
  const text = isWord && row.length > 0 ? lettersOf(row, 0, row.length) : undefined;
  return speakScript('subscript', row, context, text);
}

function speakPower(row: Row, context: Context): string {
  if (row.length === 1 && isSymbol(row[0], '2')) return 'squared';
  if (row.length === 1 && isSymbol(row[0], '3')) return 'cubed';
  return speakScript('superscript', row, context);
}

function speakScript(kind: string, row: Row, context: Context, word?: string): string {
  const end = context.isInScript ? `end ${kind}` : 'baseline';
  return `${kind} ${word ?? speakWhole(row, { ...context, isInScript: true })} ${end}`;
}
