/** A folder of the list. Its members follow it and carry its id in `folderId`. */
import { assignTo, type ItemModel } from './abstract-item';
import { getItemById, isItemHiddenFromUI, setSelected } from './list/visibility';
import type { ModelController } from './model-controller';
import { type PlainModel, plainKind } from './plain-kind';

export interface FolderModel extends PlainModel<'folder'> {
  /** The member that was selected when the collapsed folder hid it. */
  selectedHiddenChild?: ItemModel;
  /** Typed into a row of this folder, it took over the rows below. They go back until it has a title. */
  splitFrom?: string;
}

export const typedAs = 'folder';
export const isOffered = (controller: ModelController) => controller.areFoldersEnabled();
export const getWords = (model: FolderModel) => model.title;

const plain = plainKind<'folder', FolderModel>('folder');
export const { initModel, getState, restoreState } = plain;

export function onControllerUpdate(model: FolderModel) {
  updateSelectedHiddenChild(model);
  plain.onControllerUpdate(model);
}

/**
 * A folder that hides the selected member takes over the selection, and gives it back when it is
 * opened while still selected.
 */
export function updateSelectedHiddenChild(model: FolderModel) {
  const list = model.controller.getListModel();
  const selected = model.controller.getSelectedItem();
  const remembered = model.selectedHiddenChild;
  if (remembered && getItemById(list, remembered.id) !== remembered) {
    model.selectedHiddenChild = undefined;
  }
  if (!model.collapsed) {
    if (selected === model && model.selectedHiddenChild) {
      setSelected(list, model.selectedHiddenChild);
    }
    model.selectedHiddenChild = undefined;
  } else if (selected && isHiddenMember(model, selected)) {
    model.selectedHiddenChild = selected;
    setSelected(list, model);
  } else if (selected !== model) {
    model.selectedHiddenChild = undefined;
  }
}

/** Members are updated after their folder, so what they know of themselves may be out of date. */
function isHiddenMember(folder: FolderModel, item: ItemModel): boolean {
  if (item.type === 'folder' || item.folderId !== folder.id) return false;
  return item.filteredBySearch || isItemHiddenFromUI(item);
}

const assign = assignTo<FolderModel>();

export const setCollapsed = assign('collapsed');
export const setHidden = assign('hidden');

export function setTitle(model: FolderModel, title: string) {
  model.title = title;
  model.splitFrom = undefined;
}
