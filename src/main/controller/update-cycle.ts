/**
 * What happens on every action: the action itself, then whatever follows from it. The order of the
 * steps matters, and it is the same for actions that change nothing.
 */
import { closeItemSettingsMenu } from '#graphing-calc/actions/list-operations';
import { setFolderId } from '#graphing-calc/models/abstract-item';
import { findHeir, setFocusLocation } from '#graphing-calc/models/focus';
import * as Image from '#graphing-calc/models/image';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import { propagateSelection } from '#main/propagate_selection';
import { limitLatex } from '#main/settings-view-model';
import type { Action } from './actions';
import { noEvents } from './fields';
import { handleDispatchedAction } from './handlers';
import { holdKeypad } from './layout';
import { foldTable, showNewSelection, updateViewsInPlace } from './list-scroll';
import { rememberPlaceOfList, updateRenderShellsBeforePaint } from './render-shells';
import { requestParseForAllItems } from './statements';
import { forgetUndoToast } from './toast';
import { commitUndoRedoSynchronously, settleRestoredStep } from './undo-history';

export function runUpdateCycle(controller: GraphingController, action: Action) {
  // These are read before the handler runs, because it may change them; the later steps compare
  // old with new.
  const selectedBefore = controller.getSelectedItem();
  const focusBefore = controller.focusLocation;
  const toastBefore = controller.toastData;
  const wasKeypadOpen = controller.isKeypadOpen();
  controller.enqueuedEvents = noEvents();
  if (action.type === 'tick') {
    // Cleared before the action is handled and set again below if something still moves, so the
    // ticks end by themselves once nothing does.
    controller._requiresTickNextFrame = false;
    rememberPlaceOfList(controller);
  }
  forgetLoading(controller);

  handleDispatchedAction(controller, action);
  holdKeypad(controller, wasKeypadOpen);
  // Has to come before the commit, which reads the items as they are after everything has followed
  // from the action.
  updateTheComputedWorld(controller);
  if (needsTicks(controller)) controller.markTickRequiredNextFrame();
  retryLoadingFailedImage(controller);
  const isHistoryMove = action.type === 'undo' || action.type === 'redo';
  // Undo has already committed what was pending before it moved. Here the present step only takes
  // over the new records of its items, so that the next comparison starts from them.
  if (isHistoryMove) settleRestoredStep(controller);
  // A drag through the list becomes one step when it ends.
  else if (!controller.isDragDropActive()) {
    const isNewStep = commitUndoRedoSynchronously(controller, action, focusBefore);
    // A toast that this action has put up is another object than before and stays.
    if (isNewStep && controller.toastData === toastBefore) forgetUndoToast(controller);
  }
  requestParseForAllItems(controller, isHistoryMove);
  if (controller.clickableObjectQueueInfo.didDispatchTripLockout) waitForEngine(controller);
  // Not earlier: `settleRestoredStep` does nothing unless one of the loading flags is still set,
  // and the lockout flag is read just above.
  forgetLoading(controller);

  const { change, clearUnsavedChanges } = controller.enqueuedEvents;
  if (change) controller.grapher?.markLabelsDirty();
  // Clearing wins over a change. Undoing the load of a graph raises both events, and the graph
  // that comes back is to count as saved if it was so before.
  if (clearUnsavedChanges) controller._hasUnsavedChanges = false;
  else if (change) controller._hasUnsavedChanges = true;

  showNewSelection(controller, selectedBefore, focusBefore);
  followFocusOfTables(controller, selectedBefore, focusBefore);
  updateRenderShellsBeforePaint(controller);
  updateViewsInPlace(controller, action);
  updateDragDrop(controller);
  controller.updateRenderShellsAfterDispatch();
}

function forgetLoading(controller: GraphingController) {
  controller.isCurrentlyDoingSetState = false;
  controller.isCurrentlyDoingRestoreState = false;
  controller.clickableObjectQueueInfo.didDispatchTripLockout = false;
}

/** Lets every item work out what follows, and drops what no longer names anything. */
function updateTheComputedWorld(controller: GraphingController) {
  const { listModel, grapher } = controller;
  List.reindex(listModel);
  List.updateDrawOrder(listModel);
  grapher?.setSketchOrder(listModel.drawOrder);
  for (const item of controller.getAllItemModels()) List.onControllerUpdateForItem(item);

  if (listModel.openItemMenu && isMenuIconGone(controller)) closeItemSettingsMenu(controller);
  if (!controller.isCurrentFocusLocationValid()) {
    setFocusLocation(controller, findHeir(controller));
  }
  const selected = controller.getSelectedItem();
  // Compares the objects and not the ids: after a load another item may bear the same id, and the
  // old one must not stay selected.
  if (selected && controller.getItemModel(selected.id) !== selected) {
    List.setSelected(listModel, undefined);
  }

  if (grapher && !controller.isGraphSettingsOpen()) {
    // While the settings are open the limits stay as they were last, even if the viewport moves.
    const { xAxisStep, yAxisStep } = controller.graphSettings;
    controller.settingsViewModel = {
      limitLatex: limitLatex(grapher.getCurrentViewport(), xAxisStep, yAxisStep),
    };
  }
  controller.__lastSelectedId =
    grapher && controller.evaluator
      ? propagateSelection(controller, grapher, controller.__lastSelectedId)
      : undefined;
  if (controller.isKeypadFunctionsPopoverOpen() && !controller.isKeypadOpen()) {
    controller.layoutModel = { ...controller.layoutModel, keypadFunctionsOpen: false };
  }
  controller.runAfterDispatch(() => {
    const audioGraph = controller.getAudioGraph();
    audioGraph?.checkIfSelectedItemChanged(selected?.id);
    if (controller.focusLocation) audioGraph?.exitAudioTrace();
  });
}

/** Without a page there is none that could go. */
function isMenuIconGone(controller: GraphingController): boolean {
  // No icon at all counts as gone, just like one that has left the page.
  return controller.rootElt !== undefined && !controller.getActiveIcon()[0]?.isConnected;
}

/** Whether anything moves by itself. */
function needsTicks(controller: GraphingController): boolean {
  return (
    controller.getPlayingSliders().length > 0 ||
    controller.getPlayingSimulation() !== undefined ||
    controller.isDragDropActive()
  );
}

/** Tries failed pictures again, later and later. A timer comes back when it is too early. */
function retryLoadingFailedImage(controller: GraphingController) {
  // Each dispatch starts anew, so at most one timer is waiting.
  clearTimeout(controller.imageRetryTimer);
  const image = controller.getImageToRetry();
  if (!image) return;
  const { attempts, lastAttemptTime } = controller.imageRetryState;
  const now = performance.now();
  // The first attempt comes at once, the next 2000 ms after it, then 4000 and 8000 ms after the
  // one before.
  const wait = attempts === 0 ? 0 : lastAttemptTime + 1000 * 2 ** attempts - now;
  if (wait > 0) {
    const retry = () => controller.dispatch({ type: 'render' });
    controller.imageRetryTimer = setTimeout(retry, wait);
    return;
  }
  controller.imageRetryState = { lastAttemptTime: now, attempts: attempts + 1 };
  Image.retryLoading(image);
  // Goes only one level deep: with the attempt just counted the wait is above zero, so this call
  // sets the timer, or returns if no picture is left to retry.
  retryLoadingFailedImage(controller);
}

/** No further rule is applied before the engine has answered the changes of this dispatch. */
function waitForEngine(controller: GraphingController) {
  const info = controller.clickableObjectQueueInfo;
  // Counts, because several dispatches may wait at once. With two of them the first answer leaves
  // 1 and does nothing; the second reaches 0 and lets the queue go on.
  info.lockoutCounter++;
  controller.evaluator!.notifyWhenSynced(() => {
    info.lockoutCounter--;
    if (info.lockoutCounter > 0 || info.queuedItems.length === 0) return;
    controller.runAfterDispatch(() => {
      controller.dispatch({ type: 'attempt-queued-clickable-object' });
    });
  });
}

type Selected = ReturnType<GraphingController['getSelectedItem']>;
type Focus = GraphingController['focusLocation'];

/** A long table folds when the focus leaves its cells and unfolds around the focused one. */
function followFocusOfTables(
  controller: GraphingController,
  selectedBefore: Selected,
  focusBefore: Focus,
) {
  const { focusLocation } = controller;
  if (selectedBefore?.type === 'table' && focusBefore?.type === 'table') {
    // Going from cell to cell of one table keeps it unfolded; the focus in another table does not.
    const isInside = focusLocation?.type === 'table' && focusLocation.id === selectedBefore.id;
    if (!isInside && selectedBefore.isExpanded) foldTable(controller, selectedBefore);
  }
  const selected = controller.getSelectedItem();
  if (focusLocation && selected?.type === 'table') {
    Table.updateIsCollapsedByFocusLocation(selected);
  }
}

/** Puts the dragged rows where they float now. */
function updateDragDrop(controller: GraphingController) {
  const { listModel } = controller;
  const { dragState } = listModel;
  const item = dragState && controller.getItemModel(dragState.firstItemId);
  // Without a drag, or when its first item no longer exists, there is nothing to drop.
  const drop = item && controller.dragdrop_expressions?.applyDrag();
  if (!drop) return;
  List.setDragState(listModel, drop.dragState);
  setFolderId(item, drop.folderId);
  // `dragState` is still the one read at the start, although the list has its new one by now. The
  // indexes are brought up to date by the next cycle, which a running drag asks for through
  // `needsTicks`.
  List.moveItemsTo(listModel, item.index, drop.newIndex, dragState.numberOfItems);
}
