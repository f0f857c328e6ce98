/*
 * Mounts the settings button and its panel in a browser page around a test controller, then drives
 * them with clicks, keys and dispatched actions. The checks read the graph settings, the viewport,
 * the focus and measured boxes, so the style sheets must be loaded too. Each test starts with
 * `openSettings`, which leaves its teardown in the shared variable `close` for the hook that runs
 * after the test.
 */
import 'virtual:icons.css';
import '#styles/main.css';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { GraphSettingsState } from '#core/graphing-calc/json/graph-settings';
import { mountToNode, unmountFromNode } from '#lmrview';
import { makeCalculator } from '#main/controller/test-calculator';
import { GraphSettingsView } from '#main/settings-view';
import { monitor } from '#touchtracking';

let close = () => {};
// The arrow function looks `close` up when the hook runs. Passing `close` itself would register
// the empty function from above for good.
afterEach(() => close());

/** The button at the right of the page, with the settings open. */
function openSettings(options = {}) {
  const { controller, grapher } = makeCalculator([], options);
  const calculator = document.body.appendChild(document.createElement('div'));
  calculator.className = 'lmr-container';
  calculator.style.cssText = 'position: fixed; inset: 50px 0 0';
  const host = calculator.appendChild(document.createElement('div'));
  host.className = 'lmr-calculator-api-container';
  host.style.cssText = 'position: absolute; inset: 0 0 0 auto; width: 37px; font-size: 16px';
  monitor(host);
  controller.dispatch({ type: 'ui/container-resized', size: { width: 700, height: 600 } });
  const view = mountToNode(GraphSettingsView, host, { controller: () => controller });
  controller.setRootElt(host);
  // Tests query the page right after a dispatch without waiting, so each change of the controller
  // has to update the view at once.
  const unsubscribe = controller.subToChanges(() => view.update());
  // Unsubscribing comes first, so no change can update a view that is gone. Unmounting also takes
  // the panel's keydown handler off the document, where it would outlive the removed elements.
  close = () => {
    unsubscribe();
    unmountFromNode(host);
    calculator.remove();
  };
  controller.dispatch({ type: 'toggle-graph-settings' });
  const find = (selector: string) => host.querySelector<HTMLElement>(selector)!;
  return {
    ...{ controller, grapher, host, find },
    settings: controller.getGraphSettings(),
    press: (label: string) => userEvent.click(find(`[aria-label="${label}"]`)),
    focused: () => document.activeElement?.getAttribute('aria-label'),
  };
}

// The third column is set before the press. Check boxes that cover both axes read only the x axis:
// with x at 'POSITIVE' and y at 'BOTH' the arrows count as on, so a press gives 'NONE' for both.
test.for<
  [control: string, after: Partial<GraphSettingsState>, before?: Partial<GraphSettingsState>]
>([
  ['Grid', { showGrid: false }],
  ['Polar Grid', { polarMode: true }],
  ['Arrows', { xAxisArrowMode: 'BOTH', yAxisArrowMode: 'BOTH' }],
  [
    'Arrows',
    { xAxisArrowMode: 'NONE', yAxisArrowMode: 'NONE' },
    { xAxisArrowMode: 'POSITIVE', yAxisArrowMode: 'BOTH' },
  ],
  [
    'Show Positive',
    { xAxisArrowMode: 'POSITIVE', yAxisArrowMode: 'POSITIVE' },
    { xAxisArrowMode: 'BOTH' },
  ],
  [
    'Axis Numbers',
    { xAxisNumbers: true, yAxisNumbers: true, polarNumbers: true },
    { xAxisNumbers: false, polarNumbers: false },
  ],
  ['Minor Gridlines', { xAxisMinorSubdivisions: 1, yAxisMinorSubdivisions: 1 }],
  [
    'Minor Gridlines',
    { xAxisMinorSubdivisions: 0, yAxisMinorSubdivisions: 0 },
    { xAxisMinorSubdivisions: 2 },
  ],
  ['Y-Axis', { showXAxis: true, showYAxis: false }],
  ['Degrees', { degreeMode: true }],
])('a press on %s gives %o', async ([control, after, before = {}]) => {
  const { controller, press, settings } = openSettings();
  controller.dispatch({ type: 'set-graph-settings', ...before });
  await press(control);
  // `settings` was fetched before the press, so this also relies on the controller changing that
  // object in place.
  expect(settings).toMatchObject(after);
});

test('what does not apply to the grid is not offered', () => {
  const { controller, host } = openSettings({ advancedStyling: true });
  const labels = ['Cartesian Grid', 'Minor Gridlines', 'One Quadrant', 'X Axis Step Size:'];
  // Labels are compared by their beginning only, and the page is searched afresh on each call.
  const offered = () => labels.filter((label) => host.querySelector(`[aria-label^="${label}"]`));
  expect(offered()).toEqual(labels);
  controller.dispatch({ type: 'set-graph-settings', polarMode: true });
  expect(offered()).toEqual(['Cartesian Grid']);
  controller.dispatch({ type: 'set-graph-settings', polarMode: false, showGrid: false });
  expect(offered()).toEqual(['One Quadrant', 'X Axis Step Size:']);
});

test('Tab goes round between the button and the settings while they are open', async () => {
  const { controller, find, focused } = openSettings();
  await userEvent.keyboard('{Escape}');
  expect(focused()).toBe('Graph Settings');
  await userEvent.keyboard('{Enter}');
  // Opening with Enter moves the focus to the first control. Going back twice passes the button
  // and wraps to the last control, Degrees; two steps forward undo that.
  const visited = [focused()];
  const back = '{Shift>}{Tab}{/Shift}';
  for (const key of [back, back, '{Tab}', '{Tab}']) {
    await userEvent.keyboard(key);
    visited.push(focused());
  }
  expect(visited).toEqual([
    ...['Projector Mode', 'Graph Settings', 'Degrees', 'Graph Settings', 'Projector Mode'],
  ]);
  // The label of a hidden axis is no stop.
  controller.dispatch({ type: 'set-graph-settings', showXAxis: false });
  find('[aria-label="X-Axis"]').focus();
  await userEvent.keyboard('{Tab}');
  expect(focused()).toMatch(/^X Axis Minimum/);
});

test('no setting moves when the button for square axes comes', () => {
  const { controller, find, host } = openSettings();
  // Takes the top edge of each control and limit. The square button is left out because it exists
  // only in the second measurement and would make the lists differ in length.
  const measure = () =>
    [...host.querySelectorAll('[tabindex="0"], [data-lmr-limit]')]
      .filter((it) => !it.matches('.lmr-action-zoom-square'))
      .map((it) => it.getBoundingClientRect().top);
  const places = measure();
  controller.dispatch({ type: 'set-graph-settings', squareAxes: false });
  // Without a visible button, equal places would prove nothing.
  expect(find('.lmr-action-zoom-square').getBoundingClientRect().height).toBeGreaterThan(0);
  expect(measure()).toEqual(places);
});

test('the settings stay open for the keypad while a limit is typed, and for undo', async () => {
  const { controller, find, host } = openSettings();
  const places = ['lmr-keypad lmr-do-not-blur', 'lmr-action-undo', 'lmr-grapher'].map((name) => {
    const place = document.body.appendChild(document.createElement('div'));
    place.className = name;
    place.style.cssText = 'width: 40px; height: 40px';
    host.before(place);
    return place;
  });
  const [keypad, undo, paper] = places;
  controller.setRootElt(document.body);
  // Reports whether the click left the panel open, and opens it again if not, so that the next
  // click starts from an open panel.
  const staysOpenAfter = async (place: Element) => {
    await userEvent.click(place);
    const isOpen = controller.isGraphSettingsOpen();
    if (!isOpen) controller.dispatch({ type: 'toggle-graph-settings' });
    return isOpen;
  };
  await userEvent.click(find('[data-lmr-limit="xmin"]'));
  expect(await staysOpenAfter(keypad)).toBe(true);
  expect(await staysOpenAfter(undo)).toBe(true);
  // The same keypad closes the panel now, because the click on undo took the focus out of the
  // limit, and the keypad belongs to the panel only while a settings field has the focus.
  expect(await staysOpenAfter(keypad)).toBe(false);
  expect(await staysOpenAfter(paper)).toBe(false);
  // The event must bubble, or a listener further up than the paper would not get it.
  paper.dispatchEvent(new WheelEvent('wheel', { bubbles: true }));
  expect(controller.isGraphSettingsOpen()).toBe(false);
  controller.dispatch({ type: 'toggle-graph-settings' });
  // Now the button belongs to another calculator.
  document.body.append(undo);
  expect(await staysOpenAfter(undo)).toBe(false);
  // The undo button has moved to the body, so removing the calculator in `close` would not take it
  // along.
  for (const place of places) place.remove();
});

test('the graph follows typed limits as soon as they make sense', async () => {
  const { find, grapher, host } = openSettings();
  const marked = () =>
    [...host.querySelectorAll<HTMLElement>('.lmr-invalid')].map((it) => it.dataset.lmrLimit).join();
  await userEvent.click(find('[data-lmr-limit="xmin"]'));
  await userEvent.keyboard('12');
  // After the first key the limits are 1 and 10, which is applied. With 12 they cross, so both are
  // marked and the graph stays at 1 until the maximum becomes 5π, about 15.7.
  expect([marked(), grapher.viewport.xmin]).toEqual(['xmin,xmax', 1]);
  await userEvent.keyboard('{Tab}5pi');
  expect(marked()).toBe('');
  expect(grapher.viewport).toMatchObject({ xmin: 12, xmax: 5 * Math.PI, ymin: -10 });
});

test('long limits are shown whole', async () => {
  const { find } = openSettings();
  const limit = () => find('[data-lmr-limit="xmin"] .lmr-mf-block');
  await userEvent.click(find('[data-lmr-limit="xmin"]'));
  await userEvent.keyboard('-1234567.891{Tab}');
  // Waits until the last digits are drawn; measuring earlier could pass on a shorter text.
  await expect.poll(() => limit().textContent).toContain('891');
  expect(limit().scrollWidth).toBeLessThanOrEqual(limit().clientWidth);
});

test('in a narrow calculator, no setting leaves its box', async () => {
  const { controller, find, host } = openSettings();
  host.parentElement!.style.width = '230px';
  controller.dispatch({ type: 'set-graph-settings', showGrid: false });
  const box = find('.lmr-popover-interior');
  // Waits for the panel to follow the new width before comparing; a scroll width above the client
  // width would mean that something sticks out.
  await expect.poll(() => box.clientWidth).toBeLessThan(230);
  expect(box.scrollWidth).toBe(box.clientWidth);
});
