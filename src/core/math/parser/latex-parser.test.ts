/*
 * Checks the LaTeX parser from text to tree, without giving the atoms any mathematical meaning.
 * Accepted texts are flattened into short strings and compared as lists, which shows where one
 * atom ends and the next begins. Refused texts are compared with the exact string that the parser
 * throws, so a change of wording or punctuation there fails a test.
 */
import { expect, test } from 'vitest';
import { slice } from './input-span';
import type { Atom } from './latex-node';
import { parse } from './latex-parser';

/**
 * The atoms of a text, one by one: scripts as `^…`, `_…` and primes, everything else as written.
 */
function atoms(latex: string): string[] {
  return parse(latex).args.map(write);
}

function write(atom: Atom): string {
  if (atom.type !== 'SupSub') return slice(atom.span);
  const sup = atom.sup ? `^(${atom.sup.args.map(write).join(' ')})` : '';
  const sub = atom.sub ? `_(${atom.sub.args.map(write).join(' ')})` : '';
  // Primes are written last wherever they stood, because the tree keeps only their count: "f'^2"
  // gives "^(2)'".
  return sup + sub + "'".repeat(atom.nprimes);
}

/**
 * If the parse succeeds, the tree is returned instead, which equals no expected text, so a wrongly
 * accepted input fails too.
 */
function refusal(latex: string): unknown {
  try {
    return parse(latex);
  } catch (thrown) {
    return thrown;
  }
}

test.for([
  ['{a}{{b}c}', ['a', 'b', 'c']],
  ['12ab', ['1', '2', 'a', 'b']],
  [' \\alpha2 \\ \\%x ', ['\\alpha', '2', '\\ ', '\\%', 'x']],
  ['x^23', ['x', '^(2)', '3']],
  ['x^ {ab} _1', ['x', '^(a b)_(1)']],
  ["f''_1", ['f', "_(1)''"]],
  ["f'^2", ['f', "^(2)'"]],
  ['x^\\frac12', ['x', '^(\\frac12)']],
  ['\\sqrt[n]{x}]', ['\\sqrt[n]{x}', ']']],
  ['\\left\\{x\\right.y', ['\\left\\{x\\right.', 'y']],
  ['\\', ['\\']],
] as const)('reads %s as the atoms %j', ([latex, expected]) => {
  // The table is `as const`, and the comparison is by content, so order and number of atoms both
  // matter.
  expect(atoms(latex)).toEqual(expected);
});

test.for([
  ['{a', 'Parse Error: expected }.'],
  ['\\left(x', 'Parse Error: expected Right.'],
  ['\\sqrt[3{x}', 'Parse Error: expected ].'],
  ['a}', 'Parse error: unexpected }.'],
  ['a\\right)', 'Parse error: unexpected \\right.'],
  ['{x^}', 'Parse Error: unexpected }.'],
  ['x^', 'Parse Error: unexpected end.'],
  ['\\frac{1}', 'Parse Error: unexpected end.'],
  ['x^2^3', 'Parse Error: double superscript.'],
  ["x^2'^3", 'Parse Error: double superscript'],
  ['x_2_3', 'Parse Error: double subscript.'],
  ["x'^2'", 'Parse Error: double primes.'],
  ['x^\\sqrt2', "Parse Error: can't use \\sqrt as argument of ^. Use {}."],
  ['\\frac\\frac123', "Parse Error: can't use \\frac as argument of \\frac. Use {}."],
])('refuses %s with the text "%s"', ([latex, text]) => {
  expect(refusal(latex)).toBe(text);
});
