/** What several actions do to items: place a new one, show and hide, paste, upload pictures. */
import { DragMode } from '#core/lib/dragmode';
import { identifierToLatex } from '#core/lib/label';
import type { Grapher } from '#graphing/grapher';
import { Viewport } from '#graphing/viewport';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { moveFocusToItem } from '#graphing-calc/models/focus';
import * as Folder from '#graphing-calc/models/folder';
import * as Image from '#graphing-calc/models/image';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import { getRecommendedViewportForExpression } from '#main/expression-zoom-helpers';
import {
  insertItemAt,
  removeExpressionSynchronously,
  replaceItemAt,
  updateLayout,
} from './list-operations';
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

/** Makes a table of columns of numbers, x first, and zooms out when some points are out of view. */
export function pasteTable(controller: GraphingController, data: string[][]) {
  const { grapher, listModel } = controller;
  if (!grapher) return;
  const subscript = List.findAvailableColumnSubscript(listModel);
  const state = Table.makeTableState(subscript, data, controller);
  const selected = controller.getSelectedItem();
  if (selected?.type === 'table' && selected.columns.every(Table.isColumnEmpty)) {
    // Made for what is pasted now, perhaps with headings that other items use.
    const kept = selected.columns.slice(0, -1);
    const filled = kept.map((column, index) => ({ ...column, values: [...(data[index] ?? [])] }));
    state.columns = [...filled, ...state.columns.slice(kept.length)];
    replaceItemAt(controller, selected.index, createItemModel(controller, state), true);
  } else {
    const table = createItemModel(controller, state);
    toplevelNewItemAtSelection(controller, table, { shouldFocus: true });
  }
  updateLayout(controller, { addExpressionOpen: false });
  showPoints(controller, grapher, data);
}

function showPoints(controller: GraphingController, grapher: Grapher, data: string[][]) {
  const [xmin, xmax] = getExtent(data[0]);
  const [ymin, ymax] = getExtent(data[1]);
  if (![xmin, xmax, ymin, ymax].every(Number.isFinite)) return;
  const projection = grapher.getProjection();
  const shown = grapher.getCurrentViewport();
  const isInView =
    shown.xmin <= xmin && xmax <= shown.xmax && shown.ymin <= ymin && ymax <= shown.ymax;
  if (isInView) return;
  const recommended = getRecommendedViewportForExpression(
    [{ xmin, xmax, ymin, ymax, type: 'table' }],
    projection,
  );
  if (!recommended) return;
  const viewport = Viewport.fromObject(recommended);
  grapher.viewportController.setViewport(viewport);
  // Part of the same step, so that undoing what comes later keeps the view.
  grapher.setUserRequestedViewport(recommended);
  controller.graphSettings.setProperty('squareAxes', viewport.isSquare(projection.screen));
  showToast(controller, {
    message: controller.s('graphing-calculator-text-toast-zoom-to-fit'),
    undoCallback: () => controller.dispatch({ type: 'undo' }),
  });
}

/** Infinite when no text is a number. */
function getExtent(texts: readonly string[] = []): [min: number, max: number] {
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  for (const text of texts) {
    const number = text.trim() === '' ? Number.NaN : Number(text);
    if (number < min) min = number;
    if (number > max) max = number;
  }
  return [min, max];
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
