/** Changes in rich graphs, beside the same changes in graphs that hold only what changed. */
import type { ItemState } from '#core/graphing-calc/json/state';
import type { Action } from '#main/controller/actions';
import { makeEvaluatedCalculator } from '#main/test-evaluated-calculator';
import type { BenchLine } from './bench';

/**
 * Measures how much the other rows of a graph slow a change down, by playing the same actions in a
 * calculator that holds them and in one that does not. Each calculator is opened while its line is
 * built and keeps its state from round to round, so a list of actions must leave the graph fit for
 * its next turn. The last line differs: it opens new calculators inside the timed work, on both
 * sides.
 */
const screen = { width: 800, height: 600 };

function row(id: string, latex: string): ItemState {
  return { type: 'expression', id, latex, color: '#c74440' };
}

function table(rows: number): ItemState {
  const columns = ['x_1', 'y_1'].map((latex, index) => {
    // Row 8 holds x = 0.080 and y = 3·sin(8/90) + 0.1 = 0.366; the remainder by 7 adds a small
    // sawtooth, so the data do not lie exactly on a sine.
    const values = Array.from({ length: rows }, (_, x) =>
      (index === 0 ? x / 100 : 3 * Math.sin(x / 90) + (x % 7) / 10).toFixed(3),
    );
    return { id: latex, latex, values, color: '#2d70b3' };
  });
  return { type: 'table', id: 'table', columns };
}

function open(list: ItemState[]) {
  const calculator = makeEvaluatedCalculator(screen);
  calculator.load({ version: 9, graph: {}, expressions: { list } });
  calculator.evaluator.tick();
  return calculator;
}

/** Ten rounds of these actions, each of which the engine answers. */
function play(list: ItemState[], actions: (turn: number) => Action[]) {
  const { controller, evaluator } = open(list);
  let turns = 0;
  return () => {
    // `turns` outlives the call: the first call plays turns 0 to 9, the next 10 to 19, so LaTeX
    // made from the turn keeps changing. `end` is fixed once, before the loop moves `turns`.
    for (const end = turns + 10; turns < end; turns++) {
      for (const action of actions(turns)) {
        controller.dispatch(action);
        evaluator.tick();
      }
    }
  };
}

/** The same with the other rows and without them. */
function line(
  name: string,
  own: ItemState[],
  others: ItemState[],
  actions: (turn: number) => Action[],
): BenchLine {
  // Both sides get the same actions, and the ids of `others` must differ from those in `own`,
  // because the actions find their rows by id.
  return { name, limit: 5, ours: play([...others, ...own], actions), peer: play(own, actions) };
}

const fits = [
  table(2000),
  row('f', 'y_1\\sim a\\sin(bx_1+c)+d'),
  row('g', 'y_1\\sim mx_1^2+nx_1+k'),
];
const curves = Array.from({ length: 80 }, (_, index) => row(`c${index}`, `y=\\sin(x+${index})`));
const sums = [1, 2, 3, 4].map((step) => row(`s${step}`, `\\sum_{n=1}^{100000}\\sin(${step}n)`));
const conics = Array.from({ length: 50 }, (_, index) =>
  row(`q${index}`, `x^2+${index + 1}y^2+xy=9`),
);

export const lines: BenchLine[] = [
  line('a digit and its undo, beside two fits to 2,000 rows', [row('a', 'u=1')], fits, () => [
    { type: 'set-item-latex', id: 'a', latex: 'u=12' },
    { type: 'undo' },
  ]),
  line('a row that comes and goes above four sums', [row('a', 'u=1')], sums, () => [
    { type: 'insert-item-at-index', index: 0, state: row('b', '') },
    { type: 'remove-item-by-id', id: 'b' },
  ]),
  line(
    'a data point of a fitted table, beside 80 curves',
    [table(20), row('f', 'y_1\\sim mx_1+k')],
    curves,
    (turn) => [
      {
        type: 'set-tablecell-latex',
        tableId: 'table',
        cell: { row: 1, column: 1 },
        latex: String(turn),
      },
    ],
  ),
  line(
    'a slider that the selected curve does not use, beside 80 others',
    [row('a', 'u=1'), row('b', 'y=u'), row('selected', 'y=x^2')],
    curves,
    (turn) => [
      { type: 'set-selected-id', id: 'selected' },
      { type: 'set-item-latex', id: 'a', latex: `u=${turn}` },
    ],
  ),
  {
    name: 'opening 50 conics and going on, to opening them',
    limit: 1.7,
    // Opening is part of the work here, so a limit of 1.7 leaves the insertion and its tick at
    // most 0.7 of the time that opening takes.
    ours() {
      const { controller, evaluator } = open(conics);
      controller.dispatch({ type: 'insert-item-at-index', index: 0, state: row('a', 'u=1') });
      evaluator.tick();
    },
    peer: () => void open(conics),
  },
];
