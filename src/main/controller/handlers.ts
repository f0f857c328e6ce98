/** Finds the handler of an action. */
import type GraphingController from '#main/controller';
import type { Action, ActionOf, ActionType } from './actions';
import { calculatorActions } from './calculator-actions';
import { clickableActions } from './clickable-actions';
import { expressionActions } from './expression-actions';
import { imageActions } from './image-actions';
import { keypadActions } from './keypad-actions';
import { listActions } from './list-actions';
import { newItemActions } from './new-item-actions';
import { panelActions } from './panel-actions';
import { tableActions } from './table-actions';

/** These only let the views and the graph paper catch up. */
type Unhandled = 'render' | 'grapher/drag-start' | 'grapher/drag-move' | 'grapher/drag-end';

/**
 * What each action does at once. Everything that follows from it comes in the update after it. An
 * action on an item that is gone, or of another kind than it needs, does nothing.
 */
export type Handlers = {
  [T in Exclude<ActionType, Unhandled>]: (
    controller: GraphingController,
    action: ActionOf<T>,
  ) => void;
};

const handlers: Handlers = {
  ...newItemActions,
  ...listActions,
  ...expressionActions,
  ...tableActions,
  ...imageActions,
  ...clickableActions,
  ...calculatorActions,
  ...panelActions,
  ...keypadActions,
};

type AnyHandler = (controller: GraphingController, action: Action) => void;

export function handleDispatchedAction(controller: GraphingController, action: Action) {
  if (!Object.hasOwn(handlers, action.type)) return;
  (handlers as unknown as Record<string, AnyHandler>)[action.type](controller, action);
}
