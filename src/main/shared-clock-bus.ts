/** The clock of the page: one loop tells every calculator that a frame has begun. */

import { error as logError } from '#console';
import { notify } from '#crash_reporter';
import { runFrameLoop } from '#main/raf-loop';
import { ObservableModel } from '#observable_model';

const clock = new ObservableModel();
let lastToken = 0;

runFrameLoop((time) => clock.triggerEvent('tick', time));

/** Calls back with the time of each frame, until the returned token is unsubscribed. */
export function subscribe(callback: (time: number) => void): number {
  lastToken += 1;
  let hasFailed = false;
  clock.observeEvent(`tick.${lastToken}`, (_, time: number) => {
    try {
      callback(time);
    } catch (failure) {
      // One broken calculator must not stop the others, nor report sixty times a second.
      if (hasFailed) return;
      hasFailed = true;
      logError(failure);
      notify(failure, { severity: 'error' });
    }
  });
  return lastToken;
}

export function unsubscribe(token: number): void {
  clock.unobserveEvent(`tick.${token}`);
}
