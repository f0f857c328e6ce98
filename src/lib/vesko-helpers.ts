/** Translates the math of the page's fields in the braille mode of a calculator. */

import { getAutoOperators } from '#main/math-field-operators';
import {
  type BrailleResult,
  latexToNemeth,
  latexToUeb,
  nemethToLatex,
  type ReaderOptions,
  textToNemeth,
  textToUeb,
  UnicodeBraille,
  uebToLatex,
} from '#vesko';
import { functionCommands } from '#vesko/names';

export type BrailleMode = 'none' | 'nemeth' | 'ueb';

/**
 * The names that math fields know, and the answer of the line before. Those that LaTeX has a command
 * for are left out: braille treats them as functions, whose scripts stand before the blank.
 */
const operatorNames = getAutoOperators()
  .split(' ')
  .map((entry) => entry.split('|')[0])
  .filter((name) => !functionCommands.has(name))
  .concat('ans');

export function latexToBraille(latex: string, mode: BrailleMode): BrailleResult {
  return translate(latex, mode, { nemeth: latexToNemeth, ueb: latexToUeb });
}

/** The cells of a formula; none for math that cannot be written in the code. */
export function toBrailleCells(latex: string, mode: BrailleMode): string {
  const result = latexToBraille(latex, mode);
  return result.isError ? '' : result.value;
}

/** The same as typed on an ordinary keyboard. */
export function toTypedBraille(latex: string, mode: BrailleMode): string {
  return UnicodeBraille.toExpandedBrailleAscii(toBrailleCells(latex, mode));
}

/** The cells of a text that is no formula. */
export function textToBraille(text: string, mode: BrailleMode): string {
  return mode === 'nemeth' ? textToNemeth(text) : textToUeb(text);
}

/** Takes six-dot cells. */
export function brailleToLatex(cells: string, mode: BrailleMode): BrailleResult {
  const result = translate(cells, mode, { nemeth: nemethToLatex, ueb: uebToLatex });
  // The calculators know primes as apostrophes only, in exponents, too.
  return result.isError ? result : { ...result, value: result.value.replace(/\\prime ?/g, "'") };
}

type Translator = (text: string, options: ReaderOptions) => BrailleResult;

function translate(
  text: string,
  mode: BrailleMode,
  translators: Record<'nemeth' | 'ueb', Translator>,
): BrailleResult {
  if (mode !== 'nemeth' && mode !== 'ueb') {
    return { isError: true, error: "Braille mode should be 'nemeth' or 'ueb'" };
  }
  return translators[mode](text, { operatorNames });
}
