/** Backspace and Delete: they take typing back step by step, and never a whole structure at once. */
import { joinHalves } from './brackets';
import { typeCommand } from './commands';
import { placeAfterBlock, placeBeforeBlock } from './moving';
import type { Rules } from './names';
import { isDigit, markRuns, symbolNode, symbolNodes } from './rows';
import {
  moveTo,
  nodeAround,
  placeIn,
  removeSelection,
  replace,
  rowOf,
  type State,
  selectionOf,
} from './state';
import {
  type BlockName,
  blockOf,
  blocksOf,
  type MathNode,
  type Row,
  replaceNode,
  replaceRow,
} from './tree';
import { writeLatex } from './write';

type Direction = 'back' | 'forward';

export function deleteOne(state: State, direction: Direction, rules: Rules): State {
  if (selectionOf(state)) return removeSelection(state, rules);
  const { path, at } = state.head;
  const row = rowOf(state);
  const back = direction === 'back';
  if (back && state.before) return state.before;
  const index = back ? at - 1 : at;
  const node = row[index];
  if (!node) return dissolveAround(state, direction, rules);
  const range = { path, from: index, to: index + 1 };
  const side = back ? 'end' : 'start';
  switch (node.k) {
    case 'sym': {
      const kept = whatRemains(node.c, direction);
      const next = replace(state, range, kept, rules);
      return back || kept.length === 0 ? next : { ...next, head: state.head };
    }
    case 'command':
      return node.s === ''
        ? replace(state, range, [], rules)
        : typeCommand(state, node.s.slice(0, -1), rules);
    case 'word': {
      const isName = back && node.cmd === 'operatorname' && node.s !== 'ans';
      return replace(state, range, isName ? symbolNodes(node.s.slice(0, -1)) : [], rules);
    }
    case 'raw':
      return replace(state, range, [], rules);
    case 'big':
      return { root: state.root, anchor: { path, at: index }, head: { path, at: index + 1 } };
    case 'fence': {
      const [deleted, other] = back ? (['close', 'open'] as const) : (['open', 'close'] as const);
      if (node.pale === other) {
        const next = replace(state, range, node.body, rules);
        return back ? next : { ...next, head: state.head };
      }
      // The bracket opens again, as if this side had not been typed.
      const head = placeIn(state.root, path, index, 'body', side);
      const open: MathNode = { ...node, pale: deleted };
      return joinHalves({ root: replaceNode(state.root, path, index, open), head }, rules);
    }
    case 'scripts':
      if (!node.sup && node.sub && node.sub.length > 0 && node.sub.every(isDigit)) {
        const sub = back ? node.sub.slice(0, -1) : node.sub.slice(1);
        if (sub.length === 0) return replace(state, range, [], rules);
        return { root: replaceRow(state.root, [...path, [index, 'sub']], sub), head: state.head };
      }
  }
  const blocks = blocksOf(node);
  const block = node.k === 'scripts' || !back ? blocks[0] : blocks[blocks.length - 1];
  return { root: state.root, head: placeIn(state.root, path, index, block, side) };
}

/** A sign typed with two keys loses one of them. */
function whatRemains(c: string, direction: Direction): Row {
  if (c !== '\\le' && c !== '\\ge') return [];
  return [symbolNode(direction === 'forward' ? '=' : c === '\\le' ? '<' : '>')];
}

/**
 * At the edge of a block the structure goes, and its contents stay in line. The cursor only passes the limits of a
 * sum, and the end of an exponent and the like, where no sign stands to delete.
 */
function dissolveAround(state: State, direction: Direction, rules: Rules): State {
  const { root, head } = state;
  const node = nodeAround(root, head.path);
  if (!node) return state;
  const back = direction === 'back';
  const [, block] = head.path[head.path.length - 1];
  const isPassed =
    node.k === 'big'
      ? node.lower.length + node.upper.length > 0
      : !back && head.at > 0 && !endsWithSign(node, block);
  if (isPassed) {
    const next = moveTo(state, (back ? placeBeforeBlock : placeAfterBlock)(root, head.path)!);
    // A bracket that is still being typed is left only for what follows its deleted end.
    if (node.k === 'fence' && next.head.at === rowOf(next).length) return state;
    return back || deleteOne(next, direction, rules) !== next ? next : state;
  }
  if (node.k === 'scripts') {
    const { [block as 'sub' | 'sup']: content = [], k, ...others } = node;
    const kept = 'sub' in others || 'sup' in others ? [{ k, ...others } as MathNode] : [];
    const rest = block === 'sub' ? markRuns(content, rules) : content;
    return back ? dissolve(state, kept, rest, rules) : dissolve(state, rest, kept, rules);
  }
  const blocks = blocksOf(node);
  const contents = blocks.map((name) => blockOf(node, name)!);
  // The 3 of a cube root belongs to its sign.
  const isCubic = node.k === 'root' && block === 'arg' && writeLatex(node.index ?? []) === '3';
  if (isCubic) contents[0] = [];
  const at = blocks.indexOf(block) + (back ? 0 : 1);
  return dissolve(state, contents.slice(0, at).flat(), contents.slice(at).flat(), rules);
}

/** Whether a fraction bar, a root sign or a closing bracket ends a block. */
function endsWithSign(node: MathNode, block: BlockName): boolean {
  return node.k === 'fence' ? node.pale !== 'close' : block === 'num' || block === 'index';
}

/** Puts nodes in the place of the one around the cursor, which then stands between the two parts. */
function dissolve(state: State, before: Row, after: Row, rules: Rules): State {
  const { path: inner } = state.head;
  const path = inner.slice(0, -1);
  const [index] = inner[inner.length - 1];
  const first = replace(state, { path, from: index, to: index + 1 }, before, rules);
  const { at } = first.head;
  const second = replace(first, { path, from: at, to: at }, after, rules);
  return { root: second.root, head: { path, at: second.head.at - after.length } };
}

/** Deletes as far as a place in the block; at the edge of the block as a single step does. */
export function deleteFar(
  state: State,
  direction: Direction,
  findEnd: (row: Row, at: number) => number,
  rules: Rules,
): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const isAtEdge = at === (direction === 'back' ? 0 : row.length);
  if (selectionOf(state) || isAtEdge) return deleteOne(state, direction, rules);
  const end = findEnd(row, at);
  return replace(state, { path, from: Math.min(at, end), to: Math.max(at, end) }, [], rules);
}
