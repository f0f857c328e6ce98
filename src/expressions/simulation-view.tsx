/** The row of a simulation: the rules of every step, a button for one step, and the frame rate. */
import './simulation-view.css';
import { getFPSPackedError, type SimulationModel } from '#graphing-calc/models/simulation';
import { Tooltip } from '#lib/tooltip';
import { If } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import { MathInput } from '#main/math-input';
import { AbstractItemView } from './abstract-item-view';
import { ClickableInfoView } from './clickable_info_view';
import PromptSliderView from './promptslider_view';
import { SimulationIconView } from './simulation-icon-view';

/**
 * Holds no state: the controls dispatch actions with the id of the row, and the functions in the
 * template read the model again. The play button, the rules and the prompt for sliders are views
 * of their own that share the same controller and model.
 */
export default class SimulationView extends AbstractItemView<SimulationModel> {
  template() {
    const { controller, model } = this.props;
    return (
      <div
        class={() => ({ ...this.getRowClasses(), 'lmr-expressionsimulation': true })}
        expr-id={this.id}
        onTapStart={(event) => this.onMouseSelect(event)}
        onTap={(event) => this.onMouseSelect(event)}
      >
        <div class="lmr-fade-container">{this.renderDeleteButton()}</div>
        {this.renderTab(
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
        {this.renderEditActions()}
      </div>
    );
  }

  /**
   * The wrapper gets the class lmr-disabled while the simulation plays, and the look and the
   * pointer behaviour of the button follow from that class. The action itself asks for one step
   * and carries nothing but the id.
   */
  private _renderStepButton() {
    const { controller, id } = this;
    // Shared by the tooltip and the aria label, so that both say the same. The icon inside is
    // hidden from screen readers, which leaves this label as the name of the button.
    const label = () => controller.s('graphing-calculator-label-simulation-step-once-tooltip');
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
            onTap={() => controller.dispatch({ type: 'simulation-single-step', id })}
          >
            <i class="lmr-icon-play" aria-hidden="true" />
          </div>
        </Tooltip>
      </span>
    );
  }

  /**
   * What is typed goes to the model through an action and comes back through latex, unparsed: -1
   * stays '-1' and is marked as an error instead of being refused. The placeholder 60 is shown
   * while the field is empty and is not written to the model from here.
   */
  private _renderFrameRate() {
    const { controller, id, model } = this;
    return (
      <MathInput
        controller={this.props.controller}
        location={{ type: 'simulation', id, location: 'fps' }}
        latex={() => model.fps}
        onLatexChanged={(fps) => controller.dispatch({ type: 'set-simulation-fps', id, fps })}
        label="FPS"
        hasError={() => this.doesFPSHaveError()}
        placeholder="60"
      />
    );
  }

  /**
   * Keeps the classes of the base view and adds one. The space before it matters: without it the
   * last class and this one would run together into a single unknown name.
   */
  override getFooterClass(): string {
    return `${super.getFooterClass()} lmr-simulation-container`;
  }

  /**
   * Decides both the mark on the field and whether the tooltip is built, so the two come and go
   * together.
   */
  doesFPSHaveError(): boolean {
    return getFPSPackedError(this.model) !== undefined;
  }

  /**
   * Asks for the error again at each call, so the text follows when one error gives way to
   * another. Without an error it gives an empty string, so a caller needs no check of its own.
   */
  getFPSErrorString(): string {
    const error = getFPSPackedError(this.model);
    return error ? this.controller.unpack(error) : '';
  }
}
