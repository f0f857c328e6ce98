/**
 * The page's endless frame loop. With `timeoutLoop` in the query it runs on timers, whose interval
 * in milliseconds is the parameter's value.
 */
import { requestAnimationFrame } from '#lib/animation-frame';
import { getQueryParams } from '#lib/parse-query-params';

const timerInterval = readTimerInterval();

/** Calls back once per frame, forever. The next frame is asked for first, so a failure ends nothing. */
export function runFrameLoop(callback: (time: number) => void): void {
  if (timerInterval === undefined) {
    requestAnimationFrame(function onFrame(time) {
      requestAnimationFrame(onFrame);
      callback(time);
    });
  } else {
    setTimeout(function onTimer() {
      setTimeout(onTimer, timerInterval);
      callback(Date.now());
    }, timerInterval);
  }
}

function readTimerInterval(): number | undefined {
  const value = getQueryParams().get('timeoutLoop');
  if (value === undefined) return undefined;
  const interval = Number.parseFloat(String(value));
  return Number.isNaN(interval) ? 1000 / 60 : interval;
}
