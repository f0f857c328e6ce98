/*
 * Works sliders in a real browser: dragging, keys, limits, playing, and the buttons that offer
 * sliders for undefined variables. Where a test needs a finished slider, openSlider puts a=1 below
 * an empty row, which makes it item '2' and the second entry of latexes(). No evaluator runs, so a
 * test passes results in through answer, also after a change whose numbers it needs. The checks
 * then read the model, the focus, the page or the spoken text.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { closeList, openList, sliderState } from './test-list';

afterEach(() => {
  closeList();
  // Done here and not in the test, so that a failed check cannot leave the fake timers to the
  // tests that follow.
  vi.useRealTimers();
});

/** A row with the slider a=1, below an empty one. */
function openSlider(more?: EvaluationState) {
  const list = openList(['', 'a=1']);
  const { answer, controller, get } = list;
  answer('2', sliderState('a=1', more));
  // Sums up the focus in a few words: the step field gives 'slider-limit step', the thumb, which
  // has no location within it, 'slider-thumb', and no focus at all gives undefined.
  const getPlace = () => {
    const { type, location } = (controller.getFocusLocation() ?? {}) as Record<string, unknown>;
    return location ? `${type} ${location}` : type;
  };
  // A function, so that a check after an action reads the slider as it is then.
  return { ...list, getPlace, getSlider: () => get('expression', '2').slider };
}

test('the thumb follows the pointer, and letting go ends the selection', async () => {
  const { controller, find, get, latexes, takeActions } = openSlider();
  // Something has to be selected at the start, or the empty selection at the end would prove
  // nothing.
  controller.dispatch({ type: 'set-selected-id', id: '1' });
  takeActions();
  // The track moves when the numbers beside it get their font.
  await document.fonts.ready;
  const { left, top, width } = find('.lmr-slider-interior').getBoundingClientRect();
  // The part is a fraction of the track. From −10 to 10, 0.55 is −10 + 20 × 0.55 = 1, where the
  // thumb already stands, and 0.8 is 6.
  const mouse = (type: string, part: number) =>
    find('.lmr-thumb').dispatchEvent(
      new MouseEvent(type, { bubbles: true, clientX: left + width * part, clientY: top + 16 }),
    );
  mouse('mousedown', 0.55);
  expect(get('expression', '2').sliderDragging).toBe(true);
  mouse('mousemove', 0.8);
  // Gives the drag a frame to reach the model before the value is read.
  await new Promise(requestAnimationFrame);
  expect(latexes()[1]).toBe('a=6');
  mouse('mouseup', 0.8);
  expect(get('expression', '2').sliderDragging).toBe(false);
  expect(controller.getSelectedItem()).toBeUndefined();
});

test('keys move the value, and Tab walks from the math over the limits to the thumb', async () => {
  const { answer, find, getPlace, getSlider, latexes, row } = openSlider();
  // The focus in the math brings up the fields for the limits in place of the bar.
  await userEvent.click(row('2').querySelector('.lmr-expression-math-field')!);
  // Without a step the thumb stands anywhere.
  expect(find('.lmr-slider_menu').textContent).toMatch(/−10.*10.*Step:$/);
  // Tab enters the min field, and the right arrow after the 0 goes on to max just as Tab would.
  // The last Tab leads to the step.
  await userEvent.keyboard('{Tab}0{ArrowRight}5{Tab}0.5');
  expect(getPlace()).toBe('slider-limit step');
  expect(getSlider()).toMatchObject({ min: '0', max: '5', step: '0.5', hardMin: true });
  // The model so far has the limits as text. Their numbers come with an answer, and the arrow key
  // below needs them: with a step of 0.5 one press takes a from 1 to 1.5.
  const numbers = { slider_min_number: 0, slider_max_number: 5, slider_step_number: 0.5 };
  answer('2', sliderState('a=1', numbers));
  await userEvent.keyboard('{Tab}');
  expect(getPlace()).toBe('slider-thumb');
  // The thumb has the focus now, so the bar is back and the fields are gone.
  expect(find('.lmr-slider_menu')).toBeNull();
  await userEvent.keyboard('{ArrowRight}');
  expect(latexes()[1]).toBe('a=1.5');
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}{ArrowUp}');
  expect(getPlace()).toBe('expression');
  // Escape in the math does not leave the row but lands on the thumb.
  await userEvent.keyboard('{Escape}');
  expect(getPlace()).toBe('slider-thumb');
});

test('long limits are shown whole, and the step below them', async () => {
  const { controller, findAll, row } = openSlider();
  // Ten digits and a sign, to make the field wider than usual.
  controller.dispatch({ type: 'set-slider-minlatex', id: '2', latex: '-1.959963985' });
  controller.dispatch({ type: 'set-slider-maxlatex', id: '2', latex: '1.959963985' });
  controller.dispatch({ type: 'set-slider-steplatex', id: '2', latex: '0.0123456789' });
  await userEvent.click(row('2').querySelector('.lmr-expression-math-field')!);
  await document.fonts.ready;
  const end = row('2').getBoundingClientRect().right;
  for (const field of findAll('.lmr-slider_menu .lmr-math-field')) {
    const { right } = field.getBoundingClientRect();
    // The last child of the block is the digit that would be cut off first if the field were too
    // narrow.
    const [lastDigit] = [...field.querySelectorAll('.lmr-mf-block > *')].slice(-1);
    // One pixel is allowed for fractions in the layout. The next check keeps the field itself
    // inside the row.
    expect(lastDigit.getBoundingClientRect().right).toBeLessThanOrEqual(right + 1);
    expect(right).toBeLessThan(end);
  }
});

test('an invalid limit keeps its fields open and is marked', () => {
  const { answer, controller, find, findAll } = openSlider();
  // Nothing here has the focus, so the bar shows at first. It is the invalid limit alone that
  // opens the fields below.
  expect(find('.lmr-slider')).not.toBeNull();
  // The text x gives no number, and the answer says so with slider_max_valid.
  controller.dispatch({ type: 'set-slider-maxlatex', id: '2', latex: 'x' });
  answer('2', sliderState('a=1', { slider_max_valid: false }));
  const invalid = findAll('.lmr-invalid').map((field) => field.getAttribute('data-lmr-limit'));
  expect(invalid).toEqual(['slidermax']);
  expect(find('.lmr-slider_menu').textContent).not.toContain('NaN');
});

test('the button plays, pauses and starts again what has come to its end', async () => {
  const { answer, controller, find, getSlider } = openSlider();
  // This mode comes to an end at the upper limit, which the default mode need not do.
  controller.dispatch({ type: 'set-slider-loopmode', id: '2', loopMode: 'PLAY_ONCE' });
  const press = () => userEvent.click(find('.lmr-play-pause-icon-view .lmr-circular-icon'));
  const spoken = () => document.querySelector('.lmr-aria-alert')?.textContent;
  await press();
  expect([getSlider().isPlaying, spoken()]).toEqual([true, 'a playing']);
  await press();
  expect([getSlider().isPlaying, spoken()]).toEqual([false, 'a paused']);
  // Puts a at the limit 10 by hand instead of waiting for the animation. It does not touch
  // isPlaying.
  const reachEnd = () => {
    controller.dispatch({ type: 'set-item-latex', id: '2', latex: 'a=10' });
    answer('2', sliderState('a=10'));
  };
  reachEnd();
  await press();
  // The slider was paused at its end, so the press is announced as a restart and not as playing.
  expect([getSlider().isPlaying, spoken()]).toEqual([true, 'a restarted']);
  reachEnd();
  const button = find('.lmr-play-pause-icon-view .lmr-circular-icon-container');
  // At the end isPlaying is still true, yet the button offers to play: its label depends on the
  // value as well as on the flag.
  expect([getSlider().isPlaying, button.ariaLabel]).toEqual([true, 'Play a Animation']);
});

test('sliders are offered for what is undefined, one by one or all at once', async () => {
  const { answer, find, findAll, latexes } = openList(['y=x']);
  // Answers for the first row with the given undefined variables and returns the texts of the
  // buttons that appear.
  const offer = (...variables: string[]) => {
    answer('1', { variables, error: { key: 'shared-calculator-error-parse-error' } });
    return findAll('.lmr-btn-slider').map((button) => button.textContent);
  };
  expect(offer('a_12')).toEqual(['a12']);
  expect(find('.lmr-btn-slider').className).toContain('lmr-btn-blue');
  // Four variables get buttons of their own. The fifth, f, is reached through 'all'.
  expect(offer('a', 'b', 'theta', 'd', 'f')).toEqual(['a', 'b', 'θ', 'd', 'all']);
  await userEvent.click(findAll('.lmr-btn-slider')[2]);
  expect(latexes()).toEqual(['y=x', '\\theta=1']);
  // Keys leave the focus where the next slider can be made.
  offer('a', 'b');
  findAll('.lmr-btn-slider')[0].focus();
  await userEvent.keyboard('{Enter}');
  // Stands for the evaluation after a was made. With one variable left, the focus moves to its
  // button.
  offer('b');
  expect(document.activeElement?.textContent).toBe('b');
  expect(document.activeElement?.className).toContain('lmr-btn-blue');
  offer('b', 'c', 'd');
  await userEvent.keyboard('{Enter}');
  // With two left, the focus goes to 'all' instead of to the first of them.
  offer('c', 'd');
  expect(document.activeElement?.textContent).toBe('all');
  await userEvent.keyboard('{Enter}');
  // These are y=x and the sliders for θ, a, b, c and d.
  expect(latexes()).toHaveLength(6);
  // No button is left to hold the focus, so it returns to the math of the row that made the offer.
  expect(find('[expr-id="1"] .lmr-main').contains(document.activeElement)).toBe(true);
});

test('the offer is spoken when the user has paused, unless it is gone by then', () => {
  // Switched on before the list opens, so that a timer set from then on is a fake one.
  vi.useFakeTimers();
  const { answer } = openList(['y=ax+b']);
  const region = document.querySelector('.lmr-aria-alert')!;
  region.textContent = '';
  answer('1', { variables: ['a', 'b'] });
  // One millisecond short of the two seconds after which the offer is spoken. The empty answer
  // that follows must cancel it, even after a much longer wait.
  vi.advanceTimersByTime(1999);
  answer('1', {});
  vi.advanceTimersByTime(5000);
  expect(region.textContent).toBe('');
  answer('1', { variables: ['a', 'b'] });
  vi.advanceTimersByTime(2000);
  expect(region.textContent).toBe('Add slider for "a","b"');
});
