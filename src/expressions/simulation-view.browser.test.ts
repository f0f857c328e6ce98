/*
 * Works the row of a simulation in a real browser, with clicks and typed keys, and checks the
 * model, the recorded actions and what is spoken. No evaluator takes part: a test hands over
 * results through answer, such as the state of a slider or an error in the frame rate.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList, sliderState } from './test-list';

afterEach(closeList);

test('a simulation plays in place of sliders, and steps once only while it stands still', async () => {
  const { answer, controller, find, get, takeActions } = openList([
    { type: 'simulation', id: 's' },
    'a=1',
  ]);
  answer('2', sliderState('a=1'));
  // The slider plays first, so that the start of the simulation has something to stop.
  controller.dispatch({ type: 'set-slider-isplaying', id: '2', isPlaying: true });
  const icon = () => find('[expr-id="s"] .lmr-circular-icon-container');
  const spoken = () => document.querySelector('.lmr-aria-alert')?.textContent;
  const step = () => find('.lmr-simulation-action-step');
  await userEvent.click(icon());
  expect([controller.getPlayingSimulation()?.id, spoken()]).toEqual(['s', 'simulation playing']);
  expect(get('expression', '2').slider.isPlaying).toBe(false);
  expect(icon().getAttribute('aria-label')).toBe('Pause Simulation');
  // Checked by its style, since the handler of the step button dispatches without looking at
  // isPlaying.
  expect(getComputedStyle(step()).pointerEvents).toBe('none');
  await userEvent.click(icon());
  expect([controller.getPlayingSimulation(), spoken()]).toEqual([undefined, 'simulation paused']);
  // Drops the actions of the clicks so far, so that the check below sees those of the step.
  takeActions();
  await userEvent.click(step());
  expect(takeActions()).toContainEqual({ type: 'simulation-single-step', id: 's' });
});

test('the frame rate is typed, and its error explained', async () => {
  const { answer, find, get } = openList([{ type: 'simulation', id: 's' }]);
  // The model holds no rate yet: 60 is the placeholder of an empty field.
  expect(find('.lmr-simulation-fps-container .lmr-math-field-placeholder').textContent).toBe('60');
  await userEvent.click(find('.lmr-simulation-fps-container .lmr-math-field'));
  // The text reaches the model just as typed, even if it is no valid rate. The error comes
  // separately, with the answer.
  await userEvent.keyboard('-1');
  expect(get('simulation', 's').fps).toBe('-1');
  answer('s', {
    fps_error: { key: 'shared-calculator-error-simulation-fps-nonnegative' },
    variables: ['k'],
  });
  expect(find('.lmr-clickable-info-error-container .lmr-tooltipped-error')).not.toBeNull();
  expect(find('.lmr-btn-slider').textContent).toBe('k');
});
