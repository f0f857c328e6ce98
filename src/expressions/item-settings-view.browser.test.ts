/*
 * Tries the menu of item options in a real browser, with real focus, layout and scrolling.
 * `openCurves` fills a list with rows whose evaluation state gives them an icon, and the tests
 * then open a menu either by key or by an action. What follows is judged by the page's
 * `document.activeElement`, by the controller's focus location, or by whether the menu is still in
 * the page. The list is closed after each test, so that focus and an open menu do not reach the
 * next one.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { ItemMenu } from '#graphing-calc/models/list';
import { closeList, openList, sliderState } from './test-list';

afterEach(closeList);

/**
 * Waits for a real frame of the browser, since scroll events arrive with the frames.
 */
const nextFrame = () => new Promise(requestAnimationFrame);
const openByKey = '{Control>}{Shift>}O{/Shift}{/Control}';

/**
 * Makes `count` rows of `x` with the ids '1', '2' and so on. A row has its icon only through the
 * state answered here, and without an icon no menu can open.
 */
function openCurves(count = 1, options = {}) {
  const list = openList(Array(count).fill('x'), options);
  for (let id = 1; id <= count; id++) {
    list.answer(String(id), { is_graphable: true, expression_type: 'X_OR_Y' });
  }
  // Leaves the keyboard focus where it is, unlike `openByKey`, which leads it into the menu.
  const openByMouse = (id: string, type: 'expression' | 'slider' = 'expression') => {
    const menu: ItemMenu = { type, model: list.get('expression', id) };
    list.controller.dispatch({ type: 'toggle-item-settings-menu', menu });
  };
  return { ...list, openByMouse, isOpen: () => list.find('.lmr-options-menu') !== null };
}

test('from the keyboard, Tab goes round between the icon and the menu, and Escape leads back', async () => {
  const { find, isOpen } = openCurves();
  await userEvent.click(find('.lmr-expression-math-field'));
  await userEvent.keyboard(openByKey);
  const visited: (string | null)[] = [];
  const visit = async (key: string, times: number) => {
    for (let press = 0; press < times; press++) {
      await userEvent.keyboard(key);
      const focused = document.activeElement!;
      visited.push(focused.getAttribute('aria-label'));
    }
  };
  const back = '{Shift>}{Tab}{/Shift}';
  // The key has already put the focus on 'Lines visible', so the first Tab goes on to the opacity.
  // Five steps back from 'Solid' pass the first control, then the icon ('Hide Options'), and enter
  // again at the last control, 'gray'. Two steps forward cross the icon to the first control.
  await visit('{Tab}', 3);
  await visit(back, 5);
  await visit('{Tab}', 2);
  expect(visited).toEqual([
    ...['Line Opacity:, default 0.7', 'Line Thickness (px), default 2.5', 'Solid'],
    ...['Line Thickness (px), default 2.5', 'Line Opacity:, default 0.7', 'Lines visible'],
    ...['Hide Options', 'gray'],
    ...['Hide Options', 'Lines visible'],
  ]);
  await userEvent.keyboard('{Escape}');
  expect(isOpen()).toBe(false);
  // Opened from the formula, the menu gives the focus back to the formula.
  expect(find('.lmr-expression-math-field').contains(document.activeElement)).toBe(true);
});

test('a slow press on the icon opens the menu and hides nothing, though the hand trembles', async () => {
  const { find, isOpen } = openCurves();
  const icon = find('.lmr-circular-icon');
  const { left, top } = icon.getBoundingClientRect();
  const mouse = (type: string, y: number) => {
    const place = { clientX: left + 10, clientY: top + y };
    icon.dispatchEvent(new MouseEvent(type, { bubbles: true, ...place }));
  };
  // The pointer moves by one pixel and is held for 550 ms, which must count as a hold in spite of
  // the move.
  mouse('mousedown', 10);
  mouse('mousemove', 11);
  await new Promise((resolve) => setTimeout(resolve, 550));
  mouse('mouseup', 11);
  expect([isOpen(), icon.matches('.lmr-hidden')]).toEqual([true, false]);
});

test.for<[row: string, focused: string, state: EvaluationState]>([
  ['a=3', 'Loop forwards and backwards', sliderState('a=3')],
  ['y=3', 'Lines visible', sliderState('y=3', { is_graphable: true, expression_type: 'X_OR_Y' })],
  // Without an icon there is no menu.
  ['L=[3]', 'Expression 1', {}],
])('in the row %s, the key for menus leads to "%s"', async ([row, name, state]) => {
  const { answer, find } = openList([row]);
  answer('1', state);
  await userEvent.click(find('.lmr-expression-math-field'));
  await userEvent.keyboard(openByKey);
  // A slider's menu begins with its loop mode and a curve's with the visibility of its lines. For
  // the list `L=[3]` the focus stays in the formula.
  expect(document.activeElement!.getAttribute('aria-label')).toContain(name);
});

test('a menu that goes with its icon leaves the keyboard in the row', async () => {
  const { answer, controller, find, isOpen } = openCurves();
  await userEvent.click(find('.lmr-expression-math-field'));
  await userEvent.keyboard(openByKey);
  // The empty state takes the icon away while the focus is inside the menu. The render lets the
  // view notice it.
  answer('1', {});
  controller.dispatch({ type: 'render' });
  expect(isOpen()).toBe(false);
  expect(find('.lmr-expression-math-field').contains(document.activeElement)).toBe(true);
});

test('Escape leads from the menu of a column back to its icon', async () => {
  const columns = [
    { id: 'x', latex: 'x_{1}', values: ['1'] },
    { id: 'y', latex: 'y_{1}', values: ['2'] },
  ];
  const { controller, find } = openList([{ type: 'table', columns } as never]);
  controller.dispatch({ type: 'set-edit-list-mode', isEditListMode: true });
  const icon = find('.lmr-circular-icon-container');
  icon.focus();
  // Enter opens the menu from the icon and the Tabs end inside it. On Escape the focus has to move
  // before the menu is removed, or it would be lost with the focused control.
  await userEvent.keyboard('{Enter}{Tab}{Tab}');
  expect(find('.lmr-options-menu').contains(document.activeElement)).toBe(true);
  await userEvent.keyboard('{Escape}');
  expect([find('.lmr-options-menu'), document.activeElement]).toEqual([null, icon]);
});

test('Tab inside a fraction leads out of it and not out of the field', async () => {
  const { find, get, openByMouse } = openCurves();
  openByMouse('1');
  await userEvent.click(find('[data-lmr-label="line-width"]'));
  // The slash makes a fraction and 2 goes below it. If Tab left the field here, `+3` would not
  // land behind the fraction.
  await userEvent.keyboard('1/2{Tab}+3');
  expect(get('expression', '1').lineWidth).toBe('\\frac{1}{2}+3');
});

test.for<[place: string, stays: boolean]>([
  ['.lmr-options-menu .lmr-title', true],
  ['.lmr-keypad', true],
  ['.lmr-expression-top-bar', false],
])('after a press on %s the menu is open: %s', async ([place, stays]) => {
  const { controller, find, host, isOpen, openByMouse } = openCurves();
  const keypad = host.appendChild(document.createElement('div'));
  // The first class is one that the menu's `companions` name, so a press on this box is not a
  // press elsewhere.
  keypad.className = 'lmr-keypad lmr-do-not-blur';
  keypad.style.cssText = 'position: absolute; bottom: 0; width: 99px; height: 99px';
  openByMouse('1');
  expect(find('.lmr-options-menu').contains(document.activeElement)).toBe(false);
  await userEvent.click(find('[data-lmr-label="line-opacity"]'));
  expect(controller.needsFakeKeypad()).toBe(true);
  await userEvent.click(find(place));
  expect(isOpen()).toBe(stays);
  // A field that is gone must not keep the keypad open.
  const { type } = controller.getFocusLocation() ?? {};
  // The three places give three outcomes: the title keeps the menu but not the field's focus, the
  // keypad keeps both, the top bar keeps neither. With nothing focused `type` is undefined.
  expect(type === 'expression-menu').toBe(stays && place === '.lmr-keypad');
});

test('one menu is open at a time, and closes when the list scrolls', async () => {
  const { find, findAll, isOpen, openByMouse, takeActions, controller } = openCurves(20);
  // Row 1 comes twice but not in succession, so each call has to replace the menu of another row.
  for (const id of ['1', '2', '1', '3']) openByMouse(id);
  expect(findAll('.lmr-options-menu').length).toBe(1);
  expect(controller.getOpenItemMenu()?.model.id).toBe('3');
  // Empties the record of actions, so that the last check sees only what the scrolling caused.
  takeActions();
  // Scrolling that comes with the opening is no wish of the user.
  find('.lmr-exppanel').scrollTop = 10;
  for (let frame = 0; frame < 3; frame++) await nextFrame();
  expect(isOpen()).toBe(true);
  // By now the menu listens for scrolling, which it begins a frame after it opens. The height of
  // the panel is unchanged, so this counts as the user's own scrolling.
  find('.lmr-exppanel').scrollTop = 20;
  for (let frame = 0; frame < 3; frame++) await nextFrame();
  expect(isOpen()).toBe(false);
  expect(takeActions().map(({ type }) => type)).toEqual(['close-item-settings-menu']);
});

test('a menu stands beside its icon, and moves up where the list ends', () => {
  const { answer, find, host, openByMouse } = openCurves(9);
  answer('1', sliderState('a=1'));
  const center = (element: Element) => {
    const { top, height } = element.getBoundingClientRect();
    return top + height / 2;
  };
  // Row 8 is so near the end of the list that its menu has to move up, while its triangle must
  // still point at the icon within 1.5 px.
  for (const id of ['1', '2', '8']) {
    openByMouse(id, id === '1' ? 'slider' : 'expression');
    const icon = host.querySelector(`[model-id="${id}"]`)!;
    expect(Math.abs(center(find('.lmr-triangle')) - center(icon))).toBeLessThan(1.5);
    const { bottom } = find('.lmr-options-menu').getBoundingClientRect();
    expect(bottom).toBeLessThanOrEqual(600);
  }
});
