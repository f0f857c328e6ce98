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
import { readAmounts } from '#main/pasted-numbers';
import type { Origin } from '#main/pasted-rows';
import { site } from '#settings';

const host = escapeForRegex(site.domain);
const graphLink = new RegExp(`^\\s*https?://([a-z0-9]*\\.)?${host}(:\\d+)?/calculator/.`, 'i');

const useAsItIs: StateFilter = (state, done) => done(undefined, state);

interface Paste {
  controller: GraphingController;
  text: string;
  origin: Origin;
  /** The one that has the focus. */
  field: MathField | undefined;
  /** What the focus is in: "expression", "table" and others. */
  place: string | undefined;
}

/** Does with a paste what its content is good for. */
type Use = () => void;

/** Comes after the field in which the user pastes, which takes the text unless the event is ended. */
export function handlePaste(controller: GraphingController, event: ClipboardEvent) {
  const text = getClipboardData(event);
  const use = asPictures(controller, event) ?? (text && findUse(controller, event, text));
  if (!use) return;
  event.stopPropagation();
  event.preventDefault();
  use();
}

function findUse(
  controller: GraphingController,
  event: ClipboardEvent,
  text: string,
): Use | undefined {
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
  // Text from a formula has a decimal point in any language.
  const signs = holdsLatex(event) ? undefined : getSigns(controller);
  const paste = {
    controller,
    text,
    origin: { isSpreadsheet: isFromTable(event), signs },
    field: MathFieldView.getFocusedMathField(),
    place: controller.getFocusLocation()?.type,
  };
  // Each finds one kind of content, or none.
  return asNumber(paste) ?? asTable(paste) ?? asLines(paste);
}

/**
 * A single number. Amid a formula "1,234" may be two, unless it comes from a cell. A field for one number takes a
 * decimal comma in any language.
 */
function asNumber({ text, origin, field, place }: Paste): Use | undefined {
  if (!field) return undefined;
  const isCell = place !== 'expression' || origin.isSpreadsheet;
  const mayBeNumber = origin.signs && field.latex() === '';
  const value = isCell
    ? getValue(text, { ...origin, isSpreadsheet: true })
    : mayBeNumber && getNumber(text, origin);
  return value ? () => write(field, value) : undefined;
}

/** Cells, in a table also a single column or row. */
function asTable({ controller, text, origin, field, place }: Paste): Use | undefined {
  const isWanted = controller.getGraphSettings().config.getProperty('pasteTableData');
  const cells = place === 'table' ? getCells(text, origin) : isWanted && parse(text, origin);
  if (!cells) return undefined;
  // By itself, a text such as 10-5 is math unless it comes from a cell.
  const mayBeMath = !origin.isSpreadsheet && cells.flat().length === 1;
  const data = (mayBeMath ? cells : cells.map(readAmounts)).map((column) => column.map(writeCell));
  const [cell, ...others] = data.flat();
  if (!field || others.length > 0) return () => controller.dispatch({ type: 'paste-table', data });
  // A lone dash is no missing value, but the sign that a keyboard lacks.
  return cell === '' ? undefined : () => write(field, cell);
}

/** A list of numbers for the focused row, or several rows. */
function asLines({ controller, text, origin, field, place }: Paste): Use | undefined {
  const lines = getExpressions(MathFieldInterface.formulaLines(text), origin);
  if (!lines) return undefined;
  const [{ content: latex, numberList }] = lines;
  if (numberList && field) return () => writeList(field, latex);
  if (numberList && place === 'expression') {
    return () => controller.dispatch({ type: 'append-number-list', latex });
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
 * Photos and screenshots. Systems may add the names of copied files as text, while spreadsheets add a picture to
 * the cells.
 */
function asPictures(controller: GraphingController, event: ClipboardEvent): Use | undefined {
  const data = event.clipboardData;
  const files = [...(data?.files ?? [])];
  const texts = data?.getData('text/plain').match(/[^\r\n]+/g) ?? [];
  const areNames = texts.every((text) => files.some(({ name }) => text.endsWith(name)));
  if (files.length === 0 || !areNames || !controller.areImagesEnabled()) return undefined;
  return () => controller.dispatch({ type: 'new-images', files });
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
const writeCell = (cell: string) => (isNumber(cell) ? cell : MathFieldInterface.readPasted(cell));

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
