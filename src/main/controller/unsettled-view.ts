/** Zooms and drags of the graph paper that an edit follows before they have settled. */
import type GraphingController from '#main/controller';
import type { UndoEntry } from './records';

/** They came first: between the step before and the one that the edit has just made, they get their own. */
export function insertUnsettledView(
  { grapher, stateStack }: GraphingController,
  before: UndoEntry | undefined,
) {
  if (!grapher || !before) return;
  grapher.settleUserRequestedViewport();
  const graph = grapher.getUndoRedoState();
  const { viewport, squareAxes } = graph;
  const edit = stateStack.getState()!;
  if (viewport === edit.state.graph?.viewport) return;
  const shown = { ...before.state.graph, viewport, squareAxes };
  const state = { ...before.state, graph: shown, wasCompleteSetState: false };
  const view = { ...before, state, focus: {}, typedInto: undefined, onCross: undefined };
  stateStack.replaceState(view);
  stateStack.addState({ ...edit, state: { ...edit.state, graph } });
}
