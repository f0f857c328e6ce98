/** Where the arrow keys, Tab, Home and End lead. */
import { wordEnd, wordStart } from './rows';
import { besides, nodeAround, placeIn, rowOf, type State } from './state';
import {
  type BlockName,
  blockOf,
  blocksOf,
  countSharedSteps,
  isSamePlace,
  type Path,
  type Place,
  type Row,
  rowAt,
} from './tree';

/** Finds the place in a row that is nearest to the cursor on the screen. */
export type Nearest = (path: Path, row: Row) => number;

type Neighbour = Partial<Record<BlockName, BlockName>>;

/** Blocks that follow one another when the cursor leaves one at its end, and at its start. */
const NEXT: Neighbour = { num: 'den', index: 'arg', lower: 'upper' };
const PREVIOUS: Neighbour = { den: 'num', arg: 'index', upper: 'lower' };
const ABOVE: Neighbour = { den: 'num', arg: 'index', lower: 'upper', sub: 'sup' };
const BELOW: Neighbour = { num: 'den', index: 'arg', upper: 'lower', sup: 'sub' };
/** The blocks that up and down enter from beside a node. */
const UPPER: readonly BlockName[] = ['num', 'upper', 'sup'];
const LOWER: readonly BlockName[] = ['den', 'lower', 'sub'];

/** One step to the right; `undefined` at the end of the formula. */
function placeRight(root: Row, { path, at }: Place): Place | undefined {
  const node = rowAt(root, path)[at];
  if (!node) return placeAfterBlock(root, path);
  const [block] = blocksOf(node);
  return block ? placeIn(root, path, at, block, 'start') : { path, at: at + 1 };
}

/** One step to the left; `undefined` at the start of the formula. */
function placeLeft(root: Row, { path, at }: Place): Place | undefined {
  if (at === 0) return placeBeforeBlock(root, path);
  const node = rowAt(root, path)[at - 1];
  const block = node.k === 'root' ? 'arg' : blocksOf(node)[0];
  return block ? placeIn(root, path, at - 1, block, 'end') : { path, at: at - 1 };
}

/** Out of a block as at its end: into the next block of the same structure, else behind it. */
export function placeAfterBlock(root: Row, path: Path): Place | undefined {
  return leaveBlock(root, path, NEXT, 'start');
}

/** Out of a block as at its start: into the block before it, else in front of the structure. */
export function placeBeforeBlock(root: Row, path: Path): Place | undefined {
  return leaveBlock(root, path, PREVIOUS, 'end');
}

function leaveBlock(
  root: Row,
  path: Path,
  neighbours: Neighbour,
  side: 'start' | 'end',
): Place | undefined {
  const last = path[path.length - 1];
  if (!last) return undefined;
  const around = path.slice(0, -1);
  const other = neighbours[last[1]];
  if (other && blockOf(rowAt(root, around)[last[0]], other)) {
    return placeIn(root, around, last[0], other, side);
  }
  return besides(path, side === 'start' ? 1 : 0);
}

/**
 * Up or down: into the block of a neighbour, the left one first, else to the other block of the
 * nearest structure around, else out of a script.
 */
function placeVertical(
  root: Row,
  { path, at }: Place,
  direction: 'Up' | 'Down',
  nearest?: Nearest,
): Place | undefined {
  const row = rowAt(root, path);
  const wanted = direction === 'Up' ? UPPER : LOWER;
  for (const [node, side] of [[at - 1, 'end'] as const, [at, 'start'] as const]) {
    const block = row[node] && wanted.find((name) => blockOf(row[node], name));
    if (block) return placeIn(root, path, node, block, side);
  }
  for (let depth = path.length; depth > 0; depth--) {
    const around = path.slice(0, depth - 1);
    const [node, block] = path[depth - 1];
    const other = (direction === 'Up' ? ABOVE : BELOW)[block];
    const target = other && blockOf(rowAt(root, around)[node], other);
    if (target) {
      const there: Path = [...around, [node, other]];
      return { path: there, at: nearest?.(there, target) ?? target.length };
    }
    if (block === (direction === 'Up' ? 'sub' : 'sup')) return { path: around, at: node + 1 };
  }
  return undefined;
}

/** The end of the formula, or of the innermost bracket that still waits for its closing side. */
function endAround(root: Row, path: Path): Place {
  const around = nodeAround(root, path);
  const isOpen = around?.k === 'fence' && around.pale === 'close';
  if (around && !isOpen) return endAround(root, path.slice(0, -1));
  return { path, at: rowAt(root, path).length };
}

/** Where a key leads without Shift; `undefined` when it moves nothing. */
export function placeByKey(state: State, key: string, nearest?: Nearest): Place | undefined {
  const { root, head } = state;
  const row = rowOf(state);
  switch (key) {
    case 'Right':
      return placeRight(root, head);
    case 'Left':
      return placeLeft(root, head);
    case 'Up':
    case 'Down':
      return placeVertical(root, head, key, nearest);
    case 'Tab':
      return placeAfterBlock(root, head.path);
    case 'Shift-Tab':
      return placeBeforeBlock(root, head.path);
    // Where they have nowhere to go in an exponent or a denominator, they lead out of it.
    case 'Home':
      return { path: head.at > 0 ? head.path : [], at: 0 };
    case 'End': {
      // A closing bracket that was deleted in front of something ends nothing.
      const around = nodeAround(root, head.path);
      const isOpen = around?.k === 'fence' && around.pale === 'close';
      const { path: outer, at } = isOpen ? besides(head.path, 1) : head;
      const path = at < rowAt(root, outer).length ? outer : head.path;
      const end = { path, at: rowAt(root, path).length };
      return isSamePlace(end, head) ? endAround(root, path) : end;
    }
    case 'Ctrl-Home':
      return { path: [], at: 0 };
    case 'Ctrl-End':
      return { path: [], at: root.length };
    case 'Ctrl-Right':
      return head.at < row.length
        ? { path: head.path, at: wordEnd(row, head.at) }
        : placeAfterBlock(root, head.path);
    case 'Ctrl-Left':
      return head.at > 0
        ? { path: head.path, at: wordStart(row, head.at) }
        : placeBeforeBlock(root, head.path);
  }
  return undefined;
}

/**
 * Where the moving end of the selection goes: over whole nodes, out at the end of a block, and back into the
 * block that the selection began in.
 */
export function selectingPlace(state: State, key: string): Place | undefined {
  const { root, head, anchor } = state;
  const row = rowOf(state);
  const { path, at } = head;
  const isAround = anchor && countSharedSteps(path, anchor.path) === path.length;
  const [start, block] = (isAround && anchor.path[path.length]) || [];
  const over = (node: number, side: 'start' | 'end', to: number) =>
    node === start ? placeIn(root, path, node, block!, side) : { path, at: to };
  const outwards = (side: 0 | 1) => (path.length > 0 ? besides(path, side) : undefined);
  // Up and down lead out from anywhere in a block, so back to where the selection began.
  const inwards = (side: 0 | 1) => {
    const way = anchor!.path.slice(0, path.length + 2);
    return way.length > path.length + 1 ? besides(way, side) : anchor;
  };
  switch (key) {
    case 'Right':
      return at < row.length ? over(at, 'start', at + 1) : outwards(1);
    case 'Left':
      return at > 0 ? over(at - 1, 'end', at - 1) : outwards(0);
    case 'Ctrl-Right':
      return at < row.length ? over(at, 'start', wordEnd(row, at)) : outwards(1);
    case 'Ctrl-Left':
      return at > 0 ? over(at - 1, 'end', wordStart(row, at)) : outwards(0);
    case 'Up':
      return start === at - 1 ? inwards(1) : (outwards(0) ?? { path, at: 0 });
    case 'Down':
      return start === at ? inwards(0) : (outwards(1) ?? { path, at: root.length });
    default:
      return placeByKey(state, key);
  }
}
