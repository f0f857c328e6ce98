/** Tells a press that begins to drag a row from one that only touches it. */
import $ from 'jquery';
import { findTouch, type TapEvent } from '#touchtracking';

/** In milliseconds. Opening a menu by a long hold takes as long, and comes first. */
const HOLD_TIME = 500;
/** In pixels up or down. */
const TOLERANCE = 3;

/** Calls back once the pointer has moved or rested long enough, unless the press ends before. */
export function watchForDrag(press: TapEvent, start: (grabY: number, mouseY: number) => void) {
  const [{ clientY: grabY, identifier: finger }] = press.touches;
  let mouseY = grabY;
  const timer = setTimeout(begin, HOLD_TIME);
  $(document)
    .on('lmr-tapmove.dragpending', (event) => {
      mouseY = findTouch(event, finger)?.clientY ?? mouseY;
      if (Math.abs(mouseY - grabY) > TOLERANCE) begin();
    })
    .on('lmr-tapend.dragpending lmr-tapcancel.dragpending', stop);

  function stop() {
    clearTimeout(timer);
    $(document).off('.dragpending');
  }

  function begin() {
    stop();
    start(grabY, mouseY);
  }
}
