/** A formula with its cursor or selection, and the edits that all typing and deleting is made of. */
import type { Rules } from './names';
import { comparisonOf, followsLog, isLetter, markRunAround } from './rows';
import {
  type BlockName,
  blockOf,
  blocksOf,
  countSharedSteps,
  DEEPEST,
  depthOf,
  type MathNode,
  type Path,
  type Place,
  type Row,
  replaceNode,
  replaceRow,
  rowAt,
  withBlock,
} from './tree';

export interface State {
  root: Row;
  head: Place;
  /** The other end of the selection. */
  anchor?: Place;
  /** Entering the field selected its content: what is typed replaces that and never encloses it. */
  entered?: true;
  /** What the last key did, where the next one depends on it. */
  last?: 'closed a bracket' | 'entered an argument';
  /** Backticks just typed behind a name. They are primes if a bracket follows, and nothing otherwise. */
  backticks?: number;
  /**
   * What holds instead if a letter, a digit or "_" follows. The bar just typed then opens a pair in
   * "|2 |x||", and "sin t/t" goes on as "sin t/t_0".
   */
  ifNameGoesOn?: State;
  /** What Backspace goes back to: the last key has moved what was typed before it. */
  before?: State;
}

/** Neighbouring nodes of one row. */
export interface Range {
  path: Path;
  from: number;
  to: number;
}

export function atEnd(root: Row): State {
  return { root, head: { path: [], at: root.length } };
}

/** The row that the cursor stands in. */
export function rowOf(state: State): Row {
  return rowAt(state.root, state.head.path);
}

export function nodeAround(root: Row, path: Path): MathNode | undefined {
  const last = path[path.length - 1];
  return last && rowAt(root, path.slice(0, -1))[last[0]];
}

/** The place before (0) or after (1) the node that a path leads into. */
export function besides(path: Path, side: 0 | 1): Place {
  return { path: path.slice(0, -1), at: path[path.length - 1][0] + side };
}

/** The selected nodes: whole ones, in the innermost row that holds both ends. */
export function selectionOf({ head, anchor }: State): Range | undefined {
  if (!anchor) return undefined;
  const depth = countSharedSteps(head.path, anchor.path);
  const [from, to] = [head, anchor]
    .map((place) => {
      const inside = place.path[depth];
      return inside ? [inside[0], inside[0] + 1] : [place.at, place.at];
    })
    .reduce((a, b) => [Math.min(a[0], b[0]), Math.max(a[1], b[1])]);
  return from === to ? undefined : { path: head.path.slice(0, depth), from, to };
}

/**
 * Puts nodes in the place of a range and the cursor behind them. Letters that meet anew are searched
 * for operator names, and "<" and "=" that meet become one sign.
 */
export function replace(state: State, range: Range, nodes: Row, rules: Rules): State {
  const { path, from, to } = range;
  const old = rowAt(state.root, path);
  const end = from + nodes.length;
  let row: Row = [...old.slice(0, from), ...nodes, ...old.slice(to)];
  let at = end;
  if (!isNameSubscript(state.root, path)) {
    const leftRunChanged = isLetter(old[from - 1]) && (isLetter(old[from]) || isLetter(row[from]));
    const rightRunChanged = isLetter(old[to]) && (isLetter(old[to - 1]) || isLetter(row[end - 1]));
    if (leftRunChanged) row = markRunAround(row, from, rules);
    if (rightRunChanged) row = markRunAround(row, end, rules);
  }
  for (const seam of from === end ? [end] : [end, from]) {
    const comparison = comparisonOf(row[seam - 1], row[seam]);
    if (!comparison) continue;
    row = [...row.slice(0, seam - 1), comparison, ...row.slice(seam + 1)];
    if (at > seam) at--;
  }
  return { root: replaceRow(state.root, path, row), head: { path, at } };
}

/** Inserts nodes at the cursor. What would nest too deeply is refused: nothing changes. */
export function insert(state: State, nodes: Row, rules: Rules): State {
  const { path, at } = state.head;
  if (path.length + depthOf(nodes) > DEEPEST) return state;
  return replace(state, { path, from: at, to: at }, nodes, rules);
}

export function removeSelection(state: State, rules: Rules): State {
  if (!state.anchor) return state;
  const selection = selectionOf(state);
  return selection ? replace(state, selection, [], rules) : { root: state.root, head: state.head };
}

/** The place at the start or the end of a block of the node at a place. */
export function placeIn(
  root: Row,
  path: Path,
  node: number,
  block: BlockName,
  side: 'start' | 'end',
): Place {
  const row = blockOf(rowAt(root, path)[node], block)!;
  return { path: [...path, [node, block]], at: side === 'start' ? 0 : row.length };
}

/** Moves the cursor. What it leaves counts as finished, but a bracket still waits for a side that is missing. */
export function moveTo(state: State, head: Place): State {
  let { root } = state;
  const old = state.head.path;
  for (let depth = countSharedSteps(old, head.path); depth < old.length; depth++) {
    const path = old.slice(0, depth);
    const [at] = old[depth];
    const node = rowAt(root, path)[at];
    const done = node && node.k !== 'fence' ? finished(node) : node;
    if (done !== node) root = replaceNode(root, path, at, done);
  }
  return { root, head };
}

/** The formula with nothing in it that waits for more keys; the same one if nothing does. */
export function finishAll(root: Row): Row {
  let changed = false;
  const row = root.flatMap((node) => {
    let result = finished(node);
    for (const name of blocksOf(node)) {
      const block = blockOf(result, name)!;
      const inner = finishAll(block);
      if (inner !== block) result = withBlock(result, name, inner);
    }
    changed ||= result !== node || result.k === 'command';
    return result.k === 'command' ? result.means : [result];
  });
  return changed ? row : root;
}

/** A node without the marks of typing that goes on. */
function finished(node: MathNode): MathNode {
  if (!('pale' in node || 'typing' in node || 'ended' in node || 'letters' in node)) return node;
  const { pale, typing, ended, letters, ...rest } = node as MathNode & Record<string, unknown>;
  return rest as MathNode;
}

/** Whether a row is the index of a variable, which holds letters and digits only. */
export function isNameSubscript(root: Row, path: Path): boolean {
  const last = path[path.length - 1];
  return last?.[1] === 'sub' && !followsLog(rowAt(root, path.slice(0, -1)), last[0]);
}
