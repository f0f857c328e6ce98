/**
 * Keeps touches from scrolling the page itself: a touch scrolls only a region around it that can
 * move in the touch's first direction. Two fingers may enlarge the page, and one moves it then.
 */

interface Ability {
  up: boolean;
  down: boolean;
}

let isDocumentLimited = false;
/** Ends the watch over the touch at hand. */
let watch = new AbortController();

/** Lasts until the given signal, for elements that outlive what is shown in them. */
export function limitScrollOnElement(element: HTMLElement, signal?: AbortSignal): void {
  if (!isDocumentLimited) limit(element, signal);
}

export function limitScrollOnDocument(): void {
  if (isDocumentLimited) return;
  isDocumentLimited = true;
  limit(document);
}

function limit(region: HTMLElement | Document, signal?: AbortSignal) {
  // Not passive, or the browser would scroll without waiting for the answer to the first move.
  region.addEventListener('touchstart', (event) => watchTouch(event as TouchEvent), {
    passive: false,
    signal,
  });
}

function watchTouch(start: TouchEvent) {
  watch.abort();
  watch = new AbortController();
  const { signal } = watch;
  const ability = findAbility(start.target);
  const startY = start.touches[0].screenY;
  let mayScroll = ability !== undefined;
  let hasMoved = false;

  document.addEventListener(
    'touchmove',
    (event) => {
      const distance = event.touches[0].screenY - startY;
      if (ability && !hasMoved && distance !== 0) {
        hasMoved = true;
        mayScroll = distance > 0 ? ability.up : ability.down;
      }
      const isZoom = event.touches.length > 1 || (window.visualViewport?.scale ?? 1) > 1;
      if (!mayScroll && !isZoom && event.cancelable) event.preventDefault();
    },
    { passive: false, signal },
  );
  for (const type of ['touchend', 'touchcancel']) {
    document.addEventListener(type, () => watch.abort(), { signal });
  }
}

/** What the nearest scrollable element around the target can still do. */
function findAbility(target: EventTarget | null): Ability | undefined {
  let element = target instanceof Element ? target : null;
  if (element?.closest('[disablescroll]')) return undefined;
  for (; element; element = element.parentElement) {
    const { overflow, overflowY } = getComputedStyle(element);
    if ([overflow, overflowY].some((value) => value === 'hidden' || value === 'visible')) continue;
    const { scrollTop } = element;
    element.scrollTop = scrollTop + 1;
    const ability = { up: scrollTop !== 0, down: element.scrollTop !== scrollTop };
    element.scrollTop = scrollTop;
    if (ability.up || ability.down) return ability;
  }
  return undefined;
}
