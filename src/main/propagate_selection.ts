/** Tells the graph paper which graph belongs to the selected item, so that it stands out. */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { getSelectedCell } from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';

interface SelectingGrapher {
  select(id: string | undefined): void;
}

/** A table is drawn as its columns, and a collapsed folder stands for the member that it hides. */
export function getSelectedId(item: ItemModel | undefined): string | undefined {
  if (item?.type === 'folder') return item.selectedHiddenChild?.id;
  if (item?.type !== 'table') return item?.id;
  const cell = getSelectedCell(item);
  return cell && item.columnModels[cell.column]?.id;
}

/** Gives the id for the next call. */
export function propagateSelection(
  controller: GraphingController,
  grapher: SelectingGrapher,
  lastId: string | undefined,
): string | undefined {
  const id = getSelectedId(controller.getSelectedItem());
  if (id !== lastId) grapher.select(id);
  return id;
}
