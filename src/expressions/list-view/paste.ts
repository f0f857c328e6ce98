/** Makes more of a paste into the list than text in the focused field, where there is more in it. */
import type { ItemState } from '#core/graphing-calc/json/state';
import { isNumber } from '#geometry/math/isNumber';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { alert } from '#lib/aria';
import { getClipboardData } from '#lib/get-clipboard-data';
import { escapeForRegex } from '#lib/latex-search-helpers';
import { holdsLatex, isFromTable, type MathField, MathFieldInterface } from '#lib/math-field';
import { getMathspeakFromText } from '#lib/mathspeak';
import { getFocusedBrailleElement } from '#lmrview-helpers/math-field-braille-wrapper';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import { getCells, getExpressions, getNumber, getValue, parse } from '#main/data_helpers';
import { getSigns } from '#main/decimal-sign';
import { loadGraphFromLink, type StateFilter } from '#main/load-graph-from-link';
import { type Origin, withoutArithmetic } from '#main/pasted-numbers';
import { site } from '#settings';

const host = escapeForRegex(site.domain);
const graphLink = new RegExp(`^\\s*https?://([A-Za-z0-9]*\\.)?${host}(:\\d+)?/calculator/.`);

const useAsItIs: StateFilter = (state, done) => done(undefined, state);

/** Comes after the field in which the user pastes, which takes the text unless the event is ended. */
export function handlePaste(controller: GraphingController, event: ClipboardEvent) {
  const text = getClipboardData(event);
  const run = text && findUse(controller, text, findOrigin(controller, event));
  if (!run) return;
  event.stopPropagation();
  event.preventDefault();
  run();
}

/** Text from a formula has a decimal point in any language. */
function findOrigin(controller: GraphingController, event: ClipboardEvent): Origin {
  return {
    isSpreadsheet: isFromTable(event),
    signs: holdsLatex(event) ? undefined : getSigns(controller),
  };
}

/** The first that applies. */
function findUse(
  controller: GraphingController,
  text: string,
  origin: Origin,
): (() => void) | undefined {
  const { config } = controller.getGraphSettings();
  const selected = controller.getSelectedItem();
  const isLink = config.getProperty('pasteGraphLink') && graphLink.test(text);
  if (isLink && selected && isNewFolder(controller, selected)) {
    return () => loadGraphFromLink(controller, text, 'inject', useAsItIs);
  }
  if (isWriting(selected)) return undefined;
  if (isLink) {
    const filter = config.getProperty('pasteGraphLinkCallback') ?? useAsItIs;
    return () => loadGraphFromLink(controller, text, 'set-state', filter);
  }
  const focus = controller.getFocusLocation();
  const field = MathFieldView.getFocusedMathField();
  const value = field && readValue(field, focus?.type === 'expression', text, origin);
  if (field && value) return () => write(field, value);
  const isTable = focus?.type === 'table' || config.getProperty('pasteTableData');
  const data = isTable && (focus?.type === 'table' ? getCells(text, origin) : parse(text, origin));
  if (data) {
    const columns = data.map((column) => column.map(readCell));
    const [cell, ...others] = columns.flat();
    if (field && others.length === 0) {
      // A lone dash is no missing value, but the sign that a keyboard lacks.
      return cell === '' ? undefined : () => write(field, cell);
    }
    return () => controller.dispatch({ type: 'paste-table', data: columns });
  }
  const lines = getExpressions(MathFieldInterface.formulaLines(text), origin);
  if (!lines) return undefined;
  const [first] = lines;
  if (first.numberList && field) return () => writeList(field, first.content);
  if (first.numberList && focus?.type === 'expression') {
    return () => controller.dispatch({ type: 'append-number-list', latex: first.content });
  }
  return () => {
    const expressions = lines.map(
      ({ content }): ItemState => ({
        type: 'expression',
        id: controller.generateId(),
        latex: MathFieldInterface.readPasted(content),
      }),
    );
    controller.dispatch({ type: 'insert-several-expressions', expressions });
  };
}

/**
 * The number that a text is. Amid a formula "1,234" may be two, unless it comes from a cell. A field for one
 * number takes a decimal comma in any language.
 */
function readValue(
  field: MathField,
  isFormula: boolean,
  text: string,
  origin: Origin,
): string | undefined {
  if (!isFormula || origin.isSpreadsheet) {
    return getValue(text, { ...origin, isSpreadsheet: true });
  }
  return origin.signs && field.latex() === '' ? getNumber(text, origin) : undefined;
}

/** At the cursor, over what is selected. */
function write(field: MathField, latex: string) {
  field.write(latex);
  alert(getMathspeakFromText(`\`${latex}\``));
  MathFieldView.simulateUserChangedLatex(field);
}

/** Between brackets that the user has typed already, only what stands in them. */
function writeList(field: MathField, latex: string) {
  const isInBrackets = field.getCursor()?.('\ue000').includes('\\left[\ue000\\right]');
  write(field, isInBrackets ? latex.slice('\\left['.length, -'\\right]'.length) : latex);
}

/** Behind a number, there may be more math. */
function readCell(cell: string, _index: number, column: string[]): string {
  if (isNumber(cell)) return cell;
  return MathFieldInterface.readPasted(column.length > 1 ? withoutArithmetic(cell) : cell);
}

function isNewFolder(controller: GraphingController, item: ItemModel): boolean {
  return (
    item.type === 'folder' &&
    item.title === '' &&
    controller.getNumberOfItemsInFolder(item.id) === 0
  );
}

/** The user writes prose, not math. */
function isWriting(selected: ItemModel | undefined): boolean {
  if (selected?.type === 'text' || selected?.type === 'folder') return true;
  const isInput = document.activeElement?.matches('input, textarea');
  return Boolean(isInput) && !MathFieldView.getFocusedMathField() && !getFocusedBrailleElement();
}
