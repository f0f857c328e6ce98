/*
 * Drives a real paper in the browser with pointer, wheel, keys and fingers, and compares the
 * viewport that results. Each test gets a fresh paper and hand and reads the outcome mostly
 * through `getView`. Wheel steps need a frame between them, so tests wait for one before they turn
 * again. Zooms that run over several frames are polled until they arrive.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { monitor } from '#touchtracking';
import { Hand, nextFrame, TestPaper } from './test-paper';
import { Viewport } from './viewport';

let paper: TestPaper;
let hand: Hand;
beforeEach(async () => {
  paper = new TestPaper();
  hand = new Hand();
  // The pointer starts 50 pixels below the paper, so a test has to bring it there first.
  await hand.move(200, 350);
});
afterEach(() => paper.remove());

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** The viewport, with the noise of rounding removed. */
function getView(): number[] {
  const { xmin, xmax, ymin, ymax } = paper.grapher.getCurrentViewport();
  return [xmin, xmax, ymin, ymax].map((bound) => Math.round(bound * 1e6) / 1e6);
}
/**
 * The paper is 400 by 300 pixels, so a unit covers 20 pixels on both axes. The expected numbers
 * below follow from that.
 */
const initialView = [-10, 10, -7.5, 7.5];

test('a drag moves the paper with the pointer, on and beyond it', async () => {
  await hand.move(100, 100);
  await hand.press();
  await hand.move(140, 80);
  // 40 pixels to the right are 2 units, 20 pixels up are 1; the limits shift the opposite way to
  // the paper's content.
  expect(getView()).toEqual([-12, 8, -8.5, 6.5]);
  await hand.move(140, 340);
  // The pointer is now below the paper, 240 pixels under the start of the drag, which makes 12
  // units.
  expect(getView()).toEqual([-12, 8, 4.5, 19.5]);
  expect(paper.grapher.isDragging).toBe(true);
  await hand.release();
  await hand.move(100, 100);
  expect(getView()).toEqual([-12, 8, 4.5, 19.5]);
  expect(paper.getActionTypes()).toEqual([
    'set-none-selected',
    'grapher/drag-start',
    'grapher/drag-move',
    'grapher/drag-move',
    'grapher/drag-end',
  ]);
});

test('a tap that something else on the paper has taken does not move it', async () => {
  paper.grapher.$.children().on('lmr-tapstart', (event) => event.handle());
  await hand.move(100, 100);
  await hand.press();
  await hand.move(140, 80);
  await hand.release();
  expect(getView()).toEqual(initialView);
});

test('a key pressed on the focused paper does not tie it to the pointer', async () => {
  monitor(paper.root);
  paper.grapher.canvasLayer.$.attr('tabindex', 0).trigger('focus');
  await hand.hold('Enter');
  // Enter is still down during this move. A drag begun by the key would shift the view by 2 units.
  await hand.move(140, 80);
  await hand.letGo('Enter');
  expect(getView()).toEqual(initialView);
});

test('the wheel zooms about the pointer, and in about the origin when that is near', async () => {
  await hand.move(300, 150);
  await hand.turnWheel(-100);
  // One step changes the width by the factor 1.0625. The pointer is at x = 5, three quarters of
  // the way across, and must stay there.
  const width = 20 / 1.0625;
  const left = 5 - 0.75 * width;
  expect(getView()[0]).toBeCloseTo(left, 5);
  expect(getView()[1]).toBeCloseTo(left + width, 5);
  await nextFrame();

  paper.grapher.viewportController.setViewport(new Viewport(...initialView));
  // This is x = 1.5, 30 pixels from the origin: zooming in holds the origin still, while zooming
  // out below holds the pointer's place.
  await hand.move(230, 150);
  await hand.turnWheel(-100);
  expect(getView()[0]).toBeCloseTo(-10 / 1.0625, 5);
  await nextFrame();
  paper.grapher.viewportController.setViewport(new Viewport(...initialView));
  await hand.turnWheel(100);
  expect(getView()[0]).toBeCloseTo(1.5 - 11.5 * 1.0625, 5);
});

/** Without waiting for the next frame; false when the paper takes the turn. */
function turnAtOnce(deltaY: number): boolean {
  const canvas = paper.grapher.canvasLayer.canvas_node;
  const place = { clientX: 110, clientY: 150, bubbles: true, cancelable: true };
  // Listeners run before `dispatchEvent` returns, so the view can be read at once. The result is
  // false if one of them prevented the default.
  return canvas.dispatchEvent(new WheelEvent('wheel', { deltaY, ...place }));
}

test('a frame has one step of the wheel at most', async () => {
  turnAtOnce(-1);
  const view = getView();
  // The surplus turn is still taken, though it changes nothing; otherwise the page would scroll.
  expect(turnAtOnce(-1)).toBe(false);
  expect(getView()).toEqual(view);
  await nextFrame();
  turnAtOnce(-1);
  expect(getView()).not.toEqual(view);
});

test('with Ctrl held the wheel goes on to zoom the paper, not the page', async () => {
  for (let turn = 0; turn < 3; turn++) {
    const view = getView();
    // The wheel events carry no `ctrlKey` of their own here, so the paper learns of Ctrl from the
    // key events alone. From the second turn on, these are repeats, as from a key held down.
    const key = { key: 'Control', ctrlKey: true, repeat: turn > 0 };
    window.dispatchEvent(new KeyboardEvent('keydown', key));
    expect(turnAtOnce(1)).toBe(false);
    expect(getView()).not.toEqual(view);
    await nextFrame();
  }
});

test("Safari's own events of a pinch on the trackpad zoom the paper about the pointer", () => {
  const canvas = paper.grapher.canvasLayer.canvas_node;
  const { left, top } = paper.grapher.$[0].getBoundingClientRect();
  const pinch = (type: string, scale: number) => {
    const place = { clientX: left + 100, clientY: top + 75, bubbles: true, cancelable: true };
    // Only Safari has a class for these events, so a mouse event is given the `scale` instead.
    return canvas.dispatchEvent(Object.assign(new MouseEvent(type, place), { scale }));
  };
  expect([
    pinch('gesturestart', 1),
    pinch('gesturechange', 1.25),
    pinch('gesturechange', 2),
  ]).toEqual([false, false, false]);
  // The scale counts from the start of the gesture, so the view is halved and not divided by 2.5.
  // The pointer at (-5, 3.75) stays a quarter of the way in from the left and the top.
  expect(getView()).toEqual([-7.5, 2.5, -1.875, 5.625]);
});

test('a wheel that scrolls the page past the paper goes on to do so until the pointer moves', async () => {
  const tall = document.body.appendChild(document.createElement('div'));
  tall.style.height = '5000px';
  await hand.move(200, 280);
  window.scrollTo(0, 50);
  await nextFrame();
  await hand.turnWheel(100);
  await pause(200);
  expect(getView()).toEqual(initialView);
  expect(window.scrollY).toBeGreaterThan(50);
  window.scrollTo(0, 0);
  await nextFrame();
  // Five pixels are too small a move to give the wheel back to the paper; the 80 pixels further on
  // are enough.
  await hand.move(205, 280);
  await hand.turnWheel(-100);
  expect(getView()).toEqual(initialView);
  await hand.move(200, 200);
  await hand.turnWheel(-100);
  expect(getView()).not.toEqual(initialView);
  tall.remove();
});

test('with Shift the wheel stretches the axis that the pointer is near, and later neither', async () => {
  // The x axis runs at 150 pixels, so the pointer is 10 pixels away from it.
  await hand.move(100, 140);
  await hand.hold('Shift');
  expect(paper.grapher.scaleAxis).toBe('x');
  expect(paper.grapher.$.hasClass('lmr-scale-horizontal')).toBe(true);
  await hand.turnWheel(100);
  const stretched = getView();
  expect(stretched[1] - stretched[0]).toBeCloseTo(20 * 1.0625, 5);
  expect(stretched.slice(2)).toEqual(initialView.slice(2));

  // A wheel that is still spinning when Shift goes up must not suddenly zoom both axes. These
  // events follow each other without a wait, so the next turn falls right behind the keyup and is
  // left alone. After the pause the paper takes turns again.
  turnAtOnce(0);
  window.dispatchEvent(new KeyboardEvent('keyup', { key: 'Shift' }));
  expect(paper.grapher.scaleAxis).toBeUndefined();
  expect(turnAtOnce(1)).toBe(true);
  expect(getView()).toEqual(stretched);
  await pause(60);
  expect(turnAtOnce(1)).toBe(false);
  expect(getView()).not.toEqual(stretched);
  await hand.letGo('Shift');
});

test('a drag with Shift stretches one axis and stops before the other', async () => {
  await hand.move(300, 150);
  await hand.hold('Shift');
  await hand.press();
  // The pointer took hold of x = 5, 100 pixels from the y axis. At 50 pixels a unit has only 10
  // pixels left, so 400 pixels show 40 units.
  await hand.move(250, 150);
  expect(getView()).toEqual([-20, 20, -7.5, 7.5]);
  // Three pixels from the axis the range would grow to over 300 units each way, so the view stays
  // as it was.
  await hand.move(203, 150);
  expect(getView()).toEqual([-20, 20, -7.5, 7.5]);
  await hand.move(300, 150);
  expect(getView()).toEqual(initialView);
  await hand.release();
  await hand.letGo('Shift');
});

test('two fingers carry the points under them', async () => {
  await hand.touch('touchStart', [100, 100], [140, 130]);
  await hand.touch('touchMove', [80, 90], [160, 150]);
  const { grapher } = paper;
  // The middle (120, 115) has moved to (120, 120), and 50 pixels have become 100.
  expect(grapher.getProjection().map_pt({ x: -4, y: 1.75 })).toEqual({
    x: expect.closeTo(120),
    y: expect.closeTo(120),
  });
  expect(grapher.getProjection().mathToPixels.sx).toBeCloseTo(40);
  await hand.touch('touchEnd');
  expect(grapher.isDragging).toBe(false);
});

test('two fingers along the y axis stretch only that', async () => {
  await hand.touch('touchStart', [190, 50], [200, 250]);
  // The fingers close from 200 pixels apart to 100 vertically, which about doubles the 15 units of
  // height. Sideways they keep their 10 pixels.
  await hand.touch('touchMove', [190, 100], [200, 200]);
  const [xmin, xmax, ymin, ymax] = getView();
  expect(xmax - xmin).toBeCloseTo(20);
  expect(ymax - ymin).toBeGreaterThan(28);
  await hand.touch('touchEnd');
});

test('a double click zooms in about the pointer', async () => {
  await hand.move(100, 150);
  await hand.press();
  await hand.release();
  await hand.press(2);
  await hand.release(2);
  // The pointer is at x = -5, a quarter of the way across, and stays there while the width halves
  // to 10.
  await expect.poll(getView).toEqual([-7.5, 2.5, -3.75, 3.75]);
});

test('a locked viewport takes no gesture, but commands', async () => {
  paper.settings.config.setProperty('lockViewport', true);
  await hand.move(100, 150);
  await hand.turnWheel(-100);
  await hand.press();
  await hand.move(120, 150);
  await hand.release();
  await hand.hold('Shift');
  expect(paper.grapher.scaleAxis).toBeUndefined();
  await hand.letGo('Shift');
  expect(getView()).toEqual(initialView);
  expect(paper.getActionTypes()).not.toContain('grapher/drag-start');
  paper.grapher.viewportController.zoom('in');
  await expect.poll(getView).toEqual([-5, 5, -3.75, 3.75]);
});

test('a zoom passes through viewports on its way and can be left for another', async () => {
  const { viewportController } = paper.grapher;
  viewportController.zoom('out');
  await expect.poll(() => getView()[0]).toBeLessThan(-10);
  // The value between -10 and -20 shows the zoom under way. The next command replaces its target,
  // so the view must not end at -20.
  const [reached] = getView();
  expect(reached).toBeGreaterThan(-20);
  viewportController.zoomCustom({ xmin: 1, xmax: 3, ymin: -4, ymax: 4 });
  await expect.poll(getView).toEqual([1, 3, -4, 4]);
  expect(viewportController.isZoomRestored()).toBe(false);
  // Squaring keeps the axis that was changed last. The 8 units of y on 300 pixels call for 32/3
  // units on 400, centred on x = 2.
  paper.settings.lastChangedAxis = 'y';
  viewportController.zoom('square');
  await expect
    .poll(getView)
    .toEqual([2 - 16 / 3, 2 + 16 / 3, -4, 4].map((x) => expect.closeTo(x, 5)));
  viewportController.zoom('default');
  await expect.poll(getView).toEqual(initialView);
  expect(viewportController.isZoomRestored()).toBe(true);
});

test('for people who want less motion a zoom takes one step', async () => {
  const wish = vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList);
  paper.grapher.viewportController.zoom('in');
  // The mock is gone as soon as `zoom` returns, so the wish has to be read during the call.
  wish.mockRestore();
  await new Promise(requestAnimationFrame);
  expect(getView()).toEqual([-5, 5, -3.75, 3.75]);
});

test('square axes stay so when the paper changes its size, and others keep their limits', () => {
  // Also during a zoom.
  paper.grapher.viewportController.zoom('out');
  paper.size = { width: 200, height: 300 };
  paper.grapher.update();
  // The size changes before the zoom has run, and its target counts: 40 units on 200 pixels make
  // 60 on 300.
  expect(getView()).toEqual([-20, 20, -30, 30]);
  paper.settings.lastChangedAxis = 'y';
  paper.size = { width: 200, height: 200 };
  paper.grapher.update();
  expect(getView()).toEqual([-30, 30, -30, 30]);
  paper.grapher.viewportController.setViewport(new Viewport(0, 9, 0, 6));
  // At a width of 300 these limits happen to be square, with 33.3 pixels to a unit on both axes.
  // The width of 400 shows that this chance does not make the paper keep them square from then on.
  for (const width of [300, 400]) {
    paper.size = { width, height: 200 };
    paper.grapher.update();
    expect(getView()).toEqual([0, 9, 0, 6]);
  }
});

test('an impossible viewport is not shown', () => {
  // The bounds are reversed, not a number, or closer together than 1e-300. The view shown before
  // stays in each case.
  for (const [xmin, xmax] of [
    [3, 2],
    [0, Number.NaN],
    [0, 1e-301],
  ]) {
    paper.grapher.viewportController.setViewport(new Viewport(xmin, xmax, -1, 1));
  }
  expect(getView()).toEqual(initialView);
});
