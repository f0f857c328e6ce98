/**
 * Keeps what the user sees in its place while rows above it change their height, as placeholders do
 * when their rows are built.
 */
import type GraphingController from '#main/controller';
import { getRowRect } from '../measure-expressions';

/** Call it before an update; what it returns belongs after it. */
export function holdScroll(
  controller: GraphingController,
  panel: HTMLElement | undefined,
): () => void {
  const item = panel?.scrollTop && controller.getFirstFullyVisibleItem();
  if (!item || controller.isDragDropActive()) return () => {};
  // Measured inside the list: the focus may scroll it meanwhile, and shall.
  const measure = () => getRowRect(item).top - panel.firstElementChild!.getBoundingClientRect().top;
  const top = measure();
  return () => {
    const shift = item.lmrView && panel.isConnected ? measure() - top : 0;
    if (shift !== 0) panel.scrollTop += shift;
  };
}
