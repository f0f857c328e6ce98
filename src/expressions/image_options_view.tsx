/** The menu of an image. */
import './image_options_view.css';
import { isPotentiallyMovable } from '#graphing-calc/models/expression';
import * as Image from '#graphing-calc/models/image';
import { For, If } from '#lmrview';
import { renderCheckbox } from '#main/settings-controls';
import { CircularIconView } from './circular-icon-view';
import { ImageUploadView } from './image-upload-view';
import { ItemPartView } from './item-part-view';

/**
 * Every control reads its state from the model and only dispatches an action when it is used, so
 * the menu shows the same values as the fields in the row of the image.
 */
export class ImageOptionsView extends ItemPartView<Image.ImageModel> {
  template() {
    const { controller } = this;
    // One function serves as the visible title and as the label of the group, so the two cannot
    // differ.
    const heading = this.say('graphing-calculator-heading-image-opacity');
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
          aria-label={this.say('graphing-calculator-narration-image-styles')}
        >
          {this._renderStyles()}
        </div>
      </div>
    );
  }

  /**
   * Each choice is the picture itself, drawn at the opacity that it would set. The string is
   * turned into a number for the drawing only; the action carries it as it is.
   */
  private _renderOpacity(opacity: string) {
    const { controller, id, model } = this;
    // Compared as text, not as numbers: with a choice of `0.5`, an opacity typed as `0.50` in the
    // row leaves it unpressed.
    const isSelected = () => model.opacity === opacity;
    return (
      <div
        class="lmr-image-opacity"
        role="button"
        tabindex="0"
        handleevent="true"
        aria-label={`opacity: ${opacity}`}
        aria-pressed={isSelected}
        onTap={() => controller.dispatch({ type: 'set-image-opacity', id, opacity })}
      >
        <CircularIconView
          iconType={() => (isSelected() ? 'check' : 'none')}
          backgroundImage={() => model.image_url}
          backgroundOpacity={Number(opacity)}
        />
      </div>
    );
  }

  /**
   * The first box is there for every image; the others come and go with their predicates while the
   * menu is open.
   */
  private _renderStyles() {
    const { controller, id, model } = this;
    // The image moves with the point that is its centre.
    const isPointMovable = () => {
      // A centre that refers to no other item gives `undefined`, and the box for dragging is then
      // left out.
      const point = Image.getCenterExternalReferencedModel(model);
      return point !== undefined && isPotentiallyMovable(point);
    };
    return [
      renderCheckbox(controller, {
        label: 'graphing-calculator-button-place-image-behind-graphs',
        // The box asks the opposite of what the model stores, so the value is negated both ways:
        // ticking it sets `foreground` to false.
        isChecked: () => !model.foreground,
        onChange: (isBehind) =>
          controller.dispatch({ type: 'set-image-in-foreground', id, foreground: !isBehind }),
      }),
      <If predicate={() => controller.canAuthorClickableObjects()}>
        {() =>
          renderCheckbox(controller, {
            label: 'graphing-calculator-button-clickable',
            // The same flag decides whether the row shows the footer with the clickable
            // properties, so ticking the box also opens that footer.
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
            onTap={() => controller.dispatch({ type: 'convert-image-to-draggable', id })}
          >
            {this.say('graphing-calculator-button-make-draggable')}
          </div>
        )}
      </If>,
      <If predicate={isPointMovable}>
        {() =>
          renderCheckbox(controller, {
            label: 'graphing-calculator-button-draggable',
            // The tick shows whether the image can really be dragged, while a change negates the
            // stored `draggable` and does not use the value that the box passes.
            isChecked: () => Image.isActuallyDraggable(model),
            onChange: () =>
              controller.dispatch({ type: 'set-image-draggable', id, draggable: !model.draggable }),
          })
        }
      </If>,
      <If predicate={() => controller.areImagesEnabled()}>{() => this._renderUpload()}</If>,
    ];
  }

  /**
   * The chosen files are handed on unfiltered, so it is up to the action to deal with none or
   * several. The id in the focus location tells this button from that of another image. The label
   * is both the visible text and the accessible name.
   */
  private _renderUpload() {
    const label = this.say('graphing-calculator-button-change-image');
    return (
      <ImageUploadView
        controller={this.props.controller}
        ariaLabel={label}
        location={() => ({ type: 'change-image-btn', id: this.id })}
        onFileChange={(files) =>
          this.controller.dispatch({ type: 'change-image', id: this.id, files })
        }
      >
        <div class="lmr-change-image">{label}</div>
      </ImageUploadView>
    );
  }
}
