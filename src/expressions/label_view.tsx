/** Whether a point has a label on the graph paper, and what the label says. */
import '#styles/underlined-fields.css';
import './label_view.css';
import { EditableLabelMode } from '#core/graphing-calc/json/expression';
import * as Expression from '#graphing-calc/models/expression';
import { pasteLabel } from '#lib/paste-text';
import { IfElse, Input } from '#lmrview';
import { ItemPartView } from './item-part-view';
import { renderToggleOption } from './toggle-option';

/**
 * With 'NONE' the text field is drawn instead of the options, so no option ever stands for it.
 */
type EditableMode = Exclude<EditableLabelMode, 'NONE'>;

/**
 * Keeps no copy of the label: the checkbox, the field and the options read the model and change it
 * through actions alone. The private fields serve only to move the focus.
 */
export default class LabelView extends ItemPartView<Expression.ExpressionModel> {
  /** The option that was tapped and takes the focus when the options are next drawn. */
  private _tappedMode: EditableMode | undefined;
  /**
   * Set when the text field mounts. Where the options were drawn from the start there is none yet,
   * hence the `?.` at its uses.
   */
  private _input: HTMLElement | undefined;

  template() {
    return (
      <div
        class={() => ({
          'lmr-label-container': true,
          'lmr-do-blur': true,
          'lmr-label-visible': this.model.showLabel,
        })}
        tapboundary="true"
        handleevent="true"
      >
        {this._renderCheckbox()}
        {IfElse(() => Expression.hasEditableLabel(this.model), {
          true: () => this._renderModes(),
          false: () => this._renderText(),
        })}
      </div>
    );
  }

  /**
   * The outer span is the whole control, with role, name and tab stop. The visible name inside is
   * hidden from screen readers, so that it is not read twice.
   */
  private _renderCheckbox() {
    const name = this.say('graphing-calculator-button-label');
    return (
      <span
        class={() => ({
          'lmr-checkbox': true,
          'lmr-checkbox-label-colon':
            this.model.showLabel && !Expression.hasEditableLabel(this.model),
        })}
        role="checkbox"
        aria-checked={() => this.model.showLabel}
        aria-label={name}
        tabindex="0"
        onTap={() => this.onCheckboxInput()}
      >
        <span class={() => ({ 'lmr-checkbox-box': true, 'lmr-checked': this.model.showLabel })}>
          <i class="lmr-icon-check" aria-hidden="true" />
        </span>
        {'\u00a0'}
        <span class="lmr-checkbox-label" aria-hidden="true">
          {name}
        </span>
      </span>
    );
  }

  private _renderText() {
    return (
      <Input
        class={() => ({
          'lmr-label-input': true,
          'lmr-disabled-input': this.getIsDisabled(),
        })}
        value={() => this.model.label}
        aria-label={this.say('graphing-calculator-narration-label-text')}
        aria-disabled={() => this.getIsDisabled() || undefined}
        onInput={(text) => this.onLabelInput(text)}
        onPaste={pasteLabel}
        didMount={(element) => {
          this._input = element;
        }}
      />
    );
  }

  private _renderModes() {
    return (
      <div class="lmr-editable-mode-toggle">
        <div class="lmr-option-toggle-view">
          <div class="lmr-toggle-container">
            <div class="lmr-toggle">
              {this._renderMode(EditableLabelMode.Math, 'editable-math')}
              {this._renderMode(EditableLabelMode.Text, 'editable-text')}
            </div>
          </div>
        </div>
      </div>
    );
  }

  /**
   * Selection is read from the model, not from the last tap, so a mode set from elsewhere shows as
   * well.
   */
  private _renderMode(mode: EditableMode, name: 'editable-math' | 'editable-text') {
    return renderToggleOption({
      content: this.say(`graphing-calculator-button-${name}`),
      label: this.say(`graphing-calculator-narration-editable-label-mode-${name}`),
      isSelected: () => Expression.getEditableLabelMode(this.model) === mode,
      onTap: () => {
        // Must come before the dispatch: the options drawn because of it look for this value as
        // they mount.
        this._tappedMode = mode;
        const type = 'set-item-editable-label-mode';
        this.controller.dispatch({ type, id: this.id, editableLabelMode: mode });
      },
      didMount: (element) => {
        // Both options mount, but only the tapped one may take the focus. After a tap on the text
        // option, the math option returns here and leaves the value for the other.
        if (this._tappedMode !== mode) return;
        // Used up at once, so that options drawn later for another reason do not pull the focus to
        // themselves.
        this._tappedMode = undefined;
        element.focus();
      },
    });
  }

  /** A hidden label without a text; the Tab key still reaches the field. */
  getIsDisabled(): boolean {
    // An empty text alone is not enough: '' with the label shown stands for the coordinates and
    // can be edited. A text such as 'Ab' keeps the field enabled even while hidden.
    return this.model.label === '' && !this.model.showLabel;
  }

  onCheckboxInput() {
    this._setShowLabel(!this.model.showLabel);
    // Reads the model again after the dispatch, so this is the new value: a box just checked leads
    // into the field, a box just cleared leads out of it.
    if (this.model.showLabel) this._input?.focus();
    else this._input?.blur();
  }

  onLabelInput(label: string) {
    this.controller.dispatch({ type: 'set-item-label', id: this.id, label });
    // Typing decides visibility each time: 'A' shows the label, and erasing it to '' hides it. To
    // show an empty label, the box has to be checked afterwards.
    this._setShowLabel(label !== '');
  }

  private _setShowLabel(showLabel: boolean) {
    this.controller.dispatch({ type: 'set-item-showlabel', id: this.id, showLabel });
  }
}
