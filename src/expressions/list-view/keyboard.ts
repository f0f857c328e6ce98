/**
 * The keys that act on the selected item. Outside edit-list mode they do so only while nothing on
 * the page has the focus but the calculator as a whole: the fields of a row have keys of their own.
 */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { hasPlayButton, isGraphable } from '#graphing-calc/models/expression';
import { type FocusLocation, type FocusPlace, getMenuIcon } from '#graphing-calc/models/focus';
import {
  findNextSelectableItem,
  findPrevSelectableItem,
  type ItemMenu,
} from '#graphing-calc/models/list';
import type { TableModel } from '#graphing-calc/models/table';
import { lookup, lookupChar } from '#keys';
import { isAbandoned } from '#lib/focus-keeper';
import type GraphingController from '#main/controller';
import type { Action } from '#main/controller/actions';
import { followTab } from '#main/follow-key';

type Key = JQuery.KeyDownEvent;

/** `panel` is the scrolling element of the list, whose fields see to their own keys. */
export function handleKeyDown(
  controller: GraphingController,
  panel: HTMLElement | undefined,
  event: Key,
) {
  if (controller.inAudioTraceMode() || isAbandoned(controller.rootElt)) return;
  const { ctrlKey, shiftKey, altKey, metaKey } = event;
  const isPlain = !altKey && !ctrlKey && !metaKey;
  const isMenuKey = ctrlKey && shiftKey && !altKey && !metaKey && lookupChar(event) === 'O';
  const menu = controller.getOpenItemMenu();
  if (isMenuKey && menu) {
    event.preventDefault();
    controller.dispatch({ type: 'close-item-settings-menu' });
    return;
  }
  // While the menu of an icon is open, its keys must not go on to other rows.
  const isEditing = controller.isInEditListMode() && isPlain && !menu;
  const item = controller.getSelectedItem();
  if (followTab(controller, event) || !item) return;
  const focus = controller.getFocusLocation();
  if (isMenuKey && focus) {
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

function openOptionMenu(
  controller: GraphingController,
  item: ItemModel,
  focus: FocusLocation,
  event: Key,
) {
  event.preventDefault();
  event.stopPropagation();
  const menu = findMenu(controller, item, focus);
  // Without its icon the menu would close at once, and the focus would be gone with it.
  if (!menu || controller.getActiveIcon(menu).length === 0) return;
  controller.dispatch({ type: 'set-focus-location', location: getMenuIcon(menu) });
  controller.dispatch({
    type: 'toggle-item-settings-menu',
    menu: { ...menu, focusFirstOption: true, previousFocusLocation: focus },
  });
}

/** The menu that belongs to the item or to its focused cell. */
function findMenu(
  controller: GraphingController,
  item: ItemModel,
  focus: FocusLocation,
): ItemMenu | undefined {
  if (item.type === 'expression') {
    if (hasPlayButton(item)) return { type: 'slider', model: item };
    return isGraphable(item) ? { type: 'expression', model: item } : undefined;
  }
  if (item.type === 'image') return { type: 'image', model: item };
  const column = item.type === 'table' && findColumnWithMenu(controller, item, focus);
  return column ? { type: 'table-column', model: column } : undefined;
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
