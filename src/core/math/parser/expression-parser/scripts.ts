/** Rules for subscripts, superscripts and primes. */

import { joinSpans, slice } from '../input-span';
import type { SupSub } from '../latex-node';
import * as Node from '../surface-node';
import { type Alphanumeric, Err, isIdentifier, type SurfaceNode } from '../surface-node';
import * as Kind from '../surface-node-error';
import { consume, type Reader, spanFrom } from './reader';

/** Scripts after an operand: the subscript is part of its name, the superscript a power. */
export function parseScripts(reader: Reader, left: SurfaceNode, scripts: SupSub): SurfaceNode {
  consume(reader);
  const subscript = parseSubscriptName(scripts);
  const superscript = parseSuperscript(reader, scripts);
  const span = spanFrom(reader, left.span);
  let tree = left;
  if (subscript) {
    // Messages quote the text of a name: a power in the same cluster is no part of it.
    const nameSpan = superscript ? joinSpans(left.span, subscript.span) : span;
    tree = Node.Subscript(nameSpan, [tree, subscript]);
  }
  if (superscript) tree = Node.Superscript(span, [tree, superscript]);
  if (scripts.nprimes === 0) return tree;
  if (!isIdentifier(tree)) throw Err(span, Kind.UnexpectedPrime());
  return Node.Prime(span, scripts.nprimes, [tree]);
}

export function parseSuperscript(
  reader: Reader,
  { span, sup, nprimes }: SupSub,
): SurfaceNode | undefined {
  const tree = sup && reader.parseGroup(sup, Kind.EmptySuperscript);
  if (tree && nprimes > 0) throw Err(span, Kind.SuperscriptWithPrime());
  return tree;
}

/** A subscript that is part of a name. */
export function parseSubscriptName({ sub }: SupSub): Alphanumeric | undefined {
  if (!sub) return undefined;
  if (sub.args.length === 0) throw Err(sub.span, Kind.EmptySubscript());
  let name = '';
  for (const atom of sub.args) {
    for (const part of atom.type === 'OperatorName' ? atom.arg.args : [atom]) {
      if (part.type !== 'Letter' && part.type !== 'Digit') {
        throw Err(part.span, Kind.InvalidSubscript(slice(part.span)));
      }
      name += part.val;
    }
  }
  return Node.Alphanumeric(sub.span, name);
}
