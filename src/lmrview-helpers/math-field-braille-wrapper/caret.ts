/**
 * Keeps the place of the cursor when a formula turns into braille, or back: in braille, the cells
 * before a letter typed there stand before the cursor.
 */
import type { Cursor } from '#lib/math-field';
import type { BrailleMode } from '#lib/vesko-helpers';
import { brailleToLatex, toTypedBraille } from '#lib/vesko-helpers';
import { UnicodeBraille } from '#vesko';
import MathFieldView from '../math-field-view';

/** The cursor of the field of braille or, without one, of the math field with the focus. */
export function findCursor(
  input: HTMLInputElement | undefined,
  mode: BrailleMode,
): Cursor | undefined {
  return input ? findInBraille(input, mode) : MathFieldView.getFocusedMathField()?.getCursor();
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
  if (!input) {
    MathFieldView.getFocusedMathField()?.setCursor(cursor);
    return;
  }
  const caret = findCaret(input.value, cursor, mode);
  input.setSelectionRange(caret, caret);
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
