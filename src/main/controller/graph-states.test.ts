/*
 * Checks what loading a state keeps and what it replaces, with each test driving its own
 * calculator through dispatched actions. The outcome is read from `getState`, from the statements
 * that the evaluator holds and from the item models. What differs between the loads is mainly
 * their options: a plain load, a reload and a load that can be undone. The order of the dispatches
 * is part of each test, since every load acts on what the earlier ones left.
 */
import { expect, test, vi } from 'vitest';
import type { HelperProxy } from '#graphing-calc/models/helper-expression';
import { ObservableModel } from '#observable_model';
import { makeCalculator } from './test-calculator';

test.for<[what: string, state: unknown]>([
  ['is no JSON', '{"version": 9,'],
  ['has no list', { version: 9, graph: {}, expressions: { list: null } }],
  ['fails halfway', { version: 9, graph: { xAxisLabel: 'broken' }, expressions: { list: [] } }],
])('a state that %s leaves the open graph alone', ([, state]) => {
  const { controller, evaluator, grapher } = makeCalculator([
    { type: 'expression', id: '1', latex: 'y=x' },
  ]);
  // This edit gives the history a step, which the undo at the end needs.
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'y=2x' });
  const setGrapherState = grapher.setGrapherState.bind(grapher);
  // The real method was bound beforehand, so the mock can call it without calling itself. It
  // throws only after the graph paper has taken the new settings, which makes the third case fail
  // when part of the state is already in place.
  vi.spyOn(grapher, 'setGrapherState').mockImplementation((given, options) => {
    setGrapherState(given, options);
    if ('xAxisLabel' in given) throw new Error('broken');
  });
  const before = controller.getState();
  expect(() => controller.dispatch({ type: 'set-state', state: state as string })).toThrow();
  // The next answer of the engine is enough to have everything in order again.
  controller.dispatch({ type: 'on-evaluator-changes', changes: {} });
  expect(controller.getState()).toEqual(before);
  expect(evaluator.statements.get('1')).toMatchObject({ latex: 'y=2x' });
  // Undo must take back the edit and not the failed load, so that load may not have left a step in
  // the history.
  controller.dispatch({ type: 'undo' });
  expect(evaluator.statements.get('1')).toMatchObject({ latex: 'y=x' });
});

test.for([
  '{"version": 8, "expressions": {"list": [%]}}',
  '{"expressions": {"list": [%]}}',
  '{"version": 7, "graph": null, "expressions": {"list": [%]}}',
])('the state %s leaves the graph paper as it is', (text) => {
  const { controller } = makeCalculator();
  const graph = { degreeMode: true, viewport: { xmin: 0, ymin: 0, xmax: 50, ymax: 9 } };
  const earlier = { version: 9, graph, expressions: { list: [] } };
  controller.dispatch({ type: 'set-state', state: earlier });
  // The placeholder keeps the item out of the test titles.
  const state = text.replace('%', '{"text": "a", "id": "1"}');
  controller.dispatch({ type: 'set-state', state });
  // The new item shows that the state was really loaded, while the graph settings are still those
  // of the earlier one.
  expect(controller.getState()).toMatchObject({ graph, expressions: { list: [{ id: '1' }] } });
});

test('a search ends with the graph it searched, but goes on in another language', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1', latex: 'x' }]);
  controller.dispatch({ type: 'open-expression-search' });
  // The only expression is x, so a search for y filters it out.
  controller.dispatch({ type: 'update-expression-search-str', str: 'y' });
  const state = controller.getState();
  controller.dispatch({ type: 'set-state', state, opts: { isReload: true } });
  expect(get('expression', '1').filteredBySearch).toBe(true);
  // The same state is loaded once more, so only the missing `isReload` can account for the end of
  // the search.
  controller.dispatch({ type: 'set-state', state });
  expect(get('expression', '1').filteredBySearch).toBe(false);
  expect(controller.getExpressionSearchOpen()).toBe(false);
});

test("the host's helper expressions outlive undo and a change of language", () => {
  const { controller, evaluator } = makeCalculator([{ type: 'expression', id: '1' }]);
  const state = { version: 9, graph: {}, expressions: { list: [] } };
  controller.dispatch({ type: 'set-state', state, opts: { allowUndo: true } });
  const proxy = new ObservableModel() as HelperProxy;
  // The helper comes after the load that can be undone, so undo goes back to a time before it
  // existed.
  controller.dispatch({ type: 'add-helper-expression', state: { id: '7', latex: 'a', proxy } });
  controller.dispatch({ type: 'undo' });
  controller.dispatch({ type: 'redo' });
  controller.dispatch({ type: 'set-state', state, opts: { isReload: true } });
  expect(evaluator.statements.has('7')).toBe(true);
  controller.dispatch({ type: 'set-state', state });
  expect(evaluator.statements.has('7')).toBe(false);
});
