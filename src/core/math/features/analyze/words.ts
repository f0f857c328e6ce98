/** What a statement fails of if somebody typed a word where a name is expected. */
import { functionNotDefined, nameIsWord, unrecognizedSymbol } from '../../errormsg';
import type { ErrorNode } from '../../parsenode/base';
import { parse } from '../../parser/expression-parser';
import { parse as parseLatex } from '../../parser/latex-parser';
import { findWord, isConjunction } from '../../parser/words';
import type { SymbolFrame } from '../../symbolframe';

/**
 * The failure, or what explains it: that there is a word in the text. `isName` says that the text stands where
 * something gets its name.
 */
export function explainByWord(
  failure: ErrorNode,
  latex: string,
  frame: SymbolFrame,
  isName = false,
): ErrorNode {
  // The reader has refused the text as a whole.
  if (typeof failure.getError() === 'string') return failure;
  const tree = parse(parseLatex(latex));
  const word = tree.type === 'Err' ? undefined : findWord(tree, isName);
  // Letters that have values are meant, and so is f in kaif(x).
  if (!word || [...word.text].every((letter) => frame.has(letter))) return failure;
  if (isConjunction(word.text)) return unrecognizedSymbol(word.text);
  if (!word.isFunction) return nameIsWord(word.text);
  return frame.get(word.text.slice(-1))?.isFunction ? failure : functionNotDefined(word.text);
}
