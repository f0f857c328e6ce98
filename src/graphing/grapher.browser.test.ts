/*
 * Runs a real graph paper in the browser and checks it from outside: by the ink and colours on its
 * canvas, by the actions that reach its controller, and by its saved state. Each test gets a new
 * paper under a fake clock, so delays pass only when a test advances them. Changes merely ask for
 * a redraw, so a test plots or alters something, calls the tick by hand, and only then reads
 * pixels. The shared counter rises with each full redraw, while the steps of a slow redraw leave
 * it alone.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { GraphMode } from '#core/types/graphmode';
import { TestController } from '#graphing-calc/models/test-controller';
import { line, polygon, TestPaper } from './test-paper';
import { Viewport } from './viewport';

let paper: TestPaper;
let redraws: number;
beforeEach(() => {
  vi.useFakeTimers();
  paper = new TestPaper();
  redraws = 0;
  paper.grapher.events.observeEvent('redraw', () => redraws++);
});
afterEach(() => {
  paper.remove();
  vi.useRealTimers();
});

/**
 * Stands in for the page's clock. The paper ignores the time it is given, so 0 will do.
 */
const tick = () => paper.grapher.tick(0);

describe('redrawing', () => {
  // All three changes set the same flag. The first tick clears it, so the second finds nothing to
  // do and the count stays at 1.
  test('waits for the tick, and happens once however often it was asked for', () => {
    paper.plot([line(3)]);
    paper.grapher.setSketchOrder(['2', '1']);
    paper.settings.setProperty('showGrid', false);
    expect(paper.hasInkAt(1, 3)).toBe(false);
    tick();
    expect(paper.hasInkAt(1, 3)).toBe(true);
    tick();
    expect(redraws).toBe(1);
  });

  // Every reading of the mocked clock adds the duration, and a slow tick may go on for 8 ms. With
  // 20, the first tick reads 20, so it ends at 28; after one curve it reads 40 and stops. The
  // third tick finds no curve left and only asks for the full redraw, hence "both" twice. With 1,
  // the first tick ends at 9, reads 2 and 3 after the curves, and asks for the full redraw itself.
  test.for([
    ['slow ones one a tick', 20, ['first', 'both', 'both', 'all']],
    ['quick ones together', 1, ['both', 'all']],
  ] as const)('after a new state draws %s, then everything', ([, duration, expected]) => {
    let now = 0;
    vi.spyOn(performance, 'now').mockImplementation(() => (now += duration));
    paper.plot([line(3.1)], [line(4.1)]);
    paper.grapher.redrawSlowly();
    const stages = expected.map(() => {
      tick();
      // Tested first, because after a full redraw both curves have ink as well.
      if (redraws > 0) return 'all';
      return paper.hasInkAt(1, 4.1) ? 'both' : paper.hasInkAt(1, 3.1) && 'first';
    });
    // Comes before the expectation, so that a failure does not leave the clock mocked for later
    // tests.
    vi.restoreAllMocks();
    expect(stages).toEqual(expected);
  });

  test('a change during a slow redraw makes it a full one', () => {
    paper.plot([line(3.1)], [line(4.1)]);
    paper.grapher.redrawSlowly();
    tick();
    paper.grapher.redrawAllLayers();
    tick();
    expect(redraws).toBe(1);
  });

  test('those who wait for it are told once each, at once when there is nothing to draw', () => {
    const told: string[] = [];
    paper.grapher.notifyAfterRedraw(() => told.push('idle'));
    expect(told).toEqual(['idle']);
    paper.grapher.redrawAllLayers();
    paper.grapher.notifyAfterRedraw(() => told.push('first'));
    paper.grapher.notifyAfterRedraw(() => told.push('second'));
    expect(told).toEqual(['idle']);
    tick();
    // The waiting list is emptied as it is called, so this second redraw must add nothing to what
    // was told.
    paper.grapher.redrawAllLayers();
    tick();
    expect(told).toEqual(['idle', 'first', 'second']);
  });

  test('a hidden paper is drawn once it shows again', () => {
    paper.size = { width: 0, height: 300 };
    paper.grapher.update();
    paper.plot([line(3)]);
    // A full redraw on a hidden paper returns before it clears the request, so the request
    // outlives this tick.
    tick();
    expect(redraws).toBe(0);
    paper.size = { width: 300, height: 300 };
    paper.grapher.update();
    tick();
    expect(redraws).toBe(1);
    expect(paper.hasInkAt(1, 3)).toBe(true);
  });
});

describe('graphs', () => {
  test('a removed graph is hidden until it has branches again', () => {
    paper.plot([line(3.1)]);
    paper.grapher.updateSketch('1', []);
    tick();
    expect(paper.hasInkAt(1, 3.1)).toBe(false);
    paper.plot([line(3.1)]);
    tick();
    expect(paper.hasInkAt(1, 3.1)).toBe(true);
  });

  test('the selected graph is drawn wider, and stays selected with new branches', () => {
    paper.plot([line(3.4)], [line(-3.4)]);
    paper.grapher.select('2');
    // Plotting again makes new sketches; the paper marks the one whose id is still selected.
    paper.plot([line(3.4)], [line(-3.4)]);
    tick();
    const { sx } = paper.grapher.getProjection().mathToPixels;
    // Looks 2.6 pixels above the middle of the line, turned into graph units by the scale. Only
    // the wider stroke of a selected graph reaches that far.
    const isWide = (y: number) => paper.hasInkAt(1, y + 2.6 / sx);
    expect([isWide(3.4), isWide(-3.4)]).toEqual([false, true]);
    paper.grapher.select('1');
    tick();
    expect([isWide(3.4), isWide(-3.4)]).toEqual([true, false]);
  });

  test('the order of the list decides what lies on top', () => {
    const square = [1, 1, 4, 1, 4, 4, 1, 4];
    const opaque = { fillOpacity: 1 };
    paper.plot([polygon(square, { ...opaque, color: '#ff0000' })], [polygon(square, opaque)]);
    tick();
    // The second polygon has the default colour and is drawn last, so it covers the red one. The
    // fill is opaque, so the colour read is not a blend.
    expect(paper.getColorAt(2.2, 2.2)).toEqual([0x2d, 0x70, 0xb3]);
    paper.grapher.setSketchOrder(['2', '1']);
    tick();
    expect(paper.getColorAt(2.2, 2.2)).toEqual([255, 0, 0]);
  });

  test('points of interest are found only on visible graphs and on the paper', () => {
    // The point at x = 300 lies far outside the viewport, so it must be missing even when its
    // curve is selected.
    const points = { x: [1, 300], y: [3, 3] };
    const curve = line(3, { poi: { extrema: points } });
    const plotted = {
      graphMode: GraphMode.XYPOINT,
      segments: [[[2, 2] as [number, number]]],
      poi: { defined: { x: [2], y: [2] } },
    };
    paper.plot([curve], [plotted], [plotted]);
    paper.grapher.hide('3');
    tick();
    const listFound = () => paper.grapher.poiDotsLayer.savedPOI.map(({ x, y }) => [x, y]);
    expect(listFound()).toEqual([[2, 2]]);
    paper.grapher.select('1');
    tick();
    expect(listFound()).toEqual([
      [1, 3],
      [2, 2],
    ]);
  });
});

test('an image appears once its picture has loaded, unless it was deleted meanwhile', async () => {
  vi.useRealTimers();
  const controller = new TestController([
    { type: 'image', id: '1' },
    { type: 'image', id: '2' },
  ]);
  const images = ['1', '2'].map((id) => controller.get('image', id));
  for (const image of images) {
    // An image without a source has no size yet, so adding it only sets up a wait for its load
    // event.
    image.imageObj = new Image();
    paper.grapher.addGraphImage(image);
  }
  expect(paper.grapher.graphImages.size).toBe(0);
  // Once loaded, an image is added only if its controller still returns that same model. For the
  // second it returns nothing, as after a deletion.
  controller.getItemModel = (id) => (id === '1' ? images[0] : undefined);
  const dot = document.createElement('canvas').toDataURL();
  for (const { imageObj } of images) {
    imageObj!.src = dot;
    await imageObj!.decode();
  }
  await expect.poll(() => [...paper.grapher.graphImages.keys()]).toEqual(['1']);
});

describe('the viewport that the user asked for', () => {
  function pan(to: Viewport) {
    paper.grapher.viewportController.setViewport(to);
    paper.grapher.debounceUserRequestedViewportChange();
  }
  const elsewhere = new Viewport(0, 20, 0, 15);

  test('is committed when the gesture has settled', () => {
    pan(new Viewport(1, 21, 0, 15));
    vi.advanceTimersByTime(900);
    // Starts the wait of 1000 ms again, so the first pan is never committed and both make one undo
    // step.
    pan(elsewhere);
    vi.advanceTimersByTime(999);
    expect(paper.actions).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(paper.actions).toEqual([
      { type: 'commit-user-requested-viewport', viewport: elsewhere.toObject() },
    ]);
  });

  test('is not committed during a drag, nor after coming back, nor after a new state', () => {
    paper.grapher.isDragging = true;
    pan(elsewhere);
    vi.advanceTimersByTime(2000);
    paper.grapher.isDragging = false;
    // This is the viewport the paper began with, so there is nothing to commit.
    pan(new Viewport(-10, 10, -7.5, 7.5));
    vi.advanceTimersByTime(2000);
    pan(elsewhere);
    paper.grapher.setGrapherState({ viewport: { xmin: 0, xmax: 1, ymin: 0, ymax: 1 } });
    vi.advanceTimersByTime(2000);
    expect(paper.actions).toEqual([]);
  });

  test('is not committed for what squaring on several screens rounds', () => {
    const { grapher, size } = paper;
    grapher.setGrapherState({
      viewport: { xmin: -3.7123, xmax: 11.913, ymin: -2.3331, ymax: 17.1 },
    });
    // The last height is the first one again, so the viewport may differ from the requested one by
    // rounding alone.
    for (const height of [571, 333, 611, size.height]) {
      paper.size = { ...size, height };
      grapher.update();
    }
    grapher.debounceUserRequestedViewportChange();
    vi.advanceTimersByTime(2000);
    expect(paper.actions).toEqual([]);
  });

  test('stays in the undo state when square axes show another', () => {
    const viewport = { xmin: 0, xmax: 4, ymin: 0, ymax: 1 };
    paper.grapher.setGrapherState({ viewport });
    expect(paper.grapher.getUndoRedoState().viewport).toEqual(viewport);
    // The paper is 4 to 3, so a width of 4 needs a height of 3. Around the middle, 0.5, that gives
    // -1 to 2.
    expect(paper.grapher.getCurrentViewport()).toEqual({ xmin: 0, xmax: 4, ymin: -1, ymax: 2 });
  });
});

describe('the saved state', () => {
  test('leaves defaults out, and what it lacks is reset but for the viewport', () => {
    const viewport = { xmin: -10, xmax: 10, ymin: -7.5, ymax: 7.5 };
    expect(paper.grapher.getState({ stripDefaults: true })).toEqual({ viewport });
    paper.grapher.setGrapherState({ polarMode: true, xAxisStep: 2 });
    expect(paper.grapher.getState({ stripDefaults: true })).toEqual({
      viewport,
      polarMode: true,
      xAxisStep: 2,
    });
    // The step and the polar mode are missing here, so they fall back to their defaults, while a
    // missing viewport means the current one.
    paper.grapher.setGrapherState({ xAxisLabel: 't' });
    expect(paper.settings.polarMode).toBe(false);
    expect(paper.grapher.getState()).toMatchObject({ viewport, xAxisLabel: 't', xAxisStep: 0 });
  });

  test('without limits makes the axes square, also for undo', () => {
    const { grapher } = paper;
    const viewport = { xmin: 0, xmax: 4, ymin: 0, ymax: 1 };
    grapher.setGrapherState({ viewport, squareAxes: false });
    // With no viewport given, the current one, 0 to 1 in y, is taken as the requested one, and the
    // default settings square it.
    grapher.setGrapherState({});
    grapher.setGrapherState(grapher.getUndoRedoState());
    expect(grapher.getCurrentViewport()).toEqual({ xmin: 0, xmax: 4, ymin: -1, ymax: 2 });
  });
});

// Each row gives the options, the number of playable graphs, and the expected aria-hidden and
// tabindex. The label follows the number alone, even where the paper is turned off.
test.for([
  ['with graphs', {}, 2, 'false', '0'],
  ['without graphs', {}, 0, 'false', '-1'],
  ['without tab stops', { enableTabindex: false }, 2, 'false', '-1'],
  ['turned off', { graphpaper: false }, 2, 'true', '-1'],
] as const)('a paper %s is told to screen readers', ([, options, count, isHidden, tabIndex]) => {
  paper.settings.config.setProperties(options);
  const { canvasLayer } = paper.grapher;
  canvasLayer.updateAria(true, count);
  expect(canvasLayer.$.attr('aria-hidden')).toBe(isHidden);
  expect(canvasLayer.$.attr('tabindex')).toBe(tabIndex);
  expect(canvasLayer.$.attr('aria-label')).toMatch(count > 0 ? /multiple-graphs/ : /empty/);
});

test('a class that two slots ask for stays until both let go', () => {
  const { grapher } = paper;
  const name = 'lmr-mouse-over-opened-poi';
  grapher.setLayerClass('hoveredPOI', name);
  grapher.setLayerClass('interactiveLabel', name);
  // Changing a slot removes its old class from the element and then adds the classes of all slots
  // again, which brings back the one that the other slot still holds.
  grapher.setLayerClass('hoveredPOI', 'lmr-mouse-over-closed-poi');
  expect(grapher.$.hasClass(name)).toBe(true);
  grapher.setLayerClass('interactiveLabel', undefined);
  expect(grapher.$.hasClass(name)).toBe(false);
});
