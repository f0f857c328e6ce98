/** Backspace and Delete: they take typing back step by step, and never a whole structure at once. */
import { typeCommand } from './commands';
import { wordEnd, wordStart } from './moving';
import type { Rules } from './names';
import { isDigit, markRuns, symbolNode } from './rows';
import {
  besides,
  changeNode,
  nodeAround,
  placeIn,
  removeSelection,
  replace,
  rowOf,
  type State,
  selectionOf,
} from './state';
import { blocksOf, type MathNode, type Path, type Row } from './tree';

type Direction = 'back' | 'forward';

export function deleteOne(state: State, direction: Direction, rules: Rules): State {
  if (selectionOf(state)) return removeSelection(state, rules);
  const { path, at } = state.head;
  const row = rowOf(state);
  const back = direction === 'back';
  const index = back ? at - 1 : at;
  const node = row[index];
  if (!node) return back ? dissolveAround(state, rules) : joinNextBlock(state, rules);
  const range = { path, from: index, to: index + 1 };
  const side = back ? 'end' : 'start';
  switch (node.k) {
    case 'sym':
      return replace(state, range, whatRemains(node.c, direction), rules);
    case 'command':
      return node.s === ''
        ? replace(state, range, [], rules)
        : typeCommand(state, node.s.slice(0, -1), rules);
    case 'word':
    case 'raw':
      return replace(state, range, [], rules);
    case 'big':
      return { root: state.root, anchor: { path, at: index }, head: { path, at: index + 1 } };
    case 'fence': {
      // The bracket opens again, as if this side had not been typed.
      const head = placeIn(state.root, path, index, 'body', side);
      return changeNode(state, path, index, { ...node, pale: back ? 'close' : 'open' }, head);
    }
    case 'scripts':
      if (!node.sup && node.sub && node.sub.length > 0 && node.sub.every(isDigit)) {
        const sub = back ? node.sub.slice(0, -1) : node.sub.slice(1);
        if (sub.length === 0) return replace(state, range, [], rules);
        return changeNode(state, path, index, { k: 'scripts', sub }, state.head);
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

/** Backspace at the start of a block: the structure goes, its contents stay in line. */
function dissolveAround(state: State, rules: Rules): State {
  const { path } = state.head;
  const node = nodeAround(state.root, path);
  if (!node) return state;
  const outer = path.slice(0, -1);
  const [index, block] = path[path.length - 1];
  const dissolve = (before: Row, after: Row) =>
    dissolved(state, outer, index, before, after, rules);
  switch (node.k) {
    case 'frac':
      return block === 'num'
        ? dissolve([], [...node.num, ...node.den])
        : dissolve(node.num, node.den);
    case 'root': {
      if (block === 'index') return dissolve([], [...node.index!, ...node.arg]);
      const [only, more] = node.index ?? [];
      // The 3 of a cube root belongs to its sign.
      const isCubeRoot = only?.k === 'sym' && only.c === '3' && !more;
      return dissolve(isCubeRoot ? [] : (node.index ?? []), node.arg);
    }
    case 'fence':
      return dissolve([], node.body);
    case 'scripts': {
      const { [block as 'sub' | 'sup']: content = [], k, ...others } = node;
      const kept = 'sub' in others || 'sup' in others ? [{ k, ...others } as MathNode] : [];
      return dissolve(kept, block === 'sub' ? markRuns(content, rules) : content);
    }
    case 'big':
      if (node.lower.length + node.upper.length === 0) return dissolve([], []);
      return { root: state.root, head: besides(path, 0) };
    default:
      return state;
  }
}

/** Puts the contents of a node in its place, with the cursor between the two parts. */
function dissolved(
  state: State,
  path: Path,
  index: number,
  before: Row,
  after: Row,
  rules: Rules,
): State {
  const range = { path, from: index, to: index + 1 };
  const first = replace(state, range, before, rules);
  const { at } = first.head;
  const second = replace(first, { path, from: at, to: at }, after, rules);
  return { root: second.root, head: { path, at: second.head.at - after.length } };
}

/** Delete at the end of a block with another one behind it joins the two. */
function joinNextBlock(state: State, rules: Rules): State {
  const { path } = state.head;
  const node = nodeAround(state.root, path);
  const last = path[path.length - 1];
  const outer = path.slice(0, -1);
  if (node?.k === 'frac' && last[1] === 'num') {
    return dissolved(state, outer, last[0], node.num, node.den, rules);
  }
  if (node?.k === 'root' && last[1] === 'index') {
    return dissolved(state, outer, last[0], node.index!, node.arg, rules);
  }
  return state;
}

/** Deletes a number, name or node; at the end of a block as a single step does. */
export function deleteWord(state: State, direction: Direction, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const atEdge = direction === 'back' ? at === 0 : at === row.length;
  if (selectionOf(state) || atEdge) return deleteOne(state, direction, rules);
  const [from, to] = direction === 'back' ? [wordStart(row, at), at] : [at, wordEnd(row, at)];
  return replace(state, { path, from, to }, [], rules);
}

/** Deletes what stands before the cursor in its block; at the start of the block as a single step does. */
export function deleteToStart(state: State, rules: Rules): State {
  const { path, at } = state.head;
  if (selectionOf(state) || at === 0) return deleteOne(state, 'back', rules);
  return replace(state, { path, from: 0, to: at }, [], rules);
}
