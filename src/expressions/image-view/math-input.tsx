/** One of the fields that place an image on the graph paper. Arrows lead from one to the next. */
import type { FocusLocation, ItemLocation } from '#graphing-calc/models/focus';
import { hasInputError, type ImageModel } from '#graphing-calc/models/image';
import { lookup } from '#keys';
import conditionalBlur from '#lib/conditional_blur';
import { Class } from '#lmrview';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import { getAutoOperators } from '#main/math-field-operators';
import { optionalViews, withBraille } from '../optional-views';

export type ImageLocation = Extract<ItemLocation, { type: 'image' }>['location'];
export type InputName = Exclude<ImageLocation, 'name'>;

interface MathInputProps {
  name: () => InputName;
  controller: () => GraphingController;
  model: () => ImageModel;
  focusedInput: () => ImageLocation | undefined;
}

/** The fields stand in two columns. */
const neighbours: Record<InputName, { [key: string]: InputName | undefined }> = {
  center: { Right: 'width', Down: 'angle' },
  width: { Left: 'center', Right: 'angle', Up: 'opacity', Down: 'height' },
  angle: { Left: 'width', Right: 'height', Up: 'center', Down: 'opacity' },
  height: { Left: 'angle', Right: 'opacity', Up: 'width' },
  opacity: { Left: 'height', Up: 'angle', Down: 'width' },
};

export class ImageMathInput extends Class<MathInputProps> {
  controller!: GraphingController;
  model!: ImageModel;
  name!: InputName;

  override init() {
    this.controller = this.props.controller();
    this.model = this.props.model();
    this.name = this.props.name();
  }

  template() {
    const { controller, model, name } = this;
    const latex = () => model[name];
    const isFocused = () => this.props.focusedInput() === name;
    const hasError = () => hasInputError(model, name);
    const onLatex = (typed: string) => this.handleLatexChanged(typed);
    const onFocusedChanged = (focused: boolean) => this.handleMathFieldFocusedChanged(focused);
    return (
      <div class={() => this._getClasses()}>
        {withBraille(
          {
            controller: this.props.controller,
            latex,
            ariaLabel: () => name,
            brailleShouldFocus: isFocused,
            selectOnFocus: () => true,
            hasError,
            onBrailleInput: onLatex,
            onBrailleFocusedChanged: onFocusedChanged,
            onBrailleKeydown: (event) => this.handleBrailleKeydown(event),
          },
          <MathFieldView
            latex={latex}
            isFocused={isFocused}
            selectOnFocus={true}
            hasError={false}
            capExpressionSize={() => controller.getCapExpressionSize()}
            config={() => this.getMathFieldConfig()}
            getAriaLabel={name}
            getAriaPostLabel=""
            needsSystemKeypad={() => !controller.isKeypadEnabled()}
            onUserPressedKey={(key, event) => this.handlePressedKey(key, event)}
            onUserChangedLatex={onLatex}
            onExpressionSizeExceeded={() =>
              controller.dispatch({ type: 'expression-size-exceeded' })
            }
            onFocusedChanged={onFocusedChanged}
          >
            <div
              class={() => ({
                'lmr-math-field': true,
                'lmr-no-fadeout': true,
                'lmr-focus': isFocused(),
                'lmr-invalid': hasError(),
              })}
            />
          </MathFieldView>,
        )}
      </div>
    );
  }

  private _getClasses() {
    const isAngle = this.name === 'angle';
    const isDegreeMode = this.controller.isDegreeMode();
    return {
      'lmr-image-input-field': true,
      'lmr-suffix-degree': isAngle && isDegreeMode,
      'lmr-suffix-radian': isAngle && !isDegreeMode,
    };
  }

  getMathFieldConfig() {
    return { autoOperatorNames: getAutoOperators() };
  }

  /** While the pointer drags the picture, the fields only show where it is. */
  handleLatexChanged(latex: string) {
    const { model, name } = this;
    if (model.draggingOnGraphpaper || latex === model[name]) return;
    this.controller.dispatch({
      type: 'set-image-math-attribute',
      id: model.id,
      attribute: name,
      latex,
    });
  }

  handleMathFieldFocusedChanged(focused: boolean) {
    if (!focused) {
      this.controller.dispatch({
        type: 'blur-focus-location',
        location: this._getLocation(this.name),
      });
    } else if (this.props.focusedInput() !== this.name) {
      this.focusInput(this.name);
    }
  }

  focusInput(name: InputName) {
    this.controller.dispatch({ type: 'set-focus-location', location: this._getLocation(name) });
  }

  private _getLocation(location: InputName): FocusLocation {
    return { type: 'image', id: this.model.id, location };
  }

  handleBrailleKeydown(event: KeyboardEvent) {
    const key = lookup(event);
    if (key) this.handlePressedKey(key, event);
  }

  handlePressedKey(key: string, event?: KeyboardEvent) {
    if (!this.controller.isInEditListMode() && this._leavesInputs(key, event)) return;
    const field = MathFieldView.getFocusedMathField();
    const next = neighbours[this.name][key];
    if (next) {
      const isAtEdge = field
        ? MathFieldView.applyArrowKeyAndReturnIfWasAtBounds(field, key, event)
        : isAtEdgeOfBraille(key);
      if (!isAtEdge) return;
      this.focusInput(next);
      event?.preventDefault();
    } else if (field) {
      const before = field.latex();
      field.keystroke(key, event);
      if (field.latex() !== before) this.handleLatexChanged(field.latex());
    }
  }

  private _leavesInputs(key: string, event?: KeyboardEvent): boolean {
    if (key === 'Esc') {
      conditionalBlur();
    } else if (key === 'Enter') {
      event?.preventDefault();
      this.controller.dispatch({ type: 'on-special-key-pressed', key });
    }
    return key === 'Esc' || key === 'Enter';
  }
}

function isAtEdgeOfBraille(key: string): boolean {
  const input = optionalViews.braille?.getFocusedBrailleElement();
  if (key === 'Left') return input?.selectionStart === 0;
  if (key === 'Right') return input?.selectionStart === input?.value.length;
  return true;
}
