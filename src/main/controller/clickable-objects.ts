/**
 * Applies the rules of clickable objects and simulations: the engine has worked out the definition
 * that each rule writes, and the expression that defines the variable takes it.
 *
 * A rule must not be applied to values that the one before has made stale. Whoever applies rules
 * therefore locks the others out until the engine has answered.
 */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as Rules from '#graphing-calc/models/clickable-rules';
import * as Expression from '#graphing-calc/models/expression';
import { getFocusedItem } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import * as Simulation from '#graphing-calc/models/simulation';
import type GraphingController from '#main/controller';

type ClickableModel = Extract<ItemModel, Rules.ClickableItem>;

/** Slower simulations tick by their own clock, in steps a second. */
const FRAME_RATE = 60;
/** In milliseconds; what a simulation missed before that is not made up for. */
const LONGEST_DELAY = 500;

/** Tells whether the engine had a definition to write. */
export function applyClickableObjectRule(
  { listModel }: GraphingController,
  item: ClickableModel,
  ruleId: string,
): boolean {
  const latex = Rules.getClickableInfoUpdateLatex(item, ruleId);
  if (latex === undefined) return false;
  const identifier = Rules.getClickableInfoUpdateIdentifier(item, ruleId);
  const targets = identifier ? List.getItemsByIdentifier(listModel, identifier) : [];
  if (targets.length !== 1) return true;
  const [target] = targets;
  const { isPlaying } = target.slider;
  Expression.setSliderIsPlaying(target, false);
  // Not as if the user had typed it: that would loosen the limits of the slider.
  target.latex = latex;
  Expression.setSliderIsPlaying(target, isPlaying);
  return true;
}

function applyRules(controller: GraphingController, item: ClickableModel): boolean {
  let isAnyApplied = false;
  for (const { id } of item.clickableInfo.rules) {
    if (applyClickableObjectRule(controller, item, id)) isAnyApplied = true;
  }
  if (isAnyApplied) controller.clickableObjectQueueInfo.didDispatchTripLockout = true;
  return isAnyApplied;
}

export function handleClickableItemClicked(controller: GraphingController, id: string) {
  const item = controller.getItemModel(id);
  if (item?.type !== 'expression' && item?.type !== 'image') return;
  if (applyRules(controller, item)) controller.enqueueEvent('userClickedObject');
}

export function applySimulationUpateRules(controller: GraphingController, id: string) {
  const item = controller.getItemModel(id);
  if (item?.type === 'simulation') applyRules(controller, item);
}

/** Whether something else is changing what the simulation writes. */
export function isSimulationBlockedByTransientOutput(
  controller: GraphingController,
  simulation: Simulation.SimulationModel,
): boolean {
  const outputs = Simulation.getAllOutputs(simulation);
  const isOutput = (item: Expression.ExpressionModel) =>
    outputs.has(Expression.getAssignment(item) ?? '');
  const focused =
    controller.getFocusLocation()?.type === 'expression' ? getFocusedItem(controller) : undefined;
  if (focused?.type === 'expression' && isOutput(focused)) return true;
  return controller
    .getAllItemModels()
    .some(
      (item) =>
        item.type === 'expression' &&
        Expression.isTransientAndShouldBlockSimulation(item) &&
        isOutput(item),
    );
}

/** Does the next step when it is due. It may wait in the queue while others have the turn. */
export function tickPlayingSimulationIfAppropriate(
  controller: GraphingController,
  simulation: Simulation.SimulationModel,
): { canEnqueue: boolean } {
  const rate = Simulation.getEvaluatedFPS(simulation);
  const clock = controller.cachedPlayingSimulationData;
  if (rate === 0 || !clock) return { canEnqueue: false };
  const now = Date.now();
  const nextTime = clock.lastTickTime + 1000 / rate;
  if (rate < FRAME_RATE && now < nextTime) return { canEnqueue: false };
  if (isSimulationBlockedByTransientOutput(controller, simulation)) return { canEnqueue: false };
  if (controller.areClickableObjectsTemporarilyDisabled()) {
    const { queuedItems } = controller.clickableObjectQueueInfo;
    return { canEnqueue: queuedItems.at(-1)?.type !== 'simulation-tick' };
  }
  applySimulationUpateRules(controller, simulation.id);
  clock.lastTickTime = clock.lastTickTime === 0 ? now : Math.max(now - LONGEST_DELAY, nextTime);
  return { canEnqueue: false };
}
