/**
 * The regions of the page that take part in tap tracking.
 *
 * A region begins at a monitored element and ends where another region or an ignored one begins.
 * Each copy of this script on a page marks its regions with a class of its own.
 */

declare global {
  interface Window {
    _touchtracking_id_counter?: number;
  }
}

const ownClass = globalThis.window
  ? `touchtracking_id_${countTracker(window)}`
  : 'touchtracking_id_0';

export function markContainer(element: Element): void {
  element.classList.add('lmr-tap-container', ownClass);
}

export function markIgnored(element: Element): void {
  element.classList.add('lmr-no-touchtracking');
}

/** The element of an event's target; text belongs to the element around it. */
export function toElement(target: EventTarget | null): Element | null {
  if (target instanceof Element) return target;
  return target instanceof Node ? target.parentElement : null;
}

export function isInScope(target: EventTarget | null): boolean {
  return getContainer(toElement(target)) !== undefined;
}

/** The target and everything around it, up to the document. */
export function getChain(target: EventTarget | null): Node[] {
  const chain: Node[] = [];
  for (let node = target instanceof Node ? target : null; node; node = node.parentNode) {
    chain.push(node);
  }
  return chain;
}

/** The element and what is around it in its region; nothing outside of regions. */
export function getTrackedChain(target: EventTarget | null): Element[] {
  const container = getContainer(toElement(target));
  if (!container) return [];
  const chain: Element[] = [];
  for (let element = toElement(target); element; element = element.parentElement) {
    chain.push(element);
    if (element === container) break;
  }
  return chain;
}

/** Whether a press there leaves the focus where it is, as on a keypad. */
export function keepsFocus(target: EventTarget | null): boolean {
  const element = toElement(target);
  return (
    element !== null &&
    element.closest('.lmr-do-not-blur') !== null &&
    element.closest('.lmr-do-blur') === null &&
    isInScope(element)
  );
}

function getContainer(element: Element | null): Element | undefined {
  const nearest = element?.closest('.lmr-tap-container, .lmr-no-touchtracking');
  return nearest?.classList.contains(ownClass) ? nearest : undefined;
}

function countTracker(page: Window): number {
  page._touchtracking_id_counter = (page._touchtracking_id_counter ?? 0) + 1;
  return page._touchtracking_id_counter;
}
