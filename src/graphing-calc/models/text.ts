/** A note between the expressions: plain text, never LaTeX. */
import { assignTo } from './abstract-item';
import type { ModelController } from './model-controller';
import { plainKind } from './plain-kind';

export const { initModel, onControllerUpdate, getState, restoreState } = plainKind('text');
/**
 * Taken from `initModel`, so the type follows what `plainKind` builds.
 */
export type TextModel = ReturnType<typeof initModel>;

export const typedAs = '"';
export const isOffered = (controller: ModelController) => controller.areNotesEnabled();
export const getWords = (model: TextModel) => model.text;

/**
 * The empty call fixes the model type by hand, while the field is still inferred from 'text'.
 */
export const setText = assignTo<TextModel>()('text');
