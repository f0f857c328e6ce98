/*
 * Checks both braille readers at several depths. Hand-built trees go straight to the LaTeX
 * writers, braille goes through the tolerant lexers alone to show which tokens they add, and
 * Braille ASCII or cells go through the whole path from text to LaTeX. The node builders at the
 * top serve the tree tables. The last tests use very long inputs, where the readers must return a
 * result instead of throwing.
 */
import { expect, test } from 'vitest';
import { nemethToLatex, UnicodeBraille, uebToLatex } from '.';
import type { TokenSource } from './lexer';
import { TolerantNemethLexer } from './nemeth/lexer';
import { nemethAsciiToLatex, nemethTreeToLatex } from './nemeth/reader';
import type { NemethNode } from './nemeth/tree';
import type { BrailleWarning } from './result';
import { TolerantUebLexer } from './ueb/lexer';
import { uebAsciiToLatex, uebTreeToLatex } from './ueb/reader';
import type { UebNode } from './ueb/tree';

/** Each character is a terminal. */
const symbols = (text: string) =>
  Array.from(text, (value) => ({ type: 'terminal', value }) as const);
/**
 * In Nemeth trees a level is a switch, not a container: what follows stands there until another
 * level, a comparison or, in the sine row, a blank ends it.
 */
const level = (value: string): NemethNode => ({ type: 'level', value });
const equals: NemethNode = { type: 'comparison', value: '=' };
const sine: NemethNode = { type: 'command', value: '\\sin ' };
/**
 * Here the level holds its content, unlike the Nemeth one, so no node is needed to return to the
 * baseline. Level 9 is written as a superscript.
 */
const above = (text: string): UebNode => ({
  type: 'basic_level',
  level: '9',
  value: symbols(text),
});
/**
 * Level 5 is written as a subscript.
 */
const below = (text: string): UebNode => ({
  type: 'basic_level',
  level: '5',
  value: symbols(text),
});
/**
 * The literal type lets this one node stand in the trees of both codes.
 */
const prime = { type: 'primes', value: "'" } as const;

// The expected LaTeX comes first because the test title prints it. Two rows differ by a blank
// only: with it the sine stays a command, without it the letters run together as `sinx`.
test.for<[latex: string, nodes: NemethNode[]]>([
  ['x^{2}+1', [...symbols('x'), level('^'), ...symbols('2'), level(''), ...symbols('+1')]],
  ['x^{2}=1', [...symbols('x'), level('^'), ...symbols('2'), equals, ...symbols('1')]],
  ['\\sin ^{2}x', [sine, level('^'), ...symbols('2 x')]],
  ['\\sin x', [sine, ...symbols(' x')]],
  ['sinx', [sine, ...symbols('x')]],
  ['\\operatorname{mean}\\left(x\\right)', symbols('mean(x)')],
  ['\\left|\\left|x\\right|-y\\right|', symbols('||x|-y|')],
  ['x\\ y\\ ', symbols('x y ')],
  [
    "f_{1}'\\left(x\\right)",
    [...symbols('f'), prime, level(';'), ...symbols('1'), level(''), ...symbols('(x)')],
  ],
  ['x^{f\\prime }', [...symbols('x'), level('^'), ...symbols('f'), prime]],
  [
    '\\sum _{n=1}^{10}n',
    [
      {
        type: 'modified_expression',
        expression: [{ type: 'command', value: '\\sum ' }],
        under: [...symbols('n'), equals, ...symbols('1')],
        over: symbols('10'),
      },
      ...symbols('n'),
    ],
  ],
])('Nemeth nodes make %s', ([latex, nodes]) => {
  expect(nemethTreeToLatex(nodes)).toBe(latex);
});

// Braille has the prime before the subscript and LaTeX after it. The word `total` stays plain
// letters as the index of a variable, but becomes an operator name on the baseline.
test.for<[latex: string, nodes: UebNode[]]>([
  [
    '\\sin ^{2}x',
    [{ type: 'command', value: '\\sin' }, ...symbols(' '), above('2'), ...symbols('x')],
  ],
  ["f_{1}'\\left(x\\right)", [...symbols('f'), prime, below('1'), ...symbols('(x)')]],
  ['x_{total}+\\operatorname{total}', [...symbols('x'), below('total'), ...symbols('+total')]],
])('nodes of Unified English Braille make %s', ([latex, nodes]) => {
  expect(uebTreeToLatex(nodes)).toBe(latex);
});

// The tokens include those that the lexer adds. A lone `/` is one token in the braille, gets an
// opening and a closing one, and so counts two warnings.
test.for<[braille: string, lexer: TokenSource<string>, tokens: string, warnings: number]>([
  ['#', new TolerantNemethLexer(), 'EOF', 1],
  ['/', new TolerantNemethLexer(), 'OPEN_FRAC SLASH CLOSE_FRAC EOF', 2],
  ["?'", new TolerantNemethLexer(), 'OPEN_FRAC SLASH CLOSE_FRAC EOF', 3],
  ['<X]', new TolerantNemethLexer(), 'RADICAL_INDEX LETTER OPEN_RADICAL CLOSE_RADICAL EOF', 1],
  [')', new TolerantUebLexer(), 'OPEN_FRAC OVER CLOSE_FRAC EOF', 2],
  ['()', new TolerantUebLexer(), 'OPEN_FRAC OVER CLOSE_FRAC EOF', 1],
  ['%<X+', new TolerantUebLexer(), 'RADICAL OPEN_GROUP LETTER CLOSE_GROUP CLOSE_RADICAL EOF', 1],
])('%s is completed for the parser', ([braille, lexer, tokens, count]) => {
  // The lexer adds its warnings to this array, so the count is read only after the last token.
  const warnings: BrailleWarning[] = [];
  lexer.setInput(braille, { warnings });
  const names: string[] = [];
  // On the empty list `at(-1)` is undefined, so at least one token is taken, and EOF itself is
  // recorded.
  while (names.at(-1) !== 'EOF') names.push(lexer.lex().name);
  expect([names.join(' '), warnings.length]).toEqual([tokens, count]);
});

test('a strict reader names what it expected, where a tolerant one warns', () => {
  // The tolerant reader closes the fraction with an empty denominator. The strict one stops at the
  // end of the four characters, hence the empty range from 4 to 4.
  expect(nemethAsciiToLatex('X+?1')).toMatchObject({ value: 'x+\\frac{1}{}' });
  expect(nemethAsciiToLatex('X+?1', { strict: true })).toMatchObject({
    error: { _diagnostic: { expected: ['SLASH'], token: 'EOF' }, location: { start: 4, end: 4 } },
  });
  // There is no Greek letter for J.
  expect(uebAsciiToLatex('X.J')).toMatchObject({
    error: { _diagnostic: { message: 'Unknown Greek letter' } },
  });
});

// In `#A1;B` no digit follows the 1, so the numeral ends before it and the 1 is a comma sign. The
// `;` then keeps B a letter.
test.for([
  ['"<#A1B">', String.raw`\left(1,2\right)`],
  ['"<#A1;B">', String.raw`\left(1,b\right)`],
  ['#A1B1C', '1,2,3'],
])(
  'in Unified English Braille, a comma between digits goes on with the numeral: %s',
  ([text, latex]) => {
    expect(uebAsciiToLatex(text)).toMatchObject({ value: latex });
  },
);

test('in Unified English Braille, a fraction may have a numerator that ends with a point', () => {
  expect(uebAsciiToLatex('#A#C4/B')).toMatchObject({ value: '1\\frac{3.}{2}' });
});

// Openings without an end make the parser call itself until the stack is full; `attempt` turns
// that RangeError into a failure.
test.for([
  ['nemeth', nemethToLatex, '?'],
  ['ueb', uebToLatex, '('],
] as const)('%s that nests too deeply is a failure', ([, read, opening]) => {
  const cells = UnicodeBraille.coerceToSixDotCells(opening.repeat(100_000));
  expect(read(cells).isError).toBe(true);
});

// Long but flat: `_readList` gathers items in a loop, so length alone must not use up the stack.
test.for([
  ['nemeth', nemethToLatex, 'X^'],
  ['nemeth', nemethToLatex, 'SIN'],
  ['ueb', uebToLatex, 'SIN'],
] as const)('%s takes a long text in its stride', ([, read, part]) => {
  const cells = UnicodeBraille.coerceToSixDotCells(part.repeat(100_000));
  expect(read(cells).isError).toBe(false);
});
