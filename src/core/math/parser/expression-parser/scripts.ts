/** Rules for subscripts, superscripts and primes. */

import { joinSpans, slice } from '../input-span';
import type { Group, SupSub } from '../latex-node';
import * as Node from '../surface-node';
import { type Alphanumeric, Err, isIdentifier, type SurfaceNode } from '../surface-node';
import type { SurfaceError } from '../surface-node-error';
import * as Kind from '../surface-node-error';
import { consume, isErr, type Reader, spanFrom, type Tree } from './reader';

/** Scripts after an operand: the subscript is part of its name, the superscript a power. */
export function parseScripts(reader: Reader, left: SurfaceNode, scripts: SupSub): Tree {
  consume(reader);
  const subscript = parseSubscriptName(scripts);
  const superscript = parseSuperscript(reader, scripts);
  if (subscript?.type === 'Err') return subscript;
  if (superscript?.type === 'Err') return superscript;
  const span = spanFrom(reader, left.span);
  let tree = left;
  if (subscript) {
    // Messages quote the text of a name: a power in the same cluster is no part of it.
    const nameSpan = superscript ? joinSpans(left.span, subscript.span) : span;
    tree = Node.Subscript(nameSpan, [tree, subscript]);
  }
  if (superscript) tree = Node.Superscript(span, [tree, superscript]);
  if (scripts.nprimes === 0) return tree;
  return isIdentifier(tree)
    ? Node.Prime(span, scripts.nprimes, [tree])
    : Err(span, Kind.UnexpectedPrime());
}

export function parseSuperscript(reader: Reader, { span, sup, nprimes }: SupSub): Tree | undefined {
  const tree = sup && parseFilledGroup(reader, sup, Kind.EmptySuperscript);
  if (!tree || tree.type === 'Err' || nprimes === 0) return tree;
  return Err(span, Kind.SuperscriptWithPrime());
}

/** A subscript as an expression of its own: the base of a logarithm or a lower bound. */
export function parseSubscriptExpression(reader: Reader, { sub }: SupSub): Tree | undefined {
  return sub && parseFilledGroup(reader, sub, Kind.EmptySubscript);
}

/** A subscript that is part of a name. */
export function parseSubscriptName({ sub }: SupSub): Alphanumeric | Err | undefined {
  if (!sub) return undefined;
  if (sub.args.length === 0) return Err(sub.span, Kind.EmptySubscript());
  let name = '';
  for (const atom of sub.args) {
    if (atom.type !== 'Letter' && atom.type !== 'Digit') {
      return Err(atom.span, Kind.InvalidSubscript(slice(atom.span)));
    }
    name += atom.val;
  }
  return Node.Alphanumeric(sub.span, name);
}

export function parseFilledGroup(reader: Reader, group: Group, empty: () => SurfaceError): Tree {
  const tree = reader.parseGroup(group);
  return isErr(tree, 'EmptyGroup') ? Err(tree.span, empty()) : tree;
}
