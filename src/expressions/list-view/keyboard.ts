/**
 * The keys that act on the selected item. Outside edit-list mode they do so only while nothing on
 * the page has the focus but the calculator as a whole: the fields of a row have keys of their own.
 */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { FocusLocation, FocusPlace } from '#graphing-calc/models/focus';
import { findNextSelectableItem, findPrevSelectableItem } from '#graphing-calc/models/list';
import type { TableModel } from '#graphing-calc/models/table';
import { lookup, lookupChar } from '#keys';
import { isAbandoned } from '#lib/focus-keeper';
import type GraphingController from '#main/controller';
import type { Action, ItemMenu } from '#main/controller/actions';

type Key = JQuery.KeyDownEvent;

const editListToggle: FocusLocation = { type: 'edit-list-toggle' };

/** `panel` is the scrolling element of the list, whose fields see to their own keys. */
export function handleListKey(
  controller: GraphingController,
  panel: HTMLElement | undefined,
  event: Key,
) {
  if (controller.inAudioTraceMode() || isAbandoned(controller.rootElt)) return;
  const { ctrlKey, shiftKey, altKey, metaKey } = event;
  const isEditing = controller.isInEditListMode() && !altKey && !ctrlKey && !metaKey;
  // Also without a selected item: the toggle of the mode selects none.
  if (isEditing && lookup(event) === 'Tab') {
    moveBetweenToggleAndList(controller, event);
    return;
  }
  const item = controller.getSelectedItem();
  if (!item) return;
  const focus = controller.getFocusLocation();
  if (ctrlKey && shiftKey && !altKey && !metaKey && lookupChar(event) === 'O' && focus) {
    openOptionMenu(controller, item, focus, event);
  } else if (isEditing) {
    handleKeyOfEditedList(controller, item, event);
  } else if (
    !hasPartFocus(controller) &&
    !panel?.contains(event.target) &&
    event.target.isConnected
  ) {
    handleKeyWithoutFocus(controller, item, event);
  }
}

function hasPartFocus({ rootElt }: GraphingController): boolean {
  const { activeElement, body } = document;
  return activeElement !== body && activeElement !== rootElt && body.contains(activeElement);
}

const listActions = {
  Up: 'select-previous-expression',
  Down: 'select-next-expression',
  Esc: 'set-none-selected',
  Backspace: 'upward-delete-selected-expression',
  Del: 'downward-delete-selected-expression',
} as const satisfies Record<string, Action['type']>;

function handleKeyWithoutFocus(controller: GraphingController, item: ItemModel, event: Key) {
  const { id } = item;
  const key = lookup(event);
  switch (key) {
    case 'Up':
    case 'Down':
    case 'Esc':
    case 'Backspace':
    case 'Del':
      event.preventDefault();
      controller.dispatch({ type: listActions[key] });
      break;
    case 'Left':
    case 'Right':
      event.preventDefault();
      if (item.type === 'expression' && item.sliderExists) {
        const adjustment = key === 'Right' ? 'up' : 'down';
        controller.dispatch({ type: 'adjust-slider-by-keyboard', id, adjustment });
        controller.dispatch({ type: 'set-focus-location', location: { type: 'slider-thumb', id } });
      } else {
        moveFocus(controller, id, key === 'Right' ? 'start' : 'end');
      }
      break;
    case 'Tab':
      event.preventDefault();
      moveFocus(controller, id, 'start');
      break;
    case 'Enter':
      if (event.wasHandled('create-expression-with-keyboard')) break;
      event.preventDefault();
      event.handle('create-expression-with-keyboard');
      controller.dispatch({ type: 'on-special-key-pressed', key });
      break;
    case 'Shift':
    case 'Space':
      break;
    default:
      // The field has the focus by the time at which the browser types the character.
      if (event.metaKey || event.ctrlKey || item.type === 'table') break;
      moveFocus(controller, id, 'end');
  }
}

function moveFocus(controller: GraphingController, id: string, where?: FocusPlace) {
  controller.dispatch({ type: 'move-focus-to-item', id, where });
}

function handleKeyOfEditedList(controller: GraphingController, item: ItemModel, event: Key) {
  const key = lookup(event);
  if (key !== 'Up' && key !== 'Down') return;
  const find = key === 'Up' ? findPrevSelectableItem : findNextSelectableItem;
  const next = find(controller.getListModel(), item.index);
  if (next) moveFocus(controller, next.id, next.type === 'table' ? 'container' : 'start');
}

/** Between them stand buttons that do not belong to a walk through the list. */
function moveBetweenToggleAndList(controller: GraphingController, event: Key) {
  const focus = controller.getFocusLocation();
  const first = controller.getItemModelByIndex(0);
  if (!focus || !first) return;
  if (event.shiftKey && isOnItem(focus, first)) {
    controller.dispatch({ type: 'set-focus-location', location: editListToggle });
  } else if (!event.shiftKey && controller.isFocusLocationFocused(editListToggle)) {
    moveFocus(controller, first.id, first.type === 'table' ? 'container' : undefined);
  } else {
    return;
  }
  event.preventDefault();
  event.stopPropagation();
}

function isOnItem(focus: FocusLocation, { id, type }: ItemModel): boolean {
  const ownTypes: Partial<Record<ItemModel['type'], FocusLocation['type']>> = {
    expression: 'readonly-expression',
    table: 'table-container',
  };
  return 'id' in focus && focus.id === id && focus.type === (ownTypes[type] ?? type);
}

function openOptionMenu(
  controller: GraphingController,
  item: ItemModel,
  focus: FocusLocation,
  event: Key,
) {
  event.preventDefault();
  event.stopPropagation();
  const found = findMenu(controller, item, focus);
  if (!found) return;
  const menu: ItemMenu = { ...found.menu, focusFirstOption: true, previousFocusLocation: focus };
  controller.dispatch({ type: 'set-focus-location', location: found.icon });
  controller.dispatch({ type: 'toggle-item-settings-menu', menu });
}

/** The menu that belongs to the item or to its focused cell, with the icon that opens it. */
function findMenu(
  controller: GraphingController,
  item: ItemModel,
  focus: FocusLocation,
): { menu: ItemMenu; icon: FocusLocation } | undefined {
  const { id } = item;
  if (item.type === 'expression') {
    return item.sliderExists
      ? {
          menu: { type: 'slider', model: item },
          icon: { type: 'slider-animation-properties-icon', id },
        }
      : { menu: { type: 'expression', model: item }, icon: { type: 'expression-icon', id } };
  }
  if (item.type === 'image') {
    return { menu: { type: 'image', model: item }, icon: { type: 'image-icon', id } };
  }
  const column = item.type === 'table' && findColumnWithMenu(controller, item, focus);
  if (!column) return undefined;
  return {
    menu: { type: 'table-column', model: column },
    icon: { type: 'table-icon', id, columnId: column.id },
  };
}

/** The first column is drawn only through the others. */
function findColumnWithMenu(
  controller: GraphingController,
  table: TableModel,
  focus: FocusLocation,
) {
  if (focus.type !== 'table' || !controller.isGrapherEnabled()) return undefined;
  const column = table.columnModels[focus.location.column];
  return column && column.index > 0 && column.latex !== '' && !column.error ? column : undefined;
}
