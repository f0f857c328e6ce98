/** Typing brackets and bars. They stay balanced after every key: a side not yet typed is shown pale. */
import type { Rules } from './names';
import {
  beforeBlanks,
  endsValue,
  isLetter,
  markRunAround,
  markRuns,
  PARTNERS,
  separates,
  symbolNode,
} from './rows';
import {
  besides,
  insert,
  nodeAround,
  placeIn,
  type Range,
  replace,
  rowOf,
  type State,
} from './state';
import {
  DEEPEST,
  depthOf,
  type FenceNode,
  type MathNode,
  type Row,
  replaceRow,
  rowAt,
} from './tree';

/** Part of a row, to stand on its own: operator names that it cuts through are names no more. */
export function cut(row: Row, from: number, to: number, rules: Rules): Row {
  let part = row.slice(from, to);
  if (isLetter(row[from - 1]) && isLetter(part[0]))
    part = markRunAround(part, 0, rules) as MathNode[];
  if (isLetter(row[to]) && isLetter(part[part.length - 1])) {
    part = markRunAround(part, part.length, rules) as MathNode[];
  }
  return part;
}

/** Puts a structure around neighbours of one row, unless it would nest too deeply. */
export function wrap(state: State, range: Range, node: MathNode, rules: Rules): State | undefined {
  if (range.path.length + depthOf([node]) > DEEPEST) return undefined;
  return replace(state, range, [node], rules);
}

/** An opening bracket takes in the rest of its block until the closing one is typed. */
export function openBracket(state: State, open: string, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const next = row[at];
  if (next?.k === 'fence' && next.open === open && next.body.length === 0) {
    return { root: state.root, head: placeIn(state.root, path, at, 'body', 'start') };
  }
  const around = nodeAround(state.root, path);
  if (around?.k === 'fence' && around.pale === 'open' && around.open === open) {
    // The bracket was only guessed to start further left.
    const { pale, ...fence } = around;
    const outer = path.slice(0, -1);
    const node = path[path.length - 1][0];
    const left = cut(row, 0, at, rules);
    const body = cut(row, at, row.length, rules);
    const moved = replace(
      state,
      { path: outer, from: node, to: node + 1 },
      [...left, { ...fence, body }],
      rules,
    );
    return {
      root: moved.root,
      head: placeIn(moved.root, outer, moved.head.at - 1, 'body', 'start'),
    };
  }
  const moved = moveMissing(state, 'open', open, rules);
  if (moved) return moved;
  const fence: MathNode = {
    k: 'fence',
    open,
    close: PARTNERS.get(open)!,
    pale: 'close',
    body: cut(row, at, row.length, rules),
  };
  const wrapped = wrap(state, { path, from: at, to: row.length }, fence, rules);
  if (!wrapped) return state;
  return { root: wrapped.root, head: placeIn(wrapped.root, path, at, 'body', 'start') };
}

/** The bracket around the cursor, its place, and the end of what it holds up to the cursor. */
function fenceAround({ root, head: { path, at } }: State) {
  const depth = path.map(([, block]) => block).lastIndexOf('body');
  if (depth < 0) return undefined;
  const [node] = path[depth];
  const fence = nodeAround(root, path.slice(0, depth + 1)) as FenceNode;
  const end = depth === path.length - 1 ? at : path[depth + 1][0] + 1;
  return { fence, range: { path: path.slice(0, depth), from: node, to: node + 1 }, end };
}

/**
 * Closes the bracket around the cursor, also out of fractions and scripts in it; what stands behind
 * the cursor moves outside. A closer without such a bracket encloses its block up to the cursor.
 */
export function closeBracket(state: State, close: string, rules: Rules): State {
  const { path, at } = state.head;
  const around = fenceAround(state);
  const isAround = around?.fence.close === close;
  const moved =
    isAround && around.fence.pale ? undefined : moveMissing(state, 'close', close, rules);
  if (moved) return moved;
  if (isAround) {
    const { fence, range, end } = around;
    const { pale, ended = Infinity, body, ...sides } = fence;
    const closed: MathNode = {
      ...sides,
      ...(pale === 'open' && { pale }),
      body: cut(body, 0, end, rules),
    };
    const start = body.length - ended;
    const rest = cut(body, end, body.length, rules) as MathNode[];
    // In "f(x)=x+1)^2", typed from the end, the last bracket has no start again.
    if (end <= start) {
      const last = cut(body, start, body.length, rules);
      rest.splice(start - end, ended, { ...sides, pale: 'open', body: last });
    }
    const { root } = replace(state, range, [closed, ...rest], rules);
    const head = { path: range.path, at: range.to };
    return rest.length > 0 ? { root, head, before: state } : { root, head };
  }
  const separated = keepBar(state, close, rules);
  if (separated) return closeBracket(separated, close, rules);
  const [open] = [...PARTNERS].find(([, partner]) => partner === close)!;
  const body = cut(rowOf(state), 0, at, rules);
  const fence: MathNode = { k: 'fence', open, close, pale: 'open', body };
  return wrap(state, { path, from: 0, to: at }, fence, rules) ?? state;
}

/** The bar of "(1|2)" opens nothing: it follows a value, and the bracket around both ends first. */
function keepBar(state: State, close: string, rules: Rules): State | undefined {
  const around = fenceAround(state);
  if (around?.fence.open !== '|' || around.fence.pale !== 'close') return undefined;
  const { fence, range, end } = around;
  const outer = fenceAround({ root: state.root, head: { path: range.path, at: range.from } });
  const row = rowAt(state.root, range.path);
  if (outer?.fence.close !== close || !endsValue(row, beforeBlanks(row, range.from))) {
    return undefined;
  }
  const { root } = replace(state, range, [symbolNode('|'), ...fence.body], rules);
  return { root, head: { path: range.path, at: range.from + 1 + end } };
}

/** Who deletes a side of a bracket and types it anew further out has moved it there: "2(x+3)" and "sin(x)+1". */
function moveMissing(
  state: State,
  side: 'open' | 'close',
  sign: string,
  rules: Rules,
): State | undefined {
  const { at } = state.head;
  const lacking = rowOf(state).map(
    (node) => node.k === 'fence' && node.pale === side && node[side] === sign,
  );
  const isOpen = side === 'open';
  const index = isOpen ? lacking.indexOf(true, at) : lacking.slice(0, at).lastIndexOf(true);
  const moved = index < 0 ? undefined : completeFence(state, index, rules);
  if (!moved) return undefined;
  const head = isOpen ? { ...moved.head, at: 0 } : besides(moved.head.path, 1);
  return { root: moved.root, head, before: state };
}

/** The bracket at a place gets its missing side at the cursor, which then stands where that side was. */
function completeFence(state: State, index: number, rules: Rules): State | undefined {
  const { path, at } = state.head;
  const row = rowOf(state);
  const { pale, body, ...fence } = row[index] as FenceNode;
  const [from, to] = pale === 'open' ? [at, index] : [index + 1, at];
  const seam = { path: [], at: pale === 'open' ? 0 : body.length };
  const inside = insert({ root: body, head: seam }, cut(row, from, to, rules), rules);
  const range = { path, from: Math.min(at, index), to: Math.max(at, index + 1) };
  const ended = (pale === 'open' && body.length) || undefined;
  const wrapped = wrap(state, range, { ...fence, ended, body: inside.root }, rules);
  const head = pale === 'open' ? inside.head : seam;
  return (
    wrapped && { root: wrapped.root, head: { ...head, path: [...path, [range.from, 'body']] } }
  );
}

/**
 * A side that was typed anew before it is deleted has moved as well: of two pairs that lack one side each, the outer
 * one goes. The cursor is where the side was deleted.
 */
export function joinHalves(state: State, rules: Rules): State {
  const { root, head } = state;
  const path = head.path.slice(0, -1);
  const inner = nodeAround(root, head.path) as FenceNode;
  const outer = nodeAround(root, path);
  const isHalf = outer?.k === 'fence' && outer.pale && outer.pale !== inner.pale;
  if (!isHalf || outer.open !== inner.open) return state;
  const around = path.slice(0, -1);
  const [from] = path[around.length];
  const row = rowAt(root, around);
  const joined = markRuns([...row.slice(0, from), ...outer.body, ...row.slice(from + 1)], rules);
  const at = inner.pale === 'open' ? from : from + outer.body.length;
  const dissolved = { root: replaceRow(root, around, joined), head: { path: around, at } };
  return completeFence(dissolved, from + head.path[path.length][0], rules) ?? state;
}

/**
 * A bar closes an open one when a value stands before it; a finished one is only stepped over. Behind a
 * blank the next key may tell that it opens another: "| x | + 1" and "|2 |x||".
 */
export function typeBar(state: State, rules: Rules): State {
  const row = rowOf(state);
  const { at } = state.head;
  const around = fenceAround(state);
  const end = beforeBlanks(row, at);
  if (around?.fence.close === '|' && endsValue(row, end)) {
    const { fence } = around;
    if (fence.pale || (around.end === fence.body.length && at === row.length)) {
      const closed = closeBracket(state, '|', rules);
      return end === at ? closed : { ...closed, ifNameGoesOn: openBracket(state, '|', rules) };
    }
  }
  return openBefore(state, rules) ?? openBracket(state, '|', rules);
}

/** A bar behind a value that holds nothing of its own, as in "x|-1", ends what is opened in front of it later. */
function openBefore(state: State, rules: Rules): State | undefined {
  const { path, at } = state.head;
  const row = rowOf(state);
  const index = row.findIndex(
    (node, place) =>
      place > at &&
      node.k === 'fence' &&
      node.open === '|' &&
      node.pale === 'close' &&
      (node.body.length === 0 || separates(node.body, 0)) &&
      endsValue(row, place),
  );
  if (index < 0) return undefined;
  const { pale, body, ...bars } = row[index] as FenceNode;
  const closed = { ...bars, body: cut(row, at, index, rules) };
  const { root } = replace(state, { path, from: at, to: index + 1 }, [closed, ...body], rules);
  return { root, head: placeIn(root, path, at, 'body', 'start'), before: state };
}
