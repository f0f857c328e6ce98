/*
 * Checks that a slider's text, limits, track and shown value stay in step when it is typed into,
 * moved or played. Many cases build one row on a test controller, hand it a made-up engine answer,
 * call the slider functions and read the row back. The answer has to come first: moving by thumb,
 * point or key does nothing until one has said that the row is a slider. The cases on typed limits
 * use a calculator with an evaluator instead, because the order of edits and answers decides their
 * result. Playing is driven by explicit times in milliseconds, so no case waits for a clock.
 */
import { expect, test } from 'vitest';
import type { ExpressionState, SliderState } from '#core/graphing-calc/json/expression';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { makeEvaluatedCalculator } from '#main/test-evaluated-calculator';
import * as Expression from '../expression';
import { TestController } from '../test-controller';

/** A slider as the engine answers for it. */
function makeSlider(latex: string, slider: Partial<SliderState> = {}, step?: number) {
  const state: ExpressionState = { type: 'expression', id: '1', latex, slider };
  const controller = new TestController([state]);
  const item = controller.get('expression', '1');
  const formula: EvaluationState = {
    is_slider: true,
    raw_slider_latex: latex,
    constant_value: Expression.extractSliderValueFromLatex(latex),
    slider_min_number: slider.hardMin ? Number(slider.min) : undefined,
    slider_max_number: slider.hardMax ? Number(slider.max) : undefined,
    slider_step_number: step,
  };
  // Sets `sliderExists` and files each limit's number under its text, which later checks of the
  // limits look up.
  controller.answer('1', formula);
  return { controller, item, formula };
}

// The search starts after the "=", so the 1 in `a_{1}` is not taken for the value. Blanks inside
// the number are replaced with it, but one before it stays, as in `a= 7`. An equal value keeps its
// spelling: `5.0` does not become `5`.
test.for<[latex: string, value: number, expected: string]>([
  ['a=5', 7.5, 'a=7.5'],
  ['a_{1}=-.5', 2, 'a_{1}=2'],
  ['a=- 5', 7, 'a=7'],
  ['a=-\\ 1\\,000', 7, 'a=7'],
  ['a= 5', 7, 'a= 7'],
  ['a=5', 1e-7, 'a=0.0000001'],
  ['a=5.0', 5, 'a=5.0'],
  ['a=5', Number.NaN, 'a=5'],
  ['5', 7, '5'],
])('%s moved to %d reads %s', ([latex, value, expected]) => {
  expect(Expression.computeNewSliderLatex(latex, value)).toBe(expected);
});

// A fraction, another variable, a name that cannot be defined and a missing number all give NaN,
// which the other functions read as "no slider number here".
test.for<[latex: string, value: number]>([
  ['a=-2.5', -2.5],
  ['a=b', Number.NaN],
  ['a=\\frac{1}{2}', Number.NaN],
  ['\\theta=1', Number.NaN],
  ['\\pi=1', Number.NaN],
  ['a=', Number.NaN],
])('%s is a slider of value %d', ([latex, value]) => {
  // `toBe` compares with `Object.is`, so an expected NaN matches.
  expect(Expression.extractSliderValueFromLatex(latex)).toBe(value);
});

// A soft end widens to the value and then outwards to the step's grid: 25 in steps of 2 ends at
// 26, and -11 in steps of 4 begins at -12. Hard ends stay exactly as given.
test.for<[string, Partial<SliderState>, number | undefined, [number, number]]>([
  ['a=25', {}, undefined, [-10, 25]],
  ['a=25', {}, 2, [-10, 26]],
  ['a=-11', { max: '30' }, 4, [-12, 32]],
  ['a=1', { hardMin: true, min: '0' }, undefined, [0, 10]],
  ['a=-30', { hardMax: true, max: '-20' }, undefined, [-30, -20]],
])('%s with the limits %o and step %d runs over %o', ([latex, limits, step, track]) => {
  const { item } = makeSlider(latex, limits, step);
  expect([Expression.getSliderMin(item), Expression.getSliderMax(item)]).toEqual(track);
});

// From 0 in steps of 2, the number 3 is off the grid and costs the step, while 4 keeps it. -3
// breaks the minimum, which falls back to the soft -10. `a=b` has no number to judge, so nothing
// is dropped.
test.for<[latex: string, step: number, expected: object]>([
  ['a=-3', 1, { hardMin: false, min: '-10', step: 'kept' }],
  ['a=3', 2, { hardMin: true, min: '0', step: '' }],
  ['a=4', 2, { hardMin: true, min: '0', step: 'kept' }],
  ['a=b', 2, { hardMin: true, min: '0', step: 'kept' }],
])('typing %s into a slider from 0 in steps of %d leaves %o', ([latex, step, expected]) => {
  // The text `kept` has no number of its own; it counts as the step because the answer stored the
  // step's number under that text.
  const { item } = makeSlider('a=2', { hardMin: true, min: '0', step: 'kept' }, step);
  Expression.setLatex(item, latex);
  expect(item).toMatchObject({ latex, slider: expected });
});

// A space lets the evaluator answer before the next edit, "&" does not, and "host:" sets the text
// through the API. With `b=50&a=7` the minimum b still counts as 3 when 7 is typed, so only the
// later answer, 50, drops it. In the fourth row 1 breaks the minimum of 10, but 15 brings back
// what 1 took away. The last column joins minimum, maximum and step with spaces, so a dropped one
// leaves a gap.
test.for<[typed: string, min: string, max: string, step: string, kept: string]>([
  ['a= a=7', '0', '\\pi', '', '0  '],
  ['a= a=7', '0', '2b', '', '0  '],
  ['a= a=2.5', '0', '2b', '1', '0 2b '],
  ['a=1 a=15', '10', 'b^{3}', '5', '10 b^{3} 5'],
  ['a=1 a= a=15', '10', 'b^{3}', '5', '10 b^{3} 5'],
  ['a=- a=-4', '10', 'b^{3}', '', ' b^{3} '],
  ['a= b=50 a=7', 'b', '100', '', ' 100 '],
  ['a= b=50 a=1 a=15', 'b', '100', '', ' 100 '],
  ['b=50&a=7', 'b', '100', '', ' 100 '],
  ['b=50 a=60 a= b=3 a=7', 'b', '100', '', 'b 100 '],
  ['host:a=7&host:b=50', 'b', '100', '', 'b 100 '],
])('%s, typed into a slider from %s to %s by %s, counts and leaves %o', ([typed, ...row]) => {
  const [min, max, step, kept] = row;
  const { controller, evaluator, load } = makeEvaluatedCalculator();
  const slider = { hardMin: true, min, hardMax: true, max, step };
  const list: ExpressionState[] = [
    { type: 'expression', id: '1', latex: 'a=12', slider },
    { type: 'expression', id: '2', latex: 'b=3' },
  ];
  load({ version: 9, randomSeed: 'a', graph: {}, expressions: { list } });
  evaluator.tick();
  for (const atOnce of typed.split(' ')) {
    for (const text of atOnce.split('&')) {
      const latex = text.replace('host:', '');
      const id = latex.startsWith('a') ? '1' : '2';
      // The texts differ only if the prefix was there. Such an edit is not typed by the user, so
      // the limits outlive a number that breaks them.
      if (latex !== text) {
        const properties = { latex };
        controller.dispatch({ type: 'set-expression-properties-from-api', id, properties });
        continue;
      }
      controller.dispatch({ type: 'move-focus-to-item', id });
      controller.dispatch({ type: 'set-item-latex', id, latex });
    }
    // An answer may lead to another question.
    for (let answer = 0; answer < 2; answer++) evaluator.tick();
  }
  const item = controller.getItemModel('1') as Expression.ExpressionModel;
  const { hardMin, hardMax } = item.slider;
  // A soft limit gives false here even though it has a stored text, and is then joined as an empty
  // string.
  const limits = [hardMin && item.slider.min, hardMax && item.slider.max, item.slider.step];
  expect(limits.map((limit) => limit || '').join(' ')).toBe(kept);
  // In the host row the last number belongs to b, and it is still right for a: the kept minimum b
  // = 50 lifts 7 to 50.
  expect(Expression.getRawSliderValue(item)).toBe(Number(typed.split('=').at(-1)));
});

// Steps of 3 put the soft minimum at -12, so the big stride down finds only four grid points, -3,
// -6, -9 and -12, and stops there. Without a step, a stride is a twentieth of the track: 20 / 20 =
// 1.
test.for<[Expression.KeyboardAdjustment, number | undefined, string]>([
  ['up', 1, 'a=1'],
  ['bigup', 1, 'a=5'],
  ['bigdown', 3, 'a=-12'],
  ['down', undefined, 'a=-1'],
  ['max', undefined, 'a=10'],
])('the key for %s with step %d gives %s', ([key, step, expected]) => {
  const { item } = makeSlider('a=0', {}, step);
  Expression.adjustSliderByKeyboard(item, key);
  expect(item.latex).toBe(expected);
});

test('a point may drag a slider past its track, the thumb may not', () => {
  const { item } = makeSlider('a=0');
  Expression.adjustSliderByDraggingThumb(item, 12);
  // The soft maximum of 10 holds the thumb back from 12.
  expect(item.latex).toBe('a=10');
  Expression.adjustSliderByMovablePoint(item, 12);
  expect(item.latex).toBe('a=12');
});

// With no `constant_value` in the answer, the value is read from the text, so the slider can still
// be moved.
test('a variable that is defined twice still has a slider at its own number', () => {
  const { controller, item, formula } = makeSlider('a=7');
  controller.answer('1', { ...formula, constant_value: undefined });
  expect(Expression.getSliderValue(item)).toBe(7);
  Expression.adjustSliderByDraggingThumb(item, 9);
  expect(item.latex).toBe('a=9');
});

/** The values of a playing slider, one a frame. */
function play(latex: string, slider: object, step: number | undefined, times: number[]): number[] {
  const { controller, item, formula } = makeSlider(latex, slider, step);
  Expression.setSliderIsPlaying(item, true);
  return times.map((time) => {
    Expression.tickSliderStep(item, time);
    // Plays the engine's part after each frame, answering for the text that the tick has just
    // written.
    controller.answer('1', {
      ...formula,
      raw_slider_latex: item.latex,
      constant_value: Expression.extractSliderValueFromLatex(item.latex),
    });
    return Expression.getSliderValue(item);
  });
}
/**
 * Frame times at 60 a second: 241 frames run from 0 to 4000 ms, both included.
 */
const frames = (count: number) => Array.from({ length: count }, (_, frame) => (frame * 1000) / 60);

test('a playing slider runs over its track once a period, in short decimals', () => {
  const values = play('a=-10', {}, undefined, frames(241));
  expect(values[0]).toBe(-10);
  expect(values[120]).toBeCloseTo(0, 1);
  expect(values[240]).toBeCloseTo(10, 1);
  // Six characters hold a sign, a digit, the point and three decimals.
  expect(Math.max(...values.map((value) => String(value).length))).toBeLessThanOrEqual(6);
});

test.for<[string, number[]]>([
  ['LOOP_FORWARD', [9, 10, -10, -9]],
  ['LOOP_FORWARD_REVERSE', [9, 10, 9, 8]],
  ['PLAY_ONCE', [9, 10, 10, 10]],
  ['PLAY_INDEFINITELY', [9, 10, 11, 12]],
  ['AN_UNKNOWN_MODE', [9, 10, 9, 8]],
])('%s goes on from 9 with %o', ([loopMode, expected]) => {
  // The endless mode counts four steps a period, the others run over the whole track.
  const animationPeriod = loopMode === 'PLAY_INDEFINITELY' ? 800 : 4200;
  // A step takes about 200 ms in either setting (800 / 4, or 4200 over the 20 steps of the track),
  // so 700 ms see three changes.
  const times = Array.from({ length: 700 }, (_, millisecond) => millisecond);
  const values = play('a=9', { loopMode, animationPeriod }, 1, times);
  // Compares with the previous value only, so the 9 that comes again after 10 in the reversing
  // mode is kept.
  const changes = values.filter((value, index) => index === 0 || value !== values[index - 1]);
  // Playing once ends after 9 and 10; repeating the last value twice fills its list up to four.
  expect([...changes, ...changes.slice(-1), ...changes.slice(-1)].slice(0, 4)).toEqual(expected);
});

// Neither end is a short decimal: `0.1 * 7` is 0.7000000000000001. A last value rounded below the
// end would never count as having arrived.
test.for([2 * Math.PI, 0.1 * 7])('a slider that plays once arrives at its end, %d', (max) => {
  const slider = { hardMax: true, max: String(max), loopMode: 'PLAY_ONCE' } as const;
  const value = play('a=0', slider, undefined, frames(120)).at(-1);
  // Builds a new slider from the number alone, so the end must be recognised from the text without
  // any state of the animation.
  expect(Expression.isSliderAtEndOfPlayOnce(makeSlider(`a=${value}`, slider).item)).toBe(true);
});

test('a slider that counts on does not leap by the time that the computer slept', () => {
  const slider = { loopMode: 'PLAY_INDEFINITELY', animationPeriod: 4000 };
  // The last frame comes an hour after the one before. Counted in full, that would be 900 periods
  // of 4000 ms.
  const [, before, after] = play('a=0', slider, undefined, [0, 16, 3_600_000]);
  expect(after - before).toBeLessThan(1);
});

test.for<[latex: string, isPlaying: boolean, next: RegExp]>([
  ['a=5', true, /^a=5\.\d+$/],
  ['b=5', true, /^b=5\.\d+$/],
  ['a=b+1', false, /^a=b\+1$/],
  ['y=2x', false, /^y=2x$/],
])('a playing slider goes on from %s: %s', ([latex, isPlaying, next]) => {
  const { item } = makeSlider('a=-9');
  Expression.setSliderIsPlaying(item, true);
  for (const time of [0, 16]) Expression.tickSliderStep(item, time);
  Expression.setLatex(item, latex);
  // No answer has come for the new text, so the row still counts as a slider. The drag must leave
  // the text alone because it no longer defines a number.
  if (item.slider.isPlaying) Expression.tickSliderStep(item, 32);
  else Expression.adjustSliderByDraggingThumb(item, 3);
  expect([item.slider.isPlaying, item.latex]).toEqual([isPlaying, expect.stringMatching(next)]);
});

test('starting an animation fixes the track, and two frames of one time move nothing', () => {
  const { item } = makeSlider('a=25');
  Expression.setSliderIsPlaying(item, true);
  Expression.tickSliderStep(item, 5);
  Expression.tickSliderStep(item, 5);
  // The maximum was soft and had widened to 25; starting to play writes it down as the stored
  // limit.
  expect(item).toMatchObject({ latex: 'a=25', slider: { min: '-10', max: '25' } });
});

test('the list shows the value that the engine allowed, but not under the cursor', () => {
  const { controller, item, formula } = makeSlider('a=7', {}, 2);
  const constrained = { ...formula, constant_value: 8 };
  // The focus has to be on the row before the answer arrives, or the shown text would change to 8
  // at once.
  controller.focus = { type: 'expression', id: '1' };
  controller.answer('1', constrained);
  expect(Expression.getDisplayLatex(item)).toBe('a=7');
  controller.focus = undefined;
  // The shown text is cached, so it follows the lost focus only after an update.
  controller.update();
  expect(Expression.getDisplayLatex(item)).toBe('a=8');
  expect(item.latex).toBe('a=7');
  // A limit that cannot be read allows any.
  controller.answer('1', { ...formula, constant_value: undefined });
  // Without a value from the engine there is nothing to write into the text, so it is shown as
  // typed.
  expect(Expression.getDisplayLatex(item)).toBe('a=7');
});
