/**
 * The words that formulas are typed with, a row a word: "sqrt" makes a root, "ans" a reference, and
 * the words that name a symbol, such as "pi", that symbol.
 */
import { symbolNode, symbolNodes } from './rows';
import { PERCENT_OF, symbolOfWord } from './symbols';
import type { BigOperator, MathNode, Row } from './tree';

export interface FormulaWord {
  /** Makes the node; one with blocks takes in a content. */
  make(content: Row): MathNode;
  /** The character that means the same. */
  sign?: string;
  /** How a line of text goes on: "sqrt(x)", "sum_(n=1)^9"; or not at all, so that the letters stay. */
  inText?: 'argument' | 'limits' | 'letters';
  /** What "\word[" begins. */
  withIndex?: string;
}

/** A root with the index that belongs to its sign, or with one to fill. */
const root =
  (index?: string): FormulaWord['make'] =>
  (arg) => ({ k: 'root', ...(index !== undefined && { index: symbolNodes(index) }), arg });

const sum = (op: BigOperator, sign: string, lower = ''): FormulaWord => ({
  make: () => ({ k: 'big', op, lower: symbolNodes(lower), upper: [] }),
  sign,
  inText: 'limits',
});

const WORDS = new Map<string, FormulaWord>([
  ['frac', { make: (num) => ({ k: 'frac', num, den: [] }), inText: 'letters' }],
  ['sqrt', { make: root(), sign: '√', inText: 'argument', withIndex: 'nthroot' }],
  ['cbrt', { make: root('3'), sign: '∛', inText: 'argument' }],
  ['nthroot', { make: root(''), inText: 'letters' }],
  ['sum', sum('\\sum', '∑', 'n=')],
  ['prod', sum('\\prod', '∏', 'n=')],
  ['int', sum('\\int', '∫')],
  ['ans', { make: () => ({ k: 'word', s: 'ans', cmd: 'operatorname' }) }],
  ['percent', { make: () => symbolNode(PERCENT_OF), sign: '%' }],
]);

const WORDS_OF_SIGNS = new Map([...WORDS].map(([word, { sign }]) => [sign, word]));

export function findWord(word: string): FormulaWord | undefined {
  const symbol = symbolOfWord(word);
  return WORDS.get(word) ?? (symbol && { make: () => symbolNode(symbol.latex) });
}

/** The word for a sign such as "√". */
export function wordOfSign(sign: string): string | undefined {
  return WORDS_OF_SIGNS.get(sign);
}
