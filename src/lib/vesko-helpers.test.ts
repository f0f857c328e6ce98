import { expect, test } from 'vitest';
import { brailleToLatex, latexToBraille } from './vesko-helpers';

test.for(['nemeth', 'ueb'] as const)(
  'in %s, math keeps its meaning when it has been edited',
  (mode) => {
    const edit = (latex: string) => {
      const written = latexToBraille(latex, mode);
      const read = written.isError ? written : brailleToLatex(written.value, mode);
      return read.isError ? read.error : read.value;
    };
    // Names that only the page's fields know, the index of a variable, and a prime in an exponent,
    // which the calculator does not know as a command.
    expect(edit('\\operatorname{sort}(L)')).toBe('\\operatorname{sort}\\left(L\\right)');
    expect(edit('x_{max}')).toBe('x_{max}');
    expect(edit("e^{f'(x)}")).toBe("e^{f'\\left(x\\right)}");
  },
);

test('outside of a braille mode nothing is translated', () => {
  const refusal = { isError: true, error: "Braille mode should be 'nemeth' or 'ueb'" };
  expect([latexToBraille('x', 'none'), brailleToLatex('⠭', 'none')]).toEqual([refusal, refusal]);
});
