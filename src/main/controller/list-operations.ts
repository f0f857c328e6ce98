/** Changes of the list that several actions are made of. */
import { type ItemModel, setFolderId } from '#graphing-calc/models/abstract-item';
import * as Expression from '#graphing-calc/models/expression';
import { moveFocusToItem, setFocusLocation } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import * as Simulation from '#graphing-calc/models/simulation';
import type GraphingController from '#main/controller';
import { notifyCrashReporterAboutMissingSelectedItem } from './missing-item';
import { createBlankExpression } from './new-items';
import type { LayoutModel } from './records';

/** Opens and closes panels. */
export function updateLayout(controller: GraphingController, changes: Partial<LayoutModel>) {
  // The model is replaced and not changed in place, so values or references taken before the call
  // keep the old state. A key given as undefined overwrites the old value.
  controller.layoutModel = { ...controller.layoutModel, ...changes };
}

export function setEditListMode(controller: GraphingController, inEditListMode: boolean) {
  updateLayout(controller, { inEditListMode });
}

export function insertItemAt(
  controller: GraphingController,
  index: number,
  item: ItemModel,
  { focus = false, folderId }: { focus?: boolean; folderId?: string } = {},
) {
  // The item has to be in the list before it gets the focus, which is asked for by id. Without a
  // folderId, or with an empty one, the item's folder is left as it is.
  List.insertItemAtIndex(controller.listModel, item, index);
  if (folderId) setFolderId(item, folderId);
  if (focus) moveFocusToItem(controller, item.id);
}

/** The new item stays in the folder of the old one. */
export function replaceItemAt(
  controller: GraphingController,
  index: number,
  item: ItemModel,
  focus = false,
) {
  // When no item stands at the index, this is reported and the new item is not inserted.
  const replaced = controller.getItemModelByIndex(index);
  if (!replaced) {
    notifyCrashReporterAboutMissingSelectedItem(controller, index, focus);
    return;
  }
  // Read before the old item is removed. A folder is not itself in a folder, so what replaces one
  // gets no folderId.
  const folderId = replaced.type === 'folder' ? undefined : replaced.folderId;
  List.removeItemAtIndex(controller.listModel, index);
  // The removal freed this index, so inserting at the same one puts the new item exactly where the
  // old one was.
  insertItemAt(controller, index, item, { focus, folderId });
}

/** Removes the item, a folder with its members. There always is a row to type in. */
export function removeExpressionSynchronously(controller: GraphingController, item: ItemModel) {
  const { listModel } = controller;
  List.removeItemById(listModel, item.id);
  // The test looks at visible expressions and not at the length of the list, so the blank row can
  // be added while other items remain.
  if (!List.hasNoVisibleExpressions(listModel)) return;
  List.insertItemAtEnd(listModel, createBlankExpression(controller));
}

/** A menu that the keyboard opened gives the focus back. */
export function closeItemSettingsMenu(controller: GraphingController) {
  const menu = controller.getOpenItemMenu();
  if (menu?.focusFirstOption) {
    if (menu.previousFocusLocation) setFocusLocation(controller, menu.previousFocusLocation);
    else controller.focusOpenMenuIcon();
  }
  // Without an open menu this is all that happens, so callers need not check for one.
  controller.listModel.openItemMenu = undefined;
}

export function updateExpressionSearchStr(controller: GraphingController, text: string) {
  controller.expressionSearchStr = text;
  // The text and the filter are set together so that the rows shown match the text. The handler
  // that closes the search passes an empty text through here too.
  List.filterItemsBySearch(controller.listModel, text);
}

export function stopPlayingSimulation(controller: GraphingController) {
  const simulation = controller.getPlayingSimulation();
  // With no simulation playing this does nothing, so it can be called at any time.
  if (simulation) Simulation.setIsPlaying(simulation, false);
}

export function stopAllSliders(controller: GraphingController) {
  // Only sliders that are playing are touched; the others keep their state.
  for (const item of controller.getPlayingSliders()) Expression.setSliderIsPlaying(item, false);
}
