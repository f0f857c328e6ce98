/**
 * Between the elements of an editable field and places in its formula.
 *
 * The children of a row's element are its nodes, one element each; text between them is only room. The
 * cursor and the selection must be taken out before this is asked.
 */
import { type BlockName, blocksOf, type Path, type Place, type Row, rowAt } from './tree';

const ROW = 'lmr-mf-row';

/** The element of a row. */
export function elementOf(block: Element, root: Row, path: Path): Element {
  let element = block;
  for (let depth = 0; depth < path.length; depth++) {
    const [node, name] = path[depth];
    const names = blocksOf(rowAt(root, path.slice(0, depth))[node]);
    element = rowsIn(element.children[node])[names.indexOf(name)];
  }
  return element;
}

/** The elements of a node's own blocks. */
function rowsIn(node: Element): Element[] {
  if (node.classList.contains(ROW)) return [node];
  const rows = [...node.children].filter((child) => child.classList.contains(ROW));
  return rows.length > 0 ? rows : [...node.querySelectorAll(`:scope > .lmr-mf-limits > .${ROW}`)];
}

/** The row that an element lies in, as its element and its path. */
export function rowAround(
  block: Element,
  root: Row,
  target: Element,
): { element: Element; path: Path } {
  const element = target.closest(`.${ROW}`);
  if (!element || !block.contains(element)) return { element: block, path: [] };
  const steps: { node: number; rowInNode: number }[] = [];
  let row: Element = element;
  while (row !== block) {
    let node = row;
    while (!isRow(node.parentElement!, block)) node = node.parentElement!;
    const around = node.parentElement!;
    steps.unshift({
      node: [...around.children].indexOf(node),
      rowInNode: rowsIn(node).indexOf(row),
    });
    row = around;
  }
  const path: (readonly [number, BlockName])[] = [];
  for (const { node, rowInNode } of steps) {
    path.push([node, blocksOf(rowAt(root, path)[node])[rowInNode]]);
  }
  return { element, path };
}

function isRow(element: Element, block: Element): boolean {
  return element === block || element.classList.contains(ROW);
}

/** The border between two nodes of a row that is nearest to a position on the screen. */
export function nearestBorder(row: Element, x: number): number {
  let best = 0;
  let distance = Number.POSITIVE_INFINITY;
  const children = [...row.children];
  for (const [index, child] of children.entries()) {
    const { left, right } = child.getBoundingClientRect();
    for (const [at, border] of [[index, left] as const, [index + 1, right] as const]) {
      if (Math.abs(border - x) < distance) {
        distance = Math.abs(border - x);
        best = at;
      }
    }
  }
  return best;
}

/** The place in the formula that is nearest to a point; `target` is the element there. */
export function placeAtPoint(block: Element, root: Row, target: Element, x: number): Place {
  const { element, path } = rowAround(block, root, target);
  return { path, at: nearestBorder(element, x) };
}
