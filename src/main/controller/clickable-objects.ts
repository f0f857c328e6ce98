/**
 * Applies the rules of clickable objects and simulations: the engine has worked out the definition
 * that each rule writes, and the expression that defines the variable takes it.
 *
 * A rule must not be applied to values that the one before has made stale. Whoever applies rules
 * therefore locks the others out until the engine has answered. Others may change the graph meanwhile.
 * What they write stays: a rule that would overwrite it is left out, and the next one goes on from there.
 */
import { clamp } from '#core/lib/clamp';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as Rules from '#graphing-calc/models/clickable-rules';
import * as Expression from '#graphing-calc/models/expression';
import { getFocusedItem } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import * as Simulation from '#graphing-calc/models/simulation';
import type GraphingController from '#main/controller';
import { parse } from '#parser';

type ClickableModel = Extract<ItemModel, Rules.ClickableItem>;

/** Slower simulations tick by their own clock, in steps a second. */
const FRAME_RATE = 60;
/** In milliseconds; what a simulation missed before that is not made up for. */
const LONGEST_DELAY = 500;

/** Tells whether the engine had a definition to write. */
export function applyClickableObjectRule(
  { evaluator, listModel }: GraphingController,
  item: ClickableModel,
  ruleId: string,
): boolean {
  const latex = Rules.getClickableInfoUpdateLatex(item, ruleId);
  if (latex === undefined) return false;
  const identifier = Rules.getClickableInfoUpdateIdentifier(item, ruleId);
  const targets = identifier ? List.getItemsByIdentifier(listModel, identifier) : [];
  const [target] = targets;
  if (targets.length !== 1 || !evaluator!.hasAnswered(target.id)) return true;
  // Not as if the user had typed it: that would loosen the limits of the slider.
  Expression.replaceLatex(target, latex);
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

/** The variables that a text uses. */
const readSymbols = (latex: string) => parse(latex).getDependencies();

/** The variables that an item defines now, and the one that it defined before. */
function readDefinitions(item: ItemModel): string[] {
  if (item.type === 'table') return item.columnModels.flatMap(({ latex }) => readSymbols(latex));
  if (item.type !== 'expression') return [];
  return [...parse(item.latex).getExports(), Expression.getAssignment(item) ?? ''];
}

/**
 * Whether the engine has yet to answer a change of anything that the rules of the item need. All other
 * changes, such as those of a host that shows live data, need not be waited for.
 */
export function awaitsValues(
  { evaluator, listModel }: GraphingController,
  item: ClickableModel,
): boolean {
  const isAwaited = ({ id }: ItemModel) => !evaluator!.hasAnswered(id);
  if (isAwaited(item)) return true;
  const changed = new Set(
    List.getAllItemModels(listModel).filter(isAwaited).flatMap(readDefinitions),
  );
  const texts = item.clickableInfo.rules.flatMap((rule) => [rule.assignment, rule.expression]);
  const needed = new Set(texts.flatMap(readSymbols));
  // The loop also comes to what is added meanwhile.
  for (const symbol of needed) {
    if (changed.has(symbol)) return true;
    for (const { latex } of List.getItemsByIdentifier(listModel, symbol)) {
      for (const other of readSymbols(latex)) needed.add(other);
    }
  }
  return false;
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
  if (!clock) return { canEnqueue: false };
  if (rate === 0 || isSimulationBlockedByTransientOutput(controller, simulation)) {
    // The time in which it stands is not made up for.
    clock.lastTickTime = 0;
    return { canEnqueue: false };
  }
  const now = performance.now();
  const nextTime = clock.lastTickTime === 0 ? now : clock.lastTickTime + 1000 / rate;
  if (rate < FRAME_RATE && now < nextTime) return { canEnqueue: false };
  if (controller.areClickableObjectsTemporarilyDisabled()) {
    const { queuedItems } = controller.clickableObjectQueueInfo;
    return { canEnqueue: queuedItems.at(-1)?.type !== 'simulation-tick' };
  }
  applySimulationUpateRules(controller, simulation.id);
  clock.lastTickTime = clamp(nextTime, now - LONGEST_DELAY, now);
  return { canEnqueue: false };
}
