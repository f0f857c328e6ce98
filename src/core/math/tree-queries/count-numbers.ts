/*
 * Walks the tree recursively and adds up what the parts hold; the cases differ only in where a
 * node keeps its numbers.
 */
import type { Err, SurfaceNode } from '../parser/surface-node';

/** How many numbers are written in an expression, or how many that have the given value. */
export function countNumbers(node: SurfaceNode | Err, value?: number): number {
  const count = (parts: readonly (SurfaceNode | Err)[]) =>
    parts.reduce((sum, part) => sum + countNumbers(part, value), 0);
  // Compared as numbers, so a written 2.0 counts for 2.
  const countTexts = (texts: string[]) =>
    texts.filter((text) => value === undefined || Number(text) === value).length;

  switch (node.type) {
    case 'Decimal':
      return countTexts([node.val]);
    case 'MixedNumber':
      return countTexts([node.whole, node.num, node.den]);
    case 'Letter':
    case 'Cmd':
    case 'EmptyPiecewise':
    case 'EmptyRangeEnd':
      return 0;
    // The index is left out, so a_1 adds nothing.
    case 'Subscript':
      return count([node.args[0]]);
    // 0<x<2<3 gives 0 from `first`, then x, 2 and 3 from the pieces: three numbers.
    case 'InequalityChain':
      return count([node.first, ...node.chain.map((piece) => piece.args[0])]);
    case 'Err':
      break;
    default:
      if (Array.isArray(node.args)) return count(node.args);
  }
  throw new Error(`Unexpected surface node ${node.type}.`);
}
