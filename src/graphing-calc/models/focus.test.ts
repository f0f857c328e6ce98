/*
 * Checks where the focus may go in a list of a curve, a slider, a table and an image, and what
 * moving it does to the selection and to a playing slider. Each case opens its own calculator,
 * gives it hand-made engine answers and dispatches events as the interface would. It then reads
 * the focus back from the controller, where a location that does not exist shows up as undefined.
 * The answers matter, because whether a thumb is there depends on what the engine said about the
 * row.
 */
import { expect, test } from 'vitest';
import { makeCalculator } from '#main/controller/test-calculator';
import { type FocusLocation, type FocusPlace, findWay } from './focus';

const values = ['1', '2', '3'];
const items = [
  { type: 'expression', id: 'curve', latex: 'y=x' },
  { type: 'expression', id: 'slider', latex: 'a=1', label: 'a', editableLabelMode: 'TEXT' },
  {
    type: 'table',
    id: 'table',
    columns: [
      { id: 'x', latex: 'x', values },
      { id: 'y', latex: 'x^2', values },
    ],
  },
  { type: 'image', id: 'image', image_url: '' },
] as const;

/**
 * Clones the shared rows, so that no case sees the changes of another.
 */
function open(options?: object) {
  const calculator = makeCalculator(structuredClone(items) as never, options);
  const { controller, answer } = calculator;
  answer('curve', { expression_type: 'X_OR_Y', is_graphable: true });
  // All three limits start out valid; a case overrides single flags to make the slider wrong.
  const valid = { slider_min_valid: true, slider_max_valid: true, slider_step_valid: true };
  const slider = { is_slider: true, assignment: 'a', constant_value: 1, ...valid };
  answer('slider', slider);
  answer('table', {
    column_data: [
      { values: [1, 2, 3], dependent: false },
      { values: [1, 4, 9], dependent: true },
    ] as never,
  });
  // Returns the focus that results, not the one asked for, so a refused location can be told from
  // an accepted one.
  const focus = (location?: FocusLocation) => {
    controller.dispatch({ type: 'set-focus-location', location });
    return controller.getFocusLocation();
  };
  return { ...calculator, focus, slider };
}

test('focusing a control selects its item and stops its slider, unless it stands apart', () => {
  const { controller, get, focus } = open();
  const getSelected = () => controller.getSelectedItem()?.id;
  const play = () =>
    controller.dispatch({ type: 'set-slider-isplaying', id: 'slider', isPlaying: true });
  // The curve is selected before the slider starts, so a change of selection or a stopped slider
  // can only come from the steps that follow.
  focus({ type: 'expression', id: 'curve' });
  play();
  focus({ type: 'editable-label', id: 'slider' });
  // The label stands apart: the curve stays selected and the slider plays on.
  expect([getSelected(), get('expression', 'slider').slider.isPlaying]).toEqual(['curve', true]);
  focus({ type: 'expression-menu', id: 'slider', location: 'start' });
  // The menu clears the selection without selecting its own row, and still does not stop the
  // slider.
  expect([getSelected(), get('expression', 'slider').slider.isPlaying]).toEqual([undefined, true]);
  focus({ type: 'slider-thumb', id: 'slider' });
  expect([getSelected(), get('expression', 'slider').slider.isPlaying]).toEqual(['slider', false]);
});

// Leaving the field happens before the engine has judged the new limit, so the focus first moves
// to the thumb and is fetched back by the answer.
test('the focus stays in the limits of a slider until they are valid', () => {
  const { controller, answer, focus, slider } = open();
  const thumb = { type: 'slider-thumb', id: 'slider' } as const;
  const max = { type: 'slider-limit', id: 'slider', location: 'max' } as const;
  controller.dispatch({ type: 'set-slider-maxlatex', id: 'slider', latex: '-20' });
  // The engine answers after the key that left the field. A maximum below the minimum makes both wrong.
  focus(thumb);
  answer('slider', { ...slider, slider_min_valid: false, slider_max_valid: false });
  // Both limits are reported wrong, yet the focus returns to the maximum, the one that was changed
  // last.
  expect(controller.getFocusLocation()).toEqual(max);
  // Enter leads nowhere while the limits are wrong; once an answer calls them valid it leads on to
  // the thumb.
  expect(findWay(controller, 'Enter')).toBeUndefined();
  answer('slider', slider);
  expect(findWay(controller, 'Enter')).toEqual(thumb);
});

// A blur names the field that lost the focus. If the focus is already in another field, clearing
// it would take it from the new one, so only a blur for the current location counts.
test('a late blur leaves the focus where it went', () => {
  const { controller, focus } = open();
  focus({ type: 'slider-limit', id: 'slider', location: 'max' });
  const late = { type: 'slider-limit', id: 'slider', location: 'min' } as const;
  controller.dispatch({ type: 'blur-focus-location', location: late });
  expect(controller.getFocusLocation()).toMatchObject({ location: 'max' });
  controller.dispatch({ type: 'blur-focus-location', location: { ...late, location: 'max' } });
  expect(controller.getFocusLocation()).toBeUndefined();
});

// Row 0 holds the headers, rows 1 to 3 the three values, and row 4 is the empty row below them.
// With no place given, the focus goes to the first value, not to the header.
test.for<[where: FocusPlace | undefined, row: number]>([
  [undefined, 1],
  ['start', 0],
  ['end', 4],
  [{ location: 'cell', row: 2, column: 0 }, 2],
])('moving to a table with %j focuses row %i', ([where, row]) => {
  const { controller } = open();
  controller.dispatch({ type: 'move-focus-to-item', id: 'table', where });
  const location = { row, column: 0 };
  expect(controller.getFocusLocation()).toEqual({ type: 'table', id: 'table', location });
});

// The two are separate state: the focus is lost, but the curve stays selected.
test('moving to an unknown item clears the focus and keeps the selection', () => {
  const { controller, focus } = open();
  focus({ type: 'expression', id: 'curve' });
  controller.dispatch({ type: 'move-focus-to-item', id: 'gone' });
  expect([controller.getFocusLocation(), controller.getSelectedItem()?.id]).toEqual([
    undefined,
    'curve',
  ]);
});

const cell = (row: number, column = 0): FocusLocation => ({
  type: 'table',
  id: 'table',
  location: { row, column },
});

// The third entry is given only for locations that exist. Several are absent because of the state,
// not the kind of row: the curve has no thumb because it is no slider, and `xmin` needs the
// settings panel to be open. In the table, row 4 can still be typed into, while row 5 and column 3
// lie outside.
test.for<[FocusLocation, isThere: boolean, takesMath?: boolean]>([
  [{ type: 'expression', id: 'curve' }, true, true],
  [{ type: 'readonly-expression', id: 'curve' }, false],
  [{ type: 'expression', id: 'table' }, false],
  [{ type: 'slider-limit', id: 'slider', location: 'min' }, true, true],
  [{ type: 'slider-thumb', id: 'slider' }, true, false],
  [{ type: 'slider-thumb', id: 'curve' }, false],
  [{ type: 'domain-limit', id: 'curve', location: 'min' }, false],
  [{ type: 'braille-output', id: 'curve' }, false],
  [{ type: 'editable-label', id: 'slider' }, true, false],
  [{ type: 'editable-label', id: 'curve' }, false],
  [{ type: 'expression-menu', id: 'curve', location: 'linewidth' }, true, true],
  [{ type: 'expression-menu', id: 'image', location: 'start' }, true, false],
  [{ type: 'expression-menu', id: 'image', location: 'linewidth' }, false],
  [
    { type: 'clickableinfo-rule', id: 'curve', location: { ruleId: '1', prop: 'expression' } },
    false,
  ],
  [cell(4, 1), true, true],
  [cell(0, 1), true, true],
  [cell(4), true, true],
  [cell(5), false],
  [cell(1, 3), false],
  [{ type: 'table-container', id: 'table' }, false],
  [{ type: 'image', id: 'image', location: 'name' }, true, false],
  [{ type: 'image', id: 'image', location: 'width' }, true, true],
  [{ type: 'image-icon', id: 'image' }, false],
  [{ type: 'change-image-btn', id: 'image' }, false],
  [{ type: 'settings', location: 'icon' }, true, false],
  [{ type: 'settings', location: 'xmin' }, false],
  [{ type: 'add-item-btn' }, true, false],
  [{ type: 'add-table-btn' }, false],
  [{ type: 'search-expressions' }, false],
])('whether %j is there and takes math from the keypad', ([location, isThere, takesMath]) => {
  const { controller, focus } = open();
  expect(focus(location)).toEqual(isThere ? location : undefined);
  // A refused location leaves no focus, so there is nothing to ask about the keypad.
  if (isThere) expect(controller.needsFakeKeypad()).toBe(takesMath);
});

test('controls that depend on a panel or a mode lose the focus with it', () => {
  const { controller, focus } = open();
  controller.dispatch({ type: 'toggle-graph-settings' });
  // The same kind of field is refused while the panel is closed, so this shows that the focus
  // depends on the panel.
  expect(focus({ type: 'settings', location: 'ymax' })).toBeDefined();
  controller.dispatch({ type: 'close-graph-settings' });
  expect(controller.getFocusLocation()).toBeUndefined();

  const isEditListMode = true;
  controller.dispatch({ type: 'set-edit-list-mode', isEditListMode, focusExpressionList: true });
  // In this mode a row takes the focus as a whole, under a type of its own that is refused outside
  // the mode.
  expect(controller.getFocusLocation()).toEqual({ type: 'readonly-expression', id: 'curve' });
  controller.dispatch({ type: 'move-focus-to-item', id: 'table', where: 'end' });
  // Even with the place "end" no cell is focused, because the table too is focused as a whole
  // here.
  expect(controller.getFocusLocation()).toEqual({ type: 'table-container', id: 'table' });
  controller.dispatch({ type: 'set-edit-list-mode', isEditListMode: false });
  // The container exists only in that mode, so leaving the mode clears the focus instead of moving
  // it into a cell.
  expect(controller.getFocusLocation()).toBeUndefined();
});

test('the menu of a column leaves the focus to its table', () => {
  const { controller, get, focus } = open();
  const [model] = get('table', 'table').columnModels;
  const focusWithMenu = (location: FocusLocation) => {
    // Opens the menu again before each attempt, so that both start from the same state whatever
    // the first one did.
    controller.listModel.openItemMenu = { type: 'table-column', model };
    return focus(location);
  };
  // The location carries the id of the column, not of the table. It is accepted because the open
  // menu belongs to that column.
  expect(focusWithMenu({ type: 'expression-menu', id: model.id, location: 'start' })).toBeDefined();
  // While the menu of a column is open, an expression that could otherwise take the focus is
  // refused.
  expect(focusWithMenu({ type: 'expression', id: 'curve' })).toBeUndefined();
});

// Opening the keypad needs a field that takes math. A thumb does not, so the focus moves to the
// expression of the same row.
test('the keypad finds an expression to type into, or makes one', () => {
  const { controller, focus } = open();
  const press = () => {
    controller.dispatch({ type: 'keypad/set-minimized', minimized: false });
    return controller.getFocusLocation();
  };
  focus({ type: 'slider-thumb', id: 'slider' });
  expect(press()).toEqual({ type: 'expression', id: 'slider' });

  controller.dispatch({ type: 'set-none-selected' });
  // Replaces the answer about what is on screen, so the result does not depend on a layout. A
  // table is no expression to type into.
  controller.getFirstFullyVisibleItem = () => controller.getItemModel('table');
  // The four rows have the indexes 0 to 3, so the new expression stands at the end of the list,
  // not next to the table.
  expect(press()).toEqual({ type: 'expression', id: controller.getItemModelByIndex(4)?.id });

  controller.dispatch({ type: 'set-none-selected' });
  expect(press()).toMatchObject({ type: 'expression' });
  // Four rows and the one made before: the second press found an expression and added none.
  expect(controller.getItemCount()).toBe(5);
});
