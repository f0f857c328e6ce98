/** The row of an image: its name, and the numbers that place the picture on the graph paper. */
import './image-view.css';
import type { FocusLocation } from '#graphing-calc/models/focus';
import { getMissingVariables, type ImageModel } from '#graphing-calc/models/image';
import { If, SwitchUnion } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import { AbstractItemView, claimSelectingTap } from './abstract-item-view';
import { ClickableImageInfoView } from './clickable_image_info_view';
import ImageIconView from './image-icon-view';
import { type ImageLocation, ImageMathInput, type InputName } from './image-view/math-input';
import {
  getRowClasses,
  renderBrailleError,
  renderDeleteButton,
  renderEditActions,
  renderTab,
} from './item-row';
import PromptSliderView from './promptslider_view';
import SmartTextarea, { type SpecialKey } from './smart_textarea';

const inputNames: readonly InputName[] = ['center', 'width', 'angle', 'height', 'opacity'];

export default class ImageView extends AbstractItemView<ImageModel> {
  template() {
    const { controller, model } = this.props;
    return (
      <div
        class={() => ({
          ...getRowClasses(this),
          'lmr-expressionimage': true,
          'lmr-input-focused': (this.getFocusedInput() ?? 'name') !== 'name',
        })}
        expr-id={this.id}
        onTapStart={(event) => this.onMouseSelect(event)}
        onTap={(event) => this.onMouseSelect(event)}
      >
        <div class="lmr-fade-container">
          <div class="lmr-main">
            {SwitchUnion(() => this.model.loadStatus, {
              loading: () =>
                this._renderUnloaded('lmr-image-loading', 'graphing-calculator-text-loading-image'),
              failed: () =>
                this._renderUnloaded(
                  'lmr-image-failed',
                  'graphing-calculator-error-failed-to-load-image',
                ),
              loaded: () => this._renderLoaded(),
            })}
          </div>
          <span class="lmr-fadeout" />
          {renderDeleteButton(this)}
          <If predicate={() => this.shouldShowClickableProperties()}>
            {() => <ClickableImageInfoView controller={controller} model={model} />}
          </If>
          <If predicate={() => this.shouldShowBrailleError()}>
            {() => (
              <div class={this.getFooterClass()}>
                {renderBrailleError(() => this.model.error ?? '')}
              </div>
            )}
          </If>
          <If predicate={() => this._shouldShowSliderPrompt()}>
            {() => (
              <div class={this.getFooterClass()}>
                <PromptSliderView controller={controller} model={model} />
              </div>
            )}
          </If>
        </div>
        {renderTab(
          this,
          <div class="lmr-tab-interior lmr-action-icon-mouse">
            <ImageIconView controller={controller} model={model} />
          </div>,
          'lmr-action-icon-touch',
        )}
        {renderEditActions(this)}
      </div>
    );
  }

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
          onTap={() => this.onRetryLoad()}
        >
          {() => controller.s('graphing-calculator-button-load-image-retry')}
        </span>
      </div>
    );
  }

  private _renderLoaded() {
    const { controller, model } = this;
    return (
      <div class="lmr-image-loaded">
        <SmartTextarea
          shouldFocus={() => this.getFocusedInput() === 'name'}
          text={() => model.name}
          placeholder={() => controller.s('graphing-calculator-text-image-enter-note-placeholder')}
          showLinks={() => controller.areLinksEnabled()}
          onInput={(text) => this.onNameInput(text)}
          onFocusChange={(focused) => this.onNameFocusChange(focused)}
          onSpecialKey={(key) => this.onNameSpecialKey(key)}
          readonly={false}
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

  getFocusedInput(): ImageLocation | undefined {
    const focus = this.controller.getFocusLocation();
    return focus?.type === 'image' && focus.id === this.id ? focus.location : undefined;
  }

  /** Images can be worked on while the list is edited. */
  override onMouseSelect(event: TapEvent) {
    if (!claimSelectingTap(event)) return;
    this.controller.dispatch({ type: 'set-selected-id', id: this.id });
  }

  onNameInput(name: string) {
    this.controller.dispatch({ type: 'set-image-name', id: this.id, name });
  }

  onNameFocusChange(focused: boolean) {
    const location: FocusLocation = { type: 'image', id: this.id, location: 'name' };
    if (focused) this.controller.dispatch({ type: 'set-focus-location', location });
    else if (this.getFocusedInput() === 'name') {
      this.controller.dispatch({ type: 'blur-focus-location', location });
    }
  }

  onNameSpecialKey(key: SpecialKey) {
    this.controller.dispatch({ type: 'on-special-key-pressed', key });
  }

  onRetryLoad() {
    this.controller.dispatch({ type: 'image-retry-loading', id: this.id });
  }

  shouldShowClickableProperties(): boolean {
    return this.controller.canAuthorClickableObjects() && this.model.clickableInfo.enabled;
  }

  shouldShowBrailleError(): boolean {
    return this.controller.getBrailleMode() !== 'none' && this.model.error !== undefined;
  }

  private _shouldShowSliderPrompt(): boolean {
    return this.controller.areSlidersEnabled() && getMissingVariables(this.model).length > 0;
  }
}
