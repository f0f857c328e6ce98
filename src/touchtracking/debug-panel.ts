/**
 * A panel with the tracker's log, for devices without developer tools. It appears when the page's
 * address holds the word below.
 */
const isWanted = globalThis.location?.href.includes('syeHnllrDeqygYdwxuhiv=vlhUXX') ?? false;

let panel: HTMLElement | undefined;
let lines: HTMLTextAreaElement | undefined;

export function showLogPanel(container: Element): void {
  if (!isWanted) return;
  panel?.remove();
  panel = document.createElement('div');
  panel.style.cssText = 'position:absolute;right:10px;bottom:10px;z-index:10000';
  const text = document.createElement('textarea');
  text.rows = 30;
  text.cols = 40;
  const copy = document.createElement('button');
  copy.id = 'lmr-touchtracking-debug-copy';
  copy.className = 'lmr-btn-blue';
  copy.textContent = 'COPY LOGS';
  copy.addEventListener('click', () => {
    text.select();
    document.execCommand('copy');
  });
  panel.append(text, copy);
  container.append(panel);
  lines = text;
}

export function log(message: string): void {
  if (lines) lines.value = `(${Date.now()}) ${message}\n${lines.value}`;
}
