/**
 * Which items of the list are shown, secret or selected.
 *
 * These questions start from an item and reach the list through its controller. They know no item
 * kind, so that every kind can ask them.
 */
import type { ItemModel } from '../abstract-item';
import type { FolderModel } from '../folder';
import type { ListModel } from './record';

export function getItemById(list: ListModel, id: string): ItemModel | undefined {
  return list.__itemIdToModel.get(id);
}

export function getParentFolderModel(item: ItemModel): FolderModel | undefined {
  if (item.type === 'folder' || !item.folderId) return undefined;
  const parent = getItemById(item.controller.getListModel(), item.folderId);
  return parent?.type === 'folder' ? parent : undefined;
}

/** Whether the item is in a folder that hides the graphs of its members. */
export function isParentFolderHidden(item: ItemModel): boolean {
  return getParentFolderModel(item)?.hidden ?? false;
}

export function isItemSecret(item: ItemModel | undefined): boolean {
  if (!item) return false;
  return item.secret || (getParentFolderModel(item)?.secret ?? false);
}

export function isItemHiddenFromUI(item: ItemModel | undefined): boolean {
  if (!item || item.filteredBySearch) return true;
  const { controller } = item;
  if (controller.isItemBeingDragged(item.id)) return false;
  if (!controller.canAdministerSecretFolders() && isItemSecret(item)) return true;
  const inCollapsedFolder = getParentFolderModel(item)?.collapsed ?? false;
  return inCollapsedFolder && controller.getExpressionSearchStr() === '';
}

export function isItemSelectable(item: ItemModel | undefined): boolean {
  return !isItemHiddenFromUI(item);
}

export function getSelected(list: ListModel): ItemModel | undefined {
  return list.selectedItem;
}

export function setSelected(list: ListModel, item: ItemModel | undefined) {
  list.selectedItem = item;
}

export function isItemSelected(item: ItemModel): boolean {
  return item.controller.getListModel().selectedItem === item;
}
