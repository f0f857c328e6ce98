/**
 * Decides which rows of the list are built in full. Rows out of view are shells: empty boxes of the
 * height that the row last had.
 */
import { getExppanelElt } from '#expressions/measure-expressions';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type GraphingController from '#main/controller';

/** Whatever hides a row needs no full one, and the selected row always is one. */
export function updateRenderShellsBeforePaint(controller: GraphingController) {
  controller.hasDispatchSinceLastInfiniteScrollUpdate = true;
  const selected = controller.getSelectedItem();
  for (const item of controller.getAllItemModels()) {
    if (controller.inPrintMode || item === selected) item.renderShell = false;
    else if (item.isHiddenFromUI) item.renderShell = true;
  }
}

/** Runs on every frame, and looks no further while the same rows are in view. */
export function updateRenderShells(controller: GraphingController) {
  if (!controller.rootElt || !controller.isListVisible() || controller.inPrintMode) return;
  const first = controller.findFirstVisibleItem();
  const last = controller.findLastVisibleItem();
  const firstDOM = first?.lmrView?.findRootNode();
  const lastDOM = last?.lmrView?.findRootNode();
  const isSameView =
    firstDOM === controller.lastInfiniteScrollFirstDOM &&
    lastDOM === controller.lastInfiniteScrollLastDOM;
  if (isSameView && !controller.hasDispatchSinceLastInfiniteScrollUpdate) return;
  controller.lastInfiniteScrollFirstDOM = firstDOM;
  controller.lastInfiniteScrollLastDOM = lastDOM;
  controller.hasDispatchSinceLastInfiniteScrollUpdate = false;

  const start = first?.index ?? Number.POSITIVE_INFINITY;
  const end = last?.index ?? Number.POSITIVE_INFINITY;
  const alwaysFull = [
    controller.getSelectedItem()?.id,
    controller.getDraggedItemId(),
    getItemIdOfMenu(controller),
    findItemInUse(controller)?.id,
  ];
  let hasChanged = false;
  for (const item of controller.getAllItemModels()) {
    const isInView = start <= item.index && item.index <= end && !item.isHiddenFromUI;
    const isShell = !isInView && !alwaysFull.includes(item.id);
    if (isShell === item.renderShell) continue;
    if (isShell) rememberHeight(item);
    item.renderShell = isShell;
    hasChanged = true;
  }
  if (hasChanged) controller.markTickRequiredNextFrame();
  else controller.itemToShow = undefined;
}

/**
 * A long table builds the rows in view, and nobody tells of scrolling: whether its list stands
 * elsewhere than on the last tick.
 */
export function hasLongTableMoved(controller: GraphingController): boolean {
  return (
    controller.hasAnyTableThatRequiresTicks() &&
    measurePlaceOfList(controller) !== controller.placeOfListAtLastTick
  );
}

export function rememberPlaceOfList(controller: GraphingController) {
  if (!controller.hasAnyTableThatRequiresTicks()) return;
  controller.placeOfListAtLastTick = measurePlaceOfList(controller);
}

/** Rows that grow above a table move it, too. */
function measurePlaceOfList(controller: GraphingController): string {
  const panel = getExppanelElt(controller);
  return panel ? [panel.scrollTop, panel.scrollHeight, panel.clientHeight].join() : '';
}

/** Whose label is typed, for example: that row need not be the selected one. */
export function findItemInUse({ rootElt, getItemModel }: GraphingController) {
  const row = rootElt?.ownerDocument?.activeElement?.closest('[expr-id]');
  return row && rootElt?.contains(row) ? getItemModel(row.getAttribute('expr-id')!) : undefined;
}

function getItemIdOfMenu(controller: GraphingController): string | undefined {
  const menu = controller.getOpenItemMenu();
  return menu?.type === 'table-column' ? menu.model.table.id : menu?.model.id;
}

function rememberHeight(item: ItemModel) {
  const height = item.lmrView?.findRootNode().getBoundingClientRect().height ?? 0;
  if (height > 0) item.cachedRenderHeight = height;
}
