import { IS_APPLE, IS_MOBILE } from '#browser';
import type GraphingController from '#main/controller';
import type { Toast } from './actions';

/** In milliseconds. */
const DEFAULT_DURATION = 6000;

/** What a notice offers to undo no longer is the last thing that happened. */
export function forgetUndoToast(controller: GraphingController) {
  if (controller.toastData.undoCallback) controller.toastData = {};
}

/** Shows a notice in place of the present one, and closes it in time. */
export function showToast(controller: GraphingController, toast: Toast) {
  const { undoCallback, hideAfter = DEFAULT_DURATION } = toast;
  let { message } = toast;
  if (undoCallback && !IS_MOBILE) {
    const keys = IS_APPLE ? 'cmd-z' : 'ctrl-z';
    message += ` ${controller.s(`graphing-calculator-text-toast-undo-${keys}`)}`;
  }
  controller.toastData = { ...toast, message };
  clearTimeout(controller.toastTimer);
  controller.toastTimer =
    hideAfter > 0
      ? setTimeout(() => controller.dispatch({ type: 'toast/close' }), hideAfter)
      : undefined;
}
