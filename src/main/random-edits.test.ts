/** Only what changed is evaluated again: whatever happened before, it must not show. */
import { expect, test } from 'vitest';
import type { GraphState, ItemState } from '#core/graphing-calc/json/state';
import * as List from '#graphing-calc/models/list';
import type { Action } from '#main/controller/actions';
import { makeEvaluatedCalculator } from '#main/test-evaluated-calculator';

/**
 * The fixed start makes each run draw the same edits, so a failing step can be repeated. One more
 * draw anywhere shifts all later ones.
 */
let random = 1;
/**
 * Gives whole numbers from 0 to limit - 1: the first state is 48271, so a first below(4) is 3. The
 * product stays far under 2^53 and is exact. The state never becomes 0, where it would stay,
 * because the modulus is prime.
 */
function below(limit: number): number {
  random = (random * 48271) % 2147483647;
  return random % limit;
}
const pick = <T>(list: readonly T[]): T => list[below(list.length)];

type Calculator = ReturnType<typeof makeEvaluatedCalculator>;

/** All that is shown, as plain data. A fit goes on from the last one, and so ends a little beside it. */
function show({ controller, evaluator, grapher }: Calculator): unknown {
  // Evaluates first, or the results read below could be older than the last edit.
  evaluator.tick();
  const results = controller
    .getAllItemModels()
    .map((item) => [item.id, 'formula' in item && item.formula]);
  const graphs = Object.fromEntries(grapher.graphSketches);
  const round = (_: string, value: unknown) =>
    typeof value === 'number' ? Math.round(value * 1e6) / 1e6 : value;
  // The numbers behind tmp may differ between two calculators, so tmp12 and tmp3 both become tmp.
  // JSON turns NaN and infinities into null, which then compare as equal.
  return JSON.parse(JSON.stringify({ results, graphs }, round).replace(/tmp\d+/g, 'tmp'));
}

const basics = ['a=2', 'y_1\\sim mx_1+k', 'm+k', '\\operatorname{total}(e_1)'];
/**
 * Several define the same name or need each other, such as a=b+1 and b=a, so edits also make and
 * resolve conflicts and cycles.
 */
const formulas = [
  ...basics,
  ...[
    'a=b+1',
    'b=3',
    'b=a',
    'f(x)=ax+m',
    'f(2)',
    'y=f(x)',
    'y=mx+k',
    'e_1=4',
    'r=2',
    'r=a\\theta',
    '',
  ],
  ...['z_1\\sim f(x_1)', 'z_1\\sim px_1', 'p', 'L=[a,b,m]', '(a,b)', '[(1,1),(a,3)]', '\\sin(90)'],
];
const makeCell = () => pick(['1', '2', '4', '7', 'a']);

/**
 * The default replaces only undefined: rows beyond the basics draw a formula, while '' stays
 * empty.
 */
function makeExpression(id: string, latex = pick(formulas)): ItemState {
  const lineWidth = pick(['', '', 'b']);
  return { type: 'expression', id, latex, color: '#000000', lineWidth };
}

function makeGraph(): GraphState {
  const columns = ['x_1', 'y_1', 'z_1'].map((latex) => {
    const values = [1, 2, 3, 4].map(makeCell);
    return { id: latex, latex, values, color: '#000000' };
  });
  const rows = Array.from({ length: 9 }, (_, index) =>
    makeExpression(String(index + 2), basics[index]),
  );
  const list: ItemState[] = [{ type: 'table', id: '1', columns }, ...rows];
  return { version: 9, randomSeed: 'a', graph: {}, expressions: { list } };
}

function edit({ controller, grapher, load }: Calculator) {
  const items = controller.getAllItemModels();
  // Passes over the first item. The list needs at least two, as below(0) is NaN and would find
  // none.
  const { id, index } = items[1 + below(items.length - 1)];
  const cell = { row: 1 + below(4), column: below(3) };
  const viewport = { xmin: -5, ymin: -5, xmax: pick([5, 9]), ymax: 5 };
  // These are functions so that only the picked edit runs. Removal needs more than 8 items, which
  // keeps the list from running empty.
  const actions: (() => Action | undefined)[] = [
    () => ({ type: 'set-item-latex', id, latex: pick(formulas) }),
    () => ({ type: 'set-tablecell-latex', tableId: '1', cell, latex: makeCell() }),
    () => ({ type: 'adjust-slider-by-keyboard', id, adjustment: 'up' }),
    () => ({ type: 'set-item-color', id, color: pick(['#000000', '#ffffff']) }),
    () => ({
      type: 'insert-item-at-index',
      index,
      state: makeExpression(controller.generateId()),
    }),
    () => (items.length > 8 ? { type: 'remove-item-by-id', id } : undefined),
    () => ({ type: 'undo' }),
    () => ({ type: 'undo' }),
    () => ({ type: 'redo' }),
    () => ({ type: 'set-graph-settings', degreeMode: below(2) > 0 }),
    () => void List.moveItemsTo(controller.listModel, index, 0, 1),
    () => void grapher.setUserRequestedViewport(viewport),
    () => (below(4) > 0 ? undefined : void load(makeGraph(), true)),
  ];
  // Edits that act by themselves, or decline, give undefined, and a render is dispatched instead.
  controller.dispatch(pick(actions)() ?? { type: 'render' });
}

test('after any edits, undos and loads a calculator shows what a new one of the same state shows', () => {
  const calculator = makeEvaluatedCalculator();
  calculator.load(makeGraph());
  for (let step = 0; step < 400; step++) {
    edit(calculator);
    // About a third of the edits wait, so several can pile up before one evaluation.
    if (below(3) > 0) show(calculator);
    // Compares after steps 0, 10, 20 and so on, 40 times in all.
    if (step % 10 > 0) continue;
    const shown = show(calculator);
    const anew = makeEvaluatedCalculator();
    anew.load(calculator.controller.getState());
    expect(shown, `after step ${step}`).toEqual(show(anew));
  }
});
