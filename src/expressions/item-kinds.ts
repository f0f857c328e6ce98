/** What people see of each kind of item: its row, and its entry in the menu that adds items. */
import type { ItemType } from '#core/graphing-calc/json/state';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ViewClass } from '#lmrview';
import type { AbstractItemView } from './abstract-item-view';
import { ExpressionView } from './expression_view';
import FolderView from './folder-view';
import ImageView from './image-view';
import SimulationView from './simulation-view';
import TableView from './table-view';
import TextView from './text_view';

interface ItemKind<Type> {
  View: ViewClass<AbstractItemView<Extract<ItemModel, { type: Type }>>>;
  /** In the ids of its texts: `…-narration-add-NAME` and `…-label-NAME-lowercase`. */
  name: string;
  icon: string;
}

export const itemKinds: { [Type in ItemType]: ItemKind<Type> } = {
  expression: { View: ExpressionView, name: 'expression', icon: 'lmr-icon-new-expression' },
  text: { View: TextView, name: 'note', icon: 'lmr-icon-new-text' },
  table: { View: TableView, name: 'table', icon: 'lmr-icon-new-table' },
  folder: { View: FolderView, name: 'folder', icon: 'lmr-icon-new-folder' },
  image: { View: ImageView, name: 'image', icon: 'lmr-icon-new-image' },
  simulation: { View: SimulationView, name: 'simulation', icon: 'lmr-icon-new-folder' },
};
