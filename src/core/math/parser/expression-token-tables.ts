/** The kinds of expression tokens, and which LaTeX text is a token of which kind. */
import { foreignNames } from './command-aliases';
import { signs } from './signs';

/** Kinds of tokens that are a kind and a text; "(|" and "|)" are absolute-value bars. */
export const allTokenTypes = [
  '+',
  '-',
  '*',
  '/',
  '!',
  ',',
  '...',
  ':',
  '=',
  '>',
  '<',
  '>=',
  '<=',
  '~',
  '%',
  '.',
  '(',
  ')',
  '[',
  ']',
  '\\{',
  '\\}',
  '(|',
  '|)',
  'Letter',
  'Decimal',
  'Cmd',
  'Trig',
  'Ln',
  'Log',
  'Int',
  'Sum',
  'Prod',
  'Differential',
  'End',
  'Err',
] as const;

export type PlainTokenType = (typeof allTokenTypes)[number];

/** The last four are nodes that stand for themselves in the stream of tokens. */
export type TokenType = PlainTokenType | 'MixedNumber' | 'Frac' | 'Sqrt' | 'SupSub';

type TokenTable = ReadonlyMap<string, PlainTokenType>;

const trigNames = ['sin', 'cos', 'tan', 'cot', 'sec', 'csc'].flatMap((name) => [
  `\\${name}`,
  `\\${name}h`,
  `\\arc${name}`,
  `\\arc${name}h`,
  `\\ar${name}h`,
]);

/** Every other command is a name: `Cmd`. */
export const commandTable: TokenTable = new Map<string, PlainTokenType>([
  ['\\lt', '<'],
  ['\\gt', '>'],
  ['\\le', '<='],
  ['\\leq', '<='],
  ['\\ge', '>='],
  ['\\geq', '>='],
  ['\\ldots', '...'],
  ['\\sim', '~'],
  ['\\cdot', '*'],
  ['\\times', '*'],
  ['\\div', '/'],
  ['\\ln', 'Ln'],
  ['\\log', 'Log'],
  ['\\int', 'Int'],
  ['\\sum', 'Sum'],
  ['\\prod', 'Prod'],
  ...trigNames.map((name): [string, PlainTokenType] => [name, 'Trig']),
  ...Array.from(foreignNames, ([name, known]): [string, PlainTokenType] => [
    `\\${name}`,
    known === 'log' ? 'Log' : 'Trig',
  ]),
  ...Array.from(signs.keys(), (sign): [string, PlainTokenType] => [sign, 'Err']),
  // Other spellings of signs that the language knows.
  ['\\ast', '*'],
  ['\\leqslant', '<='],
  ['\\geqslant', '>='],
  ['\\lbrace', '\\{'],
  ['\\rbrace', '\\}'],
]);

const ownSymbols = '+ - * / ! ( ) [ ] , : = > < ~ . ... >= <='.split(' ') as PlainTokenType[];

export const symbolTable: TokenTable = new Map(ownSymbols.map((symbol) => [symbol, symbol]));

export const escapedSymbolTable: TokenTable = new Map<string, PlainTokenType>([
  ['\\{', '\\{'],
  ['\\}', '\\}'],
  ['\\%', '%'],
]);

/** Delimiters after "\left". */
export const leftTable: TokenTable = new Map<string, PlainTokenType>([
  ['(', '('],
  ['[', '['],
  ['\\{', '\\{'],
  ['\\lbrace', '\\{'],
  ['|', '(|'],
  ['\\vert', '(|'],
  ['\\lvert', '(|'],
]);

/** Delimiters after "\right". */
export const rightTable: TokenTable = new Map<string, PlainTokenType>([
  [')', ')'],
  [']', ']'],
  ['\\}', '\\}'],
  ['\\rbrace', '\\}'],
  ['|', '|)'],
  ['\\vert', '|)'],
  ['\\rvert', '|)'],
]);
