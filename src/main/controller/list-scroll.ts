/**
 * The one place that scrolls the list.
 *
 * Actions ask with `showItem` for what shall be in view; a row that gets the selection or the focus
 * need not ask. While the views are updated, what the user sees stays where it is, although rows above
 * it may change their height. Then the list scrolls until the row shows with some room around it, and
 * does so again until the rows around it have their true height.
 *
 * A row that the user presses stays under the pointer: the next press would hit another one.
 */
import { deepEqual } from '#core/lib/deep-equal';
import { getExppanelElt, getRowRect } from '#expressions/measure-expressions';
import type TableView from '#expressions/table-view';
import { showItem } from '#graphing-calc/actions/list-operations';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { type FocusLocation, getFocusedItem, type TableCell } from '#graphing-calc/models/focus';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import { scrollVisible } from '#scroll_helpers';
import { getLastPressed } from '#touchtracking';
import type { Action } from './actions';

/** What shows above and below a row, and around a part of one, in pixels. */
const MARGIN_OF_ROW = 90;
const MARGIN_OF_PART = 60;
/** It may leave the view. */
const SPACE_ABOVE_FORMULA = 4;
/** So far the tab that hides the keypad rises over the list. */
const HEIGHT_OF_TAB = 40;

export interface ItemToShow {
  item: ItemModel;
  /** In a table; its focused cell unless given. */
  cell?: TableCell;
}

/** To be called after the action itself. */
export function showNewSelection(
  controller: GraphingController,
  selectedBefore: ItemModel | undefined,
  focusBefore: FocusLocation | undefined,
) {
  // What another finger selects on the paper would come under the dragged row.
  if (controller.isDragDropActive()) return;
  const selected = controller.getSelectedItem();
  const { focusLocation } = controller;
  const isNewFocus = focusLocation !== undefined && !deepEqual(focusLocation, focusBefore);
  const isFocusMoved = isNewFocus && getFocusedItem(controller) === selected;
  if (selected?.guid !== selectedBefore?.guid || isFocusMoved) showItem(controller, selected);
}

/** Folds a long table, unless a pressed row below it would move as the list cannot scroll back so far. */
export function foldTable(controller: GraphingController, table: Table.TableModel) {
  Table.setExpanded(table, false);
  const folded = Table.getCollapsedRange(table);
  if (!folded) return;
  const pressed = findPressedItem(controller) ?? table;
  if (pressed === table && !controller.focusLocation) showItem(controller, table);
  if (pressed.index <= table.index) return;
  // A line in their place tells how many rows are folded.
  const hiddenRows = folded.max - folded.min - 1;
  const view = table.lmrView as Partial<TableView> | undefined;
  const height = hiddenRows * (view?.getRowHeight?.() ?? 0);
  const panel = getExppanelElt(controller);
  if (panel && height > panel.scrollTop) Table.setExpanded(table, true);
}

/** Updates the views, and then scrolls the list to what has been asked for. */
export function updateViewsInPlace(controller: GraphingController, action: Action) {
  if (!controller.rootElt) {
    controller.updateViews();
    return;
  }
  const shown = controller.itemToShow ?? findAnsweredRow(controller, action);
  const pressed = findPressedItem(controller);
  const before = shown && measure(controller, shown);
  const settle = holdInPlace(controller, pressed);
  controller.updateViews();
  settle();
  const after = shown && measure(controller, shown);
  if (!after || !controller.isListVisible()) return;

  if (!controller.itemToShow) {
    const wasInView = before && before.top >= 0 && before.top < before.room;
    if (!wasInView || isSamePlace(before, after)) return;
    controller.itemToShow = shown;
  }
  // What opens below a pressed row may be out of view, the row itself may not.
  const isPressed = pressed === shown.item;
  if (isPressed && before && isInView(before) && isInView({ ...after, height: before.height })) {
    controller.itemToShow = undefined;
  } else {
    scrollVisible(after.element, after.panel, pressed ? measureTab(controller) : after.margin);
    if (controller.isKeypadOpen()) showBelow(controller, shown);
  }
}

/** Above the keypad the answer below a formula shows, too, as far as the formula stays in view. */
function showBelow(controller: GraphingController, shown: ItemToShow) {
  const place = measure(controller, shown);
  if (!place || shown.item.type === 'table') return;
  const { panel, top, end, room } = place;
  panel.scrollTop += Math.max(0, Math.min(end - room, top + SPACE_ABOVE_FORMULA));
}

/** The row in which the user pressed something, and used no key since. */
function findPressedItem(controller: GraphingController): ItemModel | undefined {
  const chain = getLastPressed();
  if (!controller.rootElt || !chain.includes(controller.rootElt)) return undefined;
  // The row itself may have been built anew since. When its place has gone, too, the item is another one.
  const place = chain.find(
    (node) => node instanceof Element && node.matches('.lmr-template-expressioneach'),
  );
  const row = place?.isConnected && place.firstChild;
  return row ? controller.getItemModel((row as Element).getAttribute('expr-id')!) : undefined;
}

/** An answer of the engine may open a footer below the selected row, or a slider above it. */
function findAnsweredRow(controller: GraphingController, action: Action): ItemToShow | undefined {
  const item = controller.getSelectedItem();
  if (!item || action.type !== 'on-evaluator-changes') return undefined;
  const above = controller.getItemModelByIndex(item.index - 1);
  const isAnswered = item.id in action.changes || (above && above.id in action.changes);
  return isAnswered ? { item } : undefined;
}

/** Where something stands in the panel of the list, in pixels. */
interface Place {
  element: Element;
  panel: HTMLElement;
  /** What shall show around the element. */
  margin: number;
  top: number;
  height: number;
  /** The lower edge of the whole row. */
  end: number;
  /** The height of the panel that nothing covers. */
  room: number;
}

const isSamePlace = (a: Place, b: Place) =>
  a.top === b.top && a.height === b.height && a.end === b.end;
const isInView = ({ top, height, room }: Place) => top > -1 && top + height < room + 1;

function measure(controller: GraphingController, { item, cell }: ItemToShow): Place | undefined {
  const row = item.lmrView?.findRootNode();
  const panel = getExppanelElt(controller);
  if (!row || !panel) return undefined;
  const { top: panelTop, height: panelHeight } = panel.getBoundingClientRect();
  // For a moment the list reaches below the keypad that comes.
  const covered = Number.parseFloat(getComputedStyle(panel).paddingBottom);
  const room = panelHeight - covered - measureTab(controller);
  const part = findPart(item, cell) ?? (row.offsetHeight > room && findPartInUse(row));
  const element = part || row;
  const { top, height } = element.getBoundingClientRect();
  const margin = part ? MARGIN_OF_PART : MARGIN_OF_ROW;
  const end = row.getBoundingClientRect().bottom - panelTop;
  return { element, panel, margin, top: top - panelTop, height, end, room };
}

/** Beside a low list the tab covers nothing of it. */
function measureTab(controller: GraphingController): number {
  const isOverList =
    controller.isKeypadOpen() && controller.canMinimizeKeypad() && !controller.isListLow();
  return isOverList ? HEIGHT_OF_TAB : 0;
}

function findPart(item: ItemModel, cell: TableCell | undefined): Element | undefined {
  if (item.type !== 'table') return undefined;
  const shownCell = cell ?? Table.getSelectedCell(item);
  // Out of view, a placeholder stands for the table.
  return shownCell && (item.lmrView as Partial<TableView>).findRow?.(shownCell.row);
}

/** What has the focus, else the number at the start of the row. */
function findPartInUse(row: HTMLElement): Element | null {
  const focused = document.activeElement;
  if (!focused || !row.contains(focused)) return row.querySelector('.lmr-num');
  return focused.closest('.lmr-mf') ?? focused;
}

/**
 * Keeps a row in its place while rows above it change their height, as placeholders do when their rows
 * are built: the pressed one, else the first one in view. Call it before an update; what it returns
 * belongs after it.
 */
function holdInPlace(controller: GraphingController, pressed: ItemModel | undefined): () => void {
  const panel = getExppanelElt(controller);
  if (!panel || controller.isDragDropActive()) return () => {};
  const measureTop = (row: ItemModel) => getRowRect(row).top - panel.getBoundingClientRect().top;
  const isInView = (row: ItemModel) => {
    const top = measureTop(row);
    return top < panel.clientHeight && top + getRowRect(row).height > 0;
  };
  const item =
    pressed?.lmrView && isInView(pressed)
      ? pressed
      : panel.scrollTop > 0 && controller.getFirstFullyVisibleItem();
  if (!item) return () => {};
  const top = measureTop(item);
  return () => {
    const shift = item.lmrView && panel.isConnected ? measureTop(item) - top : 0;
    if (shift !== 0) panel.scrollTop += shift;
  };
}
