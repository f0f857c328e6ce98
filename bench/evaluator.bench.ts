/** The engine's answer to a slider that moves among 200 curves: analysis, sampling and all. */
import { computeParsableState, inflateDefaults } from '#core/graphing-calc/json/expression';
import type { ParsableState } from '#core/graphing-calc/json/state';
import { Context } from '#core/math/context';
import type { BenchLine } from './bench';

function statement(id: string, latex: string): ParsableState {
  return computeParsableState(inflateDefaults({ type: 'expression', id, latex }));
}

/** Every tenth curve uses the slider. */
const curves = [
  ...['y=ax^{2}+#', 'y=\\sin(x+#)', 'y=#x', 'y=x^{3}-#x', '(\\cos t,\\sin(#t))'],
  ...['y=\\frac{#}{x}', 'x=y^{2}-#', 'y=\\ln(#x)', 'y=\\left|x-#\\right|', 'r=#\\cos(3\\theta)'],
];
const rows = Array.from({ length: 200 }, (_, index) =>
  statement(String(index), curves[index % 10].replaceAll('#', String(1 + index / 200))),
);
const statements = Object.fromEntries([statement('a', 'a=1'), ...rows].map((row) => [row.id, row]));
const viewState = {
  viewport: { xmin: -10, xmax: 10, ymin: -10, ymax: 10 },
  screen: { width: 1000, height: 1000 },
};

const context = new Context();
context.processChangeSet({ isCompleteState: true, statements, viewState });
// The set after a new graph analyses everything once more.
context.processChangeSet({});
let moves = 0;

export const lines: BenchLine[] = [
  {
    name: 'a slider moves 20 of 200 curves, against evaluating and sampling all',
    ours: () => {
      moves += 1;
      context.processChangeSet({ statements: { a: statement('a', `a=1+${moves / 100}`) } });
    },
    peer: () => new Context().processChangeSet({ isCompleteState: true, statements, viewState }),
    limit: 0.2,
  },
];
