/**
 * What happens on every action: the action itself, then whatever follows from it. The order of the
 * steps matters, and it is the same for actions that change nothing.
 */
import { deepEqual } from '#core/lib/deep-equal';
import { setFolderId } from '#graphing-calc/models/abstract-item';
import { getFocusedItem, setFocusLocation } from '#graphing-calc/models/focus';
import * as Image from '#graphing-calc/models/image';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import { propagateSelection } from '#main/propagate_selection';
import { limitLatex } from '#main/settings-view-model';
import type { Action } from './actions';
import { noEvents } from './fields';
import {
  commitUndoRedoSynchronously,
  getSavedItems,
  joinAnswerToStep,
  settleRestoredStep,
} from './graph-states';
import { handleDispatchedAction } from './handlers';
import {
  getHeightInView,
  rememberPlaceOfList,
  scrollItemIntoView,
  updateRenderShellsBeforePaint,
} from './render-shells';
import { requestParseForAllItems } from './statements';

export function runUpdateCycle(controller: GraphingController, action: Action) {
  const selectedBefore = controller.getSelectedItem();
  const focusBefore = controller.focusLocation;
  controller.shouldScrollSelectedItemIntoViewAfterDispatch = false;
  controller.enqueuedEvents = noEvents();
  if (action.type === 'tick') {
    controller._requiresTickNextFrame = false;
    rememberPlaceOfList(controller);
  }
  forgetLoading(controller);
  const itemsBefore = getSavedItems(controller);

  handleDispatchedAction(controller, action);
  updateTheComputedWorld(controller);
  if (needsTicks(controller)) controller.markTickRequiredNextFrame();
  retryLoadingFailedImage(controller);
  const isHistoryMove = action.type === 'undo' || action.type === 'redo';
  if (action.type === 'on-evaluator-changes') joinAnswerToStep(controller, itemsBefore);
  if (isHistoryMove) settleRestoredStep(controller);
  // A drag through the list becomes one step when it ends.
  else if (!controller.isDragDropActive()) commitUndoRedoSynchronously(controller);
  requestParseForAllItems(controller, isHistoryMove);
  if (controller.clickableObjectQueueInfo.didDispatchTripLockout) waitForEngine(controller);
  forgetLoading(controller);

  const { change, clearUnsavedChanges } = controller.enqueuedEvents;
  if (change) controller.grapher?.markLabelsDirty();
  if (clearUnsavedChanges) controller._hasUnsavedChanges = false;
  else if (change) controller._hasUnsavedChanges = true;

  decideWhetherToScroll(controller, selectedBefore, focusBefore);
  const leftTable = followFocusOfTables(controller, selectedBefore, focusBefore);
  updateRenderShellsBeforePaint(controller);
  const hasMoved = updateViews(controller, action);
  if (leftTable) controller.itemComingIntoView = leftTable;
  else if (controller.shouldScrollSelectedItemIntoViewAfterDispatch || hasMoved) {
    controller.itemComingIntoView = controller.getSelectedItem();
  }
  scrollItemIntoView(controller, controller.itemComingIntoView);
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

  if (!controller.isCurrentFocusLocationValid()) setFocusLocation(controller, undefined);
  if (listModel.openItemMenu && !isMenuIconInPage(controller)) listModel.openItemMenu = undefined;
  const selected = controller.getSelectedItem();
  if (selected && controller.getItemModel(selected.id) !== selected) {
    List.setSelected(listModel, undefined);
  }

  if (grapher && !controller.isGraphSettingsOpen()) {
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

function isMenuIconInPage(controller: GraphingController): boolean {
  if (!controller.rootElt) return false;
  const [icon] = controller.getActiveIcon();
  return icon !== undefined && document.body.contains(icon);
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
  clearTimeout(controller.imageRetryTimer);
  const image = controller.getImageToRetry();
  if (!image) return;
  const { attempts, lastAttemptTime } = controller.imageRetryState;
  const now = Date.now();
  const wait = attempts === 0 ? 0 : lastAttemptTime + 1000 * 2 ** attempts - now;
  if (wait > 0) {
    const retry = () => controller.dispatch({ type: 'render' });
    controller.imageRetryTimer = setTimeout(retry, wait);
    return;
  }
  controller.imageRetryState = { lastAttemptTime: now, attempts: attempts + 1 };
  Image.retryLoading(image);
  retryLoadingFailedImage(controller);
}

/** No further rule is applied before the engine has answered the changes of this dispatch. */
function waitForEngine(controller: GraphingController) {
  const info = controller.clickableObjectQueueInfo;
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

/** A newly selected or focused row comes into view; otherwise the action has decided. */
function decideWhetherToScroll(
  controller: GraphingController,
  selectedBefore: Selected,
  focusBefore: Focus,
) {
  const selected = controller.getSelectedItem();
  let shouldScroll = controller.shouldScrollSelectedItemIntoViewAfterDispatch;
  if (!selected) shouldScroll = false;
  else if (selected.guid !== selectedBefore?.guid) shouldScroll = true;
  const { focusLocation } = controller;
  const isNewFocus = focusLocation !== undefined && !deepEqual(focusLocation, focusBefore);
  if (isNewFocus && getFocusedItem(controller) === selected) shouldScroll = true;
  controller.shouldScrollSelectedItemIntoViewAfterDispatch = shouldScroll;
}

/**
 * A long table folds when the focus leaves its cells and unfolds around the focused one. Gives the
 * table that was left when nothing else has the focus.
 */
function followFocusOfTables(
  controller: GraphingController,
  selectedBefore: Selected,
  focusBefore: Focus,
): Table.TableModel | undefined {
  const { focusLocation } = controller;
  let leftTable: Table.TableModel | undefined;
  if (selectedBefore?.type === 'table' && focusBefore?.type === 'table') {
    const isInside = focusLocation?.type === 'table' && focusLocation.id === selectedBefore.id;
    if (!isInside && selectedBefore.isExpanded) {
      Table.setExpanded(selectedBefore, false);
      if (!focusLocation) leftTable = selectedBefore;
    }
  }
  const selected = controller.getSelectedItem();
  if (focusLocation && selected?.type === 'table') {
    Table.updateIsCollapsedByFocusLocation(selected);
  }
  return leftTable;
}

/**
 * Tells whether an answer of the engine has opened a footer below the selected row, or pushed the row
 * out of view by the slider that it opened above.
 */
function updateViews(controller: GraphingController, action: Action): boolean {
  const selected = controller.getSelectedItem();
  const changes = action.type === 'on-evaluator-changes' ? action.changes : {};
  const above = selected && controller.getItemModelByIndex(selected.index - 1);
  const isAnswered = [selected, above].some((item) => item && item.id in changes);
  const height = selected && isAnswered ? getHeightInView(controller, selected) : 0;
  controller.updateViews();
  return height > 0 && getHeightInView(controller, selected!) !== height;
}

/** Puts the dragged rows where they float now. */
function updateDragDrop(controller: GraphingController) {
  const { listModel } = controller;
  const { dragState } = listModel;
  const item = dragState && controller.getItemModel(dragState.firstItemId);
  const drop = item && controller.dragdrop_expressions?.applyDrag();
  if (!drop) return;
  List.setDragState(listModel, drop.dragState);
  setFolderId(item, drop.folderId);
  List.moveItemsTo(listModel, item.index, drop.newIndex, dragState.numberOfItems);
}
