/** What actions do to the list: make items, place and remove them, and open and close what belongs to it. */
import type { ItemState, ItemType } from '#core/graphing-calc/json/state';
import type GraphingController from '#main/controller';
import type { LayoutModel } from '#main/controller/records';
import { type ItemModel, setFolderId } from '../models/abstract-item';
import * as Expression from '../models/expression';
import { getMenuIcon, moveFocusToItem, setFocusLocation, type TableCell } from '../models/focus';
import * as Folder from '../models/folder';
import * as List from '../models/list';
import * as Simulation from '../models/simulation';
import * as Table from '../models/table';
import { notifyCrashReporterAboutMissingSelectedItem } from './missing-item';

/** A new item that is not yet in the list. */
export function createItemModel(controller: GraphingController, state: ItemState): ItemModel {
  return List.modelFromSpec(controller.listModel, state);
}

/** An empty one. A table has two columns, such as x_{1} and y_{1}, with one row. */
export function createNewItem(controller: GraphingController, type: ItemType): ItemModel {
  if (type !== 'table') return createItemModel(controller, { type, id: controller.generateId() });
  const subscript = List.findAvailableColumnSubscript(controller.listModel);
  return createItemModel(controller, Table.makeTableState(subscript, [[''], ['']], controller));
}

export function createBlankExpression(controller: GraphingController): ItemModel {
  return createNewItem(controller, 'expression');
}

/** Asks for the item to be in view when the running action is over. The last wish counts. */
export function showItem(
  controller: GraphingController,
  item = controller.getSelectedItem(),
  cell?: TableCell,
) {
  if (item) controller.itemToShow = { item, cell };
}

/** Opens and closes panels. */
export function updateLayout(controller: GraphingController, changes: Partial<LayoutModel>) {
  controller.layoutModel = { ...controller.layoutModel, ...changes };
}

export function setEditListMode(controller: GraphingController, inEditListMode: boolean) {
  updateLayout(controller, { inEditListMode });
}

export function toplevelInsertItemAt(
  controller: GraphingController,
  index: number,
  item: ItemModel,
  { focus = false, folderId }: { focus?: boolean; folderId?: string } = {},
) {
  List.insertItemAtIndex(controller.listModel, item, index);
  if (folderId) setFolderId(item, folderId);
  if (focus) moveFocusToItem(controller, item.id);
}

/**
 * The new item stays in the folder of the old one. A new folder takes over the members below it, hidden or
 * secret as they were.
 */
export function toplevelReplaceItemAt(
  controller: GraphingController,
  index: number,
  item: ItemModel,
  focus = false,
) {
  const replaced = controller.getItemModelByIndex(index);
  if (!replaced) {
    notifyCrashReporterAboutMissingSelectedItem(controller, index, focus);
    return;
  }
  const folder = List.getParentFolderModel(replaced);
  List.removeItemAtIndex(controller.listModel, index);
  toplevelInsertItemAt(controller, index, item, { focus, folderId: folder?.id });
  if (item.type !== 'folder' || !folder) return;
  Object.assign(item, { hidden: folder.hidden, secret: folder.secret, splitFrom: folder.id });
  for (const below of controller.getAllItemModels().slice(index + 1)) {
    if (below.type === 'folder' || below.folderId !== folder.id) break;
    setFolderId(below, item.id);
  }
}

/** Removes the item, a folder with its members. There always is a row to type in. */
export function removeExpressionSynchronously(controller: GraphingController, item: ItemModel) {
  const { listModel } = controller;
  List.removeItemById(listModel, item.id);
  if (!List.hasNoVisibleExpressions(listModel)) return;
  List.insertItemAtEnd(listModel, createBlankExpression(controller));
}

/** A menu that the keyboard opened gives the focus back. */
export function closeItemSettingsMenu(controller: GraphingController) {
  const { listModel } = controller;
  const menu = listModel.openItemMenu;
  listModel.openItemMenu = undefined;
  // The focus may have left the calculator since.
  if (!menu?.focusFirstOption || !controller.focusLocation) return;
  setFocusLocation(controller, menu.previousFocusLocation ?? getMenuIcon(menu));
}

export function updateExpressionSearchStr(controller: GraphingController, text: string) {
  controller.expressionSearchStr = text;
  List.filterItemsBySearch(controller.listModel, text);
}

export function stopPlayingSimulation(controller: GraphingController) {
  const simulation = controller.getPlayingSimulation();
  if (simulation) Simulation.setIsPlaying(simulation, false);
}

export function stopAllSliders(controller: GraphingController) {
  for (const item of controller.getPlayingSliders()) Expression.setSliderIsPlaying(item, false);
}

/** Showing an item shows its folder too. */
export function setItemHidden(controller: GraphingController, id: string, hidden: boolean) {
  const item = controller.getItemModel(id);
  if (!item) return;
  const folder = List.getParentFolderModel(item);
  if (!hidden && folder?.hidden) Folder.setHidden(folder, false);
  List.setItemHidden(item, hidden);
}

function isBlankExpression(item: ItemModel): boolean {
  return item.type === 'expression' && item.latex === '';
}

/**
 * Puts a new item where the user is: in place of a blank row or below the selected item, in its
 * folder. The members of a folder stay together, and no folder lands in another one.
 */
export function toplevelNewItemAtSelection(
  controller: GraphingController,
  item: ItemModel,
  { shouldFocus }: { shouldFocus: boolean },
) {
  const selected = controller.getSelectedItem();
  const folder = selected && List.getParentFolderModel(selected);
  if (selected && replacesSelected(item, selected, folder !== undefined)) {
    toplevelReplaceItemAt(controller, selected.index, item, shouldFocus);
    return;
  }
  const isFolder = item.type === 'folder';
  let index: number;
  let folderId: string | undefined;
  if (selected && selected.type !== 'folder' && (!folder || !isFolder)) {
    index = selected.index + 1;
    folderId = folder?.id;
  } else if (selected?.type === 'folder' && !selected.collapsed && !isFolder) {
    index = selected.index + 1;
    folderId = selected.id;
  } else {
    index = findToplevelIndexInView(controller);
  }
  toplevelInsertItemAt(controller, index, item, { focus: shouldFocus, folderId });
}

/** In a folder, a blank row gives way only to what could not be typed there. */
function replacesSelected(item: ItemModel, selected: ItemModel, isInFolder: boolean): boolean {
  if (!isBlankExpression(selected)) return false;
  return isInFolder
    ? item.type !== 'expression' && item.type !== 'folder'
    : !isBlankExpression(item);
}

/** The first place in view that is in no folder. */
function findToplevelIndexInView(controller: GraphingController): number {
  const first = controller.getFirstFullyVisibleItem();
  const items = controller.getAllItemModels();
  if (!first) return items.length;
  const start = first.type === 'folder' ? first.index + 1 : first.index;
  const next = items.slice(start).find((item) => !List.getParentFolderModel(item));
  return next?.index ?? items.length;
}
