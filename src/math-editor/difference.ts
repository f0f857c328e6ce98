/** Where a formula has changed, for a cursor that follows a change from outside. */
import { blockOf, blocksOf, type MathNode, type Path, type Place, type Row } from './tree';
import { writeLatex } from './write';

/** The place behind what the second formula has in place of something in the first. */
export function placeOfChange(before: Row, after: Row, path: Path = []): Place {
  let start = 0;
  while (before[start] && after[start] && isSame([before[start]], [after[start]])) start++;
  let [old, end] = [before.length, after.length];
  while (old > start && end > start && isSame([before[old - 1]], [after[end - 1]])) {
    old--;
    end--;
  }
  if (old === start + 1 && end === start + 1) {
    const block = findOnlyChange(before[start], after[start]);
    if (block) {
      const [from, to] = [before, after].map((row) => blockOf(row[start], block)!);
      return placeOfChange(from, to, [...path, [start, block]]);
    }
  }
  return { path, at: end };
}

/** The block in which two nodes differ, when everything else in them is the same. */
function findOnlyChange(before: MathNode, after: MathNode) {
  const blocks = blocksOf(after);
  if (before.k !== after.k || blocks.join() !== blocksOf(before).join()) return undefined;
  const [block, more] = blocks.filter(
    (name) => !isSame(blockOf(before, name)!, blockOf(after, name)!),
  );
  return more ? undefined : block;
}

function isSame(a: Row, b: Row): boolean {
  return (
    a === b ||
    (a[0] === b[0] && a.length === 1 && b.length === 1) ||
    writeLatex(a) === writeLatex(b)
  );
}
