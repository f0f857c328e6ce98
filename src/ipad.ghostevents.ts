/**
 * Swallows the mouse events that old touch browsers send after a touch, before anything else on the
 * page sees them. What counts as such a ghost is for the tap tracking to say.
 */

interface Tests {
  isGhostEvent(event: Event): boolean;
  evtInScope(event: Event): boolean;
}

let tests: Tests = { isGhostEvent: () => false, evtInScope: () => false };
/** The mouse press at hand is a ghost. */
let isGhostPress = false;
let focusedBefore: Element | null = null;

export function install(newTests: Tests): void {
  tests = newTests;
}

export function isGhostEvent(event: Event): boolean {
  return tests.isGhostEvent(event);
}

export function evtInScope(event: Event): boolean {
  return tests.evtInScope(event);
}

if (typeof document !== 'undefined') {
  const capture = (type: string, handler: (event: Event) => void) =>
    document.addEventListener(type, handler, true);

  capture('mousedown', (event) => {
    if (!evtInScope(event)) return;
    focusedBefore = document.activeElement;
    isGhostPress = isGhostEvent(event);
    if (isGhostPress) event.stopImmediatePropagation();
  });
  capture('mouseup', (event) => {
    if (isGhostPress && evtInScope(event)) event.stopImmediatePropagation();
  });
  for (const type of ['focus', 'blur']) capture(type, swallow);
  capture('click', (event) => {
    swallow(event);
    if (isGhostPress && document.activeElement !== focusedBefore) giveFocusBack();
    isGhostPress = false;
  });
}

function swallow(event: Event) {
  if (!isGhostPress || !evtInScope(event)) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

function giveFocusBack() {
  (document.activeElement as HTMLElement | null)?.blur();
  (focusedBefore as HTMLElement | null)?.focus();
}
