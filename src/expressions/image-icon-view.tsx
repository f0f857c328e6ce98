/** The picture of an image in its tab. A tap hides the image on the graph paper. */
import type { ImageModel } from '#graphing-calc/models/image';
import { pictureStyle } from '#lib/coerce-url';
import { Class, SwitchUnion } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { CircularIconView } from './circular-icon-view';

interface ImageIconProps {
  controller: () => GraphingController;
  model: () => ImageModel;
}

type Face = 'loading' | 'failed' | 'error' | 'image' | 'hidden';

export default class ImageIconView extends Class<ImageIconProps> {
  controller!: GraphingController;
  model!: ImageModel;
  id!: string;
  private _lastAddress: string | undefined;
  private _lastPicture!: string;

  override init() {
    this.controller = this.props.controller();
    this.model = this.props.model();
    this.id = this.model.id;
  }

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

  private _renderButton(iconType: 'background' | 'hidden') {
    const { controller, id } = this;
    return (
      <div
        class="lmr-circular-icon-container"
        role="button"
        tabindex="0"
        model-id={id}
        aria-label={() => this.getIconAriaLabel()}
        onTap={(event) => this._onTap(event)}
        onLongHold={(event) => this._onLongHold(event)}
        manageFocus={this.const(
          manageFocusHelper({ controller, location: { type: 'image-icon', id } }),
        )}
      >
        <CircularIconView
          iconType={iconType}
          backgroundImage={() => this.getBackgroundImage()}
          backgroundOpacity={1}
          whiteIcon={() => this.isSelected()}
        />
      </div>
    );
  }

  typeOfIcon(): Face {
    const { error, loadStatus, shouldGraph } = this.model;
    if (loadStatus !== 'loaded') return loadStatus;
    // Blind users find the error in a line of its own.
    if (error && this.controller.getBrailleMode() === 'none') return 'error';
    return shouldGraph ? 'image' : 'hidden';
  }

  isSelected(): boolean {
    return this.controller.isItemSelected(this.id) || this.controller.isItemBeingDragged(this.id);
  }

  /** Long addresses are read only when they are new. */
  getBackgroundImage(): string {
    const { image_url: address } = this.model;
    if (address !== this._lastAddress) {
      this._lastAddress = address;
      this._lastPicture = pictureStyle(address);
    }
    return this._lastPicture;
  }

  getIconAriaLabel(): string {
    const { s } = this.controller;
    if (this.myOptionsOpen()) return s('graphing-calculator-narration-hide-options');
    if (this.controller.isInEditListMode()) return s('graphing-calculator-narration-show-options');
    return this.model.hidden
      ? s('graphing-calculator-narration-show-image')
      : s('graphing-calculator-narration-hide-image');
  }

  myOptionsOpen(): boolean {
    return this.controller.getOpenItemMenu()?.model === this.model;
  }

  private _onTap(event: TapEvent) {
    if (event.wasHandled('dragdrop') || event.wasLongheld()) return;
    if (this.myOptionsOpen() || this.controller.isInEditListMode()) this.toggleOptions(event);
    else this.toggleImageShown();
  }

  /** The marks keep the list from taking the hold for the start of a drag, or its end for a tap. */
  private _onLongHold(event: TapEvent) {
    event.handle('lmr-longhold');
    event.handle('lmr-tap');
    this.toggleOptions(event);
  }

  toggleOptions({ device }: TapEvent) {
    this.controller.dispatch({
      type: 'toggle-item-settings-menu',
      menu: { type: 'image', model: this.model, focusFirstOption: device === 'keyboard' },
    });
  }

  toggleImageShown() {
    const { controller, id } = this;
    controller.dispatch({ type: 'toggle-item-hidden', id });
    controller.dispatch({ type: 'set-focus-location', location: { type: 'image-icon', id } });
  }
}
