/**
 * Drags rows of the list to another place.
 *
 * The dragged row floats under the pointer. After every action the rows in view are measured, and
 * as soon as the floating row covers half of another one, the items change places in the list
 * itself; the drop only ends the drag.
 *
 * A row below the last one of a folder belongs to the folder while its upper edge is still on it. An
 * empty folder has only its title for that: what counts there is the pointer.
 */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ListDragState } from '#graphing-calc/models/list';
import { requestAnimationFrame } from '#lib/animation-frame';
import type GraphingController from '#main/controller';
import { followFinger } from '#touchtracking';
import {
  getDragContainerHeight,
  getExpListHeight,
  getExppanelElt,
  getExppanelScrolledTop,
  getRenderedItems,
  getRowRect,
} from './measure-expressions';

/** Where everything is during a drag, in pixels from the top of the window. */
export interface DragMeasurement {
  dragState: ListDragState;
  floatingPreviewRect: { top: number; bottom: number; height: number };
  /** The other rows from the first to the last one in view, in the order of the list. */
  visibleRects: { id: string; rect: { top: number; bottom: number } }[];
}

interface DropPlace {
  dragState: ListDragState;
  newIndex: number;
  /** An empty text stands for none. */
  folderId: string;
}

/** A dragged row that is so near to where it came from is still there, and one so near to a folder is on it. */
const TOLERANCE = 10;
/** The panel scrolls when the pointer is that near to its bottom, or beyond an edge. */
const SCROLLING_MARGIN = 30;
/** The height of a panel that scrolls as far per frame as the pointer is outside. */
const REFERENCE_HEIGHT = 900;

export class DragDropExpressions {
  active = false;
  mouseY = 0;
  updateScrollScheduled = false;
  private _origin?: Omit<DropPlace, 'dragState'>;
  /** Until then it may be a slow press. */
  private _isMoved = false;
  private _unfollow?: () => void;

  constructor(readonly controller: GraphingController) {}

  startDragging(mouseY: number, finger?: number) {
    this.active = true;
    this.mouseY = mouseY;
    this._origin = undefined;
    this._isMoved = false;
    this._unfollow = followFinger(finger, {
      move: ({ clientY }) => {
        this.mouseY = clientY;
        this.controller.dispatch({ type: 'update-dragdrop', mouseY: clientY });
      },
      end: (_, event) => {
        this.stop();
        // A button by which the row was dragged is not pressed, one that was pressed slowly is.
        if (this._isMoved) event.preventTap();
      },
    });
  }

  stop() {
    this.active = false;
    this._unfollow?.();
    this.controller.dispatch({ type: 'stop-dragdrop' });
  }

  /** Where the dragged item belongs now; nothing while the list cannot be measured. */
  applyDrag(): DropPlace | undefined {
    const { controller } = this;
    const { dragState } = controller.listModel;
    const dragged = dragState && controller.getItemModel(dragState.firstItemId);
    if (!dragState || !dragged?.lmrView) return undefined;
    this.scheduleUpdateScroll();
    const { index } = dragged;
    this._origin ??= { newIndex: index, folderId: getFolderId(dragged) ?? '' };
    const way = dragState.mouseY - dragState.grabOffset - getRowRect(dragged).top;
    const isHeld = index === this._origin.newIndex && Math.abs(way) <= TOLERANCE;
    this._isMoved ||= !isHeld;
    const measurement = this.measureDOM(dragState);
    if (!measurement) return undefined;
    const place = isHeld ? this._origin : this._findPlace(dragged, measurement);
    return place && { dragState: measurement.dragState, ...place };
  }

  measureDOM(dragState: ListDragState): DragMeasurement | undefined {
    const { controller } = this;
    const listTop = getExppanelScrolledTop(controller);
    const listHeight = getExpListHeight(controller);
    const first = controller.findFirstVisibleItem();
    const last = controller.findLastVisibleItem();
    if (listTop === undefined || listHeight === undefined || !first || !last) return undefined;

    const visibleRects = getRenderedItems(controller)
      .filter(({ id, index }) => {
        const isInView = first.index <= index && index <= last.index;
        return isInView && id !== dragState.firstItemId;
      })
      .map((item) => ({ id: item.id, rect: getRowRect(item) }));
    if (visibleRects.length === 0) return undefined;

    const height = getDragContainerHeight(controller);
    const top = dragState.mouseY - dragState.grabOffset + 2;
    const itemTop = Math.max(-height / 2, Math.min(top - listTop, listHeight - height));
    return {
      dragState: { ...dragState, itemTop },
      floatingPreviewRect: { top, bottom: top + height, height },
      visibleRects,
    };
  }

  private _findPlace(
    dragged: ItemModel,
    measurement: DragMeasurement,
  ): Omit<DropPlace, 'dragState'> | undefined {
    const { controller } = this;
    const { index } = dragged;
    const placeInEmptyFolder = this._findPlaceInEmptyFolder(dragged, measurement);
    if (placeInEmptyFolder) return placeInEmptyFolder;
    const newIndex = this._findNewIndex(index, measurement);
    if (newIndex === undefined) return undefined;

    const upper = controller.getItemModelByIndex(newIndex > index ? newIndex : newIndex - 1);
    const lower = controller.getItemModelByIndex(newIndex < index ? newIndex : newIndex + 1);
    const folderId = getFolderId(upper);
    if (!folderId) return { newIndex, folderId: '' };
    const isInside = getFolderId(lower) === folderId;
    // Folders do not nest.
    if (dragged.type === 'folder') return { newIndex: isInside ? index : newIndex, folderId: '' };
    const joins = isInside || this.isPreviewTopContainedInFolder(measurement, folderId);
    return { newIndex, folderId: joins ? folderId : '' };
  }

  /** An open folder without other rows takes in what is dropped on it, also where it was before it made way. */
  private _findPlaceInEmptyFolder(
    dragged: ItemModel,
    { dragState: { mouseY }, floatingPreviewRect: { height }, visibleRects }: DragMeasurement,
  ): Omit<DropPlace, 'dragState'> | undefined {
    if (dragged.type === 'folder') return undefined;
    const { controller } = this;
    const { index } = dragged;
    const { newIndex: start, folderId: ownFolder } = this._origin!;
    for (const { id, rect } of visibleRects) {
      const folder = controller.getItemModel(id);
      if (folder?.type !== 'folder' || folder.collapsed || id === ownFolder) continue;
      if (controller.getNumberOfItemsInFolder(id) > (dragged.folderId === id ? 1 : 0)) continue;
      const isAbove = folder.index < index;
      const wasAbove = isAbove ? folder.index < start : folder.index <= start;
      let y = mouseY;
      if (isAbove && !wasAbove) y -= height;
      if (wasAbove && !isAbove) y += height;
      // From below a row covers the folder before the pointer is there, and needs room to get above it.
      if (wasAbove) y -= TOLERANCE;
      if (rect.top <= y && y <= rect.bottom) {
        return { newIndex: isAbove ? folder.index + 1 : folder.index, folderId: id };
      }
    }
    return undefined;
  }

  /** Nothing when the page still shows an item that is gone. */
  private _findNewIndex(
    index: number,
    { floatingPreviewRect: { top, bottom }, visibleRects }: DragMeasurement,
  ): number | undefined {
    const { controller } = this;
    let newIndex = index;
    for (const { id, rect } of visibleRects) {
      const item = controller.getItemModel(id);
      if (!item) return undefined;
      const middle = (rect.top + rect.bottom) / 2;
      if (item.index < index && top < middle) return item.index;
      if (item.index > index && bottom > middle) {
        const isCollapsed = item.type === 'folder' && item.collapsed;
        newIndex = item.index + (isCollapsed ? controller.getNumberOfItemsInFolder(id) : 0);
      }
    }
    return newIndex;
  }

  /** Tells whether an item dropped at the end of the folder belongs to it. */
  isPreviewTopContainedInFolder(
    { floatingPreviewRect: { top }, visibleRects }: DragMeasurement,
    folderId: string,
  ): boolean {
    return visibleRects.some(({ id, rect }) => {
      const item = this.controller.getItemModel(id);
      if (!item || getFolderId(item) !== folderId) return false;
      return rect.top <= top && top <= rect.bottom + this._getReach(item);
    });
  }

  /** How far below a row of a folder what is dropped there still belongs to the folder. */
  private _getReach(row: ItemModel): number {
    const { newIndex: start, folderId: ownFolder } = this._origin!;
    // Who only changes places with the next row stays inside, or outside.
    if (getFolderId(row) === ownFolder) return TOLERANCE;
    if (row.index < start) return -TOLERANCE;
    // The folder itself makes way for what is dropped on it from above, and then stands right above.
    return row.type === 'folder' ? TOLERANCE : 0;
  }

  scheduleUpdateScroll() {
    if (this.updateScrollScheduled) return;
    this.updateScrollScheduled = true;
    requestAnimationFrame(() => {
      this.updateScrollScheduled = false;
      this.updateScroll();
    });
  }

  /** Faster the farther out the pointer is. */
  updateScroll() {
    const panel = getExppanelElt(this.controller);
    if (!this.active || !panel) return;
    const { top, bottom, height } = panel.getBoundingClientRect();
    const above = Math.min(0, this.mouseY - top);
    const below = this.mouseY - bottom + SCROLLING_MARGIN;
    const amount = (Math.max(above, below) * height) / REFERENCE_HEIGHT;
    if (amount !== 0) panel.scrollTop += amount;
  }
}

/** A folder counts as its own first row. */
function getFolderId(item: ItemModel | undefined): string | undefined {
  return item?.type === 'folder' ? item.id : item?.folderId;
}
