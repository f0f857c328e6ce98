/** What hosts do alike with the public calculators with and without a screen. */
import type { GraphState, ItemState } from '#core/graphing-calc/json/state';
import { isRecord } from '#core/lib/is-record';
import { sanitizeItem, show, toLatex, validateItem } from '#graphing-calc/api/sanitize-expression';
import type { HelperProxy, HelperValues } from '#graphing-calc/models/helper-expression';
import type { TableModel } from '#graphing-calc/models/table';
import { warn } from '#lib/console';
import type GraphingController from '#main/controller';
import type { SetStateOptions } from '#main/controller/actions';
import { findColumnId } from '#main/controller/api-properties';
import type { GetStateOptions } from '#main/controller/graph-states';
import { ObservableModel } from '#observable_model';
import { warnIfUnreadable } from './public-object';

/** What a host says of an item; misuse is warned about. */
export interface ItemRecord {
  id?: string | number;
  type?: string;
  [field: string]: unknown;
}

function toRecords(records: ItemRecord[]): ItemRecord[] {
  if (Array.isArray(records)) return records;
  warn('Invalid expressions. Expected an array of objects.');
  return [];
}

function isItemRecord(record: unknown): record is ItemRecord {
  if (isRecord(record)) return true;
  warn('Invalid expression. Expected an object.');
  return false;
}

/** The ids that the host gives to the columns of a table. */
function readColumnIds({ columns }: ItemRecord): (string | undefined)[] {
  const records = Array.isArray(columns) ? columns.filter(isRecord) : [];
  return records.map(({ id }) => (id === undefined || id === null ? undefined : show(id)));
}

/**
 * Columns without an id are those at their places, unless the record names these elsewhere: a new id would
 * stand for a new column.
 */
function nameColumns(record: ItemRecord, table: TableModel): ItemRecord {
  if (!Array.isArray(record.columns)) return record;
  const ids = readColumnIds(record).map((id) => id && findColumnId(table, id));
  const name = (column: object, index: number) => {
    const atPlace = table.columns[index]?.id;
    return { ...column, id: ids[index] ?? (ids.includes(atPlace) ? undefined : atPlace) };
  };
  return { ...record, columns: record.columns.filter(isRecord).map(name) };
}

// biome-ignore lint/suspicious/noExplicitAny: the compiler asks for it where a base class is handed in.
type Constructor = new (...args: any[]) => object;

/** The class with the methods that read and change the graph. */
export function withGraph<Base extends Constructor>(base: Base) {
  return class extends base {
    controller!: GraphingController;

    getState(options?: GetStateOptions): GraphState {
      return this.controller.getState(options ?? {});
    }

    setState(state: GraphState | string, options?: SetStateOptions) {
      const action = { type: 'set-state', state, opts: options ?? {} } as const;
      warnIfUnreadable(() => this.controller.dispatch(action));
    }

    setBlank(options?: SetStateOptions) {
      this.controller.dispatch({ type: 'set-blank', opts: options ?? {} });
    }

    /** Changes the item of that id, or adds one. Images cannot be added this way. */
    setExpression(record: ItemRecord) {
      if (!isItemRecord(record)) return;
      const { controller } = this;
      const existing =
        record.id === undefined ? undefined : controller.getItemModel(show(record.id));
      const given = existing?.type === 'table' ? nameColumns(record, existing) : record;
      const ids = [show(record.id), ...readColumnIds(record)];
      const generateId = () => {
        let id = controller.generateId();
        while (ids.includes(id)) id = controller.generateId();
        return id;
      };
      const properties = validateItem(given, existing?.type, { generateId });
      if (!properties) return;
      if (existing) {
        const { id } = existing;
        controller.dispatch({ type: 'set-expression-properties-from-api', id, properties });
      } else if (properties.type !== 'image') {
        controller.dispatch({ type: 'add-item-to-end-from-api', state: properties as ItemState });
      }
    }

    setExpressions(records: ItemRecord[]) {
      for (const record of toRecords(records)) this.setExpression(record);
    }

    removeExpression(record: ItemRecord) {
      if (!isItemRecord(record)) return;
      this.controller.dispatch({ type: 'remove-item-by-id', id: show(record.id) });
    }

    removeExpressions(records: ItemRecord[]) {
      for (const record of toRecords(records)) this.removeExpression(record);
    }

    getExpressions(): object[] {
      return this.controller.getState({ stripDefaults: false }).expressions.list.map(sanitizeItem);
    }

    /** A hidden expression whose value the host can observe. */
    HelperExpression(expression?: { latex?: string } | null): HelperProxy {
      const latex = toLatex(expression?.latex);
      const proxy = new ObservableModel<HelperValues>() as HelperProxy;
      proxy.latex = latex;
      // The host may give the plain number to an item.
      const id = `helper-${this.controller.generateId()}`;
      const state = { type: 'helper-expression', id, latex, proxy } as const;
      this.controller.dispatch({ type: 'add-helper-expression', state });
      return proxy;
    }
  };
}
