/** A folder of the list. Its members follow it and carry its id in `folderId`. */
import {
  type FolderState,
  type FullFolderState,
  DEFAULTS as SAVED_DEFAULTS,
  stripDefaults,
} from '#core/graphing-calc/json/folder';
import { readSaved } from '#core/lib/read-saved';
import {
  type AbstractItem,
  type CachedStates,
  DEFAULTS,
  type ItemModel,
  keepUnchanged,
  restoreFields,
  updateIsHiddenFromUI,
} from './abstract-item';
import { getItemById, isItemHiddenFromUI, setSelected } from './list/visibility';
import type { ModelController } from './model-controller';

export interface FolderModel extends AbstractItem, FullFolderState, CachedStates<FullFolderState> {
  /** The member that was selected when the collapsed folder hid it. */
  selectedHiddenChild?: ItemModel;
}

export function initModel(state: FolderState, controller: ModelController): FolderModel {
  return {
    type: 'folder',
    id: String(state.id),
    ...DEFAULTS(controller),
    ...readSaved(state, SAVED_DEFAULTS),
  };
}

export function onControllerUpdate(model: FolderModel) {
  updateSelectedHiddenChild(model);
  updateIsHiddenFromUI(model);
  updateCachedViewState(model);
  updateCachedUndoRedoState(model);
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

export function updateCachedViewState(model: FolderModel) {
  const { type, id, title, hidden, collapsed, secret } = model;
  const state = { type, id, title, hidden, collapsed, secret };
  model.cachedViewState = keepUnchanged(model.cachedViewState, state);
}

export function updateCachedUndoRedoState(model: FolderModel) {
  model.cachedUndoRedoDiffState = model.cachedViewState;
  model.cachedUndoRedoFullState = model.cachedViewState;
}

export function getState(model: FolderModel, options: { stripDefaults: boolean }): FolderState {
  const state = model.cachedViewState!;
  return options.stripDefaults ? stripDefaults(state) : state;
}

export function restoreState(model: FolderModel, state: FolderState) {
  restoreFields(model, state, ['hidden', 'secret', 'collapsed', 'title']);
}

export function setCollapsed(model: FolderModel, collapsed: boolean) {
  model.collapsed = collapsed;
}

export function setTitle(model: FolderModel, title: string) {
  model.title = title;
}

export function setHidden(model: FolderModel, hidden: boolean) {
  model.hidden = hidden;
}
