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

/**
 * Brings back a step, and the focus to where the user was then, so that the next key goes on from there.
 * Where nothing has the focus, it stays so: nobody is typing. When the place is gone, the focus stays
 * in its row, or goes to the row before that.
 */
export function bringBackFocus(
  controller: GraphingController,
  remembered: FocusLocation | undefined,
  bringBack: () => void,
) {
  const { focusLocation, listModel } = controller;
  const focused = getFocusedItem(controller);
  bringBack();
  if (!focusLocation) return;
  // Some fields select their text for whoever comes in.
  controller.runAfterDispatch(() => {
    if (controller.rootElt) MathFieldView.getFocusedMathField()?.clearSelection();
  });
  // To focus a slider again would stop it.
  if (!remembered && controller.isCurrentFocusLocationValid()) return;
  for (const location of [remembered, focusLocation]) {
    if (!location) continue;
    setFocusLocation(controller, location);
    if (controller.isCurrentFocusLocationValid()) return;
  }
  if (!focused) return;
  if (controller.getItemModel(focused.id)) {
    moveFocusToItem(controller, focused.id, 'end');
    return;
  }
  const next =
    List.findPrevSelectableItem(listModel, Math.min(focused.index, List.getItemCount(listModel))) ??
    List.findNextSelectableItem(listModel, -1);
  if (next) moveFocusToItem(controller, next.id, 'end');
}
