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

export class LabelMenu extends BaseMenuSection<Expression.ExpressionModel> {
  template() {
    const { controller, id, model } = this;
    return this.renderSection({
      heading: 'graphing-calculator-heading-label',
      toggle: this.renderToggle('graphing-calculator-narration-label-visible', () =>
        this.toggleLabelVisible(),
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
              latex: () => this.getLabelSizeLatex(),
              placeholder: () => this.getLabelSizePlaceholder(),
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
    return (
      <div class="lmr-menu-checkboxes">
        <Checkbox
          checked={() => this.getWhiteTextOutline()}
          disabled={() => this.getEditable()}
          onChange={(checked) => this.setWhiteTextOutline(checked)}
          ariaLabel="Text outline"
        >
          Text outline
        </Checkbox>
        <div
          class="lmr-menu-checkboxes"
          role="group"
          aria-label={() => this.controller.s('graphing-calculator-heading-advanced')}
        >
          <If predicate={() => this.shouldShowInteractiveLabelCheckbox()}>
            {() => (
              <Checkbox
                checked={() => this.getInteractiveLabel()}
                onChange={(checked) => this.setInteractiveLabel(checked)}
                ariaLabel="Interactive Label"
              >
                Show on hover
              </Checkbox>
            )}
          </If>
          <If predicate={() => this.shouldShowEditableLabelToggle()}>
            {() => (
              <Checkbox
                checked={() => this.getEditable()}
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

  toggleLabelVisible() {
    const { controller, id } = this;
    controller.dispatch({ type: 'set-item-showlabel', id, showLabel: !this.props.isOpen() });
  }

  /** Sizes that are stored as a word show as placeholders. */
  getLabelSizeLatex(): string {
    const { labelSize } = this.model;
    return maybeMigrateLabelSizeEnumToLatex(labelSize) === undefined ? labelSize : '';
  }

  getLabelSizePlaceholder(): string {
    return maybeMigrateLabelSizeEnumToLatex(this.model.labelSize) ?? '1';
  }

  /** Letters that spell one of the words must not be stored as the word. */
  setLabelSize(latex: string) {
    const { controller, id } = this;
    const labelSize = maybeMigrateLabelSizeEnumToLatex(latex) ?? latex;
    controller.dispatch({ type: 'set-item-labelSize', id, labelSize });
  }

  getWhiteTextOutline(): boolean {
    return !this.getEditable() && !this.model.suppressTextOutline;
  }

  setWhiteTextOutline(isOn: boolean) {
    const { controller, id } = this;
    controller.dispatch({ type: 'set-suppress-text-outline', id, suppressTextOutline: !isOn });
  }

  shouldShowInteractiveLabelCheckbox(): boolean {
    return this.model.reconciledDragMode === DragMode.NONE;
  }

  getInteractiveLabel(): boolean {
    return this.model.interactiveLabel;
  }

  setInteractiveLabel(interactiveLabel: boolean) {
    const { controller, id } = this;
    controller.dispatch({ type: 'set-item-interactive-label', id, interactiveLabel });
  }

  shouldShowEditableLabelToggle(): boolean {
    return Expression.isSinglePoint(this.model);
  }

  getEditable(): boolean {
    return this.model.editableLabelMode !== EditableLabelMode.None;
  }

  setEditable(isEditable: boolean) {
    const { controller, id, model } = this;
    const isMath = classifyLabelText(model.label) === 'latex';
    const mode = isMath ? EditableLabelMode.Math : EditableLabelMode.Text;
    controller.dispatch({
      type: 'set-item-editable-label-mode',
      id,
      editableLabelMode: isEditable ? mode : EditableLabelMode.None,
    });
  }
}
