/*
 * Drives the graphing calculator through its public methods in a browser, on an element of 800 by
 * 400 pixels that is made anew for each test. Calculators are collected as they are made and
 * destroyed after the test, before their element is removed. Console warnings go to a spy, and
 * reading them also empties its record, so a test compares just what was said since the last
 * reading. Immediate effects are checked directly, while those that wait for workers, resizing or
 * animation are polled for.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '#styles/main.css';
import sharedWorkerPool from '#main/shared-worker-pool';
import GraphingCalculator, { type GraphingCalculator as Calculator } from './graphing';

let host: HTMLElement;
let calculators: Calculator[] = [];
let warn: MockInstance;
beforeEach(() => {
  host = document.createElement('div');
  // Many expected numbers below rest on this size, for instance the pixel positions and the limits
  // that make the axes square.
  host.style.cssText = 'width: 800px; height: 400px';
  document.body.append(host);
  warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  // Some tests destroy their calculators themselves, so destroy is called a second time here and
  // has to bear that.
  for (const calculator of calculators) calculator.destroy();
  calculators = [];
  host.remove();
  vi.restoreAllMocks();
});
/**
 * Taking the calls out with splice means that a second reading returns only newer warnings. Of
 * each call, only the first argument is kept.
 */
const warnings = () => warn.mock.calls.splice(0).map(([text]) => text);

/**
 * Calls the class without new, which the public object allows, and registers the result for the
 * cleanup.
 */
function make(settings: ConstructorParameters<typeof GraphingCalculator>[1] = {}): Calculator {
  const calculator = GraphingCalculator(host, settings);
  calculators.push(calculator);
  return calculator;
}
const find = (selector: string) => host.querySelector(selector);
/**
 * Where nothing matches, jQuery wraps null as an empty set and the tap does nothing, so a wrong
 * selector shows up only in the checks that follow.
 */
const tap = (selector: string) => $(find(selector) as HTMLElement).trigger('lmr-tap');

test('the calculator is complete when its host is called back', () => {
  let seen: unknown;
  const settings = { showGrid: false, degreeMode: true, expressions: false, nonsense: 1 };
  const calculator = new GraphingCalculator(host, settings, (made) => {
    const { width, height } = made.graphpaperBounds.pixelCoordinates;
    seen = [width, height, made.settings.getProperty('showGrid'), made.isProjectionUniform()];
  });
  calculators.push(calculator);
  // With the expression list off, the graph paper fills the whole element, hence 800 by 400.
  expect(seen).toEqual([800, 400, false, true]);
  expect(calculator.getState().graph).toMatchObject({ showGrid: false, degreeMode: true });
  expect(calculator.settings.getProperty('degreeMode')).toBe(true);
  // An unknown name among the constructor's settings is passed over in silence, unlike in
  // updateSettings.
  expect(warnings()).toEqual([]);
});

test('settings change at run time, and what is no setting is said', () => {
  const calculator = make({ zoomButtons: true });
  calculator.updateSettings({
    zoomButtons: false,
    xAxisLabel: 'time',
    showGrid: undefined,
    nonsense: 1,
  });
  expect(find('.lmr-zoom-buttons')).toBeNull();
  expect(calculator.getState().graph.xAxisLabel).toBe('time');
  calculator.setGraphSettings({ showGrid: false });
  calculator.setGraphSettings({ showGrid: true });
  const options = { trace: false, nonsense: 1, links: false };
  // setOptions returns the unknown name instead of warning about it. It changes trace but leaves
  // links as it was.
  expect(calculator.setOptions(options)).toBe('nonsense');
  expect(['trace', 'links'].map((name) => calculator.settings.getProperty(name))).toEqual([
    false,
    true,
  ]);
  // The two calls of setGraphSettings lead to a single notice, and the undefined showGrid to none.
  expect(warnings()).toEqual([
    'Unrecognized setting: nonsense. Ignoring.',
    "As of API v0.8 the 'setGraphSettings' method is deprecated and has been renamed 'updateSettings.'",
  ]);
});

test('bounds that show nothing are refused', () => {
  const calculator = make();
  const before = calculator.graphpaperBounds.mathCoordinates;
  calculator.setMathBounds({ left: 1, right: 0, bottom: 0, top: 1 });
  // Equal limits, a missing fourth number and an infinite limit are refused one after the other,
  // so a viewport needs four finite numbers in strict order.
  calculator.setViewport([1, 1, 0, 1]);
  calculator.setViewport([0, 1, 2]);
  calculator.setViewport([0, Infinity, 0, 1]);
  expect(calculator.graphpaperBounds.mathCoordinates).toEqual(before);
  expect(warnings()).toEqual([
    'Invalid bounds argument. Expected a bounds object with bounds.bottom < bounds.top, and bounds.left < bounds.right. Got {"left":1,"right":0,"bottom":0,"top":1}',
    'Invalid viewport.  Expected [xmin, xmax, ymin, ymax].  Got 1,1,0,1',
    'Invalid viewport.  Expected [xmin, xmax, ymin, ymax].  Got 0,1,2',
    'Invalid viewport.  Expected [xmin, xmax, ymin, ymax].  Got 0,Infinity,0,1',
  ]);
});

test('numbers may come from the fields of a form', () => {
  const calculator = make();
  const bounds = { left: '-5', right: '10', bottom: '0', top: '7.5' };
  calculator.setMathBounds(bounds as never);
  const { mathCoordinates } = calculator.graphpaperBounds;
  expect(mathCoordinates).toMatchObject({ left: -5, right: 10, bottom: 0, top: 7.5 });
  // Number(' ') is 0, which would make a valid left limit below 10. The single warning shows that
  // a blank field is not read as zero.
  calculator.setMathBounds({ ...bounds, left: ' ' } as never);
  expect(warnings()).toHaveLength(1);
  const size = { width: '300', height: '200' } as never;
  expect(calculator.screenshot(size)).toBe(calculator.screenshot({ width: 300, height: 200 }));
});

test('what is no record at all is refused without an exception', () => {
  const calculator = make();
  const nothing = null as never;
  calculator.setExpression(nothing);
  calculator.setExpressions(nothing);
  calculator.removeExpression(nothing);
  calculator.setViewport(nothing);
  calculator.updateSettings(nothing);
  calculator.updateSettings({ colors: nothing });
  calculator.setExpressions([nothing, { id: 'line', latex: 'y=x' }]);
  // Four of these come from the checks of records: one each for the null given to setExpression,
  // setExpressions and removeExpression, and one for the null inside the last array, whose valid
  // neighbour is still added.
  expect(warnings()).toHaveLength(5);
  expect(calculator.getExpressions()).toMatchObject([{ id: 'line', latex: 'y=x' }]);
});

/** Some frameworks put a proxy around each record that is read from what they keep for a page. */
function behindProxies<Value>(value: Value): Value {
  // Arrays, functions and built-ins such as Map are returned bare, since their tags differ.
  // Built-ins with internal slots would fail if their methods were called on a proxy.
  if (Object.prototype.toString.call(value) !== '[object Object]') return value;
  return new Proxy(value as object, {
    // Each reading wraps anew, so two readings of the same object are not identical. Getters run
    // with the proxy as their this.
    get: (target, name, self) => behindProxies(Reflect.get(target, name, self)),
  }) as Value;
}

test('a framework that wraps the calculator and its options still gets answers after a zoom', async () => {
  const calculator = behindProxies(make());
  // Neither a proxy nor a function can be cloned into a message for a worker. The answer 2 below
  // shows that they did not stop the evaluation.
  calculator.updateSettings({ pointsOfInterest: { read: () => true } as never });
  calculator.setMathBounds({ left: 0, right: 8, bottom: 0, top: 4 });
  const sum = calculator.HelperExpression({ latex: '1+1' });
  await expect.poll(() => sum.numericValue).toBe(2);
});

test('undo keeps the part of the plane that the host chose', () => {
  const calculator = make();
  calculator.setMathBounds({ left: 0, right: 100, bottom: 0, top: 10 });
  const { mathCoordinates } = calculator.graphpaperBounds;
  calculator.setExpression({ id: 'line', latex: 'y=x' });
  calculator.undo();
  // An empty object matches any item, so this says only that the list does not hold exactly two:
  // the line that was added is gone.
  expect(calculator.getExpressions()).not.toMatchObject([{}, {}]);
  expect(calculator.graphpaperBounds.mathCoordinates).toEqual(mathCoordinates);
});

test('points map between the graph and the screen', () => {
  const calculator = make({ expressions: false });
  calculator.setMathBounds({ left: -8, right: 8, bottom: -4, top: 4 });
  // 16 units over 800 pixels and 8 units over 400 both give 50 pixels per unit. x = 0 lies 8 units
  // from the left edge, at 400, and y = 4 is the top edge, at 0, since pixels count downwards.
  expect(calculator.mathToPixels({ x: 0, y: 4 })).toEqual({ x: 400, y: 0 });
  // A coordinate that is not given is left out of the answer as well.
  expect(calculator.mathToPixels({ x: 0 })).toEqual({ x: 400 });
  expect(calculator.pixelsToMath({ x: 0, y: 400 })).toEqual({ x: -8, y: -4 });
});

test('expressions are added, changed, drawn, undone and removed', async () => {
  const calculator = make();
  const counts: number[] = [];
  calculator.observeEvent('change', () => counts.push(calculator.getExpressions().length));
  calculator.setExpression({ id: 'line', latex: 'y=x' });
  // The id exists already, so only the colour changes and the formula stays.
  calculator.setExpression({ id: 'line', color: '#00ff00' });
  // No item has this id, and images are not added by setExpression, so the call has no effect and
  // gives no warning.
  calculator.setExpression({ id: 'picture', type: 'image' });
  expect(calculator.getExpressions()).toMatchObject([
    { id: 'line', latex: 'y=x', color: '#00ff00' },
  ]);
  // The curve is computed elsewhere and arrives later, so its sketch is polled for.
  await expect
    .poll(() => calculator._calc.grapher.getGraphSketch('line')?.branches)
    .toHaveLength(1);
  expect(calculator.removeSelected()).toBeUndefined();
  // What the host began with stays, what was selected comes back.
  calculator.undo();
  calculator.controller.dispatch({ type: 'set-selected-id', id: 'line' });
  expect(calculator.removeSelected()).toBe('line');
  calculator.undo();
  // The last two changes are the removal, which leaves no items, and its undoing, which brings one
  // back.
  expect(counts.slice(-2)).toEqual([0, 1]);
  expect(calculator.getExpressions()).toMatchObject([{ latex: 'y=x' }]);
  calculator.removeExpression({ id: 'line' });
  expect(calculator.getExpressions()).toEqual([]);
  expect(warnings()).toEqual([]);
});

// One state is JSON text that breaks off, the other an object without any content.
test.for(['{"half', {}])('the state %o is refused in words, and the graph stays', (state) => {
  const calculator = make({ showResetButtonOnGraphpaper: true });
  calculator.setExpression({ id: 'line', latex: 'y=x' });
  calculator.setState(state as never);
  calculator.setDefaultState(state as never);
  expect(calculator.getExpressions()).toMatchObject([{ id: 'line', latex: 'y=x' }]);
  // The button would appear if the refused state had been taken as the default.
  expect(find('.lmr-action-reset')).toBeNull();
  const warning = 'The state cannot be read. Ignoring it.';
  expect(warnings()).toEqual([warning, warning]);
});

test.for(['calculator', null])('that %o is no element is said, and the rest works', (element) => {
  const calculator = GraphingCalculator(element as never);
  calculators.push(calculator);
  calculator.setExpression({ latex: 'y=x' });
  expect(calculator.getExpressions()).toHaveLength(1);
  expect(warnings()).toEqual([`Expected the element to show the calculator in. Got ${element}.`]);
});

test('an observer may destroy the calculator', () => {
  const calculator = make();
  calculator.focusFirstExpression();
  // The observer runs while removeSelected is still at work, so the rest of that method meets a
  // calculator that is already destroyed.
  calculator.observe('selectedExpressionId', () => calculator.destroy());
  calculator.removeSelected();
  expect(host.childElementCount).toBe(0);
  expect(warnings()).toEqual([]);
});

test('Enter in a text field leaves a form around the calculator unsent', async () => {
  const form = document.createElement('form');
  host.replaceWith(form);
  // A button without a type submits its form, and with one present the browser also submits when
  // Enter is pressed in a text field.
  form.append(host, document.createElement('button'));
  // Preventing the default keeps a submission from navigating away from the test page, should one
  // happen.
  const send = vi.fn((event: Event) => event.preventDefault());
  form.addEventListener('submit', send);
  const calculator = make();
  tap('.lmr-action-settings');
  await userEvent.fill(find('.lmr-axis-label')!, 'time');
  await userEvent.keyboard('{Enter}');
  // The cleanup removes only the host element, so the form has to be taken out here, before a
  // check can fail.
  form.remove();
  expect(calculator.getState().graph.xAxisLabel).toBe('time');
  expect(send).not.toHaveBeenCalled();
});

test('a saved graph keeps its limits where the paper has their shape by chance', async () => {
  // At 400 by 400 pixels, limits of 0 to 9 both ways look square although squareAxes is false. At
  // 600 pixels wide they no longer do, and the vertical limits must not be adapted to make them
  // so.
  host.style.width = '400px';
  const calculator = make({ expressions: false });
  const graph = { viewport: { xmin: 0, xmax: 9, ymin: 0, ymax: 9 }, squareAxes: false };
  calculator.setState({ ...calculator.getState(), graph });
  host.style.width = '600px';
  await expect.poll(() => calculator.graphpaperBounds.pixelCoordinates.width).toBe(600);
  expect(calculator.graphpaperBounds.mathCoordinates).toMatchObject({ bottom: 0, top: 9 });
});

test('the size of the element is followed only while autosize is on', async () => {
  const calculator = make({ autosize: false });
  const getWidth = () => calculator.graphpaperBounds.pixelCoordinates.right;
  host.style.width = '700px';
  // That nothing happens cannot be polled for, so the test gives a resize some time to take
  // effect.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(getWidth()).toBe(800);
  // The element has had its new width for a while, so switching autosize on must itself pick up
  // the 700 pixels.
  calculator.updateSettings({ autosize: true });
  await expect.poll(() => getWidth()).toBe(700);
});

test('limits that look square for a moment while the window is resized stay as they are', async () => {
  const calculator = make({ expressions: false });
  calculator.setMathBounds({ left: 0, right: 10, bottom: 0, top: 10 });
  // At a width of 400 the limits of 0 to 10 give 40 pixels per unit on both axes, at 600 they give
  // 60 against 40. Passing through the square shape must not make the calculator hold on to it.
  for (const width of [400, 600, 400]) {
    host.style.width = `${width}px`;
    await expect.poll(() => calculator.graphpaperBounds.pixelCoordinates.width).toBe(width);
  }
  const { mathCoordinates } = calculator.graphpaperBounds;
  expect(mathCoordinates).toMatchObject({ right: 10, bottom: 0, top: 10 });
  // Unless the user asks for square axes.
  calculator.controller.dispatch({ type: 'zoom', direction: 'square' });
  await expect.poll(() => calculator.isProjectionUniform()).toBe(true);
});

test('a typed limit frees the axes, a zoom makes them square, and undo takes back each', async () => {
  const calculator = make({ expressions: false });
  const { controller } = calculator;
  const look = () => {
    const { right, top } = calculator.graphpaperBounds.mathCoordinates;
    return [right, top, calculator.isProjectionUniform()];
  };
  controller.dispatch({ type: 'set-axis-limit-latex', limit: 'xmax', latex: '20' });
  // The horizontal limits now span 30 units on 800 pixels and the vertical ones 10 units on 400,
  // so the units differ in size.
  expect(look()).toEqual([20, 5, false]);
  controller.dispatch({ type: 'zoom', direction: 'square' });
  await expect.poll(() => calculator.isProjectionUniform()).toBe(true);
  calculator.undo();
  expect(look()).toEqual([20, 5, false]);
  calculator.undo();
  expect(look()).toEqual([10, 5, true]);
  calculator.redo();
  calculator.redo();
  // 30 units on 800 pixels make about 26.7 pixels per unit, so 400 pixels of height show 15 units,
  // from -7.5 to 7.5.
  expect(look()).toEqual([20, 7.5, true]);
});

test('a zoom stays when the host then loads a list alone, which undo takes back first', () => {
  const calculator = make({ expressions: false });
  const look = () => [
    calculator.graphpaperBounds.mathCoordinates.right,
    ...calculator.getExpressions(),
  ];
  calculator.controller.dispatch({ type: 'zoom', direction: 'out' });
  const list = [{ type: 'expression', id: '1', latex: 'y=x' }];
  // The state has no graph part, so the view keeps the right limit of 20 that the zoom doubled
  // from 10. The load and the zoom are separate steps for undo.
  calculator.setState({ version: 9, expressions: { list } } as never, { allowUndo: true });
  expect(look()).toMatchObject([20, { latex: 'y=x' }]);
  calculator.undo();
  expect(look()).toMatchObject([20, { latex: '' }]);
  calculator.undo();
  expect(look()).toMatchObject([10, { latex: '' }]);
});

// Each row holds a label for the title, the display value when the calculator is made, and the one
// when the limits are set.
test.for([
  ['hidden from the start', 'none', 'none'],
  ['hidden later', 'block', 'none'],
  ['given its size in the same go', 'block', 'block'],
])('limits that are set while the calculator is %s are those that it shows', async (given) => {
  const [, first, then] = given;
  host.style.cssText = `width: 400px; height: 300px; display: ${first}`;
  const calculator = make({ expressions: false });
  host.style.cssText = `width: 800px; height: 300px; display: ${then}`;
  // The paper does not know its final size yet: it is either hidden, or was resized just before,
  // and observers of size are told only later. The limits must survive the later measurement,
  // though 50 by 25 pixels per unit are not square.
  calculator.setViewport([-8, 8, -6, 6]);
  // Without the inline value the div falls back to being a block and is shown.
  host.style.display = '';
  await expect.poll(() => calculator.graphpaperBounds.pixelCoordinates.width).toBe(800);
  const { mathCoordinates } = calculator.graphpaperBounds;
  expect(mathCoordinates).toMatchObject({ right: 8, bottom: -6, top: 6 });
});

test('the focused math field can be written into as if the user typed', () => {
  const calculator = make();
  calculator.setExpression({ id: '1', latex: 'x' });
  let changes = 0;
  calculator.observe('focusedMathField', () => changes++);
  calculator.focusFirstExpression();
  calculator.focusedMathField?.write('^2');
  calculator.focusedMathField?.typedText('+1');
  expect(calculator.getExpressions()).toMatchObject([{ latex: 'x^{2}+1' }]);
  // The field is announced once, on gaining the focus, and writing into it does not announce it
  // again.
  expect([changes, calculator.focusedMathField?.latex()]).toEqual([1, 'x^{2}+1']);
  const other = make();
  other.setExpression({ latex: 'y=1' });
  // Focus in one calculator is not reported by another on the same page.
  expect(other.focusedMathField).toBeUndefined();
});

test('a paused calculator out of sight still shows results, but plays nothing', async () => {
  const calculator = make({ pauseWhenOffscreen: true });
  calculator.setExpression({ id: 'a', latex: 'a=1' });
  const { controller } = calculator;
  // The slider has to be known before the action below can set it playing.
  await expect.poll(() => controller.getAllModelsWithSliders()).toHaveLength(1);
  const value = () => calculator.getExpressions()[0];
  // The serialized cssText ends with a semicolon, so more declarations can be appended. With 800
  // pixels of width, the right edge lies at -1200, entirely out of view.
  host.style.cssText += 'position: fixed; left: -2000px';
  await expect.poll(() => calculator.isOffscreen).toBe(true);
  controller.dispatch({ type: 'set-slider-isplaying', id: 'a', isPlaying: true });
  const helper = calculator.HelperExpression({ latex: 'a+1' });
  // a + 1 is 2 while a is still 1, so evaluation goes on although the slider, told to play, stands
  // still.
  await expect.poll(() => helper.numericValue).toBe(2);
  expect(value()).toMatchObject({ latex: 'a=1' });
  host.style.left = '0';
  await expect.poll(() => value()).not.toMatchObject({ latex: 'a=1' });
});

test.for([true, false])('with redrawSlowly %s a new graph is drawn so', async (redrawSlowly) => {
  const calculator = make({ redrawSlowly });
  const { evaluator, grapher } = calculator._calc;
  // The spy only counts and still calls the real method.
  const redraw = vi.spyOn(grapher, 'redrawSlowly');
  calculator.setState(calculator.getState());
  // The redraw could come at any time until the evaluator has caught up. Without this wait, a
  // count of zero would prove nothing in the case of false.
  await new Promise<void>((resolve) => evaluator.notifyWhenSynced(resolve));
  expect(redraw.mock.calls.length > 0).toBe(redrawSlowly);
});

test('texts change with the language; history, helpers and the unsaved flag stay', async () => {
  const calculator = make();
  const helper = calculator.HelperExpression({ latex: '1+1' });
  calculator.setExpression({ id: '1', latex: 'y=x' });
  const { controller } = calculator;
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'y=2x' });
  await expect.poll(() => helper.numericValue).toBe(2);
  // The regional code is reduced to a supported language, as the next check shows.
  calculator.updateSettings({ language: 'es-ES' });
  expect(calculator.settings.getProperty('language')).toBe('es');
  expect([controller.hasUnsavedChanges(), controller.canUndo()]).toEqual([true, true]);
  calculator.setExpression({ id: '2', latex: 'a=3' });
  await expect.poll(() => helper.numericValue).toBe(2);
  calculator.undo();
  calculator.undo();
  expect(calculator.getExpressions()).not.toMatchObject([{ id: '1' }, { id: '2' }]);
});

test('the buttons over the graph paper follow the options and zoom', async () => {
  const calculator = make({ showResetButtonOnGraphpaper: true });
  expect(find('.lmr-action-settings')).not.toBeNull();
  expect(find('.lmr-action-reset')).toBeNull();
  calculator.setDefaultState(calculator.getState());
  expect(find('.lmr-action-reset')).not.toBeNull();
  const restore = find('.lmr-action-zoomrestore')!;
  // This button is in the document from the start and merely hidden, unlike the reset button,
  // which is absent until there is a default state.
  expect(getComputedStyle(restore).display).toBe('none');
  const { width } = calculator.graphpaperBounds.mathCoordinates;
  tap('.lmr-action-zoomin');
  // The zoom takes time to reach half the width, so both conditions are retried until they hold.
  await vi.waitFor(() => {
    expect(calculator.graphpaperBounds.mathCoordinates.width).toBeCloseTo(width / 2, 6);
    expect(getComputedStyle(restore).display).not.toBe('none');
  });
  calculator.updateSettings({
    settingsMenu: false,
    zoomButtons: false,
    showResetButtonOnGraphpaper: false,
  });
  // With all three options off the container has no buttons left and goes away itself.
  expect(find('.lmr-pillbox-container')).toBeNull();
  expect(find('.lmr-graphpaper-branding')).not.toBeNull();
});

test('a graph paper that the host takes away no longer takes the focus', async () => {
  const calculator = make();
  // Counts the places where the Tab key stops. By default checkVisibility ignores visibility:
  // hidden, so the option is needed to leave out elements hidden in that way.
  const countStops = () =>
    [...host.querySelectorAll('.lmr-grapher [tabindex="0"]')].filter((stop) =>
      stop.checkVisibility({ visibilityProperty: true }),
    ).length;
  calculator.setExpressions([{ latex: 'y=x' }, { latex: '(1,2)', showLabel: true }]);
  await expect.poll(countStops).toBe(2);
  calculator.updateSettings({ graphpaper: false });
  expect(countStops()).toBe(0);
  calculator.updateSettings({ graphpaper: true });
  await expect.poll(countStops).toBe(2);
});

test('no row and no key moves a view that the host has locked', async () => {
  const calculator = make();
  // The table's only point, (100, 200), lies far outside the first view, which gives the
  // zoom-to-fit button of the selected row something to do.
  const columns = ['x_1', 'y_1'].map((latex) => ({ latex, values: ['100', '200'] }));
  calculator.setExpression({ id: 'far', type: 'table', columns });
  calculator.controller.dispatch({ type: 'set-selected-id', id: 'far' });
  await expect.poll(() => find('.lmr-icon-zoom-fit')).not.toBeNull();
  calculator.updateSettings({ lockViewport: true });
  expect(find('.lmr-icon-zoom-fit')).toBeNull();
  const { viewport } = calculator.getState().graph;
  for (const key of [
    { key: 'z', keyCode: 90, ctrlKey: true },
    { key: '-', keyCode: 189 },
  ]) {
    const event = new KeyboardEvent('keydown', { ...key, altKey: true, bubbles: true });
    find('.lmr-wrapper')!.dispatchEvent(event);
  }
  // A zoom may be animated, so the comparison waits half a second for any movement to show.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(calculator.getState().graph.viewport).toEqual(viewport);
});

test('a hidden list comes back by its button, which keeps the keyboard focus only for keys', () => {
  const calculator = make({ expressionsCollapsed: true });
  expect(find('.lmr-container')?.classList.contains('lmr-fullscreen')).toBe(true);
  tap('.lmr-show-expressions-tab');
  expect(calculator.controller.isListVisible()).toBe(true);
  expect(calculator.controller.getFocusLocation()).toBeUndefined();
  expect(find('.lmr-show-expressions-tab')).toBeNull();
});

test('a tap outside the calculator ends the selection', () => {
  const calculator = make();
  calculator.setExpression({ id: '1', latex: 'y=x' });
  calculator.controller.dispatch({ type: 'set-selected-id', id: '1' });
  expect(calculator.selectedExpressionId).toBe('1');
  // A tap on the calculator's own element leaves the selection alone; only those elsewhere on the
  // page count as outside.
  $(host).children().trigger('lmr-tapstart');
  expect(calculator.isAnyExpressionSelected).toBe(true);
  // As a key of the host's that leaves the focus to the field.
  const originalEvent = new Event('mousedown', { cancelable: true });
  originalEvent.preventDefault();
  $(document.body).trigger($.Event('lmr-tapstart', { originalEvent }));
  expect(calculator.isAnyExpressionSelected).toBe(true);
  $(document.body).trigger('lmr-tapstart');
  expect(calculator.isAnyExpressionSelected).toBe(false);
});

test('a file drag shows until the last element is left', () => {
  const { controller } = make();
  const [outer, inner] = ['.lmr-container', '.lmr-grapher'].map((name) => find(name)!);
  // Returns whether the calculator takes a file to be over it and whether it prevented the
  // default, which the browser needs to allow a drop.
  const drag = (type: string, target: Element) => {
    const event = new DragEvent(type, { bubbles: true, cancelable: true });
    target.dispatchEvent(event);
    return [controller.isFileDraggedOver(), event.defaultPrevented];
  };
  expect(drag('dragenter', outer)).toEqual([true, true]);
  // A browser enters the inner element before it leaves the outer one. The first dragleave
  // therefore must not end the state, as the inner element is still entered.
  expect(drag('dragenter', inner)).toEqual([true, true]);
  expect(drag('dragleave', outer)).toEqual([true, true]);
  expect(drag('dragleave', inner)).toEqual([false, true]);
});

/** The types of events that something on the page still waits for. */
function watchListeners(): string[] {
  // Holds one entry for each registration, so a type that is listened to twice appears twice.
  const held: string[] = [];
  const release = (type: string) => held.splice(held.indexOf(type), 1);
  type Arguments = [type: string, listener: () => void, options?: AddEventListenerOptions];
  for (const target of [window, document, document.documentElement, document.body]) {
    const { addEventListener, removeEventListener } = target as EventTarget;
    const watched = vi.spyOn(target as EventTarget, 'addEventListener');
    watched.mockImplementation((...args) => {
      const [type, , options] = args as Arguments;
      held.push(type);
      // Listeners registered with a signal vanish when it is aborted, without a call of
      // removeEventListener, so they are taken off the list here.
      options?.signal?.addEventListener('abort', () => release(type));
      addEventListener.apply(target, args as Arguments);
    });
    const unwatched = vi.spyOn(target as EventTarget, 'removeEventListener');
    unwatched.mockImplementation((...args) => {
      release(args[0]);
      removeEventListener.apply(target, args as Arguments);
    });
  }
  return held;
}

test('destroyed calculators leave nothing on the page and in the threads', () => {
  const connections = () =>
    sharedWorkerPool.workers.reduce((sum, { __connections }) => sum + __connections.size, 0);
  const elements = document.querySelectorAll('*').length;
  const listeners = watchListeners();
  // Six calculators are more than the pool's four workers, so some must share one, and each still
  // counts as a connection of its own.
  const all = Array.from({ length: 6 }, () => make());
  expect([sharedWorkerPool.workers.length, connections(), host.childElementCount]).toEqual([
    4, 6, 6,
  ]);
  // Shows that the watch does record listeners, so the empty list after destroying means
  // something.
  expect(listeners).toContain('lmr-tapstart');
  for (const calculator of all) calculator.destroy();
  expect([connections(), listeners]).toEqual([0, []]);
  expect(document.querySelectorAll('*')).toHaveLength(elements);
  expect(all[0]._destroyed).toBe(true);
  // A destroyed calculator answers with undefined and a warning that names the method, and does
  // not throw.
  expect(all[0].getState()).toBeUndefined();
  expect(warnings()).toEqual([
    "You've destroyed this API instance. You can no longer call .getState()",
  ]);
});
