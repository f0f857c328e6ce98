/*
 * Drives moves of points through the controller's actions and reads back the LaTeX, cells or sizes
 * they leave behind. Points and images first need an answer with a move_strategy, which tells for
 * each coordinate whether its text, a slider or nothing takes the move; without one they stay put.
 * Places are given in units of the graph and become pixels by the same projection that the
 * handlers use to turn them back. The expected numbers therefore follow from the size of a pixel.
 */
import { expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import type { MoveStrategyEntry } from '#core/math/evaluation-state-record';
import type { DraggedPoint } from '#graphing/graphsketch';
import { Projection } from '#graphing/projection';
import { Screen } from '#graphing/screen';
import { Viewport } from '#graphing/viewport';
import type { SliderStep } from '#main/controller/actions';
import { makeCalculator } from '#main/controller/test-calculator';
import { GraphSettings } from '#main/graph_settings';

/**
 * A drag may overwrite the text of such a coordinate. If the drag mode or an arrow key holds it,
 * inputString is written back as it was.
 */
const typed = (inputString: string): MoveStrategyEntry => ({
  type: 'updateCoordinate',
  inputString,
});
/**
 * Takes no move itself, but its text is still needed when the other coordinate is rewritten, since
 * both are written as one pair.
 */
const fixed = (inputString: string): MoveStrategyEntry => ({ type: 'none', inputString });
/**
 * The slider gets offset + scale * coordinate, the inverse of what inputString computes. The
 * defaults suit a coordinate that is the slider itself.
 */
const linear = (inputString: string, offset = 0, scale = 1): MoveStrategyEntry => ({
  ...{ type: 'updateSlider', inputString, id: 'a', coefficients: [offset, scale] },
});

/** A paper of 400 by 400 pixels; in the usual viewport a unit has 20. */
const show = (halfWidth = 10) => {
  // A pixel covers halfWidth / 200 units: 0.05 by default, 0.01 for a halfWidth of 2 and 1 for
  // 200.
  const viewport = new Viewport(-halfWidth, halfWidth, -halfWidth, halfWidth);
  return new Projection(new Screen(400, 400), viewport, new GraphSettings());
};

/** A calculator with a slider a and one more item, and a hand that drags a point of that. */
function open(item: ItemState, slider: object = {}) {
  const calculator = makeCalculator([{ type: 'expression', id: 'a', latex: 'a=2', slider }, item]);
  const { controller, get, answer } = calculator;
  // The limits of -1 and 4 are soft, so a drag may pass them unless the slider option sets hardMin
  // or hardMax.
  answer('a', {
    ...{ assignment: 'a', is_slider: true, constant_value: 2, raw_slider_latex: 'a=2' },
    ...{ slider_min_number: -1, slider_max_number: 4, slider_step_number: 0.5 },
  });
  let moves = 0;
  controller.onEventsEmitted = (events) => {
    if (events.userMovedPoint) moves++;
  };
  const pointInfo: DraggedPoint = { sketch: { id: item.id } };
  // Start and stop must frame the moves: they mark the item and its sliders as dragged and release
  // them, which makes the moves one step for undo. Without a keyboardDirection both coordinates
  // are asked to move.
  const drag = (places: [x: number, y: number][], more?: Partial<DraggedPoint>, view = show()) => {
    const moved = { pointInfo: { ...pointInfo, ...more } };
    controller.dispatch({ type: 'start-moving-point', ...moved });
    for (const [x, y] of places) {
      const screenPt = view.map_pt({ x, y });
      controller.dispatch({ type: 'on-move-point', ...moved, screenPt, projection: view });
    }
    controller.dispatch({ type: 'stop-moving-point', ...moved });
  };
  // Sends a single move with no start or stop around it. An empty string in keyboardDirection
  // holds that coordinate.
  const pressKey = (
    x: number,
    y: number,
    keyboardDirection: [SliderStep | '', SliderStep | ''],
  ) => {
    const projection = show();
    const screenPt = projection.map_pt({ x, y });
    const move = { pointInfo, screenPt, projection, keyboardDirection };
    controller.dispatch({ type: 'on-move-point', ...move });
  };
  const readSlider = () => get('expression', 'a').latex;
  return { ...calculator, drag, pressKey, readSlider, countMoves: () => moves };
}

/**
 * The strategy lists x before y, because the handler pairs entries with coordinates by index.
 */
const openPoint = (
  latex: string,
  strategy: MoveStrategyEntry[],
  {
    dragMode = 'XY',
    assignment,
    slider,
  }: { dragMode?: string; assignment?: string; slider?: object } = {},
) => {
  const calculator = open({ type: 'expression', id: 'P', latex, dragMode } as ItemState, slider);
  calculator.answer('P', { expression_type: 'SINGLE_POINT', assignment, move_strategy: strategy });
  return { ...calculator, read: () => calculator.get('expression', 'P').latex };
};

test.for([
  [
    'the numbers of a point',
    '(1,2)',
    [typed('1'), typed('2')],
    {},
    '\\left(3.1,-4.6\\right)',
    'a=2',
  ],
  [
    'a definition',
    'P_1=(1,2)',
    [typed('1'), typed('2')],
    { assignment: 'P_1' },
    'P_{1}=\\left(3.1,-4.6\\right)',
    'a=2',
  ],
  [
    'only what may move',
    '(1,2\\cdot3)',
    [typed('1'), typed('2\\cdot3')],
    { dragMode: 'X' },
    '\\left(3.1,2\\cdot3\\right)',
    'a=2',
  ],
  // y = 2a + 1, so a = -0.5 + y/2, put on the grid of the slider's step.
  [
    'a number and a slider',
    '(1,2a+1)',
    [typed('1'), linear('2a+1', -0.5, 0.5)],
    {},
    '\\left(3.1,2a+1\\right)',
    'a=-3',
  ],
  ['nothing that is held', '(a,1)', [linear('a'), fixed('1')], { dragMode: 'Y' }, '(a,1)', 'a=2'],
] as const)('a drag rewrites %s', ([, latex, strategy, options, expected, slider]) => {
  const { drag, read, readSlider } = openPoint(latex, [...strategy], options);
  // Half a pixel is 0.025 units, so x may lie from 3.095 to 3.145, where 3.1 is shortest, and y
  // from -4.615 to -4.565, which gives -4.6. For the slider that y means about -2.8, and the step
  // of 0.5 makes it -3.
  drag([[3.12, -4.59]]);
  expect([read(), readSlider()]).toEqual([expected, slider]);
});

test('the numbers are as exact as the pixels of the paper, and stay on it', () => {
  const { drag, read } = openPoint('(1,2)', [typed('1'), typed('2')]);
  // Half a pixel is 0.005 units here, so y may lie from -0.004 to 0.006, and 0 is the shortest
  // number in between.
  drag([[1.23456, 0.001]], {}, show(2));
  expect(read()).toBe('\\left(1.23,0\\right)');
  drag([[12.8, -25]], {}, show(200));
  expect(read()).toBe('\\left(13,-25\\right)');
  // The paper ends at 10, so a pointer at 50 counts as being on its edge.
  drag([[50, -3]]);
  expect(read()).toBe('\\left(10,-3\\right)');
  // A power of ten is a factor, which the next drag could not change.
  drag([[5e-7, -3e-7]], {}, show(1e-6));
  expect(read()).toBe('\\left(0.0000005,-0.0000003\\right)');
});

test('a whole drag is one step of the undo history and clears the selection', () => {
  const { controller, drag, read, readSlider, countMoves } = openPoint('(1,a)', [
    typed('1'),
    linear('a'),
  ]);
  // Something must be selected first, or the check that the drag clears the selection would prove
  // nothing.
  controller.dispatch({ type: 'set-selected-id', id: 'P' });
  drag([
    [2, 1],
    [3, 1.5],
    [4, 3],
  ]);
  expect([read(), readSlider(), countMoves()]).toEqual(['\\left(4,a\\right)', 'a=3', 3]);
  expect(controller.getSelectedItem()).toBeUndefined();
  // One undo must bring back both the point and the slider, from before the first of the three
  // moves.
  controller.dispatch({ type: 'undo' });
  expect([read(), readSlider()]).toEqual(['(1,a)', 'a=2']);
  expect(controller.canUndo()).toBe(false);
});

test('a point on a curve takes its slider to the nearest place, within the limits', () => {
  // The compiled function has a source but no callable, so the handler has to build that first.
  // The curve is a circle of radius 5 with a as the angle, searched from initialValue.
  const curve: MoveStrategyEntry = {
    ...{ type: 'updateSliderNonlinear', id: 'a', inputString: '\\cos a', initialValue: 2 },
    ...{ min: -1, max: 4 },
    compiled: { args: ['a'], source: 'return [5 * Math.cos($a), 5 * Math.sin($a)]' },
  };
  const { drag, readSlider } = openPoint('(5\\cos a,5\\sin a)', [curve, fixed('5\\sin a')], {
    dragMode: 'X',
    slider: { hardMin: true, min: '-1', hardMax: true, max: '4' },
  });
  // At 3.5 radians and a little outside.
  drag([[6 * Math.cos(3.5), 6 * Math.sin(3.5)]]);
  expect(readSlider()).toBe('a=3.5');
  // The nearest place on the full circle is at 4.5, beyond the hard maximum.
  drag([[5 * Math.cos(4.5), 5 * Math.sin(4.5)]]);
  expect(readSlider()).toBe('a=4');
});

test('an arrow key moves one coordinate and leaves the other as it was typed', () => {
  const { pressKey, read, readSlider } = openPoint('(1,2.34567)', [typed('1'), typed('2.34567')]);
  // Written from its pixel, y would shrink to two decimals. The empty direction keeps all five.
  pressKey(1.1, 2.34567, ['up', '']);
  expect([read(), readSlider()]).toEqual(['\\left(1.1,2.34567\\right)', 'a=2']);
});

test.for([
  ['follows its slider in steps', linear('a'), 'up', { step: '0.5' }, 'a=2.5'],
  [
    'goes right when the slider must fall for it',
    linear('-a', 0, -1),
    'up',
    { step: '0.5' },
    'a=1.5',
  ],
  ['stops at a hard limit', linear('a'), 'bigup', { step: '0.5', hardMax: true, max: '4' }, 'a=4'],
] as const)('a point moved by keys %s', ([, entry, direction, slider, expected]) => {
  const { pressKey, readSlider } = openPoint('(a,1)', [entry, fixed('1')], { slider });
  // The place does not matter to the slider: given a direction, it takes a step of its own from 2,
  // so the first case ends at 2.5 and not at 2.1.
  pressKey(2.1, 1, [direction, '']);
  expect(readSlider()).toBe(expected);
});

test('a point of a table changes the cells that may move', () => {
  const table: ItemState = {
    ...{ type: 'table', id: 'T' },
    columns: [
      { id: 'x', latex: 'x_{1}', values: ['1', '1/3'] },
      { id: 'y', latex: 'y_{1}', values: ['5', '6'] },
    ],
  } as never;
  const { controller, drag, get } = open(table);
  const readValues = () => get('table', 'T').columns.map(({ values }) => values.slice(0, 2));
  // The table is found by tableId, as the sketch carries the id of the column. The rowIndex leaves
  // out the header, so 1 means the cells 1/3 and 6, and dragX keeps the fraction.
  const tableInfo = { tableId: 'T', columnId: 'y', rowIndex: 1, dragX: false, dragY: true };
  drag(
    [
      [2, 3],
      [2, 4],
    ],
    { sketch: { id: 'y' }, tableInfo },
  );
  expect(readValues()).toEqual([
    ['1', '1/3'],
    ['5', '4'],
    ['', ''],
  ]);
  controller.dispatch({ type: 'undo' });
  expect(readValues()).toEqual([
    ['1', '1/3'],
    ['5', '6'],
    ['', ''],
  ]);
});

type Sizes = { width?: number; height?: number; angle?: number };

/** An image of 4 by 2 units around (1,1). */
function openImage({ width = 4, height = 2, angle = 0 }: Sizes, entries?: MoveStrategyEntry[]) {
  const image = {
    type: 'image',
    id: 'I',
    image_url: '',
    center: '(1,1)',
    width: `${width}`,
  } as const;
  const calculator = open({ ...image, height: `${height}` });
  // The handler expects this order: width, height, then x and y of the centre.
  const typedEntries = [`${width}`, `${height}`, '1', '1'].map(typed);
  calculator.answer('I', {
    dimensions: { x: [1], y: [1], width: [width], height: [height], radianAngle: [angle] },
    move_strategy: entries ?? typedEntries,
  });
  const readImage = () => {
    const { center, width, height } = calculator.get('image', 'I');
    return [center, width, height];
  };
  return { ...calculator, readImage };
}

// Sizes grow about the centre, so the right side at x = 4, 3 units from it, gives a width of 6.
// For the corner, dx = 4 and dy = 2 give a scale of 2 * (4 * 4 + 2 * 2) / (16 + 4) = 2. A side
// past the other would make the width -8, which is refused, while a mirrored image may go from -4
// to -6.
test.for<[string, Sizes, [number, number], [number, number], string[]]>([
  ['the centre', {}, [0, 0], [3.02, -2], ['\\left(3,-2\\right)', '4', '2']],
  ['the right side', {}, [1, 0], [4, 7], ['(1,1)', '6', '2']],
  ['the bottom', {}, [0, -1], [4, -3], ['(1,1)', '4', '8']],
  ['a corner, which keeps the proportions', {}, [1, 1], [5, 3], ['(1,1)', '8', '4']],
  [
    'the top of an image on its side',
    { angle: -Math.PI / 2 },
    [0, 1],
    [-2, 1],
    ['(1,1)', '4', '6'],
  ],
  ['a side past the other', {}, [1, 0], [-3, 1], ['(1,1)', '4', '2']],
  ['a side of a mirrored image outwards', { width: -4 }, [1, 0], [-2, 1], ['(1,1)', '-6', '2']],
])('an image takes a drag of %s', ([, sizes, scaleFactor, place, expected]) => {
  const { drag, readImage } = openImage(sizes);
  drag([place], { scaleFactor });
  expect(readImage()).toEqual(expected);
});

test('an image whose place follows a slider moves that', () => {
  const entries = [typed('4'), typed('2'), linear('a'), typed('1')];
  const { drag, readImage, readSlider } = openImage({}, entries);
  // Without a scaleFactor the handle is the centre. Its x keeps the text a while the slider takes
  // the 3, and its y is overwritten.
  drag([[3, 5]]);
  expect([readImage()[0], readSlider()]).toEqual(['\\left(a,5\\right)', 'a=3']);
});
