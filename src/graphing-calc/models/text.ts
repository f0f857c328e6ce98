/** A note between the expressions: plain text, never LaTeX. */
import type { ModelController } from './model-controller';
import { plainKind } from './plain-kind';

export const { initModel, onControllerUpdate, getState, restoreState } = plainKind('text');
export type TextModel = ReturnType<typeof initModel>;

export const typedAs = '"';
export const isOffered = (controller: ModelController) => controller.areNotesEnabled();
export const getWords = (model: TextModel) => model.text;

export function setText(model: TextModel, text: string) {
  model.text = text;
}
