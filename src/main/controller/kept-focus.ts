/** The focus on the way through the undo history. */
import { getFocusedItem, moveFocusToItem, setFocusLocation } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import type GraphingController from '#main/controller';

/**
 * Brings back a step and leaves the focus where it is. When the step takes the focused row away, the
 * row before it gets the focus: the next key must not be lost.
 */
export function keepingFocus(controller: GraphingController, bringBack: () => void) {
  const { focusLocation, listModel } = controller;
  const focused = getFocusedItem(controller);
  bringBack();
  if (!focused || controller.isCurrentFocusLocationValid()) return;
  if (controller.getItemModel(focused.id)) {
    // Items that are made anew are not selected.
    setFocusLocation(controller, focusLocation);
    if (controller.isCurrentFocusLocationValid()) return;
    moveFocusToItem(controller, focused.id, 'end');
    return;
  }
  const next =
    List.findPrevSelectableItem(listModel, Math.min(focused.index, List.getItemCount(listModel))) ??
    List.findNextSelectableItem(listModel, -1);
  if (next) moveFocusToItem(controller, next.id, 'end');
}
