/** Makes more of a paste into the list than text in the focused field, where there is more in it. */
import type { ItemState } from '#core/graphing-calc/json/state';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { getClipboardData } from '#lib/get-clipboard-data';
import { escapeForRegex } from '#lib/latex-search-helpers';
import { MathFieldInterface } from '#lib/math-field';
import type GraphingController from '#main/controller';
import { getColumn, getExpressions, parse } from '#main/data_helpers';
import { loadGraphFromLink, type StateFilter } from '#main/load-graph-from-link';
import { site } from '#settings';

const host = escapeForRegex(site.domain);
const graphLink = new RegExp(`^\\s*https?://([A-Za-z0-9]*\\.)?${host}(:\\d+)?/calculator/.`);

const useAsItIs: StateFilter = (state, done) => done(undefined, state);

/** Comes after the field in which the user pastes, which takes the text unless the event is ended. */
export function handlePaste(controller: GraphingController, event: ClipboardEvent) {
  // Web pages write negative numbers with a sign of their own.
  const text = getClipboardData(event)?.replaceAll('−', '-');
  const run = text && findUse(controller, text);
  if (!run) return;
  event.stopPropagation();
  event.preventDefault();
  run();
}

/** The first that applies. */
function findUse(controller: GraphingController, text: string): (() => void) | undefined {
  const { config } = controller.getGraphSettings();
  const selected = controller.getSelectedItem();
  const isLink = config.getProperty('pasteGraphLink') && graphLink.test(text);
  if (isLink && selected && isNewFolder(controller, selected)) {
    return () => loadGraphFromLink(controller, text, 'inject', useAsItIs);
  }
  if (selected && isWriting(controller, selected)) return undefined;
  if (isLink) {
    const filter = config.getProperty('pasteGraphLinkCallback') ?? useAsItIs;
    return () => loadGraphFromLink(controller, text, 'set-state', filter);
  }
  const fill = findCellsToFill(controller, text);
  if (fill) return fill;
  const data = config.getProperty('pasteTableData') ? parse(text) : undefined;
  if (data) return () => controller.dispatch({ type: 'paste-table', data });
  const lines = getExpressions(MathFieldInterface.formulaLines(text));
  if (!lines) return undefined;
  const [first] = lines;
  if (first.numberList) {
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

/** Numbers below each other go into the focused cell of a table and those below it. */
function findCellsToFill(controller: GraphingController, text: string): (() => void) | undefined {
  const focus = controller.getFocusLocation();
  if (focus?.type !== 'table') return undefined;
  const { id: tableId, location } = focus;
  const cell = { ...location, row: Math.max(1, location.row) };
  const table = controller.getItemModel(tableId);
  const isComputed = table?.type === 'table' && table.columnModels[cell.column]?.disabled;
  const values = isComputed ? undefined : getColumn(text);
  return values && (() => controller.dispatch({ type: 'fill-tablecells', tableId, cell, values }));
}

function isNewFolder(controller: GraphingController, item: ItemModel): boolean {
  return (
    item.type === 'folder' &&
    item.title === '' &&
    controller.getNumberOfItemsInFolder(item.id) === 0
  );
}

/** The user writes prose, not math. */
function isWriting(controller: GraphingController, { id, type }: ItemModel): boolean {
  if (type === 'text' || type === 'folder') return true;
  return controller.isFocusLocationFocused({ type: 'image', id, location: 'name' });
}
