/**
 * What the items of the list have in common.
 *
 * An item lives in memory as a plain record that the functions of its kind's module work on. Its
 * nested records are replaced, never edited in place, so that identity means unchanged: the cached
 * records are compared and sent only when they are new.
 */
import { deepEqual } from '#core/lib/deep-equal';
import { isRecord } from '#core/lib/is-record';
import type { Class } from '#lmrview';
import type { ExpressionModel } from './expression/record';
import type { ItemModel } from './list/kinds';
import { isItemHiddenFromUI } from './list/visibility';
import type { ModelController } from './model-controller';
import type { TableColumnModel } from './table/record';

export type { ItemModel } from './list/kinds';

/** The fields of every item that are not saved. */
export interface AbstractItem {
  /** Tells this record from every other of the page, also from a later one of the same id. */
  guid: string;
  controller: ModelController;
  /** The position in the list, from 0. */
  index: number;
  /** The number shown beside the item, from 1. */
  displayIndex: number;
  /** The position among the secret items, from 1. */
  secretIndex: number;
  isHiddenFromUI: boolean;
  /** The item is out of view and its row is drawn as an empty box. */
  renderShell: boolean;
  /** The height of that box in pixels. */
  cachedRenderHeight?: number;
  /** A search runs that the item does not match. */
  filteredBySearch?: boolean;
  /** The mounted row, written by the views. */
  lmrView?: Class;
}

/** The forms of an item that are worked out after every action. */
export interface CachedStates<State, Parsable = never> {
  /** The saved form with all its fields. */
  cachedViewState?: State;
  /** Tells whether an action made an undo step. */
  cachedUndoRedoDiffState?: { id: string };
  /** What undo brings back. */
  cachedUndoRedoFullState?: State;
  /** What the evaluation engine gets. */
  cachedParsableState?: Parsable;
}

/** Takes a LaTeX text of an item and the name of the place where it stands. */
export type LatexVisitor = (latex: string, place: string) => void;

type Fields = Record<string, unknown>;

let guidCounter = 0;

export function getGUID(): string {
  return `abstract_item_${guidCounter++}`;
}

/**
 * The start values of a new item. Models begin with the fields `type` and `id`, then spread these:
 * a literal that begins with a spread would give each model a memory layout of its own, which makes
 * long lists many times slower.
 */
export function DEFAULTS(controller: ModelController): AbstractItem {
  return {
    guid: getGUID(),
    controller,
    index: -1,
    displayIndex: -1,
    secretIndex: -1,
    isHiddenFromUI: true,
    renderShell: true,
  };
}

/** The earlier record when the new one holds the very same values. */
export function keepUnchanged<T extends object>(earlier: T | undefined, record: T): T {
  if (!earlier) return record;
  for (const key in record) if (record[key] !== earlier[key]) return record;
  return earlier;
}

/** The same for a list of records: its unchanged entries stay too. */
export function keepUnchangedList<T extends object>(earlier: T[] | undefined, list: T[]): T[] {
  const kept = list.map((record, index) => keepUnchanged(earlier?.[index], record));
  const isUnchanged =
    earlier?.length === kept.length && kept.every((record, index) => record === earlier[index]);
  return isUnchanged ? earlier : kept;
}

/**
 * Makes the saved form of a model anew when one of its fields has changed. They stand in the order of
 * the defaults; what the engine found may lie apart from the rest of the model.
 */
export function updateSavedForm<Saved extends object>(
  model: Pick<CachedStates<Saved>, 'cachedViewState'> & { type: string; id: string },
  defaults: object,
  found: object = {},
) {
  const earlier = model.cachedViewState as Fields | undefined;
  const own = listOwnFields(defaults, found);
  if (earlier && holds(earlier, model, own) && holds(earlier, found, Object.keys(found))) return;
  const form: Fields = { type: model.type, id: model.id, ...defaults };
  for (const field in defaults) form[field] = ((field in found ? found : model) as Fields)[field];
  model.cachedViewState = form as Saved;
}

/** By the defaults of a kind. To name the fields on every update would take long lists twice as long. */
const ownFieldsOfKinds = new WeakMap<object, string[]>();

function listOwnFields(defaults: object, found: object): string[] {
  const known = ownFieldsOfKinds.get(defaults);
  if (known) return known;
  const fields = Object.keys(defaults).filter((field) => !(field in found));
  ownFieldsOfKinds.set(defaults, fields);
  return fields;
}

function holds(earlier: Fields, record: object, fields: readonly string[]): boolean {
  for (const field of fields) if ((record as Fields)[field] !== earlier[field]) return false;
  return true;
}

/**
 * Brings back what is different in another step of the history. All else goes on as it is: what plays, and
 * what the engine found.
 */
export function restoreFields(
  model: Pick<CachedStates<object>, 'cachedUndoRedoFullState'>,
  saved: object,
  fields: readonly string[],
) {
  const present = model.cachedUndoRedoFullState as Fields;
  if (saved === present) return;
  for (const field of fields) {
    const own = model as Fields;
    own[field] = takeChanges(own[field], present[field], (saved as Fields)[field]);
  }
}

function takeChanges(value: unknown, from: unknown, to: unknown): unknown {
  if (deepEqual(from, to)) return value;
  if (!isRecord(value) || !isRecord(from) || !isRecord(to)) return to;
  const names = Object.keys(to);
  return Object.fromEntries(names.map((key) => [key, takeChanges(value[key], from[key], to[key])]));
}

/** Makes setters that only store their value in a field of the model. */
export function assignTo<Model>() {
  return <Field extends keyof Model>(field: Field) =>
    (model: Model, value: Model[Field]) => {
      model[field] = value;
    };
}

export const setSecret = assignTo<ItemModel>()('secret');

/** Folders are never nested, so a folder keeps none. */
export function setFolderId(model: ItemModel, folderId: string) {
  if (model.type !== 'folder') model.folderId = folderId;
}

export function updateIsHiddenFromUI(model: ItemModel) {
  model.isHiddenFromUI = isItemHiddenFromUI(model);
}

export function getDisplayState(model: ItemModel): 'none' | 'shell' | 'render' {
  if (model.isHiddenFromUI || model.filteredBySearch) return 'none';
  return model.renderShell ? 'shell' : 'render';
}

/** The colour that the item is drawn in; a computed list of colours has one an element. */
export function getMaybeGradientDisplayColor(
  item: ExpressionModel | TableColumnModel,
): string | readonly string[] {
  if (!item.colorLatex) return item.color;
  const result =
    item.type === 'header' ? item.table.formula?.column_data?.[item.index] : item.formula;
  const computed = result?.color_latex_value;
  return computed !== undefined && result?.color_latex_valid !== false ? computed : item.color;
}

/** The same, with only the first of a list. */
export function getDisplayColor(item: ExpressionModel | TableColumnModel): string {
  const color = getMaybeGradientDisplayColor(item);
  return typeof color === 'string' ? color : (color[0] ?? item.color);
}
