/*
 * Puts small hand-made graphs on a real paper in the browser and checks what the pointer, the keys
 * and a finger make of them. Half of the tests ask directly which feature lies under a point of
 * the graph; the others move a hand and read the actions that the paper dispatched. Both depend on
 * show(), which fills the list of items first, then plots their branches and draws a frame.
 * Throughout, a graph unit has 20 pixels and the origin is at 200, 150, so the expected numbers
 * can be worked out by hand. An xmin that is still -10 at the end proves that the gesture did not
 * drag the paper.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import type { ImageModel } from '#graphing-calc/models/image';
import { TestController } from '#graphing-calc/models/test-controller';
import { getFeatureUnderPoint } from './poicontroller/hit-test';
import { Hand, line, polygon, TestPaper } from './test-paper';

let paper: TestPaper;
let hand: Hand;
// Every test starts with the pointer at the same place, 250 pixels right of the origin, so that
// what it hovers does not depend on the test before.
beforeEach(async () => {
  paper = new TestPaper();
  hand = new Hand();
  await hand.move(450, 150);
});
afterEach(() => paper.remove());

const clickableInfo = { enabled: true, description: '', rules: [] };
/**
 * show() spreads these into new objects and sets the id by position, so one constant can serve
 * several entries.
 */
const curve: ItemState = { type: 'expression', id: '' };
const clickable: ItemState = { type: 'expression', id: '', clickableInfo };
const image: ItemState = { type: 'image', id: '', image_url: '', foreground: true };

/** An item of the list with its graph. Images lie around the origin. */
type Entry = [item: ItemState, branches?: SketchBranch[], formula?: EvaluationState];

/** Shows the entries, the lowest first, with the ids 1, 2 and so on. */
function show(...entries: Entry[]) {
  // The items must be there before the answers below, which are addressed to them by id.
  paper.items = new TestController(
    entries.map(([item], index) => ({ ...item, id: String(index + 1) })),
  );
  for (const [index, [item, , formula]] of entries.entries()) {
    const id = String(index + 1);
    const isImage = item.type === 'image';
    // Four units wide and high around the origin: an image covers -2 to 2 on both axes.
    const place = { x: [0], y: [0], width: [4], height: [4], radianAngle: [0] };
    const dimensions = { ...place, opacity: [1] };
    // The formula comes last, so an entry can replace the default expression type, as the center
    // of the dragged image does.
    paper.items.answer(id, {
      expression_type: 'X_OR_Y',
      ...(isImage && { dimensions }),
      ...formula,
    });
    if (isImage) paper.grapher.graphImages.set(id, paper.items.getItemModel(id) as ImageModel);
  }
  paper.plot(...entries.map(([, branches = []]) => branches));
  // Movable points are known to their layer only once it has drawn them, so a frame must pass
  // before they are looked for.
  paper.grapher.tick(0);
}

/**
 * The extra properties are spread last and win over the defaults; movable() changes the graph mode
 * that way.
 */
const point = (x: number, y: number, more: Partial<SketchBranch> = {}): SketchBranch => ({
  ...{ graphMode: GraphMode.XYPOINT, segments: [[[x, y]]], showPoint: true, color: '#000' },
  ...{ poi: { defined: { x: [x], y: [y] } }, ...more },
});
const movable = (x: number, y: number) => point(x, y, { graphMode: GraphMode.XYPOINT_MOVABLE });

/** Names what is under a point of the graph, as "image 2". A pixel is 0.05 units. */
function find(x: number, y: number, tolerance = 10): string {
  const screenPt = paper.grapher.getProjection().map_pt({ x, y });
  // The default tolerance of 10 pixels is half a unit here.
  const feature = getFeatureUnderPoint(paper.grapher, screenPt, tolerance);
  if (!feature) return 'nothing';
  if ('poi' in feature) return `${feature.type} ${feature.poi.sketch?.id}`;
  if (feature.type === 'sketch-branch') return `curve ${feature.sketch.id}`;
  return `${feature.type} ${'model' in feature ? feature.model.id : ''}`;
}

test('the nearer curve is under the pointer, unless the other one is selected', () => {
  // At a height of 0.2 the curves are 4 and 6 pixels away, at 0.3 it is the reverse. At -0.5 the
  // lower one is exactly 10 pixels away and no longer found, at -0.45 it is 9 pixels away and
  // found: the tolerance itself is excluded.
  show([curve, [line(0)]], [curve, [line(0.5)]]);
  expect([find(3, 0.2), find(3, 0.3), find(3, -0.5), find(3, -0.45)]).toEqual([
    ...['curve 1', 'curve 2', 'nothing', 'curve 1'],
  ]);
  expect(find(3, -0.75, 20)).toBe('curve 1');
  paper.grapher.select('1');
  // Curve 2 is only 1 pixel away and curve 1 is 9, yet the selected one wins.
  expect(find(3, 0.45)).toBe('curve 1');
});

test('an image hides the curves below it, and one in the background none', () => {
  show([curve, [line(0)]], [image], [curve, [line(1)]]);
  expect([find(1, 0), find(1, 1), find(3, 0)]).toEqual(['image 2', 'curve 3', 'curve 1']);
  paper.grapher.select('1');
  // Selection also lifts a curve above the image that covers it.
  expect(find(1, 0)).toBe('curve 1');
  show([curve, [line(0)]], [{ ...image, foreground: false }]);
  // The background image is higher in the list but gives way to the curve. At 1, 1 the curve is 20
  // pixels away, so the image is found after all.
  expect([find(1, 0), find(1, 1)]).toEqual(['curve 1', 'image 2']);
});

test('points go before curves: movable ones first, then those of interest, then plotted ones', () => {
  const zero = { zeros: { x: [1], y: [0] } };
  show([curve, [line(0, { poi: zero })]], [curve, [point(1.1, 0)]], [curve, [movable(1.4, 0)]]);
  // At 1.1 the pointer is right on the plotted point, but the movable one, 6 pixels away, goes
  // first. At 0.85 the movable one is 11 pixels away and out of reach. At 0.4 even the zero is 12
  // pixels away, which leaves the curve.
  expect([find(1.1, 0), find(0.85, 0), find(0.4, 0)]).toEqual([
    'movable-point 3',
    'poi 2',
    'curve 1',
  ]);
  paper.grapher.select('1');
  paper.grapher.redrawAllLayers();
  paper.grapher.tick(0);
  // The same place gave the plotted point before; the zero of curve 1 comes up now that the curve
  // is selected and drawn again.
  expect(find(0.85, 0)).toBe('poi 1');
});

test('a point that can be clicked reacts up to its edge', () => {
  const large = point(0, 0, { pointSize: 90 });
  show([curve, [large]]);
  // The size does not count here: 8 pixels from the middle is near enough, 40 is not.
  expect([find(0, 0.4), find(0, 2)]).toEqual(['poi 1', 'nothing']);
  show([clickable, [large]]);
  // Now 40 pixels from the middle still hits the disc. 48 does not, so no tolerance is added
  // beyond the edge.
  expect([find(0, 2), find(0, 2.4)]).toEqual(['poi 1', 'nothing']);
});

test('a plotted point under an image cannot be reached', () => {
  show([curve, [point(1, 1)]], [image], [curve, [point(-1, 1)]]);
  // The order of the list decides: the point of entry 1 lies below the image, that of entry 3
  // above it.
  expect([find(1, 1), find(-1, 1)]).toEqual(['image 2', 'poi 3']);
});

test.for([
  ['radians', false, Math.PI / 100],
  ['degrees', true, 1.8],
] as const)(
  'regions and closed curves are found only when they can be clicked, in %s',
  ([, degreeMode, step]) => {
    paper.settings.setProperty('degreeMode', degreeMode);
    // An open outline, which filling closes.
    const region = polygon([2, 2, 6, 2, 6, 6, 2, 6]);
    // The numbers are pairs of angle and radius. The index rises by 2 from pair to pair, so
    // neighbours are two steps apart, and 100 of them reach from 0 to just short of a full turn:
    // 198 * 1.8 = 356.4 degrees.
    const circle: SketchBranch = {
      ...{ graphMode: GraphMode.POLAR, color: '#000' },
      segments: [Array.from({ length: 200 }, (_, i) => (i % 2 ? 3 : i * step))],
    };
    show([curve, [region]], [curve, [circle]]);
    expect([find(2.1, 4), find(0, -3)]).toEqual(['nothing', 'nothing']);
    show([clickable, [region]], [clickable, [circle]]);
    // Both places are 2 pixels from the left edge of the region, one inside and one outside. Only
    // the inner one counts, so a region gets no tolerance.
    expect([find(2.1, 4), find(1.9, 4), find(0, -3)]).toEqual(['curve 1', 'nothing', 'curve 2']);
  },
);

test('a dragged point is reported once a frame, where it was grabbed', async () => {
  show([curve, [movable(2, 1)]]);
  // The point is at 240, 130.
  await hand.move(243, 130);
  // The pointer holds the point 3 pixels right of its middle, an offset that must be taken off
  // every reported place.
  expect(paper.grapher.movablePointsLayer.hoveredId).toBe('movable:[1,0]');
  await hand.press();
  for (const x of [250, 260, 270]) await hand.move(x, 140);
  expect(paper.actions).toMatchObject([{ type: 'start-moving-point', pointInfo: { x: 2, y: 1 } }]);
  // Three moves have come since the last frame, and this one reports only the latest: 270 - 3 =
  // 267.
  paper.grapher.tick(0);
  await hand.move(280, 150);
  // No frame passes after the last move, so the release itself must report 277, 150 before it ends
  // the drag.
  await hand.release();
  expect(paper.actions.slice(1)).toMatchObject([
    { type: 'on-move-point', screenPt: { x: 267, y: 140 } },
    { type: 'on-move-point', screenPt: { x: 277, y: 150 } },
    { type: 'stop-moving-point' },
  ]);
  paper.grapher.tick(0);
  // The next frame finds nothing left to report.
  expect(paper.actions).toHaveLength(4);
  expect(paper.grapher.getCurrentViewport().xmin).toBe(-10);
});

test('keys move a focused point and tell where it is', () => {
  show(
    [curve, [movable(2, 1)]],
    [curve, [movable(-2, 1)], { move_strategy: [{ type: 'updateSliderNonlinear' }] } as never],
  );
  const press = (id: string, key: string, shiftKey = false) => {
    paper.root.querySelector<HTMLElement>(`[lmr-mp-id="movable:[${id},0]"]`)!.focus();
    const event = new KeyboardEvent('keydown', { key, shiftKey, bubbles: true, cancelable: true });
    document.activeElement!.dispatchEvent(event);
    // Taking the action away keeps the list empty between presses. The check for undefined below
    // therefore also shows that no earlier key left a second action behind.
    return paper.actions.pop();
  };
  // Nothing here carries out the actions, so the point stays at 240, 130 and each press counts
  // from there: 10 pixels with shift, 2 without.
  expect(press('1', 'ArrowRight', true)).toMatchObject({
    ...{ type: 'on-move-point', screenPt: { x: 250, y: 130 }, keyboardDirection: ['bigup', ''] },
  });
  expect(press('1', 'ArrowDown')).toMatchObject({
    ...{ screenPt: { x: 240, y: 132 }, keyboardDirection: ['', 'down'] },
  });
  // For a point that drives a slider, the upward key is told in the first place, where the other
  // point has its horizontal direction.
  expect(press('2', 'ArrowUp')).toMatchObject({ keyboardDirection: ['up', ''] });
  expect(press('1', 'y')).toBeUndefined();
  expect(document.querySelector('.lmr-aria-alert')?.textContent).toBe('Y: 1');
});

test('a clickable object is clicked when the pointer lets go of it', async () => {
  const square = (x: number) => [polygon([x, 1, x + 2, 1, x + 2, 3, x, 3])];
  show([clickable, square(0)], [clickable, square(4)], [curve, [line(-1)]]);
  // Their middles are at 220, 110 and 300, 110.
  const drag = async (from: number, to: number) => {
    // The helper runs twice on one paper, so the actions of the run before must go first.
    paper.actions.length = 0;
    await hand.move(from, 110);
    await hand.press();
    await hand.move(to, 110);
    await hand.release();
    return paper.actions.filter(({ type }) => type !== 'set-none-selected');
  };
  const click = { type: 'clickable-item-clicked', id: '1' };
  // One pixel of movement still makes a click.
  expect(await drag(220, 221)).toMatchObject([
    { type: 'grapher/drag-start' },
    click,
    { type: 'grapher/drag-end' },
  ]);
  // Pressed on object 1 and released on object 2: neither is clicked.
  expect(await drag(220, 300)).not.toContainEqual(expect.objectContaining({ type: click.type }));
  expect(paper.grapher.getCurrentViewport().xmin).toBe(-10);

  await hand.move(220, 110);
  const { clickableObjectsLayer, $ } = paper.grapher;
  paper.grapher.tick(0);
  expect([
    clickableObjectsLayer.shouldDrawHovered('1'),
    $.hasClass('lmr-mouse-over-clickable-object'),
  ]).toEqual([true, true]);
});

test('an image that can be clicked and dragged is clicked only when it stays', async () => {
  const formula = { center_reference_id: '2', center_reference_symbol: 'C' };
  const center = {
    expression_type: 'SINGLE_POINT',
    assignment: 'C',
    move_strategy: [{ type: 'updateCoordinate' }, { type: 'updateCoordinate' }],
  };
  // The image takes its center from item 2, and that item has a way to move along both axes, which
  // is what makes the image draggable.
  show(
    [{ ...image, draggable: true, clickableInfo } as ItemState, [], formula],
    [{ ...curve, dragMode: 'XY' }, [], center as EvaluationState],
  );
  await hand.move(210, 150);
  await hand.press();
  await hand.release();
  const getChanges = () => paper.getActionTypes().filter((type) => !type.startsWith('grapher/'));
  // A press alone must not announce a drag: start-moving-point is missing until the pointer moves.
  expect(getChanges()).toEqual(['clickable-item-clicked']);
  paper.actions.length = 0;
  await hand.press();
  await hand.move(230, 150);
  paper.grapher.tick(0);
  await hand.release();
  expect(getChanges()).toEqual(['start-moving-point', 'on-move-point', 'stop-moving-point']);
  // It is the center, item 2, that moves, not the image. It goes from 200 to 220, as far as the
  // pointer went from 210 to 230.
  expect(paper.actions).toContainEqual(
    expect.objectContaining({ pointInfo: { sketch: { id: '2' } }, screenPt: { x: 220, y: 150 } }),
  );
});

test('with tracing only on the selected curve, a tap selects another one first', async () => {
  paper.settings.config.setProperties({ trace: true, onlyTraceSelected: true });
  show([curve, [line(0)]]);
  await hand.move(100, 152);
  await hand.press();
  // The curve is not selected yet, so the press leaves the decision to the release.
  expect(paper.getActionTypes()).not.toContain('set-selected-id');
  await hand.release();
  expect(paper.actions).toContainEqual({ type: 'set-selected-id', id: '1' });
});

test('a trace follows the nearest branch, also when the curve changes, and opens what it ends on', async () => {
  paper.settings.config.setProperties({ trace: true });
  const plot = (fn: (x: number) => number, zeros: number[]): SketchBranch => {
    const xs = Array.from({ length: 401 }, (_, i) => i / 20 - 10);
    return {
      ...{ graphMode: GraphMode.Y, segments: [xs.flatMap((x) => [x, fn(x)])], color: '#000' },
      ...{
        compiled: { args: ['x'], source: '', fn },
        poi: { zeros: { x: zeros, y: zeros.map(() => 0) } },
      },
    };
  };
  const { grapher } = paper;
  const readTrace = () => {
    const { pt, branch } = grapher.traceLayer.traceInfo!;
    return [pt!.x, pt!.y, branch];
  };
  // Two branches of one curve: a slope and a level line at 5.
  show([curve, [plot((x) => x / 2, [0]), plot(() => 5, [])]]);
  // A graph unit has 20 pixels, and the origin is at 200, 150.
  await hand.move(240, 128);
  await hand.press();
  expect(paper.actions).toEqual([{ type: 'set-selected-id', id: '1' }]);
  expect(readTrace()).toEqual([2, 1, 0]);
  // The pointer is at 4, 4.5. The slope is at 2 there and the level line at 5, so the trace jumps
  // to the second branch.
  await hand.move(280, 60);
  expect(readTrace()).toEqual([4, 5, 1]);
  await hand.move(320, 90);
  expect(readTrace()).toEqual([6, 3, 0]);
  // A point that stays is told once.
  const spoken = document.querySelector('.lmr-aria-alert')!;
  expect(spoken.textContent).not.toBe('');
  spoken.textContent = '';
  grapher.poiController.handleTraceUpdate();
  expect(spoken.textContent).toBe('');
  // The pointer still rests at 6, 3. The nearest point of the falling line has its x at (6 - 3) /
  // 2 = 1.5.
  grapher.updateSketch('1', [plot((x) => -x, [0])]);
  grapher.poiController.handleTraceUpdate();
  // Halfway between the nearest point, at 1.5, and the one below the pointer, at 6.
  expect(readTrace()).toEqual([3.75, -3.75, 0]);

  grapher.select('1');
  grapher.redrawAllLayers();
  grapher.tick(0);
  // Within 4 pixels of the zero at the origin, so the release ends the trace on it and opens its
  // label.
  await hand.move(203, 152);
  await hand.release();
  const [zero] = grapher.getGraphSketch('1')!.getPOI();
  expect(grapher.traceLayer.traceInfo).toBeUndefined();
  expect(grapher.traceLayer.isOpenPOI(zero)).toBe(true);
  // A second tap on the same place closes the label again.
  await hand.press();
  await hand.release();
  expect(grapher.traceLayer.isOpenPOI(zero)).toBe(false);
  expect(grapher.getCurrentViewport().xmin).toBe(-10);
});

// The last one: for a while after a touch the page ignores the mouse.
test('a locked paper lets the finger scroll the page, except from a curve', async () => {
  // Without something taller than the window the page could not scroll, and both swipes would give
  // 0.
  const tall = document.body.appendChild(document.createElement('div'));
  tall.style.height = '5000px';
  paper.settings.config.setProperties({ lockViewport: true });
  show([curve, [line(0)]]);
  const swipe = async (y: number) => {
    await hand.touch('touchStart', [100, y]);
    for (let step = 1; step <= 10; step++) await hand.touch('touchMove', [100, y - 10 * step]);
    await hand.touch('touchEnd');
    const { scrollY } = window;
    // Back to the top, so that the next swipe is measured from 0 as well.
    window.scrollTo(0, 0);
    return scrollY;
  };
  // The finger starts 5 pixels below the curve, within the tolerance for touch, then 100 pixels
  // below it. The second swipe is 100 pixels long, but the test asks only for more than 30, as
  // browsers may use up part of a swipe before they scroll.
  expect(await swipe(155)).toBe(0);
  expect(await swipe(250)).toBeGreaterThan(30);
  tall.remove();
});
