import type { ExpressionState } from '#core/graphing-calc/json/expression';
import { deepEqual } from '#core/lib/deep-equal';
import { identifierToLatex } from '#core/lib/label';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { moveFocusToItem, setFocusLocation } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import { computeDefaults, type SliderBounds } from '#lib/smart-slider-defaults';
import type GraphingController from '#main/controller';
import { parse } from '#parser';
import { createItemModel, showItem, toplevelInsertItemAt } from './list-operations';

/** A slider that was made here, as it was then. */
export interface MadeSlider extends Pick<ExpressionModel, 'latex' | 'slider'> {
  variable: string;
}

/**
 * The variables that Enter defines: those that the item lacks. What the list has defined since the engine read
 * the item is left out, and so are parameters, indices and the like, which no definition may share.
 */
export function listVariablesToDefine(controller: GraphingController, item: ItemModel): string[] {
  const missing = List.getMissingVariablesForItem(item);
  if (missing.length === 0) return missing;
  const taken = new Set(controller.getAllItemModels().flatMap(listTakenNames));
  return missing.filter((variable) => !taken.has(variable));
}

function listTakenNames(item: ItemModel): string[] {
  if (item.type !== 'expression') return [];
  const { latex } = item;
  let tree = parse(latex);
  // "f(x)=x^2+" has a mistake, but nobody who goes on with f(2) wants f to be a number.
  if (tree.isError) tree = parse(latex.replace(/=.*/s, '=0'));
  return [...tree.getExports(), ...tree.getDummyDependencies()];
}

/** A definition that is typed takes the place of the slider that stood in for it, unless that was used. */
export function replaceSlider(controller: GraphingController, item: ItemModel, latex: string) {
  const { listModel, madeSliders } = controller;
  if (madeSliders.size === 0) return;
  const names = parse(latex).getExports();
  for (const [id, made] of madeSliders) {
    if (id === item.id || !names.includes(made.variable)) continue;
    const slider = controller.getItemModel(id);
    const isUntouched =
      slider?.type === 'expression' &&
      slider.latex === made.latex &&
      deepEqual(slider.slider, made.slider);
    if (isUntouched) List.removeItemById(listModel, id);
  }
}

/**
 * Defines variables that the item uses, each in a row of its own below the item. An empty name
 * stands for a blank row; as the last one, it gets the focus.
 */
export function createSlidersForItem(
  controller: GraphingController,
  id: string,
  variables: readonly string[],
  keepFocus = false,
) {
  const item = controller.getItemModel(id);
  if (!item) return;
  const fields: { latex: string; location: string }[] = [];
  List.eachLatexForItem(item, (latex, location) => fields.push({ latex, location }));
  const defaults = computeDefaults(fields, variables, { degreeMode: controller.isDegreeMode() });
  const folderId = item.type === 'folder' ? undefined : item.folderId;
  let last: ExpressionState | undefined;
  for (const [position, variable] of variables.entries()) {
    last = makeSliderState(controller.generateId(), variable, defaults.get(variable));
    const model = createItemModel(controller, last);
    toplevelInsertItemAt(controller, item.index + 1 + position, model, { folderId });
    if (variable !== '' && model.type === 'expression') {
      const { latex, slider } = model;
      controller.madeSliders.set(model.id, { variable, latex, slider });
    }
  }
  // The user types on below the new rows.
  if (keepFocus) showItem(controller);
  else if (last && !last.latex) moveFocusToItem(controller, last.id);
  else setFocusLocation(controller, undefined);
}

function makeSliderState(
  id: string,
  variable: string,
  bounds: SliderBounds | undefined,
): ExpressionState {
  if (variable === '') return { type: 'expression', id, latex: '' };
  const latex = `${identifierToLatex(variable)}=${bounds?.value ?? '1'}`;
  const state: ExpressionState = { type: 'expression', id, latex, hidden: true };
  if (!bounds) return state;
  const { min, max, step = '' } = bounds;
  return { ...state, slider: { hardMin: true, min, hardMax: true, max, step } };
}
