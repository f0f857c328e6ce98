/** What the list of one calculator holds. */
import type { ItemModel } from '../abstract-item';
import type { ExpressionModel } from '../expression';
import type { FocusLocation } from '../focus';
import type { HelperExpressionModel } from '../helper-expression';
import type { ImageModel } from '../image';
import type { ModelController } from '../model-controller';
import type { TableColumnModel } from '../table';

export interface ListModel {
  controller: ModelController;
  /** In the order shown. The members of a folder follow it directly. */
  __itemModelArray: ItemModel[];
  __itemIdToModel: Map<string, ItemModel>;
  /** Statements that the host reads the values of; they are never shown. */
  __helperIdToModel: Map<string, HelperExpressionModel>;
  __anyDependsOnRandomSeed: boolean;
  /** Ids in the order in which graphs are drawn; a table stands as its columns. */
  drawOrder: string[];
  /** The place in the cycle of colours for new items. */
  colorIdx: number;
  /** What the host learns about every item; replaced by a new record on every answer. */
  expressionAnalysis: Record<string, ItemAnalysis>;
  /** The number that the next shown item would get; 1 while nothing is shown. */
  nextDisplayIndex: number;
  selectedItem?: ItemModel;
  dragState?: ListDragState;
  openItemMenu?: ItemMenu;
}

/** The one open menu of item options. */
export type ItemMenu = {
  /** Set when the keyboard opened the menu. */
  focusFirstOption?: boolean;
  previousFocusLocation?: FocusLocation;
} & (
  | { type: 'expression' | 'slider'; model: ExpressionModel }
  | { type: 'image'; model: ImageModel }
  | { type: 'table-column'; model: TableColumnModel }
);

export interface ItemAnalysis {
  isGraphable: boolean;
  isError: boolean;
  errorMessage?: string;
  evaluation?: { type: 'Number'; value: number } | { type: 'ListOfNumber'; value: number[] };
  /** The row shows the value. */
  evaluationDisplayed?: boolean;
}

/** Rows that the user is dragging through the list; lengths in pixels. */
export interface ListDragState {
  firstItemId: string;
  numberOfItems: number;
  /** The folder was collapsed for the drag and opens again after it. */
  expandFolder: boolean;
  grabOffset: number;
  mouseY: number;
  itemTop: number;
}
