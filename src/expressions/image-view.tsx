/** The row of an image: its name, and the numbers that place the picture on the graph paper. */
import './image-view.css';
import type { ImageModel } from '#graphing-calc/models/image';
import { If, SwitchUnion } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import { AbstractItemView, claimSelectingTap } from './abstract-item-view';
import { ClickableImageInfoView } from './clickable_image_info_view';
import ImageIconView from './image-icon-view';
import { type ImageLocation, ImageMathInput, type InputName } from './image-view/math-input';
import PromptSliderView from './promptslider_view';
import SmartTextarea from './smart_textarea';

/**
 * The order in which labels and fields are laid out, with the angle between width and height. The
 * name is not among them because it has a text field of its own.
 */
const inputNames: readonly InputName[] = ['center', 'width', 'angle', 'height', 'opacity'];

/**
 * The load status decides what the row holds: a message with a retry button, or the name and the
 * number fields. Footers and icon are decided apart from it, each by its own predicate. Nothing is
 * changed here directly: inputs dispatch actions, and the functions in the template read the model
 * again.
 */
export default class ImageView extends AbstractItemView<ImageModel> {
  template() {
    const { controller, model } = this.props;
    return this.renderRow({
      // No focus counts as 'name', so `lmr-input-focused` is set only for the number fields:
      // `undefined` and 'name' give false, 'width' gives true.
      classes: () => ({
        'lmr-expressionimage': true,
        'lmr-input-focused': (this.getFocusedInput() ?? 'name') !== 'name',
      }),
      main: SwitchUnion(() => this.model.loadStatus, {
        // Loading and failure share one layout and differ in class and message, so the retry
        // button is also there while the picture still loads.
        loading: () =>
          this._renderUnloaded('lmr-image-loading', 'graphing-calculator-text-loading-image'),
        failed: () =>
          this._renderUnloaded(
            'lmr-image-failed',
            'graphing-calculator-error-failed-to-load-image',
          ),
        loaded: () => this._renderLoaded(),
      }),
      footers: [
        <If predicate={() => this.shouldShowClickableProperties()}>
          {() => <ClickableImageInfoView controller={controller} model={model} />}
        </If>,
        <If predicate={() => this.shouldShowBrailleError()}>
          {() => (
            <div class={this.getFooterClass()}>
              {this.renderBrailleError(() => this.model.error ?? '')}
            </div>
          )}
        </If>,
        <If predicate={() => this.shouldShowSliderPrompt()}>
          {() => (
            <div class={this.getFooterClass()}>
              <PromptSliderView controller={controller} model={model} />
            </div>
          )}
        </If>,
      ],
      tab: (
        <div class="lmr-tab-interior lmr-action-icon-mouse">
          <ImageIconView controller={controller} model={model} />
        </div>
      ),
      tabClasses: 'lmr-action-icon-touch',
    });
  }

  /**
   * The texts are read inside functions, so they are looked up again when they change. The retry
   * names the image by its id alone.
   */
  private _renderUnloaded(className: string, message: string) {
    const { controller } = this;
    return (
      <div class={className}>
        {() => controller.s(message)}{' '}
        <span
          role="button"
          tabindex="0"
          class="lmr-retry-loading-image"
          handleevent="true"
          onTap={() => controller.dispatch({ type: 'image-retry-loading', id: this.id })}
        >
          {() => controller.s('graphing-calculator-button-load-image-retry')}
        </span>
      </div>
    );
  }

  /**
   * Each name yields a label and a field side by side, which fill the grid in pairs. All fields
   * ask the same `getFocusedInput`, so at most one of them is drawn as focused.
   */
  private _renderLoaded() {
    const { controller, id, model } = this;
    return (
      <div class="lmr-image-loaded">
        <SmartTextarea
          controller={this.props.controller}
          location={{ type: 'image', id, location: 'name' }}
          text={() => model.name}
          placeholder={() => controller.s('graphing-calculator-text-image-enter-note-placeholder')}
          onInput={(name) => controller.dispatch({ type: 'set-image-name', id, name })}
        />
        <div class="lmr-do-blur lmr-image-input-grid" handleevent="true">
          {inputNames.map((name) => [
            <span class="lmr-image-input-name">
              {() => controller.s(`graphing-calculator-label-image-${name}`)}
            </span>,
            <ImageMathInput
              name={name}
              controller={this.props.controller}
              model={this.props.model}
              focusedInput={() => this.getFocusedInput()}
            />,
          ])}
        </div>
      </div>
    );
  }

  /**
   * The id is compared because every image has the same kinds of locations: a focused width in
   * another image must not light up the width here. The focus on the icon has the type
   * 'image-icon' and gives `undefined` too.
   */
  getFocusedInput(): ImageLocation | undefined {
    const focus = this.controller.getFocusLocation();
    return focus?.type === 'image' && focus.id === this.id ? focus.location : undefined;
  }

  /** Images can be worked on while the list is edited. */
  override onMouseSelect(event: TapEvent) {
    // A tap that is not claimed leaves the selection as it is.
    if (!claimSelectingTap(event)) return;
    this.controller.dispatch({ type: 'set-selected-id', id: this.id });
  }

  /**
   * Both are needed: the permission of the calculator and the switch of this image, which its
   * options menu sets.
   */
  shouldShowClickableProperties(): boolean {
    return this.controller.canAuthorClickableObjects() && this.model.clickableInfo.enabled;
  }

  /**
   * The counterpart of the icon, which shows the error only when the braille mode is 'none'. Here
   * the load status plays no part, so the line can also stand below an image that is not loaded.
   */
  shouldShowBrailleError(): boolean {
    return this.controller.getBrailleMode() !== 'none' && this.model.error !== undefined;
  }
}
