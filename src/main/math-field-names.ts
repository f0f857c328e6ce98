/** What math fields know of names: those of functions, and those that the list defines. */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { findFunction } from '#lib/foreign-functions';
import type GraphingController from './controller';
import { getAutoOperators } from './math-field-operators';

/** The row, column or cell that a field writes defines nothing for itself. */
export function getMathFieldConfig(controller: GraphingController, own?: object) {
  const others = () => controller.getAllItemModels().filter((item) => item !== own);
  const read = (item: ItemModel) => (item.type === 'expression' ? item.latex : '');
  return {
    autoOperatorNames: getAutoOperators(),
    findFunction: (letters: string) => findFunction(letters, others().map(read)),
    isDefined: (name: string) => others().some((item) => isDefinedIn(item, name, own)),
  };
}

/** Whether a row or a heading defines a name, also one with blanks around the sign. */
function isDefinedIn(item: ItemModel, name: string, own?: object): boolean {
  if (item.type === 'table') {
    return item.columnModels.some((column) => column !== own && column.latex === name);
  }
  if (item.type !== 'expression' || !item.latex.startsWith(name)) return false;
  return /^(\\space|\s)*(=|\\left\()/.test(item.latex.slice(name.length));
}
