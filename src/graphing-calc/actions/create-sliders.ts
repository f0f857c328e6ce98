import type { ExpressionState } from '#core/graphing-calc/json/expression';
import { identifierToLatex } from '#core/lib/label';
import { moveFocusToItem, setFocusLocation } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import { computeDefaults, type SliderBounds } from '#lib/smart-slider-defaults';
import type GraphingController from '#main/controller';
import { createItemModel, insertItemAt, showItem } from './list-operations';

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
    insertItemAt(controller, item.index + 1 + position, createItemModel(controller, last), {
      folderId,
    });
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
