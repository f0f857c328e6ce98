/**
 * A formula: immutable plain data. Every edit makes new rows along one path and shares all others.
 */

export type Row = readonly MathNode[];

export type MathNode =
  | SymbolNode
  | { k: 'word'; s: string; cmd: 'operatorname' | 'mathrm' | 'text' }
  | { k: 'frac'; num: Row; den: Row; letters?: string }
  | { k: 'root'; index?: Row; arg: Row }
  | { k: 'scripts'; sub?: Row; sup?: Row; typing?: true; ended?: true } // belongs to the node before it
  | FenceNode
  | {
      k: 'big';
      op: BigOperator;
      lower: Row;
      upper: Row;
      typing?: true;
      ended?: true;
      letters?: string;
    }
  | { k: 'command'; s: string; means: Row } // a word after a backslash that is still being typed
  | { k: 'raw'; s: string }; // LaTeX that is too long or nests too deeply to be shown

// `typing` marks an index that "_" opened, and limits that "_" and "^" lead through; `ended` those that ended by
// what was typed behind them, and an index in braces. `letters` are those that made a structure.

/** `c` is the symbol's LaTeX. Letters that form an operator name carry `name`. */
export interface SymbolNode {
  k: 'sym';
  c: string;
  name?: 'first' | 'more';
}

/** Brackets or bars. A pale side is missing: it was not typed yet, or it was deleted. */
export interface FenceNode {
  k: 'fence';
  open: string;
  close: string;
  pale?: 'open' | 'close';
  /** How many of the last nodes its end belonged to before the start was typed. */
  ended?: number;
  body: Row;
}

export type BigOperator = '\\sum' | '\\prod' | '\\int';

export type BlockName =
  'num' | 'den' | 'index' | 'arg' | 'sub' | 'sup' | 'body' | 'lower' | 'upper';

export type Path = readonly (readonly [node: number, block: BlockName])[];

/** A place between two nodes: the way from the whole formula to a row, and the number of nodes before it. */
export interface Place {
  path: Path;
  at: number;
}

/** Rows inside rows up to this depth; the reader keeps what nests deeper as its text. */
export const DEEPEST = 60;

/** The blocks of each kind of node, in the order in which the page shows them. */
const BLOCKS: Record<MathNode['k'], readonly BlockName[]> = {
  sym: [],
  word: [],
  raw: [],
  command: [],
  frac: ['num', 'den'],
  root: ['index', 'arg'],
  scripts: ['sup', 'sub'],
  fence: ['body'],
  big: ['upper', 'lower'],
};

/** The names of the blocks that a node has. */
export function blocksOf(node: MathNode): readonly BlockName[] {
  const names = BLOCKS[node.k];
  return names.length < 2 ? names : names.filter((name) => blockOf(node, name) !== undefined);
}

export function blockOf(node: MathNode, name: BlockName): Row | undefined {
  return (node as unknown as Partial<Record<BlockName, Row>>)[name];
}

export function withBlock(node: MathNode, name: BlockName, row: Row): MathNode {
  return { ...node, [name]: row } as MathNode;
}

export function rowAt(root: Row, path: Path): Row {
  return path.reduce((row, [node, block]) => blockOf(row[node], block)!, root);
}

export function replaceRow(root: Row, path: Path, row: Row): Row {
  if (path.length === 0) return row;
  const [[at, block], ...rest] = path;
  const changed = root.slice();
  changed[at] = withBlock(root[at], block, replaceRow(blockOf(root[at], block)!, rest, row));
  return changed;
}

export function replaceNode(root: Row, path: Path, at: number, node: MathNode): Row {
  const row = rowAt(root, path).slice();
  row[at] = node;
  return replaceRow(root, path, row);
}

/** How many steps two ways have in common. */
export function countSharedSteps(a: Path, b: Path): number {
  let depth = 0;
  while (a[depth] && a[depth][0] === b[depth]?.[0] && a[depth][1] === b[depth][1]) depth++;
  return depth;
}

export function isSamePlace(a: Place, b: Place): boolean {
  const depth = a.path.length;
  return a.at === b.at && depth === b.path.length && countSharedSteps(a.path, b.path) === depth;
}

/** How many rows are nested in a row, itself not counted. */
export function depthOf(row: Row): number {
  let deepest = 0;
  for (const node of row) {
    for (const name of BLOCKS[node.k]) {
      const block = blockOf(node, name);
      if (block) deepest = Math.max(deepest, 1 + depthOf(block));
    }
  }
  return deepest;
}
