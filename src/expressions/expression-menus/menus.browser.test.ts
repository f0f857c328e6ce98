/*
 * Drives the style menus in a real browser, with the engine's part played by the tests themselves.
 * Most tests go through openMenu, which opens a list, supplies an evaluation for item '1' and
 * opens its menu if it is an expression. They then click and type as a user would, and read the
 * result from the page, the model or the recorded actions. Ids follow the order of the items,
 * starting from '1', and an evaluation has to be supplied before the parts of a menu that depend
 * on it can be expected.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { ItemState } from '#core/graphing-calc/json/state';
import type { EvaluationState, MoveStrategy } from '#core/math/evaluation-state-record';
import type { ItemMenu } from '#graphing-calc/models/list';
import { closeList, openList, sliderState } from '../test-list';

afterEach(closeList);

/**
 * One entry stands for each coordinate, so this point is free in both. Other tests build on it:
 * one puts 'none' in the second place, and the image uses the pair twice.
 */
const movable: MoveStrategy = [
  { type: 'updateCoordinate', inputString: '1' },
  { type: 'updateCoordinate', inputString: '2' },
];

function openMenu(
  items: Parameters<typeof openList>[0],
  state: EvaluationState = {},
  options: Parameters<typeof openList>[1] = {},
) {
  const list = openList(items, options);
  // The given state is spread last, so a test can override the graphable curve assumed here.
  list.answer('1', { is_graphable: true, expression_type: 'X_OR_Y', ...state });
  const open = (menu: ItemMenu) => {
    list.controller.dispatch({ type: 'toggle-item-settings-menu', menu });
    // Taking the actions here throws away the one that opened the menu, so a later takeActions
    // shows only what the test itself caused.
    list.takeActions();
  };
  const item = list.controller.getItemModel('1');
  // Tables and images get no menu here. Their tests call open themselves, once they have supplied
  // an evaluation and picked the model or column.
  if (item?.type === 'expression') open({ type: 'expression', model: item });
  const field = (label: string) => list.find(`[data-lmr-label="${label}"]`);
  return {
    ...list,
    open,
    field,
    placeholder: (label: string) => field(label).previousElementSibling?.textContent,
    press: (label: string) => userEvent.click(list.find(`[aria-label="${label}"]`)),
    // Colours, styles and the label dial all mark their choice with aria-pressed, so this list can
    // mix labels from several controls.
    pressed: () =>
      list.findAll('.lmr-options-menu [aria-pressed="true"]').map((it) => it.ariaLabel),
  };
}

/**
 * The click gives the field the focus that the keyboard needs. Braces and square brackets in the
 * text are read as key names, as '{End}' is, and not typed literally.
 */
const type = async (field: Element, text: string) => {
  await userEvent.click(field);
  await userEvent.keyboard(text);
};

type Drawn = NonNullable<EvaluationState['expression_type']>;

// A plus marks what is open, a star where the colours are.
test.for<[kind: string, drawn: Drawn, shown: string, state?: EvaluationState, item?: object]>([
  ['a curve', 'X_OR_Y', 'Lines+*'],
  ['a hidden curve', 'X_OR_Y', 'Lines-', {}, { hidden: true }],
  ['a parametric curve', 'PARAMETRIC', 'Lines+* Fill-'],
  ['a polygon without lines', 'POLYGON', 'Lines- Fill+*', {}, { lines: false }],
  ['an inequality', 'IMPLICIT', 'Lines+* Fill+', { is_inequality: true }],
  ['a polar inequality', 'POLAR', 'Lines+*', { is_inequality: true }],
  ['a list of points', 'POINT_LIST', 'Points+* Label- Lines-'],
  ['a fixed point', 'SINGLE_POINT', 'Points+* Label-'],
  ['a movable point', 'SINGLE_POINT', 'Points+* Label- Drag+', { move_strategy: movable }],
  ['a hidden point', 'SINGLE_POINT', 'Points- Label+*', {}, { hidden: true, showLabel: true }],
  ['a regression', 'X_OR_Y', '+*', { is_regression: true }],
  ['a histogram', 'HISTOGRAM', '+*', {}, { latex: '\\operatorname{histogram}\\left(L\\right)' }],
])('%s of type %s has the sections %s', ([, expression_type, shown, state, item]) => {
  // The first entry of a row only names the test and is skipped. State and item may be left out,
  // as spreading undefined adds nothing.
  const { findAll } = openMenu(
    [{ latex: 'x', ...item } as Partial<ItemState>],
    { expression_type, ...state },
    { distributions: true },
  );
  const sections = findAll('.lmr-menu-section').map((section) => {
    // A section counts as open if it has content or a colour picker, since either may stand alone.
    // One with the title 'Lines' and both gives 'Lines+*'; a section without a title, as for a
    // regression, gives just '+*'.
    const isOpen = section.querySelector('.lmr-menu-content, .lmr-color-picker');
    const hasColors = section.querySelector('.lmr-color-picker');
    const title = section.querySelector('.lmr-title')?.textContent ?? '';
    return title + (isOpen ? '+' : '-') + (hasColors ? '*' : '');
  });
  expect(sections.join(' ')).toBe(shown);
});

test('values are formulas, and what the engine refuses is marked', async () => {
  const { answer, field, get, placeholder, takeActions } = openMenu(['x']);
  const width = field('line-width');
  expect([placeholder('line-opacity'), placeholder('line-width')]).toEqual(['0.7', '2.5']);
  await type(width, 'a+1');
  expect(get('expression', '1').lineWidth).toBe('a+1');
  // The field itself accepts any text. Only this evaluation, with line_width_valid set to false,
  // makes it show as invalid.
  answer('1', { is_graphable: true, expression_type: 'X_OR_Y', line_width_valid: false });
  expect(width.classList.contains('lmr-invalid')).toBe(true);
  // Empties the record, so that the check at the end sees only the actions caused by the key
  // presses that follow.
  takeActions();
  // Typing the same text again, over the selected one, changes nothing at its end.
  await userEvent.keyboard('{End}{ArrowLeft}{End}');
  expect(takeActions()).toEqual([]);
});

test('styles, switches and colours change the expression', async () => {
  const { get, press, takeActions } = openMenu([{ latex: 'x', hidden: false }], {
    expression_type: 'PARAMETRIC',
  });
  const model = get('expression', '1');
  // Five presses are expected to give four actions: choosing 'Dotted' a second time sends nothing,
  // because the style is already set.
  for (const label of ['Dotted', 'Dotted', 'green', 'Fill visible', 'Lines visible']) {
    await press(label);
  }
  expect(takeActions().map(({ type }) => type)).toEqual([
    ...['set-item-linestyle', 'set-item-color', 'set-item-fill', 'set-item-lines'],
  ]);
  // Fill starts closed for a parametric curve and lines start open, so the same kind of switch
  // ends at true for one and false for the other.
  const { color, fill, lines, lineStyle } = model;
  expect([lineStyle, color, fill, lines]).toEqual(['DOTTED', '#388c46', true, false]);
});

test('a column has sections and values of its own', async () => {
  const table = {
    type: 'table',
    columns: [
      { id: 'a', latex: 'x_1', values: ['1'] },
      { id: 'b', latex: 'y_1', values: ['2'] },
    ],
  } as Partial<ItemState>;
  const { answer, find, field, get, open, press } = openMenu([table]);
  const data = { dependent: false, discrete: false, values: [1] };
  // The entries follow the order of the columns. The second belongs to y_1, the column opened
  // below, and marks its size as invalid but its opacity as valid.
  const column_data = [data, { ...data, point_opacity_valid: true, point_size_valid: false }];
  answer('1', { column_data });
  const column = get('table', '1').columnModels[1];
  open({ type: 'table-column', model: column });
  expect(field('point-size').classList.contains('lmr-invalid')).toBe(true);
  expect(field('point-opacity').classList.contains('lmr-invalid')).toBe(false);
  await type(field('point-opacity'), '0.5');
  await press('Cross');
  await press('purple');
  await press('Lines visible');
  await press('Drag Enabled');
  // Points that can be dragged have a size and a look of their own.
  expect([field('point-size'), find('[aria-label="Cross"]')]).toEqual([null, null]);
  await press('Y');
  // The cross is still stored although the choice of styles has gone from the menu: making points
  // draggable hides the setting without erasing it.
  expect(column).toMatchObject({
    pointOpacity: '0.5',
    pointStyle: 'CROSS',
    color: '#6042a6',
    lines: true,
    dragMode: 'Y',
  });
  // Hiding the points also ends dragging, so the mode falls from 'Y' back to 'NONE'.
  await press('Points visible');
  expect([column.points, column.dragMode]).toEqual([false, 'NONE']);
});

test('a point can only be dragged where its definition leaves it free', async () => {
  const state = { expression_type: 'SINGLE_POINT', is_graphable: true } as const;
  // In '(a,1)' the first coordinate can be updated by dragging and the second cannot, which leaves
  // X as the one mode to reach with the keyboard.
  const move_strategy: MoveStrategy = [movable[0], { type: 'none', inputString: '' }];
  const { find, findAll, get, press } = openMenu(['(a,1)'], { ...state, move_strategy });
  const reachable = findAll('.lmr-drag-mode[tabindex="0"]').map((it) => it.ariaLabel);
  expect(reachable).toEqual(['X']);
  // Pressing a mode that the point does not allow must change nothing, so the mode is still 'AUTO'
  // afterwards.
  await press('X and Y');
  expect(get('expression', '1').dragMode).toBe('AUTO');
  await press('Drag Enabled');
  expect(find('.lmr-drag-mode')).toBeNull();
  // Switching dragging off removes the modes. Switched on again, the control marks X, the one
  // direction that the definition permits.
  await press('Drag Enabled');
  expect(find('.lmr-drag-mode[aria-checked="true"]').ariaLabel).toBe('X');
});

test('colours that the user has named once are offered beside the palette', async () => {
  // C and c_1 to c_6 are named once, which makes the seven tiles expected below. D is defined
  // twice and is left out.
  const names = ['C', 'c_1', 'c_2', 'c_3', 'c_4', 'c_5', 'c_6', 'D', 'D'];
  const { answer, findAll, get, press, pressed } = openMenu(['x', ...names]);
  for (const [index, assignment] of names.entries()) {
    // Item '1' is the curve, so the name at index 0 belongs to item '2'. The names all get the
    // same colour value; when c_{3} is pressed, a single tile must be marked, so tiles are told
    // apart by name and not by colour.
    answer(`${index + 2}`, { assignment, rgb_value: '#c74440' });
  }
  const [, custom] = findAll('.lmr-color-tiles');
  expect([custom.children.length, custom.querySelectorAll('.lmr-color-tile').length]).toEqual([
    12, 7,
  ]);
  expect(pressed()).toEqual(['red']);
  await press('c_{3}');
  expect(get('expression', '1').colorLatex).toBe('c_{3}');
  expect(pressed()).toEqual(['c_{3}']);
  // Choosing from the palette must take the mark away from the named colour, so that one choice is
  // shown at a time.
  await press('blue');
  expect(pressed()).toEqual(['blue']);
});

test('the dial places the label and turns with it', async () => {
  const point = { latex: '(1,2)', showLabel: true, label: 'P' };
  const state = { expression_type: 'SINGLE_POINT', is_graphable: true } as const;
  const { answer, find, get, placeholder, field, press, pressed } = openMenu([point], state);
  const model = get('expression', '1');
  // The colour picker marks its chosen tile in the same way as the dial marks its button, so 'red'
  // is removed to leave the placements.
  const placements = () => pressed().filter((label) => label !== 'red');
  // With nothing chosen, no button looks chosen while the point itself is seen.
  expect(find('.lmr-label-orientation-btn.lmr-selected')).toBeNull();
  await press('Above Right');
  expect([model.labelOrientation, placements()]).toEqual(['above_right', ['Above Right']]);
  await press('Above Right');
  expect(model.labelOrientation).toBe('default');

  answer('1', { ...state, label_angle_value: Math.PI / 2 });
  const centre = find('[aria-label="Default"]').getBoundingClientRect();
  // The turn may not show at once, so the check is repeated until it passes. A precision of 0
  // accepts a difference of less than half a pixel.
  await vi.waitFor(() => {
    const above = find('[aria-label="Above"]').getBoundingClientRect();
    expect(above.left).toBeCloseTo(centre.right, 0);
    expect(above.top).toBeCloseTo(centre.top, 0);
  });

  expect(placeholder('label-size')).toBe('1');
  // The letters arrive one by one, and the text is converted once they spell the whole word.
  await type(field('label-size'), 'large');
  expect(model.labelSize).toBe('1.35');
});

test('a label is outlined, shown on hover or edited, as far as these go together', async () => {
  const point = { latex: '(1,2)', showLabel: true, label: '`a`' };
  const state = { expression_type: 'SINGLE_POINT' } as const;
  const { find, findAll, get, press } = openMenu([point], state, { advancedStyling: true });
  const ticked = () =>
    findAll('.lmr-options-menu .lmr-checkbox[aria-checked="true"]').map((it) => it.ariaLabel);
  expect(ticked()).toEqual(['Text outline']);
  await press('Interactive Label');
  expect(ticked()).toEqual(['Text outline', 'Interactive Label']);
  await press('Editable');
  // The outline's tick disappears because it is worked out from the editable mode, and the last
  // check confirms that its box is disabled as well.
  expect(ticked()).toEqual(['Editable']);
  expect(get('expression', '1').editableLabelMode).toBe('MATH');
  expect(find('[aria-label="Text outline"]').ariaDisabled).toBe('true');
});

test('a slider plays at the next of the speeds on offer', async () => {
  const { answer, controller, find, get } = openList(['a=1']);
  answer('1', sliderState('a=1'));
  const model = get('expression', '1');
  controller.dispatch({ type: 'toggle-item-settings-menu', menu: { type: 'slider', model } });
  const seen: (string | null)[] = [];
  // The expected speeds fit 4000 divided by the period. A period of 3000 gives about 1.33, so the
  // steps lead to 1x and 1.5x on either side of it. A period of 100 gives 40x, from where Slower
  // leads to 20x and Faster leaves 40x.
  for (const animationPeriod of [4000, 3000, 100]) {
    for (const step of ['Slower', 'Faster']) {
      // The period is set again before each step, so that Faster starts from the same speed as
      // Slower and not from its result.
      controller.dispatch({ type: 'set-slider-animationperiod', id: '1', animationPeriod });
      const button = find(`[aria-label="Animate ${step}"]`);
      if (button.ariaDisabled === 'false') await userEvent.click(button);
      seen.push(find('.lmr-variable-speed').textContent);
    }
  }
  expect(seen).toEqual(['0.75x', '1.5x', '1x', '1.5x', '20x', '40x']);
  await userEvent.click(find('[aria-label="Play once"]'));
  expect(model.slider.loopMode).toBe('PLAY_ONCE');
});

test('an image is made paler, put in front and tied to a point that can be dragged', async () => {
  // The picture is held in the address itself, so loading it needs no network. It still loads
  // asynchronously, hence the wait for 'loaded' below.
  const picture =
    'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>';
  const { answer, find, get, open, press } = openMenu([
    { type: 'image', image_url: picture, opacity: '0.4' } as Partial<ItemState>,
    'P=(1,2)',
  ]);
  const model = get('image', '1');
  await vi.waitFor(() => expect(model.loadStatus).toBe('loaded'));
  answer('1', { center_is_point_literal: true, move_strategy: [...movable, ...movable] });
  open({ type: 'image', model });
  expect(find('[aria-pressed="true"]').ariaLabel).toBe('opacity: 0.4');
  await press('opacity: 1');
  await press('Place behind graphs');
  expect([model.opacity, model.foreground]).toEqual(['1', true]);
  expect(find('.lmr-make-draggable')).not.toBeNull();

  const point = { expression_type: 'SINGLE_POINT', assignment: 'P' } as const;
  answer('2', { ...point, move_strategy: movable });
  // The centre now refers to item '2', the point P, so the offer to make it draggable is expected
  // to go.
  answer('1', { center_reference_id: '2', center_reference_symbol: 'P' });
  expect(find('.lmr-make-draggable')).toBeNull();
  await press('Draggable');
  expect(model.draggable).toBe(true);
});
