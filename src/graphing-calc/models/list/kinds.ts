/** The kinds of items, for what the list and the controller do with items of every kind. */
import { type ItemState, type ItemType, itemTypes } from '#core/graphing-calc/json/state';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { LatexVisitor } from '../abstract-item';
import * as Expression from '../expression';
import type { FocusPlace, ItemLocation } from '../focus/controls';
import * as Folder from '../folder';
import * as Image from '../image';
import type { ModelController } from '../model-controller';
import * as Simulation from '../simulation';
import * as Table from '../table';
import * as Text from '../text';

/** Each kind with the module of its models. */
const kinds = {
  expression: Expression,
  table: Table,
  image: Image,
  folder: Folder,
  text: Text,
  simulation: Simulation,
};

/** One item of the list; `type` tells its kind. */
export type ItemModel = ReturnType<(typeof kinds)[keyof typeof kinds]['initModel']>;

interface Kind<Model, State> {
  initModel(state: State, controller: ModelController): Model;
  onControllerUpdate(model: Model): void;
  getState(model: Model, options: { stripDefaults: boolean }): State;
  restoreState(model: Model, state: State): void;
  /** Folders and notes hold nothing that the engine evaluates. */
  onFormulaUpdate?(model: Model, formula: EvaluationState): void;
  eachLatex?(model: Model, visit: LatexVisitor): void;
  getMissingVariables?(model: Model): string[];
  /** The words of an item that is no math. */
  getWords?(model: Model): string;
  /** What takes the focus for the whole item, unless it is the control called like the kind. */
  getMainControl?(model: Model, isEdited: boolean, where?: FocusPlace): ItemLocation;
  setHidden?(model: Model, hidden: boolean): void;
  /** What a user can type as a whole expression to get an item of the kind. */
  typedAs?: string;
  /** Unless given, users can always add such items. */
  isOffered?(controller: ModelController): boolean;
}

type KindOf<Type> = Kind<Extract<ItemModel, { type: Type }>, Extract<ItemState, { type: Type }>>;

/** The operations of the item's own kind, to be called with that item. */
export function kindOf(item: { type: ItemType }): Kind<ItemModel, ItemState> {
  const kind = (kinds satisfies { [Type in ItemType]: KindOf<Type> })[item.type];
  return kind as Kind<ItemModel, ItemState>;
}

/** Whether the host lets users add items of the kind. */
export function isOffered(controller: ModelController, type: ItemType): boolean {
  return kindOf({ type }).isOffered?.(controller) ?? true;
}

/** The kind that the user means by typing this as a whole expression. */
export function findTypedKind(controller: ModelController, text: string): ItemType | undefined {
  return itemTypes.find((type) => {
    const { typedAs } = kindOf({ type });
    return typedAs === text && isOffered(controller, type);
  });
}

/** Works out what follows from the last action. */
export function onControllerUpdateForItem(item: ItemModel) {
  kindOf(item).onControllerUpdate(item);
}

export function eachLatexForItem(item: ItemModel, visit: LatexVisitor) {
  kindOf(item).eachLatex?.(item, visit);
}

export function getWords(item: ItemModel): string | undefined {
  return kindOf(item).getWords?.(item);
}

/** Some kinds draw nothing. */
export function canBeHidden(type: ItemType): boolean {
  return kindOf({ type }).setHidden !== undefined;
}

export function setItemHidden(item: ItemModel, hidden: boolean) {
  kindOf(item).setHidden?.(item, hidden);
}

/** The variables that the item uses and nothing defines. */
export function getMissingVariablesForItem(item: ItemModel): string[] {
  return kindOf(item).getMissingVariables?.(item) ?? [];
}
