/** Makes items that are not yet in the list. */
import type { ItemState, ItemType } from '#core/graphing-calc/json/state';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';

export function createItemModel(controller: GraphingController, state: ItemState): ItemModel {
  return List.modelFromSpec(controller.listModel, state);
}

/** An empty one. A table has two columns, such as x_{1} and y_{1}, with one row. */
export function createNewItem(controller: GraphingController, type: ItemType): ItemModel {
  if (type !== 'table') return createItemModel(controller, { type, id: controller.generateId() });
  const subscript = List.findAvailableColumnSubscript(controller.listModel);
  return createItemModel(controller, Table.makeTableState(subscript, [[''], ['']], controller));
}

export function createBlankExpression(controller: GraphingController): ItemModel {
  return createNewItem(controller, 'expression');
}
