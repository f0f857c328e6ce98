/**
 * The dial that places a label beside its point: a button for the centre and one for each direction.
 * It is turned like the label itself.
 */
import './label-orientation-view.css';
import { LabelOrientation } from '#core/types/label-orientations';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { getLabelAngleValue, isSinglePoint } from '#graphing-calc/models/expression';
import { ItemPartView } from '../item-part-view';

/** Clockwise from above, after the centre. */
const orientations = [
  LabelOrientation.DEFAULT,
  LabelOrientation.ABOVE,
  LabelOrientation.ABOVE_RIGHT,
  LabelOrientation.RIGHT,
  LabelOrientation.BELOW_RIGHT,
  LabelOrientation.BELOW,
  LabelOrientation.BELOW_LEFT,
  LabelOrientation.LEFT,
  LabelOrientation.ABOVE_LEFT,
];

export class LabelOrientationView extends ItemPartView<ExpressionModel> {
  template() {
    return (
      <div class="lmr-label-orientation" style={() => ({ transform: this.getCSSRotationValue() })}>
        <svg viewBox="0 0 78 78" aria-hidden="true">
          <path d="M39 22v34M35.5 25.5L39 22l3.5 3.5M35.5 52.5L39 56l3.5-3.5" />
        </svg>
        {orientations.map((orientation) => this._renderButton(orientation))}
      </div>
    );
  }

  private _renderButton(orientation: LabelOrientation) {
    return (
      <div
        class={() => ({
          'lmr-label-orientation-btn': true,
          [`lmr-${orientation}`]: true,
          'lmr-selected': this.isSelected(orientation),
          'lmr-disabled': this.isDisabled(orientation),
        })}
        role="button"
        tabindex="0"
        aria-label={() => this._getLabel(orientation)}
        aria-pressed={() => this.getOrientation() === orientation}
        onTap={() => this.onTapOrientation(orientation)}
      >
        <span class="lmr-direction" />
      </div>
    );
  }

  /** Corners are named by their two sides. */
  private _getLabel(orientation: LabelOrientation): string {
    const { s } = this.controller;
    return orientation
      .split('_')
      .map((side) => s(`graphing-calculator-text-label-orientation-${side}`))
      .join(' ');
  }

  /** Screens turn clockwise. With a list of angles, each label has its own. */
  getCSSRotationValue(): string | undefined {
    const angle = getLabelAngleValue(this.model);
    if (angle === undefined) return undefined;
    return `rotate(${typeof angle === 'number' ? angle : 0}rad)`;
  }

  getOrientation(): LabelOrientation {
    return this.model.labelOrientation;
  }

  isPointVisible(): boolean {
    const { model } = this;
    return !model.hidden && (isSinglePoint(model) || Boolean(model.points));
  }

  /** A label covers the point only where there is none to be seen. */
  isDisabled(orientation: LabelOrientation): boolean {
    if (orientation !== LabelOrientation.DEFAULT) return false;
    return this.isPointVisible() || this.getOrientation() === LabelOrientation.DEFAULT;
  }

  isSelected(orientation: LabelOrientation): boolean {
    if (this.getOrientation() !== orientation) return false;
    return orientation !== LabelOrientation.DEFAULT || !this.isPointVisible();
  }

  /** A second tap gives the placement up again. */
  onTapOrientation(orientation: LabelOrientation) {
    const isRepeated = this.getOrientation() === orientation;
    this.controller.dispatch({
      type: 'set-item-label-orientation',
      id: this.id,
      labelOrientation: isRepeated ? LabelOrientation.DEFAULT : orientation,
    });
  }
}
