/** One of the fields that place an image on the graph paper. Arrows lead from one to the next. */
import type { ItemLocation } from '#graphing-calc/models/focus';
import { hasInputError, type ImageModel } from '#graphing-calc/models/image';
import { MathInput } from '#main/math-input';
import { ItemPartView } from '../item-part-view';

/**
 * Taken from the union of focus locations, so a field that is added there is known here as well.
 */
export type ImageLocation = Extract<ItemLocation, { type: 'image' }>['location'];
/**
 * The name is left out because it is text, not math.
 */
export type InputName = Exclude<ImageLocation, 'name'>;

interface MathInputProps {
  name: () => InputName;
  focusedInput: () => ImageLocation | undefined;
}

export class ImageMathInput extends ItemPartView<ImageModel, MathInputProps> {
  /**
   * One string serves as focus location, property of the model, attribute in the action and label,
   * so the four must stay named alike.
   */
  name!: InputName;

  /**
   * The name is read once, so a view belongs to the same field for as long as it lives.
   */
  override init() {
    super.init();
    this.name = this.props.name();
  }

  template() {
    const { controller, id, model, name } = this;
    // A function, so that the input and the mark on the field both follow the errors of the model
    // as they come and go.
    const hasError = () => hasInputError(model, name);
    return (
      <div class={() => this._getClasses()}>
        <MathInput
          controller={this.props.controller}
          location={{ type: 'image', id, location: name }}
          latex={() => model[name]}
          onLatexChanged={(latex) => {
            // While the pointer drags the picture, the fields only show where it is.
            if (model.draggingOnGraphpaper) return;
            // The typed text goes to the model by way of this action and comes back through
            // `latex`.
            controller.dispatch({ type: 'set-image-math-attribute', id, attribute: name, latex });
          }}
          label={name}
          brailleLabel={name}
          hasError={hasError}
          selectOnFocus={true}
        >
          <div
            class={() => ({
              'lmr-math-field lmr-no-fadeout': true,
              'lmr-focus': this.props.focusedInput() === name,
              'lmr-invalid': hasError(),
            })}
          />
        </MathInput>
      </div>
    );
  }

  /**
   * Only the angle carries a unit. The mode is read on each call, so the suffix changes when the
   * calculator switches between degrees and radians.
   */
  private _getClasses() {
    const isAngle = this.name === 'angle';
    const isDegreeMode = this.controller.isDegreeMode();
    return {
      'lmr-image-input-field': true,
      'lmr-suffix-degree': isAngle && isDegreeMode,
      'lmr-suffix-radian': isAngle && !isDegreeMode,
    };
  }
}
