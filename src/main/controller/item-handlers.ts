/** Makes handlers of functions that change one item. */
import { showItem } from '#graphing-calc/actions/list-operations';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type GraphingController from '#main/controller';

type Handler<Action> = (controller: GraphingController, action: Action) => void;

/** Hands over the item that the action names, when it is of that kind. */
export const onItem =
  <Type extends ItemModel['type']>(type: Type) =>
  <Action extends { id: string } | { tableId: string }>(
    change: (
      item: Extract<ItemModel, { type: Type }>,
      action: NoInfer<Action>,
      controller: GraphingController,
    ) => void,
  ): Handler<Action> =>
  (controller, action) => {
    const item = controller.getItemModel('tableId' in action ? action.tableId : action.id);
    if (item?.type === type) change(item as Extract<ItemModel, { type: Type }>, action, controller);
  };

/** Hands the value of that name to a setter of the model. */
export const taking =
  <Name extends string, Model, Value>(name: Name, set: (model: Model, value: Value) => void) =>
  (model: Model, action: { [Key in Name]: Value }) =>
    set(model, action[name]);

export const onExpression = onItem('expression');
export const onImage = onItem('image');
export const onTable = onItem('table');

/** The user types in the row, so it must stay in view. */
export const keepingRowInView =
  <Action>(handler: Handler<Action>): Handler<Action> =>
  (controller, action) => {
    showItem(controller);
    handler(controller, action);
  };
