/**
 * The surface tree: an expression as it is written, with juxtaposition apart from multiplication,
 * parentheses, commas and chains of comparisons kept. What the signs mean is decided when the tree
 * is lowered to parse nodes.
 */
import { translateCmd } from './command-aliases';
import type { Span } from './input-span';
import type { SurfaceError } from './surface-node-error';

/** One record type for each of the kinds. */
type Node<Kinds extends string, Fields> = Kinds extends string
  ? { type: Kinds; span: Span } & Fields
  : never;

export type InequalitySymbol = '<' | '>' | '<=' | '>=';

export type Letter = Node<'Letter', { val: string }>;
export type Cmd = Node<'Cmd', { val: string }>;
export type Decimal = Node<'Decimal', { val: string }>;
export type MixedNumber = Node<'MixedNumber', { whole: string; num: string; den: string }>;
/** The letters and digits of a subscript that belongs to a name. */
export type Alphanumeric = Node<'Alphanumeric', { val: string }>;
export type Subscript = Node<'Subscript', { args: [base: SurfaceNode, name: Alphanumeric] }>;
export type Identifier = Letter | Cmd | Subscript;
export type Inequality = Node<
  'Inequality',
  { symbol: InequalitySymbol; args: [left: SurfaceNode, right: SurfaceNode] }
>;
export type TrailingInequalityPiece = Node<
  'TrailingInequalityPiece',
  { symbol: InequalitySymbol; args: [right: SurfaceNode] }
>;
export type InequalityChain = Node<
  'InequalityChain',
  { first: Inequality; chain: TrailingInequalityPiece[] }
>;
export type Seq = Node<'Seq', { args: SurfaceNode[] }>;

/** Kinds whose only field besides `type` and `span` is `args`. */
type Branch =
  | Subscript
  | Seq
  | Node<'List', { args: [] | [content: SurfaceNode] }>
  | Node<'Pos' | 'Neg' | 'Bang', { args: [operand: SurfaceNode] }>
  | Node<'Paren' | 'Pipes' | 'Sqrt' | 'Piecewise', { args: [content: SurfaceNode] }>
  | Node<
      'Equals' | 'Tilde' | 'Add' | 'Sub' | 'Mul' | 'Div' | 'Juxt' | 'Colon',
      { args: [left: SurfaceNode, right: SurfaceNode] }
    >
  | Node<'Call' | 'ImplicitCall', { args: [callee: SurfaceNode, argument: SurfaceNode] }>
  | Node<'Index', { args: [list: SurfaceNode, index: SurfaceNode] }>
  | Node<'Superscript', { args: [base: SurfaceNode, exponent: SurfaceNode] }>
  | Node<'Nthroot', { args: [index: SurfaceNode, radicand: SurfaceNode] }>
  | Node<'Frac', { args: [numerator: SurfaceNode, denominator: SurfaceNode] }>
  | Node<'Derivative', { args: [variable: SurfaceNode, body: SurfaceNode] }>
  | Node<'Ellipsis', { args: [start: SurfaceNode, end: SurfaceNode] }>
  | Node<'Dot', { args: [object: SurfaceNode, member: SurfaceNode] }>
  | Node<'PercentOf', { args: [percent: SurfaceNode, base: SurfaceNode] }>
  | Node<
      'EmptyIntegral',
      { args: [differential: SurfaceNode, lower: SurfaceNode, upper: SurfaceNode] }
    >
  | Node<
      'Integral',
      {
        args: [
          differential: SurfaceNode,
          lower: SurfaceNode,
          upper: SurfaceNode,
          body: SurfaceNode,
        ];
      }
    >
  | Node<'Sum' | 'Product', { args: [body: SurfaceNode, lower: SurfaceNode, upper: SurfaceNode] }>;

export type SurfaceNode =
  | Branch
  | Letter
  | Cmd
  | Decimal
  | MixedNumber
  | Inequality
  | InequalityChain
  | Node<'Prime', { nprimes: number; args: [operand: SurfaceNode] }>
  | Node<'EmptyPiecewise' | 'EmptyRangeEnd', unknown>;

export type NodeOf<Kind extends SurfaceNode['type']> = Extract<SurfaceNode, { type: Kind }>;

/** An error at a place of the text, returned in place of a tree. */
export type Err = Node<'Err', { error: SurfaceError }>;

function branch<Kind extends Branch['type']>(type: Kind) {
  return (span: Span, args: NodeOf<Kind>['args']) => ({ type, span, args }) as NodeOf<Kind>;
}

export const Equals = branch('Equals');
export const Tilde = branch('Tilde');
export const Pos = branch('Pos');
export const Neg = branch('Neg');
export const Add = branch('Add');
export const Sub = branch('Sub');
export const Mul = branch('Mul');
export const Div = branch('Div');
export const Bang = branch('Bang');
/** The argument of a call is a `Seq` unless it is exactly one. */
export const Call = branch('Call');
/** A function applied without parentheses, as in sin x. */
export const ImplicitCall = branch('ImplicitCall');
export const Index = branch('Index');
export const Paren = branch('Paren');
export const List = branch('List');
export const Pipes = branch('Pipes');
export const Subscript = branch('Subscript');
export const Superscript = branch('Superscript');
export const Seq = branch('Seq');
export const Sqrt = branch('Sqrt');
export const Nthroot = branch('Nthroot');
export const Frac = branch('Frac');
export const Derivative = branch('Derivative');
export const Integral = branch('Integral');
/** An integral without integrand: that of 1. */
export const EmptyIntegral = branch('EmptyIntegral');
/** The lower bound of a sum or product is the whole subscript, such as n = 1. */
export const Sum = branch('Sum');
export const Product = branch('Product');
export const Piecewise = branch('Piecewise');
export const Colon = branch('Colon');
export const Ellipsis = branch('Ellipsis');
export const Dot = branch('Dot');
export const PercentOf = branch('PercentOf');
export const Juxt = branch('Juxt');

export function Inequality(
  span: Span,
  symbol: InequalitySymbol,
  args: Inequality['args'],
): Inequality {
  return { type: 'Inequality', span, symbol, args };
}

export function TrailingInequalityPiece(
  span: Span,
  symbol: InequalitySymbol,
  args: TrailingInequalityPiece['args'],
): TrailingInequalityPiece {
  return { type: 'TrailingInequalityPiece', span, symbol, args };
}

export function InequalityChain(
  span: Span,
  first: Inequality,
  chain: TrailingInequalityPiece[],
): InequalityChain {
  return { type: 'InequalityChain', span, first, chain };
}

export function Prime(span: Span, nprimes: number, args: NodeOf<'Prime'>['args']): NodeOf<'Prime'> {
  return { type: 'Prime', span, nprimes, args };
}

export function EmptyPiecewise(span: Span): NodeOf<'EmptyPiecewise'> {
  return { type: 'EmptyPiecewise', span };
}

export function EmptyRangeEnd(span: Span): NodeOf<'EmptyRangeEnd'> {
  return { type: 'EmptyRangeEnd', span };
}

export function Letter(span: Span, val: string): Letter {
  return { type: 'Letter', span, val };
}

export function Decimal(span: Span, val: string): Decimal {
  return { type: 'Decimal', span, val };
}

/** A name of several letters; other spellings of known functions are read as the known one. */
export function Cmd(span: Span, name: string): Cmd {
  return { type: 'Cmd', span, val: translateCmd(name) };
}

export function Alphanumeric(span: Span, val: string): Alphanumeric {
  return { type: 'Alphanumeric', span, val };
}

export function MixedNumber(span: Span, whole: string, num: string, den: string): MixedNumber {
  return { type: 'MixedNumber', span, whole, num, den };
}

export function Err(span: Span, error: SurfaceError): Err {
  return { type: 'Err', span, error };
}

export function isIdentifier(node: SurfaceNode): node is Identifier {
  return isPlainName(node) || (node.type === 'Subscript' && isPlainName(node.args[0]));
}

export function isSuperscriptedIdentifier(node: SurfaceNode): boolean {
  return node.type === 'Superscript' && isIdentifier(node.args[0]);
}

/** Whether a fraction is the sign of a derivative: d over d and a name. */
export function isDerivative(
  numerator: SurfaceNode,
  denominator: SurfaceNode,
): denominator is NodeOf<'Juxt'> {
  return (
    isLetterD(numerator) &&
    denominator.type === 'Juxt' &&
    isLetterD(denominator.args[0]) &&
    isIdentifier(denominator.args[1])
  );
}

/** The items of a comma list; any other node is its own only item. */
export function unwrapSeq(node: SurfaceNode): SurfaceNode[] {
  return node.type === 'Seq' ? node.args : [node];
}

function isPlainName(node: SurfaceNode): node is Letter | Cmd {
  return node.type === 'Letter' || node.type === 'Cmd';
}

function isLetterD(node: SurfaceNode): boolean {
  return node.type === 'Letter' && node.val === 'd';
}
