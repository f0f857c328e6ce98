/**
 * Braille cells and the ways to write them as text.
 *
 * A cell is the character U+2800 plus its dots, dot n being bit n - 1. Braille ASCII writes each of the
 * 64 six-dot cells as one character from the blank to "_"; in its expanded form the letters are lower
 * case, and so are the signs that share their half of the code table.
 */
const FIRST_CELL = 0x2800;

/** Braille ASCII in the order of the dots. */
export const brailleAscii = ' A1B\'K2L@CIF/MSP"E3H9O6R^DJG>NTQ,*5<-U8V.%[$+X!&;:4\\0Z7(_?W]#Y)=';

const cellsByAscii = new Map(
  Array.from(brailleAscii, (character, dots) => [
    character,
    String.fromCharCode(FIRST_CELL + dots),
  ]),
);

export function isSixDotCells(text: string): boolean {
  return /^[\u2800-\u283f]*$/.test(text);
}

/** Takes six-dot cells. */
export function toBrailleAscii(cells: string): string {
  return Array.from(cells, (cell) => brailleAscii[cell.charCodeAt(0) - FIRST_CELL]).join('');
}

/** Takes six-dot cells and gives the form with lower-case letters. */
export function toExpandedBrailleAscii(cells: string): string {
  return toBrailleAscii(cells).replace(/[@-^]/g, (character) => shift(character, 32));
}

/** One cell for every code unit: what is no braille becomes the blank cell. */
export function coerceToSixDotCells(text = ''): string {
  let cells = '';
  for (let at = 0; at < text.length; at++) {
    const code = text.charCodeAt(at);
    if (code >= FIRST_CELL && code <= 0x28ff) cells += String.fromCharCode(code & ~0xc0);
    else {
      const character = code >= 96 && code <= 127 ? shift(text[at], -32) : text[at];
      cells += cellsByAscii.get(character) ?? '\u2800';
    }
  }
  return cells;
}

function shift(character: string, places: number): string {
  return String.fromCharCode(character.charCodeAt(0) + places);
}
