/** A note between the expressions: plain text, never LaTeX. */
import {
  type FullTextState,
  DEFAULTS as SAVED_DEFAULTS,
  stripDefaults,
  type TextState,
} from '#core/graphing-calc/json/text';
import { readSaved } from '#core/lib/read-saved';
import {
  type AbstractItem,
  type CachedStates,
  DEFAULTS,
  keepUnchanged,
  restoreFields,
  updateIsHiddenFromUI,
} from './abstract-item';
import type { ModelController } from './model-controller';

export interface TextModel extends AbstractItem, FullTextState, CachedStates<FullTextState> {}

export function initModel(state: TextState, controller: ModelController): TextModel {
  return {
    type: 'text',
    id: String(state.id),
    ...DEFAULTS(controller),
    ...readSaved(state, SAVED_DEFAULTS),
  };
}

export function onControllerUpdate(model: TextModel) {
  updateIsHiddenFromUI(model);
  updateCachedViewState(model);
  updateCachedUndoRedoState(model);
}

export function updateCachedViewState(model: TextModel) {
  const { type, id, folderId, text, secret } = model;
  const state = { type, id, folderId, text, secret };
  model.cachedViewState = keepUnchanged(model.cachedViewState, state);
}

export function updateCachedUndoRedoState(model: TextModel) {
  model.cachedUndoRedoDiffState = model.cachedViewState;
  model.cachedUndoRedoFullState = model.cachedViewState;
}

export function getState(model: TextModel, options: { stripDefaults: boolean }): TextState {
  const state = model.cachedViewState!;
  return options.stripDefaults ? stripDefaults(state) : state;
}

export function restoreState(model: TextModel, state: TextState) {
  restoreFields(model, state, ['folderId', 'text', 'secret']);
}

export function setText(model: TextModel, text: string) {
  model.text = text;
}
