/*
 * Draws a row with a number to drag it by and an icon to delete it, and nothing of the item's
 * content. Selecting, dragging and deleting are passed on to methods that come from
 * AbstractItemView, while the classes are computed from the controller's state.
 */
import './expression_view.css';
import { AbstractItemView } from './abstract-item-view';

/** The row of an item that this list can only count, move and delete. */
export class PlainItemView extends AbstractItemView {
  /**
   * Not every model has a folderId, hence the test with "in". The mark for a selected row is left
   * out while the list is edited.
   */
  template() {
    const { controller, id, model } = this;
    return (
      <div
        class={() => ({
          'lmr-do-not-blur': true,
          'lmr-expressionitem': true,
          'lmr-inFolder': 'folderId' in model && model.folderId !== '',
          'lmr-selected': controller.isItemSelected(id) && !controller.isInEditListMode(),
          'lmr-dragging': controller.isItemBeingDragged(id),
        })}
        expr-id={id}
      >
        <div
          class="lmr-fade-container"
          onTapStart={(event) => this.onMouseSelect(event)}
          onTap={(event) => this.onMouseSelect(event)}
        >
          <i
            class="lmr-icon-remove lmr-top-level-delete"
            handleevent="true"
            onTap={() => this.onDelete()}
          />
        </div>
        <span
          class="lmr-tab lmr-action-drag"
          handleevent="true"
          tapboundary="true"
          disablescroll="true"
          style="touch-action:none"
          onTapStart={(event) => this.onDragPending(event)}
        >
          <span class="lmr-num">{() => model.displayIndex}</span>
        </span>
      </div>
    );
  }

  /**
   * Has its counterpart in willUnmount; keep the two calls paired.
   */
  override didMount() {
    this.onItemViewMounted();
  }

  override willUnmount() {
    this.onItemViewUnmounted();
  }
}
