import { latexToBraille } from '#lib/vesko-helpers';
import type { BrailleMode } from '#main/controller/actions';
import { UnicodeBraille } from '#vesko';

/** As typed on an ordinary keyboard; empty for math that cannot be written in the code. */
export function toTypedBraille(latex: string, mode: BrailleMode): string {
  return UnicodeBraille.toExpandedBrailleAscii(toBrailleCells(latex, mode));
}

export function toBrailleCells(latex: string, mode: BrailleMode): string {
  const result = latexToBraille(latex, mode);
  return result.isError ? '' : result.value;
}
