/**
 * Keeps the place of the cursor when a formula turns into braille, or back.
 *
 * The place is known by what a letter typed there makes of the formula. In braille, the cells before
 * such a letter stand before the cursor.
 */
import type { BrailleMode } from '#lib/vesko-helpers';
import { brailleToLatex, toTypedBraille } from '#lib/vesko-helpers';
import { UnicodeBraille } from '#vesko';
import MathFieldView from '../math-field-view';

/** Gives the LaTeX of the formula with a letter at the cursor. */
export type Cursor = (letter: string) => string;

/** The cursor of the field of braille or, without one, of the math field with the focus. */
export function findCursor(
  input: HTMLInputElement | undefined,
  mode: BrailleMode,
): Cursor | undefined {
  if (input) return findInBraille(input, mode);
  const field = MathFieldView.getFocusedMathField();
  if (!field || field.selectedLatex()) return undefined;
  const hole = '\u25ab';
  const latex = field.latex();
  field.write(hole);
  const [before, after = ''] = field.latex().split(hole);
  field.changeTo(latex);
  return (letter) => `${before} ${letter}${after}`;
}

function findInBraille({ selectionEnd, value }: HTMLInputElement, mode: BrailleMode): Cursor {
  const at = selectionEnd ?? value.length;
  return (letter) => {
    const text = value.slice(0, at) + letter + value.slice(at);
    const result = brailleToLatex(UnicodeBraille.coerceToSixDotCells(text), mode);
    return result.isError ? '' : result.value;
  };
}

/** The field shows the same formula by now. */
export function placeCursor(
  cursor: Cursor,
  input: HTMLInputElement | undefined,
  mode: BrailleMode,
): void {
  if (input) {
    const caret = findCaret(input.value, cursor, mode);
    input.setSelectionRange(caret, caret);
    return;
  }
  const field = MathFieldView.getFocusedMathField();
  if (!field) return;
  const latex = field.latex();
  // The cursor goes where something is taken away.
  field.changeTo(cursor('z'));
  field.changeTo(latex);
}

function findCaret(braille: string, cursor: Cursor, mode: BrailleMode): number {
  const [one, other] = ['x', 'z'].map((letter) => toTypedBraille(cursor(letter), mode));
  let place = 0;
  // The letter may have brought signs that hold together what it stands in.
  for (let at = 0; at < one.length && one[at] === other[at]; at++) {
    if (one[at] === braille[place]) place++;
  }
  return place;
}
