/** What the built evaluation threads answer to formulas that take care, depth or patience. */
import { expect, test } from 'vitest';
import { openPage, setItems } from './browser';

/**
 * The bounds run from 0 to 7.99 in steps of 0.01, and the template below joins the strings with
 * commas: x<0:0,x<0.01:0.005,x<0.02:0.01 and so on. A bare x at the end covers the rest.
 */
const parts = Array.from({ length: 800 }, (_, k) => `x<${k / 100}:${k / 200}`);
/**
 * Every definition calls the one before it twice, so f30 written out in full would call f0 2^30
 * times, more than a billion.
 */
const doubling = Array.from({ length: 30 }, (_, k) => ({
  id: `f${k + 1}`,
  latex: `f_{${k + 1}}(x)=f_{${k}}(x)+f_{${k}}(x+1)`,
}));

test('large formulas are drawn or say why not, and the other rows have their values', async () => {
  const page = await openPage();
  await setItems(page, [
    { id: 'parts', latex: `y=\\{${parts},x\\}` },
    { id: 'curve', latex: 'y=\\int_{0}^{x}\\int_{0}^{t}\\sin(s^{2})dsdt' },
    { id: 'f0', latex: 'f_{0}(x)=1' },
    ...doubling,
    { id: 'waves', latex: '\\int_{0}^{10}\\sin(100x)dx' },
    { id: 'angle', latex: '\\sin(30\\degree)' },
    { id: 'sum', latex: '1+1' },
  ]);
  const read = () =>
    page.evaluate(() => {
      const { expressionAnalysis, _calc } = globalThis.Calc as never as {
        expressionAnalysis: Record<
          string,
          { evaluation?: { value: number }; errorMessage?: string }
        >;
        _calc: { grapher: { getGraphSketch(id: string): { branches: unknown[] } | undefined } };
      };
      // While a row has no sketch yet, this is undefined, which differs from the expected 1 and
      // keeps the poll going.
      const countBranches = (id: string) => _calc.grapher.getGraphSketch(id)?.branches.length;
      return {
        drawn: ['parts', 'curve'].map(countBranches),
        values: ['waves', 'sum'].map((id) => expressionAnalysis[id]?.evaluation?.value.toFixed(12)),
        errors: ['f30', 'angle'].map((id) => expressionAnalysis[id]?.errorMessage),
      };
    });
  // The integral of sin(100x) from 0 to 10 is (1 - cos 1000) / 100, hence 0.004376209237.
  await expect.poll(read, { timeout: 20_000 }).toEqual({
    drawn: [1, 1],
    values: ['0.004376209237', '2.000000000000'],
    errors: ['Definitions are nested too deeply.', "Sorry, I don't understand the '°' symbol."],
  });
});
