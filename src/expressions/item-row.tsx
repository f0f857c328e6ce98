/** What the rows of all kinds of items look like: a tab with the number, and the content beside it. */
import './item-row.css';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ElementAttributes } from '#lmrview';
import type GraphingController from '#main/controller';
import type { AbstractItemView } from './abstract-item-view';
import { ExpressionEditActions } from './expression-edit-actions';

/** The math of an expression cannot be typed into while the list is edited. */
function isShownAsSelected(controller: GraphingController, { id, type }: ItemModel): boolean {
  const isLocked = type === 'expression' && controller.isInEditListMode();
  return controller.isItemSelected(id) && !isLocked;
}

/** Whether the tab of the item has the colour of the selection, on which icons are white. */
export function isOnSelectionColor(controller: GraphingController, model: ItemModel): boolean {
  return isShownAsSelected(controller, model) || controller.isItemBeingDragged(model.id);
}

/** The classes of the row's root element. */
export function getRowClasses<Model extends ItemModel>({
  controller,
  id,
  model,
}: AbstractItemView<Model>): Record<string, boolean> {
  return {
    'lmr-do-not-blur': true,
    'lmr-expressionitem': true,
    'lmr-inFolder': 'folderId' in model && Boolean(model.folderId),
    'lmr-selected': isShownAsSelected(controller, model),
    'lmr-dragging': controller.isItemBeingDragged(id),
  };
}

export function renderDeleteButton<Model extends ItemModel>(view: AbstractItemView<Model>) {
  return (
    <i
      class="lmr-icon-remove lmr-top-level-delete"
      handleevent="true"
      onTap={() => view.onDelete()}
    />
  );
}

/** The tab at the left edge, by which the row is dragged. */
export function renderTab<Model extends ItemModel>(
  view: AbstractItemView<Model>,
  content: ElementAttributes['children'],
  moreClasses = '',
) {
  return (
    <span
      class={`lmr-tab lmr-action-drag ${moreClasses}`}
      handleevent="true"
      tapboundary="true"
      disablescroll="true"
      style="touch-action:none"
      onTapStart={(event) => view.onDragPending(event)}
    >
      <span class="lmr-num">{() => view.model.displayIndex}</span>
      {content}
    </span>
  );
}

/** The buttons that cover the row while the list is edited. */
export function renderEditActions<Model extends ItemModel>(view: AbstractItemView<Model>) {
  return <ExpressionEditActions controller={view.props.controller} id={() => view.id} />;
}

/** In a braille mode, where the icon does not tell of errors. */
export function renderBrailleError(error: () => string) {
  return (
    <div
      class="lmr-expression-braille-error"
      tabindex="0"
      role="note"
      aria-roledescription="error"
      aria-label={error}
    >
      <i class="lmr-icon-error" aria-hidden="true" />
      {error}
    </div>
  );
}
