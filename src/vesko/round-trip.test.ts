/*
 * Writes sample formulas in braille and reads them back, in both codes. It also reads the
 * beginnings of each braille text, as they arise while someone types. What reads back wrongly or
 * fails is gathered, so that one run lists all such formulas.
 */
import { expect, test } from 'vitest';
import { brailleToLatex, latexToBraille } from '#lib/vesko-helpers';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { makeRules } from '#math-editor/names';
import { readLatex } from '#math-editor/read';
import { writeLatex } from '#math-editor/write';
import { UnicodeBraille } from '.';
import { formulas } from './test-formulas';

const rules = makeRules(getAutoOperators(), getAutoCommands());

/** The math as a field shows and writes it. */
const inField = (latex: string) => writeLatex(readLatex(latex, rules));

test.for(['nemeth', 'ueb'] as const)(
  'in %s, formulas read back as they were, and typing them never fails on the way',
  (mode) => {
    const failures: unknown[] = [];
    for (const latex of formulas) {
      const written = latexToBraille(latex, mode);
      const cells = written.isError ? '' : written.value;
      // One more than the number of cells, so the slices run from no cells to the whole text,
      // whose reading comes last.
      const results = Array.from({ length: cells.length + 1 }, (_, end) =>
        brailleToLatex(cells.slice(0, end), mode),
      );
      const last = results.at(-1)!;
      const isSame = !last.isError && inField(last.value) === latex;
      if (!isSame || results.some((result) => result.isError)) {
        failures.push([latex, UnicodeBraille.toBrailleAscii(cells), last]);
      }
    }
    expect(failures).toEqual([]);
  },
);
