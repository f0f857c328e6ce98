/** Handlers of the actions that add, replace and remove items. */
import { type ItemType, itemTypes } from '#core/graphing-calc/json/state';
import { createSlidersForItem } from '#graphing-calc/actions/create-sliders';
import {
  createBlankExpression,
  createItemModel,
  createNewItem,
  removeExpressionSynchronously,
  setEditListMode,
  showItem,
  toplevelInsertItemAt,
  toplevelNewItemAtSelection,
  toplevelReplaceItemAt,
  updateLayout,
} from '#graphing-calc/actions/list-operations';
import * as Expression from '#graphing-calc/models/expression';
import { getFocusedItem, moveFocusToItem } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import type GraphingController from '#main/controller';
import type { NewItemType } from './actions';
import { keepColumnIdsApart, setExpressionPropertiesFromAPI } from './api-properties';
import type { Handlers } from './handlers';
import { pasteTable } from './paste-table';
import { settleRuns, settleRunsForHost } from './undo-history';

/** In milliseconds. */
const DELETE_ANIMATION_TIME = 200;

/**
 * Takes the item type first and returns the handler for it. Only a new expression ends the edit
 * mode of the list; every type closes the add menu state once the item is in place.
 */
const addNew = (type: ItemType) => (controller: GraphingController) => {
  if (type === 'expression') setEditListMode(controller, false);
  const item = createNewItem(controller, type);
  toplevelNewItemAtSelection(controller, item, { shouldFocus: true });
  updateLayout(controller, { addExpressionOpen: false });
};
/**
 * Builds one handler per entry of itemTypes, such as new-text for text. Object.assign yields any
 * here, so the compiler does not notice when itemTypes lacks a type that NewItemType names.
 */
const newItemHandlers: Pick<Handlers, `new-${NewItemType}`> = Object.assign(
  {},
  ...itemTypes.map((type) => ({ [`new-${type}`]: addNew(type) })),
);

export const newItemActions = {
  ...newItemHandlers,
  'new-expression-at-end'(controller) {
    setEditListMode(controller, false);
    const item = createBlankExpression(controller);
    // Ignores the selection, unlike new-expression. The item has to be in the list before the
    // focus can move to it by id.
    List.insertItemAtEnd(controller.listModel, item);
    moveFocusToItem(controller, item.id);
  },
  'paste-table'(controller, { data }) {
    pasteTable(controller, data);
  },
  /** Focusing an item selects it, so each one lands behind the one before. */
  'insert-several-expressions'(controller, { expressions }) {
    showItem(controller);
    for (const state of expressions) {
      const item = createItemModel(controller, state);
      toplevelNewItemAtSelection(controller, item, { shouldFocus: true });
    }
  },
  'append-number-list'(controller, { latex }) {
    const selected = controller.getSelectedItem();
    if (selected?.type !== 'expression') return;
    // The selected expression is replaced, not edited: the new state has a fresh id and the joined
    // latex, and nothing else is copied into it here. With a= selected, appending [1,2] gives
    // a=[1,2].
    const state = { id: controller.generateId(), latex: selected.latex + latex };
    const item = createItemModel(controller, { type: 'expression', ...state });
    toplevelReplaceItemAt(controller, selected.index, item, true);
  },
  'duplicate-expression'(controller, { id }) {
    const original = controller.getItemModel(id);
    if (original?.type !== 'expression') return;
    const state = Expression.getState(original, { stripDefaults: false });
    // The new id comes after the spread so that it wins over the one of the original. Passing the
    // folder on below keeps the copy beside its original, one place further down.
    const copy = createItemModel(controller, { ...state, id: controller.generateId() });
    toplevelInsertItemAt(controller, original.index + 1, copy, { folderId: original.folderId });
  },
  'insert-item-at-index'(controller, { index, state, focus, folderId }) {
    toplevelInsertItemAt(controller, index, createItemModel(controller, state), {
      focus,
      folderId,
    });
  },
  'replace-item-at-index'(controller, { index, state, focus }) {
    toplevelReplaceItemAt(controller, index, createItemModel(controller, state), focus);
  },
  'remove-item-by-id'(controller, { id }) {
    const item = controller.getItemModel(id);
    // Comes before the removal, after which the id would no longer lead to the item.
    if (item) settleRunsForHost(controller, item);
    List.removeItemById(controller.listModel, id);
  },
  'delete-item-and-animate-out'(controller, { id, setFocusAfterDelete }) {
    const item = controller.getItemModel(id);
    const row = controller.getItemRootNodeById(id);
    // Without a drawn row there is nothing to fade, and the item stays in the list.
    if (!item || !row) return;
    settleRuns(controller, item);
    // The transition has to last as long as DELETE_ANIMATION_TIME, 200 ms, or the row would vanish
    // midway or linger unseen.
    Object.assign(row.style, { transition: '0.2s', opacity: '0', transform: 'scale(.1, .1)' });
    // The set holds the model itself, not its id, so a later model with the same id does not count
    // as fading.
    controller.itemsFadingOut.add(item);
    setTimeout(() => {
      // By now an undo or another graph may have put a new item in its place.
      const isFading = controller.itemsFadingOut.delete(item);
      // When the action came twice for one item, the first timer takes it out of the set and the
      // second stops here.
      if (!isFading || controller.getItemModel(id) !== item) return;
      const type = 'finish-deleting-item-after-animation';
      controller.dispatch({ type, id, setFocusAfterDelete });
    }, DELETE_ANIMATION_TIME);
  },
  'finish-deleting-item-after-animation'(controller, { id, setFocusAfterDelete }) {
    const { listModel } = controller;
    const item = controller.getItemModel(id);
    if (!item) return;
    // The focus and the previous item are both read before the removal, as they depend on the row
    // and the index the item still has. An item without a row counts as not having had the focus.
    const hadFocus = controller.getItemRootNodeById(id)?.contains(document.activeElement);
    const previous = List.findPrevSelectableItem(listModel, item.index);
    removeExpressionSynchronously(controller, item);
    // Focus that was elsewhere stays there, even if the action asked for a move.
    if (!setFocusAfterDelete || !hadFocus) return;
    // Deleting the topmost of three rows leaves no previous one, so the focus goes to the row that
    // is now first.
    const next = previous ?? List.getFirstSelectableItem(listModel);
    if (next) moveFocusToItem(controller, next.id, 'end');
  },
  'create-sliders-for-item'(controller, { id, variables, keepFocus }) {
    createSlidersForItem(controller, id, variables, keepFocus);
  },
  'set-expression-properties-from-api'(controller, { id, properties }) {
    setExpressionPropertiesFromAPI(controller, id, properties);
  },
  'add-item-to-end-from-api'(controller, { state }) {
    const { listModel } = controller;
    const item = createItemModel(controller, state);
    const last = List.getLastSelectableItem(listModel);
    const isBlank = last?.type === 'expression' && last.latex === '';
    // A blank expression at the end gives way to what the host adds, so a list with one empty row
    // ends up with the new item alone. It stays if the user has the focus in it or if the new item
    // is secret.
    if (!item.secret && isBlank && getFocusedItem(controller) !== last) {
      List.removeItemById(listModel, last.id);
    }
    List.insertItemAtEnd(listModel, item);
    // Runs once the new item is in the list, so that its id is among those that table columns must
    // not share.
    keepColumnIdsApart(controller);
  },
  'add-helper-expression'(controller, { state }) {
    List.addHelperExpression(controller.listModel, state);
  },
} satisfies Partial<Handlers>;
