/** Keys that act again and again while they are held: those of the keyboard, and some on the screen. */
import type { TapEvent } from '#touchtracking';

let isRepeatingOnScreen = false;

/** Whether the press that is being handled repeats an earlier one. */
export function isKeyHeld(): boolean {
  const event = globalThis.event as KeyboardEvent | undefined;
  return isRepeatingOnScreen || event?.repeat === true;
}

/** Presses a key of the screen once more. */
export function repeatKey(press: () => void) {
  isRepeatingOnScreen = true;
  try {
    press();
  } finally {
    isRepeatingOnScreen = false;
  }
}

/** In milliseconds. */
const REPEAT_INTERVAL = 60;

/** For long holds: presses a key of the screen again and again, until it is let go. */
export function repeatWhileHeld(event: TapEvent, press: () => void) {
  const { currentTarget } = event;
  event.preventTap();
  repeatKey(press);
  const timer = setInterval(() => {
    if (currentTarget.matches('.lmr-depressed')) repeatKey(press);
    else clearInterval(timer);
  }, REPEAT_INTERVAL);
}
