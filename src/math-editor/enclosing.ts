/**
 * What a selection is to the next key. Most keys take its place; a letter or a digit over an exponent is the new
 * one. "/", "^", an opening bracket, a root and a function take it in, but not
 * - what entering the field selected;
 * - an equation or another comparison, which only braces stand around: as a condition;
 * - what such brackets stand around already: who selects "(1,2)" and types "(" begins another point;
 * - a part of an index, which holds no structure: they go behind the name.
 */
import { isComparison, isSymbol } from './rows';
import { type Range, type State, selectionOf } from './state';
import { type MathNode, rowAt } from './tree';

/** The selected nodes if what is typed takes them in; `open` is the bracket, if it is one. */
export function selectionToEnclose(state: State, open?: string): Range | undefined {
  const selection = state.entered ? undefined : selectionOf(state);
  if (!selection) return undefined;
  const { path, from, to } = selection;
  const nodes = rowAt(state.root, path).slice(from, to);
  const isReplaced = (open !== '\\{' && nodes.some(isComparison)) || isListOfBrackets(nodes, open);
  return isReplaced ? undefined : selection;
}

/** Whether nodes are "(1,2)" or "(1,2), (3,4)", with brackets of one kind. */
function isListOfBrackets(nodes: readonly MathNode[], open: string | undefined): boolean {
  return nodes
    .filter((node) => !isSymbol(node, '\\space'))
    .every((node, at) =>
      at % 2 === 0 ? node.k === 'fence' && node.open === open : isSymbol(node, ','),
    );
}
