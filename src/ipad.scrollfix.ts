/**
 * Keeps touches from scrolling the page itself: a touch scrolls only a region around it that can
 * move in the touch's first direction. Two fingers may enlarge the page, and one moves it then.
 *
 * A calculator on someone else's page leaves the page those touches that nothing in it can use.
 */

interface Ability {
  /** Towards the top or the left. */
  back: boolean;
  forth: boolean;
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
  region.addEventListener('touchstart', (event) => watchTouch(event as TouchEvent, region), {
    passive: false,
    signal,
  });
}

function watchTouch(start: TouchEvent, region: HTMLElement | Document) {
  watch.abort();
  watch = new AbortController();
  const { signal } = watch;
  const [first] = start.touches;
  const isFree = !(start.target as Element).closest('[disablescroll]');
  const vertical = isFree ? findAbility(start.target, region, 'y') : undefined;
  const sideways = isFree ? findAbility(start.target, region, 'x') : undefined;
  let mayScroll = vertical !== undefined || (isFree && region !== document);
  let hasMoved = false;

  document.addEventListener(
    'touchmove',
    (event) => {
      const x = event.touches[0].screenX - first.screenX;
      const y = event.touches[0].screenY - first.screenY;
      if (vertical && !hasMoved && y !== 0) {
        hasMoved = true;
        mayScroll = y > 0 ? vertical.back : vertical.forth;
      }
      const isSideways =
        Math.abs(x) > Math.abs(y) && (x > 0 ? sideways?.back : sideways?.forth) === true;
      const isZoom = event.touches.length > 1 || (window.visualViewport?.scale ?? 1) > 1;
      if (!mayScroll && !isSideways && !isZoom && event.cancelable) event.preventDefault();
    },
    { passive: false, signal },
  );
  for (const type of ['touchend', 'touchcancel']) {
    document.addEventListener(type, () => watch.abort(), { signal });
  }
}

const axes = {
  x: { position: 'scrollLeft', overflow: 'overflowX' },
  y: { position: 'scrollTop', overflow: 'overflowY' },
} as const;

/** What the nearest scrollable element around the target can still do along an axis. */
function findAbility(
  target: EventTarget | null,
  region: HTMLElement | Document,
  axis: 'x' | 'y',
): Ability | undefined {
  const { position, overflow } = axes[axis];
  let element = target instanceof Element ? target : null;
  for (; element && element !== region; element = element.parentElement) {
    const value = getComputedStyle(element)[overflow];
    if (value !== 'auto' && value !== 'scroll') continue;
    const before = element[position];
    element[position] = before + 1;
    const ability = { back: before !== 0, forth: element[position] !== before };
    element[position] = before;
    if (ability.back || ability.forth) return ability;
  }
  return undefined;
}
