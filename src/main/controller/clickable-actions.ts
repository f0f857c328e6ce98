/** Handlers of the actions on clickable objects and simulations. */
import { getNextAvailableId } from '#core/lib/get-next-available-id';
import {
  closeItemSettingsMenu,
  stopAllSliders,
  stopPlayingSimulation,
} from '#graphing-calc/actions/list-operations';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as Rules from '#graphing-calc/models/clickable-rules';
import { moveFocusToItem, setFocusLocation } from '#graphing-calc/models/focus';
import * as Simulation from '#graphing-calc/models/simulation';
import type GraphingController from '#main/controller';
import {
  applySimulationUpateRules,
  awaitsValues,
  handleClickableItemClicked,
  tickPlayingSimulationIfAppropriate,
} from './clickable-objects';
import type { Handlers } from './handlers';
import { onItem } from './item-handlers';
import type { QueuedClick } from './records';
import { notePlay } from './undo-history';

/** A click that waited longer than this many milliseconds would surprise. */
const LONGEST_WAIT = 500;

const onSimulation = onItem('simulation');

/** Expressions, images and simulations have rules. */
const onClickable =
  <Action extends { id: string }>(
    change: (
      item: Extract<ItemModel, Rules.ClickableItem>,
      action: Action,
      controller: GraphingController,
    ) => void,
  ) =>
  (controller: GraphingController, action: Action) => {
    // The id may belong to an item that is gone or to one of a kind without rules. The action then
    // does nothing, so the handlers below can rely on `item.clickableInfo`.
    const item = controller.getItemModel(action.id);
    if (item && 'clickableInfo' in item) change(item, action, controller);
  };

function focusRule(controller: GraphingController, id: string, ruleId: string) {
  const location = { ruleId, prop: 'assignment' } as const;
  setFocusLocation(controller, { type: 'clickableinfo-rule', id, location });
}

/**
 * Clicks are added at the end and taken from the front, so they keep their order. The time noted
 * here is what `attempt-queued-clickable-object` later measures the wait from.
 */
export function queueClick(controller: GraphingController, id: string, type: QueuedClick['type']) {
  controller.clickableObjectQueueInfo.queuedItems.push({ time: performance.now(), id, type });
}

/** Applies the rules of an item at once, or as soon as the engine has answered what they need. */
function takeClick(
  controller: GraphingController,
  item: Extract<ItemModel, Rules.ClickableItem>,
  type: QueuedClick['type'],
) {
  // The engine may still owe an answer for the item itself or for a symbol that its rules use,
  // also through other definitions. If a rule uses b, b is defined by c, and c has just been
  // changed, the click has to wait.
  controller.clickableObjectQueueInfo.didDispatchTripLockout = awaitsValues(controller, item);
  if (controller.areClickableObjectsTemporarilyDisabled()) queueClick(controller, item.id, type);
  else applyQueuedClick(controller, { id: item.id, type });
}

/**
 * The click carries an id and not a model, so the item is looked up afresh when its turn comes.
 * One that was deleted meanwhile is passed over.
 */
function applyQueuedClick(controller: GraphingController, { id, type }: Omit<QueuedClick, 'time'>) {
  if (type === 'clickable-object') handleClickableItemClicked(controller, id);
  if (type === 'simulation-step') applySimulationUpateRules(controller, id);
  const playing = controller.getPlayingSimulation();
  // While a tick waited, its simulation may have been stopped or another started. Such a tick is
  // dropped.
  if (type === 'simulation-tick' && playing?.id === id) {
    tickPlayingSimulationIfAppropriate(controller, playing);
  }
}

export const clickableActions = {
  'set-clickableinfo-prop': onClickable((item, { prop, value }, controller) => {
    Rules.setClickableInfoProp(item, prop, value);
    // Only switching a property on leads further. With false, a text or any other value the menu
    // and the focus stay as they are.
    if (value !== true) return;
    closeItemSettingsMenu(controller);
    focusRule(controller, item.id, '1');
  }),
  'set-clickableinfo-rule-prop': onClickable((item, { ruleId, prop, value }) =>
    Rules.setClickableInfoRuleProp(item, ruleId, prop, value),
  ),
  'add-clickableinfo-rule': onClickable((item, _, controller) => {
    // The id is chosen before the rule is added, because the new rule and the focus must both use
    // it.
    const ruleId = getNextAvailableId(item.clickableInfo.rules);
    Rules.addClickableInfoRule(item, ruleId);
    focusRule(controller, item.id, ruleId);
  }),
  'remove-clickableinfo-rule': onClickable((item, { ruleId, setFocusAfterDelete }, controller) => {
    // The position has to be read before the removal, since the rule cannot be found afterwards.
    const index = item.clickableInfo.rules.findIndex(({ id }) => id === ruleId);
    Rules.removeClickableInfoRule(item, ruleId);
    if (!setFocusAfterDelete) return;
    const { rules } = item.clickableInfo;
    // The rule that followed has moved up to the same index. With three rules, removing the one at
    // 0 focuses the former second; removing the one at 2 gives min(2, 1) = 1, the rule before it.
    focusRule(controller, item.id, rules[Math.min(index, rules.length - 1)].id);
    // With its last rule the item may have lost them all.
    if (!controller.isCurrentFocusLocationValid()) moveFocusToItem(controller, item.id);
  }),

  'clickable-item-clicked': onClickable((item, _, controller) =>
    takeClick(controller, item, 'clickable-object'),
  ),
  'simulation-single-step': onSimulation((simulation, _, controller) =>
    takeClick(controller, simulation, 'simulation-step'),
  ),
  /** Rules that apply lock the others out again, which ends the loop. */
  'attempt-queued-clickable-object'(controller) {
    const { queuedItems } = controller.clickableObjectQueueInfo;
    while (!controller.areClickableObjectsTemporarilyDisabled()) {
      const click = queuedItems.shift();
      if (!click) return;
      // A click is out of the queue whether it is applied or not. One that waited 500 ms still
      // counts, one that waited 600 ms is dropped and the loop goes on to the next.
      if (performance.now() - click.time <= LONGEST_WAIT) applyQueuedClick(controller, click);
    }
  },

  'set-simulation-isplaying': onSimulation((simulation, { isPlaying }, controller) => {
    // These stops come before the simulation is marked as playing, so that they cannot hit the one
    // being started. Pausing leaves the sliders alone.
    if (isPlaying) {
      stopPlayingSimulation(controller);
      stopAllSliders(controller);
    }
    Simulation.setIsPlaying(simulation, isPlaying);
    notePlay(controller);
  }),
  'set-simulation-fps': onSimulation((simulation, { fps }) => Simulation.setFPS(simulation, fps)),
} satisfies Partial<Handlers>;
