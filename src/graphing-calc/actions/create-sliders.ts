import type { ExpressionState } from '#core/graphing-calc/json/expression';
import { identifierToLatex, latexToIdentifier, trimLatex } from '#core/lib/label';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { moveFocusToItem, setFocusLocation } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import { computeDefaults, type SliderBounds } from '#lib/smart-slider-defaults';
import type GraphingController from '#main/controller';
import { createItemModel, insertItemAt, showItem } from './list-operations';

/** The rows that defined variables here, as they were made. */
const untouchedSliders = new WeakMap<ItemModel, Pick<ExpressionModel, 'latex' | 'slider'>>();

/**
 * The variables that Enter defines: those that the item lacks, but no parameter of a function, whose definition
 * that would break.
 */
export function listVariablesToDefine(controller: GraphingController, item: ItemModel): string[] {
  const missing = List.getMissingVariablesForItem(item);
  if (missing.length === 0) return missing;
  const parameters = new Set(controller.getAllItemModels().flatMap(listParameters));
  return missing.filter((variable) => !parameters.has(variable));
}

function listParameters(item: ItemModel): string[] {
  const latex = item.type === 'expression' ? item.latex : '';
  const [, names] = /^[^=()]*\(([^=()]*?)(?:\\right)?\)\s*=/.exec(latex) ?? [];
  return names?.split(',').map((name) => latexToIdentifier(trimLatex(name))) ?? [];
}

/** A definition that is typed takes the place of the slider that stood in for it, unless that was used. */
export function replaceSlider(controller: GraphingController, item: ItemModel, latex: string) {
  const [, name] = /^([^=]+)=./.exec(latex) ?? [];
  if (!name) return;
  const slider = controller.getAllItemModels().find((other) => {
    const made = other === item ? undefined : untouchedSliders.get(other);
    return (
      made?.latex.startsWith(`${name}=`) &&
      other.type === 'expression' &&
      other.latex === made.latex &&
      other.slider === made.slider
    );
  });
  if (slider) List.removeItemById(controller.listModel, slider.id);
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
    insertItemAt(controller, item.index + 1 + position, model, { folderId });
    if (variable !== '' && model.type === 'expression') {
      untouchedSliders.set(model, { latex: model.latex, slider: model.slider });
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
