/** What the public calculators with and without a screen do alike with expressions. */
import type { ItemState } from '#core/graphing-calc/json/state';
import { isRecord } from '#core/lib/is-record';
import { sanitizeItem, show, toLatex, validateItem } from '#graphing-calc/api/sanitize-expression';
import type { HelperProxy, HelperValues } from '#graphing-calc/models/helper-expression';
import { warn } from '#lib/console';
import type GraphingController from '#main/controller';
import { ObservableModel } from '#observable_model';

/** What a host says of an item; misuse is warned about. */
export interface ItemRecord {
  id?: string | number;
  type?: string;
  [field: string]: unknown;
}

/** What a host passes as a list of records. */
export function toRecords(records: ItemRecord[]): ItemRecord[] {
  if (Array.isArray(records)) return records;
  warn('Invalid expressions. Expected an array of objects.');
  return [];
}

function isItemRecord(record: unknown): record is ItemRecord {
  if (isRecord(record)) return true;
  warn('Invalid expression. Expected an object.');
  return false;
}

/** Changes the item of that id, or adds one. Images cannot be added this way. */
export function setExpression(controller: GraphingController, record: ItemRecord): void {
  if (!isItemRecord(record)) return;
  const existing = record.id === undefined ? undefined : controller.getItemModel(show(record.id));
  const properties = validateItem(record, existing?.type, controller);
  if (!properties) return;
  if (existing) {
    const { id } = existing;
    controller.dispatch({ type: 'set-expression-properties-from-api', id, properties });
  } else if (properties.type !== 'image') {
    controller.dispatch({ type: 'add-item-to-end-from-api', state: properties as ItemState });
  }
}

export function removeExpression(controller: GraphingController, record: ItemRecord): void {
  if (!isItemRecord(record)) return;
  controller.dispatch({ type: 'remove-item-by-id', id: show(record.id) });
}

export function getExpressions(controller: GraphingController): object[] {
  return controller.getState({ stripDefaults: false }).expressions.list.map(sanitizeItem);
}

/** A hidden expression whose value the host can observe. */
export function makeHelperExpression(
  controller: GraphingController,
  expression?: { latex?: string } | null,
): HelperProxy {
  const latex = toLatex(expression?.latex);
  const proxy = new ObservableModel<HelperValues>() as HelperProxy;
  proxy.latex = latex;
  const state = { type: 'helper-expression', id: controller.generateId(), latex, proxy } as const;
  controller.dispatch({ type: 'add-helper-expression', state });
  return proxy;
}
