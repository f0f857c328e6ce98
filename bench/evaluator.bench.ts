/** The engine's answer to a slider that moves among 200 curves: analysis, sampling and all. */
import { computeParsableState, inflateDefaults } from '#core/graphing-calc/json/expression';
import type { ParsableState } from '#core/graphing-calc/json/state';
import type { ChangeSet } from '#core/math/change-set';
import { Context } from '#core/math/context';
import type { BenchLine } from './bench';

/**
 * Gives one context a complete graph at load and then times change sets that hold nothing but the
 * slider. The peer builds the whole graph and a new context on each call. Both sides take their
 * slider from `makeSlider`, whose counter they share, so each call brings a new value of `a`.
 */
function statement(id: string, latex: string): ParsableState {
  return computeParsableState(inflateDefaults({ type: 'expression', id, latex }));
}

const curves = [
  ...['y=x^{2}+#', 'y=\\sin(x+#)', 'y=#x', 'y=x^{3}-#x', '(\\cos t,\\sin(#t))'],
  ...['y=\\frac{#}{x}', 'x=y^{2}-#', 'y=\\ln(#x)', 'y=\\left|x-#\\right|', 'r=#\\cos(3\\theta)'],
];
const viewState = {
  viewport: { xmin: -10, xmax: 10, ymin: -10, ymax: 10 },
  screen: { width: 1000, height: 1000 },
};

/** Twenty curves of each kind; two of them use the slider. */
function makeGraph(): ChangeSet {
  const rows = Array.from({ length: 200 }, (_, index) => {
    // Indices 0 to 19 cover each of the ten kinds twice and take `a`. The others get a number of
    // their own: index 50 gives 1.25 and so `y=x^{2}+1.25`.
    const coefficient = index < 20 ? 'a' : String(1 + index / 200);
    return statement(String(index), curves[index % 10].replaceAll('#', coefficient));
  });
  const statements = Object.fromEntries([makeSlider(), ...rows].map((row) => [row.id, row]));
  return { isCompleteState: true, statements, viewState };
}

let moves = 0;
function makeSlider(): ParsableState {
  // Steps of 0.0001 hardly alter the curves, so the work stays alike from round to round.
  moves += 1;
  return statement('a', `a=1+${moves / 1e4}`);
}

const context = new Context();
context.processChangeSet(makeGraph());

export const lines: BenchLine[] = [
  {
    name: 'a slider moves 20 of 200 curves, against evaluating and sampling all',
    ours: () => void context.processChangeSet({ statements: { a: makeSlider() } }),
    peer: () => void new Context().processChangeSet(makeGraph()),
    limit: 0.2,
  },
];
