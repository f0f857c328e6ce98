/** Handlers of the actions on the list as a whole: keys, selection, focus, menus and dragging. */
import * as Keyboard from '#graphing-calc/actions/keyboard';
import {
  closeItemSettingsMenu,
  setEditListMode,
  setItemHidden,
  showItem,
  updateExpressionSearchStr,
  updateLayout,
} from '#graphing-calc/actions/list-operations';
import { setSecret } from '#graphing-calc/models/abstract-item';
import { moveFocusToItem, setFocusLocation } from '#graphing-calc/models/focus';
import * as Folder from '#graphing-calc/models/folder';
import * as List from '#graphing-calc/models/list';
import * as Text from '#graphing-calc/models/text';
import { isKeyHeld } from '#lib/held-key';
import type { Handlers } from './handlers';
import { keepingRowInView, onItem, taking } from './item-handlers';

/**
 * Keys that are not in this map are ignored by 'on-special-key-pressed'.
 */
const specialKeys = new Map([
  ['Enter', Keyboard.onEnterPressed],
  ['Up', Keyboard.onUpPressed],
  ['Down', Keyboard.onDownPressed],
  ['Backspace', Keyboard.onBackspacePressed],
  ['Delete', Keyboard.onDeletePressed],
]);

/** Who holds a key to empty a row does not mean the rows beside it. */
function hasDoneItsWork(key: string): boolean {
  // The arrow keys are not in the list, so holding one goes on moving through the rows.
  return isKeyHeld() && ['Enter', 'Backspace', 'Delete'].includes(key);
}

export const listActions = {
  'on-special-key-pressed'(controller, { key }) {
    // The check comes first because these keys can act on neighbouring rows, which a held key must
    // not reach.
    if (!hasDoneItsWork(key)) specialKeys.get(key)?.(controller);
  },
  'navigate-table-by-key'(controller, { id, key }) {
    if (!hasDoneItsWork(key)) Keyboard.navigateTableByKey(controller, id, key);
  },
  'upward-delete-selected-expression'(controller) {
    if (!isKeyHeld()) Keyboard.upwardDeleteSelectedExpression(controller);
  },
  'downward-delete-selected-expression'(controller) {
    if (!isKeyHeld()) Keyboard.downwardDeleteSelectedExpression(controller);
  },
  'select-previous-expression'({ listModel }) {
    List.selectPrevItem(listModel);
  },
  'select-next-expression'({ listModel }) {
    List.selectNextItem(listModel);
  },

  'set-selected-id'(controller, { id }) {
    // An id that belongs to no item passes undefined on, the same value with which
    // 'set-none-selected' clears the selection.
    List.setSelected(controller.listModel, controller.getItemModel(id));
  },
  'set-selected-index'(controller, { index }) {
    List.setSelected(controller.listModel, controller.getItemModelByIndex(index));
  },
  'set-none-selected'({ listModel }) {
    List.setSelected(listModel, undefined);
  },

  'set-focus-location'(controller, { location }) {
    // Cells take no focus while the list is edited, so edit mode has to end before the focus is
    // set.
    if (location?.type === 'table') setEditListMode(controller, false);
    setFocusLocation(controller, location);
  },
  'blur-focus-location'(controller, { location }) {
    // A blur may arrive after the focus has moved on. It clears the focus only if the location it
    // names still has it.
    if (controller.isFocusLocationFocused(location)) setFocusLocation(controller, undefined);
  },
  'move-focus-to-item'(controller, { id, where }) {
    moveFocusToItem(controller, id, where);
  },

  'toggle-item-settings-menu'(controller, { menu }) {
    // Menus are compared by their item. A menu for another item replaces the open one directly,
    // without passing through closeItemSettingsMenu.
    if (controller.getOpenItemMenu()?.model === menu.model) {
      closeItemSettingsMenu(controller);
      return;
    }
    controller.listModel.openItemMenu = menu;
    if (!menu.focusFirstOption) return;
    const { id } = menu.model;
    setFocusLocation(controller, { type: 'expression-menu', id, location: 'start' });
  },
  'close-item-settings-menu': closeItemSettingsMenu,
  'set-edit-list-mode'(controller, { isEditListMode, focusExpressionList }) {
    setEditListMode(controller, isEditListMode);
    if (!focusExpressionList) {
      // Unless the caller asks for the focus to stay in the list, switching the mode in either
      // direction clears both selection and focus.
      List.setSelected(controller.listModel, undefined);
      setFocusLocation(controller, undefined);
      return;
    }
    // With nothing selected the first row is taken; an empty list gets no focus.
    const item = controller.getSelectedItem() ?? controller.getItemModelByIndex(0);
    if (!item) return;
    // In edit mode the table's container takes the focus in place of a cell.
    const isContainer = item.type === 'table' && isEditListMode;
    moveFocusToItem(controller, item.id, isContainer ? 'container' : 'start');
  },
  'open-expression-search'(controller) {
    controller.expressionSearchOpen = true;
    controller.focusLocation = { type: 'search-expressions' };
  },
  'close-expression-search'(controller) {
    controller.expressionSearchOpen = false;
    updateExpressionSearchStr(controller, '');
    showItem(controller);
  },
  'update-expression-search-str'(controller, { str }) {
    updateExpressionSearchStr(controller, str);
    // An emptied search brings the hidden rows back and moves the others, so the list is asked to
    // show an item again. While there is text, the list is not asked to scroll.
    if (str === '') showItem(controller);
  },

  'start-dragdrop'(controller, { id, grabY, mouseY, finger }) {
    const item = controller.getItemModel(id);
    const row = controller.getItemRootNodeById(id);
    // The offset below needs the row's element, so an item that has none cannot be dragged.
    if (!item || !row) return;
    const { listModel } = controller;
    List.setSelected(listModel, undefined);
    // From now on the drag scrolls the list.
    controller.itemToShow = undefined;
    // This has to be read before the folder is folded below, as afterwards it would be false and
    // the folder would stay closed after the drag.
    const expandFolder = item.type === 'folder' && !item.collapsed;
    // The members count as dragged items: a folder with one member gives 2. grabOffset is how far
    // below the top of the row the pointer took hold, for example 15 - 10 = 5.
    List.setDragState(listModel, {
      firstItemId: id,
      numberOfItems: 1 + controller.getNumberOfItemsInFolder(id),
      expandFolder,
      grabOffset: grabY - row.getBoundingClientRect().top,
      mouseY,
      itemTop: 0,
    });
    if (expandFolder) Folder.setCollapsed(item, true);
    controller.dragdrop_expressions?.startDragging(mouseY, finger);
  },
  'update-dragdrop'({ listModel }, { mouseY }) {
    // Only the pointer is recorded here; the order of the items is not changed in this handler. A
    // move that arrives after the drag has ended is ignored.
    if (listModel.dragState) List.setDragState(listModel, { ...listModel.dragState, mouseY });
  },
  'stop-dragdrop'(controller) {
    const { listModel } = controller;
    const { dragState } = listModel;
    if (!dragState) return;
    const item = controller.getItemModel(dragState.firstItemId);
    // The start of the drag cleared the selection, so the dragged item is selected now. It may be
    // gone by this time, and the drag state is cleared all the same.
    if (item) List.setSelected(listModel, item);
    if (item?.type === 'folder' && dragState.expandFolder) Folder.setCollapsed(item, false);
    List.setDragState(listModel, undefined);
  },

  'toggle-item-hidden'(controller, { id }) {
    const item = controller.getItemModel(id);
    if (!item) return;
    // An item in a hidden folder counts as hidden even if its own flag is false, so the toggle
    // then asks to show it. Kinds of items without the flag depend on their folder alone.
    const isHidden = List.isParentFolderHidden(item) || ('hidden' in item && item.hidden);
    setItemHidden(controller, id, !isHidden);
  },
  'set-item-secret'(controller, { id, isSecret }) {
    const item = controller.getItemModel(id);
    if (item) setSecret(item, isSecret);
  },
  'set-folder-collapsed': onItem('folder')(taking('isCollapsed', Folder.setCollapsed)),
  'set-folder-title': keepingRowInView(onItem('folder')(taking('title', Folder.setTitle))),
  'set-note-text': keepingRowInView(onItem('text')(taking('text', Text.setText))),
  'file-is-dragged-over'(controller) {
    // An open menu closes before the state of the dragged file is shown.
    closeItemSettingsMenu(controller);
    updateLayout(controller, { isFileDraggedOver: true });
  },
  'file-is-not-dragged-over'(controller) {
    updateLayout(controller, { isFileDraggedOver: false });
  },
} satisfies Partial<Handlers>;
