/** The LaTeX tree: what the text is made of, before anything is known of its meaning. */

import type { Span } from './input-span';
import type { LatexToken } from './latex-lexer';

/** A sequence of atoms. Braces only group, so no group is an element of another one. */
export interface Group {
  type: 'Group';
  span: Span;
  args: Atom[];
}

/** The scripts and primes written after an atom, which is the element before this one. */
export interface SupSub {
  type: 'SupSub';
  span: Span;
  sup: Group | undefined;
  sub: Group | undefined;
  nprimes: number;
}

export interface Frac {
  type: 'Frac';
  span: Span;
  num: Group;
  den: Group;
}

export interface Sqrt {
  type: 'Sqrt';
  span: Span;
  /** The index written in brackets. */
  optArg: Group | undefined;
  arg: Group;
}

/** A pair of "\left" and "\right" with their delimiters, which may be tokens of any kind. */
export interface LeftRight {
  type: 'LeftRight';
  span: Span;
  left: LatexToken;
  right: LatexToken;
  arg: Group;
}

export interface OperatorName {
  type: 'OperatorName';
  span: Span;
  arg: Group;
}

export interface Leaf {
  type: 'Cmd' | 'EscapedSymbol' | 'Letter' | 'Digit' | 'Symbol';
  span: Span;
  val: string;
}

export type Atom = Leaf | SupSub | Frac | Sqrt | LeftRight | OperatorName;

export function Group(span: Span, args: Atom[]): Group {
  return { type: 'Group', span, args };
}

export function SupSub(
  span: Span,
  sup: Group | undefined,
  sub: Group | undefined,
  nprimes: number,
): SupSub {
  return { type: 'SupSub', span, sup, sub, nprimes };
}

export function Frac(span: Span, num: Group, den: Group): Frac {
  return { type: 'Frac', span, num, den };
}

export function Sqrt(span: Span, optArg: Group | undefined, arg: Group): Sqrt {
  return { type: 'Sqrt', span, optArg, arg };
}

export function LeftRight(span: Span, left: LatexToken, right: LatexToken, arg: Group): LeftRight {
  return { type: 'LeftRight', span, left, right, arg };
}

export function OperatorName(span: Span, arg: Group): OperatorName {
  return { type: 'OperatorName', span, arg };
}

const spacing = new Set('\\space \\quad \\qquad \\, \\: \\; \\!'.split(' ')).add('\\ ');

export function isSpacing(atom: Atom): boolean {
  return (atom.type === 'Cmd' || atom.type === 'EscapedSymbol') && spacing.has(atom.val);
}
