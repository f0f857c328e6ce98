import { elIsFocusable } from '#touchtracking/text-taking';

/** Takes the focus away from a text and closes the on-screen keyboard of touch devices with it. */
export default function defocusMobile(): void {
  const focused = document.activeElement;
  if (!focused || !elIsFocusable(focused)) return;
  // Some devices keep the keyboard open after a blur, but not for an input that takes no text.
  const input = document.createElement('input');
  // Inside the calculator, which then keeps the focus.
  (focused.closest('.lmr-wrapper') ?? document.body).prepend(input);
  input.focus({ preventScroll: true });
  input.readOnly = true;
  input.disabled = true;
  input.blur();
  input.remove();
}
