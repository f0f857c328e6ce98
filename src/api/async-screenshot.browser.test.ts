/*
 * Takes real pictures in a browser and measures where a single horizontal line lies in them. Most
 * tests set up a bare graph with make(), ask for a picture through takePicture() and turn its
 * pixels into a row number with readLine(). All requests on the page share one queue and one
 * hidden calculator, so several tests are about what one request may leave behind for the next.
 */
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import '#styles/main.css';
import GraphingCalculator, { type GraphingCalculator as Calculator } from './graphing';
import { type ScreenshotOptions, validateScreenshot } from './screenshot-options';

let host: HTMLElement;
let calculators: Calculator[];
let warn: MockInstance;
beforeEach(() => {
  calculators = [];
  host = document.createElement('div');
  host.style.cssText = 'width: 600px; height: 300px';
  document.body.append(host);
  warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  for (const calculator of calculators) calculator.destroy();
  host.remove();
  vi.restoreAllMocks();
});
/**
 * Empties the record as it reads, so that each call returns just the warnings since the last one.
 */
const warnings = () => warn.mock.calls.splice(0).map(([text]) => text);

/** Shows a horizontal line, and nothing else. */
function make(y: number): Calculator {
  // Grid and axes are off because readLine() takes the first and the last dark row of a column:
  // any other mark there would shift the middle.
  const calculator = GraphingCalculator(host, { expressions: false, showGrid: false });
  calculators.push(calculator);
  calculator.updateSettings({ showXAxis: false, showYAxis: false });
  calculator.setExpression({ id: '1', latex: `y=${y}` });
  return calculator;
}

/**
 * The promise stays pending when a request is dropped or its drawing fails, as the callback is not
 * called then. Tests of those cases pass a callback of their own.
 */
const takePicture = (calculator: Calculator, options: ScreenshotOptions) =>
  new Promise<string>((resolve) => calculator.asyncScreenshot(options, resolve));

/** The size of the picture, and the rows that the line covers in its middle. */
async function readLine(address: string) {
  const image = new Image();
  image.src = address;
  await image.decode();
  const canvas = document.createElement('canvas');
  const { width, height } = Object.assign(canvas, { width: image.width, height: image.height });
  const ctx = canvas.getContext('2d')!;
  ctx.drawImage(image, 0, 0);
  const { data } = ctx.getImageData(width / 2, 0, 1, height);
  // Looks at the green value of each pixel in a column one pixel wide. Half of the 1 added below
  // turns a row index into the centre of that row, the other half makes up for the shift of
  // curves: rows 18 to 20 give 19 + 1 = 20. Without any dark row the middle is NaN.
  const rows = Array.from({ length: height }, (_, row) => row).filter(
    (row) => data[4 * row + 1] < 200,
  );
  // Curves are drawn half a pixel above their place.
  return { width, height, middle: (rows[0] + rows.at(-1)!) / 2 + 1 };
}

test('a picture shows the graph as it was asked for, and the calculator stays as it is', async () => {
  const calculator = make(2);
  const { graphpaperBounds } = calculator;
  const mathBounds = { left: -4, right: 4, bottom: -3, top: 3 };
  const options = { width: 200, height: 120, mode: 'stretch', mathBounds } as const;
  const picture = takePicture(calculator, options);
  // Comes after the request, so the picture must still show y=2, at (3 - 2) * 20 = 20.
  calculator.setExpression({ id: '1', latex: 'y=-2' });
  // Units have 20 pixels, counted from the top.
  expect(await readLine(await picture)).toEqual({ width: 200, height: 120, middle: 20 });
  expect(calculator.graphpaperBounds).toEqual(graphpaperBounds);
  // Settings of the picture leave its part of the plane alone.
  const own = { ...options, settings: { showGrid: false, showXAxis: false, showYAxis: false } };
  // By now the line is y=-2, which lies at (3 + 2) * 20 = 100.
  expect((await readLine(await takePicture(calculator, own))).middle).toBe(100);
});

test('in projector mode a picture is that of the paper, and the next calculator has its own', async () => {
  // Both rounds are drawn by the same hidden calculator, so the second would show a projector mode
  // left over from the first.
  for (const projectorMode of [true, false]) {
    const calculator = make(2);
    calculator.updateSettings({ projectorMode, showGrid: true, showXAxis: true });
    calculator.setExpression({ id: '1', lineStyle: 'DOTTED' });
    const picture = await takePicture(calculator, {});
    // The picture came from the hidden calculator. The visible one may still be evaluating, and
    // its own immediate screenshot is comparable only afterwards.
    await new Promise<void>((done) => calculator._calc.evaluator.notifyWhenSynced(done));
    expect(calculator.screenshot() === picture).toBe(true);
  }
});

test('a playing slider stays where the request found it', async () => {
  const calculator = make(0);
  // The range is so wide that a moment of playing would carry the line out of the view. Held at
  // a=1, it lies at (3 - 1) * 20 = 40.
  const slider = {
    isPlaying: true,
    animationPeriod: 4000,
    min: '0',
    max: '1000',
    hardMin: true,
    hardMax: true,
  };
  const state = calculator.getState();
  const list = [
    { type: 'expression', id: '1', latex: 'y=a', lineWidth: '10' },
    { type: 'expression', id: '2', latex: 'a=1', slider },
  ];
  calculator.setState({ ...state, expressions: { list } } as never);
  const mathBounds = { left: -4, right: 4, bottom: -3, top: 3 };
  const options = { width: 200, height: 120, mode: 'stretch', mathBounds } as const;
  expect((await readLine(await takePicture(calculator, options))).middle).toBe(40);
});

test('requests are served one after another; those of destroyed calculators are dropped', async () => {
  const [first, dropped, running, last] = [1, 2, 3, -1].map(make);
  const order: string[] = [];
  const options = { width: 100, height: 100, mode: 'stretch' } as const;
  const bounds = { mathBounds: { left: -5, right: 5, bottom: -5, top: 5 } };
  const ask = (name: string, calculator: Calculator) =>
    calculator.asyncScreenshot({ ...options, ...bounds }, (picture) => {
      order.push(name);
      pictures.push(picture);
      // The queue moves on before a callback is called, so the request of `running` has already
      // been taken up when this timer destroys its calculator. That covers the checks made after a
      // request has left the queue.
      if (name === 'first') setTimeout(() => running.destroy());
    });
  const pictures: string[] = [];
  ask('first', first);
  ask('dropped', dropped);
  ask('running', running);
  ask('last', last);
  // The first request is being served at this point, so this one is still in the queue and is
  // passed over when its turn comes.
  dropped.destroy();
  await vi.waitFor(() => expect(order).toContain('last'), { timeout: 8000 });
  expect(order).toEqual(['first', 'last']);
  // Ten units on 100 pixels make 10 pixels each: y=1 lies at (5 - 1) * 10 = 40 and y=-1 at (5 + 1)
  // * 10 = 60.
  expect(await Promise.all(pictures.map(async (it) => (await readLine(it)).middle))).toEqual([
    40, 60,
  ]);
});

test('a picture that cannot be drawn keeps nobody waiting', async () => {
  const calculator = make(1);
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  // Fails once only, for the first request. The second asks for SVG and has to arrive although the
  // one before it threw.
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockImplementationOnce(() => {
    throw new Error('tainted');
  });
  const callback = vi.fn();
  calculator.asyncScreenshot({}, callback);
  expect(await takePicture(calculator, { format: 'svg' })).toMatch(/^<svg /);
  expect(callback).not.toHaveBeenCalled();
  expect(String(report.mock.calls[0])).toContain('tainted');
});

test('pictures do without images that never come', async () => {
  const calculator = make(1);
  // The requester's controller is asked along with the hidden one, so this alone holds every
  // picture back until its deadline.
  vi.spyOn(calculator.controller, 'areAnyImagesLoading').mockReturnValue(true);
  const pictures = Promise.all([{}, {}].map((options) => takePicture(calculator, options)));
  const callback = vi.fn();
  void pictures.then(callback);
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(callback).not.toHaveBeenCalled();
  // Bound before the spy replaces it; otherwise the replacement would call itself without end.
  const now = performance.now.bind(performance);
  // Twenty seconds ahead, the deadlines of both requests have passed. The second still gets the
  // shortest wait of 1000 ms when its turn comes, so the test takes about a second longer.
  vi.spyOn(performance, 'now').mockImplementation(() => now() + 20_000);
  expect(await pictures).toHaveLength(2);
});

test('a calculator that is not on the page has pictures all the same', async () => {
  const calculator = new GraphingCalculator(undefined, {
    showGrid: false,
    showXAxis: false,
    showYAxis: false,
  });
  calculators.push(calculator);
  calculator.setExpression({ id: '1', latex: 'y=0' });
  const { width, height, middle } = await readLine(await takePicture(calculator, {}));
  // Without an element the paper is 1024 by 768, and y=0 lies at half its height.
  expect([width, height, middle]).toEqual([1024, 768, 384]);
});

test('the format may have its old name', async () => {
  const calculator = make(1);
  // Where the old `svg` and the new `format` disagree, `format` decides.
  expect(await takePicture(calculator, { svg: true, format: 'png' })).toMatch(/^data:image\/png/);
  expect(calculator.screenshot({ width: 50 })).toMatch(/^data:image\/png/);
});

test('without a callback nothing is drawn', () => {
  // The cast lets the test leave out the callback, which the types demand.
  const calculator = make(1) as unknown as { asyncScreenshot(...args: unknown[]): void };
  for (const args of [[], [{}], [{}, undefined]]) calculator.asyncScreenshot(...args);
  expect(warnings()).toEqual(Array(3).fill('asyncScreenshot expects a callback'));
});

test.for([
  { width: 0 },
  { width: Number.NaN },
  { width: 100_000 },
  { width: 9000, height: 9000 },
  { targetPixelRatio: 100 },
])('an impossible size, %o, gives a picture of the size of the paper', async (size) => {
  const calculator = make(1);
  // The picture without options is the measure: a refused size has to give the very same one.
  const expected = calculator.screenshot();
  expect(calculator.screenshot(size)).toBe(expected);
  expect(warnings().join()).toMatch(/^A screenshot cannot have .* pixels\./);
  // Here the bounds are null as well, and a picture must come all the same.
  const picture = await takePicture(calculator, { ...size, mathBounds: null as never });
  expect(picture).toMatch(/^data:image\/png/);
});

const withoutModel = 'Screenshot braille options requires an embosser model to be specified. ';
const unknownModel =
  'Unknown screenshot braille embosser model. Valid models are "etc" and "vpmax".';
const ordinary = 'Continuing with non-braille screenshot.';
const unknownMode =
  'Screenshot options braille.brailleMode must be nemeth or ueb. Proceeding with nemeth.';

// Each row has the options given, those that remain, and the warnings in their order. When the
// braille part is refused, the rest stays, as with width 5; when it is accepted, the width is
// dropped instead. The model "etc" becomes "etc11", and a missing mode becomes nemeth.
// "constructor" is a name that every plain object inherits, so a careless lookup in a table would
// take it for a model.
test.for<[given: ScreenshotOptions, valid: object, said: string[]]>([
  [{ width: 5, braille: {} }, { width: 5 }, [withoutModel, ordinary]],
  [{ braille: { embosserModel: 'constructor' } }, {}, [unknownModel, ordinary]],
  [
    { braille: { embosserModel: 'etc' } },
    { braille: { embosserModel: 'etc11', brailleMode: 'nemeth' } },
    [unknownMode],
  ],
  [
    { braille: { embosserModel: 'vpmax8', brailleMode: 'ueb' }, width: 500, showLabels: true },
    { braille: { embosserModel: 'vpmax8', brailleMode: 'ueb' }, showLabels: true },
    ['Screenshot width option is ignored when exporting Braille.'],
  ],
])('a request for braille with %o becomes %o', ([given, valid, said]) => {
  expect(validateScreenshot(given, { width: 600, height: 400 })).toEqual(valid);
  expect(warnings()).toEqual(said);
});
