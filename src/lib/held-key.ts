/** Keys that act again and again while they are held: those of the keyboard, and some on the screen. */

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
