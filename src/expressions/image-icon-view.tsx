/** The picture of an image in its tab. A tap hides the image on the graph paper. */
import type { ImageModel } from '#graphing-calc/models/image';
import { SwitchUnion } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import { isOnSelectionColor } from './abstract-item-view';
import { CircularIconView } from './circular-icon-view';
import { MenuIconView } from './menu-icon-view';

/**
 * The first two are load states passed through unchanged; the other three are told apart only once
 * the picture is loaded.
 */
type Face = 'loading' | 'failed' | 'error' | 'image' | 'hidden';

export default class ImageIconView extends MenuIconView<ImageModel> {
  template() {
    return (
      <div class="lmr-expression-icon-container lmr-image-icon-container">
        {SwitchUnion(() => this.typeOfIcon(), {
          error: () => (
            <TooltippedError
              error={() => this.model.error ?? ''}
              isWhite={() => this.isSelected()}
              gravity="se"
            />
          ),
          failed: () => <span />,
          loading: () => <CircularIconView iconType="loading" />,
          image: () => this._renderButton('background'),
          hidden: () => this._renderButton('hidden'),
        })}
      </div>
    );
  }

  /**
   * Both faces put their button at the same focus location, so the focus can pass from one to the
   * other when a tap swaps them.
   */
  private _renderButton(iconType: 'background' | 'hidden') {
    return this.renderButton(
      { type: 'image-icon', id: this.id },
      <CircularIconView
        iconType={iconType}
        backgroundImage={() => this.model.image_url}
        backgroundOpacity={1}
        whiteIcon={() => this.isSelected()}
      />,
    );
  }

  /**
   * The order of the checks is the order of precedence. A loaded image with an error shows 'error'
   * even when it is also hidden, and an error found while the picture still loads waits behind
   * 'loading'.
   */
  typeOfIcon(): Face {
    const { error, loadStatus, shouldGraph } = this.model;
    if (loadStatus !== 'loaded') return loadStatus;
    // Blind users find the error in a line of its own.
    if (error && this.controller.getBrailleMode() === 'none') return 'error';
    // In a braille mode an image with an error gets here too, so its icon stays a button that can
    // be tapped.
    return shouldGraph ? 'image' : 'hidden';
  }

  isSelected(): boolean {
    return isOnSelectionColor(this.controller, this.model);
  }

  /**
   * The message names what the next tap will do, not the present state: a hidden image gives
   * `show`.
   */
  protected getTapMessage(): string {
    return `graphing-calculator-narration-${this.model.hidden ? 'show' : 'hide'}-image`;
  }

  /**
   * The toggle replaces the button by the one of the other face. The focus is set after it, to the
   * location that both share, so that it ends on the button now shown.
   */
  protected onPlainTap() {
    const { controller, id } = this;
    controller.dispatch({ type: 'toggle-item-hidden', id });
    controller.dispatch({ type: 'set-focus-location', location: { type: 'image-icon', id } });
  }

  protected getMenu(focusFirstOption: boolean) {
    return { type: 'image', model: this.model, focusFirstOption } as const;
  }
}
