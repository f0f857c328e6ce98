/**
 * What keys do in the list: start a row, go to the next one, remove one. Views send only the keys
 * that mean nothing to the field with the focus, such as an arrow at its edge.
 */
import { IS_IN_IFRAME, IS_IPAD } from '#browser';
import conditionalBlur from '#lib/conditional_blur';
import type GraphingController from '#main/controller';
import { type ItemModel, setFolderId } from '../models/abstract-item';
import { focusTableCell, moveFocusToItem } from '../models/focus';
import * as List from '../models/list';
import * as Table from '../models/table';
import { createSlidersForItem, listVariablesToDefine } from './create-sliders';
import {
  createBlankExpression,
  removeExpressionSynchronously,
  toplevelInsertItemAt,
} from './list-operations';

/** There, the system's keyboard stays open as long as anything has the focus. */
function endsTypingInNote(item: ItemModel): boolean {
  return item.type === 'text' && IS_IPAD && IS_IN_IFRAME;
}

export function onEnterPressed(controller: GraphingController) {
  const { listModel } = controller;
  const selected = controller.getSelectedItem();
  if (!selected || controller.isInEditListMode()) return;
  if (endsTypingInNote(selected)) {
    conditionalBlur();
    List.setSelected(listModel, undefined);
    return;
  }
  if (controller.areSlidersEnabled()) {
    const missing = listVariablesToDefine(controller, selected);
    // What is known of an earlier text, such as "2p" on the way to "2pi", must not count.
    if (!controller.evaluator!.isSynced()) createSlidersWhenSynced(controller, selected);
    else if (missing.length > 0) {
      createSlidersForItem(controller, selected.id, [...missing, '']);
      return;
    }
  }
  let index = selected.index + 1;
  let folderId: string | undefined;
  if (selected.type !== 'folder') folderId = selected.folderId;
  else if (!selected.collapsed) folderId = selected.id;
  else index += controller.getNumberOfItemsInFolder(selected.id);
  toplevelInsertItemAt(controller, index, createBlankExpression(controller), {
    focus: true,
    folderId,
  });
}

/** Defines what the item lacks as soon as the engine has read it; the user types on meanwhile. */
function createSlidersWhenSynced(controller: GraphingController, item: ItemModel) {
  const getText = () => {
    const texts: string[] = [];
    List.eachLatexForItem(item, (latex) => texts.push(latex));
    return texts.join();
  };
  controller.runAfterDispatch(() => {
    const text = getText();
    const step = controller.stateStack.getState();
    controller.evaluator!.notifyWhenSynced(() => {
      if (controller.getItemModel(item.id) !== item || getText() !== text) return;
      const variables = listVariablesToDefine(controller, item);
      if (variables.length === 0) return;
      // One undo takes back all that Enter did.
      if (controller.stateStack.getState() === step) controller.stateStack.undo();
      const { id } = item;
      controller.dispatch({ type: 'create-sliders-for-item', id, variables, keepFocus: true });
    });
  });
}

export function onUpPressed(controller: GraphingController) {
  const selected = controller.getSelectedItem();
  if (controller.inAudioTraceMode() || !selected || selected.index === 0) return;
  List.selectPrevItem(controller.listModel);
  focusSelectedItem(controller, 'end');
}

export function onDownPressed(controller: GraphingController) {
  const { listModel } = controller;
  if (controller.inAudioTraceMode()) return;
  if (!List.selectNextItem(listModel) && !controller.isInEditListMode()) {
    const item = createBlankExpression(controller);
    List.insertItemAtEnd(listModel, item);
    List.setSelected(listModel, item);
  }
  focusSelectedItem(controller, 'start');
}

function focusSelectedItem(controller: GraphingController, where: 'start' | 'end') {
  const selected = controller.getSelectedItem();
  if (selected) moveFocusToItem(controller, selected.id, where);
}

export function onBackspacePressed(controller: GraphingController) {
  undoSplit(controller);
  const selected = getRemovableItem(controller);
  if (!selected) return;
  if (isLastInFolder(controller, selected)) {
    setFolderId(selected, '');
    return;
  }
  upwardDeleteSelectedExpression(controller);
  if (endsTypingInNote(selected)) List.setSelected(controller.listModel, undefined);
  else focusSelectedItem(controller, 'end');
}

export function onDeletePressed(controller: GraphingController) {
  if (!getRemovableItem(controller)) return;
  downwardDeleteSelectedExpression(controller);
  focusSelectedItem(controller, 'start');
}

/** Who typed "folder" by mistake takes it back with the key that takes back what was typed. */
function undoSplit(controller: GraphingController) {
  const selected = controller.getSelectedItem();
  if (selected?.type !== 'folder' || !selected.splitFrom || controller.isInEditListMode()) return;
  const above = controller.getItemModelByIndex(selected.index - 1);
  const folderId = above?.type === 'folder' ? above.id : above?.folderId;
  if (folderId !== selected.splitFrom) return;
  for (const item of controller.getAllItemModels()) {
    if (item.type !== 'folder' && item.folderId === selected.id) setFolderId(item, folderId);
  }
}

/** What is empty can go by the key that emptied it. Images and full folders are more than their names. */
function getRemovableItem(controller: GraphingController): ItemModel | undefined {
  const selected = controller.getSelectedItem();
  if (!selected || controller.isInEditListMode()) return undefined;
  const isOnlyRow = controller.getItemCount() === 1 && selected.type === 'expression';
  const holdsMore =
    selected.type === 'image' || controller.getNumberOfItemsInFolder(selected.id) > 0;
  return isOnlyRow || holdsMore ? undefined : selected;
}

function isLastInFolder(controller: GraphingController, item: ItemModel): boolean {
  const folder = List.getParentFolderModel(item);
  const next = controller.getItemModelByIndex(item.index + 1);
  return folder !== undefined && (!next || List.getParentFolderModel(next) !== folder);
}

/** Selects the row above the removed one. */
export function upwardDeleteSelectedExpression(controller: GraphingController) {
  const { listModel } = controller;
  const item = getItemToDelete(controller);
  if (!item) return;
  const previous = List.findPrevSelectableItem(listModel, item.index);
  removeExpressionSynchronously(controller, item);
  List.setSelected(listModel, previous ?? List.getFirstSelectableItem(listModel));
}

/** Selects the row below the removed ones. */
export function downwardDeleteSelectedExpression(controller: GraphingController) {
  const { listModel } = controller;
  const item = getItemToDelete(controller);
  if (!item) return;
  const lastRemoved = item.index + controller.getNumberOfItemsInFolder(item.id);
  const next = List.findNextSelectableItem(listModel, lastRemoved);
  removeExpressionSynchronously(controller, item);
  List.setSelected(listModel, next ?? List.getLastSelectableItem(listModel));
}

/** A collapsed folder may stand for a member that was selected when it closed: that is not seen, and stays. */
function getItemToDelete(controller: GraphingController): ItemModel | undefined {
  const selected = controller.getSelectedItem();
  const isHidden =
    selected?.type === 'folder' && selected.collapsed && selected.selectedHiddenChild;
  return isHidden ? undefined : selected;
}

// Tables

const arrows = new Map([
  ['Left', [0, -1]],
  ['Right', [0, 1]],
  ['Up', [-1, 0]],
  ['Down', [1, 0]],
]);

/** Moves from the focused cell, and adds and removes rows and columns there. */
export function navigateTableByKey(controller: GraphingController, id: string, key: string) {
  const table = controller.getItemModel(id);
  const cell = table?.type === 'table' && Table.getSelectedCell(table);
  if (!cell) return;
  const { row, column } = cell;
  const arrow = arrows.get(key);
  if (arrow) goToCell(controller, table, row + arrow[0], column + arrow[1]);
  else if (key === 'Enter') enterCell(controller, table, row, column);
  else if (key === 'Backspace' && row === 0) backspaceHeader(controller, table, column);
  else if (key === 'Backspace') backspaceCell(controller, table, row, column);
  else if (key === 'Delete') deleteCell(controller, table, row, column);
}

/** The last row and the last column are the blank ones. */
function getLastCell({ rowModels, columnModels }: Table.TableModel): {
  row: number;
  column: number;
} {
  return { row: rowModels.length - 1, column: columnModels.length - 1 };
}

/** Past the end of a row lies the next one; past the table lies the list. */
function goToCell(
  controller: GraphingController,
  table: Table.TableModel,
  row: number,
  column: number,
) {
  const last = getLastCell(table);
  if (column < 0) goToCell(controller, table, row - 1, last.column);
  else if (column > last.column) goToCell(controller, table, row + 1, 0);
  else if (row < 0) onUpPressed(controller);
  else if (row > last.row) onDownPressed(controller);
  else focusTableCell(controller, table.id, { row, column });
}

/** The first column grows row by row, and its last row continues what the rows above began. */
function enterCell(
  controller: GraphingController,
  table: Table.TableModel,
  row: number,
  column: number,
) {
  const lastRow = getLastCell(table).row;
  if (row >= lastRow) {
    onEnterPressed(controller);
    return;
  }
  if (column === 0) {
    const values = row === lastRow - 1 ? Table.getRowAutoFillValues(table, row) : [];
    Table.insertBlankRow(table, row);
    for (const [index, latex] of values.entries()) {
      Table.setCellLatex(table, { row: row + 1, column: index }, latex);
    }
  }
  focusTableCell(controller, table.id, { row: row + 1, column });
}

/** Otherwise it is more than the empty row that its first heading seems to be. */
function holdsNoValues({ columns }: Table.TableModel): boolean {
  return columns.every(({ values }) => values.every((latex) => latex === ''));
}

function backspaceHeader(controller: GraphingController, table: Table.TableModel, column: number) {
  const lastColumn = getLastCell(table).column;
  if (column === 0) {
    if (holdsNoValues(table)) onBackspacePressed(controller);
    return;
  }
  // The only column of values beside the first one stays.
  if (column < lastColumn && lastColumn > 2) Table.removeColumn(table, column);
  focusTableCell(controller, table.id, { row: 0, column: column - 1 });
}

function backspaceCell(
  controller: GraphingController,
  table: Table.TableModel,
  row: number,
  column: number,
) {
  const last = getLastCell(table);
  if (column > 0) {
    // What is computed cannot be deleted: the next press would delete the value beside it.
    const isComputed = table.columnModels[column].disabled && column < last.column;
    if (!isComputed) focusTableCell(controller, table.id, { row, column: column - 1 });
    return;
  }
  if (row < last.row) removeRow(table, row);
  focusTableCell(controller, table.id, { row: row - 1, column: 0 });
}

function deleteCell(
  controller: GraphingController,
  table: Table.TableModel,
  row: number,
  column: number,
) {
  const last = getLastCell(table);
  if (row === 0 && column === 0) {
    if (holdsNoValues(table)) onDeletePressed(controller);
    return;
  }
  if (row === 0 ? column === last.column : row === last.row) return;
  if (row === 0) Table.removeColumn(table, column);
  else removeRow(table, row);
  focusTableCell(controller, table.id, { row, column });
}

/** Two rows always stay. */
function removeRow(table: Table.TableModel, row: number) {
  if (getLastCell(table).row > 2) Table.removeRow(table, row - 1);
}
