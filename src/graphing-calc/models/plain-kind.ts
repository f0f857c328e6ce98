/** What models do that hold little more than the saved fields of their item. */
import { type ItemState, type ItemType, savedKinds } from '#core/graphing-calc/json/state';
import { readSaved } from '#core/lib/read-saved';
import {
  type AbstractItem,
  type CachedStates,
  DEFAULTS,
  restoreFields,
  updateIsHiddenFromUI,
  updateSavedForm,
} from './abstract-item';
import type { ModelController } from './model-controller';

type Saved<Type> = Extract<ItemState, { type: Type }>;
/**
 * Taken from what `inflateDefaults` returns, so a field added to the saved kind reaches the model
 * type without a change here.
 */
type Full<Type extends ItemType> = ReturnType<(typeof savedKinds)[Type]['inflateDefaults']>;

/** A model with the saved fields alone; `Parsable` is what the engine gets. */
export type PlainModel<Type extends ItemType, Parsable = never> = AbstractItem &
  Full<Type> &
  CachedStates<Full<Type>, Parsable>;

/**
 * Builds the functions of a kind from its saved fields. A kind that needs more wraps them, as the
 * simulation does with `onControllerUpdate`.
 */
export function plainKind<
  Type extends ItemType,
  Model extends PlainModel<Type, object> = PlainModel<Type>,
>(type: Type, defaults: object = savedKinds[type].DEFAULTS) {
  const saved = savedKinds[type];
  // Only these names come back in `restoreState`; anything else on the model survives an undo
  // untouched.
  const fields = Object.keys(defaults);
  return {
    initModel(state: Saved<Type>, controller: ModelController): Model {
      const id = String(state.id);
      const own = readSaved(state, defaults);
      // Spread last, a saved field wins over a controller default of the same name.
      return { type, id, ...DEFAULTS(controller), ...own } as unknown as Model;
    },

    onControllerUpdate(model: Model) {
      updateIsHiddenFromUI(model as never);
      updateSavedForm(model, defaults);
      // Undo stores just what the view state holds, so both forms share that object and must be
      // set after it is updated.
      model.cachedUndoRedoDiffState = model.cachedViewState;
      model.cachedUndoRedoFullState = model.cachedViewState;
    },

    getState(model: Model, options: { stripDefaults: boolean }): Saved<Type> {
      const state = model.cachedViewState as never;
      return options.stripDefaults ? (saved.stripDefaults(state) as Saved<Type>) : state;
    },

    restoreState(model: Model, state: Saved<Type>) {
      restoreFields(model, state, fields);
    },
  };
}
