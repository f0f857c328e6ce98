/** The focus on the way through the undo history. */
import {
  type FocusLocation,
  getFocusedItem,
  moveFocusToItem,
  setFocusLocation,
} from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import type { UndoEntry } from './records';

/** The formula in which the user types, for the way back. */
export function readFocusedField(): UndoEntry['getFormulas'] {
  const states = MathFieldView.getFocusedMathField()?.getStates() ?? [];
  return () => states;
}

/**
 * Brings back a step, and the focus to where the user was then, so that the next key goes on from there.
 * Where nothing has the focus, it stays so: nobody is typing. When the place is gone or out of sight, the focus
 * stays where it is. From an item that is gone it goes to the one that is there again, or to the row before.
 */
export function bringBackFocus(
  controller: GraphingController,
  remembered: FocusLocation | undefined,
  getFormulas: UndoEntry['getFormulas'],
  bringBack: () => void,
) {
  const { focusLocation, listModel } = controller;
  const focused = getFocusedItem(controller);
  const earlier = new Set(controller.getAllItemModels());
  bringBack();
  if (!focusLocation) return;
  controller.runAfterDispatch(() =>
    MathFieldView.getFocusedMathField()?.bringBackCursor(getFormulas()),
  );
  const target = remembered && isInSight(controller, remembered) ? remembered : undefined;
  // To focus a slider again would stop it.
  if (!target && controller.isCurrentFocusLocationValid()) return;
  for (const location of [target, focusLocation]) {
    if (!location) continue;
    setFocusLocation(controller, location);
    if (controller.isCurrentFocusLocationValid()) return;
  }
  if (!focused) return;
  const inPlace = controller.getItemModelByIndex(focused.index);
  const next =
    controller.getItemModel(focused.id) ??
    (inPlace && !earlier.has(inPlace) ? inPlace : undefined) ??
    List.findPrevSelectableItem(listModel, Math.min(focused.index, List.getItemCount(listModel))) ??
    List.findNextSelectableItem(listModel, -1);
  if (next) moveFocusToItem(controller, next.id, 'end');
}

/** The menu may be closed by now, or a search may hide the row. */
function isInSight(controller: GraphingController, location: FocusLocation): boolean {
  if (!('id' in location)) return true;
  if (location.type !== 'expression-menu') {
    return !controller.getItemModel(location.id)?.filteredBySearch;
  }
  const menu = controller.getOpenItemMenu();
  const owners = menu?.type === 'table-column' ? [menu.model, menu.model.table] : [menu?.model];
  return owners.some((owner) => owner?.id === location.id);
}
