/** Handlers of the actions that open and close panels and notices. */

import { showItem, updateLayout } from '#graphing-calc/actions/list-operations';
import { type FocusLocation, setFocusLocation } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import conditionalBlur from '#lib/conditional_blur';
import type GraphingController from '#main/controller';
import type { Toast } from './actions';
import type { Handlers } from './handlers';
import { HIDING_TIME } from './panel-queries';
import { findItemInUse } from './render-shells';
import { showToast } from './toast';

/** The keyboard goes on where it opened or closed the panel; after a tap typing in the calculator ends. */
function focusOrBlur(controller: GraphingController, location: FocusLocation, isWanted = false) {
  // The page's focus is dropped only when it lies within this calculator; a field elsewhere on the
  // page keeps it.
  if (isWanted) setFocusLocation(controller, location);
  else if (controller.rootElt?.contains(document.activeElement)) conditionalBlur();
}

/** Closes the notice. What it then calls may dispatch, so it waits for the end of this action. */
const closeToast =
  (callback: 'onHide' | 'undoCallback' | 'learnMoreCallback') =>
  (controller: GraphingController) => {
    // The key chosen by the action picks one of three callbacks, read here before `toastData` is
    // replaced below. A notice without that callback still closes; nothing is run for it.
    const { [callback]: run }: Partial<Toast> = controller.toastData;
    if (run) controller.runAfterDispatch(run);
    // Its buttons go with it.
    const hadFocus = controller.rootElt?.querySelector('.lmr-toast :focus');
    // The focus is looked up while the notice is still in the page, but moved later, since
    // `focusSelectedOrFirstItem` dispatches an action of its own. It is queued behind the
    // callback.
    if (hadFocus) controller.runAfterDispatch(() => controller.focusSelectedOrFirstItem());
    // A timer left running could act on the notice that comes next.
    clearTimeout(controller.toastTimer);
    controller.toastData = {};
  };

/**
 * Each key is an action type, and its handler changes the controller in place while the dispatch
 * runs. What would dispatch again is put off, through `runAfterDispatch` or a timer.
 */
export const panelActions = {
  'show-expressions-list'(controller, { focusHideIcon }) {
    // Without this right neither the list nor the focus changes; hiding has the same guard.
    if (!controller.canUserAddExpressions()) return;
    updateLayout(controller, { expressionsVisible: true });
    focusOrBlur(controller, { type: 'hide-expression-list-btn' }, focusHideIcon);
  },
  'hide-expressions-list'(controller, { focusShowIcon }) {
    if (!controller.canUserAddExpressions()) return;
    List.setSelected(controller.listModel, undefined);
    // `shouldRenderList` counts from this time: the list is invisible at once, yet still drawn for
    // 500 ms.
    updateLayout(controller, { expressionsVisible: false, expressionsHiddenTime: Date.now() });
    focusOrBlur(controller, { type: 'show-expression-list-btn' }, focusShowIcon);
    // Hiding again restarts the wait, so one timer at a time is pending. It fires after 550 ms,
    // when `shouldRenderList` has turned false; the render it dispatches lets the views notice, as
    // the passing of time alone updates nothing.
    clearTimeout(controller.hidingTimer);
    const leave = () => controller.dispatch({ type: 'render' });
    // Timers may be a little early for the clock.
    controller.hidingTimer = setTimeout(leave, HIDING_TIME + 50);
  },
  'toggle-graph-settings'(controller, { focusOnOpen }) {
    // Read once before the update, so that the same value decides both the new state and whether
    // the focus moves, which happens on opening only.
    const graphSettingsOpen = !controller.isGraphSettingsOpen();
    updateLayout(controller, { graphSettingsOpen });
    if (!focusOnOpen || !graphSettingsOpen) return;
    setFocusLocation(controller, { type: 'settings', location: 'projector-mode' });
  },
  'close-graph-settings'(controller, { focusIconAfterClose }) {
    updateLayout(controller, { graphSettingsOpen: false });
    if (!focusIconAfterClose) return;
    setFocusLocation(controller, { type: 'settings', location: 'icon' });
  },
  'toggle-add-expression'(controller, { focusOnOpen }) {
    const addExpressionOpen = !controller.isAddExpressionOpen();
    updateLayout(controller, { addExpressionOpen });
    if (!focusOnOpen || !addExpressionOpen) return;
    setFocusLocation(controller, { type: 'add-expression-btn' });
  },
  'close-add-expression'(controller, { focusIconAfterClose }) {
    updateLayout(controller, { addExpressionOpen: false });
    if (focusIconAfterClose) setFocusLocation(controller, { type: 'add-item-btn' });
  },
  'resize-exp-list'(controller, { expListWidth }) {
    controller.userSpecifiedExpListWidth = expListWidth;
  },
  'ui/container-resized'(controller, { size: { width, height } }) {
    // On paper the container is as high as the graph in it.
    if (controller.inPrintMode) return;
    // Set before the item is shown, as `isNarrow` and `doesDOMHaveSize` read these numbers: a
    // width of 449 is narrow, 450 is not.
    controller.layoutMeasurements = { width, height };
    // A phone's keyboard takes the room.
    showItem(controller, findItemInUse(controller));
  },
  'enter-printmode'(controller) {
    // While this is set, resizes are ignored and every row of the list is built in full.
    controller.inPrintMode = true;
  },
  'exit-printmode'(controller) {
    controller.inPrintMode = false;
  },
  'open-drawer'(controller) {
    controller.enqueueEvent('openDrawer');
  },

  'toast/show'(controller, { toast }) {
    showToast(controller, toast);
  },
  'expression-size-exceeded'(controller) {
    const message = controller.s('graphing-calculator-text-toast-expression-size-limit');
    showToast(controller, { message });
  },
  'toast/close': closeToast('onHide'),
  'toast/undo': closeToast('undoCallback'),
  'toast/learn-more': closeToast('learnMoreCallback'),
} satisfies Partial<Handlers>;
