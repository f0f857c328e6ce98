/** What the rows of all kinds of items have in common: a tab with the number, and the content beside it. */
import './item-row.css';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { getMissingVariablesForItem } from '#graphing-calc/models/list';
import type { ElementAttributes } from '#lmrview';
import type GraphingController from '#main/controller';
import type { TapEvent } from '#touchtracking';
import { ExpressionEditActions } from './expression-edit-actions';
import { ItemPartView } from './item-part-view';

interface RowProps {
  /** The row floats under the pointer while the item's own row is hidden. */
  isDragCopy: () => boolean;
  /** A press on the tab at the left edge, which may become a drag. */
  onDragPending: (event: TapEvent) => void;
}

type Children = ElementAttributes['children'];

interface RowParts {
  /** Of the root element, beside those of all rows. */
  classes: () => Record<string, boolean>;
  main: Children;
  /** What stands below the first line. */
  footers?: Children;
  tab: Children;
  tabClasses?: string;
}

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

  protected renderRow({ classes, main, footers, tab, tabClasses }: RowParts) {
    return (
      <div
        class={() => ({ ...this.getRowClasses(), ...classes() })}
        expr-id={this.id}
        onTapStart={(event) => this.onMouseSelect(event)}
        onTap={(event) => this.onMouseSelect(event)}
      >
        <div class="lmr-fade-container">
          <div class="lmr-main">{main}</div>
          {this.renderDeleteButton()}
          {footers}
        </div>
        {this.renderTab(tab, tabClasses)}
        {this.renderEditActions()}
      </div>
    );
  }

  protected getRowClasses(): Record<string, boolean> {
    const { controller, id, model } = this;
    return {
      'lmr-do-not-blur': true,
      'lmr-expressionitem': true,
      'lmr-inFolder': 'folderId' in model && Boolean(model.folderId),
      'lmr-selected': isShownAsSelected(controller, model),
      'lmr-dragging': controller.isItemBeingDragged(id),
    };
  }

  protected renderDeleteButton() {
    return (
      <i
        class="lmr-icon-remove lmr-top-level-delete"
        handleevent="true"
        onTap={() =>
          this.controller.dispatch({
            type: 'delete-item-and-animate-out',
            id: this.id,
            setFocusAfterDelete: !this.controller.isInEditListMode(),
          })
        }
      />
    );
  }

  /** The tab at the left edge, by which the row is dragged. */
  protected renderTab(content: Children, moreClasses = '') {
    return (
      <span
        class={`lmr-tab lmr-action-drag ${moreClasses}`}
        handleevent="true"
        tapboundary="true"
        disablescroll="true"
        style="touch-action:none"
        onTapStart={this.props.onDragPending}
      >
        <span class="lmr-num">{() => this.model.displayIndex}</span>
        {content}
      </span>
    );
  }

  /** The buttons that cover the row while the list is edited. */
  protected renderEditActions() {
    return <ExpressionEditActions controller={this.props.controller} id={() => this.id} />;
  }

  /** In a braille mode, where the icon does not tell of errors. */
  protected renderBrailleError(error: () => string) {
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

  /** Whether the item uses variables that can still become sliders. */
  protected shouldShowSliderPrompt(): boolean {
    return this.controller.areSlidersEnabled() && getMissingVariablesForItem(this.model).length > 0;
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

/** The math of an expression cannot be typed into while the list is edited. */
function isShownAsSelected(controller: GraphingController, { id, type }: ItemModel): boolean {
  const isLocked = type === 'expression' && controller.isInEditListMode();
  return controller.isItemSelected(id) && !isLocked;
}

/** Whether the tab of the item has the colour of the selection, on which icons are white. */
export function isOnSelectionColor(controller: GraphingController, model: ItemModel): boolean {
  return isShownAsSelected(controller, model) || controller.isItemBeingDragged(model.id);
}
