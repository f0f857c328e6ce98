/** What the page says to screen readers without moving the focus. */
import { IS_APPLE } from '#browser';
import { whenDocumentReady } from '#lib/document-ready';
import './aria.css';

let pending: string[] = [];
let lastText = '';

whenDocumentReady(() => {
  if (liveRegion()) return;
  const region = document.createElement('p');
  region.className = 'lmr-aria-alert';
  region.setAttribute('aria-live', 'assertive');
  region.setAttribute('aria-atomic', 'true');
  document.body.append(region);
});

/** Keeps a text until the next `alert`. */
export function queue(text: string): void {
  pending.push(text);
}

/** Speaks the queue, with the text at its end. */
export function alert(text?: string): void {
  if (text !== undefined) queue(text);
  const region = liveRegion();
  if (region && pending.length > 0) {
    const spoken = pending.join(' ').replace(/ +/g, ' ');
    // VoiceOver stays silent on a repeated text unless removals count as well.
    const repeated = IS_APPLE && spoken === lastText;
    region.setAttribute('aria-relevant', repeated ? 'all' : 'additions text');
    region.textContent = '';
    region.textContent = spoken;
    lastText = spoken;
  }
  pending = [];
}

export function clear(): void {
  liveRegion()?.replaceChildren();
}

function liveRegion(): Element | null {
  return globalThis.document?.querySelector('.lmr-aria-alert') ?? null;
}
