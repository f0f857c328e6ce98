/** Analysis of a calculator with 200 statements while a slider moves. */
import { computeParsableState, inflateDefaults } from '#core/graphing-calc/json/expression';
import type { ParsableState } from '#core/graphing-calc/json/state';
import { Context } from '#core/math/context';
import type { BenchLine } from './bench';

/**
 * Builds a table of statements, analyses it once in a shared context at load, and times how that
 * context takes in a change set with nothing but the slider `a`. The peer hands the whole table to
 * a new context on each call.
 */
function statement(id: string, latex: string): ParsableState {
  return computeParsableState(inflateDefaults({ type: 'expression', id, latex }));
}

/** Every tenth statement uses the slider. */
const formulas = [
  ...['y=ax^{2}+k', 'b_{#}=2', 'b_{#}\\sin x', 'f_{#}(x)=x^{3}-b_{#}x', 'f_{#}(2)'],
  ...['(b_{#},2)', 'L_{#}=[1...5]b_{#}', '\\operatorname{mean}(L_{#})', 'x^{2}+y^{2}=b_{#}'],
  'y>b_{#}x',
];
const rows = Array.from({ length: 200 }, (_, index) => {
  // Ten neighbours share one suffix: index 37 gives group 30, so its formula reads `L_{30}`, which
  // index 36 defines from the `b_{30}` of index 31.
  const group = index - (index % 10);
  return statement(String(index), formulas[index % 10].replaceAll('#', String(group)));
});
const statements = Object.fromEntries(
  [statement('a', 'a=1'), statement('k', 'k=2'), ...rows].map((row) => [row.id, row]),
);

const context = new Context();
context.processChangeSet({ statements });
let moves = 0;

export const lines: BenchLine[] = [
  {
    name: 'a slider that 20 of 200 statements use moves, against analysing all statements',
    ours: () => {
      // The counter rises with each call, so no call repeats the value before it.
      context.processChangeSet({ statements: { a: statement('a', `a=${moves++}`) } });
    },
    peer: () => new Context().processChangeSet({ statements }),
    limit: 0.2,
  },
];
