/**
 * The page's endless frame loop. Without a page it runs on timers, and so it does with `timeoutLoop` in the
 * query: their interval in milliseconds is the parameter's value.
 */
import { getQueryParams } from '#lib/parse-query-params';

/** The first one: who puts another in its place for a while, such as a test, would end the loop. */
const { setTimeout } = globalThis;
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
  if (value === undefined && 'requestAnimationFrame' in globalThis) return undefined;
  const interval = Number.parseFloat(String(value));
  return Number.isNaN(interval) ? 1000 / 60 : interval;
}
