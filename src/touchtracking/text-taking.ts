/** Whether the element takes typed text. */
export function elIsFocusable(element: Element): boolean {
  return element.matches(
    'input, textarea, select, [role=textbox], .lmr-math-input-span, [contenteditable=true]',
  );
}
