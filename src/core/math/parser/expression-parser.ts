/**
 * Reads a LaTeX tree as an expression: precedence climbing over the tokens of the expression lexer,
 * in one pass with one token of look-ahead. It decides what belongs together, never what a name
 * refers to. An error in the input is returned as an `Err` in place of a tree.
 *
 * A rule that begins an operand makes nodes that span from its first token; one that continues an
 * operand makes nodes that span from that operand's start.
 */

import { didAdvance, type ExpressionLexerState, isAt, isDone, lex, peek } from './expression-lexer';
import {
  parseIndex,
  parseList,
  parseParen,
  parsePiecewise,
  parsePipes,
  parseStrayCloser,
} from './expression-parser/brackets';
import { parseFrac, parseNumber, parseSqrt } from './expression-parser/fractions';
import { parseFunction, parseIntegral, parseRepeated } from './expression-parser/functions';
import {
  infixNodes,
  parseComparison,
  parseInfix,
  parsePercentOf,
  parseRange,
  parseSeq,
  parseSign,
} from './expression-parser/operators';
import { leftPrec, rightPrec } from './expression-parser/precedence';
import { consume, isErr, type Reader, spanFrom } from './expression-parser/reader';
import { parseScripts } from './expression-parser/scripts';
import type { Group, SupSub } from './latex-node';
import * as Node from './surface-node';
import { Err, isIdentifier, type Letter, type SurfaceNode } from './surface-node';
import type { SurfaceError } from './surface-node-error';
import * as Kind from './surface-node-error';

export interface ParserOptions {
  /** A comma list may end with a comma before its closing bracket. */
  trailingComma: boolean;
  /** Fractions and mixed numbers throw the error that the calculator has none. */
  disallowFrac?: boolean;
}

export function parse(group: Group, options: Partial<ParserOptions> = {}): SurfaceNode | Err {
  try {
    return parseGroup(group, { trailingComma: false, ...options }, Kind.EmptyInput);
  } catch (thrown) {
    if (isErr(thrown)) return thrown;
    throw thrown;
  }
}

class GroupReader implements Reader {
  constructor(public state: ExpressionLexerState) {}

  parseExpr(min: number): SurfaceNode {
    let before = this.state;
    let tree = parseInitial(this);
    if (!didAdvance(before, this.state)) {
      throw new Error('Programming Error: parseInitial did not advance state.');
    }
    while (!isDone(this.state)) {
      const { type } = peek(this.state);
      const power = type === '(' && !isCallee(tree) ? rightPrec(type) : leftPrec(type);
      if (power <= min) break;
      before = this.state;
      tree = parseSuccessor(this, tree);
      if (!didAdvance(before, this.state)) {
        throw new Error('Programming Error: parseSuccessor did not advance state.');
      }
    }
    return tree;
  }

  parseGroup(group: Group, empty?: () => SurfaceError): SurfaceNode {
    return parseGroup(group, this.state.opts, empty);
  }
}

function parseGroup(
  group: Group,
  opts: ParserOptions,
  empty: () => SurfaceError = Kind.EmptyGroup,
): SurfaceNode {
  const reader = new GroupReader(lex(group, opts));
  if (isDone(reader.state)) throw Err(spanFrom(reader), empty());
  const tree = reader.parseExpr(0);
  return isAt(reader.state, 'End') ? tree : parseStrayCloser(reader);
}

function parseInitial(reader: Reader): SurfaceNode {
  const token = peek(reader.state);
  switch (token.type) {
    case 'Letter':
      consume(reader);
      return token as Letter;
    case 'Cmd':
      consume(reader);
      return Node.Cmd(token.span, token.val);
    case 'Decimal':
    case 'MixedNumber':
      return parseNumber(reader);
    case '+':
    case '-':
      return parseSign(reader, token);
    case '(':
      return parseParen(reader);
    case '[':
      return parseList(reader);
    case '\\{':
      return parsePiecewise(reader);
    case '(|':
      return parsePipes(reader);
    case 'Frac':
      return parseFrac(reader, token);
    case 'Sqrt':
      return parseSqrt(reader, token);
    case 'Trig':
    case 'Ln':
    case 'Log':
      return parseFunction(reader, token);
    case 'Int':
      return parseIntegral(reader, token);
    case 'Sum':
      return parseRepeated(reader, token, Node.Sum, Kind.SumMissingBound, Kind.SumMissingBody);
    case 'Prod':
      return parseRepeated(
        reader,
        token,
        Node.Product,
        Kind.ProductMissingBound,
        Kind.ProductMissingBody,
      );
    case 'SupSub':
      consume(reader);
      throw Err(token.span, Kind.UnaryOperatorMissingLeft(firstScript(token)));
    case '!':
      consume(reader);
      throw Err(token.span, Kind.UnaryOperatorMissingLeft(token.val));
    case ')':
    case ']':
    case '\\}':
    case '|)':
    case 'Differential':
      return parseStrayCloser(reader);
    case 'Err':
      consume(reader);
      throw Err(token.span, Kind.UnrecognizedSymbol(token.val));
    case 'End':
      throw Err(spanFrom(reader), Kind.UnexpectedEnd());
    default:
      consume(reader);
      throw Err(token.span, Kind.BinaryOperatorMissingLeft(token.val));
  }
}

function parseSuccessor(reader: Reader, left: SurfaceNode): SurfaceNode {
  const token = peek(reader.state);
  switch (token.type) {
    case '+':
    case '-':
    case '*':
    case '/':
    case '=':
    case '~':
    case ':':
    case '.':
      return parseInfix(reader, left, infixNodes[token.type]);
    case '>=':
    case '<=':
    case '>':
    case '<':
      return parseComparison(reader, left);
    case ',':
      return parseSeq(reader, left);
    case '...':
      return parseRange(reader, left);
    case '%':
      return parsePercentOf(reader, left);
    case '!':
      consume(reader);
      return Node.Bang(spanFrom(reader, left.span), [left]);
    case 'SupSub':
      return parseScripts(reader, left, token);
    case '[':
      return parseIndex(reader, left);
    case '(':
      return isCallee(left) ? parseCall(reader, left) : parseJuxt(reader, left);
    default:
      return parseJuxt(reader, left);
  }
}

/**
 * Two operands side by side. An unrecognised symbol comes here too, and is reported as an operand.
 */
function parseJuxt(reader: Reader, left: SurfaceNode): SurfaceNode {
  const right = reader.parseExpr(rightPrec(peek(reader.state).type));
  return Node.Juxt(spanFrom(reader, left.span), [left, right]);
}

/** A parenthesis right after a name, or after a primed one: then the primes go around the call. */
function parseCall(reader: Reader, callee: SurfaceNode): SurfaceNode {
  const paren = parseParen(reader);
  const span = spanFrom(reader, callee.span);
  if (callee.type !== 'Prime') return Node.Call(span, [callee, paren.args[0]]);
  return Node.Prime(span, callee.nprimes, [Node.Call(span, [callee.args[0], paren.args[0]])]);
}

function isCallee(node: SurfaceNode): boolean {
  return isIdentifier(node) || (node.type === 'Prime' && isIdentifier(node.args[0]));
}

function firstScript({ sub, sup }: SupSub): string {
  if (sub) return 'subscript';
  return sup ? 'superscript' : 'prime';
}
