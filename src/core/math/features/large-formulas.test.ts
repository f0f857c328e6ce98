/*
 * Sends very long, very deep and exponentially growing formulas through a whole change set, and
 * looks at what the last row answers. Long formulas have to be drawn. Those that nest too deeply
 * or multiply too often have to end with a message instead of an exception or an endless run.
 */
import { expect, test, vi } from 'vitest';
import type { PackedMessage } from '#core/lib/worker-i18n';
import { Context } from '../context';
import { type Row, statementsOf } from '../context/test-calculator';

const viewState = {
  viewport: { xmin: -1, xmax: 1, ymin: -1, ymax: 1 },
  screen: { width: 20, height: 20 },
};

/** What the page gets for the last row: its message, and how many branches the graph has. */
function draw(rows: readonly Row[]): { error?: string; branches?: number } {
  // The id of the last row equals the number of rows, so the definitions before it are not looked
  // at.
  const answer = new Context().processChangeSet({ viewState, statements: statementsOf(rows) });
  const id = String(rows.length);
  const error = answer.statusChanges[id].error as PackedMessage | undefined;
  const branches = answer.graphChanges[id]?.length;
  return { error: error?.key.replace('shared-calculator-error-', ''), branches };
}

function repeat<Item>(count: number, write: (index: number) => Item): Item[] {
  return Array.from({ length: count }, (_, index) => write(index));
}

test.for([
  ['a piecewise formula', `y=\\{${repeat(1500, (k) => `x<${k / 2000}:${k / 1500}`)},0\\}`],
  ['a product', `y=${repeat(2000, (k) => `(x-${k})`).join('')}`],
  ['a sum', `y=${repeat(2000, (k) => `x^{${k}}`).join('-')}`],
])('%s of thousands of parts is drawn', ([, latex]) => {
  expect(draw([latex])).toEqual({ error: undefined, branches: 1 });
});

test('a formula that can be analysed but not drawn says so', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  // Each row is only 50 sines deep, but a_{50} stands for 50 * 50 = 2500 of them once the
  // definitions are put into each other.
  const nest = (name: string) => `${'\\sin('.repeat(50)}${name}${')'.repeat(50)}`;
  const rows = repeat(50, (k) => ({ latex: `a_{${k + 1}}=${nest(`a_{${k}}`)}`, hidden: true }));
  expect(draw([{ latex: 'a_0=x', hidden: true }, ...rows, 'y=a_{50}'])).toEqual({
    error: 'parse-error',
    branches: 0,
  });
  // The failure must also reach the console, which is silenced above.
  expect(log).toHaveBeenCalled();
  log.mockRestore();
});

test.for([
  ['f_0(x)=1', 'f_{39}(x)'],
  ['f_0(x)=x', 'f_{39}(3)'],
  ['f_0(x)=x', 'f_{40}(x)=f_{39}(x)'],
])('functions that each call the last one twice, from %s on, end %s in time', ([first, last]) => {
  // Written out, f_{39} holds 2^39 calls of f_0, about 5.5 * 10^11. The limit must therefore be
  // noticed before the calls are expanded, even where f_0 is constant.
  const rows = repeat(39, (k) => `f_{${k + 1}}(x)=f_{${k}}(x)+f_{${k}}(x+1)`);
  expect(draw([first, ...rows, last]).error).toBe('deeply-nested');
});
