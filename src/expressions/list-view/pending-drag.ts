/** Tells a press that begins to drag a row from one that only touches it. */
import $ from 'jquery';
import { findTouch, type TapEvent } from '#touchtracking';

/** In milliseconds. Opening a menu by a long hold takes as long, and comes first. */
const HOLD_TIME = 500;
/** In pixels up or down. */
const TOLERANCE = 3;

/** Calls back once the pointer has moved or rested long enough, unless the press ends before. */
export function watchForDrag(press: TapEvent, start: (grabY: number, mouseY: number) => void) {
  const [{ clientY: grabY, identifier: finger }] = press.changedTouches;
  let mouseY = grabY;
  const timer = setTimeout(begin, HOLD_TIME);
  const types = 'lmr-tapmove.dragpending lmr-tapend.dragpending lmr-tapcancel.dragpending';
  $(document).on(types, follow);

  function follow(event: JQuery.TriggeredEvent) {
    const touch = findTouch(event as unknown as TapEvent, finger);
    if (!touch) return;
    if (event.type !== 'lmr-tapmove') return stop();
    mouseY = touch.clientY;
    if (Math.abs(mouseY - grabY) > TOLERANCE) begin();
  }

  function stop() {
    clearTimeout(timer);
    $(document).off(types, follow);
  }

  function begin() {
    stop();
    start(grabY, mouseY);
  }
}
