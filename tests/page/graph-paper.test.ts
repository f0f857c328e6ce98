/** What people do on the graph paper of the built site, with real pointer input. */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, setItems } from './browser';

/** Opens the page with expressions, given by their ids. */
async function open(expressions: Record<string, object>, options = {}): Promise<Page> {
  // The keys of the record become the ids, so that a test can later ask for an item by a telling
  // name.
  const page = await openPage('/calculator', options);
  await setItems(
    page,
    Object.entries(expressions).map(([id, fields]) => ({ id, ...fields })),
  );
  // Formulas are worked out after `setItems` has returned. One finished sketch is enough to end
  // this wait, and the pause below covers the drawing.
  await expect
    .poll(() => page.evaluate(() => globalThis.Calc!._calc.grapher.graphSketches.size))
    .toBeGreaterThan(0);
  // The points can be found once they are drawn.
  await page.waitForTimeout(200);
  return page;
}

/**
 * Reads from the saved form of the state, as a file would hold it. An id that is missing or
 * belongs to another type of item gives `undefined`.
 */
function readLatex(page: Page, id: string) {
  return page.evaluate((wanted) => {
    const { list } = globalThis.Calc!.getState().expressions;
    const item = list.find((candidate) => candidate.id === wanted);
    return item?.type === 'expression' ? item.latex : undefined;
  }, id);
}

/** Where the window shows a point of the graph. */
const locate = (page: Page, x: number, y: number) =>
  page.evaluate(
    ([mathX, mathY]) => {
      const { grapher } = globalThis.Calc!._calc;
      const { left, top } = grapher.$[0].getBoundingClientRect();
      // The projection counts pixels from the corner of the paper, while the mouse counts from the
      // corner of the window, so the place of the paper is added.
      const pixel = grapher.getProjection().map_pt({ x: mathX, y: mathY });
      return { x: pixel.x + left, y: pixel.y + top };
    },
    [x, y],
  );

async function moveTo(page: Page, x: number, y: number) {
  const place = await locate(page, x, y);
  // The move is split into five events, because a drag needs movement between its ends. The target
  // is worked out beforehand and holds only while the view stands still.
  await page.mouse.move(place.x, place.y, { steps: 5 });
}

async function drag(page: Page, from: [number, number], to: [number, number]) {
  await moveTo(page, ...from);
  await page.mouse.down();
  await moveTo(page, ...to);
  await page.mouse.up();
}

test('dragged points change the numbers and the sliders that define them, a step for each drag', async () => {
  const page = await open({
    P: { latex: 'P=\\left(1,2\\right)' },
    Q: { latex: '\\left(2a,-3\\right)' },
    a: { latex: 'a=2' },
  });
  await drag(page, [1, 2], [-4, 5]);
  // Q starts at (4, -3), since a is 2. Dropping it at x = 6 means 2a = 6, so a becomes 3. Its own
  // formula stays as it was, including the fixed -3, although the pointer ended at 1.
  await drag(page, [4, -3], [6, 1]);
  expect(await readLatex(page, 'P')).toBe('P=\\left(-4,5\\right)');
  expect(await readLatex(page, 'Q')).toBe('\\left(2a,-3\\right)');
  expect(await readLatex(page, 'a')).toBe('a=3');
  // One press takes back the whole second drag with all its moves, and the next one the first
  // drag, so P must still be at its new place in between.
  await page.locator('.lmr-action-undo').click();
  expect(await readLatex(page, 'a')).toBe('a=2');
  await page.locator('.lmr-action-undo').click();
  expect(await readLatex(page, 'P')).toBe('P=\\left(1,2\\right)');
});

test('curves are as round as the screen is fine', async () => {
  const page = await open({ 1: { latex: 'r=6' } }, { deviceScaleFactor: 3 });
  const strayInDots = await page.evaluate(() => {
    const { grapher } = globalThis.Calc!._calc;
    const { screen, viewport } = grapher.getProjection();
    const [line] = grapher.graphSketches.get('1')!.branches[0].segments as number[][];
    // The list alternates angle and radius, so each angle is compared with the one two places
    // before. The first has none before it and is left out.
    const turns = line.flatMap((angle, i) => (i % 2 === 0 && i > 0 ? [angle - line[i - 2]] : []));
    const dotsPerUnit = (3 * screen.width) / (viewport.xmax - viewport.xmin);
    // Between two points the curve is a straight chord, which is farthest from the circle in its
    // middle, by r(1 - cos(turn / 2)). With r = 6, a turn of 0.02 strays about 0.0003 units, and
    // the widest turn sets the worst case.
    return 6 * (1 - Math.cos(Math.max(...turns) / 2)) * dotsPerUnit;
  });
  expect(strayInDots).toBeLessThan(0.15);
});

test('quick clicks on an object each run its rule on the value that the one before left', async () => {
  const rules = [{ id: '1', assignment: 'a', expression: '2a' }];
  const page = await open({
    a: { latex: 'a=1' },
    square: {
      latex:
        '\\operatorname{polygon}\\left(\\left(1,1\\right),\\left(4,1\\right),\\left(4,4\\right)\\right)',
      clickableInfo: { enabled: true, description: '', rules },
    },
  });
  // The place (3, 2) lies inside the triangle, since x is at most 4 and y is between 1 and x. One
  // move is enough for all the clicks.
  await moveTo(page, 3, 2);
  for (let click = 0; click < 3; click++) {
    await page.mouse.down();
    await page.mouse.up();
  }
  // The clicks do not wait for a new evaluation in between. If one used a stale value, a would end
  // below 1 → 2 → 4 → 8.
  await expect.poll(() => readLatex(page, 'a')).toBe('a=8');
});

test('a trace shows the coordinates of the curve, and a zero keeps its label after a click', async () => {
  const page = await open({ sine: { latex: 'y=\\sin x' } });
  const readLabels = async () => {
    const texts = await page.locator('.lmr-poi-label').allTextContents();
    return texts.map((text) => text.replaceAll(/\s/g, ''));
  };
  await moveTo(page, 1, Math.sin(1));
  // While the button is held, the label follows the curve: sin 1 is 0.841 and sin 2 is 0.909 to
  // three digits. Letting go must remove it, as a trace is not a pinned point.
  await page.mouse.down();
  await expect.poll(readLabels).toEqual(['(1,0.841)']);
  await moveTo(page, 2, Math.sin(2));
  await expect.poll(readLabels).toEqual(['(2,0.909)']);
  await page.mouse.up();
  await expect.poll(readLabels).toEqual([]);

  await moveTo(page, Math.PI, 0);
  await expect.poll(readLabels).toEqual(['(π,0)']);
  await moveTo(page, 5, 3);
  await expect.poll(readLabels).toEqual([]);
  await moveTo(page, Math.PI, 0);
  await page.mouse.down();
  await page.mouse.up();
  await moveTo(page, 5, 3);
  // The label is already there, so a poll would succeed at once. The pause gives a wrongly removed
  // one time to vanish before a single look.
  await page.waitForTimeout(100);
  expect(await readLabels()).toEqual(['(π,0)']);
  await page.mouse.down();
  await page.mouse.up();
  await expect.poll(readLabels).toEqual([]);
});

test('two fingers zoom wherever they are put down, and change nothing else', async () => {
  const rules = [{ id: '1', assignment: 'a', expression: '2a' }];
  const clickableInfo = { enabled: true, description: '', rules };
  const square = '\\left(2,-2\\right),\\left(8,-2\\right),\\left(8,-8\\right),\\left(2,-8\\right)';
  const page = await open(
    {
      line: { latex: 'y=x' },
      P: { latex: '\\left(a,6\\right)' },
      a: { latex: 'a=-5' },
      square: { latex: `\\operatorname{polygon}\\left(${square}\\right)`, clickableInfo },
    },
    { viewport: { width: 390, height: 760 }, hasTouch: true, isMobile: true },
  );
  // Playwright's own touchscreen only taps, so touches with two fingers are sent through the
  // browser's debugging protocol.
  const input = await page.context().newCDPSession(page);
  /** Fingers as x and y, by the order in which they came; the end of a touch names those lifted. */
  const touch = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    fingers: Record<number, number[]>,
  ) =>
    input.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: Object.entries(fingers).map(([id, [x, y]]) => ({ id: Number(id), x, y })),
    });
  const read = () =>
    page.evaluate(() => {
      const { controller, grapher } = globalThis.Calc!._calc;
      const { xmin, xmax } = grapher.getCurrentViewport();
      return { width: xmax - xmin, selected: controller.getSelectedItem()?.id };
    });
  // Each round zooms in, so the view is set back first. Otherwise the three starting places would
  // drift out of the window.
  const showAll = () =>
    page.evaluate(() => {
      globalThis.Calc!.setMathBounds({ left: -10, right: 10, bottom: -8, top: 8 });
    });
  for (const [x, y] of [
    [5, 5],
    [-5, 6],
    [5, -5],
  ]) {
    await showAll();
    const before = await read();
    const place = await locate(page, x, y);
    const first = [place.x, place.y];
    // The second finger goes 60 pixels towards the middle of the paper, so to the left for x = 5
    // and to the right for x = -5. That keeps it on the paper even after it has moved another 60.
    const inwards = -60 * Math.sign(x);
    const second = [place.x + inwards, place.y];
    await touch('touchStart', { 0: first });
    // A first finger rarely keeps quite still. These 5 pixels must not yet count as a drag of the
    // point beneath it.
    await touch('touchMove', { 0: [first[0] + 5, first[1]] });
    await touch('touchStart', { 0: first, 1: second });
    await touch('touchMove', { 0: first, 1: [second[0] + inwards, second[1]] });
    // The finger that stays a little longer is the one on the thing.
    await touch('touchEnd', { 1: second });
    await touch('touchMove', { 0: [first[0], first[1] + 15] });
    await touch('touchEnd', {});
    const after = await read();
    // The fingers go from 60 to 120 pixels apart, which doubles the scale and halves the width.
    // The check allows 0.05 either way.
    expect(after.width / before.width, `from ${x}, ${y}`).toBeCloseTo(0.5, 1);
    // A dragged point would have changed a, a click on the square would have doubled it to -10,
    // and a tap on the line could have selected its row.
    expect([after.selected, await readLatex(page, 'a')]).toEqual([before.selected, 'a=-5']);
  }
  // A finger alone takes the point along, once it has moved for good.
  await showAll();
  const from = await locate(page, -5, 6);
  const to = await locate(page, -2, 6);
  await touch('touchStart', { 0: [from.x, from.y] });
  await touch('touchMove', { 0: [to.x, to.y] });
  await touch('touchEnd', {});
  await expect.poll(() => readLatex(page, 'a')).toBe('a=-2');
});

test.for([
  ['on the paper', 200, [1, 'zoomed']],
  ['elsewhere', 600, ['enlarged', 1]],
] as const)('two fingers %s enlarge only what they touch', async ([, y, expected]) => {
  const phone = { viewport: { width: 390, height: 780 }, hasTouch: true, isMobile: true };
  const page = await openPage('/calculator', phone);
  const measure = () =>
    page.evaluate(() => [
      visualViewport!.scale,
      globalThis.Calc!.graphpaperBounds.mathCoordinates.width,
    ]);
  const [, width] = await measure();
  const input = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...xs: number[]) =>
    input.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: xs.map((x, id) => ({ x, y, id })),
    });
  await touch('touchStart', 190);
  await touch('touchStart', 190, 210);
  // The fingers start 20 pixels apart and end 180 apart, far past the limit of 1.5 below. The ten
  // steps make it a gesture rather than a jump.
  for (let step = 1; step <= 10; step += 1) {
    await touch('touchMove', 190 - 8 * step, 210 + 8 * step);
  }
  await touch('touchEnd');
  await expect
    .poll(async () => {
      const [scale, shown] = await measure();
      // A clear change becomes a word, anything else stays a number. The expected 1 therefore also
      // fails for a slight change on the side that should stay as it is.
      return [scale > 1.5 ? 'enlarged' : scale, shown < width / 1.5 ? 'zoomed' : shown / width];
    })
    .toEqual(expected);
});

// At the right stand the button of the settings, the one that goes back and the one that shows the list.
test.for([
  ['beside the buttons', { expressions: false }, 2, '0 -10 -5 5 -10 -5'],
  ['at the upper border', { expressions: false }, -3, '0 -10 -5 5 -15 -10 -5'],
  ['at the lower border', { expressionsCollapsed: true }, 13, '0 -10 -5 5 5 10'],
] as const)(
  'in a small frame, numbers %s stand wherever nothing covers them',
  async ([, options, top, expected]) => {
    const host = `<div id="host" style="width: 320px; height: 240px"></div>
    <script src="/api/calculator.js"></script>
    <script>var Calc = Lumaro.GraphingCalculator(host, ${JSON.stringify(options)})</script>`;
    const page = await openPage('/host', { host });
    await page.evaluate((ymax) => {
      // The host is 320 by 240 pixels and the view 20 by 15 units, so both directions have 16
      // pixels to a unit and the paper can take these bounds as they are. With a top of 2 it shows
      // y from -13 to 2.
      globalThis.Calc!.setMathBounds({ left: -10, right: 10, bottom: ymax - 15, top: ymax });
    }, top);
    await page.locator('.lmr-action-zoomrestore').waitFor();
    const numbers = await page.evaluate(async () => {
      const { grapher } = globalThis.Calc!._calc;
      const texts: string[] = [];
      // The replaced method notes texts instead of painting them. It has to be in place before the
      // redraw, whose end is then awaited so that the list is complete.
      grapher.canvasLayer.ctx.fillText = (text) => texts.push(text);
      grapher.redrawAllLayers();
      await new Promise<void>((resolve) => grapher.notifyAfterRedraw(resolve));
      return texts.join(' ');
    });
    // The texts come in the order of drawing: zero, the numbers across, then those upwards. In all
    // three cases 10 is missing across, at the right edge where the buttons are.
    expect(numbers).toBe(expected);
  },
);
