/**
 * The panel that lists the items of a calculator: its bar, one row an item, and what is dragged.
 *
 * Rows out of view are placeholders of the height that the row last had. The controller decides
 * which rows those are.
 */
import './list-view.css';
import $ from 'jquery';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { getDisplayState } from '#graphing-calc/models/abstract-item';
import { alert } from '#lib/aria';
import conditionalBlur from '#lib/conditional_blur';
import {
  Class,
  For,
  If,
  IfElse,
  type LMRView,
  Switch,
  SwitchUnion,
  type ViewClass,
} from '#lmrview';
import type GraphingController from '#main/controller';
import { followFinger, runAfterPress, type TapEvent } from '#touchtracking';
import type { AbstractItemView } from './abstract-item-view';
import { DragContainerView } from './drag_container_view';
import { ExpListResizer } from './exp-list-resizer';
import { ExpressionSearchBar } from './expression-search-bar';
import { ExpressionsHeader } from './expressions-header';
import { itemKinds } from './item-kinds';
import { ItemSettingsView } from './item-settings-view';
import { keepScrollInside } from './list-view/keep-scroll-inside';
import { handleKeyDown } from './list-view/keyboard';
import { handlePaste } from './list-view/paste';
import { watchForDrag } from './list-view/pending-drag';
import { NewExpressionView } from './new_expression_view';
import { ShellView } from './shell_view';

interface ListProps {
  controller: () => GraphingController;
}

/**
 * Numbers the lists on a page, so that each can remove its own key listener and leave those of the
 * others.
 */
let instanceCount = 0;

export class ExpressionListView extends Class<ListProps> {
  controller!: GraphingController;
  guid!: string;
  /**
   * Present only while the list is drawn. Whoever uses it must allow for a hidden list.
   */
  private _panel: HTMLElement | undefined;
  /** How far the list was scrolled when it was hidden. */
  private _scrollTop!: number;
  /**
   * The mode that was last announced, not the present one; `_announceMode` compares the two.
   */
  private _saysItIsEdited!: boolean;

  override init() {
    this.controller = this.props.controller();
    this._scrollTop = 0;
    this._saysItIsEdited = false;
    this.guid = `listView${instanceCount++}`;
  }

  template() {
    const { controller } = this;
    // The bar and the search bar both get the scroll state as a function, so that they read it
    // afresh at each update.
    const shared = { controller: this.props.controller, expsScrolled: () => this._isScrolled() };
    return (
      <div didMount={() => this._listenToKeys()}>
        <div
          class="lmr-exppanel-outer"
          style={() => this.computeExppanelOuterStyle()}
          onDrop={(event) => this.onDrop(event)}
        >
          <If predicate={() => controller.isFileDraggedOver()}>
            {() => (
              <div class="lmr-drop-image">
                {() => controller.s('graphing-calculator-label-drop-image-here')}
              </div>
            )}
          </If>
          <div
            class={() => ({
              'lmr-exppanel-container': true,
              'lmr-add-shadow': controller.shouldRenderList(),
              'lmr-above-keypad': controller.isKeypadOpen(),
            })}
            style={() => ({
              '--lmr-keypad-height': `${controller.getKeypadHeight()}px`,
              transform: this._getSlide(),
            })}
          >
            <If predicate={() => controller.shouldRenderList() && controller.hasRoomForListBar()}>
              {() => <ExpressionsHeader {...shared} />}
            </If>
            <If predicate={() => controller.getExpressionSearchOpen()}>
              {() => <ExpressionSearchBar {...shared} />}
            </If>
            <If predicate={() => controller.shouldRenderList()}>{() => this._renderPanel()}</If>
          </div>
          <ExpListResizer controller={this.props.controller} />
        </div>
        <ItemSettingsView controller={this.props.controller} />
      </div>
    );
  }

  override didUpdate() {
    this._announceMode();
  }

  override willUnmount() {
    // The listener sits on the document's root and would outlive the view, answering keys for a
    // list that is gone.
    $(document.documentElement).off(`.${this.guid}`);
  }

  private _announceMode() {
    const { controller } = this;
    const isEdited = controller.isInEditListMode();
    // Updates come for many reasons, but only a change of mode is spoken. A list that starts
    // outside the edit mode says nothing at first, as both values are false.
    if (isEdited === this._saysItIsEdited) return;
    this._saysItIsEdited = isEdited;
    alert(controller.s(`graphing-calculator-narration-edit-list-mode-${isEdited ? 'on' : 'off'}`));
  }

  /**
   * Listens at the root of the document, because keys must work on the selected row even when
   * nothing in the list has the focus. The panel is read at each key and may be undefined by then.
   */
  private _listenToKeys() {
    $(document.documentElement).on(`keydown.${this.guid}`, (event) =>
      handleKeyDown(this.controller, this._panel, event),
    );
  }

  private _renderPanel() {
    const { controller } = this;
    return (
      <div
        class={() => ({
          'lmr-exppanel': true,
          'lmr-disable-horizontal-scroll-to-cursor': true,
          'lmr-isDragging': controller.isDragDropActive(),
          'lmr-has-background-color': controller.hasBackgroundColor(),
        })}
        style={() => ({ background: controller.getBackgroundColor() })}
        didMount={(element) => {
          this._panel = element;
          // A new panel starts at the top, so the position saved by `willUnmount` is put back
          // here. On the first mount it is 0.
          element.scrollTop = this._scrollTop;
          keepScrollInside(element);
        }}
        willUnmount={(element) => {
          // Has to happen before the removal: an element outside the page reports 0.
          this._scrollTop = element.scrollTop;
        }}
        didUnmount={() => {
          this._panel = undefined;
        }}
        onPaste={(event) => handlePaste(controller, event)}
        onTapStart={(event) => this.onExppanelTapstart(event)}
      >
        <div
          class="lmr-expressionlist"
          role="complementary"
          aria-label={() => controller.s('graphing-calculator-narration-expression-list')}
        >
          <For each={() => controller.getAllItemModels()} key={({ guid }) => guid}>
            <div>
              {(model: ItemModel) => (
                <span
                  class="lmr-template-expressioneach"
                  onTapStart={(event) => this.onPress(event, model)}
                >
                  {SwitchUnion(() => getDisplayState(model), {
                    // An item can change between the two states many times as the list scrolls.
                    // Its entry in the list stays, as it is keyed by guid, and only the view
                    // inside is exchanged.
                    shell: () => this.makeShellViewForModel(model),
                    render: () => this.makeViewForModel(model),
                  })}
                </span>
              )}
            </div>
          </For>
          <NewExpressionView controller={this.props.controller} />
          <Switch key={() => controller.getDraggedItemId()}>
            {(id: string | undefined) => this._renderDragged(id)}
          </Switch>
          {this._renderBranding()}
        </div>
      </div>
    );
  }

  private _renderDragged(id: string | undefined) {
    // Without a drag there is no id, and the dragged item may also have been deleted meanwhile. In
    // both cases nothing is drawn.
    const model = id === undefined ? undefined : this.controller.getItemModel(id);
    if (!model) return undefined;
    return (
      <DragContainerView controller={this.props.controller}>
        {this.makeViewForModel(model, true)}
      </DragContainerView>
    );
  }

  private _renderBranding() {
    const { controller } = this;
    return (
      <div
        class="lmr-expressions-branding"
        style={() => ({ opacity: controller.isKeypadOpen() ? 0 : 1 })}
      >
        {IfElse(() => controller.canEditOnWeb(), {
          true: () => (
            <div
              class="lmr-edit-branding"
              role="link"
              tabindex="0"
              aria-label={() => controller.s('graphing-calculator-narration-edit-graph-on-lumaro')}
              onTap={() => controller.dispatch({ type: 'open-on-web' })}
            >
              {() => controller.s('graphing-calculator-button-edit-graph-on-lumaro-logo')}
              <i class="lmr-icon-lumaro" aria-hidden="true" />
            </div>
          ),
          false: () => (
            <div class="lmr-noedit-branding">
              <i class="lmr-icon-lumaro" aria-hidden="true" />
            </div>
          ),
        })}
      </div>
    );
  }

  /** Nobody tells of scrolling: the next update notices it. */
  private _isScrolled(): boolean {
    // A hidden list has no panel and counts as not scrolled, whatever `_scrollTop` remembers.
    return this._panel !== undefined && this._panel.scrollTop > 0;
  }

  /**
   * In a narrow layout the list leaves through the bottom, otherwise to the left. The transform is
   * on the container, which stays when its content is taken apart, so the way back can start from
   * there.
   */
  private _getSlide(): string {
    if (this.controller.isListVisible()) return 'none';
    return this.controller.isNarrow() ? 'translate(0, 100%)' : 'translate(-100%, 0)';
  }

  /** A hidden list keeps the box where it would stand: its content slides out of the box. */
  computeExppanelOuterStyle() {
    const { controller } = this;
    const { top, width, height } = controller.computeMajorLayout().list;
    // A hidden list with its top at 600 and a height of 250 gets its box at 350, and the slide by
    // 100% moves the content down to 600. A list whose top is 0 leaves sideways and needs no
    // shift.
    const shift = top > 0 && !controller.isListVisible() ? height : 0;
    return { top: `${top - shift}px`, left: '0px', width: `${width}px`, height: `${height}px` };
  }

  // Rows

  makeViewForModel(model: ItemModel, isDragCopy = false): LMRView {
    // The view takes the models of its own kind only, which is what it is chosen by.
    const View = itemKinds[model.type].View as ViewClass<AbstractItemView>;
    return new View({
      controller: this.props.controller,
      model: () => model,
      // The row passes on just the press; which item it belongs to is bound here.
      onDragPending: (event) => this.onDragPending(event, model.id),
      isDragCopy: () => isDragCopy,
    });
  }

  /**
   * Takes the place of `makeViewForModel` for a row out of view, with the same props, so that
   * either can stand in a row's entry.
   */
  makeShellViewForModel(model: ItemModel): LMRView {
    return new ShellView({
      controller: this.props.controller,
      model: () => model,
      // A placeholder offers nothing to grab, so a press on it never starts a drag.
      onDragPending: () => {},
      isDragCopy: () => false,
    });
  }

  // Events

  onDragPending(event: TapEvent, id: string) {
    // A drag needs a pointer to follow, which a key press does not have.
    if (event.device === 'keyboard') return;
    event.preventDefault();
    conditionalBlur();
    // The press is not yet a drag. `onDragStart` runs only once the pointer has moved far enough
    // or been held long enough, and a plain click ends without it.
    watchForDrag(event, (grabY, mouseY) => this.onDragStart(event, id, grabY, mouseY));
  }

  /** One row at a time. A long hold that opened a menu means something else. */
  onDragStart(event: TapEvent, id: string, grabY: number, mouseY: number) {
    // Asked when the drag would begin and not at the press, since a second finger may have started
    // a drag or the hold may have opened a menu in the meantime.
    if (this.controller.isDragDropActive() || event.wasHandled('lmr-longhold')) return;
    // The identifier goes with the action, so that the drag follows this finger and not another
    // that touches the screen later.
    const finger = event.changedTouches[0].identifier;
    this.controller.dispatch({ type: 'start-dragdrop', id, grabY, mouseY, finger });
  }

  /** Whoever presses a row while it fades out, as it is deleted, means the one that comes in its place. */
  onPress({ changedTouches, target }: TapEvent, model: ItemModel) {
    const { controller } = this;
    // Rows that are not being deleted handle their press themselves. While the list is edited, a
    // press is not meant to lead into a row.
    if (!controller.itemsFadingOut.has(model) || controller.isInEditListMode()) return;
    // The press on the delete button belongs to that button and must not also move the focus.
    if (target.closest('.lmr-top-level-delete')) return;
    const { id } = model;
    const type = 'finish-deleting-item-after-animation';
    // Ends the animation early so that the next row moves up under the finger. The deletion must
    // not choose a focus of its own, as `focusRow` does that.
    controller.dispatch({ type, id, setFocusAfterDelete: false });
    // Kept from the start of the press, because the row is looked up later by this place and not
    // by where the finger was lifted.
    const [{ clientX, clientY, identifier }] = changedTouches;
    const focusRow = () => {
      // Of the rows 1, 2 and 3, with 2 fading out, a press on 2 finds row 3 here, which has taken
      // its place. Below the last row or outside the window there is none, and the focus stays.
      const row = document.elementFromPoint(clientX, clientY)?.closest('[expr-id]');
      if (!row) return;
      controller.dispatch({ type: 'move-focus-to-item', id: row.getAttribute('expr-id')! });
    };
    followFinger(identifier, {
      // A finger that scrolls means no row.
      end: (_, { type }) => type === 'lmr-tapend' && runAfterPress(focusRow),
    });
  }

  onExppanelTapstart({ device, target }: TapEvent) {
    // A target that is gone was replaced by its item, which then has the focus.
    const isBesideItems = target.isConnected && !target.closest('.lmr-expressionitem');
    // A touch beside the rows gives up the focus. A press within a row is left to that row.
    if (device !== 'mouse' && isBesideItems) conditionalBlur();
  }

  onDrop({ dataTransfer }: DragEvent) {
    // `dataTransfer` can be null by its type, and then there is nothing to add.
    if (!this.controller.areImagesEnabled() || !dataTransfer?.files) return;
    this.controller.dispatch({ type: 'new-images', files: dataTransfer.files });
  }
}
