/** Calls back once the body can be used: at once if it can already, never where there is no page. */
export function whenDocumentReady(callback: () => void): void {
  if (typeof document === 'undefined') return;
  if (document.readyState === 'loading') {
    document.addEventListener('DOMContentLoaded', callback, { once: true });
  } else {
    callback();
  }
}
