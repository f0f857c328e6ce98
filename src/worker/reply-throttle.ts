/**
 * Holds the engine's answers back, to see the page as on a slow machine: with `workerThrottle` in
 * the query they arrive at least so many milliseconds apart.
 */
import { getParameter } from '#lib/urlparser';

const interval = Number.parseInt(readParameter() ?? '', 10);
let lastDelivery = 0;

export function throttleReply(deliver: () => void): void {
  if (!(interval > 0)) {
    deliver();
    return;
  }
  const now = Date.now();
  lastDelivery = Math.max(now, lastDelivery) + interval;
  setTimeout(deliver, lastDelivery - now);
}

function readParameter(): string | undefined {
  return read(() => globalThis.location) ?? read(() => globalThis.top?.location);
}

function read(getLocation: () => Location | undefined): string | undefined {
  try {
    return getParameter(getLocation()?.search ?? '', 'workerThrottle');
  } catch {
    // A page of another origin around this one does not let anyone look.
    return undefined;
  }
}
