/** The menu of an image. */
import './image-options-view.css';
import { isPotentiallyMovable } from '#graphing-calc/models/expression';
import * as Image from '#graphing-calc/models/image';
import { pictureStyle } from '#lib/coerce-url';
import { For, If } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import { CircularIconView } from '../circular-icon-view';
import { ImageUploadView } from '../image-upload-view';
import { ItemPartView } from '../item-part-view';

/**
 * The opacity tiles, the checkboxes and the upload each dispatch one action with the image's id
 * and then read the result back from the model. The view itself remembers nothing but the last
 * picture it prepared.
 */
export class ImageOptionsView extends ItemPartView<Image.ImageModel> {
  /**
   * Undefined at first, so the first address counts as new and `_lastPicture` is set before it is
   * returned. The two fields must change together.
   */
  private _lastAddress: string | undefined;
  private _lastPicture!: string;

  template() {
    const { controller } = this;
    // Taken out of the controller and called on its own, so `s` must work without `this`.
    const { s } = controller;
    const heading = () => s('graphing-calculator-heading-image-opacity');
    return (
      <div class="lmr-image-options-menu lmr-options-menu">
        <div class="lmr-triangle" />
        <div class="lmr-menu-section">
          <div class="lmr-title" role="heading" aria-level="2">
            {heading}
          </div>
          <For each={() => controller.getImageOpacities()}>
            <div class="lmr-image-opacities" role="group" aria-label={heading}>
              {(opacity: string) => this._renderOpacity(opacity)}
            </div>
          </For>
        </div>
        <div
          class="lmr-menu-section lmr-menu-checkboxes"
          role="group"
          aria-label={() => s('graphing-calculator-narration-image-styles')}
        >
          {this._renderStyles()}
        </div>
      </div>
    );
  }

  /**
   * Draws the image itself in the circle at the tile's opacity, with a check on the one in use.
   * The opacity stays text for comparing and dispatching and becomes a number only for drawing.
   */
  private _renderOpacity(opacity: string) {
    return (
      <div
        class="lmr-image-opacity"
        role="button"
        tabindex="0"
        handleevent="true"
        aria-label={`opacity: ${opacity}`}
        aria-pressed={() => this.isOpacitySelected(opacity)}
        onTap={() => this.onSelectOpacity(opacity)}
      >
        <CircularIconView
          iconType={() => (this.isOpacitySelected(opacity) ? 'check' : 'none')}
          backgroundImage={() => this.getBackgroundImage()}
          backgroundOpacity={Number(opacity)}
        />
      </div>
    );
  }

  /**
   * The array gives the order on the page. Each optional entry has its own condition, so one can
   * come or go without touching the others; only the box for the background is there in every
   * case.
   */
  private _renderStyles() {
    const { controller, id, model } = this;
    return [
      this._renderCheckbox({
        label: 'graphing-calculator-button-place-image-behind-graphs',
        // The label says 'behind' while the model stores `foreground`, so the value is turned
        // round here and back again in `onToggleForeground`.
        isChecked: () => !model.foreground,
        onChange: (checked) => this.onToggleForeground(checked),
      }),
      <If predicate={() => this.shouldShowClickable()}>
        {() =>
          this._renderCheckbox({
            label: 'graphing-calculator-button-clickable',
            // Uses the same property and action as the menu of expressions; only the condition for
            // showing the box differs.
            isChecked: () => model.clickableInfo.enabled,
            onChange: (value) =>
              controller.dispatch({ type: 'set-clickableinfo-prop', id, prop: 'enabled', value }),
          })
        }
      </If>,
      <If predicate={() => Image.canConvertToDraggableImage(model)}>
        {() => (
          <div
            class="lmr-btn lmr-make-draggable"
            role="button"
            tabindex="0"
            onTap={() => this.makeDraggable()}
          >
            {() => controller.s('graphing-calculator-button-make-draggable')}
          </div>
        )}
      </If>,
      <If predicate={() => this.shouldShowDraggableCheckbox()}>
        {() =>
          this._renderCheckbox({
            label: 'graphing-calculator-button-draggable',
            isChecked: () => Image.isActuallyDraggable(model),
            onChange: () => this.onToggleDraggable(),
          })
        }
      </If>,
      <If predicate={() => controller.areImagesEnabled()}>{() => this._renderUpload()}</If>,
    ];
  }

  /**
   * One label serves as the visible text and as the name for screen readers. It is a function, so
   * the message is fetched when it is needed.
   */
  private _renderCheckbox(box: {
    label: string;
    isChecked: () => boolean;
    onChange: (checked: boolean) => void;
  }) {
    const label = () => this.controller.s(box.label);
    return (
      <Checkbox checked={box.isChecked} onChange={box.onChange} ariaLabel={label}>
        {label}
      </Checkbox>
    );
  }

  /**
   * The location names the button by the image's id, and the chosen files go on to `insertFiles`.
   */
  private _renderUpload() {
    const label = () => this.controller.s('graphing-calculator-button-change-image');
    return (
      <ImageUploadView
        controller={this.props.controller}
        ariaLabel={label}
        location={() => ({ type: 'change-image-btn', id: this.id })}
        onFileChange={(files) => this.insertFiles(files)}
      >
        <div class="lmr-change-image">{label}</div>
      </ImageUploadView>
    );
  }

  onSelectOpacity(opacity: string) {
    this.controller.dispatch({ type: 'set-image-opacity', id: this.id, opacity });
  }

  isOpacitySelected(opacity: string): boolean {
    // Compares texts, so '0.50' would not mark a tile for '0.5'.
    return this.model.opacity === opacity;
  }

  /** Long addresses are read only when they are new. */
  getBackgroundImage(): string {
    const { image_url: address } = this.model;
    // Each opacity tile asks for the same picture, so `pictureStyle` runs once for all of them. A
    // changed address replaces the stored pair.
    if (address !== this._lastAddress) {
      this._lastAddress = address;
      this._lastPicture = pictureStyle(address);
    }
    return this._lastPicture;
  }

  /**
   * A checked box arrives as true and sends `foreground: false`.
   */
  onToggleForeground(isBehindGraphs: boolean) {
    const { controller, id } = this;
    controller.dispatch({ type: 'set-image-in-foreground', id, foreground: !isBehindGraphs });
  }

  /**
   * Depends on the controller alone, whereas the menu of expressions also asks whether the item
   * allows it.
   */
  shouldShowClickable(): boolean {
    return this.controller.canAuthorClickableObjects();
  }

  makeDraggable() {
    this.controller.dispatch({ type: 'convert-image-to-draggable', id: this.id });
  }

  /** The image moves with the point that is its centre. */
  shouldShowDraggableCheckbox(): boolean {
    // The result is undefined when the centre refers to no such point. The checkbox then stays
    // away, as it does for a point whose coordinates cannot be dragged.
    const point = Image.getCenterExternalReferencedModel(this.model);
    return point !== undefined && isPotentiallyMovable(point);
  }

  onToggleDraggable() {
    const { controller, id, model } = this;
    controller.dispatch({ type: 'set-image-draggable', id, draggable: !model.draggable });
  }

  /**
   * Hands the files on unread and replaces the picture of this item, since the action carries its
   * id; no new image is added from here.
   */
  insertFiles(files: Iterable<File>) {
    this.controller.dispatch({ type: 'change-image', id: this.id, files });
  }
}
