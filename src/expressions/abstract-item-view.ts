/** What the rows of all kinds of items have in common. */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { TapEvent } from '#touchtracking';
import { type ItemPartProps, ItemPartView } from './item-part-view';

interface RowProps {
  /** The row floats under the pointer while the item's own row is hidden. */
  isDragCopy: () => boolean;
  /** A press on the tab at the left edge, which may become a drag. */
  onDragPending: (event: TapEvent) => void;
}

export type ItemViewProps<Model extends ItemModel = ItemModel> = ItemPartProps<Model> & RowProps;

export abstract class AbstractItemView<Model extends ItemModel = ItemModel> extends ItemPartView<
  Model,
  RowProps
> {
  private _isFirstRender!: boolean;
  private _isDragCopy!: boolean;

  override init() {
    super.init();
    this._isFirstRender = true;
    this._isDragCopy = this.props.isDragCopy();
  }

  /** The controller measures rows through their models. */
  override didMount() {
    if (!this._isDragCopy) this.model.lmrView = this;
    this._isFirstRender = false;
  }

  override willUnmount() {
    if (!this._isDragCopy) this.model.lmrView = undefined;
  }

  isFirstRender(): boolean {
    return this._isFirstRender;
  }

  /** What comes while the user works fades in; what was there from the start does not. */
  getFooterClass(): string {
    const fading = this._isFirstRender ? '' : ' lmr-fadein-bottom';
    return `lmr-expression-bottom${fading} lmr-indent-in-folder`;
  }

  /** The mouse selects by pressing, a finger by letting go: it may have begun to scroll. */
  onMouseSelect(event: TapEvent) {
    if (!claimSelectingTap(event)) return;
    if (this.controller.isInEditListMode()) this.exitEditListMode();
    else this.controller.dispatch({ type: 'set-selected-id', id: this.id });
  }

  onDelete() {
    this.controller.dispatch({
      type: 'delete-item-and-animate-out',
      id: this.id,
      setFocusAfterDelete: !this.controller.isInEditListMode(),
    });
  }

  onDragPending(event: TapEvent) {
    this.props.onDragPending(event);
  }

  exitEditListMode() {
    this.controller.dispatch({
      type: 'set-edit-list-mode',
      isEditListMode: false,
      focusExpressionList: true,
    });
  }
}

/** Whether the event is the one of its gesture that selects, and nothing inside has taken it. */
export function claimSelectingTap(event: TapEvent): boolean {
  if (event.type === 'lmr-tap' && event.device === 'mouse') return false;
  if (event.type === 'lmr-tapstart' && event.device === 'touch') return false;
  if (event.wasHandled()) return false;
  event.handle();
  return true;
}
