/*
 * Checks how the area of a calculator is divided, by giving a whole controller a size through its
 * actions and reading the computed rectangles. No page is laid out, so the results follow from the
 * size, the options and the actions alone. The expected pixels come from the constants and
 * formulas of the layout code, and have to change together with them.
 */
import { expect, test } from 'vitest';
import { makeCalculator } from './test-calculator';

/**
 * The root element, the lookup and the update of the shells are replaced before the first
 * dispatch, so that resizing needs no real elements.
 */
function open([width, height]: number[], options?: object) {
  const { controller } = makeCalculator([{ type: 'expression', id: '1' }], options);
  controller.rootElt = {} as HTMLElement;
  controller.find$ = () => ({ first: () => [] }) as unknown as JQuery;
  controller.updateRenderShellsAfterDispatch = () => {};
  controller.dispatch({ type: 'ui/container-resized', size: { width, height } });
  return controller;
}

// Without a wish the width is 0.2 * width + 160, kept within 280 and 500: 1000 gives 360, 500
// gives 260 and so 280. At 1000 by 645 the square leaves 355, within 10 of 360, so 355 wins. A
// wish of 1100 in 1200 is cut to 1000, which leaves the paper 200.
test.for<[size: number[], userWidth: number | undefined, listWidth: number]>([
  [[0, 0], undefined, 356],
  [[1000, 700], undefined, 360],
  [[1000, 645], undefined, 355],
  [[500, 900], undefined, 280],
  [[2000, 900], undefined, 500],
  [[1200, 700], 100, 280],
  [[1200, 700], 1100, 1000],
  [[470, 900], 400, 280],
])('in an area of %j, with a wish for %s, the list is %i wide', ([size, userWidth, listWidth]) => {
  const controller = open(size);
  if (userWidth !== undefined) {
    controller.dispatch({ type: 'resize-exp-list', expListWidth: userWidth });
  }
  expect(controller.getExpListWidth()).toBe(listWidth);
});

test('the list stands beside the graph paper, or below it where the area is narrow', () => {
  const wide = open([1000, 700]);
  expect(wide.computeMajorLayout()).toEqual({
    list: { left: 0, top: 0, width: 360, height: 700 },
    grapher: { left: 360, top: 0, width: 640, height: 700 },
    keypad: { left: 0, top: 700, width: 1000, height: 169 },
  });
  // The list takes 58 percent of the height: 0.58 * 700 = 406, which leaves 294 for the paper.
  const narrow = open([449, 700]);
  expect(narrow.computeMajorLayout()).toMatchObject({
    list: { left: 0, top: 294, width: 449, height: 406 },
    grapher: { left: 0, top: 0, width: 449, height: 294 },
  });
  for (const controller of [wide, narrow]) {
    controller.dispatch({ type: 'hide-expressions-list', focusShowIcon: true });
  }
  // A hidden list keeps its size and only moves outside the area, while the paper takes all of it.
  expect(wide.computeMajorLayout()).toMatchObject({
    list: { left: -360, width: 360 },
    grapher: { left: 0, width: 1000 },
  });
  expect(narrow.computeMajorLayout()).toMatchObject({
    list: { top: 700, height: 406 },
    grapher: { top: 0, height: 700 },
  });
});

test('the keypad covers the graph paper and shortens the list', () => {
  const controller = open([1000, 700], { projectorMode: true });
  controller.dispatch({ type: 'move-focus-to-item', id: '1' });
  controller.dispatch({ type: 'keypad/set-minimized', minimized: false });
  // In projector mode the keypad is 193 high, so the list shrinks to 700 - 193 = 507 and the paper
  // keeps its 700.
  expect(controller.computeMajorLayout()).toMatchObject({
    list: { top: 0, height: 507 },
    grapher: { height: 700 },
    keypad: { top: 507, height: 193 },
  });
});

test('without a list or without graph paper the other one takes the whole area', () => {
  const whole = { left: 0, top: 0, width: 1000, height: 700 };
  expect(open([1000, 700], { expressions: false }).computeMajorLayout().grapher).toEqual(whole);
  expect(open([1000, 700], { graphpaper: false }).computeMajorLayout().list).toEqual(whole);
});
