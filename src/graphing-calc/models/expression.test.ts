/*
 * Checks how an expression behaves in a list: which cached records an action replaces, when an
 * undo step is taken, what the engine is told, and how odd saved states load. The tests change an
 * item inside controller.act or hand it an engine answer with controller.answer, then read the
 * records worked out from that. Some compare by identity, because an equal but rebuilt record
 * already counts as a change.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ExpressionState } from '#core/graphing-calc/json/expression';
import type { ItemState } from '#core/graphing-calc/json/state';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { ItemModel } from './abstract-item';
import * as Expression from './expression';
import * as List from './list';
import { TestController } from './test-controller';

// The loading test silences console.warn; this gives it back so that later tests see real
// warnings.
afterEach(() => vi.restoreAllMocks());

/**
 * Gives a list with a single expression, already answered by the engine when a formula is passed.
 * The item is changed in place, so tests keep using it after further actions and answers.
 */
const start = (state: Partial<ExpressionState> = {}, formula?: EvaluationState) => {
  const controller = new TestController([{ type: 'expression', id: '1', ...state }]);
  if (formula) controller.answer('1', formula);
  return { controller, item: controller.get('expression', '1') };
};

/**
 * Has no assignment; the undo test adds 'a', the variable its simulation writes.
 */
const slider: EvaluationState = { is_slider: true, raw_slider_latex: 'a=1', constant_value: 1 };

test('a change of one item leaves the cached records of all others alone', () => {
  // One item of each kind and a second expression with the same text, so a change that spreads by
  // kind or by equal text would show.
  const controller = new TestController([
    { type: 'expression', id: '1', latex: 'y=x' },
    { type: 'expression', id: '2', latex: 'y=x' },
    { type: 'table', id: '3', columns: [{ id: '4', latex: 'x_{1}', values: ['1'] }] },
    { type: 'image', id: '5', image_url: '' },
    { type: 'folder', id: '6' },
    { type: 'text', id: '7' },
    { type: 'simulation', id: '8' },
  ]);
  const records = () =>
    List.getAllItemModels(controller.list).map((item: ItemModel) => [
      item.cachedViewState,
      item.cachedUndoRedoDiffState,
      item.cachedUndoRedoFullState,
      item.cachedParsableState,
    ]);
  const before = records();
  controller.act(controller.get('expression', '1'), (item) => Expression.setLatex(item, 'y=x^2'));
  const after = records();
  // Compares by identity, row by row in list order. A kind that lacks one of the records has
  // undefined on both sides, which counts as unchanged.
  const replaced = after.map((row, index) =>
    row.filter((record, k) => record !== before[index][k]),
  );
  // All four records of the edited expression are new, and none of the other six items.
  expect(replaced.map((row) => row.length)).toEqual([4, 0, 0, 0, 0, 0, 0]);
});

// Each case names a way to change a value continuously, the further items it needs, and a function
// that switches it on or off.
test.for<[string, ItemState[], (item: Expression.ExpressionModel, on: boolean) => void]>([
  ['a dragged thumb', [], Expression.setSliderDragging],
  ['a point dragged on the graph paper', [], Expression.setIsDraggingOnGrapher],
  [
    'a simulation that writes the value',
    [{ type: 'simulation', id: '2' }],
    ({ controller }, on) => {
      // The function gets only the expression, so it looks the simulation up in the list. The
      // rule's identifier 'a' equals the assignment of the slider, and that ties the running
      // simulation to this expression.
      const simulation = List.getItemById(controller.getListModel(), '2');
      if (simulation?.type !== 'simulation') return;
      simulation.formula = { clickableinfo_data: { 1: { identifier: 'a', latex: 'a=2' } } };
      simulation.isPlaying = on;
    },
  ],
])('%s is one undo step, taken when it ends', ([, others, set]) => {
  const controller = new TestController([{ type: 'expression', id: '1', latex: 'a=1' }, ...others]);
  controller.answer('1', { ...slider, assignment: 'a' });
  const item = controller.get('expression', '1');
  const before = item.cachedUndoRedoDiffState;
  controller.act(item, () => set(item, true));
  // Two values in a row show that no step between is recorded. The full state stays at a=1, so
  // undo would lead back to the value before the change began, not to a=2.
  for (const latex of ['a=2', 'a=3']) {
    controller.act(item, () => {
      item.latex = latex;
    });
    expect(item.cachedUndoRedoDiffState).toEqual(before);
    expect(item.cachedUndoRedoFullState).toMatchObject({ latex: 'a=1' });
  }
  // Switching it off lets the last value in: the undo record goes from a=1 straight to a=3.
  controller.act(item, () => set(item, false));
  expect(item.cachedUndoRedoDiffState).toMatchObject({ latex: 'a=3' });
});

test('what the engine fits to a regression is saved, but is no undo step', () => {
  const { controller, item } = start({ latex: 'y_1\\sim mx_1' });
  const regression = { residualVariable: 'e_{1}', parameters: { m: 2 } };
  // Only the fields this test needs are filled in, hence the cast.
  const answer = { is_regression: true, regression } as unknown as EvaluationState;
  const before = item.cachedUndoRedoDiffState;
  controller.answer('1', answer);
  // The fitted values reach the saved form while the undo record keeps its value, so undo does not
  // stop at an answer of the engine.
  const { cachedViewState } = item;
  expect(cachedViewState).toMatchObject({
    regressionParameters: { m: 2 },
    residualVariable: 'e_{1}',
  });
  expect(item.cachedUndoRedoDiffState).toEqual(before);
  // The clone has equal values but new identities. The saved form must still be the same object,
  // or every repeated answer would look like a change to save.
  controller.answer('1', structuredClone(answer));
  expect(item.cachedViewState).toBe(cachedViewState);
});

test('a hidden folder hides the graph and the label of its members', () => {
  const controller = new TestController([
    { type: 'folder', id: '1', hidden: true },
    { type: 'expression', id: '2', folderId: '1', showLabel: true },
  ]);
  const item = controller.get('expression', '2');
  // The expression's own showLabel is true; only the folder turns it off for the engine.
  expect(item.cachedParsableState).toMatchObject({ shouldGraph: false, showLabel: false });
  // Leaving the folder is enough to bring both back, since the folder never altered the fields of
  // the expression itself.
  controller.act(item, () => {
    item.folderId = '';
  });
  expect(item.cachedParsableState).toMatchObject({ shouldGraph: true, showLabel: true });
});

test('a point that can be dragged has no interactive label, and a hidden one cannot be', () => {
  // The first entry is for x and the second for y, so a visible point moves along x only and its
  // mode is 'X'.
  const movable = [{ type: 'updateCoordinate', inputString: '1' }, { type: 'none' }];
  const { controller, item } = start({ interactiveLabel: true, hidden: true }, {
    move_strategy: movable,
  } as EvaluationState);
  // A function, because the parsable record may be replaced by each action.
  const isInteractive = () => item.cachedParsableState?.interactiveLabel;
  // Hidden, the point gets 'NONE' although its move strategy allows x, and so the interactive
  // label stays on. Showing it turns both round.
  expect([item.reconciledDragMode, isInteractive()]).toEqual(['NONE', true]);
  controller.act(item, () => Expression.setHidden(item, false));
  expect([item.reconciledDragMode, isInteractive()]).toEqual(['X', false]);
  // What the user chose comes back when the point cannot be dragged any more.
  controller.answer('1', {});
  expect(isInteractive()).toBe(true);
});

test('showing an expression whose parts are all off brings back what its type shows', () => {
  // The expression is not hidden, yet with its lines off nothing of it is drawn.
  const { controller, item } = start({ lines: false }, { expression_type: 'PARAMETRIC' });
  expect(item.shouldGraph).toBe(false);
  controller.act(item, () => Expression.setHidden(item, false));
  // The field goes back to undefined, not to true, so that the expression type decides again.
  expect(item).toMatchObject({ shouldGraph: true, lines: undefined });
});

test('the copy of the domain for older readers is complete', () => {
  const domain = (state: Partial<ExpressionState>, stripDefaults: boolean) =>
    Expression.getState(start(state).item, { stripDefaults }).domain;
  // An untouched domain is left out when defaults are stripped and written in full otherwise.
  expect(domain({}, true)).toBeUndefined();
  expect(domain({}, false)).toEqual({ min: '0', max: '1' });
  // An empty bound takes its default: min 'a' with an empty max is written as 'a' to '1'.
  expect(domain({ parametricDomain: { min: 'a', max: '' } }, true)).toEqual({ min: 'a', max: '1' });
});

test('clearing the text gives a new expression of the same colour in the same folder', () => {
  const { controller, item } = start({
    color: '#123456',
    folderId: '9',
    label: 'old',
    slider: { min: '0', hardMin: true },
    vizProps: { breadth: '2' },
  });
  controller.act(item, Expression.blankOutExpressionAfterClearingLatex);
  const state = { type: 'expression', id: '1', color: '#123456', folderId: '9' };
  // With defaults stripped, a label, slider or vizProps left behind would appear as an extra field
  // and fail the comparison.
  expect(Expression.getState(item, { stripDefaults: true })).toEqual(state);
});

// Each case gives a broken state and the fields expected beyond type, id and colour. The number
// 1e-7 becomes '10^{-7}', as its plain text form '1e-7' would mean something else in LaTeX.
test.for<[string, object, object]>([
  ['numbers', { latex: 5, fillOpacity: 1e-7 }, { latex: '5', fillOpacity: '10^{-7}' }],
  ['nothing', { latex: null, slider: null, cdf: null, vizProps: 3 }, {}],
  ['half a record', { polarDomain: { max: '3' } }, { polarDomain: { min: '', max: '3' } }],
  ['no rules', { clickableInfo: { rules: null } }, {}],
  ['broken rules', { clickableInfo: { rules: [null, 3] } }, { clickableInfo: { rules: [] } }],
  ['fields of the model', { controller: 1, guid: 'mine', formula: null, preTransientState: 1 }, {}],
  ['a colour that is none', { color: 'javascript:' }, {}],
])('a state with %s loads, updates, is searched and saved', ([, odd, expected]) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { controller, item } = start(odd);
  // Runs the search over the loaded item as well, since a value of the wrong type may pass loading
  // and fail only when its text is read.
  List.filterItemsBySearch(controller.list, 'a');
  const saved = Expression.getState(item, { stripDefaults: true });
  // The default colour is expected in every case, also where the given colour is refused.
  expect(saved).toEqual({ type: 'expression', id: '1', color: '#c74440', ...expected });
  // The guid from the state must not survive, because it has to be unique on the page.
  expect(item.guid).toMatch(/^abstract_item_\d+$/);
});

test('removing the last rule leaves an empty one and switches clicking off', () => {
  const { item } = start({ clickableInfo: { enabled: true } }, { clickableinfo_data: {} });
  // A plain lookup of '__proto__' in the empty answers would find the prototype of the object. The
  // rule must count as unanswered instead, while its own text is found by comparing ids.
  Expression.addClickableInfoRule(item, '__proto__');
  Expression.setClickableInfoRuleProp(item, '__proto__', 'assignment', 'a');
  expect(Expression.getClickableInfoPropLatex(item, '__proto__', 'assignment')).toBe('a');
  expect(Expression.getEvaluatedClickableRule(item, '__proto__')).toBeUndefined();
  Expression.removeClickableInfoRule(item, '__proto__');
  // The default rule '1' is still there, so clicking stays on.
  expect(item.clickableInfo.enabled).toBe(true);
  Expression.removeClickableInfoRule(item, '1');
  // The rule that comes back has the id '1' of the one just removed, but with both texts empty.
  expect(item.clickableInfo).toMatchObject({
    enabled: false,
    rules: [{ id: '1', assignment: '', expression: '' }],
  });
});
