/**
 * The one focused control of a calculator.
 *
 * The controller holds it as a record that is replaced and never changed. The focus of the page
 * follows the record: a control takes it exactly when the record names the control, so a row that
 * is drawn anew gets its focus back. Focusing a control of an item selects the item.
 */
import { deepEqual } from '#core/lib/deep-equal';
import type GraphingController from '#main/controller';
import type { ItemMenu } from '#main/controller/actions';
import { createBlankExpression } from '#main/controller/new-items';
import type { ItemModel } from './abstract-item';
import * as Expression from './expression';
import * as List from './list';

export { isCurrentFocusLocationValid, needsFakeKeypad } from './focus/rules';

export interface TableCell {
  /** Row 0 is the header. */
  row: number;
  column: number;
}

export type NumericMenuField =
  | 'opacity'
  | 'linewidth'
  | 'lineopacity'
  | 'pointopacity'
  | 'pointsize'
  | 'labelsize'
  | 'labelangle';

export type SettingsField =
  'icon' | 'projector-mode' | 'degree-mode' | 'xmin' | 'xmax' | 'xstep' | 'ymin' | 'ymax' | 'ystep';

/** Controls that name no item. */
type GeneralLocation =
  | { type: 'settings'; location: SettingsField }
  | {
      type:
        | 'add-item-btn'
        | 'add-expression-btn'
        | 'add-table-btn'
        | 'add-folder-btn'
        | 'add-simulation-btn'
        | 'add-image-btn'
        | 'edit-list-toggle'
        | 'hide-expression-list-btn'
        | 'show-expression-list-btn'
        | 'search-expressions';
    };

/** Controls of one item. The icon of a table column names both the table and the column. */
export type ItemLocation =
  | {
      type:
        | 'editable-label'
        | 'expression'
        | 'readonly-expression'
        | 'braille-output'
        | 'expression-icon'
        | 'slider-thumb'
        | 'slider-icon'
        | 'slider-animation-properties-icon'
        | 'text'
        | 'folder'
        | 'simulation-icon'
        | 'simulation-step-icon'
        | 'table-container'
        | 'image-icon'
        | 'change-image-btn';
      id: string;
    }
  | {
      type: 'expression-menu';
      id: string;
      location: 'start' | 'end' | 'anywhere' | NumericMenuField;
    }
  | { type: 'domain-limit' | 'cdf-limit'; id: string; location: 'min' | 'max' }
  | { type: 'slider-limit'; id: string; location: 'min' | 'max' | 'step' }
  | { type: 'distribution-param'; id: string; location: string }
  | { type: 'visualization-prop'; id: string; location: 'axisOffset' | 'breadth' }
  | {
      type: 'clickableinfo-rule';
      id: string;
      location: { ruleId: string; prop: 'assignment' | 'expression' };
    }
  | { type: 'simulation'; id: string; location: 'fps' }
  | { type: 'table'; id: string; location: TableCell }
  | { type: 'table-icon'; id: string; columnId: string }
  | {
      type: 'image';
      id: string;
      location: 'name' | 'center' | 'width' | 'angle' | 'height' | 'opacity';
    };

export type FocusLocation = GeneralLocation | ItemLocation;
export type FocusLocationType = FocusLocation['type'];

/** Which place of an item takes the focus; it matters for tables and braille only. */
export type FocusPlace = 'start' | 'end' | 'container' | ({ location: 'cell' } & TableCell);

export function setFocusLocation(controller: GraphingController, location?: FocusLocation) {
  const { listModel } = controller;
  controller.focusLocation = location;
  controller.focusPlace = undefined;
  if (location?.type === 'expression-menu') {
    List.setSelected(listModel, undefined);
  } else if (location && isInList(location)) {
    const item = controller.getItemModel(location.id);
    List.setSelected(listModel, item);
    if (item?.type === 'expression') Expression.setSliderIsPlaying(item, false);
  }
}

/** The label of a point stands on the graph paper: editing it leaves the selection alone. */
function isInList(location: FocusLocation): location is ItemLocation {
  return 'id' in location && location.type !== 'editable-label';
}

/** The control that stands for the whole item. */
export function computeFocusLocationForItem(
  controller: GraphingController,
  id: string,
  where?: FocusPlace,
): FocusLocation | undefined {
  const item = controller.getItemModel(id);
  switch (item?.type) {
    case 'expression':
      return { type: controller.isInEditListMode() ? 'readonly-expression' : 'expression', id };
    case 'folder':
    case 'text':
      return { type: item.type, id };
    case 'image':
      return { type: 'image', id, location: 'name' };
    case 'simulation':
      return { type: 'simulation', id, location: 'fps' };
    case 'table':
      // While the list is edited, the cells take no focus.
      if (where === 'container' || controller.isInEditListMode()) {
        return { type: 'table-container', id };
      }
      if (typeof where === 'object') {
        return { type: 'table', id, location: { row: where.row, column: where.column } };
      }
      return {
        type: 'table',
        id,
        location: { row: getRow(item.rowModels.length, where), column: 0 },
      };
  }
  return undefined;
}

function getRow(rowCount: number, where: 'start' | 'end' | undefined): number {
  if (where === 'start') return 0;
  return where === 'end' ? rowCount - 1 : 1;
}

/** An unknown id clears the focus and leaves the selection alone. */
export function moveFocusToItem(controller: GraphingController, id: string, where?: FocusPlace) {
  setFocusLocation(controller, computeFocusLocationForItem(controller, id, where));
  controller.focusPlace = where;
}

export function focusTableCell(controller: GraphingController, tableId: string, cell: TableCell) {
  setFocusLocation(controller, { type: 'table', id: tableId, location: cell });
}

export function getFocusedItem(controller: GraphingController): ItemModel | undefined {
  const { focusLocation } = controller;
  if (!focusLocation || !isInList(focusLocation)) return undefined;
  return controller.getItemModel(focusLocation.id);
}

export function isFocusLocationFocused(
  controller: GraphingController,
  location: FocusLocation | undefined,
): boolean {
  const { focusLocation } = controller;
  return focusLocation !== undefined && deepEqual(focusLocation, location);
}

export function isExpressionListFocused(controller: GraphingController): boolean {
  const { focusLocation } = controller;
  if (!focusLocation) return false;
  return !['settings', 'expression-menu', 'editable-label'].includes(focusLocation.type);
}

/** Gives the focus back to the icon that opened the menu. */
export function focusOpenMenuIcon(controller: GraphingController) {
  const menu = controller.getOpenItemMenu();
  if (menu) controller.dispatch({ type: 'set-focus-location', location: getMenuIcon(menu) });
}

/** The control that opens the menu. */
export function getMenuIcon(menu: ItemMenu): FocusLocation {
  const { id } = menu.model;
  switch (menu.type) {
    case 'slider':
      return { type: 'slider-animation-properties-icon', id };
    case 'image':
      return { type: 'image-icon', id };
    case 'table-column':
      return { type: 'table-icon', id: menu.model.table.id, columnId: id };
    case 'expression':
      return { type: 'expression-icon', id };
  }
}

/** Gives the keypad on the screen something to type into: an expression at hand, or a new one. */
export function addFocusForKeypad(controller: GraphingController) {
  const selected = controller.getSelectedItem();
  if (selected?.type === 'table' && controller.focusLocation) return;
  const item = selected?.type === 'expression' ? selected : findExpressionInView(controller);
  if (item) {
    moveFocusToItem(controller, item.id);
    return;
  }
  const blank = createBlankExpression(controller);
  List.insertItemAtEnd(controller.listModel, blank);
  moveFocusToItem(controller, blank.id);
}

function findExpressionInView(controller: GraphingController): ItemModel | undefined {
  let item = controller.getFirstFullyVisibleItem();
  while (item && item.type !== 'expression') {
    item = List.findNextSelectableItem(controller.listModel, item.index);
  }
  return item;
}
