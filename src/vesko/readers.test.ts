import { expect, test } from 'vitest';
import { type TolerantLexer, type TokenSource } from './lexer';
import { TolerantNemethLexer } from './nemeth/lexer';
import { nemethAsciiToLatex, nemethTreeToLatex } from './nemeth/reader';
import type { NemethNode } from './nemeth/tree';
import type { BrailleWarning } from './result';
import { TolerantUebLexer } from './ueb/lexer';
import { uebAsciiToLatex, uebTreeToLatex } from './ueb/reader';
import type { UebNode } from './ueb/tree';

/** Each character is a terminal. */
const symbols = (text: string) => Array.from(text, (value) => ({ type: 'terminal', value }) as const);
const level = (value: string): NemethNode => ({ type: 'level', value });
const equals: NemethNode = { type: 'comparison', value: '=' };
const sine: NemethNode = { type: 'command', value: '\\sin ' };
const prime = { type: 'primes', value: "'" } as const;

test.for<[latex: string, nodes: NemethNode[]]>([
  ['x^{2}+1', [...symbols('x'), level('^'), ...symbols('2'), level(''), ...symbols('+1')]],
  ['x^{2}=1', [...symbols('x'), level('^'), ...symbols('2'), equals, ...symbols('1')]],
  ['\\sin ^{2}x', [sine, level('^'), ...symbols('2 x')]],
  ['\\sin x', [sine, ...symbols(' x')]],
  ['sinx', [sine, ...symbols('x')]],
  ['\\operatorname{mean}\\left(x\\right)', symbols('mean(x)')],
  ['\\left|\\left|x\\right|-y\\right|', symbols('||x|-y|')],
  ['x\\ y\\ ', symbols('x y ')],
  ['f_{1}\'\\left(x\\right)', [...symbols('f'), prime, level(';'), ...symbols('1'), level(''), ...symbols('(x)')]],
  ['x^{f\\prime}', [...symbols('x'), level('^'), ...symbols('f'), prime]],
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
