/**
 * The base of the round icons that show how something is drawn. A tap hides it; a long hold, or a tap
 * while the list is edited, opens its menu.
 */
import type { FocusLocation } from '#graphing-calc/models/focus';
import type { ItemMenu } from '#graphing-calc/models/list';
import type { LMRElement, LMRView } from '#lmrview';
import { manageFocusHelper } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { ItemPartView } from './item-part-view';

export abstract class MenuIconView<Model extends ItemMenu['model']> extends ItemPartView<Model> {
  /** The id of the message for what a tap does. */
  protected abstract getTapMessage(): string;
  protected abstract onPlainTap(): void;
  protected abstract getMenu(focusFirstOption: boolean): ItemMenu;

  protected renderButton(location: FocusLocation, icon: LMRElement | LMRView) {
    return (
      <div
        class="lmr-circular-icon-container"
        role="button"
        tabindex="0"
        aria-label={() => this.getIconAriaLabel()}
        handleevent="true"
        model-id={this.id}
        onTap={(event) => this._onTap(event)}
        onLongHold={(event) => this._onLongHold(event)}
        manageFocus={this.const(manageFocusHelper({ controller: this.controller, location }))}
      >
        {icon}
      </div>
    );
  }

  getIconAriaLabel(): string {
    const { s } = this.controller;
    if (this.myOptionsOpen()) return s('graphing-calculator-narration-hide-options');
    if (this.controller.isInEditListMode()) return s('graphing-calculator-narration-show-options');
    return s(this.getTapMessage());
  }

  myOptionsOpen(): boolean {
    return this.controller.getOpenItemMenu()?.model === this.model;
  }

  toggleOptions({ device }: TapEvent) {
    const menu = this.getMenu(device === 'keyboard');
    this.controller.dispatch({ type: 'toggle-item-settings-menu', menu });
  }

  /** Some icons are mere switches at times. */
  protected hasMenu(): boolean {
    return true;
  }

  private _onTap(event: TapEvent) {
    if (event.wasLongheld()) return;
    // A hand that trembles makes no long hold, but means one.
    const opensMenu = this.hasMenu() && (event.isSlow || this.controller.isInEditListMode());
    if (opensMenu || this.myOptionsOpen()) this.toggleOptions(event);
    else this.onPlainTap();
  }

  /** The marks keep the list from taking the hold for the start of a drag, or its end for a tap. */
  private _onLongHold(event: TapEvent) {
    event.handle('lmr-longhold');
    event.handle('lmr-tap');
    if (this.hasMenu()) this.toggleOptions(event);
  }
}
