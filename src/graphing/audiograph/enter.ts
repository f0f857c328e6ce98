/** How the audio trace starts, and how it goes over to another curve while it is on. */
import { IS_APPLE } from '#browser';
import { GraphMode } from '#core/types/graphmode';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { getSelectedCell, type TableModel } from '#graphing-calc/models/table';
import { alert, queue } from '#lib/aria';
import type { AudioGraph } from '../audiograph';
import type { GraphSketch } from '../graphsketch';

/** Ends of message ids. */
const refusals = new Map<GraphMode | undefined, string>([
  [GraphMode.IMPLICIT, 'no-implicit-support'],
  [GraphMode.PARAMETRIC, 'no-parametric-support'],
  [GraphMode.POLAR, 'no-polar-support'],
]);

/**
 * Chooses the sketch first, and either refuses or sets everything up for it. The texts are queued
 * along the way and spoken together at the end. `audioTraceActive` is switched on late, so the
 * helpers can still tell a start from a change of curve.
 */
export function enterAudioTrace(audioGraph: AudioGraph, fromKeypad: boolean) {
  const { controller, agNavigator, grapher } = audioGraph;
  const isStart = !audioGraph.audioTraceActive;
  /** A focused control would get the keys, and the mode would end at once. */
  const movesFocus = isStart && controller.getFocusLocation() !== undefined;
  const item = agNavigator.getSelectedItem();
  /** The name of a selected item that cannot be traced. */
  const refusedLabel =
    item && item.type !== 'table' && !agNavigator.canTrace(item)
      ? audioGraph.getExpressionAriaLabel(item.id)
      : undefined;
  if (isStart) {
    // Noted before `chooseSketch`, which reads it, and before the focus moves to the paper, after
    // which the answer would be lost.
    audioGraph.wasFocusInExpressionsView = audioGraph.isFocusInExpressionsView();
    if (refusedLabel !== undefined) {
      queue(audioGraph.say('unsupported-expression', { expression: refusedLabel }));
    }
  }

  const sketch = chooseSketch(audioGraph, item, refusedLabel !== undefined);
  // The first branch decides for the whole sketch. A polar one gives 'no-polar-support'; a mode
  // that is not in the map gives undefined and may be traced.
  const refusal = refusals.get(sketch?.branches[0]?.graphMode);
  if (!sketch || refusal) {
    refuse(audioGraph, refusal ?? 'no-graph-to-trace');
    return;
  }

  agNavigator.reset();
  agNavigator.computeStepSizes();
  audioGraph.lastSpokenBranch = 1;
  grapher.traceLayer.clearOpenedPOI();
  grapher.redrawAllLayers();
  if (isStart) {
    const replacedBy = refusedLabel === undefined ? undefined : sketch;
    start(audioGraph, replacedBy, fromKeypad);
    if (movesFocus) moveFocusToPaper(audioGraph);
  }
  agNavigator.moveToOrigin();
  queue(audioGraph.getExpressionAriaLabel(sketch.id));
  audioGraph.reportAudioTrace({ playSound: false });
  // When the focus moves, the handler in `moveFocusToPaper` speaks instead.
  if (!movesFocus) alert();
  // Until here `checkIfSelectedItemChanged` merely notes a new id. Set earlier, the flag would let
  // a selection made while starting be announced and moved to a second time.
  audioGraph.audioTraceActive = true;
  if (controller.isKeypadEnabled()) controller.dispatch({ type: 'keypad/audio' });
}

function chooseSketch(
  audioGraph: AudioGraph,
  item: ItemModel | undefined,
  isRefused: boolean,
): GraphSketch | undefined {
  const { agNavigator } = audioGraph;
  // At a start, a refused item or a focus outside the list leads to the first traceable sketch,
  // whose item is selected too. With the mode on there is no such fallback: a refused item gives
  // undefined, and the mode ends.
  if (!audioGraph.audioTraceActive && (isRefused || !audioGraph.wasFocusInExpressionsView)) {
    return agNavigator.getFirstTraceableSketch({ selectAssociatedExpression: true });
  }
  if (isRefused || (item?.type === 'expression' && item.formula.error)) return undefined;
  audioGraph.focusedCell = item?.type === 'table' ? chooseCell(audioGraph, item) : undefined;
  return agNavigator.getCurrentSketch();
}

/** The traced column stays until another cell of the table is focused. */
function chooseCell({ focusedCell }: AudioGraph, table: TableModel) {
  const selected = getSelectedCell(table);
  if (focusedCell?.tableId === table.id) {
    const { row, column } = focusedCell.location;
    // With row 0, column 1 traced, the cell is kept while no cell or that same one is selected;
    // selecting column 2 replaces it.
    if (!selected || (selected.row === row && selected.column === column)) return focusedCell;
  }
  return selected && { tableId: table.id, location: selected };
}

/**
 * The exit comes first because it closes the open toast, and would take the new one with it. If
 * the mode was off, the exit does nothing, and `alert` speaks what was queued before.
 */
function refuse(audioGraph: AudioGraph, reason: string) {
  audioGraph.exitAudioTrace();
  const message = audioGraph.controller.s(`graphing-calculator-text-audio-trace-${reason}`);
  audioGraph.controller.dispatch({ type: 'toast/show', toast: { message } });
  alert();
}

/** Tells what is traced and how, and lets nothing move by itself. */
function start(audioGraph: AudioGraph, replacedBy: GraphSketch | undefined, fromKeypad: boolean) {
  const { controller, tonegen } = audioGraph;
  const message = controller.s('graphing-calculator-text-audio-trace-on');
  if (!controller.isKeypadEnabled()) {
    // Closing the toast ends the mode. When the exit itself closes it, the flag is already off and
    // this call returns at once.
    const onHide = () => audioGraph.exitAudioTrace();
    const toast = { message, noAria: true, hideAfter: 0, onHide };
    controller.dispatch({ type: 'toast/show', toast });
  }
  if (replacedBy) {
    const expression = audioGraph.getExpressionAriaLabel(replacedBy.id);
    queue(audioGraph.say('tracing-different-expression', { expression }));
  }
  // The toast has `noAria`, so its message is spoken from the queue, after the name of a
  // replacement and before the paused sliders and the instructions.
  queue(message);
  audioGraph.pauseAnimations();
  audioGraph.queueAnimatingPoints(false);
  tonegen.resume();
  if (!fromKeypad) queueInstructions(audioGraph);
}

function queueInstructions(audioGraph: AudioGraph) {
  const keyboard = IS_APPLE ? 'mac' : 'windows';
  queue(audioGraph.say('instructions-use-arrow-keys'));
  if (audioGraph.tonegen.playbackSupported) {
    queue(audioGraph.say('instructions-hear-graph'));
  }
  // Moving between expressions is explained only if there is another one to go to.
  if (audioGraph.agNavigator.getTraceableExpressionCount() > 1) {
    queue(audioGraph.say(`instructions-expression-navigation-${keyboard}`));
  }
  queue(audioGraph.say(`instructions-disable-${keyboard}`));
}

/** Screen readers read the paper itself when it gets the focus: the texts wait for that. */
function moveFocusToPaper({ controller, grapher }: AudioGraph) {
  // Registered before the focus moves, or the event would be missed. The timeout lets
  // `enterAudioTrace` finish queuing its texts first.
  grapher.canvasLayer.$.one('focus', () => void setTimeout(() => alert()));
  controller.focusGraphPaper();
}
