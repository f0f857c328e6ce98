import { expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { makeCalculator } from './test-calculator';

const table: ItemState = {
  type: 'table',
  id: '2',
  columns: [
    { id: '3', latex: 'x_{1}', values: ['1'] },
    { id: '4', latex: 'y_{1}', values: ['2'] },
  ],
};

test('the engine hears of changed items only', () => {
  const { controller, evaluator, get, answer } = makeCalculator([
    { type: 'expression', id: '1', latex: 'y_1\\sim mx_1' },
    table,
    { type: 'text', id: '5', text: 'a note' },
  ]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'y_1\\sim mx_1+b' });
  controller.dispatch({ type: 'set-note-text', id: '5', text: 'another' });
  expect(evaluator.takeLog()).toEqual(['add 1']);

  const regression = { parameters: { m: 2 }, residualVariable: '' };
  answer('1', { is_regression: true, regression } as object);
  expect(get('expression', '1').fit.regressionParameters).toEqual({ m: 2 });
  const state: ItemState = { type: 'text', id: '6', text: 'above all' };
  controller.dispatch({ type: 'insert-item-at-index', index: 0, state });
  expect(evaluator.takeLog()).toEqual([]);

  const [blank] = get('table', '2').columnModels.slice(-1);
  controller.dispatch({ type: 'remove-item-by-id', id: '2' });
  expect(evaluator.takeLog()).toEqual(['remove 2', 'remove 3', 'remove 4', `remove ${blank.id}`]);
});

test('an item may take the place and the id of a column that goes', () => {
  const { controller, evaluator } = makeCalculator([table]);
  const state: ItemState = { type: 'expression', id: '3', latex: 'x' };
  controller.dispatch({ type: 'replace-item-at-index', index: 0, state });
  expect([...evaluator.statements.keys()]).toEqual(['3']);
});

test('an emptied expression loses its graph at once', () => {
  const { controller, grapher } = makeCalculator([{ type: 'expression', id: '1', latex: 'x' }]);
  grapher.graphSketches.set('1', []);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: '' });
  expect(grapher.graphSketches.has('1')).toBe(false);
});

test('a deleted item leaves the paper at once, and a late answer does not bring it back', () => {
  const { controller, grapher } = makeCalculator([table]);
  const graphData = { addedGraphs: { '4': [] }, removedGraphs: {}, intersections: {} };
  controller.dispatch({ type: 'process-graph-data', graphData });
  expect([...grapher.graphSketches.keys()]).toEqual(['4']);
  for (const action of [
    { type: 'remove-item-by-id', id: '2' },
    { type: 'process-graph-data', graphData },
  ] as const) {
    controller.dispatch(action);
    expect([...grapher.graphSketches.keys()]).toEqual([]);
  }
});

test('undo tells the engine what differs and leaves no graph of an item that is gone', () => {
  const { controller, evaluator, grapher } = makeCalculator([
    { type: 'expression', id: '1', latex: 'x' },
  ]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'xx' });
  const image: ItemState = { type: 'image', id: '8', image_url: 'data:,' };
  const point: ItemState = { type: 'expression', id: '9', latex: '(1,2)' };
  controller.dispatch({ type: 'insert-several-expressions', expressions: [image, point] });
  const graphData = { addedGraphs: { '1': [], '9': [] }, removedGraphs: {}, intersections: {} };
  controller.dispatch({ type: 'process-graph-data', graphData });
  expect([...grapher.graphImages.keys()]).toEqual(['8']);
  evaluator.takeLog();

  controller.dispatch({ type: 'undo' });
  expect(evaluator.takeLog()).toEqual(['remove 8', 'remove 9']);
  expect([...grapher.graphSketches.keys(), ...grapher.graphImages.keys()]).toEqual(['1']);
  controller.dispatch({ type: 'redo' });
  expect([...grapher.graphImages.keys()]).toEqual(['8']);
});
