/** Changes an item as its host asks through the public interface. */
import type { Bounds, SliderState } from '#core/graphing-calc/json/expression';
import type { TableState } from '#core/graphing-calc/json/table';
import deepCopy from '#core/lib/deepCopy';
import numberToLatex from '#core/lib/number-to-latex';
import { setItemHidden } from '#graphing-calc/actions/list-operations';
import { type ItemModel, setSecret } from '#graphing-calc/models/abstract-item';
import * as Expression from '#graphing-calc/models/expression';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';

/** The checks of the public interface have given every value its type. */
type Setter<Item> = (item: Item, value: never) => void;

const expressionSetters: ReadonlyMap<string, Setter<Expression.ExpressionModel>> = new Map<
  string,
  Setter<Expression.ExpressionModel>
>([
  ['latex', Expression.setLatex],
  ['color', Expression.setColor],
  ['points', (item, value) => Expression.setPoints(item, Boolean(value))],
  ['lines', (item, value) => Expression.setLines(item, Boolean(value))],
  ['fill', Expression.setFill],
  ['pointStyle', Expression.setPointStyle],
  ['lineStyle', Expression.setLineStyle],
  ['fillOpacity', Expression.setFillOpacity],
  ['lineOpacity', Expression.setLineOpacity],
  ['pointOpacity', Expression.setPointOpacity],
  ['dragMode', Expression.setDragMode],
  ['label', Expression.setLabel],
  ['showLabel', Expression.setShowLabel],
  ['labelSize', Expression.setLabelSize],
  ['labelOrientation', Expression.setLabelOrientation],
  [
    'slider',
    (item, { min, max, step }: Partial<SliderState>) => {
      if (min !== undefined) Expression.setSliderMin(item, min);
      if (max !== undefined) Expression.setSliderMax(item, max);
      if (step !== undefined) Expression.setSliderStep(item, step);
    },
  ],
  [
    'polarDomain',
    (item, { min, max }: Bounds) => {
      Expression.setPolarDomainMin(item, numberToLatex(min));
      Expression.setPolarDomainMax(item, numberToLatex(max));
    },
  ],
  [
    'parametricDomain',
    (item, { min, max }: Bounds) => {
      Expression.setParametricDomainMin(item, numberToLatex(min));
      Expression.setParametricDomainMax(item, numberToLatex(max));
    },
  ],
]);

const ignored = new Set(['id', 'type', 'domain']);

export function setExpressionPropertiesFromAPI(
  controller: GraphingController,
  id: string,
  properties: object,
) {
  const item = controller.getItemModel(id);
  if (!item) return;
  if (item.type === 'table' && 'columns' in properties) {
    extendTable(controller, item, properties);
    return;
  }
  for (const [name, value] of Object.entries(properties)) {
    setProperty(controller, item, name, value);
  }
}

function setProperty(
  controller: GraphingController,
  item: ItemModel,
  name: string,
  value: unknown,
) {
  if (ignored.has(name)) return;
  const set = expressionSetters.get(name);
  if (name === 'hidden') setItemHidden(controller, item.id, Boolean(value));
  else if (name === 'secret') setSecret(item, Boolean(value));
  else if (!set) throw new Error(`trying to call setProperty for: ${name}`);
  else if (item.type === 'expression') set(item, value as never);
  // What an emptied row held does not come back over it.
  if (item.type === 'expression') delete item.typedOver?.[name as keyof Expression.ExpressionModel];
}

/** The new columns take over what they leave open. The table stays itself, and the user in it. */
function extendTable(controller: GraphingController, table: Table.TableModel, properties: object) {
  const changes = Table.cloneTableAndExtendWithProperties(
    table,
    deepCopy(properties) as Partial<TableState>,
  );
  const state = { ...Table.getState(table, { stripDefaults: false }), ...changes };
  const changed = Table.initModel(state, controller);
  Table.updateCachedViewState(changed);
  Table.updateCachedUndoRedoState(changed);
  Table.restoreState(table, changed.cachedUndoRedoFullState!);
  keepColumnIdsApart(controller);
}

/** What a column is called when something else has the id that the host gave it. */
const toOwnId = (table: Table.TableModel, id: string) => `${table.id}-${id}`;

/** The id of the column that the host calls so. */
export function findColumnId(table: Table.TableModel, id: string): string {
  const has = (name: string) => table.columns.some((column) => column.id === name);
  return !has(id) && has(toOwnId(table, id)) ? toOwnId(table, id) : id;
}

/** The host chooses the ids of its items and columns: of those that are the same, one column changes its own. */
export function keepColumnIdsApart(controller: GraphingController) {
  const taken = new Set(controller.getAllItemModels().map(({ id }) => id));
  for (const table of controller.getAllItemModels()) {
    if (table.type !== 'table') continue;
    for (const column of table.columnModels) {
      if (taken.has(column.id)) {
        const own = toOwnId(table, column.id);
        column.id = taken.has(own) ? controller.generateId() : own;
        table.columns[column.index].id = column.id;
      }
      taken.add(column.id);
    }
  }
}
