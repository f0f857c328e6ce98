/** Two buttons that step through the speeds at which a slider can play. */
import { DEFAULT_SLIDER_PERIOD } from '#core/graphing-calc/json/expression';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { alert } from '#lib/aria';
import { ItemPartView } from './item-part-view';

interface StepButton {
  class: string;
  label: () => string;
  isDisabled: () => boolean;
  onTap: () => void;
}

/** As multiples of the default speed. */
const speeds = [0.05, 0.1, 0.15, 0.2, 0.35, 0.5, 0.75, 1, 1.5, 2, 3.5, 5, 7.5, 10, 15, 20];

export class SliderSpeedView extends ItemPartView<ExpressionModel> {
  template() {
    return (
      <div class="lmr-slider-speed-container lmr-do-not-blur" handleevent="true">
        {this._renderButton({
          class: 'lmr-action-slower',
          label: () => this.getSlowerAriaLabel(),
          isDisabled: () => this.isSlowerDisabled(),
          onTap: () => this.animateSlower(),
        })}
        <span class="lmr-variable-speed">{() => `${this.computeSpeed()}x`}</span>
        {this._renderButton({
          class: 'lmr-action-faster',
          label: () => this.getFasterAriaLabel(),
          isDisabled: () => this.isFasterDisabled(),
          onTap: () => this.animateFaster(),
        })}
      </div>
    );
  }

  private _renderButton({ class: name, label, isDisabled, onTap }: StepButton) {
    return (
      <div
        class={() => ({ [name]: true, 'lmr-speed-btn': true, 'lmr-disabled': isDisabled() })}
        role="button"
        tabindex={() => (isDisabled() ? -1 : 0)}
        aria-label={label}
        aria-disabled={isDisabled}
        onTap={onTap}
      >
        <i class="lmr-icon-show" aria-hidden="true" />
      </div>
    );
  }

  computeSpeed(): number {
    const speed = DEFAULT_SLIDER_PERIOD / this.model.slider.animationPeriod;
    return Math.round(speed * 1000) / 1000;
  }

  isSlowerDisabled(): boolean {
    return this.computeSpeed() <= speeds[0];
  }

  isFasterDisabled(): boolean {
    return this.computeSpeed() >= speeds[speeds.length - 1];
  }

  animateSlower() {
    const current = this.computeSpeed();
    this._setSpeed(speeds.filter((speed) => speed < current).at(-1));
  }

  animateFaster() {
    const current = this.computeSpeed();
    this._setSpeed(speeds.find((speed) => speed > current));
  }

  private _setSpeed(speed: number | undefined) {
    if (speed !== undefined) this.setPeriodFromSpeed(speed);
  }

  setPeriodFromSpeed(speed: number) {
    const { controller, model } = this;
    const animationPeriod = DEFAULT_SLIDER_PERIOD / speed;
    controller.dispatch({ type: 'set-slider-animationperiod', id: model.id, animationPeriod });
    alert(
      controller.s('graphing-calculator-narration-slider-animating-at-speed', {
        speed: String(speed),
      }),
    );
  }

  getSlowerAriaLabel(): string {
    return this.controller.s('graphing-calculator-narration-slider-animate-slower');
  }

  getFasterAriaLabel(): string {
    return this.controller.s('graphing-calculator-narration-slider-animate-faster');
  }
}
