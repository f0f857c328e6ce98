/** Brings in a saved graph whose link was pasted. */
import $ from 'jquery';
import type { GraphState, ItemState } from '#core/graphing-calc/json/state';
import { migrateToLatest } from '#core/graphing-calc/migrate-state';
import type GraphingController from '#main/controller';
import { rememberGraph } from '#main/controller/undo-history';

/** Gets the state that was found, and answers with the one to use. */
export type StateFilter = (
  state: GraphState,
  done: (error: unknown, state?: GraphState) => void,
) => void;

interface Reply {
  state: object;
  title?: unknown;
}

/** In milliseconds. */
const ERROR_TIME = 12_000;

/** The graph replaces the present one, or its items go into the selected folder. */
export function loadGraphFromLink(
  controller: GraphingController,
  url: string,
  mode: 'set-state' | 'inject',
  filter: StateFilter,
) {
  let isCancelled = false;
  controller.dispatch({
    type: 'toast/show',
    toast: {
      message: controller.s('graphing-calculator-text-toast-importing-graph'),
      hideAfter: 0,
      toastStyle: 'cover',
      onHide: () => {
        isCancelled = true;
      },
    },
  });
  const fail = () => {
    if (!isCancelled) showError(controller, 'graphing-calculator-text-toast-error-importing-graph');
  };
  /** Whatever goes wrong with a state from outside, the user must get out from under the cover. */
  const orFail = (run: () => void) => {
    try {
      run();
    } catch {
      fail();
    }
  };

  $.getJSON(url)
    .done((reply: Reply) =>
      orFail(() =>
        filter(migrateToLatest(reply.state), (error, state) =>
          orFail(() => {
            const title = typeof reply.title === 'string' ? reply.title : undefined;
            if (error || !state) fail();
            else if (isCancelled) return;
            else if (mode === 'inject') injectItems(controller, state, title);
            else replaceGraph(controller, state, title);
          }),
        ),
      ),
    )
    .fail(fail);
}

function showError(controller: GraphingController, message: string) {
  controller.dispatch({
    type: 'toast/show',
    toast: { message: controller.s(message), toastStyle: 'error', hideAfter: ERROR_TIME },
  });
}

function showSuccess(controller: GraphingController, undoCallback?: () => void) {
  const message = controller.s('graphing-calculator-text-toast-imported-graph');
  controller.dispatch({ type: 'toast/show', toast: { message, undoCallback } });
}

function replaceGraph(controller: GraphingController, state: GraphState, title?: string) {
  const { triggerImportGraph = replaceState } = controller;
  showSuccess(controller, triggerImportGraph(state, title));

  function replaceState() {
    const undo = rememberGraph(controller);
    const opts = { allowUndo: true, forceUnsavedChanges: true };
    controller.dispatch({ type: 'set-state', state, opts });
    return undo;
  }
}

/** Folders hold no folders. */
function injectItems(controller: GraphingController, state: GraphState, title = '') {
  const list = state.expressions?.list;
  if (!list || list.some((item) => item.type === 'folder')) {
    showError(controller, 'graphing-calculator-text-toast-error-no-folders');
    return;
  }
  const folder = controller.getSelectedItem();
  if (folder) {
    controller.dispatch({ type: 'set-folder-title', id: folder.id, title });
  }
  controller.dispatch({
    type: 'insert-several-expressions',
    expressions: list.map((item) => giveNewIds(controller, item)),
  });
  showSuccess(controller);
}

/** The ids of the other graph may be taken in this one. */
function giveNewIds(controller: GraphingController, item: ItemState): ItemState {
  const id = controller.generateId();
  if (item.type !== 'table') return { ...item, id };
  const columns = item.columns?.map((column) => ({ ...column, id: controller.generateId() }));
  return { ...item, id, columns };
}
