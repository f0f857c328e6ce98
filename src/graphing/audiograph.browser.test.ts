/** The audio trace of a whole calculator, played with real keys. */
import '#styles/main.css';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import GraphingCalculator, { type GraphingCalculator as Calculator } from '#api/graphing';
import type { ItemState } from '#core/graphing-calc/json/state';
import { FakeAudio } from './tonegenerator/test-audio';

let audio: FakeAudio;
let host: HTMLElement;
let calculator: Calculator;
let listener: MutationObserver;
/** Each text that the live region has held. */
let spoken: string[];

// The region is looked up in the whole document while the host is still empty, so it has to exist
// before a calculator is made. The fake audio is installed first, ahead of the calculator that
// `open` builds.
beforeEach(() => {
  audio = new FakeAudio();
  audio.install();
  host = document.body.appendChild(document.createElement('div'));
  host.style.cssText = 'position: absolute; inset: 0; width: 800px; height: 500px';
  spoken = [];
  const region = document.querySelector('.lmr-aria-alert')!;
  // Observer callbacks run as microtasks, so several changes within one task are seen once, with
  // the text that stands at the end. An emptied region is not recorded.
  listener = new MutationObserver(() => {
    // U+2068 and U+2069 are invisible marks that isolate text of another direction. With them
    // removed, the expected texts can be written plainly.
    if (region.textContent) spoken.push(region.textContent.replace(/[\u2068\u2069]/g, ''));
  });
  listener.observe(region, { childList: true });
});
// The calculator is destroyed while its host and the stubbed globals are still in place; the stubs
// go last.
afterEach(() => {
  listener.disconnect();
  calculator.destroy();
  host.remove();
  vi.unstubAllGlobals();
});

const getTrace = () => calculator.controller.getAudioGraph()!;

/** The view is 20 wide, so that a step is 0.2. */
async function open(items: (Partial<ItemState> & object)[], options = {}) {
  // Without the keypad, starting the trace shows a toast instead of switching the keypad. A test
  // can override this through `options`.
  calculator = GraphingCalculator(host, { keypad: false, ...options });
  // Ids count from "1" in the order given, so a test can ask for sketch '1'. An item's own fields
  // are spread last and win, which lets a table replace the type `expression`.
  const list = items.map((item, index) => ({
    ...{ type: 'expression', id: String(index + 1), color: '#c74440' },
    ...item,
  })) as ItemState[];
  // The host is wider than it is high, so square axes are turned off to let both span -10 to 10.
  // The expected stops rest on this: 20 units in 100 steps.
  const viewport = { xmin: -10, xmax: 10, ymin: -10, ymax: 10 };
  const graph = { viewport, squareAxes: false };
  calculator.setState({ version: 9, graph, expressions: { list } } as never);
  await settle();
}

/** The engine has answered, and the paper is drawn. */
async function settle() {
  const { evaluator, grapher } = calculator._calc;
  // The order matters: a redraw awaited before the evaluator has answered could still show the old
  // graphs.
  await new Promise<void>((resolve) => evaluator.notifyWhenSynced(resolve));
  await new Promise<void>((resolve) => grapher.notifyAfterRedraw(resolve));
}

/** Presses a key, written as "Alt+t", and gives what is said. */
async function press(chord: string): Promise<string> {
  // "Alt+t" becomes `{Alt>}{t}{/Alt}`: hold, press, release. The plus sign separates the names, so
  // it cannot itself be the key of a chord.
  const names = chord.split('+');
  const key = names.pop()!;
  spoken = [];
  const held = names.map((name) => `{${name}>}`).join('');
  const released = names.map((name) => `{/${name}}`).join('');
  await userEvent.keyboard(`${held}{${key}}${released}`);
  // A report may come 100 ms after the key, hence the wait. A silent key runs into the timeout,
  // which is swallowed, and gives an empty string. The wait ends with the first text, so a later
  // one can be missed.
  await vi.waitFor(() => expect(spoken).not.toEqual([]), { timeout: 600 }).catch(() => {});
  return spoken.join(' | ').trim();
}

/** Presses keys in turn, and gives each with what is said. */
async function walk(steps: readonly (readonly [chord: string, text: string])[]) {
  const heard: [string, string][] = [];
  // The keys go one after the other, because each starts from where the last one left the trace.
  // The pairs have the shape of the steps, so a failed comparison also shows the chord.
  for (const [chord] of steps) heard.push([chord, await press(chord)]);
  return heard;
}

const focusPaper = () => host.querySelector<HTMLElement>('.lmr-graph-outer')!.focus();

test('every key of the trace does its work', async () => {
  await open([{ latex: 'y=x^{2}-4' }, { latex: 'y=x^{2}+5' }]);
  focusPaper();
  const origin = 'Intercept, Extremum at X: 0. Y: minus 4.';
  // The entries depend on their order. At x = 0.2 the curve is at 0.04 - 4 = -3.96, told as "3.9
  // 6"; at both ends it is at 100 - 4 = 96. The 4 points of interest are two zeros plus the
  // intercept and the extremum, which share the stop at 0. The volume goes from 50 to 60 percent
  // and back, and the key 0 stands for branch 10.
  const steps: [chord: string, text: string][] = [
    [
      'Alt+t',
      'Audio trace on. Use Arrow keys to navigate. To hear the graph, press H. To move between' +
        ' expressions, press ALT+Up-Arrow or ALT+Down-Arrow. To disable audio trace, press ALT+T.' +
        ` Expression 1 ${origin}`,
    ],
    ['ArrowRight', 'X: 0.2. Y: minus 3.9 6.'],
    ['ArrowLeft', origin],
    ['Shift+ArrowDown', 'X: 0.2. Y: minus 3.9 6.'],
    ['ArrowUp', origin],
    ['Control+l', 'X: 0.2. Y: minus 3.9 6.'],
    ['j', origin],
    ['PageDown', 'Zero at X: 2. Y: 0.'],
    ['Tab', 'No more points of interest Zero at X: 2. Y: 0.'],
    ['PageUp', origin],
    ['Shift+Tab', 'Zero at X: minus 2. Y: 0.'],
    ['i', origin],
    ['k', 'Zero at X: minus 2. Y: 0.'],
    ['t', 'Zero'],
    ['x', 'X: minus 2.'],
    ['y', 'Y: 0.'],
    ['b', 'Branch 1.'],
    ['c', 'red'],
    ['p', 'Points of interest, 4.'],
    ['a', 'No animating sliders were paused.'],
    ['Alt+s', 'Color: red. 2 zero crossings. 1 intercept. 1 extremum.'],
    ['Home', 'X: minus 10. Y: 96.'],
    ['ArrowLeft', 'First point X: minus 10. Y: 96.'],
    ['End', 'X: 10. Y: 96.'],
    ['l', 'Last point X: 10. Y: 96.'],
    ['Shift+u', 'X: minus 10. Y: 96.'],
    ['Control+n', 'X: 10. Y: 96.'],
    ['o', origin],
    ['2', 'Branch 2 does not exist.'],
    ['0', 'Branch 10 does not exist.'],
    ['Alt+5', 'Graph playback speed 4 x'],
    ['Alt+1', 'Graph playback speed 1/4 x'],
    ['v', 'Volume 60 percent'],
    ['Shift+V', 'Volume 50 percent'],
    ['s', 'No sliders to trace.'],
    ['Alt+ArrowDown', 'Expression 2 Intercept, Extremum at X: 0. Y: 5.'],
    ['Alt+ArrowUp', `Expression 1 ${origin}`],
    ['Shift+q', ''],
    ['Escape', 'Audio trace off.'],
  ];
  expect(await walk(steps)).toEqual(steps);
  // Leaving the mode suspends the tone generator, so the fake audio must be asleep after Escape.
  expect(audio.isAsleep).toBe(true);
});

test('every key of the slider trace does its work', async () => {
  const slider = { hardMin: true, hardMax: true, min: '-10', max: '10', step: '1' };
  // The line comes first because sliders are traced from within the audio trace, which needs a
  // graph. Its point stays at 0 meanwhile, which is what the key x tells near the end.
  await open([{ latex: 'y=x' }, { latex: 'a=1', slider }, { latex: 'b=2', slider }]);
  focusPaper();
  await press('Alt+t');
  const steps: [chord: string, text: string][] = [
    ['s', 'Slider trace on. a=1'],
    ['ArrowRight', 'a=2'],
    ['l', 'a=3'],
    ['ArrowLeft', 'a=2'],
    ['j', 'a=1'],
    ['ArrowUp', 'First slider. a=1'],
    ['ArrowDown', 'b=2'],
    ['Tab', 'Last slider. b=2'],
    ['k', 'Last slider. b=2'],
    ['Shift+Tab', 'a=1'],
    ['i', 'First slider. a=1'],
    ['Home', 'a=-10'],
    ['End', 'a=10'],
    ['u', 'a=-10'],
    ['n', 'a=10'],
    ['PageDown', 'a=5'],
    ['PageUp', 'a=10'],
    ['x', 'X: 0.'],
    ['s', 'Slider trace off.'],
  ];
  expect(await walk(steps)).toEqual(steps);
});

test('the trace goes on from branch to branch, and each can be played by its number', async () => {
  await open([{ latex: 'y=[1,2]' }]);
  focusPaper();
  await press('Alt+t');
  const { grapher, agNavigator } = getTrace();
  // With 100 steps of 0.2 there are 101 points on a branch, so index 100 is the right end of
  // branch 1, x = 10. The next step has to cross over to branch 2.
  agNavigator.updateCurrentPoint(agNavigator.getSampledPoints()[100]);
  const steps = [
    ['ArrowRight', 'Branch 2. X: minus 10. Y: 2.'],
    ['ArrowRight', 'X: minus 9.8. Y: 2.'],
    ['1', ''],
  ] as const;
  expect(await walk(steps)).toEqual(steps);
  const getPoint = () => grapher.traceLayer.traceInfo?.pt;
  // At the default speed of 50 tenths the view takes 5 seconds, so 2.5 seconds is halfway: x = 0
  // on the branch y = 1.
  audio.currentTime = 2.5;
  await vi.waitFor(() => expect(getPoint()).toEqual({ x: 0, y: 1 }));
  await press('2');
  // Branch 2 started at 2.5, so 3.75 of its 5 seconds have passed: x = -10 + 0.75 * 20 = 5.
  audio.currentTime = 6.25;
  await vi.waitFor(() => expect(getPoint()).toEqual({ x: 5, y: 2 }));
  // Playing another branch must stop the one before, so of the last two sounds just the newer one
  // still plays.
  expect(audio.sounds.map((sound) => sound.isPlaying).slice(-2)).toEqual([false, true]);

  await press('h');
  expect(getTrace().getIsTracing()).toBe(true);
  // Both times lie far beyond the 5 seconds of a branch. The two frames after each jump give the
  // animation a chance to notice the new time and go on.
  for (const time of [20, 40]) {
    audio.currentTime = time;
    await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
  }
  expect(getTrace().getIsTracing()).toBe(false);
  // The trace is back where it was.
  expect(getPoint()).toEqual({ x: -9.8, y: 2 });
});

// For x = y² the steps run along y: one step back is y = -0.2, where x is 0.04. For 1/x - 20 the
// zero is at 0.05, and the stop before it, at -0.2, gives -5 - 20 = -25.
test.for([
  ['x=y^{2}', 'Zero, Extremum at X: 0. Y: 0.', 'X: 0.0 4. Y: minus 0.2.'],
  // The zero takes the place of the stop at 0, next to which it lies.
  ['y=\\frac{1}{x}-20', 'Zero at X: 0.0 5. Y: 0.', 'X: minus 0.2. Y: minus 25.'],
])('the trace of %s starts in the middle of its axis', async ([latex, middle, before]) => {
  await open([{ latex }]);
  focusPaper();
  expect(await press('Alt+t')).toContain(`Expression 1 ${middle}`);
  expect(await press('ArrowLeft')).toBe(before);
});

test('a row that cannot be traced gives way to another, which has the focus in the end', async () => {
  await open([{ latex: 'r=2' }, { latex: 'y=1', label: 'near `x^2`' }]);
  // The click puts the focus into the list, so the trace first considers this row, a polar curve,
  // before it falls back to the line.
  await userEvent.click(host.querySelector('.lmr-expressionitem')!);
  const said = await press('Alt+t');
  expect(said).toMatch(
    /^Expression 1 cannot be audio traced. Tracing near x squared. Audio trace on. /,
  );
  expect(said).toMatch(/press ALT\+T. near x squared Intercept at X: 0. Y: 1.$/);
  expect(document.activeElement).toBe(host.querySelector('.lmr-graph-outer'));
  expect(await press('Enter')).toBe('Audio trace off.');
  const rows = [...host.querySelectorAll('.lmr-expressionitem')];
  // The focus returns to the list, but to the row that was traced and not to the one that was
  // clicked.
  expect(rows.map((row) => row.contains(document.activeElement))).toEqual([false, true, false]);
});

test('a point that is opened on the paper is told with as many digits as its label shows', async () => {
  await open([{ latex: 'y=x^{3}-2' }]);
  // The cube root of 2 is 1.2599…, so the expected "1.2 6" is the value rounded to two decimals.
  // The mode itself is never switched on here.
  const [zero] = calculator._calc.grapher.getGraphSketch('1')!.getPOI();
  getTrace().queueCoordinates(zero, undefined, true);
  await vi.waitFor(() => expect(spoken.at(-1)?.trim()).toBe('Zero at X: 1.2 6. Y: 0.'));
});

test('without a graph to trace the mode stays off, and says why', async () => {
  await open([{ latex: 'r=2' }]);
  await userEvent.click(host.querySelector('.lmr-expressionitem')!);
  // The same refusal as with a replacement at hand, but no other row can be traced, so nothing
  // follows it and the toast gives the reason.
  expect(await press('Alt+t')).toBe('Expression 1 cannot be audio traced.');
  expect(getTrace().audioTraceActive).toBe(false);
  expect(host.querySelector('.lmr-toast .lmr-msg')!.textContent).toBe('No graph to trace.');
});

test('the columns of a table are curves of their own, and their points the steps', async () => {
  // Both other columns share the x values, which gives two curves: (1, 5), (3, 6) and (1, 7), (3,
  // 8). Alt with the arrows visits them one by one before it leaves the table.
  const values = [
    { id: 'x', latex: 'x_{1}', values: ['1', '3'] },
    { id: 'u', latex: 'u_{1}', values: ['5', '6'] },
    { id: 'v', latex: 'v_{1}', values: ['7', '8'] },
  ];
  await open([{ latex: 'y=1' }, { type: 'table', columns: values } as never]);
  focusPaper();
  await press('Alt+t');
  expect(await press('Alt+ArrowDown')).toBe('Definition at X: 1. Y: 5.');
  // The mark on the curve would still tell of the curve.
  expect(getTrace().grapher.traceLayer.traceInfo).toBeUndefined();
  const steps = [
    ['ArrowRight', 'Definition at X: 3. Y: 6.'],
    ['Alt+ArrowDown', 'Definition at X: 1. Y: 7.'],
    ['Alt+ArrowUp', 'Definition at X: 1. Y: 5.'],
    ['Alt+ArrowUp', 'Expression 1 Intercept at X: 0. Y: 1.'],
  ] as const;
  expect(await walk(steps)).toEqual(steps);
});

test('a curve is met with the tone of its own point, also behind data and other branches', async () => {
  const items = ['(3,4)', 'x^{2}+y^{2}=16', 'y=x+5', 'y=1'].map((latex) => ({ latex }));
  await open(items);
  focusPaper();
  await press('Alt+t');
  // The spy still calls the real method, so the tones are played as usual and their points can be
  // read.
  const play = vi.spyOn(getTrace().tonegen, 'playPoint');
  const heights: number[] = [];
  for (const chord of ['Alt+ArrowDown', 'End', 'Alt+ArrowDown', 'Alt+ArrowDown']) {
    await press(chord);
    heights.push(play.mock.lastCall![0].y);
  }
  // The circle is met at the bottom, (0, -4). Its End is x = 10, outside the radius of 4, hence
  // NaN. The next curves must not inherit that gap: x + 5 is 5 at x = 0, and the last line is 1.
  expect(heights).toEqual([-4, NaN, 5, 1]);
});

test('where a line touches a wave, the trace stops once', async () => {
  await open([{ latex: 'y=\\sin x' }, { latex: 'y=1' }]);
  focusPaper();
  await press('Alt+t');
  // The curve is selected now, and gets its intersections.
  await settle();
  // The wave has its extremum at pi/2, just where the line touches it. One stop carries both
  // names, and the second Tab goes on to pi.
  const steps = [
    ['Tab', 'Extremum, Intersection with Expression 2 at X: pi over 2. Y: 1.'],
    ['Tab', 'Zero at X: pi. Y: 0.'],
  ] as const;
  expect(await walk(steps)).toEqual(steps);
});

test('data tell their own values, above each other and outside the view, too', async () => {
  // Two points share x = 1, the third differs from them by 0.00001, and the last lies far outside
  // the view. Home and End go to the first and last point, not to the edges of the view.
  await open([{ latex: '([1,1,1.00001,2000],[0.0004,3,3,-8500])' }]);
  focusPaper();
  expect(await press('Alt+t')).toContain('Definition at X: 1. Y: 0.0 0 0 4.');
  const steps = [
    ['ArrowRight', 'Definition at X: 1. Y: 3.'],
    ['ArrowRight', 'Definition at X: 1.0 0 0 0 1. Y: 3.'],
    ['ArrowRight', 'Definition at X: 2000. Y: minus 8500.'],
    ['Home', 'Definition at X: 1. Y: 0.0 0 0 4.'],
    ['End', 'Definition at X: 2000. Y: minus 8500.'],
    ['ArrowLeft', 'Definition at X: 1.0 0 0 0 1. Y: 3.'],
  ] as const;
  expect(await walk(steps)).toEqual(steps);
});

test('keys that type and move nothing leave the trace alone, and digits need no Shift', async () => {
  await open([{ latex: 'y=1' }]);
  focusPaper();
  await press('Alt+t');
  // Made by hand because `key` and `code` have to differ for other keyboard layouts. The result
  // tells whether the mode is still on after the key.
  const pressKey = (key: string, code = key) => {
    const event = new KeyboardEvent('keydown', { key, code, bubbles: true, cancelable: true });
    document.activeElement!.dispatchEvent(event);
    return getTrace().audioTraceActive;
  };
  const silent = ['AudioVolumeUp', 'CapsLock', 'NumLock', 'AltGraph', 'F5', 'Dead', 'Insert'];
  expect(silent.filter((key) => !pressKey(key))).toEqual([]);
  spoken = [];
  // The key of 2 in France.
  pressKey('é', 'Digit2');
  await vi.waitFor(() => expect(spoken.at(-1)?.trim()).toBe('Branch 2 does not exist.'));
  // A plain letter without a task ends the mode, unlike the keys above.
  expect(pressKey('q', 'KeyQ')).toBe(false);
});

test('Alt and the key of 0 zoom, AltGr and that key type a character', async () => {
  await open([{ latex: 'y=1' }]);
  focusPaper();
  const isTaken = (ctrlKey: boolean) => {
    const modifiers = { altKey: true, ctrlKey, bubbles: true, cancelable: true };
    const event = new KeyboardEvent('keydown', { key: '}', code: 'Digit0', ...modifiers });
    // `dispatchEvent` returns false when a listener has prevented the default, so the negation
    // means that the calculator took the key.
    return !document.activeElement!.dispatchEvent(event);
  };
  // This holds where `IS_APPLE` is false: Alt alone zooms, while Ctrl with Alt is how AltGr
  // arrives and must reach the page.
  expect([isTaken(false), isTaken(true)]).toEqual([true, false]);
});

test('sliders that play rest during the trace, which ends when a field is focused', async () => {
  const slider = { hardMin: true, hardMax: true, min: '0', max: '10', isPlaying: true };
  await open([{ latex: 'y=1' }, { latex: 'a=1', slider }]);
  focusPaper();
  expect(await press('Alt+t')).toContain('Audio trace on. One animating slider was paused. Use');
  expect(calculator.controller.getPlayingSliders()).toEqual([]);
  spoken = [];
  await userEvent.click(host.querySelector('.lmr-expressionitem')!);
  expect(spoken).toContain('Audio trace off.');
  // Leaving the mode sets the paused slider going again.
  expect(calculator.controller.getPlayingSliders()).toHaveLength(1);
});

test('after a zoom the trace goes on from where it was', async () => {
  await open([{ latex: 'y=x' }]);
  focusPaper();
  await press('Alt+t');
  await press('ArrowRight');
  await press('Alt+-');
  // Zooming out doubles the width from 20 to 40, so a step becomes 0.4. From 0.2 the next stop to
  // the right is 0.4, and the one before that is 0.
  await vi.waitFor(() => expect(calculator.graphpaperBounds.mathCoordinates.width).toBe(40));
  await settle();
  // One more redraw after the zoom must not move the point either.
  calculator._calc.grapher.redrawAllLayers();
  await settle();
  const steps = [
    ['ArrowRight', 'X: 0.4. Y: 0.4.'],
    ['ArrowLeft', 'Zero, Intercept at X: 0. Y: 0.'],
  ] as const;
  expect(await walk(steps)).toEqual(steps);
});
