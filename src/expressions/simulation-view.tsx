/** The row of a simulation: the rules of every step, a button for one step, and the frame rate. */
import './simulation-view.css';
import type { FocusLocation } from '#graphing-calc/models/focus';
import {
  getFPSPackedError,
  getMissingVariables,
  type SimulationModel,
} from '#graphing-calc/models/simulation';
import { getAutoOperators } from '#lib/math-field-operators';
import { Tooltip } from '#lib/tooltip';
import { If } from '#lmrview';
import MathFieldView from '#lmrview-helpers/math-field-view';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import { AbstractItemView } from './abstract-item-view';
import { ClickableInfoView } from './clickable_info_view';
import { getRowClasses, renderDeleteButton, renderEditActions, renderTab } from './item-row';
import PromptSliderView from './promptslider_view';
import { SimulationIconView } from './simulation-icon-view';

export default class SimulationView extends AbstractItemView<SimulationModel> {
  template() {
    const { controller, model } = this.props;
    return (
      <div
        class={() => ({ ...getRowClasses(this), 'lmr-expressionsimulation': true })}
        expr-id={this.id}
        onTapStart={(event) => this.onMouseSelect(event)}
        onTap={(event) => this.onMouseSelect(event)}
      >
        <div class="lmr-fade-container">{renderDeleteButton(this)}</div>
        {renderTab(
          this,
          <div class="lmr-tab-interior lmr-action-icon-mouse">
            <SimulationIconView controller={controller} model={model} />
          </div>,
        )}
        <div class={this.getFooterClass()}>
          <ClickableInfoView controller={controller} model={model} />
          <div class="lmr-simulation-fps-container lmr-math-underline-container">
            {this._renderStepButton()}
            <span class="lmr-simulation-fps-label">Animation Speed (FPS):</span>
            {this._renderFrameRate()}
            <If predicate={() => this.doesFPSHaveError()}>
              {() => (
                <div class="lmr-clickable-info-error-container">
                  <TooltippedError
                    error={() => this.getFPSErrorString()}
                    gravity="s"
                    size="small"
                  />
                </div>
              )}
            </If>
          </div>
          <If predicate={() => this.shouldShowSliderPrompt()}>
            {() => <PromptSliderView controller={controller} model={model} />}
          </If>
        </div>
        {renderEditActions(this)}
      </div>
    );
  }

  private _renderStepButton() {
    const label = () => this.controller.s('graphing-calculator-label-simulation-step-once-tooltip');
    return (
      <span
        class={() => ({
          'lmr-simulation-step-once': true,
          'lmr-disabled': this.model.isPlaying,
        })}
      >
        <Tooltip tooltip={label} gravity="s">
          <div
            class="lmr-simulation-action-step"
            role="button"
            tabindex="0"
            aria-label={label}
            onTap={() => this.doOneStep()}
          >
            <i class="lmr-icon-play" aria-hidden="true" />
          </div>
        </Tooltip>
      </span>
    );
  }

  private _renderFrameRate() {
    const { controller } = this;
    return (
      <MathFieldView
        latex={() => this.getFPSLatex()}
        hasError={() => this.doesFPSHaveError()}
        isFocused={() => this.isFPSFocused()}
        onFocusedChanged={(focused) => this.handleFocusedChanged(focused)}
        config={() => this.getMathFieldConfig()}
        placeholder="60"
        getAriaLabel="FPS"
        getAriaPostLabel={() =>
          this.doesFPSHaveError() ? controller.s('shared-calculator-narration-input-error') : ''
        }
        onUserChangedLatex={(latex) => this.dispatchFPSLatexIfChanged(latex)}
        onExpressionSizeExceeded={() => controller.dispatch({ type: 'expression-size-exceeded' })}
        capExpressionSize={() => controller.getCapExpressionSize()}
        needsSystemKeypad={() => !controller.isKeypadEnabled()}
      />
    );
  }

  override getFooterClass(): string {
    return `${super.getFooterClass()} lmr-simulation-container`;
  }

  doOneStep() {
    this.controller.dispatch({ type: 'simulation-single-step', id: this.id });
  }

  shouldShowSliderPrompt(): boolean {
    return this.controller.areSlidersEnabled() && getMissingVariables(this.model).length > 0;
  }

  // The frame rate

  getFPSLatex(): string {
    return this.model.fps;
  }

  isFPSFocused(): boolean {
    return this.controller.isFocusLocationFocused(this._getLocation());
  }

  private _getLocation(): FocusLocation {
    return { type: 'simulation', id: this.id, location: 'fps' };
  }

  doesFPSHaveError(): boolean {
    return getFPSPackedError(this.model) !== undefined;
  }

  getFPSErrorString(): string {
    const error = getFPSPackedError(this.model);
    return error ? this.controller.unpack(error) : '';
  }

  handleFocusedChanged(focused: boolean) {
    const type = focused ? 'set-focus-location' : 'blur-focus-location';
    this.controller.dispatch({ type, location: this._getLocation() });
  }

  dispatchFPSLatexIfChanged(fps: string) {
    if (fps === this.model.fps) return;
    this.controller.dispatch({ type: 'set-simulation-fps', id: this.id, fps });
  }

  getMathFieldConfig() {
    return { autoOperatorNames: getAutoOperators() };
  }
}
