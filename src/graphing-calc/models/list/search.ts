/** Searching the list: an item that does not match is filtered out. */
import { makeFuzzyMatcher } from '#lib/latex-search-helpers';
import type { ItemModel } from '../abstract-item';
import { eachLatexForItem, getWords } from './kinds';
import type { ListModel } from './record';
import { getParentFolderModel } from './visibility';

/** Marks every item; an empty search text shows all. A folder stays while a member matches. */
export function filterItemsBySearch(list: ListModel, text: string) {
  const matchesLatex = makeFuzzyMatcher(text);
  const matches = (latex: string) => matchesLatex(braceSingleScripts(latex));
  for (const item of list.__itemModelArray) {
    item.filteredBySearch = text !== '' && !isMatch(item, text, matches);
    const folder = item.filteredBySearch ? undefined : getParentFolderModel(item);
    if (folder) folder.filteredBySearch = false;
  }
}

function isMatch(item: ItemModel, text: string, matches: (latex: string) => boolean): boolean {
  const words = getWords(item);
  if (words !== undefined) return words.includes(text);
  if (item.type === 'expression' && item.showLabel && item.label !== '') {
    if ('label'.startsWith(text) || matches(item.label)) return true;
  }
  let isFound = false;
  eachLatexForItem(item, (latex) => {
    isFound ||= matches(latex);
  });
  return isFound;
}

/** Math fields write x_{1} for what other sources may write as x_1. */
function braceSingleScripts(latex: string): string {
  return latex.replace(/([_^])([a-z\d])/gi, '$1{$2}');
}
