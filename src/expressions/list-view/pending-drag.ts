/** Tells a press that begins to drag a row from one that only touches it. */
import { followFinger, type TapEvent } from '#touchtracking';

/** In milliseconds. Opening a menu by a long hold takes as long, and comes first. */
const HOLD_TIME = 500;
/** In pixels up or down. */
const TOLERANCE = 3;

/** Calls back once the pointer has moved or rested long enough, unless the press ends before. */
export function watchForDrag(press: TapEvent, start: (grabY: number, mouseY: number) => void) {
  const [{ clientY: grabY, identifier }] = press.changedTouches;
  let mouseY = grabY;
  const timer = setTimeout(begin, HOLD_TIME);
  const stop = followFinger(identifier, {
    move({ clientY }) {
      mouseY = clientY;
      if (Math.abs(mouseY - grabY) > TOLERANCE) begin();
    },
    end: () => clearTimeout(timer),
  });

  function begin() {
    clearTimeout(timer);
    stop();
    start(grabY, mouseY);
  }
}
