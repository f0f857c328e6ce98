/** Structures typed the way that texts write them: "sum_n=1^10", "int_0^x", "x^{2}" and "x_{max}". */
import { placeAfterBlock } from './moving';
import { beforeBlanks, endsValue, isSymbol } from './rows';
import { besides, moveTo, nodeAround, rowOf, type State } from './state';
import { symbolOf } from './symbols';
import { type MathNode, type Row, replaceNode, replaceRow } from './tree';

/** Marks the structure around the cursor as one that is typed the way that texts write it. */
function markAround({ root, head }: State): State {
  const [at] = head.path[head.path.length - 1];
  const node = { ...nodeAround(root, head.path), typing: true } as MathNode;
  return { root: replaceNode(root, head.path.slice(0, -1), at, node), head };
}

/**
 * Who types "_" for the lower limit of a sum, product or integral gets to the upper one with "^". Who
 * came there by other keys types indices and powers.
 */
export function goOnInLimits(state: State, sign: '_' | '^'): State | undefined {
  const { root, head } = state;
  const { path } = head;
  const row = rowOf(state);
  const around = nodeAround(root, path);
  if (around?.k !== 'big' || path[path.length - 1][1] !== 'lower' || head.at < row.length) {
    return undefined;
  }
  if (sign === '_' && (row.length === 0 || isTemplate(row))) return markAround(state);
  const leads = sign === '^' && around.typing && endsValue(row, beforeBlanks(row, row.length));
  return leads ? { root, head: placeAfterBlock(root, path)! } : undefined;
}

/** The "n=" that a new sum begins with. */
function isTemplate(lower: Row): boolean {
  return lower.length === 2 && isSymbol(lower[0], 'n') && isSymbol(lower[1], '=');
}

/** Who writes "sum_k=1" names the variable: that takes the place of the "n=". */
export function withoutTemplate(state: State, key: string): State {
  const { root, head } = state;
  const around = nodeAround(root, head.path);
  const isNamed = /[a-zA-Z({]/.test(key) && around?.k === 'big' && around.typing;
  if (!isNamed || head.at !== 2 || !isTemplate(rowOf(state))) return state;
  return { root: replaceRow(root, head.path, []), head: { path: head.path, at: 0 } };
}

/**
 * A pair of braces that only held a block together goes when it is closed, and typing goes on behind
 * the block. Braces with a condition in them are a case distinction. In limits, round brackets hold
 * together as well.
 */
export function withoutGrouping(state: State): State {
  const { root, head } = state;
  const { path, at } = head;
  const [fence, more] = rowOf(state);
  const around = nodeAround(root, path);
  if (around === undefined || at !== 1 || more) return state;
  if (fence.k !== 'fence' || fence.pale) return state;
  const isBrace = fence.open === '\\{' && fence.close === '\\}';
  const groups =
    around.k === 'big' && around.typing
      ? isBrace || fence.open === '('
      : isBrace && around.k !== 'fence' && !fence.body.some(isRelation);
  if (!groups || fence.body.length === 0) return state;
  const body = replaceRow(root, path, fence.body);
  // "^" still has to lead from the lower limit to the upper one.
  const isLower = path[path.length - 1][1] === 'lower';
  const place = isLower ? { path, at: fence.body.length } : placeAfterBlock(body, path)!;
  return { root: body, head: place };
}

function isRelation(node: MathNode): boolean {
  return node.k === 'sym' && symbolOf(node.c).kind === 'relation';
}

/** Braces around the index of a variable only tell where it begins and ends. */
export function openIndexBrace(state: State, key: string): State | undefined {
  const scripts = nodeAround(state.root, state.head.path);
  if (scripts?.k !== 'scripts') return undefined;
  if (key === '{' && scripts.sub?.length === 0) return markAround(state);
  return key === '}' && scripts.typing ? moveTo(state, besides(state.head.path, 1)) : undefined;
}
