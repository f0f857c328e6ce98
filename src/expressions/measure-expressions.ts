/**
 * Finds out which rows of the list are in view, by measuring the page. Rows stand below each other
 * in the order of the list, so a few measurements find one by its position.
 */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type GraphingController from '#main/controller';

/** The scrolling panel that holds the list. */
export function getExppanelSelector(controller: GraphingController): JQuery {
  return controller.find$('.lmr-exppanel').first();
}

export function getExppanelElt(controller: GraphingController): HTMLElement | undefined {
  return getExppanelSelector(controller)[0];
}

export function getExppanelRect(controller: GraphingController): DOMRect | undefined {
  return getExppanelElt(controller)?.getBoundingClientRect();
}

export function getOuterExppanelRect(controller: GraphingController): DOMRect | undefined {
  return controller.find$('.lmr-exppanel-outer')[0]?.getBoundingClientRect();
}

/** Where the content of the panel begins, in or above the window. */
export function getExppanelScrolledTop(controller: GraphingController): number | undefined {
  const panel = getExppanelElt(controller);
  return panel && panel.getBoundingClientRect().top - panel.scrollTop;
}

export function getExpListHeight(controller: GraphingController): number | undefined {
  const lists = controller.find$('.lmr-expressionlist');
  return lists.length === 1 ? lists[0].getBoundingClientRect().height : undefined;
}

/** The height of the rows that float under the pointer. */
export function getDragContainerHeight(controller: GraphingController): number {
  const [floating] = getExppanelSelector(controller).find('.lmr-drag-container');
  return floating?.getBoundingClientRect().height ?? 0;
}

/** The row at the top edge of the panel. The answer before this one is tried first. */
export function getFirstVisibleItemId(
  controller: GraphingController,
  previousId: string | undefined,
): string | undefined {
  const edge = getExppanelRect(controller)?.top;
  if (edge === undefined) return undefined;
  if (isRowAt(measureRow(controller, previousId), edge)) return previousId;
  return (
    findRowAt(getRenderedItems(controller), edge)?.id ?? getFirstFullyVisibleItemId(controller)
  );
}

export function getFirstFullyVisibleItemId(controller: GraphingController): string | undefined {
  const panelTop = getExppanelRect(controller)?.top;
  if (panelTop === undefined) return undefined;
  return findFirst(getRenderedItems(controller), ({ top }) => top > panelTop - 2)?.id;
}

/** The row at the bottom edge of the panel, or the last one of a list that ends above it. */
export function getLastVisibleItemId(
  controller: GraphingController,
  previousId: string | undefined,
): string | undefined {
  const edge = getExppanelRect(controller)?.bottom;
  if (edge === undefined) return undefined;
  const previous = measureRow(controller, previousId);
  if (isRowAt(previous, edge)) return previousId;
  const rows = getRenderedItems(controller);
  const last = rows.at(-1);
  if (previous && previous.bottom < edge && last?.id === previousId) return previousId;
  return (findRowAt(rows, edge) ?? last)?.id;
}

export function getRenderedItems(controller: GraphingController): ItemModel[] {
  return controller.getAllItemModels().filter((item) => item.lmrView);
}

export function getRowRect(item: ItemModel): DOMRect {
  return item.lmrView!.findRootNode().getBoundingClientRect();
}

/** Nothing for a row that is not shown. */
function measureRow(controller: GraphingController, id: string | undefined): DOMRect | undefined {
  const item = id === undefined ? undefined : controller.getItemModel(id);
  const rect = item?.lmrView && getRowRect(item);
  return rect && rect.height > 0 ? rect : undefined;
}

function isRowAt(rect: DOMRect | undefined, edge: number): boolean {
  return rect !== undefined && rect.top <= edge && edge <= rect.bottom;
}

function findRowAt(rows: readonly ItemModel[], edge: number): ItemModel | undefined {
  const row = findFirst(rows, ({ bottom }) => bottom >= edge);
  return row && isRowAt(getRowRect(row), edge) ? row : undefined;
}

/** By bisection: the test must hold for all rows below the first one for which it holds. */
function findFirst(
  rows: readonly ItemModel[],
  test: (rect: DOMRect) => boolean,
): ItemModel | undefined {
  let start = 0;
  let end = rows.length;
  while (start < end) {
    const middle = (start + end) >> 1;
    if (test(getRowRect(rows[middle]))) end = middle;
    else start = middle + 1;
  }
  return rows[start];
}
