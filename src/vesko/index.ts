/**
 * Translates between LaTeX and two braille codes for mathematics, Nemeth and Unified English Braille.
 *
 * Callers give and get cells (six-dot characters of Unicode). Inside, all braille is Braille ASCII.
 */
import {
  coerceToSixDotCells,
  isSixDotCells,
  toBrailleAscii,
  toExpandedBrailleAscii,
} from './cells';
import { installNames, type NameOptions } from './names';
import { nemethAsciiToLatex } from './nemeth/reader';
import { latexToNemethAscii } from './nemeth/writer';
import type { ReaderOptions } from './parser';
import { attempt, type BrailleResult, map } from './result';
import { textToNemethAscii, textToUebAscii } from './text';
import { uebAsciiToLatex } from './ueb/reader';
import { latexToUebAscii } from './ueb/writer';

export type { ReaderOptions } from './parser';
export type { BrailleResult } from './result';
export { isErr, isOk } from './result';

export const version = '1.0.3';

export const UnicodeBraille = { coerceToSixDotCells, toBrailleAscii, toExpandedBrailleAscii };

export function nemethToLatex(cells: string, options?: ReaderOptions): BrailleResult {
  const text = readCells(cells);
  return attempt(() => nemethAsciiToLatex(text, options));
}

export function latexToNemeth(latex: string, options?: NameOptions): BrailleResult {
  installNames(options);
  return attempt(() => map(latexToNemethAscii(latex), coerceToSixDotCells));
}

export function uebToLatex(cells: string, options?: ReaderOptions): BrailleResult {
  const text = readCells(cells);
  return attempt(() => uebAsciiToLatex(text, options));
}

export function latexToUeb(latex: string, options?: NameOptions): BrailleResult {
  installNames(options);
  return attempt(() => map(latexToUebAscii(latex), coerceToSixDotCells));
}

/** Writes prose, in which no sign has a meaning of its own. Every text has cells. */
export function textToNemeth(text: string): string {
  return coerceToSixDotCells(textToNemethAscii(text));
}

export function textToUeb(text: string): string {
  return coerceToSixDotCells(textToUebAscii(text));
}

function readCells(cells: string): string {
  if (!isSixDotCells(cells)) {
    throw new Error('EncodingError: Expected input to be six-dot unicode braille characters.');
  }
  return toBrailleAscii(cells);
}
