/** Reaches the module of each item's kind, for what the list does with items of every kind. */
import type { ItemState } from '#core/graphing-calc/json/state';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { ItemModel, LatexVisitor } from '../abstract-item';
import * as Expression from '../expression';
import * as Folder from '../folder';
import * as Image from '../image';
import type { ModelController } from '../model-controller';
import * as Simulation from '../simulation';
import * as Table from '../table';
import * as Text from '../text';

interface Kind<Model, State> {
  initModel(state: State, controller: ModelController): Model;
  onControllerUpdate(model: Model): void;
  getState(model: Model, options: { stripDefaults: boolean }): State;
  restoreState(model: Model, state: State): void;
  /** Folders and notes hold nothing that the engine evaluates. */
  onFormulaUpdate?(model: Model, formula: EvaluationState): void;
  eachLatex?(model: Model, visit: LatexVisitor): void;
  getMissingVariables?(model: Model): string[];
}

type KindOf<Type> = Kind<Extract<ItemModel, { type: Type }>, Extract<ItemState, { type: Type }>>;

const kinds: { [Type in ItemModel['type']]: KindOf<Type> } = {
  expression: Expression,
  table: Table,
  image: Image,
  folder: Folder,
  text: Text,
  simulation: Simulation,
};

export function isKnownType(type: unknown): type is ItemModel['type'] {
  return typeof type === 'string' && Object.hasOwn(kinds, type);
}

/** The operations of the item's own kind, to be called with that item. */
export function kindOf(item: { type: ItemModel['type'] }): Kind<ItemModel, ItemState> {
  return kinds[item.type] as Kind<ItemModel, ItemState>;
}

/** Works out what follows from the last action. */
export function onControllerUpdateForItem(item: ItemModel) {
  kindOf(item).onControllerUpdate(item);
}

export function eachLatexForItem(item: ItemModel, visit: LatexVisitor) {
  kindOf(item).eachLatex?.(item, visit);
}

/** The variables that the item uses and nothing defines. */
export function getMissingVariablesForItem(item: ItemModel): string[] {
  return kindOf(item).getMissingVariables?.(item) ?? [];
}
