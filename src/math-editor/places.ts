/**
 * Between the elements of an editable field and places in its formula.
 *
 * The children of a row's element are its nodes, one element each; text between them is only room. The
 * cursor and the selection must be taken out before this is asked.
 */
import { clamp } from '#core/lib/clamp';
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

/** How far from what it means a finger may come down, in pixels. */
const TOLERANCE = 10;

/**
 * The point that a finger means: on the nearest sign or empty block, when that is near enough. Behind the
 * formula nothing is nearer than its end.
 */
export function pointOfFinger(block: Element, x: number, y: number): { x: number; y: number } {
  let meant = { x, y };
  const end = block.lastElementChild?.getBoundingClientRect().right ?? x;
  if (x >= end) return meant;
  let distance = TOLERANCE;
  const range = new Range();
  for (const sign of signsIn(block)) {
    range.selectNode(sign);
    const { left, right, top, bottom } = range.getBoundingClientRect();
    // The right edge belongs to what follows.
    const nearest = { x: clamp(x, left, right - 0.1), y: clamp(y, top, bottom) };
    const away = Math.hypot(nearest.x - x, nearest.y - y);
    if (away >= distance) continue;
    distance = away;
    meant = nearest;
  }
  return meant;
}

/** A bracket is a text beside the element of its content. */
function signsIn(block: Element): Node[] {
  return [...block.querySelectorAll('*')].flatMap((part): Node[] =>
    part.firstElementChild ? [...part.childNodes].filter((it) => it instanceof Text) : [part],
  );
}

/**
 * The place in the formula that belongs to a point, which may also lie beside the formula. Of a bracket or a
 * root sign, the given share belongs to what it encloses.
 */
export function placeAtPoint(
  block: Element,
  root: Row,
  x: number,
  y: number,
  signShare = 0.5,
): Place {
  const path: (readonly [number, BlockName])[] = [];
  for (let element = block; ; ) {
    const row = rowAt(root, path);
    const node = [...element.children].findIndex((child) =>
      isInColumn(child.getBoundingClientRect(), x),
    );
    const inner =
      row[node] && nearestRow(element.children[node], blocksOf(row[node]), x, y, signShare);
    if (!inner) return { path, at: nearestBorder(element, x) };
    path.push([node, inner.name]);
    element = inner.element;
  }
}

function isInColumn({ left, right }: { left: number; right: number }, x: number): boolean {
  return left <= x && x < right;
}

/** Whether a position belongs to a part of a node: so does a share of the signs at its sides. */
function isInRoomOf(part: Element, node: Element, x: number, signShare: number): boolean {
  const [inner, outer] = [part, node].map((it) => it.getBoundingClientRect());
  const left = inner.left + (outer.left - inner.left) * signShare;
  const right = inner.right + (outer.right - inner.right) * signShare;
  return isInColumn({ left, right }, x);
}

/** What hangs above or below the line is not meant by a point on the line. */
const ABOVE: readonly BlockName[] = ['sup', 'upper', 'index'];
const BELOW: readonly BlockName[] = ['sub', 'lower'];

/** The block of a node that is nearest to a point among those above and below it. */
function nearestRow(
  node: Element,
  names: readonly BlockName[],
  x: number,
  y: number,
  signShare: number,
) {
  let found: { element: Element; name: BlockName } | undefined;
  let distance = Number.POSITIVE_INFINITY;
  for (const [index, element] of rowsIn(node).entries()) {
    const name = names[index];
    const { top, bottom } = heightOf(element);
    const [over, under] = [Math.max(0, top - y), Math.max(0, y - bottom)];
    const isMissed = (under > 0 && ABOVE.includes(name)) || (over > 0 && BELOW.includes(name));
    // Of two rows above each other, the shorter one has all room beside it. A lower limit also stands out of that.
    const isPaired = element.matches('.lmr-mf-over, .lmr-mf-under');
    const rooms = isPaired ? [element, element.parentElement!] : [element];
    const share = name === 'index' ? 0 : signShare;
    const isBeside = !rooms.some((room) => isInRoomOf(room, node, x, share));
    if (isMissed || isBeside || over + under >= distance) continue;
    found = { element, name };
    distance = over + under;
  }
  return found;
}

/** Fractions and the like stand out above and below the line of their row. */
function heightOf(row: Element): { top: number; bottom: number } {
  const boxes = [row, ...row.querySelectorAll(`.${ROW}`)].map((it) => it.getBoundingClientRect());
  return {
    top: Math.min(...boxes.map((it) => it.top)),
    bottom: Math.max(...boxes.map((it) => it.bottom)),
  };
}
