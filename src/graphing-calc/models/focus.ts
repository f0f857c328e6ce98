/**
 * The one focused control of a calculator.
 *
 * The controller holds it as a record that is replaced and never changed. The focus of the page
 * follows the record: a control takes it exactly when the record names the control, so a row that
 * is drawn anew gets its focus back. Focusing a control of an item selects the item.
 */
import { deepEqual } from '#core/lib/deep-equal';
import type { ItemModel } from './abstract-item';
import * as Expression from './expression';
import {
  computeFocusLocationForItem,
  type FocusController,
  type FocusLocation,
  type FocusPlace,
  getControl,
  type TableCell,
} from './focus/controls';
import * as List from './list';

export {
  computeFocusLocationForItem,
  type FocusLocation,
  type FocusPlace,
  findHeir,
  findWay,
  type ItemLocation,
  isCurrentFocusLocationValid,
  type NumericMenuField,
  type SettingsField,
  type TableCell,
  takesMath,
} from './focus/controls';

export function setFocusLocation(controller: FocusController, location?: FocusLocation) {
  controller.focusLocation = location;
  if (!location || !('id' in location)) return;
  const { selection } = getControl(location);
  if (selection === 'keeps') return;
  const item = selection === 'clears' ? undefined : controller.getItemModel(location.id);
  List.setSelected(controller.getListModel(), item);
  if (item?.type === 'expression') Expression.setSliderIsPlaying(item, false);
}

/** An unknown id clears the focus and leaves the selection alone. */
export function moveFocusToItem(controller: FocusController, id: string, where?: FocusPlace) {
  setFocusLocation(controller, computeFocusLocationForItem(controller, id, where));
}

export function focusTableCell(controller: FocusController, tableId: string, cell: TableCell) {
  setFocusLocation(controller, { type: 'table', id: tableId, location: cell });
}

export function getFocusedItem(controller: FocusController): ItemModel | undefined {
  const { focusLocation } = controller;
  if (!focusLocation || !('id' in focusLocation)) return undefined;
  if (getControl(focusLocation).selection === 'keeps') return undefined;
  return controller.getItemModel(focusLocation.id);
}

export function isFocusLocationFocused(
  { focusLocation }: FocusController,
  location: FocusLocation | undefined,
): boolean {
  return focusLocation !== undefined && deepEqual(focusLocation, location);
}

export function isExpressionListFocused({ focusLocation }: FocusController): boolean {
  return focusLocation !== undefined && !getControl(focusLocation).isOutsideList;
}

const menuIcons = {
  expression: 'expression-icon',
  slider: 'slider-animation-properties-icon',
  image: 'image-icon',
} as const;

/** The control that opens the menu. */
export function getMenuIcon({ type, model }: List.ItemMenu): FocusLocation {
  const { id } = model;
  if (type !== 'table-column') return { type: menuIcons[type], id };
  return { type: 'table-icon', id: model.table.id, columnId: id };
}

/** Gives the keypad on the screen something to type into: an expression at hand, or a new one. */
export function addFocusForKeypad(controller: FocusController) {
  const list = controller.getListModel();
  let item = controller.getSelectedItem();
  if (item?.type === 'table' && controller.focusLocation) return;
  if (item?.type !== 'expression') item = controller.getFirstFullyVisibleItem();
  while (item && item.type !== 'expression') item = List.findNextSelectableItem(list, item.index);
  if (!item) {
    item = List.modelFromSpec(list, { type: 'expression', id: controller.generateId() });
    List.insertItemAtEnd(list, item);
  }
  moveFocusToItem(controller, item.id);
}
