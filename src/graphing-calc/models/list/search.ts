/** Searching the list: an item that does not match is filtered out. */
import { FULL_DEFAULTS } from '#core/graphing-calc/json/expression';
import { makeFunctionMatcher, makeFuzzyMatcher, toWords } from '#lib/latex-search-helpers';
import type { ItemModel } from '../abstract-item';
import { eachLatexForItem, getWords } from './kinds';
import type { ListModel } from './record';
import { getParentFolderModel } from './visibility';

/** Commands whose letters no one sees: a search for e is not for every \left. */
const layout = /\\(left|right|frac|operatorname)/g;

const defaults: Record<string, unknown> = FULL_DEFAULTS;

/** Marks every item; an empty search text shows all. A folder stays while a member matches. */
export function filterItemsBySearch(list: ListModel, text: string) {
  const words = toWords(text);
  const matchesLatex = makeFuzzyMatcher(withoutBlanks(text));
  const matchesFunction = makeFunctionMatcher(words);
  const hasLayout = text.search(layout) >= 0;
  const matches = (latex: string) => {
    const braced = withoutBlanks(braceSingleScripts(latex));
    return matchesLatex(hasLayout ? braced : braced.replace(layout, '')) || matchesFunction(latex);
  };
  for (const item of list.__itemModelArray) {
    const isFound = text === '' || hasWords(item, words) || hasLatex(item, matches);
    item.filteredBySearch = !isFound;
    const folder = isFound ? getParentFolderModel(item) : undefined;
    if (folder) folder.filteredBySearch = false;
  }
}

/** Prose is found whatever its case, and a visible label as such, too. */
function hasWords(item: ItemModel, words: string): boolean {
  if (words === '') return false;
  if (item.type === 'image') return toWords(item.name).includes(words);
  if (item.type !== 'expression') return toWords(getWords(item) ?? '').includes(words);
  const isLabelled = item.showLabel && item.label !== '';
  return isLabelled && ('label'.startsWith(words) || toWords(item.label).includes(words));
}

function hasLatex(item: ItemModel, matches: (latex: string) => boolean): boolean {
  let isFound = false;
  eachLatexForItem(item, (latex, place) => {
    // No one has written the "medium" of all labels.
    isFound ||= latex !== defaults[place] && matches(latex);
  });
  return isFound;
}

/** Math fields write x_{1} for what other sources may write as x_1. */
function braceSingleScripts(latex: string): string {
  return latex.replace(/([_^])([a-z\d])/gi, '$1{$2}');
}

/** People set blanks as they like. */
function withoutBlanks(latex: string): string {
  return latex.replace(/\\space(?![a-z])|\s/gi, '');
}
