/** Makes items that are not yet in the list. */
import type { ItemState } from '#core/graphing-calc/json/state';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';

export function createItemModel(controller: GraphingController, state: ItemState): ItemModel {
  return List.modelFromSpec(controller.listModel, state);
}

/** An empty expression in the next colour. */
export function createBlankExpression(controller: GraphingController): ItemModel {
  return createItemModel(controller, { type: 'expression', id: controller.generateId() });
}

/** Two columns, such as x_{1} and y_{1}, with one empty row. */
export function createTableItem(controller: GraphingController): ItemModel {
  const subscript = List.findAvailableColumnSubscript(controller.listModel);
  return createItemModel(controller, Table.makeTableState(subscript, [[''], ['']], controller));
}
