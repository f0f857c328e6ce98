/** Whether a point has a label, and how the label looks and behaves. */
import './label-menu.css';
import { EditableLabelMode } from '#core/graphing-calc/json/expression';
import { DragMode } from '#core/lib/dragmode';
import { classifyLabelText } from '#core/math/interpolatedlabel';
import { maybeMigrateLabelSizeEnumToLatex } from '#core/types/label-sizes';
import * as Expression from '#graphing-calc/models/expression';
import { If } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import { BaseMenuSection } from './base-menu-section';
import { LabelOrientationView } from './label-orientation-view';

/**
 * Serves the label section of the menu for an expression. The methods read the model and send each
 * change as an action under the item's id; none of them assigns to the model. Fields get functions
 * rather than values, so what they show can be read again after an action has changed the model.
 */
export class LabelMenu extends BaseMenuSection<Expression.ExpressionModel> {
  template() {
    const { controller, id, model } = this;
    // The switch sends the opposite of what isOpen says, not of model.showLabel. An open section
    // sends false and a closed one true, so isOpen has to agree with showLabel.
    return this.renderSection({
      heading: 'graphing-calculator-heading-label',
      toggle: this.renderToggle('graphing-calculator-narration-label-visible', () =>
        controller.dispatch({ type: 'set-item-showlabel', id, showLabel: !this.props.isOpen() }),
      ),
      content: () => (
        <div class="lmr-menu-content">
          <div class="lmr-menu-fields">
            {this.renderField({
              key: 'labelsize',
              icon: 'lmr-icon-label-size',
              tooltip: 'graphing-calculator-label-label-size-tooltip',
              label: 'graphing-calculator-narration-label-size',
              dataLabel: 'label-size',
              // The stored size reaches the user through one of two ways: a formula through latex,
              // a word through placeholder with an empty field. Both methods ask the same
              // conversion, so they must be changed together.
              latex: () => this.getLabelSizeLatex(),
              placeholder: () => this.getLabelSizePlaceholder(),
              // Validity is asked of the model, not of the typed text. Text that turns out invalid
              // has been stored all the same, and stays in the field to be corrected.
              isValid: () => Expression.isLabelSizeValid(model),
              onChange: (latex) => this.setLabelSize(latex),
            })}
            <div class={() => (controller.isDegreeMode() ? 'lmr-in-degrees' : 'lmr-in-radians')}>
              {this.renderField({
                key: 'labelangle',
                icon: 'lmr-icon-angle',
                tooltip: 'graphing-calculator-label-angle-tooltip',
                tooltipGravity: 's',
                label: 'graphing-calculator-narration-label-angle',
                dataLabel: 'label-angle',
                // The angle has no words to convert, so it is shown and stored as typed. Nothing
                // here recalculates the text when the angle mode changes; only the class around
                // the field follows isDegreeMode.
                latex: () => model.labelAngle,
                placeholder: () => '0',
                isValid: () => Expression.isLabelAngleValid(model),
                onChange: (labelAngle) =>
                  controller.dispatch({ type: 'set-item-labelangle', id, labelAngle }),
              })}
            </div>
          </div>
          <LabelOrientationView controller={this.props.controller} model={this.props.model} />
          {this.renderColorPicker()}
          <If predicate={() => controller.canUseAdvancedStyling()}>
            {() => this._renderAdvanced()}
          </If>
        </div>
      ),
    });
  }

  private _renderAdvanced() {
    const { controller, id, model } = this;
    // This is a function so that each box asks for the mode anew. A plain value would keep the
    // mode from the first drawing, and ticking Editable would not disable the outline box. That
    // box shows unticked while the label is editable, whatever suppressTextOutline holds, and its
    // tick is the reverse of that flag.
    const isEditable = () => model.editableLabelMode !== EditableLabelMode.None;
    return (
      <div class="lmr-menu-checkboxes">
        <Checkbox
          checked={() => !isEditable() && !model.suppressTextOutline}
          disabled={isEditable}
          onChange={(isOn) =>
            controller.dispatch({
              type: 'set-suppress-text-outline',
              id,
              suppressTextOutline: !isOn,
            })
          }
          ariaLabel="Text outline"
        >
          Text outline
        </Checkbox>
        <div
          class="lmr-menu-checkboxes"
          role="group"
          aria-label={this.say('graphing-calculator-heading-advanced')}
        >
          <If predicate={() => model.reconciledDragMode === DragMode.NONE}>
            {() => (
              <Checkbox
                checked={() => model.interactiveLabel}
                onChange={(interactiveLabel) =>
                  controller.dispatch({ type: 'set-item-interactive-label', id, interactiveLabel })
                }
                ariaLabel="Interactive Label"
              >
                Show on hover
              </Checkbox>
            )}
          </If>
          <If predicate={() => Expression.isSinglePoint(model)}>
            {() => (
              <Checkbox
                checked={isEditable}
                onChange={(checked) => this.setEditable(checked)}
                ariaLabel="Editable"
              >
                Editable
              </Checkbox>
            )}
          </If>
        </div>
      </div>
    );
  }

  /** Sizes that are stored as a word show as placeholders. */
  getLabelSizeLatex(): string {
    const { labelSize } = this.model;
    // An undefined result means that the size is not one of the words. For the word 'large' the
    // result is '1.35', so the field stays empty and '1.35' becomes the placeholder.
    return maybeMigrateLabelSizeEnumToLatex(labelSize) === undefined ? labelSize : '';
  }

  getLabelSizePlaceholder(): string {
    return maybeMigrateLabelSizeEnumToLatex(this.model.labelSize) ?? '1';
  }

  /** Letters that spell one of the words must not be stored as the word. */
  setLabelSize(latex: string) {
    const { controller, id } = this;
    // Typing 'large' stores '1.35', while 'a+1' passes through unchanged. If the word itself were
    // stored, getLabelSizeLatex would return an empty string and the user's text would vanish from
    // the field.
    const labelSize = maybeMigrateLabelSizeEnumToLatex(latex) ?? latex;
    controller.dispatch({ type: 'set-item-labelSize', id, labelSize });
  }

  setEditable(isEditable: boolean) {
    const { controller, id, model } = this;
    // The kind of editing is chosen from the label's text at the moment of the tick: '`a`' gives
    // Math, and whatever is not classified as 'latex' gives Text. Unticking sends None, whatever
    // the label holds.
    const isMath = classifyLabelText(model.label) === 'latex';
    const mode = isMath ? EditableLabelMode.Math : EditableLabelMode.Text;
    controller.dispatch({
      type: 'set-item-editable-label-mode',
      id,
      editableLabelMode: isEditable ? mode : EditableLabelMode.None,
    });
  }
}
