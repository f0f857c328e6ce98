/*
 * Gathers the controller's present state into one error report and hands it to notify. The Error
 * is passed on, not thrown. The selection goes in as a few picked fields and as its cached state,
 * beside the state of the whole list.
 */
import { notify, toJsonText } from '#crash_reporter';
import * as List from '#graphing-calc/models/list';
import type GraphingController from '#main/controller';

/** Reports a replacement that found no item, with what the list held at that moment. */
export function notifyCrashReporterAboutMissingSelectedItem(
  controller: GraphingController,
  index: number,
  shouldFocus: boolean,
) {
  const selected = controller.getSelectedItem();
  // Fills both selection entries when nothing is selected, so that a report tells this from an
  // item without state.
  const none = 'no selected item';
  // The view itself stays out; only whether there is one is told.
  notify(new Error('ReplaceItemAtError: no item at index'), {
    metaData: {
      index,
      shouldFocus,
      selectedItem: selected
        ? toJsonText({
            id: selected.id,
            index: selected.index,
            displayIndex: selected.displayIndex,
            secretIndex: selected.secretIndex,
            guid: selected.guid,
            renderShell: selected.renderShell,
            isHiddenFromUI: selected.isHiddenFromUI,
            hasView: selected.lmrView !== undefined,
            cachedRenderHeight: selected.cachedRenderHeight,
          })
        : none,
      selectedItemState: selected ? toJsonText(selected.cachedUndoRedoFullState) : none,
      listState: toJsonText(List.getUndoRedoFullState(controller.listModel)),
    },
  });
}
