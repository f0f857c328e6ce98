/**
 * All items of one calculator, in the order shown.
 *
 * The list numbers its rows, keeps the members of a folder directly behind it, holds the selection
 * and turns saved items into models and back.
 */
import { color } from 'd3-color';
import { type ItemState, isItemType, type ListState } from '#core/graphing-calc/json/state';
import { getLargestId } from '#core/graphing-calc/largest-id';
import { colors } from '#core/lib/color-helpers';
import { closestColor } from '#lib/color-distance';
import { warn } from '#lib/console';
import type { ItemModel, LatexVisitor } from './abstract-item';
import type { ExpressionModel } from './expression';
import { getAssignment, isEmpty } from './expression/queries';
import * as HelperExpression from './helper-expression';
import { eachLatexForItem, kindOf } from './list/kinds';
import type { ListDragState, ListModel } from './list/record';
import { recomputeAnyItemDependsOnRandomSeed } from './list/results';
import {
  getItemById,
  getSelected,
  isItemSecret,
  isItemSelectable,
  setSelected,
} from './list/visibility';
import type { ModelController } from './model-controller';

export {
  canBeHidden,
  eachLatexForItem,
  findTypedKind,
  getMissingVariablesForItem,
  getWords,
  isOffered,
  onControllerUpdateForItem,
  setItemHidden,
} from './list/kinds';
export { getLines } from './list/lines';
export type * from './list/record';
export {
  anyItemDependsOnRandomSeed,
  onEvaluatorFormulaUpdates,
  onGraphComputed,
  onGraphRemoved,
  recomputeAnyItemDependsOnRandomSeed,
} from './list/results';
export { filterItemsBySearch } from './list/search';
export * from './list/visibility';

export function init(controller: ModelController): ListModel {
  return {
    controller,
    __itemModelArray: [],
    __itemIdToModel: new Map(),
    __helperIdToModel: new Map(),
    __anyDependsOnRandomSeed: false,
    drawOrder: [],
    colorIdx: 0,
    expressionAnalysis: {},
    nextDisplayIndex: 1,
  };
}

// Loading and saving

/** Replaces everything. A list that would show nothing gets a blank expression. */
export function setListState(
  list: ListModel,
  state: ListState,
  options: { remapColors?: boolean } = {},
) {
  const { controller } = list;
  list.colorIdx = 0;
  removeAllItems(list);
  list.expressionAnalysis = {};
  for (const itemState of state.list) {
    const { type }: { type: string } = itemState;
    if (!isItemType(type)) {
      warn(`Leaving out an item of unknown type "${type}".`);
      continue;
    }
    const item = modelFromSpec(list, itemState);
    if (options.remapColors) remapColor(item, Object.values(controller.getColors()));
    append(list, item);
  }
  reindex(list);
  if (!hasNoVisibleExpressions(list)) return;
  const id = controller.generateId();
  const color = controller.getNextColor();
  insertItemAtEnd(list, modelFromSpec(list, { type: 'expression', id, color }));
}

function remapColor(item: ItemModel, palette: string[]) {
  if (!('color' in item) || palette.includes(item.color)) return;
  const hex = color(item.color)?.formatHex();
  if (hex) item.color = closestColor(hex, palette) ?? item.color;
}

/** Undo and redo: an item that is still there is brought back to its state and stays itself. */
export function restoreListState(list: ListModel, state: ListState) {
  const earlier = list.__itemIdToModel;
  list.__itemModelArray = [];
  list.__itemIdToModel = new Map();
  for (const itemState of state.list) {
    const known = earlier.get(itemState.id);
    if (known?.type === itemState.type) kindOf(known).restoreState(known, itemState);
    append(list, known?.type === itemState.type ? known : modelFromSpec(list, itemState));
  }
  for (const id of earlier.keys()) {
    if (!list.__itemIdToModel.has(id)) delete list.expressionAnalysis[id];
  }
  recomputeAnyItemDependsOnRandomSeed(list);
  reindex(list);
}

function append(list: ListModel, item: ItemModel) {
  list.__itemModelArray.push(item);
  list.__itemIdToModel.set(item.id, item);
}

export function getState(list: ListModel, options: { stripDefaults: boolean }): ListState {
  return { list: list.__itemModelArray.map((item) => kindOf(item).getState(item, options)) };
}

/** What tells whether an action made an undo step. */
export function getUndoRedoDiffState(list: ListModel): { id: string }[] {
  return list.__itemModelArray.map((item) => item.cachedUndoRedoDiffState!);
}

/** What undo and redo bring back: a table whose points are being dragged as it was before. */
export function getUndoRedoFullState(list: ListModel): ListState {
  const read = (item: ItemModel) =>
    item.type === 'table' ? item.cachedUndoRedoDiffState : item.cachedUndoRedoFullState;
  return { list: list.__itemModelArray.map((item) => read(item)!) };
}

export function removeAllItems(list: ListModel) {
  list.__itemModelArray = [];
  list.__itemIdToModel = new Map();
  list.__helperIdToModel = new Map();
  list.__anyDependsOnRandomSeed = false;
}

/** A new model, not yet in the list. */
export function modelFromSpec(list: ListModel, state: ItemState): ItemModel {
  return kindOf(state).initModel(state, list.controller);
}

/** New ids go on after it. */
export function getLargestIntegerId(state: ListState): number {
  return getLargestId(state.list);
}

// Looking things up

export function getItemByIndex(list: ListModel, index: number): ItemModel | undefined {
  return list.__itemModelArray[index];
}

export function getItemCount(list: ListModel): number {
  return list.__itemModelArray.length;
}

export function getAllItemModels(list: ListModel): ItemModel[] {
  return list.__itemModelArray;
}

export function getAllHelperItemModels(list: ListModel): HelperExpression.HelperExpressionModel[] {
  return [...list.__helperIdToModel.values()];
}

export function getHelperExpressionById(
  list: ListModel,
  id: string,
): HelperExpression.HelperExpressionModel | undefined {
  return list.__helperIdToModel.get(id);
}

export function addHelperExpression(
  list: ListModel,
  state: HelperExpression.HelperExpressionState,
) {
  list.__helperIdToModel.set(state.id, HelperExpression.init(state));
}

function getExpressions(list: ListModel): ExpressionModel[] {
  return list.__itemModelArray.filter((item) => item.type === 'expression');
}

/** The expressions that define the variable or function. */
export function getItemsByIdentifier(list: ListModel, identifier: string): ExpressionModel[] {
  return getExpressions(list).filter((item) => getAssignment(item) === identifier);
}

export function getAllModelsWithSliders(list: ListModel): ExpressionModel[] {
  return getExpressions(list).filter((item) => item.sliderExists);
}

/** The length of the run of members behind the folder. */
export function getNumberOfItemsInFolder(list: ListModel, folderId: string): number {
  const folder = getItemById(list, folderId);
  if (folder?.type !== 'folder') return 0;
  const items = list.__itemModelArray;
  let end = items.indexOf(folder) + 1;
  const start = end;
  for (let item = items[end]; item && item.type !== 'folder'; item = items[++end]) {
    if (item.folderId !== folderId) break;
  }
  return end - start;
}

export function areAnyImagesLoading(list: ListModel): boolean {
  return list.__itemModelArray.some(
    (item) => item.type === 'image' && item.loadStatus === 'loading',
  );
}

export function hasNoVisibleExpressions(list: ListModel): boolean {
  return list.nextDisplayIndex === 1;
}

export function eachLatex(list: ListModel, visit: LatexVisitor) {
  for (const item of list.__itemModelArray) eachLatexForItem(item, visit);
}

// Order

export function insertItemAtIndex(list: ListModel, item: ItemModel, index: number) {
  if (list.__itemIdToModel.has(item.id)) {
    throw new Error(`Item with id '${item.id}' is already in list`);
  }
  list.__itemIdToModel.set(item.id, item);
  list.__itemModelArray.splice(index, 0, item);
  reindex(list);
}

export function insertItemAtEnd(list: ListModel, item: ItemModel) {
  insertItemAtIndex(list, item, getItemCount(list));
}

export function removeItemById(list: ListModel, id: string) {
  const item = getItemById(list, id);
  if (item) removeItemAtIndex(list, list.__itemModelArray.indexOf(item));
}

/** A folder takes its members along. */
export function removeItemAtIndex(list: ListModel, index: number) {
  const item = getItemByIndex(list, index);
  if (!item) return;
  const count = 1 + getNumberOfItemsInFolder(list, item.id);
  for (const removed of list.__itemModelArray.splice(index, count)) {
    if (list.selectedItem === removed) setSelected(list, undefined);
    list.__itemIdToModel.delete(removed.id);
    delete list.expressionAnalysis[removed.id];
  }
  recomputeAnyItemDependsOnRandomSeed(list);
  reindex(list);
}

/**
 * Moves a run of items. Upwards its first item lands at `to`, downwards its last one. The folder
 * of the items is not touched.
 */
export function moveItemsTo(list: ListModel, from: number, to: number, count: number) {
  if (from === to) return;
  const items = list.__itemModelArray;
  const run = items.splice(from, count);
  items.splice(from < to ? to - count + 1 : to, 0, ...run);
  reindex(list);
}

/** Numbers the items. Secret ones use up no number where the user may not see them. */
export function reindex(list: ListModel) {
  const areSecretsHidden = !list.controller.canAdministerSecretFolders();
  let displayIndex = 1;
  let secretIndex = 1;
  for (const [index, item] of list.__itemModelArray.entries()) {
    const isSecret = isItemSecret(item);
    item.index = index;
    item.displayIndex = displayIndex;
    if (isSecret) item.secretIndex = secretIndex++;
    if (!isSecret || !areSecretsHidden) displayIndex++;
  }
  list.nextDisplayIndex = displayIndex;
}

export function updateDrawOrder(list: ListModel) {
  const order: string[] = [];
  for (const item of list.__itemModelArray) {
    if (item.type === 'table') order.push(...item.columnModels.map((column) => column.id));
    else order.push(item.id);
  }
  list.drawOrder = order;
}

// Selection

function findSelectable(list: ListModel, start: number, direction: 1 | -1): ItemModel | undefined {
  const items = list.__itemModelArray;
  for (let index = start; index >= 0 && index < items.length; index += direction) {
    if (isItemSelectable(items[index])) return items[index];
  }
  return undefined;
}

export function getFirstSelectableItem(list: ListModel): ItemModel | undefined {
  return findSelectable(list, 0, 1);
}

export function getLastSelectableItem(list: ListModel): ItemModel | undefined {
  return findSelectable(list, getItemCount(list) - 1, -1);
}

export function findPrevSelectableItem(list: ListModel, index: number): ItemModel | undefined {
  return findSelectable(list, index - 1, -1);
}

export function findNextSelectableItem(list: ListModel, index: number): ItemModel | undefined {
  return findSelectable(list, index + 1, 1);
}

/** False when there is nothing above. Leaving an empty last expression removes it. */
export function selectPrevItem(list: ListModel): boolean {
  const selected = getSelected(list);
  const previous = selected && findPrevSelectableItem(list, selected.index);
  if (!previous) return false;
  setSelected(list, previous);
  const isLast = selected.index === getItemCount(list) - 1;
  if (isLast && selected.type === 'expression' && isEmpty(selected)) {
    removeItemAtIndex(list, selected.index);
  }
  return true;
}

export function selectNextItem(list: ListModel): boolean {
  const selected = getSelected(list);
  const next = selected && findNextSelectableItem(list, selected.index);
  if (!next) return false;
  setSelected(list, next);
  return true;
}

export function setDragState(list: ListModel, dragState: ListDragState | undefined) {
  list.dragState = dragState;
}

// Values for new items

/** Goes through the palette again and again. Orange stands out too much to be given by itself. */
export function getNextColor(list: ListModel): string {
  const palette = Object.values(list.controller.getColors());
  const cycle = palette.filter((color) => color !== colors.ORANGE);
  if (cycle.length === 0) return palette[0] ?? colors.BLACK;
  // The host may have given a shorter palette since.
  const index = list.colorIdx % cycle.length;
  list.colorIdx = (index + 1) % cycle.length;
  return cycle[index];
}

/** The next colour that nothing in the list has, while there is one. */
export function getNextFreeColor(list: ListModel): string {
  const used = new Set<string>();
  for (const item of getAllItemModels(list)) {
    const curves = item.type === 'table' ? item.columnModels.slice(1) : [item];
    for (const curve of curves) {
      if ('color' in curve && 'latex' in curve && curve.latex !== '') used.add(curve.color);
    }
  }
  const first = getNextColor(list);
  let color = first;
  while (used.has(color)) {
    color = getNextColor(list);
    if (color === first) break;
  }
  return color;
}

/** The smallest number that no variable of the list has as its subscript. */
export function findAvailableColumnSubscript(list: ListModel): number {
  const used = new Set<number>();
  const blanks = '(?:\\s|\\\\space)*';
  const subscripts = new RegExp(`_(?:(\\d)|\\{${blanks}(\\d+)${blanks}\\})`, 'g');
  eachLatex(list, (latex) => {
    if (latex.includes('~') || latex.includes('\\sim')) return;
    for (const [, digit, digits] of latex.matchAll(subscripts)) used.add(Number(digit ?? digits));
  });
  let subscript = 1;
  while (used.has(subscript)) subscript++;
  return subscript;
}
