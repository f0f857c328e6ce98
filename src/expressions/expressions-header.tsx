/** The bar over the list: adding items, undoing, editing the list and hiding it. */
import './expressions-header.css';
import type { FocusLocation } from '#graphing-calc/models/focus';
import { Tooltip } from '#lib/tooltip';
import type { Gravity } from '#lib/tooltip-view';
import { Class, If, IfElse } from '#lmrview';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { AddExpressionView } from './add_expression_view';

/**
 * Both props are functions, so the view can ask for the present value whenever it updates.
 */
interface HeaderProps {
  controller: () => GraphingController;
  /**
   * While true, the bar carries the class lmr-expressions-scrolled.
   */
  expsScrolled: () => boolean;
}

/**
 * The edit button and the done button both register under this location. They replace each other,
 * so focus given to the location lands on whichever of the two is present.
 */
const editListToggle: FocusLocation = { type: 'edit-list-toggle' };

/**
 * Keeps nothing but the controller: what is shown is read from it, and each button changes it by
 * dispatching an action.
 */
export class ExpressionsHeader extends Class<HeaderProps> {
  controller!: GraphingController;

  /**
   * The controller has to be stored before the template or a predicate runs, as they all read it
   * from the instance.
   */
  override init() {
    this.controller = this.props.controller();
  }

  /**
   * Conditions are passed as functions, so a change of mode swaps the buttons without building the
   * bar again. In edit-list mode the left group loses the menu button and the add button and gains
   * the clear button, and the right group shows Done in place of the edit and hide buttons. Undo
   * and redo stay in both modes, and so does the randomize button when something depends on the
   * seed.
   */
  template() {
    const { controller } = this;
    return (
      <div
        class={() => ({
          'lmr-expression-top-bar': true,
          'lmr-expressions-scrolled': this.props.expsScrolled(),
        })}
        style={() => ({
          background: controller.hasBackgroundColor()
            ? controller.getPillboxBackgroundColor()
            : undefined,
        })}
        role="toolbar"
        aria-label={() => controller.s('graphing-calculator-narration-expression-bar')}
        onTapStart={(event) => this.clearSelectionOnMobile(event)}
      >
        <div class="lmr-left-buttons">
          <If predicate={() => this.showHamburger()}>{() => this._renderDrawerButton()}</If>
          <If predicate={() => !controller.isInEditListMode()}>
            {() => <AddExpressionView controller={this.props.controller} />}
          </If>
          <If predicate={() => this.showRerandomize()}>{() => this._renderRandomizeButton()}</If>
          <If predicate={() => controller.isInEditListMode()}>{() => this._renderClearButton()}</If>
        </div>
        <div class="lmr-center-buttons">
          {this._renderHistoryButton('undo', () => controller.canUndo())}
          {this._renderHistoryButton('redo', () => controller.canRedo())}
        </div>
        <div class="lmr-right-buttons">
          {IfElse(() => controller.isInEditListMode(), {
            // Both branches lead to toggleEditListMode, which flips the mode it finds, so neither
            // has to say which way to go.
            true: () => this._renderDoneButton(),
            false: () => this._renderEditButton(),
          })}
          <If predicate={() => !controller.isInEditListMode() && controller.isGrapherEnabled()}>
            {() => this._renderHideButton()}
          </If>
        </div>
      </div>
    );
  }

  // What is shown

  showHamburger(): boolean {
    const { controller } = this;
    const isOn = controller.getGraphSettings().config.getProperty('showHamburger');
    // All three conditions must hold. Boolean turns a property that was not set into false, so the
    // button appears just where the configuration asks for it.
    return Boolean(isOn) && !controller.isInEditListMode() && !controller.isNarrow();
  }

  /**
   * There is no test of the mode here, so the button can stand beside the clear button while the
   * list is being edited.
   */
  showRerandomize(): boolean {
    return this.controller.anyItemDependsOnRandomSeed();
  }

  /** Beside the graph paper the bar is at the top, where a tip has no room above it. */
  private _getGravity(): Gravity {
    return this.controller.isNarrow() ? 'n' : 's';
  }

  private _renderDrawerButton() {
    // Both functions are called without the controller in front of them, so they must not depend
    // on being called as its methods.
    const { s, dispatch } = this.controller;
    return (
      <div
        class="lmr-icon-btn lmr-action-opendrawer lmr-tooltip lmr-in-api-action-opendrawer"
        role="button"
        tabindex="0"
        handleevent="true"
        tooltip={() => s('graphing-calculator-label-open-graph-tooltip')}
        aria-label={() => s('graphing-calculator-narration-open-graph')}
        onTap={() => dispatch({ type: 'open-drawer' })}
      >
        <i class="lmr-icon-hamburger" aria-hidden="true" />
      </div>
    );
  }

  private _renderRandomizeButton() {
    const { s, dispatch } = this.controller;
    // One function feeds both the tooltip and the aria-label, which keeps the visible and the
    // spoken text the same.
    const label = () => s('graphing-calculator-label-randomize-tooltip');
    return (
      <Tooltip tooltip={label} gravity={() => this._getGravity()}>
        <div
          class="lmr-icon-btn"
          role="button"
          tabindex="0"
          handleevent="true"
          aria-label={label}
          onTap={() => dispatch({ type: 're-randomize' })}
        >
          <i class="lmr-icon-randomize" aria-hidden="true" />
        </div>
      </Tooltip>
    );
  }

  /**
   * The choice follows hasDefaultState and is made anew when that changes, even while the button
   * is visible. With a default state the button reads Reset and dispatches reset-graph; without
   * one it reads Delete All and dispatches clear-graph.
   */
  private _renderClearButton() {
    const { controller } = this;
    return IfElse(() => controller.hasDefaultState(), {
      true: () => (
        <div
          class="lmr-btn-red lmr-action-reset"
          role="button"
          tabindex="0"
          onTap={() => controller.dispatch({ type: 'reset-graph' })}
        >
          {() => controller.s('graphing-calculator-button-reset-graph')}
        </div>
      ),
      false: () => (
        <div
          class="lmr-btn-red lmr-action-clearall"
          role="button"
          tabindex="0"
          onTap={() => controller.dispatch({ type: 'clear-graph' })}
        >
          {() => controller.s('graphing-calculator-button-clear-graph')}
        </div>
      ),
    });
  }

  /**
   * The type is used in the text keys, the class, the icon and the action, so all of these names
   * have to agree. For 'undo' they are graphing-calculator-label-undo-tooltip, lmr-action-undo,
   * lmr-icon-undo and an action of type 'undo'. While isPossible yields false, the button is
   * greyed, leaves the Tab order with tabindex -1 and shows no tooltip.
   */
  private _renderHistoryButton(type: 'undo' | 'redo', isPossible: () => boolean) {
    const { s, dispatch } = this.controller;
    return (
      <Tooltip
        tooltip={() => s(`graphing-calculator-label-${type}-tooltip`)}
        gravity={() => this._getGravity()}
        disabled={() => !isPossible()}
      >
        <div
          class={() => ({
            'lmr-icon-btn': true,
            'lmr-do-not-blur': true,
            [`lmr-action-${type}`]: true,
            'lmr-disabled': !isPossible(),
          })}
          role="button"
          tabindex={() => (isPossible() ? 0 : -1)}
          aria-disabled={() => !isPossible()}
          aria-label={() => s(`graphing-calculator-narration-${type}`)}
          onTap={() => dispatch({ type })}
        >
          <i class={`lmr-icon-${type}`} aria-hidden="true" />
        </div>
      </Tooltip>
    );
  }

  /**
   * The button consists of an icon alone, so its aria-label is what names it to a screen reader.
   */
  private _renderEditButton() {
    const { controller } = this;
    return (
      <Tooltip
        tooltip={() => controller.s('graphing-calculator-label-edit-list-tooltip')}
        gravity={() => this._getGravity()}
      >
        <div
          class="lmr-icon-btn lmr-action-toggle-edit"
          role="button"
          tabindex="0"
          handleevent="true"
          aria-label={() => controller.s('graphing-calculator-narration-edit-expression-list')}
          onTap={(event) => this.toggleEditListMode(event)}
          manageFocus={this.const(manageFocusHelper({ controller, location: editListToggle }))}
        >
          <i class="lmr-icon-settings" aria-hidden="true" />
        </div>
      </Tooltip>
    );
  }

  /**
   * Takes the place of the edit button, with the same handler and the same focus location. Its
   * visible text names it, so it needs neither a tooltip nor an aria-label.
   */
  private _renderDoneButton() {
    const { controller } = this;
    return (
      <div
        class="lmr-btn-blue lmr-action-toggle-edit lmr-do-not-blur"
        role="button"
        tabindex="0"
        handleevent="true"
        onTap={(event) => this.toggleEditListMode(event)}
        manageFocus={this.const(manageFocusHelper({ controller, location: editListToggle }))}
      >
        {() => controller.s('graphing-calculator-button-done')}
      </div>
    );
  }

  /**
   * The button is removed together with the list, so after a key press the action asks for the
   * focus to go to the icon that shows the list again. After a mouse click or a touch
   * focusShowIcon is false. The tooltip extends to the left in both layouts, because the button
   * stands in the right group.
   */
  private _renderHideButton() {
    const { controller } = this;
    const label = () => controller.s('graphing-calculator-label-hide-expression-list-tooltip');
    return (
      <Tooltip tooltip={label} gravity={() => (controller.isNarrow() ? 'nw' : 'sw')}>
        <div
          class={() => ({
            'lmr-icon-btn': true,
            'lmr-resize-list-btn': true,
            'lmr-action-hideexpressions': true,
            'lmr-rotated': controller.isNarrow(),
          })}
          role="button"
          tabindex="0"
          aria-label={label}
          onTap={({ device }) =>
            controller.dispatch({
              type: 'hide-expressions-list',
              focusShowIcon: device === 'keyboard',
            })
          }
          manageFocus={this.const(
            manageFocusHelper({ controller, location: { type: 'hide-expression-list-btn' } }),
          )}
        >
          <i class="lmr-icon-hide" aria-hidden="true" />
        </div>
      </Tooltip>
    );
  }

  // Events

  /** Buttons with work of their own for the selected row claim their taps. */
  clearSelectionOnMobile(event: TapEvent) {
    // The event arrives here from the buttons inside the bar as well, and wasHandled tells whether
    // one of them has claimed it. The device is not tested, so a mouse click on the bar ends the
    // selection too.
    if (!event.wasHandled()) this.controller.dispatch({ type: 'set-none-selected' });
  }

  /**
   * Serves both the edit and the done button: the new mode is the opposite of the one in force at
   * the tap.
   */
  toggleEditListMode({ device }: TapEvent) {
    const { controller } = this;
    controller.dispatch({
      type: 'set-edit-list-mode',
      isEditListMode: !controller.isInEditListMode(),
      focusExpressionList: false,
    });
    // The pressed button has just been exchanged for the other one, which would leave a keyboard
    // user without focus. This comes after the change of mode, so that the new button receives it.
    // Other devices do not move the focus here.
    if (device === 'keyboard') {
      controller.dispatch({ type: 'set-focus-location', location: editListToggle });
    }
  }
}
