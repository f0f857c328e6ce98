/**
 * Keeps the page around a list from scrolling on where the list ends. While the list has nothing to
 * scroll, the page may do so.
 */
export function keepScrollInside(panel: HTMLElement): void {
  const observer = new ResizeObserver(() => {
    panel.classList.toggle('lmr-has-more', panel.scrollHeight > panel.clientHeight);
  });
  observer.observe(panel);
  observer.observe(panel.firstElementChild!);
}
