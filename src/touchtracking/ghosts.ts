/**
 * Ghosts are the mouse events that browsers make up for a touch, up to a second after it. They come
 * alone, while each event of a real mouse or pen follows a pointer event of its own. So the two can be
 * told apart also while somebody moves the mouse beside the finger.
 */

/**
 * How long ghosts may come. The first part is a timer: on a page that is busy it ends late, as those
 * events come late.
 */
const ghostDelay = 1000;
const lateGhostDelay = 500;

let ghostTimer: ReturnType<typeof setTimeout> | undefined;
let ghostsEnd = Number.NEGATIVE_INFINITY;
/** A pointer event has just announced a real mouse event. */
let isAnnounced = false;
/** The latest mouse event was announced. */
let isReal = false;

/** To be called before anything else listens to the mouse. */
export function install(): void {
  listen(['pointerdown', 'pointermove', 'pointerup', 'touchend'], (event) => {
    // Some pens touch as fingers do.
    const { pointerType = 'touch' } = event as Partial<PointerEvent>;
    isAnnounced = pointerType !== 'touch';
    if (!isAnnounced) expectGhosts();
  });
  listen(['mousedown', 'mousemove', 'mouseup'], () => {
    isReal = isAnnounced;
    isAnnounced = false;
  });
}

/** Whether the mouse event at hand may come from a touch of just now. */
export function isGhost(): boolean {
  return !isReal && (ghostTimer !== undefined || performance.now() < ghostsEnd);
}

function expectGhosts() {
  clearTimeout(ghostTimer);
  ghostTimer = setTimeout(() => {
    ghostTimer = undefined;
    ghostsEnd = performance.now() + lateGhostDelay;
  }, ghostDelay);
}

function listen(types: string[], handler: (event: Event) => void) {
  for (const type of types)
    window.addEventListener(type, handler, { capture: true, passive: true });
}
