/** What several actions do to items: place a new one, show and hide, upload pictures. */
import { DragMode } from '#core/lib/dragmode';
import { identifierToLatex } from '#core/lib/label';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { moveFocusToItem } from '#graphing-calc/models/focus';
import * as Folder from '#graphing-calc/models/folder';
import * as Image from '#graphing-calc/models/image';
import * as List from '#graphing-calc/models/list';
import type GraphingController from '#main/controller';
import { insertItemAt, removeExpressionSynchronously, replaceItemAt } from './list-operations';
import { createItemModel } from './new-items';
import { showToast } from './toast';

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
    replaceItemAt(controller, selected.index, item, shouldFocus);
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
  insertItemAt(controller, index, item, { focus: shouldFocus, folderId });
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

/** The row has faded out by now. */
export function finishDeletingItemAfterAnimation(
  controller: GraphingController,
  id: string,
  setFocusAfterDelete: boolean,
) {
  const { listModel } = controller;
  const item = controller.getItemModel(id);
  if (!item) return;
  const hadFocus = controller.getItemRootNodeById(id)?.contains(document.activeElement);
  const previous = List.findPrevSelectableItem(listModel, item.index);
  removeExpressionSynchronously(controller, item);
  if (!setFocusAfterDelete || !hadFocus) return;
  const next = previous ?? List.getFirstSelectableItem(listModel);
  if (next) moveFocusToItem(controller, next.id, 'end');
}

/** Showing an item shows its folder too. */
export function setItemHidden(controller: GraphingController, id: string, hidden: boolean) {
  const item = controller.getItemModel(id);
  if (!item) return;
  const folder = List.getParentFolderModel(item);
  if (!hidden && folder?.hidden) Folder.setHidden(folder, false);
  List.setItemHidden(item, hidden);
}

/** Moves the centre of the image to a point of its own, which can then be dragged. */
export function convertImageToDraggable(controller: GraphingController, id: string) {
  const { listModel } = controller;
  const image = controller.getItemModel(id);
  if (image?.type !== 'image') return;
  const name = identifierToLatex(`C_${List.findAvailableColumnSubscript(listModel)}`);
  const point = createItemModel(controller, {
    type: 'expression',
    id: controller.generateId(),
    latex: `${name}=${image.center}`,
    dragMode: DragMode.XY,
    hidden: true,
  });
  insertItemAt(controller, image.index + 1, point, { folderId: image.folderId });
  Image.setMathAttribute(image, 'center', name);
  Image.setDraggable(image, true);
  Image.setForeground(image, true);
  listModel.openItemMenu = undefined;
}

/** With an id, the picture replaces that of an image. */
export function uploadImagesAndWaitForThemToLoad(
  controller: GraphingController,
  { files, id }: { files: Iterable<File>; id?: string },
) {
  const chosen = [...files];
  if (chosen.length === 0) {
    showToast(controller, {
      message: controller.s('graphing-calculator-text-toast-no-file-selected'),
    });
    return;
  }
  if (id !== undefined && chosen.length > 1) {
    showToast(controller, {
      message: controller.s('graphing-calculator-text-toast-choose-one-file'),
    });
    return;
  }
  const pending = controller.__pendingImageUploads;
  const { errors, tokens } = Image.uploadImages({ controller, files: chosen, id });
  for (const token of tokens) pending.add(token);
  if (errors.length > 0) {
    showToast(controller, { message: errors[0], outlivesUploads: true });
  } else {
    // However slow the upload is, only the user ends it.
    showToast(controller, {
      message: controller.s('graphing-calculator-text-toast-uploading-images'),
      hideAfter: 0,
      onHide: () => pending.clear(),
    });
  }
}
