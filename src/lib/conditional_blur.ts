import { elIsFocusable } from '#touchtracking/text-taking';

/** Takes the focus away from an element that takes typed text. */
export default function conditionalBlur(): void {
  const focused = document.activeElement;
  if (focused instanceof HTMLElement && elIsFocusable(focused)) focused.blur();
}
